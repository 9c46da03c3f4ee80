// Drawing onto a surface, also from outside of its own Draw.
#pragma once
#include "framework/render/graphics.h"
#include "framework/shell/touch/surface_base.h"

namespace tovan::orrin::surface {

/// Until the end of the block everything is cut to the surface and placed in its units.
class SurfaceScope {
public:
    SurfaceScope(Graphics& g, const SurfaceBase& surface) : g_(g) {
        g.SetRenderRect(surface.GetX(), surface.GetY(), surface.GetWidth(), surface.GetHeight());
        g.Scale(surface.GetScaleRatio());
    }
    ~SurfaceScope() {
        g_.Scale(100);
        g_.ClearRenderRect();
    }
    SurfaceScope(const SurfaceScope&) = delete;
    SurfaceScope& operator=(const SurfaceScope&) = delete;

private:
    Graphics& g_;
};

}  // namespace tovan::orrin::surface
