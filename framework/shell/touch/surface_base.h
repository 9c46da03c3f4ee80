// A rectangle of the screen with its own scale, into which forms draw and on which the drawing code
// registers touch rectangles. Once a frame a dispatch matches the touches that have arrived against the
// rectangles of the last paint and delivers events. The game's surface manager owns the surfaces.
#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "framework/core/java/ref.h"
#include "framework/names.h"
#include "framework/shell/input/key_event.h"
#include "framework/shell/input/motion_event.h"

namespace tovan::orrin::surface {

class SurfaceBase {
public:
    /// False: the event goes no further.
    using OnTouchEventDelegate = std::function<bool(TouchEvent&)>;

    SurfaceBase();
    virtual ~SurfaceBase();
    SurfaceBase(const SurfaceBase&) = delete;
    SurfaceBase& operator=(const SurfaceBase&) = delete;

    // For subclasses. DoBegin, DoEvent and DoEnd are one dispatch, run by the surface manager.
    virtual void DoBegin();
    virtual void DoEnd();
    virtual bool DoEvent(TouchComponent& component);  // true: the touch is used up
    virtual void OnTouchEvent(TouchEvent& event) = 0;
    virtual void BeginTouchRegist(Graphics& g);
    virtual void EndTouchRegist(Graphics& g);
    virtual void SetTouchRegistEnable(bool enable);
    virtual void Draw(Graphics& g) = 0;
    virtual bool IsGameSurface() = 0;  // the one that shows the forms
    virtual void RotateClear() = 0;
    virtual int GetGameWidth();  // size in game units
    virtual int GetGameHeight();
    virtual void OnReceiveTouchEvent(const MotionEvent& event);
    virtual void OnKeyDown(int32_t key);
    virtual void OnKeyDown(host::Key keyCode, const KeyEvent& event);
    virtual void OnKeyUp(host::Key keyCode, const KeyEvent& event);
    virtual bool CanRegistComponent();
    virtual bool CanRegistTouch(const FormBase& form);
    /// Whether a form below the top form may register rectangles.
    virtual bool CanForceRegistTouch(const FormBase& form);
    virtual bool CanRegistComponent(const FormBase& form);
    bool CanForceRegistTouch();
    void OnKeyUp(int32_t key);

    // Place on the screen in device pixels. The scale: how many of them a game unit has, in percent.
    void SetX(int x) { x_ = x; }
    void SetY(int y) { y_ = y; }
    void SetWidth(int width) { width_ = width; }
    void SetHeight(int height) { height_ = height; }
    void SetLocation(int x, int y) { x_ = x, y_ = y; }
    void SetSize(int width, int height) { width_ = width, height_ = height; }
    void SetScaleRatio(float percent) { scaleRatio_ = percent; }
    int GetX() const { return x_; }
    int GetY() const { return y_; }
    int GetWidth() const { return width_; }
    int GetHeight() const { return height_; }
    float GetScaleRatio() const { return scaleRatio_; }

    // Registration, in game units of the surface, while it is open. Null while it is closed.
    bool RegistTouch() const;
    void SetRegistTouch(bool open) { registTouch_ = open; }
    Ptr<TouchComponent> AddTouchComponent(int32_t id, int32_t x, int32_t y, int32_t width,
                                          int32_t height, int32_t value,
                                          TouchOption* option = nullptr);
    Ptr<TouchComponent> AddTouchComponent(TouchComponent* component);
    bool ExistTouchComponent(const TouchComponent& component) const;
    void ClearTouchComponent();
    int GetComponentLength() const;
    Ptr<TouchComponent> GetComponent(int index) const;  // throws for a wrong index
    Ptr<TouchComponent> GetComponent(int32_t id, int32_t value) const;
    Ptr<TouchComponent> GetComponentId(int32_t id) const;

    void OnReceiveTrackballEvent(const MotionEvent& event);
    void ProcessTouchDown();
    /// Presses the first rectangle with this id at the next dispatch.
    void TouchDown(int32_t componentId);
    /// The next two dispatches drop what they have received.
    void ClearTouchEvent();
    /// The fingers have gone without a sample: the next dispatch cancels what they held.
    void CancelTouch();
    /// While `form` is on top, `method` sees the events first.
    void RegistTouchEventHook(FormBase* form, OnTouchEventDelegate method);
    void UnregistTouchEventHook(FormBase* form);

    // Questions, also during OnTouchEvent. Type -1 means any.
    bool IsTouch() const { return touch_; }
    bool IsMultiTouchEnable() const { return true; }
    static bool CheckHitPointRect(int px, int py, int x, int y, int width, int height) {
        return x <= px && px < x + width && y <= py && py < y + height;
    }
    /// The rectangles on which the press began, and those on which it is now.
    enum class TouchList { Start, Last };
    int SearchTouchKey(TouchList list, int64_t key) const;  // -1: not in it
    int SearchTouchId(TouchList list, int32_t id) const;  // of the component being drawn, if one is
    bool CheckTouchKey(TouchList list, int64_t key) const { return SearchTouchKey(list, key) >= 0; }
    bool CheckTouchId(TouchList list, int32_t id) const { return SearchTouchId(list, id) >= 0; }
    bool CheckTouch(int32_t id, int32_t value) const;  // held now
    bool CheckTouch(int32_t id) const;
    bool CheckFirstTouch(int32_t id, int32_t value) const;  // the press began there
    bool CheckFirstTouch(int32_t id) const;
    Ptr<TouchEvent> GetTouchEventId(int32_t id, int32_t type = -1) const;
    Ptr<TouchEvent> GetTouchEventKey(int64_t key, int32_t type = -1) const;
    Ptr<TouchEvent> GetTouchEventFlag(int32_t flag, int32_t type = -1) const;
    std::vector<TouchEvent*> GetTouchEventsId(int32_t id, int32_t type = -1) const;
    std::vector<TouchEvent*> GetTouchEventsKey(int64_t key, int32_t type = -1) const;
    std::vector<TouchEvent*> GetTouchEventsFlag(int32_t flag, int32_t type = -1) const;

    /// Shrinks what is drawn until EndWindow, so that a view of this size fits the surface.
    void BeginWindow(Graphics& g, int viewWidth, int viewHeight);
    void BeginWindow(Graphics& g);  // the application's viewport
    void EndWindow();
    bool IsWindowMode() const;
    std::array<int, 2> ScreenTouchToLocal(int x, int y) const;
    std::array<int, 2> LocalTouchToScreen(int x, int y) const;
    int GetTouchOffset() const;
    bool IsBezelless() const;
    int GetSensorHousing() const;
    Padding GetBezellessSafeArea() const;

    /// Draw, called by the surface manager.
    void OnDraw(Graphics& g);

    int32_t lastTouchX = 0;  // latest touch in game units
    int32_t lastTouchY = 0;

protected:
    int x_ = 0, y_ = 0, width_ = 0, height_ = 0;
    float scaleRatio_ = 100;
    Graphics* graphics_ = nullptr;  // set while Draw runs
    bool touch_ = false;            // a finger is down
    bool registTouch_ = false;

private:
    static constexpr float touchOffset_ = -18;  // at 320 dpi

    int ToGameSize(int pixels) const;

    class Dispatch;  // what the touches have come to so far
    std::unique_ptr<Dispatch> dispatch_;
};

}  // namespace tovan::orrin::surface
