/*
 * Draws what is laid over or beside a cell: frames, hatching, earth sides, water and its moving
 * lights. Many of these hand a small colour function to Diamond for a flat cell or to Sloped for a
 * raised one, and '.' leaves a pixel empty. Patterns come from arithmetic on column and row, so
 * the same arguments give the same picture.
 */
#include "marks.h"

#include <cmath>

#include "ground.h"

namespace art {
namespace {
// The lowest row of a column of the flat cell, and its highest.
int Low(int x) { return 29 - (x < 30 ? (30 - x) / 2 : (x - 29) / 2); }

// Depth must lie between 0 and 14, the length of the strata. The right side takes one step along
// L, K, J, I, i: at x 39 and depth 2 the 'K' becomes a fleck of 'L', which the right side turns
// back into 'K'.
char Earth(int x, int depth, bool right) {
    constexpr const char* strata = "IJKKKJKKKKJJIJI";
    char k = strata[depth];
    if (k == 'K' && (x * 5 + depth * 7) % 19 < 2) k = 'L';
    if (k == 'J' && (x * 3 + depth * 11) % 17 < 2) k = 'I';
    if (depth == 0) return right ? 'A' : 'B';  // the shade of the grass edge
    if (!right) return k;
    return k == 'L' ? 'K' : k == 'K' ? 'J' : k == 'J' ? 'I' : 'i';
}
}  // namespace

Canvas CellFrame(int wide, const char* k) {
    return Diamond(30, [&](int x, int y) {
        // The diamond's edge moves two columns a row, so each step of d thickens the frame by one
        // row.
        for (int d = 1; d <= wide; d++)
            if (!InDiamond(x - 2 * d, y, 30) || !InDiamond(x + 2 * d, y, 30))
                return y < 15 ? k[0] : k[1];
        return '.';
    });
}

Canvas CrossedOut(Canvas cell) {
    Canvas cross(60, 30);
    for (int x = 20; x < 40; x++)
        for (int y : {x / 2, 29 - x / 2}) cross.Rect(x, y - 1, 1, 3, 'z');
    cross.Outline('g'), cell.Draw(cross, 0, 0);
    return cell;
}

Canvas CellHatch(int shape) {
    auto black = [](int, int) { return 'a'; };
    Canvas c = shape < 0 ? Diamond(30, black) : Sloped(SLOPE_SHAPES[shape], black);
    // A flat cell begins at row 15 of a sloped picture; starting the flat one a pixel later
    // offsets that odd number, so both hatches line up.
    for (int y = 0; y < c.h; y++)
        for (int x = (y + (shape < 0)) % 2; x < c.w; x += 2) c.Set(x, y, '.');
    return c;
}

Canvas SlopeFace(Slope s, bool right) {
    Canvas c(60, 30);
    for (int x = right ? 30 : 0; x < (right ? 60 : 30); x++) {
        // The same sum and rounding as the near edge in Sloped, so the face meets the grass: a
        // raised corner gives (30 + 1) / 2 = 15 rows, two low ones none.
        const int raised =
            ((right ? s.bottom * (60 - x) + s.right * (x - 30) : s.left * (30 - x) + s.bottom * x) +
             1) /
            2;
        for (int d = 0; d < raised; d++)
            c.Set(x, Low(x) + 1 - raised + d, Earth(x, std::min(14, d), right));
    }
    return c;
}

Canvas RangeMark(int strength) {
    constexpr const char* colours[] = {"g4", "43", "33", "32", "22"};
    // Strength must be 0 to 4.
    const char* k = colours[strength];
    return Diamond(30, [&](int x, int y) {
        const bool rim = !InDiamond(x - 2, y, 30) || !InDiamond(x + 2, y, 30);
        if (rim) return k[1];
        // the stronger, the denser the dots
        const int every = strength + 2;
        return (x / 2 + y) % every == 0 && (x / 2 - y + 60) % every == 0 && x % 2 == 0 ? k[0] : '.';
    });
}

Canvas Water(int slope) {
    auto colour = [](int x, int y) {
        // A neighbour lies 30 columns and 15 rows away, which adds 30 + 60 = 90, a multiple of 30.
        const int g = (x + y / 5 * 20) % 30;  // the same in the cells around
        if (y % 5 == 1 && g < 7) return 'P';
        if (y % 5 == 2 && g > 3 && g < 12) return y % 15 < 5 ? 'O' : 'P';
        return '|';
    };
    return slope < 0 ? Diamond(30, colour) : Sloped(SLOPE_SHAPES[slope], colour);
}

Canvas Falls(int slope, int phase) {
    return Sloped(SLOPE_SHAPES[slope], [&](int x, int y) {
        const int along = slope == 0 ? y - x / 2 : y + x / 2,
                  across = slope == 0 ? y + x / 2 : y - x / 2;
        // Lanes are three wide and every third stays empty. Each phase shifts the pattern by 5 of
        // its 11 steps, so it repeats after 11 phases.
        const int lane = (across + 90) / 3, run = (along + lane * 5 + phase * 5 + 120) % 11;
        if (lane % 3 == 0) return '.';
        return run == 0 ? '~' : run < 3 ? 'R' : run == 6 ? 'O' : '.';
    });
}

Canvas Glitter(int river, int phase) {
    const Canvas bank = RiverBank(river);
    Canvas c(60, 30);
    auto wet = [&](int x, int y) { return InDiamond(x, y, 30) && bank.Get(x, y) == '.'; };
    constexpr int spots[][2] = {{28, 6},  {14, 13}, {40, 11}, {26, 16},
                                {46, 17}, {20, 20}, {34, 24}};
    for (int i = 0; i < 7; i++) {
        const int x = spots[i][0] + (phase ? 3 : 0), y = spots[i][1], w = (i + phase) % 2 ? 5 : 3;
        bool all = true;
        // A glint needs water under its whole length and one pixel beyond each end, or it is left
        // out.
        for (int k = -1; k <= w; k++) all &= wet(x + k, y);
        if (!all) continue;
        c.Rect(x, y, w, 1, 'R');
        if (w > 3) c.Set(x + 2, y - 1, '~');
    }
    return c;
}

}  // namespace art
