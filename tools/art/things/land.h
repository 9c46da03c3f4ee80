// Hills, mines, bridges and what adorns the land.
#pragma once
#include <algorithm>

#include "buildings.h"
#include "game/village/slopes.h"

namespace art {

using vadrin::village::SLOPE_SHAPES;

// One of these shapes: which corners of the cell are raised by one level of 15 pixels.
struct Slope {
    Slope(const std::array<int, 4>& corners)
        : top(corners[0]), right(corners[1]), bottom(corners[2]), left(corners[3]) {}
    int top, right, bottom, left;
};

// A picture of 60 x 45 whose cell begins at row 15; colour(column, row of the flat cell).
template <class F>
Canvas Sloped(Slope s, F colour) {
    Canvas c(60, 45);
    for (int x = 0; x < 60; x++) {
        const int far =
            x < 30 ? s.left * (30 - x) + s.top * x : s.top * (60 - x) + s.right * (x - 30);
        const int near =
            x < 30 ? s.left * (30 - x) + s.bottom * x : s.bottom * (60 - x) + s.right * (x - 30);
        int y0 = 0;
        while (y0 < 15 && !InDiamond(x, y0, 30)) y0++;
        const int from = y0 + 15 - (far + 1) / 2, to = 29 - y0 + 15 - (near + 1) / 2;
        for (int y = from; y <= to; y++)
            c.Set(x, y, colour(x, y0 + (y - from) * (29 - 2 * y0) / std::max(1, to - from)));
    }
    return c;
}

Canvas SlopedGrass(int shape);
Canvas HalfCell(int side);       // black; 60 x 45: upper, right, lower, left half
Sprite Mine(Make k, bool gold);  // 60 x 52: opens to the lower left on slope 0, or turned
Sprite Rock(Make k);             // 60 x 50
Sprite Bushes(Make k);           // 60 x 44
struct Bridge {
    Sprite floor, rail;  // the near rail
};
Bridge BridgeParts(Make k);              // 60 x 42
Sprite StoneLantern(Season now);         // 60 x 50
Sprite Well(Season now);                 // 60 x 50
Canvas FlowerBed(Season now);            // 60 x 36
Canvas GreatDrum();                      // 20 x 20, its skin to the right
constexpr int DRUM_FRAMES = 8;           // two beats, in cloths of four colours
Sprite DrumStage(int frame, bool snow);  // 60 x 50
Sprite Mortar(Season now);               // 60 x 44
Sprite BuildingSite(int stage);          // 60 x 50: rope, frame, mats
Canvas Chest(bool open);                 // 60 x 40
Canvas Stump(Season now);                // 60 x 64, as trees
Sprite Bamboo(Season now, int grown);    // 60 x 64: 0 felled .. 3
Sprite YoungTree(Season now, int age);   // 1 sapling, 2 young

}  // namespace art
