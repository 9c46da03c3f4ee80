#include "framework/online/migration_requests.h"

#include <algorithm>

#include "framework/core/exceptions.h"
#include "framework/core/java/numbers.h"
#include "framework/core/string_util.h"
#include "framework/online/tovan_base.h"
#include "framework/storage/compressor.h"

namespace tovan::orrin::system::migration_requests {

namespace {

std::string Script(std::string_view mode, std::string_view pw = {}) {
    return "migration.php" + TovanBase::MakeQuery("mode", mode) + TovanBase::MakeQuery("pw", pw);
}

int32_t AskStatus(std::string_view mode, std::string_view pw) {
    if (TovanBase::OfflineMode) return -1;
    return JInteger::ParseInt(StringUtil::GetString(TovanBase::Connect(Script(mode, pw))));
}

}  // namespace

std::optional<std::string> ConnectMigrationStart(const Bytes& data) {
    if (TovanBase::OfflineMode) return std::nullopt;
    return StringUtil::GetString(TovanBase::Connect(Script("start"), Body(data)));
}

std::optional<Bytes> ConnectMigrationRead(const std::string& pw) {
    if (TovanBase::OfflineMode) return std::nullopt;
    return Expand(TovanBase::Connect(Script("read", pw)));
}

int32_t ConnectMigrationComplete(const std::string& pw) { return AskStatus("complete", pw); }
int32_t ConnectMigrationCancel(const std::string& pw) { return AskStatus("cancel", pw); }
int32_t ConnectMigrationState(const std::string& pw) { return AskStatus("state", pw); }

int64_t ConnectMigrationCheck(const std::string& pw, int32_t backUserid) {
    if (TovanBase::OfflineMode) return -1;
    const Bytes reply =
        TovanBase::Connect(Script("check", pw) + TovanBase::MakeQuery("back_userid", backUserid));
    try {
        const int64_t time = JLong::ParseLong(StringUtil::GetString(reply));
        return time >= 1 ? time : -1;
    } catch (const NumberFormatException&) { return -1; }
}

Bytes Expand(const Bytes& data) {
    constexpr std::string_view MARK = "ZIP";
    if (data.size() <= MARK.size() || !std::equal(MARK.begin(), MARK.end(), data.begin()))
        return data;
    return Compressor::Expand(Bytes(data.begin() + MARK.size(), data.end()));
}

}  // namespace tovan::orrin::system::migration_requests
