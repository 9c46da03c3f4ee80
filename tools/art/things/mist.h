// The mist that lies around the village and over land that nobody has seen yet.
#pragma once
#include "../kit/canvas.h"
#include "land.h"

namespace art {

Canvas MistCell();         // 60 x 30
Canvas MistBank();         // 60 x 46, its cell begins at row 8: what spills over the cells around
Canvas MistOver(Slope s);  // 60 x 45, as slopes
Canvas CliffFace(bool right);  // 60 x 60: the side of the land, which ends in the mist

}  // namespace art
