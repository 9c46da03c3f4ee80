/*
 * Keeps the touch rectangles of a surface, converts between device pixels and game units, and
 * passes touches on to its Dispatch. A paint opens registration with BeginTouchRegist, adds
 * rectangles from a pool of reused slots and closes it again; DoBegin, DoEvent and DoEnd then
 * match touches against that list. The list and the touch points hold plain pointers into the
 * pool, so a slot must stay locked as long as one of them refers to it. Sizes and touches are both
 * derived from scaleRatio_, which during a window differs from the scale of the Graphics.
 */
#include "framework/shell/touch/surface_base.h"

#include <algorithm>

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/arithmetic.h"
#include "framework/core/display_metrics.h"
#include "framework/core/geometry.h"
#include "framework/render/graphics.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/app/reset_scope.h"
#include "framework/shell/components/ui_component.h"
#include "framework/shell/forms/form_manager_base.h"
#include "framework/shell/touch/surface_dispatch.h"
#include "framework/shell/touch/touch_option.h"

namespace tovan::orrin::surface {

SurfaceBase::SurfaceBase() : dispatch_(std::make_unique<Dispatch>(*this)) {}
// Defined here because the header only declares Dispatch, and unique_ptr needs the complete class
// to delete it.
SurfaceBase::~SurfaceBase() = default;

// --- Registration

bool SurfaceBase::RegistTouch() const {
    Graphics* current = Graphics::GetCurrent();
    // Registration is also open without the flag while the current Graphics isn't one for the GUI.
    return registTouch_ || (current && !current->IsGUI());
}

void SurfaceBase::BeginTouchRegist(Graphics&) {
    // First every slot without a count is released, then those still in use are locked again
    // below. The other way round the locks would be lost.
    for (TouchComponent& component : dispatch_->componentBuffer) {
        if (component.hasCount < 1) component.isLock = false;
    }
    auto keep = [](TouchComponent& component) {
        component.isLock = true;
        if (component.option) component.option->Lock = true;
    };
    for (TouchComponent* component : dispatch_->components) keep(*component);
    // What is touched outlives the frame that registered it.
    for (const Dispatch::TouchPoint& point : dispatch_->startTouchList) keep(*point.component);
    // A rectangle may be under the finger without the press having begun there, so this list is
    // needed besides startTouchList.
    for (const Dispatch::TouchPoint& point : dispatch_->lastTouchList) keep(*point.component);
    registTouch_ = true;
}

void SurfaceBase::EndTouchRegist(Graphics&) { registTouch_ = false; }
void SurfaceBase::SetTouchRegistEnable(bool enable) { registTouch_ = enable; }

Ptr<TouchComponent> SurfaceBase::AddTouchComponent(int32_t id, int32_t x, int32_t y, int32_t width,
                                                   int32_t height, int32_t value,
                                                   TouchOption* option) {
    if (!RegistTouch()) return nullptr;
    auto& pool = dispatch_->componentBuffer;
    // Takes the first unlocked slot and grows the pool if there is none. Growing must not move the
    // elements, since pointers to them are held elsewhere.
    auto free = std::find_if(pool.begin(), pool.end(), [](const auto& c) { return !c.isLock; });
    TouchComponent& component = free == pool.end() ? pool.emplace_back() : *free;
    // Clears what the slot's last user left behind.
    component.Init();
    component.surface_ = this;
    component.id = id;
    component.x = x, component.y = y, component.width = width, component.height = height;
    component.value = value;
    component.option = option;
    component.component = UIComponent::Current();
    // Without the lock the next call would hand out the same slot again.
    component.isLock = true;
    return AddTouchComponent(&component);
}

Ptr<TouchComponent> SurfaceBase::AddTouchComponent(TouchComponent* component) {
    if (!RegistTouch()) return nullptr;
    // When the surface refuses, the caller still gets its rectangle, but it isn't listed and the
    // searches below don't find it.
    if (CanRegistComponent()) dispatch_->components.push_back(component);
    return component;
}

// Empties the list alone. The slots stay locked until the next BeginTouchRegist decides which may
// be reused.
void SurfaceBase::ClearTouchComponent() { dispatch_->components.clear(); }
int SurfaceBase::GetComponentLength() const {
    return static_cast<int>(dispatch_->components.size());
}
Ptr<TouchComponent> SurfaceBase::GetComponent(int index) const {
    if (index < 0 || index >= GetComponentLength())
        java::lang::ThrowIndex(index, GetComponentLength());
    return dispatch_->components[index];
}

bool SurfaceBase::ExistTouchComponent(const TouchComponent& component) const {
    // Compares id and value, not the address: a repaint may have put the same rectangle into
    // another slot.
    return GetComponent(component.id, component.value);
}

Ptr<TouchComponent> SurfaceBase::GetComponent(int32_t id, int32_t value) const {
    for (TouchComponent* component : dispatch_->components) {
        if (component->id == id && component->value == value) return component;
    }
    return nullptr;
}

Ptr<TouchComponent> SurfaceBase::GetComponentId(int32_t id) const {
    for (TouchComponent* component : dispatch_->components) {
        if (component->id == id) return component;
    }
    return nullptr;
}

bool SurfaceBase::CanRegistComponent() { return true; }
bool SurfaceBase::CanRegistTouch(const FormBase&) { return true; }
bool SurfaceBase::CanForceRegistTouch(const FormBase&) { return false; }
bool SurfaceBase::CanRegistComponent(const FormBase&) { return false; }
// Asks the overload about the current form, so a subclass has only that one to override.
bool SurfaceBase::CanForceRegistTouch() {
    return CanForceRegistTouch(*FormManagerBase::GetInstance()->GetCurrentForm());
}

// --- Touches and keys

void SurfaceBase::OnReceiveTouchEvent(const MotionEvent& event) { dispatch_->Receive(event); }
void SurfaceBase::OnReceiveTrackballEvent(const MotionEvent&) {}
void SurfaceBase::DoBegin() { dispatch_->Begin(); }
void SurfaceBase::ProcessTouchDown() { dispatch_->ProcessTouchDown(); }
bool SurfaceBase::DoEvent(TouchComponent& component) { return dispatch_->Offer(component); }
void SurfaceBase::DoEnd() { dispatch_->End(); }
void SurfaceBase::ClearTouchEvent() { dispatch_->Clear(); }
void SurfaceBase::CancelTouch() { dispatch_->Cancel(); }

void SurfaceBase::TouchDown(int32_t componentId) {
    if (Ptr<TouchComponent> component = GetComponentId(componentId))
        dispatch_->touchDownKey = component->GetKey();
}

void SurfaceBase::RegistTouchEventHook(FormBase* form, OnTouchEventDelegate method) {
    // The lambda refers to this call's parameters, so it has to be done before the call returns.
    IApplication::RunOnUiThread(
        [&] {
            dispatch_->touchEventHooks.push_back({form, std::move(method)});
        },
        true);
}
void SurfaceBase::UnregistTouchEventHook(FormBase* form) {
    auto isOfForm = [form](const Dispatch::Hook& hook) { return hook.form == form; };
    IApplication::RunOnUiThread([&] { std::erase_if(dispatch_->touchEventHooks, isOfForm); }, true);
}

void SurfaceBase::OnKeyDown(int32_t) {}
void SurfaceBase::OnKeyDown(host::Key, const KeyEvent&) {}
void SurfaceBase::OnKeyUp(host::Key, const KeyEvent&) {}
void SurfaceBase::OnKeyUp(int32_t) {}

// --- Place and size

int SurfaceBase::GetGameWidth() { return ToGameSize(width_); }
int SurfaceBase::GetGameHeight() { return ToGameSize(height_); }

/// While a window shrinks the drawing, more game units fit the surface.
int SurfaceBase::ToGameSize(int pixels) const {
    // 1080 pixels at a scale of 150 are 720 units. The added 0.01 keeps a quotient that comes out
    // just below a whole number from losing a unit.
    int size = TruncInt(static_cast<float>(pixels * 100) / scaleRatio_ + 0.01f);
    if (!graphics_ || graphics_->GetScale() == scaleRatio_) return size;
    // If a window has set the Graphics to 75 while the surface has 150, the divisor is 50 and 720
    // units become 1440.
    return TruncInt(static_cast<float>(size * 100) / (graphics_->GetScale() * 100 / scaleRatio_));
}

void SurfaceBase::BeginWindow(Graphics& g) {
    auto [width, height] = IApplication::GetViewport();
    BeginWindow(g, width, height);
}

void SurfaceBase::BeginWindow(Graphics& g, int viewWidth, int viewHeight) {
    auto percent = [](int size, int view) {
        return view == 0 ? 0 : std::min(size * 100 / view, 100);
    };
    // The tighter side decides. A surface of 720 x 1280 units and a view of 1440 x 1280 give 50
    // and 100 percent, so 50.
    int ratio = std::min(percent(GetGameWidth(), viewWidth), percent(GetGameHeight(), viewHeight));
    // A view that fits at full size opens no window.
    if (ratio == 100) return;
    dispatch_->windows.push_back({&g, g.GetScale()});
    // Relative to the scale of the surface: 150 at 50 percent becomes 75.
    g.Scale(scaleRatio_ * static_cast<float>(ratio) / 100);
}

void SurfaceBase::EndWindow() {
    if (dispatch_->windows.empty()) return;
    auto [graphics, scale] = dispatch_->windows.back();
    dispatch_->windows.pop_back();
    // Goes back to the scale from before the matching BeginWindow, which need not be that of the
    // surface.
    graphics->Scale(scale);
}

bool SurfaceBase::IsWindowMode() const { return !dispatch_->windows.empty(); }

void SurfaceBase::OnDraw(Graphics& g) {
    ResetScope drawing(graphics_, &g);
    // Each drawing starts with an empty list of windows; the former list comes back afterwards,
    // also when Draw throws.
    ResetScope windows(dispatch_->windows, decltype(dispatch_->windows)());
    Draw(g);
}

// --- Touches in pixels and game units

/// A finger hides what it means: its touches count a little higher, on screens that ask for it.
int SurfaceBase::GetTouchOffset() const {
    int offset = 0;
    if (IApplication::TouchOffset()) {
        // At 480 dpi and a resolution ratio of 100 this is -27 pixels. Negative means further up.
        offset = TruncInt(DisplayMetrics::DensityDpi * touchOffset_ / 320 *
                          IApplication::GetResolutionScaleRatio() / 100);
    }
    const bool isBelowStatusBar =
        !TovanPlugin::IsFullscreen() && TovanPlugin::GetStatusBarPosition() == 0;
    return isBelowStatusBar ? offset - TovanPlugin::GetStatusBarHeight() : offset;
}

std::array<int, 2> SurfaceBase::ScreenTouchToLocal(int x, int y) const {
    float s = scaleRatio_ / 100;
    // With the surface at x 10 and a scale of 150, pixel 310 is unit 200. The offset is added
    // before scaling because it is in pixels, too.
    return {TruncInt(static_cast<float>(x - x_) / s),
            TruncInt(static_cast<float>(y + GetTouchOffset() - y_) / s)};
}

std::array<int, 2> SurfaceBase::LocalTouchToScreen(int x, int y) const {
    float s = scaleRatio_ / 100;
    // Undoes ScreenTouchToLocal except for what was cut off there: pixel 311 also gives unit 200,
    // which leads back to 310.
    return {TruncInt(static_cast<float>(x) * s + static_cast<float>(x_)),
            TruncInt(static_cast<float>(y) * s + static_cast<float>(y_ - GetTouchOffset()))};
}

// --- Screens without a bezel

bool SurfaceBase::IsBezelless() const {
    // Only a surface that reaches the lower edge of the canvas has to care.
    return TovanPlugin::IsBezelless() && y_ + height_ >= Canvas::GetInstance()->GetHeight2();
}
int SurfaceBase::GetSensorHousing() const {
    return IsBezelless() ? TovanPlugin::GetSensorHousing() : 0;
}

/// The plugin counts in points of three pixels; 14 of those at the housing's side may be drawn on.
Padding SurfaceBase::GetBezellessSafeArea() const {
    if (!IsBezelless()) return {};
    const auto [left, top, right, bottom] = *TovanPlugin::GetSafeArea();
    auto units = [this](int points) {
        // At a scale of 150, 44 points on the left leave 30 after the 14, and these are 60 units.
        // An inset below 14 gives 0, not a negative padding.
        return TruncInt(static_cast<float>(std::max(points, 0) * 300) / scaleRatio_);
    };
    const auto side = static_cast<Alignment>(GetSensorHousing());
    Padding area;
    if (side == Alignment::Left) area.Left = units(left - 14);
    if (side == Alignment::Right) area.Right = units(right - 14);
    // The lower edge is kept free in landscape only.
    if (TovanPlugin::GetWidth() > TovanPlugin::GetHeight()) area.Bottom = units(bottom);
    return area;
}

}  // namespace tovan::orrin::surface
