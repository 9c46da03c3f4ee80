// The game's title as lettering.
#pragma once
#include "../kit/canvas.h"

namespace art {

Canvas Logo();                           // 240 x 138
Canvas Latin(const std::string& words);  // shape of small round letters, 11 high

}  // namespace art
