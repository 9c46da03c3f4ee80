#include "cells.h"

namespace art {

std::vector<Canvas> InSeasons(const std::function<Canvas(Season)>& draw) {
    return {draw(Spring), draw(Summer), draw(Autumn), draw(Winter)};
}

void Depth(SpriteSet& s, int frames, int value) {
    s.Layer(), s.Marker(0, frames - 1, -9, 0, value);
}

void Ground(SpriteSet& s, int frames, const std::function<Canvas(int, Season)>& draw, int oy) {
    for (const bool veil : {false, true}) {
        s.Layer();
        for (int f = 0; f < frames; f++) {
            auto half = [&](Season k) {
                Canvas c = draw(f, k);
                for (int y = 0; y < c.h; y++)
                    for (int x = 0; x < c.w; x++)
                        c.Set(x, y, veil ? Veiled(c.Get(x, y)) : Brightened(c.Get(x, y)));
                return c;
            };
            s.Show(f, f, InSeasons(half), 0, oy, veil ? "translucent " + std::to_string(VEIL) : "");
        }
    }
}

void Standing(SpriteSet& s, int number, const char* name,
              const std::function<Sprite(Season)>& draw) {
    const Sprite p = draw(Spring);
    s.Start(number, name);
    Depth(s, 1, FLOOR), s.Layer(), s.Shadow(0, 0, p.shadow, p.ox, p.oy);
    Depth(s, 1, 15), s.Layer();
    s.Show(0, 0, InSeasons([&](Season k) { return draw(k).pic; }), p.ox, p.oy);
}

void Building(SpriteSet& s, int number, const char* name, Sprite (*draw)(Make)) {
    const Sprite turns[] = {draw({}), draw({.turned = true})};
    const Canvas snow[] = {draw({.snow = true}).pic, draw({.turned = true, .snow = true}).pic};
    s.Start(number, name);
    auto strip = [&](int u, int w) {
        s.Layer();
        for (int f = 0; f < 2; f++) {
            auto part = [&](const Canvas& c) { return c.Cut(u + turns[f].ox, 0, w, c.h); };
            s.Show(f, f,
                   InSeasons([&](Season k) { return part(k == Winter ? snow[f] : turns[f].pic); }),
                   -u, turns[f].oy);
        }
    };
    Depth(s, 2, FLOOR), s.Layer();
    for (int f = 0; f < 2; f++) s.Shadow(f, f, turns[f].shadow, turns[f].ox, turns[f].oy);
    Depth(s, 2, 15), strip(0, 60);
    if (turns[0].pic.w > 60) Depth(s, 2, 0), strip(-30, 30), strip(60, 30);
}

void Field(SpriteSet& s, int number, const char* name, Sprite (*draw)(int frame, Season now)) {
    s.Start(number, name), Depth(s, 4, FLOOR), s.Layer();
    for (int f = 0; f < 4; f++)
        s.Show(f, f, InSeasons([&](Season k) { return draw(f, k).pic; }), 0, 8);
}

}  // namespace art
