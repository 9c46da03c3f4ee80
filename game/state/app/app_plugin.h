// What the game itself asks of a phone, beside the framework's plugin. On a machine that is none, all of
// it is without effect.
#pragma once
#include <string>

#include "framework/bridge/plugin_base.h"
#include "game/names.h"

namespace vadrin::native {

class AppPlugin {
public:
    static void Init(int language, bool log) { Call("plugin.Config", "init", {language, log}); }
    static void Finish() { Call("plugin.Config", "finish", {}); }
    static void LaunchMailer(const std::string& subject, const std::string& text) {
        Call("plugin.Utility", "launchMailer", {subject, text});
    }

private:
    static void Call(const std::string& className, std::string_view method, const JavaArgs& args) {
        PluginBase::CallStatic(PluginBase::FindClass(className), method, args);
    }
};

}  // namespace vadrin::native
