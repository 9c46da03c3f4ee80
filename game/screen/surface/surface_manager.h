// The game's surfaces on the screen: the view, the pad around it, and what is left for a banner. Laid out anew in every
// frame, so that they fit a window of any size.
#pragma once
#include "framework/shell/surface_manager_base.h"
#include "game/names.h"

namespace vadrin::surface {

class SurfaceManager final : public SurfaceManagerBase {
public:
    /// Once, at the start of the game state.
    static void Setup();

    void AdjustSurfaceLayout() override;

private:
    SurfaceManager() = default;
};

}  // namespace vadrin::surface
