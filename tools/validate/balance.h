// Two tables for whoever tunes the game: what a player gets year by year, and the money beside the plan.
#pragma once
#include <iosfwd>

#include "tools/validate/data.h"

namespace vadrin::validate {

void PrintTimeline(const Data& data, std::ostream& out);
void PrintBalance(const Data& data, std::ostream& out);

}  // namespace vadrin::validate
