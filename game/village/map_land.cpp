// Whose the land is, and what follows from that: new land in sight, the range of the view, gates and entrances.
#include "framework/core/tovan_math.h"
#include "game/state/app_data.h"
#include "game/village/map.h"

namespace vadrin::village {

namespace {

constexpr int HIGHWAY_TERRITORY = 1;

/// Whether new land can be reached by a step in this direction from the cell, or against it.
bool LeadsAcross(const MapChip& cell, int direction) {
    const int bridgeAlong = direction % 2 == 0 ? 2 : 1;
    if (cell.GetModelId() == AppData::CHIP_BRIDGE && cell.GetRotateDirect() == bridgeAlong)
        return true;
    const Ptr<ChipModel> underfoot = cell.CheckSpace() ? cell.GetGroundModel() : cell.GetModel();
    return !underfoot || !underfoot->Check(ChipModel::FLAG_RIVER);
}

void TakeOver(Map& map, Building& building) {
    AppData& game = map.apdat_;
    constexpr int CHEST_HINT_WAIT = 40;
    ChipModel& model = *building.model_;
    map.AddToModelTable(building);
    building.InvalidateAroundInfluence();  // its neighbours count from now on
    if (model.type_ == ChipModel::TYPE_CASKET &&
        ++game.save_->ints[AppData::SAVEI_FINDED_CASKET_COUNT] == 1)
        game.save_->ints[AppData::SAVEI_FINDED_CASKET_FUKIDASHI] = CHEST_HINT_WAIT;

    // What can be built and was not known yet can be built from now on
    if (!model.Check(ChipModel::FLAG_BUILD_ENABLE) || model.state_ != ChipModel::STATE_UNFINDED)
        return;
    model.ChangeState(ChipModel::STATE_FINDED);
    model.new_ = false;
    if (model.type_ != ChipModel::TYPE_WOODS && model.type_ != ChipModel::TYPE_MINE) return;
    const bool isWood = model.type_ == ChipModel::TYPE_WOODS;
    game.ExecEventOnce(isWood ? AppData::EVENT_FIND_WOODS_PRODUCT : AppData::EVENT_FIND_ORE_PRODUCT,
                       model.name_ + "\t" + game.itemData_[model.data_[0]]->name_);
}

}  // namespace

Ptr<TerritoryData> Map::GetTerritory(int xi, int yi) const {
    const Ptr<MapChip> cell = GetCell(xi, yi);
    return cell ? cell->GetTerritoryData() : nullptr;
}

bool Map::CheckLot(int xi, int yi) const {
    const Ptr<TerritoryData> territory = GetTerritory(xi, yi);
    return territory && territory->state_ == TerritoryData::STATE_OCCUPY;
}

bool Map::CheckLot(const MapChip* cell) const { return cell && CheckLot(cell->xi_, cell->yi_); }

bool Map::CheckLot(const Building* building) const {
    return building && CheckLot(building->mapchip_);
}

void Map::UpdateTerritoryCells() {
    for (TerritoryData& territory : apdat_.territoryData_) territory.ForgetCells();
    ForEachCell([](MapChip& cell) {
        const Ptr<TerritoryData> territory = cell.GetTerritoryData();
        if (!territory) return;
        territory->mapchips_.Add(&cell);
        territory->area_ += cell.GetSlopeIndex() == -1;
    });
    for (TerritoryData& territory : apdat_.territoryData_) territory.UpdateOutline();
}

bool Map::TouchesVillage(const TerritoryData& territory) const {
    for (const Ptr<MapChip> cell : territory.neighborMapchips_) {
        for (int side = 0; side < 4; ++side) {
            const Ptr<MapChip> neighbor = cell->GetNeighbor(side);
            if (CheckLot(neighbor) && LeadsAcross(*neighbor, side)) return true;
        }
    }
    return false;
}

// Land without a lord is bought with a deed, and stays unknown until the player has heard of deeds.
void Map::UpdateFindTerritory() {
    for (TerritoryData& territory : apdat_.territoryData_) {
        if (territory.state_ != TerritoryData::STATE_UNFINDED) continue;
        if (territory.lord_ == 0 && !apdat_.Check(AppData::FLAG_TERRITORY_TICKET)) continue;
        if (TouchesVillage(territory)) territory.ChangeState(TerritoryData::STATE_FINDED);
    }
    UpdateMapChipView();
    UpdateGatePoint();
}

// The village begins in the corner nearest to the viewer and grows away from it.
void Map::UpdateMapChipView() {
    mcViewLeft_ = columns_;
    mcViewTop_ = rows_;
    ForEachCell([&](const MapChip& cell) {
        const Ptr<TerritoryData> territory = cell.GetTerritoryData();
        if (!territory || (territory->state_ != TerritoryData::STATE_FINDED &&
                           territory->state_ != TerritoryData::STATE_OCCUPY))
            return;
        mcViewLeft_ = std::min(mcViewLeft_, cell.xi_);
        mcViewTop_ = std::min(mcViewTop_, cell.yi_);
    });
    if (mcViewLeft_ == columns_) mcViewLeft_ = mcViewTop_ = 0;  // no land at all: the whole map
    mcViewRight_ = columns_ - 1;
    mcViewBottom_ = rows_ - 1;
    UpdateViewRange();
}

void Map::UpdateViewRange() {
    const auto [x, y, w, h] = GetViewRange(mcViewLeft_, mcViewTop_, mcViewRight_, mcViewBottom_);
    viewX_ = x, viewY_ = y, viewW_ = w, viewH_ = h;
}

std::array<int, 4> Map::GetViewRange(int l, int t, int r, int b) {
    constexpr int MARGIN = 60;
    const int x = (l - b) * STEP_X - MARGIN, y = (l + t) * STEP_Y - MARGIN;
    return {x, y, (r - t) * STEP_X + SIZE_W + MARGIN - x, (r + b) * STEP_Y + MARGIN - y};
}

// A gate stands at each end of what can be seen of a highway.
void Map::UpdateGatePoint() {
    struct Point {
        int xi, yi, frame;
        bool operator==(const Point&) const = default;
    };
    Vector<Point> points;
    for (const CellRect& way : highway_) {
        if (!TovanMath::CheckHitRect(way.x, way.y, way.w, way.h, mcViewLeft_, mcViewTop_,
                                     mcViewRight_ - mcViewLeft_ + 1,
                                     mcViewBottom_ - mcViewTop_ + 1))
            continue;
        const int top = std::max(way.y, mcViewTop_), bottom = std::min(way.Bottom(), mcViewBottom_);
        const int frame = top == bottom ? 1 : 0;
        points.Add({std::max(way.x, mcViewLeft_), top, frame});
        points.Add({std::min(way.Right(), mcViewRight_), bottom, frame});
    }
    for (const Ptr<Building> gate : GetTypeMapChips(ChipModel::TYPE_GATE)) {
        if (!points.Remove(Point{gate->mapchip_->xi_, gate->mapchip_->yi_, gate->frame_}))
            Destruct(gate->mapchip_);
    }
    for (const Point& point : points) {
        MapChip& cell = *GetCell(point.xi, point.yi);
        if (!cell.Check(ChipModel::FLAG_BUILDING)) cell.InsertUnderStack(0);
        Build(AppData::CHIP_GATE, point.xi, point.yi, true, point.frame);
    }
}

// Where a road of the village meets the highway, twice as many come in as over the grass.
void Map::UpdateEntrance() {
    entrance_.Clear();
    entrancePointTotal_ = 0;
    for (const Ptr<MapChip> cell : apdat_.territoryData_[HIGHWAY_TERRITORY]->mapchips_) {
        // The view's first column and first row don't count
        if (cell->xi_ <= mcViewLeft_ || cell->yi_ <= mcViewTop_) continue;
        if (cell->GetModelType() != ChipModel::TYPE_ROAD) continue;
        int weight = 0;
        for (int side = 0; side < 4; ++side) {
            const Ptr<MapChip> neighbor = cell->GetNeighbor(side);
            if (!CheckLot(neighbor)) continue;
            weight = std::max(weight, neighbor->GetModelType() == ChipModel::TYPE_ROAD ? 2 : 1);
        }
        if (weight == 0) continue;
        entrance_.Add({cell->xi_, cell->yi_, weight});
        entrancePointTotal_ += weight;
    }
}

void Map::AnnexLand(const TerritoryData& land) {
    for (const Ptr<MapChip> cell : land.mapchips_) {
        if (cell->GetModelId() == AppData::CHIP_FENCE) {
            const Ptr<ChipModel> ground = cell->GetGroundModel();
            if (!ground || !ground->Check(ChipModel::FLAG_RIVER)) Destruct(cell, true);
        } else if (cell->Check(ChipModel::FLAG_FIRE) && cell->GetBuilding()) {
            Destruct(cell, true);
            Build(AppData::CHIP_FIRE, cell->xi_, cell->yi_, true);
        } else if (cell->GetBuilding() && !cell->CheckChild()) {
            TakeOver(*this, *cell->GetBuilding());
        }
    }
    ClearCache();
    const auto [x, y, w, h] = land.rect_;
    UpdateNeighborRouteCost(x, y, w, h);
    UpdateFindTerritory();
    ChangeMapChip();
}

}  // namespace vadrin::village
