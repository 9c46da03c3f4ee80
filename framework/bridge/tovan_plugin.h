// The machine as the framework and the game see it. Window, message boxes, text entry, preferences and files
// are the host's; what only a phone knows or can do (bars, notifications, permissions, other applications) is
// asked of the plugin (plugin.h). Any thread may call: the work runs on the main thread and the caller waits.
#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "framework/core/java/ref.h"
#include "framework/names.h"

namespace tovan::orrin::native {

struct JavaObject;

class TovanPlugin {
public:
    using Text = std::optional<std::string>;

    static constexpr int INPUT_IDOK = 1, INPUT_IDCANCEL = 2;
    static constexpr int SAFEAREA_LEFT = 0, SAFEAREA_TOP = 1, SAFEAREA_RIGHT = 2,
                         SAFEAREA_BOTTOM = 3;
    static constexpr std::array<std::string_view, 7> REGION_NAMES{"jp", "us", "eu", "asia",
                                                                  "hk", "ko", "tw"};

    static void Init(int language, bool log);
    static void Finish();
    /// For the application that has started this one: a code, and pairs of key and value.
    static void SetResult(int resultCode, const std::vector<std::array<std::string, 2>>& extras);

    // --- The machine and its screen (plugin_device.cpp)
    static int GetSDK();
    static std::string GetRelease();
    static std::string GetReleaseNumber();  // digits and dots only
    static std::string GetModel();
    static int GetOrrinVersion();  // 600 for "6.0.0"
    static std::string GetPackageName();
    static float Get_iOSVersionF() { return 0; }
    static std::string Get_iOSVersionS() { return "Unknown"; }
    static bool IsTablet();
    static int GetSystemBarHeight();
    static int GetStatusBarHeight();
    static int GetStatusBarPosition();
    static void Fullscreen(bool enable);
    static bool IsFullscreen();
    static int GetWidth();  // pixels
    static int GetHeight();
    /// What the application may use of it. A phone's answer is kept; a window is measured every time.
    static int GetAppWidth();
    static int GetAppHeight();
    static void UpdateAppSize();    // every frame: the kept size turns with the phone
    static void ResetResolution();  // it is asked for again when next needed
    static void ResetAppSize();     // and at once
    /// The largest scale, in percent, at which a picture of this size fits the screen above the banner's strip.
    static float GetScaleRatio(int width, int height);
    static std::array<int, 2> GetBatteryInfo();  // {2: charging, percent}
    static bool SetClockTime(int64_t time, int precision);
    static int64_t GetClockTime();
    static bool SupportsDepth24() { return true; }
    static bool IsWeakDrawDevice(std::span<const std::string> /*devNG*/ = {}) { return false; }
    static bool IsTapjoyRestriction() { return false; }
    static bool IsPB() { return false; }
    static int64_t GetSerialNumberForUser();  // 0: the owner of the phone
    static bool IsOwner() { return GetSerialNumberForUser() == 0; }
    static std::string GetErrMsg();
    static std::array<std::string, 2> GetLanguageCode(bool recheck = false);
    static int GetRegionIndex() { return 0; }
    static std::string GetRegionName() { return std::string(REGION_NAMES[0]); }
    /// Only the editor has a housing in its screen: it plays one at 1125 x 2436.
    static std::optional<std::array<int, 4>> GetSafeArea(bool asymmetrical = false);
    static bool IsBezelless();
    static int GetSensorHousing();             // the Alignment of its side; 0: there is none
    static Alignment sensorHousingAlignment_;  // while the screen is wider than high
    static void StartAdvertisingId();
    static int CheckAdvertisingId();  // 0 or 1: it can be read
    static std::string GetAdvertisingId();

    // --- Boxes and panels (plugin_panels.cpp)
    /// Waits for the player: 1 OK, 2 cancel, 4 yes, 8 no; -1: closed without a choice.
    static int ShowDialog(int type, const std::string& title, const std::string& msg,
                          const Text& buttons);
    /// These two wait as well; the screen stands still meanwhile.
    static std::string ImeOnBlock(const std::string& text, int displayMode, int inputMode);
    static std::array<Text, 2> ShowFepPanel(const std::string& title, const std::string& text,
                                            int mode, const std::string& positive,
                                            const std::string& negative, int maxLength);
    /// The panel opens and the frames go on: ask IsFepPanelFinish every frame, then take the result once.
    /// Its first entry is none when the player went back, the second is the text.
    static void StartFepPanel(const std::string& title, const std::string& text, int mode,
                              const std::string& positive, const std::string& negative,
                              int maxLength);
    static bool IsFepPanelFinish();
    static std::array<Text, 2> GetFepPanelResult();
    /// The same for a list of languages: the first entry of the result is the number chosen, or none.
    static void StartLanguagePanel(const std::vector<std::string>& languages, int index,
                                   const Text& customPackLocation, int mode);
    static bool IsLanguagePanelFinish();
    static std::array<Text, 2> GetLanguagePanelResult();
    static void ShowToast(const std::string& text, int duration = 0);

