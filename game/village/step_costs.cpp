// What a step from a cell to its neighbour costs, and the map's searches over these costs.
#include "game/state/app_data.h"
#include "game/village/map.h"

namespace vadrin::village {

namespace {

constexpr int FOREIGN_LAND_COST = 100;  // on top of a blocked step's price

/// People step down by one level of a walk map, never up.
bool IsWalkable(int fall) { return fall == 0 || fall == 1; }

// Woods under construction are left out and do not block a step as a site does.
bool IsBuildingSite(const MapChip& cell) {
    return cell.IsConstructing() && cell.GetModelType() != ChipModel::TYPE_WOODS;
}

}  // namespace

// A walk map has a border of one position around the footprint.
int MapChip::GetFall(int direction) const {
    // Without a walk map the cell is level on all sides.
    const Ptr<const Ints2> levels = GetMoveMap();
    if (!levels) return 0;
    const auto [x, y] = building_ ? GetRelationalOffset() : Place{};
    const auto [dx, dy] = STEPS[static_cast<size_t>(direction)];
    // The border shifts all positions by one: for the cell at offset (1, 0) and a step to the
    // right, this is levels[1][2] - levels[1][3]. A positive result leads down.
    return (*levels)[y + 1][x + 1] - (*levels)[y + 1 + dy][x + 1 + dx];
}

std::array<int, MapChip::NROUTE_END> MapChip::GetStepCosts(int direction, const MapChip& to) const {
    constexpr int STEP = RouteMap::ONE_STEP_COST;
    // The cell's own walk map already forbids leaving on this side, so its own model sets the
    // price and the neighbour is not looked at.
    if (!IsWalkable(GetFall(direction))) return {STEP_BLOCKED, GetModel()->cost2_ * STEP};

    const bool site = IsBuildingSite(*this) || IsBuildingSite(to);
    // Cells of one building do not block each other as a site. The neighbour's fall is seen from
    // the far end, hence the minus: 0 inside and 1 on its border gives -1, turned into a step down
    // by 1, which is allowed.
    if ((site && building_ != to.building_) || !IsWalkable(-to.GetFall(Opposite(direction)))) {
        const Ptr<ChipModel> obstacle =
            site ? map_.apdat_.chipModels_[AppData::CHIP_KOUZI] : to.GetModel();
        const Ptr<TerritoryData> territory = to.GetTerritoryData();
        const bool foreign = !territory || !territory->CheckVisible();
        // A `cost2_` of 5 on foreign land gives (5 + 100) * 10 = 1050. The prices are stored as
        // int16_t, so with this surcharge `cost2_` may be 3176 at most.
        return {STEP_BLOCKED, (obstacle->cost2_ + (foreign ? FOREIGN_LAND_COST : 0)) * STEP};
    }
    const Ptr<ChipModel> ground = to.CheckSpace() ? to.GetGroundModel() : nullptr;
    // The dearer of the two counts: 1 for the cell and 3 for its ground make 30, while the first
    // table keeps the plain step.
    return {STEP, std::max(to.GetModel()->cost1_, ground ? ground->cost1_ : 0) * STEP};
}

void MapChip::UpdateNeighborRouteCost() {
    for (int side = 0; side < 4; ++side) {
        const Ptr<MapChip> to = GetNeighbor(side);
        const std::array<int, NROUTE_END> costs =
            to ? GetStepCosts(side, *to) : std::array<int, NROUTE_END>{STEP_OFF_MAP, STEP_OFF_MAP};
        for (size_t table = 0; table < costs.size(); ++table)
            neighborRouteCost_[table][static_cast<size_t>(side)] =
                static_cast<int16_t>(costs[table]);
    }
}

void Map::UpdateNeighborRouteCost() { UpdateNeighborRouteCost(0, 0, columns_, rows_); }

void Map::UpdateNeighborRouteCost(int x, int y, int w, int h) {
    const CellRect rect{x, y, w, h};
    // The neighbours' prices depend on the changed cells too, so a border of one cell is updated
    // with them. Its corners share no side with the area: around (2, 2), cell (1, 2) is updated
    // and (1, 1) is skipped.
    ForEachCell(rect.Grown(1), [&](MapChip& cell) {
        const bool corner = !rect.Contains(cell.xi_, y) && !rect.Contains(x, cell.yi_);
        if (!corner) cell.UpdateNeighborRouteCost();
    });
    ClearAroundBuildingsCache();
}

const RouteMap& Map::GetRouteMapDFS(int xi, int yi, int max) {
    routeMap_.Flood(xi, yi, max);
    return routeMap_;
}

const RouteMap& Map::GetRouteMap(int xi1, int yi1, int xi2, int yi2, int priorityDir, bool force) {
    routeMap_.Search(xi1, yi1, xi2, yi2, priorityDir, RouteMap::C3TYPE_DEFAULT);
    // Blocked steps are tried only when no open way exists, however long that way is. The second
    // search replaces the first one's result.
    if (force && CheckDataRange(xi2, yi2) && routeMap_.GetGoal()[0] == -1)
        routeMap_.Search(xi1, yi1, xi2, yi2, priorityDir, RouteMap::C3TYPE_FORCE);
    return routeMap_;
}

}  // namespace vadrin::village
