// How people walk: always in straight lines, and wherever they can along the two axes of the map.
#pragma once
#include "game/village/map_chip.h"
#include "game/village/people/human.h"
#include "game/village/people/short_list.h"

namespace vadrin::village {

using Waypoints = ShortList<Place, 256>;

inline Place Shift(Place from, int dx, int dy) { return {from[0] + dx, from[1] + dy}; }
inline int SquaredDistance(Place a, Place b) {
    return (a[0] - b[0]) * (a[0] - b[0]) + (a[1] - b[1]) * (a[1] - b[1]);
}
/// A point of the cell, from the top left corner of its picture.
inline Place GetSpot(const MapChip& cell, int dx, int dy) {
    return {cell.drawX_ + dx, cell.drawY_ + dy};
}

/// Sets this tick's step toward the point. True, and no step, when the walker is there.
bool Move(Human& walker, Place to, int speed);
/// One straight walk, or two round the corner. `side`: first along the map's x axis.
void AddMoveCommand(CommandQueue& script, Place from, Place to, int speed, bool side);
/// Adds the walks of the best way to the point, and tells where they end. `routeMap`: a search from the walker's
/// cell that is done already. Where the goal can't be entered, the end moves `offset` further into it.
Place MoveStart(Human& walker, Place to, int speed = CommandQueue::NORMAL_SPEED, int offset = 0,
                Ptr<const RouteMap> routeMap = nullptr);
/// Makes few, long legs of a way that goes from cell to cell. The walker's own place `start` is dropped.
void Smooth(Waypoints& points, Place start);
/// The facing from one point to the other.
int GetDirect(Place from, Place to);

}  // namespace vadrin::village
