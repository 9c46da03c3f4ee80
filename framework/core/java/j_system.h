// The clock and the model of the device, and checked copies between lists.
#pragma once
#include <algorithm>
#include <functional>
#include <optional>

#include "framework/core/java/exceptions.h"

namespace java::lang {

class JSystem {
public:
    /// Since 1970, UTC; stands still during a frame of a headless run.
    static int64_t CurrentTimeMillis();
    static void Gc() {}

    /// The device model for "microedition.platform" and "Platform"; other keys are unknown.
    static std::optional<std::string> GetProperty(const std::string& key);

    /// Between any two of Array, Vector and Bytes; they may be the same one. A wrong range throws, and
    /// nothing has been copied then.
    template <class From, class To>
    static void Arraycopy(const From& from, int32_t fromIndex, To& to, int32_t toIndex,
                          int32_t count) {
        auto* source = Range(from, fromIndex, count);
        auto* target = Range(to, toIndex, count);
        if (std::less<const void*>()(source, target)) {
            std::copy_backward(source, source + count, target + count);
        } else {
            std::copy(source, source + count, target);
        }
    }

private:
    template <class List>
    static auto* Range(List& list, int32_t index, int32_t count) {
        if constexpr (requires { list.IsNone(); }) {
            if (list.IsNone()) ThrowNull();
        }
        auto length = static_cast<int64_t>(list.size());
        if (index < 0 || index > length) ThrowIndex(index, length);
        if (count < 0 || count > length - index) ThrowIndex(int64_t{index} + count, length);
        return list.data() + index;
    }
};

}  // namespace java::lang
