/*
 * Takes a person to a building, through the waiting line there and into the task he came for.
 * SetQueue notes the errand in `line_` and appends the walk and an SCR_QUEUE command; StandInLine
 * runs that command tick by tick, and ArriveQueue turns the type of errand into the commands that
 * do it. `queueIndex_` in `line_` is -1 until the person joins, 0 at the head and higher further
 * back. Places are kept by the people themselves, so closing up has to change the `line_` of
 * others too.
 */
#include "game/village/people/errands.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "framework/core/log.h"
#include "game/state/app_data.h"
#include "game/village/building.h"
#include "game/village/map.h"
#include "game/village/people/production.h"
#include "game/village/people/walking.h"
#include "game/village/people/work.h"
#include "game/village/queues.h"

namespace vadrin::village {
namespace {

constexpr int HEAD_OF_LINE_REACH = 10;  // pixels from which one needn't walk up to it
constexpr int LOOK_TICKS_MIN = 5, LOOK_TICKS_RANGE = 20;
constexpr int LOADING_TICKS = 5;  // before and after taking materials
constexpr int FIELD_EDGE = 8;     // pixels from its middle, where its crop is picked up

Ptr<MapChip> GetCell(const PlaceInLine& line) {
    return Game().map_->GetCell(line.queueXi_, line.queueYi_);
}

/// The building has not been pulled down, nor turned into another.
bool StillStands(const PlaceInLine& line) {
    // Compares with the model id noted when the errand was set; a hole in the map fails as well.
    const Ptr<MapChip> cell = GetCell(line);
    return cell && cell->GetModelId() == line.queueModelId_;
}

// Compares x before y, so a neighbour that differs in both counts as left or right. From a door at
// (5, 5), the cell (6, 5) is right and (5, 6) is down.
int GetSideOf(const MapChip& door, const RouteNode& outside) {
    if (outside.x_ != door.xi_) return outside.x_ > door.xi_ ? Human::DIR_RIGHT : Human::DIR_LEFT;
    return outside.y_ > door.yi_ ? Human::DIR_DOWN : Human::DIR_UP;
}

// ---- Waiting

int GetLastInLine(Human& human) {
    const PlaceInLine& line = human.line_;
    return GetLastQueueIndex(Game(), line.queueXi_, line.queueYi_, human.type_, &human,
                             line.queueType_);
}

Place GetStandingPoint(Human& human) {
    const PlaceInLine& line = human.line_;
    return GetOrderPosition(Game(), line.queueXi_, line.queueYi_, line.queueDirection_,
                            line.queueIndex_, &human);
}

// The errand counts as well as the building: people with different errands at one building stand
// in separate lines.
bool InSameLine(const Human& a, const Human& b) {
    return &a != &b && a.line_.queueType_ == b.line_.queueType_ && AtSameBuilding(a.line_, b.line_);
}

/// Takes the last place. True when that means a walk, after which the command comes again.
bool JoinLine(Human& human, const Command& command) {
    // With -1 for an empty line the newcomer gets 0, the head. The index is set first because
    // GetStandingPoint works from it.
    human.line_.queueIndex_ = GetLastInLine(human) + 1;
    const Place place = GetStandingPoint(human);
    if (human.line_.queueIndex_ == 0 &&
        SquaredDistance(human.GetPixel(), place) <= HEAD_OF_LINE_REACH * HEAD_OF_LINE_REACH) {
        return false;
    }
    // Copied before anything is added, since adding moves the commands and `command` refers into
    // the queue. The copy goes behind the walk; when it runs, `queueIndex_` is set and he does not
    // join a second time.
    const Command again = command;
    if (MoveStart(human, place) != place) human.script_.AddCommandMoveStep(place);
    human.script_.AddCommand(again);
    return true;
}

/// With nobody right ahead, this person and all behind move up. False when there is somebody.
bool CloseUp(Human& human) {
    // With places 0, 2 and 3 taken, the person at 2 finds nobody at 1, moves 3 up to 2 and then
    // himself to 1. The caller has dealt with place 0 already, so the index cannot drop to -1
    // here.
    const int place = human.line_.queueIndex_;
    const auto& visitors = Game().humans_[Human::TYPE_TRAVELER];
    for (Ptr<Human> other : visitors) {
        if (other->line_.queueIndex_ == place - 1 && InSameLine(human, *other)) return false;
    }
    for (Ptr<Human> other : visitors) {
        if (other->line_.queueIndex_ > place && InSameLine(human, *other)) {
            --other->line_.queueIndex_;
        }
    }
    --human.line_.queueIndex_;
    return true;
}

// ---- Arriving

Place GetFieldSpot(const Human& human, const MapChip& field) {
    const Place middle = field.GetCenter();
    const float dx = human.x_ - static_cast<float>(middle[0]);
    const float dy = human.y_ - static_cast<float>(middle[1]);
    // Visitors get one of two fixed spots, by the side of the middle they are on. Others stop on
    // their own side: from 30 right and 40 below, the distance is 50 and the shift is 4 and 6.
    if (human.type_ == Human::TYPE_TRAVELER) {
        return dy >= 0 ? GetSpot(field, 32, 26) : GetSpot(field, 52, 16);
    }
    const float distance = std::sqrt(dx * dx + dy * dy);
    // Right on the middle there is no direction to keep, and the division would be by zero.
    if (distance == 0) return middle;
    return Shift(middle, TruncInt(dx * FIELD_EDGE / distance),
                 TruncInt(dy * FIELD_EDGE / distance));
}

/// Where the errand is done, so that it looks right in the building's picture.
Place GetArrivalSpot(const Human& human, const MapChip& anchor, const ChipModel& model) {
    const int errand = human.line_.queueType_;
    if (IsField(model) && (errand == Human::QUEUETYPE_VISIT || errand == Human::QUEUETYPE_PICK ||
                           errand == Human::QUEUETYPE_PUT)) {
        return GetFieldSpot(human, anchor);
    }
    if (FindTrade(model)) {  // the hut stands behind its yard
        return Shift(anchor.GetCenter(), anchor.GetRotateDirect() == Human::DIR_RIGHT ? 30 : -30,
                     -15);
    }
    // Without a yield ReachSource may set him to work, so he stands beside the tree; otherwise the
    // last line sends him to the middle.
    if (model.type_ == ChipModel::TYPE_WOODS && GetYield(*anchor.GetBuilding()) == 0) {
        return GetSpot(anchor, 55, 16);
    }
    if (model.type_ == ChipModel::TYPE_MINE) {
        // The slope mirrors the spot around x 30: 36 or 24 without a yield, 42 or 18 with one.
        const int side = anchor.GetSlopeIndex() != 0 ? 1 : -1;
        return GetYield(*anchor.GetBuilding()) == 0 ? GetSpot(anchor, 30 + side * 6, 18)
                                                    : GetSpot(anchor, 30 + side * 12, 21);
    }
    return anchor.GetCenter();
}

/// What is finished goes out first when there is nothing to make more of.
void EnterWorkshop(Human& worker) {
    const Ptr<Building> factory = worker.workshop_;
    if (factory && factory->model_->type_ == ChipModel::TYPE_FACTORY) {
        const int product = factory->productItem_;
        // The -1 of a factory without a product must be ruled out before it serves as an index.
        if (product != -1 && factory->stock_[product] > 0 &&
            GetProductNum(product, *factory, worker.cargo_) == 0) {
            factory->lastFactoryItem_ = product;
            factory->SetProductItem(-1);
        }
    }
    worker.script_.AddCommandState(Human::STATE_WORKSHOP);
    worker.ClearQueue();
}

// Only plans the loading; the goods move when the SCR_PICK commands run. The counts are fixed
// here: with 5 lacking and 3 in the store, the command asks for 3.
void FetchMaterials(Human& worker, const Building& store) {
    if (!worker.workshop_) return worker.ReturnQueue();
    CommandQueue& script = worker.script_;
    ShoppingList wanted;
    ListLackingMaterials(worker, wanted);
    bool loading = false;
    for (const auto& [item, lacking] : wanted) {
        const int count = std::min(lacking, store.stock_[item]);
        if (count <= 0) continue;
        // The wait goes before the first pick alone, and with nothing to take there is no wait at
        // all.
        if (!std::exchange(loading, true)) script.AddCommandWait(LOADING_TICKS);
        script.AddCommandPick(item, count);
    }
    if (loading) script.AddCommandWait(LOADING_TICKS);
    // A command rather than ClearQueue at once, so that he keeps his place in the line while he
    // loads.
    script.AddCommandClearQueue();
}

// Hands the goods over at once, without commands. All items share `room`: with 10 free and loads
// of 7 and 6, first 7 and then 3 go in, and the other 3 stay in the cargo.
void Deliver(Human& carrier, Building& store) {
    const bool isShop = store.model_->type_ == ChipModel::TYPE_SHOP;
    int room = store.GetStockSpace();
    ShoppingList offered;  // a copy, as the cargo shrinks
    offered.assign(carrier.cargo_.GetLoads().begin(), carrier.cargo_.GetLoads().end());
    for (const auto& [item, carried] : offered) {
        const int count = isShop && item != store.saleItem_ ? 0 : std::min(carried, room);
        if (count <= 0) continue;
        carrier.cargo_.Put(item, count, &store);
        room -= count;
    }
    carrier.ClearQueue();
    // This also drops the walk to the arrival spot that ArriveQueue may have added just before.
    carrier.ClearScript();
    carrier.ChangeState(Human::STATE_NORMAL);
}

/// At a tree or a mine: takes what lies there, or sets to work.
void ReachSource(Human& worker, Ptr<Building> source, const Trade& trade) {
    worker.ClearQueue();
    // Stays so without a building, where the trade cannot work, and after taking a yield; only a
    // source with nothing to take leads to the trade's own state.
    int next = Human::STATE_NORMAL;
    if (source && trade.CanWorkAt(*source)) {
        if (GetYield(*source) < 1) {
            next = trade.state;
        } else {
            TakeYield(worker, *source);
        }
    }
    worker.script_.AddCommandState(next);
}

}  // namespace

// Different door cells of one building count as the same place. Two cells without a building do
// not, hence the null test before the buildings are compared.
bool AtSameBuilding(const PlaceInLine& a, const PlaceInLine& b) {
    if (!a.IsSet() || !b.IsSet()) return false;
    const Ptr<MapChip> cellA = GetCell(a), cellB = GetCell(b);
    if (!cellA || !cellB) return false;
    return cellA == cellB || (cellA->GetBuilding() && cellA->GetBuilding() == cellB->GetBuilding());
}

void SetQueue(Human& human, int type, const MapChip& cell, int patience, int offset) {
    SetQueue(human, type, {cell.xi_, cell.yi_}, human.GetLocation(), patience, offset);
}

void SetQueue(Human& human, int type, std::array<int, 2> goal, std::array<int, 2> start,
              int patience, int offset) {
    // Comes before the goal is checked, so a goal in a hole of the map leaves the person without
    // any errand.
    human.ClearQueue();
    const Ptr<MapChip> cell = Game().map_->GetCell(goal[0], goal[1]);
    if (!cell) {
        Log::Info("[setQueue] nullチップを歩こうとしました。:" + std::to_string(goal[0]) + "," +
                  std::to_string(goal[1]));
        return;
    }
    const auto [xi, yi] = start;
    const RouteMap& routes =
        Game().map_->GetRouteMap(xi, yi, cell->xi_, cell->yi_, human.dir_, start != goal);
    const Ptr<MapChip> nearest = routes.GetLowestMapChip(cell->xi_, cell->yi_);
    const MapChip& door = nearest ? *nearest : *cell;
    const Ptr<const RouteNode> outside = routes.GetNearNeighborNode(door.xi_, door.yi_, -1);

    // Must be filled in before GetLastInLine below, which reads it. Members not named here take
    // their defaults.
    human.line_ = {.queueType_ = type,
                   .queueXi_ = door.xi_,
                   .queueYi_ = door.yi_,
                   .queueModelId_ = door.GetModelId(),
                   .queueDirection_ = outside ? GetSideOf(door, *outside) : Human::DIR_UP};
    if (xi == door.xi_ && yi == door.yi_ && GetLastInLine(human) < 0) {
        human.ClearScript();
        human.ChangeState(Human::STATE_NORMAL);
        return ArriveQueue(human);
    }
    // The order matters: normal state, the walk to the cell outside the door, then the waiting. He
    // takes a place only when SCR_QUEUE first runs, not while he is on his way.
    human.script_.AddCommandState(Human::STATE_NORMAL);
    if (outside) {
        MoveStart(human, Map::GetCellCenter(outside->x_, outside->y_), CommandQueue::NORMAL_SPEED,
                  offset, &routes);
    }
    // Taken literally, a patience of 0 would run out at the first look that finds somebody ahead.
    human.script_.AddCommandQueue(patience == 0 ? CommandQueue::ENDLESS : patience);
}

void SetQueue(Human& human, int type, const Building& building) {
    SetQueue(human, type, *building.mapchip_);
}

// Patience counts looks, not ticks: with 3, the third look that finds the place ahead taken sends
// him away.
bool StandInLine(Human& human, Command& command) {
    PlaceInLine& line = human.line_;
    if (!StillStands(line)) {
        human.ReturnQueue();
        return false;
    }
    if (line.queueIndex_ == -1) {
        if (JoinLine(human, command)) return true;
    } else if (!Move(human, GetStandingPoint(human), CommandQueue::NORMAL_SPEED)) {
        return false;
    }
    // The line stands on the side `queueDirection_` of the door, so the opposite direction faces
    // the building.
    human.dir_ = Opposite(line.queueDirection_);
    human.frame_ = 0;

    int &patience = command[1], &nextLook = command[2];
    // A new command holds 0 here and looks at once. Later a value of 5 lets four ticks pass and
    // looks in the fifth.
    if (--nextLook > 0) return false;
    nextLook = AppData::Random(LOOK_TICKS_RANGE) + LOOK_TICKS_MIN;
    if (line.queueIndex_ == 0) {
        // Adds commands and so moves them: `command`, `patience` and `nextLook` must not be used
        // after this call.
        ArriveQueue(human);
        return true;
    }
    if (!CloseUp(human) && patience != CommandQueue::ENDLESS && --patience < 1) human.ReturnQueue();
    return false;
}

void ArriveQueue(Human& human) {
    PlaceInLine& line = human.line_;
    if (!StillStands(line)) return human.ReturnQueue();
    // SetQueue can call this for somebody who never joined; the index makes him the head for those
    // who come later.
    line.queueIndex_ = 0;
    const MapChip& door = *GetCell(line);
    const Ptr<Building> building = door.GetBuilding();

    const Place spot =
        GetArrivalSpot(human, building ? *building->mapchip_ : door, *door.GetModel());
    const auto [x, y] = human.GetPixel();
    // Sideways distance counts half, in whole numbers: 3 pixels aside give 1 and need no walk, 4
    // give 2, whose square 4 is over the limit. Up or down, 2 pixels are enough.
    if (SquaredDistance({(spot[0] - x) / 2, spot[1] - y}, {0, 0}) > 3) {
        human.script_.AddCommandMoveRoute(spot);
    }
    switch (line.queueType_) {
        case Human::QUEUETYPE_VISIT: human.script_.AddCommandState(Human::STATE_VISIT); break;
        case Human::QUEUETYPE_WORKSHOP: EnterWorkshop(human); break;
        case Human::QUEUETYPE_PICK: FetchMaterials(human, *building); break;
        case Human::QUEUETYPE_PUT: Deliver(human, *building); break;
        case Human::QUEUETYPE_HOME: human.script_.AddCommandState(Human::STATE_HOME); break;
        case Human::QUEUETYPE_LOGGING: ReachSource(human, building, LOGGING); break;
        case Human::QUEUETYPE_MINING: ReachSource(human, building, MINING); break;
        default: break;
    }
}

}  // namespace vadrin::village
