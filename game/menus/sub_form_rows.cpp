// Commands and choices of a window: what it adds to the rows of the toolkit is itself and its blink counter.
#include "game/menus/sub_form.h"
#include "game/toolkit/rows.h"

namespace vadrin::form {

namespace {
constexpr int MARGIN = 1;
}

// The shorter forms fill in anchor 0 and MARGIN and end in the form with both an anchor and a
// margin. A change to what the toolkit is given therefore has to be made there, and again in the
// forms with a colour, a width or a TextFormat, which call the toolkit themselves.
Box SubForm::DrawCommand(Graphics& g, const std::string& str, int x, int y, bool active,
                         bool cursor) {
    return DrawCommand(g, str, x, y, 0, active, MARGIN, cursor);
}
Box SubForm::DrawCommand(Graphics& g, const std::string& str, int x, int y, int anchor, bool active,
                         bool cursor) {
    return DrawCommand(g, str, x, y, anchor, active, MARGIN, cursor);
}
Box SubForm::DrawCommand(Graphics& g, const std::string& str, int x, int y, int anchor, bool active,
                         int margin, bool cursor) {
    // The qualification is needed: inside the class a plain DrawCommand finds the members alone.
    return toolkit::DrawCommand(g, str, x, y, anchor, active, margin, cursor, this, loopCounter_);
}
Box SubForm::DrawCommand(Graphics& g, const std::string& str, int x, int y, int anchor, bool active,
                         int margin, bool cursor, int32_t color) {
    return toolkit::DrawCommand(g, str, x, y, anchor, active, margin, cursor, this, loopCounter_,
                                color);
}
// Takes as many arguments as the form with a margin; the types tell them apart. An int, bool, int,
// bool after y means anchor, active, margin, cursor, while int, int, bool, bool means width,
// anchor, active, cursor. So pass real bools for the flags. No margin goes to the toolkit from
// here.
Box SubForm::DrawCommand(Graphics& g, const std::string& str, int x, int y, int w, int anchor,
                         bool active, bool cursor) {
    return toolkit::DrawCommand(g, str, x, y, w, anchor, active, cursor, this, loopCounter_);
}
Box SubForm::DrawCommand(const TextFormat& lf, Graphics& g, const std::string& str, int x, int y,
                         int anchor, bool active, bool cursor) {
    return toolkit::DrawCommand(lf, g, str, x, y, anchor, active, MARGIN, cursor, this,
                                loopCounter_);
}

// Built like the DrawCommand family, with the same defaults and the same rule for telling the
// width form from the margin form, but without a TextFormat form.
Box SubForm::DrawSelect(Graphics& g, const std::string& str, int x, int y, bool active,
                        bool cursor) {
    return DrawSelect(g, str, x, y, 0, active, MARGIN, cursor);
}
Box SubForm::DrawSelect(Graphics& g, const std::string& str, int x, int y, int anchor, bool active,
                        bool cursor) {
    return DrawSelect(g, str, x, y, anchor, active, MARGIN, cursor);
}
Box SubForm::DrawSelect(Graphics& g, const std::string& str, int x, int y, int anchor, bool active,
                        int margin, bool cursor) {
    return toolkit::DrawSelect(g, str, x, y, anchor, active, margin, cursor, this, loopCounter_);
}
Box SubForm::DrawSelect(Graphics& g, const std::string& str, int x, int y, int anchor, bool active,
                        int margin, bool cursor, int32_t color) {
    return toolkit::DrawSelect(g, str, x, y, anchor, active, margin, cursor, this, loopCounter_,
                               color);
}
Box SubForm::DrawSelect(Graphics& g, const std::string& str, int x, int y, int w, int anchor,
                        bool active, bool cursor) {
    return toolkit::DrawSelect(g, str, x, y, w, anchor, active, cursor, this, loopCounter_);
}

}  // namespace vadrin::form
