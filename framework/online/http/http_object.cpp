/*
 * Carries one request from a worker to the host and back, and keeps the reason when it fails.
 * Connect repeats Attempt while the network fails and the player wants another try; Attempt
 * completes the address and the body, has Exchange fetch the reply and ReadReply take it apart,
 * and stores a failure before it throws it on. Exchange hands the start, the polling and the
 * release to the main thread and sleeps on the worker in between. askRetry_ carries what Poll
 * found back to Connect; error_ may be read by other threads and so has a lock of its own.
 */
#include "framework/online/http/http_object.h"

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/clock_time.h"
#include "framework/core/config.h"
#include "framework/core/java/j_calendar.h"
#include "framework/core/java/j_thread.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/log.h"
#include "framework/core/string_util.h"
#include "framework/online/http/http.h"
#include "framework/online/http/retry_dialog.h"
#include "framework/online/server_settings.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/panels/dialog.h"
#include "framework/text/language.h"
#include "host/host.h"

namespace tovan::orrin::io {

namespace {

constexpr int64_t POLL_INTERVAL = 10, RETRY_PAUSE = 500;  // ms

void Trace(int step) {
    TovanPlugin::LogAndroidOnly("[HttpObject._connect] " + std::to_string(step));
}

std::string Advice() {
    if (Language::Japanese()) {
        return Language::TranslateText("通信を許可し電波状況<br>を確認して下さい", true);
    }
    return "Make sure to allow connection to network and<br>check your signal quality.";
}

}  // namespace

bool AskToRetry(const std::string& japanese, const std::string& english, bool askedBefore) {
    if (askedBefore) JThread::Sleep(RETRY_PAUSE);
    const bool jp = Language::Japanese();
    // A box that the application draws itself doesn't wait, so it can only tell.
    Dialog dialog(Config::GUI_DIALOG ? Dialog::DIALOG_ERROR : Dialog::DIALOG_YESNO,
                  jp ? "接続確認" : "Connection");
    dialog.SetText(jp ? japanese + "\n電波が無いか、通信が許可されていない可能性があります。"
                      : english +
                            " \nOr radio waves do not, there is a possibility that the "
                            "communication is not permitted.");
    if (!Config::GUI_DIALOG) dialog.SetButtons({jp ? "再接続" : "Retry", jp ? "中止" : "Cancel"});
    // With GUI_DIALOG this is false whatever Show returns, so Connect throws the failure on once
    // the box has been shown.
    return dialog.Show() == Dialog::BUTTON_YES && !Config::GUI_DIALOG;
}

HttpObject::HttpObject(bool retry) : IsRetryEnable(retry) {}
HttpObject::~HttpObject() = default;

// ---- A request

Bytes HttpObject::Connect(const std::string& url, const Body& send, bool check) {
    return std::move(Connect(url, send, check, false).front());
}

Parts HttpObject::Connect(const std::string& url, const Body& send, bool check, bool split) {
    for (bool again = false;; again = true) {
        try {
            return Attempt(url, send, check, split);
        } catch (const IOException&) {
            // askRetry_ is set by Poll alone, for a failure or a timeout of the network. An
            // interrupt or a reply that is too short also arrives as an IOException, but leaves it
            // false and is thrown on without a question.
            if (!askRetry_ || !AskToRetry("ネットワーク接続に失敗しました。",
                                          "Failure to network connection.", again)) {
                throw;
            }
        }
    }
}

// The address and the body are copies, because both are added to below: a second try starts from
// the caller's own and gets one time stamp and one mark, not two.
Parts HttpObject::Attempt(std::string url, Body send, bool check, bool split) {
    Trace(1);
    askRetry_ = false;
    // No server keeps scores any more.
    if (url.find("get_score.php") != url.npos) return {StringEx::GetBytes("OK\n0,0")};

    SetError({});
    interrupted_ = false;
    // "a.php" goes on with "?_ts=...", "a.php?x=1" with "&_ts=...".
    url += (url.find('?') == url.npos ? "?" : "&") + GetTimeStampParam();
    if (Config::TRACE_URL) Log::Info("[URL] " + Http::WithoutQuery(url));
    if (send && Config::POST_MARK) {
        const Bytes& mark = ServerSettings::Get().bodyMark;
        send->insert(send->end(), mark.begin(), mark.end());
    }
    Trace(2);
    try {
        if (!Config::INTERNET) {
            throw Exception("インターネット通信は無効です！。Config.INTERNETを確認してください。");
        }
        // Assigned to `url` itself, so the error state below names the address that was really
        // asked.
        url = Http::GetHttpsUrl(url);
        Parts parts = ReadReply(Exchange(url, send), check, split);
        Trace(6);
        return parts;
    } catch (const RefusalException& refusal) {
        // Without a code it is anybody's page, and those like to quote the address.
        Log::Info("Http\t\t[error]" + std::to_string(refusal.code) + ":" +
                  (refusal.code == HTTP_NG ? "" : refusal.DisplayMessage()));
        SetError({refusal.code, refusal.text, refusal.reply, url});
        throw;
    } catch (...) {
        // Without a text, GetErrorText falls back on the advice about the network.
        SetError({HTTP_NG, {}, {}, url});
        throw;
    }
}

Bytes HttpObject::Exchange(const std::string& url, const Body& send) {
    // Taken before the main thread is asked for anything, so waiting for its turn counts towards
    // TIMEOUT as well.
    const int64_t begin = host::get().clock->steady();
    try {
        IApplication::RunOnUiThread(
            [&] {
                host::Web& web = *host::get().web;
                http_ = send ? web.post(url, *send) : web.get(url);
                connected_ = true;
            },
            true);
        Trace(3);
        // The pause stands in the loop's step: the first look comes at once, and each `continue`
        // below sleeps 10 ms on the worker before the next.
        for (;; JThread::Sleep(POLL_INTERVAL)) {
            std::optional<Bytes> reply =
                IApplication::RunOnUiThread([&] { return Poll(begin); }, true);
            Trace(4);
            if (!reply) continue;
            Trace(5);
            Release();
            return std::move(*reply);
        }
    } catch (...) {
        Release();
        throw;
    }
}

/// On the main thread: the reply, or none as yet.
std::optional<Bytes> HttpObject::Poll(int64_t begin) {
    // Looked at first, so an interrupt wins even over a reply that is already there, and askRetry_
    // stays false.
    if (interrupted_) throw IOException("interrupted");
    const bool done = http_->done();
    // A request that is done counts however late it is seen. One that isn't is given up from
    // 60,000 ms on.
    if (!done && host::get().clock->steady() - begin < TIMEOUT) return std::nullopt;
    const std::string failure = done ? http_->error() : "timeout";
    if (failure.empty()) return http_->reply();
    askRetry_ = IsRetryEnable;
    throw IOException(failure);
}

// Reached after success and failure alike. http_ may still be null here, when the host failed to
// start the request.
void HttpObject::Release() {
    try {
        IApplication::RunOnUiThread([this] { http_ = nullptr; }, true);
    } catch (const std::exception&) {  // the program ends, and its main thread takes no more work
        http_ = nullptr;
    }
    connected_ = false;
}

std::string HttpObject::GetTimeStampParam() {
    JCalendar now = JCalendar::GetInstance();
    now.SetTimeInMillis(ClockTime::GetTime());
    std::string stamp = "_ts=" + std::to_string(now.Get(JCalendar::YEAR));
    for (int field : {JCalendar::MONTH, JCalendar::DAY_OF_MONTH, JCalendar::HOUR_OF_DAY,
                      JCalendar::MINUTE, JCalendar::SECOND}) {
        // Calendar months count from 0, so March, 2, gets 1 added and becomes "03"; the other
        // fields are taken as they are.
        stamp += StringUtil::FormatString(now.Get(field) + (field == JCalendar::MONTH), 2, '0');
    }
    return stamp;
}

// ---- The error state

void HttpObject::SetError(Error error) {
    const std::lock_guard lock(errorLock_);
    error_ = std::move(error);
}

HttpObject::Error HttpObject::GetError() const {
    const std::lock_guard lock(errorLock_);
    return error_;
}

int HttpObject::GetErrorCode() const { return GetError().code; }
std::string HttpObject::GetErrorText() const { return GetError().text.value_or(Advice()); }
std::string HttpObject::GetErrorText2() const { return GetError().reply; }
std::string HttpObject::GetErrorUrl() const { return GetError().url; }

// Each Pop resets its own field only: after this one the text and the address can still be read.
int HttpObject::PopErrorCode() {
    const std::lock_guard lock(errorLock_);
    return std::exchange(error_.code, HTTP_OK);
}

std::string HttpObject::PopErrorText() {
    // Worked out before the lock is taken, which is then held just for the exchange.
    const std::string advice = Advice();
    const std::lock_guard lock(errorLock_);
    return std::exchange(error_.text, std::nullopt).value_or(advice);
}

std::string HttpObject::PopErrorUrl() {
    const std::lock_guard lock(errorLock_);
    return std::exchange(error_.url, {});
}

}  // namespace tovan::orrin::io
