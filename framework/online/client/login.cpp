// The login, and what else the game's server tells about itself.
#include <charconv>

#include "framework/core/clock_time.h"
#include "framework/core/config.h"
#include "framework/core/java/j_locale.h"
#include "framework/core/java/j_system.h"
#include "framework/core/java/numbers.h"
#include "framework/core/log.h"
#include "framework/core/string_util.h"
#include "framework/online/http/http.h"
#include "framework/online/tovan_base.h"
#include "framework/shell/app/i_application.h"

namespace tovan::orrin::system {

namespace {

constexpr int CLOCK_TICK = 10;  // ms
enum LoginLine { VERSION, TIME, USER_ID, FRIEND_ID, PACKAGE_ID, ARGUMENTS = 6 };

/// Has the player asked about failed connections to the end of the block, if `retry`.
class RetryScope {
public:
    explicit RetryScope(bool retry) : retry_(retry && !Http::IsRetryEnable.exchange(true)) {}
    ~RetryScope() {
        if (retry_) Http::IsRetryEnable = false;
    }
    RetryScope(const RetryScope&) = delete;
    RetryScope& operator=(const RetryScope&) = delete;

private:
    const bool retry_;
};

}  // namespace

bool TovanBase::ConnectLogin(bool enforce, bool retry) {
    if (!OfflineMode) {
        std::vector<std::string> lines;
        try {
            const RetryScope asking(retry);
            lines = CgiLogin(GetUserId(), JLocale::GetDefault().GetCountry(),
                             IApplication::GetPackageName(), "0");
        } catch (const InterruptedException&) { throw; } catch (const std::exception& error) {
            if (enforce || networkLevel_ >= NETLEVEL_HIGH) throw;
            if (networkLevel_ == NETLEVEL_MIDDLE && !CheckNetwork()) throw;
            Log::Info(error);
            return false;
        }
        ReportLogin(1);
        ReadLogin(lines);
    }
    if (const auto record = record_.Lock();
        record->accountType_ == ServiceRecord::ACCOUNT_UNKNOWN) {
        record->accountType_ =
            Config::DEBUG ? ServiceRecord::ACCOUNT_DEVELOP : ServiceRecord::ACCOUNT_PUBLIC;
    }
    SaveOnMain();
    login_ = true;
    if (!OfflineMode) Connect(std::nullopt, {}, false, true);
    ReportLogin(2);
    return true;
}

void TovanBase::ReportLogin(int tasksDone) {
    SetSystemStartProgress(25 * tasksDone);
    const auto steps = steps_.Lock();
    if (steps->Now() && steps->Now()->Name == "login") steps->Now()->TaskIndex = tasksDone;
}

/// Nothing is taken from a reply that isn't whole.
void TovanBase::ReadLogin(const std::vector<std::string>& lines) {
    if (lines.size() <= PACKAGE_ID) throw IOException("the login's reply ends early");
    const int32_t version = JInteger::ParseInt(lines[VERSION]);
    const int64_t time = JLong::ParseLong(lines[TIME]);
    const int32_t package = JInteger::ParseInt(lines[PACKAGE_ID]);
    latestVersion_ = version;
    pkgId_ = package;
    ClockTime::SetTime(time, CLOCK_TICK);
    {
        const auto record = record_.Lock();
        record->userId_ = lines[USER_ID];
        record->friendId_ = lines[FRIEND_ID];
    }
    if (lines.size() <= ARGUMENTS) return;
    const Array<std::string> values = StringUtil::Split(lines[ARGUMENTS], ",");
    arguments_.Set({values.begin(), values.end()});
}

std::vector<std::string> TovanBase::CgiLogin(const std::string& userid, const std::string& c,
                                             const std::string& pkg, const std::string& r) {
    if (OfflineMode) return {};
    std::string cgi = "login.php" + MakeQuery("userid", userid) + MakeQuery("c", c) +
                      MakeQuery("pkg", pkg) + MakeQuery("r", r);
    Body send;
    OnPreConnection(cgi, send);
    const Bytes reply = HttpConnect(MakeUrl(cgi, send), send, true);
    OnPostConnection(cgi, send, reply);
    const Array<std::string> lines = StringUtil::Split(StringUtil::GetString(reply), "\n");
    return {lines.begin(), lines.end()};
}

std::string TovanBase::CgiTime() {
    if (OfflineMode) return std::to_string(JSystem::CurrentTimeMillis());
    return StringUtil::GetString(Ask("time.php"));
}

void TovanBase::ConnectTime() {
    ClockTime::SetTime(JLong::ParseLong(StringUtil::Trim(CgiTime())), CLOCK_TICK);
}

std::string TovanBase::CgiVersion() {
    return OfflineMode ? "100" : StringUtil::GetString(Ask("version.php"));
}

void TovanBase::ConnectVersion() {
    latestVersion_ = JInteger::ParseInt(StringUtil::Trim(CgiVersion()));
}

int32_t TovanBase::GetUserIdInt() const { return JInteger::ParseInt(GetUserId()); }
int32_t TovanBase::GetFriendIdInt() const { return JInteger::ParseInt(GetFriendId()); }

std::string TovanBase::GetArgument(int index) const {
    const auto arguments = arguments_.Lock();
    return static_cast<size_t>(index) < arguments->size() ? (*arguments)[index] : "";
}

int32_t TovanBase::GetArgumentInt(int index) const {
    const std::string text = GetArgument(index);
    try {
        return JInteger::ParseInt(text);
    } catch (const NumberFormatException&) {
        if (!text.starts_with("0x")) return 0;
        uint32_t bits = 0;
        const char* const end = text.data() + text.size();
        return std::from_chars(text.data() + 2, end, bits, 16).ptr == end ? bits : 0;
    }
}

}  // namespace tovan::orrin::system
