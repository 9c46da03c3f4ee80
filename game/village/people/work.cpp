/*
 * Carries the work of villagers forward by one tick at a time. Each tick function first makes sure
 * that the worker still has a place to work, then advances a counter, and at its end turns it into
 * stock or into a yield to be picked up. The counters are kept on the building, not on the worker.
 * Woodcutters and miners share their helpers through Trade, and go back and forth between the hut,
 * where the tool is put down, and the source, where the yield is taken.
 */
#include "game/village/people/work.h"

#include <algorithm>

#include "game/state/app_data.h"
#include "game/village/building.h"
#include "game/village/map.h"
#include "game/village/map_effects.h"
#include "game/village/people/errands.h"
#include "game/village/people/production.h"
#include "game/village/people/walking.h"

namespace vadrin::village {
namespace {

// Trees and mines keep their values in the same places, and their models' data too
constexpr int PROGRESS = Building::WOODPARAM_LOGGING, YIELD = Building::WOODPARAM_STOCK;
// Cut, FinishCut and GetYield use one pair of indexes for both kinds of source, so the build must
// stop if the two layouts ever part.
static_assert(PROGRESS == Building::MINEPARAM_MINING && YIELD == Building::MINEPARAM_STOCK);
constexpr int DATA_ITEM = 0, DATA_AMOUNT = 1;

constexpr int WARM_UP_FRAMES = 15;  // before kneeling, chopping and digging bring progress
constexpr int PAUSE_TICKS = 10;
constexpr int STEAM_PERIOD = 20, STEAM_FRAME = 2;
constexpr int FACTORY_CHIMNEY = 24, HOUSE_CHIMNEY = 20;  // pixels high
constexpr int AXE_HITS = 6, PICK_HITS = 8, PICK_PERIOD = 20;
constexpr int STUMP_FRAME = 1;

/// Frames a tick: the diligent work at 2.
int GetPace(const Human& worker) { return worker.GetCharacter()->GetWorkMagnifying(); }

/// A counter that goes in steps of the pace comes by the mark in this tick.
bool Passes(const Human& worker, int phase, int mark) {
    // The window is as wide as one step, so a mark is met once even when it is stepped over: at
    // pace 2, phases 5 and 7 meet mark 6 at 7. A test for equality would miss it.
    return phase >= mark && phase < mark + GetPace(worker);
}

// Needs a workshop, so callers come here only after IsEmployed has held.
int GetProgressStep(const Human& worker) {
    return worker.workshop_->GetProductSpeedRatio(
        worker.GetCharacter()->GetStatus(Character::STATUS_WRK));
}

bool IsEmployed(const Human& worker) {
    // Both ends of the link must agree: a worker may still point to a workshop that no longer
    // names him.
    return worker.workshop_ && worker.workshop_->human_ == &worker;
}

void PauseAndDecide(Human& worker) {
    worker.script_.AddCommandWait(PAUSE_TICKS / GetPace(worker));
    worker.script_.AddCommandState(Human::STATE_NORMAL);
}

void Steam(const Building& building, int height) {
    const MapChip& cell = *building.mapchip_;
    const auto [x, y] = GetSpot(cell, 35, 15);
    Game().effects_->AddEffectSteam(x, y, cell.GetAltitudeHeight() + height);
}

// ---- In the workshop

/// Only while something is being made.
void Tire(Human& worker) {
    const Ptr<Building> workshop = worker.workshop_;
    // The workshop is looked up and tested afresh, because Farm may call this after the farmer has
    // left it. A count of 0 means that no unit is under way, and costs no stamina.
    if (workshop && worker.power_ >= 1 && workshop->GetProductItem() != -1 &&
        workshop->productTime_ >= 1) {
        worker.AddStamina(Human::STAMINA_WORK);
    }
}

/// True when the unit is finished.
bool MakeProgress(const Human& worker, Building& workshop) {
    const int needed = workshop.GetProductTimeMax();
    // The cap makes the test for equality below work: 95 and a step of 10 with 100 needed gives
    // 100. The count then stays full until the caller clears it, so a finished unit can wait.
    workshop.productTime_ = std::min(workshop.productTime_ + GetProgressStep(worker), needed);
    return workshop.productTime_ == needed;
}

/// Neither the harvest nor the end of the day comes in the middle of a stroke.
bool IsSwingingHoe(const Human& worker) {
    return worker.workshop_->model_->id_ == AppData::CHIP_FARM00 &&
           Game().GetBodyFrame(AppData::RESBODY_FARM1, worker.frame_) != 0;
}

void Farm(Human& farmer, Building& field) {
    const bool working =
        field.model_->id_ == AppData::CHIP_FARM00 || farmer.frame_ >= WARM_UP_FRAMES;
    // MakeProgress must stand before IsSwingingHoe, since it also does the counting. The other way
    // round, the crop would not grow during a stroke.
    if (working && MakeProgress(farmer, field) && !IsSwingingHoe(farmer)) {
        field.AddStock(field.GetProductItem(), 1);
        field.productTime_ = 0;
    }
    if (field.GetStockSpace() == 0) farmer.LeaveWorkshop();
    if (working) Tire(farmer);
}

void StopByHut(Human& worker, const Building& hut, const Trade& trade) {
    // The tool is put down on each visit, even when the hut is full and the worker leaves for
    // good.
    worker.flag_ &= ~trade.tool;
    if (hut.GetStockSpace() == 0) return worker.LeaveWorkshop();
    PauseAndDecide(worker);
}

/// Sets out with finished goods, those made last first. False when no shop takes any.
bool CarryGoodsOut(Human& worker, Building& factory) {
    const int items = factory.stock_.Length();
    for (int i = 0; i < items; ++i) {
        // Goes once round the list from the last item made: with 5 items and the last one 3, the
        // order is 3, 4, 0, 1, 2. A last item of -1 starts at 0.
        const int item = (std::max(factory.lastFactoryItem_, 0) + i) % items;
        const int units = factory.stock_[item];
        if (units < 1 || Game().itemData_[item]->category_ != ItemData::CATEGORY_GOODS) continue;
        if (const Ptr<Building> shop = FindOutlet(factory, item)) {
            worker.cargo_.Pick(item, std::min(units, shop->GetStockSpace()), &factory);
            SetQueue(worker, Human::QUEUETYPE_PUT, *shop);
            return true;
        }
    }
    return false;
}

void BeginUnit(Human& worker, Building& factory, const ItemData& product) {
    // Asked before any material is taken, so a unit that can't be made costs nothing.
    if (GetProductNum(product.id_, factory, worker.cargo_) == 0) return PauseAndDecide(worker);
    for (const Ints& material : product.productMaterial_)
        factory.SubStock(material[0], material[1]);
    // 1 marks the materials as paid. Were it left at 0, Manufacture would come back here on the
    // next tick and take them again.
    factory.productTime_ = 1;
}

void ContinueUnit(Human& worker, Building& factory, ItemData& product) {
    if (MakeProgress(worker, factory)) {
        factory.AddStock(product.id_, 1);
        // The finished unit is in stock by now, so the count reckons with it. At -1 the next tick
        // of Manufacture tries to carry goods out before it chooses anew.
        factory.SetProductItem(GetProductNum(product.id_, factory, worker.cargo_) ? product.id_
                                                                                  : -1);
        factory.lastFactoryItem_ = product.id_;
        ++product.goodsMakes_;
    }
    if (!factory.Check(ChipModel::FLAG_OUTDOOR) &&
        Passes(worker, worker.frame_ % STEAM_PERIOD, STEAM_FRAME)) {
        Steam(factory, FACTORY_CHIMNEY);
    }
}

void Manufacture(Human& worker, Building& factory) {
    if (factory.productItem_ == -1) {
        // Finished goods go before new work. If no shop takes them, the choice of a product uses
        // up this tick, and the unit begins in the next.
        if (CarryGoodsOut(worker, factory)) return;
        factory.SetProductItem(ChoiceProductItem(&factory));
        if (factory.productItem_ == -1) worker.LeaveWorkshop();
        return;
    }
    ItemData& product = *Game().itemData_[factory.productItem_];
    if (factory.productTime_ == 0) {
        BeginUnit(worker, factory, product);
    } else {
        ContinueUnit(worker, factory, product);
    }
    Tire(worker);
}

// ---- At a tree or a mine

/// The source underfoot; or none, and the worker has turned to something else.
Ptr<Building> GetSourceOrGiveUp(Human& worker, const Trade& trade) {
    // On either way out the worker's state has been dealt with already, so a caller that gets null
    // must return at once.
    if (!IsEmployed(worker)) {
        worker.ReturnHome();
        return nullptr;
    }
    const Ptr<Building> source = worker.GetBuilding();
    if (source && trade.CanWorkAt(*source)) return source;
    worker.ChangeState(Human::STATE_NORMAL);
    return nullptr;
}

bool IsCutThrough(const Building& source) {
    return source.param_[PROGRESS] >= source.model_->GetLoggingTime();
}

void Cut(const Human& worker, Building& source) {
    int& progress = source.param_[PROGRESS];
    // Held at the full time, so that a source cut through stays so until the stroke lands and
    // FinishCut clears it.
    progress = std::min(progress + GetProgressStep(worker), source.model_->GetLoggingTime());
}

/// The worker finishes the stroke before picking anything up.
void FinishCut(Human& worker, Building& source) {
    source.param_[PROGRESS] = 0;
    source.param_[YIELD] = source.model_->data_[DATA_AMOUNT];
    source.param_[Building::WOODPARAM_FRAME] = 0;
    worker.script_.AddCommandWait(PAUSE_TICKS / GetPace(worker), false);
}

void LeaveStump(Building& tree) {
    // A stump counts down like a building site, which keeps FellTree from cutting it again while
    // it grows.
    tree.buildWait_ = tree.buildMaxWait_ = tree.model_->GetGrowthTime();
    tree.SetFrame(STUMP_FRAME);
    Game().map_->UpdateBuildingList(tree);
}

void ComeOutOfMine(Human& miner, const Building& mine) {
    // The mine's frame tells on which side the miner steps out, and which way he faces.
    if (mine.frame_ == 0) {
        miner.SetPosition(GetSpot(*mine.mapchip_, 14, 23), Human::DIR_DOWN);
    } else {
        miner.SetPosition(GetSpot(*mine.mapchip_, 46, 23), Human::DIR_RIGHT);
    }
    miner.ChangeState(Human::STATE_NORMAL);
}

}  // namespace

bool Trade::CanWorkAt(const Building& source) const {
    if (source.model_->type_ != sourceType) return false;
    // A felled tree is under construction too, but can still be worked at while wood lies there.
    // Otherwise the woodcutter would be turned away before picking it up.
    return sourceType != ChipModel::TYPE_WOODS || !source.IsConstructing() || GetYield(source) > 0;
}

Ptr<const Trade> FindTrade(const ChipModel& hut) {
    if (hut.id_ == LOGGING.hutModel) return &LOGGING;
    return hut.id_ == MINING.hutModel ? &MINING : nullptr;
}

bool IsField(const ChipModel& model) {
    return model.id_ == AppData::CHIP_FARM00 || model.id_ == AppData::CHIP_FARM01;
}

int GetYield(const Building& source) { return source.param_[YIELD]; }

void TakeYield(Human& worker, Building& source) {
    const int room = worker.workshop_ ? worker.workshop_->GetStockSpace() : 0;
    // With 5 units cut, 3 that can be carried and room for 2, the worker takes 2 and 3 stay at the
    // source. Without a workshop the room is 0, and nothing is taken.
    const int count = std::min({GetYield(source), worker.GetCarryMax(), room});
    if (count < 1) return;
    worker.cargo_.Pick(source.model_->data_[DATA_ITEM], count);
    source.param_[YIELD] -= count;
}

void WorkInWorkshop(Human& worker) {
    // IsEmployed comes first, because IsSwingingHoe reads the workshop without a test. A tired
    // farmer may still end his stroke.
    if (!IsEmployed(worker) || (worker.power_ <= 0 && !IsSwingingHoe(worker))) {
        return worker.ReturnHome();
    }
    Building& workshop = *worker.workshop_;
    const ChipModel& model = *workshop.model_;
    if (IsField(model)) {
        Farm(worker, workshop);
    } else if (const Ptr<const Trade> trade = FindTrade(model)) {
        StopByHut(worker, workshop, *trade);
    } else if (model.type_ == ChipModel::TYPE_FACTORY) {
        Manufacture(worker, workshop);
    } else {
        Tire(worker);
    }
}

void FellTree(Human& worker) {
    const Ptr<Building> tree = GetSourceOrGiveUp(worker, LOGGING);
    if (!tree) return;
    if (worker.power_ <= 0) return worker.ReturnHome();

    if (worker.frame_ >= WARM_UP_FRAMES && !tree->IsConstructing()) {
        Cut(worker, *tree);
        // At pace 1 the axe lands at frames 16 and 32, where the phase is 6. A trunk cut through
        // in between stands until then.
        if (IsCutThrough(*tree) && Passes(worker, GetAxePhase(worker.frame_), AXE_HITS)) {
            FinishCut(worker, *tree);
            // The wood is left for a later tick, after the wait that FinishCut has queued.
            return LeaveStump(*tree);
        }
        worker.AddStamina(Human::STAMINA_WORK);
    }
    if (GetYield(*tree) < 1) return;
    TakeYield(worker, *tree);
    worker.ChangeState(Human::STATE_NORMAL);
}

void DigOre(Human& worker) {
    const Ptr<Building> mine = GetSourceOrGiveUp(worker, MINING);
    if (!mine) return;
    // Ore that is all but out, or out, is not left behind
    if (worker.power_ <= 0 && !IsCutThrough(*mine) && GetYield(*mine) < 1) {
        return worker.ReturnHome();
    }

    if (worker.frame_ >= WARM_UP_FRAMES) {
        // Counted from the end of the warm-up: at pace 1 the dust rises at frame 15, and the blow
        // that can free the ore falls at 23, then 43.
        const int phase = (worker.frame_ - WARM_UP_FRAMES) % PICK_PERIOD;
        if (Passes(worker, phase, 0)) {
            const MapChip& cell = *mine->mapchip_;
            Game().effects_->AddEffectMine(cell.drawX_, cell.drawY_, 0, mine->frame_ + 20,
                                           GetPace(worker));
        }
        Cut(worker, *mine);
        // Once the ore is loose, waiting for the last blow costs no stamina.
        if (!IsCutThrough(*mine)) {
            worker.AddStamina(Human::STAMINA_WORK);
        } else if (Passes(worker, phase, PICK_HITS)) {
            return FinishCut(worker, *mine);
        }
    }
    if (GetYield(*mine) < 1) return;
    TakeYield(worker, *mine);
    ComeOutOfMine(worker, *mine);
}

void RestAtHome(Human& villager) {
    const Ptr<Building> house = villager.house_;
    if (!house || house->IsConstructing()) return villager.ChangeState(Human::STATE_NORMAL);
    villager.AddStamina(house->GetHeal());
    // Stamina is added first, so the villager gets up in the same tick in which it is full.
    if (villager.power_ >= villager.GetPowerMax()) villager.Action();
    if (villager.frame_ % STEAM_PERIOD == STEAM_FRAME) Steam(*house, HOUSE_CHIMNEY);
}

}  // namespace vadrin::village
