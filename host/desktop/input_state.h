// Collects what fingers, mouse and keys do, and shows it to the program one frame at a time.
#pragma once
#include <array>
#include <deque>

#include "host/input.h"

namespace host {

class InputState final : public Input {
public:
    static constexpr int FINGERS = 10;

    std::span<const Finger> fingers() const override { return shown_; }
    const Mouse& mouse() const override { return mouse_; }
    bool held(Key key) const override { return keys_[size_t(key)].held; }
    bool pressed(Key key) const override { return keys_[size_t(key)].pressed; }
    bool released(Key key) const override { return keys_[size_t(key)].released; }

    // Events, as they come; y upwards.
    void down(int finger, Vec2 at) {
        touches_.at(size_t(finger)).events.push_back({Phase::Began, at});
    }
    void move(int finger, Vec2 at) {
        touches_.at(size_t(finger)).events.push_back({Phase::Moved, at});
    }
    void up(int finger) { touches_.at(size_t(finger)).lift(); }
    void mouseAt(Vec2 at) { pointer_ = at; }
    void button(int number, bool isDown) {
        clicks_.at(size_t(number)).push_back({isDown, pointer_});
    }
    void wheel(float turned) { wheel_ += turned; }
    void key(Key key, bool isDown) { keys_.at(size_t(key)).change(isDown); }

    void nextFrame(int64_t steady);  // what came since the last one becomes visible
    void clear();                    // nothing is held or touched any more
    bool touched() const;            // a finger has done something in this frame

private:
    // A key's press and its release show in two frames, however quickly they came.
    struct Latch {
        bool held = false, pressed = false, released = false;
        bool isDown = false, wentDown = false, wentUp = false;
        void change(bool down);
        void next();
    };
    struct Event {
        Phase phase;
        Vec2 at;
    };
    struct Click {  // a press or a release of the mouse, which shows in a frame of its own
        bool isDown;
        Vec2 at;
    };
    struct Touch {
        std::deque<Event> events;
        bool present = false;
        Finger finger{};
        void next(int id, float dt);
        void lift();
    };

    void nextMouse();

    std::array<Touch, FINGERS> touches_;
    std::vector<Finger> shown_;
    std::array<std::deque<Click>, 2> clicks_;  // of each button
    std::array<Latch, size_t(Key::Count)> keys_;
    Mouse mouse_;
    Vec2 pointer_;
    float wheel_ = 0;
    int64_t last_ = 0;
};

}  // namespace host
