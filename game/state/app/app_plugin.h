// What the game itself asks of a phone, beside the framework's plugin. This machine has no such side: all of it is
// without effect.
#pragma once
#include <string>

namespace vadrin::native {

class AppPlugin {
public:
    static void Init(int /*language*/, bool /*log*/) {}
    static void Finish() {}
    static void LaunchMailer(const std::string& /*subject*/, const std::string& /*text*/) {}
};

}  // namespace vadrin::native
