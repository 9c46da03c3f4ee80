/*
 * Draws the parts of which windows, gauges, scroll bars and news pages are put together.
 * WindowPiece and BoxPiece paint a complete small window at each call and let Ninth cut one piece
 * out of it, so that neighbouring pieces fit at their seams. NewsPage sets the masthead above a
 * ruled sheet, and the other functions paint their picture directly. Nothing is kept between
 * calls, and a '.' clears a pixel.
 */
#include "windows.h"

#include <algorithm>
#include <cmath>

#include "animals.h"
#include "people.h"

namespace art {

Canvas GaugeEnd(int w, int h, bool right, Ramp trough) {
    Canvas c(w, h, trough[0]);
    // The side towards the middle gets no upright rim, so the gauge runs on without a seam. The
    // corners are cleared before the mirroring, which carries them over to the right end.
    c.Rect(1, 1, w - 1, h - 2, trough[2]), c.Set(0, 0, '.'), c.Set(0, h - 1, '.');
    return right ? c.Mirrored() : c;
}

Canvas GaugeMiddle(int h, Ramp trough) {
    Canvas c(4, h, trough[2]);
    c.Rect(0, 0, 4, 1, trough[0]), c.Rect(0, 1, 4, 1, trough[1]), c.Rect(0, h - 1, 4, 1, trough[0]);
    return c;
}

Canvas GaugeFill(int h, Ramp r) {
    Canvas c(4, h, r[1]);
    // A fill of up to 4 rows has one bright row, a higher one two; at h 3 the rows are r[2], r[1]
    // and r[0].
    c.Rect(0, 0, 4, h > 4 ? 2 : 1, r[2]), c.Rect(0, h - 1, 4, 1, r[0]);
    return c;
}

namespace {
constexpr int TILE = 60;  // what repeats between the corners

Canvas Ninth(const Canvas& whole, int piece, int left, int top, int right, int bottom) {
    // Pieces count from 0 to 8, row by row: 5 is the right edge, column 2 of row 1. Only the
    // middle column and row depend on the size of the whole.
    const int x[] = {0, left, whole.w - right, whole.w}, y[] = {0, top, whole.h - bottom, whole.h};
    const int column = piece % 3, row = piece / 3;
    return whole.Cut(x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]);
}

// Brass that holds a corner of the frame.
Canvas Fitting(int size, int thick) {
    Canvas c(size, size);
    for (int i = 0; i < thick; i++) {
        // With thick 4 the lines from outside in are a, 4, 3 and 1.
        const char line = i == 0 ? 'a' : i == 1 ? '4' : i < thick - 1 ? '3' : '1';
        c.Rect(i, i, size - i, 1, line), c.Rect(i, i, 1, size - i, line);
    }
    c.Rect(size - 1, 0, 1, thick, 'a'), c.Rect(0, size - 1, thick, 1, 'a');
    c.Rect(size - 2, 1, 1, thick - 1, '1'), c.Rect(1, size - 2, thick - 1, 1, '1');
    return c;
}
}  // namespace

Canvas WindowPiece(int piece) {
    constexpr int WOOD = 4, TITLE = 20, CORNER = 16,
                  GREEN = WOOD + 4;  // the program's lines and ground
    // The model measures 92 x 112: two corners and one repeating stretch each way, with the title
    // bar added to the height.
    Canvas c(2 * CORNER + TILE, TITLE + 2 * CORNER + TILE);
    const int top = TITLE + GREEN - 1, w = c.w - 2 * GREEN, h = c.h - top - GREEN;
    c.Rect(GREEN, top, w, h, 'M');
    // The remainders scatter the fibres without chance. Sideways they stay between x 16 and 74,
    // inside the middle column, so none is cut off at a corner piece.
    for (int i = 0; i < 20; i++)  // fibres of the paper
        c.Rect(CORNER + i * 37 % (TILE - 6), top + CORNER + i * 23 % (TILE - 4), 3 + i % 3, 1, 'r');
    c.Frame(GREEN, top, w, h, 'L'), c.Rect(GREEN, top, w, 1, 'g');

    // One letter for each of the four lines of WOOD, from the outside in; a thicker frame needs a
    // longer string.
    for (int i = 0; i < WOOD; i++) c.Frame(i, i, c.w - 2 * i, c.h - 2 * i, "alki"[i]);
    c.Rect(1, c.h - 2, c.w - 2, 1, 'j'), c.Rect(c.w - 2, 1, 1, c.h - 2, 'j');
    const Canvas brass = Fitting(12, WOOD);
    // One fitting serves all four corners by mirroring and flipping. It goes on after the wood,
    // and its outermost pixel is cleared to round the window.
    for (const bool right : {false, true})
        for (const bool low : {false, true}) {
            const Canvas turned = right ? brass.Mirrored() : brass;
            const int x = right ? c.w - brass.w : 0, y = low ? c.h - brass.h : 0;
            c.Draw(low ? turned.Flipped() : turned, x, y);
            c.Set(right ? c.w - 1 : 0, low ? c.h - 1 : 0, '.');
        }
    return Ninth(c, piece, CORNER, TITLE + CORNER, CORNER, CORNER);
}

