// Trees of the village, 60 x 64 on the cell's box.
#pragma once
#include "../kit/seasons.h"

namespace art {

Sprite CherryTree(Season s = Spring);
Sprite BroadTree(Season s = Spring);

// The shade under a crown or a rock, around a point of the picture.
void RoundShadow(Sprite& s, double cx, double cy, double rx, double ry);

}  // namespace art
