// The pad below the view. Its pixels are as large as those of the view: 240 across the screen.
#pragma once
#include "../kit/canvas.h"

namespace art {

Canvas PadFace();                           // 240 x 120 with all keys at rest
Canvas PadPressed(int key);                 // up, right, down, left, centre
Canvas PadKey(int w, int h, bool pressed);  // soft keys and small keys
Canvas PadKeyGlow(int w, int h, int key_w, int key_h, int x, int y);  // pressed, the key at x, y

Canvas PlainFace();           // 240 x 49
Canvas UpperBand();           // 240 x 38, above the view
Canvas LowerBand();           // 240 x 68, below it

Canvas Battery(int level, bool charging);  // 0 .. 13; 21 x 11

}  // namespace art
