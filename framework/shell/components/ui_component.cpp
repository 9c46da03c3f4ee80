// The tree of components: who holds whom, the draw, the update and the off-screen picture.
#include "framework/shell/components/ui_component.h"

#include <algorithm>
#include <optional>

#include "framework/core/arithmetic.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/reset_scope.h"
#include "framework/shell/forms/form_manager_base.h"
#include "framework/shell/touch/surface_manager_base.h"
#include "framework/shell/touch/surface_scope.h"

namespace tovan::orrin::component {

namespace {

constexpr int32_t OPAQUE = 255;

// Takes out the first match only, where std::erase would take all. A container may hold a
// component twice, and each removal then undoes one hold.
template <class List, class Item>
bool EraseOne(List& list, const Item& item) {
    const auto found = std::find(list.begin(), list.end(), item);
    if (found == list.end()) return false;
    list.erase(found);
    return true;
}

template <class Kind>
Kind* FindLast(const std::vector<IComponentContainer*>& containers) {
    for (size_t i = containers.size(); i-- > 0;) {
        if (auto* found = dynamic_cast<Kind*>(containers[i])) return found;
    }
    return nullptr;
}

/// The canvas answers for this keypad until the end of the block. Null changes nothing.
class KeypadScope {
public:
    // The members below are initialised before this body runs, so before_ already refers to the
    // earlier keypad when the canvas is given the new one.
    explicit KeypadScope(Keypad* keypad) {
        if (keypad) canvas_.SetCurrentKeypad(keypad);
    }
    ~KeypadScope() { canvas_.SetCurrentKeypad(&before_); }
    KeypadScope(const KeypadScope&) = delete;
    KeypadScope& operator=(const KeypadScope&) = delete;

private:
    Canvas& canvas_ = *Canvas::GetInstance();
    Keypad& before_ = canvas_.CurrentKeypad();
};

}  // namespace

// --- Containers

IComponentContainer::IComponentContainer() = default;

// Components that somebody else keeps go on without this container.
IComponentContainer::~IComponentContainer() {
    // Only the link back is cut: no removal hook runs and nothing is disposed of. std::erase
    // clears all entries at once, in case the component was held twice.
    for (const Ref<UIComponent>& component : components_) {
        std::erase(component->parentContainers_, this);
        if (component->parentContainers_.empty()) component->offscreen_.ResetOffscreen();
    }
}

// Mode and layer are written into the component itself, so with several containers the last call
// decides for all of them. The list keeps the order of adding; the layer doesn't sort it here.
void IComponentContainer::HoldComponent(const Ref<UIComponent>& component, DisplayModes mode,
                                        int32_t layer) {
    component->DisplayMode = mode;
    component->Layer = layer;
    components_.push_back(component);
    component->InvokeAddComponent(*this);
}

// The parameter is a copy of the Ref, which keeps the component alive through its hooks once the
// list has let go of it.
void IComponentContainer::RemoveComponent(Ref<UIComponent> component) {
    if (EraseOne(components_, component)) component->InvokeRemoveComponent(*this);
}

IComponentContainer::ComponentList IComponentContainer::GetComponents(
    const std::type_info& type) const {
    ComponentList found = SearchedComponents();
    std::erase_if(found, [&type](const Ref<UIComponent>& component) {
        // typeid on a reference to a polymorphic object gives its real class, so objects of
        // derived classes are dropped here.
        const UIComponent& object = *component;
        return typeid(object) != type;
    });
    return found;
}

Ref<UIComponent> IComponentContainer::GetComponent(const std::type_info& type) const {
    const ComponentList found = GetComponents(type);
    return found.empty() ? nullptr : found.front();
}

Ref<UIComponent> IComponentContainer::GetComponent(const std::type_info& type,
                                                   std::string_view name) const {
    for (const Ref<UIComponent>& component : GetComponents(type)) {
        if (component->Name == name) return component;
    }
    return nullptr;
}

Ref<UIComponent> IComponentContainer::GetComponent(std::string_view name) const {
    return GetComponent<UIComponent>(name);
}

// --- A component's place in the tree

UIComponent::UIComponent(std::string name) : Name(std::move(name)) {}

UIComponent* UIComponent::GetParent() const { return FindLast<UIComponent>(parentContainers_); }

// A form that holds the component directly goes before one reached through a parent. Otherwise the
// search climbs parent by parent, and is null at a root without a form.
FormBase* UIComponent::GetForm() const {
    if (auto* form = FindLast<FormBase>(parentContainers_)) return form;
    return GetParent() ? GetParent()->GetForm() : nullptr;
}

bool UIComponent::IsOnTopForm() const {
    const FormManagerBase* forms = FormManagerBase::GetInstance();
    return forms && GetForm() && forms->GetTopForm() == GetForm();
}

void UIComponent::HoldComponent(const Ref<UIComponent>& component, DisplayModes mode,
                                int32_t layer) {
    // A floating child goes to the form instead, so it never enters this component's own list, and
    // Dispose here doesn't reach it.
    if (mode == DisplayModes::Float && GetForm()) {
        GetForm()->AddComponent(component, mode, layer);
    } else {
        IComponentContainer::HoldComponent(component, mode, layer);
    }
}

void UIComponent::InvokeAddComponent(IComponentContainer& parent) {
    parentContainers_.push_back(&parent);
    OnAddComponent(parent);
    offscreen_.ResetOffscreen();
}

void UIComponent::InvokeRemoveComponent(IComponentContainer& parent) {
    EraseOne(parentContainers_, &parent);
    OnRemoveComponent(parent);
    // Tested after the hook: a component that OnRemoveComponent puts into another container is not
    // disposed of.
    if (parentContainers_.empty()) Dispose();
    offscreen_.ResetOffscreen();
}

void UIComponent::Dispose() {
    const auto alive = weak_from_this().lock();  // its containers may be its last owners
    // The list is emptied first and the old one walked, so nothing changes it during the loop.
    for (IComponentContainer* container : std::exchange(parentContainers_, {}))
        std::erase(container->components_, this);
    // The list is read anew each round, since a child's Dispose may change it. A child is disposed
    // of even if another container holds it as well.
    while (!components_.empty()) {
        const Ref<UIComponent> child = components_.back();
        components_.pop_back();
        EraseOne(child->parentContainers_, this);
        child->Dispose();
    }
    offscreen_.ResetOffscreen();
    OnDispose();
    isDispose_ = true;
}

// --- Place and size

void UIComponent::SetPosition(const PointF& position) {
    position_ = position;
    PositionChanged();
}

void UIComponent::SetSize(const SizeF& size) {
    size_ = size;
    SizeChanged();
}

void UIComponent::SetPosition(float x, float y, float width, float height) {
    SetPosition({x, y});
    SetSize({width, height});
}

void UIComponent::SetVisible(bool visible) {
    visible_ = visible;
    VisibleChanged();
}

// --- Draw and update

void UIComponent::Draw(Graphics& g) {
    const auto alive = weak_from_this().lock();  // a hook may remove it
    const RestoreScope current(current_, this);
    // Keeps the component's own Enable, as the value worked out below holds for this draw only.
    const RestoreScope enable(Enable, Enable);
    const OriginScope origin(g, 0, 0);
    if (!Origin) g.SetOrigin(0, 0);
    const FontScope font(g, Font());

    SurfaceBase* surface = SurfaceManagerBase::CurrentSurface();
    OnPreDraw(g, surface);
    if (PreDraw) PreDraw(*this, g, surface);
    if (DisplayMode != DisplayModes::Float)
        Enable = GetParent() ? GetParent()->Enable : Enable && IsOnTopForm();

    // Alpha 128 blends 128 parts of the new picture with 127 of the old; from 255 up no blend is
    // set. The optional keeps the scope open until the children are drawn.
    std::optional<RenderModeScope> blend;
    if (const int32_t alpha = std::max(Alpha, 0); alpha < OPAQUE)
        blend.emplace(g, Graphics::OP_ADD, alpha, OPAQUE - alpha);
    Draw(g, position_.X, position_.Y, size_.Width, size_.Height);
}

void UIComponent::Draw(Graphics& g, float x, float y, float width, float height) {
    if (!visible_) return;
    // The setters don't compare, so PositionChanged and SizeChanged run on every visible draw.
    SetPosition(x, y, width, height);
    // drawn_ must be true before Update, which otherwise stops after its first hooks. The picture
    // is then rendered at once, so that the first OnDraw has an image; the local pointer keeps it
    // alive if a hook resets it.
    if (!std::exchange(drawn_, true)) {
        Update();
        if (const std::shared_ptr<Offscreen> picture = offscreen_.object_) picture->Render();
    }
    // Comes after the first update, so a wholly transparent component still starts to live, but
    // neither it nor its children are drawn.
    if (Alpha < 1) return;
    {
        // Closed before the children draw, as each opens its own by its own Enable.
        const RegistrationScope registration(SurfaceManagerBase::CurrentSurface(), !Enable);
        OnDraw(g, x, y, width, height);
    }
    ForEachComponent([&g](UIComponent& child) {
        if (child.DisplayMode == DisplayModes::Form) child.Draw(g);
    });
}

void UIComponent::Update() {
    const auto alive = weak_from_this().lock();
    if (GetKeypad()) keypad_.DecideKeyState();
    OnPreUpdate();
    if (PreUpdate) PreUpdate(*this);
    // Tested after the hooks, so they can still switch the component on or off for this update.
    if (!Enable || !visible_ || !drawn_) return;
    UpdateItself();
    ForEachComponent([](UIComponent& child) {
        if (child.DisplayMode != DisplayModes::Float) child.Update();
    });
}

// Both scopes end before Update goes on to the children, so a modal keypad answers for this
// component's OnUpdate alone.
void UIComponent::UpdateItself() {
    const RestoreScope current(current_, this);
    const KeypadScope keys(GetKeypad());
    OnUpdate();
}

// --- The off-screen picture

UIOffscreen::~UIOffscreen() {
    if (object_) object_->Dispose();  // a running pass may still hold it
}

void UIOffscreen::ResetOffscreen() {
    if (object_) std::exchange(object_, nullptr)->Dispose();
    // Without a container no picture is made; InvokeAddComponent calls this again once there is
    // one.
    if (!enable_ || com_.parentContainers_.empty()) return;
    // The callbacks hold a plain pointer to the component, which is why the destructor disposes of
    // the picture even if others still share it.
    object_ = Offscreen::CreateOffscreen(std::bind_front(&UIComponent::DynamicRender, &com_),
                                         std::bind_front(&UIComponent::StaticRender, &com_),
                                         std::bind_front(&UIComponent::OffscreenLayout, &com_),
                                         order_, density_);
    object_->SetLowDepthScalingEnable(false);
}

Offscreen::Layout UIComponent::OffscreenLayout() {
    Offscreen::Layout layout{TruncInt(size_.Width), TruncInt(size_.Height), Image::Format::ARGB32,
                             Image::Filter::Point};
    // The hook runs last, so a subclass can replace any of these defaults.
    OnOffscreenLayout(layout);
    return layout;
}

bool UIComponent::StaticRender(Graphics& g, Offscreen& offscreen) {
    OnStaticRender(g, offscreen);
    return true;
}

/// Below another form the picture stands still, unless there is none or it is out of date.
bool UIComponent::DynamicRender(Graphics& g, Offscreen& offscreen) {
    const auto alive = weak_from_this().lock();
    const bool shown = GetForm() && drawn_ && RenderEnable;
    const bool due = refresh_ || offscreen.IsEmpty() || IsOnTopForm();
    // The exchange comes first, so that each pass uses up the flag. On this early return refresh_
    // stays set, and a Refresh made while hidden waits for the next pass that paints.
    if (!std::exchange(forceRender_, false) && !(shown && due)) return false;
    g.GLClear(true, true, true, BackColor);
    if (refresh_) offscreen.RenderStatics();
    OnDynamicRender(g, offscreen);
    refresh_ = false;
    return true;
}

bool UIComponent::GetBlur() const { return offscreen_.object_ && offscreen_.object_->GetBlur(); }

void UIComponent::SetBlur(bool blur) {
    if (!offscreen_.object_) return;
    if (GetBlur() && !blur) forceRender_ = true;  // only painting it again makes it sharp
    offscreen_.object_->SetBlur(blur);
}

}  // namespace tovan::orrin::component
