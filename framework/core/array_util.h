// Sorting of any list, and nested arrays. compare(a, b) gives a negative, zero or positive int.
#pragma once
#include <algorithm>

#include "framework/core/java/j_tool.h"

namespace tovan::orrin::util {

class ArrayUtil {
public:
    /// Equal elements keep their order. Works on Array, Vector and std::vector.
    template <class List, class Compare>
    static void Sort(List& list, Compare compare) {
        Sort(list, 0, -1, compare);
    }
    /// `length` elements from `index` on, -1: to the end. A wrong range throws.
    template <class List, class Compare>
    static void Sort(List& list, int32_t index, int32_t length, Compare compare) {
        auto size = static_cast<int32_t>(list.size());
        if (index < 0 || index > size) ThrowIndex(index, size);
        if (length < -1 || length > size - index) ThrowIndex(int64_t{index} + length, size);
        auto* first = list.data() + index;
        std::stable_sort(first, first + (length < 0 ? size - index : length),
                         [&](const auto& a, const auto& b) { return compare(a, b) < 0; });
    }
    template <class List, class Compare>
    static void QuickSort(List& list, Compare compare) {
        Sort(list, 0, -1, compare);
    }

    template <class T, class... Lengths>
    static auto MakeArray(Lengths... lengths) {
        return JTool::MakeArray<T>(lengths...);
    }
};

}  // namespace tovan::orrin::util
