#include "framework/shell/app/save_folder.h"

#include <algorithm>
#include <filesystem>

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/config.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/log.h"
#include "host/host.h"

namespace tovan::orrin::ui {

namespace {

namespace fs = std::filesystem;

// On the other phone the cloud keeps a copy of the first, and none of the second.
constexpr char DOCUMENTS[] = "Documents", SUPPORT[] = "Library/Application Support";
constexpr char ENGINE_FOLDER[] = "orrin";  // in the documents, beside the saves
constexpr char NAME_FILE[] = "ppName.inf";

std::vector<fs::path> SubFolders(const fs::path& folder) {
    std::vector<fs::path> found;
    std::error_code missing;
    for (const auto& entry : fs::directory_iterator(folder, missing)) {
        if (entry.is_directory()) found.push_back(entry.path());
    }
    std::ranges::sort(found);
    return found;
}

/// Saves that lie alone beside the engine's folder are this program's, whatever their folder is called.
fs::path FindSaves(const fs::path& documents, const fs::path& expected) {
    fs::create_directories(documents / ENGINE_FOLDER);
    const std::vector<fs::path> folders = SubFolders(documents);
    fs::path effective;
    for (size_t i = 0; i < folders.size(); ++i) {
        Log::Info("    dirs[" + std::to_string(i) + "]" + folders[i].string());
        if (folders[i].filename() == ENGINE_FOLDER) continue;
        effective = folders[i];
        Log::Info("    effectivePath    Set[" + effective.string() + "]");
    }
    if (folders.size() == 1) return documents / ("gm" + std::to_string(Config::PID));
    if (folders.size() != 2) return expected;
    Log::Info("persistent = effectivePath[" + effective.string() + "]");
    return effective;
}

/// The program's name changes with the language, so the name of its folder is written down once.
fs::path PinnedFolder(const fs::path& documents, fs::path folder) {
    auto say = [](const std::string& what, const fs::path& path) {
        Log::Info("persistent    " + what + "[" + path.string() + "]");
    };
    try {
        if (const auto name = host::readFile(documents / NAME_FILE); name && !name->empty()) {
            folder = documents / fs::path(std::string(name->begin(), name->end())).filename();
            say("Load", folder);
        }
    } catch (const std::exception& error) {
        Log::Info("保存セーブデータパスの適用に失敗しました。", &error);
    }
    try {
        const bool exists = fs::is_directory(folder);
        say(exists ? "Already" : "Not Found", folder);
        if (!exists) folder = FindSaves(documents, folder);
        host::writeFile(documents / NAME_FILE, StringEx::GetBytes(folder.filename().string()));
        say("Write", folder.filename());
    } catch (const std::exception& error) {
        Log::Info("新しいセーブデータパスの適用に失敗しました。", &error);
    }
    return folder;
}

/// The folder that holds the saves afterwards.
fs::path Migrate(const fs::path& old, const fs::path& fresh) {
    if (SubFolders(old).empty() || !SubFolders(fresh).empty()) return fresh;
    std::error_code ignored;
    try {
        fs::create_directories(fresh);
        fs::copy(old, fresh, fs::copy_options::recursive);
    } catch (const std::exception& error) {
        Log::Info("移行に失敗しました。", &error);
        fs::remove_all(fresh, ignored);
        return old;
    }
    fs::remove_all(old, ignored);  // even if only a part of it goes, the copy is the whole one
    return fresh;
}

}  // namespace

std::optional<std::string> ChooseSaveFolder() {
    const fs::path data = host::get().files->data();
    if (Config::ORRIN_EDITOR) return data / Config::APPLI_NAME;
    if (Config::MULTI_USER_ENABLE && !TovanPlugin::IsOwner()) {
        return data / "user" / std::to_string(TovanPlugin::GetSerialNumberForUser());
    }
    if (Config::APPLI_TYPE != Config::APPLITYPE_IPHONE) return std::nullopt;

    fs::path shared = data / DOCUMENTS / Config::APPLI_NAME;
    if (Config::LANGUAGE == -1) shared = PinnedFolder(data / DOCUMENTS, shared);
    const fs::path local = data / SUPPORT;
    const fs::path folder = Config::ICLOUD ? Migrate(local, shared) : Migrate(shared, local);
    Log::Info("[DataPath] " + folder.string());
    return folder;
}

}  // namespace tovan::orrin::ui
