// Game pads as the canvas answers for them: none is connected to this machine, so every button reads as up. What a
// player may set for a pad is kept all the same.
#pragma once
#include <array>
#include <cstdint>
#include <optional>

#include "host/input.h"

namespace tovan::orrin::ui {

class Joystick {
public:
    // Indexes of buttons and sticks
    static constexpr int JOYSTICK_INDEX_A = 0, JOYSTICK_INDEX_B = 1, JOYSTICK_INDEX_X = 2,
                         JOYSTICK_INDEX_Y = 3, JOYSTICK_INDEX_StickL = 4, JOYSTICK_INDEX_StickR = 5,
                         JOYSTICK_INDEX_L = 6, JOYSTICK_INDEX_R = 7, JOYSTICK_INDEX_ZL = 8,
                         JOYSTICK_INDEX_ZR = 9, JOYSTICK_INDEX_Plus = 10, JOYSTICK_INDEX_Minus = 11,
                         JOYSTICK_INDEX_Left = 12, JOYSTICK_INDEX_Up = 13,
                         JOYSTICK_INDEX_Right = 14, JOYSTICK_INDEX_Down = 15,
                         JOYSTICK_INDEX_StickLLeft = 16, JOYSTICK_INDEX_StickLUp = 17,
                         JOYSTICK_INDEX_StickLRight = 18, JOYSTICK_INDEX_StickLDown = 19,
                         JOYSTICK_INDEX_StickRLeft = 20, JOYSTICK_INDEX_StickRUp = 21,
                         JOYSTICK_INDEX_StickRRight = 22, JOYSTICK_INDEX_StickRDown = 23,
                         JOYSTICK_INDEX_MAX = 24, JOYSTICK_INDEX_LeftSL = 24,
                         JOYSTICK_INDEX_LeftSR = 25, JOYSTICK_INDEX_RightSL = 26,
                         JOYSTICK_INDEX_RightSR = 27, JOYSTICK_INDEX_Dpad = 28,
                         JOYSTICK_INDEX_Lanalog = 29, JOYSTICK_INDEX_Ranalog = 30;

    static constexpr int CONTROLLER_TYPE_JOYSTICK = 0, CONTROLLER_TYPE_REMOTECONTROLLER = 1,
                         CONTROLLER_TYPE_SCREENCURSOR = 2, CONTROLLER_TYPE_MAX = 3;
    static constexpr const char* CONTROLLER_TYPE_NAMES[] = {"JoyStick", "RemoteController",
                                                            "ScreenCursor"};

    // Whose buttons are drawn in hints
    static constexpr int JOYSTICK_BUTTON_OFF = 0, JOYSTICK_BUTTON_SWITCH = 1,
                         JOYSTICK_BUTTON_PS4 = 2, JOYSTICK_BUTTON_MAX = 3;

    bool InvalidJoystick = false;

    static bool IsJoystickEnable() { return false; }
    /// Of the first button whose bits `key` holds; -1: it asks for no button of a pad.
    static int GetJoystickIndex(int32_t key);

    void InitJoystick();
    bool GetJoystickPress(int) const { return false; }
    bool GetJoystickDown(int) const { return false; }
    bool GetJoystickUp(int) const { return false; }
    bool GetJoystickHoldDown(int, int) const { return false; }
    bool GetJoystickAnalogPress(int, bool) const { return false; }
    int GetJoystickPressCount(int) const { return 0; }
    float GetJoystickAnalog(int, bool) const { return 0; }

    /// How far a stick moves without effect.
    void SetJoystickAsobi(float asobi) { joystickPointerAsobi_ = asobi; }
    /// x, y and length; none while the stick stays within the dead zone, if that counts.
    std::optional<std::array<float, 3>> GetJoystickPointer(bool enableAsobi) const;
    void SetJoystickKeyReverse(bool reverse) { joystickKeyReverse_ = reverse; }
    int GetJoystickKeyOK() const {
        return joystickKeyReverse_ ? JOYSTICK_INDEX_B : JOYSTICK_INDEX_A;
    }
    int GetJoystickKeyCancel() const {
        return joystickKeyReverse_ ? JOYSTICK_INDEX_A : JOYSTICK_INDEX_B;
    }
    static std::optional<host::Key> GetJoystick2Keycode(int index);

    void ChangeJoystickButtonType();
    int GetJoystickButtonType() const { return joystickButtonType_; }
    void SetJoystickButtonDraw(int, int, int, int, int) {}
    void ResetJoystickButtonDraw() {}
    void RaiseJoystickButtonDraw() {}

    void ChangeControllerType();
    bool IsJoystick() const { return IsController(CONTROLLER_TYPE_JOYSTICK); }
    bool IsRemocon() const { return IsController(CONTROLLER_TYPE_REMOTECONTROLLER); }
    const char* GetControllerName() const {
        return CONTROLLER_TYPE_NAMES[CONTROLLER_TABLE[controllerIndex_]];
    }
    bool IsScreenCursor() const { return IsController(CONTROLLER_TYPE_SCREENCURSOR); }

private:
    static constexpr std::array CONTROLLER_TABLE{CONTROLLER_TYPE_JOYSTICK,
                                                 CONTROLLER_TYPE_SCREENCURSOR};
    bool IsController(int type) const { return CONTROLLER_TABLE[controllerIndex_] == type; }

    bool joystickKeyReverse_ = false;
    float joystickPointerAsobi_ = 0.1f;
    std::array<float, 3> joystickPointer_{};
    int joystickButtonType_ = JOYSTICK_BUTTON_SWITCH;
    size_t controllerIndex_ = 0;
};

}  // namespace tovan::orrin::ui
