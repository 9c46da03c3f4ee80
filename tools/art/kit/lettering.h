// Brush strokes (round, of changing width, without soft edges) and raised letters.
#pragma once
#include <string>
#include <vector>

#include "canvas.h"

namespace art {

struct Dot {
    double x, y, w;
};  // a point of a stroke and its width there

// A smooth line through all dots.
void Brush(Canvas& c, const std::vector<Dot>& path, char ink);

// Shape to raised letter: fill in bands from top to bottom, lit and shaded edges, rims, thickness.
struct Relief {
    const char* fill = "43";      // bands from top to bottom
    char lit = 'g', dark = '1';   // upper left and lower right edge of the fill
    const char* rims = "gga";     // outward, one pixel each
    int thick = 3;                // how far the body reaches down
    char body = 'h', foot = 'a';  // its colour and its lowest row
};
Canvas Emboss(const Canvas& shape, const Relief& r);

// Capitals and digits of 3 x 5, for labels.
Canvas Label(const std::string& words, char ink);

}  // namespace art
