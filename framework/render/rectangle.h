// Two small rectangles of four edges: clips, masks and quads. Nothing keeps left <= right or top <=
// bottom.
#pragma once
#include <cstdint>

namespace tovan::orrin::graphics {

struct Rectangle {
    int32_t left = 0, top = 0, right = 0, bottom = 0;

    int32_t Width() const { return right - left; }
    int32_t Height() const { return bottom - top; }
    bool operator==(const Rectangle&) const = default;
};

struct RectangleF {
    float left = 0, top = 0, right = 0, bottom = 0;

    RectangleF() = default;
    RectangleF(float l, float t, float r, float b) : left(l), top(t), right(r), bottom(b) {}
    explicit RectangleF(const Rectangle& r)
        : RectangleF(static_cast<float>(r.left), static_cast<float>(r.top),
                     static_cast<float>(r.right), static_cast<float>(r.bottom)) {}

    float Width() const { return right - left; }
    float Height() const { return bottom - top; }
    bool operator==(const RectangleF&) const = default;
};

}  // namespace tovan::orrin::graphics
