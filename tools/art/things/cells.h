// How things of the village stand on their cells: ground, shadow, strips with their depths.
#pragma once
#include <functional>

#include "../kit/seasons.h"
#include "../kit/sprites.h"
#include "buildings.h"

namespace art {

std::vector<Canvas> InSeasons(const std::function<Canvas(Season)>& draw);  // spring to winter

constexpr int FLOOR = -1000;  // the depth of what lies on the ground: soil, planks, shadows

// Everything after it sorts as if it stood `value` pixels below the top of the cell's box.
void Depth(SpriteSet& s, int frames, int value);

// Frames 0 to frames - 1 of open ground, each under its veil (palette.h).
void Ground(SpriteSet& s, int frames, const std::function<Canvas(int frame, Season)>& draw,
            int oy = 0);

// One frame that stands on one cell, with its shadow on the ground.
void Standing(SpriteSet& s, int number, const char* name,
              const std::function<Sprite(Season)>& draw);

// A building with its door to the lower left, and turned. Larger ones than a cell are cut into strips. Several looks
// stand mixed in the village, so that a row of houses isn't one picture.
using Looks = std::vector<std::function<Sprite(Make)>>;
void Building(SpriteSet& s, int number, const char* name, const Looks& looks);
inline void Building(SpriteSet& s, int number, const char* name, Sprite (*draw)(Make)) {
    Building(s, number, name, Looks{draw});
}

// Soil that people walk on, in four stages.
void Field(SpriteSet& s, int number, const char* name, Sprite (*draw)(int frame, Season now));

}  // namespace art
