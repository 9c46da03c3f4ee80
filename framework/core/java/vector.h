// The growing list of the whole program. FastVector is another name for it.
#pragma once
#include <algorithm>
#include <span>
#include <vector>

#include "framework/core/java/exceptions.h"

namespace java::util {

/// Checks every index. Equal means ==: identity for pointers and Ref. Not synchronised.
/// A loop whose body adds or removes elements goes by index, not by `for (auto& e : list)`.
template <class T>
class Vector {
    static_assert(!std::is_same_v<T, bool>, "a list of flags is a Vector<uint8_t>");

public:
    using value_type = T;

    Vector() = default;
    Vector(std::initializer_list<T> elements) : elements_(elements) {}

    void Add(T element) { elements_.push_back(std::move(element)); }
    void AddElement(T element) { Add(std::move(element)); }
    void InsertElementAt(T element, int32_t index) {
        if (index < 0 || index > Size()) lang::ThrowIndex(index, Size());
        elements_.insert(elements_.begin() + index, std::move(element));
    }

    T& ElementAt(int32_t index) { return elements_[Checked(index)]; }
    const T& ElementAt(int32_t index) const { return elements_[Checked(index)]; }
    void SetElementAt(T element, int32_t index) { ElementAt(index) = std::move(element); }
    T& FirstElement() { return ElementAt(0); }
    const T& FirstElement() const { return ElementAt(0); }
    T& LastElement() { return ElementAt(Size() - 1); }
    const T& LastElement() const { return ElementAt(Size() - 1); }

    template <class U>
    int32_t IndexOf(const U& element) const {
        auto found = std::find(elements_.begin(), elements_.end(), element);
        return found == elements_.end() ? -1 : static_cast<int32_t>(found - elements_.begin());
    }
    template <class U>
    bool Contains(const U& element) const {
        return IndexOf(element) >= 0;
    }

    /// Removes the first equal element; nothing happens when there is none.
    template <class U>
    bool RemoveElement(const U& element) {
        int32_t index = IndexOf(element);
        if (index >= 0) RemoveElementAt(index);
        return index >= 0;
    }
    template <class U>
    bool Remove(const U& element) {
        return RemoveElement(element);
    }
    void RemoveElementAt(int32_t index) { elements_.erase(elements_.begin() + Checked(index)); }

    // All three keep the storage for the next elements.
    void RemoveAllElements() { elements_.clear(); }
    void Clear() { elements_.clear(); }
    void RemoveAllElementsKeep() { elements_.clear(); }

    int32_t Size() const { return static_cast<int32_t>(elements_.size()); }
    bool IsEmpty() const { return elements_.empty(); }
    int32_t elementCount() const { return Size(); }
    std::span<const T> elementData() const { return elements_; }

    auto begin() { return elements_.begin(); }
    auto end() { return elements_.end(); }
    auto begin() const { return elements_.begin(); }
    auto end() const { return elements_.end(); }
    T* data() { return elements_.data(); }
    const T* data() const { return elements_.data(); }
    size_t size() const { return elements_.size(); }

    friend bool operator==(const Vector&, const Vector&) = default;

private:
    int32_t Checked(int32_t index) const {
        if (static_cast<uint32_t>(index) >= static_cast<uint32_t>(Size())) [[unlikely]]
            lang::ThrowIndex(index, Size());
        return index;
    }

    std::vector<T> elements_;
};

}  // namespace java::util
