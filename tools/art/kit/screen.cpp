/*
 * Puts letter canvases and sprites on a buffer of true colours, and writes either kind of picture
 * as PNG. Set and Shade ignore positions outside, so drawings may hang over the borders. A letter
 * without a colour makes ColourOf throw.
 */
#include "screen.h"

#include <stdexcept>

#include "host/screen.h"
#include "host/system.h"

namespace art {
namespace {
// colour(x, y): a pixel, rows from the top.
template <class F>
void WritePng(const std::string& path, int w, int h, F colour) {
    std::vector<host::Pixel> pixels;
    pixels.reserve(size_t(w) * size_t(h));
    // The encoder is given the bottom row first, while `colour` still counts from the top.
    for (int y = h - 1; y >= 0; y--)
        for (int x = 0; x < w; x++) pixels.push_back(colour(x, y));
    host::writeFile(path, host::encodePng(w, h, pixels));
}
}  // namespace

void Screen::Shade(int x, int y, int percent) {
    if (x < 0 || y < 0 || x >= w || y >= h) return;
    auto& p = px_[size_t(y) * w + x];
    // At 33 percent a red of 100 becomes (100 * 67 + 34 * 33) / 100 = 78; shading a pixel twice
    // takes it further.
    auto mix = [&](int a, int b) { return uint8_t((a * (100 - percent) + b * percent) / 100); };
    p = {mix(p.r, 34), mix(p.g, 40), mix(p.b, 92)};
}

void Screen::Draw(const Canvas& c, int x, int y, bool flip) {
    for (int j = 0; j < c.h; j++)
        for (int i = 0; i < c.w; i++)
            if (char k = c.Get(flip ? c.w - 1 - i : i, j); k != '.') Set(x + i, y + j, ColourOf(k));
}

void Screen::Shadow(const Sprite& s, int x, int y) {
    for (int j = 0; j < s.shadow.h; j++)
        for (int i = 0; i < s.shadow.w; i++)
            if (s.shadow.Get(i, j) != '.') Shade(x - s.ox + i, y - s.oy + j, 33);
}

// Black is copied as well; nothing counts as transparent here.
void Screen::Paste(const Screen& c, int x, int y) {
    for (int j = 0; j < c.h; j++)
        for (int i = 0; i < c.w; i++) Set(x + i, y + j, c.Get(i, j));
}

Screen Screen::Cut(int x, int y, int cw, int ch) const {
    // What lies outside the source stays black.
    Screen r(cw, ch, {});
    for (int j = 0; j < ch; j++)
        for (int i = 0; i < cw; i++)
            if (x + i >= 0 && y + j >= 0 && x + i < w && y + j < h) r.Set(i, j, Get(x + i, y + j));
    return r;
}

void Screen::Ground(int x, int y, int rx) {
    // With rx = 10 the rows are 12, 18, 20, 18 and 12 pixels wide.
    for (int j = -2; j <= 2; j++)
        for (int i = j * j - rx; i < rx - j * j; i++) Shade(x + i, y + j, 33);
}

void Screen::Save(const std::string& path, int zoom) const {
    WritePng(path, w * zoom, h * zoom, [&](int x, int y) {
        // Integer division repeats each pixel zoom times in both directions.
        const Rgb c = Get(x / zoom, y / zoom);
        return host::Pixel{c.r, c.g, c.b, 255};
    });
}

// The try wraps the whole body, so that the message of a failure names the file.
void SavePng(const Canvas& s, const std::string& path) try {
    WritePng(path, s.w, s.h, [&](int x, int y) {
        const char k = s.Get(x, y);
        if (k == '.') return host::Pixel{0, 0, 0, 0};
        const Rgb c = ColourOf(k);
        return host::Pixel{c.r, c.g, c.b, 255};
    });
} catch (const std::exception& e) { throw std::runtime_error(path + ": " + e.what()); }

}  // namespace art
