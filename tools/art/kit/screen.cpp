#include "screen.h"

#include <png.h>

#include <cstdio>
#include <stdexcept>

namespace art {
namespace {
// row: fills one line of bytes.
template <class F>
void WritePng(const std::string& path, int w, int h, bool alpha, F row) {
    FILE* f = std::fopen(path.c_str(), "wb");
    if (!f) throw std::runtime_error("cannot write " + path);
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    png_init_io(png, f);
    png_set_IHDR(png, info, png_uint_32(w), png_uint_32(h), 8,
                 alpha ? PNG_COLOR_TYPE_RGBA : PNG_COLOR_TYPE_RGB, 0, 0, 0);
    png_set_compression_level(png, 6);
    png_write_info(png, info);
    std::vector<uint8_t> line;
    for (int y = 0; y < h; y++) line.clear(), row(y, line), png_write_row(png, line.data());
    png_write_end(png, nullptr);
    png_destroy_write_struct(&png, &info);
    std::fclose(f);
}
}  // namespace

void Screen::Rect(int x, int y, int rw, int rh, Rgb c) {
    for (int j = y; j < y + rh; j++)
        for (int i = x; i < x + rw; i++) Set(i, j, c);
}

void Screen::Shade(int x, int y, int percent) {
    if (x < 0 || y < 0 || x >= w || y >= h) return;
    auto& p = px_[size_t(y) * w + x];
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

void Screen::Paste(const Screen& c, int x, int y) {
    for (int j = 0; j < c.h; j++)
        for (int i = 0; i < c.w; i++) Set(x + i, y + j, c.Get(i, j));
}

Screen Screen::Cut(int x, int y, int cw, int ch) const {
    Screen r(cw, ch, {});
    for (int j = 0; j < ch; j++)
        for (int i = 0; i < cw; i++)
            if (x + i >= 0 && y + j >= 0 && x + i < w && y + j < h) r.Set(i, j, Get(x + i, y + j));
    return r;
}

void Screen::Ground(int x, int y, int rx) {
    for (int j = -2; j <= 2; j++)
        for (int i = j * j - rx; i < rx - j * j; i++) Shade(x + i, y + j, 33);
}

void Screen::Save(const std::string& path, int zoom) const {
    WritePng(path, w * zoom, h * zoom, false, [&](int y, std::vector<uint8_t>& line) {
        for (int x = 0; x < w * zoom; x++) {
            Rgb c = Get(x / zoom, y / zoom);
            line.insert(line.end(), {c.r, c.g, c.b});
        }
    });
}

void SavePng(const Canvas& s, const std::string& path) {
    WritePng(path, s.w, s.h, true, [&](int y, std::vector<uint8_t>& line) {
        for (int x = 0; x < s.w; x++) {
            char k = s.Get(x, y);
            Rgb c = k == '.' ? Rgb{} : ColourOf(k);
            line.insert(line.end(), {c.r, c.g, c.b, uint8_t(k == '.' ? 0 : 255)});
        }
    });
}

}  // namespace art
