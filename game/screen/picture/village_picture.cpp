/*
 * Paints the village in two passes that share one list of parts, scene_. PaintStatics fills it
 * with the ground and draws it whole; Paint fills it with cells, objects, marks and the parts of a
 * running scene, then draws it repeatedly through masks of types. Both call Begin with their area
 * before adding anything. GatherCells leaves the cells for Paint in drawMapChips_, which
 * MakeZMapChips then walks.
 */
#include "game/screen/picture/village_picture.h"

#include <algorithm>

#include "framework/render/graphics_scopes.h"
#include "framework/render/material.h"
#include "framework/render/mesh_manager.h"
#include "game/screen/picture/land.h"
#include "game/screen/picture/life.h"
#include "game/screen/picture/marks.h"
#include "game/screen/picture/mist.h"
#include "game/screen/picture/sight.h"
#include "game/screen/picture/works.h"
#include "game/screen/scenes/scene.h"
#include "game/state/app_data.h"
#include "game/village/map.h"
#include "game/village/map_effects.h"

namespace vadrin::picture {

void VillagePicture::PaintStatics(Graphics& g, const Box& area) {
    constexpr int BEFORE_SHADOWS = -10;
    const Map& map = *Game().map_;
    const RenderQueueScope under(g, BEFORE_SHADOWS);  // translucent ground would cover them
    DrawMist(g, map, area);
    scene_.Begin(area);
    MakeStaticsZMapChips(scene_, map);
    scene_.Draw(g, AppData::GOBJTYPEBITS_ALL);
}

void VillagePicture::Paint(Graphics& g, const Sight& sight) {
    const AppData& game = Game();
    const Map& map = *game.map_;

    scene_.Begin(sight.view.area);
    MakeZMapChips(map, sight);
    MakeZObjects(scene_, sight);
    AddMarks(scene_, map, sight);
    if (sight.scene) sight.scene->AddToScene(scene_.GetLists());
    // The 2D types are left out here and drawn from the same list after the depth layer has
    // changed, so that no roof can cover them.
    scene_.Draw(g, ~AppData::GOBJTYPEBITS_2D);
    DrawPulse(g, map, sight);

    // From here on, nothing of the scene hides anything
    g.GetMeshManager()->SetDepthLayer(1);
    if (game.save_->ints[AppData::SAVEI_QUALITY2] == 1) DrawPeopleThrough(g);
    DrawHeldModel(g, sight);
    if (sight.showCursor) scene_.Draw(g, AppData::GOBJTYPEBITS_2D);
    DrawRun(g, sight);
    if (sight.mode == Sight::Mode::Watch) game.effects_->DrawEffect(g, 0, 0);
    if (sight.scene) sight.scene->PaintOnMap(g);
    DrawCursor(g, sight);
}

// Everybody once more, faintly. Their depths go first, so that of all the layers of all the figures only the foremost
// pixel is drawn: where that was in sight already nothing changes, and on a roof it shows through.
void VillagePicture::DrawPeopleThrough(Graphics& g) {
    using Bits = graphics::MaterialBits;
    constexpr int PEOPLE = 1 << AppData::GOBJTYPE_HUMAN, SHARE = 96;
    constexpr uint32_t DEPTHS =
        Bits::NAMEBIT_TEXTURE | Bits::NAMEBIT_ALPHATEST | Bits::NAMEBIT_DEPTHONLY;
    {
        const MaterialScope depths(
            g, graphics::MaterialManager::GetInstance().GetMaterial(DEPTHS, nullptr, 0, 0));
        scene_.Draw(g, PEOPLE);
    }
    // The shares add up to 255, so a figure blended with its own picture keeps its color. A value
    // of 200 over a roof of 100 gives (200 * 96 + 100 * 159) / 255, about 138.
    const RenderModeScope faint(g, Graphics::OP_ADD, SHARE, 255 - SHARE);
    scene_.Draw(g, PEOPLE);
}

// Sorted, so that parts of equal depth never change places while the view moves.
void VillagePicture::GatherCells(const Map& map, const Box& view) {
    constexpr int MARGIN = 60;  // gauges, tools and cliffs reach beyond the sprite of their cell
    const CellRect range = GetViewCells(map);
    // The view holds x, y, width and height, so the size grows by the margin twice: x 100 and
    // width 320 become 40 and 440, ending 60 beyond the old edge.
    const CellRect buckets = map.buckets_.Under(view[0] - MARGIN, view[1] - MARGIN,
                                                view[2] + 2 * MARGIN, view[3] + 2 * MARGIN);
    const auto take = [&](MapChip& cell) {
        // A parent is met again with each of its children; the mark lets it in once. Marks must be
        // false on entry, hence the loop that clears them below.
        if (!std::exchange(cell.inserted_, true)) drawMapChips_.push_back(&cell);
    };
    drawMapChips_.clear();
    for (int row = buckets.y; row <= buckets.Bottom(); ++row) {
        for (int column = buckets.x; column <= buckets.Right(); ++column) {
            for (const Ptr<MapChip>& cell : map.buckets_.bspList_[row][column]) {
                if (!range.Contains(cell->xi_, cell->yi_)) continue;
                take(*cell);
                // Taken without the range check, so that a large building stays whole while only
                // one of its child cells is in range.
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
        // A chest's frame is the comparison itself: 1 for the one the scene holds open, 0 for the
        // rest, and for all without a scene.
        AddModel(scene_, *cell, chest ? cell == openChest : cell->GetFrame());
        // Child cells stop here, so a building on several cells gets its works and balloon once.
        if (!cell->building_ || cell->CheckChild()) continue;
        AddWorks(scene_, *cell->building_);
        if (!sight.sceneMode)
            AddBalloon(scene_, *cell->building_, sight.mode == Sight::Mode::Watch);
    }
}

}  // namespace vadrin::picture
