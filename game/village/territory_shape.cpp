// What a territory makes of the cells that the map has given it.
#include "game/state/tables/chip_model.h"
#include "game/state/tables/territory_data.h"
#include "game/village/map_chip.h"

namespace vadrin::data {

// Works out which of the territory's own cells lie on its border, and the rectangle around all of
// them. Without cells both lists end up empty, while `rect_` keeps its former value.
void TerritoryData::UpdateOutline() {
    neighborMapchips_.Clear();
    outlines_.Clear();
    if (mapchips_.IsEmpty()) return;
    int left = INT32_MAX, top = INT32_MAX, right = 0, bottom = 0;
    for (const Ptr<MapChip> cell : mapchips_) {
        left = std::min(left, cell->xi_), right = std::max(right, cell->xi_);
        top = std::min(top, cell->yi_), bottom = std::max(bottom, cell->yi_);
        int sides = 0;
        for (int side = 0; side < 4; ++side) {
            const Ptr<MapChip> neighbor = cell->GetNeighbor(side);
            // One bit for each side: foreign cells on sides 1 and 3 give 2 + 8 = 10. The edge of
            // the map has no neighbour and so draws no border.
            if (neighbor && neighbor->territory_ != id_) sides |= 1 << side;
        }
        if (sides == 0) continue;
        neighborMapchips_.Add(cell);
        outlines_.Add({cell->xi_, cell->yi_, sides});
    }
    rect_ = {left, top, right - left + 1, bottom - top + 1};
}

// Reads `rect_`, so UpdateOutline has to run first. Takes the ground cell without a river that
// lies nearest to the middle; of equals the first stays, and without such a cell `center_` is
// unchanged.
void TerritoryData::UpdateCenter() {
    const auto [left, top, width, height] = rect_;
    const int middleX = left + (width - 1) / 2, middleY = top + (height - 1) / 2;
    int nearest = INT32_MAX;
    for (const Ptr<MapChip> cell : mapchips_) {
        if (!cell->Check(ChipModel::FLAG_GROUND) || cell->Check(ChipModel::FLAG_RIVER)) continue;
        const int dx = cell->xi_ - middleX, dy = cell->yi_ - middleY;
        if (dx * dx + dy * dy >= nearest) continue;
        nearest = dx * dx + dy * dy;
        center_ = {cell->xi_, cell->yi_};
    }
}

}  // namespace vadrin::data
