/*
 * Draws the flat pieces of the interface: bars, plates, signs, arrows and three room interiors. A
 * function starts from a fresh Canvas, lays colour keys on it with rectangles, pixel strings and
 * icons, and returns it by value, so nothing is kept between calls. Order holds a picture
 * together, since a later stroke covers an earlier one: backgrounds come first, frames and beams
 * last. Indices such as part, unit and kind go straight into tables, so callers must keep them in
 * range.
 */
#include "hud.h"

#include <algorithm>
#include <cmath>

#include "../kit/foliage.h"
#include "../kit/maps.h"
#include "ui.h"

namespace art {
namespace {
// One character colours one whole row, from the top, so the string needs at least c.h of them.
void Rows(Canvas& c, const char* rows) {
    for (int y = 0; y < c.h; y++) c.Rect(0, y, c.w, 1, rows[y]);
}

// Dashes keep to rows from .. to - 1, so to must be greater than from or the remainder divides by
// zero. In the lower bar (6, 18) dash 3 lies at x 51, row 6 + 15 % 12 = 9, and is 11 long.
void Grain(Canvas& c, int from, int to) {
    for (int i = 0; i * 17 < c.w; i++)
        c.Rect(i * 17 + i % 3 * 4, from + i * 5 % (to - from), 7 + i % 2 * 4, 1, 'h');
}

// An arrow as a map points up; turned clockwise in quarters.
Canvas Quarter(const Canvas& up, int turns) {
    Canvas c = up;
    for (int i = 0; i < turns; i++) {
        // Width and height change places with each turn, hence the new canvas: an arrow of 16 x 10
        // becomes 10 x 16.
        Canvas r(c.h, c.w);
        // The top row ends up as the right column. With a height of 10, pixel (7, 1) goes to (8,
        // 7).
        for (int y = 0; y < c.h; y++)
            for (int x = 0; x < c.w; x++) r.Set(c.h - 1 - y, x, c.Get(x, y));
        c = r;
    }
    return c;
}

void Floor(Canvas& c, int top) {  // straw mats seen from the front
    for (int y = top; y < c.h; y++)
        for (int x = 0; x < c.w; x++) {
            // The divisor grows with the depth, so seams fan out towards the viewer: seam 8 lies 9
            // pixels right of the middle on the top row and 16 pixels seventeen rows further down.
            const int seam = (x - c.w / 2) * 20 / (y - top + 22);
            // Left of the middle seam is negative; the 400 keeps the sum above zero there.
            c.Set(x, y,
                  (seam + 400) % 24 == 0 ? 'B'
                  : y == top             ? 'i'
                  : (x + y * 3) % 7 == 0 ? 'E'
                                         : 'F');
        }
}

void Paper(Canvas& c, int x, int y, int w, int h) {  // sliding screens
    c.Rect(x, y, w, h, '&'), c.Frame(x, y, w, h, 'i');
    // The bars stop short of the far edge, or one could double the line of the frame.
    for (int i = x + 6; i < x + w - 2; i += 6) c.Rect(i, y, 1, h, 'l');
    for (int j = y + 7; j < y + h - 2; j += 7) c.Rect(x, j, w, 1, 'l');
    // The bars ran over the frame's top and bottom, so it is drawn again before the lower panel
    // covers the last 8 rows.
    c.Frame(x, y, w, h, 'i'), c.Rect(x, y + h - 8, w, 8, 'k'), c.Frame(x, y + h - 8, w, 8, 'i');
}
}  // namespace

Canvas LowerBar() {
    Canvas c(240, 22);
    Rows(c, "a21iiiiiiiiiiiiiiiiihh");
    Grain(c, 6, 18);
    return c;
}

Canvas UpperBar(int part) {
    // The three parts add up to 240, the width of the lower bar.
    constexpr int WIDTHS[] = {24, 121, 95};
    Canvas c(WIDTHS[part], 24);
    Rows(c, "kjihhhhhhhhhhhhhhhhhi21a");  // without grain, which would run into the date
    // Only the middle part ends in a groove, so the joint to its right neighbour is drawn once.
    if (part == 1)
        for (int i = 0; i < 4; i++) c.Rect(c.w - 4 + i, 2, 1, 19, "a21a"[i]);
    return c;
}

// Units 0 to 2 are the signs, 3 to 5 the same units as English words.
Canvas CalendarSign(int unit) {
    constexpr const char* names[] = {"year", "month", "week", "yr", "mo", "wk"};
    return unit < 3 ? Mark(names[unit], 11, 12) : Mark(names[unit], ENGLISH_UNIT, 12, '.');
}

Canvas SeasonSign(int season) {
    constexpr const char* names[] = {"season.spring", "season.summer", "season.autumn",
                                     "season.winter"};
    return Mark(names[season], 24, 24);
}

Canvas MoveArrows() {
    Canvas c(40, 20);
    const Canvas arrow = Pixels(
        "....3....\n...343...\n..34443..\n.3444443.\n344444443\n...343...\n...343...\n...333...");
    // Three quarters clockwise make one to the left.
    const Canvas right = Quarter(arrow, 1), left = Quarter(arrow, 3);
    c.Draw(left, 4, 2), c.Draw(right, 28, 9);
    c.Rect(12, 5, 9, 3, '3'), c.Rect(12, 6, 9, 1, '4'), c.Rect(19, 12, 9, 3, '3'),
        c.Rect(19, 13, 9, 1, '4');
    // The outline waits until heads and shafts are joined, so that one contour runs round both.
    c.Outline('a');
    return c;
}

Canvas MoveSign() {
    Canvas c(60, 36);
    Canvas house(16, 16);
    house.Draw(Icon("house"), 1, 1);
    c.Draw(house, 4, 12), c.Draw(house, 40, 12);
    Canvas way(24, 12);
    way.Draw(
        Pixels("..........3...\n..........33..\n33333333333433\n34444444444443\n33333333333433\n..."
               ".......33..\n..........3..."),
        2, 2);
    // Outlined on a canvas of its own, the arrow gets its edge without adding one to the houses.
    way.Outline('a'), c.Draw(way, 19, 13);
    return c;
}

Canvas ResearchBar() {
    Canvas c(161, 20);
    Rows(c, "a12STTTTTTTTTTTSSS1a");
    // The rows run the full width, so the ends are closed afterwards.
    c.Rect(0, 1, 1, 18, 'a'), c.Rect(160, 1, 1, 18, 'a'), c.Rect(1, 2, 1, 16, '2'),
        c.Rect(159, 2, 1, 16, '1');
    return c;
}

// "So many weeks to the march": a banner and crossed swords left, a calendar sheet right of the number.
Canvas MarchPlate() {
    Canvas c(102, 17);
    Rows(c, "a0zyyyyyyyyyyyyxa");
    for (int x : {0, 101}) c.Rect(x, 0, 1, 17, 'a');
    // Clears the corners to round the plate; this has to follow the dark end columns, which fill
    // them.
    for (int x : {0, 101})
        for (int y : {0, 16}) c.Set(x, y, '.');
    c.Rect(59, 2, 30, 13, 'x'), c.Frame(59, 2, 30, 13, 'a');
    // The sword and its mirror image share one place and so cross.
    c.Draw(Icon("sword"), 6, 2), c.Draw(Icon("sword").Mirrored(), 6, 2);
    c.Draw(Pixels("......3....\n......33...\n33333334 3.\n344444444 3\n33333334 "
                  "3.\n......33...\n......3...."),
           25, 5);
    c.Draw(Mark("join", 9, 11), 42, 3);
    c.Draw(Mark("calendar", 11, 12), 90, 3);
    return c;
}

namespace {
// Boards on a wall, with knots and the shade of the beam above them.
void Boards(Canvas& c, int floor, Ramp r) {
    c.Rect(0, 7, c.w, floor - 7, r[2]);
    for (int x = 0; x < c.w; x += 8) {
        c.Rect(x, 7, 1, floor - 7, r[1]), c.Rect(x + 1, 7, 1, floor - 7, r[3]);
        // The knots start at a height taken from x, so neighbouring boards differ: 14 on the
        // first, 14 + 40 % 17 = 20 on the second.
        c.Rect(x + 4, 14 + x * 5 % 17, 1, 5, r[1]), c.Rect(x + 5, 28 + x * 3 % 13, 1, 4, r[1]);
    }
    c.Rect(0, 7, c.w, 2, r[1]), c.Rect(0, floor - 3, c.w, 2, r[1]),
        c.Rect(0, floor - 1, c.w, 1, r[0]);
}

// Planks that widen towards the viewer, with a patch of light from the door.
void PlankFloor(Canvas& c, int floor) {
    // Planks are 4, 6, 8 and 10 high. With the floor at 48 they start at 48, 52, 58 and 66, and
    // the last runs past the bottom of a room 72 high.
    for (int y = floor, h = 4, n = 0; y < c.h; y += h, h += 2, n++) {
        c.Rect(0, y, c.w, h, 'l'), c.Rect(0, y, c.w, 1, 'j'), c.Rect(0, y + 1, c.w, 1, 'm');
        // The joints shift from plank to plank, starting at 9, 22, 15 and 28, so they don't line
        // up.
        for (int x = 9 + n * 13 % 20; x < c.w; x += 27) c.Rect(x, y, 1, h, 'j');
        c.Rect((n * 19 + 4) % (c.w - 9), y + h / 2 + 1, 7, 1, 'k');
    }
    // Only the plain wood is lightened, so joints and grain show through the light. The patch
    // stays 20 wide and slides left by a pixel every two rows.
    for (int y = floor + 2; y < c.h; y++)
        for (int x = c.w / 2 - 12 - (y - floor) / 2; x < c.w / 2 + 8 - (y - floor) / 2; x++)
            if (c.Get(x, y) == 'l') c.Set(x, y, 'm');
}

void GardenWindow(Canvas& c, int x, int y) {
    // The garden has its own canvas, so foliage that reaches too far is cut at the window and
    // can't spill onto the wall.
    Canvas view(22, 18, ':');
    view.Rect(0, 7, 22, 3, '/'), view.Rect(0, 10, 22, 8, 'D'), view.Rect(0, 10, 22, 1, 'E');
    Crown(view, {{3, 10, 5, 4}, {8, 11, 4, 3}}, ramp::LEAF);
    Limb(view, 16, 16, 16, 9, 2, 2),
        Crown(view, {{18, 8, 5, 4}, {13, 7, 5, 4}, {16, 4, 5, 4}}, ramp::BLOSSOM);
    view.Rect(10, 0, 1, 18, 'i'), view.Frame(0, 0, 22, 18, 'i');
    c.Draw(view, x, y), c.Rect(x - 1, y + 18, 24, 2, 'm'), c.Rect(x - 1, y + 19, 24, 1, 'j');
}

void Rack(Canvas& c, int x) {  // swords and spears on two posts
    for (int i = 0; i < 4; i++) {
        const int y = 14 + i * 7;
        c.Rect(x, y, 34, 1, i % 2 ? 'g' : 'h'), c.Rect(x, y + 1, 34, 1, i % 2 ? 'e' : 'i');
        c.Rect(x, y - 1, 8, 3, i % 2 ? 'z' : 'T'), c.Rect(x, y - 1, 8, 1, i % 2 ? '0' : 'U'),
            c.Rect(x + 8, y - 1, 1, 3, '3');
        c.Rect(x + 1, y + 2, 33, 1, 'i');
    }
    // The posts come after the weapons, to stand before them.
    for (int post : {3, 28})
        c.Rect(x + post, 11, 2, 28, 'i'), c.Rect(x + post, 11, 1, 28, 'j'),
            c.Rect(x + post, 10, 2, 1, '3');
}

void Target(Canvas& c, int x, int y) {
    for (int j = 0; j < 18; j++)
        for (int i = 0; i < 18; i++) {
            // 8.5 is the middle of 18 pixels, between two of them, which keeps the rings even on
            // all sides.
            const double r = std::hypot(i - 8.5, j - 8.5);
            // Outside the bull's-eye the rings are two pixels wide: 'a' up to 4, 'g' up to 6, 'a'
            // up to 8, then 'g' at the rim.
            if (r < 9) c.Set(x + i, y + j, r < 2.4 ? 'z' : int(r) % 4 < 2 ? 'g' : 'a');
        }
    c.Rect(x + 8, y + 7, 2, 2, 'k'), c.Rect(x + 10, y + 5, 1, 2, 'k'),
        c.Rect(x + 11, y + 3, 1, 2, 'k');
    c.Draw(Pixels(".gz\ngzg\nzg."), x + 11, y + 1);
}
}  // namespace

Canvas Room(int kind) {
    constexpr int w[] = {84, 50, 70}, h[] = {60, 72, 72};
    Canvas c(w[kind], h[kind], 'm');
    // The floor starts at row 42 in the reception and at 48 in the other two.
    const int floor = c.h - (kind == 0 ? 18 : 24);
    if (kind == 0) {  // reception: paper screens, a scroll and a blossoming branch in its niche
        Paper(c, 3, 7, 26, floor - 7), Paper(c, 56, 7, 26, floor - 7);
        for (int x : {4, 57}) c.Rect(x, 8, 24, 2, '=');
        c.Rect(30, 7, 25, floor - 7, 'p'), c.Rect(31, 9, 23, floor - 9, 'q'),
            c.Rect(31, 7, 23, 3, 'o');
        for (int x : {30, 54}) c.Rect(x, 7, 1, floor - 7, 'i');
        c.Rect(35, 10, 9, 24, 'g'), c.Frame(35, 10, 9, 24, 'T'), c.Rect(33, 9, 13, 2, 'i'),
            c.Rect(33, 33, 13, 2, 'i');
        c.Draw(Pixels("..zz.\n.z..z\n.z..z\n..zz.\n...a.\naaaaa\n..a..\n.a.a."), 37, 15);
        c.Draw(Pixels("...89.\n.9.78.\n89.i..\n.7i.8.\n..ii97\n..i...\n.aaaa.\naTUTTa\naTUTTa\n."
                      "aSSa."),
               47, 29);
        // The step begins at row 39, right under the vase, which ends on row 38; a change to
        // either height needs the other.
        c.Rect(31, floor - 3, 23, 3, 'j'), c.Rect(31, floor - 3, 23, 1, 'l');
        Floor(c, floor);
    } else {
        Boards(c, floor, kind == 1 ? "hjkl" : "jklm"), PlankFloor(c, floor);
        if (kind == 1) Rack(c, 8);
        else GardenWindow(c, 8, 12), Target(c, 44, 13);
    }
    // The beam fills rows 0 to 6, which is why the walls above start at row 7.
    c.Rect(0, 0, c.w, 7, 'j'), c.Rect(0, 1, c.w, 1, 'k'), c.Rect(0, 6, c.w, 1, 'h');
    c.Frame(0, 0, c.w, c.h, 'a');
    return c;
}

Canvas EdgeBand(int side) {
    const bool flat = side % 2 == 0;
    Canvas c(flat ? 240 : 24, 24);
    for (int y = 0; y < c.h; y++)
        for (int x = 0; x < c.w; x++) {
            const int in = side == 0   ? y
                           : side == 1 ? 23 - x
                           : side == 2 ? 23 - y
                                       : x;  // from the edge
            // Solid for 4 pixels, a chequerboard up to 12, one pixel in four up to 20, then clear.
            // The pattern repeats every 2 pixels and the sizes are even, so bands join without a
            // break.
            if (in < 4 || ((x + y) % 2 == 0 && in < 12) || (x % 2 == 0 && y % 2 == 0 && in < 20))
                c.Set(x, y, 'S');
        }
    return c;
}

Canvas EdgeArrow(int side) {
    Canvas up(16, 10);
    // A row widens on both sides alike: 2 pixels at y = 1, 6 at y = 4, 12 at y = 8. Rows 0 and 9
    // stay free for the outline.
    for (int y = 1; y < 9; y++)
        up.Rect(7 - (y - 1) * 3 / 4, y, 2 + (y - 1) * 3 / 4 * 2, 1,
                y < 4   ? '4'
                : y < 8 ? '3'
                        : '2');
    up.Outline('a');
    return Quarter(up, side);
}

Canvas DragArrow(int corner) {
    Canvas c(24, 14);  // pointing to the upper right, along the cells
    const Canvas a = Pixels(
        "........44443.\n..........443.\n.........3443.\n.......334333.\n.....334332...\n...334332."
        "....\n.334332.......\n.3332.........");
    c.Draw(a, 5, 3), c.Outline('a');
    // Corners 1 and 2 point down and 2 and 3 point left, so corner 2 is both flipped and mirrored.
    if (corner == 1 || corner == 2) c = c.Flipped();
    return corner > 1 ? c.Mirrored() : c;
}

}  // namespace art
