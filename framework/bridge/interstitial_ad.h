// An advert that fills the screen, and the small notices that prepare the player for it. A worker
// shows it while the main thread goes on drawing them.
#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "framework/bridge/ad_mob_plugin.h"
#include "framework/online/client/guarded.h"

namespace tovan::orrin::ad {

class InterstitialAd {
public:
    enum class State { None = -1, Load, Loaded, Show, Close };
    static constexpr int64_t COUNTDOWN_MILISECOND = 4000;

    void SetAdUnitId(const std::string& adUnitId);  // see AdMobPlugin::ChooseAdUnitId
    /// Loading begins. False: there is no advert to be had. Throws without an id.
    bool Load();
    /// Blocks: waits for the loading, 20 seconds at most, counts down, shows the advert until it is
    /// closed, and gives it up.
    void Show();
    State GetState() const;
    bool IsLoaded() const;
    void Dispose() { object_.Set(nullptr); }  // any thread; a Show that is under way shows nothing

    static void DisableShowLoading();
    /// Over everything else in a frame: the count-down, or that the advert still loads, or nothing.
    static void DrawLoading(Graphics& g);

private:
    void WaitForLoading() const;

    std::optional<std::string> adUnitId_;
    Guarded<AdMobPlugin::Handle> object_;
};

}  // namespace tovan::orrin::ad
