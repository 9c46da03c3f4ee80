/*
 * Paints small pictures as grids of one-letter colours; round shapes come from distances, the rest
 * from letter maps and rectangles. Globe and WheelPlate start from Disc, which asks a function of
 * the caller for each pixel's colour. They and Badge pass a half-size canvas through Doubled as
 * their last step, so everything on it is enlarged alike. Nothing is kept between calls.
 */
#include "framework.h"

#include <cmath>

#include "ui.h"

namespace art {
namespace {
// Measured from pixel centres, so with an even size both halves are alike. Pixels at distance r or
// more stay clear; colour gets the offset from the centre, negative towards the upper left.
Canvas Disc(int size, double r, auto colour) {
    Canvas c(size, size);
    for (int y = 0; y < size; y++)
        for (int x = 0; x < size; x++) {
            const double a = x + .5 - size / 2., b = y + .5 - size / 2.;
            if (a * a + b * b < r * r) c.Set(x, y, colour(a, b));
        }
    return c;
}
}  // namespace

Canvas Doubled(const Canvas& c) {
    Canvas r(c.w * 2, c.h * 2);
    for (int y = 0; y < r.h; y++)
        for (int x = 0; x < r.w; x++) r.Set(x, y, c.Get(x / 2, y / 2));
    return r;
}

Canvas Globe() {
    const Canvas land = Pixels(
        "....DDDDD.....EE......\n..DDDDDDDD...EEDD.....\n.EDDDDDDD...EDDDDDD...\nEDDDDDDD....."
        "DDDDDDD..\n"
        "DDDDDDD......DDDDDDDD.\n.DDDDD........DDDDDDD.\n..DDD..........DDDDD..\n...DD..........."
        "DDD...\n"
        "....DDD..........DD...\n.....DDDDD............\n.....DDDDDD.......DD..\n.....DDDDDD......"
        "DDDD.\n"
        "......DDDD.......DDDD.\n......DDD.........DD..\n......DD..............\n.......D.........."
        "....");
    Canvas c = Disc(32, 13, [](double a, double b) {
        const double sun = a + b;
        return sun < -11 ? 'Q' : sun < 7 ? 'P' : 'O';
    });
    // Only the shape of the map counts, its letters are replaced. Since a + b equals i + j - 31,
    // the test i + j < 20 lights the land exactly where the sea is 'Q'.
    for (int y = 0; y < land.h; y++)
        for (int x = 0; x < land.w; x++)
            if (const int i = x + 5, j = y + 7; land.Get(x, y) != '.' && c.Get(i, j) != '.')
                c.Set(i, j, i + j > 38 ? 'C' : i + j < 20 ? 'E' : 'D');
    c.Outline('a'), c.Outline('g', true), c.Outline('a');
    return Doubled(c);
}

Canvas WheelPlate() {
    return Doubled(Disc(60, 30, [](double a, double b) {
        const double r = std::hypot(a, b);
        return r > 29                  ? 'a'
               : r > 27                ? (a + b < -10  ? '4'
                                          : a + b > 16 ? '1'
                                                       : '2')
               : r > 26                ? 'a'
               : a + b < -18 && r > 24 ? 'i'
                                       : 'h';
    }));
}

Canvas Wheel() {
    constexpr char fade[] = "~~gfeddccbb*";
    Canvas c(112, 112);
    for (int y = 0; y < 112; y++)
        for (int x = 0; x < 112; x++)
            for (int i = 0; i < 12; i++) {
                const double t = -i * 3.14159265 / 6, dx = std::sin(t), dy = -std::cos(t),
                             a = x + .5 - 56, b = y + .5 - 56;
                // The nearest point on the spoke's axis, held between 24 and 42 from the centre,
                // which makes both ends round. The half width grows from 4.2 to 5.2 on the way
                // out.
                const double along = std::min(42., std::max(24., a * dx + b * dy));
                if (std::hypot(a - along * dx, b - along * dy) < 4.2 + (along - 24) / 18)
                    c.Set(x, y, fade[i]);
            }
    return c;
}

Canvas BalloonPiece(int f) {
    if (f == 9)
        return Pixels("..........\n..........\n..........\n...~~~~...\n...a~~a...\n....aa....");
    Canvas whole(14, 20);  // with round corners
    for (int y = 1; y < 19; y++)
        for (int x = 1; x < 13; x++)
            if (std::hypot(std::max(0., std::abs(x - 6.5) - 2),
                           std::max(0., std::abs(y - 9.5) - 5)) < 4.3)
                whole.Set(x, y, '~');
    whole.Outline('a');
    // Widths add up to 14 and heights to 20, so the pieces cover the whole without gap or overlap.
    // Frame 5 is column 2, row 1: 5 x 4 pixels from (9, 8).
    constexpr int x0[] = {0, 5, 9}, y0[] = {0, 8, 12}, w[] = {5, 4, 5}, h[] = {8, 4, 8};
    return whole.Cut(x0[f % 3], y0[f / 3], w[f % 3], h[f / 3]);
}

Canvas Transfer(bool receive) {
    Canvas c(38, 18);
    const Canvas device = Pixels(
        ".aaaaaa.\naeeeeeea\naTTTTTTa\naTUTTTTa\naTTTTTTa\naTTTTTTa\naTTTTTTa\naTTTTTTa\naTTTTTTa\n"
        "aeeggeea\naeeeeeea\n.aaaaaa.");
    c.Draw(device, 1, 3), c.Draw(device, 29, 3);
    Canvas way(13, 9);
    way.Draw(Pixels("......3....\n......333..\n3333333343.\n34444444443\n2222222232.\n......221.."
                    "\n......1...."),
             1, 1);
    way.Outline('a');
    c.Draw(way, 12, 5, receive);
    return c;
}

Canvas Badge(const std::string& sign) {
    Canvas c(32, 32);
    c.Rect(2, 2, 28, 28, 'g'), c.Frame(2, 2, 28, 28, 'z'), c.Frame(3, 3, 26, 26, '3');
    // The corners are cleared before Outline, so that the rim follows the notches.
    for (int x : {2, 29})
        for (int y : {2, 29}) c.Set(x, y, '.');
    c.Outline('a');
    c.Draw(Icon(sign), 9, 9);
    return Doubled(c);
}

}  // namespace art
