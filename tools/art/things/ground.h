// Ground of the village: cells of 60 x 30, and what grows on them.
#pragma once
#include "../kit/canvas.h"
#include "../kit/seasons.h"

namespace art {

enum Growth {
    Tufts,
    Lawn,
    Daisies,
    Pinks,
    Pebbles,
    TallGrass,
    GROWTHS,
    FallenLeaves,  // these grow in place of others, in their season
    Sunflowers,
    MorningGlories,
    Bulrushes
};
Canvas Grass(int growth);
Canvas Road(int frame);  // 0..15
int SidesOf(int frame);  // what a road or fence frame connects
int RoadFrame(
    int sides);  // connected sides: 1 upper right, 2 lower right, 4 lower left, 8 upper left
Canvas RiverBank(int frame);  // 0..40; clear where the water is
Canvas Yard();                // trodden earth that fades into grass
Canvas Plant(int kind);       // 0 reeds, 1 bush, 2 stones, 3 flowers, 4 water lilies

}  // namespace art
