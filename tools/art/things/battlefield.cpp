// More ground and scenery for fields of battle; see the frame numbers in scenery.h.
#include <algorithm>
#include <cmath>

#include "../kit/foliage.h"
#include "buildings.h"
#include "crests.h"
#include "scenery.h"

namespace art {
namespace {
// A stony way between slopes; three lines of soldiers.
Canvas MountainPath() {
    Canvas c(240, 72);
    for (int x = 0; x < 240; x++) {
        const int up = 11 + Bend(x, 2, 1.5, 1), low = 47 + Bend(x, 2, 1.4, 3);
        // The first test that fits wins, so the rims must come before the plain K. With up at 11
        // and low at 47, rows 2 to 10 are C, 11 is I, 12 and 13 are J, 14 to 45 are K, 46 is L and
        // 47 is B.
        for (int y = 0; y < 72; y++)
            c.Set(x, y,
                  y < 2               ? 'B'
                  : y < up || y > low ? 'C'
                  : y == up           ? 'I'
                  : y < up + 3        ? 'J'
                  : y == low          ? 'B'
                  : y == low - 1      ? 'L'
                                      : 'K');
    }
    Weathered(c, 2, 8, 'C', 'B', 14, 1), Weathered(c, 13, 22, 'K', 'J', 13, 3);
    Weathered(c, 24, 36, 'K', 'L', 50, 4), Weathered(c, 36, 50, 'K', 'L', 22, 5);
    Strew(c, Pixels("L..L\nJLLJ"), 'K', 40, 1), Strew(c, Pixels(".ee.\neffd\nddcc"), 'K', 40, 4);
    Strew(c, Pixels("D...D\nBD.DB\n.BDB."), 'C', 120, 2),
        Strew(c, Pixels("..eef..\n.effed.\neffeddc\n.ddccc."), 'C', 60, 5);
    return c;
}

// Slabs between raked sand: rows grow towards the viewer, or the floor would look like a wall.
Canvas CastleYard() {
    Canvas c(240, 92, 'L');
    c.Rect(0, 0, 240, 2, 'c'), c.Rect(0, 2, 240, 1, 'K');
    struct Row {
        int y, h, slab;
    };
    int n = 0;
    // Each row starts where the one before it ends (16 + 4 = 20, 20 + 5 = 25), and each slab width
    // divides 240. Keep both, or gaps open between rows and a cut slab shows at the wrap below.
    for (auto [y, h, slab] : {Row{16, 4, 24},
                              {20, 5, 30},
                              {25, 6, 40},
                              {31, 7, 40},
                              {38, 8, 48},
                              {46, 9, 60},
                              {55, 11, 60}}) {
        for (int x = 0, i = 0; x < 240; x += slab, i++) {
            for (int k = 0; k < slab; k++) {
                // Each row is shifted 17 columns further than the last, and what runs off the
                // right edge comes back at the left: in the second row the slab for x = 210 starts
                // at 227, and its k = 13 lands on column 0.
                const int at = (x + k + n * 17) % 240;
                c.Rect(at, y, 1, h, k ? 'f' : 'e'), c.Set(at, y + h - 1, 'e');
            }
            if ((i + n * 2) % 5 == 1) c.Rect((x + n * 17 + 5) % 220, y + h - 2, 7, 1, 'C');  // moss
        }
        n++;
    }
    c.Rect(0, 15, 240, 1, 'c'), c.Rect(0, 66, 240, 1, 'c'), c.Rect(0, 67, 240, 1, 'K');
    for (int y : {5, 8, 11, 71, 75, 80, 86}) c.Rect(0, y, 240, 1, y > 70 ? 'M' : 'K');  // raked
    for (int x = 0; x < 240; x++)  // the wall's shade, and the sun on the nearest slabs
        for (int y = 3; y < 66; y++) {
            const char k = c.Get(x, y);
            // The shade ends at row 26 or 28, changing every 20 columns. In the sun x * 5 repeats
            // after 48 columns, of which 40 are lit, and y * 3 makes the unlit strips slant.
            if (y < 26 + x / 20 % 2 * 2)
                c.Set(x, y, k == 'f' ? 'e' : k == 'e' ? 'd' : k == 'L' ? 'K' : k);
            else if (y > 45 && k == 'f' && (x * 5 + y * 3) % 240 < 200) c.Set(x, y, 'g');
        }
    Strew(c, Pixels("KK."), 'L', 30, 6);
    return c;
}

// Worn flags; here and there a letter that fell down.
Canvas VaultFloor() {
    Canvas c(240, 92, 'e');
    for (int y = 0; y < 92; y++)  // dark under the shelves, and lit by the lamps in front of them
        for (int x = 0; x < 240; x++) {
            const int worn = y + Bend(x, 3, 2, 1) + x * 7 % 3;
            c.Set(x, y, y < 4 ? 'b' : worn < 13 ? 'c' : worn < 28 ? 'd' : worn > 72 ? 'f' : 'e');
        }
    // The joints use n before the step raises it. Lines fall on rows 9, 15, 23, 33, 45, 59 and 75,
    // wider apart towards the viewer.
    for (int y = 9, n = 0; y < 92; y += 6 + 2 * n++) {
        // A line must be darker than the flags it crosses; where the floor is already c it goes
        // down to b, or it would vanish.
        for (int x = 0; x < 240; x++) c.Set(x, y, c.Get(x, y) == 'c' ? 'b' : y < 40 ? 'c' : 'd');
        // The upright joints start at 0, 31, 2, 33 and so on, about half a flag off from one
        // course to the next.
        for (int x = n * 31 % 60; x < 240; x += 60) c.Rect(x, y, 1, 5 + 2 * n, y < 30 ? 'c' : 'd');
    }
    Strew(c, Pixels("ggggg\nfgzgf\nddddd"), 'e', 18, 3);
    return c;
}

Canvas DrillGround() {
    Canvas c(240, 92, 'L');
    for (int x = 0; x < 240; x++) {
        const int up = 6 + Bend(x, 1, .8, 2), low = 78 + Bend(x, 1.5, 1, 0);
        c.Rect(x, 0, 1, up, '('), c.Set(x, up, 'J'), c.Set(x, up + 1, 'K');
        c.Rect(x, low, 1, 92 - low, '('), c.Set(x, low, '$');
    }
    // The gap grows with y, giving rows 15, 22, 30, 38, 46, 55 and 64. The rims are painted first,
    // so the test for L keeps the rake off them.
    for (int y = 15; y < 74; y += 7 + y / 20)  // raked this morning
        for (int x = 0; x < 240; x++)
            if (c.Get(x, y) == 'L') c.Set(x, y + Bend(x, 1, .5, y), 'M');
    Weathered(c, 8, 18, 'L', 'K', 13, 3), Weathered(c, 18, 30, 'L', 'K', 50, 4);
    Strew(c, Pixels("D...D\n$D.D$\n.$D$."), '(', 50, 1);
    return c;
}

// Stems and leaves have a canvas each, so that each gets an outline of its own colour; on a shared
// one, a leaf crossing a stem would have no edge against it.
Canvas Bamboo() {
    Canvas stems(32, 60), leaves(32, 60);
    struct Stem {
        int x, top, lean;
    };
    int n = 0;
    for (auto [x, top, lean] : {Stem{6, 11, 2}, {13, 3, 0}, {20, 8, -2}, {26, 17, 1}}) {
        for (int y = top; y < 60; y++) {
            // Integer division moves the stem by whole columns around row 34: a lean of 2 puts it
            // two columns left at row 11 and two right at row 59. Every ninth row is a joint, and
            // x * 3 shifts where that count begins.
            const int at = x + lean * (y - 34) / 18, k = (y + x * 3) % 9;
            stems.Set(at, y, k == 0 ? 'F' : 'D'), stems.Set(at + 1, y, k == 0 ? 'D' : 'B');
        }
        // n runs on from stem to stem, so the sides keep alternating and the gaps keep cycling
        // through 4, 5 and 6 rows.
        for (int y = top + 1; y < top + 30; y += 4 + n % 3, n++) {  // leaves hang from the joints
            const int at = x + lean * (y - 34) / 18, side = n % 2 ? 1 : -1;
            for (int leaf = 0; leaf < 3; leaf++)
                for (int k = 1; k < 6 - leaf; k++) {
                    const int px = at + side * (k + (leaf == 2)), py = y + k * (leaf + 1) / 2 - 1;
                    leaves.Set(px, py, k < 3 ? 'E' : leaf == 1 ? 'C' : 'D');
                }
        }
    }
    stems.Outline('G'), leaves.Outline('H'), stems.Draw(leaves, 0, 0);
    return stems;
}

Canvas Thicket() {
    Canvas c(24, 14);
    Crown(c, {{6, 8, 5, 4}, {17, 8, 6, 4, -1}, {12, 6, 6, 5}, {11, 10, 6, 3}}, ramp::LEAF);
    c.Outline('G');
    return c;
}

Canvas Crag() {
    Canvas c(30, 20);
    Boulders(c, {{12, 10, 9, 8}, {22, 13, 6, 5}, {6, 15, 5, 4}}, "bcdef");
    c.Outline('b');
    return c;
}

// A stake and its gap take 6 columns, which divides 48, so copies set side by side keep the
// rhythm.
Canvas Palisade() {
    Canvas c(48, 18);
    for (int x = 0; x < 48; x += 6) {
        c.Rect(x, 2, 4, 16, 'k'), c.Rect(x, 2, 1, 16, 'l'), c.Rect(x + 3, 2, 1, 16, 'j');
        c.Set(x, 2, '.'), c.Set(x + 3, 2, '.'), c.Rect(x + 1, 1, 2, 1, 'm'),
            c.Rect(x + 4, 3, 2, 15, '.');
    }
    // The rails must follow the stakes, because clearing the gaps would cut through them.
    for (int y : {6, 13})
        c.Rect(0, y, 48, 2, 'j'), c.Rect(0, y, 48, 1, 'k'), c.Rect(0, y + 2, 48, 1, 'h');
    for (int x = 0; x < 48; x += 6) c.Rect(x + 1, 6, 2, 1, 'q'), c.Rect(x + 1, 13, 2, 1, 'q');
    return c;
}

// They stand on both sides, so they are nobody's.
Canvas Standards() {
    Canvas c(60, 36);
    for (int i = 0; i < 4; i++) {
        const int x = i * 15 + 1, y = i % 2 ? 0 : 4;
        c.Rect(x, y, 1, 36 - y, 'j'), c.Rect(x, y, 9, 1, 'j'), c.Rect(x + 1, y + 1, 8, 24, 'f');
        c.Rect(x + 8, y + 1, 1, 24, 'e'), c.Rect(x + 1, y + 19, 8, 3, 'W');
        c.Draw(Pixels("..VV..\n.VVVV.\nVVffVV\nVVffVV\n.VVVV.\n..VV.."), x + 2, y + 7);
    }
    c.Outline('b');
    return c;
}

// Dressed stone with a white, tiled wall on top; repeats.
Canvas Rampart() {
    Canvas c(120, 32);
    for (int y = 20; y < 32; y++)
        for (int x = 0; x < 120; x++) {
            // A course is five rows, the fifth being its joint, and odd courses shift by half a
            // stone: at row 25 the upright joints fall on x = 5, 15, 25.
            const int row = (y - 20) / 5, at = (x + row % 2 * 5) % 10;
            c.Set(x, y,
                  (y - 20) % 5 == 4 || at == 0      ? 'b'
                  : (x / 10 * 7 + row * 5) % 4 == 0 ? 'e'
                  : y > 27                          ? 'c'
                                                    : 'd');
        }
    c.Rect(0, 8, 120, 12, 'g'), c.Rect(0, 8, 120, 2, 'e'), c.Rect(0, 18, 120, 2, 'i');
    for (int x = 8; x < 120; x += 20) {  // loopholes, square and round
        c.Rect(x, 12, 3, 4, 's');
        c.Rect(x + 10, 12, 4, 3, 's'), c.Set(x + 10, 12, 'g'), c.Set(x + 13, 12, 'g');
    }
    // Row 8 covers the upper of the wall's two e rows, leaving row 9 as the shade under the eaves,
    // so the tiles must come after the wall.
    for (int y = 2; y < 9; y++)
        for (int x = 0; x < 120; x++)
            c.Set(x, y, y == 8 ? 's' : x % 4 == 0 ? 't' : x % 4 == 1 ? 'v' : 'u');
    c.Rect(0, 0, 120, 2, 'w'), c.Rect(0, 0, 120, 1, 's');
    return c;
}

// The trees are outlined before the cottages are drawn, so the cottages stand in front and get no
// G around them.
Canvas Farms() {
    Canvas c(90, 40);
    Crown(c, {{8, 26, 8, 7}, {45, 22, 9, 8}, {84, 26, 7, 7}}, ramp::LEAF), c.Outline('G');
    for (auto [kind, x] : {std::pair{0, 24}, {3, 66}}) {
        const Sprite s = Cottage(kind);
        c.Draw(s.pic, x - 30 - s.ox, 20 - s.oy);
    }
    c.Draw(Pixels("...qr....\n..qqrr...\n.pqqrrq..\npqpqqpqqo\nopqqpqqpo\n.oopopoo."), 42, 33);
    return c;
}

// A bare crag in steps, grass on its ledges.
Canvas Precipice() {
    Canvas c(120, 80);
    // Gives the first row of rock in a column. The fall from the peak at x = 56 is cut down to
    // whole steps of 11: at x = 28, d is 0.5, the curve gives about 19.8, and the step is 11, so
    // the edge lies near row 17. Towards the right end it passes row 80, and those columns stay
    // empty.
    auto top = [](int x) {
        const double d = std::abs(x - 56) / 56.;
        const int step = int(74 * std::pow(d, 1.9) / 11) * 11;  // ledges
        return 6 + step + Bend(x * 3, 1.5, 1, 1) + (x > 56 ? 3 : 0);
    };
    std::vector<Clump> rocks;
    for (int row = 0; row < 8; row++)
        for (int i = 0; i < 9; i++) {
            const int k = i * 7 + row * 5;
            rocks.push_back(
                {4. + i * 14 + row % 2 * 7, 10. + row * 10 + k % 4, 9.5, 8, k % 3 == 0 ? -1 : 0});
        }
    Boulders(c, rocks, "*bcde");
    // Cuts the block of boulders to shape: clears what lies above the edge, lays 3 to 5 rows of
    // grass on it, and fills holes left between boulders with b.
    for (int x = 0; x < 120; x++) {
        const int edge = top(x), grass = 3 + x * 7 % 3;
        for (int y = 0; y < 80; y++)
            if (y < edge) c.Set(x, y, '.');
            else if (y < edge + grass) c.Set(x, y, y == edge ? 'E' : y < edge + 2 ? 'D' : 'C');
            else if (c.Get(x, y) == '.') c.Set(x, y, 'b');
    }
    for (auto [x, y] : {std::pair{30, 40}, {66, 52}, {50, 24}}) c.Draw(Thicket(), x, y);
    c.Outline('*');
    // Drawn after the outline, so that no dark line runs round the foot.
    for (int i = 0; i < 12; i++)  // its foot stands in bushes
        Crown(c, {{i * 9.3 + 9, 78. - i * 5 % 3, 8, 5. + i * 7 % 4}}, ramp::LEAF);
    return c;
}

Canvas FarTown() {
    Canvas c(120, 40);
    // The remainders scatter the houses without chance, the same on each call: i = 4 gives x = 40,
    // y = 23, w = 17. Its roof widens from 7 columns to 17.
    for (int i = 0; i < 13; i++) {  // roofs behind roofs, pale with distance
        const int x = i * 37 % 108, y = 16 + i * 5 % 13, w = 12 + i * 3 % 7;
        for (int j = 0; j < 6; j++)
            c.Rect(x + 5 - j, y + j, w - 10 + 2 * j, 1, j == 0 ? 'w' : i % 3 ? 'v' : 'u');
        c.Rect(x + 1, y + 6, w - 2, 9, i % 2 ? 'f' : 'e'), c.Rect(x + 3, y + 8, 2, 3, 'u'),
            c.Rect(x + w - 5, y + 8, 2, 3, 'u');
    }
    for (int j = 0; j < 4; j++) {  // a pagoda
        for (int k = 0; k < 3; k++) c.Rect(58 - 5 - k, 4 + j * 7 + k, 10 + 2 * k, 1, k ? 'u' : 'w');
        c.Rect(54, 7 + j * 7, 8, 4, '0');
    }
    c.Rect(57, 0, 1, 4, '3');
    Crown(c, {{10, 36, 9, 5}, {34, 37, 10, 5}, {80, 37, 11, 5}, {108, 36, 10, 5}, {58, 38, 10, 4}},
          "GABCDE");
    return c;
}
}  // namespace

// Paints the frame anew on each call. For things that stand, the origin oy equals the canvas
// height, so it lies at their foot; change both together. The grounds keep 15 rows below it (72 -
// 57, 92 - 77). Frames not named here go on to Backdrop.
Sprite BattlefieldPicture(int frame) {
    auto at = [](Canvas c, int oy) { return Sprite{std::move(c), {}, 0, oy}; };
    switch (frame) {
        case stage::Path: return at(MountainPath(), 57);
        case stage::Yard:  // darker than the white wall behind it
            return at(CastleYard().Swapped("gffeedMLLK"), 77);
        case stage::Drill: return at(DrillGround(), 77);
        case stage::VaultFloor: return at(VaultFloor(), 77);
        case stage::BambooGrove: return at(Bamboo(), 60);
        case stage::Bush: return at(Thicket(), 14);
        case stage::Stone: return at(Crag(), 20);
        case stage::Stakes: return at(Palisade(), 18);
        case stage::Banners: return at(Standards(), 36);
        case stage::Wall: return at(Rampart(), 32);
        case stage::Farmhouses: return at(Farms(), 40);
        case stage::Cliff: return at(Precipice(), 80);
        case stage::Town: return at(FarTown(), 40);
        default: return Backdrop(frame);
    }
}

}  // namespace art
