// What the touches of one surface have come to: the samples that wait for the next dispatch, the press, the events.
// For the sources of SurfaceBase alone.
#pragma once
#include <deque>
#include <optional>
#include <span>
#include <vector>

#include "framework/shell/touch/surface_base.h"
#include "framework/shell/touch/touch_component.h"
#include "framework/shell/touch/touch_event.h"

namespace tovan::orrin::surface {

class SurfaceBase::Dispatch {
public:
    explicit Dispatch(SurfaceBase& surface) : surface_(surface) {}

    std::deque<TouchComponent> componentBuffer;  // the pool; a deque keeps the addresses
    std::vector<TouchComponent*> components;     // registered since the last clear

    // ---- Between two dispatches (surface_touch.cpp)

    void Receive(const MotionEvent& event);  // during a dispatch it waits for the next one
    void Clear() { invalidTouchFrames_ = 2; }
    void Cancel();
    std::optional<int64_t> touchDownKey;  // to be pressed without a finger

    // ---- The dispatch (surface_dispatch.cpp)

    void Begin();
    void ProcessTouchDown();
    bool Offer(TouchComponent& component);
    void End();
    std::span<TouchEvent* const> GetWaitingEvents() const {  // not delivered yet
        return std::span(events_).subspan(delivered_);
    }

    /// A rectangle that is touched. It is known by its key, since every paint makes new ones.
    struct TouchPoint {
        int64_t key;
        int x, y;                    // of the touch, in units of the surface
        float dragBaseX, dragBaseY;  // from where the next step of a grid drag counts
        TouchComponent* component;
    };
    using TouchList = std::vector<TouchPoint>;
    TouchList startTouchList;  // the press began on these and is still there
    TouchList lastTouchList;   // the touch was on these at the end of the last dispatch
    const TouchList& Points(SurfaceBase::TouchList list) const {
        return list == SurfaceBase::TouchList::Start ? startTouchList : lastTouchList;
    }

    struct Hook {
        FormBase* form;
        OnTouchEventDelegate method;
    };
    std::vector<Hook> touchEventHooks;

    struct SavedScale {  // of a drawing that a window has shrunk
        Graphics* graphics;
        float scale;
    };
    std::vector<SavedScale> windows;

private:
    struct Place {  // in units of the surface
        int x, y;
    };
    struct Sample {
        MotionEvent event;
        float x, y;  // of the first pointer in screen pixels, where the finger means it to be
    };
    struct Pinch {  // of the fingers with the ids 0 and 1, in screen pixels
        struct Finger {
            int x = 0, y = 0, id = -1;
        };
        Finger fingers[2];
        TouchEvent::Points begin{};
        int distance = 0;  // how much it has changed since the last event
        bool isNew = false;

        int GetDistance() const;  // of the fingers; -1: there aren't two
        TouchEvent::Points Now() const;
    };

    Place ToLocal(float x, float y) const;
    Place ToLocal(const Sample& sample) const { return ToLocal(sample.x, sample.y); }
    void TrackPinch(const MotionEvent& event);

    static bool Contains(const TouchComponent& component, Place at);
    static TouchPoint* Find(TouchList& list, int64_t key);
    static TouchPoint MakePoint(TouchComponent& component, Place at);
    bool IsRegistered(TouchList& list) const;  // at least one of them
    void CancelAll(TouchList& list);

    void OnDown(TouchComponent& component, Place at);
    void OnMove(TouchComponent& component, Place at);
    void OnUp(TouchComponent& component, Place at);
    bool BeganOn(const TouchComponent& component) const;
    void Press(TouchComponent& component, Place at);
    void Drag(TouchComponent& component, TouchPoint& press, Place at);
    void AddPinch(TouchComponent& component, size_t mark);

    void EndSamples();
    void CheckLeft(const TouchPoint& point);
    void AddOn(size_t cancelEnd);
    void Stamp();
    void Deliver();
    void Close();
    OnTouchEventDelegate ChooseHook();

    TouchEvent* Create(int32_t type, TouchComponent* component);
    void Add(int32_t type, TouchComponent& component, int dx = 0, int dy = 0);

    SurfaceBase& surface_;

    std::optional<Sample> start_, last_;  // the first and the latest that wait for a dispatch
    std::optional<Sample> last2_;         // the latest that a dispatch has seen
    std::vector<MotionEvent> delay_;      // came during a dispatch
    bool lock_ = false;                   // one is running
    int invalidTouchFrames_ = 0;          // dispatches that still drop what they find
    bool cancel_ = false;                 // the next one forgets the press
    Pinch pinch_;

    int32_t touchDownComponentId_ = -1;  // where the press went down
    bool delayEraseTouchDownComponentId_ = false;

    std::deque<TouchEvent> eventBuffer_;  // the pool, free again at the next dispatch
    size_t eventBufferNum_ = 0;
    std::vector<TouchEvent*> task_;    // what the touch has done to single rectangles
    std::vector<TouchEvent*> events_;  // all, in the order of delivery
    size_t delivered_ = 0;
};

}  // namespace tovan::orrin::surface
