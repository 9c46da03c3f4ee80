/*
 * RightButton turns a polled button state into key events or, on a double click, into jumps of
 * TimeUtil::TimeOffset; two free functions move and draw a simulated sensor housing whose side is
 * kept in TovanPlugin. Update drives the button: a quick first click leaves its times behind,
 * Press compares them with the next press and starts the skip, and a release or a change of the
 * top form clears them. Clicks are timed by JSystem, the amount skipped by TimeUtil.
 */
#include "framework/shell/app/editor_aids.h"

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/geometry.h"
#include "framework/core/java/j_system.h"
#include "framework/core/matrix.h"
#include "framework/core/time_util.h"
#include "framework/media/seb.h"
#include "framework/media/tovanlib.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/forms/form_manager_base.h"
#include "framework/shell/touch/surface_scope.h"
#include "host/host.h"

namespace tovan::orrin::ui {

namespace {

constexpr int64_t DOUBLE_CLICK = 150;  // ms, for the first click and for the pause after it
constexpr int64_t MINUTE = 60'000;

// The steps run from the highest threshold down, since the first that fits wins. Frames 1 to 19
// give one minute each and 20 to 39 five, so 39 frames skip 19 + 100 = 119 minutes; frame 40 adds
// ten.
int64_t MinutesInFrame(int frame) {
    constexpr std::pair<int, int> STEPS[] = {{160, 180}, {80, 60}, {60, 30}, {40, 10}, {20, 5}};
    for (const auto& [from, minutes] : STEPS) {
        if (frame >= from) return minutes;
    }
    return 1;
}

// The pointer is only compared, never followed, so no reference is kept. Null without a form
// manager.
const FormBase* TopForm() {
    const FormManagerBase* forms = FormManagerBase::GetInstance();
    return forms ? forms->GetTopForm().Get() : nullptr;
}

bool IsHousingAt(Alignment side) {
    return TovanPlugin::GetSensorHousing() == static_cast<int>(side);
}

}  // namespace

// --- The right button

void RightButton::Update(bool isDown, Canvas& canvas) {
    constexpr auto KEY = static_cast<host::Key>(static_cast<int>(host::Key::Pad0) + 4);
    // Stands before the test for a change, so that time runs on in every frame of a hold.
    if (isSkipping_) TopForm() == skipForm_ ? Skip() : ForgetClicks();
    if (isDown == std::exchange(isDown_, isDown)) return;
    if (isDown) {
        // Press goes before the key test and Release after it, so the press that starts a skip and
        // the release that ends it both find isSkipping_ set and send no key.
        Press();
        if (!isSkipping_) canvas.OnKeyDown(KEY, KeyEvent(KeyEvent::ACTION_DOWN, KEY));
    } else {
        if (!isSkipping_) canvas.OnKeyUp(KEY, KeyEvent(KeyEvent::ACTION_UP, KEY));
        Release();
    }
}

void RightButton::Skip() { TimeUtil::TimeOffset += MinutesInFrame(++skipCount_) * MINUTE; }

void RightButton::Press() {
    const int64_t now = JSystem::CurrentTimeMillis();
    if (pressTime_ == 0) {
        pressTime_ = now;
    } else if (now - releaseTime_ > DOUBLE_CLICK) {
        // A press that comes too late isn't a new first click either: pressTime_ stays 0, so its
        // release clears again.
        ForgetClicks();
    } else {
        isSkipping_ = true;
        skipCount_ = 0;
        skipForm_ = TopForm();
        timeSkipBeginTime_ = TimeUtil::GetTimeMillis();
    }
}

void RightButton::Release() {
    const int64_t now = JSystem::CurrentTimeMillis();
    // Pressed at 1000 and released at 1100, the click counts, and a press up to 1250 starts the
    // skip. If releaseTime_ is already set, this release belongs to a later press.
    const bool wasFirstClick = releaseTime_ == 0 && now - pressTime_ <= DOUBLE_CLICK;
    if (!wasFirstClick) return ForgetClicks();
    releaseTime_ = now;
}

void RightButton::ForgetClicks() {
    isSkipping_ = false;
    pressTime_ = releaseTime_ = 0;
}

void RightButton::Draw(Graphics& g, SurfaceBase& surface) const {
    if (!IsTimeSkip()) return;
    const SurfaceScope onSurface(g, surface);
    const auto x = static_cast<float>(surface.GetGameWidth() / 2);
    const auto y = static_cast<float>(surface.GetGameHeight() / 2);
    g.SetColor(255, 0, 0);
    g.DrawRect2(x - 41, y - 8, 82, 16);
    g.SetColor(Graphics::GetColorOfRGB(0, 0, 0, 128));
    g.FillRect(x - 40, y - 7, 80, 14);
    g.SetColor(255, 255, 255);
    const int64_t skipped = TimeUtil::GetTimeMillis() - timeSkipBeginTime_;
    g.DrawString(TimeUtil::GetTimeDigital(skipped, true, true), x + 35, y,
                 Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
}

// --- The sensor housing

void MoveSensorHousing() {
    constexpr float HALF_LENGTH = 310, DEPTH = 70;  // pixels
    if (!TovanPlugin::IsBezelless()) return;
    const host::Mouse& mouse = host::get().input->mouse();
    const int height = TovanPlugin::GetHeight();
    const float fromMiddle = static_cast<float>(height - height / 2) - mouse.y;
    if (!mouse.pressed[0] || std::abs(fromMiddle) > HALF_LENGTH) return;
    // With a width of 2000 the right band starts at x = 1930. The else keeps one call from moving
    // the housing there and back.
    if (IsHousingAt(Alignment::Left) && mouse.x < DEPTH) {
        TovanPlugin::sensorHousingAlignment_ = Alignment::Right;
    } else if (IsHousingAt(Alignment::Right) &&
               mouse.x >= static_cast<float>(TovanPlugin::GetWidth()) - DEPTH) {
        TovanPlugin::sensorHousingAlignment_ = Alignment::Left;
    }
}

void DrawSensorHousing(Graphics& g) {
    // The values are the frame numbers handed to DrawAnchor, so their order must match the Seb.
    enum Frame { TOP_LEFT, BOTTOM_LEFT, TOP_RIGHT, BOTTOM_RIGHT, AT_LEFT, AT_RIGHT, HOME_BAR };
    constexpr int LEFT = Graphics::ANCHOR_LEFT, RIGHT = Graphics::ANCHOR_RIGHT;
    if (!TovanPlugin::IsBezelless()) return;
    const Ref<Seb> parts = Tovanlib::GetSeb(Tovanlib::IPhoneX);
    if (!parts) return;
    const auto width = static_cast<float>(TovanPlugin::GetWidth());
    const auto height = static_cast<float>(TovanPlugin::GetHeight());
    const bool isWide = height < width;
    const MatrixScope doubled(g, Matrix::ScaleTemporary(2, 2, 0, 0));
    if (isWide) {
        parts->DrawAnchor(g, 0, 0, TOP_LEFT, LEFT | Graphics::ANCHOR_TOP);
        parts->DrawAnchor(g, width, 0, TOP_RIGHT, RIGHT | Graphics::ANCHOR_TOP);
    }
    parts->DrawAnchor(g, 0, height, BOTTOM_LEFT, LEFT | Graphics::ANCHOR_BOTTOM);
    parts->DrawAnchor(g, width, height, BOTTOM_RIGHT, RIGHT | Graphics::ANCHOR_BOTTOM);
    const float middle = height / 2 + 0.5f;
    if (IsHousingAt(Alignment::Right))
        parts->DrawAnchor(g, width, middle, AT_RIGHT, RIGHT | Graphics::ANCHOR_MIDDLE);
    if (IsHousingAt(Alignment::Left))
        parts->DrawAnchor(g, 0, middle, AT_LEFT, LEFT | Graphics::ANCHOR_MIDDLE);
    // Declared after the other parts, so that in a window no wider than high only the home bar
    // shrinks to 70 % of its width.
    const MatrixScope narrowed(g, Matrix::ScaleTemporary(isWide ? 1 : 0.7f, 1, 0, 0));
    parts->DrawAnchor(g, width / 2, height - 41, HOME_BAR, Graphics::ANCHOR_CENTER);
}

}  // namespace tovan::orrin::ui
