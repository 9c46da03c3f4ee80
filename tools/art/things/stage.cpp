// The stage pictures: what the title screen and the fields of battle are put together from.
#include <array>
#include <cmath>

#include "../kit/foliage.h"
#include "scenery.h"

namespace art {
using namespace ramp;

namespace {
// Pale bands of air above the horizon, their seams broken once.
void Air(Canvas& c, int from, int to) {
    constexpr const char* tone = ":/'";
    // The seams lie at the quarters: from 56 to 156 they are at 81, 106 and 131. Each band is
    // filled down to `to` and the next paints over its lower part, so the order matters. The
    // quarter above the first seam is left as it was.
    int h = (to - from) / 4;
    for (int i = 0; i < 3; i++) {
        int y = from + h * (i + 1);
        c.Rect(0, y, c.w, to - y, tone[i]), c.Rect(0, y - 4, c.w, 1, tone[i]);
        // The first band has no tone before it to echo.
        if (i) c.Rect(0, y + 2, c.w, 1, tone[i - 1]);
    }
}

// Each crown is drawn three times, 240 apart, so that it closes over the edges of a 240-wide
// canvas. `line` gets the x without the shift, which keeps the copies at one height even where the
// line itself does not repeat.
void Wood(Canvas& c, int x0, int x1, int step, double size, Ramp r, auto line) {
    for (int x = x0; x < x1; x += step)
        for (int wrap : {-240, 0, 240})
            Crown(c, {{double(x + wrap), double(line(x)), size, size * .85}}, r);
}

// There is only one great mountain and one castle: where the view is wider, pictures without them go on beside it.
Canvas FarHills(bool mountain) {
    Canvas c(240, 200);
    // Sky, far clouds and the lower edge are the same in both pictures; that lets them stand side
    // by side.
    Air(c, 56, 156), c.Rect(0, 156, c.w, 12, '\'');  // down to the woods
    Around(c, Cloud(64, 3), 212, 98), Around(c, Cloud(84, 8), 20, 92),
        Around(c, Cloud(38, 5), 96, 76), Around(c, Cloud(50, 4), 160, 2),
        Around(c, Cloud(34, 6), 28, 6);
    // In the last column the mountain's foot lies at 83 + 65 + 11 = 159, inside the band of haze
    // just painted.
    if (mountain) GreatMountain(c, 160, 83);
    else Around(c, Cloud(72, 7), 112, 104), c.Draw(Hills(240, 30, 2, "uuvvw"), 0, 142);
    for (int x = 0; x < 240; x++)
        for (int y = 166 + Bend(x, 5, 2.5, 4); y < 200; y++) c.Set(x, y, 'B');
    return c;
}

Canvas NearHills(bool castle) {
    Canvas c(240, 104);
    // The castle raises a mound of 13 rows around x 44, of which about 5 are left at x 78. Without
    // it the bool counts as 0 and only the gentle line remains.
    auto top = [castle](int x) {
        return 62 - castle * 13 * std::exp(-std::pow((x - 44) / 34., 2)) + Bend(x, 4, 2, 2.5);
    };
    for (int x = 0; x < 240; x++)
        for (int y = int(top(x)) + 4; y < 104; y++) c.Set(x, y, 'C');
    // From here on it is painted from back to front: each row of trees sits lower and covers the
    // feet of what came before, the castle's included.
    Wood(c, 0, 240, 13, 9, ramp::PINE, [&](int x) { return top(x) + 3; });
    // The keep's middle, column 60, becomes 46 after the cut and 44 on the canvas, the top of the
    // mound. Change these numbers together.
    if (castle) c.Draw(KeepOf(3).Cut(14, 30, 92, 70), -2, -1);
    Wood(c, 6, 240, 17, 8, LEAF, [&](int x) { return top(x) + 10; });
    auto cherries = [&](std::initializer_list<std::array<int, 3>> groups) {
        for (auto [x, down, size] : groups)
            Crown(c, {{double(x), double(top(x) + down), double(size), size * .8}}, BLOSSOM);
    };
    cherries({{72, 6, 7}, {80, 10, 9}, {112, 9, 6}, {151, 8, 9}, {163, 5, 6}, {168, 11, 7}});
    Wood(c, 0, 240, 14, 8, LEAF, [&](int x) { return top(x) + 18; });
    cherries({{12, 21, 8}, {25, 18, 6}, {128, 17, 7}, {138, 19, 9}, {212, 18, 7}});
    return c;
}

Canvas FrontGrass() {
    Canvas c(40, 10);
    for (int x = 0; x < 40; x++) {
        constexpr int blade[] = {4, 1, 3, 5, 2, 6, 4, 1, 5, 3};
        // Multiplying by 7 shuffles the ten lengths; the blades start between rows 1 and 6.
        int y0 = 1 + blade[x * 7 % 10] / 2 + (x % 3 == 1) * 2;
        for (int y = y0; y < 10; y++)
            c.Set(x, y, y == y0 ? 'F' : y < y0 + 3 ? 'E' : (x + y) % 5 ? 'C' : 'B');
    }
    c.Draw(Pixels(".9.\n949\n.9."), 8, 0), c.Draw(Pixels(".z.\nz4z\n.z."), 27, 1);
    return c;
}

Canvas FrontEdge() {
    Canvas c(40, 10, 'B');
    // The fringe is 2 to 4 rows deep and repeats every five columns, so a width of 40 joins up
    // with itself.
    for (int x = 0; x < 40; x++) c.Rect(x, 0, 1, 2 + x * 7 % 5 / 2, 'C'), c.Set(x, 9, 'A');
    return c;
}

// Grass with a trodden road, for five lines of soldiers. What lies near is lighter, longer and larger.
Canvas Plain() {
    Canvas c(240, 92);
    for (int x = 0; x < 240; x++) {
        // The road's two edges. Every x in this picture goes through Bend, and the canvas is 240
        // wide, so the edges meet at the ends.
        int up = 17 + Bend(x, 2, 1.5, 0), low = 66 + Bend(x, 2, 1.2, 2);
        for (int y = 0; y < 92; y++)
            c.Set(x, y,
                  y < 3               ? 'C'
                  : y < up || y > low ? 'D'
                  : y == up           ? 'J'
                  : y < up + 4        ? 'K'
                  : y == low - 1      ? 'M'
                  : y == low          ? 'C'
                                      : 'L');
    }
    // The bands may touch the road's wavy edge, but only cells that still hold the named letter
    // are painted.
    Weathered(c, 3, 9, 'D', 'C', 13, 1), Weathered(c, 9, 16, 'D', '+', 31, 2);
    Weathered(c, 19, 27, 'L', 'K', 12, 3), Weathered(c, 27, 38, 'L', 'K', 47, 4);
    Weathered(c, 44, 56, 'L', 'M', 53, 5), Weathered(c, 56, 68, 'L', 'M', 24, 6);
    for (int x = 0; x < 240; x++)  // ruts of carts
        for (auto [y, wide] : {std::pair{31, 1}, {49, 2}})
            if (const int at = y + Bend(x, 2, 1.2, 1); (x * 7 + y) % 61 > 9)
                c.Rect(x, at, 1, wide, 'K'), c.Set(x, at + wide, 'M');
    // Strew asks for bare 'D' all round, which keeps flowers and tufts off the road and off the
    // strokes above.
    Strew(c, Pixels("..ef.\n.effd\needdc\n.ccc."), 'D', 26, 4);
    Strew(c, Pixels("C.E\n.C."), 'D', 40, 6), Strew(c, Pixels(".4.\n424\n.C."), 'D', 10, 7);
    const Canvas blades =
        Pixels("....E....\n.E..E..E.\n.EC.EC.EC\nE.ECEDEC.\nEC.DEDDCE\n.ECDDDCE.\n..CDDCC..");
    // Starting no further right than 231, a tuft nine columns wide still ends on the last column.
    // It follows the same bend as the road's lower edge and covers it in places.
    for (int x = 3, n = 0; x < 232; x += 15 + n * 11 % 14, n++)
        c.Draw(n % 2 ? blades : blades.Mirrored(), x, 64 + Bend(x, 2, 1.2, 2) - 3 + n % 3);
    for (int x = 0; x < 240; x++) {  // the nearest grass lies in shade
        const int top = 80 + Bend(x, 2, 1, 4) - x * 7 % 5;
        for (int y = top; y < 92; y++) c.Set(x, y, y == top ? 'E' : 'C');
    }
    return c;
}

Canvas Horizon() {
    Canvas c(240, 104);
    Air(c, 0, 96);
    GreatMountain(c, 62, 26, .86);
    c.Draw(Hills(240, 30, 2, "uuvvw"), 0, 64);
    return c;
}

Canvas Clouds() {
    Canvas c(240, 40);
    Around(c, Cloud(66, 3), 150, 6), Around(c, Cloud(46, 8), 8, 16), Around(c, Cloud(30, 5), 96, 2);
    return c;
}
}  // namespace

Sprite StagePicture(int frame) {
    // Moves the canvas into the sprite; `oy` alone differs. Things that stand on the ground, such
    // as pines and keeps, get their full height there.
    auto at = [](Canvas c, int oy) { return Sprite{std::move(c), {}, 0, oy}; };
    switch (frame) {
        case stage::FarHills: return at(FarHills(true), 154);
        case stage::OpenSky: return at(FarHills(false), 154);
        case stage::NearHills: return at(NearHills(true), 56);
        case stage::OpenHills: return at(NearHills(false), 56);
        case stage::Avenue: return at(StreetTrees(), 44);
        case stage::Street: return at(VillageStreet(), 136);
        case stage::Wayside: return at(StreetFront(), 36);
        case stage::FrontGrass: return at(FrontGrass(), 10);
        case stage::FrontEdge: return at(FrontEdge(), 10);
        case stage::Plain: return at(Plain(), 77);
        case stage::Pine:
        case stage::BentPine: return at(SidePine(frame == stage::BentPine), 72);
        case stage::Keep:
        case stage::SmallKeep: return at(KeepOf(frame == stage::Keep ? 4 : 3), 100);
        case stage::Clouds: return at(Clouds(), 40);
        case stage::Horizon: return at(Horizon(), 104);
        case stage::Woods: return at(Hills(240, 36, 5, "GHHBBC"), 48);
        case stage::Edge: return at(Hills(240, 18, 4, "GHBCDE"), 28);
        // Frames without a case here are left to the battlefield's own pictures.
        default: return BattlefieldPicture(frame);
    }
}

}  // namespace art
