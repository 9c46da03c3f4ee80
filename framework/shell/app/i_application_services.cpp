// Permissions of the system, the words of the command line, and the form post to a server script.
#include <algorithm>
#include <cstdlib>

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/log.h"
#include "framework/online/http/http.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/forms/form_manager_base.h"
#include "framework/shell/panels/dialog.h"

namespace tovan::orrin::ui {

namespace {

constexpr int64_t POST_TIMEOUT = 10'000;

void ShowInfo(
    const std::string& title, const std::string& text, Dialog::OnFinishMethod then = [](int) {}) {
    Dialog dialog(Dialog::DIALOG_INFO, title);
    dialog.SetText(text);
    dialog.ShowThen(std::move(then));
}

/// How often the permission was asked for before, plus one; counts this time, too.
int CountRequest(const std::string& permissionName) {
    // Only the part after the last dot goes into the key, as in REQUEST_WRITE_EXTERNAL_STORAGE. A
    // name without a dot is used whole, since npos + 1 is 0.
    std::string key = "REQUEST_" + permissionName.substr(permissionName.rfind('.') + 1);
    host::Prefs& prefs = *host::get().prefs;
    // The first call returns 1 and stores 2, the second returns 2. A result above 1 therefore
    // means that the permission was asked for before.
    int count = prefs.number(key).value_or(1);
    prefs.set(key, count + 1);
    prefs.save();
    return count;
}

/// The server may still get what was posted, though nobody waits for its reply any more.
Routine LeaveRunning(std::unique_ptr<host::Request> request) {
    while (!request->done()) co_await NextFrame();
}

}  // namespace

// --- Permissions

void IApplication::RequestPermission(Permissions permission,
                                     const std::optional<std::string>& message, bool reboot,
                                     OnRequestPermissionResult method) {
    // Any other value of the enumeration is passed on as an empty name, for which no requests are
    // counted.
    bool known = permission == Permissions::WRITE_EXTERNAL_STORAGE;
    RequestPermission(known ? "android.permission.WRITE_EXTERNAL_STORAGE" : "", message, reboot,
                      std::move(method));
}

void IApplication::RequestPermission(const std::string& permissionName,
                                     const std::optional<std::string>& message, bool reboot,
                                     OnRequestPermissionResult method) {
    if (!CheckUiThread()) {
        // The lambda holds references to this call's arguments; they stay valid because the last
        // argument makes the call wait until the work is done.
        return RunOnUiThread([&] { RequestPermission(permissionName, message, reboot, method); },
                             true);
    }
    // A permission already held is answered at once: no message, no entry in the table and no
    // restart, even if reboot is set.
    if (TovanPlugin::HasPermission(permissionName)) {
        if (method) method(true);
        return;
    }
    // Once the player has refused for good, the system no longer asks.
    if (!permissionName.empty() && CountRequest(permissionName) > 1 &&
        TovanPlugin::CheckPermissionConfirmAfter(permissionName)) {
        // On a refusal the method's own result decides whether the error is shown; without a
        // method nothing appears.
        if (method && method(false)) ShowPermissionError(message);
        return;
    }
    if (message) ShowInfo("確認", *message);
    {
        // The request must be in the table before the system is asked, or OnPermit and OnNotPermit
        // could not find it. The lock is released before that call, as they take it themselves.
        std::lock_guard lock(permissionLock_);
        requestPermissionTable_.push_back({permissionName, reboot, std::move(method)});
    }
    TovanPlugin::RequestPermission2(permissionName);
}

/// The oldest request for the permission; none when nobody has asked.
std::optional<IApplication::RequestPermissionRecord> IApplication::TakePermissionRequest(
    const std::string& name) {
    std::lock_guard lock(permissionLock_);
    auto found = std::find_if(requestPermissionTable_.begin(), requestPermissionTable_.end(),
                              [&name](const auto& record) { return record.name_ == name; });
    if (found == requestPermissionTable_.end()) return std::nullopt;
    // Moved out and erased under the lock, so each request is answered once. The caller runs its
    // method after the lock is free, and that method may ask for another permission.
    RequestPermissionRecord record = std::move(*found);
    requestPermissionTable_.erase(found);
    return record;
}

void IApplication::OnPermit(const std::string& permissionName) {
    lastPermitPermissionName_ = permissionName;
    auto request = TakePermissionRequest(permissionName);
    if (!request) return;
    if (request->method_) request->method_(true);
    // The restart box appears if either flag is set. After a refusal only alwaysReboot_ counts,
    // and the application then leaves without a box.
    if (!request->reboot_ && !request->alwaysReboot_) return;
    ShowInfo("確認", "アプリを再起動してください。", [this](int) { LeaveForRestart(); });
}

void IApplication::LeaveForRestart() {
    FormManagerBase* forms = GetFormManager();
    if (forms) forms->RemoveAllForms();
    // A form that is still there after RemoveAllForms keeps the application from terminating.
    if (!forms || forms->GetFormsNum() == 0) Terminate();
}

void IApplication::OnNotPermit(const std::string& permissionName) {
    lastNotPermitPermissionName_ = permissionName;
    auto request = TakePermissionRequest(permissionName);
    if (!request) return;
    if (request->method_ && request->method_(false)) ShowPermissionError({});
    if (request->alwaysReboot_) LeaveForRestart();
}

void IApplication::ShowPermissionError(const std::optional<std::string>& message) {
    // Without a message the fixed text is shown and nothing more; with one, the system's settings
    // page is opened as well.
    if (!message) return ShowInfo("ｴﾗｰ", "アプリ情報>権限から権限を許可して頂く必要があります。");
    ShowInfo("確認", *message);
    TovanPlugin::ShowDetailsSettings();
}

// --- Launch arguments

std::vector<std::string> IApplication::GetLaunchArguments() {
    // Fetched and split on the first call only; later calls return copies of the same list.
    if (!launchArguments_) launchArguments_ = SplitArguments(TovanPlugin::GetLaunchArguments());
    return *launchArguments_;
}

std::vector<std::string> IApplication::SplitArguments(std::string_view text) {
    // This blank takes up several bytes in UTF-8, so it is matched and removed as a whole, while
    // all other text goes through byte by byte.
    constexpr std::string_view wideBlank = "　";
    std::vector<std::string> words;
    std::string word;
    bool quoted = false;
    // Blank words are dropped unless evenBlank is set, which happens at a closing quote. The text
    // a "b c" "" gives three words: a, b c and an empty one.
    auto endWord = [&](bool evenBlank) {
        bool blank = word.find_first_not_of(" \t\r\n") == std::string::npos;
        if (evenBlank || !blank) words.push_back(word);
        word.clear();
    };
    while (!text.empty()) {
        bool wide = text.starts_with(wideBlank);
        if (text.front() == '"') {
            // Uses the state before the switch: false at an opening quote, true at a closing one.
            // A quote also ends a word without a blank, so x"y z" gives x and y z.
            endWord(quoted);
            quoted = !quoted;
        } else if (!quoted && (wide || text.front() == ' ')) {
            endWord(false);
        } else {
            word += text.substr(0, wide ? wideBlank.size() : 1);
        }
        text.remove_prefix(wide ? wideBlank.size() : 1);
    }
    // The last word has no blank after it. A quote that was never closed also ends here, with the
    // rest of the text as one word unless it is blank.
    endWord(false);
    return words;
}

bool IApplication::IsPaintModeEnable() {
    const char* value = std::getenv("ORRIN_PAINT_MODE");
    return value && StringEx::EqualsIgnoreCase(value, "on");
}

Bytes IApplication::LoadBytes(const std::string& path) {
    if (std::optional<Bytes> bytes = host::readFile(path)) return std::move(*bytes);
    throw IOException("no such file: " + path);
}

// --- Form post

Routine IApplication::DoProcOnSrv(std::string url, std::vector<std::string> keys) {
    // url and keys are taken by value, since the routine goes on over several frames after its
    // caller has returned.
    host::Fields form;
    for (const std::string& key : keys) {
        // Numbered from 1: the keys a and b are sent as keyword1=a and keyword2=b.
        form.emplace_back("keyword" + std::to_string(form.size() + 1), key);
    }
    std::unique_ptr<host::Request> request = host::get().web->post(Http::GetHttpsUrl(url), form);
    int64_t begin = host::get().clock->steady();
    bool done = false;
    // done is asked before the time, so a reply that is there counts even when the limit has just
    // passed.
    while (!(done = request->done()) && host::get().clock->steady() - begin < POST_TIMEOUT)
        co_await NextFrame();
    ret_.clear();  // only now: another post may have ended meanwhile
    if (!done) {
        Log::Always("TimeOut");
        // Hands over ownership: the new routine keeps the request alive until it is done, while
        // this one ends.
        StartRoutine(LeaveRunning(std::move(request)));
        co_return;
    }
    // ret_ stays empty after an error as after a timeout, so GetRetOfSrvProc does not tell these
    // from an empty reply.
    if (!request->error().empty()) co_return;
    host::Bytes reply = request->reply();
    ret_.assign(reply.begin(), reply.end());
}

std::string IApplication::GetRetOfSrvProc() { return instance_ ? instance_->ret_ : std::string(); }

}  // namespace tovan::orrin::ui
