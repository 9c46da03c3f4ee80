#include "framework/online/game_data/game_data.h"

#include <algorithm>

#include "framework/core/config.h"
#include "framework/core/java/numbers.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/stream_util.h"
#include "framework/core/string_util.h"
#include "framework/online/tovan_base.h"
#include "framework/storage/compressor.h"

namespace tovan::orrin::system::game_data {

namespace {

constexpr uint8_t AS_IT_IS = 0, COMPRESSED = 1;  // the first byte of a column of bytes

std::string Query(std::string_view name, std::string_view value) {
    return TovanBase::MakeQuery(name, value);
}

/// "s", "str", or "s" and a number.
bool IsKind(std::string_view head, std::string_view word) {
    return head == word ||
           (head.starts_with(word[0]) && head.find_first_not_of("0123456789", 1) == head.npos);
}

std::string Quote(std::string_view text) {
    const std::string_view trimmed = StringUtil::Trim(text);
    if (trimmed == "CURRENT_TIMESTAMP()") return std::string(text);
    return "'" + StringUtil::Replace(trimmed, "'", "''") + "'";
}

template <class Change>
std::string ChangeEach(std::string_view list, Change change) {
    std::string joined;
    for (const std::string& item : StringUtil::Split(list, ",")) joined += "," + change(item);
    return joined.erase(0, 1);
}

std::string QuoteCondition(const std::string& condition) {
    for (std::string_view sign : {"<=>", "<>", "!=", "="}) {
        const size_t at = condition.find(sign);
        if (at == condition.npos || at == 0 || at + 1 == condition.size()) continue;
        if (GetColumnType(TABLE, condition.substr(0, at)) != ColumnType::Text) continue;
        const size_t value = at + sign.size();
        return condition.substr(0, value) + Quote(condition.substr(value));
    }
    return condition;
}

std::string LivingPlayers() { return "pid=" + std::to_string(Config::PID) + ",ban=0,is_alive=1"; }

/// Gives what one part of a reply has fetched to the row that it is about.
void TakeFetched(const Bytes& part, Rows& rows) {
    constexpr int LEAST_ENTRY_BYTES = 8;
    ByteArrayInputStream is(part);
    const int32_t userId = StreamUtil::ReadInt(is), friendId = StreamUtil::ReadInt(is);
    const int32_t number = StreamUtil::ReadInt(is);
    const auto row = std::ranges::find_if(rows, [&](const GameDataRecord& r) {
        // Rows without a user id don't share one.
        return r.number_ == number &&
               ((userId != -1 && r.userId_ == userId) || r.friendId_ == friendId);
    });
    if (row == rows.end()) throw IOException("a row that nobody has asked for");
    row->exist_ = true;
    for (int n = StreamUtil::ReadCount(is, LEAST_ENTRY_BYTES); n > 0; --n) {
        const std::string name = StreamUtil::ReadString(is).value_or("");
        row->Acquire(name, FromDBValue(TABLE, name, StreamUtil::Read(is, true)));
    }
}

GameDataRecord ReadFound(InputStream& is, std::string_view get, bool ranked) {
    GameDataRecord row;
    row.friendId_ = StreamUtil::ReadInt(is);
    row.number_ = StreamUtil::ReadInt(is);
    if (ranked) row.Add("_rank", StreamUtil::ReadInt(is));
    for (const std::string& name : StringUtil::Split(get, ","))
        row.Add(name, StreamUtil::Read(is, true));
    return row;
}

}  // namespace

// ---- Columns

ColumnType GetColumnType(std::string_view table, std::string_view column) {
    column = StringUtil::Trim(column);
    if (table == "t_user" && column == "name") return ColumnType::Text;
    if (table != TABLE) return ColumnType::Unknown;
    for (const char* name : {"country", "ins_date", "login", "upload"}) {
        if (column == name) return ColumnType::Text;
    }
    const std::string_view head = column.substr(0, column.find('_'));
    if (IsKind(head, "str")) return ColumnType::Text;
    return IsKind(head, "dat") ? ColumnType::Data : ColumnType::Plain;
}

Value ToDBValue(std::string_view table, std::string_view name, const Value& value) {
    const ColumnType type = GetColumnType(table, name);
    if (value && type == ColumnType::Text) {
        return StringEx::GetBytes(Quote(StringUtil::GetString(*value)));
    }
    if (!value || type != ColumnType::Data) return value;
    const Bytes packed = value->size() <= Compressor::LIMIT ? Compressor::Compress(*value) : *value;
    const bool shorter = packed.size() < value->size();
    Bytes coded = shorter ? packed : *value;
    coded.insert(coded.begin(), shorter ? COMPRESSED : AS_IT_IS);
    return coded;
}

Value FromDBValue(std::string_view table, std::string_view name, const Value& value) {
    const ColumnType type = GetColumnType(table, name);
    if (value && type == ColumnType::Text) return StringEx::GetBytes(StringUtil::GetString(*value));
    if (!value || value->empty() || type != ColumnType::Data) return value;
    const Bytes rest(value->begin() + 1, value->end());
    return value->front() == COMPRESSED ? Compressor::Expand(rest) : rest;
}

std::string CorrectGetGameData(std::string_view get) {
    return ChangeEach(get, [](const std::string& name) { return name; });
}

std::string CorrectWhereGameData(std::string_view where) {
    return ChangeEach(where, QuoteCondition);
}

// ---- Requests

Rows ConnectGameData(const Rows& rows, const std::string& tbname) {
    if (TovanBase::OfflineMode) return rows;
    Rows sorted = rows;
    std::ranges::stable_sort(sorted, {}, [](const GameDataRecord& row) {
        return int64_t{row.friendId_} * 1000 + row.number_;
    });

    OutputStream body;
    std::string modes;
    for (const std::string mode : {"set", "upd", "get"}) {
        const bool stores = mode != "get";
        Rows group;
        for (const GameDataRecord& row : sorted) {
            if (stores && row.isInsert_ != (mode == "set")) continue;
            if (GameDataRecord part = row.Copy(stores); !part.dataSet_.empty())
                group.push_back(std::move(part));
        }
        if (group.empty()) continue;
        modes += (modes.empty() ? "" : ",") + mode;
        StreamUtil::WriteInt(body, static_cast<int32_t>(group.size()));
        for (const GameDataRecord& row : group) row.Pack(body);
    }
    if (modes.empty()) return rows;

    const Parts reply =
        TovanBase::Connect("gamedata.php" + Query("mode", modes) + Query("tbname", tbname),
                           body.ToByteArray(), true, true);
    Rows answer = rows;
    for (GameDataRecord& row : answer) row.exist_ = false;
    for (const Bytes& part : reply) {
        if (!part.empty()) TakeFetched(part, answer);
    }
    return answer;
}

GameDataRecord ConnectGameData(const GameDataRecord& row, const std::string& tbname) {
    return ConnectGameData(Rows{row}, tbname).front();
}

std::vector<int32_t> ConnectGameDataNumbers(const std::string& tbname) {
    if (TovanBase::OfflineMode) return {};
    const Bytes reply =
        TovanBase::Connect("gamedata.php" + Query("mode", "num") + Query("tbname", tbname));
    std::vector<int32_t> numbers;
    for (const std::string& number : StringUtil::Split(StringUtil::GetString(reply), ",")) {
        numbers.push_back(JInteger::ParseInt(number));
    }
    return numbers;
}

Rows ConnectGameDataSearch(const Search& search) {
    if (TovanBase::OfflineMode) return {};
    std::string cgi =
        "gamedata.php" + Query("tbname", search.tbname) + Query("mode", "search") +
        Query("get", CorrectGetGameData(search.get)) +
        Query("where",
              CorrectWhereGameData(search.where.value_or(LivingPlayers() + ",reg_friend=1"))) +
        Query("order", search.order);
    if (search.column) {
        std::optional<int64_t> near = search.value;
        if (!near && (search.logic == 1 || search.logic == 2) && search.high - search.low >= 1) {
            near = search.low + (search.high - search.low) / 2;
        }
        cgi += Query("value", *search.column + (near ? "," + std::to_string(*near) : "")) +
               Query("low", std::to_string(search.low)) +
               Query("high", std::to_string(search.high));
    }
    cgi += TovanBase::MakeQuery("count", search.count) +
           TovanBase::MakeQuery("logic", std::max(search.logic, 0));

    Rows found;
    for (const Bytes& part : TovanBase::Connect(cgi, true)) {
        ByteArrayInputStream is(part);
        found.push_back(ReadFound(is, search.get, false));
    }
    return found;
}

std::array<Rows, 2> ConnectGameDataRanking(const Ranking& ranking) {
    constexpr int LEAST_ROW_BYTES = 12;
    std::array<Rows, 2> lists;
    if (TovanBase::OfflineMode) return lists;
    const Parts reply = TovanBase::Connect(
        "gamedata.php" + Query("tbname", ranking.tbname) + Query("mode", "rank") +
            Query("friendid", ranking.friendId) + Query("get", CorrectGetGameData(ranking.get)) +
            Query("where", CorrectWhereGameData(ranking.where.value_or(LivingPlayers()))) +
            Query("column", ranking.column) + TovanBase::MakeQuery("top", ranking.top) +
            Query("self", ranking.self ? "1" : "0") + Query("order", ranking.order),
        true);
    if (reply.size() > lists.size()) throw IOException("a ranking of more than two lists");
    for (size_t i = 0; i < reply.size(); ++i) {
        ByteArrayInputStream is(reply[i]);
        for (int n = StreamUtil::ReadCount(is, LEAST_ROW_BYTES); n > 0; --n) {
            lists[i].push_back(ReadFound(is, ranking.get, true));
        }
    }
    return lists;
}

}  // namespace tovan::orrin::system::game_data
