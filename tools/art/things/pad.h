// The pad below the view. Its pixels are as large as those of the view: 240 across the screen.
#pragma once
#include "../kit/canvas.h"

namespace art {

Canvas PadFace();                           // 240 x 120 with all keys at rest
Canvas PadPressed(int key);                 // up, right, down, left, centre
Canvas PadKey(int w, int h, bool pressed);  // soft keys and small keys
Canvas Battery(int level);                  // 0 .. 5; 16 x 8

}  // namespace art
