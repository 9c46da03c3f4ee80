// Facts of the machine: the host's, and what only a phone's plugin can tell.
#include <algorithm>

#include "framework/bridge/ad_mob_view.h"
#include "framework/bridge/plugin_base.h"
#include "framework/bridge/tovan_plugin.h"
#include "framework/core/arithmetic.h"
#include "framework/core/config.h"
#include "framework/core/geometry.h"
#include "framework/core/java/j_system.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/forms/form_manager_base.h"
#include "host/host.h"

namespace tovan::orrin::native {

namespace {

// Runs `read` on the main thread with the host's window and waits for its result. It serves for
// writing to the window, too.
template <class Read>
auto FromWindow(Read read) {
    return IApplication::RunOnUiThread([&read] { return read(*host::get().window); }, true);
}

constexpr int LAST_SDK_WITH_STATUS_BAR = 25;
constexpr int LAST_SDK_WITH_ONE_USER = 16;
// In the form that GetOrrinVersion returns, where 5.2.9 is 529.
constexpr int LAST_ENGINE_WITHOUT_STATUS_BAR = 529;
constexpr int HOUSED_SCREEN_AREA = 1125 * 2436;

/// What the plugin is asked only once. Main thread.
struct Facts {
    std::optional<bool> isTablet;
    std::optional<int> systemBarHeight, statusBarPosition;
    std::optional<int> appWidth, appHeight;  // 0: it is no phone's, and doesn't know
} facts;

// Returns the kept answer, or asks for it first. Test, question and storing all run on the main
// thread, so the facts need no lock. If `ask` throws, nothing is stored, and the next call asks
// again.
template <class T, class Ask>
T Kept(std::optional<T>& fact, Ask ask) {
    return IApplication::RunOnUiThread(
        [&] {
            if (!fact) fact = ask();
            return *fact;
        },
        true);
}

/// A size that the plugin gives in the phone's own pixels, in those of the present resolution.
int ScaledSize(std::string_view question) {
    const auto pixels = static_cast<float>(PluginBase::CallUtility<int32_t>(question));
    // The ratio is a percentage: 63 pixels at 50 give 31.5, cut to 31. The 0.01 keeps a product
    // that should be whole, but came out a trace below, from losing a pixel.
    return TruncInt(IApplication::GetResolutionScaleRatio() * pixels / 100 + 0.01f);
}

bool HasStatusBar() { return TovanPlugin::GetSDK() <= LAST_SDK_WITH_STATUS_BAR; }

}  // namespace

Alignment TovanPlugin::sensorHousingAlignment_ = Alignment::Left;

// Does not change threads itself, unlike ResetResolution, so it has to be called on the main
// thread.
void TovanPlugin::ForgetFacts() { facts = {}; }

// ---- Who the machine is

int TovanPlugin::GetSDK() { return PluginBase::OnDevice() ? host::get().device.sdk : 21; }
std::string TovanPlugin::GetRelease() {
    return PluginBase::OnDevice() ? host::get().device.release : "5.0";
}

// Keeps digits and dots alone: "12-rc" becomes "12". A release without either, such as "Q",
// becomes "7.0", so the result is not empty.
std::string TovanPlugin::GetReleaseNumber() {
    std::string number;
    for (char c : GetRelease()) {
        if (c == '.' || (c >= '0' && c <= '9')) number += c;
    }
    return number.empty() ? "7.0" : number;
}

std::string TovanPlugin::GetModel() {
    if (PluginBase::OnDevice()) return host::get().device.model;
    return Config::ORRIN_EDITOR ? "Editor" : "Android";
}

// Joins the leading digits into one number, skips dots and stops at the first other character:
// "5.3.0f4" gives 530. A text that starts with a letter gives 0.
int TovanPlugin::GetOrrinVersion() {
    int number = 0;
    for (char c : host::get().device.engine) {
        if (c == '.') continue;
        if (c < '0' || c > '9') break;
        number = number * 10 + (c - '0');
    }
    return number;
}

std::string TovanPlugin::GetPackageName() {
    // The editor tells the package even when it is set to build for this phone.
    if (Config::APPLI_TYPE == Config::APPLITYPE_IPHONE && !Config::ORRIN_EDITOR) return {};
    return host::get().device.package;
}

bool TovanPlugin::IsTablet() {
    return Kept(facts.isTablet, [] { return PluginBase::CallUtility<bool>("isTablet"); });
}

int64_t TovanPlugin::GetSerialNumberForUser() {
    const JavaHandle activity = PluginBase::CurrentActivity();
    // Off the device there is no activity, and this return comes before anything is called on the
    // null handle.
    if (!activity || GetSDK() <= LAST_SDK_WITH_ONE_USER) return 0;
    const auto context = PluginBase::Call<JavaHandle>(activity, "getApplicationContext");
    const auto users = PluginBase::Call<JavaHandle>(
        context, "getSystemService", {PluginBase::GetStatic<Text>(context, "USER_SERVICE")});
    // The serial number is asked for the user that this process runs as, so the handle has to come
    // from Process first.
    const auto user = PluginBase::CallStatic<JavaHandle>(
        PluginBase::FindClass("android.os.Process"), "myUserHandle");
    return PluginBase::Call<int64_t>(users, "getSerialNumberForUser", {user});
}

// The same answer on every machine; the argument is not looked at.
std::array<std::string, 2> TovanPlugin::GetLanguageCode(bool) { return {"ja", "JP"}; }

void TovanPlugin::StartAdvertisingId() { PluginBase::CallUtility("startAdvertisingId"); }
int TovanPlugin::CheckAdvertisingId() {
    return PluginBase::CallUtility<int32_t>("checkAdvertisingId");
}
std::string TovanPlugin::GetAdvertisingId() {
    return PluginBase::CallUtility<std::string>("getAdvertisingId");
}

// ---- Its screen

int TovanPlugin::GetSystemBarHeight() {
    return Kept(facts.systemBarHeight, [] { return ScaledSize("getSystemBarHeight"); });
}

int TovanPlugin::GetStatusBarHeight() {
    // The plugin is not even asked where the phone is too new or the engine too old. Elsewhere it
    // is asked on each call, since this height is not kept.
    if (!HasStatusBar() || GetOrrinVersion() <= LAST_ENGINE_WITHOUT_STATUS_BAR) return 0;
    return std::max(ScaledSize("getStatusBarHeight"), 0);
}

int TovanPlugin::GetStatusBarPosition() {
    if (!HasStatusBar()) return 0;
    return Kept(facts.statusBarPosition,
                [] { return PluginBase::CallUtility<int32_t>("getStatusBarPosition"); });
}

void TovanPlugin::Fullscreen(bool enable) {
    if (Config::FULLSCREEN) return;
    // The window's flag is set on every machine, and it is what IsFullscreen reads. The phone
    // itself is told only if it has a status bar.
    FromWindow([enable](host::Window& window) { window.fullscreen = enable; });
    if (HasStatusBar()) PluginBase::CallUtility("fullscreen", {enable});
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

int TovanPlugin::GetAppWidth() {
    const int width = Kept(facts.appWidth, [] { return ScaledSize("getAppWidth"); });
    // A kept 0 stands for "ask the window", so off the device the width follows the window at each
    // call.
    return width > 0 ? width : GetWidth();
}

int TovanPlugin::GetAppHeight() {
    const int height = Kept(facts.appHeight, [] {
        // This build on a phone without a status bar keeps 0 on purpose: its height is then the
        // window's whole height.
        const bool whole = Config::BUILD_TYPE == Config::BUILDTYPE_SUGO && !HasStatusBar();
        return whole ? 0 : ScaledSize("getAppHeight");
    });
    return height > 0 ? height : GetHeight();
}

void TovanPlugin::UpdateAppSize() {
    FromWindow([](host::Window& window) {
        // An empty optional compares as less than any number, so this also returns when a size has
        // not been asked for yet.
        if (facts.appWidth <= 0 || facts.appHeight <= 0) return;
        // Turns the kept size with the window: 1080 x 1920 is swapped once the window is 1920 x
        // 1080. The plugin is not asked again for that.
        if ((facts.appWidth < facts.appHeight) != (window.width() < window.height()))
            std::swap(facts.appWidth, facts.appHeight);
    });
}

void TovanPlugin::ResetResolution() {
    // Both sizes are cleared in one step on the main thread. The next getter asks the plugin again
    // and scales by the ratio of that moment.
    IApplication::RunOnUiThread([] { facts.appWidth = facts.appHeight = std::nullopt; }, true);
}

void TovanPlugin::ResetAppSize() {
    ResetResolution();
    // Asked at once, because UpdateAppSize can turn only sizes that are already kept.
    GetAppWidth();
    GetAppHeight();
}

// The largest percentage at which a layout of this size fits the screen both ways, after the
// advert's strip is taken off. For a layout of 320 x 480 on 1080 x 1920 with a strip of 120, the
// width allows 337.5 and the height 375, so the result is 337.5.
float TovanPlugin::GetScaleRatio(int width, int height) {
    int screenWidth = GetAppWidth();
    int screenHeight = GetAppHeight();
    if (PluginBase::OnDevice())
        screenHeight -= AdMobView::GetStripHeight(screenWidth, screenHeight);
    return std::min(static_cast<float>(screenWidth) * 100 / static_cast<float>(width),
                    static_cast<float>(screenHeight) * 100 / static_cast<float>(height));
}

bool TovanPlugin::IsBezelless() {
    // Only the editor plays such a screen. Comparing the area accepts it upright and on its side
    // alike.
    if (!Config::ORRIN_EDITOR || GetWidth() * GetHeight() != HOUSED_SCREEN_AREA) return false;
    const FormManagerBase* forms = FormManagerBase::GetInstance();
    // While the forms are being captured the screen counts as a plain one, so GetSafeArea and
    // GetSensorHousing report nothing either.
    return !forms || !forms->IsCapturing();
}

std::optional<std::array<int, 4>> TovanPlugin::GetSafeArea(bool) {
    if (!IsBezelless()) return std::nullopt;
    return GetWidth() < GetHeight() ? std::array{0, 44, 0, 34} : std::array{44, 0, 44, 21};
}

int TovanPlugin::GetSensorHousing() {
    if (!IsBezelless()) return 0;
    // The stored side matters only on a wide screen; upright the housing is at the top.
    return static_cast<int>(GetHeight() < GetWidth() ? sensorHousingAlignment_ : Alignment::Top);
}

// ---- What changes while it runs

std::array<int, 2> TovanPlugin::GetBatteryInfo() {
    if (!PluginBase::OnDevice()) return {0, 0};
    auto [state, percent] = FromWindow([](host::Window& window) { return window.battery(); });
    return {state, percent};
}

// A phone keeps a clock that the player cannot set. Where the plugin has none, the machine's serves.
bool TovanPlugin::SetClockTime(int64_t time, int precision) {
    const auto progress = [](const std::string& step) {
        LogAndroidOnly("[TovanPlugin.SetClockTime] " + step);
    };
    // The test for an activity and the call run as one task on the main thread. True means that
    // the plugin was called; its own answer is not read.
    const auto set = [&] {
        progress("[RunOnUiThread] 1-1");
        if (!PluginBase::CurrentActivity()) return false;
        progress("[RunOnUiThread] 1-2");
        PluginBase::CallUtility("setClockTime", {time, precision});
        progress("[RunOnUiThread] 1-3");
        return true;
    };
    // The numbered steps show in the log how far the call came if it throws or hangs.
    progress("1");
    const bool isSet = IApplication::RunOnUiThread(set, true);
    progress("2");
    return isSet;
}

int64_t TovanPlugin::GetClockTime() {
    // Read as an optional, so that a plugin without a clock differs from one that tells the time
    // 0. Off the device it is empty as well.
    return PluginBase::CallUtility<std::optional<int64_t>>("getClockTime")
        .value_or(JSystem::CurrentTimeMillis());
}

std::string TovanPlugin::GetErrMsg() { return PluginBase::CallUtility<std::string>("getErrMsg"); }

}  // namespace tovan::orrin::native
