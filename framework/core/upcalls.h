// What core and storage need from the modules above them. Each owner sets its functions once at start, before
// there are workers; until then the neutral answers below hold.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "framework/core/java/ref.h"

namespace tovan::orrin::util {

struct Upcalls {
    /// Language: the text in the player's language.
    std::function<std::string(const std::string& text)> translate = [](auto& text) { return text; };
    /// Language: an archive's text file after a loaded language pack has changed it.
    std::function<Bytes(const std::string& entry, Bytes bytes)> convert = [](auto&, Bytes bytes) {
        return bytes;
    };
    /// Language: folders that are searched before the packaged files' top one, for the calling thread.
    std::function<std::vector<std::string>()> folders = [] { return std::vector<std::string>(); };
    /// Shell: runs the task on the main thread and returns when it is done.
    std::function<void(const std::function<void()>& task)> onMain = [](auto& task) { task(); };
    /// Shell: objects that are saved as a number.
    std::function<int32_t(const Ref<ISerializable>& object)> toId = [](auto&) { return -1; };
    std::function<Ref<ISerializable>(int32_t id)> fromId = [](int32_t) { return nullptr; };
    /// Shell: the folder of the saves. At first the host's folder for data.
    std::function<std::string()> dataPath = HostDataPath;
    /// Online: asks the server and calls ClockTime::SetTime; throws when that fails. None: no server.
    std::function<void()> serverTime;

    static Upcalls& Get();
    static std::string HostDataPath();
};

}  // namespace tovan::orrin::util
