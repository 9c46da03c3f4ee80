/*
 * Makes textures: functions that answer for one pixel of a face with a ramp and a step. Each
 * pattern comes from remainders of u and v and from the size of the face, without state or chance,
 * so a pixel gets the same answer every time. Timber and On wrap other textures and ask them for
 * the pixels they don't cover themselves.
 */
#include "texture.h"

namespace art::tex {
using namespace ramp;

namespace {
// Short uneven rows keep straw from looking ruled; a fixed list, never random.
constexpr int RAGGED[] = {0, 1, 1, 0, 2, 1, 0, 0, 1, 2, 1, 0, 1, 0, 2, 2, 1, 0, 0, 1, 0, 1, 2};
// The second remainder lifts negative u into range: -1 reads entry 22. Both 23s must match the
// length of the list.
int Rag(int u) { return RAGGED[(u % 23 + 23) % 23]; }
}  // namespace

Texture Plain(Ramp r, int step) {
    return [=](Spot) { return Texel{r, step}; };
}

Texture Plaster() {
    return [](Spot s) {
        // The two lowest rows are a stone footing; in row 0 every fifth pixel drops from step 3 to
        // 2.
        if (s.v < 2) return Texel{STONE, s.v == 1 ? 4 : 3 - (s.u % 5 == 4)};
        return Texel{PLASTER, 5};
    };
}

Texture Boards(Ramp r, int step, int pitch) {
    return [=](Spot s) {
        if (s.v == 0) return Texel{r, step - 2};
        int k = s.u % pitch;
        // The last column of a board is its seam, the first its bright edge, which the second of
        // every three boards lacks. With pitch 4, u = 3 is a seam, u = 0 an edge and u = 4 plain.
        return Texel{r, k == pitch - 1                     ? step - 1
                        : k == 0 && (s.u / pitch) % 3 != 1 ? step + 1
                                                           : step};
    };
}

Texture Clapboard(Ramp r, int step, int pitch) {
    return [=](Spot s) {
        int k = s.v % pitch;
        return Texel{r, k == 0 ? step - 1 : k == pitch - 1 ? step + 1 : step};
    };
}

Texture Timber(Texture wall, int pitch) {
    return [=](Spot s) {
        // Posts are tested before the beam and so run up through it. The right end gets its own
        // post, wherever the pitch falls.
        if (s.u % pitch < 2 || s.u >= s.w - 2) return Texel{WOOD, s.u % pitch == 0 ? 2 : 1};
        if (s.v >= s.h - 2) return Texel{WOOD, 1};
        return wall(s);
    };
}

Texture Logs() {
    return [](Spot s) {
        // Courses are four rows high and every other one shifts by two, so the 3 x 3 log ends sit
        // over the gaps of the course below.
        int row = s.v / 4, u = s.u + (row & 1) * 2, a = u % 4, b = s.v % 4;
        if (a == 3 || b == 3) return Texel{WOOD, 0};
        return Texel{WOOD, a == 1 && b == 1 ? 3 : b == 2 ? 5 : 4};
    };
}

Texture Thatch() {
    return [](Spot s) {
        // Each pair of columns shifts its courses by 0 to 2 pixels. At u = 8 the shift is 2, so
        // the dark line comes at v = 4, not 6.
        int v = s.v + Rag(s.u / 2), k = v % 7, row = v / 7;
        if (k == 6) return Texel{STRAW, 2};
        if (k == 5) return Texel{STRAW, 3};
        int stroke =
            Rag(s.u / 2 * 3 + row * 7) == 2 && s.u % 2 == 0;  // a few strokes down the slope
        return Texel{STRAW, k == 0 ? 5 : 4 - stroke};
    };
}

Texture ThatchEdge() {
    return [](Spot s) { return Texel{STRAW, s.v >= s.h - 1 ? 3 : Rag(s.u) == 2 ? 1 : 2}; };
}

Texture Tiles(Ramp r) {
    return [=](Spot s) {
        if (s.v < 2) return Texel{r, s.v == 0 ? 5 : 3};  // ridge
        if (s.v == 2) return Texel{r, 1};
        int k = s.u % 4;
        // Below the three ridge rows, columns repeat every four pixels. The last two of each four
        // drop a step at v = 7, 12 and so on, which marks the overlaps.
        return Texel{r, k == 0 ? 2 : k == 1 ? 4 : 3 - ((s.v - 3) % 5 == 4)};
    };
}

Texture TileEdge(Ramp r) {
    return [=](Spot s) { return Texel{r, s.v >= 1 && s.u % 4 < 2 ? 4 : 1}; };
}

Texture Shingles(bool stones, Ramp r) {
    return [=](Spot s) {
        if (s.v < 2) return Texel{r, s.v == 0 ? 4 : 2};
        int row = (s.v - 2) / 5, k = (s.v - 2) % 5;
        if (stones && row % 2 == 1 && k > 0 && k < 4) {
            // Stones lie in odd rows, four wide and eleven apart, with the corners off their first
            // line. In row 1 they cover u = 7 to 10, but only 8 and 9 on that line.
            int a = (s.u + row * 4) % 11;
            if (a < 4 && !(k == 1 && (a == 0 || a == 3)))
                return Texel{STONE, k == 1 ? 6 : k == 2 ? 5 : 3};
        }
        if (k == 4) return Texel{r, 1};
        // Joints come every seven pixels and move by three per row: at u = 0 in row 0, at u = 4 in
        // row 1.
        return Texel{r, (s.u + row * 3) % 7 == 0 ? 2 : k == 0 ? 4 : 3};
    };
}

Texture Door() {
    return [](Spot s) {
        if (s.u == 0 || s.u == s.w - 1 || s.v == s.h - 1) return Texel{WOOD, 0};
        if (s.u == s.w / 2) return Texel{WOOD, 1};
        // Above the middle is paper with a bar at every third v, below it wood. The frame and the
        // middle post are already dealt with.
        if (s.v > s.h / 2) return Texel{PAPER, s.v % 3 == 0 ? 3 : 5};
        return Texel{WOOD, s.v == s.h / 2 ? 1 : 3};
    };
}

Texture Shoji() {
    return [](Spot s) {
        if (s.u == 0 || s.u == s.w - 1 || s.v == 0 || s.v == s.h - 1) return Texel{WOOD, 1};
        return Texel{PAPER, s.u % 4 == 0 || s.v % 4 == 0 ? 2 : 5};
    };
}

Texture Lattice() {
    return [](Spot s) {
        if (s.v == 0 || s.v == s.h - 1) return Texel{WOOD, 2};
        return s.u % 2 ? Texel{WOOD, 0} : Texel{WOOD, 3};
    };
}

Texture Dark() {
    return [](Spot s) { return Texel{DARK_WOOD, s.v == s.h - 1 ? 0 : 1}; };
}

Texture Curtain(Ramp r) {
    return [=](Spot s) {
        // The cloth hangs over three quarters of the height: at h = 16 the lowest four rows stay
        // dark, and the top row is the rod.
        int hang = s.h * 3 / 4;
        if (s.u == 0 || s.u == s.w - 1) return Texel{WOOD, 2};
        if (s.v < s.h - hang) return Texel{DARK_WOOD, 1};
        if (s.v == s.h - 1) return Texel{WOOD, 4};
        int k = (s.u - 1) % 5;
        if (k == 4) return Texel{r, 1};
        return Texel{r, k == 0 ? 4 : 3};
    };
}

Texture Signboard() {
    return [](Spot s) {
        if (s.u == 0 || s.v == 0 || s.u == s.w - 1 || s.v == s.h - 1)
            return Texel{GOLD, s.v == 0 ? 1 : 3};
        constexpr const char* strokes[] = {"..#...#.#.", "#####..#..", ".##..#####", "#.#.#..#..",
                                           "..#...#.#."};
        // Centres a field 16 wide and counts b downwards from the third row below the top. Two
        // signs of five columns start eight apart; the second reads the right half of each string.
        // At w = 20 they begin at u = 2 and u = 10.
        int a = s.u - (s.w - 16) / 2, b = s.h - 3 - s.v;
        if (b >= 0 && b < 5 && a >= 0 && a < 16) {
            int k = a % 8;
            if (k < 5 && strokes[b][k + (a >= 8) * 5] == '#') return Texel{GOLD, 4};
        }
        return Texel{DARK_WOOD, 1};
    };
}

Texture Stones(int step) {
    return [=](Spot s) {
        // Odd courses shift by three, half a stone, so upright joints don't line up. Every third
        // stone is a step higher, and the row in that sum moves it along from course to course.
        const int row = s.v / 4, u = s.u + row % 2 * 3;
        const bool joint = s.v % 4 == 3 || u % 6 == 5;
        return Texel{STONE, joint ? step - 2 : step + ((u / 6 + row) % 3 == 0)};
    };
}

Texture Diapered(int high) {
    return [=](Spot s) {
        if (s.v > high) return Texel{PLASTER, 5};
        // Joints run along both diagonals, six pixels apart: at v = 2 they cross u = 2 and u = 4.
        // Row `high` itself stays unbroken tile and closes the pattern.
        const bool joint = (s.u + s.v) % 6 == 0 || (s.u - s.v + 60) % 6 == 0;
        return joint && s.v < high ? Texel{PLASTER, 5} : Texel{TILE, 2};
    };
}

Texture Stripes(Ramp a, Ramp b) {
    // Adding 60 keeps the stripes three wide down to u = -60; plain division rounds towards zero
    // and would widen the one around 0.
    return [=](Spot s) { return (s.u + 60) / 3 % 2 ? Texel{a, 3} : Texel{b, 5}; };
}

Texture On(Texture base, int u, int v, int w, int h, Texture part) {
    return [=](Spot s) {
        // The part counts from its own corner and is told its own size, so a frame drawn at its
        // edges fits there. Where it answers with a hole, the base shows through.
        int a = s.u - u, b = s.v - v;
        if (a >= 0 && b >= 0 && a < w && b < h)
            if (Texel t = part({a, b, w, h}); t.ramp) return t;
        return base(s);
    };
}

}  // namespace art::tex
