// The fox mask by which the desktop shows the game.
#pragma once
#include "../kit/canvas.h"

namespace art {

Canvas WindowIcon();  // 64 x 64

}  // namespace art
