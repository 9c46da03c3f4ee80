/*
 * Turns a way found from cell to cell into a few straight walks, and carries a walk out tick by
 * tick. MoveStart follows the search's nodes back from the goal, sets the walker's real place and
 * the real goal at the two ends, has Smooth thin the list and queues one command for each leg
 * left. Move knows nothing of routes: it only sets the walker's velocity for one tick.
 */
#include "game/village/people/walking.h"

#include <algorithm>
#include <cmath>

#include "framework/core/tovan_math.h"
#include "game/state/app_data.h"
#include "game/village/map.h"

namespace vadrin::village {
namespace {

constexpr int SMOOTHING_PASSES = 3;
constexpr int AXIS_TOLERANCE = 5;  // pixels by which a leg may miss an axis, and be walked in one

bool InSameCell(Place a, Place b) {
    return Map::GetCellLocation(a[0], a[1]) == Map::GetCellLocation(b[0], b[1]);
}

int GetSide(Place p, Place a, Place b) {
    const auto f = [](int value) { return static_cast<float>(value); };
    return TovanMath::GetLineSide(f(p[0]), f(p[1]), f(a[0]), f(a[1]), f(b[0]), f(b[1]));
}

Place Minus(Place a, Place b) { return {a[0] - b[0], a[1] - b[1]}; }

void Remove(Waypoints& points, int index) { points.erase(points.begin() + index); }

/// Every other point becomes a true corner between its neighbours, on the side where it lay.
bool SquareCorners(Waypoints& points) {
    bool changed = false;
    // Only odd points move, so both neighbours hold still while a corner is worked out: of five
    // points, 1 and 3 may change, and 0, 2 and 4 stay.
    for (int i = 1; i + 1 < points.Size(); i += 2) {
        const Place a = points[i - 1], middle = points[i], b = points[i + 1];
        const auto [first, second] = AppData::GetCrossPoint(a[0], a[1], b[0], b[1]);
        const int side = GetSide(middle, a, b);
        // If neither corner lies on the middle point's side, the first is taken only when it stays
        // in that point's cell, otherwise the second.
        const bool takeFirst = side == GetSide(first, a, b) ||
                               (side != GetSide(second, a, b) && InSameCell(middle, first));
        points[i] = takeFirst ? first : second;
        changed |= points[i] != middle;
    }
    return changed;
}

// The later of two close points goes, and the earlier is then measured against the next. So the
// first point stays, but the last may be dropped.
void DropNeighbours(Waypoints& points, int squaredDistance) {
    for (int i = 0; i + 1 < points.Size();) {
        if (SquaredDistance(points[i], points[i + 1]) <= squaredDistance) {
            Remove(points, i + 1);
        } else {
            ++i;
        }
    }
}

/// A point halfway between the last one kept and the next.
void DropEvenSteps(Waypoints& points) {
    for (int i = 1; i + 1 < points.Size();) {
        // After a removal the step is twice as long and no longer matches: five even points 0 to 4
        // become 0, 2, 4, and the next pass leaves 0 and 4.
        if (Minus(points[i], points[i - 1]) == Minus(points[i + 1], points[i])) {
            Remove(points, i);
        } else {
            ++i;
        }
    }
}

/// A point in the cell where one is, and away from where one is going.
void DropBacktracks(Waypoints& points, Place at) {
    for (int i = 0; i + 1 < points.Size();) {
        const Place there = Minus(points[i], at), onward = Minus(points[i + 1], at);
        // A negative dot product is a turn of more than 90 degrees: (-4, 0) and then (20, 0) gives
        // -80.
        if (there[0] * onward[0] + there[1] * onward[1] < 0 && InSameCell(points[i], at)) {
            Remove(points, i);
        } else {
            at = points[i++];
        }
    }
}

Place ClampToMap(const Map& map, Place cell) {
    return {AppData::Clamp(cell[0], 0, map.GetWidthNum() - 1),
            AppData::Clamp(cell[1], 0, map.GetHeightNum() - 1)};
}

/// The cell's own node when the search came there, else the neighbour from which it is entered best.
Ptr<const RouteNode> FindApproach(const RouteMap& routes, int xi, int yi) {
    const RouteNode& node = routes.At(xi, yi);
    if (node.Check(RouteNode::FLAG_FIX)) return &node;
    return routes.GetNearNeighborNode(xi, yi, -1);
}

/// The centres of the cells from the start of the search to `end`.
void TraceBack(const RouteMap& routes, Ptr<const RouteNode> end, Waypoints& points) {
    for (Ptr<const RouteNode> node = end; node;) {
        points.push_back(Map::GetCellCenter(node->x_, node->y_));
        node = node->fromX_ == -1 ? nullptr : &routes.At(node->fromX_, node->fromY_);
    }
    std::ranges::reverse(points);
}

bool LiesAlongAnAxis(Place leg) {
    // Two pixels across go with one down: (40, 24) misses by 4 and passes, (40, 25) misses by 5
    // and does not.
    return std::abs(std::abs(leg[0] / 2) - std::abs(leg[1])) < AXIS_TOLERANCE;
}

}  // namespace

bool Move(Human& walker, Place to, int speed) {
    if (speed < 0) {
        walker.SetPosition(to, walker.dir_);
        return true;
    }
    const float dx = static_cast<float>(to[0]) - walker.x_;
    const float dy = static_cast<float>(to[1]) - walker.y_;
    const float squared = dx * dx + dy * dy;
    if (squared < 0.25f) return true;

    const float distance = std::sqrt(squared);
    const float pace =
        speed == CommandQueue::NORMAL_SPEED ? walker.GetMoveSpeed() : static_cast<float>(speed);
    // The last step is cut to the distance left, so the walker can't overshoot. For 30 across and
    // 40 down at a pace of 5, the velocity is (3, 4).
    const float step = std::min(pace, distance);
    walker.vx_ = dx * step / distance;
    walker.vy_ = dy * step / distance;
    return false;
}

void AddMoveCommand(CommandQueue& script, Place from, Place to, int speed, bool side) {
    const Place corner = AppData::GetCrossPoint(from[0], from[1], to[0], to[1], side);
    if (corner != from) script.AddCommandMove(corner, speed);
    if (corner != to) script.AddCommandMove(to, speed);
}

Place MoveStart(Human& walker, Place to, int speed, int offset, Ptr<const RouteMap> routeMap) {
    Map& map = *Game().map_;
    const auto [startXi, startYi] = ClampToMap(map, walker.GetLocation());
    const auto [goalXi, goalYi] = ClampToMap(map, map.GetCellLocation(to[0], to[1]));
    const RouteMap& routes =
        routeMap ? *routeMap : map.GetRouteMap(startXi, startYi, goalXi, goalYi, walker.dir_, true);

    Ptr<const RouteNode> end = FindApproach(routes, goalXi, goalYi);
    if (end) {
        const int dxi = goalXi - end->x_, dyi = goalYi - end->y_;
        // Both differences are 0 when the goal's own cell was reached, and nothing shifts. Entered
        // from the cell one lower in x, with `offset` 5, the end moves by (10, 5).
        to = Shift(to, 2 * offset * (dxi - dyi), offset * (dxi + dyi));
    } else if (const Ptr<MapChip> door = routes.GetLowestMapChip(goalXi, goalYi)) {
        end = FindApproach(routes, door->xi_, door->yi_);
    }

    Waypoints points;
    TraceBack(routes, end, points);
    if (!routes.IsReached(goalXi, goalYi)) points.push_back(to);
    // The ends are overwritten below. With a single point the goal would replace the walker's
    // place, and there would be no leg between them.
    if (points.Size() == 1) points.push_back(to);
    Place at = walker.GetPixel();
    points.front() = at;
    points.back() = to;
    Smooth(points, at);

    for (const Place& next : points) {
        if (LiesAlongAnAxis(Minus(next, at))) {
            walker.script_.AddCommandMove(next, speed);
        } else {
            walker.script_.AddCommandMoveStep(next, speed);
        }
        at = next;
    }
    return at;
}

void Smooth(Waypoints& points, Place start) {
    for (int pass = 0; pass < SMOOTHING_PASSES; ++pass) {
        const int before = points.Size();
        const bool moved = SquareCorners(points);
        // Doubles go first, as a step of zero length between two equal steps would hide them from
        // DropEvenSteps.
        DropNeighbours(points, 0);
        DropEvenSteps(points);
        DropNeighbours(points, 2);
        DropBacktracks(points, start);
        // A corner can move without changing the count, so both are asked. If neither changed,
        // another pass would find the same list.
        if (!moved && points.Size() == before) break;
    }
    if (!points.empty() && points.front() == start) Remove(points, 0);
}

int GetDirect(Place from, Place to) {
    const auto [dx, dy] = Minus(to, from);
    const auto [alongX, alongY] = AppData::TransformTopView(dx, dy);
    if (std::abs(alongX) > std::abs(alongY)) return alongX < 0 ? Human::DIR_LEFT : Human::DIR_RIGHT;
    // A tie faces up, and so does a walk from a point to itself.
    return std::abs(alongX) < std::abs(alongY) && alongY > 0 ? Human::DIR_DOWN : Human::DIR_UP;
}

}  // namespace vadrin::village
