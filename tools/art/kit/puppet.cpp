/*
 * Composes a figure on one canvas, at joints measured from the feet. Part and Limb prepare a piece
 * and hand it to Lay, which sets it off from what lies below; Rim comes last, or later pieces
 * would cover its ink. Tilted and Turned return reshaped copies of a picture.
 */
#include "puppet.h"

#include <algorithm>
#include <cmath>

namespace art {

// The line falls only on pixels already drawn, beside and below the piece but not above it. The
// loops reach one pixel past the piece to find them.
void Puppet::Lay(const Canvas& c, int x, int y, char line) {
    for (int j = -1; j <= c.h; j++)
        for (int i = -1; i <= c.w; i++) {
            if (c.Get(i, j) != '.' || pic.Get(x + i, y + j) == '.') continue;
            if (c.Get(i - 1, j) != '.' || c.Get(i + 1, j) != '.' || c.Get(i, j - 1) != '.')
                pic.Set(x + i, y + j, line);
        }
    pic.Draw(c, x, y);
}

void Puppet::Part(const Map& m, P joint, std::string_view swaps, char line, bool mirrored,
                  bool upsideDown) {
    Canvas c = m.pic.Swapped(swaps);
    int x = m.x, y = m.y;
    // A map 5 wide at x = -1 covers columns -1 to 3; mirrored it starts at 1 - 5 = -4 and covers
    // -4 to 0.
    if (mirrored) c = c.Mirrored(), x = -m.x - c.w;
    if (upsideDown) c = c.Flipped(), y = -m.y - c.h;
    Lay(c, feet.x + joint.x + x, feet.y + joint.y + y, line);
}

void Puppet::Limb(P from, P to, int thick, Ramp dml, char line) {
    Canvas c(pic.w, pic.h);
    // One step per pixel of the longer direction leaves no gaps; at least 1, or equal joints would
    // divide by zero.
    int n = std::max({std::abs(to.x - from.x), std::abs(to.y - from.y), 1});
    for (int i = 0; i <= n; i++)
        c.Rect(feet.x + int(std::lround(from.x + double(to.x - from.x) * i / n)) - thick / 2,
               feet.y + int(std::lround(from.y + double(to.y - from.y) * i / n)) - thick / 2, thick,
               thick, dml[1]);
    Canvas mask = c;
    for (int y = 0; y < c.h; y++)
        for (int x = 0; x < c.w; x++)
            if (mask.Get(x, y) != '.') {
                bool lit = mask.Get(x, y - 1) == '.' || mask.Get(x - 1, y) == '.',
                     dark = mask.Get(x, y + 1) == '.' || mask.Get(x + 1, y) == '.';
                // A pixel open on both sides keeps the middle tone, as does all of a limb one
                // pixel wide.
                if (lit != dark) c.Set(x, y, lit ? dml[2] : dml[0]);
            }
    Lay(c, 0, 0, line);
}

void Puppet::Rim(bool standing, const Canvas* under, char line) {
    // Tested against a copy, or the rim would grow on its own ink.
    Canvas was = pic;
    for (int y = 0; y < (standing ? feet.y : pic.h); y++)
        for (int x = 0; x < pic.w; x++) {
            if (was.Get(x, y) != '.') continue;
            if (was.Get(x - 1, y) == '.' && was.Get(x + 1, y) == '.' && was.Get(x, y - 1) == '.' &&
                was.Get(x, y + 1) == '.')
                continue;
            pic.Set(x, y, under && under->Get(x, y) != '.' && under->Get(x, y) != 'a' ? line : 'a');
        }
}

Canvas Tilted(const Canvas& c, int rise) {
    const int room = std::abs(rise);
    Canvas r(c.w, c.h + 2 * room);
    // With a width of 10 and a rise of 4, column 0 sinks by 2 and column 9 climbs by 2 (1.6
    // rounded).
    for (int x = 0; x < c.w; x++)
        for (int y = 0; y < c.h; y++)
            r.Set(x, y + room - int(std::lround(rise * (double(x) / c.w - .5))), c.Get(x, y));
    return r;
}

Canvas Turned(const Canvas& c, P pivot, int degrees, int size) {
    Canvas r(size, size);
    double a = degrees * 3.14159265358979 / 180, co = std::cos(a), si = std::sin(a);
    for (int y = 0; y < size; y++)
        for (int x = 0; x < size; x++) {
            // Looks up the source of each target pixel, so turning tears no holes.
            double dx = x - size / 2, dy = y - size / 2;
            r.Set(x, y,
                  c.Get(pivot.x + int(std::lround(dx * co - dy * si)),
                        pivot.y + int(std::lround(dx * si + dy * co))));
        }
    // Quarter turns map pixel to pixel and have no steps to fill.
    if (degrees % 90 == 0) return r;
    Canvas was = r;  // thin slanting lines: fill the inner corner of each step
    auto solid = [&](int x, int y) {
        char k = was.Get(x, y);
        return k != '.' && k != '-' && k != '~';
    };
    for (int y = 0; y < size; y++)
        for (int x = 0; x < size; x++)
            if (was.Get(x, y) == '.' && solid(x - 1, y) &&
                ((solid(x, y - 1) && !solid(x - 1, y - 1)) ||
                 (solid(x, y + 1) && !solid(x - 1, y + 1))))
                r.Set(x, y, was.Get(x - 1, y));
    return r;
}

}  // namespace art
