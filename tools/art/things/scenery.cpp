/*
 * Paints side views letter by letter, where one letter is one colour and '.' is an empty cell.
 * Scatter comes from Hash, which depends on its arguments alone, so the same seed gives the same
 * picture each time. KeepOf lays a stone base and stacks storeys on it from the widest to the
 * narrowest. Bend and Around serve strips that must join end to end. Strew and Weathered read the
 * letters already on the canvas before they paint, so the ground has to be there first.
 */
#include "scenery.h"

#include <algorithm>
#include <cmath>

#include "../kit/foliage.h"

namespace art {
namespace {
constexpr double TURN = 6.28318530718;

// Works in unsigned numbers throughout, so a negative argument or an overflow wraps in a defined
// way and a remainder of the result is not negative.
unsigned Hash(int a, int b = 0) {
    unsigned h = unsigned(a) * 374761393u + unsigned(b) * 668265263u;
    h = (h ^ h >> 13) * 1274126177u;
    return h ^ h >> 16;
}

struct Tier {
    int half, wall, roof;
    bool gable;
};

// White wall with windows, and the roof above it with lifted eaves.
void Storey(Canvas& c, int mid, int foot, const Tier& t) {
    // `foot` is the first row below the wall, which fills `top` to foot - 1. The roof's last row
    // lies on `top` itself, so a storey adds wall + roof - 1 rows.
    constexpr int eave = 5;
    int top = foot - t.wall, left = mid - t.half;
    for (int y = top; y < foot; y++)
        for (int x = 0; x < 2 * t.half; x++)
            c.Set(left + x, y, y < top + 2 ? 'd' : x >= t.half * 3 / 2 ? 'e' : 'g');
    c.Rect(left, foot - 2, t.half * 2, 2, 'i');
    for (int x = left + 4; x < mid + t.half - 5; x += 7)
        c.Rect(x, top + 3, 3, t.wall - 6, 's'), c.Set(x + 1, top + 3, 'l');
    for (int y = 0; y < t.roof; y++) {
        // The half width grows from half - 3 at the ridge to half + 5 at the eaves, slowly at
        // first, which gives the hollow curve. With half 32 it runs from 29 to 37. A roof needs at
        // least two rows, or this divides by zero.
        int w = t.half - 3 + int(std::lround((eave + 3) * std::pow(double(y) / (t.roof - 1), 1.5)));
        for (int x = -w; x < w; x++) {
            int tone = x > w / 2 ? 1 : 2;
            // x is negative left of the middle; adding 400 keeps the remainder positive. The tone
            // stays within 0 to 3, so with the lighter ridge row the index never passes 4.
            if ((x + 400) % 3 == 0) tone--;
            else if (x < -w / 3 && (x + 400) % 3 == 1) tone++;
            c.Set(mid + x, top - t.roof + y + 1, y == t.roof - 1 ? 's' : "stuvw"[tone + (y == 0)]);
        }
    }
    for (int s : {-1, 1}) {
        int x = s < 0 ? mid - t.half - eave : mid + t.half + eave - 1;
        c.Set(x, top - 1, 'u'), c.Set(x + s, top - 1, 'u'), c.Set(x + s, top - 2, 'v'),
            c.Set(x, top, 's');
    }
    if (!t.gable) return;
    // The gable starts three rows above the roof's ridge; the next storey, drawn later, covers
    // those rows with its wall.
    int g = t.roof + 1;
    for (int y = 0; y < g; y++)
        for (int x = -y - 1; x <= y; x++) {
            bool edge = x <= -y + 1 || x >= y - 2;
            c.Set(mid + x, top - t.roof - 2 + y,
                  edge        ? (x < 0 ? 'w' : 'u')
                  : y > g - 3 ? 'i'
                  : x < 0     ? 'g'
                              : 'e');
        }
    c.Set(mid - 1, top - t.roof + 2, '3'), c.Set(mid, top - t.roof + 2, '1');
}
}  // namespace

Canvas KeepOf(int storeys) {
    constexpr Tier tiers[] = {
        {32, 11, 9, false}, {24, 10, 8, true}, {16, 9, 7, false}, {10, 8, 7, false}};
    constexpr int mid = 60;
    Canvas c(120, 100);
    // Fewer storeys leave out the lowest tiers: 3 starts at the tier of half 24. Only 1 to 4 stay
    // inside the table.
    const Tier* t = tiers + 4 - storeys;
    int foot = storeys > 3 ? 80 : 86, spread = storeys > 3 ? 12 : 7;
    for (int y = foot; y < 100; y++) {  // dressed stone, curved at the foot
        // A course is four rows high and one pixel wider on each side than the one above; the
        // square term adds the flare. For four storeys at y 99 that is 32 + 2 + 4 + 11 = 49.
        int row = (y - foot) / 4,
            half = t->half + 2 + row +
                   int(std::lround(std::pow((y - foot) / double(100 - foot), 2) * spread));
        for (int x = -half; x < half; x++) {
            // Odd courses shift by half of an eight-pixel stone, so upright joints do not line up.
            int shift = x + 400 + row % 2 * 4;
            int tone = (y - foot) % 4 == 3 || shift % 8 == 0 ? 1
                       : x > half / 2                        ? 2
                       : Hash(shift / 8, row) % 4 == 0       ? 4
                                                             : 3;
            c.Set(mid + x, y, "abcdef"[tone]);
        }
    }
    // The step up uses the tier just drawn, before t moves on: four storeys stand on rows 80, 61,
    // 44 and 29.
    for (int top = foot; t < tiers + 4; t++) Storey(c, mid, top, *t), top -= t->wall + t->roof - 1;
    // The ridge is looked up from above in the middle column, so the ornaments follow any change
    // to the tiers.
    int ridge = 0;
    while (c.Get(mid, ridge) == '.') ridge++;
    for (int s : {-1, 1})
        c.Rect(mid + (s < 0 ? -8 : 6), ridge - 1, 2, 3, '3'),
            c.Set(mid + (s < 0 ? -8 : 7), ridge - 2, '4');
    c.Outline('s');
    return c;
}

// Snow on top, dark gullies that widen downhill, the right flank in shade.
void GreatMountain(Canvas& c, int cx, int peak, double size) {
    struct Gully {
        double side, from, width;
    };
    constexpr Gully gullies[] = {
        {-.74, 34, .1}, {-.42, 22, .08}, {-.12, 38, .07}, {.34, 24, .12}, {.66, 36, .14}};
    auto wave = [](double v) { return std::abs(v - std::floor(v) - .5) * 2; };  // 0 .. 1, pointed
    for (int x = 0; x < c.w; x++) {
        // The summit is flat for 6 units to each side, with small notches; beyond it the slope
        // falls steeply, then levels out towards 92 units without reaching them.
        double d = (x - cx) / size, far = std::max(0., std::abs(d) - 6);
        int top =
            peak + int(size * 92 * (1 - std::exp(-far / 58.))) + (far == 0 && int(d + 40) % 5 > 2);
        // Only the last 36 columns are lowered, by up to 35 * 35 / 110 = 11 rows.
        int spur =
            std::max(0, x + 36 - c.w);  // the foot ends within its piece, wherever that drifts
        for (int y = std::max(0, top + spur * spur / 110); y < c.h; y++) {
            // This turns the slope's formula round: 7 - 58 * log(...) is the mountain's half width
            // at this depth, about 65 units at depth 58. The cap of 86 keeps the logarithm's
            // argument above zero.
            double deep = (y - peak) / size,
                   side = d / (7 - 58 * std::log(1 - std::min(deep, 86.) /
                                                         92));  // -1 left edge .. 1 right edge
            bool shade = side > .1 + .09 * wave(deep / 17);
            bool gully = false;
            // A gully opens at depth `from` with no width and reaches its full width 26 units
            // further down.
            for (auto& g : gullies)
                gully |= deep > g.from &&
                         std::abs(side - g.side) < g.width * std::min(1., (deep - g.from) / 26);
            // The snow line zigzags between depths 19 and 39.
            bool snow = deep < 19 + 15 * wave(side * 3.1 + .2) + 5 * wave(side * 7.3);
            c.Set(x, y,
                  snow    ? (shade ? 'w' : 'g')
                  : shade ? (gully ? 't' : 'u')
                  : gully ? 'u'
                          : 'v');
        }
    }
}

// The waves fit 1, 3 and 7 times into 240, so x and x + 240 give the same value. Before rounding
// it stays within a + 1.5 * b of zero.
int Bend(int x, double a, double b, double c) {
    return int(std::lround(a * std::sin(TURN * x / 240 + c) +
                           b * std::sin(TURN * 3 * x / 240 + c * 2) +
                           b * .5 * std::sin(TURN * 7 * x / 240)));
}

void Strew(Canvas& c, const Canvas& what, char on, int count, int seed) {
    // `count` is the number of tries. A thing is drawn only if its whole box and a rim of one cell
    // are `on`, so most overlaps rule themselves out. `what` must be narrower than `c` and at
    // least five rows lower, or the remainders fail.
    for (int i = 0; i < count; i++) {
        const int x = int(Hash(i, seed) % unsigned(c.w - what.w)),
                  y = 3 + int(Hash(seed + 50, i) % unsigned(c.h - what.h - 4));
        bool all = true;
        for (int j = -1; j <= what.h; j++)
            for (int k = -1; k <= what.w; k++) all &= c.Get(x + k, y + j) == on;
        if (all) c.Draw(what, x, y);
    }
}

void Weathered(Canvas& c, int from, int to, char on, char tone, int step, int seed) {
    // Starts lie step - 3 to step + 5 apart, so `step` should be above 3. n runs on across rows to
    // vary the lengths: at y 60 they are 13 to 19 cells. A stroke past the right edge goes on at
    // the left.
    for (int y = from, n = seed; y < to; y++)
        for (int x = (y * y * 5 + y * 3 + seed) % step; x < c.w; x += step + n * 7 % 9 - 3, n++)
            for (int k = 0; k < 3 + y / 6 + n % 4 * 2; k++)
                if (const int at = (x + k) % c.w; c.Get(at, y) == on) c.Set(at, y, tone);
}

void Around(Canvas& c, const Canvas& p, int x, int y) {
    // Two of the copies lie a full width to either side, so the part that sticks out at one edge
    // enters at the other.
    for (int wrap : {-c.w, 0, c.w}) c.Draw(p, x + wrap, y);
}

// A heap of round heads over a flat foot.
Canvas Cloud(int w, int seed) {
    double u = w / 60.;
    int h = int(24 * u) + 2;
    // Varies each head's height between 0.85 and 1.14 of its measure.
    auto r = [&](int i) { return 1 + (int(Hash(i, seed) % 30) - 15) / 100.; };
    Canvas c(w, h);
    Billow(c,
           {{10 * u, h - 1., 9 * u, 6 * u * r(1)},
            {21 * u, h - 3., 10 * u, 12 * u * r(2)},
            {50 * u, h - 1., 9 * u, 5 * u * r(3)},
            {43 * u, h - 2., 10 * u, 9 * u * r(4)},
            {32 * u, h - 5., 11 * u, 15 * u * r(5)}},
           "']~");
    // Evens out the foot in steps six columns wide and empties the last row.
    for (int x = 0; x < w; x++)
        for (int y = h - 3 + int(Hash(x / 6, seed) % 2); y < h; y++)
            if (c.Get(x, y) != '.') c.Set(x, y, y == h - 1 ? '.' : '\'');
    return c;
}

Canvas Hills(int w, int h, int seed, Ramp leaves) {
    constexpr int margin = 10;
    Canvas c(w + 2 * margin, h + 20);
    // The waves fit 1, 2 and 5 times into w, so the ridge meets itself. Its height lies between
    // 0.12 and 1 times h.
    auto ridge = [&](double x) {
        double a = x * TURN / w;
        return h * (.56 + .24 * std::sin(a + seed) + .14 * std::sin(a * 2 + seed * 2.1) +
                    .06 * std::sin(a * 5 + seed));
    };
    std::vector<Clump> trees;
    for (int row = 0; row * 6 < h + 10; row++)
        for (int i = -2; i * 11 < w + 20; i++) {
            // Adding w before the second remainder keeps k positive for the columns left of the
            // edge: with w 240, i = -2 gives -22, then 218, then k 19.
            int k = ((i * 11) % w + w) % w / 11;  // the ends fit
            double x = i * 11 + row % 2 * 5 + int(Hash(k, row + seed) % 5),
                   y = h + 10 - ridge(x) + row * 6 + int(Hash(k, row * 3 + seed) % 3);
            trees.push_back({x + margin, y, 7.5, 6, int(Hash(k, row * 7) % 5) == 0 ? -1 : 0});
        }
    Crown(c, trees, leaves);
    for (int x = 0; x < c.w; x++) {  // dark between the trunks, from the first crown down
        int y = 0;
        while (y < c.h && c.Get(x, y) == '.') y++;
        // A column without any crown stays empty, as y has then run to the bottom.
        for (; y < c.h; y++)
            if (c.Get(x, y) == '.') c.Set(x, y, leaves[1]);
    }
    // The margins gave crowns at both ends room to be drawn whole; the result is w wide and h + 20
    // high.
    return c.Cut(margin, 0, w, c.h);
}

Canvas SidePine(bool bent) {
    // Wood and leaves have canvases of their own so that each gets its own outline before the
    // leaves go over the wood.
    Canvas wood(48, 72), leaves(48, 72);
    constexpr Ramp bark = "hijjkk";
    if (bent) {
        Limb(wood, 18, 71, 24, 46, 6, 4, bark), Limb(wood, 24, 47, 18, 30, 4, 3, bark),
            Limb(wood, 23, 48, 35, 42, 3, 2, bark);
        Cushions(leaves, {{36, 40, 11, 6}, {10, 34, 10, 6}, {26, 28, 12, 6}, {16, 20, 11, 6}},
                 ramp::PINE);
    } else {
        Limb(wood, 24, 71, 25, 27, 6, 3, bark), Limb(wood, 25, 47, 36, 41, 3, 2, bark),
            Limb(wood, 25, 52, 13, 46, 3, 2, bark);
        Cushions(
            leaves,
            {{36, 39, 10, 6}, {12, 44, 11, 6}, {32, 29, 11, 6}, {17, 32, 11, 6}, {25, 20, 11, 7}},
            ramp::PINE);
    }
    wood.Outline('h'), leaves.Outline('G');
    wood.Draw(leaves, 0, 0);
    return wood;
}

}  // namespace art
