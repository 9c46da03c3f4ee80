/*
 * Draws the marks laid over the village map: the weeks a marching army still needs, and the guides
 * for a finger that drags the tool. DrawDragGuides clips to the camera's view, then draws the
 * arrows and over them the scroll edges. The arrows start from the cursor's cell and go through
 * Camera::ToView, so they follow scrolling and zoom.
 */
#include "game/screen/bars/signs.h"

#include "framework/core/graph.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "game/screen/bars/bottom_bar.h"
#include "game/screen/game_form.h"
#include "game/screen/hands/touches.h"
#include "game/state/app_data.h"
#include "game/toolkit/digits.h"
#include "game/toolkit/sprites.h"
#include "game/village/map_chip.h"

namespace vadrin::form {

namespace {

using A = AppData;

void DrawDragArrows(Graphics& g, const GameForm& screen, int frames) {
    constexpr int STAY = 20, FADE = 20;
    constexpr Place AROUND[] = {{60, -30}, {60, 30}, {-60, 30}, {-62, -37}};
    // The step is frames - 19, so the fade gets going after frame 19 and has done its 20 steps at
    // frame 39.
    const int alpha = Graph::Easing(255, 0, FADE, frames - STAY + 1, 0);
    if (alpha == 0) return;
    const auto [xi, yi] = screen.GetCurCellLocation();
    Place corner = A::GetIsometric(xi, yi);
    if (const Ptr<MapChip> cell = screen.GetCursorChip()) corner[1] = cell->GetDrawY();
    // This shift is in map pixels and grows with the zoom, while AROUND is added in units of the
    // view: at 200 percent the 30 becomes 60, but the arrows keep their distance.
    const auto [x, y] = screen.camera_.ToView(corner[0] + 30, corner[1] + 15);

    const RenderModeScope blend(g, Graphics::OP_ADD, alpha, 255 - alpha);
    int frame = 0;
    for (const auto& [dx, dy] : AROUND)
        Game().resGame_->DrawSeb(g, x + dx, y + dy, A::RESGAME_SEB_TOUCH_ARROW, frame++);
}

void DrawScrollEdges(Graphics& g, const Camera& camera) {
    ResourceManager& art = *Game().resGame_;
    const int left = Camera::VIEW_X, top = Camera::VIEW_Y;
    const int width = camera.ViewWidth(), height = camera.ViewHeight() - BottomBar::HEIGHT;
    // An edge is long in one direction only. The other length is 0: it goes to DrawSebScale as -1,
    // and its half keeps the arrow on the edge.
    auto edge = [&](int frame, int x, int y, int w, int h) {
        const Seb& bar = *art.seb[A::RESGAME_SEB_TOUCH_SCR_BAR];
        DrawSebScale(g, x, y, bar, frame, w > 0 ? w : -1, h > 0 ? h : -1);
        art.DrawSeb(g, x + w / 2, y + h / 2, A::RESGAME_SEB_TOUCH_SCR_ARW, frame);
    };
    const Directions near = Touches::EdgesUnderFinger(camera);
    if (near.up) edge(0, left, top, width, 0);
    if (near.right) edge(1, left + width, top, 0, height);
    if (near.down) edge(2, left, top + height, width, 0);
    if (near.left) edge(3, left, top, 0, height);
}

}  // namespace

void DrawMarch(Graphics& g, const AppData& game) {
    constexpr int ALMOST_THERE = 2 * A::TIME_HOUR;  // reads as no week at all
    const int left = game.warMarchTimeMax_ - game.warMarchTime_;
    if (game.warLord_ == -1 || game.warMarchTimeMax_ == -1 || left <= 0) return;
    // Rounds up: a week and two hours left show 1, one unit more shows 2, two hours or less show
    // 0.
    const int weeks = (left - ALMOST_THERE + A::TIME_WEEK - 1) / A::TIME_WEEK;
    game.resGame_->DrawSeb(g, 2, Camera::VIEW_Y + 2, A::RESGAME_SEB_WARTIME_BAR);
    DrawNumImage(g, A::RESCOM_SEB_NUM10, weeks, Language::GetLanguageCode() == "en-US" ? 89 : 79,
                 Camera::VIEW_Y + 15, 0, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM);
}

void DrawDragGuides(Graphics& g, const GameForm& screen, int frames) {
    const Camera& camera = screen.camera_;
    const ClipScope clip(g, Camera::VIEW_X, Camera::VIEW_Y, camera.ViewWidth(),
                         camera.ViewHeight());
    DrawDragArrows(g, screen, frames);
    DrawScrollEdges(g, camera);
}

}  // namespace vadrin::form
