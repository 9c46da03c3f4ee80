// The server's table of game data: a few rows for each player, which others may read. Requests
// block, log in first, and in offline mode send nothing.
//
// Names of columns, conditions and the values of plain columns become part of the server's query:
// they must never come from outside. Texts and bytes are quoted, and may.
#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "framework/online/game_data/game_data_record.h"

namespace tovan::orrin::system::game_data {

using Rows = std::vector<GameDataRecord>;
using Value = GameDataRecord::Value;

constexpr char TABLE[] = "t_gamedata";

/// Told by a column's name: "s0" and "str_x" hold texts, "d0" and "dat_x" bytes.
enum class ColumnType { Unknown = -1, Plain, Text, Data };
ColumnType GetColumnType(std::string_view table, std::string_view column);
Value ToDBValue(std::string_view table, std::string_view name, const Value& value);
Value FromDBValue(std::string_view table, std::string_view name, const Value& value);
std::string CorrectGetGameData(std::string_view get);      // names without blanks
std::string CorrectWhereGameData(std::string_view where);  // texts quoted

// An empty `tbname` is the server's usual table.

/// Stores, changes and fetches. The answer has the rows in the same order, with what was fetched.
Rows ConnectGameData(const Rows& rows, const std::string& tbname = {});
GameDataRecord ConnectGameData(const GameDataRecord& row, const std::string& tbname = {});
std::vector<int32_t> ConnectGameDataNumbers(const std::string& tbname = {});

// The rows that these two find hold their values as the server stores them; see FromDBValue.

struct Search {
    std::string tbname = {};
    std::string get = "friendid,number,v0";
    std::optional<std::string> where = {};  // none: this game's living players who take friends
    std::string order = {};
    /// With a column: near `value`, from `low` to `high`.
    std::optional<std::string> column = {};
    std::optional<int64_t> value = {};
    int64_t low = 0, high = 0;
    std::string count = "0";  // how many; the server knows forms such as "50,50"
    int logic = 0;
};
Rows ConnectGameDataSearch(const Search& search);

struct Ranking {
    std::string tbname = {}, friendId = {};
    std::string get = "friendid,number,v0";
    std::optional<std::string> where = {};  // none: this game's living players
    std::string column = {};
    int top = 0;
    bool self = false;
    std::string order = "DESC";
};
/// The best, and the player's own; each row has its place as "_rank".
std::array<Rows, 2> ConnectGameDataRanking(const Ranking& ranking);

}  // namespace tovan::orrin::system::game_data
