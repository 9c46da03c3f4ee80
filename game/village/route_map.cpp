// What the result of a search tells: from where a cell is best entered, and what lies nearest.
#include "game/village/route_map.h"

#include <algorithm>

#include "game/village/map.h"

namespace vadrin::village {

namespace {

// Higher than any index into STEPS, so the range check in ConvertFromCache is enough to recognise
// it.
constexpr uint8_t NO_SIDE = 255;
// Longer ways are cut off: a cost of 1500 is 150 steps, is stored as 127 and comes back as 1270.
constexpr int MOST_CACHED_STEPS = 127;

}  // namespace

const RouteNode& RouteMap::At(int xi, int yi) const {
    // Both coordinates are checked, because the index alone could hit a wrong node: with 20
    // columns, (-1, 1) gives 19, which belongs to (19, 0).
    if (!Inside(xi, yi)) ThrowIndex(yi * columns_ + xi, columns_ * rows_);
    return nodes_[Index(xi, yi)];
}

bool RouteMap::IsReached(int xi, int yi) const {
    return Inside(xi, yi) && nodes_[Index(xi, yi)].Check(RouteNode::FLAG_FIX);
}

// Adds the price of the step to the cost of each reached neighbour and keeps the lowest sum. The
// price is the cell's own, for the step out to that neighbour; a negative one rules the side out.
// At equal sums the first side in STEPS wins. If no side is left, `node` is null and `cost` is
// INT64_MAX.
RouteMap::Approach RouteMap::CheapestApproach(const MapChip& cell, int table) const {
    Approach best;
    for (size_t side = 0; side < STEPS.size(); ++side) {
        const int step = cell.neighborRouteCost_.at(static_cast<size_t>(table))[side];
        const int x = cell.xi_ + STEPS[side][0], y = cell.yi_ + STEPS[side][1];
        if (step < 0 || !IsReached(x, y)) continue;
        const RouteNode& node = nodes_[Index(x, y)];
        if (const int64_t cost = int64_t{node.cost_} + step; cost < best.cost) best = {&node, cost};
    }
    return best;
}

Ptr<const RouteNode> RouteMap::GetNearNeighborNode(int xi, int yi, int routeType) const {
    const Ptr<MapChip> cell = map_.GetCell(xi, yi);
    if (!cell) return nullptr;
    if (routeType != -1) return CheapestApproach(*cell, routeType).node;
    // An open step wins even where a blocked one would be cheaper.
    const RouteNode* open = CheapestApproach(*cell, MapChip::NROUTE_DFS).node;
    return open ? open : CheapestApproach(*cell, MapChip::NROUTE_DIJKSTRA).node;
}

Ptr<MapChip> RouteMap::GetLowestMapChip(int xi, int yi) const {
    const Ptr<MapChip> target = map_.GetCell(xi, yi);
    Ptr<MapChip> best;
    int64_t bestCost = INT64_MAX;
    // A further table is tried only if the one before it gave no cell. A cell without an approach
    // has the cost INT64_MAX, which is never below `bestCost`.
    for (int table = 0; target && !best && table < MapChip::NROUTE_END; ++table) {
        map_.ForEachCell(target->GetFootprint(), [&](MapChip& cell) {
            const int64_t cost = CheapestApproach(cell, table).cost;
            if (cost < bestCost) best = &cell, bestCost = cost;
        });
    }
    return best;
}

// Puts the cell behind all that are as near, if it can be entered and is not there yet.
void RouteMap::AdjustMapChip(MapChip& cell, Cells& nearest) const {
    const RouteNode* node = CheapestApproach(cell, MapChip::NROUTE_DFS).node;
    if (!node || nearest.Contains(&cell)) return;
    // `nearestCosts_` runs parallel to `nearest`. With costs 10, 20, 20 and 40, a new 20 goes to
    // index 3. That index must be taken before the insertion into `nearestCosts_`, which
    // invalidates `place`.
    const auto place = std::upper_bound(nearestCosts_.begin(), nearestCosts_.end(), node->cost_);
    nearest.InsertElementAt(&cell, static_cast<int>(place - nearestCosts_.begin()));
    nearestCosts_.insert(place, node->cost_);
}

void RouteMap::AdjustLinkedMapChip(std::span<const Ptr<MapChip>> cells, bool includeConstruction,
                                   Cells& nearest) const {
    // Both lists have to be emptied together, or the places found in one would not suit the other.
    nearest.Clear();
    nearestCosts_.clear();
    for (const Ptr<MapChip> cell : cells) {
        if (cell && (includeConstruction || !cell->IsConstructing())) AdjustMapChip(*cell, nearest);
    }
}

void RouteMap::AdjustLinkedBuildings(std::span<const Ptr<Building>> buildings,
                                     bool includeConstruction, Cells& nearest) const {
    nearest.Clear();
    nearestCosts_.clear();
    for (const Ptr<Building> building : buildings) {
        if (!building || (!includeConstruction && building->IsConstructing())) continue;
        const CellRect footprint = building->GetFootprint();
        // Goes from the bottom right cell backwards, and cells of equal cost stay in this order in
        // `nearest`.
        for (int yi = footprint.Bottom(); yi >= footprint.y; --yi) {
            for (int xi = footprint.Right(); xi >= footprint.x; --xi)
                AdjustMapChip(*map_.GetCell(xi, yi), nearest);
        }
    }
}

Bytes RouteMap::ConvertToCache() const {
    Bytes cache;
    for (const RouteNode& node : nodes_) {
        // If (5, 3) was reached from (5, 4) at a cost of 41, `back` is {0, 1}, which is side 2,
        // and the two bytes are 2 and 4.
        const Place back{node.fromX_ - node.x_, node.fromY_ - node.y_};
        const auto side = std::find(STEPS.begin(), STEPS.end(), back);
        const bool linked = node.fromX_ != -1 && side != STEPS.end();
        const int steps = node.cost_ == RouteNode::UNREACHED ? 0 : node.cost_ / ONE_STEP_COST;
        cache.push_back(linked ? static_cast<uint8_t>(side - STEPS.begin()) : NO_SIDE);
        cache.push_back(static_cast<uint8_t>(std::min(steps, MOST_CACHED_STEPS)));
    }
    return cache;
}

void RouteMap::ConvertFromCache(const Bytes& cache) {
    Reset();
    // Can only be checked after Reset, which gives `nodes_` the size of the map. When this throws,
    // the earlier result is already gone.
    if (cache.size() != nodes_.size() * 2) throw IllegalArgumentException("ways of another map");
    auto byte = cache.begin();
    for (RouteNode& node : nodes_) {
        const size_t side = *byte++;
        const int steps = *byte++;
        if (steps > 0) node.cost_ = steps * ONE_STEP_COST;
        if (side < STEPS.size()) {
            node.fromX_ = static_cast<int8_t>(node.x_ + STEPS[side][0]);
            node.fromY_ = static_cast<int8_t>(node.y_ + STEPS[side][1]);
        }
        node.flag_ = RouteNode::FLAG_QUEUE;
        // Each node is listed, since the next Reset restores only those in `touched_`.
        touched_.push_back(&node);
    }
}

}  // namespace vadrin::village
