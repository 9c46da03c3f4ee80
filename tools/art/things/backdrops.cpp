// What lies behind the fields of battle: every province has a horizon of its own. All repeat after 240 pixels.
// None has air painted in: the game draws the sky of the hour behind them.
#include <algorithm>
#include <array>
#include <cmath>
#include <tuple>

#include "../kit/foliage.h"
#include "../kit/seasons.h"
#include "scenery.h"

namespace art {
namespace {
// W is the period: a column past the right edge is taken modulo W and goes on at the left, which
// lets the pictures join. H is the usual height and, for most views, the anchor row as well.
constexpr int W = 240, H = 104;

// Short level strokes: ripples, mist, wind.
void Strokes(Canvas& c, int y0, int y1, int count, int length, char tone, int seed) {
    // Places come from fixed multipliers, so a seed gives the same picture on each run. As 97 and
    // 240 share no factor, the starting columns do not repeat before 240 strokes. Lengths take
    // turns at two, three and four thirds: length 9 gives 6, 9 and 12. The guard of 1 keeps the
    // remainder defined when y0 equals y1.
    for (int i = 0; i < count; i++) {
        const int x = (i * 97 + seed * 41) % W, y = y0 + (i * 31 + seed * 7) % std::max(1, y1 - y0),
                  l = length * (2 + i % 3) / 3;
        for (int k = 0; k < l; k++) c.Set((x + k) % W, y, tone);
    }
}

// Everything below a line that meets itself.
template <class Line>
void Below(Canvas& c, Line top, const char* edge, char body) {
    // The letters of edge colour the first rows under the line, one row each, and body fills the
    // rest: "FE" with 'D' gives one row F, one row E, then D. A line above the picture is cut to
    // row 0, and the edge starts there.
    for (int x = 0; x < W; x++)
        for (int y = std::max(0, top(x)), d = 0; y < c.h; y++, d++)
            c.Set(x, y, d < int(std::string_view(edge).size()) ? edge[d] : body);
}

// A bare peak in large planes, lit on the left; its ridge runs down in steps, the snow ends in points.
struct Tone {
    // The first three are snow: open in the light, broken planes in the light, and shade. The last
    // two are bare stone, light and dark.
    char light, lit, shade, rock, dark;
};
void Peak(Canvas& c, int cx, int top, double slope, int snow, Tone t) {
    // A zigzag between 0 and n with a period of 2n: for n = 4 the values 0, 4, 8 give 4, 0, 4. It
    // needs v from 0 upwards, since a negative remainder would leave that range.
    auto jag = [](int v, int n) { return std::abs(v % (2 * n) - n); };
    for (int y = std::max(0, top); y < H; y++) {
        // The outline may not grow wider than one pixel a row on either side, so the tip is a
        // single pixel and steep factors are cut: at deep 20 a slope of 1.3 would give 26 and
        // becomes 20. The ridge swings between -3 and 4 and drifts one pixel to the right every
        // nine rows.
        const int deep = y - top, half = std::min(int(deep * slope) + jag(deep + cx, 4) / 2, deep),
                  ridge = jag(deep + cx * 3, 7) - 3 + deep / 9;
        for (int x = -half; x <= half; x++) {
            const bool shade = x > ridge,
                       plane = shade ? x > ridge + half * 2 / 5 + jag(deep + cx, 6) - 3
                                     : x < ridge - half / 2 + jag(deep + cx * 5, 8) - 4;
            // How far down the snow comes in this column. The zigzag adds 0 to 10 rows for the
            // points, and the flanks lose a quarter of their distance: with snow 26 and x 20 it is
            // 26 + 10 - 5 = 31. Adding 300 keeps the argument of jag positive left of the middle.
            const int reach = snow + jag(x + 300, 5) * 2 - std::abs(x) / 4;
            c.Set((cx + x + 2 * W) % W, y,
                  deep < reach ? (shade   ? t.shade
                                  : plane ? t.lit
                                          : t.light)
                  : shade      ? t.dark
                  : plane      ? t.lit == t.light ? t.rock : t.dark
                               : t.rock);
        }
    }
}

// Worn hills: spurs run down to the left and right of every summit, the left ones in the light.
struct Ridge {
    // The row where the hills stand; summits rise from it by .55 to .99 of the height.
    int base;
    double height;
    int seed;
    char edge, lit, shade, foot;  // foot: what the haze leaves of them below
};
// Row by row below the skyline, each pixel asks whether the ground falls to the right there, and
// takes light or shade from the answer. Call it from the farthest range to the nearest, as each
// one paints over what lies behind it down to the bottom row.
void Spurs(Canvas& c, const Ridge& r) {
    auto top = [&](double x) {
        double up = 0;
        for (int i = 0; i < 6; i++) {
            // One summit for each 40 columns, shifted by up to 25. The remainder measures the
            // short way round the picture, so a summit near the right edge also lifts the left
            // one.
            const double at = i * 40 + (i * 29 + r.seed * 17) % 26,
                         far = std::abs(std::remainder(x - at, double(W)));
            // The highest summit wins instead of a sum, which leaves creases between them. A
            // summit is worth nothing from 44 pixels on, and since up starts at 0 the ground stays
            // flat there.
            up = std::max(up, (.55 + (i * 7 + r.seed) % 5 * .11) * (1 - std::pow(far / 44, 1.15)));
        }
        return r.base - r.height * up - .8 * std::sin(x * .9) - std::sin(x * .37);
    };
    for (int x = 0; x < W; x++)
        for (int y = std::max(0, int(top(x))), from = y; y < H; y++) {
            // The place that is asked for its slope winds from side to side over 14 rows, by -3 to
            // 4, growing to its full measure in the first eight rows. That makes the borders of
            // the shade run down as crooked spurs, not as straight columns.
            const int deep = y - from, bend = std::abs((y + r.seed * 3) % 14 - 7) - 3;
            const double lean = x + bend * std::min(1., deep / 8.);
            // Rows count downwards, so a larger top on the right means falling ground, turned away
            // from the light.
            const bool shade = top(lean + 3) > top(lean - 3) + .4;
            const int haze = r.base - 2 + Bend(x, 2, 2, r.seed);
            // Haze goes before everything else, and the bright edge is given only to the lit side
            // of the crest.
            c.Set(x, y, y > haze ? r.foot : deep == 0 && !shade ? r.edge : shade ? r.shade : r.lit);
        }
}

// A wood seen from within ends above in treetops, for views that are higher than it.
constexpr int TREETOPS = 26;
// The crowns are drawn first and the wood over them from row 26 on, so only what rises above the
// wood stays in view. The result is taller by TREETOPS, which Backdrop adds to the anchor too.
Canvas UnderTreetops(const Canvas& wood, Ramp leaves) {
    Canvas c(W, wood.h + TREETOPS);
    c.Draw(Hills(W, 14, 3, leaves), 0, 0), c.Draw(wood, 0, TREETOPS);
    return c;
}

// Twice as long as the others, since there is only one such mountain.
Canvas LoneMountain() {
    Canvas c(2 * W, H);
    // Drawn once on the double width, while the hills in front are one strip of W laid down twice.
    GreatMountain(c, 200, 44, .8);
    for (int x : {0, W}) c.Draw(Hills(W, 30, 2, "uuvvw"), x, 64);
    return c;
}

Canvas Sail() { return Pixels("..g...\n.gg...\n.gggf.\ngggff.\n...i..\njkkjji\n.jjii."); }
Canvas Gull() { return Pixels("g..g\n.gg."); }

// Twice as long as the others, or the same islands would lie side by side.
Canvas Sea() {
    Canvas water(W, H), c(2 * W, H);
    constexpr std::string_view depth = "_O||PP";
    // The root makes the bands of water wider towards the viewer: tone 0 has row 62, tone 1 rows
    // 63 to 65, tone 2 rows 66 to 69, tone 3 rows 70 to 75. From row 83 on the last tone holds.
    for (int y = 62; y < H; y++)
        water.Rect(0, y, W, 1, depth[size_t(std::min(5, int(std::sqrt((y - 62) * 1.2))))]);
    // Ripples get longer from the horizon to the front, from 9 to 14, for the same sense of
    // distance.
    Strokes(water, 63, 68, 16, 9, 'O', 1), Strokes(water, 66, 76, 20, 12, 'P', 2);
    Strokes(water, 74, 100, 26, 14, 'Q', 3), Strokes(water, 70, 100, 12, 6, 'R', 5);

    Around(c, Cloud(74, 6), 150, 40), Around(c, Cloud(50, 3), 262, 45),
        Around(c, Cloud(62, 8), 420, 42);
    for (auto [x, y, half, pale] :
         {std::tuple{58, 50, 34., false}, {300, 45, 40., true}, {340, 53, 20., false}})
        for (int k = -int(half); k <= int(half); k++) {  // far islands
            // From y in the middle the outline sinks to the horizon at both ends, and the square
            // term roughens it by a pixel. For the first island k = 17 gives 50 + 3 + 1 = 54. half
            // must stay a double, or the quotient would be cut to a whole number.
            const int top = y + int((62 - y) * std::pow(std::abs(k) / half, 1.6)) + (k * k % 5 > 3);
            for (int j = top; j < 62; j++)
                c.Set(x + k, j, j == top ? 'w' : k > half / 4 || pale ? 'u' : 'v');
        }
    for (int x : {0, W}) c.Draw(water, x, 0);
    // A sail is seven rows high, so its gleam lies on the row right under the hull.
    for (auto [x, y] : {std::pair{24, 59}, {112, 62}, {226, 64}, {246, 58}, {370, 60}, {452, 63}})
        Around(c, Sail(), x, y), Around(c, Pixels("RRRR"), x + 1, y + 7);
    for (auto [x, y] : {std::pair{78, 30}, {86, 34}, {196, 22}, {390, 27}}) Around(c, Gull(), x, y);
    return c;
}

// Sand between the surf and the dunes.
Canvas Beach() {
    Canvas c(W, 92);
    for (int x = 0; x < W; x++) {
        // Two wavy lines, near rows 9 and 78, divide water, sand and dunes; the tests below run
        // from top to bottom, so their order matters.
        const int surf = 9 + Bend(x, 2, 1.5, 2), low = 78 + Bend(x, 2, 1.2, 0);
        for (int y = 0; y < 92; y++)
            c.Set(x, y,
                  y < surf - 4    ? 'P'
                  : y < surf - 2  ? 'Q'
                  : y < surf      ? '~'
                  : y == surf     ? 'Q'
                  : y < surf + 4  ? 'K'
                  : y == surf + 4 ? 'M'
                  : y < low       ? 'L'
                  : y == low      ? 'C'
                                  : 'D');
    }
    // The letter after the picture is the tone that water, sand or dune was given above. Change it
    // in both places.
    Strew(c, Pixels("RRRRR"), 'P', 30, 3);
    Strew(c, Pixels("MMMMM"), 'L', 50, 1), Strew(c, Pixels("KKKK"), 'L', 50, 2);
    Strew(c, Pixels(".8.\n898\n787"), 'L', 12, 4), Strew(c, Pixels(".gg\ngfd\n.d."), 'L', 14, 6);
    Strew(c, Pixels("B.B.\n.BCB\nB.B."), 'L', 10, 9),
        Strew(c, Pixels("E...E\nCE.EC\n.CEC."), 'D', 60, 5);
    return c;
}

Canvas SnowPeaks() {
    Canvas c(W, H);
    constexpr Tone far{'~', '[', 'w', 'w', 'v'}, near{'~', ']', '{', 'v', 'u'};
    // Far peaks come first, with snow set at 60 so that it covers nearly all of them; the near
    // ones carry 16 to 30 and show their rock.
    Peak(c, 36, 48, .9, 60, far), Peak(c, 128, 43, .8, 60, far), Peak(c, 204, 50, 1, 60, far);
    Peak(c, 82, 55, .9, 26, near), Peak(c, 168, 47, .8, 30, near), Peak(c, 238, 58, 1.1, 24, near);
    Peak(c, 12, 62, 1.1, 20, near), Peak(c, 124, 66, 1.3, 16, near);
    // A few rows keep the darker tone at multiples of three, such as 90 and 93, and below 94 the
    // mist is solid.
    for (int x = 0; x < W; x++)  // mist where the woods begin
        for (int y = 88 + Bend(x, 3, 2, 2); y < H; y++) c.Set(x, y, y % 3 || y > 94 ? 'w' : 'v');
    Strokes(c, 80, 90, 12, 24, 'w', 3);
    return c;
}

// Steep ranges, one behind the other, with mist between them.
Canvas MistyRanges() {
    Canvas c(W, H);
    // Draws one range over what is there already, so call it from far to near. Both edge and body
    // are the same tone, and the mist step finds the range again by that tone; ranges therefore
    // need a letter each.
    auto range = [&](int base, double height, int seed, const char* tones) {
        Below(
            c,
            [&](int x) {
                double up = 0;
                for (int i = 0; i < 5; i++) {
                    const double at = i * 48 + (i * 29 + seed * 17) % 30,
                                 far = std::remainder(x - at, W);
                    // Each summit is a bell that has sunk to about .37 of its height at 17 pixels
                    // from its middle. As in Spurs, the highest one counts, not the sum.
                    up = std::max(up, height * (.6 + (i * 7 + seed) % 5 * .1) *
                                          std::exp(-std::pow(std::abs(far) / 17, 2.2)));
                }
                return base - int(up) + Bend(x * 3, .7, .6, seed);
            },
            tones, tones[0]);
        // Body pixels more than about two rows below the base turn to 'R'; the Bend makes the
        // border uneven.
        for (int x = 0; x < W; x++)  // shade on the right flanks, mist at the feet
            for (int y = 0; y < H; y++)
                if (c.Get(x, y) == tones[0] && y > 0 && (y - base) * 3 > 6 + Bend(x, 3, 3, seed))
                    c.Set(x, y, 'R');
    };
    range(66, 23, 1, "''"), range(75, 28, 3, "ww"), range(86, 34, 6, "vv");
    Strokes(c, 66, 74, 9, 22, 'R', 2), Strokes(c, 78, 86, 9, 26, 'R', 4);
    return c;
}

// Trunks behind trunks, the farther the paler, under one roof of leaves.
Canvas DeepWood() {
    // The light is brightest around rows 46 to 59 and fades in two steps above and below; the
    // strokes lie across the borders of the bands to fray them.
    Canvas c(W, H, 'C');
    c.Rect(0, 34, W, 34, 'D'), c.Rect(0, 46, W, 14, 'E');
    Strokes(c, 30, 36, 14, 16, 'D', 1), Strokes(c, 42, 48, 14, 16, 'E', 2);
    Strokes(c, 58, 64, 14, 16, 'E', 3), Strokes(c, 66, 72, 14, 16, 'D', 4);
    // The steps used, 15, 24 and 48, divide 240, so the spacing also holds across the seam. Trunks
    // widen at the foot by one pixel on each side at row 89 and by three at row 99.
    auto trunks = [&](int step, int wide, char light, char dark, int seed) {
        for (int i = 0; i * step < W; i++) {
            const int x = i * step + (i * 7 + seed * 5) % 6;
            for (int y = 0; y < H; y++) {
                const int spread = std::max(0, (y - 84) / 5);
                for (int k = -spread; k < wide + spread; k++)
                    c.Set((x + k + W) % W, y, k < wide / 2 ? light : dark);
            }
        }
    };
    trunks(15, 2, 'C', 'C', 1), trunks(24, 3, 'B', 'B', 2), trunks(48, 6, 'A', 'G', 4);
    // The lower row of crowns is painted first and the upper one over it, with other tones.
    for (auto [y, size, r] : {std::tuple{22, 11., "HABBCC"}, {10, 13., "GHHABB"}}) {
        Canvas leaves(W + 40, H);
        std::vector<Clump> crowns;
        for (int i = 0; i < 25; i++) {  // twenty fill the width, the rest meet the first
            // Crowns 20 to 24 repeat the heights of 0 to 4 exactly 240 pixels farther on. The cut
            // from 16 on therefore has ends that fit, without the ragged start of the row.
            const int k = i % 20;
            crowns.push_back(
                {i * 12. + 4, double(y + k * 5 % 9), size, size * .75, k % 4 == 1 ? -1 : 0});
        }
        for (int i = 0; i < 25; i++) crowns.push_back({i * 12. - 2, y - 10., size, size * .8});
        Crown(leaves, crowns, r), c.Draw(leaves.Cut(16, 0, W, H), 0, 0);
    }
    return c;
}

Canvas BambooWood() {
    Canvas c(W, H + 20, 'E');  // narrow fields begin lower
    c.Rect(0, 0, W, 18, 'D'), c.Rect(0, 44, W, 24, 'F');
    Strokes(c, 14, 20, 14, 16, 'E', 1), Strokes(c, 40, 46, 14, 16, 'F', 2),
        Strokes(c, 66, 72, 14, 16, 'F', 5);
    // tones holds the lit side, the shaded side and the joint. A stem 3 wide has two lit columns
    // and one shaded; one of width 1 is lit only. The steps divide 240 here as well.
    auto stems = [&](int step, int wide, const char* tones, int joint, int seed) {
        for (int i = 0; i * step < W; i++) {
            const int x = i * step + (i * 5 + seed * 3) % (step / 2);
            // Adding x * 5 shifts the joints from stem to stem, or they would form level lines
            // through the wood.
            for (int y = 0; y < c.h; y++)
                for (int k = 0; k < wide; k++)
                    c.Set((x + k) % W, y,
                          (y + x * 5) % joint == 0 ? tones[2] : tones[k * 2 >= wide]);
        }
    };
    stems(8, 1, "DDD", 40, 1), stems(12, 2, "DCE", 15, 2), stems(20, 3, "CBE", 17, 5);
    for (int i = 0; i < 170; i++) {  // leaves hang in sprays from above
        // Sprays start between rows -6 and 27, and each seventh one hangs 14 rows lower, which
        // breaks the lower border of the leaves.
        const int x = i * 53 % W, y = i * 29 % 34 - 6 + (i % 7 == 0 ? 14 : 0);
        const char k = "BCDC"[i % 4];
        // The right arm falls one row in two columns, the left one two rows in three, so a spray
        // is lopsided.
        for (int d = 0; d < 6; d++) {
            c.Set((x + d) % W, y + d / 2, k), c.Set((x - d + W) % W, y + d * 2 / 3, k);
            if (d < 4) c.Set(x, y + d, k), c.Set((x + d) % W, y + d / 2 + 1, k);
        }
    }
    return c;
}

// Golden clouds, as on a painted screen, with the roofs of the capital between them.
Canvas GoldenClouds() {
    Canvas c(W, H);
    // The bars are first laid into one mask and toned afterwards. Bars that overlap thus share one
    // outline, with no edges running through the middle of a cloud.
    auto clouds = [&](std::initializer_list<std::array<int, 4>> bars) {  // left, right, top, height
        Canvas gold(W, H);
        for (auto [x0, x1, y, h] : bars)
            for (int x = x0; x < x1; x++)
                for (int j = 0; j < h; j++) {
                    // Near an end a bar is rounded by a circle of half its height; farther in it
                    // is full. With height 8 the first column has end .5 and r 4, and only rows 2
                    // to 5 of it are filled.
                    const double end = std::min(x - x0, x1 - 1 - x) + .5, r = h / 2.;
                    if (end > r || std::hypot(r - end, j + .5 - r) < r)
                        gold.Set((x + W) % W, y + j, '3');
                }
        for (int y = 0; y < H; y++)
            for (int x = 0; x < W; x++) {
                if (gold.Get(x, y) == '.') continue;
                // Tones follow from the distance to the rim: 'r' on top, '1' at the bottom, then
                // '4' and '2' one row further in, with single sparks of '4' inside.
                const bool above = gold.Get(x, y - 1) == '.', below = gold.Get(x, y + 1) == '.';
                c.Set(x, y,
                      above                                ? 'r'
                      : below                              ? '1'
                      : gold.Get(x, y + 2) == '.'          ? '2'
                      : gold.Get(x, y - 2) == '.'          ? '4'
                      : x % 7 == 3 && (x / 7 + y) % 6 == 0 ? '4'
                                                           : '3');
            }
    };
    // Builds a tower from the top down. Storeys are 10 rows apart, 4 of roof and 6 of wall, and
    // each is two pixels wider on both sides than the one above.
    auto roofs = [&](int x, int y, int storeys) {
        for (int s = 0; s < storeys; s++) {
            const int half = 9 + s * 2, top = y + s * 10;
            for (int j = 0; j < 4; j++)
                for (int k = -half + 4 - j * 4 / 3; k < half - 4 + j * 4 / 3; k++)
                    c.Set((x + k + W) % W, top + j,
                          j == 0   ? 'w'
                          : j == 3 ? 't'
                          : k < 0  ? 'v'
                                   : 'u');
            // The 40 keeps the remainder positive left of the middle, so the posts stay five
            // columns apart on both sides.
            for (int k = -half + 4; k < half - 4; k++)
                for (int j = 4; j < 10; j++)
                    c.Set((x + k + W) % W, top + j,
                          (k + 40) % 5 == 0 || j == 4 ? 'z'
                          : k > 2                     ? 'f'
                                                      : 'g');
        }
        c.Set(x, y - 1, '3'), c.Set(x, y - 2, '3'), c.Set(x, y - 3, '4');
    };
    // The order is back clouds, towers, front clouds. The front ones hide the feet of the towers:
    // the one at 58 ends at row 89, inside the bar that covers rows 80 to 90.
    clouds({{150, 214, 30, 8}, {170, 236, 36, 9}, {26, 70, 38, 7}});
    roofs(58, 40, 5), roofs(148, 54, 4), roofs(174, 62, 3), roofs(212, 46, 5), roofs(14, 62, 3),
        roofs(104, 62, 3);
    clouds({{76, 130, 64, 9},
            {92, 160, 71, 10},
            {112, 200, 79, 10},
            {150, 240, 87, 12},
            {0, 40, 72, 9},
            {0, 88, 80, 11},
            {0, 240, 90, 14},
            {196, 240, 79, 10}});
    return c;
}

// So high that the clouds lie below; only the great mountain looks out.
Canvas AboveClouds() {
    Canvas c(2 * W, H);
    GreatMountain(c, 168, 42, .4);  // far away: its blue slopes show above the clouds
    // Banks from far to near, each 11 rows lower and 7 pixels further to the right, in alternating
    // tones to keep them apart.
    for (int row = 0; row < 4; row++) {
        Canvas bank(W + 60, H);
        std::vector<Clump> heads;
        for (int i = 0; i < 16; i++) {
            // Twelve heads of 20 pixels make up the period of 240; the other four repeat the first
            // ones, so the piece cut out from column 30 meets itself.
            const int k = i % 12;
            heads.push_back(
                {i * 20. + row * 7, 61. + row * 11 + k * 7 % 6, 13. + k % 3 * 2, 8. + k * 5 % 4});
        }
        Billow(bank, heads, row % 2 ? "{]~" : "][~");
        // Fills only what is still empty under the heads, so their shading remains.
        for (int x = 0; x < bank.w; x++)
            for (int y = 67 + row * 11; y < H; y++)
                if (bank.Get(x, y) == '.') bank.Set(x, y, row % 2 ? ']' : '[');
        for (int x : {0, W}) c.Draw(bank.Cut(30, 0, W, H), x, 0);
    }
    return c;
}

// Ripe fields to the foot of the sky, and towers of summer cloud.
Canvas RipeFields() {
    Canvas c(W, H);
    // Sky first, then fields from the horizon forward; each Below covers the lower part of the one
    // before.
    Around(c, Cloud(118, 5), 96, 43), Around(c, Cloud(84, 9), 190, 49),
        Around(c, Cloud(60, 2), 36, 56);
    Below(
        c, [](int x) { return 74 + Bend(x, 2, 1, 1); }, "wv", 'v');
    Below(
        c, [](int x) { return 79 + Bend(x, 2, .8, 3); }, "E", 'D');
    Below(
        c, [](int x) { return 83 + Bend(x, 2, .8, 0); }, "rq", 'q');
    Below(
        c, [](int x) { return 90 + Bend(x, 1, .8, 2); }, "oq", 'p');
    Strokes(c, 86, 90, 12, 12, 'r', 1), Strokes(c, 94, 103, 20, 10, 'q', 2);
    const Canvas trees = Pixels("..CC..\n.CDCB.\nCDCCBB\nCCCBBB\n.BBBA.");
    // The Bend is the same as for the field that begins at 79, so the trees follow its edge. They
    // are five rows high and reach one row below it; change both together.
    for (int x : {12, 17, 70, 148, 153, 159, 224}) Around(c, trees, x, 76 + Bend(x, 2, .8, 3));
    return c;
}

// Open hills where nothing stops the wind but a few grazing horses.
Canvas WindyHills() {
    Canvas c(W, H);
    // Left end, lowest row and length of a cloud. Each of the three rows, going up, begins 9
    // columns later and ends 12 later than the one under it, which slants the cloud. Its last
    // third drops by one row.
    for (auto [x, y, l] : {std::tuple{16, 18, 90},
                           {40, 22, 110},
                           {120, 40, 84},
                           {150, 44, 100},
                           {210, 12, 60},
                           {226, 58, 70},
                           {20, 61, 50}})
        for (int k = 0; k < l; k++)  // clouds drawn out by the wind
            for (int j = 0; j < 3; j++)
                if (k > j * 9 && k < l - (2 - j) * 12)
                    c.Set((x + k) % W, y - j + (k > l * 2 / 3), j == 0 ? '\'' : '~');
    Spurs(c, {66, 26, 3, '~', 'w', 'v', 'w'});
    Below(
        c, [](int x) { return 62 + Bend(x, 7, 2, 1); }, "EE", 'C');
    Strokes(c, 66, 80, 26, 14, ')', 4);
    Below(
        c, [](int x) { return 74 + Bend(x, 6, 2, 3.5); }, "FE", 'D');
    Below(
        c, [](int x) { return 88 + Bend(x, 4, 1, 5); }, "FF", 'E');
    Strokes(c, 76, 100, 30, 12, '+', 2);
    Canvas horse = Pixels(".....jk.\n....jjjk\njkkkkj..\njkkkkj..\nj.j..jj.\nj.j..j..");
    // The horses use the curve of the middle hill, so their feet stay on its edge when it waves.
    for (auto [x, dy, m] : {std::tuple{30, -4, 0}, {44, -3, 1}, {138, -4, 0}, {206, -3, 1}})
        Around(c, m ? horse.Mirrored() : horse, x, 74 + Bend(x, 6, 2, 3.5) + dy);
    return c;
}

// Bare red hills with smoke from the forges.
Canvas RustHills() {
    Canvas c(W, H);
    Spurs(c, {68, 24, 5, 'M', 'm', 'l', 'M'});
    // Smoke goes between the far range and the two nearer ones, which hide where it begins. The
    // offsets put the lowest puff at (x, y + 2).
    for (auto [x, y] : {std::pair{44, 62}, {140, 54}, {196, 64}}) {
        Canvas smoke(44, 56);
        Billow(smoke,
               {{8, 52, 3, 4}, {10, 45, 4, 5}, {14, 37, 5, 6}, {20, 27, 7, 7}, {28, 15, 10, 9}},
               "def");
        Around(c, smoke, x - 8, y - 50);
    }
    Spurs(c, {80, 36, 2, 'm', 'l', 'Y', 'm'}), Spurs(c, {96, 42, 4, 'l', 'Y', 'X', 'l'});
    Strokes(c, 76, 82, 12, 20, 'M', 3), Strokes(c, 90, 98, 12, 20, 'm', 1);
    return c;
}

// Wooded slopes over the hot springs, steam in every hollow.
Canvas SteamValley() {
    Canvas c(W, H);
    c.Draw(Hills(W, 50, 1, "tuuvvw"), 0, 43);
    // s scales both the rise and the size of a column of steam. With s = 1 the sixth puff is at 76
    // - 42.5 = 33.5 and 12.5 wide in radius, against 5.5 for the first; the sine lets the column
    // sway.
    for (auto [x, y, s] : {std::tuple{30, 74, 1.}, {96, 80, 1.3}, {160, 72, .9}, {214, 82, 1.2}}) {
        Canvas steam(60, 80);
        std::vector<Clump> puffs;
        for (int i = 0; i < 6; i++)
            puffs.push_back({30 + std::sin(i * 1.3) * 4 + i, 76. - i * 8.5 * s, (5.5 + i * 1.4) * s,
                             (5 + i * .8) * s});
        Billow(steam, puffs, "]~~"), Around(c, steam, x - 30, y - 70);
    }
    return c;
}

Canvas HotSpring() {
    Canvas c(72, 44), steam(72, 44);
    for (int y = 0; y < 12; y++)
        for (int x = 0; x < 60; x++)
            if (std::pow((x - 29.5) / 28, 2) + std::pow((y - 5.5) / 5.5, 2) < 1)
                c.Set(x + 6, y + 29, y < 3 ? 'Q' : (x + y * 7) % 13 < 4 ? 'R' : 'P');
    std::vector<Clump> rim;
    for (int i = 0; i < 15; i++) {
        const double a = i * 6.28318 / 15;
        // Fifteen stones on a flat ellipse around (36,35), six degrees short of nothing: 360 / 15
        // puts them 24 degrees apart.
        rim.push_back({36 + std::cos(a) * 30, 35 + std::sin(a) * 5.5, 5, 4, i % 4 == 1 ? -1 : 0});
    }
    Canvas stones(72, 44);
    Boulders(stones, rim, "bcdef"), stones.Outline('b'), c.Draw(stones, 0, 0);
    // The stones reach into the basin from both sides, so its middle rows are painted again after
    // them.
    for (int x = 14; x < 58; x++)
        for (int y = 33; y < 38; y++) c.Set(x, y, (x * 3 + y * 7) % 17 < 4 ? 'R' : 'P');
    Billow(steam,
           {{24, 27, 5, 4},
            {28, 20, 6, 5},
            {23, 12, 5, 4},
            {27, 6, 4, 3},
            {46, 25, 5, 4},
            {43, 17, 6, 5},
            {48, 9, 4, 4}},
           "]~~");
    // Steam comes last, with an outline of its own, and lies over water and stones alike.
    steam.Outline('{'), c.Draw(steam, 0, 0);
    return c;
}

// A gate for whatever comes from the sea.
Canvas SeaGate() {
    Canvas c(64, 56);
    for (int x : {15, 44})
        for (int y = 12; y < 50; y++)
            for (int k = 0; k < 5; k++)
                c.Set(x + k - (y - 30) * (x < 30 ? 1 : -1) / 24, y,
                      k == 0  ? '0'
                      : k < 3 ? 'z'
                              : 'y');
    c.Rect(11, 17, 42, 4, 'z'), c.Rect(11, 17, 42, 1, '0'), c.Rect(11, 20, 42, 1, 'y'),
        c.Rect(29, 12, 5, 6, 'z');
    for (int x = 3; x < 61; x++) {  // the upper beam lifts its ends
        // The cube keeps the beam level in the middle and bends it up near the ends: no lift at x
        // = 31, one row at x = 10, three at x = 3.
        const int lift = int(std::pow(std::abs(x - 31.5) / 29, 3) * 4);
        c.Rect(x, 6 - lift, 1, 2, 't'), c.Set(x, 5 - lift, 'v'), c.Rect(x, 8 - lift, 1, 4, 'z'),
            c.Set(x, 11 - lift, 'y');
    }
    c.Outline('h');
    // Ripples are drawn after the outline, or they would be given a dark rim like the gate.
    for (auto [x, y, l] : {std::tuple{8, 50, 18}, {38, 50, 18}, {11, 52, 10}, {42, 52, 12}})
        c.Rect(x, y, l, 1, 'R');
    c.Rect(10, 51, 14, 1, 'Q'), c.Rect(40, 51, 14, 1, 'Q');
    return c;
}

// The cellar below a castle, cut open: higher views see what stands on it. Thirty years of letters lie on its
// shelves.
Canvas LetterVault() {
    // Four bays of 60 columns fill the width, each a pillar of 9 and an opening of 51.
    constexpr int GRASS = 108, CEILING = 121, BAY = 60, PILLAR = 9;
    Canvas c(W, 190);
    for (int x = 0; x < W; x++) {
        // in counts from the left side of the opening and is negative within the pillar.
        const int top = GRASS + Bend(x, 1, .7, 2), from = x % BAY, in = from - PILLAR;
        const double half = (BAY - PILLAR) / 2., off = (in + .5 - half) / half;
        // The vault is a half ellipse, as off runs from about -1 to 1 across the opening: its
        // lower edge is at row 126 in the middle and at 136 beside the pillars. The guard keeps
        // the root from a negative number.
        const int arch = CEILING + 5 + int(13 * (1 - std::sqrt(std::max(0., 1 - off * off))));
        for (int y = top; y < c.h; y++) {
            const int d = y - top;
            char k = d == 0                                      ? 'E'
                     : d < 3                                     ? 'D'
                     : d < 5                                     ? 'C'
                     : (x * x * 7 + y * y * 13 + x * y) % 29 < 2 ? 'J'
                                                                 : 'I';
            // From the ceiling down, stone and shelves replace the soil tone chosen above.
            if (y >= CEILING) {
                const bool course = (y - CEILING) % 8 == 0;
                if (in < 0)
                    k = from == 0           ? 'd'
                        : from < 3          ? 'e'
                        : from > PILLAR - 3 ? 'c'
                        : course            ? 'c'
                                            : 'd';
                else if (y < arch)
                    k = y > arch - 3 ? 'd' : course || (x + y / 8 * 5) % 12 == 0 ? 'b' : 'c';
                else {  // a board every 13 rows, letters in bundles between them
                    // up is the height over the board, which is row 0 itself. bundle is one number
                    // for six columns, mixed from place, shelf and bay so that neighbours differ.
                    const int shelf = (y - CEILING) / 13, up = 12 - (y - CEILING) % 13,
                              bundle = (in / 6 * 7 + shelf * 5 + x / BAY * 3) % 9;
                    k = up == 0 ? 'j' : up == 1 ? 'k' : 'i';
                    // Number 4 leaves a gap; the others are 5 to 8 rows high. For in = 13 on shelf
                    // 1 of the first bay, bundle is (14 + 5) % 9 = 1, so letters fill heights 2 to
                    // 7, with the light tone at 7.
                    if (up > 1 && up < 7 + bundle % 4 && bundle != 4)
                        k = in % 6 == 5 ? 'j' : up == 6 + bundle % 4 || bundle % 3 == 0 ? 'l' : 'k';
                    if (bundle == 2 && up > 3 && up < 6 && in % 6 > 1 && in % 6 < 4) k = 'y';
                }
            }
            c.Set(x, y, k);
        }
    }
    const Canvas lantern =
        Pixels("..aaa..\n.aiiia.\na4@@@!a\na4@@@!a\na44@@!a\na4@@@!a\na4@@@!a\n.aiiia.\n..aza..");
    for (int x = BAY / 2 + 4; x < W; x += BAY) {
        const int y = CEILING + 25;
        // The ellipse is 23 by 20 around the lantern. Lanterns hang 60 columns apart, so no pixel
        // is lightened twice.
        for (int j = -20; j <= 20; j++)  // what its light reaches is a tone lighter
            for (int i = -23; i <= 23; i++)
                if (i * i / 529. + j * j / 400. < 1) {
                    const char k = c.Get(x + i, y + j + 4);
                    // Each listed tone moves to the one at the same place in the second string, i
                    // to j for example; a tone not found stays as it is.
                    if (const size_t at = std::string_view("ijlkbc").find(k); at < 6)
                        c.Set(x + i, y + j + 4, "jkmlcd"[at]);
                }
        // The cord and lantern follow the light, which would otherwise change their tones as well.
        c.Rect(x, CEILING + 5, 1, 21, 'h'), c.Draw(lantern, x - 3, y);
    }
    Canvas land(2 * W, c.h);  // with one castle above
    // The castle goes in before the ground, so the soil covers its foot; it stands in the first
    // half only, while the vault repeats.
    land.Draw(KeepOf(4).Swapped("gbe*daw3vcubt*s*"), 60, GRASS - 96);
    for (int x : {0, W}) land.Draw(c, x, 0);
    return land;
}

// Round trees in a park, and pale hills behind them.
Canvas ParkHills() {
    Canvas c(W, H);
    Below(
        c, [](int x) { return 70 + Bend(x, 7, 3, 1); }, "ww", 'w');
    Below(
        c, [](int x) { return 80 + Bend(x, 4, 2, 4); }, "vv", 'v');
    c.Draw(Hills(W, 22, 3, "B$$((+"), 0, 50);
    return c;
}

// Cloth around a camp, on poles.
Canvas CampCurtain() {
    Canvas c(120, 24);
    for (int x = 0; x < 120; x++) {
        // The cloth hangs from poles 40 columns apart: the sag is 0 beside a pole and 19 * 20 /
        // 190 = 2 rows halfway. Every eighth column is a darker fold.
        const int k = x % 40, sag = k * (39 - k) / 190, fold = x % 8;
        for (int y = 3 + sag; y < 24; y++)
            c.Set(x, y, y < 7 + sag ? (fold == 7 ? 'u' : 'v') : fold == 7 ? 'e' : 'f');
    }
    // A crest halfway between two poles: a small disc within a ring, parted by the cloth that
    // shows where r is 3 to 9.
    for (int x = 20; x < 120; x += 40)
        for (int j = -4; j <= 4; j++)
            for (int i = -4; i <= 4; i++)
                if (const int r = i * i + j * j; r < 20 && (r > 9 || r < 3))
                    c.Set(x + i, 15 + j, 'v');
    for (int x = 0; x < 120; x += 40)
        c.Rect(x, 0, 2, 24, 'j'), c.Rect(x, 0, 1, 24, 'k'), c.Set(x, 0, 'm');
    return c;
}

// The plain with its road, in other colours and with what lies about there.
Canvas PlainOf(int frame) {
    // Swapped reads its string in pairs, old tone then new. Strewn things name the new tone of the
    // ground, so they must follow the swap.
    const Canvas plain = StagePicture(stage::Plain).pic;
    switch (frame) {
        case stage::Snowfield: {
            Canvas c = InSeason(plain, Winter).Swapped("K]J{C]D[\\]");
            Strew(c, Pixels("{...{\n]{.{]"), '[', 40, 8);
            return c;
        }
        // L goes to K while K goes to J, so this string counts on each pixel being changed once
        // only.
        case stage::RedEarth: return plain.Swapped("DXCiEY+YFY4YLKMLKJJi");
        case stage::Stubble: return plain.Swapped("DqCpEr+r");
        // Any frame without a case of its own ends here too.
        default: {  // fallen leaves
            Canvas c = plain.Swapped("D<C^E?+>");
            Strew(c, Pixels("z.z\n.z."), '<', 60, 3), Strew(c, Pixels("2.2\n.2."), '<', 60, 6);
            Strew(c, Pixels("z0"), 'L', 40, 5), Strew(c, Pixels("22"), 'L', 40, 7);
            return c;
        }
    }
}

// Ears of corn, or a bank of grass, in front of the far land.
Canvas Ears(Ramp r) {
    Canvas c(W, 38);
    for (int x = 0; x < W; x++) {
        // The tips differ by 0 to 4 rows in a pattern of five columns, which fits into 240 as the
        // stalks of three columns do.
        const int top = 3 + Bend(x, 1.5, 1, 1) + x * 7 % 5;
        for (int y = top; y < 38; y++) {
            const int d = y - top;
            // r needs at least six tones, since the tips use r[5]; each third column is a tone
            // lighter or equal all the way down.
            c.Set(x, y,
                  d < 2    ? r[5]
                  : d < 5  ? r[x % 3 == 0 ? 5 : 4]
                  : d < 10 ? r[x % 3 ? 3 : 4]
                           : r[x % 3 ? 2 : 3]);
        }
    }
    return c;
}
}  // namespace

Sprite Backdrop(int frame) {
    // The keeps are a run of frames, one for each house, and are answered before the switch, which
    // has no cases for them.
    if (const int house = frame - stage::HouseKeeps; house >= 0 && house < HOUSES) {
        std::string roofs;
        // Builds the pairs for Swapped: the four roof tones t, u, v, w, each followed by the
        // colour of this house.
        for (int i = 0; i < 4; i++) roofs += "tuvw"[i], roofs += ROOFS[house][i];
        return {KeepOf(house == HOUSES - 1 ? 4 : 3).Swapped(roofs), {}, 0, 100};
    }
    // oy is the row of the picture that lies on the anchor. Where it equals the height, the
    // picture stands wholly above it; the plains, the beach, the ears and the bamboo wood reach
    // below.
    auto at = [](Canvas c, int oy) { return Sprite{std::move(c), {}, 0, oy}; };
    switch (frame) {
        case stage::Sea: return at(Sea(), 104);
        case stage::SnowPeaks: return at(SnowPeaks(), 104);
        case stage::MistyRanges: return at(MistyRanges(), 104);
        case stage::DeepWood: return at(UnderTreetops(DeepWood(), "GHHABB"), H + TREETOPS);
        case stage::BambooWood: return at(UnderTreetops(BambooWood(), "BCDDDE"), H + TREETOPS);
        case stage::GoldenClouds: return at(GoldenClouds(), 104);
        case stage::AboveClouds: return at(AboveClouds(), 104);
        case stage::RipeFields: return at(RipeFields(), 104);
        case stage::WindyHills: return at(WindyHills(), 104);
        case stage::RustHills: return at(RustHills(), 104);
        case stage::SteamValley: return at(SteamValley(), 104);
        case stage::MapleHills: return at(Hills(W, 36, 5, "hxyz02"), 48);
        case stage::LoneMountain: return at(LoneMountain(), 104);
        case stage::LetterVault: return at(LetterVault(), 190);
        case stage::ParkHills: return at(ParkHills(), 104);
        case stage::CampCurtain: return at(CampCurtain(), 24);
        case stage::Pavilion: return at(KeepOf(3).Swapped("tVuWvWw8"), 109);  // above the curtain
        case stage::Beach: return at(Beach(), 77);
        case stage::Snowfield:
        case stage::RedEarth:
        case stage::Stubble:
        case stage::FallenLeaves: return at(PlainOf(frame), 77);
        case stage::Wheat: return at(Ears("nopqqr"), 28);
        case stage::TallGrass: return at(Ears("BCCDEF"), 28);
        case stage::GinkgoEdge: return at(Hills(W, 18, 4, "ij1234"), 28);
        case stage::SnowyEdge: return at(Hills(W, 18, 4, ramp::SNOW_PINE), 28);
        case stage::HotSpring: return at(HotSpring(), 44);
        case stage::SeaGate: return at(SeaGate(), 56);
        // An unknown frame gives an empty sprite, not an error.
        default: return {};
    }
}

}  // namespace art
