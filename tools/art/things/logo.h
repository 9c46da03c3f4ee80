// The game's title as lettering.
#pragma once
#include "../kit/canvas.h"

namespace art {

Canvas Logo();  // 240 x 138
Canvas Brushed(
    const std::string& words);  // the shape of Latin letters, 25 high; it has only those in use

}  // namespace art
