// What a search knows about one cell. The nodes belong to a RouteMap and are overwritten by its next search.
#pragma once
#include <cstdint>

namespace vadrin::village {

struct RouteNode {
    static constexpr int FLAG_FIX = 1,  // settled: the cell was reached
        FLAG_QUEUE = 2,                 // in the open list
        FLAG_GOAL = 4,                  // in the goal area
        FLAG_LAST_GOAL = 8,             // the goal that was chosen
        FLAG_NEIGHBOR = 16;
    static constexpr int32_t UNREACHED = INT32_MAX;

    RouteNode() = default;
    RouteNode(int x, int y) : x_(static_cast<int8_t>(x)), y_(static_cast<int8_t>(y)) {}

    bool Check(int flag) const { return (flag_ & flag) != 0; }

    int32_t cost_ = UNREACHED;   // from the start
    int32_t hcost_ = UNREACHED;  // with the estimate of the rest of the way
    int8_t x_ = -1, y_ = -1;
    /// The cell before it on the way; -1: the start, or not reached.
    int8_t fromX_ = -1, fromY_ = -1;
    int8_t flag_ = 0;
};

}  // namespace vadrin::village
