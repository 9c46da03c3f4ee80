// Cursor and scrolling of lists, and the texts of windows.
#include "framework/render/graphics.h"
#include "framework/shell/app/canvas.h"
#include "framework/text/text_layout.h"
#include "game/menus/sub_form.h"
#include "game/surface/game_view.h"

namespace vadrin::form {

// Moves a cursor by one key repeat and lets ScrollUpdate bring the row into view. Adding num - 1
// instead of subtracting 1 keeps the remainder from going negative: with 10 entries, up from 0
// gives 9. An empty list yields 0 before the division by num and leaves scrollValue_ alone.
int SubForm::ScrollControl(int num, int showMax, int value) {
    if (num < 1) return 0;
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP)) {
        value = (value + num - 1) % num;
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) {
        value = (value + 1) % num;
    }
    ScrollUpdate(num, showMax, value);
    return value;
}

void SubForm::ScrollUpdate(int num, int showMax, int value) {
    if (num < 1) return;
    // Shifts the first visible row just enough to show value: with 6 rows and value 9, a list at 0
    // moves to 4 and shows 4 to 9.
    scrollValue_ = std::min(std::max(scrollValue_, value - showMax + 1), value);
    // A list that has become shorter is pulled back so that no empty rows show at its end: at 4
    // with 7 entries and 6 rows it goes to 1.
    if (scrollValue_ > 0) scrollValue_ = std::min(scrollValue_, std::max(0, num - showMax));
}

void SubForm::ScrollControlTable(int num, int showMax) {
    if (num < 1) {
        select_ = page_ = 0;
        return;
    }
    int row = select_ % showMax, first = select_ - row;
    // Counts whole pages, so 10 entries at 4 a page make 12 rows. Left from the first page then
    // gives (0 + 12 - 4) % 12 = 8, the last page, with the row kept.
    const int rows = (num + showMax - 1) / showMax * showMax;
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP)) {
        row = (row + showMax - 1) % showMax;
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) {
        row = (row + 1) % showMax;
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)) {
        first = (first + rows - showMax) % rows;
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) {
        first = (first + showMax) % rows;
    }
    select_ = first + row;
    page_ = first / showMax;
}

void SubForm::ScrollUpdateTable(int num, int showMax) { page_ = num < 1 ? 0 : select_ / showMax; }

void SubForm::DrawScroll(Graphics& g, const Window& wnd, int num, int showMax, int expand,
                         int selectValueType) {
    // The bar's area is inset by one pixel at each end before expand: a box from 20 to 120 gives y
    // 21 and height 98.
    GameView::AddTouch(
        g, GameView::ID_VSCROLLBAR, wnd[WNDRET_BOX_RIGHT] + 2, wnd[WNDRET_BOX_TOP] + 1, 3,
        wnd[WNDRET_BOX_BOTTOM] - wnd[WNDRET_BOX_TOP] - 2 + expand, GameView::VALUE_SCROLL,
        TouchOption::Create({num, showMax, selectValueType}));
}

void SubForm::SetColor(Graphics& g, bool b, int r1, int g1, int b1, int r2, int g2, int b2) {
    b ? g.SetColor(r1, g1, b1) : g.SetColor(r2, g2, b2);
}

void SubForm::PushFontSize(Graphics& g, int size, int lan) {
    if (lan == 1 && Jp()) return;
    // Read before the new font is set, or BackFontSize would bring back the new size. The field is
    // shared by all windows.
    bkSize_ = g.GetFont().GetSize();
    Font font = g.GetFont();
    font.SetSize(size, true);
    g.SetFont(font);
}

void SubForm::BackFontSize(Graphics& g) {
    Font font = g.GetFont();
    font.SetSize(bkSize_, true);
    g.SetFont(font);
}

TextLayout SubForm::CreateTextLayout(int width, int height, int speed, int32_t color, int lineSpace,
                                     std::string_view text, bool autoScale) {
    TextLayout layout(autoScale, true);
    layout.SetSize(static_cast<float>(width), static_cast<float>(height));
    layout.SetSpeed(speed);
    layout.SetColor(color);
    layout.SetLineSpace(lineSpace);
    layout.SetTextCheckSize(-1);
    // An empty text is not passed on, so the caller gets a layout with its settings made and can
    // give it the text later.
    if (!text.empty()) layout.SetText(text);
    return layout;
}

}  // namespace vadrin::form
