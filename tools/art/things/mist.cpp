#include "mist.h"

#include <algorithm>
#include <cmath>

#include "../kit/foliage.h"

namespace art {
namespace {
constexpr double TURN = 6.28318530718;

// Repeats after 30 columns and 15 rows, so that hills leave no trace in it.
char Mist(int x, int y) {
    const int c = ((x % 30) + 30) % 30;
    const double w = 1.7 * std::sin(TURN * c / 30) + .8 * std::sin(TURN * 2 * c / 30 + 1);
    const int at = ((int(std::floor(y + w)) % 15) + 15) % 15;
    return at < 6 ? '[' : '-';
}

int High(int x) { return x < 30 ? (30 - x) / 2 : (x - 29) / 2; }
int Low(int x) { return 29 - High(x); }

// Round heads, two on each side of a cell.
int Lobe(int x, double high, double wide = 15) {
    const double a = (std::fmod(x + .5, wide) - wide / 2) / (wide / 2);
    return int(std::lround(high * std::sqrt(1 - a * a)));
}
}  // namespace

Canvas MistCell() { return Diamond(30, Mist); }

Canvas MistBank() {
    constexpr int UP = 8;
    Canvas c(60, 46);
    for (int x = 0; x < 60; x++) {
        const int from = High(x) - 1 - Lobe(x, 5), to = Low(x) + 2 + Lobe(x, 5);
        for (int y = from; y <= to; y++)
            c.Set(x, y + UP, y == to ? '{' : y >= to - 2 ? ']' : Mist(x, y));
    }
    return c;
}

Canvas MistOver(Slope s) {
    Canvas c = Sloped(s, [](int, int) { return 'a'; });
    for (int y = 0; y < c.h; y++)
        for (int x = 0; x < c.w; x++)
            if (c.Get(x, y) != '.') c.Set(x, y, Mist(x, y));
    return c;
}

Canvas CliffFace(bool right) {
    constexpr int HIGH = 36, REACH = 30;
    static const Canvas rock = [] {  // seen from the front; goes on after 30 pixels
        Canvas all(90, HIGH, 'i');
        std::vector<Clump> rocks;
        for (int k = -1; k < 4; k++)
            for (auto [x, y, rx, ry, light] : {std::tuple{5., 7., 8., 9., 0},
                                               {16., 4., 7., 7., 1},
                                               {26., 8., 8., 10., 0},
                                               {14., 15., 9., 7., 0},
                                               {3., 20., 9., 7., 0},
                                               {22., 21., 10., 6., -1},
                                               {10., 27., 9., 7., -1},
                                               {27., 28., 8., 7., -1}})
                rocks.push_back({x + k * 30, y, rx, ry, light});
        Boulders(all, rocks, "hiIJK");
        return all.Cut(30, 0, 30, HIGH);
    }();
    const Canvas face = right ? rock.Swapped("KJJIIiih") : rock;
    Canvas heads(60, 75);  // of mist, before its foot
    std::vector<Clump> lobes;
    for (int k = -1; k < 2; k++)
        for (auto [x, dy, rx, ry] :
             {std::tuple{2., 3., 8., 8.}, {12., 5., 5., 4.}, {20., 2., 7., 6.}}) {
            const double along = x + k * REACH, y = 15 + along / 2 + 8 + dy;
            lobes.push_back({right ? 60 - along : along, y, rx, ry});
        }
    Billow(heads, lobes, "-[~");
    Canvas c(60, 75);
    for (int x = right ? 30 : 0; x < (right ? 60 : 30); x++) {
        const int top = Low(x) - 14, lip = 2 + (x * 7 % 5) / 2;
        for (int d = 0; d < HIGH; d++) {
            const char head = heads.Get(x, top + d);
            if (head != '.') c.Set(x, top + d, head);
            else if (d < 23 + Lobe(x, 3))
                c.Set(x, top + d,
                      d < lip ? (d == lip - 1 ? 'i'  // bare earth, as it lasts all seasons
                                 : right      ? 'J'
                                              : 'K')
                              : face.Get(x % 30, d));
        }
    }
    return c;
}

}  // namespace art
