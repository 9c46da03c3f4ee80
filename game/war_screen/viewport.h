// One camera's share of the picture of a battlefield.
#pragma once
#include "game/village/z_sort_lists.h"

namespace vadrin::battle {

struct Viewport {
    static constexpr int BASELINE = -5;  // the front edge of the field lies just below the picture

    int camX;  // what is seen at its left edge
    int left, width, height;

    // Where the origin of the field lies in the picture
    int OffsetX() const { return left - camX; }
    int OffsetY() const { return height - BASELINE; }
    bool Meets(const Box& box) const { return CheckHitBox(box, {left, 0, width, height}); }
};

}  // namespace vadrin::battle
