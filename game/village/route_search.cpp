// The two searches of a RouteMap.
#include <algorithm>

#include "game/village/map.h"

namespace vadrin::village {

namespace {

// A tenth of ONE_STEP_COST: it decides between ways of equal price, and only ten turns weigh as
// much as one plain step.
constexpr int TURN_COST = 1;
// More than most steps cost: a good way soon, rather than the best
constexpr int ESTIMATE_PER_CELL = 30;
constexpr std::array<int, 4> SEARCH_ORDER{2, 0, 1, 3};  // down, up, right, left

int StepCost(const MapChip& cell, int table, int direction) {
    return cell.neighborRouteCost_[static_cast<size_t>(table)][static_cast<size_t>(direction)];
}

bool IsOpen(const MapChip& cell, int direction) {
    return StepCost(cell, MapChip::NROUTE_DFS, direction) >= 0;
}

// Unlike the table behind IsOpen, this one has a price for blocked steps as well.
int Weight(const MapChip& cell, int direction) {
    return StepCost(cell, MapChip::NROUTE_DIJKSTRA, direction);
}

// Leaves `hcost_` alone, because Queue still needs the old value to find the node's entry in the
// open list.
void ComeFrom(RouteNode& node, const RouteNode& from, int cost) {
    node.fromX_ = from.x_;
    node.fromY_ = from.y_;
    node.cost_ = cost;
}

void Mark(RouteNode& node, int flag) { node.flag_ = static_cast<int8_t>(node.flag_ | flag); }

}  // namespace

void RouteMap::Reset() {
    goal_ = {-1, -1};
    // Only nodes that the last search touched are put back, which spares a pass over the whole
    // map. This must happen before `nodes_` is rebuilt, as `touched_` points into it.
    for (RouteNode* node : touched_) *node = RouteNode(node->x_, node->y_);
    touched_.clear();
    open_.clear();
    if (columns_ == map_.GetWidthNum() && rows_ == map_.GetHeightNum()) return;
    columns_ = map_.GetWidthNum();
    rows_ = map_.GetHeightNum();
    nodes_.clear();
    // Index counts row by row, so the cells have to arrive in that order.
    map_.ForEachCell([&](const MapChip& cell) { nodes_.emplace_back(cell.xi_, cell.yi_); });
    // A node is in each of the two lists at most once, so this capacity lasts for any search.
    touched_.reserve(nodes_.size());
    open_.reserve(nodes_.size());
}

// Whoever touches a node gives it a flag before it is touched again.
RouteNode& RouteMap::Touch(int xi, int yi) {
    // The coordinates are not checked: callers pass cells of the map, or neighbours to which a
    // step exists.
    RouteNode& node = nodes_[Index(xi, yi)];
    if (node.flag_ == 0) touched_.push_back(&node);
    return node;
}

// The nodes in the order in which they are touched are the flood's queue.
void RouteMap::Flood(int xi, int yi, int max) {
    Reset();
    if (!Inside(xi, yi)) return;
    RouteNode& start = Touch(xi, yi);
    start.cost_ = 0;
    Mark(start, RouteNode::FLAG_FIX);
    // Goes by index because the list grows during the loop. Nodes are appended by rising cost, so
    // the first one that is too far ends the flood.
    for (size_t next = 0; next < touched_.size(); ++next) {
        const RouteNode& from = *touched_[next];
        // With `max` 3, the nodes at one step are still expanded (1 + 1 < 3) and those at two are
        // not. The start is exempt, so even `max` 1 reaches its neighbours.
        if (next > 0 && from.cost_ / ONE_STEP_COST + 1 >= max) break;
        const MapChip& cell = *map_.GetCell(from.x_, from.y_);
        for (int side = 0; side < 4; ++side) {
            if (!IsOpen(cell, side)) continue;
            const auto [dx, dy] = STEPS[static_cast<size_t>(side)];
            RouteNode& node = Touch(from.x_ + dx, from.y_ + dy);
            // Settled on first contact: a breadth-first search cannot find a shorter way to the
            // cell later.
            if (node.Check(RouteNode::FLAG_FIX)) continue;
            ComeFrom(node, from, from.cost_ + ONE_STEP_COST);
            Mark(node, RouteNode::FLAG_FIX);
        }
    }
}

/// One run of the best-first search. Everybody's paths depend on the order in which it treats equal estimates.
class RouteMap::BestFirst {
public:
    BestFirst(RouteMap& routes, Ptr<MapChip> target, int priorityDir, bool forced)
        : routes_(routes),
          open_(routes.open_),
          target_(target),
          priorityDir_(priorityDir),
          forced_(forced) {
        // The goals must be marked before Run, which offers the start itself as a goal first.
        if (target) MarkGoalArea();
    }

