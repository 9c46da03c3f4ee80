// One key of the machine going down or up.
#pragma once
#include "host/input.h"

namespace tovan::orrin::ui {

class KeyEvent {
public:
    static constexpr int ACTION_DOWN = 0;
    static constexpr int ACTION_UP = 1;
    static constexpr host::Key KEYCODE_HOME = host::Key::Home;
    static constexpr host::Key KEYCODE_BACK = host::Key::Escape;
    static constexpr host::Key KEYCODE_FOCUS = host::Key::Count;  // a camera's: never pressed here

    KeyEvent(int action, host::Key keyCode) : action_(action), keyCode_(keyCode) {}

    int GetAction() const { return action_; }
    host::Key GetKeyCode() const { return keyCode_; }
    int GetRepeatCount() const { return 0; }

private:
    int action_;
    host::Key keyCode_;
};

}  // namespace tovan::orrin::ui
