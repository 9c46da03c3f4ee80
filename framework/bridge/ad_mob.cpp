// The calls for adverts, and the measures of the banner.
#include "framework/bridge/ad_mob_view.h"
#include "framework/bridge/plugin_base.h"
#include "framework/core/arithmetic.h"
#include "framework/core/config.h"
#include "framework/core/display_metrics.h"
#include "framework/core/log.h"
#include "framework/shell/app/i_application.h"
#include "framework/text/language.h"

namespace tovan::orrin::native {

namespace {

constexpr char BANNER_CLASS[] = "tovan.android.plugin.ad.AdMobView";
constexpr char INTERSTITIAL_CLASS[] = "tovan.android.plugin.ad.Interstitial";

// Off the device nothing is called and T() comes back: a null handle, false or an empty optional.
// The target is not read then, so callers may pass a null handle there.
template <class T = void>
T CallOnDevice(const JavaHandle& target, std::string_view method, const JavaArgs& args = {}) {
    return PluginBase::OnDevice() ? PluginBase::Call<T>(target, method, args) : T();
}

}  // namespace

std::string AdMobPlugin::ChooseAdUnitId(const std::string& ids) {
    if (ids.find('@') == ids.npos) return ids;
    const std::string tag = Language::Japanese() ? "@ja" : "@en", blanks = " \t\r\n\f\v";
    // In "@ja one @en other" the tag "@en" is found at 8, the id starts at 12, and "other" is
    // returned.
    for (size_t at = ids.find(tag); at != ids.npos; at = ids.find(tag, at + 1)) {
        const size_t begin = ids.find_first_not_of(blanks, at + tag.size());
        // A tag counts only if a blank and then an id follow it. "@english x" fails because no
        // blank comes after "@en", and "@en @ja one" because the next word is a tag. The search
        // then goes on behind it.
        if (begin == ids.npos || begin == at + tag.size() || ids[begin] == '@') continue;
        // For the last id there is no blank or "@" to find. The length is then far too large, and
        // substr cuts it at the end of the text.
        return ids.substr(begin, ids.find_first_of(blanks + "@", begin) - begin);
    }
    return {};
}

JavaHandle AdMobPlugin::CreateAdMobView(int adSize, const std::string& adUnitId, int location) {
    Log::Info("AdMobPlugin CreateAdMobView(" + adUnitId + ")");
    AdSize = adSize;
    return CallOnDevice<JavaHandle>(PluginBase::FindClass(BANNER_CLASS), "createAdMobView",
                                    {adSize, adUnitId, Config::FULLSCREEN, location});
}

void AdMobPlugin::RemoveAdMobView(Handle& obj) {
    CallOnDevice(PluginBase::FindClass(BANNER_CLASS), "removeAdMobView");
    obj = nullptr;
}

void AdMobPlugin::Start(const Handle& obj) { CallOnDevice(obj, "start"); }
bool AdMobPlugin::IsStart(const Handle& obj) { return CallOnDevice<bool>(obj, "isStart"); }
bool AdMobPlugin::IsLoad(const Handle& obj) { return CallOnDevice<bool>(obj, "isLoad"); }

JavaHandle AdMobPlugin::LoadInterstitialAd(const std::string& adUnitId) {
    // An exception from the plugin ends here as a null handle, which InterstitialAd::Load reports
    // as false.
    try {
        return CallOnDevice<JavaHandle>(PluginBase::FindClass(INTERSTITIAL_CLASS),
                                        "startInterstitialAd", {adUnitId});
    } catch (const std::exception& error) {
        Log::Info("LoadInterstitialAd", &error);
        return nullptr;
    }
}

int AdMobPlugin::GetInterstitialAdState(const Handle& obj) {
    // Read as an optional, so that a null answer becomes -1, State::None. A plain int32_t would
    // make it 0, which is State::Load, and a waiting Show would take the advert for one that still
    // loads.
    return CallOnDevice<std::optional<int32_t>>(obj, "getState").value_or(-1);
}

void AdMobPlugin::ShowInterstitialAd(const Handle& obj) { CallOnDevice(obj, "show"); }

}  // namespace tovan::orrin::native

namespace tovan::orrin::ad {

int AdMobView::GetAdHeight() {
    constexpr float POINTS = 50;  // of every banner but a smart one, which tells its own height
    int height = TruncInt(DisplayMetrics::Density * POINTS);
    if (Config::AD_SIZE == AdSize::SMART_BANNER)
        height = admob_ ? PluginBase::Call<int32_t>(admob_, "getAdHeight") : 0;
    return TruncInt(IApplication::GetResolutionScaleRatio() * static_cast<float>(height) / 100 +
                    0.01f);
}

int AdMobView::GetStripHeight(int screenWidth, int screenHeight) {
    // A screen of 1920 x 1080 gives up nothing for a plain banner. A square one counts as wide,
    // too.
    const bool hasRoom = screenHeight > screenWidth || Config::AD_SIZE == AdSize::SMART_BANNER;
    return Config::ADMOB_ENABLE && hasRoom ? GetAdHeight() : 0;
}

}  // namespace tovan::orrin::ad
