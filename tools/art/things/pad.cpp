/*
 * Paints the wooden panels around the view and the keys on them, mostly from distances and angles
 * around one middle point. A face grows in layers: planks, the gold edge, then the four arcs and
 * the drum that covers most of their hollow middle. Pressed keys of the cross come from the same
 * code on an empty canvas and are cut out at fixed boxes, so they fit the resting face.
 */
#include "pad.h"

#include <cmath>

#include "ui.h"

namespace art {
namespace {
constexpr int CX = 120, CY = 60;  // the middle of the cross

// Four lacquered arcs around a drum, lit from the upper left.
void Arcs(Canvas& c, int pressed) {
    for (int y = 0; y < 120; y++)
        for (int x = CX - 60; x < CX + 60; x++) {
            // Half a pixel is added because the middle lies between pixels; thus r is never 0 and
            // can be divided by.
            double a = x + .5 - CX, b = y + .5 - CY, r = std::hypot(a, b),
                   sun = -(a + b) / r;  // -1.4 .. 1.4
            if (r > 57) continue;
            if (r > 56 || (r > 53 && r <= 54)) {
                c.Set(x, y, 'a');
                continue;
            }
            if (r > 54) {
                c.Set(x, y, sun > .5 ? '4' : sun > -.6 ? '2' : '1');
                continue;
            }  // gold rim
            if (r < 29) {
                c.Set(x, y, '*');
                continue;
            }
            // The longer axis picks the key: a = 20, b = -5 gives 1, the right one. gap is the
            // distance to the nearest diagonal, where a dark seam parts the keys.
            int key = std::abs(a) > std::abs(b) ? (a > 0 ? 1 : 3) : b < 0 ? 0 : 2;
            double gap = std::abs(std::abs(a) - std::abs(b)) / 1.414;
            if (gap < 1) {
                c.Set(x, y, 'a');
                continue;
            }
            bool on = key == pressed, edge = r > 51.5 || r < 30.5;
            char k = on ? '3' : r > 46 ? 'z' : 'y';
            // A bevel: the outer edge is bright towards the upper left and the inner edge away
            // from it, which makes the arc look raised.
            if (edge && (r > 50) == (sun > .2)) k = on ? 'g' : '0';
            else if (edge && (r > 50) == (sun < -.6)) k = on ? '2' : 'x';
            c.Set(x, y, k);
        }
    for (int k = 0; k < 4; k++)  // arrows
        for (int i = 0; i < 8; i++)
            for (int j = -i; j <= i; j++) {
                int u = j, v = -46 + i;  // pointing up
                // Turns the upward arrow to each side. The -1 is needed as the middle lies between
                // two pixels: -46 mirrors to 45.
                int x = k == 0   ? u
                        : k == 1 ? -v - 1
                        : k == 2 ? u
                                 : v,
                    y = k == 0   ? v
                        : k == 1 ? u
                        : k == 2 ? -v - 1
                                 : u;
                c.Set(CX + x, CY + y,
                      k == pressed       ? 'x'
                      : i == 7 || j == i ? '2'
                      : i < 3 || j == -i ? '4'
                                         : '3');
            }
}

// The village's crest: five notched petals.
void Blossom(Canvas& c, double size) {
    for (int y = -16; y < 16; y++)
        for (int x = -16; x < 16; x++) {
            // t counts petals clockwise from the top, five to a turn. The edge is notched to .88
            // in a petal's middle and drops to .5 between two.
            double a = x + .5, b = y + .5, r = std::hypot(a, b) / size,
                   t = std::atan2(a, -b) / 6.28318 * 5;
            double off = std::abs(t - std::round(t)) * 2;  // 0 in a petal's middle, 1 between two
            double edge = off < .16 ? .88 : 1 - .5 * std::pow(off, 3);
            if (r > edge) continue;
            bool vein = off > .86 || (off < .12 && r > .3 && r < .6);
            c.Set(CX + x, CY + y,
                  r > edge - .1 || vein ? 'x'
                  : r < .2              ? '3'
                  : a + b < -6          ? '0'
                  : a + b > 9           ? 'y'
                                        : 'z');
        }
}

void Drum(Canvas& c, bool pressed) {
    for (int y = CY - 27; y < CY + 27; y++)
        for (int x = CX - 27; x < CX + 27; x++) {
            double a = x + .5 - CX, b = y + .5 - CY, r = std::hypot(a, b);
            if (r > 26.5) continue;
            char k = r > 25.5     ? 'a'
                     : r > 21     ? (a + b < -8   ? 'k'
                                     : a + b > 14 ? 'i'
                                                  : 'j')
                     : r > 20     ? 'h'
                     : a + b > 17 ? 'm'
                                  : 'r';
            if (pressed && (k == 'r' || k == 'm')) k = k == 'r' ? '4' : '3';
            c.Set(x, y, k);
        }
    for (int i = 0; i < 16; i++) {  // nails
        // floor rounds the same way on both sides of the middle, where a plain cast would pull the
        // left and upper nails inwards by a pixel.
        int x = CX + int(std::floor(23.2 * std::cos(i * .3927 + .196))),
            y = CY + int(std::floor(23.2 * std::sin(i * .3927 + .196)));
        c.Rect(x, y, 2, 2, '2'), c.Set(x, y, '4');
    }
    Blossom(c, 15);
}
}  // namespace

Canvas PadKey(int w, int h, bool pressed) {
    return Plaque(w, h, true).Swapped(pressed ? "&4%3=2" : "");
}

Canvas PadKeyGlow(int w, int h, int key_w, int key_h, int x, int y) {
    Canvas key(w, h), c(w, h);
    key.Draw(PadKey(key_w, key_h, true), x, y);
    // The margin around the key has to hold two outlines, one after the other; the key is then
    // laid on top again.
    c = key;
    c.Outline('4', true), c.Outline('3'), c.Draw(key, 0, 0);
    return c;
}

Canvas PadWood(int h) {
    Canvas c(240, h, 'i');
    for (int y = 0; y < h; y += 20) {  // planks
        c.Rect(0, y, 240, 1, 'j'), c.Rect(0, y + 19, 240, 1, 'h');
        // The grain starts 10 pixels further right on each plank and repeats after five: -20, -10,
        // 0, 10, 20.
        for (int x = (y * 13) % 50 - 20; x < 240; x += 47)
            c.Rect(x, y + 7, 13, 1, 'h'), c.Rect(x + 17, y + 12, 8, 1, 'h');
    }
    return c;
}

namespace {
void Trim(Canvas& c) {  // gold along the edge to the view
    c.Rect(0, 0, 240, 1, 'a'), c.Rect(0, 1, 240, 1, '2'), c.Rect(0, 2, 240, 1, '1'),
        c.Rect(0, 3, 240, 1, 'h');
}
}  // namespace

Canvas PadFace() {
    Canvas c = PadWood(120);
    Trim(c), Arcs(c, -1), Drum(c, false);
    return c;
}

Canvas PlainFace() {
    Canvas c = PadWood(49);
    Trim(c);
    for (int side = 0; side < 2; side++) {  // a cord with the village's crest
        c.Rect(side ? 138 : 66, 20, 36, 1, '1'), c.Rect(side ? 138 : 66, 21, 36, 1, 'h');
    }
    Canvas crest = Icon("blossom").Swapped("81927343");
    c.Draw(crest, 113, 14);
    return c;
}

Canvas UpperBand() {
    Canvas c = PadWood(38), edge(240, 4);
    // Flipped, since this band lies above the view and its gold has to be at the bottom.
    Trim(edge), c.Draw(edge.Flipped(), 0, 34);
    return c;
}

Canvas LowerBand() {
    Canvas c = PadWood(68);
    Trim(c);
    return c;
}

Canvas PadPressed(int key) {
    Canvas c(240, 120);
    // x, y, width and height for each key, in the coordinates of PadFace(); key has to be 0 .. 4.
    constexpr int box[5][4] = {
        {78, 0, 82, 43}, {140, 19, 42, 82}, {80, 80, 82, 40}, {59, 20, 42, 82}, {91, 31, 58, 58}};
    // All four arcs are painted for one pressed key, as its box takes in parts of its neighbors;
    // the centre needs the drum alone.
    if (key < 4) Arcs(c, key);
    Drum(c, key == 4);
    return c.Cut(box[key][0], box[key][1], box[key][2], box[key][3]);
}

Canvas Battery(int level, bool charging) {
    Canvas c(21, 11);
    c.Rect(1, 1, 17, 9, 'm'), c.Rect(18, 3, 2, 5, 'm'), c.Rect(2, 2, 15, 7, 'h');
    // 13 pixels fill the case but for a rim of one. At 3 or less the bar changes its tones, unless
    // it is charging.
    const int w = charging ? 13 : level;
    c.Rect(3, 3, w, 5, level > 3 || charging ? 'D' : 'z'),
        c.Rect(3, 3, w, 1, level > 3 || charging ? 'F' : '0');
    if (charging) c.Draw(Pixels("....g.\n...gg.\n.ggggg\n..gg..\n..g..."), 7, 3);
    return c;
}

}  // namespace art
