/*
 * Paints one of the two maps off screen in two layers and stretches the result over the view.
 * RenderGameScreen is the off-screen's callback: it asks for the sight, has the static layer
 * redone if that is stale, and then paints what moves. StaticRender records in ground_ what the
 * static layer holds, and RenderGameScreen records in painted_ which view was painted. Draw relies
 * on both, so it shows what is really in the picture.
 */
#include "game/screen/picture/map_picture.h"

#include "framework/render/graphics_scopes.h"
#include "framework/render/offscreen.h"
#include "game/screen/camera.h"
#include "game/screen/picture/works.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/village/map.h"
#include "game/world/world_map.h"

namespace vadrin::picture {

namespace {

/// The last column and row of the view may show in part, and at any zoom.
constexpr int SPARE = 2;

/// Large enough for the smallest zoom, so that zooming never makes a new picture.
Offscreen::Layout GameScreenLayout() {
    GameView& view = *GameView::GetInstance();
    const int scale = Zoom::Least();
    // At a least zoom of 50, a view 640 wide needs 640 * 100 / 50 + 2 = 1282 pixels.
    return {view.GetGameWidth() * 100 / scale + SPARE,
            (view.GetGameHeight() - Camera::VIEW_Y) * 100 / scale + SPARE, Image::Format::ARGB32,
            Image::Filter::Point};
}

}  // namespace

// Keeps a reference to the screen, which therefore has to outlive the picture.
MapPicture::MapPicture(const GameForm& screen)
    : MapPicture([&screen] { return Sight::Of(screen); }) {}

MapPicture::MapPicture(std::function<Sight()> look) : look_(std::move(look)) {
    // Both callbacks hold `this`, so the picture must stay where it is for as long as the
    // off-screen may call them.
    offGameScreen_ = Offscreen::CreateOffscreen(
        [this](Graphics& g, Offscreen&) { return RenderGameScreen(g); },
        [this](Graphics& g, Offscreen&) { return StaticRender(g, look_()), true; },
        GameScreenLayout, 0, 1);
}

MapPicture::~MapPicture() { offGameScreen_->Dispose(); }

void MapPicture::Animate() {
    for (const Ptr<Building>& building : Game().map_->buildings_) { AnimateWorks(*building); }
}

void MapPicture::InitOffscreen(Graphics& g) const {
    const Image& image = *offGameScreen_->GetImage();
    const ColorScope color(g, Graphics::FUCHSIA);
    g.FillRect(0, 0, static_cast<float>(image.GetWidth()), static_cast<float>(image.GetHeight()));
    Game().resetOffscreen_ = true;
}

// A large window may show more than the map's own bounds.
MapPicture::Ground MapPicture::GetGround(const Sight& sight) {
    const Map& map = *Game().map_;
    const Box bounds = sight.ShowsWorld() ? Game().worldMap_->worldMapView_
                                          : Box{map.viewX_, map.viewY_, map.viewW_, map.viewH_};
    return {sight.ShowsWorld(), AppData::CompositeRect(bounds, sight.view.area).value()};
}

void MapPicture::StaticRender(Graphics& g, const Sight& sight) {
    // Cleared before painting, so that a request made meanwhile isn't lost. Both can go, whichever
    // map is painted: a change to the other one makes ground_ differ and repaints anyway.
    Game().resetOffscreen_ = Game().resetOffscreenWorld_ = false;
    ++staticRenders_;
    ground_ = GetGround(sight);
    const auto [left, top, width, height] = ground_.area;
    const Box area{left, top, width + SPARE, height + SPARE};
    if (ground_.world) WorldPicture::BgWorld(g, area);
    else village_.PaintStatics(g, area);
}

bool MapPicture::AreStaticsStale(const Sight& sight) const {
    // The world's own flag counts only while the static layer holds the world.
    return Game().resetOffscreen_ || (ground_.world && Game().resetOffscreenWorld_) ||
           ground_ != GetGround(sight);
}

bool MapPicture::RenderGameScreen(Graphics& g) {
    Offscreen& offscreen = *offGameScreen_;
    const Sight sight = look_();
    // Comes before the early return, so that a change of the map shows even under a window.
    if (AreStaticsStale(sight)) offscreen.RenderStatics();
    // Under a window the village stands still
    if (!sight.top && !sight.ShowsWorld() && !offscreen.IsEmpty() && sight.view == painted_) {
        return false;
    }

    painted_ = sight.view;
    const auto [camX, camY, width, height] = sight.view.area;
    offscreen.Clear(0, 0, 0, 0);
    // Both layers move by the same camera offset; if they differed, people would slide over the
    // ground.
    offscreen.SetStaticsTransform(-camX, -camY, 0, 1, 1);
    offscreen.SetDynamicsTransform(-camX, -camY, 0, 1, 1);
    g.SetCameraDepth(camY * AppData::ZSCALE);
    if (sight.ShowsWorld()) world_.Paint(g, sight);
    else village_.Paint(g, sight);
    return true;
}

void MapPicture::Draw(Graphics& g) {
    {
        // Exactly by the zoom, and not a hair more: every pixel of the map is as large as every other
        g.PushImageExpand(0);
        const PopScope<&Graphics::PopImageExpand> exact(g);
        const int width = painted_.area[2] + SPARE, height = painted_.area[3] + SPARE;
        // The source is in pixels of the map and the target in those of the view: at scale 200, an
        // area 320 wide is read as 322 pixels and drawn 644 wide.
        const float zoom = static_cast<float>(painted_.scale) / 100;
        g.DrawScaledImage(offGameScreen_->GetImage(), Camera::VIEW_X, Camera::VIEW_Y, width * zoom,
                          height * zoom, 0, 0, width, height);
    }
    // Goes by the map in the static layer, so that the world's frame and panel don't appear over a
    // picture of the village.
    if (!ground_.world) return;
    const Sight sight = look_();
    WorldPicture::DrawFrame(g, sight);
    const BatchScope batch(g);
    panel_.UpdateWorldInfoImage(g, sight);
}

}  // namespace vadrin::picture
