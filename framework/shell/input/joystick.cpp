/*
 * Finds the joystick index for a game pad key and keeps the pointer of the stick together with the
 * chosen button and controller types. The lookup uses no state; the canvas asks it to tell pad
 * buttons, which it answers with false, from other keys, for which it returns -1. InitJoystick
 * sets the pointer, its threshold and the button type, but leaves the controller index alone.
 */
#include "framework/shell/input/joystick.h"

#include "framework/shell/app/canvas.h"

namespace tovan::orrin::ui {

int Joystick::GetJoystickIndex(int32_t key) {
    struct Row {
        int32_t key;
        int index;
    };
    static constexpr Row KEY_TO_JOYSTICK[] = {
        {Canvas::KEY_A, JOYSTICK_INDEX_A},
        {Canvas::KEY_B, JOYSTICK_INDEX_B},
        {Canvas::KEY_X, JOYSTICK_INDEX_X},
        {Canvas::KEY_Y, JOYSTICK_INDEX_Y},
        {Canvas::KEY_L, JOYSTICK_INDEX_L},
        {Canvas::KEY_R, JOYSTICK_INDEX_R},
        {Canvas::KEY_ZL, JOYSTICK_INDEX_ZL},
        {Canvas::KEY_ZR, JOYSTICK_INDEX_ZR},
        {Canvas::KEY_PLUS, JOYSTICK_INDEX_Plus},
        {Canvas::KEY_MINUS, JOYSTICK_INDEX_Minus},
        {Canvas::KEY_LEFT, JOYSTICK_INDEX_Left},
        {Canvas::KEY_UP, JOYSTICK_INDEX_Up},
        {Canvas::KEY_RIGHT, JOYSTICK_INDEX_Right},
        {Canvas::KEY_DOWN, JOYSTICK_INDEX_Down},
        {Canvas::KEY_LSTICK_LEFT, JOYSTICK_INDEX_StickLLeft},
        {Canvas::KEY_LSTICK_UP, JOYSTICK_INDEX_StickLUp},
        {Canvas::KEY_LSTICK_RIGHT, JOYSTICK_INDEX_StickLRight},
        {Canvas::KEY_LSTICK_DOWN, JOYSTICK_INDEX_StickLDown},
        {Canvas::KEY_RSTICK_LEFT, JOYSTICK_INDEX_StickRLeft},
        {Canvas::KEY_RSTICK_UP, JOYSTICK_INDEX_StickRUp},
        {Canvas::KEY_RSTICK_RIGHT, JOYSTICK_INDEX_StickRRight},
        {Canvas::KEY_RSTICK_DOWN, JOYSTICK_INDEX_StickRDown}};
    if ((key & Canvas::KEY_GAMEPAD) == 0) return -1;
    for (const Row& row : KEY_TO_JOYSTICK) {
        // All bits of the row have to be set, and the first such row wins: a mask of KEY_A and
        // KEY_B together gives the index of A.
        if ((key & row.key) == row.key) return row.index;
    }
    return -1;
}

void Joystick::InitJoystick() {
    joystickPointerAsobi_ = 0.1f;
    joystickPointer_ = {};
    joystickButtonType_ = JOYSTICK_BUTTON_SWITCH;
}

std::optional<std::array<float, 3>> Joystick::GetJoystickPointer(bool enableAsobi) const {
    // With the threshold at 0.1, a third value of 0.05 gives no pointer. Without enableAsobi the
    // caller gets it even at rest, as three zeros.
    if (enableAsobi && joystickPointer_[2] < joystickPointerAsobi_) return std::nullopt;
    return joystickPointer_;
}

std::optional<host::Key> Joystick::GetJoystick2Keycode(int index) {
    if (index == JOYSTICK_INDEX_ZL) return host::Key::Pad0;
    // ZR becomes the key four after Pad0; an index other than these two has no key.
    if (index == JOYSTICK_INDEX_ZR) return host::Key(int(host::Key::Pad0) + 4);
    return std::nullopt;
}

void Joystick::ChangeJoystickButtonType() {
    // Wraps around: JOYSTICK_BUTTON_MAX - 1 is followed by 0.
    joystickButtonType_ = (joystickButtonType_ + 1) % JOYSTICK_BUTTON_MAX;
}

void Joystick::ChangeControllerType() {
    controllerIndex_ = (controllerIndex_ + 1) % CONTROLLER_TABLE.size();
    // The position read from the previous controller mustn't linger under the new one.
    joystickPointer_ = {};
}

}  // namespace tovan::orrin::ui