Canvas BoxPiece(int piece) {
    constexpr int EDGE = 4;
    Canvas c(TILE + 2 * EDGE, TILE + 2 * EDGE);
    // The third line is '.', so a clear gap parts the double border from the inner line. The
    // middle is never painted.
    for (int i = 0; i < EDGE; i++) c.Frame(i, i, c.w - 2 * i, c.h - 2 * i, "j2.1"[i]);
    return Ninth(c, piece, EDGE, EDGE, EDGE, EDGE);
}

namespace {
// The head of the village news: its two reporters before the rising sun, and room for the date beside them.
Canvas Masthead() {
    constexpr int W = 158, H = 33, PRINT = 58;
    Canvas print(PRINT, H - 4, '\'');
    for (int y = 0; y < print.h; y++)
        for (int x = 0; x < print.w; x++) {
            if (std::hypot(x - 30, y - 15) < 11) print.Set(x, y, '0');
            // Comes after the sun and paints over its lower part, so the sun seems to rise behind
            // the wavy ground.
            if (y > 19 + 3 * std::sin(x / 7.0)) print.Set(x, y, 'D');
        }
    print.Draw(Person(VADRIN, DownRight, 1), -1, -2);
    const auto goose = std::ranges::find(Beasts(), std::string_view("goose"), &Beast::name);
    print.Draw(BeastSheet(*goose).Cut(0, 0, 48, 32), 21, -2, true);
    print.Frame(0, 0, print.w, print.h, 'i');

    Canvas c(W, H, 'g');
    c.Frame(0, 0, W, H, 'k'), c.Draw(print, 2, 2);
    c.Rect(PRINT + 6, 25, W - PRINT - 10, 2, 'y'), c.Rect(PRINT + 6, 28, W - PRINT - 10, 1, 'y');
    const Canvas blossom = Pixels("..7.7..\n.78887.\n7883887\n.78887.\n.77.77.");
    c.Draw(blossom, W - 14, 11);
    return c;
}
}  // namespace

Canvas NewsPage() {
    Canvas c(158, 113, 'g');
    c.Frame(0, 0, 158, 113, 'f');
    for (int y : {20, 38, 56, 74, 92, 110})
        for (int x = 6; x < 152; x++)
            if (x % 4 != 3) c.Set(x, y, 'e');
    // The masthead is no part of the ruled sheet: what is written on the rules has to be moved
    // down by NEWS_HEAD.
    Canvas sheet(c.w, NEWS_HEAD + c.h);
    sheet.Draw(Masthead(), 0, 0), sheet.Draw(c, 0, NEWS_HEAD);
    return sheet;
}

Canvas Notice() {
    Canvas c(240, 21, 'g');
    c.Rect(0, 0, 240, 1, 'a'), c.Rect(0, 1, 240, 1, '3'), c.Rect(0, 2, 240, 1, 'r');
    c.Rect(0, 18, 240, 1, 'f'), c.Rect(0, 19, 240, 1, '2'), c.Rect(0, 20, 240, 1, 'a');
    c.Rect(0, 1, 4, 19, 'z'), c.Rect(0, 1, 1, 19, '0'), c.Rect(3, 1, 1, 19, 'y');
    c.Rect(4, 1, 1, 19, 'a');
    // a bell on its red cord hangs at the right end
    const Canvas bell = Pixels(
        "...zz...\n..z..z..\n..zyyz..\n...aa...\n..a44a..\n.a4332a.\n.a4332a.\na433322a\na333222a\n"
        ".aaaaaa.\n...22...\n");
    c.Draw(bell, 224, 5);
    c.Rect(236, 1, 4, 19, 'z'), c.Rect(236, 1, 1, 19, 'a'), c.Rect(237, 1, 1, 19, '0'),
        c.Rect(239, 1, 1, 19, 'y');
    return c;
}

