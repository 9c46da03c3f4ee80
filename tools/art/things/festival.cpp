// Summer festival at night: drum tower, lanterns, fireworks over the roofs.

#include <array>
#include <cmath>

#include "../kit/foliage.h"
#include "buildings.h"
#include "effects.h"
#include "events.h"
#include "land.h"
#include "people.h"
#include "portraits.h"
#include "scenery.h"

namespace art {
namespace {
void Lanterns(Canvas& c, int x0, int y0, int x1, int y1, int sag, int swing) {
    static const Canvas lamp = Pixels(".aaa.\na@!0a\n@!@!z\n@!@!z\n@!!0z\na!0za\n.aaa.");
    int n = x1 - x0;
    auto y = [&](int i) {
        return y0 + (y1 - y0) * i / n + int(std::lround(4. * sag * i * (n - i) / n / n));
    };
    for (int i = 0; i <= n; i++) c.Set(x0 + i, y(i), 'i');
    for (int i = 5; i < n - 3; i += 9) c.Draw(lamp, x0 + i - 2 + (i / 9 % 2 ? swing : 0), y(i) + 1);
}

void Tower(Canvas& c, int x, bool drummer, int beat = 0) {
    for (int k : {x, x + 35})
        c.Rect(k, 20, 3, 60, 'z'), c.Rect(k, 20, 1, 60, '0'), c.Rect(k + 2, 20, 1, 60, 'y');
    Canvas p = Person(CARPENTER, DownLeft, 1);
    p.Outline('S');
    if (drummer) {
        c.Draw(p, x - 4, 20);
        c.Draw(GreatDrum(), x + 16, 28);
        c.Rect(x + 14, 30 + beat * 4, 5, 1, 'm'), c.Rect(x + 12, 31 + beat * 4, 2, 1, 'Z');
    }
    for (int i = 0; i < 44; i++) {  // railing and curtain
        int stripe = i / 4 % 2;
        c.Rect(x - 3 + i, 46, 1, 2, 'l');
        for (int y = 48; y < 60 - (i % 8 == 0); y++) c.Set(x - 3 + i, y, stripe ? 'z' : 'g');
        c.Set(x - 3 + i, 60, stripe ? 'y' : 'e');
    }
    c.Frame(x - 4, 45, 46, 17, 'a');
    for (int y = 0; y < 9; y++) {  // roof, its corners swing up
        int half = 12 + y * 2 + (y > 6) * 2;
        for (int i = -half; i <= half; i++)
            c.Set(x + 19 + i, 12 + y - (std::abs(i) > half - 3 && y > 5),
                  y == 8              ? 's'
                  : (i + 60) % 4 == 0 ? 't'
                  : i < 0             ? 'v'
                                      : 'u');
    }
    c.Rect(x + 8, 10, 23, 2, 'w'), c.Rect(x + 7, 9, 25, 1, 's'), c.Rect(x + 7, 10, 1, 2, 's'),
        c.Rect(x + 31, 10, 1, 2, 's');
}
}  // namespace

namespace {
// Somebody of the tower: lanterns on both sides light the edges.
Canvas Acrobat(const Look& who) {
    const Canvas dark = BigFigure(who, Cheering);
    Canvas c = dark;
    for (int y = 0; y < c.h; y++)
        for (int x = 0; x < c.w; x++)
            if (dark.Get(x, y) == 'a' && (dark.Get(x - 1, y) == '.' || dark.Get(x + 1, y) == '.'))
                c.Set(x, y, '2');
    return c;
}

Canvas NightSky(int frame) {
    Canvas c(180, 80, 'S');
    for (int y = 30; y < 80; y++)
        for (int x = 0; x < 180; x++)
            if (y > 44 || (x + y * 3) % 8 < (y - 30) / 4) c.Set(x, y, 'T');
    for (int i = 0; i < 30; i++) c.Set((i * 47 + 9) % 180, (i * 29 + 3) % 40, i % 3 ? 'U' : 'w');
    const int beat = frame / 2 % 8;
    auto burst = [&](int age, int x, int y, const char* tones) {
        if (age < 9) c.Draw(SkyBurst(3 + age).Swapped(tones), x - 32, y - 32);
    };
    burst(beat, 34, 20, "g49423z2"), burst((beat + 4) % 8, 146, 18, ""),
        burst((beat + 6) % 8, 66, 8, "9R8QzP3Q4R"), burst((beat + 2) % 8, 116, 10, "g9987726");
    return c;
}
}  // namespace

// One picture for every year: of the tower one sees its top and the hands that hold it. How many stand below, the
// curtain doesn't tell.
Canvas Festival(int frame) {
    Canvas c = NightSky(frame);
    for (int x = 0; x < 180; x++) {
        const int y = 45 + int(4 * std::sin(x / 17.) + 2 * std::sin(x / 7.));
        c.Rect(x, y, 1, 80 - y, 's');
    }
    for (auto [kind, x] : {std::pair{0, 8}, {2, 42}, {4, 140}, {1, 172}}) {
        const Sprite s = Cottage(kind);
        c.Draw(s.pic.Swapped("gqfpeo~q&@%="), x - 30 - s.ox, 58 - s.oy);
    }
    const int swing = frame / 4 % 2, lean = int(std::lround(1.4 * std::sin(frame * .3927)));
    Lanterns(c, 0, 20, 62, 44, 8, swing), Lanterns(c, 118, 44, 179, 20, 8, -swing);
    constexpr int rail = 41;
    for (int i = 0; i < 60; i++) {  // the curtain
        const int fold = i % 10, x = 60 + i;
        for (int y = rail; y < 80; y++)
            c.Set(x, y,
                  i / 10 % 2 ? (fold > 7 ? 'e'
                                : fold   ? 'g'
                                         : 'f')
                             : (fold > 7 ? 'y'
                                : fold   ? 'z'
                                         : '0'));
    }
    c.Draw(Acrobat(VADRIN).Cut(0, 0, 38, rail + 2 - swing), 71 + lean, swing - 2);
    const Canvas hand = Pixels("5.Z.Z\n5ZZZY\nZZZZY\n.ZZY.\n.321.\n.321.\n.321.\n.321.");
    constexpr const char* sleeves[] = {"3D2C1B", "32211y", "3P2O1N", "382716", "3U2T1S", "3e2d1c"};
    for (int i = 0; i < 6; i++) {
        const int x = std::array{62, 69, 76, 98, 105, 112}[size_t(i)];
        Canvas arm(7, 10);
        arm.Draw(hand.Swapped(sleeves[i]), 1, 1), arm.Outline('a');
        c.Draw(i % 2 ? arm : arm.Mirrored(), x + lean / 2, rail - 9 + (i + frame / 4) % 2);
    }
    c.Rect(58, rail, 64, 3, 'k'), c.Rect(58, rail, 64, 1, 'm'), c.Rect(58, rail + 3, 64, 1, 'h'),
        c.Rect(58, rail - 1, 64, 1, 'a');
    for (int x : {57, 120})
        c.Rect(x, rail - 7, 3, 50, 'y'), c.Rect(x, rail - 7, 1, 50, '0'),
            c.Rect(x, rail - 9, 3, 2, '3');
    return c;
}

// The morning after in the rain: nobody on the tower, paper lanterns dripping.
Canvas RainyPlace() {
    Canvas c(180, 80, 'd');
    c.Rect(0, 0, 180, 20, 'c'), c.Rect(0, 20, 180, 1, 'd'), c.Rect(0, 17, 180, 1, 'd');
    for (int i = 0; i < 6; i++) {
        const Canvas wet = Cloud(50 + i * 7 % 20, i + 2).Swapped("'c]d~e");
        c.Draw(wet, i * 36 - 18, -6 + i % 2 * 5);
    }
    for (int x = 0; x < 180; x++) {
        const int y = 46 + int(5 * std::sin(x / 17.) + 3 * std::sin(x / 7.));
        c.Rect(x, y, 1, 80 - y, 'b'), c.Set(x, y, 'c');
    }
    for (auto [kind, x] : {std::pair{0, 12}, {2, 50}, {4, 134}, {1, 168}}) {
        const Sprite s = Cottage(kind);
        c.Draw(s.pic.Swapped("gefegfqpropo"), x - 30 - s.ox, 60 - s.oy);
    }
    Tower(c, 71, false);
    Lanterns(c, 0, 26, 68, 30, 13, 0), Lanterns(c, 112, 30, 179, 26, 13, 0);
    c = c.Swapped("@e!d0yzygf");
    c.Rect(0, 71, 180, 9, 'I'), c.Rect(0, 71, 180, 1, 'i');
    for (auto [x, w] : {std::pair{14, 26}, {66, 40}, {132, 30}}) {  // puddles
        c.Rect(x, 74, w, 3, 'v'), c.Rect(x + 3, 73, w - 6, 1, 'v'),
            c.Rect(x + 4, 77, w - 8, 1, 'u'), c.Rect(x + 5, 74, w / 3, 1, 'w');
    }
    for (int i = 0; i < 90; i++) {  // rain
        const int x = (i * 61 + 7) % 180, y = (i * 37 + 5) % 76;
        c.Set(x, y, 'w'), c.Set(x, y + 1, 'w'), c.Set(x - 1, y + 2, 'v'), c.Set(x - 1, y + 3, 'v');
    }
    return c;
}

}  // namespace art
