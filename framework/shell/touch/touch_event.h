// What happened to a touch rectangle. Events are pooled: read one while it is delivered, keep none.
#pragma once
#include <array>
#include <cstdint>
#include <string>

#include "framework/core/java/ref.h"
#include "framework/names.h"

namespace tovan::orrin::surface {

class TouchEvent {
public:
    static constexpr int32_t TYPE_DOWN = 0;       // the press began in the rectangle
    static constexpr int32_t TYPE_UP = 1;         // released in it
    static constexpr int32_t TYPE_ENTER = 2;      // inside now, not in the last frame
    static constexpr int32_t TYPE_LEAVE = 3;      // the other way round, also by a release
    static constexpr int32_t TYPE_MOVE = 4;       // moves inside, the press began elsewhere
    static constexpr int32_t TYPE_CLICK = 5;      // pressed and released less than 15 units apart
    static constexpr int32_t TYPE_LOST = 6;       // after LEAVE, where the press began
    static constexpr int32_t TYPE_DRAG = 7;       // dx, dy from the point of the press
    static constexpr int32_t TYPE_GRID_DRAG = 8;  // dx, dy in whole grid steps
    static constexpr int32_t TYPE_CELL_DRAG = 9;  // dx, dy: column and row under the finger
    static constexpr int32_t TYPE_CANCEL = 10;    // the screen no longer has the held rectangle
    static constexpr int32_t TYPE_PINCH_START = 11;
    static constexpr int32_t TYPE_PINCH = 12;  // two fingers came closer or went apart by `pinch`
    static constexpr int32_t TYPE_ON = 13;     // once a frame while held

    using Points = std::array<std::array<int32_t, 2>, 2>;  // x, y of two fingers in screen pixels

    int32_t type = 0;
    int32_t x = 0, y = 0;  // the finger in game units of the surface
    int32_t dx = 0, dy = 0;
    float speedX = 0, speedY = 0;  // screen pixels a second, y upwards
    int32_t pinch = 0;
    Points pinchPointBegin{};
    Points pinchPointNow{};
    Ptr<TouchComponent> component;

    TouchEvent() = default;
    TouchEvent(int32_t eventType, TouchComponent* target) : type(eventType), component(target) {}

    void Init() { *this = TouchEvent(); }
    /// The touch is on the rectangle now.
    bool IsPositive() const { return IsPositive(type); }
    static bool IsPositive(int32_t type);
    std::string ToString() const;
};

}  // namespace tovan::orrin::surface
