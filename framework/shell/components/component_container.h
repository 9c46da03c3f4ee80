// What holds components: a form, or a component with its children. A container shares its components with others
// that hold them, and with whoever keeps a Ref.
#pragma once
#include <cstdint>
#include <functional>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "framework/core/java/ref.h"
#include "framework/names.h"

namespace tovan::orrin::component {

class IComponentContainer {
public:
    enum class DisplayModes : int32_t {
        Form = 0,    // drawn with its container
        Float = 1,   // drawn above all forms; the nearest form holds it
        Manual = 2,  // drawn when the program says so
    };
    using ComponentList = std::vector<Ref<UIComponent>>;

    virtual ~IComponentContainer();
    IComponentContainer(const IComponentContainer&) = delete;
    IComponentContainer& operator=(const IComponentContainer&) = delete;

    const ComponentList& Components() const { return components_; }  // in drawing order

    template <class T>
    Ref<T> AddComponent(const Ref<T>& component, DisplayModes mode, int32_t layer) {
        HoldComponent(component, mode, layer);
        return component;
    }
    template <class T>
    Ref<T> AddComponent(const Ref<T>& component) {
        return AddComponent(component, component->DefaultDisplayMode, component->DefaultLayer);
    }
    /// The component is disposed of when no other container holds it.
    void RemoveComponent(Ref<UIComponent> component);

    // The searches look at this container's own components, not at their children; those of a form then at the
    // floating ones of the other forms. These find a class and those derived from it,
    template <class T>
    std::vector<Ref<T>> GetComponents() const {
        std::vector<Ref<T>> found;
        for (const Ref<UIComponent>& component : SearchedComponents()) {
            if (Ref<T> match = component.As<T>()) found.push_back(match);
        }
        return found;
    }
    template <class T>
    Ref<T> GetComponent() const {
        const std::vector<Ref<T>> found = GetComponents<T>();
        return found.empty() ? nullptr : found.front();
    }
    template <class T>
    Ref<T> GetComponent(std::string_view name) const {
        for (const Ref<T>& component : GetComponents<T>()) {
            if (component->Name == name) return component;
        }
        return nullptr;
    }
    // these exactly that class.
    ComponentList GetComponents(const std::type_info& type) const;
    Ref<UIComponent> GetComponent(const std::type_info& type) const;
    Ref<UIComponent> GetComponent(const std::type_info& type, std::string_view name) const;
    Ref<UIComponent> GetComponent(std::string_view name) const;

    /// In order. The call may add and remove components.
    template <class Call>
    void ForEachComponent(Call call) const {
        for (size_t i = 0; i < components_.size();) {
            const Ref<UIComponent> component = components_[i];
            call(*component);
            if (i < components_.size() && components_[i] == component) ++i;
        }
    }

protected:
    IComponentContainer();
    virtual void HoldComponent(const Ref<UIComponent>& component, DisplayModes mode, int32_t layer);
    virtual ComponentList SearchedComponents() const { return components_; }

private:
    friend class UIComponent;

    ComponentList components_;
};

}  // namespace tovan::orrin::component
