// Under local matrices, everything drawn in the block belongs together: the matrices act about (x, y), which
// turn 0. Without them nothing changes.
#pragma once
#include "framework/render/graphics.h"

namespace tovan::orrin::ui {

class LocalCoordinates {
public:
    LocalCoordinates(Graphics& g, float& x, float& y) : g_(g) { g_.BeginLocalCoordination(&x, &y); }
    ~LocalCoordinates() { g_.EndLocalCoordination(); }
    LocalCoordinates(const LocalCoordinates&) = delete;
    LocalCoordinates& operator=(const LocalCoordinates&) = delete;

private:
    Graphics& g_;
};

}  // namespace tovan::orrin::ui
