// What each thing is worth to a village: its takings over two years as it stands, and again with that one thing changed.
// For whoever edits the tables of buildings and goods.
#pragma once
#include <iosfwd>

#include "host/desktop/options.h"

namespace vadrin::playthrough {

/// Goes on from the saves year-5, year-8 and year-12 that a game has left in `machine.data`, `seeds` times each.
void PrintVillageWorth(std::ostream& out, const host::Options& machine, int seeds);

}  // namespace vadrin::playthrough
