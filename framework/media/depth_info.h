// A run of layers of one frame that is drawn at one depth. Invisible marks in the animation open such groups;
// Seb::GetDepthInfo makes them and keeps them.
#pragma once
#include <array>
#include <vector>

#include "framework/core/geometry.h"
#include "framework/media/sprite.h"

namespace tovan::orrin::ui {

class DepthInfo {
public:
    // Positions in depthLines, DLINE_SIZE numbers a line.
    static constexpr int DLINE_X1 = 0, DLINE_Y1 = 1, DLINE_X2 = 2, DLINE_Y2 = 3, DLINE_SIZE = 4;

    explicit DepthInfo(const Seb& seb) : seb_(&seb) {}

    int32_t depth = 0;     // times scale
    int32_t x = 0, y = 0;  // foot of the rectangle that marks the depth; 0 without one
    int32_t scale = 1;
    int32_t start = 0, length = 0;  // layers
    bool isDefaultDepth = false;
    std::vector<int32_t> depthLines;  // of a mark made of lines; the y are times scale

    int32_t GetLast() const { return start + length - 1; }
    void CreateDepthLines(const Sprite& sp, int32_t scale);
    /// x, y, width, height of what the group shows when the animation is drawn at (x, y).
    std::array<int32_t, 4> GetBoundingRect(int32_t x, int32_t y) const;
    void SetBoundingRect(int32_t x, int32_t y, int32_t width, int32_t height);

private:
    const Seb* seb_;
    Rect bound_;
};

}  // namespace tovan::orrin::ui
