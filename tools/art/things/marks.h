// What is laid over the cells of the village: frames, masks, cliffs, water.
#pragma once
#include "../kit/canvas.h"
#include "land.h"

namespace art {

Canvas CellFrame(int wide, const char* light_dark);  // outline of a cell, `wide` pixels strong
Canvas CrossedOut(Canvas cell);
Canvas CellHatch(int shape);            // -1: flat, 60 x 30; a slope: 60 x 45
Canvas SlopeFace(Slope s, bool right);  // 60 x 30: under the raised edge of a slope
Canvas RangeMark(int strength);         // 0 strongest .. 4

Canvas Water(int slope);               // -1: flat, 60 x 30; 0, 1: 60 x 45
Canvas Falls(int slope, int phase);    // 60 x 45, foam on the slope
Canvas Glitter(int river, int phase);  // 60 x 30, on the water of a river frame only

}  // namespace art
