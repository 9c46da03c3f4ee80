// Curves between two values.
#pragma once
#include <algorithm>

#include "framework/core/arithmetic.h"
#include "framework/core/fast_math.h"

namespace tovan::orrin::util {

class Graph {
public:
    /// From v0 at frame 0 to v1 at frame `length`. `edging` bends the way: 0 straight, above 0 fast
    /// first, below 0 slow first; 100 is about the most that still moves in one direction.
    static int32_t Easing(int32_t v0, int32_t v1, int32_t length, int32_t frame, int32_t edging) {
        if (frame < 0) return v0;
        if (frame >= length) return v1;
        float t = static_cast<float>(frame) / static_cast<float>(length);
        float bend = static_cast<float>(edging) / 314.15927f * FastMath::Sin(180 * t);
        float value = static_cast<float>(v0) + (t + bend) * static_cast<float>(v1 - v0);
        return std::clamp(TruncInt(value), std::min(v0, v1), std::max(v0, v1));
    }
};

}  // namespace tovan::orrin::util
