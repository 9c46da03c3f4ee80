// Double precision, angles in radians.
#pragma once
#include <cmath>
#include <numbers>

#include "framework/names.h"

namespace java::lang {

// Passes straight to the standard library, so bad input gives its special values: Sqrt(-1) is NaN
// and doesn't throw.
class JMath {
public:
    static double Sin(double radians) { return std::sin(radians); }
    static double Sqrt(double value) { return std::sqrt(value); }
    static double Abs(double value) { return std::abs(value); }
    // Divides first: 180 becomes exactly 1, then pi.
    static double ToRadians(double degrees) { return degrees / 180.0 * std::numbers::pi; }
};

}  // namespace java::lang
