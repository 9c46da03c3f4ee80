// The stage pictures: what the title screen and the fields of battle are put together from.
#include <cmath>

#include "../kit/foliage.h"
#include "../kit/texture.h"
#include "buildings.h"
#include "ground.h"
#include "parts.h"
#include "scenery.h"

namespace art {
using namespace tex;
using namespace ramp;

namespace {
// Pale bands of air above the horizon, their seams broken once.
void Air(Canvas& c, int from, int to) {
    constexpr const char* tone = ":/'";
    int h = (to - from) / 4;
    for (int i = 0; i < 3; i++) {
        int y = from + h * (i + 1);
        c.Rect(0, y, c.w, to - y, tone[i]), c.Rect(0, y - 4, c.w, 1, tone[i]);
        if (i) c.Rect(0, y + 2, c.w, 1, tone[i - 1]);
    }
}

void Wood(Canvas& c, int x0, int x1, int step, double size, Ramp r, auto line) {
    for (int x = x0; x < x1; x += step)
        for (int wrap : {-240, 0, 240})
            Crown(c, {{double(x + wrap), double(line(x)), size, size * .85}}, r);
}

// There is only one great mountain and one castle: where the view is wider, pictures without them go on beside it.
Canvas FarHills(bool mountain) {
    Canvas c(240, 200);
    Air(c, 56, 156), c.Rect(0, 156, c.w, 12, '\'');  // down to the woods
    Around(c, Cloud(64, 3), 212, 98), Around(c, Cloud(84, 8), 20, 92),
        Around(c, Cloud(38, 5), 96, 76), Around(c, Cloud(50, 4), 160, 2),
        Around(c, Cloud(34, 6), 28, 6);
    if (mountain) GreatMountain(c, 160, 83);
    else Around(c, Cloud(72, 7), 112, 104), c.Draw(Hills(240, 30, 2, "uuvvw"), 0, 142);
    for (int x = 0; x < 240; x++)
        for (int y = 166 + Bend(x, 5, 2.5, 4); y < 200; y++) c.Set(x, y, 'B');
    return c;
}

Canvas NearHills(bool castle) {
    Canvas c(240, 104);
    auto top = [castle](int x) {
        return 62 - castle * 13 * std::exp(-std::pow((x - 44) / 34., 2)) + Bend(x, 4, 2, 2.5);
    };
    for (int x = 0; x < 240; x++)
        for (int y = int(top(x)) + 4; y < 104; y++) c.Set(x, y, 'C');
    Wood(c, 0, 240, 13, 9, ramp::PINE, [&](int x) { return top(x) + 3; });
    if (castle) c.Draw(KeepOf(3).Cut(14, 30, 92, 70), -2, -1);
    Wood(c, 6, 240, 17, 8, LEAF, [&](int x) { return top(x) + 10; });
    Wood(c, 66, 150, 15, 8, BLOSSOM, [&](int x) { return top(x) + 8; });
    Wood(c, 0, 240, 14, 8, LEAF, [&](int x) { return top(x) + 18; });
    Wood(c, 8, 40, 12, 7, BLOSSOM, [&](int x) { return 69 + x / 10; });
    return c;
}

Canvas Avenue() {
    Canvas trunk(30, 30), leaves(30, 30);
    Limb(trunk, 15, 28, 15, 18, 4, 3);
    Crown(leaves,
          {{8, 15, 6, 5, -1},
           {22, 15, 6, 5, -1},
           {15, 17, 6, 4, -1},
           {21, 9, 6, 5},
           {9, 9, 6, 5},
           {15, 6, 7, 5},
           {15, 12, 7, 5}},
          BLOSSOM);
    trunk.Outline('h'), leaves.Outline('V'), trunk.Draw(leaves, 0, 0);
    return trunk;
}

// A street of houses, no two alike, above the road of the walkers. It is longer than the widest view.
Canvas Street() {
    constexpr int top = 46;  // of the ground
    Canvas c(720, 108);
    for (int x = 0; x < c.w; x++) {
        int y0 = 9 + Bend(x, .8, .7, 1), y1 = 25 + Bend(x, .9, .6, 3);
        for (int y = 0; y < 62; y++)
            c.Set(x, top + y,
                  y == 0        ? 'C'
                  : y < y0 - 1  ? 'D'
                  : y == y0 - 1 ? 'C'
                  : y == y0     ? 'J'
                  : y == y0 + 1 ? 'K'
                  : y < y1      ? 'L'
                  : y == y1     ? 'E'
                                : 'D');
    }
    const Canvas tuft = Pixels("E...E\nCE.EC\n.CEC."), stone = Pixels("ef.\ndee");
    for (int i = 0; i < 27; i++) {
        int x = (i * 53 + 11) % 712;
        c.Rect((i * 47 + 20) % 710, top + 13 + i * 5 % 10, 4, 1, i % 2 ? 'M' : 'K');
        c.Draw(tuft, x, top + 29 + i * 7 % 12),
            c.Draw(i % 3 ? tuft : stone, (x + 90) % 714, top + 3 + i % 2);
    }
    // The first five are those of a narrow view
    constexpr int PLACES[COTTAGES][2] = {{0, 20},  {1, 66},   {2, 119},  {3, 171}, {4, 214},
                                         {9, 272}, {7, 326},  {11, 382}, {6, 432}, {12, 488},
                                         {8, 542}, {10, 592}, {5, 652}};
    for (auto [kind, x] : PLACES) {
        Sprite s = Cottage(kind);
        for (int i = -19; i < 19; i++)  // it stands in its shade
            for (int y = -3; y < 3; y++)
                if (i * i / 361. + y * y / 9. < 1) c.Set((x + i + c.w) % c.w, top + 6 + y, 'C');
        Around(c, s.pic, x - 30 - s.ox, top - 9 - s.oy);
    }
    return c;
}

// Small things along the road, in front of the gaps between the houses.
Canvas Wayside() {
    Canvas c(720, 44), bush(15, 12);
    const Canvas hay = Pixels(
        "...qr....\n..qqrr...\n.pqqrrq..\n.pqqqqqp.\npqpqqpqqo\npqqpqqpqo\nopqqpqqpo\n.oopopoo.");
    const Canvas lantern = Pixels(
        "...f...\n..fee..\n.ffeed.\nffeeddd\n.c@@!c.\n.c@@!c.\n.eeedd.\n..ed...\n..ed...\n..ed..."
        "\n.feedd.");
    Canvas rim(lantern.w + 2, lantern.h + 2);
    rim.Draw(lantern, 1, 1), rim.Outline('b');
    Crown(bush, {{5, 6, 4, 4}, {10, 6, 4, 4}, {7, 4, 4, 3}}, LEAF), bush.Outline('G');
    const std::pair<Canvas, int> things[] = {
        {hay, 43},   {bush, 93},          {rim, 145},          {Prop("barrel"), 193},
        {bush, 243}, {Prop("cart"), 299}, {Plant(3), 354},     {Prop("sacks"), 407},
        {bush, 460}, {rim, 515},          {Prop("vase"), 567}, {Plant(3), 622},
        {bush, 690}};
    for (auto& [thing, x] : things) c.Draw(thing, x - thing.w / 2, 44 - thing.h);
    return c;
}

Canvas FrontGrass() {
    Canvas c(40, 10);
    for (int x = 0; x < 40; x++) {
        constexpr int blade[] = {4, 1, 3, 5, 2, 6, 4, 1, 5, 3};
        int y0 = 1 + blade[x * 7 % 10] / 2 + (x % 3 == 1) * 2;
        for (int y = y0; y < 10; y++)
            c.Set(x, y, y == y0 ? 'F' : y < y0 + 3 ? 'E' : (x + y) % 5 ? 'C' : 'B');
    }
    c.Draw(Pixels(".9.\n949\n.9."), 8, 0), c.Draw(Pixels(".z.\nz4z\n.z."), 27, 1);
    return c;
}

Canvas FrontEdge() {
    Canvas c(40, 10, 'B');
    for (int x = 0; x < 40; x++) c.Rect(x, 0, 1, 2 + x * 7 % 5 / 2, 'C'), c.Set(x, 9, 'A');
    return c;
}

// Grass with a trodden road, for five lines of soldiers. What lies near is lighter, longer and larger.
Canvas Plain() {
    Canvas c(240, 92);
    for (int x = 0; x < 240; x++) {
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
    Weathered(c, 3, 9, 'D', 'C', 13, 1), Weathered(c, 9, 16, 'D', '+', 31, 2);
    Weathered(c, 19, 27, 'L', 'K', 12, 3), Weathered(c, 27, 38, 'L', 'K', 47, 4);
    Weathered(c, 44, 56, 'L', 'M', 53, 5), Weathered(c, 56, 68, 'L', 'M', 24, 6);
    for (int x = 0; x < 240; x++)  // ruts of carts
        for (auto [y, wide] : {std::pair{31, 1}, {49, 2}})
            if (const int at = y + Bend(x, 2, 1.2, 1); (x * 7 + y) % 61 > 9)
                c.Rect(x, at, 1, wide, 'K'), c.Set(x, at + wide, 'M');
    Strew(c, Pixels("..ef.\n.effd\needdc\n.ccc."), 'D', 26, 4);
    Strew(c, Pixels("C.E\n.C."), 'D', 40, 6), Strew(c, Pixels(".4.\n424\n.C."), 'D', 10, 7);
    const Canvas blades =
        Pixels("....E....\n.E..E..E.\n.EC.EC.EC\nE.ECEDEC.\nEC.DEDDCE\n.ECDDDCE.\n..CDDCC..");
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
    auto at = [](Canvas c, int oy) { return Sprite{std::move(c), {}, 0, oy}; };
    switch (frame) {
        case stage::FarHills: return at(FarHills(true), 154);
        case stage::OpenSky: return at(FarHills(false), 154);
        case stage::NearHills: return at(NearHills(true), 56);
        case stage::OpenHills: return at(NearHills(false), 56);
        case stage::Avenue: return at(Avenue(), 28);
        case stage::Street: return at(Street(), 108);
        case stage::Wayside: return at(Wayside(), 40);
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
        default: return BattlefieldPicture(frame);
    }
}

}  // namespace art
