// Turns what fingers, mouse and wheel do into the samples that the surfaces read. The left button is a finger, the
// wheel a pinch of two. The canvas owns it.
#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <span>

#include "framework/names.h"
#include "framework/shell/app/editor_aids.h"
#include "framework/shell/input/motion_event.h"
#include "host/input.h"

namespace tovan::orrin::ui {

class PointerInput {
public:
    explicit PointerInput(Canvas& canvas) : canvas_(canvas) {}

    void ReadFingers();  // whenever one has changed
    void ReadMouse();    // once a frame
    const RightButton& GetRightButton() const { return rightButton_; }

    /// Fingers and button that are down now are ignored until all are up: they meant the old screen.
    void Ignore() { isIgnoring_ = true; }
    /// Once a frame, first of all: ends Ignore, and takes back presses whose end nobody has seen.
    void CheckLifted();

private:
    struct Position {
        float x, y;
    };
    struct Wheel {
        MotionEvent::Pointer fingers[2];
        int64_t time;  // of the last turn
    };

    MotionEvent::Pointer Read(const host::Finger& finger);
    void ReadButton(const host::Mouse& mouse);
    void ReadWheel(const host::Mouse& mouse);
    void Offer(int32_t action, std::span<const MotionEvent::Pointer> pointers,
               bool isMouse = false);

    Canvas& canvas_;
    bool isIgnoring_ = false;
    std::array<std::optional<Position>, MotionEvent::MAX_POINTERS> fingers_;  // where each was last
    std::optional<Position> button_;  // while held: where the last sample was
    std::optional<Wheel> wheel_;      // while it pinches
    RightButton rightButton_;
};

}  // namespace tovan::orrin::ui
