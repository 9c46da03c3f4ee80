/*
 * Turns events that come at any moment into a state that stays the same for a whole frame. Events
 * fill latches and queues; nextFrame() takes from them and finds what was pressed, released or
 * moved by comparing with the frame before. What would hide something else, such as an end right
 * after a beginning, waits for a later frame.
 */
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
        // A tap shorter than a frame leaves isDown false but wentDown true: the key is held in
        // this frame and released in the next.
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
        // Began takes a frame of its own, so a quick tap shows as Began, then as Ended.
        finger = {id, at.x, at.y, 0, 0, 0, Phase::Began};
        present = true;
        return;
    }
    Vec2 at{finger.x, finger.y};
    Phase phase = Phase::Stationary;
    // Movements are merged into one, but nothing behind an Ended is read: a new touch waits there
    // for the next frame.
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
    nextMouse();
}

void InputState::nextMouse() {
    Vec2 at = pointer_;
    // Counting down lets button 0 write its place last. One click is taken from each queue in a
    // frame, so a fast press and release show in two.
    for (size_t i = clicks_.size(); i-- > 0;) {  // the left button's place counts
        const bool before = mouse_.held[i];
        if (!clicks_[i].empty()) {
            mouse_.held[i] = clicks_[i].front().isDown;
            at = clicks_[i].front().at;
            clicks_[i].pop_front();
        }
        mouse_.pressed[i] = mouse_.held[i] && !before;
        mouse_.released[i] = before && !mouse_.held[i];
    }
    mouse_.x = at.x;
    mouse_.y = at.y;
    mouse_.wheel = std::exchange(wheel_, 0);
}

void InputState::clear() {
    touches_ = {};
    clicks_ = {};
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
