// Page views for a statistics server. They wait in the preferences, oldest first, until one worker
// has sent them, so they outlast restarts and failed sendings.
#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace tovan::orrin::analytics {

/// Until Setup nothing is recorded, stored or sent; after it any thread may call.
class AnalyticsTracker {
public:
    static constexpr const char* ANALYTICS_KEY = "_AnalyticsTracker";
    enum HitType { PageView, ScreenView, Event };
    static constexpr std::array<const char*, 8> HIT_TYPES = {
        "pageview", "screenview", "event", "transaction", "item", "social", "exception", "timing"};

    struct AnalyticsData {
        std::string Url;
        int32_t Retry = 0;  // failed sendings
        int64_t Date = 0;   // ms of ClockTime
    };

    /// Once, on the main thread: takes up the stored hits, or at the very first start records how
    /// the application was installed. Then dispatches.
    static void Setup();
    /// Records a view of the page "/p[0]/p[1]...", with `packageName` below the application's package.
    /// `id`: the property that it counts for.
    static void TrackPageView(bool packageName, const std::string& id,
                              const std::vector<std::string>& p);
    /// Starts the sender, unless it is at work. It ends at the first failure; that hit stays the first.
    static void DispatchPageView();
    static void Save();

    static std::string MakeClientId();  // a new random UUID
    /// "%2F" for "/"; letters, digits and -._~ stay.
    static std::string Encode(std::string_view url);
    static std::string GetApplicationName();  // the last part of the package's name
};

}  // namespace tovan::orrin::analytics
