// Page views of the game itself, counted apart from those of the framework.
#pragma once
#include "framework/online/analytics_tracker.h"
#include "framework/online/server_settings.h"

namespace vadrin::analytics {

struct AnalyticsTracker {
    static void TrackPageView(bool packageName, const std::vector<std::string>& p) {
        TrackPageViewId(packageName, tovan::orrin::ServerSettings::Get().gameProperty, p);
    }
    static void TrackPageViewId(bool packageName, const std::string& id,
                                const std::vector<std::string>& p) {
        tovan::orrin::analytics::AnalyticsTracker::TrackPageView(packageName, id, p);
    }
    /// When the game is suspended. Nothing is sent then: the framework does it when the game is back.
    static void DispatchPageView() {}
};

}  // namespace vadrin::analytics
