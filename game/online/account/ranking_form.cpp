/*
 * Sends scores to the ranking server and opens the ranking pages in the browser. DrawButton notes
 * type, value and proc; a release on the button passes them to DoProcRanking, which starts the
 * matching routine. Register leaves the server's answer in ret_, and RegisterAndView builds a page
 * address from it and then clears it. The public routines let LoginForm::ShowingErrors report
 * failures of the account server.
 */
#include "game/online/account/ranking_form.h"

#include "framework/core/config.h"
#include "framework/core/java/url_coding.h"
#include "framework/core/log.h"
#include "framework/shell/app/i_application.h"
#include "game/online/account/login_form.h"
#include "game/online/account/service_button.h"

namespace vadrin::online {

namespace {

using Account = TovanAccount;

constexpr ServiceButton BUTTON{.value = 20180209, .shape = Tovanlib::Ranking};

// Compares text, not numbers: "0" and an empty value are no score, but "00" would be one.
bool IsScore(const std::string& value) { return !value.empty() && value != "0"; }

/// `user` stays empty for a player without an account.
Routine EncipherUser(const char* errorCode, std::string& user) {
    // Not a failure: the ranking pages still open, with the user's part of the address left empty.
    if (!Account::IsLogined()) co_return;
    co_await Account::Encipher(Account::UserObjectId(), Account::ENC_KEY_3, errorCode, user);
}

void OpenPage(const std::string& page) { Canvas::OpenBrowser(Config::TOVAN_ACOUNT_SERVER + page); }

// The strings are taken by value because they are needed after the waits, when the caller's may be
// gone. `type` goes into the address as it is, so it must need no URL coding.
Routine RankPage(std::string type, std::string pid) {
    std::string product, user;
    co_await Account::Encipher(pid, Account::ENC_KEY_1, RankingForm::ENC_PID_ERR_02, product);
    co_await EncipherUser(RankingForm::ENC_USRID_ERR_02, user);
    OpenPage("ranking.php?keyword1=" + URLEncoder::Encode(product) +
             "&keyword2=" + URLEncoder::Encode(user) + "&keyword3=" + type);
}

Routine AllRankPage() {
    std::string user;
    co_await EncipherUser(RankingForm::ENC_USRID_ERR_03, user);
    OpenPage("scoreRanking.php?keyword=" + URLEncoder::Encode(user));
}

}  // namespace

void RankingForm::DrawButton(Graphics& g, int x, int y, const std::string& type,
                             const std::string& value, int proc) {
    // The touch uses what the latest draw stored, so of two buttons drawn in turn the later one's
    // values count.
    value_ = value;
    type_ = type;
    proc_ = proc;
    BUTTON.Draw(g, x, y, Tovanlib::Ranking);
}

bool RankingForm::OnButtonTouch(const TouchEvent& e) {
    if (!BUTTON.Has(e)) return true;
    if (e.type == TouchEvent::TYPE_UP) DoProcRanking(proc_, type_, value_);
    return false;
}

// Passes on this game's own product id. A proc that isn't listed does nothing, and PROC_TYPE_OPEN
// ignores the value.
void RankingForm::DoProcRanking(int proc, const std::string& type, const std::string& value) {
    const std::string pid = std::to_string(Config::PID);
    const auto start = IApplication::StartRoutine;
    switch (proc) {
        case PROC_TYPE_OPEN: return start(OpenRankPage(type, pid));
        case PROC_TYPE_SET: return start(SetRankData(value, type, pid));
        case PROC_TYPE_SET_VIEW: return start(SetAndViewRankData(value, type, pid));
        case PROC_TYPE_SET_OPEN: return start(SetAndOpenRankData(value, type, pid));
        default: return;
    }
}

// ---- Routines

Routine RankingForm::SetRankData(std::string value, std::string type, std::string pid) {
    return LoginForm::ShowingErrors(Register(value, type, pid));
}

Routine RankingForm::SetAndViewRankData(std::string value, std::string type, std::string pid) {
    return LoginForm::ShowingErrors(RegisterAndView(value, type, pid));
}

/// Side by side: the page may open before the score has arrived.
Routine RankingForm::SetAndOpenRankData(std::string value, std::string type, std::string pid) {
    // Started and not awaited, so a failed registration shows its window without holding up the
    // page. The page opens even when there is nothing to register.
    if (Account::IsLogined() && IsScore(value))
        IApplication::StartRoutine(SetRankData(value, type, pid));
    co_await OpenRankPage(type, pid);
}

Routine RankingForm::OpenRankPage(std::string type, std::string pid) {
    return LoginForm::ShowingErrors(RankPage(type, pid));
}

Routine RankingForm::OpenAllRankPage() { return LoginForm::ShowingErrors(AllRankPage()); }

Routine RankingForm::Register(std::string value, std::string type, std::string pid) {
    // Without a link or a score it ends quietly with a log line, and ret_ keeps what it held.
    if (!Account::IsLogined()) {
        Log::Info("ランキング登録にはトヴァンアカウント連携が必要です。");
        co_return;
    }
    if (!IsScore(value)) {
        Log::Info("登録するランキングデータがありません。");
        co_return;
    }
    std::string product, user;
    co_await Account::Encipher(pid, Account::ENC_KEY_2, ENC_PID_ERR_01, product);
    co_await EncipherUser(ENC_USRID_ERR_01, user);
    // "12,500" is sent as 12500. Only this routine's copy changes: RegisterAndView still has the
    // commas in its own.
    std::erase(value, ',');
    const std::vector<std::string> keys{product, user, type, value};
    co_await IApplication::GetCurrentApp()->DoProcOnSrv(
        Config::NUMB_SERVER + "ranking/accessRankData.php", keys);
    // The getter doesn't say which call it answers for, so it is read straight after the wait,
    // before another server call is made here.
    ret_ = IApplication::GetRetOfSrvProc();
    // An empty answer counts as a failure. The exception reaches the ShowingErrors around
    // SetRankData or SetAndViewRankData.
    if (ret_.empty()) throw AccountServerException(ENC_RET_ERR_01);
}

Routine RankingForm::RegisterAndView(std::string value, std::string type, std::string pid) {
    if (!Account::IsLogined()) co_return;
    // Without a score nothing is sent, but ret_ may still hold the answer to an earlier
    // SetRankData, and the page is then opened with that.
    if (IsScore(value)) co_await Register(value, type, pid);
    if (ret_.empty()) co_return;
    // The score follows the answer after a "#", and the two are enciphered as one text.
    ret_ += "#" + value;
    std::string result;
    co_await Account::Encipher(ret_, Account::ENC_KEY_4, ENC_RET_ERR_02, result);
    OpenPage("retSetRanking.php?keyword=" + URLEncoder::Encode(result));
    // Cleared so that a later call without a score doesn't show this answer again.
    ret_.clear();
}

}  // namespace vadrin::online
