/*
 * Decides whether a model, turned to some frame, can stand with its anchor on a given cell, and
 * puts a refusal into words for the player. GetBuildPossible walks the footprint and hands its
 * cells to the private checks for paving, slope, bridge ends and covering; a refusal ends the walk
 * at once. Placement holds references to the map and the model and changes neither, so it must not
 * outlive them.
 */
#include "game/screen/hands/placement.h"

#include "game/state/app_data.h"
#include "game/village/map.h"

namespace vadrin::form {

const char* GetBuildImpossibleExplain(int info) {
    switch (info) {
        case BUILDINFO_NG: return "そこには建てられません";
        case BUILDINFO_YET: return "そこにはまだ建てられません";
        case BUILDINFO_EXIST: return "施設と重なっています";
        case BUILDINFO_WALL: return "壁と重なっています";
        case BUILDINFO_EQUAL_PLACE: return "同じ場所に配置替えは出来ません";
        case BUILDINFO_NO_ROAD: return "道路に面していません";
        case BUILDINFO_BRIDGE_NO_LAND: return "橋は陸に接続して下さい";
        case BUILDINFO_SLOPE: return "坂には建てられません";
        case BUILDINFO_UNSLOPE: return "坂以外には建てられません";
        default: return "";
    }
}

/// The first cell that objects gives the reason, from the anchor backwards.
BuildInfo Placement::GetBuildPossible(int xi, int yi, bool once) const {
    // The anchor has the highest x and y of the footprint: a model 2 wide and 3 high on (5, 7)
    // covers x 4 to 5 and y 5 to 7.
    const int columns = once ? 1 : model.GetWidthNum(frame),
              rows = once ? 1 : model.GetHeightNum(frame);
    const CellRect vacated = replace ? replace->GetFootprint() : CellRect();
    for (int y = yi; y > yi - rows; --y) {
        for (int x = xi; x > xi - columns; --x) {
            if (!map.CheckLot(x, y)) return BUILDINFO_NG;
            // Comes after CheckLot, so even a vacated cell must be on the village's land. Skipping
            // the rest lets a facility move by less than its own size.
            if (vacated.Contains(x, y)) continue;
            const MapChip& cell = *map.GetCell(x, y);
            const ChipModel& standing = *cell.GetModel();
            if (model.IsEmptyChip() && !cell.IsEmptyChip()) return BUILDINFO_NG;
            if (&standing == &model) return BUILDINFO_EXIST;
            if (PavesGround(cell)) return BUILDINFO_OK;
            if (!standing.Check(ChipModel::FLAG_GROUND) && !standing.CheckDestruction())
                return BUILDINFO_NG;
            // BUILDINFO_OK is 0, so this holds for a refusal alone.
            if (const BuildInfo slope = FitsSlope(cell)) return slope;
            // The ends are counted from the anchor, not from the cell at hand.
            if (model.id_ == AppData::CHIP_BRIDGE && !ReachesBank(xi, yi))
                return BUILDINFO_BRIDGE_NO_LAND;
            if (const BuildInfo cover = MayCover(standing)) return cover;
        }
    }
    return BUILDINFO_OK;
}

/// A road may take the place of what leaves its ground in sight, if that ground will bear it. Never of a building.
bool Placement::PavesGround(const MapChip& cell) const {
    if (model.type_ != ChipModel::TYPE_ROAD || cell.GetBuilding() || !cell.CheckSpace())
        return false;
    // -1: there is no ground model beneath. The same model beneath would make the paving
    // pointless.
    if (cell.groundModel_ == -1 || cell.groundModel_ == model.id_) return false;
    if (model.buildGrounds_.size() == 0)
        return cell.GetGroundModel()->type_ == ChipModel::TYPE_ROAD;
    return AppData::Search(model.buildGrounds_, cell.groundModel_) != -1;
}

BuildInfo Placement::FitsSlope(const MapChip& cell) const {
    const int slope = cell.GetSlopeIndex();
    // A mine needs exactly the slope that its frame is made for.
    if (model.type_ == ChipModel::TYPE_MINE && slope != model.GetSlopeIndex(frame))
        return BUILDINFO_UNSLOPE;
    // -1 from GetSlopeIndex is no slope, which suits all but mines; a slope needs a model with a
    // frame for it.
    return slope != -1 && model.GetSlopeFrame(slope) == -1 ? BUILDINFO_SLOPE : BUILDINFO_OK;
}

BuildInfo Placement::MayCover(const ChipModel& standing) const {
    // A better house takes over the resident of a poorer one; one that is moved brings its own.
    if (model.type_ == ChipModel::TYPE_HOUSE && standing.type_ == ChipModel::TYPE_HOUSE)
        return !replace && standing.price_ < model.price_ ? BUILDINFO_OK : BUILDINFO_EXIST;
    // A list of grounds is final: roads and FLAG_BUILD_OVER count only for models without one.
    if (model.buildGrounds_.size() > 0)
        return AppData::Search(model.buildGrounds_, standing.id_) != -1 ? BUILDINFO_OK
                                                                        : BUILDINFO_NG;
    if (standing.type_ == ChipModel::TYPE_ROAD || standing.Check(ChipModel::FLAG_BUILD_OVER))
        return BUILDINFO_OK;
    // Refused either way; the flag only picks the reason.
    return standing.Check(ChipModel::FLAG_BUILD_ENABLE) ? BUILDINFO_EXIST : BUILDINFO_NG;
}

bool Placement::ReachesBank(int xi, int yi) const {
    const int direction = model.GetRotateDirect(frame);
    auto holds = [&](int towards) {
        const auto [dx, dy] = STEPS.at(static_cast<size_t>(towards));
        const Ptr<MapChip> end = map.GetCell(xi + dx, yi + dy);
        if (!end) return false;
        if (end->GetModelId() == AppData::CHIP_BRIDGE && end->GetRotateDirect() == direction)
            return true;
        // What lies beneath decides, if there is such ground; otherwise the cell's own model does.
        const Ptr<ChipModel> ground = end->CheckSpace() ? end->GetGroundModel() : nullptr;
        return !(ground ? ground : end->GetModel())->Check(ChipModel::FLAG_RIVER);
    };
    return holds(direction) || holds(Opposite(direction));
}

}  // namespace vadrin::form
