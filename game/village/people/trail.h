// Smooths a walker's steps for the eye: he is drawn between his last two places, unless he has jumped.
#pragma once
#include <array>

namespace vadrin::village {

class Trail {
public:
    /// Notes the place of this tick and gives the pixel to draw at.
    std::array<int, 2> Record(float x, float y);
    void Restart() { known_ = false; }

private:
    float lastX_ = 0, lastY_ = 0;
    bool known_ = false;
};

}  // namespace vadrin::village
