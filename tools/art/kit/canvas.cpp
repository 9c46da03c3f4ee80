/*
 * Paints and reshapes grids of palette letters. Set drops whatever lies outside the grid and Get
 * reads '.' there, so the methods built on them accept rectangles and offsets that stick out on
 * any side. Methods that return a Canvas leave their source as it was.
 */
#include "canvas.h"

#include <algorithm>
#include <cstdlib>

namespace art {

void Canvas::Rect(int x, int y, int rw, int rh, char c) {
    for (int j = y; j < y + rh; j++)
        for (int i = x; i < x + rw; i++) Set(i, j, c);
}

void Canvas::Frame(int x, int y, int rw, int rh, char c) {
    Rect(x, y, rw, 1, c), Rect(x, y + rh - 1, rw, 1, c);
    Rect(x, y, 1, rh, c), Rect(x + rw - 1, y, 1, rh, c);
}

void Canvas::Draw(const Canvas& s, int x, int y, bool flip) {
    for (int j = 0; j < s.h; j++)
        for (int i = 0; i < s.w; i++)
            if (char c = s.Get(flip ? s.w - 1 - i : i, j); c != '.') Set(x + i, y + j, c);
}

void Canvas::Outline(char c, bool corners) {
    // Neighbours are read from this copy; in the live grid each new rim cell would count as drawn
    // and the rim would spread right and down.
    Canvas was = *this;
    for (int y = 0; y < h; y++)
        for (int x = 0; x < w; x++) {
            if (was.Get(x, y) != '.') continue;
            bool near = was.Get(x - 1, y) != '.' || was.Get(x + 1, y) != '.' ||
                        was.Get(x, y - 1) != '.' || was.Get(x, y + 1) != '.';
            if (corners)
                near |= was.Get(x - 1, y - 1) != '.' || was.Get(x + 1, y - 1) != '.' ||
                        was.Get(x - 1, y + 1) != '.' || was.Get(x + 1, y + 1) != '.';
            if (near) Set(x, y, c);
        }
}

Canvas Canvas::Cut(int x, int y, int cw, int ch) const {
    Canvas r(cw, ch);
    for (int j = 0; j < ch; j++)
        for (int i = 0; i < cw; i++) r.Set(i, j, Get(x + i, y + j));
    return r;
}

Canvas Canvas::Mirrored() const {
    Canvas r(w, h);
    r.Draw(*this, 0, 0, true);
    return r;
}

Canvas Canvas::Flipped() const {
    Canvas r(w, h);
    for (int y = 0; y < h; y++) r.Draw(Cut(0, y, w, 1), 0, h - 1 - y);
    return r;
}

Canvas Canvas::Grayed() const {
    Canvas r = *this;
    for (char& k : r.px_) {
        if (k == '.' || k == 'a') continue;
        const Rgb c = ColourOf(k);
        // The weights add up to 10, so this is a mean: 200 gives 200 / 37 = 5, and 222 or more
        // gives tone 6.
        k = ramp::STONE[std::clamp((c.r * 3 + c.g * 5 + c.b * 2) / 10 / 37, 0, 6)];
    }
    return r;
}

Canvas Canvas::Swapped(std::string_view pairs) const {
    Canvas r = *this;
    // The first matching pair wins, and the break keeps the new letter from being swapped again,
    // so "abba" exchanges a and b.
    for (auto& c : r.px_)
        for (size_t i = 0; i + 1 < pairs.size(); i += 2)
            if (c == pairs[i]) {
                c = pairs[i + 1];
                break;
            }
    return r;
}

Canvas Pixels(std::string_view text, std::string_view swaps) {
    std::vector<std::string_view> rows;
    size_t w = 0;
    while (!text.empty()) {
        size_t n = text.find('\n');
        auto row = text.substr(0, n);
        // At npos, n + 1 would wrap to 0 and the loop would never end.
        text = n == text.npos ? std::string_view{} : text.substr(n + 1);
        while (!row.empty() && row.back() == ' ') row.remove_suffix(1);
        if (row.empty()) continue;
        rows.push_back(row), w = std::max(w, row.size());
    }
    Canvas c(int(w), int(rows.size()));
    for (size_t y = 0; y < rows.size(); y++)
        for (size_t x = 0; x < rows[y].size(); x++)
            c.Set(int(x), int(y), rows[y][x] == ' ' ? '.' : rows[y][x]);
    return swaps.empty() ? c : c.Swapped(swaps);
}

Sprite Sprite::Mirrored(int axis) const {  // axis: twice the x, from the drawing point, that stays
    // Pixel x from the drawing point lands on axis - 1 - x: with w 10, ox 4 and axis 0, column 4
    // (x 0) moves to column 5, which the new ox 6 makes x -1.
    return {pic.Mirrored(), shadow.Mirrored(), pic.w - axis - ox, oy};
}

}  // namespace art
