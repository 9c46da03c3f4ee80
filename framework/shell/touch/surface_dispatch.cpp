// The dispatch of a frame: Begin, Offer to one rectangle after another until one uses the touch up, End. Controls rely
// on the order of the events. It is made in two steps: Offer says what the touch does to a rectangle, End adds what has
// become of those that were touched before.
#include "framework/shell/touch/surface_dispatch.h"

#include <algorithm>

#include "framework/core/arithmetic.h"
#include "framework/shell/forms/form_manager_base.h"
#include "framework/shell/touch/touch_option.h"
#include "host/host.h"

namespace tovan::orrin::surface {

namespace {

constexpr int CLICK_TRAVEL = 15;  // units; whoever moves so far drags

// Any other action, such as a release, means that the finger has left the screen.
bool IsOnScreen(const MotionEvent& event) {
    return event.GetAction() == MotionEvent::ACTION_DOWN ||
           event.GetAction() == MotionEvent::ACTION_MOVE;
}

bool IsPositive(const TouchEvent* event) { return event->IsPositive(); }

/// Nothing touches the screen, as far as the machine says.
bool IsScreenFree() {
    const host::Input& input = *host::get().input;
    return input.fingers().empty() && !input.mouse().held[0];
}

}  // namespace

// --- Begin

void SurfaceBase::Dispatch::Begin() {
    lock_ = true;
    // From here on the events of the last dispatch are overwritten, so nobody may hold a pointer
    // to one across Begin.
    events_.clear();
    task_.clear();
    eventBufferNum_ = delivered_ = 0;
    const bool cancel = cancel_ && invalidTouchFrames_ == 0;  // else nobody would hear of it
    for (TouchList* list : {&startTouchList, &lastTouchList}) {
        // A list is given up when none of its rectangles is registered any more; a single one that
        // is keeps the whole list.
        if (cancel || !IsRegistered(*list)) CancelAll(*list);
    }
    if (cancel) cancel_ = surface_.touch_ = false;
    SortByPriority(components);
    if (!last_) return;
    // Without a new sample lastTouchX and lastTouchY keep the former place.
    const Place at = ToLocal(*last_);
    surface_.lastTouchX = at.x, surface_.lastTouchY = at.y;
}

bool SurfaceBase::Dispatch::IsRegistered(TouchList& list) const {
    // Keys are compared because a repaint can register the same id and value in another slot.
    return std::any_of(components.begin(), components.end(),
                       [&list](const TouchComponent* c) { return Find(list, c->GetKey()); });
}

// The latest point is cancelled first. The events go straight into events_, so they come before
// all that Offer collects in task_.
void SurfaceBase::Dispatch::CancelAll(TouchList& list) {
    for (auto point = list.rbegin(); point != list.rend(); ++point)
        events_.push_back(Create(TouchEvent::TYPE_CANCEL, point->component));
    list.clear();
}

// --- One rectangle

bool SurfaceBase::Dispatch::Contains(const TouchComponent& c, Place at) {
    // The right and lower edges are outside: x 10 with width 20 holds 10 to 29, so rectangles side
    // by side don't share a point.
    return CheckHitPointRect(at.x, at.y, c.x, c.y, c.width, c.height);
}

bool SurfaceBase::Dispatch::Offer(TouchComponent& component) {
    if (!last_) return false;
    const Place at = ToLocal(*last_);
    if (!Contains(component, at)) return false;
    const int32_t action = last_->event.GetAction();
    // Such a rectangle ignores moves and releases while the press belongs to another id; -1 means
    // that there is no press. The touch is then offered further.
    if (action != MotionEvent::ACTION_DOWN && component.Check(TouchOption::FLAG_SAME_ID) &&
        touchDownComponentId_ != -1 && touchDownComponentId_ != component.id)
        return false;

    // Events from here on belong to this rectangle, which is how AddPinch finds its place.
    const size_t mark = task_.size();
    if (action == MotionEvent::ACTION_DOWN) OnDown(component, at);
    if (action == MotionEvent::ACTION_MOVE) OnMove(component, at);
    if (action == MotionEvent::ACTION_UP) OnUp(component, at);
    AddPinch(component, mark);
    // With FLAG_THROUGH the rectangle has had its events, but the touch still goes on to the next
    // one.
    return !component.Check(TouchOption::FLAG_THROUGH);
}

void SurfaceBase::Dispatch::OnDown(TouchComponent& component, Place at) {
    if (Find(lastTouchList, component.GetKey())) return;
    Add(TouchEvent::TYPE_ENTER, component);
    // A press made by ProcessTouchDown in this dispatch is in startTouchList already and must not
    // give a second DOWN.
    if (!Find(startTouchList, component.GetKey())) Press(component, at);
}

void SurfaceBase::Dispatch::OnMove(TouchComponent& component, Place at) {
    if (Find(lastTouchList, component.GetKey())) {
        // Only a touch that began here drags; one that slid on from elsewhere just moves.
        if (TouchPoint* press = Find(startTouchList, component.GetKey())) {
            Drag(component, *press, at);
        } else {
            Add(TouchEvent::TYPE_MOVE, component);
        }
        return;
    }
    Add(TouchEvent::TYPE_ENTER, component);
    if (!BeganOn(component)) return;
    const Place from = ToLocal(*start_);  // pressed and moved since the last dispatch
    Press(component, at);
    // Measured from the first sample, so a finger put down at 100 and now at 130 reports 30 at
    // once.
    Add(TouchEvent::TYPE_DRAG, component, at.x - from.x, at.y - from.y);
}

void SurfaceBase::Dispatch::OnUp(TouchComponent& component, Place at) {
    if (Find(lastTouchList, component.GetKey())) {
        if (TouchPoint* press = Find(startTouchList, component.GetKey())) {
            // 64 bits, so that the squares can't overflow. A way of 9 and 11 gives 202, below 225,
            // and is a click; 9 and 12 give exactly 225 and are a drag.
            const int64_t dx = at.x - press->x, dy = at.y - press->y;
            if (dx * dx + dy * dy < CLICK_TRAVEL * CLICK_TRAVEL) {
                Add(TouchEvent::TYPE_CLICK, component);
            } else {
                Drag(component, *press, at);
            }
        }
        Add(TouchEvent::TYPE_UP, component);
    } else if (BeganOn(component)) {  // a whole tap since the last dispatch
        // Set here and not through Press, because the tap is over and must leave no entry in
        // startTouchList.
        touchDownComponentId_ = component.id;
        Add(TouchEvent::TYPE_DOWN, component);
        Add(TouchEvent::TYPE_CLICK, component);
        Add(TouchEvent::TYPE_UP, component);
        // CheckLeft looks at lastTouchList alone, where this rectangle has never been, so its
        // LEAVE and LOST have to be added here.
        Add(TouchEvent::TYPE_LEAVE, component);
        Add(TouchEvent::TYPE_LOST, component);
    } else {
        // The finger slid on and was lifted between two dispatches. The press began elsewhere, so
        // there is no click.
        Add(TouchEvent::TYPE_ENTER, component);
        Add(TouchEvent::TYPE_UP, component);
        Add(TouchEvent::TYPE_LEAVE, component);
    }
}

/// The first sample since the last dispatch was a press on the rectangle.
bool SurfaceBase::Dispatch::BeganOn(const TouchComponent& component) const {
    // Relies on start_ being set whenever last_ is; Offer has checked last_ before.
    return start_->event.GetAction() == MotionEvent::ACTION_DOWN &&
           Contains(component, ToLocal(*start_));
}

void SurfaceBase::Dispatch::Press(TouchComponent& component, Place at) {
    const int64_t key = component.GetKey();
    Add(TouchEvent::TYPE_DOWN, component);
    touchDownComponentId_ = component.id;
    // An older point with this key would be found first and give drags the wrong origin.
    std::erase_if(startTouchList, [key](const TouchPoint& point) { return point.key == key; });
    startTouchList.push_back(MakePoint(component, at));
}

void SurfaceBase::Dispatch::Drag(TouchComponent& component, TouchPoint& press, Place at) {
    if (TouchOption* option = component.option) {
        auto steps = [](int to, float from, float grid) {
            // Whole steps only, cut off towards zero; a grid of 0 switches the axis off.
            return grid > 0 ? TruncInt((static_cast<float>(to) - from) / grid) : 0;
        };
        const int gridX = steps(at.x, press.dragBaseX, option->dragGridW);
        const int gridY = steps(at.y, press.dragBaseY, option->dragGridH);
        if (gridX != 0 || gridY != 0) {
            // The base moves by the steps reported, so the rest counts next time. With a grid of
            // 40 and a base of 100, a touch at 190 gives 2 steps and a base of 180; at 221 it
            // gives one more.
            press.dragBaseX += option->dragGridW * static_cast<float>(gridX);
            press.dragBaseY += option->dragGridH * static_cast<float>(gridY);
            return Add(TouchEvent::TYPE_GRID_DRAG, component, gridX, gridY);
        }
        if (!option->dragCell.IsEmpty()) {
            const auto [column, row] = option->GetDragCell(at.x, at.y);
            return Add(TouchEvent::TYPE_CELL_DRAG, component, column, row);
        }
    }
    // The distance is the whole way from the press, not the way since the last event. An option
    // with a grid but no cells comes here, too, as long as no full step has been made.
    Add(TouchEvent::TYPE_DRAG, component, at.x - press.x, at.y - press.y);
}

/// Follows the events that say that the touch is on the rectangle; those of the rectangle begin at `mark`.
void SurfaceBase::Dispatch::AddPinch(TouchComponent& component, size_t mark) {
    if (pinch_.distance == 0) return;
    // The wheel's second finger is there for the distance alone and may lie outside the window.
    const size_t fingers = last_->event.IsMousePointer() ? 1 : 2;
    for (size_t i = 0; i < fingers; ++i) {
        const auto [x, y] = pinch_.begin[i];
        // Both fingers must have begun on the rectangle, or the pinch stays for another one.
        if (!Contains(component, ToLocal(static_cast<float>(x), static_cast<float>(y)))) return;
    }
    auto at =
        std::find_if_not(task_.begin() + static_cast<ptrdiff_t>(mark), task_.end(), IsPositive);
    auto insert = [&](int32_t type, int change) {
        TouchEvent* event = Create(type, &component);
        event->pinch = change;
        event->pinchPointBegin = pinch_.begin;
        event->pinchPointNow = pinch_.Now();
        // Inserting invalidates iterators, so the position is taken from the result; one further
        // on puts PINCH behind PINCH_START.
        at = task_.insert(at, event) + 1;
    };
    if (pinch_.isNew) insert(TouchEvent::TYPE_PINCH_START, 0);
    insert(TouchEvent::TYPE_PINCH,
           TruncInt(static_cast<float>(pinch_.distance) / (surface_.scaleRatio_ / 100)));
    // Used up, so a rectangle behind one with FLAG_THROUGH gets no pinch as well.
    pinch_.distance = 0;
}

/// Pressed by the program; a sample of the same frame brings the events along.
void SurfaceBase::Dispatch::ProcessTouchDown() {
    // Taking the key out makes the press happen once, even if its rectangle is gone by now. Has to
    // run after Begin, which empties task_.
    const std::optional<int64_t> key = std::exchange(touchDownKey, std::nullopt);
    if (!key) return;
    TouchComponent* component =
        surface_.GetComponent(TouchComponent::GetId(*key), TouchComponent::GetValue(*key));
    if (!component) return;
    Add(TouchEvent::TYPE_ENTER, *component);
    Press(*component, last_ ? ToLocal(*last_) : Place{0, 0});
}

// --- End

void SurfaceBase::Dispatch::End() {
    if (invalidTouchFrames_ > 0) {
        // The end of a press may be dropped, but then the press must not stay either.
        if (last_ && !IsOnScreen(last_->event)) cancel_ = true;
        // Without last_ EndSamples doesn't run, so the events in task_ are dropped as well.
        last_.reset();
        events_.clear();
        --invalidTouchFrames_;
    }
    // Up to here events_ holds CANCEL events alone; AddOn must not insert among them.
    const size_t cancelEnd = events_.size();
    if (last_) EndSamples();
    AddOn(cancelEnd);
    Stamp();
    try {
        Deliver();
    } catch (...) {  // the touch that did it must not come again
        Close();
        throw;
    }
    Close();
}

void SurfaceBase::Dispatch::Close() {
    // Kept for frames without a sample, in which Stamp still needs a place for the ON events.
    if (last_) last2_ = last_;
    start_.reset();
    last_.reset();
    lock_ = false;
    // Handed over after the lock and the samples of this dispatch have been cleared, so that they
    // count for the next one.
    for (const MotionEvent& event : delay_) Receive(event);
    delay_.clear();

    // The id is erased one dispatch after the screen was found free. In between Offer still
    // compares with it, so a late release can't reach a FLAG_SAME_ID rectangle of another id.
    if (std::exchange(delayEraseTouchDownComponentId_, false)) {
        touchDownComponentId_ = -1;
    } else if (touchDownComponentId_ != -1) {
        delayEraseTouchDownComponentId_ = IsScreenFree();
    }
}

void SurfaceBase::Dispatch::EndSamples() {
    // Has to come before the lists are rebuilt, as CheckLeft needs to know what was touched and
    // pressed up to now.
    for (auto point = lastTouchList.rbegin(); point != lastTouchList.rend(); ++point)
        CheckLeft(*point);

    const Place at = ToLocal(*last_);
    lastTouchList.clear();
    for (TouchComponent* component : components) {
        const bool isTouched =
            std::any_of(task_.begin(), task_.end(), [component](const TouchEvent* event) {
                return event->component == component && event->IsPositive();
            });
        if (isTouched) lastTouchList.push_back(MakePoint(*component, at));
    }
    // A press ends when the finger leaves its rectangle. If it comes back without having been
    // lifted, the rectangle gets MOVE and no DRAG.
    std::erase_if(startTouchList,
                  [this](const TouchPoint& point) { return !Find(lastTouchList, point.key); });
    pinch_.isNew = false;
    events_.insert(events_.end(), task_.begin(), task_.end());

    surface_.touch_ = IsOnScreen(last_->event);
    // After a release nothing is held, so AddOn finds an empty list and adds no ON.
    if (surface_.touch_) return;
    startTouchList.clear();
    lastTouchList.clear();
}

/// Adds LEAVE, and LOST where the press began, behind the last event of a rectangle that isn't touched any more.
void SurfaceBase::Dispatch::CheckLeft(const TouchPoint& point) {
    // Searched from the back, since the last event of the rectangle tells whether the touch is
    // still on it.
    const auto latest = std::find_if(task_.rbegin(), task_.rend(), [&](const TouchEvent* event) {
        return event->component->GetKey() == point.key;
    });
    if (latest != task_.rend() && (*latest)->IsPositive()) return;
    TouchComponent* component = surface_.GetComponent(point.component->id, point.component->value);
    // A rectangle that is no longer registered gets no LEAVE.
    if (!component) return;
    // base() of the reverse iterator is the position right behind the event found.
    auto at = latest == task_.rend() ? task_.end() : latest.base();
    at = task_.insert(at, Create(TouchEvent::TYPE_LEAVE, component));
    if (Find(startTouchList, point.key))
        task_.insert(at + 1, Create(TouchEvent::TYPE_LOST, component));
}

/// Whatever is held says so in every frame, also when no sample has come.
void SurfaceBase::Dispatch::AddOn(size_t cancelEnd) {
    for (const TouchPoint& point : lastTouchList) {
        // ON goes behind the first event that says a rectangle is touched, or to the end if there
        // is none.
        auto at = std::find_if(events_.begin() + static_cast<ptrdiff_t>(cancelEnd), events_.end(),
                               IsPositive);
        if (at != events_.end()) ++at;
        TouchComponent* present =
            surface_.GetComponent(point.component->id, point.component->value);
        // Prefers the rectangle registered now; the old one serves if the last paint left it out.
        events_.insert(at, Create(TouchEvent::TYPE_ON, present ? present : point.component));
    }
}

void SurfaceBase::Dispatch::Stamp() {
    const std::optional<Sample>& sample = last_ ? last_ : last2_;
    if (!sample) return;
    const Place at = ToLocal(*sample);
    const MotionEvent::Pointer pointer = sample->event.GetPointer(0);
    for (TouchEvent* event : events_) {
        // CANCEL comes without a place or a speed, as no sample belongs to it.
        if (event->type == TouchEvent::TYPE_CANCEL) continue;
        event->x = at.x, event->y = at.y;
        // Avoids dividing by zero; the speed then stays as created.
        if (pointer.deltaTime <= 0) continue;
        event->speedX = pointer.deltaX / pointer.deltaTime;
        event->speedY = pointer.deltaY / pointer.deltaTime;
    }
}

void SurfaceBase::Dispatch::Deliver() {
    // A copy, chosen once for all events of the dispatch, so a handler may unregister its hook
    // while it is running.
    const OnTouchEventDelegate hook = ChooseHook();
    while (delivered_ < events_.size()) {
        TouchEvent& event = *events_[delivered_++];
        const TouchOption* option = event.component->option;
        // A handler of the rectangle itself takes the event; neither the hook nor the surface sees
        // it.
        if (option && option->onTouchEvent) {
            option->onTouchEvent(event);
        } else if (!hook || hook(event)) {
            surface_.OnTouchEvent(event);
        }
    }
}

/// The latest hook of the top form. Forms that have gone, or are going, lose theirs.
SurfaceBase::OnTouchEventDelegate SurfaceBase::Dispatch::ChooseHook() {
    if (touchEventHooks.empty()) return nullptr;
    const FormManagerBase& forms = *FormManagerBase::GetInstance();
    std::erase_if(touchEventHooks, [&forms](const Hook& hook) {
        // The index is checked first, because the pointer of a form that is gone must not be
        // dereferenced.
        return forms.GetFormIndex(hook.form) < 0 || !FormManagerBase::CheckUsable(*hook.form);
    });
    const auto found =
        std::find_if(touchEventHooks.rbegin(), touchEventHooks.rend(),
                     [&forms](const Hook& hook) { return forms.GetTopForm() == hook.form; });
    return found == touchEventHooks.rend() ? nullptr : found->method;
}

// --- Touch points and events

SurfaceBase::Dispatch::TouchPoint* SurfaceBase::Dispatch::Find(TouchList& list, int64_t key) {
    auto found = std::find_if(list.begin(), list.end(),
                              [key](const TouchPoint& point) { return point.key == key; });
    // Points into the list, so it is good only until the list is changed.
    return found == list.end() ? nullptr : &*found;
}

SurfaceBase::Dispatch::TouchPoint SurfaceBase::Dispatch::MakePoint(TouchComponent& component,
                                                                   Place at) {
    // The drag base starts at the press point, but Drag moves it on while x and y stay.
    return {component.GetKey(),       at.x,      at.y, static_cast<float>(at.x),
            static_cast<float>(at.y), &component};
}

TouchEvent* SurfaceBase::Dispatch::Create(int32_t type, TouchComponent* component) {
    // The buffer keeps its events from frame to frame and grows when needed. Growing must not move
    // them, as events_ and task_ hold pointers.
    if (eventBufferNum_ == eventBuffer_.size()) eventBuffer_.emplace_back();
    TouchEvent& event = eventBuffer_[eventBufferNum_++];
    // Overwrites the whole event, so no pinch or speed of its last use remains.
    event = TouchEvent(type, component);
    return &event;
}

void SurfaceBase::Dispatch::Add(int32_t type, TouchComponent& component, int dx, int dy) {
    TouchEvent* event = Create(type, &component);
    event->dx = dx, event->dy = dy;
    task_.push_back(event);
}

}  // namespace tovan::orrin::surface
