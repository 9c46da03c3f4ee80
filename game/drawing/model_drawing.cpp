/*
 * Draws a chip model's layers from far to near, varies its look from cell to cell, and works out
 * where it stands inside a given box.
 */
#include "game/drawing/model_drawing.h"

#include <limits>

#include "framework/media/resource_manager.h"
#include "game/state/app_data.h"
#include "game/village/building.h"
#include "game/village/map.h"

namespace vadrin::village {

void DrawChipModel(Graphics& g, const ChipModel& model, int x, int y, int frame, bool centering) {
    const Seb& seb = *model.GetSeb();
    if (centering) y += Map::SIZE_H - seb.GetBRect(frame).Bottom();

    // A frame has few parts, and no two of them lie at one depth: the farthest that is left comes next.
    const Ints2& parts = model.depthLayers_[frame];
    int drawn = std::numeric_limits<int>::min();
    for (int count = 0; count < parts.Length(); ++count) {
        Ptr<const Ints> next;
        for (const Ints& part : parts) {
            const int depth = part[ChipModel::DLAY_DEPTH];
            if (depth > drawn && (!next || depth < (*next)[ChipModel::DLAY_DEPTH])) next = &part;
        }
        drawn = (*next)[ChipModel::DLAY_DEPTH];
        // The high 16 bits are the first layer, the low 16 the end, which isn't drawn: 0x00020005
        // gives layers 2, 3 and 4.
        const int run = (*next)[ChipModel::DLAY_LAYER];
        for (int layer = run >> 16; layer < (run & 0xFFFF); ++layer) {
            seb.DrawFrame(g, x, y, model.GetResource()->img, frame, layer);
        }
    }
}

void DrawChipModel(Graphics& g, const ChipModel& model, int x, int y, bool centering) {
    DrawChipModel(g, model, x, y, std::max(model.frame_, 0), centering);
}

int GetLook(const ChipModel& model, int frame, const MapChip& cell) {
    constexpr int DRUM_BEATS = 2;
    const int own = model.id_ == AppData::CHIP_TAIKO ? DRUM_BEATS : model.rotate_.Length();
    // A model without directions has own 0 and leaves here whatever the frame, so the division
    // below never meets a zero.
    if (frame < 0 || frame >= own) return frame;
    const int looks = std::ssize(model.depthLayers_) / own;
    // With 2 own frames out of 8 there are 4 looks; cell (3, 1) gives (3 + 2) % 4 = 1, so frame 1
    // becomes 1 + 1 * 2 = 3.
    return looks < 2 ? frame : frame + (cell.xi_ + 2 * cell.yi_) % looks * own;
}

std::array<int, 2> GetDrawChipModelPosition(int x, int y, int w, int h, const ChipModel& model,
                                            int frame) {
    const Rect shape = model.GetSeb()->GetBRect(frame);
    const int lean = (model.GetHeightNum(frame) - model.GetWidthNum(frame)) * Map::STEP_X / 2;
    // The last term is how far the picture's centre lies to the right of a cell box's centre;
    // taking it off centres what is seen, not the frame's origin.
    return {x + w / 2 + lean - Map::STEP_X - (shape.Width + 2 * shape.X - Map::SIZE_W) / 2,
            y + h - Map::SIZE_H};
}

std::array<int, 2> GetDrawChipModelPosition(int x, int y, int w, int h, const Building& building) {
    return GetDrawChipModelPosition(x, y, w, h, *building.model_, building.frame_);
}

}  // namespace vadrin::village
