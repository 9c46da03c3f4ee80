// Facts of the machine. Window and battery belong to the main thread; the rest never changes.
#include <algorithm>

#include "framework/bridge/ad_mob_view.h"
#include "framework/bridge/tovan_plugin.h"
#include "framework/core/config.h"
#include "framework/core/java/j_system.h"
#include "framework/shell/app/i_application.h"
#include "host/host.h"

namespace tovan::orrin::native {

namespace {

template <class Read>
auto FromWindow(Read read) {
    return IApplication::RunOnUiThread([&read] { return read(*host::get().window); }, true);
}

}  // namespace

void TovanPlugin::Init(int, bool) {}
void TovanPlugin::Finish() {}

int TovanPlugin::GetSDK() { return host::get().device.sdk; }
std::string TovanPlugin::GetRelease() { return host::get().device.release; }

std::string TovanPlugin::GetReleaseNumber() {
    std::string number;
    for (char c : GetRelease()) {
        if (c == '.' || (c >= '0' && c <= '9')) number += c;
    }
    return number.empty() ? "7.0" : number;
}

std::string TovanPlugin::GetModel() { return host::get().device.model; }

int TovanPlugin::GetOrrinVersion() {
    int number = 0;
    for (char c : host::get().device.engine) {
        if (c == '.') continue;
        if (c < '0' || c > '9') break;
        number = number * 10 + (c - '0');
    }
    return number;
}

std::string TovanPlugin::GetPackageName() { return host::get().device.package; }

void TovanPlugin::Fullscreen(bool enable) {
    if (Config::FULLSCREEN) return;
    FromWindow([enable](host::Window& window) { window.fullscreen = enable; });
}
bool TovanPlugin::IsFullscreen() {
    return FromWindow([](host::Window& window) { return window.fullscreen; });
}

// A window changes its shape at any time, so its size is never kept.
int TovanPlugin::GetWidth() {
    return FromWindow([](host::Window& window) { return window.width(); });
}
int TovanPlugin::GetHeight() {
    return FromWindow([](host::Window& window) { return window.height(); });
}

float TovanPlugin::GetScaleRatio(int width, int height) {
    int screenWidth = GetAppWidth();
    int screenHeight = GetAppHeight();
    bool hasStrip = Config::ADMOB_ENABLE && screenHeight > screenWidth;
    if (hasStrip) screenHeight -= AdMobView::GetAdHeight();
    return std::min(static_cast<float>(screenWidth) * 100 / static_cast<float>(width),
                    static_cast<float>(screenHeight) * 100 / static_cast<float>(height));
}

std::array<int, 2> TovanPlugin::GetBatteryInfo() {
    auto [state, percent] = FromWindow([](host::Window& window) { return window.battery(); });
    return {state, percent};
}

bool TovanPlugin::SetClockTime(int64_t, int) { return false; }  // the clock is the player's
int64_t TovanPlugin::GetClockTime() { return JSystem::CurrentTimeMillis(); }

std::array<std::string, 2> TovanPlugin::GetLanguageCode(bool) { return {"ja", "JP"}; }
std::optional<std::array<int, 4>> TovanPlugin::GetSafeArea(bool) { return std::nullopt; }

}  // namespace tovan::orrin::native
