// 6 scripts and conditions, 7 the events that the game starts by number.
#include <algorithm>

#include "tools/tables/sheet.h"
#include "tools/validate/checks.h"

namespace vadrin::validate {

using tables::Command;

namespace {

constexpr int FIRST_ARGUMENT = -2147483647 - 1;  // stands for an amount that comes with the event
constexpr int BATTLE_COMMANDS[] = {0, 2, 4, 5, 7, 9, 10, 16, 17, 19, 20, 22, 23, 24, 25};
constexpr int WELCOME = 100;

bool OpensWindow(int command) {
    return command == 2 || command == 3 || command == 4 || command == 25;
}
bool StartsScene(const Ints& line) {
    return line[0] == 14 || line[0] == 15 || line[0] == 21 ||
           (line[0] == 26 && line.size() > 1 && line[1] == 1);
}

class Scripts {
public:
    Scripts(const Data& data, const Rules& rules, const std::set<int>& withAmounts,
            Findings& findings)
        : data_(data), rules_(rules), findings_(findings), withAmounts_(withAmounts) {
        sizes_["talks"] = data.Records("talk.txt", '|').size();
        sizes_["news"] = data.Records("news.txt", '|').size();
        sizes_["messages"] = data.Records("evtmsgs.txt", '|').size();
        sizes_["strings"] = data.Records("strtbl.txt", '\n').size();
    }

    void Check(const Table& table, const Table::Row& row, const Column& column) {
        Lists lines = table.List2(row, column.name);
        bool amounts = table.Name() == "events.txt" && withAmounts_.contains(row.id);
        bool battle = InBattle(table, row, column.name);
        for (size_t i = 0; i < lines.size(); ++i) {
            const Ints& line = lines[i];
            auto report = [&](const std::string& reason) {
                findings_.Add(6, table.Where(row, column.name),
                              "line " + std::to_string(i) + ": " + reason);
            };
            const Command* command = line.empty() ? nullptr : rules_.Find("do", line[0]);
            if (!command) {
                report("no such command");
                continue;
            }
            CheckOperands(*command, line, 1, amounts, report);
            if (StartsScene(line) && i + 1 < lines.size()) report("a scene must be the last line");
            if (battle && std::find(std::begin(BATTLE_COMMANDS), std::end(BATTLE_COMMANDS),
                                    line[0]) == std::end(BATTLE_COMMANDS))
                report("\"" + command->word + "\" would change the village screen during a battle");
            if (line[0] == 5) battle = false;  // the rest runs in the village
            bool mayOpen = line[0] == 17 || line[0] == 18 || line[0] == 19 || line[0] == 23;
            if (mayOpen && i + 1 < lines.size() && OpensWindow(lines[i + 1][0]))
                report("\"" + command->word +
                       "\" may open a window and doesn't wait for it: put it last");
            bool other = line[0] == 1 || line[0] == 9 || line[0] == 10 || line[0] == 11 ||
                         line[0] == 16 || line[0] == 22;
            if (other && i + 1 < lines.size() && lines[i + 1].size() > 2 && lines[i + 1][0] == 2)
                report("the texts of the next talk are lost: show it first");
        }
    }

    void CheckTerms(const Table& table, const Table::Row& row, const Column& column) {
        int number = 0;
        for (const Ints& line : table.List2(row, column.name)) {
            auto report = [&](const std::string& reason) {
                findings_.Add(6, table.Where(row, column.name),
                              "condition " + std::to_string(number) + ": " + reason);
            };
            const Command* command = line.size() < 2 ? nullptr : rules_.Find("if", line[1]);
            if (!command || line[0] < 0 || line[0] > 1) report("no such condition");
            else if (line.size() < 3 && line[1] != 0) report("too short");
            else CheckOperands(*command, line, 2, false, report);
            ++number;
        }
    }

    // Texts that no script shows are forgotten ones.
    void WarnOfUnused() {
        for (const char* kind : {"talks", "news", "messages"})
            for (int i = 0; i < static_cast<int>(sizes_[kind]); ++i)
                if (!used_[kind].contains(i))
                    findings_.Warn(kind,
                                   "number " + std::to_string(i) + ", from 0, is never shown");
    }

