#include "framework/bridge/ad_mob_view.h"

#include "framework/core/arithmetic.h"
#include "framework/core/config.h"
#include "framework/core/display_metrics.h"
#include "framework/shell/app/i_application.h"

namespace tovan::orrin::ad {

int AdMobView::GetAdHeight() {
    // A smart banner would tell its own height; there is none. All others are 50 points high.
    int height =
        Config::AD_SIZE == AdSize::SMART_BANNER ? 0 : TruncInt(DisplayMetrics::Density) * 50;
    return TruncInt(IApplication::GetResolutionScaleRatio() * static_cast<float>(height) / 100 +
                    0.01f);
}

}  // namespace tovan::orrin::ad
