/*
 * Sorts the living fighters into cells by position, and answers searches from those cells. Rebuild
 * has to run before a search, since it also writes the grid coordinates that Ahead and
 * GetFrontFighter start from. Distances are then measured with the current positions.
 */
#include "game/war/war_grid.h"

namespace vadrin::battle {

namespace {

constexpr int LINE_DEPTH = 15;

// Rounds up, 101 pixels making 11 cells, and gives at least one, so that clamping to the last cell
// works.
int CellsFor(int length, int cell) { return std::max((length + cell - 1) / cell, 1); }

}  // namespace

WarGrid::WarGrid(const StageData& stage)
    : columns_(CellsFor(stage.distance_, WARGRID_W)),
      rows_(CellsFor(stage.lines_ * LINE_DEPTH, WARGRID_H)),
      cells_(columns_ * rows_) {}

void WarGrid::Rebuild(const Fighters& fighters) {
    // Clears only the cells that were used; one that is listed twice is merely cleared twice.
    for (int cell : filled_) cells_[cell].Clear();
    filled_.Clear();
    for (const Ptr<Fighter> fighter : fighters) {
        if (fighter->type_ == Fighter::TYPE_PET || fighter->hp_ <= 0) continue;
        fighter->gridXi_ = GetGridX(TruncInt(fighter->x_));
        fighter->gridYi_ = GetGridZ(TruncInt(fighter->z_));
        filled_.Add(fighter->gridXi_ * rows_ + fighter->gridYi_);
        cells_[filled_.LastElement()].Add(fighter);
    }
}

WarGrid::Area WarGrid::Ahead(const Fighter& fighter, int range) const {
    const int x = TruncInt(fighter.x_);
    if (fighter.dir_ == Fighter::DIR_RIGHT)
        return {fighter.gridXi_, GetGridX(x + range), 0, rows_ - 1};
    return {GetGridX(x - range), fighter.gridXi_, 0, rows_ - 1};
}

Ptr<Fighter> WarGrid::GetFrontFighter(const Fighter& fighter, int range, int type) const {
    Area row = Ahead(fighter, range);
    row.firstRow = row.lastRow = fighter.gridYi_;
    Ptr<Fighter> nearest;
    // One more than the range, so that somebody at exactly `range` still counts. Of equals the
    // first visited stays.
    int least = range + 1;
    ForEach(row, [&](Fighter& other) {
        const bool ahead = (fighter.dir_ == Fighter::DIR_RIGHT && other.x_ > fighter.x_) ||
                           (fighter.dir_ == Fighter::DIR_LEFT && other.x_ < fighter.x_);
        const int distance = std::abs(TruncInt(other.x_ - fighter.x_));
        if (!ahead || distance >= least || (type != -1 && other.type_ != type)) return;
        nearest = &other;
        least = distance;
    });
    return nearest;
}

}  // namespace vadrin::battle
