// What only a phone can do: notifications, permissions, other applications. All of it is the plugin's work.
#include "framework/bridge/plugin_base.h"
#include "framework/bridge/tovan_plugin.h"
#include "framework/core/bundle.h"
#include "framework/core/config.h"
#include "framework/core/java/j_system.h"
#include "framework/core/log.h"
#include "framework/core/string_util.h"
#include "framework/online/tovan_club.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"

namespace tovan::orrin::native {

namespace {

using Text = TovanPlugin::Text;

constexpr char INTENT[] = "android.content.Intent";
constexpr int32_t GROUPCHAT_DATA_VERSION = 100;

// The plugin is asked only if there is an intent at all; otherwise the answer is nullopt without a
// second call.
Text AboutIntent(std::string_view question) {
    return TovanPlugin::HasIntent() ? PluginBase::CallUtility<Text>(question) : std::nullopt;
}

/// Other applications get a file only by an address that this one grants them.
void AttachPicture(const JavaHandle& intent, const JavaHandle& activity, const std::string& path) {
    const auto context = PluginBase::Call<JavaHandle>(activity, "getApplicationContext");
    // The authority has to match the one that the application's manifest declares for its
    // provider: for the package "com.example.game" it is "com.example.game.fileprovider".
    const std::string authority =
        PluginBase::Call<std::string>(context, "getPackageName") + ".fileprovider";
    // FileProvider turns only files below its configured folders into an address and throws for
    // others, so the picture must lie in one of those.
    const auto address = PluginBase::CallStatic<JavaHandle>(
        PluginBase::FindClass("android.support.v4.content.FileProvider"), "getUriForFile",
        {context, authority, PluginBase::New("java.io.File", {path})});
    // Without this flag the receiving application gets the address but may not read the file
    // behind it.
    PluginBase::Call(intent, "addFlags",
                     {PluginBase::GetStatic<int32_t>(PluginBase::FindClass(INTENT),
                                                     "FLAG_GRANT_READ_URI_PERMISSION")});
    PluginBase::Call(intent, "putExtra", {"android.intent.extra.STREAM", address});
}

}  // namespace

// ---- Start and end

void TovanPlugin::Init(int language, bool log) {
    // This comes before the device test, so the remembered facts are dropped on every platform.
    ForgetFacts();
    if (!PluginBase::OnDevice()) return;
    JavaArgs args{language, log};
    // The Java side has to offer init with two arguments, and with a third, the application's id,
    // for a SUGO build.
    if (Config::BUILD_TYPE == Config::BUILDTYPE_SUGO) args.emplace_back(Config::APP_ID);
    PluginBase::CallStatic(PluginBase::FindClass(Plugin::CONFIG), "init", args);
}

void TovanPlugin::Finish() {
    if (PluginBase::OnDevice())
        PluginBase::CallStatic(PluginBase::FindClass(Plugin::CONFIG), "finish");
}

void TovanPlugin::SetResult(int resultCode, const std::vector<std::array<std::string, 2>>& extras) {
    // The extras travel as one text. {"a", "1"} and {"b", "2"} become a = "1"  , b = "2" with a
    // space after each closing quote. Quotes inside a value get a backslash, so that they don't
    // end it early.
    std::string list;
    for (const auto& [key, value] : extras) {
        if (!list.empty()) list += " , ";
        list += key + " = \"" + util::StringUtil::Replace(value, "\"", "\\\"") + "\" ";
    }
    PluginBase::CallUtility("setResult", {resultCode, list});
}

// ---- Notifications

void TovanPlugin::SendNotification(int64_t delay, const std::string& text,
                                   const std::string& option) {
    IApplication::RunOnUiThread(
        [&] {
            // The plugin gets a point in time, not a span: at 1,000,000 ms a delay of 5,000 is
            // sent as 1,005,000. The clock is read inside the lambda, so the delay counts from the
            // moment the UI thread gets to it.
            PluginBase::CallUtility("sendNotification",
                                    {JSystem::CurrentTimeMillis() + delay, text, option});
        },
        true);
}

void TovanPlugin::CancelNotifications(bool notify, bool alarm) {
    // With neither kind selected there is nothing to cancel, and the call is spared.
    if (notify || alarm) PluginBase::CallUtility("cancelNotifications", {notify, alarm});
}
std::vector<std::string> TovanPlugin::GetNotificationData() {
    return PluginBase::CallUtility<std::vector<std::string>>("getNotificationData");
}
void TovanPlugin::RemoveNotificationData() { PluginBase::CallUtility("removeNotificationData"); }
void TovanPlugin::SetNotificationFilter(int level) {
    PluginBase::CallUtility("setNotificationFilter", {level});
}
int TovanPlugin::GetNotificationFilter() {
    // The round brackets make a list of one empty argument; braces would pass the number 1
    // instead.
    return PluginBase::CallUtility<int32_t>("getNotificationFilter", JavaArgs(1));  // takes a null
}
void TovanPlugin::SetNotificationBackground(bool enable) {
    PluginBase::CallUtility("setNotificationBackground", {enable});
}
Text TovanPlugin::GetGCMRegistrationId() {
    return PluginBase::CallUtility<Text>("getGCMRegistrationId");
}
void TovanPlugin::SetGCMRegistrationId(const std::string& regId) {
    PluginBase::CallUtility("setGCMRegistrationId", {regId});
}
bool TovanPlugin::CheckPlayServices() { return PluginBase::CallUtility<bool>("checkPlayServices"); }

// ---- Permissions

void TovanPlugin::RequestPermission(const std::string& name, bool changeReboot) {
    // This way goes through the application, without an explaining text and without a callback,
    // and does nothing while there is no current application. RequestPermission2 asks the plugin
    // directly.
    if (IApplication* app = IApplication::GetCurrentApp()) {
        app->RequestPermission(name, std::nullopt, changeReboot, nullptr);
    }
}
void TovanPlugin::RequestPermission2(const std::string& name) {
    // An empty name stands for "no permission needed" in this group: nothing is requested here,
    // HasPermission says yes and CheckPermissionConfirmAfter says no.
    if (!name.empty()) PluginBase::CallUtility("requestPermission", {name});
}
bool TovanPlugin::HasPermission(const std::string& name) {
    // Off the device a permission counts as granted, so that code which depends on one can go on
    // there. The order of the tests keeps the plugin from being called in those cases.
    return name.empty() || !PluginBase::OnDevice() ||
           PluginBase::CallUtility<bool>("hasPermission", {name});
}
bool TovanPlugin::CheckPermissionConfirmAfter(const std::string& name) {
    return !name.empty() && PluginBase::CallUtility<bool>("checkPermissionConfirmAfter", {name});
}
void TovanPlugin::LaunchSetting() { PluginBase::CallUtility("launchSetting"); }
void TovanPlugin::ShowDetailsSettings() { PluginBase::CallUtility("showDetailsSettings"); }

// ---- Other applications

bool TovanPlugin::IsInstalledApplication(const std::string& package) {
    return PluginBase::CallUtility<bool>("isInstalledApplication", {package});
}
Text TovanPlugin::InstalledApplicationList() {
    return PluginBase::CallUtility<Text>("installedApplicationList");
}

bool TovanPlugin::LaunchApplication(const std::string& package, const std::string& args,
                                    bool notInstalledMarket) {
    // Off the device the market page isn't opened either, whatever notInstalledMarket says.
    if (!PluginBase::OnDevice()) return false;
    const bool launched = PluginBase::CallUtility<bool>("launchApplication", {package, args});
    // Opening the page doesn't change the result: it stays false, as the application itself was
    // not started.
    if (!launched && notInstalledMarket) Canvas::OpenBrowser("market://details?id=" + package);
    return launched;
}

std::array<Text, 3> TovanPlugin::LaunchBonusFlow(const std::string& data, int requestCode) {
    const Text list = AsyncThread::CallStatic(PluginBase::FindClass(Plugin::UTILITY),
                                              "launchBonusFlowAsync", {data, requestCode});
    // No reply at all is reported in the same three-part shape as a reply, with "-2" in the first
    // place, so callers need no separate case.
    if (!list) return {"-2", "", std::nullopt};
    std::vector<Text> fields = StringUtil::GetStrArray(*list);
    // A short reply is filled up with nullopt and a long one cut, so the three indices below are
    // valid for whatever came back.
    fields.resize(3);
    // An empty third field counts as missing: the reply "0","ok","" becomes {"0", "ok", nullopt}.
    // The first two fields keep the difference between empty and missing.
    if (fields[2] == "") fields[2].reset();
    return {fields[0], fields[1], fields[2]};
}

JavaHandle TovanPlugin::CreateGroupChatIntent(const std::string& data, int type, int) {
    if (!PluginBase::OnDevice()) return nullptr;
    const JavaHandle intents = PluginBase::FindClass(INTENT);
    // A type other than chat and ranking opens the application in the ordinary way, with Android's
    // own main action.
    const std::string action = type == GroupChatManager::TYPE_CHAT
                                   ? "net.pellwick.android.GROUPCHAT_CHAT"
                               : type == GroupChatManager::TYPE_RANKING
                                   ? "net.pellwick.android.GROUPCHAT_RANKING"
                                   : PluginBase::GetStatic<std::string>(intents, "ACTION_MAIN");
    // Android honours the clearing of the task only together with the new-task flag, so the two
    // have to stay combined.
    const int32_t flags = PluginBase::GetStatic<int32_t>(intents, "FLAG_ACTIVITY_NEW_TASK") |
                          PluginBase::GetStatic<int32_t>(
                              PluginBase::FindClass("android.support.v4.content.IntentCompat"),
                              "FLAG_ACTIVITY_CLEAR_TASK");
    JavaHandle intent = PluginBase::New(INTENT, {action});
    // Naming the class makes the intent explicit: only this one activity can take it, which is
    // what LaunchGroupChat's query relies on.
    PluginBase::Call(intent, "setClassName",
                     {TovanClub::PACKAGE_NAME, TovanClub::GROUPCHAT_CLASS_NAME});
    PluginBase::Call(intent, "setFlags", {flags});
    PluginBase::Call(intent, "putExtra",
                     {"net.pellwick.android.GroupChatDataVersion", GROUPCHAT_DATA_VERSION});
    PluginBase::Call(intent, "putExtra", {"net.pellwick.android.GroupChatData", data});
    return intent;
}

void TovanPlugin::LaunchGroupChat(const std::string& data, int type, int number) {
    // Off the device there is no activity, and control goes straight to the page at the end, so
    // the null intent that CreateGroupChatIntent returns there is not used.
    if (const JavaHandle activity = PluginBase::CurrentActivity()) {
        const JavaHandle intent = CreateGroupChatIntent(data, type, number);
        const auto packages = PluginBase::Call<JavaHandle>(activity, "getPackageManager");
        // Android is asked beforehand who would take the intent, because startActivity throws if
        // nobody does. An empty list leads to the page below, and if that has no address either,
        // nothing happens.
        const auto takers =
            PluginBase::Call<JavaHandle>(packages, "queryIntentActivities", {intent, 0});
        if (!PluginBase::Call<bool>(takers, "isEmpty"))
            return PluginBase::Call(activity, "startActivity", {intent});
    }
    // The membership app is not there: its page tells how to get it.
    if (const std::string page = TovanClub::GetSiteUrl(); !page.empty()) Canvas::OpenBrowser(page);
}

bool TovanPlugin::CloseTovanClub() {
    // The editor reports success without a call, as there is no other application to close there.
    return Config::ORRIN_EDITOR || PluginBase::CallUtility<bool>("closeTovanClub");
}

void TovanPlugin::ShowShareChooser(const std::string& text, const std::string& url,
                                   const std::string& imagePath) {
    // The calls below need a running activity, both to reach the application's context and to open
    // the chooser.
    const JavaHandle activity = PluginBase::CurrentActivity();
    if (!activity) {
        Log::Info("[TovanPlugin] not on this machine: sharing");
        return;
    }
    const JavaHandle intent = PluginBase::New(INTENT);
    PluginBase::Call(intent, "setAction", {"android.intent.action.SEND"});
    // The type decides which applications the chooser offers, so it follows the picture and not
    // the text, even when both are sent.
    PluginBase::Call(intent, "setType", {imagePath.empty() ? "text/plain" : "image/png"});
    // A tab parts the text from the address: "Hi" with an address becomes "Hi", a tab and the
    // address. If both are empty, no text is attached at all.
    const std::string message = url.empty() ? text : text + "\t" + url;
    if (!message.empty())
        PluginBase::Call(intent, "putExtra", {"android.intent.extra.TEXT", message});
    if (!imagePath.empty()) AttachPicture(intent, activity, imagePath);
    const auto chooser = PluginBase::CallStatic<JavaHandle>(PluginBase::FindClass(INTENT),
                                                            "createChooser", {intent, ""});
    PluginBase::Call(chooser, "putExtra", {"android.intent.extra.EXTRA_INITIAL_INTENTS", intent});
    PluginBase::Call(activity, "startActivity", {chooser});
}

// ---- How this application was installed and started

Text TovanPlugin::GetInstallReferrer(const Text& key) {
    const Text referrer = PluginBase::CallUtility<Text>("getInstallReferrer");
    // Without a key the whole referrer is returned, and a missing referrer stays nullopt with or
    // without one.
    if (!referrer || !key) return referrer;
    // Goes through pairs such as "a=1&b=2". For the key "b" the first round finds "a", cuts off
    // "a=1&" and leaves "b=2", whose value "2" is returned. The first match wins if a key occurs
    // twice, and the value comes back without percent decoding.
    for (std::string_view rest = *referrer;;) {
        const size_t equals = rest.find('=');
        // This also ends the loop: after the last pair the rest is empty and has no "=".
        if (equals == rest.npos) return std::nullopt;
        // The last pair has no "&" behind it; find then gives npos, which the minimum turns into
        // the end of the text. The search starts at the "=", so a further "=" stays part of the
        // value.
        const size_t end = std::min(rest.find('&', equals), rest.size());
        if (util::StringUtil::Trim(rest.substr(0, equals)) == *key)
            return std::string(rest.substr(equals + 1, end - equals - 1));
        // After the last pair end + 1 lies one past the text, and remove_prefix must not be given
        // more than there is.
        rest.remove_prefix(std::min(end + 1, rest.size()));
    }
}

std::string TovanPlugin::GetLaunchArguments() {
    return PluginBase::CallUtility<std::string>("getLaunchArguments");
}
bool TovanPlugin::HasIntent() { return PluginBase::CallUtility<bool>("hasIntent"); }
Text TovanPlugin::GetIntentAction() { return AboutIntent("getIntentAction"); }
Text TovanPlugin::GetIntentPackage() { return AboutIntent("getIntentPackage"); }
Text TovanPlugin::GetIntentScheme() { return AboutIntent("getIntentScheme"); }

std::shared_ptr<Bundle> TovanPlugin::GetIntentExtras() {
    if (!HasIntent()) return nullptr;
    // The extras arrive as one text, which Bundle takes apart; nullptr tells a caller that there
    // was no intent, as opposed to one without extras.
    return std::make_shared<Bundle>(PluginBase::CallUtility<std::string>("getIntentExtras"));
}

}  // namespace tovan::orrin::native
