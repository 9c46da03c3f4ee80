#pragma once
#include "../kit/canvas.h"
namespace art {
Canvas Festival(int frame = 0);
}  // namespace art
