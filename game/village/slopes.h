// The twelve shapes of a slope. The tools that make the map and its pictures read them here, too.
#pragma once
#include <array>

namespace vadrin::village {

/// For each shape, how many levels above the lowest one its corners lie: top, right, bottom, left.
inline constexpr std::array<std::array<int, 4>, 12> SLOPE_SHAPES{{{1, 1, 0, 0},
                                                                  {1, 0, 0, 1},
                                                                  {0, 0, 1, 1},
                                                                  {0, 1, 1, 0},
                                                                  {1, 0, 0, 0},
                                                                  {1, 1, 0, 1},
                                                                  {1, 0, 1, 1},
                                                                  {1, 1, 1, 0},
                                                                  {0, 0, 0, 1},
                                                                  {0, 1, 0, 0},
                                                                  {0, 1, 1, 1},
                                                                  {0, 0, 1, 0}}};

}  // namespace vadrin::village
