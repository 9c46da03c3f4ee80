// A list for the length of one decision. It lives on the stack, and only asks the heap when it outgrows CAPACITY.
#pragma once
#include <array>
#include <cstddef>
#include <memory_resource>
#include <vector>

namespace vadrin::village {

template <size_t BYTES>
class StackArena {
protected:
    alignas(std::max_align_t) std::array<std::byte, BYTES> bytes_;
    std::pmr::monotonic_buffer_resource arena_{bytes_.data(), BYTES};
};

template <class T, size_t CAPACITY>
class ShortList : private StackArena<sizeof(T) * CAPACITY>, public std::pmr::vector<T> {
public:
    /// Begins with so many zeros.
    explicit ShortList(size_t length = 0) : std::pmr::vector<T>(&this->arena_) {
        this->reserve(CAPACITY);
        this->resize(length);
    }

    int Size() const { return static_cast<int>(this->size()); }
    T& operator[](int index) { return this->at(static_cast<size_t>(index)); }
    const T& operator[](int index) const { return this->at(static_cast<size_t>(index)); }
};

}  // namespace vadrin::village
