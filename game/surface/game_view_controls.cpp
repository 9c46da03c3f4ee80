// What a registration draws: controls that show whether they are pressed, and highlights.
#include <cmath>
#include <numbers>

#include "framework/core/arithmetic.h"
#include "framework/render/graphics.h"
#include "framework/render/graphics_scopes.h"
#include "game/surface/game_view.h"

namespace vadrin::surface {

namespace {

// Paints a control and the hints over it, and works out which part of it can be touched.
// DrawControl chooses by id; for a slider or a scroll bar it returns the part that moves instead
// of the whole control. A scroll bar that is being dragged also writes into its option how the
// drag is measured, so that drag events come back as rows. Highlight runs after that on the
// returned area, and leaves the place of the marked row in marked_ for the frame drawn when
// registration ends.
const int32_t ORANGE = Graphics::GetColorOfRGB(239, 154, 22);

}  // namespace

/// Gives what can be touched of the control: the thumb, the knob.
GameView::Area GameView::DrawControl(Graphics& g, int id, Area area, int value,
                                     TouchOption* option) {
    const float y = static_cast<float>(area.y + area.h / 2);
    switch (id) {
        case ID_PLUS:
            DrawImage(g, static_cast<float>(area.x + 15), y,
                      CheckTouch(id, value) ? TEX_PLUS_L : TEX_PLUS);
            return area;
        case ID_MINUS:
            DrawImage(g, static_cast<float>(area.x + area.w - 15), y,
                      CheckTouch(id, value) ? TEX_MINUS_L : TEX_MINUS);
            return area;
        case ID_TRACKBAR: return DrawTrackBar(g, area, Get(value), option->dragCell[4]);
        default: return IsScrollBar(id) ? DrawScrollBar(g, id, area, value, *option) : area;
    }
}

GameView::Area GameView::DrawTrackBar(Graphics& g, Area area, int position, int cells) {
    const float x = static_cast<float>(area.x), w = static_cast<float>(area.w);
    const float top = static_cast<float>(area.y + (area.h - 4) / 2);
    g.SetColor(30, 30, 30);
    g.FillRect(x + 1, top, w - 2, 4);
    g.FillRect(x, top + 1, w, 2);
    // The step is a whole number: with area.w 102 and 11 cells it is 100 / 10 = 10, so position 3
    // lies 30 right of area.x. A remainder is dropped, so the last cell can lie a little before
    // the right end. One cell or none gives step 0 instead of a division by zero.
    const int knob = area.x + position * (cells > 1 ? (area.w - 2) / (cells - 1) : 0);
    DrawImage(g, static_cast<float>(knob), top + 2, TEX_TRACK_BAR);
    return {knob - 15, area.y, 32, area.h};
}

GameView::Area GameView::DrawScrollBar(Graphics& g, int id, Area area, int value,
                                       TouchOption& option) {
    const int rows = option.args[0], visible = option.args[1], position = Get(value);
    // A list that fits doesn't count as dragged, so rows - visible is above zero wherever it
    // divides below.
    const bool isDragged = CheckFirstTouch(id, value) && rows > visible;
    if (isDragged) ClearMarker();
    // AddMargins reads this for ID_SLIST rows, so the bar has to be drawn before the rows it is
    // meant for.
    addScrollMargin_ = option.Check(TouchOption::FLAG_SCROLL_BAR_ADD_MARGIN);
    const Thumb thumb = DrawVerticalScroll(g, area.x, area.y, area.h, position, rows - 1, visible,
                                           id == ID_VSCROLLBAR ? 0 : 1);
    const Area touched{area.x, thumb.top, 5, thumb.length};
    if (!isDragged) return touched;

    const Area bar = ToView(g, area);
    if (id == ID_VSCROLLBAR3) {
        option.dragCell = {bar.x, bar.y, bar.w, bar.h, 0, rows, position, visible};
    } else if (visible == 1) {
        option.dragCell = {bar.x, bar.y, bar.w, bar.h, 0, rows};
    } else {
        const float way = static_cast<float>(bar.h - ToView(g, touched).h);
        // How far the finger moves for one row: a bar of 200 with a thumb of 50 leaves 150, and 20
        // rows with 5 visible have 15 steps, so 10 a row. A thumb that fills the bar gives 1,
        // which keeps the grid above zero.
        option.dragGridH = way > 0 ? way / static_cast<float>(rows - visible) : 1;
    }
    return touched;
}

/// Tells the player where to touch, and frames the marked row when all else is drawn.
void GameView::Highlight(Graphics& g, int id, Area area, int value, const TouchOption& option) {
    const bool isMarked = option.Check(TouchOption::FLAG_MARKER) && CheckMarker(id, value);
    // Kept in units of the view, because the frame is drawn later, when this Graphics' position no
    // longer applies.
    if (isMarked && !IsTouch()) marked_ = ToView(g, area);

    const ColorScope color(g, ORANGE);
    if (option.Check(TouchOption::FLAG_TOUCH_F_RECT) &&
        (value == 0 || Get(value) != (value & 0xFFFF))) {
        // The angle runs from 0 to 176 degrees in 45 frames, so the sine doesn't go below zero.
        // Frame 22 gives 88 degrees and an opacity of 95.
        const double angle = loopFrame_ % 45 * 4 * std::numbers::pi / 180;
        const int opacity = TruncInt(std::sin(angle) * 96);
        const RenderModeScope mode(g, Graphics::OP_ADD, opacity, 255 - opacity);
        const TouchNumbers& args = option.args;
        // The replaced area also holds for the outline below.
        if (args.Length() >= 4) area = {args[0], args[1], args[2], args[3]};
        g.FillRect(static_cast<float>(area.x), static_cast<float>(area.y),
                   static_cast<float>(area.w), static_cast<float>(area.h));
    }
    if (option.Check(TouchOption::FLAG_TOUCH_RECT)) {
        // The outline jumps in by one and back out, every 12 frames.
        const int inset = loopFrame_ / 12 % 2;
        g.DrawRect(static_cast<float>(area.x + inset), static_cast<float>(area.y + inset),
                   static_cast<float>(area.w - 2 * inset), static_cast<float>(area.h - 2 * inset));
    }
}

}  // namespace vadrin::surface