Canvas SideBalloon() {
    Canvas c(184, 18);
    c.Rect(6, 1, 177, 16, '~');
    c.Draw(Pixels("...~~\n..~~~\n~~~~~\n.~~~~\n...~~"), 1, 6);
    // The outline has to be there before the corners are trimmed, as the lines below change its
    // pixels at fixed places.
    c.Outline('a');
    for (int y : {0, 17})
        for (int x : {6, 183}) c.Set(x == 6 ? 5 : x, y, '.');
    // Each corner of the rim moves one pixel inwards: at the top left (5, 0), (6, 0) and (5, 1)
    // are cleared and (6, 1) becomes the rim.
    c.Set(6, 1, 'a'), c.Set(182, 1, 'a'), c.Set(6, 16, 'a'), c.Set(182, 16, 'a');
    c.Set(6, 0, '.'), c.Set(182, 0, '.'), c.Set(6, 17, '.'), c.Set(182, 17, '.');
    c.Set(5, 1, '.'), c.Set(183, 1, '.'), c.Set(5, 16, '.'), c.Set(183, 16, '.');
    return c;
}

// 0 to 2 are the groove and 3 to 5 the handle, each as upper end, lower end and an 8 pixel stretch
// between. Any other number gives the stretch of the handle.
Canvas ScrollPiece(int frame) {
    switch (frame) {
        case 0: return Pixels("jjj\njmj");
        case 1: return Pixels("jmj\njjj");
        case 2: {
            Canvas c(3, 8, 'm');
            c.Rect(0, 0, 1, 8, 'j'), c.Rect(2, 0, 1, 8, 'j');
            return c;
        }
        case 3: return Pixels("aaaaa\nagg4a");
        case 4: return Pixels("a221a\naaaaa");
        default: {
            Canvas c(5, 8, '3');
            c.Rect(0, 0, 1, 8, 'a'), c.Rect(1, 0, 1, 8, '4'), c.Rect(3, 0, 1, 8, '2'),
                c.Rect(4, 0, 1, 8, 'a');
            return c;
        }
    }
}

Canvas MiniArrow(int frame) {
    const Canvas left = Pixels("...aa\n..a4a\n.a43a\na433a\n.a32a\n..a2a\n...aa"),
                 up = Pixels("...a...\n..a4a..\n.a433a.\na43332a\naaaaaaa");
    if (frame < 2) return frame ? left.Mirrored() : left;
    if (frame == 2) return up;
    // Not the up arrow flipped, which would carry the bright tone down to the tip; here the light
    // still comes from above.
    return Pixels("aaaaaaa\na44433a\n.a332a.\n..a2a..\n...a...");
}

Canvas EmptySlot() {
    Canvas c(14, 14);
    c.Rect(1, 1, 12, 12, 'e'), c.Frame(1, 1, 12, 12, 'd'), c.Rect(2, 12, 11, 1, 'f'),
        c.Rect(12, 2, 1, 11, 'f');
    for (int x : {1, 12})
        for (int y : {1, 12}) c.Set(x, y, '.');
    return c;
}

Canvas EmptyTechnology() {
    Canvas c(14, 14);
    for (int y = 0; y < 14; y++)
        for (int x = 0; x < 14; x++) {
            // Distances are doubled to stay in whole numbers, as the centre lies between pixels at
            // 6.5. In row 6, x 1 gives 122 and belongs to the rim, x 2 gives 82 and to the ground.
            const int d = (2 * x - 13) * (2 * x - 13) + (2 * y - 13) * (2 * y - 13);
            if (d < 130) c.Set(x, y, d > 84 ? (x + y < 13 ? 'd' : 'f') : 'e');
        }
    return c;
}

}  // namespace art
