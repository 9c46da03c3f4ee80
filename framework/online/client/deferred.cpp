// What goes to the server when there is an occasion: counters, queued requests, the push id, the log
// of the currency.
#include <algorithm>

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/clock_time.h"
#include "framework/core/config.h"
#include "framework/core/java/j_calendar.h"
#include "framework/core/java/j_locale.h"
#include "framework/core/java/j_thread.h"
#include "framework/core/stream_util.h"
#include "framework/online/http/error_code.h"
#include "framework/online/notify_manager.h"
#include "framework/online/server_settings.h"
#include "framework/online/tovan_base.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/app/pass_over.h"

namespace tovan::orrin::system {

namespace {

struct CoinRow {
    int64_t time, gains = 0, losses = 0;
};

/// The servers keep their books by the days of Japan.
std::array<int, 3> DayOf(int64_t time) {
    JCalendar calendar = JCalendar::GetInstance(JTimeZone::GetTimeZone("Asia/Tokyo"));
    calendar.SetTimeInMillis(time);
    return {calendar.Get(JCalendar::YEAR), calendar.Get(JCalendar::MONTH),
            calendar.Get(JCalendar::DAY_OF_MONTH)};
}

/// A row a day, and more where the sums would outgrow their 32 bits.
void AddToRows(std::vector<CoinRow>& rows, const TovanBase::CoinChange& change) {
    constexpr int64_t LARGEST_PIECE = 1'000'000'000, LARGEST_SUM = LARGEST_PIECE - 1;
    for (int64_t rest = change.amount; rest != 0;) {
        const int64_t piece = std::clamp(rest, -LARGEST_PIECE, LARGEST_PIECE);
        rest -= piece;
        const int64_t gain = std::max<int64_t>(piece, 0), loss = gain - piece;
        if (rows.empty() || DayOf(rows.back().time) != DayOf(change.time) ||
            rows.back().gains + gain > LARGEST_SUM || rows.back().losses + loss > LARGEST_SUM) {
            rows.push_back({change.time});
        }
        rows.back().gains += gain;
        rows.back().losses += loss;
    }
}

}  // namespace

void TovanBase::Connected(const std::optional<std::string>&, const Body&, bool) {
    PassOver([this] { RegisterPushId(); });
    PassOver([this] { ConnectAccessCounter(); });
    PassOver([this] { ExecuteConnectTask(); });
}

// ---- The push id

void TovanBase::RegisterPushId() {
    const NotifyManager* notify = NotifyManager::GetInstance();
    if (!notify || !notify->IsPushEnable()) return;
    const std::string id = TovanPlugin::GetGCMRegistrationId().value_or("");
    if (id.empty() || id == gcmId_.Get()) return;
    ConnectNotificationRegist(id);
    gcmId_.Set(id);
}

void TovanBase::ConnectNotificationRegist(const std::string& gcmId) {
    if (OfflineMode) return;
    Ask("notification.php" + MakeQuery("friendid", GetFriendId()) + MakeQuery("mode", "regist") +
        MakeQuery("gcmid", gcmId));
}

// ---- Counters

void TovanBase::AccessCounter(int type, const std::string& name, int64_t up, bool save) {
    if (type == ACCESSCOUNT_COMMON) record_->accessCounter_.Add(name, up);
    else record_->userCounter_.Add(name, up);
    if (save) PassOver([this] { SaveOnMain(); });
}

void TovanBase::ConnectAccessCounter() {
    if (!login_ || OfflineMode) return;
    SendCounts(&ServiceRecord::accessCounter_, "counter.php",
               MakeQuery("pkg", IApplication::GetPackageName()));
    SendCounts(&ServiceRecord::userCounter_, "user_counter.php", "");
}

void TovanBase::SendCounts(AccessCounts ServiceRecord::*which, const std::string& script,
                           const std::string& more) {
    AccessCounts counts = std::exchange((*record_.Lock()).*which, {});
    if (counts.empty()) return;
    std::string values;
    for (const AccessCount& count : counts)
        values += (values.empty() ? "" : ",") + count.ToString();
    try {
        Ask(script + MakeQuery("values", values) + more);
    } catch (...) {
        const auto record = record_.Lock();
        AccessCounts& meanwhile = (*record).*which;
        for (const AccessCount& count : meanwhile) counts.Add(count.name_, count.value_);
        meanwhile = std::move(counts);
        throw;
    }
    SaveOnMain();
}

// ---- The queue

void TovanBase::ConnectAsync(const std::string& cgi, const Body& send, int count, int day) {
    TovanBase& client = *GetInstance();
    ConnectTask task{.url_ = client.MakeUrl(cgi, send),
                     .send_ = send,
                     .time_ = ClockTime::GetTime(),
                     .dayMax_ = std::min(day, ConnectTask::LARGEST_LIMIT),
                     .countMax_ = std::min(count, ConnectTask::LARGEST_LIMIT)};
    client.record_->connectTaskList_.push_back(std::move(task));
}

void TovanBase::ExecuteAsyncConnects() {
    PassOver([] { GetInstance()->ExecuteConnectTask(); });
}

// One run at a time. The queue's own lock is free meanwhile: each request needs the main thread,
// and that may want to count the queue or write the record.
void TovanBase::ExecuteConnectTask() {
    constexpr int64_t LOOK_AGAIN = 10;  // ms
    if (!login_) return;
    while (sendingTasks_.exchange(true)) {
        if (IApplication::CheckUiThread()) return;  // the other run is waiting for this thread
        JThread::Sleep(LOOK_AGAIN);
    }
    try {
        while (SendFirstTask()) {}
    } catch (...) {
        sendingTasks_ = false;
        throw;
    }
    sendingTasks_ = false;
}

/// It stays in the queue while it is on the wire, so that a record written meanwhile has it.
bool TovanBase::SendFirstTask() {
    if (GetAsyncConnectNum() == 0) return false;
    ConnectTask task = record_->connectTaskList_.at(0);
    std::string url = task.url_;  // it may have been queued before the first login
    if (url.find("&userid=") == url.npos) url += "&userid=" + GetUserId();

    bool maintenance = false;
    const bool sent = PassOver([&] {
        try {
            HttpConnect(url, task.send_, true);
        } catch (const RefusalException& refusal) {
            maintenance = refusal.code == ErrorCode::ERROR_MAINTENANCE;
            throw;
        }
    });
    if (maintenance) return false;  // not the request's fault: it keeps its place and its attempts

    ++task.count_;
    const bool again = !sent && !task.IsGivenUp(ClockTime::GetTime());
    const auto record = record_.Lock();
    std::vector<ConnectTask>& queue = record->connectTaskList_;
    if (queue.empty() || queue.front().url_ != task.url_)
        return false;  // another record was loaded
    queue.erase(queue.begin());
    if (again) queue.push_back(std::move(task));
    return sent;
}

// ---- The currency

void TovanBase::SendCoinLog(std::span<const CoinChange> log, bool async) {
    const int64_t reported = record_->lastCoinTime_;
    std::vector<CoinRow> rows;
    for (const CoinChange& change : log) {
        if (change.time > reported) AddToRows(rows, change);
    }
    if (rows.empty()) return;
    OutputStream os;
    for (const CoinRow& row : rows) {
        for (int64_t value : {row.time / 1000, row.gains, row.losses}) {
            StreamUtil::WriteInt(os, static_cast<int32_t>(value));
        }
    }
    if (!ConnectCoinLog(os.ToByteArray(), async)) return;
    record_->lastCoinTime_ = std::ranges::max(log, {}, &CoinChange::time).time;
}

bool TovanBase::ConnectCoinLog(const Bytes& send, bool async) {
    if (OfflineMode) return true;
    if (!CheckUserId()) return false;
    const std::string server = Config::DEBUG
                                   ? GetCommonServer()
                                   : ServerSettings::BaseUrl(ServerSettings::Get().coinServer);
    // Queued without limits, a request to no server would stay for ever.
    if (server == ServerSettings::BaseUrl("")) return false;
    const std::string cgi = server + "com/cgi/coin.php" + MakeQuery("userid", GetUserId()) +
                            MakeQuery("pkg", IApplication::GetPackageName()) +
                            MakeQuery("c", JLocale::GetDefault().GetCountry());
    if (async) ConnectAsync(cgi, send, ConnectTask::NO_LIMIT, ConnectTask::NO_LIMIT);
    else Connect(cgi, send);
    return true;
}

}  // namespace tovan::orrin::system
