#include "framework/core/log.h"

#include <mutex>

#include "framework/core/config.h"
#include "framework/core/java/exceptions.h"
#include "host/host.h"

namespace tovan::orrin::util {

namespace {

constexpr int64_t REPEAT_MS = 1000;

std::mutex lock;
std::function<void(const std::string&)> listening;
std::map<std::string, int64_t> lastAlways;  // text, when: only those of the last second

std::map<std::string, int32_t> drawCalls;
std::vector<Log::MeshRecord> meshes;

void Write(std::string_view line) noexcept {
    try {
        if (auto& log = host::get().log) log(line);
    } catch (...) {  // nobody is left to tell
    }
}

bool SaidJustNow(const std::string& text) {
    int64_t now = host::get().clock->steady();
    std::lock_guard guard(lock);
    std::erase_if(lastAlways, [&](auto& said) { return now - said.second >= REPEAT_MS; });
    return !lastAlways.emplace(text, now).second;
}

}  // namespace

void Log::Println(std::string_view text) {
    if (Config::PRINT) Write(text);
}

std::string Log::Info(std::string_view text, const std::exception* error) {
    std::string line = (error ? TypeNameOf(*error) + ":" : "") + std::string(text);
    Println(error ? line + ": " + error->what() : line);
    return line;
}

void Log::Info(const std::exception& error) { Println(TypeNameOf(error) + ":" + error.what()); }

std::string Log::Error(std::string_view text, const std::exception* error) {
    std::string line = Info(text, error);
    try {
        std::unique_lock guard(lock);
        auto listener = listening;
        guard.unlock();
        if (listener) listener(line);
    } catch (const std::exception& inner) { Info(inner); }
    return line;
}

void Log::SetListener(std::function<void(const std::string&)> listener) {
    std::lock_guard guard(lock);
    listening = std::move(listener);
}

void Log::Always(const std::string& text) {
    try {
        if (SaidJustNow(text)) return;
    } catch (...) {  // without a clock, rather twice than not at all
    }
    Write(text);
}

void Log::AddLogDrawCall(const std::optional<std::string>& name, int32_t count) {
    if (name) drawCalls[*name] += count;
}

std::map<std::string, int32_t> Log::EndLogDrawCall() {
    IsLoggingDrawCall = false;
    return std::exchange(drawCalls, {});
}

void Log::AddLogMesh(const std::string& image, float x, float y, float z) {
    meshes.push_back({image, x, y, z});
}

std::vector<Log::MeshRecord> Log::EndLogMesh() {
    IsLoggingMesh = false;
    return std::exchange(meshes, {});
}

}  // namespace tovan::orrin::util
