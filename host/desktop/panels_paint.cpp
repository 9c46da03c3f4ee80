// How panels and toasts look: like the game's own windows and menus, readable from 240 pixels of width up.
#include <algorithm>
#include <cmath>

#include "host/desktop/panels.h"

namespace host {

namespace {

// Draws the open panel and the toast over the game's picture, once for each call of paint(). A
// panel is measured before it is drawn: layOut() breaks the text with wrap() and places entry and
// buttons, and paintPanel() repeats this with smaller signs until the box fits the screen. The
// layout stays in size_, box_, entry_, lines_ and the buttons' own rectangles, so these hold what
// was last painted. The toast sets size_ too, which is why it is painted first and the panel then
// works out its own size.
constexpr Color SHADE{0, 0, 0, 0.55f}, WHITE{1, 1, 1, 1};
constexpr Color PAPER{0.97f, 0.91f, 0.77f, 1}, FIELD{0.99f, 0.95f, 0.86f, 1};
constexpr Color INK{0.17f, 0.12f, 0.20f, 1}, RED{0.86f, 0.31f, 0.25f, 1};
constexpr Color LIGHT_WOOD{0.88f, 0.69f, 0.44f, 1}, WOOD{0.75f, 0.52f, 0.29f, 1};
constexpr Color GOLD{0.99f, 0.78f, 0.27f, 1}, DARK_GOLD{0.91f, 0.58f, 0.18f, 1};
constexpr Color TITLE{0.26f, 0.29f, 0.61f, 1}, INDIGO{0.18f, 0.19f, 0.34f, 1};
constexpr Color PALE{0.80f, 0.85f, 0.76f, 1};  // letters on indigo
// The floor for both loops that shrink a text; textSize() itself starts no lower than 12.
constexpr int SMALLEST_TEXT = 8;
constexpr Str CLOSING = "、。！？）」』…ー";  // never first in a line

// A screen of 1280 by 720 gives min(1280, 540) / 20 = 27. One of 1920 by 1080 gives 40, which goes
// down to 32, the next multiple of 16.
int textSize(float w, float h) {
    int size = std::clamp(int(std::min(w, h * 0.75f) / 20), 12, 96);
    return size >= 32 ? size / 16 * 16 : size;  // the font's strokes are sharpest there
}

Rect inside(Rect r, float edge) { return {r.x + edge, r.y + edge, r.w - 2 * edge, r.h - 2 * edge}; }

// Wood with a stud of brass in each corner. Lines are `edge` wide; gives what lies within.
Rect frame(FlatGui& gui, Rect r, float edge) {
    // The studs reach from 1 to 5 edges inward, but the frame is only 3 edges wide. Callers fill
    // the returned rectangle afterwards and so cover the inner part of each stud.
    constexpr float LINES = 3, STUD = 4;
    gui.fill(r, INK);
    gui.fill(inside(r, edge), LIGHT_WOOD);
    gui.fill(inside(r, 2 * edge), WOOD);
    const float size = STUD * edge, right = r.x + r.w - size - edge, low = r.y + r.h - size - edge;
    for (const float x : {r.x + edge, right}) {
        for (const float y : {r.y + edge, low}) {
            gui.fill({x, y, size, size}, DARK_GOLD);
            gui.fill({x, y, size - edge, size - edge}, GOLD);
        }
    }
    return inside(r, LINES * edge);
}

}  // namespace

TextStyle ScreenPanels::style(Color color) const {
    return {stage_.gui.face(DEFAULT_FACE), size_, 0, color};
}

// Breaks between any two signs, but not inside a Latin word nor before a closing mark.
std::vector<std::string> ScreenPanels::wrap(Str text, float width) const {
    std::vector<std::string> lines(1);
    // Byte index of the last space in lines.back(). It has to be forgotten whenever a new line
    // starts, or it would point into the wrong string.
    size_t blank = std::string::npos;  // of the present line
    float used = 0;
    for (size_t at = 0; at < text.size();) {
        size_t next = signAfter(text, at);
        std::string sign(text.substr(at, next - at));
        at = next;
        if (sign == "\n") {
            lines.emplace_back();
            used = 0;
            blank = std::string::npos;
            continue;
        }
        float more = stage_.gui.width(sign, style(INK));
        // The test for an empty line lets a sign wider than the whole width stand alone, with no
        // empty line before it.
        if (used + more > width && !lines.back().empty()) {
            std::string& line = lines.back();
            bool latin = uint8_t(sign[0]) < 0x80 && sign != " ";
            // With "hello wor" in the line and no room for "l", the space is at 5 and end becomes
            // 6: "hello " stays and "wor" moves down, where "l" joins it. A word without a space
            // before it is cut where the room ends.
            size_t end = latin && blank != std::string::npos ? blank + 1 : line.size();
            // Moves the break back until the new line starts with a permitted sign. If "。" does
            // not fit behind "あいう", end goes back by one sign and the next line starts with "う。".
            for (std::string first = sign; end > 0 && CLOSING.find(first) != Str::npos;) {
                end = signBefore(line, end);
                first = line.substr(end, signAfter(line, end) - end);
            }
            if (end == 0) end = line.size();  // nothing but such marks
            std::string rest = line.substr(end);
            line.resize(end);
            used = stage_.gui.width(rest, style(INK));
            lines.push_back(std::move(rest));
            blank = std::string::npos;
            // A space that no longer fits is replaced by the break, so the next line does not
            // start with it.
            if (sign == " ") continue;
        }
        if (sign == " ") blank = lines.back().size();
        lines.back() += sign;
        used += more;
    }
    // An empty text gives no lines at all, and a line feed at the end adds no empty one; layOut()
    // then leaves out the gap below the text.
    if (lines.back().empty()) lines.pop_back();
    return lines;
}

// From the top: title, text, entry, buttons. Gives the height; box_.w is set.
float ScreenPanels::layOut() {
    // Leaves 2.4 text sizes for the title; paintPanel() starts the text at the same height, and
    // both must also agree on 1.3 sizes for a line.
    float s = float(size_), inner = box_.w - 2 * s, y = box_.y + s * 2.4f;
    lines_ = wrap(panel_.text, inner);
    y += float(lines_.size()) * s * 1.3f + (lines_.empty() ? 0 : s);
    if (panel_.entry) {
        entry_ = {box_.x + s, y, inner, s * 2};
        y += s * 3;
    }
    float count = float(panel_.buttons.size()), gap = s * 0.6f;
    // With s = 20 and a box 480 wide, inner is 440. Two buttons could be 214 wide but are held to
    // 180, and the row starts (480 - 360 - 12) / 2 = 54 from the left.
    float each = std::min(s * 9, (inner - gap * (count - 1)) / count);
    // One label that is too wide stacks the whole set. The flag stays in the panel, so the buttons
    // remain stacked when the text shrinks.
    for (const Button& button : panel_.buttons)
        if (stage_.gui.width(button.label, style(INK)) + s * 0.6f > each) panel_.stacked = true;
    if (panel_.stacked) each = inner;
    float x =
        panel_.stacked ? box_.x + s : box_.x + (box_.w - each * count - gap * (count - 1)) / 2;
    for (Button& button : panel_.buttons) {
        if (button.apart) y += s * 0.8f;
        button.at = {std::round(x), std::round(y), std::round(each), std::round(s * 2.2f)};
        panel_.stacked ? y += s* 2.5f : x += each + gap;
    }
    if (!panel_.stacked) y += s * 2.2f;
    return y + s - box_.y;
}

void ScreenPanels::paintPanel() {
    FlatGui& gui = stage_.gui;
    float w = float(stage_.gpu.screen().width()), h = float(stage_.gpu.screen().height());
    gui.fill({0, 0, w, h}, SHADE);
    size_ = textSize(w, h);
    for (;; --size_) {  // a long text gets smaller signs
        // The height depends on the width and the text size but not on the position, so the box
        // can be measured at 0, 0.
        box_ = {0, 0, std::round(std::min(w - float(size_), float(size_) * 24)), 0};
        box_.h = std::round(layOut());
        if (box_.h <= h || size_ <= SMALLEST_TEXT) break;
    }
    box_.x = std::round((w - box_.w) / 2);
    // A box still too high at the smallest size starts at the top, so that its title remains in
    // sight.
    box_.y = std::max(0.0f, std::round((h - box_.h) / 2));
    // Entry and buttons hold screen positions, so they must be placed again now that the box has
    // moved.
    layOut();

    float s = float(size_), edge = std::max(1.0f, std::round(s / 12));
    const Rect sheet = frame(gui, box_, edge);
    gui.fill(sheet, PAPER);
    gui.fill({sheet.x, sheet.y, sheet.w, s * 1.6f}, TITLE);
    gui.fill({sheet.x, sheet.y + s * 1.6f - edge, sheet.w, edge}, GOLD);
    gui.label(panel_.title, box_.x + s, sheet.y + s * 0.25f, style(WHITE));
    float y = box_.y + s * 2.4f;
    for (const std::string& line : lines_) {
        gui.label(line, box_.x + s, y, style(INK));
        y += s * 1.3f;
    }
    if (panel_.entry) {
        // paint() sets shown_ after this method, so the place is reported when the panel is first
        // painted and not in each later frame.
        if (!shown_) stage_.typingAt(entry_);
        gui.fill(entry_, INK);
        gui.fill(inside(entry_, edge), FIELD);
        const Entry& typed = panel_.typed;
        // The caret must lie within the text, at the start of a sign: past the end substr()
        // throws, and inside a sign it would cut the bytes apart.
        std::string front = typed.text.substr(0, typed.caret),
                    back = typed.text.substr(typed.caret);
        float room = entry_.w - s, until = gui.width(front + typed.composed, style(INK));
        // In an entry 440 wide with s = 20, room is 420. If the text up to the caret takes 500, it
        // moves 80 to the left and the caret stands at 430.
        float x = entry_.x + s / 2 - std::max(0.0f, until - room);  // the caret stays in sight
        float top = entry_.y + s / 2;
        gui.begin(inside(entry_, edge));
        x -= entry_.x + edge;
        top -= entry_.y + edge;
        float composing = x + gui.width(front, style(INK));
        gui.label(front + typed.composed + back, x, top, style(INK));
        // The line under what is being composed; its width is 0 when nothing is.
        gui.fill({composing, top + s + edge, until + x - composing, edge}, RED);
        gui.fill({x + until, top - edge, edge, s + 2 * edge}, RED);
        gui.end();
    }
    for (size_t i = 0; i < panel_.buttons.size(); ++i) {
        const Button& b = panel_.buttons[i];
        bool chosen = int(i) == panel_.selected;
        const Rect plate = frame(gui, b.at, edge);
        gui.fill(plate, chosen ? RED : INDIGO);
        // Leaves a red strip two edges wide at the left and right of the selected button.
        if (chosen) gui.fill({plate.x + 2 * edge, plate.y, plate.w - 4 * edge, plate.h}, FIELD);
        float label = gui.width(b.label, style(INK));
        gui.begin(inside(b.at, edge));  // a stranger's pack may have a title of any length
        // A label wider than its button starts at the left edge, so that its beginning can be
        // read.
        gui.label(b.label, std::max(0.0f, (b.at.w - label) / 2 - edge), (b.at.h - s) / 2 - edge,
                  style(chosen ? INK : PALE));
        gui.end();
    }
}

void ScreenPanels::paintToast() {
    float w = float(stage_.gpu.screen().width()), h = float(stage_.gpu.screen().height());
    size_ = textSize(w, h);
    while (size_ > SMALLEST_TEXT && stage_.gui.width(toast_, style(WHITE)) > w - float(size_))
        --size_;
    float s = float(size_), wide = stage_.gui.width(toast_, style(WHITE)) + s;
    Rect at{std::round((w - wide) / 2), std::round(h * 0.8f), wide, s * 2};
    stage_.gui.fill(at, {0, 0, 0, 0.8f});
    stage_.gui.label(toast_, at.x + s / 2, at.y + s / 2, style(WHITE));
}

void ScreenPanels::paint() {
    bool toasting = !toast_.empty() && stage_.clock.steady() < toastEnd_;
    // Comes before the return, so it also happens in frames without a panel or toast.
    stage_.gpu.uncover();
    if (!open_ && !toasting) return;
    stage_.gpu.beginOverlay();
    if (toasting) paintToast();
    if (open_) paintPanel();
    shown_ = open_;
    stage_.gpu.endOverlay();
}

}  // namespace host
