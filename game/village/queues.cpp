/*
 * Answers questions about waiting lines by scanning the people of the session each time, so
 * nothing has to be updated here when somebody comes or goes. Counting and lookup by cell share
 * one filter, which widens a cell to the footprint of its building; the variant for nodes goes by
 * the building that somebody visits. The two position functions turn a place number into a pixel:
 * they first count who still stands ahead, then shift the spot by that count. People and map are
 * only read.
 */
#include "game/village/queues.h"

#include "game/state/app_data.h"
#include "game/village/map.h"
#include "game/village/people/human.h"

namespace vadrin::village {

namespace {

/// Calls `visit` with everybody who waits at the cell or its building for that errand.
template <class Visit>
void ForEachInLine(const Session& game, int xi, int yi, int type, const Human* exclude,
                   int queueType, Visit visit) {
    const Ptr<MapChip> cell = game.map_->GetCell(xi, yi);
    // With a 2 x 2 building at (4, 6), somebody who waits at (5, 7) is found from (4, 6) as well.
    // Off the map or without a building, only the cell itself counts.
    const CellRect counter =
        cell && cell->building_ ? cell->GetFootprint() : CellRect{xi, yi, 1, 1};
    for (const Ptr<Human> human : type == -1 ? game.allHumans_ : game.humans_[type]) {
        const PlaceInLine& line = human->line_;
        if (human != exclude && line.queueType_ == queueType && line.queueXi_ != -1 &&
            counter.Contains(line.queueXi_, line.queueYi_))
            visit(*human);
    }
}

/// How many visitors stand before place `index`, at least one unless it is the first. The head of a line counts for
/// every side.
template <class Ahead>
int CountAhead(const Session& game, int index, const Human* human, Ahead ahead) {
    if (index <= 0) return 0;
    const Vector<Ptr<Human>>& visitors = game.humans_[Human::TYPE_TRAVELER];
    // People are counted, not place numbers, so the line closes up when somebody leaves: for place
    // 4, with only 0 and 2 still taken, the result is 2.
    const auto count = std::count_if(visitors.begin(), visitors.end(), [&](Ptr<Human> other) {
        return other != human && other->line_.queueIndex_ != -1 &&
               other->line_.queueIndex_ < index && ahead(*other);
    });
    // With a count of zero, somebody with a later place would stand on the spot of the first.
    return std::max(static_cast<int>(count), 1);
}

}  // namespace

int GetQueueNum(const Session& game, int xi, int yi, int type, const Human* exclude,
                int queueType) {
    int count = 0;
    ForEachInLine(game, xi, yi, type, exclude, queueType, [&](const Human&) { ++count; });
    return count;
}

int GetLastQueueIndex(const Session& game, int xi, int yi, int type, const Human* exclude,
                      int queueType) {
    // Gaps are not filled: with places 0, 1 and 3 taken, the result is 3.
    int last = -1;
    ForEachInLine(game, xi, yi, type, exclude, queueType,
                  [&](const Human& human) { last = std::max(last, human.line_.queueIndex_); });
    return last;
}

int GetLastQueueIndexNode(const Session& game, const Building& building, const Human* exclude,
                          int queueType) {
    int last = -1;
    for (const Ptr<Human> human : game.allHumans_) {
        // Visitors without a place need no test of their own: their -1 cannot raise `last`.
        if (human != exclude && human->visit_ == &building && human->line_.queueType_ == queueType)
            last = std::max(last, human->line_.queueIndex_);
    }
    return last;
}

Ptr<Human> GetQueueHuman(const Session& game, int xi, int yi, int type, int index, int queueType) {
    Ptr<Human> first;
    ForEachInLine(game, xi, yi, type, nullptr, queueType, [&](Human& human) {
        // If two people hold the same place, the one earlier in the list wins. The result is null
        // if nobody holds it.
        if (!first && human.line_.queueIndex_ == index) first = &human;
    });
    return first;
}

// Three places fit into the cell before the door; whoever comes later shares the third.
Place GetOrderPosition(const Session& game, int xi, int yi, int dir, int index,
                       const Human* human) {
    // Compares the exact cell here, not the footprint, so people at another cell of the same
    // building do not push him back.
    const int ahead = CountAhead(game, index, human, [&](const Human& other) {
        const PlaceInLine& line = other.line_;
        return line.queueXi_ == xi && line.queueYi_ == yi &&
               (line.queueIndex_ == 0 || line.queueDirection_ == dir);
    });
    const Ints2& places = AppData::QUEUE_OFFSET[0];
    const Ints& offset = places[std::min(ahead, places.Length() - 1)];
    const auto [alongX, alongY] = AppData::RotatePoint(offset[0], offset[1], dir);
    // `at` throws for a direction outside STEPS, so -1 must not get this far.
    const auto [dx, dy] = STEPS.at(static_cast<size_t>(dir));
    return Map::GetCellCenter(xi + dx, yi + dy, alongX * 2, alongY * 2);
}

Place GetOrderNodePosition(const Session& game, const Building& building, int index,
                           const Human* human) {
    const int ahead = CountAhead(game, index, human,
                                 [&](const Human& other) { return other.visit_ == &building; });
    const auto [x, y] = building.mapchip_->GetCenter();
    // Three people ahead give x + 30 and y - 15; the line has no last spot that is shared.
    return {x + ahead * 10, y - ahead * 5};
}

}  // namespace vadrin::village
