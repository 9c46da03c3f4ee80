/*
 * Gathers key presses between frames and latches them into held keys, one-time pulses and a ring
 * of past states. DecideKeyState does the latching, and the checks only see what it has latched.
 * The repeat and double checks read the ring, so they measure time in latches, not milliseconds.
 */
#include "framework/shell/input/keypad.h"

#include <algorithm>

#include "framework/shell/app/canvas.h"
#include "framework/shell/components/ui_component.h"
#include "framework/shell/forms/form_base.h"

namespace tovan::orrin::ui {

void Keypad::DecideKeyState() {
    keyBack_ = keyBackWork_;
    // A key pressed and let go between two latches is gone from keyStateWork_; keyEventState_
    // still shows it for one.
    const int32_t state = keyEventState_ | keyStateWork_;
    keyPulse_ = state & ~keyState_ & ~keyPulseInvalid_;
    keyState_ = state;
    // The first two soft keys are buttons: however long a finger rests on them, they are pressed once.
    keyStateWork_ &= ~(Canvas::KEY_SOFT1 | Canvas::KEY_SOFT2);
    keyPulseInvalid_ = keyEventState_ = 0;
    keyBackWork_ = false;
    keyBuffer_[keyBufIndex_] = state;
    keyBufIndex_ = (keyBufIndex_ + 1) % KEYBUFFER_SIZE;
}

void Keypad::ClearKeyBuffer() {
    keyBuffer_ = {};
    keyBufIndex_ = 0;
    keyPulse_ = keyStateWork_ = keyState_ = keyEventState_ = 0;
}

int32_t Keypad::LatchedBefore(int latches) const {
    return keyBuffer_[(keyBufIndex_ + KEYBUFFER_SIZE - latches) % KEYBUFFER_SIZE];
}

bool Keypad::CheckKeyPulse(int32_t key) {
    const bool pulse = GetKeyPulse(key);
    // Back is a flag apart from the key bits, and GetKeyPulse has already used it up.
    if (key != Canvas::KEY_BACK) keyPulse_ &= ~key;
    return pulse;
}

bool Keypad::GetKeyPulse(int32_t key) {
    if (key == Canvas::KEY_BACK) return std::exchange(keyBack_, false);
    return (keyPulse_ & key) != 0;
}

bool Keypad::CheckKeyRepeat(int32_t key, int interval) const {
    if ((LatchedBefore(1) & key) == 0) return false;
    if ((LatchedBefore(2) & key) == 0) return true;  // pressed just now
    interval = std::min(interval, KEYBUFFER_SIZE - 1);
    // With interval 3 this reads ages 3 and 4, so a held key first repeats at its fourth latch.
    // Age 60 is the oldest entry, hence the cap.
    for (int age = 3; age <= interval + 1; ++age) {
        const int32_t state = LatchedBefore(age);
        if ((state & key) == 0 || (state & ~key) != 0) return false;
    }
    return true;
}

bool Keypad::CheckKeyDouble(int32_t key, int interval) const {
    if ((LatchedBefore(1) & key) == 0 || (LatchedBefore(2) & key) != 0 || interval < 1)
        return false;
    interval = std::min(interval, KEYBUFFER_SIZE - 2);
    for (int age = 3; age <= interval + 2; ++age) {
        // Only the latest state that isn't empty counts: another key in it spoils the double
        // press.
        if (const int32_t state = LatchedBefore(age)) return (state & ~key) == 0;
    }
    return false;
}

std::string Keypad::ToString() const {
    const std::string owner = form_ ? form_->ToString() : component_ ? component_->Name : "default";
    return "[" + owner + "] " + std::to_string(keyPulse_);
}

}  // namespace tovan::orrin::ui
