// Putting things on the map and taking them away, and the pictures by which neighbours join.
#include "framework/core/log.h"
#include "game/state/app_data.h"
#include "game/village/map.h"
#include "game/village/map_file.h"
#include "game/village/river_patterns.h"

namespace vadrin::village {

namespace {

RiverPatterns riverPatterns;  // of the data set, the same for every map

bool IsRiver(const ChipModel* model) { return model && model->Check(ChipModel::FLAG_RIVER); }

/// Whether a road, or a fence, reaches over to this neighbour.
bool Joins(const ChipModel& model, const MapChip& neighbor) {
    if (model.type_ == ChipModel::TYPE_ROAD && neighbor.Check(ChipModel::FLAG_ROAD_CONNECT))
        return true;
    return neighbor.GetModelId() == model.id_ ||
           (neighbor.CheckSpace() && neighbor.groundModel_ == model.id_);
}

}  // namespace

void Map::LoadRiverPattern(const Bytes& source) {
    riverPatterns = RiverPatterns(std::string(source.begin(), source.end()));
}

Ptr<MapChip> Map::Build(int buildId, int xi, int yi, bool skipConstruction) {
    return Build(buildId, xi, yi, skipConstruction, apdat_.chipModels_[buildId]->frame_);
}

Ptr<MapChip> Map::Build(int buildId, int xi, int yi, bool skipConstruction, int frame) {
    ChipModel& model = *apdat_.chipModels_[buildId];
    const Ptr<MapChip> cell = GetCell(xi, yi);
    if (const int sloped = cell ? model.GetSlopeFrame(cell->GetSlopeIndex()) : -1; sloped != -1)
        frame = sloped;
    frame = KnownFrame(model, frame);

    const CellRect footprint = FootprintOf(model, frame, xi, yi);
    if (!CheckDataRange(footprint)) {
        Log::Always("model " + std::to_string(buildId) + " doesn't fit into the map at " +
                    std::to_string(xi) + ", " + std::to_string(yi));
        return nullptr;
    }
    if (model.Check(ChipModel::FLAG_BUILDING)) {
        Erect(model, frame, footprint, skipConstruction);
    } else {
        cell->SetModelId(buildId, frame);
        cell->BuildEnd();
    }
    return cell;
}

void Map::Erect(ChipModel& model, int frame, const CellRect& footprint, bool skipConstruction) {
    ForEachCell(footprint, [&](MapChip& cell) {
        if (cell.building_) Destruct(&cell);
    });
    Building& building = *everBuilt_.emplace_back(std::make_unique<Building>(*this));
    building.SetModelId(model.id_, frame);
    building.buildWait_ = building.buildMaxWait_ = model.buildWait_;
    building.Cover(footprint);
    buildings_.Add(&building);
    UpdateBuildingList(building);
    if (!loading_) AddToModelTable(building);

    if (skipConstruction || !building.IsConstructing()) return building.BuildEnd();
    if (loading_) return;
    // A building site blocks the way at once; its neighbours turn to it when it is finished
    UpdateNeighborRouteCost(footprint.x, footprint.y, footprint.w, footprint.h);
    ForEachCell(footprint, [&](MapChip& cell) {
        cell.ChangeNeighborChips();
        Redraw(cell);
    });
}

void Map::Destruct(MapChip* chip, bool notEmpty) {
    if (!chip) return;
    const CellRect footprint = chip->GetFootprint();
    if (chip->building_) chip->building_->DestructEnd();
    else chip->DestructEnd();
    ForEachCell(footprint, [&](MapChip& cell) {
        if (notEmpty && cell.IsEmptyChip()) Build(AppData::CHIP_GROUND, cell.xi_, cell.yi_, true);
    });
    if (!loading_) ChangeMapChip();
}

void Map::ChangeMapChip() { apdat_.resetOffscreen_ = true; }

void Map::Redraw(MapChip& cell) {
    if (!loading_) buckets_.RegistBsp(cell);
}

void Map::UpdateNeighborChips() {
    ForEachCell([](MapChip& cell) { cell.UpdateNeighborChips(); });
}

// Sixteen pictures: a bit for each side that is not joined, less one; joined all round is the last.
int Map::GetMergeFrame(int xi, int yi, int modelId) const {
    const Ptr<MapChip> cell = GetCell(xi, yi);
    if (!cell) return 0;
    const ChipModel& model = *apdat_.chipModels_[modelId];
    if (!model.Check(ChipModel::FLAG_MERGE)) return -1;
    if (const int sloped = model.GetSlopeFrame(cell->GetSlopeIndex()); sloped != -1) return sloped;
    if (IsRiver(&model)) return GetRiverFrame(xi, yi);

    int ends = 0;
    for (int side = 0; side < 4; ++side) {
        const Ptr<MapChip> neighbor = cell->GetNeighbor(side);
        if (!neighbor || !Joins(model, *neighbor)) ends |= 1 << side;
    }
    return ends != 0 ? ends - 1 : 15;
}

// The river goes on beyond the map, and under a bridge.
int Map::GetRiverFrame(int xi, int yi) const {
    RiverPatterns::Banks banks;
    banks.fill(RiverPatterns::WATER);
    ForEachCell({xi - 1, yi - 1, 3, 3}, [&](const MapChip& cell) {
        if (IsRiver(cell.GetModel()) || IsRiver(cell.GetGroundModel())) return;
        banks[static_cast<size_t>((cell.yi_ - yi + 1) * 3 + cell.xi_ - xi + 1)] =
            RiverPatterns::LAND;
    });
    return riverPatterns.GetFrame(banks);
}

}  // namespace vadrin::village
