#include "framework/storage/player_prefs.h"

#include "framework/core/config.h"
#include "framework/core/string_util.h"
#include "framework/storage/on_disk.h"
#include "host/host.h"

namespace tovan::orrin::io {

namespace {

host::Prefs& Store() { return *host::get().prefs; }

std::string Full(const std::string& key) {
    if (!Config::ROOT_FOLDER.empty()) {
        return StringUtil::Replace(Config::ROOT_FOLDER, "/", "_") + key;
    }
    return (Config::MULTIPLE_PACKAGE ? "root_" : "") + key;
}

}  // namespace

bool PlayerPrefs::HasKey(const std::string& key) {
    return Store().text(Full(key)) || Store().number(Full(key));
}

std::string PlayerPrefs::GetString(const std::string& key, const std::string& other) {
    return Store().text(Full(key)).value_or(other);
}

int32_t PlayerPrefs::GetInt(const std::string& key, int32_t other) {
    return Store().number(Full(key)).value_or(other);
}

void PlayerPrefs::SetString(const std::string& key, const std::string& value) {
    Store().set(Full(key), value);
}

void PlayerPrefs::SetInt(const std::string& key, int32_t value) { Store().set(Full(key), value); }

void PlayerPrefs::DeleteKey(const std::string& key) { Store().remove(Full(key)); }

void PlayerPrefs::Save() {
    OnDisk([] { Store().save(); });
}

}  // namespace tovan::orrin::io
