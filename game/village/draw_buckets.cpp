/*
 * Sorts the cells of a map into a grid of pixel buckets by the area their pictures cover.
 * CreateBspList sizes the grid and enters the cells; later changes come through RegistBsp, which
 * has GetBspRect measure the cell anew and moves it if its rectangle of buckets has changed.
 * registered_ remembers where a cell was entered and must stay in step with bspList_, because
 * removal goes by that record.
 */
#include "game/village/draw_buckets.h"

#include "framework/media/seb.h"
#include "game/state/app_data.h"
#include "game/village/map.h"

namespace vadrin::village {

namespace {

std::optional<AppData::Box> PictureBox(const ChipModel* model, int frame) {
    const Ptr<Seb> seb = model ? model->GetSeb() : nullptr;
    if (!seb) return std::nullopt;
    return seb->GetBoundingRect(frame);
}

template <class Visit>
void ForEachBucket(Array<Array<Cells>>& buckets, const CellRect& rect, Visit visit) {
    for (int row = rect.y; row <= rect.Bottom(); ++row) {
        for (int column = rect.x; column <= rect.Right(); ++column) visit(buckets[row][column]);
    }
}

}  // namespace

void DrawBuckets::CreateBspList(const Map& map) {
    const int lastColumn = map.GetWidthNum() - 1, lastRow = map.GetHeightNum() - 1;
    worldView_ = {-lastRow * Map::STEP_X, 0, (lastColumn + 2) * Map::STEP_X,
                  (lastColumn + lastRow + 2) * Map::STEP_Y};
    const auto [left, top, right, bottom] = worldView_;
    // Rounded up, so that a strip at the edge gets a bucket too. A map of 10 by 10 cells spans
    // -270 to 330 and 0 to 300 pixels: 10 columns and 7 rows.
    columns_ = (right - left + BSP_WIDTH - 1) / BSP_WIDTH;
    rows_ = (bottom - top + BSP_HEIGHT - 1) / BSP_HEIGHT;
    bspList_ = Array<Array<Cells>>(rows_);
    for (Array<Cells>& row : bspList_) row = Array<Cells>(columns_);
    registered_ = Array<Array<CellRect>>(map.GetHeightNum());
    for (Array<CellRect>& row : registered_) row = Array<CellRect>(map.GetWidthNum());
    map.ForEachCell([&](MapChip& cell) { RegistBsp(cell); });
}

// Pixels beyond the map fall into the buckets at its edge. The pixel at x + width still counts:
// with the left edge at -270, x = -250 and width = 59 reach from column 0 to column 1.
CellRect DrawBuckets::Under(int x, int y, int width, int height) const {
    auto column = [&](int at) {
        return AppData::Clamp((at - worldView_[0]) / BSP_WIDTH, 0, columns_ - 1);
    };
    auto row = [&](int at) {
        return AppData::Clamp((at - worldView_[1]) / BSP_HEIGHT, 0, rows_ - 1);
    };
    return {column(x), row(y), std::max(column(x + width) - column(x) + 1, 1),
            std::max(row(y + height) - row(y) + 1, 1)};
}

std::optional<CellRect> DrawBuckets::GetBspRect(const MapChip& cell) const {
    // A building site hides its ground; a growing tree doesn't
    const bool site = cell.IsConstructing() && cell.GetModelType() != ChipModel::TYPE_WOODS;
    const auto pictures = AppData::CompositeRect(
        site ? std::nullopt : PictureBox(cell.GetGroundModel(), cell.groundFrame_),
        cell.CheckChild() ? std::nullopt : PictureBox(cell.GetModel(), cell.GetFrame()));
    if (!pictures) return std::nullopt;
    const auto [x, y, w, h] = *pictures;
    // At least the cell's own 60 by 29 pixels, even if its picture is smaller. The -1 makes right
    // and bottom the last pixels covered, as Under expects.
    const int left = std::min(x, 0), right = std::max(x + w, Map::SIZE_W) - 1;
    const int top = std::min(y, 0), bottom = std::max(y + h, Map::SIZE_H) - 1;
    return Under(cell.GetDrawX() + left, cell.GetDrawY() + top, right - left, bottom - top);
}

CellRect& DrawBuckets::Registered(const MapChip& cell) { return registered_[cell.yi_][cell.xi_]; }

void DrawBuckets::RegistBsp(MapChip& cell) {
    // Before CreateBspList there are no buckets; it will enter the cell as it looks then.
    if (registered_.IsNone()) return;
    const CellRect rect = GetBspRect(cell).value_or(CellRect{});
    if (rect == Registered(cell)) return;
    UnregistBsp(cell);
    Registered(cell) = rect;
    ForEachBucket(bspList_, rect, [&](Cells& bucket) { bucket.Add(&cell); });
}

// Goes by the recorded rectangle, since the cell may already show something else. The record is
// emptied as well, so a second call finds nothing to remove.
void DrawBuckets::UnregistBsp(MapChip& cell) {
    ForEachBucket(bspList_, std::exchange(Registered(cell), {}),
                  [&](Cells& bucket) { bucket.Remove(&cell); });
}

}  // namespace vadrin::village
