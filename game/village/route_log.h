// For developers: the result of a search as a picture in the log.
#pragma once
#include "game/names.h"

namespace vadrin::village {

/// ☆ the start, ◎ the goal, ○ the rest of its building, ■ not reached; else the steps to the cell. `toXi` -1: no goal.
void PrintNodeMap(const Map& map, const RouteMap& nodeMap, int fromXi, int fromYi, int toXi,
                  int toYi);

}  // namespace vadrin::village
