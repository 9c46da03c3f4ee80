// What arrives at a surface between two dispatches, and what can be asked about it.
#include <algorithm>
#include <cmath>

#include "framework/core/arithmetic.h"
#include "framework/shell/components/ui_component.h"
#include "framework/shell/touch/surface_dispatch.h"

namespace tovan::orrin::surface {

// --- Samples

void SurfaceBase::Dispatch::Receive(const MotionEvent& event) {
    // A running dispatch works on start_ and last_, so a new event must not change them under it.
    if (lock_) return delay_.push_back(event);
    const int offset = event.IsMousePointer() ? 0 : surface_.GetTouchOffset();
    // Only the sample's position is shifted by the offset; the event in it keeps its own
    // coordinates. A mouse points exactly and gets no offset.
    last_ = Sample{event, event.GetX(), event.GetY() + static_cast<float>(offset)};
    // Of several events between two dispatches only the ends remain: x at 100, 110 and 120 leaves
    // 100 in start_ and 120 in last_. The pinch misses nothing, since it is tracked with each
    // event.
    if (!start_) start_ = last_;
    TrackPinch(event);
}

SurfaceBase::Dispatch::Place SurfaceBase::Dispatch::ToLocal(float x, float y) const {
    // A ratio of 100 is one pixel per unit; it must not be 0. For a surface at (40, 10) with a
    // ratio of 200, the screen point (100, 50) becomes (30, 20).
    const float s = surface_.scaleRatio_ / 100;
    return {TruncInt((x - static_cast<float>(surface_.x_)) / s),
            TruncInt((y - static_cast<float>(surface_.y_)) / s)};
}

void SurfaceBase::Dispatch::Cancel() {
    cancel_ = true;
    // The pinch is dropped at once, not at the next dispatch. If two fingers stay down, their next
    // event finds no earlier distance and begins a new pinch.
    pinch_ = Pinch();
}

// --- Two fingers

int SurfaceBase::Dispatch::Pinch::GetDistance() const {
    // Two fingers on the same pixel have the distance 0, so a missing finger needs a value of its
    // own.
    if (fingers[0].id == -1 || fingers[1].id == -1) return -1;
    return TruncInt(std::hypot(static_cast<float>(fingers[0].x - fingers[1].x),
                               static_cast<float>(fingers[0].y - fingers[1].y)));
}

TouchEvent::Points SurfaceBase::Dispatch::Pinch::Now() const {
    return {{{fingers[0].x, fingers[0].y}, {fingers[1].x, fingers[1].y}}};
}

void SurfaceBase::Dispatch::TrackPinch(const MotionEvent& event) {
    const int32_t action = event.GetAction();
    const int before = pinch_.GetDistance();
    // The old distance is taken before this line, which forgets both fingers. A finger that the
    // event doesn't list thus counts as gone; its old x and y stay but aren't read while the id is
    // -1.
    pinch_.fingers[0].id = pinch_.fingers[1].id = -1;
    if (action == MotionEvent::ACTION_CANCEL || action == MotionEvent::ACTION_OUTSIDE) {
        pinch_.distance = 0;
        return;
    }
    const int offset = event.IsMousePointer() ? 0 : surface_.GetTouchOffset();
    // The event that reports a lifted finger still lists it, so it has to be left out here for the
    // pinch to end with this event.
    auto isLifted = [action](int id) {
        const int32_t bits =
            id == 0 ? MotionEvent::ACTION_POINTER_1_UP : MotionEvent::ACTION_POINTER_2_UP;
        return (action & bits) == bits;
    };
    for (int i = 0; i < std::min(2, event.GetPointerCount()); ++i) {
        const MotionEvent::Pointer pointer = event.GetPointer(i);
        // The slot is the position in the event, not the id, which makes no difference to the
        // distance. Both fingers get the same offset, so it moves the reported points but not
        // their distance.
        if (pointer.id < 2 && !isLifted(pointer.id))
            pinch_.fingers[i] = {TruncInt(pointer.x), TruncInt(pointer.y) + offset, pointer.id};
    }
    const int now = pinch_.GetDistance();
    if (now >= 0 && before >= 0) {
        // Changes add up until they are reported: distances of 100, 120 and 90 give +20 and -30,
        // together -10.
        pinch_.distance += now - before;
        return;
    }
    // The pinch has just begun or ended, or there is none. A change not yet reported is dropped,
    // so that it can't count towards the next pinch.
    pinch_.distance = 0;
    if (now < 0) return;
    pinch_.begin = pinch_.Now();
    pinch_.isNew = true;
}

// --- Questions

namespace {

template <class List, class Wanted>
int Search(const List& list, Wanted isWanted) {
    const auto found = std::find_if(list.begin(), list.end(), isWanted);
    return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}

auto IsOfId(int32_t id) {
    return [id](const TouchComponent& c) { return c.id == id; };
}
auto IsOfKey(int64_t key) {
    return [key](const TouchComponent& c) { return c.GetKey() == key; };
}
auto HasFlag(int32_t flag) {
    return [flag](const TouchComponent& c) { return c.Check(flag); };
}

template <class Wanted>
std::vector<TouchEvent*> FindAll(std::span<TouchEvent* const> events, Wanted isWanted, int type) {
    std::vector<TouchEvent*> found;
    std::copy_if(events.begin(), events.end(), std::back_inserter(found), [&](TouchEvent* event) {
        return (type == -1 || event->type == type) && isWanted(*event->component);
    });
    return found;
}

template <class Wanted>
TouchEvent* FindFirst(std::span<TouchEvent* const> events, Wanted isWanted, int type) {
    auto found = std::find_if(events.begin(), events.end(), [&](TouchEvent* event) {
        return (type == -1 || event->type == type) && isWanted(*event->component);
    });
    return found == events.end() ? nullptr : *found;
}

}  // namespace

int SurfaceBase::SearchTouchKey(TouchList list, int64_t key) const {
    return Search(dispatch_->Points(list), [key](const auto& point) { return point.key == key; });
}

int SurfaceBase::SearchTouchId(TouchList list, int32_t id) const {
    // Different UI components may use the same id, so only rectangles of the current one count.
    // The search by key makes no such distinction.
    return Search(dispatch_->Points(list), [id](const auto& point) {
        return point.component->id == id && point.component->component == UIComponent::Current();
    });
}

bool SurfaceBase::CheckTouch(int32_t id, int32_t value) const {
    // Last also holds a rectangle that the finger slid onto; CheckFirstTouch asks for Start, where
    // the press has to have begun.
    return CheckTouchKey(TouchList::Last, TouchComponent::GetKey(id, value));
}
bool SurfaceBase::CheckTouch(int32_t id) const { return CheckTouchId(TouchList::Last, id); }
bool SurfaceBase::CheckFirstTouch(int32_t id, int32_t value) const {
    return CheckTouchKey(TouchList::Start, TouchComponent::GetKey(id, value));
}
bool SurfaceBase::CheckFirstTouch(int32_t id) const { return CheckTouchId(TouchList::Start, id); }

Ptr<TouchEvent> SurfaceBase::GetTouchEventId(int32_t id, int32_t type) const {
    // Events already delivered are not found: with two of five delivered, the last three are
    // searched. The event belongs to the pool and is used again by a later dispatch, so the
    // pointer must not be kept.
    return FindFirst(dispatch_->GetWaitingEvents(), IsOfId(id), type);
}
Ptr<TouchEvent> SurfaceBase::GetTouchEventKey(int64_t key, int32_t type) const {
    return FindFirst(dispatch_->GetWaitingEvents(), IsOfKey(key), type);
}
Ptr<TouchEvent> SurfaceBase::GetTouchEventFlag(int32_t flag, int32_t type) const {
    return FindFirst(dispatch_->GetWaitingEvents(), HasFlag(flag), type);
}
std::vector<TouchEvent*> SurfaceBase::GetTouchEventsId(int32_t id, int32_t type) const {
    return FindAll(dispatch_->GetWaitingEvents(), IsOfId(id), type);
}
std::vector<TouchEvent*> SurfaceBase::GetTouchEventsKey(int64_t key, int32_t type) const {
    return FindAll(dispatch_->GetWaitingEvents(), IsOfKey(key), type);
}
std::vector<TouchEvent*> SurfaceBase::GetTouchEventsFlag(int32_t flag, int32_t type) const {
    return FindAll(dispatch_->GetWaitingEvents(), HasFlag(flag), type);
}

}  // namespace tovan::orrin::surface
