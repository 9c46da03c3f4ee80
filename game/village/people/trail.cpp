/*
 * Draws each axis midway between the last place and the new one, or at the new one after a long
 * step, then keeps the new one for the next call.
 */
#include "game/village/people/trail.h"

#include <cmath>

#include "game/state/toolbox.h"

namespace vadrin::village {
namespace {

// Drawn no further than this from where he is
constexpr float LAG_X = 6, LAG_Y = 3;

// From 10 to 20 the middle is 5 behind: within LAG_X, so x is drawn at 15, but beyond LAG_Y, so y
// is drawn at 20.
int Between(float last, float now, float lag) {
    const float middle = (last + now) / 2;
    return Toolbox::RoundFloat(std::abs(middle - now) > lag ? now : middle);
}

}  // namespace

std::array<int, 2> Trail::Record(float x, float y) {
    // Without a known last place the new one stands in for it, so the first drawing after Restart
    // has no lag.
    const std::array drawn{Between(known_ ? lastX_ : x, x, LAG_X),
                           Between(known_ ? lastY_ : y, y, LAG_Y)};
    lastX_ = x;
    lastY_ = y;
    known_ = true;
    return drawn;
}

}  // namespace vadrin::village
