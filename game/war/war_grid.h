// Who stands where, in cells of ten by ten pixels, so that a search looks at its neighbourhood only. As of the
// beginning of the step: who has fallen since is still in it.
#pragma once
#include "game/war/troops.h"

namespace vadrin::battle {

class WarGrid {
public:
    static constexpr int WARGRID_W = 10, WARGRID_H = 10;

    /// Columns along x and rows into the depth, both ends included.
    struct Area {
        int firstColumn, lastColumn, firstRow, lastRow;
    };

    explicit WarGrid(const StageData& stage);
    void Rebuild(const Fighters& fighters);  // mounts are left out

    int GetGridX(int x) const { return std::clamp(x / WARGRID_W, 0, columns_ - 1); }
    int GetGridZ(int z) const { return std::clamp(z / WARGRID_H, 0, rows_ - 1); }
    /// The whole depth of the field from a fighter's cell to `range` pixels before him.
    Area Ahead(const Fighter& fighter, int range) const;

    /// From left to right, from the front of the picture to its back, by ids.
    template <class Visit>
    void ForEach(const Area& area, Visit visit) const {
        for (int column = area.firstColumn; column <= area.lastColumn; ++column) {
            for (int row = area.firstRow; row <= area.lastRow; ++row) {
                for (const Ptr<Fighter> fighter : cells_[column * rows_ + row]) visit(*fighter);
            }
        }
    }

    /// The nearest one within `range` before a fighter in his own row; of that Fighter::TYPE_ only, unless it is -1.
    Ptr<Fighter> GetFrontFighter(const Fighter& fighter, int range, int type = -1) const;

private:
    const int columns_, rows_;
    Array<Fighters> cells_;
    Vector<int> filled_;
};

}  // namespace vadrin::battle
