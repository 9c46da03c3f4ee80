// Somebody who presses and taps at random.
#pragma once
#include "tools/playthrough/console.h"

namespace vadrin::playthrough {

/// So many keys, taps and drags in the game in play, whose manual save is in the first slot and stays as it is. Throws
/// DeadEnd when the village can't be reached again, and whatever saving and loading it throws.
void PlayMonkey(Console& console, unsigned seed, int inputs);

}  // namespace vadrin::playthrough
