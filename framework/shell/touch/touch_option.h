// What a touch rectangle can do besides being touched. Options come from a pool: take a new one in every
// draw and never keep it across frames (a surface keeps those of rectangles that are being held).
#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <span>

#include "framework/names.h"

namespace tovan::orrin::surface {

/// Up to eight numbers, stored in place so that registering a rectangle allocates nothing.
class TouchNumbers {
public:
    static constexpr int CAPACITY = 8;

    TouchNumbers() = default;
    TouchNumbers(std::initializer_list<int32_t> values) : TouchNumbers(std::span(values)) {}
    TouchNumbers(std::span<const int32_t> values);  // more than CAPACITY throws

    int Length() const { return length_; }
    bool IsEmpty() const { return length_ == 0; }
    int32_t operator[](int index) const;  // throws outside 0 .. Length() - 1
    const int32_t* begin() const { return values_.data(); }
    const int32_t* end() const { return values_.data() + length_; }

private:
    std::array<int32_t, CAPACITY> values_{};
    int length_ = 0;
};

class TouchOption {
public:
    static constexpr int32_t FLAG_THROUGH = 1;  // rectangles below are offered the same touch
    static constexpr int32_t FLAG_MIN_PRIORITY = 2;
    static constexpr int32_t FLAG_MAX_PRIORITY = 4;
    static constexpr int32_t FLAG_TOP_PRIORITY = 8;
    static constexpr int32_t FLAG_MARKER = 16;  // from here on read by the code that registers
    static constexpr int32_t FLAG_CANCEL_SCREEN_LIMIT = 32;
    static constexpr int32_t FLAG_CANCEL_COMPONENT = 64;
    static constexpr int32_t FLAG_TOUCH_RECT = 128;
    static constexpr int32_t FLAG_TOUCH_F_RECT = 256;
    static constexpr int32_t FLAG_SCROLL_BAR_ADD_MARGIN = 512;
    static constexpr int32_t FLAG_SAME_ID = 1024;  // deaf to a press that began on another id
    static constexpr int32_t FLAG_TOUCH_LIGHT = 2048;

    int32_t flag = 0;
    int32_t denyFlag = 0;  // taken away from `flag` in every check, but not from the priority
    float dragGridW = 0;   // step of a grid drag in game units; 0: no grid on this axis
    float dragGridH = 0;
    TouchNumbers dragCell;  // x, y, w, h, xcells, ycells[, firstMerged, mergedCount]
    TouchNumbers args;
    TouchNumbers margin;  // left, right, top, bottom
    int32_t collisionBits = 0;
    TouchNumbers extendValues;
    TouchNumbers keys;
    bool Lock = false;                              // in use in this frame
    int32_t hasCount = 0;                           // images that hold the option
    std::function<void(TouchEvent&)> onTouchEvent;  // takes every event of the rectangle

    TouchOption() = default;

    static TouchOption* Create();
    static TouchOption* Create(int32_t flag);
    static TouchOption* Create(std::initializer_list<int32_t> args, int32_t flag = 0);
    static TouchOption* Create(const TouchNumbers& args, int32_t flag = 0);
    /// A drag event for every gridX x gridY units moved.
    static TouchOption* Drag(int32_t gridX, int32_t gridY, int32_t flag = 0);
    /// A drag event with the cell under the finger.
    static TouchOption* Drag(int32_t x, int32_t y, int32_t w, int32_t h, int32_t xcells,
                             int32_t ycells, int32_t flag = 0);
    /// A copy that belongs to the caller and never enters the pool.
    TouchOption Copy() const;

    TouchOption* Arg(const TouchNumbers& values);
    TouchOption* Flag(int32_t bits);      // replaces
    TouchOption* DenyFlag(int32_t bits);  // replaces
    TouchOption* Margin(int32_t left, int32_t right, int32_t top, int32_t bottom);
    TouchOption* Collision(int32_t bits);  // adds
    TouchOption* ExtendValues(const TouchNumbers& values);
    TouchOption* ExtendValues(int32_t value);
    TouchOption* Keys(const TouchNumbers& values);
    TouchOption* Keys(int32_t key);
    TouchOption* OnTouchEvent(std::function<void(TouchEvent&)> callback);

    bool Check(int32_t bit) const { return (bit & flag & ~denyFlag) != 0; }
    /// Column and row of `dragCell` at a point, the outermost ones beyond its edges. Merged cells count as one.
    std::array<int32_t, 2> GetDragCell(int32_t px, int32_t py) const;
    void Init();
    void Dispose();

    /// Start of a paint: every option that nobody holds returns to the pool.
    static void ReleaseAll();
};

}  // namespace tovan::orrin::surface
