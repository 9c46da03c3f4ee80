#include "game/screen/picture/village_picture.h"

#include <algorithm>

#include "framework/render/graphics_scopes.h"
#include "framework/render/mesh_manager.h"
#include "game/screen/picture/land.h"
#include "game/screen/picture/life.h"
#include "game/screen/picture/marks.h"
#include "game/screen/picture/sight.h"
#include "game/screen/picture/works.h"
#include "game/screen/scenes/scene.h"
#include "game/state/app_data.h"
#include "game/village/map.h"
#include "game/village/map_effects.h"

namespace vadrin::picture {

void VillagePicture::PaintStatics(Graphics& g) {
    constexpr int FAR = 1 << 20;
    const Map& map = *Game().map_;
    Bg(g, map);
    scene_.Begin({-FAR, -FAR, 2 * FAR, 2 * FAR});
    MakeStaticsZMapChips(scene_, map);
    scene_.Draw(g, AppData::GOBJTYPEBITS_ALL);
}

void VillagePicture::Paint(Graphics& g, const Sight& sight) {
    constexpr int SEEN_THROUGH = 96;  // of 255
    const AppData& game = Game();
    const Map& map = *game.map_;

    scene_.Begin(sight.view.area);
    MakeZMapChips(map, sight);
    MakeZObjects(scene_, sight);
    AddMarks(scene_, map, sight);
    if (sight.scene) sight.scene->AddToScene(scene_.GetLists());
    scene_.Draw(g, ~AppData::GOBJTYPEBITS_2D);
    DrawPulse(g, map, sight);

    // From here on, nothing of the scene hides anything
    g.GetMeshManager()->SetDepthLayer(1);
    if (game.save_->ints[AppData::SAVEI_QUALITY2] == 1) {
        const RenderModeScope faint(g, Graphics::OP_ADD, SEEN_THROUGH, 255 - SEEN_THROUGH);
        scene_.Draw(g, 1 << AppData::GOBJTYPE_HUMAN);
    }
    DrawHeldModel(g, sight);
    if (sight.showCursor) scene_.Draw(g, AppData::GOBJTYPEBITS_2D);
    DrawRun(g, sight);
    if (sight.mode == Sight::Mode::Watch) game.effects_->DrawEffect(g, 0, 0);
    if (sight.scene) sight.scene->PaintOnMap(g);
    DrawCursor(g, sight);
}

// Sorted, so that parts of equal depth never change places while the view moves.
void VillagePicture::GatherCells(const Map& map, const Box& view) {
    constexpr int MARGIN = 60;  // gauges, tools and cliffs reach beyond the sprite of their cell
    const CellRect range = GetViewCells(map);
    const CellRect buckets = map.buckets_.Under(view[0] - MARGIN, view[1] - MARGIN,
                                                view[2] + 2 * MARGIN, view[3] + 2 * MARGIN);
    const auto take = [&](MapChip& cell) {
        if (!std::exchange(cell.inserted_, true)) drawMapChips_.push_back(&cell);
    };
    drawMapChips_.clear();
    for (int row = buckets.y; row <= buckets.Bottom(); ++row) {
        for (int column = buckets.x; column <= buckets.Right(); ++column) {
            for (const Ptr<MapChip>& cell : map.buckets_.bspList_[row][column]) {
                if (!range.Contains(cell->xi_, cell->yi_)) continue;
                take(*cell);
                take(*cell->GetParent());
            }
        }
    }
    for (const Ptr<MapChip>& cell : drawMapChips_) cell->inserted_ = false;
    std::sort(drawMapChips_.begin(), drawMapChips_.end(), [](Ptr<MapChip> a, Ptr<MapChip> b) {
        return std::pair(a->yi_, a->xi_) < std::pair(b->yi_, b->xi_);
    });
}

void VillagePicture::MakeZMapChips(const Map& map, const Sight& sight) {
    const Ptr<const MapChip> openChest = sight.scene ? sight.scene->GetOpenChest() : nullptr;
    GatherCells(map, sight.view.area);
    for (const Ptr<MapChip>& cell : drawMapChips_) {
        AddLandExtras(scene_, map, *cell);
        if (IsUnknown(*cell)) continue;
        const bool chest = cell->GetModelType() == ChipModel::TYPE_CASKET;
        AddModel(scene_, *cell, chest ? cell == openChest : cell->GetFrame());
        if (!cell->building_ || cell->CheckChild()) continue;
        AddWorks(scene_, *cell->building_);
        if (!sight.sceneMode)
            AddBalloon(scene_, *cell->building_, sight.mode == Sight::Mode::Watch);
    }
}

}  // namespace vadrin::picture
