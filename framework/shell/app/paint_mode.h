// A developer's ruler: with ORRIN_PAINT_MODE=on and Shift held, the mouse draws rectangles over the screen, and their
// place and size in game units stand beside them. A press near a corner moves it, the right button removes.
#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <vector>

#include "framework/names.h"

namespace tovan::orrin::surface {

class PaintMode {
public:
    struct Place {
        float x, y;
    };
    using Corners = std::array<Place, 2>;  // opposite ones, in any order

    static bool HasMouse();  // it is switched on, and a Shift key is held
    // `surface` gives the units; both once a frame.
    void Update(const SurfaceBase& surface);
    void Draw(Graphics& g, const SurfaceBase& surface) const;

    static std::array<int32_t, 4> GetPaintRect(const Corners& corners);  // x, y, width, height
    /// Clockwise from the top left, one unit outside.
    static std::array<Place, 4> GetPaintHandlePoint(const Corners& corners);

private:
    struct Handle {
        size_t rect, corner;
    };
    std::optional<Handle> GetSelectPaintPoint(Place at) const;
    void Press(Place at, Place inside);
    void Remove();

    std::vector<Corners> paintRects_;
    int currentPaintRect_ = -1, currentPaintPoint_ = -1;  // being moved
};

}  // namespace tovan::orrin::surface
