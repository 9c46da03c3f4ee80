/*
 * Opens the pages of the player's account in the browser and handles the button that leads there.
 * Each page routine enciphers the ids for its address first and opens the browser last, so an
 * exception on the way means that no page opens. LoginPage, MyPage and FriendSearch do the work;
 * the public routines wrap them in ShowingErrors. A release on the button asks the server about
 * the link and then picks a page, while a long hold drops the link and goes to the login.
 */
#include "game/online/account/login_form.h"

#include "framework/core/config.h"
#include "framework/core/java/j_system.h"
#include "framework/core/java/url_coding.h"
#include "framework/core/log.h"
#include "framework/media/tovanlib.h"
#include "framework/online/tovan_base.h"
#include "framework/shell/app/i_application.h"
#include "game/menus/sub_form.h"
#include "game/online/account/service_button.h"
#include "game/state/app/form_manager.h"
#include "game/surface/game_view.h"

namespace vadrin::online {

namespace {

using Account = TovanAccount;

constexpr ServiceButton BUTTON{.value = 1, .shape = Tovanlib::Linked};
constexpr int64_t HOLD_TO_RESET = 5000;  // ms

// The result lands in the caller's `pid`, so that string must live until the routine is done. The
// callers here keep it in their own frame and await at once.
Routine EncipherPid(const char* errorCode, std::string& pid) {
    return Account::Encipher(std::to_string(Config::PID), Account::ENC_KEY_0, errorCode, pid);
}

/// Opens the page with the player's friend id at the end of its address. He may log in there.
Routine OpenWithFriendId(std::string url, const char* errorCode) {
    // The friend id is added with "&", so `url` must already hold a query. It is taken by value
    // because it is needed again after the wait.
    std::string friendId;
    co_await Account::Encipher(TovanBase::GetInstance()->GetFriendId(), Account::ENC_KEY_4,
                               errorCode, friendId);
    // Set only when the browser did open. MyPage comes through here too, so the flag doesn't tell
    // which of the two pages it was.
    if (Canvas::OpenBrowser(url + "&keyword3=" + URLEncoder::Encode(friendId)))
        Account::IsOpenedLoginPage = true;
}

/// The address of a page that only a linked player has.
Routine AddressOwnPage(const char* script, std::string& url) {
    std::string user, pid;
    co_await Account::Encipher(Account::UserObjectId(), Account::ENC_KEY_3,
                               Account::ENC_USRID_ERR_01, user);
    co_await EncipherPid(Account::ENC_PID_ERR_02, pid);
    // The enciphered parts are URL-encoded, since signs such as + or & would otherwise change the
    // meaning of the query.
    url = Config::TOVAN_ACOUNT_SERVER + script + "?keyword=" + URLEncoder::Encode(user) +
          "&keyword1=" + URLEncoder::Encode(pid) + "&keyword2=" + Account::Key();
}

Routine LoginPage() {
    std::string pid;
    co_await EncipherPid(Account::ENC_PID_ERR_01, pid);
    co_await OpenWithFriendId(Account::LoginPageUrl(pid), Account::ENC_FRIID_ERR_01);
}

Routine MyPage() {
    std::string url;
    co_await AddressOwnPage("mypage.php", url);
    co_await OpenWithFriendId(url, Account::ENC_FRIID_ERR_02);
}

Routine FriendSearch() {
    std::string url;
    co_await AddressOwnPage("friend_find.php", url);
    // Opened directly, without the friend id, and IsOpenedLoginPage stays as it was.
    Canvas::OpenBrowser(url);
}

}  // namespace

TouchValue LoginForm::GetTouchValue(int32_t type, int32_t index) {
    // The mask leaves just the kind of value. For a selection the index plays no part.
    if ((type & GameView::VALUE_TYPE) == GameView::VALUE_SELECT) return select_;
    return MyFormBase::GetTouchValue(type, index);
}

void LoginForm::SetTouchValue(int32_t type, int32_t value) {
    if ((type & GameView::VALUE_TYPE) != GameView::VALUE_SELECT)
        return MyFormBase::SetTouchValue(type, value);
    select_ = value;
}

void LoginForm::ResetUsrObjId() {
    Account::SetUserObjectId("");
    Log::Info("アカウント連携をリセットしました");
}

// ---- Routines

Routine LoginForm::ShowingErrors(Routine work) {
    // The wait has to be inside the try, or the exception of `work` wouldn't be caught here.
    // Exceptions of other types pass through.
    try {
        co_await work;
    } catch (const AccountServerException& error) {
        FormManager::GetInstance()->Push(SubForm::MakeDialog(error.Message()));
    }
}

Routine LoginForm::GetUsrObjIdFromSrv(std::string key) {
    return Account::UpdUsrObjIdFromSrv(std::move(key));
}

Routine LoginForm::CheckOpenPage() {
    // Must finish before IsLogined is asked, as the server's answer can change it. The page then
    // runs as a routine of its own, which this one doesn't wait for.
    co_await GetUsrObjIdFromSrv(GetKey());
    IApplication::StartRoutine(IsLogined() ? OpenMyPage() : OpenLoginPage());
}

Routine LoginForm::OpenLoginPage() { return ShowingErrors(LoginPage()); }
Routine LoginForm::OpenMyPage() { return ShowingErrors(MyPage()); }
Routine LoginForm::OpenFriendSearch() { return ShowingErrors(FriendSearch()); }

// ---- The button

void LoginForm::DrawButton(Graphics& g, int x, int y) {
    BUTTON.Draw(g, x, y, IsLogined() ? Tovanlib::Linked : Tovanlib::Unlinked);
}

bool LoginForm::OnButtonTouch(const TouchEvent& e) {
    if (!BUTTON.Has(e)) return true;
    const int64_t now = JSystem::CurrentTimeMillis();
    if (e.type == TouchEvent::TYPE_DOWN) touchBegin_ = now;
    // Needs a press that began on the button and more than HOLD_TO_RESET since: 5000 ms is too
    // short, 5001 enough.
    if (e.type == TouchEvent::TYPE_ON && touchBegin_ > 0 && now - touchBegin_ > HOLD_TO_RESET) {
        // Back to 0 so that the same hold doesn't fire again at the next touch event.
        touchBegin_ = 0;
        ResetUsrObjId();
        IApplication::StartRoutine(OpenLoginPage());
        return true;
    }
    if (e.type == TouchEvent::TYPE_UP) {
        touchBegin_ = 0;
        IApplication::StartRoutine(CheckOpenPage());
    }
    return false;
}

}  // namespace vadrin::online
