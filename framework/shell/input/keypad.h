// The keys as one receiver sees them: a bit for each key, latched once a frame. The canvas has one for the
// screens; a component that takes the keys for itself has its own.
#pragma once
#include <array>
#include <cstdint>
#include <string>

#include "framework/names.h"

namespace tovan::orrin::ui {

class Keypad {
public:
    static constexpr int KEYBUFFER_SIZE = 60;

    Keypad() = default;
    explicit Keypad(FormBase* form) : form_(form) {}
    explicit Keypad(UIComponent* component) : component_(component) {}

    /// Turns what was pressed since the last call into held keys, pulses and history.
    void DecideKeyState();
    void ClearKeyBuffer();

    int32_t GetKeyState() const { return keyState_; }
    int32_t GetKeypadState() const { return keyStateWork_; }  // not latched
    bool CheckKeyState(int32_t key) const { return (keyState_ & key) != 0; }
    bool CheckKeyPulse(int32_t key);  // true once
    bool GetKeyPulse(int32_t key);
    bool CheckKeyRepeat(int32_t key, int interval) const;
    bool CheckKeyDouble(int32_t key, int interval) const;
    bool GetJoystickPress(int) const { return false; }
    bool GetJoystickDown(int) const { return false; }
    std::string ToString() const;

private:
    friend class Canvas;

    int32_t LatchedBefore(int latches) const;  // 1: the latest

    FormBase* form_ = nullptr;
    UIComponent* component_ = nullptr;
    std::array<int32_t, KEYBUFFER_SIZE> keyBuffer_{};  // latched states, a ring
    int keyBufIndex_ = 0;                              // next entry to write
    int32_t keyStateWork_ = 0;                         // held now
    int32_t keyState_ = 0;
    int32_t keyPulse_ = 0;
    int32_t keyPulseInvalid_ = 0;  // held without a pulse at the next latch
    int32_t keyEventState_ = 0;    // pressed since the last latch, perhaps let go already
    bool keyBack_ = false;
    bool keyBackWork_ = false;
};

}  // namespace tovan::orrin::ui
