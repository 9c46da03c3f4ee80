/*
 * Decides the next step of an idle villager and sends him off, by queueing an errand at a building
 * or by writing commands into his script. VillagerAction picks the branch: a workshop comes first,
 * then goods still carried, then the search for work from a house, and the search for a house
 * last. ReturnHome and LeaveWorkshop are the ways out when no candidate will do. ReturnHome drops
 * errand, script and workshop, looks for a house for the homeless, and only then sends him there.
 * Ratings of stores travel in points_ on the buildings, so they hold for one decision only.
 */
#include "game/village/people/villager.h"

#include <algorithm>
#include <bitset>
#include <climits>

#include "framework/core/graph.h"
#include "game/state/app_data.h"
#include "game/village/building.h"
#include "game/village/map.h"
#include "game/village/people/errands.h"
#include "game/village/people/production.h"
#include "game/village/people/walking.h"
#include "game/village/people/work.h"

namespace vadrin::village {
namespace {

constexpr int JOB_SEARCH_TICKS = 10;  // and up to as many again
constexpr int FACTORY_APPEAL = 150, APPEAL_PER_VACANT_WEEK = 30;
// A homeless villager looks for a house every so often, and complains once in a round
constexpr int HOME_SEARCH_PERIOD = 20, HOME_SEARCH_ROUND = 200, COMPLAINT_AT = 40;
constexpr int COMPLAINT_TICKS = 40, SIGH_TICKS = 20, STRAIGHTEN_UP_TICKS = 25;
// GetCamp numbers a cell y * 128 + x, so a map may have no more than 128 cells to a side: a larger
// x would share its number with a cell of the next row.
constexpr int MAP_SIDE_MAX = 128;

/// In percent: 100 next door, 30 at the end of the range.
int GetNearnessWithin(int range, int distance) {
    return Graph::Easing(100, 30, range, distance, 0);
}

// ---- With goods and no workshop

int RateTaker(const Cargo& cargo, const Building& store) {
    const int type = store.model_->type_;
    if (type != ChipModel::TYPE_SHOP && type != ChipModel::TYPE_WAREHOUSE) return 0;
    // room is shared by all the loads, so what one takes is gone for the next.
    int room = store.GetStockSpace(), score = 0;
    for (const auto& [item, count] : cargo.GetLoads()) {
        const bool takes = type == ChipModel::TYPE_SHOP
                               ? store.saleItem_ == item
                               : Game().itemData_[item]->category_ == ItemData::CATEGORY_GOODS;
        if (!takes || count <= 0) continue;
        const int units = std::min(count, room);
        room -= units;
        // The 1 keeps a store that takes the goods but is full in the running, behind those with
        // room. A warehouse with room for 5, offered 2 and then 4, gets 21 + 31 = 52.
        score += 1 + 10 * units;
    }
    return score;
}

void GetRidOfGoods(Human& villager) {
    Map& map = *Game().map_;
    ShortList<Ptr<Building>, 256> takers;
    for (Ptr<Building> store : map.buildings_) {
        // Written for every store, since the choice among the doors below reads it back from the
        // building.
        store->points_ = RateTaker(villager.cargo_, *store);
        if (store->points_ != 0) takers.push_back(store);
    }
    const auto [xi, yi] = villager.GetLocation();
    const Cells& doors = map.GetRouteMapDFS(xi, yi, Human::WORK_RANGE).GetDoors(takers);
    const auto best = std::ranges::max_element(
        doors, {}, [](Ptr<MapChip> door) { return door->GetBuilding()->points_; });
    // No store takes the goods, or none can be reached within WORK_RANGE.
    if (best == doors.end()) return villager.ReturnHome();
    // Nobody waits at a full shelf beyond his strength
    if (villager.power_ <= 0 && (*best)->GetBuilding()->GetStockSpace() == 0) {
        return villager.ReturnHome();
    }
    SetQueue(villager, Human::QUEUETYPE_PUT, **best);
}

// ---- With a workshop

void GoToWorkshop(Human& worker) { SetQueue(worker, Human::QUEUETYPE_WORKSHOP, *worker.workshop_); }

/// Steps out and looks round once, in case something turns up; the next time he quits.
void WaitForMaterials(Human& worker) {
    // The first time he steps out, waits, looks round and has the product chosen anew. From the
    // second on he leaves the workshop as well, from the third he steps to the other spot, and
    // from the fifth he leaves without a step.
    const int times = ++worker.factoryIdleCount_;
    if (times > 4) return worker.LeaveWorkshop();
    CommandQueue& script = worker.script_;
    const Place middle = worker.workshop_->mapchip_->GetCenter();
    const Place outside = times < 3 ? Shift(middle, 14, 7) : Shift(middle, 4, 12);
    // Within 2 pixels he counts as being there already and gets no move.
    if (SquaredDistance(worker.GetPixel(), outside) > 2 * 2) script.AddCommandMove(outside);
    if (times > 1) return worker.LeaveWorkshop();
    script.AddCommandWait(20);
    script.AddCommandHead(-1, 22);
    script.AddCommandWait(10);
    script.AddCommandChoiceProduct();
}

void SupplyFactory(Human& worker, Building& factory) {
    if (factory.productItem_ == -1) factory.SetProductItem(ChoiceProductItem(&factory));
    const int product = factory.productItem_;
    // Fetching is for a factory with no unit under way and too little for even one, cargo
    // included. Otherwise, or when no product could be chosen, he simply goes to the workshop.
    if (product != -1 && factory.productTime_ == 0 &&
        GetProductNum(product, factory, worker.cargo_) == 0) {
        if (const Ptr<Building> store = FindMaterialSource(worker)) {
            return SetQueue(worker, Human::QUEUETYPE_PICK, *store);
        }
        // With no store to go to, he waits only if nothing is finished either and he stands in the
        // factory; otherwise he goes there first.
        if (factory.stock_[product] == 0 && worker.GetBuilding() == &factory) {
            return WaitForMaterials(worker);
        }
    }
    GoToWorkshop(worker);
}

/// What lies cut comes before any cutting, and best is what just fills the hut; then the cut that has come furthest.
int RateSource(const Building& source, int room, bool hasTool) {
    // Expects a room above 0, which SupplyHut has made sure of, as the division below needs it.
    // With room for 5, 5 lying give 10000, 2 give 2800 and 10 are held at 4000. An uncut source at
    // half its logging time gives 100 + 450 = 550, but only to somebody with the tool.
    const int lying = GetYield(source);
    if (lying == room) return 10000;
    if (lying > 0) return std::min(2000 + lying * 2000 / room, 4000);
    if (!hasTool) return 0;
    const int progress = source.param_[Building::WOODPARAM_LOGGING];
    return std::min(100 + Div(progress * 900, source.model_->GetLoggingTime()), 1000);
}

Ptr<Building> ChooseSource(Building& hut, const Trade& trade, bool hasTool) {
    Ptr<Building> best;
    int bestWeight = 0;
    for (const auto& [source, distance] : hut.GetAroundBuildings()) {
        if (!trade.CanWorkAt(*source)) continue;
        const int score = RateSource(*source, hut.GetStockSpace(), hasTool);
        // Distance can turn the order round: 2200 for a little lying at the end of the range
        // becomes 660 and loses to a cut of 1000 next door.
        const int weight =
            std::max(score * GetNearnessWithin(Human::MOVE_RANGE, distance) / 100, 1);
        // The weight is at least 1 even for a source that rates 0, so the score itself must be
        // tested too.
        if (score != 0 && weight > bestWeight) {
            best = source;
            bestWeight = weight;
        }
    }
    return best;
}

void SupplyHut(Human& worker, Building& hut, const Trade& trade) {
    // The order matters: a load is brought in first, even by somebody worn out or for a full hut.
    // Then strength is checked, and then room, before any new source is sought.
    for (int item = trade.firstItem; item <= trade.lastItem; ++item) {
        if (worker.cargo_.GetPick(item) > 0) return GoToWorkshop(worker);
    }
    if (worker.power_ <= 0) return worker.ReturnHome();
    if (hut.GetStockSpace() == 0) return worker.LeaveWorkshop();

    // Standing in the hut is as good as having the tool, as he can take it along from there.
    const bool hasTool = worker.Check(trade.tool) || worker.GetBuilding() == &hut;
    if (const Ptr<Building> source = ChooseSource(hut, trade, hasTool)) {
        worker.flag_ |= trade.tool;
        SetQueue(worker, trade.errand, *source);
    } else if (hasTool) {
        // With the tool at hand and still no source, there is nothing to do here. Without it he
        // goes to the hut, where the next decision counts him as having it.
        worker.LeaveWorkshop();
    } else {
        GoToWorkshop(worker);
    }
}

// ---- Out of work

bool OffersWork(Building& workshop) {
    const ChipModel& model = *workshop.model_;
    // A workshop has one worker at most, so human_ set means taken.
    if (workshop.human_) return false;
    if (model.type_ == ChipModel::TYPE_FACTORY) return ChoiceProductItem(&workshop) != -1;
    if (model.type_ == ChipModel::TYPE_PRODUCT && workshop.GetStockSpace() == 0) return false;
    const Ptr<const Trade> trade = FindTrade(model);
    // A workplace without a trade needs no source around it; one with a trade must have at least
    // one that can be worked.
    if (!trade) return true;
    for (const auto& [source, distance] : workshop.GetAroundBuildings()) {
        if (trade->CanWorkAt(*source)) return true;
    }
    return false;
}

int GetAppeal(const Building& workshop, int distance) {
    const int percent = workshop.model_->type_ == ChipModel::TYPE_FACTORY ? FACTORY_APPEAL : 100;
    const int vacantWeeks = workshop.param_[Building::WORKPARAM_EMPTY];
    // A factory whose nearness is 60, vacant for 3 weeks: 60 * 150 / 100 + (3 - 1) * 30 = 150. The
    // lower bound of 1 keeps distant places in the draw, and the first vacant week adds nothing.
    return std::max(GetNearnessWithin(Human::WORK_RANGE, distance) * percent / 100, 1) +
           std::max(vacantWeeks - 1, 0) * APPEAL_PER_VACANT_WEEK;
}

void LookForWork(Human& villager) {
    if (villager.power_ <= 0) return villager.ReturnHome();
    const bool atHome = villager.state_ == Human::STATE_HOME;
    // Only at home is there a pause between searches: a wait of 10 turns him back nine times, and
    // the tenth call searches. Elsewhere he searches at once and goes home if that fails.
    if (atHome && villager.jobSearchWait_ > 0 && --villager.jobSearchWait_ > 0) return;
    if (ChoiceWorkshop(villager)) return;
    if (!atHome) return villager.ReturnHome();
    villager.jobSearchWait_ = JOB_SEARCH_TICKS + AppData::Random(JOB_SEARCH_TICKS);
}

// ---- Without a house

bool IsDryGround(const MapChip& cell) {
    return cell.Check(ChipModel::FLAG_GROUND) && !cell.Check(ChipModel::FLAG_RIVER);
}

bool IsCampSite(const MapChip& cell) {
    const Ptr<TerritoryData> land = cell.GetTerritoryData();
    return land && land->CheckVisible() && IsDryGround(cell) && cell.GetSlopeIndex() == -1;
}

void LookForHouse(Human& villager) {
    int& count = villager.searchHomeCount_;
    // Runs at 0, 20, 40 and so on up to 180, with the complaint at 40 alone. COMPLAINT_AT must
    // therefore be a multiple of HOME_SEARCH_PERIOD, or nobody would complain.
    if (count % HOME_SEARCH_PERIOD == 0) villager.ReturnHome(count == COMPLAINT_AT);
    count = (count + 1) % HOME_SEARCH_ROUND;
    // ReturnHome may just have found him a house, so house_ is looked at again. On dry ground he
    // stays where he is.
    if (villager.house_ || IsDryGround(*villager.GetMapChip())) return;

    const auto [xi, yi] = villager.GetLocation();
    if (const Ptr<MapChip> camp = GetCamp(*Game().map_, xi, yi)) {
        villager.script_.AddCommandMoveRoute(camp->GetCenter());
        villager.script_.AddCommandRotate(AppData::Random(2) == 0 ? Human::DIR_DOWN
                                                                  : Human::DIR_RIGHT);
    }
}

/// Moves into the nearest house that is finished and empty, if there is one.
void TakeFreeHouse(Human& villager) {
    const auto [xi, yi] = villager.GetLocation();
    int nearest = INT_MAX;
    for (Ptr<Building> house : Game().map_->modelTypeTable_[ChipModel::TYPE_HOUSE]) {
        if (house->human_ || house->IsConstructing()) continue;
        // Counted in cells along both axes: 3 across and 4 down make 7.
        const int distance =
            std::abs(house->mapchip_->xi_ - xi) + std::abs(house->mapchip_->yi_ - yi);
        if (distance < nearest) {
            villager.house_ = house;
            nearest = distance;
        }
    }
    // Both ends of the link are set together; human_ is what makes the house count as taken for
    // the next one who looks.
    if (villager.house_) villager.house_->human_ = &villager;
}

void WatchHouseRise(Human& villager) {
    villager.ChangeState(Human::STATE_NORMAL);
    const Place beside = GetSpot(*villager.house_->mapchip_, 50, 15);
    // He is near enough already, and a new route each time would only make him fidget.
    if (SquaredDistance(villager.GetPixel(), beside) <= 3) return;
    villager.script_.AddCommandMoveRoute(beside);
    villager.script_.AddCommandRotate(Human::DIR_LEFT);
}

}  // namespace

void VillagerAction(Human& villager) {
    // A worker's cargo belongs to his workshop's errands, so goods are got rid of only by somebody
    // without one.
    if (const Ptr<Building> workshop = villager.workshop_) {
        if (workshop->model_->type_ == ChipModel::TYPE_FACTORY) {
            SupplyFactory(villager, *workshop);
        } else if (const Ptr<const Trade> trade = FindTrade(*workshop->model_)) {
            SupplyHut(villager, *workshop, *trade);
        } else {
            GoToWorkshop(villager);
        }
    } else if (!villager.cargo_.IsEmpty()) {
        GetRidOfGoods(villager);
    } else if (villager.house_) {
        LookForWork(villager);
    } else {
        LookForHouse(villager);
    }
}

bool ChoiceWorkshop(Human& villager) {
    // The search starts from the house, not from where he stands, so without a house there is
    // none.
    if (!villager.house_) return false;
    ShortList<Ptr<Building>, 256> vacancies;
    ShortList<int, 256> weights;
    for (const auto& [workshop, distance] : villager.house_->GetAroundWorkshop()) {
        if (!OffersWork(*workshop)) continue;
        vacancies.push_back(workshop);
        // weights and vacancies grow together, because the number drawn from one is the index into
        // the other.
        weights.push_back(GetAppeal(*workshop, distance));
    }
    const int drawn = AppData::RandomChoice(weights);
    if (drawn == -1) return false;
    villager.SetWorkshop(vacancies[drawn]);
    villager.ChangeState(Human::STATE_NORMAL);
    return true;
}

void Human::ReturnHome(bool fukidashi) {
    ClearQueue();
    ClearScript();
    // Must be read before SetWorkshop(nullptr), after which there is no workshop to ask.
    const bool workedOutdoors = workshop_ && workshop_->Check(ChipModel::FLAG_OUTDOOR);
    SetWorkshop(nullptr);
    const bool wasHomeless = !house_;
    if (wasHomeless) TakeFreeHouse(*this);

    if (!house_) {
        ChangeState(STATE_NORMAL);
        if (fukidashi) SetFukidashi(AppData::FUKIDASHI_IEGANAI, COMPLAINT_TICKS);
        return;
    }
    // This can only be a house he had before, as TakeFreeHouse passes over those under
    // construction.
    if (house_->IsConstructing()) return WatchHouseRise(*this);
    // Already at home: errand, script and workshop are cleared by now, and no way has to be
    // walked.
    if (state_ == STATE_HOME) return;

    // Only somebody worn out at his workplace sighs, and after outdoor work he also takes a moment
    // to straighten up.
    if (state_ == STATE_WORKSHOP && power_ < 1) {
        SetFukidashi(AppData::FUKIDASHI_FOO, SIGH_TICKS);
        if (workedOutdoors) script_.AddCommandWait(STRAIGHTEN_UP_TICKS);
    }
    SetQueue(*this, QUEUETYPE_HOME, *house_);
    if (wasHomeless && !apdat_.CheckAlreadyEvent(AppData::EVENT_FIRST_HOUSE)) {
        // Counted at once, or the next one would tell it again.
        ++apdat_.eventNum_[AppData::EVENT_FIRST_HOUSE];
        script_.AddCommandEvent(AppData::EVENT_FIRST_HOUSE);
    }
}

Ptr<MapChip> GetCamp(const Map& map, int xi, int yi) {
    // Searches breadth first from the start cell, which may itself be the answer, so the result is
    // nearest in steps. Every kind of cell is passed through, water included, and there is no
    // limit but the map.
    std::bitset<MAP_SIDE_MAX * MAP_SIDE_MAX> seen;
    ShortList<Ptr<MapChip>, 1024> cells;
    const auto reach = [&](int x, int y) {
        const Ptr<MapChip> cell = map.GetCell(x, y);
        const auto bit = static_cast<size_t>(y * MAP_SIDE_MAX + x);
        // The null test must come first: beyond the edge the number is meaningless, and x = -1 in
        // row 0 would make test throw.
        if (!cell || seen.test(bit)) return;
        seen.set(bit);
        cells.push_back(cell);
    };
    reach(xi, yi);
    for (int next = 0; next < cells.Size(); ++next) {
        // A copy, not a reference into the list, since reach appends to the list and may move its
        // elements.
        const Ptr<MapChip> cell = cells[next];
        if (IsCampSite(*cell)) return cell;
        for (const auto& [dx, dy] : STEPS) reach(cell->xi_ + dx, cell->yi_ + dy);
    }
    return nullptr;
}

}  // namespace vadrin::village