    // --- Preferences, files, vibration (plugin_files.cpp)
    static void PutPreference(const std::string& key, std::span<const uint8_t> data);
    static std::optional<Bytes> GetPreference(const std::string& key);
    static void RemovePreference(const std::string& key);
    static std::vector<std::string> GetPreferenceKeys();
    static bool FileExists(const std::string& path);
    static std::optional<Bytes> ReadFile(const std::string& path);
    static bool ExistsSaveDirectory(const std::string& name);
    static bool CopySaveDirectory(const std::string&, const std::string&) { return false; }
    static void CopyDirectory(const std::string& source, const std::string& target);
    /// Saves a picture under a name in which "{date}" becomes date and time; a name without a dot is an
    /// extension. None when it could not be saved.
    static Text SaveToSd(const std::string& file, std::span<const uint8_t> data);
    static std::string GetSdPath(const std::string& name);  // where a picture saved so lies
    /// The editor's place for pictures that are only passed on; elsewhere nothing is written.
    static Text SaveToTmpCaptureDirectory(const std::string& file, std::span<const uint8_t> data);
    static void DeleteTmpCaptureDirectory();
    static void Vibrator(std::span<const int64_t> pattern);
    static void LogAndroidOnly(const std::string& text);

    // --- Texts as pictures (render/font_textures.cpp); none and 0 where there are no letters
    static Ref<Image> MakeFontTexture(const std::string& text, int32_t color, int size);
    static Ref<Image> MakeFontTextureBold(const std::string& text, int32_t color, int size,
                                          int outlineWidth, int outlineQuality);
    /// Width, height and ARGB pixels from the top row on, four bytes each. A block that lies or is cut throws
    /// IOException; an empty one gives none.
    static Ref<Image> MakeFontTexture(const Bytes& data);
    static std::array<float, 2> GetFontTextureSize(const std::string& text, int size);

    // --- Notifications, permissions, other applications (plugin_phone.cpp)
    static void SendNotification(int64_t delay, const std::string& text, const std::string& option);
    static void CancelNotifications(bool notify, bool alarm);
    static std::vector<std::string> GetNotificationData();
    static void RemoveNotificationData();
    static void SetNotificationFilter(int level);
    static int GetNotificationFilter();
    static void SetNotificationBackground(bool enable);
    static Text GetGCMRegistrationId();
    static void SetGCMRegistrationId(const std::string& regId);
    static bool CheckPlayServices();
    static void RequestPermission(const std::string& name, bool changeReboot);
    static void RequestPermission2(const std::string& name);  // the system's own question
    static bool HasPermission(const std::string& name);
    static bool CheckPermissionConfirmAfter(const std::string& name);
    static void LaunchSetting();
    static void ShowDetailsSettings();
    static bool IsInstalledApplication(const std::string& package);
    static Text InstalledApplicationList();
    static bool LaunchApplication(const std::string& package, const std::string& args,
                                  bool notInstalledMarket);
    static std::string GetLaunchArguments();
    /// {response code, message, bonus}; waits for the end of the flow.
    static std::array<Text, 3> LaunchBonusFlow(const std::string& data, int requestCode);
    static void LaunchGroupChat(const std::string& data, int type, int number);
    static Ref<JavaObject> CreateGroupChatIntent(const std::string& data, int type, int number);
    static Text GetInstallReferrer(const Text& key);  // without a key the whole text
    static void ShowShareChooser(const std::string& text, const std::string& url,
                                 const std::string& imagePath);
    static bool HasIntent();
    static Text GetIntentAction();
    static Text GetIntentPackage();
    static Text GetIntentScheme();
    static std::shared_ptr<Bundle> GetIntentExtras();
    static bool CloseTovanClub();

    // --- What other platforms have: without effect on this one, so that a game can call them on all
    static void jumpStore(const std::string& /*ID*/) {}
    static void JumpStore(int64_t /*appID*/) {}
    static void jumpStorePellwick() {}
    static void jumpNotificationSettings() {}
    static void QuestionDialog_PushNotify() {}
    static bool CheckNotification() { return true; }
    static void startInputPanel(const std::string& /*title*/, const std::string& /*text*/,
                                int /*maxLength*/) {}
    static bool isEndInputPanel() { return true; }
    static Text getResultInputPanel() { return {}; }
    static void SetWindowTitle(const std::string& /*title*/) {}
    static void BackupCreate() {}
    static bool BackupExists() { return false; }
    static bool BackupRestore() { return false; }
    static void TrophyInitialise() {}
    static void TrophyTerminate() {}
    static void TrophyUnlock(int /*trophyId*/) {}
    static bool TrophyIsUnlock(int /*trophyId*/) { return false; }

    /// Texts as the machine's side sends them: quoted, joined with separators, a backslash before "," "&" "@".
    struct StringUtil {
        static std::string Escape(const Text& text);
        static Text Unescape(std::string_view field);  // none for a field with nothing in it
        static std::vector<std::string> Split(std::string_view source, char separator);
        /// Lists of lists are joined with "," outermost; the machine's side sends them with "," innermost.
        static std::string GetString(std::span<const Text> texts);
        static std::string GetString(std::span<const std::vector<Text>> lists);
        static std::string GetString(std::span<const std::vector<std::vector<Text>>> lists);
        static std::vector<Text> GetStrArray(std::string_view source);
        static std::vector<std::vector<Text>> GetStrArray2(std::string_view source);
        static std::vector<std::vector<std::vector<Text>>> GetStrArray3(std::string_view source);
    };

private:
    static void ForgetFacts();
};

}  // namespace tovan::orrin::native
