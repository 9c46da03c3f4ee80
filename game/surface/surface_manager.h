// The game's surfaces on the screen: the view, the pad around it, a banner below. Laid out anew in every frame, so that
// they fit a window of any size.
#pragma once
#include "framework/core/java/ref.h"
#include "framework/shell/touch/surface_manager_base.h"
#include "game/names.h"

namespace vadrin::surface {

class SurfaceManager final : public SurfaceManagerBase {
public:
    /// Makes the surfaces and gives them to the canvas: once, at the start of the game state.
    static void Setup();

    void AdjustSurfaceLayout() override;
    void Draw(Graphics& g) override;
    void DrawComponents(Graphics& g) override;

    /// For developers: the view is no higher than on the lowest screen.
    static void SetLayoutMode(bool enable) { layoutMode_ = enable; }
    static bool IsLayoutMode() { return layoutMode_; }

private:
    SurfaceManager() = default;
    static void UpdateAdMobView();
    static int ChooseMode(bool isFullPossible);

    Ptr<SurfaceBase> banner_;
    static inline bool layoutMode_ = false;
};

}  // namespace vadrin::surface
