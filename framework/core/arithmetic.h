// Arithmetic that throws or saturates where plain C++ would be undefined.
#pragma once
#include <limits>

#include "framework/core/java/exceptions.h"

namespace tovan::orrin {

/// Truncating division; by 0 it throws ArithmeticException. Wraps like all arithmetic here.
template <class T>
constexpr T Div(T a, std::type_identity_t<T> b) {
    if (b == 0) [[unlikely]]
        ThrowDivision();
    return b == -1 ? static_cast<T>(0 - a) : static_cast<T>(a / b);
}

/// The remainder with the sign of a.
template <class T>
constexpr T Mod(T a, std::type_identity_t<T> b) {
    if (b == 0) [[unlikely]]
        ThrowDivision();
    return b == -1 ? T{0} : static_cast<T>(a % b);
}

/// Toward zero; too large becomes the largest number, not-a-number 0.
template <class F>
constexpr int32_t TruncInt(F value) {
    constexpr F LIMIT = 2147483648.0f;
    if (value >= LIMIT) return std::numeric_limits<int32_t>::max();
    if (value < -LIMIT) return std::numeric_limits<int32_t>::min();
    return value == value ? static_cast<int32_t>(value) : 0;
}

}  // namespace tovan::orrin
