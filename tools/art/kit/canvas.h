// Pictures made of palette letters, and sprites: a picture with its ground shadow and drawing point.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "palette.h"

namespace art {

class Canvas {
public:
    Canvas() = default;
    Canvas(int width, int height, char fill = '.')
        : w(width), h(height), px_(size_t(w) * h, fill) {}

    char Get(int x, int y) const { return Inside(x, y) ? px_[size_t(y) * w + x] : '.'; }
    void Set(int x, int y, char c) {
        if (Inside(x, y)) px_[size_t(y) * w + x] = c;
    }
    bool operator==(const Canvas&) const = default;
    bool Inside(int x, int y) const { return x >= 0 && y >= 0 && x < w && y < h; }

    void Rect(int x, int y, int rw, int rh, char c);
    void Frame(int x, int y, int rw, int rh, char c);
    void Draw(const Canvas& src, int x, int y, bool flip = false);
    void Outline(char c, bool corners = false);  // rim outside everything that is drawn
    Canvas Cut(int x, int y, int cw, int ch) const;
    Canvas Moved(int dx, int dy) const { return Cut(-dx, -dy, w, h); }
    Canvas Mirrored() const;                       // left to right
    Canvas Flipped() const;                        // top to bottom
    Canvas Grayed() const;                         // stone instead of colours, as light as they are
    Canvas Swapped(std::string_view pairs) const;  // "axby": a becomes x, b becomes y

    int w = 0, h = 0;

private:
    std::vector<char> px_;
};

// Text to picture: one line a row, '.' transparent, blank lines ignored.
Canvas Pixels(std::string_view text, std::string_view swaps = {});

// The ground of an isometric cell, 2 h wide and h high; neighbours fit without gap or overlap.
inline bool InDiamond(int x, int y, int h) {
    int r = y < h / 2 ? y : h - 1 - y;
    return r >= 0 && x >= h - 1 - 2 * r && x <= h + 2 * r;
}
template <class F>
Canvas Diamond(int h, F colour) {
    Canvas c(2 * h, h);
    for (int y = 0; y < h; y++)
        for (int x = 0; x < 2 * h; x++)
            if (InDiamond(x, y, h)) c.Set(x, y, colour(x, y));
    return c;
}

struct Sprite {
    Canvas pic, shadow;  // shadow: '#' where the ground is shaded; same size as pic
    int ox = 0, oy = 0;  // drawing point, from the top left corner
    Sprite Mirrored(int axis) const;
};

}  // namespace art
