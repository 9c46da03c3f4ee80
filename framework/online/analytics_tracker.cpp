#include "framework/online/analytics_tracker.h"

#include <atomic>
#include <deque>
#include <optional>

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/clock_time.h"
#include "framework/core/config.h"
#include "framework/core/java/j_locale.h"
#include "framework/core/java/j_random.h"
#include "framework/core/java/j_thread.h"
#include "framework/core/java/numbers.h"
#include "framework/core/string_util.h"
#include "framework/online/client/guarded.h"
#include "framework/online/http/http_object.h"
#include "framework/online/server_settings.h"
#include "framework/shell/app/pass_over.h"
#include "framework/storage/player_prefs.h"

namespace tovan::orrin::analytics {

namespace {

using Hit = AnalyticsTracker::AnalyticsData;

constexpr char FORMAT = '1';  // in front of the stored lines, each "address TAB retries TAB date"

struct Queue {
    std::deque<Hit> hits;
    bool sending = false;
};

std::atomic<bool> isSetup = false;
Guarded<Queue> queue;

/// Seeded by the clock: a seed from the host would shift the chances of the game.
int32_t NextRandom() {
    static Guarded<std::optional<JRandom>> generator;
    const auto random = generator.Lock();
    const host::Clock& clock = *host::get().clock;
    if (!*random) random->emplace(clock.now() ^ (clock.steady() << 32));
    return (*random)->NextInt();
}

std::string PagePath(bool packageName, const std::vector<std::string>& parts) {
    std::string path;
    for (size_t i = 0; i < parts.size(); ++i) path += (i > 0 ? "/" : "") + parts[i];
    if (!path.starts_with('/')) path.insert(0, "/");
    return packageName ? "/" + IApplication::GetPackageName() + path : path;
}

std::string HitUrl(const std::string& id, const std::string& page) {
    using T = AnalyticsTracker;
    const ServerSettings& servers = ServerSettings::Get();
    std::string url = ServerSettings::BaseUrl(servers.analyticsHost) + "collect?&v=1&tid=" + id;
    url += "&cid=" + T::MakeClientId() + "&t=" + T::HIT_TYPES[T::PageView];
    url += "&dl=" + T::Encode(servers.site) + "&an=" + T::GetApplicationName();
    return url + "&dp=" + T::Encode(page) + "&z=" + std::to_string(NextRandom());
}

// ---- The stored hits

std::string WriteHits() {
    std::string text(1, FORMAT);
    const auto locked = queue.Lock();
    for (const Hit& hit : locked->hits) {
        if (text.size() > 1) text += '\n';
        text += hit.Url + "\t" + std::to_string(hit.Retry) + "\t" + std::to_string(hit.Date);
    }
    return text;
}

/// Throws at a damaged line; the hits before it stay.
void ReadHits(std::string_view text) {
    for (const std::string& line : StringUtil::Split(text.substr(1), "\n")) {
        const Array<std::string> fields = StringUtil::Split(line, "\t");
        queue->hits.push_back(
            {fields[0], JInteger::ParseInt(fields[1]), JLong::ParseLong(fields[2])});
    }
}

void TrackInstallation() {
    const std::string& id = ServerSettings::Get().firstRunProperty;
    const std::string referrer = TovanPlugin::GetInstallReferrer(std::nullopt).value_or("");
    if (!referrer.empty()) {
        AnalyticsTracker::TrackPageView(true, id, {"referrer", referrer});
    } else if (Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && !Config::ORRIN_EDITOR &&
               !Config::DEBUG) {
        AnalyticsTracker::TrackPageView(true, id, {"noreferrer", JLocale::GetDefault().ToString()});
    } else {
        AnalyticsTracker::Save();  // the next start is not the first
    }
}

// ---- The sender. It alone takes hits away, so the oldest stays the same while it is on its way.

/// None ends the sending, under the same lock: no dispatch can slip in between and be lost.
std::optional<std::string> NextUrl() {
    const auto locked = queue.Lock();
    locked->sending = !locked->hits.empty();
    return locked->sending ? std::optional(locked->hits.front().Url) : std::nullopt;
}

/// True: the hit is done with.
bool Send(const std::string& url) {
    // Made without a server. It can never arrive, and must not hold up those that can.
    if (url.starts_with(ServerSettings::BaseUrl(""))) return true;
    return PassOver([&url] { HttpObject(/*retry=*/false).Connect(url, std::nullopt, false); });
}

void Run() {
    try {
        for (bool sent = true; sent;) {
            const std::optional<std::string> url = NextUrl();
            if (!url) return;
            sent = Send(*url);
            if (sent) queue->hits.pop_front();
            else ++queue->hits.front().Retry;
            AnalyticsTracker::Save();
        }
    } catch (const InterruptedException&) {  // the program ends; the hit waits for the next start
    }
    queue->sending = false;
}

}  // namespace

void AnalyticsTracker::Setup() {
    if (isSetup.exchange(true)) return;
    PassOver([] {
        const std::string stored = PlayerPrefs::GetString(ANALYTICS_KEY);
        if (stored.empty()) TrackInstallation();
        else ReadHits(stored);
        DispatchPageView();
    });
}

void AnalyticsTracker::TrackPageView(bool packageName, const std::string& id,
                                     const std::vector<std::string>& p) {
    if (!isSetup) return;
    if (!ServerSettings::Get().analyticsHost.empty()) {
        Hit hit{.Url = HitUrl(id, PagePath(packageName, p)), .Date = ClockTime::GetTime()};
        queue->hits.push_back(std::move(hit));
    }
    Save();  // also without a hit: the next start is not the first
}

void AnalyticsTracker::DispatchPageView() {
    if (Config::ORRIN_EDITOR) return;
    {
        const auto locked = queue.Lock();
        if (locked->hits.empty() || std::exchange(locked->sending, true)) return;
    }
    JThread(Run).Start();
}

void AnalyticsTracker::Save() {
    if (!isSetup) return;
    PassOver([] {
        OnMain([] {
            PlayerPrefs::SetString(ANALYTICS_KEY, WriteHits());
            // Without a server there is nothing worth a wait for the disk at every start.
            if (!ServerSettings::Get().analyticsHost.empty()) PlayerPrefs::Save();
        });
    });
}

std::string AnalyticsTracker::MakeClientId() {
    std::string id = "xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx";
    for (char& sign : id) {
        if (sign == 'x') sign = "0123456789abcdef"[NextRandom() % 16];
        if (sign == 'y') sign = "89ab"[NextRandom() % 4];
    }
    return id;
}

std::string AnalyticsTracker::Encode(std::string_view url) {
    constexpr std::string_view HEX = "0123456789ABCDEF";
    constexpr std::string_view UNRESERVED =
        "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
    std::string text;
    for (const char sign : url) {
        const auto byte = static_cast<uint8_t>(sign);
        if (UNRESERVED.find(sign) != UNRESERVED.npos) text += sign;
        else text += {'%', HEX[byte / 16], HEX[byte % 16]};
    }
    return text;
}

std::string AnalyticsTracker::GetApplicationName() {
    const std::string package = IApplication::GetPackageName();
    return package.substr(package.rfind('.') + 1);
}

}  // namespace tovan::orrin::analytics
