/*
 * Draws notices as strips whose middle stretches to the width at hand while the caps keep their
 * size. The stack asks Notices for the height of the strips with the view's key, starts that far
 * above the bottom and works down, handing each visible one to DrawStrip. The single strip skips
 * all of this and draws its frame and text directly. The notice's id is the frame of the animation
 * in both cases.
 */
#include "game/toolkit/notices.h"

#include <optional>

#include "framework/core/matrix.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "framework/text/language.h"
#include "framework/text/text_layout.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/sprites.h"

namespace vadrin::toolkit {

namespace {

// A strip's picture: two caps, and between them what is stretched
constexpr int WIDTH = 240, LEFT_CAP = 10, RIGHT_CAP = 40;

const Seb& Strips() { return *AppData::GetInstance()->resCom_->seb[AppData::RESCOM_SEB_NOTICE]; }

void DrawStrip(Graphics& g, const Notice& notice, int left, int right, int y) {
    constexpr int INDENT = 8, SMALL = 10, LINE = 12;
    constexpr int32_t INK = Graphics::Argb(0xFF0C0C0B);
    const int inside = right - RIGHT_CAP - left;
    // A -1 keeps the sprite's own height and vertical place; fromX counts from the left edge of
    // the image, not of the sprite.
    auto slice = [&](int x, int width, int fromX, int fromWidth) {
        DrawSebScale(g, x, y, Strips(), notice.id, width, -1, {fromX, -1, fromWidth, -1});
    };
    slice(left, LEFT_CAP, 0, LEFT_CAP);
    slice(right - RIGHT_CAP, RIGHT_CAP, WIDTH - RIGHT_CAP, RIGHT_CAP);
    // From left 20 to right 300, inside is 240, so this piece is 230 wide and ends at 260, where
    // the right cap begins.
    slice(left + LEFT_CAP, inside - LEFT_CAP, LEFT_CAP, WIDTH - LEFT_CAP - RIGHT_CAP);

    if (Language::Japanese()) {
        return TextLayout::Draw(g, notice.text, left + INDENT, y + 6, INK, Graphics::TEXT_ANCHOR);
    }
    // Other languages get a smaller font and a box that ends before the right cap; the scope puts
    // the old font back.
    const FontScope small(g, SMALL);
    TextLayout::Draw(g, notice.text, left + INDENT, y + 7, inside, LINE, INK, 0,
                     Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE);
}

}  // namespace

void DrawPopupMessage(Graphics& g, const Notices& notices, int bottom, const NoticeView& view) {
    if (view.fukidashi || notices.popupMessages_.IsEmpty()) return;
    const int width = GameView::GetInstance()->GetGameWidth();
    // Optional, so that the scaling is entered only on a narrow screen but then lasts until the
    // last strip is drawn.
    std::optional<MatrixScope> narrow;
    if (width < WIDTH) {
        const float scale = static_cast<float>(width) / WIDTH;
        narrow.emplace(g, Matrix::ScaleTemporary(scale, scale, 0, static_cast<float>(bottom)));
    }
    const int side = view.world ? 0 : GameView::GetSideSoftWidth();
    // The larger of width - side and 240. A width of 320 with a side of 20 gives a strip from 20
    // to 300; on a narrow screen it stays 240, which the scale brings down to the width.
    const int right = std::max(width, side + WIDTH) - side;

    int y = bottom - notices.GetPopupMessageHeight(view.key);
    // The highest index is drawn first and uppermost. A notice of another key has height 0 and
    // takes no room, so that the last strip can end on the bottom.
    for (int i = notices.popupMessages_.Size() - 1; i >= 0; --i) {
        const Notice& notice = notices.popupMessages_.ElementAt(i);
        const int height = notice.HasKey(view.key) ? notices.GetStripHeight(i) : 0;
        if (height > 0) DrawStrip(g, notice, side, right, y);
        y += height;
    }
}

void DrawPopupMessage(Graphics& g, int id, const std::string& text, int bottom) {
    const int top = bottom - Notices::FIRST_HEIGHT;
    Strips().Draw(g, 0, top, id, Seb::ALL_LAYERS);
    g.DrawString(text, 6, top + 6, Graphics::TEXT_ANCHOR, AppData::COLOR_FONT_BLACK);
}

}  // namespace vadrin::toolkit
