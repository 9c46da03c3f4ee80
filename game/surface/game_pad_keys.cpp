// One key of the pad: its face, its label, and where it can be touched.
#include "framework/core/config.h"
#include "framework/core/java/j_system.h"
#include "framework/core/java/string_ex.h"
#include "framework/render/graphics.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/touch/touch_component.h"
#include "framework/shell/touch/touch_option.h"
#include "framework/text/language.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/surface/game_pad.h"
#include "game/surface/pad_art.h"

namespace vadrin::surface {

namespace {

using Art = PadArt;

// The first four numbers are margins, left, right, top and bottom, by which AddTouch widens the
// touch area. A negative one pulls that edge in, so neighbouring soft keys leave each other room.
constexpr Art::Key SoftKey(int left, int right) {
    return {left, right, 10, 10, Art::TEX_BUTTON, Art::TEX_BUTTON_L, &Art::TEX_BUTTON_H};
}
// The null at the end means that a disabled direction key draws nothing at all. The pressed piece
// also fills the place of the face, though DrawKey leaves out the face of these keys.
constexpr Art::Key Direction(int left, int right, int top, int bottom, const ArtPiece& pressed) {
    return {left, right, top, bottom, pressed, pressed, nullptr};
}

// GetKey uses the id itself as the index, so the rows must stay in the order of the ids, with no
// gaps.
constexpr Art::Key KEYS[] = {
    SoftKey(10, -7),  // ID_SOFT1
    SoftKey(-6, 10),  // ID_SOFT2
    SoftKey(10, -7),  // ID_SOFT3
    SoftKey(-6, 10),  // ID_SOFT4
    SoftKey(10, 10),  // ID_SOFTM
    SoftKey(10, -7),  // ID_WEB
    Direction(25, 29, 0, -9, Art::TEX_UP_L),
    Direction(27, 27, -5, 20, Art::TEX_DOWN_L),
    Direction(30, -8, 27, 27, Art::TEX_LEFT_L),
    Direction(-7, 30, 25, 26, Art::TEX_RIGHT_L),
    Direction(-16, -15, -16, -15, Art::TEX_SELECT_L),
};
// ID_PAD_ON and ID_PAD_OFF
constexpr Art::Key SWITCH{
    10, 10, 10, 10, Art::TEX_SBUTTON, Art::TEX_SBUTTON_L, &Art::TEX_SBUTTON_H};
// Replaces SWITCH when Config::DEBUG is set. DrawKey chooses the offset of the on/off picture by
// the same flag, so both must change together.
constexpr Art::Key NARROW_SWITCH{
    10, 10, 10, 10, Art::TEX_NARROW, Art::TEX_NARROW_L, &Art::TEX_NARROW_H};
constexpr Art::Key DEBUG_KEY{1, 1, 0, 0, Art::TEX_NARROW, Art::TEX_NARROW_L, &Art::TEX_NARROW_H};

// A range test: the developer ids have to stay consecutive, which GetDebugLabel relies on as well.
bool IsDebugKey(int id) { return id >= GamePad::ID_DEBUG && id <= GamePad::ID_HIDE; }
bool IsSwitch(int id) { return id == GamePad::ID_PAD_ON || id == GamePad::ID_PAD_OFF; }
// For these ids DrawKey draws neither face nor label, just the pressed piece while the key is
// touched.
bool IsOnFace(int id) { return id >= GamePad::ID_UP && id <= GamePad::ID_SELECT; }

}  // namespace

// Switches and developer keys are sorted out first because they have no row in KEYS. What is left
// is used as an index without a check, so the id must be one that has a row.
const Art::Key& Art::GetKey(int id) {
    if (IsSwitch(id)) return Config::DEBUG ? NARROW_SWITCH : SWITCH;
    return IsDebugKey(id) ? DEBUG_KEY : KEYS[id];
}

// --- Labels

const SoftLabel& GamePad::GetLabel(int id) {
    const Canvas& canvas = *Canvas::GetInstance();
    switch (id) {
        case ID_SOFT2: return canvas.GetSoftLabel(Canvas::SOFT_KEY_2);
        case ID_SOFT3: return canvas.GetSoftLabel(Canvas::SOFT_KEY_3);
        case ID_SOFT4: return canvas.GetSoftLabel(Canvas::SOFT_KEY_4);
        // Shows the label of soft key 3 if it is set, else that of soft key 4. An empty label on
        // key 3 still counts as set here, unlike in HasText.
        case ID_SOFTM: return GetLabel(GetLabel(ID_SOFT3) ? ID_SOFT3 : ID_SOFT4);
        // ID_WEB ends up here too, so the web key carries the text of soft key 1.
        default: return canvas.GetSoftLabel(Canvas::SOFT_KEY_1);
    }
}

// The id must lie between ID_DEBUG and ID_HIDE, since it indexes the table unchecked. Two ids can
// change their text while the game runs and are answered before the table is read.
std::string GamePad::GetDebugLabel(int id) const {
    constexpr const char* LABELS[] = {"debug", "skip",   "dialog", "hittest", "slow",
                                      "",      "layout", "pause",  "captcha", "hide"};
    // Pages count from 0, so page 0 reads as 1.
    if (id == ID_OPTION)
        return std::to_string(optionPage_ + 1) + " / " + std::to_string(OPTION_PAGES);
    if (id == ID_PAUSE && FormManager::GetInstance()->IsPause()) return "play";
    return LABELS[id - ID_DEBUG];
}

bool GamePad::HasText(int id) {
    const SoftLabel& label = GetLabel(id);
    return label && !label->empty();
}

// Compares the label as the game set it, before DrawLabel translates it. The Japanese word must
// match exactly, in half-width letters; the Latin ones match in any case. Without a label the
// answer is false.
bool GamePad::IsWebKey() {
    const SoftLabel& label = GetLabel(ID_SOFT1);
    return label && (*label == "ｻｲﾄ" || StringEx::EqualsIgnoreCase(*label, "site") ||
                     StringEx::EqualsIgnoreCase(*label, "web"));
}

// --- Drawing

void GamePad::DrawPiece(Graphics& g, float x, float y, const ArtPiece& piece) const {
    // The piece's own x and y are its offset from the key's corner, so callers pass the same
    // corner for the face, the pressed and the unused picture.
    art_.Draw(g, piece, x + static_cast<float>(piece.x), y + static_cast<float>(piece.y),
              static_cast<float>(piece.w), static_cast<float>(piece.h));
}

// The order matters: the pressed piece goes over the face, and the label or the on/off picture
// over both.
void GamePad::DrawKey(Graphics& g, int x, int y, int id, bool enable) {
    const Art::Key& key = Art::GetKey(id);
    const float left = static_cast<float>(x), top = static_cast<float>(y);
    if (!enable) {
        if (key.unused) DrawPiece(g, left, top, *key.unused);
        return;
    }
    if (!IsOnFace(id)) DrawPiece(g, left, top, key.face);
    if (CheckFirstTouch(id)) DrawPiece(g, left, top, key.pressed);
    if (IsSwitch(id)) {
        DrawPiece(g, left + (Config::DEBUG ? 10 : 27), top + 4,
                  id == ID_PAD_ON ? Art::TEX_PAD_ON : Art::TEX_PAD_OFF);
    } else if (!IsOnFace(id)) {
        DrawLabel(g, left, top, id);
    }
}

/// In the middle of the key's face; beside a blinking mark on the web key.
void GamePad::DrawLabel(Graphics& g, float x, float y, int id) const {
    const ArtPiece& face = Art::GetKey(id).face;
    float centre = x + static_cast<float>(face.x + face.w) * 0.5f - 1;
    const float middle = y + static_cast<float>(face.y + face.h) * 0.5f - 1;
    if (id == ID_WEB) {
        // Goes by the clock and not by frames: at 1000 ms the remainder is 200 and the first mark
        // shows, at 1300 ms it is 500 and the second one does.
        const bool isFirst = JSystem::CurrentTimeMillis() % 800 < 400;
        DrawPiece(g, centre - 27, middle - 10, isFirst ? Art::TEX_TOVAN1 : Art::TEX_TOVAN2);
        // Moves the text to the right to make room for the mark, which starts 27 left of the old
        // centre.
        centre += 12;
    }
    // The label is dereferenced without a test, so a soft key may be drawn as enabled only while
    // its label is set.
    const std::string text =
        IsDebugKey(id) ? GetDebugLabel(id) : Language::TranslateSoftLabel(*GetLabel(id));
    constexpr int ANCHOR = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
    g.SetColor(Graphics::BLACK);
    if (!IsDebugKey(id)) return g.DrawText(text, centre - 30, middle, 60, ANCHOR);
    Font small = font_;
    small.SetSize(8, false);
    const FontScope font(g, small);
    g.DrawString(text, centre, middle, ANCHOR);
}

// --- Touching

void GamePad::AddTouch(Graphics& g, int x, int y, int id, int value, bool enable) {
    DrawKey(g, x, y, id, enable);
    if (!enable) return;

    const Art::Key& key = Art::GetKey(id);
    const ArtPiece& pressed = key.pressed;
    // The area is built around the pressed piece, not the face. For ID_SOFT1 with pressed.x at 0,
    // left becomes x - 10 and width becomes pressed.w + 3, from the margins 10 and -7.
    int left = x - key.left + pressed.x, top = y - key.top + pressed.y;
    int width = key.left + pressed.w + key.right - pressed.x;
    int height = key.top + pressed.h + key.bottom - pressed.y;

    // Without outer margins the left key gives up its 30 units on that side. Width shrinks by as
    // much as left moves, so the right edge stays.
    if (!hasOuterMargins_ && id == ID_LEFT) left += key.left, width -= key.left;
    if (!hasOuterMargins_ && id == ID_RIGHT) width -= key.right;
    if (id == ID_SOFT2 && GetLabel(id) == AppData::softLabels_[AppData::SOFT_MODORU]) {
        // "Back" of a window is easier to hit; that of the developer's menu keeps clear of its rows.
        const Ref<FormBase> form = FormManager::GetInstance()->GetTopForm();
        const int formId = form ? form->GetId() : -1;
        if (mode_ == MODE_OVERLAP &&
            (formId == AppData::FORMID_SUB || formId == AppData::FORMID_RANK)) {
            // Left and top move outwards while right and bottom stay: the left margin of this key
            // goes from -6 to 4, the top one from 10 to 40.
            left -= 10, width += 10;
            top -= 30, height += 30;
        }
        if (formId == AppData::FORMID_DEBUG) left += 30, width -= 30;
    }

    // ID_SELECT is left out on purpose of the range, which relies on the four directions being
    // consecutive. The skip key joins them only in full mode.
    const bool isThrough =
        (id >= ID_UP && id <= ID_RIGHT) || id == ID_DIALOG || (id == ID_SKIP && mode_ == MODE_FULL);
    int32_t flags = isThrough ? TouchOption::FLAG_THROUGH : 0;
    if (mode_ != MODE_OVERLAP)
        flags |= TouchOption::FLAG_MIN_PRIORITY;  // what the view shows comes first
    Ptr<TouchComponent> component =
        AddTouchComponent(id, left, top, width, height, value, TouchOption::Create(flags));
    // Takes the key's corner, not that of the widened area. Registration can yield no component,
    // hence the test.
    if (component) component->SetPaint(x, y);
}

}  // namespace vadrin::surface
