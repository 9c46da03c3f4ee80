// The advert in the strip at the lower edge of the screen, and the room that it takes. The canvas owns
// the one view there is; where the plugin makes none, the strip is the house banner's.
#pragma once
#include "framework/bridge/ad_mob_plugin.h"

namespace tovan::orrin::ad {

/// Sizes that Config::AD_SIZE names.
struct AdSize {
    static constexpr int BANNER = 0;
    static constexpr int FULL_BANNER = 1;
    static constexpr int LEADERBOARD = 2;
    static constexpr int MEDIUM_RECTANGLE = 3;
    static constexpr int SMART_BANNER = 4;
    static constexpr int WIDE_SKYSCRAPER = 5;
};

class AdMobView {
public:
    explicit AdMobView(AdMobPlugin::Handle admob) { admob_ = std::move(admob); }

    void Start() { AdMobPlugin::Start(admob_); }  // it begins to load
    bool IsStart() const { return AdMobPlugin::IsStart(admob_); }
    bool IsLoad() const { return AdMobPlugin::IsLoad(admob_); }
    void Dispose() { AdMobPlugin::RemoveAdMobView(admob_); }

    /// Height of the advert in device pixels, whether or not one is there. Main thread.
    static int GetAdHeight();
    /// What a screen of this size gives up for it. A wide one has room for a smart banner only.
    static int GetStripHeight(int screenWidth, int screenHeight);

private:
    static inline AdMobPlugin::Handle admob_;
};

}  // namespace tovan::orrin::ad
