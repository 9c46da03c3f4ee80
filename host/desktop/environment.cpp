/*
 * Finds the player's data folder, language and time zone from environment variables, and asks the
 * system where these don't help for folder and zone. An unset variable counts like an empty one.
 * Language and zone end in a default, while the folder has none and throws.
 */
#include "host/desktop/environment.h"

#include <pwd.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <stdexcept>

namespace host {

namespace {

std::string variable(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

}  // namespace

// Relative folders would depend on where the game was started: they count as not set.
Path userData() {
    if (Path data = variable("XDG_DATA_HOME"); data.is_absolute()) return data / "vadrin";
    Path home = variable("HOME");
    if (!home.is_absolute())
        if (const passwd* user = ::getpwuid(::getuid())) home = user->pw_dir;
    if (!home.is_absolute())
        throw std::runtime_error("there is no home folder for saved games: name one with --data");
    return home / ".local/share/vadrin";
}

// From "ja_JP.UTF-8", "ja" and the like. "C" is no language of a player.
std::pair<std::string, std::string> userLocale() {
    std::string locale;
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (locale.empty()) locale = variable(name);
    // Without an encoding or variant the search gives npos, the largest size, and min keeps the
    // whole text.
    locale.resize(std::min(locale.size(), locale.find_first_of(".@")));
    if (locale.empty() || locale == "C" || locale == "POSIX") return {"en", "US"};
    const size_t line = std::min(locale.size(), locale.find('_'));
    // For "ja" the country is empty; min keeps the start within the text, as substr throws beyond
    // its end.
    return {locale.substr(0, line), locale.substr(std::min(locale.size(), line + 1))};
}

std::string userZone() {
    if (std::string zone = variable("TZ"); !zone.empty()) return zone;
    std::error_code error;
    std::string link = std::filesystem::read_symlink("/etc/localtime", error);
    constexpr Str FOLDER = "zoneinfo/";
    size_t at = link.find(FOLDER);
    // "/usr/share/zoneinfo/Asia/Tokyo" gives "Asia/Tokyo". Where the file is no link, the text is
    // empty and the zone UTC.
    return at == std::string::npos ? "UTC" : link.substr(at + FOLDER.size());
}

}  // namespace host
