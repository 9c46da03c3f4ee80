/*
 * Plays the server's table of game data in memory, with rows kept under friend id and number and
 * each column held as text. One script picks the work by its mode: counting, searching, ranking,
 * or setting and getting single rows. Searching and ranking share the same filter and the same
 * form of a found row. Values and conditions arrive as small pieces of SQL, of which just the
 * forms handled below are understood.
 */
#include "tests/online/game_data_table.h"

#include <algorithm>
#include <sstream>

#include "tests/online/wire.h"

namespace {

using Row = GameDataTable::Row;
using Entry = std::pair<const std::pair<int, int>, Row>;

// An empty list gives no items, so an empty condition lets every row through. Commas inside quotes
// split as well.
std::vector<std::string> Items(const std::string& list) {
    std::vector<std::string> items;
    std::istringstream in(list);
    for (std::string item; std::getline(in, item, ',');) items.push_back(item);
    return items;
}

// What the row itself holds goes before the usual values, so a row that was never given "ban"
// reads as "0". Without either the cell is null.
std::optional<std::string> Cell(const Entry& entry, const std::string& column) {
    const Row usual = {{"friendid", std::to_string(entry.first.first)},
                       {"number", std::to_string(entry.first.second)},
                       {"pid", "72"},
                       {"ban", "0"},
                       {"is_alive", "1"},
                       {"reg_friend", "1"}};
    for (const Row* row : {&entry.second, &usual}) {
        if (row->contains(column)) return row->at(column);
    }
    return std::nullopt;
}

int64_t Number(const Entry& entry, const std::string& column) {
    return std::stoll(Cell(entry, column).value_or("0"));
}

// Knows the current time, which is fixed to keep replies repeatable, a quoted text, a number, and
// a column plus a number. With a score of 10, "score+5" gives "15"; a missing score counts as 0.
std::string Evaluate(const Entry& entry, const std::string& value) {
    if (value == "CURRENT_TIMESTAMP()") return "2026-01-01 09:00:00";
    if (value.starts_with('\'')) {
        std::string text;
        for (size_t i = 1; i + 1 < value.size(); ++i) {
            // A doubled quote stands for one, so 'it''s' becomes it's. The step to the second
            // quote happens within the test, and a single quote before the end throws.
            if (value[i] == '\'' && (++i + 1 == value.size() || value[i] != '\'')) {
                throw std::invalid_argument("a text that ends early");
            }
            text += value[i];
        }
        return text;
    }
    const size_t plus = value.find('+');
    if (plus == value.npos) return std::to_string(std::stoll(value));
    return std::to_string(Number(entry, value.substr(0, plus)) +
                          std::stoll(value.substr(plus + 1)));
}

// Understands = and the two-character signs <> and !=, but no order of size. "pid<>72" is cut into
// pid and 72. The comparison is one of texts, and a null cell equals nothing, so it passes an
// unequal condition.
bool Holds(const Entry& entry, const std::string& condition) {
    const size_t sign = condition.find_first_of("<!=");
    const bool equal = condition.at(sign) == '=';
    const std::string value = Evaluate(entry, condition.substr(sign + (equal ? 1 : 2)));
    return (Cell(entry, condition.substr(0, sign)) == value) == equal;
}

std::vector<const Entry*> Where(const decltype(GameDataTable::rows)& rows,
                                const std::string& where) {
    std::vector<const Entry*> found;
    // Entry has to remain the exact value type of the map, const key included. Otherwise this
    // would bind to a temporary copy, and the pointers collected would dangle.
    for (const Entry& entry : rows) {
        auto holds = [&](const std::string& condition) { return Holds(entry, condition); };
        if (std::ranges::all_of(Items(where), holds)) found.push_back(&entry);
    }
    return found;
}

std::string Found(const Entry& entry, const std::string& get, const std::string& rank = {}) {
    std::string bytes = wire::Int(entry.first.first) + wire::Int(entry.first.second) + rank;
    for (const std::string& column : Items(get)) bytes += wire::Block(Cell(entry, column));
    return bytes;
}

}  // namespace

// The script keeps this pointer, so the table must stay in place for as long as the server may
// call it.
GameDataTable::GameDataTable(SubstituteServer& server) {
    server.On("gamedata.php", [this](const Asked& asked) {
        if (asked["mode"] == "num") return Reply::Ok(std::to_string(rows.size()));
        if (asked["mode"] == "search") return Search(asked);
        return asked["mode"] == "rank" ? Rank(asked) : Exchange(asked);
    });
}

Reply GameDataTable::Exchange(const Asked& asked) {
    wire::Reader in(asked.body);
    std::vector<std::string> parts;
    // With "set,get" the body holds one section for each mode, in that order, and one reader runs
    // through both. So the get already sees what the set has written.
    for (const std::string& mode : Items(asked["mode"])) {
        for (int left = in.Int(); left > 0; --left) {
            // The declarations are carried out from left to right, which is the order on the wire.
            const int userId = in.Int(), friendId = in.Int(), number = in.Int(), columns = in.Int();
            if (mode == "set") rows.try_emplace({friendId, number});
            const auto row = rows.find({friendId, number});
            std::string part =
                wire::Int(userId) + wire::Int(friendId) + wire::Int(number) + wire::Int(columns);
            for (int i = 0; i < columns; ++i) {
                const std::string name = in.Block().value();
                // Name and value are read even when the row doesn't exist, or the reader would
                // lose its place for the records that follow.
                const std::optional<std::string> value = in.Block();
                if (row == rows.end()) continue;
                if (mode == "get") part += wire::Block(name) + wire::Block(Cell(*row, name));
                else if (!value) row->second.erase(name);
                else row->second[name] = name.starts_with('d') ? *value : Evaluate(*row, *value);
            }
            if (mode == "get" && row != rows.end()) parts.push_back(part);
        }
    }
    return Reply::OkParts(parts);
}

Reply GameDataTable::Search(const Asked& asked) const {
    std::vector<std::string> parts;
    for (const Entry* entry : Where(rows, asked["where"])) {
        if (std::ssize(parts) < std::stoi(asked["count"]))
            parts.push_back(Found(*entry, asked["get"]));
    }
    return Reply::OkParts(parts);
}

Reply GameDataTable::Rank(const Asked& asked) const {
    std::vector<const Entry*> all = Where(rows, asked["where"]);
    auto place = [&](const Entry* entry) {
        // Turning the sign makes the greatest come first in an ascending sort.
        return Number(*entry, asked["column"]) * (asked["order"] == "DESC" ? -1 : 1);
    };
    std::ranges::stable_sort(all, {}, place);
    std::string lists[2];
    int counts[2] = {};
    for (const Entry* entry : all) {
        // Counts the strictly better rows, so equals share a place: 30, 20, 20, 10 in descending
        // order get 1, 2, 2, 4. All matching rows count, also those beyond the top.
        const auto better = std::ranges::count_if(
            all, [&](const Entry* other) { return place(other) < place(entry); });
        // The first list ends at "top"; the second takes the player's own rows wherever they
        // stand. A row may go into both.
        const bool listed[] = {
            counts[0] < std::stoi(asked["top"]),
            asked["self"] == "1" && Cell(*entry, "friendid") == asked["friendid"]};
        for (int i : {0, 1}) {
            if (listed[i]) lists[i] += Found(*entry, asked["get"], wire::Int(better + 1));
            counts[i] += listed[i];
        }
    }
    return Reply::OkParts({wire::Int(counts[0]) + lists[0], wire::Int(counts[1]) + lists[1]});
}
