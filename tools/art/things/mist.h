// The mist that lies around the village and over land that nobody has seen yet.
#pragma once
#include "../kit/canvas.h"
#include "land.h"

namespace art {

Canvas MistCell();         // 60 x 30
Canvas MistOver(Slope s);  // 60 x 45, as slopes
// Where the mist meets land: three along an edge that falls to the right, three along one that rises.
std::vector<Canvas> Wisps();   // 60 x 40
std::vector<Canvas> Clouds();  // as large as several cells; the last one with a summit
Canvas CliffFace(bool right);  // 30 x 39: the side of the land, half a cell wide

}  // namespace art
