// The view itself: the screens drawn into it, its pieces, its place beside the pad.
#include "game/surface/game_view.h"

#include <algorithm>

#include "framework/core/arithmetic.h"
#include "framework/core/config.h"
#include "framework/core/geometry.h"
#include "framework/core/java/j_runtime.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/touch/surface_scope.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/surface/game_pad.h"
#include "game/surface/touch_effect.h"
#include "game/surface/view_art.h"

namespace vadrin::surface {

namespace {

// Throws for a number outside the table, -1 included. It returns a copy; callers that bind it to a
// const reference keep that copy alive until their scope ends.
constexpr ArtPiece Piece(int piece) {
    if (piece < 0 || piece >= static_cast<int>(std::size(ViewArt::TEXTURES)))
        java::lang::ThrowIndex(piece, std::size(ViewArt::TEXTURES));
    return ViewArt::TEXTURES[piece];
}

}  // namespace

GameView* GameView::GetInstance() {
    static GameView* const instance = new GameView;  // lives as long as the process
    return instance;
}

GameView::GameView() : art_(ViewArt::SHEETS) {}

void GameView::Load(const JarInflater& archive) { art_.Load(archive); }

// The screens are drawn first, so the developers' lines and figures lie on top of them. While the
// game is paused or the pad's hide_ is set, only the screens are drawn.
void GameView::Draw(Graphics& g) {
    const SurfaceScope area(g, *this);
    const FontScope font(g, Font());
    FormManager::GetInstance()->Draw(g);
    const GamePad& pad = *GamePad::GetInstance();
    if (FormManager::GetInstance()->IsPause() || pad.hide_) return;
    if (pad.visibleTouchRange_) DrawTouchLines(g);
    if (Config::SHOW_FPS) DrawFps(g);
}

// --- For developers

/// They cross where the view was touched last, one pixel of the screen wide.
void GameView::DrawTouchLines(Graphics& g) {
    const int32_t red = Graphics::GetColorOfRGB(255, 0, 0);
    // scaleRatio_ is a percentage: at 250, one pixel of the screen is 0.4 units of the view.
    const float pixel = 100 / scaleRatio_;
    g.FillRect(0, lastTouchY, GetGameWidth() + 1, pixel, red);
    g.FillRect(lastTouchX, 0, pixel, GetGameHeight() + 1, red);
}

// Each text gets a box 2 units wider than itself, and the next box starts 2 units after it: a text
// 40 wide fills 42, and x moves on by 44.
void GameView::DrawFps(Graphics& g) {
    const FontScope font(g, 8);
    float x = 0;
    for (const std::string& text :
         {"fps " + std::to_string(FormManager::GetInstance()->GetFps()),
          "free " + std::to_string(java::lang::JRuntime::GetRuntime().FreeMemory())}) {
        const float width = g.StringWidthF(text) + 2;
        g.FillRect(x, 0, width, 10, Graphics::GetColorOfRGB(0, 0, 0, 128));
        g.DrawString(text, x + 1, 1, Graphics::TEXT_ANCHOR, Graphics::WHITE);
        x += width + 2;
    }
}

// --- Layout

int GameView::GetGameHeight() {
    // The call must name SurfaceBase, or the method would call itself. What is taken off is the
    // safe area at the bottom, so screens that lay themselves out by this height end above it.
    return SurfaceBase::GetGameHeight() - GetBezellessSafeArea().Bottom;
}

int GameView::GetSideSoftWidth() {
    const GamePad& pad = *GamePad::GetInstance();
    if (pad.GetMode() != GamePad::MODE_OVERLAP) return 0;
    // Goes from units of the pad to the screen and from there to units of the view. If SOFT_W were
    // 60, with the pad at 150 and the view at 200, the result would be 45. The 0.01 keeps a
    // quotient such as 44.999 from being cut to 44.
    return TruncInt(pad.GetScaleRatio() * static_cast<float>(GamePad::SOFT_W) /
                        GetInstance()->GetScaleRatio() +
                    0.01f);
}

// --- Pieces

void GameView::DrawScaledImage(Graphics& g, float x, float y, float w, float h, int piece) {
    // Only the size is the caller's: the piece's offset stays at ViewArt::SCALE, however far the
    // picture is stretched.
    const ArtPiece& art = Piece(piece);
    GetInstance()->art_.Draw(g, art, x + ViewArt::SCALE * static_cast<float>(art.x),
                             y + ViewArt::SCALE * static_cast<float>(art.y), w, h);
}

void GameView::DrawImage(Graphics& g, float x, float y, int piece) {
    // left and top go unused because DrawScaledImage adds the offset itself; adding it here would
    // count it twice.
    const auto [left, top, width, height] = GetImageRect(piece);
    DrawScaledImage(g, x, y, width, height, piece);
}

std::array<float, 4> GameView::GetImageRect(int piece) {
    const ArtPiece& art = Piece(piece);
    return {ViewArt::SCALE * static_cast<float>(art.x), ViewArt::SCALE * static_cast<float>(art.y),
            ViewArt::SCALE * static_cast<float>(art.w), ViewArt::SCALE * static_cast<float>(art.h)};
}

TouchEffect& GameView::AddEffect(int id, float x, float y, int piece,
                                 const TouchComponent* component) {
    TouchEffectManager& effects = *TouchEffectManager::GetInstance();
    GameView* const view = GetInstance();
    // Has to come before GetImageRect, which throws for -1.
    if (piece == -1) return effects.AddEffect(view, id, x, y, component);
    const auto [left, top, width, height] = GetImageRect(piece);
    // The offset is added here, as DrawScaledImage does it, so that the effect starts where the
    // piece is drawn.
    return effects.AddEffect(view, id, x + left, y + top, component,
                             view->art_.GetPicture(Piece(piece), ViewArt::SCALE));
}

GameView::Thumb GameView::DrawVerticalScroll(Graphics& g, int x, int y, int h, int value,
                                             int maximum, int visibleRows, int type) {
    // The values are the frame numbers handed to the Seb, so their order must match its frames.
    enum Frame { TRACK_TOP, TRACK_BOTTOM, TRACK, THUMB_TOP, THUMB_BOTTOM, THUMB };
    constexpr int CAP = 2;
    const Seb& art = *AppData::GetInstance()->resCom_->seb[AppData::RESCOM_SEB_SCROLL_UI];
    auto draw = [&](int left, int top, Frame frame) {
        art.Draw(g, static_cast<float>(left), static_cast<float>(top), frame, Seb::ALL_LAYERS);
    };
    auto tile = [&](int left, int top, int length, Frame frame) {
        if (length > 0)
            art.DrawRepeat(g, static_cast<float>(left), static_cast<float>(top), -1, length, frame);
    };
    // Done before anything is measured, so track, thumb and the returned numbers all follow the
    // smaller bar.
    if (type == 1) x += 1, h -= 3;
    draw(x, y, TRACK_TOP);
    draw(x, y + h - CAP, TRACK_BOTTOM);
    const int length = h - 2 * CAP;
    tile(x, y + CAP, length, TRACK);

    // Makes rows at least visibleRows. If everything fits, hidden is 0 and the thumb fills the
    // track.
    maximum = std::max(maximum, visibleRows - 1);
    const int rows = maximum + 1, hidden = rows - visibleRows;
    // With h 104, 5 visible rows and maximum 19, length is 100, rows 20 and hidden 15, so the
    // thumb is 25 long. The inner max keeps the bounds of clamp in order when the bar is shorter
    // than its two caps.
    Thumb thumb{y + CAP, std::clamp(Div(visibleRows * length, rows), 0, std::max(0, length))};
    // Spreads the free part of the track over the hidden rows: in that example value 3 moves the
    // thumb by 3 * 75 / 15 = 15. A value beyond hidden stops at the end of the track, and the test
    // avoids dividing by 0.
    if (hidden > 0) thumb.top += std::min(value, hidden) * (length - thumb.length) / hidden;
    // The caps lie outside thumb.top and thumb.length, so the thumb returned to the caller is 2
    // units shorter at either end than the one drawn.
    draw(x - 1, thumb.top - CAP, THUMB_TOP);
    draw(x - 1, thumb.top + thumb.length, THUMB_BOTTOM);
    tile(x - 1, thumb.top, thumb.length, THUMB);
    return thumb;
}

}  // namespace vadrin::surface
