#include "host/desktop/input_state.h"

#include <algorithm>

namespace host {

void InputState::Latch::change(bool down) {
    isDown = down;
    (down ? wentDown : wentUp) = true;
}

void InputState::Latch::next() {
    bool before = held;
    if (before) {
        held = isDown && !wentUp;  // let go and pressed again: the second press is the next frame's
        if (held) wentDown = false;
    } else {
        held = isDown || wentDown;
        wentDown = false;
    }
    wentUp = false;
    pressed = held && !before;
    released = before && !held;
}

void InputState::Touch::next(int id, float dt) {
    if (present && finger.phase >= Phase::Ended) present = false;
    if (!present) {
        while (!events.empty() && events.front().phase != Phase::Began) events.pop_front();
        if (events.empty()) return;
        Vec2 at = events.front().at;
        events.pop_front();
        finger = {id, at.x, at.y, 0, 0, 0, Phase::Began};
        present = true;
        return;
    }
    Vec2 at{finger.x, finger.y};
    Phase phase = Phase::Stationary;
    while (!events.empty() && phase != Phase::Ended) {  // down again without an end is a movement
        phase = events.front().phase == Phase::Ended ? Phase::Ended : Phase::Moved;
        at = events.front().at;
        events.pop_front();
    }
    finger = {id, at.x, at.y, at.x - finger.x, at.y - finger.y, dt, phase};
    if (phase == Phase::Moved && finger.dx == 0 && finger.dy == 0) finger.phase = Phase::Stationary;
}

void InputState::Touch::lift() {
    Vec2 at = events.empty() ? Vec2{finger.x, finger.y} : events.back().at;
    events.push_back({Phase::Ended, at});
}

void InputState::nextFrame(int64_t steady) {
    float dt = float(steady - last_) / 1000;
    last_ = steady;
    shown_.clear();
    for (size_t i = 0; i < touches_.size(); ++i) {
        touches_[i].next(int(i), dt);
        if (touches_[i].present) shown_.push_back(touches_[i].finger);
    }
    for (Latch& key : keys_) key.next();
    for (size_t i = 0; i < buttons_.size(); ++i) {
        buttons_[i].next();
        mouse_.held[i] = buttons_[i].held;
        mouse_.pressed[i] = buttons_[i].pressed;
        mouse_.released[i] = buttons_[i].released;
    }
    mouse_.x = pointer_.x;
    mouse_.y = pointer_.y;
    mouse_.wheel = std::exchange(wheel_, 0);
}

void InputState::clear() {
    touches_ = {};
    buttons_ = {};
    keys_ = {};
    shown_.clear();
    wheel_ = 0;
    mouse_ = {pointer_.x, pointer_.y};
}

bool InputState::touched() const {
    return std::ranges::any_of(shown_,
                               [](const Finger& f) { return f.phase != Phase::Stationary; });
}

}  // namespace host
