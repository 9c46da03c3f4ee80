// Somebody who presses, taps, clicks and turns the wheel at random.
#pragma once
#include "tools/playthrough/console.h"

namespace vadrin::playthrough {

/// So many inputs in the game in play, whose manual save is in the first slot and stays as it is.
/// Tells where they led. Throws DeadEnd when the village can't be reached again, and whatever
/// goes wrong in saving and loading it.
std::string PlayMonkey(Console& console, unsigned seed, int inputs);

}  // namespace vadrin::playthrough
