// What bursts, flies and drifts.
#pragma once
#include <string>

#include "../kit/canvas.h"

namespace art {

Canvas Effect(
    const std::string& name,
    int degrees = 0);  // arrow, slash, spark, flash, dust; 64 x 64, its point at the centre

// Eight frames each. Smoke and petals in which a vadrin comes and goes: 48 x 40 at 24, 34, or smaller.
Canvas Vanish(int frame, int w = 48, int h = 40);
Canvas Explosion(int frame, int w, int h, int foot);  // foot: the row of the ground
Canvas Sparkle(int frame, int w, int h);              // repeats without a seam

Canvas DustCloud(int frame, int w, int h);  // 0..7: something falls to pieces
Canvas MortarSmoke(int frame);              // 0..5, 20 x 20: after a firework has left
Canvas MineSparks(int frame);               // 0..11, 60 x 45: the mine opens to the left
Canvas Puff(int frame);                     // 0..3, 12 x 12: chimney smoke, growing
Canvas SkyBurst(int frame);                 // 0..11, 64 x 64
Canvas RisingSpark(int frame);              // 3 x 10

}  // namespace art
