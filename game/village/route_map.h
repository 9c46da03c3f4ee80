// The ways from one cell of a map: two searches over the cells' step costs, and what can be asked about their
// result. The map keeps one for everybody (Map::GetRouteMap); nothing is allocated after its first search.
#pragma once
#include <span>
#include <vector>

#include "game/village/map_chip.h"
#include "game/village/route_node.h"

namespace vadrin::village {

class RouteMap {
public:
    static constexpr int ONE_STEP_COST = 10;
    static constexpr int C3TYPE_DEFAULT = 0, C3TYPE_FORCE = 1;  // blocked steps at their price

    explicit RouteMap(const Map& map) : map_(map) {}

    // ---- Searches. From or to a place outside the map they reach nothing.

    /// Breadth first over open steps, ONE_STEP_COST each: up to `max` - 1 steps far, at least one.
    void Flood(int xi, int yi, int max);
    /// Best first by weighted steps, straight ahead rather than around a corner, up to the target or an open side
    /// of the building on it. Without a target (-1) it reaches all that can be reached.
    void Search(int xi1, int yi1, int xi2, int yi2, int priorityDir, int c3Type);

    // ---- The result

    const RouteNode& At(int xi, int yi) const;  // throws outside the map
    bool IsReached(int xi, int yi) const;
    Place GetGoal() const { return goal_; }  // {-1, -1}: none was found

    /// The reached neighbour that is cheapest together with the step between them, by the table `routeType`
    /// (MapChip::NROUTE_); -1: over an open step if there is one, else over a blocked one.
    Ptr<const RouteNode> GetNearNeighborNode(int xi, int yi, int routeType) const;
    /// The cell of what stands at (xi, yi) that is cheapest to enter, likewise.
    Ptr<MapChip> GetLowestMapChip(int xi, int yi) const;
    /// Fills `nearest` with those of the cells, or of the buildings' cells, that an open step leads into: each
    /// once, by rising cost, equal ones in their order.
    void AdjustLinkedMapChip(std::span<const Ptr<MapChip>> cells, bool includeConstruction,
                             Cells& nearest) const;
    void AdjustLinkedBuildings(std::span<const Ptr<Building>> buildings, bool includeConstruction,
                               Cells& nearest) const;
    /// The same of finished buildings, in a list that holds until the next such call.
    const Cells& GetDoors(std::span<const Ptr<Building>> buildings) const {
        AdjustLinkedBuildings(buildings, false, doors_);
        return doors_;
    }

    /// Two bytes a node: the side it was reached from, and its cost in steps.
    Bytes ConvertToCache() const;
    void ConvertFromCache(const Bytes& cache);

private:
    class BestFirst;
    struct Approach {
        const RouteNode* node = nullptr;
        int64_t cost = INT64_MAX;
    };

    struct OpenNode {
        int32_t hcost;
        RouteNode* node;
    };

    void Reset();
    RouteNode& Touch(int xi, int yi);
    size_t Index(int xi, int yi) const { return static_cast<size_t>(yi * columns_ + xi); }
    bool Inside(int xi, int yi) const { return xi >= 0 && yi >= 0 && xi < columns_ && yi < rows_; }
    Approach CheapestApproach(const MapChip& cell, int table) const;
    void AdjustMapChip(MapChip& cell, Cells& nearest) const;

    const Map& map_;
    int columns_ = 0, rows_ = 0;
    std::vector<RouteNode> nodes_;
    std::vector<RouteNode*> touched_;  // all that the next search has to reset
    std::vector<OpenNode> open_;       // sorted, the next one last
    mutable std::vector<int32_t> nearestCosts_;
    mutable Cells doors_;
    Place goal_{-1, -1};
};

}  // namespace vadrin::village
