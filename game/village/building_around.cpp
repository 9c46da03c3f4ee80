// A building and its surroundings: what its neighbours add to it, and what can be reached from it on foot.
#include "game/state/app_data.h"
#include "game/village/map.h"
#include "game/village/map_file.h"

namespace vadrin::village {

namespace {

// A neighbour worth 40 gives 40, 20, 10, 5 or 4, from the nearest cells to the corners.
constexpr std::array<int, 5> FALLOFF{1, 2, 4, 8, 10};  // divisors, by GetAttractionEffectPower
constexpr int CHANGE_BALLOON_FRAMES = 25;
constexpr int WORKSHOP_RANGE = 10, BUILDING_RANGE = 21;  // limits of the flood

/// The balloon for a rise; that for a fall is the next one.
int RiseBalloon(int effect) {
    // UpdateEffectValue adds 1 to this for a fall, so each pair of balloon ids has to stay side by
    // side.
    switch (effect) {
        case ChipModel::SPECEFF_HEAL: return AppData::FUKIDASHI_EFFHEAL_UP;
        case ChipModel::SPECEFF_PRODUCT: return AppData::FUKIDASHI_EFFMAKE_UP;
        case ChipModel::SPECEFF_POPULARITY: return AppData::FUKIDASHI_EFFSALE_UP;
        default: return AppData::FUKIDASHI_KANRYOU;
    }
}

}  // namespace

CellRect Building::GetAroundRect(const ChipModel& model, int x, int y, int frame, int range) {
    const CellRect footprint = FootprintOf(model, frame, x, y);
    return footprint.Grown(footprint.x == -1 ? range - 1 : range);  // a preview over the map's edge
}

CellRect Building::GetAroundRect(int range) const {
    return GetAroundRect(*model_, mapchip_->xi_, mapchip_->yi_, frame_, range);
}

// Around a single cell with range 2 the rectangle is 5 by 5: its top row gives 4 3 2 3 4, the
// second 3 1 0 1 3, the middle one 2 0 0 0 2. On longer edges the value stays at 2, however far
// the corner is.
int Building::GetAttractionEffectPower(int x, int y, int w, int h) {
    const int inX = std::min(x, w - 1 - x), inY = std::min(y, h - 1 - y);  // from the nearer edges
    if (inX == 0 || inY == 0) return std::max(4 - inX - inY, 2);
    return inX == 1 && inY == 1 ? 1 : 0;
}

// The row of the building that gains says what each neighbour is worth to it.
std::optional<Vector<Building::Effect>> Building::GetEffectValueList() const {
    // No list at all says that the building cannot gain; an empty one, that it could but has no
    // useful neighbour.
    if (IsConstructing() || model_->type_ == ChipModel::TYPE_INTERIOR ||
        GetSpec(ChipModel::SPEC_TYPE) == -1)
        return std::nullopt;
    Vector<Effect> effects;
    const CellRect ring = GetAroundRect(AROUND_RANGE);
    map_.ForEachCell(ring, [&](const MapChip& cell) {
        // This goes by cells, so a large neighbour adds its value once for each of its cells in
        // reach.
        if (cell.building_ == this || !map_.CheckLot(&cell) || cell.IsConstructing()) return;
        const int remote =
            GetAttractionEffectPower(cell.xi_ - ring.x, cell.yi_ - ring.y, ring.w, ring.h);
        // The division drops fractions: a worth of 3 at distance 3 is 3 / 8 = 0 and is left out.
        const int value =
            model_->GetAroundEffect(cell.GetModelId()) / FALLOFF.at(static_cast<size_t>(remote));
        if (value > 0) effects.Add({cell.xi_, cell.yi_, value});
    });
    return effects;
}

int Building::UpdateEffectValue(bool show) {
    // Has to be read before additionalValue_ is cleared, since the value includes it; otherwise
    // each recount would look like a rise.
    const int before = std::max(GetSpec(ChipModel::SPEC_VALUE), 0);
    additionalValue_ = 0;
    const std::optional<Vector<Effect>> effects = GetEffectValueList();
    if (!effects) return 0;
    for (const Effect& effect : *effects) additionalValue_ += effect.value;
    const int after = std::max(GetSpec(ChipModel::SPEC_VALUE), 0);
    if (show && after != before)
        SetFukidashi(RiseBalloon(GetSpec(ChipModel::SPEC_TYPE)) + (after < before),
                     CHANGE_BALLOON_FRAMES, true);
    return additionalValue_;
}

void Building::InvalidateAroundInfluence() {
    // The flag keeps a building from joining the list twice before it is worked off.
    if (!std::exchange(invalidAroundInfluence_, true)) map_.invalidBuildings_.Add(this);
}

void Building::UpdateAroundInfluence(bool show) {
    invalidAroundInfluence_ = false;
    map_.invalidBuildings_.Remove(this);
    // A building removed in the meantime has no anchor; it only leaves the list.
    if (mapchip_) UpdateEffectValue(show);
}

Ints Building::GetAroundChips(int range, bool excludeDouble) const {
    Ints counts(map_.apdat_.chipModels_.Length());
    Buildings met;
    const CellRect ring = GetAroundRect(range);
    map_.ForEachCell(ring, [&](const MapChip& cell) {
        const int column = cell.xi_ - ring.x, row = cell.yi_ - ring.y;
        // Leaves out the building's own cells: with range 1 around a single cell, only the middle
        // one of 3 by 3.
        const bool inner = column > range / 2 && row > range / 2 && column < ring.w - range &&
                           row < ring.h - range;
        if (inner || !map_.CheckLot(&cell) || cell.IsConstructing()) return;
        // Must be asked before the building joins met, or its first cell would not count either.
        if (!excludeDouble || !met.Contains(cell.building_)) ++counts[cell.GetModelId()];
        if (cell.building_) met.Add(cell.building_);
        // A free cell with a ground model counts a second time, under that model.
        if (cell.CheckSpace() && cell.groundModel_ != -1) ++counts[cell.groundModel_];
    });
    return counts;
}

// Fills the list on the first call and returns it unchanged until ClearAroundBuildingsCache marks
// it as stale. The flood goes into a route map that belongs to the whole map, so the steps are
// copied into the list at once, before another building's search overwrites them.
const Vector<Building::Reach>& Building::FindReachable(ReachList& list, int max,
                                                       bool (*wanted)(const Building&)) {
    if (list.valid) return list.entries;
    RouteMap& routes = map_.aroundRoutes_;
    routes.Flood(mapchip_->xi_, mapchip_->yi_, max);
    list.entries.Clear();
    for (const Ptr<Building> other : map_.buildings_) {
        if (!wanted(*other)) continue;
        const Ptr<MapChip> door =
            routes.GetLowestMapChip(other->mapchip_->xi_, other->mapchip_->yi_);
        if (!door) continue;
        // The steps are those to the cell before the door, not to the door itself.
        if (const auto before =
                routes.GetNearNeighborNode(door->xi_, door->yi_, MapChip::NROUTE_DFS))
            list.entries.Add({other, before->cost_ / RouteMap::ONE_STEP_COST});
    }
    list.valid = true;
    return list.entries;
}

const Vector<Building::Reach>& Building::GetAroundWorkshop() {
    return FindReachable(aroundWorkshop_, WORKSHOP_RANGE, [](const Building& other) {
        return other.CheckEnable() && other.Check(ChipModel::FLAG_WORKSHOP);
    });
}

const Vector<Building::Reach>& Building::GetAroundBuildings() {
    return FindReachable(aroundBuildings_, BUILDING_RANGE, [](const Building& other) {
        // A growing tree counts as under construction, so CheckEnable alone would leave it out.
        return (other.CheckEnable() || other.model_->type_ == ChipModel::TYPE_WOODS) &&
               other.map_.CheckLot(&other);
    });
}

}  // namespace vadrin::village
