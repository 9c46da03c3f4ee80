#include "framework/online/game_data/game_data_record.h"

#include <algorithm>

#include "framework/core/java/numbers.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/stream_util.h"
#include "framework/core/string_util.h"
#include "framework/online/game_data/game_data.h"
#include "framework/online/tovan_base.h"

namespace tovan::orrin::system {

GameDataRecord::GameDataRecord(int32_t friendId, int32_t number, bool insert)
    : friendId_(friendId), number_(number), isInsert_(insert) {}

GameDataRecord::GameDataRecord(int32_t friendId, int32_t number, std::string_view list, bool insert)
    : GameDataRecord(friendId, number, insert) {
    AddList(list);
}

GameDataRecord GameDataRecord::Own(int32_t number, std::string_view list, bool insert) {
    return {TovanBase::GetInstance()->GetFriendIdInt(), number, list, insert};
}

// ---- Entries

GameDataRecord::Data& GameDataRecord::Entry(const std::string& name, bool toset) {
    for (Data& data : dataSet_) {
        if (data.name_ == name && data.toset_ == toset) return data;
    }
    return dataSet_.emplace_back(Data{name, std::nullopt, toset});
}

void GameDataRecord::AddList(std::string_view list) {
    for (std::string_view item : StringUtil::Split(list, ",", false, false, false)) {
        const size_t sign = item.find('=');
        const std::string name(StringUtil::Trim(item.substr(0, sign)));
        sign == item.npos ? Add(name) : Add(name, item.substr(sign + 1));
    }
}

void GameDataRecord::Add(const std::string& name) { Entry(name, false); }
void GameDataRecord::Add(const std::string& name, Value value) {
    Entry(name, true).value_ = std::move(value);
}
void GameDataRecord::Add(const std::string& name, std::string_view text) {
    Add(name, Value(StringEx::GetBytes(text)));
}
void GameDataRecord::Add(const std::string& name, int64_t number) {
    Add(name, std::to_string(number));
}

void GameDataRecord::Acquire(const std::string& name, Value value) {
    const auto wanted = std::ranges::find_if(
        dataSet_, [&](const Data& data) { return data.name_ == name && !data.toset_; });
    if (wanted != dataSet_.end()) *wanted = {name, std::move(value), false, true};
}

const GameDataRecord::Data* GameDataRecord::Find(std::string_view name) const {
    const Data* toStore = nullptr;
    for (const Data& data : dataSet_) {
        if (data.name_ != name) continue;
        if (data.acquired_) return &data;
        if (data.toset_) toStore = &data;
    }
    return toStore;
}

// ---- Values

GameDataRecord::Value GameDataRecord::GetData(std::string_view name) const {
    const Data* data = Find(name);
    return data ? data->value_ : std::nullopt;
}

std::optional<std::string> GameDataRecord::GetString(std::string_view name) const {
    const Value value = GetData(name);
    return value ? std::optional(StringUtil::GetString(*value)) : std::nullopt;
}

int32_t GameDataRecord::GetInteger(std::string_view name) const {
    const auto text = GetString(name);
    return text ? JInteger::ParseInt(*text) : INT32_MIN;
}

int64_t GameDataRecord::GetValue(std::string_view name) const {
    const auto text = GetString(name);
    return text ? JLong::ParseLong(*text) : INT64_MIN;
}

bool GameDataRecord::TryGetData(std::string_view name, Value& result, const Value& other) const {
    result = Contains(name) ? GetData(name) : other;
    return Contains(name);
}

bool GameDataRecord::TryGetString(std::string_view name, std::string& result,
                                  const std::string& other) const {
    result = GetString(name).value_or(other);
    return GetData(name).has_value();
}

bool GameDataRecord::TryGetInteger(std::string_view name, int32_t& result, int32_t other) const {
    const bool found = GetData(name).has_value();
    result = found ? GetInteger(name) : other;
    return found;
}

bool GameDataRecord::TryGetValue(std::string_view name, int64_t& result, int64_t other) const {
    const bool found = GetData(name).has_value();
    result = found ? GetValue(name) : other;
    return found;
}

std::vector<std::string> GameDataRecord::GetNames() const {
    std::vector<std::string> names;
    for (const Data& data : dataSet_) {
        if (std::ranges::find(names, data.name_) == names.end()) names.push_back(data.name_);
    }
    return names;
}

// ---- The whole row

GameDataRecord GameDataRecord::Copy(bool toset) const {
    GameDataRecord copy = *this;
    std::erase_if(copy.dataSet_, [toset](const Data& data) {
        return data.toset_ != toset || (toset && data.name_.find('.') != data.name_.npos);
    });
    return copy;
}

void GameDataRecord::Pack(OutputStream& os) const {
    for (int32_t value : {userId_, friendId_, number_, static_cast<int32_t>(dataSet_.size())}) {
        StreamUtil::WriteInt(os, value);
    }
    for (const Data& data : dataSet_) {
        StreamUtil::WriteString(os, data.name_);
        StreamUtil::Write(os, game_data::ToDBValue(game_data::TABLE, data.name_, data.value_),
                          true);
    }
}

void GameDataRecord::Serialize(OutputStream& os) const {
    for (int32_t value : {userId_, friendId_, number_}) StreamUtil::WriteInt(os, value);
    StreamUtil::WriteBoolean(os, exist_);
    StreamUtil::WriteInt(os, static_cast<int32_t>(dataSet_.size()));
    for (const Data& data : dataSet_) {
        StreamUtil::WriteString(os, data.name_);
        StreamUtil::Write(os, data.value_, true);
        StreamUtil::WriteBoolean(os, data.toset_);
        StreamUtil::WriteBoolean(os, data.acquired_);
    }
}

void GameDataRecord::Deserialize(InputStream& is) {
    constexpr int LEAST_ENTRY_BYTES = 10;
    for (int32_t* value : {&userId_, &friendId_, &number_}) *value = StreamUtil::ReadInt(is);
    exist_ = StreamUtil::ReadBoolean(is);
    dataSet_.clear();
    for (int n = StreamUtil::ReadCount(is, LEAST_ENTRY_BYTES); n > 0; --n) {
        dataSet_.push_back({StreamUtil::ReadString(is).value_or(""), StreamUtil::Read(is, true),
                            StreamUtil::ReadBoolean(is), StreamUtil::ReadBoolean(is)});
    }
}

std::string GameDataRecord::ToString() const {
    std::string text = "userId [" + std::to_string(userId_) + "] friendId [" +
                       std::to_string(friendId_) + "] number [" + std::to_string(number_) + "]";
    for (const Data& data : dataSet_) {
        text += std::string(data.toset_ ? "\nset:" : "\nget:") + data.name_ + ":" +
                (data.value_ ? StringUtil::GetString(*data.value_) : "null");
    }
    return text;
}

}  // namespace tovan::orrin::system
