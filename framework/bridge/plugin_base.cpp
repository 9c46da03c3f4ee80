// The plugin of this machine, and the way to whichever plugin is in its place.
#include "framework/bridge/plugin_base.h"

#include <algorithm>

#include "framework/core/config.h"
#include "framework/core/log.h"
#include "framework/shell/app/i_application.h"

namespace tovan::orrin::native {

namespace {

Plugin* replacement = nullptr;

/// Questions, and what the shell does at every start and pause: a log of these would tell nothing.
bool IsRoutine(std::string_view method) {
    constexpr std::string_view BEGINNINGS[] = {"get",  "is",     "has",    "check",
                                               "init", "finish", "cancel", "setNotification"};
    return std::ranges::any_of(BEGINNINGS, [&](auto word) { return method.starts_with(word); });
}

}  // namespace

// ---- Plugin

Plugin& Plugin::Current() {
    static Plugin machine;
    return replacement ? *replacement : machine;
}

void Plugin::Replace(Plugin* plugin) { replacement = plugin; }

JavaValue Plugin::Call(const JavaObject&, std::string_view method, const JavaArgs&) {
    if (method == "hasPermission") return true;
    // Without the arguments: they may hold the player's ids.
    if (!IsRoutine(method)) Log::Info("[TovanPlugin] not on this machine: " + std::string(method));
    return {};
}

JavaValue Plugin::Get(const JavaObject&, std::string_view) { return {}; }

JavaHandle Plugin::New(const std::string& className, const JavaArgs&) {
    return MakeRef<JavaObject>(className);
}

// ---- PluginBase

bool PluginBase::OnDevice() {
    return Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && !Config::ORRIN_EDITOR;
}

JavaHandle PluginBase::New(const std::string& className, const JavaArgs& args) {
    return IApplication::RunOnUiThread([&] { return Plugin::Current().New(className, args); },
                                       true);
}

JavaHandle PluginBase::CurrentActivity() {
    if (!OnDevice()) return nullptr;
    return IApplication::RunOnUiThread([] { return Plugin::Current().CurrentActivity(); }, true);
}

JavaValue PluginBase::Invoke(const JavaHandle& target, std::string_view method,
                             const JavaArgs& args) {
    return IApplication::RunOnUiThread(
        [&] { return Plugin::Current().Call(*target, method, args); }, true);
}

JavaValue PluginBase::Read(const JavaHandle& target, std::string_view field) {
    return IApplication::RunOnUiThread([&] { return Plugin::Current().Get(*target, field); }, true);
}

void PluginBase::ThrowWrongType(std::string_view name) {
    throw IllegalArgumentException("The plugin's " + std::string(name) + " has another type.");
}

// ---- AsyncThread

std::optional<std::string> AsyncThread::CallStatic(const JavaHandle& javaClass,
                                                   std::string_view methodName,
                                                   const JavaArgs& args) {
    if (!PluginBase::OnDevice()) return std::nullopt;
    const auto task = PluginBase::CallStatic<JavaHandle>(javaClass, methodName, args);
    if (!task) return std::nullopt;
    // No pause of its own: from a worker each question waits for the main thread.
    while (PluginBase::Call<bool>(task, "isRunning")) {}
    return PluginBase::Call<std::optional<std::string>>(task, "getResult");
}

}  // namespace tovan::orrin::native
