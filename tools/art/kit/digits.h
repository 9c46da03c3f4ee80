// Digits in all sizes that the screens ask for, with a rim that also keeps them apart.
#pragma once
#include "canvas.h"

namespace art {

enum Sign { Times = 10, Plus = 11 };  // after 0 to 9

// The bare shape in '#'. Drawn 3, 4, 5, 6 and 7 pixels wide; higher ones are stretched.
Canvas DigitShape(int digit, int w, int h);

// light above, dark below; the rim counts to w and h, '.' is none.
Canvas Digit(int digit, int w, int h, char light, char dark, char rim = 'a');

}  // namespace art
