// Pictures of the loading screen; the numbers are the sprites of its set.
#pragma once
#include "../kit/canvas.h"

namespace art {

Canvas LoadPanel();             // 0: 160 x 70
Canvas Wallpaper();             // 1: 32 x 32, repeated
Canvas PaperScroll(int frame);  // 2: 1 left end, 2 right end, 3 middle; 8 x 34
Canvas LoadFigure(int frame);   // 3: 0, 1 idle, 2 after the cut; 16 x 24
Canvas Bell(int frame);         // 4: two swings; 16 x 16
Canvas Star(int frame);         // the one that is thrown: two turns; 16 x 16
Canvas Slash(int frame);        // 5: 56 x 24

}  // namespace art
