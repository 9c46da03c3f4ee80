// The pad's geometry, and what touches on its keys do.
#include "game/screen/surface/game_pad.h"

#include <algorithm>
#include <cmath>

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/arithmetic.h"
#include "framework/core/java/j_system.h"
#include "framework/core/log.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/touch/touch_component.h"
#include "framework/shell/touch/touch_event.h"
#include "game/screen/surface/game_view.h"
#include "game/screen/surface/pad_art.h"
#include "game/state/app/form_manager.h"
#include "game/state/app/screens.h"
#include "game/state/app_data.h"

namespace vadrin::surface {

// Made on first use and never deleted, so the pointer may be kept.
GamePad* GamePad::GetInstance() {
    static GamePad* const instance = new GamePad;  // lives as long as the process
    return instance;
}

GamePad::GamePad() : art_(PadArt::SHEETS) {
    font_.SetSize(14, true);
    // Only the first character counts: a release number that begins with 3 goes without outer
    // margins.
    hasOuterMargins_ = !TovanPlugin::GetReleaseNumber().starts_with('3');
}

// A key sheet whose width is 0 or one of the listed values keeps it. For another width both sheets
// get a fixed one, and the bands follow from the check of the keys alone.
void GamePad::Load(const JarInflater& archive) {
    art_.Load(archive);
    const int width = art_.GetWidth(PadArt::SHEET_KEYS);
    if (width == 0 || width == 384 || width == 512 || width == 576 || width == 768) return;
    art_.SetWidth(PadArt::SHEET_KEYS, 484);  // sheets cut to what they hold
    art_.SetWidth(PadArt::SHEET_BANDS, 405);
}

// --- Geometry

float GamePad::GetSideViewRatio() const {
    // With 180 units left between two sides of SOFT_W the ratio is 180 / 240 = 0.75. From 0.9 on,
    // or when nothing is left, the answer is 0, which GetSideSize takes as no shrinking and
    // answers with the full SOFT_W.
    if (mode_ != MODE_OVERLAP) return 0;
    const int width = GameView::GetInstance()->GetGameWidth();
    const float ratio = static_cast<float>(width - 2 * SOFT_W) / 240;
    return ratio > 0 && ratio < 0.9f ? ratio : 0;
}

int GamePad::GetSideSize() const {
    const float ratio = GetSideViewRatio();
    return ratio > 0 ? TruncInt(ratio * SOFT_W) : SOFT_W;
}

// Cuts a span into `max` equal cells with `padding` between them. From 0 to 100 with padding 2 and
// three cells, a cell is 32 wide and index 1 runs from 34 to 66 with its centre at 50. An index
// past the end gets the last cell. The 0.1 keeps a sum such as 33.9999 from being cut down to 33.
GamePad::Area GamePad::GetDivisionArea(float left, float right, float padding, int index, int max) {
    Area area{left, right, 0};
    if (max > 1) {
        const float count = static_cast<float>(max);
        const float cell = (right - left - (count - 1) * padding) / count;
        const float start = (cell + padding) * static_cast<float>(std::min(index, max - 1));
        area.left = left + std::trunc(start + 0.1f);
        area.right = left + std::trunc(cell + start + 0.1f);
    }
    area.centre = area.left + (area.right - area.left) * 0.5f;
    return area;
}

// Relies on the order of the ids: the labels lie between ID_SOFT1 and ID_WEB, with ID_SOFTM among
// them as the exception.
bool GamePad::IsSoftLabelID(int id) { return id >= ID_SOFT1 && id <= ID_WEB && id != ID_SOFTM; }

// --- Touches

void GamePad::OnTouchEvent(TouchEvent& event) {
    Canvas& canvas = *Canvas::GetInstance();
    const TouchComponent& component = *event.component;
    const int id = component.id;
    const int32_t key = component.value;
    // Both kinds of end must release a held direction; if one were left out, the key would stay
    // down after it.
    const bool isOver =
        event.type == TouchEvent::TYPE_LOST || event.type == TouchEvent::TYPE_CANCEL;
    const bool isClick = event.type == TouchEvent::TYPE_CLICK;

    // The two switches of the pad end here, so they neither ripple nor send a key.
    if (id == ID_PAD_ON || id == ID_PAD_OFF) {
        if (isClick) ChooseMode(id == ID_PAD_ON ? MODE_FULL : MODE_PLAIN);
        return;
    }
    if (isClick) StartRipple(component);
    if (id >= ID_UP && id <= ID_RIGHT) {  // held as long as the finger stays; the canvas repeats it
        if (event.type == TouchEvent::TYPE_DOWN) canvas.KeyDown(key, true);
        if (isOver) canvas.KeyUp(key);
        return;
    }
    if (isClick) canvas.KeyClick(key);
    // The web key sends its click like the others and times its touch besides; 0 means that no
    // touch is being timed.
    if (id != ID_WEB) return;
    if (event.type == TouchEvent::TYPE_DOWN) webTouchBegin_ = JSystem::CurrentTimeMillis();
    if (isOver) webTouchBegin_ = 0;
    if (event.type == TouchEvent::TYPE_ON) CheckLongPress();
}

/// Five seconds on the web key of the title screen open the support screen.
void GamePad::CheckLongPress() {
    constexpr int64_t LONG_PRESS = 5000;
    const Ref<FormBase> top = FormManager::GetInstance()->GetTopForm();
    if (webTouchBegin_ == 0 || JSystem::CurrentTimeMillis() - webTouchBegin_ <= LONG_PRESS ||
        !CheckFirstTouch(ID_WEB) || !top || top->GetId() != AppData::FORMID_TITLE)
        return;
    // Cleared before the screen opens, so that a finger still resting on the key doesn't open a
    // second one.
    webTouchBegin_ = 0;
    const auto& support = Screens::Get().support;
    if (support) FormManager::GetInstance()->Push(support(nullptr));
}

/// The layout follows the player's choice with the next frame.
void GamePad::ChooseMode(int mode) {
    // Set before the save is looked at: the choice holds for this run even when there is no system
    // save or writing it throws.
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
    if (component.paintX == TouchComponent::NO_PAINT) return;
    // The pressed picture has its own offset from the place where the key was painted, so the
    // effect starts exactly over it.
    const ArtPiece& pressed = PadArt::GetKey(component.id).pressed;
    TouchEffectManager::GetInstance()->AddEffect(
        this, TouchEffect::PICTURE, static_cast<float>(component.paintX + pressed.x),
        static_cast<float>(component.paintY + pressed.y), &component, art_.GetPicture(pressed, 1));
}

}  // namespace vadrin::surface
