// The plugin's two classes for adverts: a banner, and one that fills the screen. A machine without an
// advertising network makes neither. Any thread; the work runs on the main thread.
#pragma once
#include <atomic>
#include <string>

#include "framework/core/java/ref.h"

namespace tovan::orrin::native {

struct JavaObject;

class AdMobPlugin {
public:
    using Handle = Ref<JavaObject>;

    /// "@ja one @en other" names an id for Japanese and one for all other languages; this is the
    /// player's, or empty. A text without "@" is the id itself.
    static std::string ChooseAdUnitId(const std::string& ids);

    static Handle CreateAdMobView(int adSize, const std::string& adUnitId, int location);
    static void RemoveAdMobView(Handle& obj);
    static void Start(const Handle& obj);
    static bool IsStart(const Handle& obj);
    static bool IsLoad(const Handle& obj);

    static Handle LoadInterstitialAd(const std::string& adUnitId);  // none when that fails, too
    static int GetInterstitialAdState(const Handle& obj);           // an InterstitialAd::State
    static void ShowInterstitialAd(const Handle& obj);

    static void SetWeakOmit(bool flag) { weakOmit_ = flag; }

    static inline std::atomic<int> AdSize = 0;  // of the banner that was last asked for

private:
    static inline std::atomic<bool> weakOmit_ = false;
};

}  // namespace tovan::orrin::native
