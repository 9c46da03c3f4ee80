/*
 * Arranges drawn things as layers of a sprite set. A marker layer gives the depth, and the layer
 * opened after it takes the shadow or pictures that sort by it, so Depth has to come before what
 * it governs. Pictures go in as four canvases, one for each season.
 */
#include "cells.h"

namespace art {

std::vector<Canvas> InSeasons(const std::function<Canvas(Season)>& draw) {
    return {draw(Spring), draw(Summer), draw(Autumn), draw(Winter)};
}

void Depth(SpriteSet& s, int frames, int value) {
    s.Layer(), s.Marker(0, frames - 1, -9, 0, value);
}

void Ground(SpriteSet& s, int frames, const std::function<Canvas(int, Season)>& draw, int oy) {
    // The brightened ground goes into one layer and its veil into the next. Each pass calls draw
    // anew, so draw must return the same picture for the same arguments.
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
    // Spring's shadow and offsets serve all four seasons, so draw must keep them equal.
    const Sprite p = draw(Spring);
    s.Start(number, name);
    Depth(s, 1, FLOOR), s.Layer(), s.Shadow(0, 0, p.shadow, p.ox, p.oy);
    Depth(s, 1, 15), s.Layer();
    s.Show(0, 0, InSeasons([&](Season k) { return draw(k).pic; }), p.ox, p.oy);
}

void Building(SpriteSet& s, int number, const char* name, const Looks& looks) {
    const int frames = 2 * int(looks.size());
    std::vector<std::vector<Sprite>> all;  // by frame and season
    for (int f = 0; f < frames; f++) {
        all.emplace_back();
        // Each look fills two frames: with two looks, frame 3 is the second look turned. The
        // seasons are pushed in the order by which all[f][k] reads them.
        for (Season k : {Spring, Summer, Autumn, Winter})
            all[f].push_back(looks[f / 2]({.turned = f % 2 == 1, .snow = k == Winter, .now = k}));
    }
    s.Start(number, name);
    auto strip = [&](int u, int w) {
        s.Layer();
        for (int f = 0; f < frames; f++) {
            auto part = [&](Season k) {
                const Sprite& p = all[f][k];
                return p.pic.Cut(u + p.ox, 0, w, p.pic.h);
            };
            s.Show(f, f, InSeasons(part), -u, all[f][0].oy);
        }
    };
    Depth(s, frames, FLOOR), s.Layer();
    for (int f = 0; f < frames; f++) s.Shadow(f, f, all[f][0].shadow, all[f][0].ox, all[f][0].oy);
    Depth(s, frames, 15), strip(0, 60);
    // Only the first picture's width decides, so the looks must agree on whether they need side
    // strips.
    if (all[0][0].pic.w > 60) Depth(s, frames, 0), strip(-30, 30), strip(60, 30);
}

void Field(SpriteSet& s, int number, const char* name, Sprite (*draw)(int frame, Season now)) {
    s.Start(number, name), Depth(s, 4, FLOOR), s.Layer();
    for (int f = 0; f < 4; f++)
        s.Show(f, f, InSeasons([&](Season k) { return draw(f, k).pic; }), 0, 8);
}

}  // namespace art
