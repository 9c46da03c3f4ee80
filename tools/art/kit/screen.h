// Finished pictures in true colours, and the PNG files.
#pragma once
#include <string>
#include <vector>

#include "canvas.h"

namespace art {

class Screen {
public:
    Screen(int width, int height, Rgb fill) : w(width), h(height), px_(size_t(w) * h, fill) {}
    void Set(int x, int y, Rgb c) {
        if (Inside(x, y)) px_[size_t(y) * w + x] = c;
    }
    Rgb Get(int x, int y) const { return Inside(x, y) ? px_[size_t(y) * w + x] : Rgb{}; }
    void Shade(int x, int y, int percent);  // towards violet, like a translucent layer
    void Draw(const Canvas& c, int x, int y, bool flip = false);
    void Shadow(const Sprite& s, int x, int y);
    void Draw(const Sprite& s, int x, int y) { Draw(s.pic, x - s.ox, y - s.oy); }
    void Ground(int x, int y, int rx);  // the shade under a figure, 5 rows high
    void Paste(const Screen& c, int x, int y);
    void Save(const std::string& path, int zoom = 1) const;
    Screen Cut(int x, int y, int cw, int ch) const;
    int w, h;

private:
    bool Inside(int x, int y) const { return x >= 0 && y >= 0 && x < w && y < h; }
    std::vector<Rgb> px_;
};

// A picture with transparent ground, for the sheets of the game.
void SavePng(const Canvas& c, const std::string& path);

}  // namespace art
