// What the application object says about the screen and the device.
#include <cmath>

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/arithmetic.h"
#include "framework/core/config.h"
#include "framework/core/display_metrics.h"
#include "framework/core/java/j_system.h"
#include "framework/core/upcalls.h"
#include "framework/media/tovanlib.h"
#include "framework/render/offscreen.h"
#include "framework/shell/app/i_application.h"

namespace tovan::orrin::ui {

namespace {

int AtFullResolution(int pixels) {
    return TruncInt(static_cast<float>(pixels * 100) / IApplication::GetResolutionScaleRatio() +
                    0.01f);
}

}  // namespace

// Without an application object this one says true, while the states below fall back to false or
// 0.
bool IApplication::Visible() { return !instance_ || instance_->visible_; }
bool IApplication::IsTermination() { return instance_ && instance_->termination_; }
int32_t IApplication::TotalFrames() { return instance_ ? instance_->totalFrames_.load() : 0; }
bool IApplication::TouchOffset() { return instance_ && instance_->touchOffset_; }
bool IApplication::IsRendering() {
    return (instance_ && instance_->rendering_) || Offscreen::IsRendering();
}

std::array<int, 2> IApplication::GetViewport() {
    if (!instance_) return {240, 240};
    return {instance_->viewportWidth_, instance_->viewportHeight_};
}

float IApplication::GetScaleRatio(bool forceAuto) {
    // NaN marks that no fixed scale is set, and the plugin then works one out for 240 by 240. A
    // fixed scale of 300 at a resolution of 50 percent gives 150.
    if (forceAuto || !instance_ || std::isnan(instance_->fixedScaleRatio_)) {
        return TovanPlugin::GetScaleRatio(240, 240);
    }
    return instance_->fixedScaleRatio_ * instance_->resolutionScaleRatio_ / 100;
}

float IApplication::GetResolutionScaleRatio() {
    return instance_ ? instance_->resolutionScaleRatio_ : 100;
}

void IApplication::SetResolutionScaleRatio(float ratio) {
    // Without a maximum the ratio is compared with itself and stays as it is.
    ratio = std::min(ratio, resolutionScaleMax_.value_or(ratio));
    RunOnUiThread(
        [this, ratio] {
            if (ratio == resolutionScaleRatio_) return;
            host::Window& window = *host::get().window;
            // Goes by way of the full size: 540 pixels at 50 percent are 1080, which at 75 percent
            // become 810. This needs the old ratio, so resolutionScaleRatio_ may be set only after
            // the resize.
            auto scaled = [this, ratio](int pixels) {
                float full = static_cast<float>(pixels * 100) / resolutionScaleRatio_;
                return TruncInt(ratio * full / 100 + 0.01f);
            };
            window.resize(scaled(window.width()), scaled(window.height()));
            resolutionScaleRatio_ = ratio;
            DisplayMetrics::Update();
            TovanPlugin::ResetResolution();
            // SkipsGuiEvent counts this down, so the next ten calls of touch and paint that reach
            // it do nothing.
            resolutionChangedWait_ = 10;
        },
        true);
}

float IApplication::GetHalfResolutionScaleRatio() {
    // At least 1, as the side is a divisor below. A side of 1080 gives 225 steps, rounded up to 3
    // whole ones, and 3 * 240 * 100 / 1080 is about 66.7 percent. A side of 200 would give 120 and
    // is held at 100.
    int side = std::max(1, std::min(GetWidth2(), GetHeight2()));
    int steps = side * 100 / 480;  // hundredths of 480 pixels; a rest counts as a whole one
    if (steps % 100 > 0) steps += 100;
    return std::min(100.0f, static_cast<float>(steps / 100 * 240 * 100) / static_cast<float>(side));
}

int IApplication::GetWidth() { return TovanPlugin::GetAppWidth(); }
int IApplication::GetHeight() { return TovanPlugin::GetAppHeight(); }
int IApplication::GetWidth2() { return AtFullResolution(GetWidth()); }
int IApplication::GetHeight2() { return AtFullResolution(GetHeight()); }

int IApplication::GetOrientation() { return host::get().window->orientation; }

void IApplication::SetOrientation(int orientation) {
    // Takes quarter turns as well as degrees: 3 and 270 both give 3. Whatever lies outside 0 to 3
    // afterwards, such as 45 or 360, becomes 0.
    int quarter = orientation % 90 == 0 ? orientation / 90 : orientation;
    host::get().window->orientation = quarter >= 0 && quarter <= 3 ? quarter : 0;
}

void IApplication::ResetOrientation() {
    host::get().window->orientation = instance_ ? instance_->defaultOrientation_ : 0;
}

bool IApplication::IsSide() { return GetWidth() > GetHeight(); }

int IApplication::GetBattery() { return TovanPlugin::GetBatteryInfo()[1]; }
bool IApplication::IsBatteryCharging() { return TovanPlugin::GetBatteryInfo()[0] == 2; }
bool IApplication::IsTablet() { return TovanPlugin::IsTablet(); }
int IApplication::GetSystemBarHeight() { return TovanPlugin::GetSystemBarHeight(); }
std::string IApplication::GetPackageName() { return TovanPlugin::GetPackageName(); }
std::string IApplication::GetDataPath() { return Upcalls::Get().dataPath(); }
std::string IApplication::GetAdvertisingId() {
    // Read on the main thread, where PollAdvertisingId writes it during the frame.
    return RunOnUiThread([] { return instance_ ? instance_->advertisingId_ : ""; }, true);
}
std::string IApplication::GetSourceURL() { return Config::URL_PACKAGE; }
std::optional<std::string> IApplication::GetProperty(const std::string& key) {
    return JSystem::GetProperty(key);
}
ResourceManager& IApplication::GetResource() { return Tovanlib::resource(); }

}  // namespace tovan::orrin::ui
