#include "framework/online/client/service_record.h"

#include <algorithm>

#include "framework/core/stream_util.h"

namespace tovan::orrin::system {

namespace {

constexpr int RECORD_VERSION = 1;  // 0 had no time of the currency log
constexpr int BYTE_MAX = 127;
constexpr int LEAST_TASK_BYTES = 16;
constexpr int64_t DAY = 86'400'000;

void WriteCounts(OutputStream& os, const AccessCounts& counts) {
    const size_t written = std::min<size_t>(counts.size(), BYTE_MAX);
    StreamUtil::WriteByte(os, static_cast<int>(written));
    for (const AccessCount& count : std::span(counts).first(written)) {
        StreamUtil::WriteString(os, count.name_);
        StreamUtil::WriteLong(os, count.value_);
    }
}

AccessCounts ReadCounts(InputStream& is) {
    const int length = StreamUtil::ReadByte(is);
    if (length < 0) throw IOException("fewer counters than none");
    AccessCounts counts;
    for (int i = 0; i < length; ++i) {
        counts.push_back({StreamUtil::ReadString(is).value_or(""), StreamUtil::ReadLong(is)});
    }
    return counts;
}

}  // namespace

std::string AccessCount::ToString() const {
    return name_ + (value_ >= 0 ? "+" : "") + std::to_string(value_);
}

void AccessCounts::Add(const std::string& name, int64_t up) {
    const auto known = std::ranges::find(*this, name, &AccessCount::name_);
    if (known == end()) return push_back({name, up});
    known->value_ += up;
}

bool ConnectTask::IsGivenUp(int64_t now) const {
    return (dayMax_ != NO_LIMIT && (now - time_) / DAY >= dayMax_) ||
           (countMax_ != NO_LIMIT && count_ >= countMax_);
}

void ConnectTask::Serialize(OutputStream& os) const {
    StreamUtil::WriteString(os, url_);
    StreamUtil::WriteBoolean(os, send_.has_value());
    if (send_) StreamUtil::Write(os, *send_, true);
    StreamUtil::WriteLong(os, time_);
    for (int value : {std::min(count_, BYTE_MAX), dayMax_, countMax_}) {
        StreamUtil::WriteByte(os, value);
    }
}

void ConnectTask::Deserialize(InputStream& is) {
    url_ = StreamUtil::ReadString(is).value_or("");
    send_ = StreamUtil::ReadBoolean(is) ? StreamUtil::Read(is, true) : std::nullopt;
    time_ = StreamUtil::ReadLong(is);
    for (int* value : {&count_, &dayMax_, &countMax_}) *value = StreamUtil::ReadByte(is);
}

void ServiceRecord::Serialize(OutputStream& os) const {
    StreamUtil::WriteByte(os, RECORD_VERSION);
    StreamUtil::WriteString(os, userId_);
    StreamUtil::WriteString(os, friendId_);
    StreamUtil::WriteByte(os, accountType_);
    StreamUtil::WriteInt(os, startCount_);
    StreamUtil::WriteLong(os, reserved_);
    StreamUtil::WriteInt(os, flag_ & ~GAME_FLAGS);
    StreamUtil::WriteLong(os, lastCoinTime_);
    WriteCounts(os, accessCounter_);
    WriteCounts(os, userCounter_);
    StreamUtil::WriteInt(os, static_cast<int32_t>(connectTaskList_.size()));
    for (const ConnectTask& task : connectTaskList_) task.Serialize(os);
}

void ServiceRecord::Deserialize(InputStream& is) {
    const int version = StreamUtil::ReadByte(is);
    userId_ = StreamUtil::ReadString(is).value_or("");
    friendId_ = StreamUtil::ReadString(is).value_or("");
    accountType_ = StreamUtil::ReadByte(is);
    startCount_ = StreamUtil::ReadInt(is);
    reserved_ = StreamUtil::ReadLong(is);
    flag_ = StreamUtil::ReadInt(is);
    if (version > 0) lastCoinTime_ = StreamUtil::ReadLong(is);
    accessCounter_ = ReadCounts(is);
    userCounter_ = ReadCounts(is);
    const int tasks = std::max(0, StreamUtil::ReadCount(is, LEAST_TASK_BYTES));
    connectTaskList_.assign(static_cast<size_t>(tasks), {});
    for (ConnectTask& task : connectTaskList_) task.Deserialize(is);
}

}  // namespace tovan::orrin::system
