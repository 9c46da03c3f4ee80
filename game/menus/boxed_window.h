// The most common shape of a window: a title, a line above a light box, and a line below it that holds a hint or the
// window's one command.
#pragma once
#include <algorithm>
#include <optional>
#include <string>

#include "game/menus/sub_form.h"
#include "game/toolkit/pen.h"

namespace vadrin::form {

class BoxedWindow : public SubForm {
protected:
    using Pen = toolkit::Pen;
    using SubForm::SubForm;

    static constexpr int CENTER = 120;  // of every window

    /// The edges of the box.
    struct Inside {
        explicit Inside(const Window& window);
        int Width() const { return wnd[WNDRET_BOX_WIDTH]; }
        int Header() const { return GetBoxHeaderY(top); }
        int Footer() const { return GetBoxFooterY(bottom); }

        Window wnd;
        int left, right, top, bottom;
    };

    // ---- The picture

    /// With `pages`, the title tells which of them page_ is.
    Inside DrawFrame(Graphics& g, int width, int height, const std::string& title, int pages = -1);
    static void DrawHint(Graphics& g, const Inside& box, std::string_view text,
                         int32_t color = Pen::LABEL);
    /// The same for a text with colours of its own.
    static void DrawRichHint(Graphics& g, const Inside& box, std::string_view text,
                             int32_t color = Pen::VALUE);
    /// In place of the hint; touching it is the select key.
    void DrawFooterCommand(Graphics& g, const Inside& box, const std::string& text);
    static void AddCommandTouch(Graphics& g, const Box& area, int value = 0);
    static void DrawRule(Graphics& g, const Inside& box, int y);  // across the box

    /// A row of a list to touch, lit under the cursor; y is the top of its text. A `twoTaps` row is
    /// only marked by the first one. Gives the pen for its text.
    Pen DrawRow(Graphics& g, int index, int x, int y, int width, bool twoTaps) const;
    void DrawRowFinger(Graphics& g, const Inside& box, int y) const;
    /// Behind the last row that is seen; the first is scrollValue_.
    int GetRowsEnd(int num, int showMax) const { return std::min(num, scrollValue_ + showMax); }
    /// The pair that points outwards from x `left` and `right`, swinging. A touch moves the cursor to
    /// `row` and writes the arrow's value.
    struct Arrows {
        int left, right, y, row, leftValue, rightValue;
    };
    void DrawArrows(Graphics& g, const Arrows& arrows, int reach, int inner, int height) const;
    int GetSwing() const { return loopCounter_ % 20 / 5; }

    // ---- Keys

    bool CheckSelect() const;
    bool CheckBack() const;
    int CheckSideKeys() const;  // -1 left, 1 right, or 0
    bool TurnPage(int pages);   // by the side keys, wrapping
    /// For a list without a cursor.
    void ScrollRows(int num, int showMax);
    /// The result of the window in dialog_, once after it has closed.
    std::optional<int> TakeAnswer();
    /// False, and the player is told, when the money doesn't reach.
    bool CheckPrice(int64_t price);
};

}  // namespace vadrin::form
