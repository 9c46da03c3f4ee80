/*
 * Picks and counts models for the windows that list them, and draws one so that it stays inside a
 * given area. The lists point into the game's own table and copy no model.
 */
#include "game/menus/building/models.h"

#include <algorithm>

#include "framework/media/seb.h"
#include "framework/render/graphics_scopes.h"
#include "framework/text/language.h"
#include "game/drawing/model_drawing.h"
#include "game/state/app_data.h"
#include "game/village/map.h"

namespace vadrin::form {

Vector<Ptr<ChipModel>> ListModels(const std::function<bool(const ChipModel&)>& test) {
    Vector<Ptr<ChipModel>> models;
    for (ChipModel& model : AppData::GetInstance()->chipModels_) {
        if (test(model)) models.Add(&model);
    }
    std::stable_sort(models.begin(), models.end(),
                     [](Ptr<ChipModel> a, Ptr<ChipModel> b) { return a->sort_ < b->sort_; });
    return models;
}

int CountBuilt(const ChipModel& model) {
    return AppData::GetInstance()->map_->modelTable_[model.id_].Size();
}

// The blank gives it a translation of its own: the menu's "Build" is the same word.
const char* GetBuiltHead() { return Language::Japanese() ? "建築" : " 建築"; }

void DrawModelWithin(Graphics& g, const ChipModel& model, int frame, int x, int y, Box area) {
    const auto [left, top, width, height] = area;
    const Rect shape = model.GetSeb()->GetBRect(frame);
    // The size test also keeps std::clamp valid below, as its lower bound must not exceed the
    // upper one.
    if (shape.Width <= width && shape.Height <= height) {
        const int rise = shape.Height - Map::SIZE_H;  // of its top above y
        // The shape's edge is clamped, not the drawing point. With left 0, width 80, shape.X -10,
        // shape.Width 40 and x 5, the edge at -5 moves to 0 and the model is drawn at 10.
        return DrawChipModel(
            g, model, std::clamp(x + shape.X, left, left + width - shape.Width) - shape.X,
            std::clamp(y - rise, top, top + height - shape.Height) + rise, frame, true);
    }
    // The smaller ratio makes both sides fit: a shape of 160 by 100 in 80 by 80 gets 0.5 and
    // becomes 80 by 50.
    const float scale = std::min(static_cast<float>(width) / static_cast<float>(shape.Width),
                                 static_cast<float>(height) / static_cast<float>(shape.Height));
    const MatrixScope smaller(g, Matrix::ScaleTemporary(scale, scale));
    float centerX = static_cast<float>(left + width / 2),
          centerY = static_cast<float>(top + height / 2);
    const LocalCoordinateScope together(g, centerX, centerY);
    // These offsets put the middle of the shape on the origin.
    DrawChipModel(g, model, -shape.X - shape.Width / 2, -shape.Y - shape.Height / 2, frame, false);
}

}  // namespace vadrin::form
