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

/// Closes a surface's registration for a drawing that must not register, and opens it again.
class RegistrationScope {
public:
    RegistrationScope(SurfaceBase* surface, bool closed)
        : surface_(closed ? surface : nullptr), before_(surface_ && surface_->RegistTouch()) {
        if (surface_) surface_->SetTouchRegistEnable(false);
    }
    ~RegistrationScope() {
        if (surface_) surface_->SetTouchRegistEnable(before_);
    }
    RegistrationScope(const RegistrationScope&) = delete;
    RegistrationScope& operator=(const RegistrationScope&) = delete;

private:
    SurfaceBase* surface_;
    bool before_;
};

}  // namespace tovan::orrin::surface
