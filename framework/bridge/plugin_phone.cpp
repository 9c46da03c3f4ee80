// What only a phone can do. There is nobody to ask, so each call is logged and answered like a refusal.
#include "framework/bridge/tovan_plugin.h"
#include "framework/core/bundle.h"
#include "framework/core/log.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"

namespace tovan::orrin::native {

namespace {

void LogMissing(const std::string& what) {
    Log::Info("[TovanPlugin] not on this machine: " + what);
}

}  // namespace

void TovanPlugin::SendNotification(int64_t, const std::string& text, const std::string&) {
    LogMissing("notification " + text);
}
void TovanPlugin::CancelNotifications(bool, bool) {}
void TovanPlugin::SetNotificationFilter(int) {}
int TovanPlugin::GetNotificationFilter() { return 0; }

void TovanPlugin::RequestPermission(const std::string& name, bool changeReboot) {
    if (IApplication* app = IApplication::GetCurrentApp()) {
        app->RequestPermission(name, std::nullopt, changeReboot, nullptr);
    }
}

TovanPlugin::Permissions& TovanPlugin::GetPermissions() {
    static Permissions permissions;
    return permissions;
}
void TovanPlugin::RequestPermission2(const std::string& name) {
    if (!name.empty()) GetPermissions().request(name);
}
bool TovanPlugin::HasPermission(const std::string& name) {
    return name.empty() || GetPermissions().has(name);
}
bool TovanPlugin::CheckPermissionConfirmAfter(const std::string& name) {
    return !name.empty() && GetPermissions().refusedForGood(name);
}
void TovanPlugin::LaunchSetting() { LogMissing("settings"); }
void TovanPlugin::ShowDetailsSettings() { LogMissing("settings of the application"); }

bool TovanPlugin::LaunchApplication(const std::string& package, const std::string&,
                                    bool notInstalledMarket) {
    LogMissing("application " + package);
    if (notInstalledMarket) Canvas::OpenBrowser("market://details?id=" + package);
    return false;
}

std::string TovanPlugin::GetLaunchArguments() { return {}; }

std::array<TovanPlugin::Text, 3> TovanPlugin::LaunchBonusFlow(const std::string&, int) {
    return {"-2", "", std::nullopt};
}

void TovanPlugin::LaunchGroupChat(const std::string&, int, int) { LogMissing("group chat"); }
TovanPlugin::Text TovanPlugin::GetInstallReferrer(const Text&) { return std::nullopt; }

void TovanPlugin::ShowShareChooser(const std::string& text, const std::string& url,
                                   const std::string&) {
    LogMissing("sharing " + text + " " + url);
}

std::shared_ptr<Bundle> TovanPlugin::GetIntentExtras() { return nullptr; }

}  // namespace tovan::orrin::native
