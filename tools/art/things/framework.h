// Pictures of the framework's own windows. Drawn at half size on the screen: most are built of double
// pixels, so that they match everything else.
#pragma once
#include "../kit/canvas.h"

namespace art {

Canvas Doubled(const Canvas& c);

Canvas Globe();                         // 64 x 64: choice of the language
Canvas WheelPlate();                    // 120 x 120, round
Canvas Wheel();                         // 112 x 112: twelve spokes that fade; turned by the program
Canvas BalloonPiece(int frame);         // nine pieces in reading order, and the tail
Canvas Transfer(bool receive);          // 38 x 18
Canvas Badge(const std::string& sign);  // 64 x 64 plate with a sign of content/art/icons.txt

}  // namespace art
