#include "seasons.h"

#include <algorithm>
#include <cmath>

namespace art {
namespace {
struct Tone {
    double r, g, b;
    int lift;
};  // factors, and violet added to the dark end
constexpr Tone TONES[] = {{1, 1, 1, 0}, {1, .78, .70, 16}, {.34, .41, .70, 12}};

Rgb Toned(Rgb c, Tone t) {
    auto part = [](double v) { return uint8_t(std::clamp(v, 0., 255.)); };
    return {part(c.r * t.r + t.lift * .5), part(c.g * t.g + t.lift * .2), part(c.b * t.b + t.lift)};
}
struct Shine {
    char key;
    Rgb lit;
};
constexpr Shine SHINING[] = {{'&', {255, 236, 150}},
                             {'%', {255, 214, 112}},
                             {'=', {250, 190, 88}},
                             {'@', {255, 250, 200}},
                             {'!', {255, 170, 80}}};
bool Same(Rgb a, Rgb b) { return a.r == b.r && a.g == b.g && a.b == b.b; }
}  // namespace

Canvas InSeason(const Canvas& c, Season s) {
    constexpr const char* swaps[] = {"", "D(+)EDC$FE(C", "D<+>E?C^B^Fr(^",
                                     "D[+~E~C]B{F~(]LfKeJ{MgI}9~4~zy"};
    return c.Swapped(swaps[s]);
}

void Light(Screen& s, Hour h, const std::vector<Lamp>& lamps) {
    if (h == Day) return;
    constexpr Tone lit[] = {
        {1, .86, .62, 0}, {.78, .68, .60, 4}, {.55, .53, .64, 8}};  // from the lamp outward
    for (int y = 0; y < s.h; y++)
        for (int x = 0; x < s.w; x++) {
            Rgb c = s.Get(x, y);
            auto own = std::find_if(std::begin(SHINING), std::end(SHINING),
                                    [&](auto& k) { return Same(c, ColourOf(k.key)); });
            if (own != std::end(SHINING)) {
                s.Set(x, y, own->lit);
                continue;
            }
            double near = 9;
            for (auto& l : lamps)
                near = std::min(near, std::hypot(x + .5 - l.x, (y + .5 - l.y) * 1.7) / l.reach);
            int ring = near < .45 ? 0 : near < .75 ? 1 : near < 1 ? 2 : 3;
            s.Set(x, y, Toned(c, ring == 3 || h == Dusk ? TONES[h] : lit[ring]));
        }
}

}  // namespace art
