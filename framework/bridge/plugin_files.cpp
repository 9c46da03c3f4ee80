// Preferences, files and vibration.
#include <algorithm>
#include <cstdio>
#include <filesystem>

#include "framework/bridge/plugin_base.h"
#include "framework/bridge/tovan_plugin.h"
#include "framework/core/base64.h"
#include "framework/core/config.h"
#include "framework/core/java/j_calendar.h"
#include "framework/core/log.h"
#include "framework/core/string_util.h"
#include "framework/shell/app/i_application.h"
#include "host/host.h"

namespace tovan::orrin::native {

namespace {

// The store holds texts and can't list its keys, so bytes are kept as Base64 and the keys in an entry.
constexpr const char* KEY_LIST = "PREFERENCE_KEYS";

// The folder is relative to IApplication::GetDataPath(). SavePicture writes there and GetSdPath
// makes the same choice, so a name returned by SaveToSd leads back to its picture.
const char* SdFolder() { return Config::ORRIN_EDITOR ? "sd" : "pictures"; }

std::string DataName(const std::string& key) { return "PREFERENCE_" + key; }

// A missing entry reads as an empty text. Names come back without the prefix of DataName but with
// Config::ROOT_FOLDER in front.
std::vector<std::string> ReadKeys() {
    std::vector<std::string> keys;
    auto list = host::get().prefs->text(KEY_LIST).value_or("");
    for (const std::string& key : util::StringUtil::Split(list, "\n", true)) keys.push_back(key);
    return keys;
}

// The list is rewritten as a whole, each name closed by a line break: "a" and "b" become "a\nb\n".
// A name must therefore hold no line break of its own.
void WriteKeys(const std::vector<std::string>& keys) {
    std::string list;
    for (const std::string& key : keys) list += key + "\n";
    host::get().prefs->set(KEY_LIST, std::string_view(list));
    // This one save also covers the data entry, which the callers set or remove beforehand.
    host::get().prefs->save();
}

std::string DateText() {
    const JCalendar now = JCalendar::GetInstance();
    char text[32];
    // MONTH counts from zero, so March arrives as 2 and is written as "03".
    std::snprintf(text, sizeof text, "%04d%02d%02d-%02d%02d%02d", now.Get(JCalendar::YEAR),
                  now.Get(JCalendar::MONTH) + 1, now.Get(JCalendar::DAY_OF_MONTH),
                  now.Get(JCalendar::HOUR_OF_DAY), now.Get(JCalendar::MINUTE),
                  now.Get(JCalendar::SECOND));
    return text;
}

constexpr const char* CAPTURE_FOLDER = "tmp/capture";

/// The editor's pictures are for its user alone, who reads their place in the log: they give no name.
TovanPlugin::Text SavePicture(const char* folder, const std::string& file,
                              std::span<const uint8_t> data) {
    std::string date = DateText();
    // A file without a dot is only an extension: "png" becomes the date, a dot and "png", while
    // "shot_{date}.png" keeps its form and gets the same date filled in.
    std::string name = file.find('.') == std::string::npos ? date + "." + file : file;
    name = util::StringUtil::Replace(name, "{date}", date);
    const host::Path path = host::Path(IApplication::GetDataPath()) / folder / name;
    try {
        host::writeFile(path, data);
    } catch (const std::exception& error) {
        Log::Always(name + ": " + error.what());
        return std::nullopt;
    }
    // An empty result means a failed write only outside the editor; in the editor a successful
    // write returns nothing too.
    if (!Config::ORRIN_EDITOR) return name;
    Log::Info(path.string());
    return std::nullopt;
}

}  // namespace

void TovanPlugin::PutPreference(const std::string& key, std::span<const uint8_t> data) {
    if (!PluginBase::OnDevice()) return;
    std::string name = Config::ROOT_FOLDER + key;
    std::string text = Base64::Encode(Bytes(data.begin(), data.end()));
    // The lambda uses this method's locals by reference, so it has to finish before the method
    // returns. Reading, changing and writing the list in one go on that thread keeps two changes
    // from overwriting each other.
    IApplication::RunOnUiThread(
        [&] {
            host::get().prefs->set(DataName(name), std::string_view(text));
            std::vector<std::string> keys = ReadKeys();
            if (std::find(keys.begin(), keys.end(), name) == keys.end()) keys.push_back(name);
            WriteKeys(keys);
        },
        true);
}

std::optional<Bytes> TovanPlugin::GetPreference(const std::string& key) {
    if (!PluginBase::OnDevice()) return std::nullopt;
    auto text = IApplication::RunOnUiThread(
        [&] { return host::get().prefs->text(DataName(Config::ROOT_FOLDER + key)); }, true);
    if (!text) return std::nullopt;
    return Base64::Decode(*text);
}

void TovanPlugin::RemovePreference(const std::string& key) {
    if (!PluginBase::OnDevice()) return;
    std::string name = Config::ROOT_FOLDER + key;
    IApplication::RunOnUiThread(
        [&] {
            host::get().prefs->remove(DataName(name));
            std::vector<std::string> keys = ReadKeys();
            std::erase(keys, name);
            WriteKeys(keys);
        },
        true);
}

/// With the folder that the other operations add to them.
std::vector<std::string> TovanPlugin::GetPreferenceKeys() {
    if (!PluginBase::OnDevice()) return {};
    std::vector<std::string> keys = IApplication::RunOnUiThread(ReadKeys, true);
    // The store can hold names of several root folders. With "game/" as the root, "game/volume"
    // stays and "other/volume" goes; with an empty root, "volume" stays and names with a slash go.
    // A caller has to cut the root off before passing a name to GetPreference, which adds it
    // again.
    std::erase_if(keys, [](const std::string& key) {
        return Config::ROOT_FOLDER.empty() ? key.find('/') != std::string::npos
                                           : !key.starts_with(Config::ROOT_FOLDER);
    });
    return keys;
}

bool TovanPlugin::FileExists(const std::string& path) {
    return std::filesystem::is_regular_file(path);
}
std::optional<Bytes> TovanPlugin::ReadFile(const std::string& path) { return host::readFile(path); }

bool TovanPlugin::ExistsSaveDirectory(const std::string& name) {
    return std::filesystem::is_directory(host::get().files->data() / name);
}

void TovanPlugin::CopyDirectory(const std::string& source, const std::string& target) {
    // This test comes first so that a missing source leaves the target untouched.
    if (!std::filesystem::exists(source)) return;
    // The old target goes first: files that only it has would otherwise stay, and the copy fails
    // on a file that already exists.
    std::filesystem::remove_all(target);
    std::filesystem::copy(source, target, std::filesystem::copy_options::recursive);
}

TovanPlugin::Text TovanPlugin::SaveToSd(const std::string& file, std::span<const uint8_t> data) {
    if (!PluginBase::OnDevice() && !Config::ORRIN_EDITOR) return std::nullopt;
    return SavePicture(SdFolder(), file, data);
}

std::string TovanPlugin::GetSdPath(const std::string& name) {
    return host::Path(IApplication::GetDataPath()) / SdFolder() / name;
}

TovanPlugin::Text TovanPlugin::SaveToTmpCaptureDirectory(const std::string& file,
                                                         std::span<const uint8_t> data) {
    return Config::ORRIN_EDITOR ? SavePicture(CAPTURE_FOLDER, file, data) : std::nullopt;
}

void TovanPlugin::DeleteTmpCaptureDirectory() {
    // Removing a folder that doesn't exist is no error, so this can be called before the first
    // capture.
    if (Config::ORRIN_EDITOR)
        std::filesystem::remove_all(host::Path(IApplication::GetDataPath()) / CAPTURE_FOLDER);
}

void TovanPlugin::Vibrator(std::span<const int64_t> pattern) {
    if (!PluginBase::OnDevice()) return;
    // The second entry is the first stretch of vibration, so {0, 200, 100, 200} logs "vibrate
    // 200". A pattern of fewer than two entries logs nothing.
    if (auto& log = host::get().log; log && pattern.size() > 1)
        log("vibrate " + std::to_string(pattern[1]));
}

void TovanPlugin::LogAndroidOnly(const std::string& text) {
    if (PluginBase::OnDevice()) Log::Info(text);
}

}  // namespace tovan::orrin::native
