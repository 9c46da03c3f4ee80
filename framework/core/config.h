// Switches and facts of the build, read everywhere. The game derives a class and assigns its own values in
// Apply(); Create() puts them in force, before anything else runs.
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "framework/names.h"

namespace tovan::common::cfg {

class Config {
public:
    static constexpr int32_t APPLITYPE_DOCOMO = 0, APPLITYPE_SOFTBANK = 1, APPLITYPE_ANDROID = 2,
                             APPLITYPE_IPHONE = 3;
    static constexpr int32_t BUILDTYPE_SUGO = 3, BUILDTYPE_HATCH = 4;
    struct Platforms {
        static constexpr int32_t Android = 0, iOS = 1, NSwitch = 2, PS4 = 3, x86 = 4;
    };

    virtual ~Config() = default;

    /// The game's values replace those here, APPLI_TYPE excepted. A child application, which runs in the
    /// process of another, also leaves alone what SKIP_OVERRIDE_STATIC_FIELD_NAMES lists.
    static void Create(Config& game, bool child = false);

    /// What it gives puts the present settings back, as often as it is called.
    static std::function<void()> Snapshot();

    /// Builds the addresses of the servers. `sourceUrl`: where the program came from, unused here.
    static void Init(const std::string& sourceUrl);
    static std::string GetPlatform();  // the device model
    static std::string ConvertExtension(const std::string& name) { return name; }

    // The kind of build
    static inline int32_t APPLI_TYPE = APPLITYPE_ANDROID, Platform = Platforms::Android;
    static inline int32_t BUILD_TYPE = 0;
    static inline bool ORRIN_EDITOR = false, DEBUG = false, PTW = false;

    // For developers
    static inline bool PRINT = false, COUNT_ENABLE = false, DEBUG_CMD = false,
                       DEBUG_CMD_DEV = false, SHOW_FPS = false, DEBUG_FAST = false,
                       USE_UNUSE_CHECK = false, SHOW_DEBUG = false, SHOW_GUIDEPOINT = false,
                       MUTE_SE = false, DEBUG_SLOW = false, DEBUG_MONEYUP = false,
                       FPS_UNLIMITED = false, LOWDEPTH_TEST = false, DEBUGWINDOW_LITE = false,
                       SHOW_MEM = false, DEBUG_SEND_SC = false;

    // Who the application is
    static inline int32_t APPLI_VERSION = 209, PID = 72;
    static std::string APP_ID, UID, APPLI_NAME, OUTPUT_CSV_NAME;

    // Language: -1 lets the device decide, 0 Japanese, 1 English
    static inline int32_t LANGUAGE = -1;
    static inline bool TRANSLATE = true, LANG_EN_ENABLE = true, LANG_CN_ENABLE = false,
                       LANG_TW_ENABLE = false, LANG_KR_ENABLE = false, LANG_TH_ENABLE = false,
                       LOCALIZE_FONT_SCALE = false, SAVEDATA_LOCALIZE = false;

    // The shell
    static inline bool FAST_LOADER = true, FULLSCREEN = false, LANDSCAPE_GAME = false,
                       FRAMEWORK = false, MULTIPLE_PACKAGE = false, MULTI_USER_ENABLE = false,
                       GUI_DIALOG = false, GUI_INPUTPANEL = false, FORM_LANGUAGESELECT = false,
                       ICLOUD = true;
    static std::string ROOT_FOLDER;  // of the saves, ends with "/" unless empty
    static std::vector<std::string> SKIP_OVERRIDE_STATIC_FIELD_NAMES;

    // The strip of the house banner
    static inline bool ADMOB_ENABLE = true;
    static inline int32_t AD_SIZE = 0, AD_LOCATION = 0;
    static std::string AD_UNIT_ID;

    // Servers: this build has none
    static inline bool INTERNET = true, POST_MARK = true, TRACE_URL = true, HTTPS = false;
    static std::string URL_SITE, URL_STORE, URL_PACKAGE, NUMB_SERVER, TOVAN_ACOUNT_SERVER,
        URL_SERVER, URL_SCRIPT, CGI_COMMON_QUERY, URL_REGIST_SCORE, URL_GET_SCORE, URL_RANKING,
        URL_DATA;
    static std::string URL_LANGPACK;             // a page about language packs; empty: none
    static inline bool LANGPACK_SERVER = false;  // there is one that takes templates

    // Counted while painting, with COUNT_ENABLE; checkCount is the number of the painted frame, always.
    static inline int32_t checkCount = 0, drawImageCount = 0, drawShapeCount = 0,
                          drawStringCount = 0, drawImageArea = 0, drawSourceImageArea = 0,
                          createImageArea = 0;

protected:
    virtual void Apply() = 0;
};

}  // namespace tovan::common::cfg
