// What belongs to a cell by chance, such as its clouds and trees: the same in every frame and game.
#pragma once
#include <cstdint>

namespace vadrin {

/// A number without any pattern that the eye could find among neighbors.
inline uint32_t Scatter(int xi, int yi) {
    uint32_t mix = static_cast<uint32_t>(xi) * 374761393U + static_cast<uint32_t>(yi) * 668265263U;
    mix = (mix ^ mix >> 13) * 1274126177U;
    return mix ^ mix >> 16;
}

}  // namespace vadrin
