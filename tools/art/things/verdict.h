// Words over a battle, in brush strokes, and the plates they stand on.
#pragma once
#include "../kit/canvas.h"

namespace art {

Canvas Verdict(int result);   // 140 x 36: victory, defeat, draw
Canvas TurnBanner(int turn);  // 90 x 26: 1 to 3
Canvas DamageGround(int w);   // w x 16: a burst behind large numbers
Canvas GuardSign();           // 44 x 10

}  // namespace art
