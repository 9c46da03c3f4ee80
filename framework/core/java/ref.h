// Pointers that throw instead of crashing: Ref shares an object, Ptr only looks at one.
#pragma once
#include <functional>
#include <memory>

#include "framework/core/java/exceptions.h"

namespace java::lang {

/// A shared object, or none. Two are equal when they mean the same object.
/// Forms, images, sprite animations and sounds are held this way; back references are Ptr, never Ref.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(std::shared_ptr<U> object)
        : object_(std::move(object)) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : object_(other.Shared()) {}

    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!object_) [[unlikely]]
            ThrowNull();
        return *object_;
    }
    explicit operator bool() const { return object_ != nullptr; }
    T* Get() const { return object_.get(); }  // may be null
    const std::shared_ptr<T>& Shared() const { return object_; }

    /// The same object as its derived class; none when it is of another.
    template <class U>
    Ref<U> As() const {
        return std::dynamic_pointer_cast<U>(object_);
    }

    template <class U>
    friend bool operator==(const Ref& a, const Ref<U>& b) {
        return a.Get() == b.Get();
    }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a.object_; }

private:
    std::shared_ptr<T> object_;
};

template <class T, class... Args>
Ref<T> MakeRef(Args&&... args) {
    return std::make_shared<T>(std::forward<Args>(args)...);
}

/// A plain pointer whose owner is elsewhere, with a check at each access. Becomes a T* by itself.
template <class T>
class Ptr {
public:
    Ptr() = default;
    Ptr(T* object) : object_(object) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Ptr(const Ref<U>& object) : object_(object.Get()) {}

    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!object_) [[unlikely]]
            ThrowNull();
        return *object_;
    }
    operator T*() const { return object_; }

private:
    T* object_ = nullptr;
};

}  // namespace java::lang

template <class T>
struct std::hash<java::lang::Ref<T>> {
    size_t operator()(const java::lang::Ref<T>& ref) const { return std::hash<T*>()(ref.Get()); }
};
