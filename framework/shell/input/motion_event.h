// One raw sample of fingers or mouse, as the canvas hands it to the surfaces. A plain value of fixed size:
// samples are copied often and must not allocate.
#pragma once
#include <algorithm>
#include <array>
#include <cstdint>
#include <span>

namespace tovan::orrin::surface {

class MotionEvent {
public:
    static constexpr int32_t ACTION_DOWN = 0;
    static constexpr int32_t ACTION_UP = 1;
    static constexpr int32_t ACTION_MOVE = 2;
    static constexpr int32_t ACTION_CANCEL = 3;
    static constexpr int32_t ACTION_OUTSIDE = 4;
    // Further fingers; the input adds the bit 8 + pointer id for each one meant.
    static constexpr int32_t ACTION_POINTER_DOWN = 5;
    static constexpr int32_t ACTION_POINTER_UP = 6;
    static constexpr int32_t ACTION_POINTER_1_DOWN = 5;
    static constexpr int32_t ACTION_POINTER_2_DOWN = 261;
    static constexpr int32_t ACTION_POINTER_3_DOWN = 517;
    static constexpr int32_t ACTION_POINTER_1_UP = 6;
    static constexpr int32_t ACTION_POINTER_2_UP = 262;
    static constexpr int32_t ACTION_POINTER_3_UP = 518;

    static constexpr int MAX_POINTERS = 10;

    struct Pointer {
        int32_t id = 0;
        float x = 0, y = 0;                           // screen pixels, y downwards
        float deltaX = 0, deltaY = 0, deltaTime = 0;  // pixels, y upwards; seconds
    };

    MotionEvent(int32_t action, std::span<const Pointer> pointers, bool isMousePointer)
        : action_(action), isMousePointer_(isMousePointer) {
        count_ = std::min(MAX_POINTERS, static_cast<int>(pointers.size()));
        std::copy_n(pointers.begin(), count_, pointers_.begin());
    }

    int32_t GetAction() const { return action_; }
    int GetPointerCount() const { return count_; }
    /// Zeros for a pointer that the sample doesn't have.
    Pointer GetPointer(int index) const {
        return index >= 0 && index < count_ ? pointers_[index] : Pointer{};
    }
    int32_t GetPointerId(int index) const { return GetPointer(index).id; }
    float GetX(int index = 0) const { return GetPointer(index).x; }
    float GetY(int index = 0) const { return GetPointer(index).y; }
    float GetDeltaX(int index = 0) const { return GetPointer(index).deltaX; }
    float GetDeltaY(int index = 0) const { return GetPointer(index).deltaY; }
    float GetDeltaTime(int index = 0) const { return GetPointer(index).deltaTime; }
    bool IsMousePointer() const { return isMousePointer_; }

private:
    int32_t action_;
    std::array<Pointer, MAX_POINTERS> pointers_{};
    int count_ = 0;
    bool isMousePointer_;
};

}  // namespace tovan::orrin::surface
