/*
 * Puts a game's settings in force and can bring earlier ones back. The settings are static
 * members, and a table of their names and addresses lets Create() and Snapshot() treat them alike:
 * Keep() copies a value and returns a function that writes it back. Create() collects such
 * functions before the game assigns its values and runs them afterwards. Init() builds server
 * addresses from the result, so it has to come after Create().
 */
#include "framework/core/config.h"

#include <algorithm>
#include <functional>
#include <variant>

#include "framework/core/java/j_system.h"

namespace tovan::common::cfg {

// Not inline: every file that reads a switch would get the code that makes them all.
std::string Config::UID = "NULLGWDOCOMO", Config::APPLI_NAME = "Vadrin_enL",
            Config::OUTPUT_CSV_NAME = "Vadrin Village";
std::string Config::APP_ID, Config::ROOT_FOLDER, Config::AD_UNIT_ID, Config::URL_SITE,
    Config::URL_STORE, Config::URL_PACKAGE, Config::NUMB_SERVER, Config::TOVAN_ACOUNT_SERVER,
    Config::URL_SERVER, Config::URL_SCRIPT, Config::CGI_COMMON_QUERY, Config::URL_REGIST_SCORE,
    Config::URL_GET_SCORE, Config::URL_RANKING, Config::URL_DATA, Config::URL_LANGPACK;
// Names as they are spelled in FIELDS; one that isn't found there has no effect.
std::vector<std::string> Config::SKIP_OVERRIDE_STATIC_FIELD_NAMES;

namespace {

/// A field by its name, so that a child application can keep its parent's value.
struct Field {
    std::string_view name;
    // A pointer to the live static member, not a copy of its value. The three alternatives are the
    // types a setting can have; another type needs its own here.
    std::variant<bool*, int32_t*, std::string*> value;
};

// A new setting has to be entered here too, or Snapshot() won't restore it and a child can't leave
// it alone. The painting counters and the skip list itself are not in it, so they stay as they are
// when a snapshot is put back.
const Field FIELDS[] = {{"APPLI_TYPE", &Config::APPLI_TYPE},
                        {"Platform", &Config::Platform},
                        {"BUILD_TYPE", &Config::BUILD_TYPE},
                        {"ORRIN_EDITOR", &Config::ORRIN_EDITOR},
                        {"DEBUG", &Config::DEBUG},
                        {"PTW", &Config::PTW},
                        {"PRINT", &Config::PRINT},
                        {"COUNT_ENABLE", &Config::COUNT_ENABLE},
                        {"DEBUG_CMD", &Config::DEBUG_CMD},
                        {"DEBUG_CMD_DEV", &Config::DEBUG_CMD_DEV},
                        {"SHOW_FPS", &Config::SHOW_FPS},
                        {"DEBUG_FAST", &Config::DEBUG_FAST},
                        {"USE_UNUSE_CHECK", &Config::USE_UNUSE_CHECK},
                        {"SHOW_DEBUG", &Config::SHOW_DEBUG},
                        {"SHOW_GUIDEPOINT", &Config::SHOW_GUIDEPOINT},
                        {"MUTE_SE", &Config::MUTE_SE},
                        {"DEBUG_SLOW", &Config::DEBUG_SLOW},
                        {"DEBUG_MONEYUP", &Config::DEBUG_MONEYUP},
                        {"FPS_UNLIMITED", &Config::FPS_UNLIMITED},
                        {"LOWDEPTH_TEST", &Config::LOWDEPTH_TEST},
                        {"DEBUGWINDOW_LITE", &Config::DEBUGWINDOW_LITE},
                        {"SHOW_MEM", &Config::SHOW_MEM},
                        {"DEBUG_SEND_SC", &Config::DEBUG_SEND_SC},
                        {"APPLI_VERSION", &Config::APPLI_VERSION},
                        {"PID", &Config::PID},
                        {"APP_ID", &Config::APP_ID},
                        {"UID", &Config::UID},
                        {"APPLI_NAME", &Config::APPLI_NAME},
                        {"OUTPUT_CSV_NAME", &Config::OUTPUT_CSV_NAME},
                        {"LANGUAGE", &Config::LANGUAGE},
                        {"TRANSLATE", &Config::TRANSLATE},
                        {"LANG_EN_ENABLE", &Config::LANG_EN_ENABLE},
                        {"LANG_CN_ENABLE", &Config::LANG_CN_ENABLE},
                        {"LANG_TW_ENABLE", &Config::LANG_TW_ENABLE},
                        {"LANG_KR_ENABLE", &Config::LANG_KR_ENABLE},
                        {"LANG_TH_ENABLE", &Config::LANG_TH_ENABLE},
                        {"LOCALIZE_FONT_SCALE", &Config::LOCALIZE_FONT_SCALE},
                        {"SAVEDATA_LOCALIZE", &Config::SAVEDATA_LOCALIZE},
                        {"FAST_LOADER", &Config::FAST_LOADER},
                        {"FULLSCREEN", &Config::FULLSCREEN},
                        {"LANDSCAPE_GAME", &Config::LANDSCAPE_GAME},
                        {"FRAMEWORK", &Config::FRAMEWORK},
                        {"MULTIPLE_PACKAGE", &Config::MULTIPLE_PACKAGE},
                        {"MULTI_USER_ENABLE", &Config::MULTI_USER_ENABLE},
                        {"GUI_DIALOG", &Config::GUI_DIALOG},
                        {"GUI_INPUTPANEL", &Config::GUI_INPUTPANEL},
                        {"FORM_LANGUAGESELECT", &Config::FORM_LANGUAGESELECT},
                        {"ICLOUD", &Config::ICLOUD},
                        {"ROOT_FOLDER", &Config::ROOT_FOLDER},
                        {"ADMOB_ENABLE", &Config::ADMOB_ENABLE},
                        {"AD_SIZE", &Config::AD_SIZE},
                        {"AD_LOCATION", &Config::AD_LOCATION},
                        {"AD_UNIT_ID", &Config::AD_UNIT_ID},
                        {"INTERNET", &Config::INTERNET},
                        {"POST_MARK", &Config::POST_MARK},
                        {"TRACE_URL", &Config::TRACE_URL},
                        {"HTTPS", &Config::HTTPS},
                        {"URL_SITE", &Config::URL_SITE},
                        {"URL_STORE", &Config::URL_STORE},
                        {"URL_PACKAGE", &Config::URL_PACKAGE},
                        {"NUMB_SERVER", &Config::NUMB_SERVER},
                        {"TOVAN_ACOUNT_SERVER", &Config::TOVAN_ACOUNT_SERVER},
                        {"URL_SERVER", &Config::URL_SERVER},
                        {"URL_SCRIPT", &Config::URL_SCRIPT},
                        {"CGI_COMMON_QUERY", &Config::CGI_COMMON_QUERY},
                        {"URL_REGIST_SCORE", &Config::URL_REGIST_SCORE},
                        {"URL_GET_SCORE", &Config::URL_GET_SCORE},
                        {"URL_RANKING", &Config::URL_RANKING},
                        {"URL_DATA", &Config::URL_DATA},
                        {"URL_LANGPACK", &Config::URL_LANGPACK},
                        {"LANGPACK_SERVER", &Config::LANGPACK_SERVER}};

// Has to be called while the old value still stands, because the copy is made here and not when
// the returned function runs.
std::function<void()> Keep(const Field& field) {
    return std::visit(
        [](auto* value) -> std::function<void()> {
            // `old` is a copy of its own, text included, so later assignments to the setting don't
            // change it. The function may run more than once and writes the same value each time.
            return [value, old = *value] { *value = old; };
        },
        field.value);
}

}  // namespace

// Takes in every setting of the table, the addresses built by Init() among them. Each call makes
// an independent set of copies.
std::function<void()> Config::Snapshot() {
    std::vector<std::function<void()>> restore;
    for (const Field& field : FIELDS) restore.push_back(Keep(field));
    // Captured by value, so the result outlives this call and can be copied freely. The order of
    // restoring doesn't matter, as each function writes a different member.
    return [restore] {
        for (const auto& field : restore) field();
    };
}

// If the skip list names PID, PID is 72 and a child's Apply() sets it to 80, it is 72 again once
// the restore loop has run. Without `child` the list isn't consulted and PID stays 80.
void Config::Create(Config& game, bool child) {
    std::vector<std::function<void()>> restore;
    for (const Field& field : FIELDS) {
        // Read before Apply() runs, so the list in force is the one from before this call. What a
        // child's Apply() puts into it counts only for a later Create().
        const auto& skipped = SKIP_OVERRIDE_STATIC_FIELD_NAMES;
        bool keep = field.name == "APPLI_TYPE" ||
                    (child && std::ranges::find(skipped, field.name) != skipped.end());
        if (keep) restore.push_back(Keep(field));
    }
    // Writes straight into the static members; the kept values come back only after it, so Apply()
    // can assign anything without regard to the skip list.
    game.Apply();
    for (const auto& field : restore) field();
    // Comes after the restoring, so a DEBUG kept from the parent decides here, and the language
    // switches turn on even where the list has just restored them.
    if (DEBUG) {
        LANG_EN_ENABLE = LANG_CN_ENABLE = LANG_TW_ENABLE = LANG_KR_ENABLE = LANG_TH_ENABLE = true;
    }
}

// Joins the parts as they are now. Whoever changes URL_SERVER, URL_SCRIPT, CGI_COMMON_QUERY or PID
// later has to call this again, or the addresses keep the old values.
void Config::Init(const std::string&) {
    // With "a=1" as the common query and a PID of 72 this is "a=1&pid=72".
    const std::string query = CGI_COMMON_QUERY + "&pid=" + std::to_string(PID);
    URL_REGIST_SCORE = URL_SERVER + URL_SCRIPT + "regist_score.php?" + query;
    URL_GET_SCORE = URL_SERVER + URL_SCRIPT + "get_score.php?" + query;
    URL_RANKING = URL_SERVER + URL_SCRIPT + "ranking.php?" + query;
    // Unlike the three above, this has neither the server nor the query in it.
    URL_DATA = URL_SCRIPT + "903/";
}

// Empty when the system has no such property.
std::string Config::GetPlatform() {
    return java::lang::JSystem::GetProperty("microedition.platform").value_or("");
}

}  // namespace tovan::common::cfg
