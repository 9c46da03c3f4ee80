/*
 * Fills in the framework's settings for this game, with most of the developer's switches following
 * from the one build constant DEBUG.
 */
#include "game/state/app/my_config.h"

#include "framework/online/server_settings.h"
#include "game/state/game_constants.h"

namespace vadrin::cfg {

const bool MyConfig::DEBUG = VADRIN_DEVELOPER;

void MyConfig::Apply() {
    const bool aids = DEBUG && !PTW;
    // The plain name is MyConfig's own constant, which hides the setting of the same name in the
    // base. Without the qualifier this would assign to a constant and not compile.
    Config::DEBUG = DEBUG;
    Config::PTW = PTW;
    COUNT_ENABLE = PRINT = DEBUG_CMD = DEBUG_CMD_DEV = SHOW_FPS = DEBUG_FAST = DEBUG;
    USE_UNUSE_CHECK = SHOW_DEBUG = MUTE_SE = SHOW_GUIDEPOINT = DEBUG_SLOW = DEBUG_MONEYUP = aids;
    DEBUG_SEND_SC = SHOW_MEM = FPS_UNLIMITED = ORRIN_EDITOR = false;
    Config::DEBUGWINDOW_LITE = DEBUGWINDOW_LITE;

    APPLI_VERSION = main::GameConstants::APPLI_VERSION;
    Config::PID = PID;
    Config::UID = UID;
    APPLI_NAME = "Vadrin_enL";
    OUTPUT_CSV_NAME = "Vadrin Village";
    LANGUAGE = -1;
    LOCALIZE_FONT_SCALE = false;

    LOWDEPTH_TEST = FULLSCREEN = false;
    ICLOUD = true;
    tovan::orrin::ServerSettings::Load();
    ADMOB_ENABLE = !URL_SITE.empty();  // the banner's pictures lead there
    AD_SIZE = 0;
    HTTPS = false;
    TRACE_URL = true;
}

}  // namespace vadrin::cfg
