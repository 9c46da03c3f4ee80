/*
 * Reads fingers, mouse and wheel from the host, flips y to run downwards and hands the result to
 * the canvas as MotionEvents. ReadFingers sorts a frame's fingers by phase and offers the groups
 * one after another, ReadButton plays a single finger, and ReadWheel plays two that move apart or
 * together. While isIgnoring_ is set, fingers and left button are dropped; CheckLifted clears it
 * once all are up, so it has to run before the frame's input is read.
 */
#include "framework/shell/input/pointer_input.h"

#include <algorithm>

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/arithmetic.h"
#include "framework/core/config.h"
#include "framework/core/display_metrics.h"
#include "framework/core/java/j_system.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/app/paint_mode.h"
#include "host/host.h"

namespace tovan::orrin::ui {

namespace {

constexpr int FIRST_FRAME = 11;  // before, the screen still finds its layout
// The wheel as a pinch
constexpr float FINGER_DISTANCE = 500;  // pixels, where it begins
constexpr int64_t WHEEL_REST = 500;     // ms without a turn until it ends

/// Fingers that did the same in one frame.
class Group {
public:
    void Add(const MotionEvent::Pointer& pointer) {
        if (count_ < MotionEvent::MAX_POINTERS) pointers_[count_++] = pointer;
    }
    void Clear() { count_ = 0; }
    bool IsEmpty() const { return count_ == 0; }
    std::span<const MotionEvent::Pointer> All() const { return {pointers_.data(), count_}; }
    // First and Others need a group that isn't empty: a span of nothing has no first element to
    // split off.
    std::span<const MotionEvent::Pointer> First() const { return All().first(1); }
    std::span<const MotionEvent::Pointer> Others() const { return All().subspan(1); }

private:
    std::array<MotionEvent::Pointer, MotionEvent::MAX_POINTERS> pointers_;
    size_t count_ = 0;
};

// Ids 0 and 1 with action 5 give 5 + 256 + 512 = 773.
int32_t WithFingerBits(int32_t action, std::span<const MotionEvent::Pointer> pointers) {
    uint32_t bits = 0;
    for (const auto& pointer : pointers) bits |= 256u << (pointer.id % 32);
    return static_cast<int32_t>(static_cast<uint32_t>(action) | bits);
}

float ScreenHeight() { return static_cast<float>(TovanPlugin::GetHeight()); }

/// Old phones count from below their status bar.
float StatusBarShift() {
    const Canvas& canvas = *Canvas::GetInstance();
    const bool counts = Config::APPLI_TYPE == Config::APPLITYPE_ANDROID &&
                        TovanPlugin::GetOrrinVersion() >= 540 && TovanPlugin::GetSDK() <= 25 &&
                        !canvas.IsFullscreen() && canvas.GetStatusBarPosition() == 0;
    // At a density of 2 this is 50 pixels; Read takes them off before it flips y, so the sample
    // lies 50 pixels further down.
    return counts ? 25 * DisplayMetrics::Density : 0;
}

}  // namespace

// An empty group sends nothing, so callers needn't check for one.
void PointerInput::Offer(int32_t action, std::span<const MotionEvent::Pointer> pointers,
                         bool isMouse) {
    if (!pointers.empty()) canvas_.OnTouchEvent(MotionEvent(action, pointers, isMouse));
}

// --- Fingers

void PointerInput::ReadFingers() {
    const std::span<const host::Finger> touches = host::get().input->fingers();
    if (isIgnoring_ || IApplication::TotalFrames() < FIRST_FRAME) return;

    Group down, move, up, cancel;
    const bool cancelAll = Config::DEBUG && touches.size() >= 3;
    for (const host::Finger& finger : touches) {
        const MotionEvent::Pointer pointer = Read(finger);
        if (cancelAll) {
            // A finger that began in this very frame was never offered, so it has nothing to
            // cancel.
            if (finger.phase != host::Phase::Began) cancel.Add(pointer);
            continue;
        }
        switch (finger.phase) {
            case host::Phase::Began: down.Add(pointer); break;
            case host::Phase::Moved: move.Add(pointer); break;
            case host::Phase::Ended: up.Add(pointer); break;
            case host::Phase::Cancelled: cancel.Add(pointer); break;
            case host::Phase::Stationary: break;
        }
    }
    // Set before anything is offered, so that an Ignore called in answer isn't overwritten.
    isIgnoring_ = cancelAll;

    // A press begins and ends with one finger alone. While others move, it is theirs.
    if (!down.IsEmpty()) {
        // Fingers 0 and 1 landing together, 0 listed first and none moving, give ACTION_DOWN for
        // 0, then 517 (5 + 512) for 1.
        if (move.IsEmpty()) Offer(MotionEvent::ACTION_DOWN, down.First());
        const auto further = move.IsEmpty() ? down.Others() : down.All();
        Offer(WithFingerBits(MotionEvent::ACTION_POINTER_DOWN, further), further);
    }
    Offer(MotionEvent::ACTION_MOVE, move.All());
    Offer(MotionEvent::ACTION_CANCEL, cancel.All());
    if (!up.IsEmpty()) {
        const auto further = move.IsEmpty() ? up.Others() : up.All();
        // The reverse of the press: the further fingers go first, so ACTION_UP comes last.
        Offer(WithFingerBits(MotionEvent::ACTION_POINTER_UP, further), further);
        if (move.IsEmpty()) Offer(MotionEvent::ACTION_UP, up.First());
    }
}

MotionEvent::Pointer PointerInput::Read(const host::Finger& finger) {
    const float y = finger.y - StatusBarShift();
    MotionEvent::Pointer pointer{.id = finger.id,
                                 .x = static_cast<float>(TruncInt(finger.x)),
                                 .y = static_cast<float>(TruncInt(ScreenHeight() - y)),
                                 .deltaX = finger.dx,
                                 .deltaY = finger.dy,
                                 .deltaTime = finger.dt};
    // at() throws for an id outside 0 to 9. An entry lasts from Began until the finger ends; one
    // left over with no finger down tells CheckLifted that the end was missed.
    std::optional<Position>& last = fingers_.at(finger.id);
    if (finger.phase == host::Phase::Began) last = Position{0, 0};
    if (last) {
        // Squares are compared: 0.6 by 0.6 gives 0.72 and is replaced, 0.8 by 0.8 gives 1.28 and
        // stays.
        if (finger.dx * finger.dx + finger.dy * finger.dy < 1) {
            pointer.deltaX = (finger.x - last->x) * finger.dt;
            pointer.deltaY = (y - last->y) * finger.dt;
        }
        last = Position{finger.x, y};
    }
    if (finger.phase >= host::Phase::Ended) last.reset();
    return pointer;
}

// --- Mouse

void PointerInput::ReadMouse() {
    const host::Mouse& mouse = host::get().input->mouse();
    if (Config::ORRIN_EDITOR && PaintMode::HasMouse()) return;
    ReadButton(mouse);
    if (Config::ORRIN_EDITOR) rightButton_.Update(mouse.held[1], canvas_);
    // A wheel turned while a button is held is not read, and a pinch under way doesn't time out
    // meanwhile.
    if (!mouse.held[0] && !mouse.held[1]) ReadWheel(mouse);
}

void PointerInput::ReadButton(const host::Mouse& mouse) {
    if (isIgnoring_) return;
    int32_t action;
    if (mouse.held[0]) {
        // What the wheel still holds would swallow the beginning of this press
        if (std::exchange(wheel_, std::nullopt)) canvas_.CancelTouch();
        if (!button_) {
            action = MotionEvent::ACTION_DOWN;
        } else {
            const int dx = TruncInt(mouse.x - button_->x), dy = TruncInt(mouse.y - button_->y);
            // button_ keeps its old place here, so slow moves add up: at 0.4 pixels a frame, the
            // third is sent, at 1.2.
            if (dx == 0 && dy == 0) return;
            action = MotionEvent::ACTION_MOVE;
        }
        button_ = Position{mouse.x, mouse.y};
    } else {
        if (!button_) return;
        action = MotionEvent::ACTION_UP;
        button_.reset();
    }
    const MotionEvent::Pointer pointer{.x = mouse.x, .y = ScreenHeight() - mouse.y};
    Offer(action, {&pointer, 1}, true);
}

void PointerInput::ReadWheel(const host::Mouse& mouse) {
    const int64_t now = JSystem::CurrentTimeMillis();
    if (mouse.wheel != 0) {
        if (!wheel_) {
            const float y = ScreenHeight() - mouse.y;
            wheel_ = Wheel{{{.id = 0, .x = mouse.x, .y = y},
                            {.id = 1, .x = mouse.x + FINGER_DISTANCE, .y = y}},
                           now};
            Offer(MotionEvent::ACTION_DOWN, std::span(wheel_->fingers).first(1), true);
            Offer(MotionEvent::ACTION_POINTER_2_DOWN, wheel_->fingers, true);
        }
        auto& [still, moving] = wheel_->fingers;
        // From 500 pixels apart, a turn of 1 gives 700 and a turn of -3 gives 0 rather than -100:
        // the second finger never passes the first.
        moving.x = std::max(still.x, moving.x + mouse.wheel * 200);
        wheel_->time = now;
        Offer(MotionEvent::ACTION_MOVE, wheel_->fingers, true);
    } else if (wheel_ && now - wheel_->time >= WHEEL_REST) {
        Offer(MotionEvent::ACTION_POINTER_2_UP, wheel_->fingers, true);
        wheel_.reset();
    }
}

// --- Presses that no longer count

void PointerInput::CheckLifted() {
    const host::Input& input = *host::get().input;
    if (!input.fingers().empty() || input.mouse().held[0]) return;
    // A panel of the machine may have taken the fingers away without a word.
    const bool lost = std::any_of(fingers_.begin(), fingers_.end(),
                                  [](const auto& last) { return last.has_value(); });
    // An ordinary release of the button returns here with button_ still set, so that ReadButton
    // can send its ACTION_UP.
    if (!isIgnoring_ && !lost) return;
    isIgnoring_ = false;
    fingers_ = {};
    // Otherwise ReadButton would take the forgotten press for one that has just ended and send
    // ACTION_UP.
    button_.reset();
    canvas_.CancelTouch();
}

}  // namespace tovan::orrin::ui
