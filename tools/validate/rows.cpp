// Rows that the game counts on. rows.tsv names them and what they need:
//   c=v  c!=v  c>=v  c<=v  numbers     c&b  c!&b  all or none of the bits      c[i]  c[i][j]  c.len  parts of a list
//   c~op  the script has the command   c empty
#include <cctype>

#include "tools/tables/sheet.h"
#include "tools/validate/checks.h"

namespace vadrin::validate {

using tables::Split;

namespace {

// Reads the rules of rows.tsv and tests rows of the tables against them. A Condition takes its
// text apart once, and Holds then applies it to any row; Conditions makes a list from a cell, and
// Broken gives the first one that a row fails. CheckRows chooses the rows by the form of the id: a
// count of matching rows, the first that matches, or a number or span of numbers. Roles marked
// "(usual)" give warnings, the others findings.
struct Condition {
    std::string text, column, operation;
    Ints places;  // [i][j]
    bool length = false;
    std::string operand;

    explicit Condition(const std::string& source) : text(source) {
        // Each step goes on where the last one left end, so their order is the grammar.
        // "data[1][0]>=5" gives the column data, the places 1 and 0, the operation ">=" and the
        // operand "5".
        size_t end = 0;
        while (end < source.size() && (std::isalnum(source[end]) || source[end] == '_')) ++end;
        column = source.substr(0, end);
        while (end < source.size() && source[end] == '[') {
            // stoi stops at the closing bracket, so the rest of the text does no harm.
            places.push_back(std::stoi(source.substr(end + 1)));
            end = source.find(']', end) + 1;
        }
        if (source.compare(end, 4, ".len") == 0) length = true, end += 4;
        size_t from = end;
        while (end < source.size() && !std::isalnum(source[end]) && source[end] != '-') ++end;
        operation = tables::Trim(source.substr(from, end - from));
        operand = source.substr(end);
    }

    bool Holds(const Table& table, const Table::Row& row) const {
        // Has to come before the operand is looked at below, where a word that starts with a
        // letter is taken for a column.
        if (operand == "empty") return table.Text(row, column).empty();
        if (operation == "~") {
            for (const Ints& line : table.List2(row, column))
                if (!line.empty() && line[0] == std::stoi(operand)) return true;
            return false;
        }
        int value = 0;
        if (length) {
            // In a column of pairs the length is the number of inner lists, otherwise the number
            // of values.
            value = static_cast<int>(IsPairs(table) ? table.List2(row, column).size()
                                                    : table.List(row, column).size());
        } else if (places.empty()) {
            value = table.Int(row, column);
        } else {
            Lists lists = table.List2(row, column);
            // A plain list is wrapped as the only inner list, so both forms share one lookup: [2]
            // reads place 2 of list 0, and [1][0] reads place 0 of list 1.
            if (places.size() == 1) lists = {table.List(row, column)};
            size_t first = places.size() == 1 ? 0 : places[0], second = places.back();
            // A place that the row doesn't have fails the condition whatever the operation, "!="
            // included.
            if (first >= lists.size() || second >= lists[first].size()) return false;
            value = lists[first][second];
        }
        // "capacity=data[1]": the other side may be a column of the same row.
        int other = 0;
        if (std::isalpha(operand[0])) {
            Ints list = table.List(row, operand.substr(0, operand.find('[')));
            size_t place = std::stoi(operand.substr(operand.find('[') + 1));
            if (place >= list.size()) return false;
            other = list[place];
        } else {
            other = std::stoi(operand);
        }
        if (operation == "=") return value == other;
        if (operation == "!=") return value != other;
        if (operation == ">=") return value >= other;
        if (operation == "<=") return value <= other;
        // All named bits must be set: 5 fails "&6" because only 4 is common to both.
        if (operation == "&") return (value & other) == other;
        if (operation == "!&") return (value & other) == 0;
        // Reached only when a row gets this far; a row that lacks the place has returned before.
        throw tables::Mistake("rows.tsv: \"" + text + "\" is no condition");
    }

    bool IsPairs(const Table& table) const {
        for (const Column& candidate : table.Columns())
            if (candidate.name == column) return candidate.type == "ints2";
        return false;
    }
};

std::vector<Condition> Conditions(const std::string& text) {
    std::vector<Condition> conditions;
    for (const std::string& part : Split(text, ';'))
        if (!part.empty()) conditions.emplace_back(part);
    return conditions;
}

// Null means that all conditions hold, as it does for an empty list. The pointer leads into the
// given vector, which must outlive it.
const Condition* Broken(const std::vector<Condition>& conditions, const Table& table,
                        const Table::Row& row) {
    for (const Condition& condition : conditions)
        if (!condition.Holds(table, row)) return &condition;
    return nullptr;
}

}  // namespace

void CheckRows(const Data& data, const std::filesystem::path& lists, Findings& findings) {
    tables::Mistakes mistakes;
    tables::Sheet sheet(lists / "rows.tsv", mistakes);
    for (const auto& rule : sheet.Rows()) {
        const Table& table = data[rule.Get("table")];
        std::string id = rule.Get("id"), role = rule.Get("role");
        std::vector<Condition> conditions = Conditions(rule.Get("conditions"));
        auto report = [&](const std::string& where, const std::string& reason) {
            if (role.find("(usual)") != std::string::npos) findings.Warn(where, reason);
            else findings.Add("row", where, reason);
        };
        if (id.starts_with("any")) {
            int number = 0;
            // A row without a broken condition adds 1.
            for (const auto& row : table.Rows()) number += !Broken(conditions, table, row);
            int wanted = std::stoi(id.substr(id.find_first_of("0123456789")));
            // "any3" wants at least three rows, "any=3" exactly three; the sign after "any"
            // decides.
            if (id[3] == '=' ? number != wanted : number < wanted)
                report(table.Name(), role + ": " + std::to_string(number) + " rows in place of " +
                                         std::to_string(wanted) + " with " +
                                         rule.Get("conditions"));
            continue;
        }
        std::vector<const Table::Row*> rows;
        if (id.starts_with("first(")) {
            // Cuts off "first(" and the closing bracket: 7 signs, so "first(type=3)" leaves
            // "type=3".
            Condition which(id.substr(6, id.size() - 7));
            for (const auto& row : table.Rows())
                if (rows.empty() && which.Holds(table, row)) rows.push_back(&row);
            if (rows.empty()) report(table.Name(), role + " is missing");
        } else {
            size_t dots = id.find("..");
            // In "4..9" stoi reads the 4 and stops at the dots, while last is 9. A single number
            // is both start and end.
            int last = std::stoi(dots == std::string::npos ? id : id.substr(dots + 2));
            for (int i = std::stoi(id); i <= last; ++i) {
                const Table::Row* row = table.Find(i);
                // A range of items or villagers may end before the last number that it allows.
                if (row) rows.push_back(row);
                else if (!conditions.empty() || dots == std::string::npos)
                    report(table.Name() + " row " + std::to_string(i), role + " is missing");
            }
        }
        for (const Table::Row* row : rows)
            if (const Condition* broken = Broken(conditions, table, *row))
                report(table.Where(*row), role + " needs " + broken->text);
    }
}

}  // namespace vadrin::validate
