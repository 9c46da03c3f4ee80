// Fingers, mouse and keys. All of it stands still during a frame.
#pragma once
#include "host/base.h"

namespace host {

enum class Key : uint8_t {  // physical keys
    Pad0,
    Pad9 = Pad0 + 9,
    Digit0,
    Digit9 = Digit0 + 9,
    Asterisk,
    Hash,
    PadMultiply,
    PadDivide,
    Up,
    W,
    Right,
    D,
    Down,
    S,
    Left,
    A,
    PadEnter,
    Space,
    Z,
    Return,
    Escape,
    Home,
    Backspace,
    M,
    F6,
    F11,
    F12,
    ShiftLeft,
    ShiftRight,
    ControlLeft,
    ControlRight,
    Q,
    Count
};
enum class Phase : uint8_t { Began, Moved, Stationary, Ended, Cancelled };

struct Finger {
    int id;
    float x, y, dx, dy;  // pixels, y upwards
    float dt;            // seconds
    Phase phase;
};

struct Mouse {
    float x = 0, y = 0;                                    // pixels, y upwards
    float wheel = 0;                                       // 0.1 a notch
    bool held[2] = {}, pressed[2] = {}, released[2] = {};  // 0 the left button, 1 the right one
};

struct Input : Service {  // stands still during a frame
    virtual std::span<const Finger> fingers() const = 0;
    virtual const Mouse& mouse() const = 0;
    virtual bool held(Key) const = 0;
    virtual bool pressed(Key) const = 0;  // went down in this frame
    virtual bool released(Key) const = 0;
};

}  // namespace host
