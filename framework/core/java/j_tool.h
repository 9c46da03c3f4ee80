// Nested arrays, made in one call.
#pragma once
#include "framework/core/java/array.h"

namespace java::util {

class JTool {
public:
    /// MakeArray<int32_t>(3, 4): three arrays of four zeros. A negative length throws.
    template <class T, class... Lengths>
    static auto MakeArray(int32_t length, Lengths... inner) {
        if constexpr (sizeof...(inner) == 0) {
            return Array<T>(length);
        } else {
            Array<decltype(MakeArray<T>(inner...))> outer(length);
            for (auto& array : outer) array = MakeArray<T>(inner...);
            return outer;
        }
    }
    template <class T, class... Lengths>
    static auto MakeArrayRecursive(Lengths... lengths) {
        return MakeArray<T>(lengths...);
    }
};

}  // namespace java::util
