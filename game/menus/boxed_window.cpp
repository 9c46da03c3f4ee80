/*
 * Draws the common shell of the boxed menu windows and reads their keys. A frame call yields an
 * Inside, the measured edges of the window just drawn, and the hint, rule and finger helpers place
 * themselves from it; rows and arrows also register the touch areas that carry a row number. The
 * key helpers change page_ and scrollValue_, which the next drawing reads, or only report what was
 * pressed and leave the decision to the window's own step.
 */
#include "game/menus/boxed_window.h"

#include <utility>

#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "framework/text/text_layout.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"

namespace vadrin::form {

namespace {

constexpr int ROW_HEIGHT = 14;
constexpr int HINT_MARGIN = 5;  // to the window's edges

}  // namespace

// The edges are read from the member wnd, not from the parameter. That works because wnd is
// declared before them in the class and so is initialised first.
BoxedWindow::Inside::Inside(const Window& window)
    : wnd(window),
      left(wnd[WNDRET_BOX_LEFT]),
      right(wnd[WNDRET_BOX_RIGHT]),
      top(wnd[WNDRET_BOX_TOP]),
      bottom(wnd[WNDRET_BOX_BOTTOM]) {}

// ---- The picture

BoxedWindow::Inside BoxedWindow::DrawFrame(Graphics& g, int width, int height,
                                           const std::string& title, int pages) {
    return Inside(DrawWindow(g, width, height, title, 8, 24, 21, WNDFLAG_BOX, page_, pages));
}

void BoxedWindow::DrawHint(Graphics& g, const Inside& box, std::string_view text, int32_t color) {
    // The last argument keeps HINT_MARGIN free at both edges.
    Pen(g, color).Center(text, CENTER, box.Footer(), box.wnd[WNDRET_WIDTH] - 2 * HINT_MARGIN);
}

void BoxedWindow::DrawRichHint(Graphics& g, const Inside& box, std::string_view text,
                               int32_t color) {
    TextLayout::Draw(g, text, box.wnd[WNDRET_LEFT] + HINT_MARGIN, box.Footer(),
                     box.wnd[WNDRET_WIDTH] - 2 * HINT_MARGIN, 12, color, 0,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

void BoxedWindow::DrawFooterCommand(Graphics& g, const Inside& box, const std::string& text) {
    g.SetColor(Pen::VALUE);
    // DrawCommand() gives back the area it has drawn, and this becomes the touch area, so the two
    // fit together whatever the text.
    AddCommandTouch(
        g, DrawCommand(g, text, CENTER, box.Footer(), Graphics::ANCHOR_CENTER, true, 10, true));
}

void BoxedWindow::AddCommandTouch(Graphics& g, const Box& area, int value) {
    GameView::AddTouch(g, GameView::ID_DLGCMD, area[0], area[1], area[2], area[3], value);
}

void BoxedWindow::DrawRule(Graphics& g, const Inside& box, int y) {
    g.DrawLine(box.left + 2, y, box.right - 3, y, 1, AppData::COLOR_RULED_LINE);
}

toolkit::Pen BoxedWindow::DrawRow(Graphics& g, int index, int x, int y, int width,
                                  bool twoTaps) const {
    const bool lit = index == select_;
    if (lit) g.FillRect(x, y - 1, width, ROW_HEIGHT, AppData::COLOR_SELECT_BG);
    // Covers the same rectangle as the lit band, one pixel above the text. The row number travels
    // in the value beside its kind, VALUE_SELECT.
    GameView::AddTouch(g, GameView::ID_SLIST, x, y - 1, width, ROW_HEIGHT,
                       GameView::VALUE_SELECT | index,
                       twoTaps ? TouchOption::Create(TouchOption::FLAG_MARKER) : nullptr);
    return {g, lit ? AppData::COLOR_SELECT_TEXT : Pen::VALUE, Pen::SMALL};
}

void BoxedWindow::DrawRowFinger(Graphics& g, const Inside& box, int y) const {
    if (Active()) apdat_->resCom_->DrawSeb(g, box.left, y + 6, AppData::RESCOM_SEB_FINGER_R);
}

void BoxedWindow::DrawArrows(Graphics& g, const Arrows& arrows, int reach, int inner,
                             int height) const {
    constexpr int POINTS_LEFT = 3, POINTS_RIGHT = 1;
    const Seb& seb = *apdat_->resCom_->seb[AppData::RESCOM_SEB_BARW];
    const int row = GameView::VALUE_SELECT | arrows.row;
    // The swing is taken off here and added for the right arrow, so the pair moves apart and
    // together. The first two margins change places between the arrows, which keeps `reach` on the
    // outer side of both.
    GameView::AddTouch(g, GameView::ID_ARROW_LEFT, arrows.left - GetSwing(), arrows.y, seb,
                       POINTS_LEFT, row,
                       TouchOption::Create()
                           ->Margin(reach, inner, height, height)
                           ->ExtendValues(arrows.leftValue));
    GameView::AddTouch(g, GameView::ID_ARROW_RIGHT, arrows.right + GetSwing(), arrows.y, seb,
                       POINTS_RIGHT, row,
                       TouchOption::Create()
                           ->Margin(inner, reach, height, height)
                           ->ExtendValues(arrows.rightValue));
}

// ---- Keys

bool BoxedWindow::CheckSelect() const { return canvas_->CheckKeyPulse(Canvas::KEY_SELECT); }

bool BoxedWindow::CheckBack() const { return apdat_->IsPushSoftLabel(AppData::SOFT_MODORU); }

int BoxedWindow::CheckSideKeys() const {
    // Left is asked first and wins when both keys report at once.
    if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)) return -1;
    return canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT) ? 1 : 0;
}

bool BoxedWindow::TurnPage(int pages) {
    const int step = CheckSideKeys();
    if (step == 0 || pages < 2) return false;
    // Adding `pages` keeps the dividend from going negative: from page 0 of 2, a step of -1 gives
    // (0 - 1 + 2) % 2 = 1. The check above also keeps a count of 0 out of the division.
    page_ = (page_ + step + pages) % pages;
    return true;
}

void BoxedWindow::ScrollRows(int num, int showMax) {
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP)) --scrollValue_;
    if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) ++scrollValue_;
    scrollValue_ = AppData::Clamp(scrollValue_, 0, num - showMax);
}

std::optional<int> BoxedWindow::TakeAnswer() {
    if (!dialog_) return std::nullopt;
    // dialog_ is emptied before the result is read, while the temporary still holds the window. A
    // second call therefore finds nothing.
    return std::exchange(dialog_, nullptr)->result_;
}

// The message is pushed from here, so a caller only has to stop on false.
bool BoxedWindow::CheckPrice(int64_t price) {
    if (apdat_->CheckMoney(price)) return true;
    Push("お金が足りません");
    return false;
}

}  // namespace vadrin::form
