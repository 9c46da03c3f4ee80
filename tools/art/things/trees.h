// Trees of the village, 60 x 64 on the cell's box.
#pragma once
#include "../kit/seasons.h"

namespace art {

Sprite CherryTree(Season s = Spring);
Sprite BroadTree(Season s = Spring);
Sprite PineTree(Season s = Spring);

}  // namespace art
