// Single precision, angles in degrees.
#pragma once
#include <cmath>
#include <numbers>

#include "framework/names.h"

namespace tovan::orrin::util {

// Wraps the standard functions for float. Sin and Cos convert the angle in double precision, since
// std::numbers::pi is a double, and narrow only the result: Sin(30) is about 0.5.
class FastMath {
public:
    static float Sin(float degrees) {
        return static_cast<float>(std::sin(degrees * (std::numbers::pi / 180)));
    }
    static float Cos(float degrees) {
        return static_cast<float>(std::cos(degrees * (std::numbers::pi / 180)));
    }
    static float Sqrt(float value) { return std::sqrt(value); }
    static float Abs(float value) { return std::abs(value); }
};

}  // namespace tovan::orrin::util
