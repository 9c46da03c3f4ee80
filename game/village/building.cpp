// A building's life: placed, built, ticking, removed.
#include "game/village/building.h"

#include "framework/media/seb.h"
#include "framework/shell/app/canvas.h"
#include "framework/text/language.h"
#include "game/state/app_data.h"
#include "game/village/map.h"
#include "game/village/map_effects.h"
#include "game/village/people/human.h"

namespace vadrin::village {

namespace {

constexpr int SMOKE_WAIT = 2;  // ticks before the end of the work: the smoke hides the change
constexpr int FINISHED_BALLOON_FRAMES = 20;
constexpr int DRUM_BEAT_TICKS = 4;

bool IsAnimated(const ChipModel& model) {
    return model.id_ == AppData::CHIP_TAIKO || model.id_ == AppData::CHIP_FIREWORKS;
}

// Gives the length of param_ for a model. The drum and the fireworks are told by id before the
// test for a shop, so they get their own layout whatever that test would say. 0 means that the
// building keeps no such numbers.
int CountParams(const ChipModel& model) {
    if (model.type_ == ChipModel::TYPE_WOODS) return Building::WOODPARAM_END;
    if (model.type_ == ChipModel::TYPE_MINE) return Building::MINEPARAM_END;
    if (model.id_ == AppData::CHIP_TAIKO) return Building::TAIKOPARAM_END;
    if (model.id_ == AppData::CHIP_FIREWORKS) return Building::FIREPARAM_END;
    if (model.type_ == ChipModel::TYPE_SHOP) return Building::SHOPPARAM_END;
    return model.Check(ChipModel::FLAG_WORKSHOP) ? Building::WORKPARAM_END : 0;
}

}  // namespace

// Starts the building afresh as this model: stock, production and param_ of the former one are
// lost. SetModelId comes here only when the model differs.
void Building::TakeModel(ChipModel& model) {
    model_ = &model;
    stock_ = CheckStockEnable() ? Ints(map_.apdat_.itemData_.Length()) : Ints();
    productItem_ = -1;
    productTime_ = 0;
    param_ = Ints(CountParams(model));
    if (model.Check(ChipModel::FLAG_VOTES)) visitors_ = Ints(12);
}

void Building::SetModelId(int id, int frame) {
    ChipModel& model = *map_.apdat_.chipModels_[id];
    // A repeated call must stop here, or it would raise buildCount_ again and remove a balloon
    // that is still showing.
    if (model_ == &model && frame == frame_) return;
    // Another frame of the same model, such as a turned building, keeps its goods and its work.
    if (model_ != &model) TakeModel(model);
    frame_ = frame;
    fukidashiNo_ = drawFukidashiNo_ = -1;
    ++model.buildCount_;
    if (model.Check(ChipModel::FLAG_VOTES))
        name_ = (Language::Japanese() ? "その" : "#") + std::to_string(model.buildCount_);
    map_.UpdateBuildingList(*this);
    if (!map_.loading_ && map_.update_) map_.ChangeMapChip();
}

// Redraw needs the anchor cell, so Cover has to come before the first change of frame.
void Building::SetFrame(int frame) {
    if (frame == frame_) return;
    if (Check(ChipModel::FLAG_LOWEST)) map_.ChangeMapChip();
    frame_ = frame;
    map_.Redraw(*mapchip_);
}

// The anchor is the bottom right cell, from which GetFootprint counts back. Both levels of
// mapchips_ must have their size before the loop writes into them by row and column.
void Building::Cover(const CellRect& footprint) {
    mapchips_ = Array<Array<Ptr<MapChip>>>(footprint.h);
    for (auto& row : mapchips_) row = Array<Ptr<MapChip>>(footprint.w);
    mapchip_ = map_.GetCell(footprint.Right(), footprint.Bottom());
    map_.ForEachCell(footprint, [&](MapChip& cell) {
        mapchips_[cell.yi_ - footprint.y][cell.xi_ - footprint.x] = &cell;
        cell.SetBuilding(*this);
    });
}

// ---- The tick

bool Building::IsUpdatePossible() const {
    // Tells whether ticks still have something to do. The drum and the fireworks go on as long as
    // they stand on the map; mapchip_ is tested first because a removed building has no model_ to
    // look at.
    return IsConstructing() || fukidashiNo_ != -1 || drawFukidashiNo_ != -1 ||
           (mapchip_ && IsAnimated(*model_));
}

bool Building::Update() {
    bool finished = false;
    if (IsConstructing())
        finished = model_->type_ == ChipModel::TYPE_WOODS ? UpdateGrowth() : UpdateConstruction();
    // The time is compared before it is raised: a balloon set for 20 ticks lasts through 20
    // updates and goes in the 21st. The one counted in painted frames is not touched here.
    if (fukidashiNo_ != -1 && fukidashiTime_++ >= fukidashiTimeMax_) {
        fukidashiNo_ = -1;
        ++fukidashiCount_;
    }
    if (model_->id_ == AppData::CHIP_TAIKO) {
        int& beat = param_[TAIKOPARAM_FRAME];
        // The remainder takes the counter back to 0 before it could overflow.
        beat = (beat + 1) % INT32_MAX;
        // Four ticks for each picture: beats 0 to 3 show frame 0, 4 to 7 frame 1, then again from
        // 0.
        SetFrame(beat / DRUM_BEAT_TICKS & 1);
    }
    if (model_->id_ == AppData::CHIP_FIREWORKS) UpdateFireworks();
    // With nothing left to do, the map's list has to learn of it.
    if (!IsUpdatePossible()) map_.UpdateBuildingList(*this);
    return finished;
}

// A felled tree grows again once its wood has been carried off. Frame 0 is the grown tree, the others lead up to it.
bool Building::UpdateGrowth() {
    // As long as felled wood lies here, the wait does not go down.
    if (param_[WOODPARAM_STOCK] != 0) return false;
    if (--buildWait_ == 0) {
        BuildEnd();
        return true;
    }
    const int stages = model_->GetSeb()->GetMaxFrame() - 1;
    const int grown = buildMaxWait_ - buildWait_;
    // With 4 frames there are 3 stages; after 30 of 90 ticks this gives 1 + 3 * 30 / 90 = frame 2.
    // The quotient stays below the number of stages, so the last frame is never passed. The test
    // for grown > 0 also keeps a buildMaxWait_ of 0 from being a divisor.
    SetFrame(1 + (grown > 0 ? stages * grown / buildMaxWait_ : 0));
    return false;
}

bool Building::UpdateConstruction() {
    AppData& game = map_.apdat_;
    // The smoke comes once, as the wait falls from 3 to 2. Work that begins with 2 ticks or fewer
    // ends without it.
    if (--buildWait_ == SMOKE_WAIT) {
        map_.ForEachCell(GetFootprint(), [&](const MapChip& cell) {
            const auto [x, y] = cell.GetCenter();
            game.effects_->AddEffectConstructSmoke(x, y, cell.GetAltitudeHeight());
        });
        game.PlaySe(AppData::RESSOUND_SND_SMOKE);
    }
    if (IsConstructing()) return false;
    BuildEnd();
    SetFukidashi(AppData::FUKIDASHI_KANRYOU, FINISHED_BALLOON_FRAMES, true);
    return true;
}

// A round: a wait of five to ten seconds, then five seconds of show with one shot.
void Building::UpdateFireworks() {
    constexpr int WAITING = 0, SHOOTING = 1;
    constexpr int LEAST_WAIT = 100, SHOT_TICK = 39, SHOW_TICKS = 99, LARGE_ONE_IN = 8;
    int &frame = param_[FIREPARAM_FRAME], &type = param_[FIREPARAM_TYPE];
    int &mode = param_[FIREPARAM_MODE], &wait = param_[FIREPARAM_SHOTFRAME];
    // A wait of 0 asks for a new round. BuildEnd leaves param_ at zeros and the end of a show sets
    // it back to 0, so both lead here in the next tick.
    if (wait == 0) {
        wait = LEAST_WAIT + AppData::Random(LEAST_WAIT);
        mode = WAITING, frame = 0;
        type =
            AppData::Random(LARGE_ONE_IN) == 0 || map_.apdat_.canvas_->CheckKeyState(Canvas::KEY_1);
        return;
    }
    ++frame;
    if (mode == WAITING) {
        // The frame count starts again at 0, so that SHOT_TICK and SHOW_TICKS are measured from
        // the start of the show.
        if (frame >= wait) mode = SHOOTING, frame = 0;
    } else if (frame == SHOT_TICK) {
        const auto [x, y] = mapchip_->GetCenter();
        const int ground = mapchip_->GetAltitudeHeight();
        const bool large = type != 0;
        map_.apdat_.effects_->AddFirework({.type = large ? Firework::BALL : Firework::ROCKET,
                                           .length = large ? 36 : 18,
                                           .start = {x + 1, y, ground + (large ? 10 : 30)},
                                           .goal = {x + 1, y, ground + 120}});
    } else if (frame >= SHOW_TICKS) {
        wait = frame = 0, mode = WAITING;
    }
}

// Two balloons run side by side, one by ticks and one by painted frames; setting one leaves the
// other alone unless its time is up. An id of -1 only clears what has run out.
void Building::SetFukidashi(int id, int time, bool draw) {
    if (drawFukidashiTime_ >= drawFukidashiTimeMax_) drawFukidashiNo_ = -1;
    if (fukidashiTime_ >= fukidashiTimeMax_) fukidashiNo_ = -1;
    if (id != -1) {
        (draw ? drawFukidashiNo_ : fukidashiNo_) = id;
        (draw ? drawFukidashiTimeMax_ : fukidashiTimeMax_) = time;
        (draw ? drawFukidashiTime_ : fukidashiTime_) = 0;
    }
    if (model_) map_.UpdateBuildingList(*this);
}

// ---- Beginning and end

// The dearest of the goods that the village can make.
int Building::ChooseSaleItem() const {
    Ptr<ItemData> best;
    for (const int id : model_->saleItems_) {
        const Ptr<ItemData> item = map_.apdat_.itemData_[id];
        // Of equal prices the earlier item stays: with 30, 50 and 50 the second is chosen.
        if (item->state_ == ItemData::STATE_COMPLETE && (!best || item->price_ > best->price_))
            best = item;
    }
    // If none is complete, the first in the list serves all the same; -1 only for an empty list.
    return best ? best->id_ : model_->saleItems_.size() > 0 ? model_->saleItems_[0] : -1;
}

// The wait is cleared first, so that the building counts as finished for everything called after
// it.
void Building::BuildEnd() {
    buildWait_ = 0;
    if (!model_) return;
    const int type = model_->type_;
    if (type == ChipModel::TYPE_WOODS) SetFrame(0);
    const CellRect footprint = GetFootprint();
    for (int yi = footprint.Bottom(); yi >= footprint.y; --yi) {
        for (int xi = footprint.Right(); xi >= footprint.x; --xi) map_.GetCell(xi, yi)->BuildEnd();
    }
    // An item already chosen is kept.
    if (type == ChipModel::TYPE_SHOP && saleItem_ == -1) saleItem_ = ChooseSaleItem();
    if (type == ChipModel::TYPE_WOODS || type == ChipModel::TYPE_MINE || IsAnimated(*model_))
        AppData::ArrayInit(param_, 0);
    if (!map_.loading_) {
        InvalidateAroundInfluence();
        if (map_.update_) map_.ChangeMapChip();
    }
    map_.UpdateBuildingList(*this);
}

void Building::ReleasePeople() {
    // human_ is emptied before the person changes state. A resident and a worker are told apart by
    // which of their links points here, and only someone who is inside at the moment is sent
    // elsewhere.
    if (const Ptr<Human> human = std::exchange(human_, nullptr)) {
        if (human->house_ == this) {
            human->house_ = nullptr;
            if (human->state_ == Human::STATE_HOME) human->ChangeState(Human::STATE_NORMAL);
        } else if (human->workshop_ == this) {
            human->workshop_ = nullptr;
            if (human->state_ == Human::STATE_WORKSHOP) human->ReturnHome();
        }
    }
    for (const Ptr<Human> visitor : map_.apdat_.humans_[Human::TYPE_TRAVELER]) {
        // Travellers on their way here lose their goal, with their queue and script, and would
        // otherwise go on towards a building that is gone.
        if (visitor->visit_ != this) continue;
        visitor->visit_ = nullptr;
        visitor->ClearQueue();
        visitor->ClearScript();
        visitor->ChangeState(Human::STATE_NORMAL);
    }
}

// Dispose must come last: the steps before it need human_ and the footprint, which it clears.
void Building::DestructEnd() {
    ReleasePeople();
    map_.ForEachCell(GetFootprint(), [](MapChip& cell) { cell.DestructEnd(); });
    map_.Unlist(*this);
    if (!map_.loading_ && map_.update_) map_.ChangeMapChip();
    Dispose();
}

void Building::Dispose() {
    model_ = nullptr;
    mapchip_ = nullptr;
    mapchips_ = nullptr;
    human_ = nullptr;
    stock_ = nullptr;
    aroundWorkshop_ = aroundBuildings_ = {};
}

// ---- What it is

bool Building::Check(int flag) const { return model_ && model_->Check(flag); }
// These read model_ without a test and may not be called after Dispose; Check may, and then says
// false.
bool Building::CheckDestruction() const { return model_->CheckDestruction(); }
int Building::GetHeight() const { return IsConstructing() ? 0 : model_->height_; }
int Building::GetUpkeep() const { return model_->upkeep_; }
int Building::GetDestructCost() const { return model_->removal_; }
int Building::GetWidthNum() const { return model_->GetWidthNum(frame_); }
int Building::GetHeightNum() const { return model_->GetHeightNum(frame_); }
int Building::GetRotateDirect() const { return model_->GetRotateDirect(frame_); }
Ptr<ResourceManager> Building::GetResource() const {
    return map_.apdat_.resChip_[AppData::CHIPTYPE_CHIP];
}
const std::string& Building::GetName() const { return isNameChange_ ? name_ : model_->name_; }
int Building::GetVisitorNum() const { return AppData::Sum(visitors_); }

// The size comes from the cells taken in Cover and not from the model, so a new frame does not
// change it. An anchor at column 6, row 4 with 2 by 2 cells gives x 5, y 3.
CellRect Building::GetFootprint() const {
    if (!mapchip_) return {};
    const int w = mapchips_[0].Length(), h = mapchips_.Length();
    return {mapchip_->xi_ - w + 1, mapchip_->yi_ - h + 1, w, h};
}

Ptr<TerritoryData> Building::GetTerritoryData() const {
    return mapchip_ ? mapchip_->GetTerritoryData() : nullptr;
}

}  // namespace vadrin::village
