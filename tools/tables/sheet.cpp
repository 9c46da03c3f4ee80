/*
 * Reads a TAB-separated file in one pass into rows whose cells are found by column name, with the
 * gaps filled as it goes.
 */
#include "tools/tables/sheet.h"

#include <sstream>

namespace vadrin::tables {

std::string Sheet::Row::Get(const std::string& column) const {
    auto found = cells.find(column);
    return found == cells.end() || found->second == "\"\"" ? "" : found->second;
}

Sheet::Sheet(const std::filesystem::path& file, Mistakes& mistakes) : name_(file.string()) {
    std::map<std::string, std::string> usual;
    std::istringstream lines(ReadFile(file));
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        if (Trim(line).empty() || line[0] == '#') continue;
        std::vector<std::string> cells = Split(line, '\t');
        if (columns_.empty()) {
            columns_ = cells;
            continue;
        }
        if (cells.size() > columns_.size()) {
            mistakes.Add({name_, number, {}}, "more cells than the table has columns");
            continue;
        }
        // The row starts as a copy of `usual`, and its own cells go over it. After "*" rows with
        // a=1 and then b=2, a row with b=3 gets a=1 and b=3.
        Row row{number, usual};
        for (size_t i = 0; i < cells.size(); ++i)
            if (!cells[i].empty()) row.cells[columns_[i]] = cells[i];
        if (cells[0] == "*") {
            usual = row.cells;
            // Else a row with an empty first cell would take "*" as its own.
            usual.erase(columns_[0]);
        } else {
            rows_.push_back(row);
        }
    }
}

}  // namespace vadrin::tables
