// An array of fixed length that checks every access. It may be none, which is not the same as empty.
#pragma once
#include <algorithm>
#include <initializer_list>
#include <iterator>
#include <memory>
#include <utility>

#include "framework/core/java/exceptions.h"

namespace java::lang {

/// Copied by value. Array<int32_t>(3) has three zeros, Array<int32_t>{3} one 3.
/// Any access to an array that is none throws NullReferenceException; looping over it does nothing.
template <class T>
class Array {
public:
    using value_type = T;

    Array() = default;
    Array(std::nullptr_t) {}
    // Length 0 gives an empty array that isn't none. make_unique value-initializes the items,
    // which is where the zeros come from.
    explicit Array(int32_t length) : length_(length), none_(false) {
        if (length < 0) throw IllegalArgumentException("array of length " + std::to_string(length));
        items_ = std::make_unique<T[]>(length);
    }
    Array(std::initializer_list<T> items) : Array(items.begin(), items.end()) {}
    template <std::forward_iterator It>
    Array(It first, It last) : Array(static_cast<int32_t>(std::distance(first, last))) {
        std::copy(first, last, items_.get());
    }
    Array(const Array& other) { *this = other; }
    Array(Array&& other) noexcept { *this = std::move(other); }
    ~Array() = default;

    // The copy is finished before it is moved in, so if copying an item throws, this array keeps
    // its old contents. A none source is handled apart, because the range constructor would turn
    // it into an empty array.
    Array& operator=(const Array& other) {
        if (this == &other) return *this;
        if (other.none_) return *this = Array();
        return *this = Array(other.begin(), other.end());
    }
    // The source is left none with length 0, so later access to it throws instead of reaching
    // items that now belong here.
    Array& operator=(Array&& other) noexcept {
        items_ = std::move(other.items_);
        length_ = std::exchange(other.length_, 0);
        none_ = std::exchange(other.none_, true);
        return *this;
    }

    bool IsNone() const { return none_; }
    int32_t Length() const {
        if (none_) [[unlikely]]
            ThrowNull();
        return length_;
    }
    T& operator[](int32_t index) { return items_[Checked(index)]; }
    const T& operator[](int32_t index) const { return items_[Checked(index)]; }

    // These aren't checked: for none the pointer is null and the length 0, so begin equals end and
    // a loop has nothing to visit.
    T* begin() { return items_.get(); }
    T* end() { return items_.get() + length_; }
    const T* begin() const { return items_.get(); }
    const T* end() const { return items_.get() + length_; }
    T* data() { return items_.get(); }
    const T* data() const { return items_.get(); }
    // Gives 0 for none, where Length() throws; callers that must tell the two apart ask IsNone(),
    // as JSystem::Arraycopy does.
    size_t size() const { return static_cast<size_t>(length_); }

    // The flags are compared first, since none and empty both have no items and would otherwise be
    // equal.
    friend bool operator==(const Array& a, const Array& b) {
        return a.none_ == b.none_ && std::equal(a.begin(), a.end(), b.begin(), b.end());
    }
    friend bool operator==(const Array& a, std::nullptr_t) { return a.none_; }

private:
    size_t Checked(int32_t index) const {
        // As unsigned, -1 becomes 4294967295, so one comparison catches negative and too large
        // indices. None has length 0 and fails for every index; only then is it decided which
        // exception fits.
        if (static_cast<uint32_t>(index) >= static_cast<uint32_t>(length_)) [[unlikely]]
            none_ ? ThrowNull() : ThrowIndex(index, length_);
        return static_cast<size_t>(index);
    }

    std::unique_ptr<T[]> items_;
    int32_t length_ = 0;
    bool none_ = true;
};

}  // namespace java::lang