    void Run(int xi, int yi) {
        RouteNode& start = routes_.Touch(xi, yi);
        start.cost_ = start.hcost_ = 0;
        // The start may already lie in the goal area, and then the way can be empty.
        OfferAsGoal(start);
        open_.push_back({0, &start});
        for (bool goalSettled = false; !open_.empty();) {
            RouteNode& node = *open_.back().node;
            open_.pop_back();
            node.flag_ =
                static_cast<int8_t>((node.flag_ & ~RouteNode::FLAG_QUEUE) | RouteNode::FLAG_FIX);
            // Settling a goal is not enough to stop, since breaking in may cost more there than
            // elsewhere. A goal at 40 with a wall of 60 counts 100, so the search goes on and can
            // still find one at 70 with an open door. It ends when the node taken next costs at
            // least as much as the best goal.
            goalSettled = goalSettled || node.Check(RouteNode::FLAG_GOAL);
            if (goalSettled && bestCost_ <= node.cost_) break;
            Expand(node);
        }
        if (!best_) return;
        Mark(*best_, RouteNode::FLAG_LAST_GOAL);
        routes_.goal_ = {best_->x_, best_->y_};
    }

private:
    /// The footprint, and the cells along its sides to which one may step from it.
    void MarkGoalArea() {
        footprint_ = target_->GetFootprint();
        int cheapestDoor = INT32_MAX;
        routes_.map_.ForEachCell(footprint_, [&](const MapChip& cell) {
            Mark(routes_.Touch(cell.xi_, cell.yi_), RouteNode::FLAG_GOAL);
            for (int side = 0; side < 4; ++side) {
                // Steps are tested from the inside out, and only those that leave the footprint
                // count.
                const Ptr<MapChip> outside = cell.GetNeighbor(side);
                if (!outside || footprint_.Contains(outside->xi_, outside->yi_) ||
                    !MayStep(cell, side))
                    continue;
                Mark(routes_.Touch(outside->xi_, outside->yi_), RouteNode::FLAG_GOAL);
                cheapestDoor = std::min(cheapestDoor, IsOpen(cell, side) ? 0 : Weight(cell, side));
            }
        });
        // Stays zero if no side can be used at all, so that WallCost never subtracts INT32_MAX.
        cheapestDoor_ = cheapestDoor == INT32_MAX ? 0 : cheapestDoor;
    }

    bool MayStep(const MapChip& cell, int side) const {
        return forced_ ? Weight(cell, side) >= 0 : IsOpen(cell, side);
    }

    /// What it costs beyond the cheapest side to break into the building from this goal.
    int WallCost(const RouteNode& goal) const {
        // If no side is open and the walls cost 300 and 500, their goals are charged 0 and 200; as
        // soon as one side is open, a wall costs its full price.
        if (footprint_.Contains(goal.x_, goal.y_)) return 0;
        // A goal outside touches the footprint along one side, so at most one of these tests
        // holds, and the remaining case is the side below.
        const int side = goal.y_ < footprint_.y         ? 0
                         : goal.x_ > footprint_.Right() ? 1
                         : goal.x_ < footprint_.x       ? 3
                                                        : 2;
        const auto [dx, dy] = STEPS[static_cast<size_t>(side)];
        const MapChip& inside = *routes_.map_.GetCell(goal.x_ - dx, goal.y_ - dy);
        return IsOpen(inside, side) ? 0 : Weight(inside, side) - cheapestDoor_;
    }

