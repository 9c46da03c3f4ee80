/*
 * Draws the pictures of the loading screen, each function filling a fresh canvas and returning it.
 * Some shapes are computed from distances or laid down as brush strokes, while the figure and the
 * bell come from text maps that are read once and shared. The order of steps matters, since later
 * drawing covers earlier, and an outline, where there is one, comes last so that it follows the
 * finished shape.
 */
#include "loading.h"

#include <cmath>

#include "../kit/lettering.h"
#include "../kit/maps.h"
#include "scenery.h"
#include "ui.h"

namespace art {
namespace {
// The maps are read on the first call and kept for the rest of the run, so dataDir must be set
// before then; a later change to it has no effect.
const Maps& Drawings() {
    static Maps m(dataDir + "loading.txt");
    return m;
}
}  // namespace

// Waves in rows, each before the one above it.
Canvas Wallpaper() {
    Canvas c(32, 32, '~');
    // Centres lie 32 columns apart, the width of the tile, so the right half of a wave at column 0
    // and the left half of the one at 32 join when tiles stand side by side.
    for (int row = -1; row < 7; row++)
        for (int x = row % 2 ? 0 : 16; x <= 48; x += 32)
            for (int j = -16; j <= 0; j++)
                for (int i = -16; i < 16; i++) {
                    double r = std::hypot(i + .5, j + .5);
                    if (r < 16)
                        c.Set(x + i, row * 8 + 16 + j,
                              int(r) == 15                  ? ']'
                              : int(r) == 10 || int(r) == 5 ? '['
                                                            : '~');
                }
    return c;
}

// A pale morning, so that the words before it can be read.
Canvas LoadPanel() {
    Canvas c(160, 70, 'g');
    // The checkered .14 blurs each change of colour: rows 8 to 10 mix 'g' with '&', row 11 is all
    // '&', and '%' starts to mix in at row 17.
    for (int y = 4; y < 66; y++)
        for (int x = 4; x < 156; x++)
            if (const double t = y / 9. + ((x + y) % 2 ? .14 : -.14); t > 1)
                c.Set(x, y, t > 2 ? '%' : '&');
    Canvas mountain(160, 100);
    GreatMountain(mountain, 24, 7, .42), mountain = mountain.Cut(0, 0, 160, 36);
    c.Draw(mountain.Swapped("g~~~f~e~d]u]v[t]s{w~}]{]"), 0, 0);
    for (auto [w, x, y] : {std::tuple{30, 118, 8}, {24, 4, 17}, {26, 132, 19}})
        c.Draw(Cloud(w, w).Swapped("'~/~:~]~[~"), x, y);
    c.Frame(0, 0, 160, 70, 'a'), c.Frame(1, 1, 158, 68, 'z'), c.Frame(2, 2, 156, 66, 'y'),
        c.Frame(3, 3, 154, 64, '3');
    for (int x : {0, 159})
        for (int y : {0, 69}) c.Set(x, y, '.');
    for (int x : {1, 154})
        for (int y : {1, 64})
            c.Rect(x, y, 5, 5, '2'), c.Frame(x, y, 5, 5, 'x'), c.Rect(x + 1, y + 1, 2, 1, '4');
    c.Rect(1, 1, 158, 1, '0');
    return c;
}

Canvas PaperScroll(int frame) {
    Canvas c(8, 34);
    // The middle piece fills all 8 columns and has its edge lines only above and below, so that
    // copies join without a seam.
    if (frame == 3) {
        c.Rect(0, 2, 8, 30, 'r');
        c.Rect(0, 2, 8, 1, 'a'), c.Rect(0, 3, 8, 5, 'T'), c.Rect(0, 3, 8, 1, 'U'),
            c.Rect(0, 8, 8, 1, '3');
        c.Rect(0, 26, 8, 5, 'T'), c.Rect(0, 25, 8, 1, '3'), c.Rect(0, 30, 8, 1, 'S'),
            c.Rect(0, 31, 8, 1, 'a');
        for (int y : {5, 27}) c.Rect(2, y, 2, 2, '3'), c.Set(6, y + 1, 'U');
        c.Rect(0, 14, 8, 7, 'm'), c.Rect(0, 14, 8, 1, 'o'),
            c.Rect(0, 20, 8, 1, 'q');  // the groove of the bar
        return c;
    }
    if (frame == 0) return c;
    c.Rect(1, 3, 6, 28, 'k'), c.Rect(2, 3, 1, 28, 'm'), c.Rect(3, 3, 1, 28, 'l'),
        c.Rect(6, 3, 1, 28, 'j');
    for (int y : {0, 30}) c.Rect(2, y, 4, 4, 'z'), c.Rect(2, y, 1, 4, '0'), c.Rect(5, y, 1, 4, 'y');
    for (int y : {4, 29}) c.Rect(1, y, 6, 1, '3');
    c.Outline('a');
    return c;
}

Canvas LoadFigure(int frame) {
    Canvas c(16, 24);
    Drawings().Draw(c, "body." + std::to_string(frame)),
        Drawings().Draw(c, "head", "", 0, frame == 1);
    c.Outline('a');
    return c;
}

Canvas Bell(int frame) {
    const Canvas bell = Drawings()["bell"].pic;
    Canvas c(16, 16);
    // Rows 0 to 5 stay at column 1; the rest shift to column 0 or 2.
    for (int y = 0; y < bell.h; y++)  // it swings below its ribbon
        c.Draw(bell.Cut(0, y, bell.w, 1), 1 + (y > 5) * (frame ? 1 : -1), y + 1);
    c.Outline('a');
    return c;
}

Canvas Star(int frame) {
    Canvas c(16, 16);
    for (int y = 1; y < 15; y++)
        for (int x = 1; x < 15; x++) {
            // Frame 1 turns the axes by 45 degrees, with .7 for the cosine.
            double a = x - 7.5, b = y - 7.5, u = frame ? (a + b) * .7 : a,
                   v = frame ? (b - a) * .7 : b;
            // An exponent below 1 bends the sides inwards, which leaves four points. The distance
            // test keeps a hole of four pixels, each .71 from the centre.
            if (std::pow(std::abs(u), .62) + std::pow(std::abs(v), .62) > std::pow(7.4, .62) ||
                std::hypot(a, b) < 1)
                continue;
            bool edge = std::abs(u) > std::abs(v)
                            ? v < 0
                            : u < 0;  // each point has a bright and a dark side
            c.Set(x, y, a + b < 0 ? (edge ? 'R' : 'w') : edge ? 'v' : 'u');
        }
    c.Outline('a');
    return c;
}

Canvas Slash(int frame) {
    Canvas c(56, 24);
    if (frame == 0) {
        Brush(c, {{52, 3, 1}, {34, 4, 6}, {14, 11, 5}, {3, 21, 1}}, 'P');
        Brush(c, {{51, 3, 1}, {34, 3, 4}, {14, 10, 3}, {4, 20, 1}}, '~');
    } else {
        Brush(c, {{40, 4, 1}, {24, 7, 3}, {10, 14, 2}, {3, 21, 1}}, 'Q');
        for (auto [x, y] : {std::pair{8, 5}, {20, 16}, {34, 12}, {46, 8}})
            c.Rect(x - 1, y, 3, 1, '~'), c.Rect(x, y - 1, 1, 3, '~');
    }
    return c;
}

}  // namespace art
