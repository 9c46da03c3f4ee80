/*
 * Paints the battlefield into an off-screen picture and enlarges it onto the screen. The
 * off-screen calls back into RenderGameScreen, which paints anew only after Refresh, a change of
 * layout or when it is empty. GetViews decides between one view and two halves, and DrawWorld
 * fills, sorts and draws the shared lists once for each of them. Size and scale of the last
 * painting are kept, because Draw must enlarge the picture as it was painted, even if the zoom has
 * changed since.
 */
#include "game/war_screen/field_picture.h"

#include "framework/render/graphics_scopes.h"
#include "framework/render/mesh_manager.h"
#include "framework/render/offscreen.h"
#include "game/war/battle.h"
#include "game/war_screen/field_scene.h"

namespace vadrin::battle {

namespace {

constexpr int SPARE = 2;  // the last column may show in part
constexpr int HORIZON_HEIGHT = 75;

/// Large enough for the smallest zoom, so that zooming never makes a new picture.
Offscreen::Layout GameScreenLayout() {
    const Layout layout = Layout::Now();
    const int scale = surface::Zoom::Least();
    return {layout.width * 100 / scale + SPARE, layout.FieldHeight() * 100 / scale + SPARE,
            Image::Format::ARGB32, Image::Filter::Point};
}

}  // namespace

FieldPicture::Views FieldPicture::GetViews(const Cameras& cameras, int width, int height,
                                           int fieldLength) {
    auto view = [&](int camX, int left, int span) {
        return Viewport{AppData::Clamp(camX, 0, fieldLength - span), left, span, height};
    };
    const int beyond = (width - Cameras::VIEW) / 2;  // on each side of what the rules look at
    if (!cameras.IsSplit()) return {view(cameras.camX_ - beyond, 0, width), {}};

    const int half = width / 2;
    const int left = std::min(cameras.Half(SIDE_PLAYER), cameras.Half(SIDE_ENEMY)) - beyond;
    const int right = std::max(cameras.Half(SIDE_PLAYER), cameras.Half(SIDE_ENEMY));
    // The ground left out between the two halves. At 0 they join without a seam, so one view takes
    // over with no jump. With half 150, left 100 and right 230 the gap is -20, and the single view
    // starts at 90, midway between what both halves want.
    const int gap = right - left - half;
    if (gap <= 0) return {view(left + gap / 2, 0, width), {}};
    // The right half takes the odd pixel, so that both together fill the width.
    return {view(left, 0, half), view(right, half, width - half)};
}

FieldPicture::FieldPicture(const Battle& battle, int viewWidth)
    : battle_(battle),
      scenery_(battle.GetField().stage_, viewWidth),
      offGameScreen_(Offscreen::CreateOffscreen(
          [this](Graphics& g, Offscreen& offscreen) { return RenderGameScreen(g, offscreen); },
          nullptr, GameScreenLayout, 0, 1)) {}

FieldPicture::~FieldPicture() { offGameScreen_->Dispose(); }

bool FieldPicture::RenderGameScreen(Graphics& g, Offscreen& offscreen) {
    // False tells that the old picture still holds.
    if (!stale_ && !offscreen.IsEmpty() && layout_ == Layout::Now()) return false;
    stale_ = false;
    layout_ = Layout::Now();
    zoom_.Set(zoom_.Get());  // the view may have become wider
    const int scale = paintedScale_ = zoom_.Get();
    // The width is rounded down and gets spare columns, the height is rounded up. At a scale of
    // 150, 240 by 200 becomes 162 by 134, which covers 243 by 201 when enlarged.
    width_ = layout_.width * 100 / scale + SPARE;
    height_ = (layout_.FieldHeight() * 100 + scale - 1) / scale;

    const bool smooth = Game().save_->ints[AppData::SAVEI_QUALITY] != AppData::QUALITY_LOW;
    const Sky sky(battle_.Clock().ShowDate(), smooth);
    const Field& field = battle_.GetField();
    const auto [first, second] = GetViews(field.cameras_, width_, height_, field.stage_.distance_);
    offscreen.Clear(sky.Color());
    sky.DrawHaze(g, width_, first.OffsetY() - HORIZON_HEIGHT);
    DrawWorld(g, first, sky);
    if (second) {
        DrawWorld(g, *second, sky);
        g.GetMeshManager()->SetDepth(MeshManager::GetDepthMax() / 2);
        g.FillRect(second->left - 1, 0, 3, height_, Graphics::BLACK);
        g.FillRect(second->left, 0, 1, height_, Graphics::GetColorOfRGB(244, 214, 158));
    }
    return true;
}

void FieldPicture::DrawWorld(Graphics& g, const Viewport& view, const Sky& sky) {
    const bool shaded = Game().save_->ints[AppData::SAVEI_QUALITY] != AppData::QUALITY_LOW;
    // Both halves use the same lists, so the first one's objects must go before the second is
    // filled.
    lists_.ClearZSortObjects();
    scenery_.Insert(lists_, view, sky);
    MakeZObjects(lists_, battle_.GetField(), view, shaded ? sky.Brightness() : Sky::FULL);

    // Cutting pictures by their geometry keeps both halves in the same draws
    g.PushImageClip(view.left, 0, view.width, view.height);
    const PopScope<&Graphics::PopImageClip> clip(g);
    auto draw = [&](int list) {
        lists_.Zsort(list, false);
        lists_.DrawZSortObjects(g, list);
    };
    {
        // The colour of the sunset lies on the daylit list alone; the scope ends before the normal
        // list is drawn over it.
        const BlendModeScope glow(
            g, sky.sunsetRatio_ > 0 ? Graphics::BLEND_COLOR : Graphics::BLEND_NONE, sky.Glow());
        draw(Scenery::ZLIST_DAYLIT);
    }
    draw(AppData::ZLIST_NORMAL);
}

/// Exactly by the zoom, so that every pixel is as large as every other, and standing on the bar.
void FieldPicture::Draw(Graphics& g) const {
    if (width_ == 0) return;
    g.PushImageExpand(0);
    const PopScope<&Graphics::PopImageExpand> exact(g);
    const float zoom = static_cast<float>(paintedScale_) / 100;
    const float width = static_cast<float>(width_) * zoom,
                height = static_cast<float>(height_) * zoom;
    // Only the painted part is taken, as the off-screen has room for the smallest zoom. What is
    // too high sticks out above the screen: 201 rows over a field of 200 begin at -1.
    g.DrawScaledImage(offGameScreen_->GetImage(), 0,
                      static_cast<float>(layout_.FieldHeight()) - height, width, height, 0, 0,
                      width_, height_);
}

}  // namespace vadrin::battle
