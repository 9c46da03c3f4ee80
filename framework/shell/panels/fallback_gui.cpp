/*
 * Paints and runs a modal box out of plain rectangles, with either a line of input and two buttons
 * or a message and the buttons of Dialog::GetButtons. Open fills one list of controls for both
 * kinds; keys and pointers move the focus or choose, and Close keeps the result of the chosen
 * button. The host's line is open while the field has the focus, and Update copies its text.
 * GetControl places the controls for drawing and for hit tests alike, so the two agree. Update
 * gives true in the call that closes the box.
 */
#include "framework/shell/panels/fallback_gui.h"

#include <algorithm>

#include "framework/core/arithmetic.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/touch/surface_base.h"
#include "framework/text/text_layout.h"

namespace tovan::orrin::ui {

namespace {

constexpr int32_t SHADE = Graphics::Argb(0x80000000), PANEL = Graphics::Argb(0xFF1A1A1F);
constexpr int32_t WELL = Graphics::Argb(0xFF0C0C10), BUTTON = Graphics::Argb(0xFF3A3C48);
constexpr int32_t RIM = Graphics::Argb(0xFF6A6E80), FOCUS = Graphics::Argb(0xFF30B5EC);
constexpr int32_t CHOSEN = Graphics::Argb(0xFF1F5A80), INK = Graphics::WHITE;
constexpr int GAP = 4;  // units between controls, and around texts in them
constexpr int SMALLEST_LETTERS = 6;

// A negative edge makes the rectangle larger: from a width of 100, 2 gives 96 and -2 gives 104.
Rect Inside(const Rect& r, int edge) {
    return {r.X + edge, r.Y + edge, r.Width - 2 * edge, r.Height - 2 * edge};
}

void Fill(Graphics& g, const Rect& r, int32_t color) {
    g.FillRect(r.X, r.Y, r.Width, r.Height, color);
}

void FillFramed(Graphics& g, const Rect& r, int32_t rim, int32_t color) {
    Fill(g, r, rim);
    Fill(g, Inside(r, FallbackGui::GetScale()), color);
}

Font Letters(int pixels) {
    Font font;
    font.SetHeight(pixels);
    return font;
}

void DrawCentred(Graphics& g, const std::string& text, const Rect& in, int size) {
    // Leaves GAP units free on each side. The letters shrink pixel by pixel until the text fits;
    // at 6 a longer one is drawn all the same.
    const int room = in.Width - 2 * GAP * FallbackGui::GetScale();
    while (size > SMALLEST_LETTERS && Letters(size).DeviceWidth(text, size) > room) --size;
    const FontScope font(g, Letters(size));
    g.SetColor(INK);
    g.DrawPlainString(text, in.X + in.Width / 2, in.Y + in.Height / 2,
                      Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

}  // namespace

// --- Opening and closing

void FallbackGui::StartInput(std::string title, std::string text, std::string positive,
                             std::string negative) {
    // The empty entry holds the place of the field. The order has to match FIELD, NEGATIVE and
    // POSITIVE, which index this list.
    Open(GUI_MODE_INPUT, std::move(title), std::move(text),
         {{},
          {std::move(negative), Dialog::BUTTON_CANCEL},
          {std::move(positive), Dialog::BUTTON_OK}});
}

void FallbackGui::StartDialog(int type, std::string title, std::string message,
                              const std::optional<std::string>& cmds) {
    Open(GUI_MODE_DIALOG, std::move(title), std::move(message), Dialog::GetButtons(type, cmds));
}

void FallbackGui::Open(int mode, std::string title, std::string text,
                       std::vector<Dialog::Button> controls) {
    // Ends a box that is still open, and its line of input with it, before its controls are
    // replaced.
    Close(0);
    guiMode_ = mode;
    inputTitle_ = std::move(title);
    inputText_ = std::move(text);
    controls_ = std::move(controls);
    pointerFrame_ = IApplication::TotalFrames();  // the finger that has opened it presses nothing
    // Comes after the rest, because for a field it hands the new text and the field's place to the
    // host.
    Focus(0);
}

// Keys and fingers from before are not the box's, and those of the box are not the screen's.
void FallbackGui::Close(int result) {
    // The focus goes while the mode is still the box's, so a field that had it closes the host's
    // line.
    Focus(NOTHING);
    guiMode_ = GUI_MODE_NONE;
    guiResult_ = result;
    pressed_ = NOTHING;
    Canvas::GetInstance()->ClearKeyBuffer();
}

void FallbackGui::Focus(int index) {
    const bool wasTyping = IsField(std::exchange(guiSelect_, index));
    // A move from button to button leaves the host's line alone.
    if (wasTyping == IsField(index)) return;
    composed_.clear();
    host::Panels& panels = *host::get().panels;
    if (wasTyping) return panels.endLine();
    const Rect at = GetControl(FIELD);
    panels.beginLine(inputText_, {static_cast<float>(at.X), static_cast<float>(at.Y),
                                  static_cast<float>(at.Width), static_cast<float>(at.Height)});
}

void FallbackGui::Choose(int index) {
    Focus(index);
    if (!IsField(index)) Close(controls_.at(static_cast<size_t>(index)).result);
}

// --- Input

bool FallbackGui::Update() {
    if (!IsOpen()) return false;
    // Read before the keys, so that a choice in this update keeps the last letters typed; once the
    // focus has left the field, the line is no longer read.
    if (IsField(guiSelect_)) {
        const host::Line line = host::get().panels->line();
        inputText_ = line.text;
        composed_ = line.composed;
    }
    Canvas& canvas = *Canvas::GetInstance();
    guiMode_ == GUI_MODE_INPUT ? ReadInputKeys(canvas) : ReadDialogKeys(canvas);
    // However often Update runs in a frame, the pointers are read once.
    if (std::exchange(pointerFrame_, IApplication::TotalFrames()) != IApplication::TotalFrames())
        ReadPointers();
    return !IsOpen();
}

void FallbackGui::ReadInputKeys(Canvas& canvas) {
    if (canvas.CheckKeyPulse(Canvas::KEY_UP)) {
        Focus(FIELD);
    } else if (canvas.CheckKeyPulse(Canvas::KEY_DOWN)) {
        Focus(POSITIVE);
    } else if (canvas.CheckKeyPulse(Canvas::KEY_RIGHT)) {
        // From the field, right goes to POSITIVE and left to NEGATIVE; between the buttons both
        // keys just swap.
        Focus(guiSelect_ == POSITIVE ? NEGATIVE : POSITIVE);
    } else if (canvas.CheckKeyPulse(Canvas::KEY_LEFT)) {
        Focus(guiSelect_ == NEGATIVE ? POSITIVE : NEGATIVE);
    } else if (canvas.CheckKeyPulse(Canvas::KEY_SELECT)) {
        Choose(guiSelect_);
    } else if (canvas.CheckKeyPulse(Canvas::KEY_B_BACK)) {
        Choose(NEGATIVE);
    }
}

void FallbackGui::ReadDialogKeys(Canvas& canvas) {
    if (canvas.CheckKeyPulse(Canvas::KEY_RIGHT)) {
        Focus((guiSelect_ + 1) % Count());
    } else if (canvas.CheckKeyPulse(Canvas::KEY_LEFT)) {
        Focus((guiSelect_ + Count() - 1) % Count());
    } else if (canvas.CheckKeyPulse(Canvas::KEY_SELECT | Canvas::KEY_B_BACK)) {
        // Back takes the button in focus, just as select does.
        Choose(guiSelect_);
    }
}

void FallbackGui::ReadPointers() {
    const host::Input& input = *host::get().input;
    // While there are fingers the mouse is ignored, and only the first finger counts.
    if (input.fingers().empty()) {
        const host::Mouse mouse = input.mouse();
        Point(mouse.x, mouse.y, mouse.pressed[0], mouse.released[0]);
    } else {
        const host::Finger finger = input.fingers().front();
        Point(finger.x, finger.y, finger.phase == host::Phase::Began,
              finger.phase == host::Phase::Ended);
    }
}

/// A click is a press and its release on the same control.
void FallbackGui::Point(float x, float y, bool pressed, bool released) {
    // The keys of the same update may have closed the box already.
    if (!IsOpen()) return;
    int under = NOTHING;
    for (int i = 0; i < Count(); ++i) {
        const Rect at = GetControl(i);
        // Turns y around, as the controls count from the top: at a height of 480, 100 becomes 380.
        if (SurfaceBase::CheckHitPointRect(TruncInt(x), IApplication::GetHeight() - TruncInt(y),
                                           at.X, at.Y, at.Width, at.Height))
            under = i;
    }
    if (pressed) pressed_ = under;
    // A release forgets the press wherever it happens. NOTHING has to be ruled out, since a press
    // and a release both beside the controls are equal too.
    if (released && std::exchange(pressed_, NOTHING) == under && under != NOTHING) Choose(under);
}

// --- Layout

int FallbackGui::GetScale() {
    // Whole pixels for each unit, and at least 1, so that a small screen doesn't bring the sizes
    // down to zero.
    return std::max(std::min(IApplication::GetWidth(), IApplication::GetHeight()) / BOX_W, 1);
}

Rect FallbackGui::GetBox() const {
    const bool input = guiMode_ == GUI_MODE_INPUT;
    const int width = (input ? BOX_W : BOX_W + OFFSET_FRAME) * GetScale();
    const int height = (input ? BOX_H : MESSAGE_BOX_H) * GetScale();
    return {IApplication::GetWidth() / 2 - width / 2, IApplication::GetHeight() / 2 - height / 2,
            width, height};
}

// The buttons stand side by side at the bottom, each in the middle of a cell; many of them get narrower.
Rect FallbackGui::GetControl(int index) const {
    const int s = GetScale();
    const Rect box = GetBox();
    if (IsField(index)) {
        return {box.X + (box.Width - INPUTFIELD_W * s) / 2, box.Y + (LABEL_H + OFFSET) * s,
                INPUTFIELD_W * s, INPUTFIELD_H * s};
    }
    const bool input = guiMode_ == GUI_MODE_INPUT;
    // The field has no cell in the row of buttons, so the count leaves it out.
    const int first = input ? NEGATIVE : 0, count = Count() - first;
    // In a message box 204 wide at scale 1, four buttons get cells of at most (204 - 4) / 4 = 50;
    // at that width they stand at 4, 54, 104 and 154 and are 46 wide.
    const int cell =
        std::min(((input ? BUTTON_MAX_W : BUTTON_W) + GAP) * s, (box.Width - GAP * s) / count);
    const int left = box.X + (box.Width - cell * count) / 2 + (index - first) * cell;
    return {left + GAP * s / 2, box.Bottom() - BUTTON_H * s, cell - GAP * s, (BUTTON_H - GAP) * s};
}

// --- Drawing

void FallbackGui::Draw(Graphics& g) const {
    const int s = GetScale();
    const Rect box = GetBox(), title(box.X, box.Y, box.Width, LABEL_H * s);
    Fill(g, {0, 0, IApplication::GetWidth(), IApplication::GetHeight()}, SHADE);
    // Grown by one unit, so that the frame lies around the box and takes nothing from it.
    FillFramed(g, Inside(box, -s), INK, PANEL);
    DrawCentred(g, inputTitle_, title, styles.label);
    if (guiMode_ == GUI_MODE_DIALOG) {
        Fill(g, {box.X, title.Bottom(), box.Width, s}, INK);
        const Rect text(box.X + (box.Width - INPUTFIELD_W * s) / 2, title.Bottom() + (1 + GAP) * s,
                        INPUTFIELD_W * s, (MESSAGE_BOX_H - LABEL_H - BUTTON_H - 1 - 2 * GAP) * s);
        const FontScope font(g, Letters(styles.message));
        TextLayout::Draw(g, inputText_, text.X, text.Y, text.Width, text.Height, INK, GAP * s,
                         Graphics::TEXT_ANCHOR);
    }
    for (int i = 0; i < Count(); ++i) IsField(i) ? DrawField(g) : DrawButton(g, i);
}

void FallbackGui::DrawButton(Graphics& g, int index) const {
    const Rect at = GetControl(index);
    // A pressed button lights up at once, though it gets the focus only at the release.
    const bool lit = index == guiSelect_ || index == pressed_;
    FillFramed(g, at, lit ? FOCUS : RIM, lit ? CHOSEN : BUTTON);
    DrawCentred(g, controls_[static_cast<size_t>(index)].text, at, styles.button);
}

void FallbackGui::DrawField(Graphics& g) const {
    const int s = GetScale();
    const bool typing = guiSelect_ == FIELD;
    FillFramed(g, GetControl(FIELD), typing ? FOCUS : RIM, WELL);

    const Rect well = Inside(GetControl(FIELD), 2 * s);
    const Font letters = Letters(styles.input);
    const float typed = letters.DeviceWidth(inputText_, styles.input);
    const float whole = letters.DeviceWidth(inputText_ + composed_, styles.input);
    // The end of a long text stays in sight.
    const float x = std::min<float>(well.X + 2 * s, well.Right() - 2 * s - whole);
    // In a well from 0 to 100 at scale 1, a text 150 wide starts at 98 - 150 = -52; the clip cuts
    // off what lies outside.
    const ClipScope clip(g, well.X, well.Y, well.Width, well.Height);
    const FontScope font(g, letters);
    g.SetColor(INK);
    g.DrawPlainString(inputText_ + composed_, x, well.Y + well.Height / 2,
                      Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE);
    if (!typing) return;
    // Underlines the part still being composed; without one the line has no width.
    g.FillRect(x + typed, well.Bottom() - s, whole - typed, s, FOCUS);
    g.FillRect(x + whole + s / 2, well.Y + s, s, well.Height - 2 * s, FOCUS);
}

}  // namespace tovan::orrin::ui
