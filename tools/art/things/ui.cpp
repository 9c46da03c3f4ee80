/*
 * Paints the small parts of the interface, each returned as a fresh canvas for the caller to
 * place. Some are looked up by name in text files of drawings, which are loaded once on first use
 * and kept; the others are computed from a width and height with rectangles and per-pixel tests.
 * Characters stand for colours and '.' for an empty pixel. Shapes that get an outline are mostly
 * kept one pixel inside their canvas to leave room for it.
 */
#include "ui.h"

#include "../kit/maps.h"

namespace art {
namespace {
// The file is read at the first call, so dataDir must be set before anything asks for an icon.
const Maps& Drawings() {
    static Maps m(dataDir + "icons.txt");
    return m;
}
}  // namespace

Canvas Icon(const std::string& name) {
    Canvas c(14, 14);
    Drawings().Draw(c, name);
    c.Outline('a');
    return c;
}

namespace {
// Passing Drawings() here loads the icons first, and as statics are destroyed in reverse order,
// they also outlive these maps.
const Maps& Items() {
    static const Maps maps(dataDir + "items.txt", Drawings());
    return maps;
}
}  // namespace

bool HasItemIcon(const std::string& key) { return Items().Has(key); }

Canvas ItemIcon(const std::string& key) {
    Canvas c(14, 14);
    // Drawn one pixel in, so a picture of up to 12 x 12 keeps space for its rim on all sides.
    c.Draw(Items()[key].pic, 1, 1), c.Outline('a');
    return c;
}

// Works from the outside in: a bevelled board, light above and dark below, then the inner field,
// then the corners. The border is 3 wide above a height of 20, otherwise 2; a 60 x 24 plaque thus
// has a field of 54 x 18.
Canvas Plaque(int w, int h, bool papered) {
    Canvas c(w, h, 'k');
    c.Rect(1, 1, w - 2, 1, 'm'), c.Rect(1, 2, 1, h - 4, 'l'), c.Rect(w - 2, 2, 1, h - 3, 'j');
    c.Rect(1, h - 2, w - 2, 1, 'i'), c.Frame(0, 0, w, h, 'a');
    const int edge = h > 20 ? 3 : 2, inner = w - 2 * edge, high = h - 2 * edge;
    if (papered) {
        c.Rect(edge, edge, inner, high, '&'), c.Rect(edge, h - edge - 2, inner, 2, '%');
        // The side strips come last and cover the ends of the top and bottom lines.
        c.Rect(edge, edge, inner, 1, '='), c.Rect(edge, edge, 2, high, 'z');
        c.Rect(w - edge - 2, edge, 2, high, 'z');
    } else {
        c.Rect(edge, edge, inner, high, 's'), c.Rect(edge, edge, inner, 1, 'a');
        c.Rect(edge, h - edge - 1, inner, 1, 'S');
    }
    for (int x : {0, 1})
        for (int y : {0, 1}) {  // round corners, each with a nail of brass
            // With x and y as 0 or 1, one formula reaches all four corners: at width 60 the nails
            // start at 1 and 56, just inside the frame. They overlap the field, so they must
            // follow it.
            c.Set(x * (w - 1), y * (h - 1), '.');
            c.Rect(1 + x * (w - 5), 1 + y * (h - 5), 3, 3, '2');
            c.Rect(1 + x * (w - 5), 1 + y * (h - 5), 2, 2, '4');
        }
    return c;
}

Canvas TitleBar(int w) {
    Canvas c(w, 17);
    // One letter for each of the 17 rows, from the top down; the string and the height must change
    // together.
    for (int y = 0; y < 17; y++) c.Rect(0, y, w, 1, "UTTTTTTTTSSSSSS3a"[y]);
    return c;
}

Canvas Piece(const std::string& name, int w, int h, char rim = 'a') {
    Canvas c(w, h);
    Drawings().Draw(c, name);
    if (rim != '.') c.Outline(rim);
    return c;
}

Canvas Mark(const std::string& name, int w, int h, char rim) {
    static const Maps maps(dataDir + "marks.txt");
    Canvas c(w, h);
    maps.Draw(c, name);
    if (rim != '.') c.Outline(rim);
    return c;
}

Canvas Pointer() { return Piece("pointer", 12, 16); }
// The stored drawing serves for the right, and its mirror image for the left.
Canvas Finger(bool right) {
    Canvas c = Piece("finger", 14, 10);
    return right ? c : c.Mirrored();
}
// A fitting of brass that holds two sides of a box; its elbow lies one pixel outside.
Canvas Corner() {
    Canvas c(11, 11);
    const char* rows = "a432a";
    // Nested angles, one per letter: the angle i covers the pixels whose smaller coordinate is i.
    for (int i = 4; i >= 0; i--) c.Rect(i, i, 11 - i, 1, rows[i]), c.Rect(i, i, 1, 11 - i, rows[i]);
    for (int i = 0; i < 5; i++) c.Set(10, i, i ? 'a' : '.'), c.Set(i, 10, i ? 'a' : '.');
    // Clears the inside of the elbow, including the innermost dark angle, of which only the pixel
    // at 4, 4 is put back.
    c.Rect(4, 4, 7, 7, '.'), c.Set(4, 4, 'a'), c.Set(0, 0, '.');
    c.Rect(1, 1, 3, 3, '3'), c.Rect(2, 2, 1, 1, '1'), c.Set(1, 1, '4');
    return c;
}
Canvas NewMark() { return Piece("new", 17, 10, '.'); }
Canvas LevelMark() { return Piece("level", 13, 10, 'M'); }
Canvas TalkTail() { return Piece("tail", 12, 12, '.'); }
// Any frame but 0 cuts from one row higher, so the drawing sits a pixel lower and appears to bob.
Canvas Prompt(int frame) { return Piece("prompt", 12, 10).Cut(0, frame ? -1 : 0, 12, 10); }

// Rows shorten with their distance from the middle m. At 11 x 15, m is 7: row 7 reaches x 9, while
// rows 1 and 13 hold one pixel. Unpressed, rows 1 to 4 are '4', 5 to 8 are '3' and the rest '2',
// with '4' down the flat side. Shaped for the right, then mirrored for the left.
Canvas Arrow(bool right, bool pressed, int w, int h) {
    Canvas c(w, h);
    const int m = h / 2;
    for (int y = 1; y < h - 1; y++)
        for (int x = 1; x <= w - 2 - std::abs(y - m) * (w + 1) / (m + 2); x++)
            c.Set(x, y,
                  pressed                         ? (y < m ? 'g' : '4')
                  : x == 1 || y < m - (m + 1) / 4 ? '4'
                  : y > m + m / 7                 ? '2'
                                                  : '3');
    c.Outline('a');
    return right ? c : c.Mirrored();
}

Canvas RoundKey(char sign, bool pressed, int w, int h) {
    Canvas c(w, h);
    for (int y = 1; y < h - 1; y++)
        for (int x = 1; x < w - 1; x++) {
            // Runs from -1 to 1 across an ellipse one pixel smaller on each side, which leaves the
            // outline its place; b alone decides the shading.
            const double a = (x + .5 - w / 2.) / (w / 2. - 1), b = (y + .5 - h / 2.) / (h / 2. - 1);
            if (a * a + b * b < 1)
                c.Set(x, y, b < -.45 ? (pressed ? 'g' : '0') : b > .55 ? 'y' : pressed ? '0' : 'z');
        }
    // At 16 x 16 the bar is 2 thick and starts 4 from the edge. Any sign other than '+' gets just
    // the level bar.
    const int bar = w / 8, reach = w / 4;
    c.Rect(reach, (h - bar) / 2, w - 2 * reach, bar, 'g');
    if (sign == '+') c.Rect((w - bar) / 2, reach, bar, h - 2 * reach, 'g');
    c.Outline('a');
    return c;
}

Canvas Knob(int w, int h) {
    Canvas c(w, h);
    c.Rect(1, 1, w - 2, h - 2, '3'), c.Rect(1, 1, w - 2, 1, 'g'), c.Rect(1, 1, 1, h - 3, '4'),
        c.Rect(w - 2, 2, 1, h - 3, '2'), c.Rect(1, h - 2, w - 2, 1, '1');
    // Three grooves about the middle, rows 6, 8 and 10 at the default height.
    for (int y : {-2, 0, 2}) c.Rect(2, h / 2 + y, w - 4, 1, '1');
    c.Outline('a');
    return c;
}

Canvas Picture(bool on) {
    Canvas c(77, 53, on ? '&' : 'f');  // paper, or the menu would be lost in the meadow behind it
    c.Rect(0, 18, 77, 35, on ? 'E' : 'F');  // a floor against which a road shows
    c.Frame(0, 0, 77, 53, 'a'), c.Frame(1, 1, 75, 51, on ? '3' : 'k');
    // Replaces the outer 'a' frame just drawn, so a selected cell shows a double border.
    if (on) c.Frame(0, 0, 77, 53, 'z');
    return c;
}

Canvas WarRow(int w, bool acting) {
    Canvas c(w, 18, acting ? 'j' : 'h');
    c.Rect(0, 0, w, 1, acting ? '4' : 'j'), c.Rect(0, 17, w, 1, 'a'),
        c.Rect(0, 16, w, 1, acting ? 'i' : '*');
    // Centres a plate 42 wide: a row of 200 puts it at 79. Narrower rows than 42 would push it
    // past the left edge.
    int m = w / 2 - 21;  // the plate with the name
    c.Rect(m, 0, 42, 17, acting ? 'y' : 'i'), c.Frame(m, 0, 42, 17, acting ? 'x' : 'h'),
        c.Rect(m + 1, 1, 40, 1, acting ? '0' : 'k');
    return c;
}

}  // namespace art
