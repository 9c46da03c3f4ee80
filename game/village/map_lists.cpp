// The map's lists of buildings: by model, by type, by flags, and those that need a tick.
#include "game/state/app_data.h"
#include "game/village/map.h"

namespace vadrin::village {

namespace {

// True when no cell on the rim of the footprint has a route cost of 0 or more towards any side.
// Cells inside the rim are skipped, as they border only on the building itself: of a 3 by 3 house
// the middle one isn't asked. A single passable side is enough to count as connected.
bool IsCutOff(const Building& building) {
    const CellRect footprint = building.GetFootprint(), inner = footprint.Grown(-1);
    for (const auto& row : building.mapchips_) {
        for (const Ptr<MapChip> cell : row) {
            if (inner.Contains(cell->xi_, cell->yi_)) continue;
            const auto& costs = cell->neighborRouteCost_[MapChip::NROUTE_DFS];
            if (std::ranges::any_of(costs, [](int cost) { return cost >= 0; })) return false;
        }
    }
    return true;
}

}  // namespace

void Map::UpdateModelTable() {
    for (Buildings& list : modelTable_) list.Clear();
    for (Buildings& list : modelTypeTable_) list.Clear();
    for (const Ptr<Building> building : buildings_) AddToModelTable(*building);
    ClearCache();
}

// Rocks and bushes have no type.
void Map::AddToModelTable(Building& building) {
    const Ptr<TerritoryData> territory = building.GetTerritoryData();
    const ChipModel& model = *building.model_;
    // A second call for the same building changes nothing, which TakeOver relies on when land is
    // annexed. Asking modelTable_ is enough, because both tables are filled together.
    if (!territory || !territory->CheckVisible() || modelTable_[model.id_].Contains(&building))
        return;
    modelTable_[model.id_].Add(&building);
    if (model.type_ != -1) modelTypeTable_[model.type_].Add(&building);
    ClearCache();
}

// Must run while the building still has the model it was listed under, since model_ picks the
// tables to clear.
void Map::Unlist(Building& building) {
    const ChipModel& model = *building.model_;
    for (Buildings* list :
         {&buildings_, &updateBuildings_, &invalidBuildings_, &modelTable_[model.id_]})
        list->Remove(&building);
    if (model.type_ != -1) modelTypeTable_[model.type_].Remove(&building);
    ClearCache();
}

void Map::UpdateBuildingList(Building& building) {
    if (!building.IsUpdatePossible()) updateBuildings_.Remove(&building);
    else if (!updateBuildings_.Contains(&building)) updateBuildings_.Add(&building);
}

// The master list is rebuilt only after ClearCache, but the copy is refilled at each call. A loop
// over the result may therefore build or destroy, while another call with the same flag inside
// that loop would overwrite the list being walked.
Buildings& Map::GetMapChips(int flag) {
    CachedList& list = cache_[flag];
    if (!list.valid) {
        list.master.Clear();
        for (const ChipModel& model : apdat_.chipModels_) {
            if (!model.Check(flag)) continue;
            for (const Ptr<Building> building : modelTable_[model.id_]) list.master.Add(building);
        }
        list.valid = true;
    }
    return list.copy = list.master;
}

// The lists themselves stay: somebody may be going through one.
void Map::ClearCache() {
    for (auto& [flag, list] : cache_) list.valid = false;
}

void Map::ClearAroundBuildingsCache() {
    for (const Ptr<Building> building : buildings_) building->ClearAroundBuildingsCache();
}

// Counts what modelTable_ holds, so buildings on land not yet visible cost nothing, and sites
// under construction already do. Three buildings with an upkeep of 20 add 60.
int Map::GetUpkeep() const {
    int upkeep = 0;
    for (const ChipModel& model : apdat_.chipModels_)
        upkeep += model.upkeep_ * modelTable_[model.id_].Size();
    return upkeep;
}

void Map::LostwayCheck() {
    constexpr int BALLOON_TICKS = 40;
    for (const Ptr<Building> building : GetMapChips(ChipModel::FLAG_ROAD_CHECK)) {
        if (!building->IsConstructing() && IsCutOff(*building))
            building->SetFukidashi(AppData::FUKIDASHI_MICHIGANAI, BALLOON_TICKS);
    }
}

}  // namespace vadrin::village
