/*
 * Answers what a cell of the map shows and how it behaves: the building on it speaks for it if
 * there is one, else its own model. What lies below is kept in underStack_, whose first layer that
 * isn't empty is the visible ground. SetBuilding hands a cell to a building, and DestructEnd takes
 * it back and builds the top layer again. BuildEnd then brings merge frames, step costs, influence
 * and neighbour lists up to date around the cell. While the map is loading it stops after merging,
 * and Map::Setup derives the rest.
 */
#include "game/village/map_chip.h"

#include "framework/text/language.h"
#include "game/state/app_data.h"
#include "game/village/map.h"
#include "game/village/map_effects.h"
#include "game/village/map_file.h"

namespace vadrin::village {

MapChip::MapChip(Map& map, int xi, int yi)
    : model_(map.apdat_.chipModels_[AppData::CHIP_EMPTY]),
      xi_(xi),
      yi_(yi),
      drawX_(AppData::GetIsometricX(xi, yi)),
      drawY_(AppData::GetIsometricY(xi, yi)),
      map_(map) {
    // No step is open until the map has worked out the costs.
    for (auto& table : neighborRouteCost_) table.fill(STEP_BLOCKED);
}

// ---- What stands on it

Ptr<ChipModel> MapChip::GetModel(bool building) const {
    // With `building` false the cell's own model is meant, which SetBuilding has set to CHIP_EMPTY
    // wherever a building stands.
    return building && building_ ? building_->model_ : model_;
}

int MapChip::GetFrame(bool building) const {
    return building && building_ ? building_->frame_ : frame_;
}
int MapChip::GetModelId(bool building) const { return GetModel(building)->id_; }
int MapChip::GetModelType(bool building) const { return GetModel(building)->type_; }
Ptr<MapChip> MapChip::GetParent() { return building_ ? building_->mapchip_ : Ptr<MapChip>(this); }
// True for the cells of a building other than its anchor; a bare cell is no child.
bool MapChip::CheckChild() const { return building_ && building_->mapchip_ != this; }
bool MapChip::Check(int flag) const { return GetModel()->Check(flag); }
bool MapChip::CheckSelect() const { return Check(ChipModel::FLAG_SELECT); }
bool MapChip::CheckSpace() const { return GetModel()->CheckSpace(GetFrame()); }
bool MapChip::CheckDestruction() const {
    return map_.CheckLot(this) && GetModel()->CheckDestruction();
}
bool MapChip::IsEmptyChip() const { return !building_ && model_->IsEmptyChip(); }
bool MapChip::IsConstructing() const { return building_ && building_->IsConstructing(); }
int MapChip::GetWidthNum() const { return GetModel()->GetWidthNum(GetFrame()); }
int MapChip::GetHeightNum() const { return GetModel()->GetHeightNum(GetFrame()); }
int MapChip::GetHeight() const { return IsConstructing() ? 0 : GetModel()->height_; }
int MapChip::GetUpkeep() const { return GetModel()->upkeep_; }
int MapChip::GetDestructCost() const { return GetModel()->removal_; }
int MapChip::GetSlopeIndex() const { return GetModel()->GetSlopeIndex(GetFrame()); }
int MapChip::GetSlopeFrame(int index) const { return GetModel()->GetSlopeFrame(index); }
int MapChip::GetRotateDirect() const { return GetModel()->GetRotateDirect(GetFrame()); }
Ptr<ResourceManager> MapChip::GetResource() const {
    return map_.apdat_.resChip_[AppData::CHIPTYPE_CHIP];
}

CellRect MapChip::GetFootprint() const {
    return building_ ? building_->GetFootprint() : FootprintOf(*model_, frame_, xi_, yi_);
}

// Counted from the footprint's first cell: in a footprint at (4, 7), the cell (5, 7) has the
// offset (1, 0).
Place MapChip::GetRelationalOffset() const {
    const CellRect footprint = GetFootprint();
    return {xi_ - footprint.x, yi_ - footprint.y};
}

Ptr<const Ints2> MapChip::GetMoveMap() const {
    const Array<Ptr<const Ints2>>& maps = GetModel()->moveMapTable_;
    // As size_t a negative frame becomes a huge number, so this one comparison turns away both
    // ends.
    return static_cast<size_t>(GetFrame()) < maps.size() ? maps[GetFrame()] : nullptr;
}

std::string MapChip::GetModelAndBuildingName() const {
    const std::string& name = GetModel()->name_;
    if (!building_ || !Check(ChipModel::FLAG_VOTES)) return name;
    return Language::LT(name) + " " + building_->name_;  // joined, it would find no translation
}

// ---- Where it lies

Place MapChip::GetCenter(int ofsX, int ofsY) const {
    return Map::GetCellCenter(xi_, yi_, ofsX, ofsY);
}

Ptr<TerritoryData> MapChip::GetTerritoryData() const {
    return territory_ == -1 ? nullptr : map_.apdat_.territoryData_[territory_];
}

Ptr<MapChip> MapChip::GetNeighbor(int direction) const {
    // at() throws on a direction outside the table, -1 included.
    const auto [dx, dy] = STEPS.at(static_cast<size_t>(direction));
    return map_.GetCell(xi_ + dx, yi_ + dy);
}

// ---- The ground below

void MapChip::AddUnderStack(int model, int frame) {
    InsertUnderStack(model, frame, underStack_.Size());
}

void MapChip::InsertUnderStack(int index) { InsertUnderStack(GetModelId(), GetFrame(), index); }

// Index 0 is the top. Beyond MAX_LAYERS the lowest layer is dropped: inserting at the top of a
// full stack loses the old bottom one, while AddUnderStack on a full stack leaves it as it was.
void MapChip::InsertUnderStack(int model, int frame, int index) {
    underStack_.InsertElementAt({std::max(model, AppData::CHIP_EMPTY), frame}, index);
    if (underStack_.Size() > MAX_LAYERS) underStack_.RemoveElementAt(MAX_LAYERS);
    UpdateGround();
}

void MapChip::RemoveUnderStack(int index) {
    underStack_.RemoveElementAt(index);
    UpdateGround();
}

bool MapChip::CheckEqualUnderStack(int model) const {
    return !underStack_.IsEmpty() && underStack_.FirstElement().model == model;
}

Ptr<ChipModel> MapChip::GetGroundModel() const {
    return groundModel_ == -1 ? nullptr : map_.apdat_.chipModels_[groundModel_];
}

// Must run after each change of the stack, because drawing and merging use the copy in
// groundModel_ and groundFrame_. Empty layers are looked through; if there is nothing else the
// model is -1, and GetGroundModel gives none.
void MapChip::UpdateGround() {
    const auto top = std::find_if(underStack_.begin(), underStack_.end(), [](const Layer& layer) {
        return layer.model != AppData::CHIP_EMPTY;
    });
    const Layer ground = top == underStack_.end() ? Layer{-1, 0} : *top;
    groundModel_ = ground.model;
    groundFrame_ = ground.frame;
}

// ---- Changes

void MapChip::SetModelId(int id, int frame) {
    const Ptr<ChipModel> model = map_.apdat_.chipModels_[std::max(id, AppData::CHIP_EMPTY)];
    if (model == model_ && frame == frame_) return;
    model_ = &*model;
    frame_ = frame;
    if (!map_.loading_ && map_.update_) map_.ChangeMapChip();
}

void MapChip::SetFrame(int frame) {
    if (building_) return building_->SetFrame(frame);
    if (frame == frame_) return;
    if (model_->Check(ChipModel::FLAG_LOWEST)) map_.ChangeMapChip();
    frame_ = frame;
    // After frame_ is set, since the cell is measured by the frame it shows now.
    map_.Redraw(*this);
}

void MapChip::SetBuilding(Building& building) {
    building_ = &building;
    // Before SetModelId overwrites the cell's own model and frame. It reads the fields directly
    // because GetModelId would already answer for the building.
    if (model_->Check(ChipModel::FLAG_GROUND)) AddUnderStack(model_->id_, frame_);
    SetModelId(AppData::CHIP_EMPTY, 0);
    map_.ChangeMapChip();
}

void MapChip::BuildEnd() {
    Merge();
    MergeAround();
    if (map_.loading_) return;
    map_.UpdateNeighborRouteCost(xi_, yi_, 1, 1);
    UpdateAroundInfluence();
    ChangeNeighborChips();
}

void MapChip::DestructEnd() {
    // Asked while building_ is still set, since Check looks at the building's model.
    if (Check(ChipModel::FLAG_DESTRUCT_EFF) && map_.destructDust_)
        map_.apdat_.effects_->AddEffectDestructRun(drawX_, drawY_, GetAltitudeHeight());
    building_ = nullptr;
    if (underStack_.IsEmpty()) {
        SetModelId(AppData::CHIP_EMPTY, 0);
        return BuildEnd();
    }
    // A copy, because the layer is removed before it is built again; otherwise it would lie
    // beneath itself.
    const Layer top = underStack_.FirstElement();
    RemoveUnderStack(0);
    map_.Build(top.model, xi_, yi_, true, top.frame);
}

// Picks the frame that fits the neighbours, for what stands here and for the ground where
// CheckSpace lets it. It changes this cell and not those around it, so MergeAround can call it
// without running on across the map.
void MapChip::Merge() {
    if (Check(ChipModel::FLAG_MERGE)) {
        const int id = GetModelId(), frame = map_.GetMergeFrame(xi_, yi_, id);
        if (building_) building_->SetModelId(id, frame);
        else SetModelId(id, frame);
    }
    const Ptr<ChipModel> ground = GetGroundModel();
    if (ground && ground->Check(ChipModel::FLAG_MERGE) && CheckSpace())
        groundFrame_ = map_.GetMergeFrame(xi_, yi_, groundModel_);
    map_.Redraw(*this);
}

void MapChip::MergeAround() {
    for (int side = 0; side < 4; ++side) {
        if (const Ptr<MapChip> neighbor = GetNeighbor(side)) neighbor->Merge();
    }
}

// Goes cell by cell, so a building with several cells in range is told several times.
void MapChip::UpdateAroundInfluence() {
    map_.ForEachCell(CellRect{xi_, yi_, 1, 1}.Grown(Building::AROUND_RANGE), [](MapChip& cell) {
        if (cell.building_) cell.building_->InvalidateAroundInfluence();
    });
}

// ---- Neighbour lists. A building's are kept by its anchor.

void MapChip::UpdateNeighborChips() {
    for (Cells& side : neighborChips_) side.Clear();
    // The lists were cleared first, so a cell that has become part of a building keeps no old
    // neighbours.
    if (CheckChild()) return;
    if (!building_) return CollectNeighborChips(*this);
    map_.ForEachCell(building_->GetFootprint(),
                     [&](const MapChip& cell) { CollectNeighborChips(cell); });
}

// Neighbours to the left and above go to the back list, those to the right and below to the front
// list, with a building's anchor standing for all its cells. Called for several cells of one
// building, it adds up: whoever touches it twice is entered once, in the list where it was found
// first.
void MapChip::CollectNeighborChips(const MapChip& from) {
    constexpr int UP = 0, RIGHT = 1, DOWN = 2, LEFT = 3;
    auto& [back, front] = neighborChips_;
    for (const int side : {LEFT, UP, RIGHT, DOWN}) {
        const Ptr<MapChip> neighbor = from.GetNeighbor(side);
        const Ptr<MapChip> found = neighbor ? neighbor->GetParent() : nullptr;
        if (!found || found == this || back.Contains(found) || front.Contains(found)) continue;
        (side == LEFT || side == UP ? back : front).Add(found);
    }
}

// The other side's lists change too, and a building's are held by its anchor, hence GetParent.
void MapChip::ChangeNeighborChips() {
    UpdateNeighborChips();
    for (int side = 0; side < 4; ++side) {
        if (const Ptr<MapChip> neighbor = GetNeighbor(side))
            neighbor->GetParent()->UpdateNeighborChips();
    }
}

}  // namespace vadrin::village
