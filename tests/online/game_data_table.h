// The substitute server's "gamedata.php": rows in a map. It reads conditions and values by a small
// grammar of its own and runs nothing: 12, 'a text', v1+1; column=value, with <> or != too.
#pragma once
#include <map>
#include <string>
#include <utility>

#include "tests/online/substitute_server.h"

class GameDataTable {
public:
    using Row = std::map<std::string, std::string>;

    explicit GameDataTable(SubstituteServer& server);

    /// By friend id and number. For a test to fill and to read while no request is on its way. A row
    /// is a living player's of this game unless it says otherwise.
    std::map<std::pair<int, int>, Row> rows;

private:
    Reply Exchange(const Asked& asked);
    Reply Search(const Asked& asked) const;
    Reply Rank(const Asked& asked) const;
};