    // Every row that waits for a condition is tested once while a new game is set up.
    void CheckStart(const Table& table, const Table::Row& row) {
        if (table.Int(row, "timing") == 0 || !table.Text(row, "termsScript").empty()) return;
        if (table.Name() == "events.txt" && row.id == WELCOME) return;
        findings_.Add(6, table.Where(row, "termsScript"),
                      "is true at once, when a new game is set up");
    }

private:
    template <class Report>
    void CheckOperands(const Command& command, const Ints& line, size_t from, bool amounts,
                       Report report) {
        size_t least = 0;
        for (const std::string& kind : command.operands) least += std::isalpha(kind.back()) != 0;
        bool endless = !command.operands.empty() && command.operands.back().back() == '*';
        size_t given = line.size() - from;
        if (given < least || (!endless && given > command.operands.size()))
            return report("\"" + command.word + "\" with " + std::to_string(given) + " numbers");
        for (size_t i = 0; i < given; ++i) {
            std::string kind = command.operands[std::min(i, command.operands.size() - 1)];
            if (!std::isalpha(kind.back())) kind.pop_back();
            int value = line[from + i];
            used_[kind].insert(value);
            if (value < FIRST_ARGUMENT + 100) {
                if (!amounts) report("no amount comes with this script");
            } else if (kind != "number" && !Exists(kind, value)) {
                report("there is no " + kind + " " + std::to_string(value));
            }
        }
    }

    bool Exists(const std::string& kind, int value) const {
        if (auto size = sizes_.find(kind); size != sizes_.end())
            return value >= 0 && value < static_cast<int>(size->second);
        if (auto table = data_.tables.find(kind + ".txt"); table != data_.tables.end())
            return table->second.Has(value);
        return value >= 0;  // a word of a set: corps, flags
    }

    static bool InBattle(const Table& table, const Table::Row& row, const std::string& column) {
        if (table.Name() == "events.txt") {
            for (int id : {127, 171, 172, 173, 184})
                if (row.id == id) return true;
            return false;
        }
        if (table.Name() == "imperial.txt") return column == "battleScript";
        if (table.Name() != "lords.txt") return false;
        int type = table.Int(row, "type");
        return column == "execsScript" || column == "loseScript" ||
               (column == "winScript" && (type == 1 || type == 4 || type == 5));
    }

    const Data& data_;
    const Rules& rules_;
    Findings& findings_;
    const std::set<int>& withAmounts_;
    std::map<std::string, size_t> sizes_;
    std::map<std::string, std::set<int>> used_;
};

}  // namespace

void CheckScripts(const Data& data, const Rules& rules, const std::filesystem::path& lists,
                  Findings& findings) {
    std::set<int> withAmounts;  // events that the game starts with numbers, "{amount}"
    tables::Mistakes mistakes;
    tables::Sheet events(lists / "events.tsv", "events.tsv", mistakes);
    for (const auto& event : events.Rows())
        if (event.Get("arguments").find('{') != std::string::npos)
            withAmounts.insert(std::stoi(event.Get("id")));
    Scripts scripts(data, rules, withAmounts, findings);
    for (const auto& [name, table] : data.tables) {
        bool waits = false;
        for (const Column& column : table.Columns()) waits = waits || column.name == "timing";
        for (const Table::Row& row : table.Rows()) {
            for (const Column& column : table.Columns()) {
                if (column.type == "script") scripts.Check(table, row, column);
                if (column.type == "terms") scripts.CheckTerms(table, row, column);
            }
            if (waits) scripts.CheckStart(table, row);
        }
    }
    scripts.WarnOfUnused();
}

void CheckEvents(const Data& data, const std::filesystem::path& lists, Findings& findings) {
    const Table& events = data["events.txt"];
    tables::Mistakes mistakes;
    tables::Sheet sheet(lists / "events.tsv", "events.tsv", mistakes);
    for (const auto& rule : sheet.Rows()) {
        int id = std::stoi(rule.Get("id"));
        const Table::Row* row = events.Find(id);
        if (!row) {
            findings.Add(7, "events.txt",
                         "event " + std::to_string(id) + " is missing: " + rule.Get("role"));
            continue;
        }
        Lists lines = events.List2(*row, "execsScript");
        for (const std::string& need : tables::Split(rule.Get("must_contain"), ';')) {
            if (need.empty()) continue;
            // "2" a talk or a message; "9,armour": the command with any number; "0,-2147483648,1":
            // from the start
            std::vector<std::string> parts = tables::Split(need, ',');
            bool found = false;
            for (const Ints& line : lines) {
                bool same = !line.empty();
                for (size_t i = 0; same && i < parts.size(); ++i) {
                    bool ok = false;
                    int value = tables::ToNumber(parts[i], ok);
                    bool talk = i == 0 && value == 2 && parts.size() == 1 && line[0] == 4;
                    same = !ok || talk || (i < line.size() && line[i] == value);
                }
                found = found || same;
            }
            if (!found)
                findings.Add(7, events.Where(*row, "execsScript"),
                             "lacks \"" + need + "\": " + rule.Get("role"));
        }
    }
}

}  // namespace vadrin::validate
