// A widget that stays from frame to frame: a place, a layer, an opacity, children. It draws nothing itself;
// subclasses fill in the hooks. Make it with MakeRef and add it to a form or to another component. The form calls
// UpdateComponents and DrawComponents where it wants them. Main thread only.
#pragma once
#include <any>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/geometry.h"
#include "framework/render/offscreen.h"
#include "framework/shell/components/component_container.h"
#include "framework/shell/input/keypad.h"
#include "framework/shell/touch/touch_value.h"

namespace tovan::orrin::component {

/// A component's own picture, painted by its render hooks; its OnDraw draws the image. The picture exists while
/// it is enabled and a container holds the component, and is made anew by every change here.
class UIOffscreen {
public:
    bool IsEnable() const { return enable_; }
    int GetDensity() const { return density_; }
    int GetOrder() const { return order_; }
    void SetEnable(bool enable) { Change(enable_, enable); }
    void SetDensity(int density) { Change(density_, density); }
    void SetOrder(int order) { Change(order_, order); }

    Offscreen* GetObject() const { return object_.get(); }  // null: there is none
    operator Offscreen*() const { return GetObject(); }
    Ref<Image> GetImage() const { return object_ ? object_->GetImage() : nullptr; }

    ~UIOffscreen();
    UIOffscreen(const UIOffscreen&) = delete;
    UIOffscreen& operator=(const UIOffscreen&) = delete;

private:
    friend class UIComponent;
    friend class IComponentContainer;

    explicit UIOffscreen(UIComponent& owner) : com_(owner) {}
    void ResetOffscreen();
    template <class T>
    void Change(T& field, T value) {
        if (std::exchange(field, value) != value) ResetOffscreen();
    }

    UIComponent& com_;
    int order_ = 0;
    int density_ = 1;
    bool enable_ = false;
    std::shared_ptr<Offscreen> object_;
};

class UIComponent : public IComponentContainer, public std::enable_shared_from_this<UIComponent> {
public:
    enum class KeyInputModes : int32_t {
        Disable = 0,
        Modeless = 1,
        Modal = 2,  // takes the keys away from its form
    };
    using PreUpdateDelegate = std::function<void(UIComponent&)>;
    using PreDrawDelegate = std::function<void(UIComponent&, Graphics&, SurfaceBase*)>;

    /// The component that is drawing or updating now, null when none is.
    static UIComponent* Current() { return current_; }

    /// With its children. The first draw is also the first update; before it there is none.
    void Draw(Graphics& g);
    void Update();
    /// Leaves every container and disposes of the children.
    virtual void Dispose();
    bool IsDispose() const { return isDispose_; }

    // Of several containers the last one counts. Null: there is none.
    FormBase* GetForm() const;  // that holds it or its nearest ancestor
    UIComponent* GetParent() const;
    const std::vector<IComponentContainer*>& ParentContainers() const { return parentContainers_; }

    const PointF& GetPosition() const { return position_; }
    const SizeF& GetSize() const { return size_; }
    bool IsVisible() const { return visible_; }
    void SetPosition(const PointF& position);
    void SetPosition(float x, float y, float width, float height);
    void SetSize(const SizeF& size);
    void SetVisible(bool visible);
    Keypad* GetKeypad() { return KeyInputMode == KeyInputModes::Modal ? &keypad_ : nullptr; }

    UIOffscreen& GetOffscreen() { return offscreen_; }
    void Refresh() { refresh_ = true; }  // the static layer is painted again
    bool GetBlur() const;                // both without effect while there is no off-screen picture
    void SetBlur(bool blur);

    // For whoever hands out the touches of rectangles that carry this component; the hooks, while it is enabled.
    bool DoTouchEvent(TouchEvent& event) { return !Enable || OnTouchEvent(event); }
    TouchValue DoGetTouchValue(int32_t type, int32_t index) {
        return Enable ? GetTouchValue(type, index) : TouchValue(false);
    }
    bool DoSetTouchValue(int32_t type, int32_t value) {
        return Enable && SetTouchValue(type, value);
    }

    std::string Name;
    bool Enable = false;  // takes updates and touches
    int32_t Layer = 0;
    DisplayModes DisplayMode = DisplayModes::Form;
    int32_t DefaultLayer = 0;  // these two for an AddComponent that names none
    DisplayModes DefaultDisplayMode = DisplayModes::Form;
    KeyInputModes KeyInputMode = KeyInputModes::Disable;
    int32_t Alpha = 255;                   // of the children, too
    int32_t BackColor = 0, ForeColor = 0;  // the first fills the off-screen picture
    bool RenderEnable = true;              // false: the off-screen picture stays as it is
    bool Origin = true;                    // false: the context's origin doesn't move it
    std::any Tag, Option;                  // the program's own
    PreUpdateDelegate PreUpdate;
    PreDrawDelegate PreDraw;

protected:
    explicit UIComponent(std::string name);
    void Draw(Graphics& g, float x, float y, float width, float height);
    void HoldComponent(const Ref<UIComponent>& component, DisplayModes mode,
                       int32_t layer) override;

    // --- Hooks
    virtual void PositionChanged() {}
    virtual void SizeChanged() {}
    virtual void VisibleChanged() {}
    virtual void OnDispose() {}
    virtual void OnPreDraw(Graphics&, SurfaceBase*) {}  // also while hidden
    virtual void OnDraw(Graphics&, float /*x*/, float /*y*/, float /*width*/, float /*height*/) {}
    virtual void OnPreUpdate() {}  // also while hidden or disabled
    virtual void OnUpdate() {}
    virtual bool OnTouchEvent(TouchEvent&) { return true; }  // false: used up
    virtual TouchValue GetTouchValue(int32_t /*type*/, int32_t /*index*/) { return false; }
    virtual bool SetTouchValue(int32_t /*type*/, int32_t /*value*/) { return false; }
    virtual void OnOffscreenLayout(Offscreen::Layout&) {}
    virtual void OnStaticRender(Graphics&, Offscreen&) {}
    virtual void OnDynamicRender(Graphics&, Offscreen&) {}
    virtual void OnAddComponent(IComponentContainer& /*parent*/) {}
    virtual void OnRemoveComponent(IComponentContainer& /*parent*/) {}

private:
    friend class IComponentContainer;
    friend class UIOffscreen;

    void InvokeAddComponent(IComponentContainer& parent);
    void InvokeRemoveComponent(IComponentContainer& parent);
    bool IsOnTopForm() const;
    void UpdateItself();
    Offscreen::Layout OffscreenLayout();
    bool StaticRender(Graphics& g, Offscreen& offscreen);
    bool DynamicRender(Graphics& g, Offscreen& offscreen);

    static inline UIComponent* current_ = nullptr;

    std::vector<IComponentContainer*> parentContainers_;
    PointF position_;
    SizeF size_;
    bool visible_ = true;
    bool drawn_ = false;
    bool isDispose_ = false;
    bool refresh_ = false;
    bool forceRender_ = false;  // the next pass paints, whatever speaks against it
    Keypad keypad_{this};
    UIOffscreen offscreen_{*this};
};

}  // namespace tovan::orrin::component
