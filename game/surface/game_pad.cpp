// The pad's geometry, and what touches on its keys do.
#include "game/surface/game_pad.h"

#include <algorithm>
#include <cmath>

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/arithmetic.h"
#include "framework/core/config.h"
#include "framework/core/java/j_system.h"
#include "framework/core/log.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/touch/touch_component.h"
#include "framework/shell/touch/touch_event.h"
#include "game/state/app/form_manager.h"
#include "game/state/app/screens.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/surface/pad_art.h"
#include "game/surface/surface_manager.h"

namespace vadrin::surface {

GamePad* GamePad::GetInstance() {
    static GamePad* const instance = new GamePad;  // lives as long as the process
    return instance;
}

GamePad::GamePad() : art_(PadArt::SHEETS) {
    font_.SetSize(14, true);
    hasOuterMargins_ = !TovanPlugin::GetReleaseNumber().starts_with('3');
}

void GamePad::Load(const JarInflater& archive) {
    art_.Load(archive);
    // Can be asked only after the sheets are loaded. No picture, or one of these four widths,
    // keeps the widths of PadArt::SHEETS. Any other width of the key sheet decides for both
    // sheets: keys 968 pixels wide then have a factor of 2.
    const int width = art_.GetWidth(PadArt::SHEET_KEYS);
    if (width == 0 || width == 384 || width == 512 || width == 576 || width == 768) return;
    art_.SetWidth(PadArt::SHEET_KEYS, 484);  // sheets cut to what they hold
    art_.SetWidth(PadArt::SHEET_BANDS, 405);
}

// --- Geometry

GamePad::Area GamePad::GetDivisionArea(float left, float right, float padding, int index, int max) {
    Area area{left, right, 0};
    // A single cell keeps the whole range, whatever its index.
    if (max > 1) {
        const float count = static_cast<float>(max);
        const float cell = (right - left - (count - 1) * padding) / count;
        // An index past the end gives the last cell.
        const float start = (cell + padding) * static_cast<float>(std::min(index, max - 1));
        // The 0.1 keeps a start that falls just short of a whole number from losing a unit.
        // Without padding, neighbours share their edge: 5 to 315 in 4 cells of 77.5 puts cell 1 at
        // 82 to 160 and cell 2 at 160 to 237.
        area.left = left + std::trunc(start + 0.1f);
        area.right = left + std::trunc(cell + start + 0.1f);
    }
    area.centre = area.left + (area.right - area.left) * 0.5f;
    return area;
}

// --- Touches

namespace {

// A click is not among these, so Hold lets go of its key only when the touch is lost or cancelled.
bool IsOver(const TouchEvent& event) {
    return event.type == TouchEvent::TYPE_LOST || event.type == TouchEvent::TYPE_CANCEL;
}

/// Such a key is down as long as the finger stays; the canvas repeats it.
void Hold(const TouchEvent& event) {
    Canvas& canvas = *Canvas::GetInstance();
    if (event.type == TouchEvent::TYPE_DOWN) canvas.KeyDown(event.component->value, true);
    if (IsOver(event)) canvas.KeyUp(event.component->value);
}

}  // namespace

void GamePad::OnTouchEvent(TouchEvent& event) {
    constexpr int64_t SUPPORT_PRESS = 5000;  // ms on the web key of the title screen
    const int id = event.component->id;
    const bool isClick = event.type == TouchEvent::TYPE_CLICK;
    // Must come first: the ids of the two switches lie above ID_DEBUG and would otherwise count as
    // debug keys. They also start no ripple.
    if (id == ID_PAD_ON || id == ID_PAD_OFF) return OnTouchSwitch(event);
    if (isClick) StartRipple(*event.component);
    if (id >= ID_UP && id <= ID_RIGHT) return Hold(event);
    // ID_DEBUG itself is not above the limit. Like the soft keys, the web key and ID_SELECT, it
    // goes on to the click below.
    if (id > ID_DEBUG) return OnTouchDebugKey(event);
    if (isClick) Canvas::GetInstance()->KeyClick(event.component->value);

    // Every event of the web key passes through IsLongPress, which needs the down event to start
    // its clock. The ordinary click has been sent by then.
    if (id != ID_WEB || !IsLongPress(event, webTouchBegin_, SUPPORT_PRESS)) return;
    const Ref<FormBase> top = FormManager::GetInstance()->GetTopForm();
    const auto& support = Screens::Get().support;
    // Opens only over the title form. Elsewhere the long press is used up without effect.
    if (support && top && top->GetId() == AppData::FORMID_TITLE)
        FormManager::GetInstance()->Push(support(nullptr));
}

/// True once, when the key has been held for longer than `duration`. `begin` is kept from event to event.
bool GamePad::IsLongPress(const TouchEvent& event, int64_t& begin, int64_t duration) const {
    const int64_t now = JSystem::CurrentTimeMillis();
    if (event.type == TouchEvent::TYPE_DOWN) begin = now;
    if (IsOver(event)) begin = 0;
    // The limit itself is not enough: with 1000 ms and a touch begun at 2000, the event at 3000
    // still gives false and one at 3001 gives true.
    if (event.type != TouchEvent::TYPE_ON || begin == 0 || now - begin <= duration ||
        !CheckFirstTouch(event.component->id))
        return false;
    // Ends the measurement, so the events that follow from the same finger can't succeed again
    // before the next down event.
    begin = 0;
    return true;
}

void GamePad::OnTouchSwitch(const TouchEvent& event) {
    constexpr int64_t HIDING_PRESS = 1000;  // ms
    // Each new touch may switch again. The flag is set by the long press below, so that a click
    // from the same touch doesn't change the mode as well.
    if (event.type == TouchEvent::TYPE_DOWN) isSwitchSpent_ = false;
    if (event.type == TouchEvent::TYPE_CLICK && !isSwitchSpent_)
        ChooseMode(event.component->id == ID_PAD_ON ? MODE_FULL : MODE_PLAIN);
    if (Config::DEBUG && !Config::PTW && IsLongPress(event, padTouchBegin_, HIDING_PRESS)) {
        // ShowsDebugKeys reads this flag in the next frame, in the full pad as well as in the bar.
        hideDebugButton_ = !hideDebugButton_;
        isSwitchSpent_ = true;
        ClearTouchComponent();
    }
}

void GamePad::OnTouchDebugKey(const TouchEvent& event) {
    FormManager& forms = *FormManager::GetInstance();
    const int id = event.component->id;
    // No return here: a click on these keys reaches the switch below and ends in its default.
    if (id == ID_SKIP || id == ID_DIALOG || id == ID_SLOW) {
        Hold(event);
        Canvas& canvas = *Canvas::GetInstance();  // every window that opens lets go of the keys
        const int32_t key = event.component->value;
        if (event.type == TouchEvent::TYPE_ON && !canvas.CheckKeyState(key) && CheckFirstTouch(id))
            canvas.KeyDown(key, true);
    }
    // Acts as soon as the finger lands, not on the click; the click that may follow does nothing.
    if (id == ID_PAUSE && event.type == TouchEvent::TYPE_DOWN) {
        forms.SetPause(!forms.IsPause());
        TouchEffectManager::GetInstance()->Clear();
    }
    if (event.type != TouchEvent::TYPE_CLICK) return;
    switch (id) {
        case ID_HITTEST: visibleTouchRange_ = !visibleTouchRange_; break;
        case ID_OPTION: optionPage_ = (optionPage_ + 1) % OPTION_PAGES; break;
        // Swaps 0 and 1, which works because SetLayoutMode refuses all other values.
        case ID_LAYOUT: SetLayoutMode(1 - layoutMode_); break;
        case ID_CAPTCHA: forms.Capture(GameView::GetInstance(), {}, nullptr, false, true); break;
        // The same id serves both ways: while the keys are hidden, DrawPlain lays an unseen area
        // with it along the lower edge.
        case ID_HIDE: hide_ = !hide_; break;
        default: break;
    }
}

void GamePad::SetLayoutMode(int mode) {
    if (mode != 0 && mode != 1) return;
    layoutMode_ = mode;
    SurfaceManager::SetLayoutMode(mode == 1);
}

/// The layout follows the player's choice with the next frame.
void GamePad::ChooseMode(int mode) {
    // Set before the save is looked at, so the choice counts even when there is no system save or
    // writing it fails.
    mode_ = mode;
    AppData& game = *AppData::GetInstance();
    if (!game.sysSave_) return;
    game.sysSave_->ints[AppData::SYSSAVEI_PADMODE] = mode;
    try {
        game.SaveSystem();
    } catch (const std::exception& error) {
        Log::Always(std::string("choice of the pad not saved: ") + error.what());
    }
}

void GamePad::StartRipple(const TouchComponent& component) {
    // An area without a painted key has no place for a ripple to start from.
    if (component.paintX == TouchComponent::NO_PAINT) return;
    const ArtPiece& pressed = PadArt::GetKey(component.id).pressed;
    // GetPicture leaves out the piece's offset, so it is added here to the place where the key was
    // painted.
    TouchEffectManager::GetInstance()->AddEffect(
        this, TouchEffect::PICTURE, static_cast<float>(component.paintX + pressed.x),
        static_cast<float>(component.paintY + pressed.y), &component, art_.GetPicture(pressed, 1));
}

}  // namespace vadrin::surface