    void OfferAsGoal(RouteNode& node) {
        if (!node.Check(RouteNode::FLAG_GOAL)) return;
        const int cost = node.cost_ + WallCost(node);
        // At equal cost the goal found first is kept.
        if (cost < bestCost_) best_ = &node, bestCost_ = cost;
    }

    void Expand(const RouteNode& from) {
        const MapChip& cell = *routes_.map_.GetCell(from.x_, from.y_);
        for (const int side : SEARCH_ORDER) {
            if (!MayStep(cell, side)) continue;
            const auto [dx, dy] = STEPS[static_cast<size_t>(side)];
            const int x = from.x_ + dx, y = from.y_ + dy;
            // The start has no step before it, so there `priorityDir_` takes the place of the
            // direction of arrival; -1 makes all four sides equal.
            const bool turn = from.fromX_ == -1
                                  ? priorityDir_ != -1 && side != priorityDir_
                                  : from.x_ - from.fromX_ != dx || from.y_ - from.fromY_ != dy;
            const int cost = from.cost_ + Weight(cell, side) + (turn ? TURN_COST : 0);
            // Without a target the estimate is the cost alone, and cells are settled by rising
            // cost.
            const int rest = target_ ? std::abs(x - target_->xi_) + std::abs(y - target_->yi_) : 0;
            // A step of weight 10 around a corner, from a node at 20, to a cell two away from the
            // target: cost 31, estimate 31 + 60 = 91.
            const int estimate = cost + rest * ESTIMATE_PER_CELL;
            RouteNode& node = routes_.Touch(x, y);
            // The rest of the way is the same for each visit to a cell, so this compares costs. An
            // equal one is let through: the later way replaces the earlier. A settled node can be
            // queued again if a cheaper way turns up.
            if (estimate > node.hcost_) continue;
            ComeFrom(node, from, cost);
            // Has to follow ComeFrom, since it reads the new `cost_`.
            OfferAsGoal(node);
            Queue(node, estimate);
        }
    }

    /// A newcomer waits behind those of an equal estimate; one that was waiting already goes before them.
    void Queue(RouteNode& node, int estimate) {
        // Finds the first entry with at most this estimate; the list falls from front to back, and
        // Run takes from the back.
        auto firstAtMost = [&](int hcost) {
            return std::partition_point(open_.begin(), open_.end(),
                                        [&](const OpenNode& entry) { return entry.hcost > hcost; });
        };
        if (node.Check(RouteNode::FLAG_QUEUE)) {
            const auto old =
                std::find_if(firstAtMost(node.hcost_), open_.end(),
                             [&](const OpenNode& entry) { return entry.node == &node; });
            // Closes the gap at the old entry and puts the node after its equals. With a 90, b 60,
            // c 60, d 40 and a lowered to 60, the list becomes b, c, a, d: after d, a is taken
            // first.
            const auto end = firstAtMost(estimate - 1);
            *std::move(old + 1, end, old) = {estimate, &node};
        } else {
            // Goes in front of its equals and is therefore taken after them.
            open_.insert(firstAtMost(estimate), {estimate, &node});
            Mark(node, RouteNode::FLAG_QUEUE);
        }
        // Set last, as the search for the old entry above goes by the former value.
        node.hcost_ = estimate;
    }

    RouteMap& routes_;
    std::vector<OpenNode>& open_;
    const MapChip* const target_;
    const int priorityDir_;
    const bool forced_;
    CellRect footprint_;
    int cheapestDoor_ = 0;
    RouteNode* best_ = nullptr;
    // Includes the wall's share, so it can be higher than the `cost_` of `best_`.
    int bestCost_ = INT32_MAX;
};

void RouteMap::Search(int xi1, int yi1, int xi2, int yi2, int priorityDir, int c3Type) {
    Reset();
    const bool aimless = xi2 == -1 && yi2 == -1;
    // Reset has already run, so after this return no cell is reached and the goal is {-1, -1}.
    if (!Inside(xi1, yi1) || (!aimless && !Inside(xi2, yi2))) return;
    BestFirst(*this, map_.GetCell(xi2, yi2), priorityDir, c3Type == C3TYPE_FORCE).Run(xi1, yi1);
}

}  // namespace vadrin::village
