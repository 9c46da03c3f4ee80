// A visitor's stay: one shop or two, chosen by lot, and then the gate.
#pragma once
#include "game/names.h"

namespace vadrin::village {

/// Sets out for the next shop, or leaves.
void TravelerAction(Human& visitor);
/// One tick in STATE_VISIT: takes the goods, pays, steps out.
void BuyAtCounter(Human& visitor);

}  // namespace vadrin::village
