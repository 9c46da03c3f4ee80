// What the tables offer year by year, to a player who beats one rival a year. The playthrough program tells what
// really happens.
#pragma once
#include <iosfwd>

#include "tools/validate/data.h"

namespace vadrin::validate {

void PrintTimeline(const Data& data, std::ostream& out);

}  // namespace vadrin::validate
