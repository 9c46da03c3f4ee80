/*
 * Links the device's key to a player's account by way of a web page. A worker calls OpenLoginPage,
 * which starts ShowLoginPage from the main thread; that routine has the product id enciphered,
 * puts it into the page's address beside the key and opens the browser. The worker meanwhile polls
 * IsOpenedLoginPage, which falls when UpdUsrObjIdFromSrv has asked for the id, so Resume has to
 * run when the player returns.
 */
#include "framework/online/tovan_account.h"

#include "framework/core/config.h"
#include "framework/core/java/j_thread.h"
#include "framework/core/java/url_coding.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/pass_over.h"
#include "framework/storage/player_prefs.h"
#include "framework/text/language.h"

namespace tovan::orrin::system {

namespace {

Routine Post(const char* script, std::vector<std::string> keys) {
    return IApplication::GetCurrentApp()->DoProcOnSrv(Config::NUMB_SERVER + script,
                                                      std::move(keys));
}

void Store(const char* name, const std::string& value) {
    PlayerPrefs::SetString(name, value);
    PassOver(PlayerPrefs::Save);  // it holds for this run all the same
}

}  // namespace

AccountServerException::AccountServerException(const std::string& errorCode)
    : TovanException(Language::LT("サーバーエラーが発生しました。") + "\n(" + errorCode + ")") {}

std::string TovanAccount::UserObjectId() {
    return OnMain([] { return PlayerPrefs::GetString(PREF_USROBJID); });
}

void TovanAccount::SetUserObjectId(const std::string& id) { Store(PREF_USROBJID, id); }

std::string TovanAccount::Key() {
    if (PlayerPrefs::GetString(PREF_KEY).empty()) MakeKey();
    return PlayerPrefs::GetString(PREF_KEY);
}

void TovanAccount::MakeKey() {
    constexpr size_t KEY_BYTES = 6;
    constexpr char DIGITS[] = "0123456789abcdef";
    std::string key;
    // Two digits for each byte, the high half first: 0x3a becomes "3a", and six bytes make a key
    // of 12 characters.
    for (const uint8_t byte : host::get().clock->secret(KEY_BYTES))
        key += {DIGITS[byte / 16], DIGITS[byte % 16]};
    Store(PREF_KEY, key);
}

// ---- Requests

Routine TovanAccount::Encipher(std::string value, std::string kind, std::string errorCode,
                               std::string& enciphered) {
    const std::vector<std::string> keys{value, kind};
    co_await Post("getEncKeyOpenSSL.php", keys);
    // The reference must outlive the wait; ShowLoginPage keeps its string in its own frame.
    enciphered = IApplication::GetRetOfSrvProc();
    if (enciphered.empty()) throw AccountServerException(errorCode);
}

void TovanAccount::UpdateUserObjectId() { IApplication::StartRoutine(UpdUsrObjIdFromSrv(Key())); }

Routine TovanAccount::UpdUsrObjIdFromSrv(std::string key) {
    const std::vector<std::string> keys{key};
    co_await Post("getUsrObjId.php", keys);
    if (const std::string id = IApplication::GetRetOfSrvProc(); !id.empty()) SetUserObjectId(id);
    // Falls without an id too, or the worker would go on waiting after a player came back without
    // logging in.
    IsOpenedLoginPage = false;
}

// ---- The login page

std::string TovanAccount::LoginPageUrl(const std::string& encipheredPid) {
    // The key consists of hex digits alone and needs no encoding.
    return Config::NUMB_SERVER + "html/login.html?keyword1=" + URLEncoder::Encode(encipheredPid) +
           "&keyword2=" + Key();
}

bool TovanAccount::OpenLoginPage() {
    constexpr int64_t LOOK_AGAIN = 100;  // ms
    // The loop below would block the very thread that has to lower the flag.
    if (IApplication::CheckUiThread()) throw Exception("UIスレッドからは開けません");
    OnMain([] {
        error_ = nullptr;
        IsOpenedLoginPage = true;
        IApplication::StartRoutine(ShowLoginPage());
    });
    while (IsOpenedLoginPage) JThread::Sleep(LOOK_AGAIN);
    if (const std::exception_ptr error = OnMain([] { return error_; }))
        std::rethrow_exception(error);
    return IsLogined();
}

Routine TovanAccount::ShowLoginPage() {
    try {
        std::string pid;
        co_await Encipher(std::to_string(Config::PID), ENC_KEY_0, ENC_PID_ERR_01, pid);
        // Nobody comes back from a browser that hasn't opened.
        IsOpenedLoginPage = Canvas::OpenBrowser(LoginPageUrl(pid));
    } catch (const std::exception&) {
        // Kept before the flag falls, since the worker looks for an error as soon as it sees the
        // flag down.
        error_ = std::current_exception();
        IsOpenedLoginPage = false;
    }
}

}  // namespace tovan::orrin::system
