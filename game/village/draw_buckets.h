// The map's pixels cut into buckets, each with the cells whose pictures touch it, so that a camera finds what it
// has to draw. The map owns them and keeps them current.
#pragma once
#include <optional>
#include <vector>

#include "game/village/map_chip.h"

namespace vadrin::village {

class DrawBuckets {
public:
    static constexpr int BSP_WIDTH = 60, BSP_HEIGHT = 45;

    void CreateBspList(const Map& map);
    /// The buckets that the cell touches with what it shows now; none when it draws nothing.
    std::optional<CellRect> GetBspRect(const MapChip& cell) const;
    void RegistBsp(MapChip& cell);  // and out of the buckets that it no longer touches
    void UnregistBsp(MapChip& cell);

    int Columns() const { return columns_; }
    int Rows() const { return rows_; }
    /// The buckets under a rectangle of pixels; at least one.
    CellRect Under(int x, int y, int width, int height) const;

    std::array<int, 4> worldView_{};  // left, top, right, bottom of the map at altitude 0
    Array<Array<Cells>> bspList_;     // [row][column]; a cell stands in a bucket once

private:
    CellRect& Registered(const MapChip& cell);

    int columns_ = 0, rows_ = 0;
    Array<Array<CellRect>> registered_;  // for each cell of the map
};

}  // namespace vadrin::village
