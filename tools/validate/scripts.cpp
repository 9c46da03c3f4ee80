// Scripts and conditions, and the events that the game starts by number.
#include <algorithm>

#include "tools/tables/sheet.h"
#include "tools/validate/checks.h"

namespace vadrin::validate {

using tables::Command;

namespace {

// Checks scripts and conditions, which are lists of numbers, and the events that events.tsv names.
// CheckScripts reads from that sheet what each event is handed, then lets one Scripts object go
// through all tables: the lines of scripts, conditions, pages of talks and rows that wait.
// CheckOperands notes the numbers used for each kind on the way, so the warning about unused texts
// has to come last. CheckEvents works on its own and looks for the lines that certain events must
// contain.
constexpr int FIRST_ARGUMENT = -2147483647 - 1;  // stands for an amount that comes with the event
// Check reports any command that isn't listed here as long as the script counts as running in a
// battle.
constexpr int BATTLE_COMMANDS[] = {0, 2, 4, 5, 7, 9, 10, 16, 17, 19, 20, 22, 23, 24, 25};
constexpr int WELCOME = 100;

bool OpensWindow(int command) {
    return command == 2 || command == 3 || command == 4 || command == 25;
}
// These lines run a script of their own: what this one was started with is gone afterwards.
bool StartsScript(int command) {
    return command == 1 || command == 9 || command == 10 || command == 11 || command == 16 ||
           command == 22;
}
// These may open a window that the script doesn't wait for.
bool MayOpenWindow(int command) {
    return command == 17 || command == 18 || command == 19 || command == 23;
}
// Reads the first number at once, so the line must not be empty. Command 26 starts a scene only
// with a 1 after it.
bool StartsScene(const Ints& line) {
    return line[0] == 14 || line[0] == 15 || line[0] == 21 ||
           (line[0] == 26 && line.size() > 1 && line[1] == 1);
}

// How many of <0>, <1> ... a text needs.
int Placeholders(const std::string& text) {
    // Counts up to the highest number, not the signs found: "<2>" alone needs 3 texts, and "<0>,
    // <0>" needs 1. One digit is read, so <9> is the highest.
    int most = 0;
    for (size_t at = 0; (at = text.find('<', at)) != text.npos; ++at)
        if (at + 1 < text.size() && std::isdigit(text[at + 1]))
            most = std::max(most, text[at + 1] - '0' + 1);
    return most;
}

// What the game hands over to an event that it starts itself.
struct Given {
    bool amounts = false, speaker = false;
    int texts = 1;  // the name of the village, or of the row that owns the script
};
using Givens = std::map<int, Given>;

Givens ReadGivens(const std::filesystem::path& lists) {
    Givens givens;
    tables::Mistakes mistakes;
    tables::Sheet events(lists / "events.tsv", mistakes);
    for (const auto& event : events.Rows()) {
        const std::string arguments = event.Get("arguments");
        // A brace in the arguments means that amounts come with the event. At least one text is
        // always counted, even if the arguments name none.
        givens[std::stoi(event.Get("id"))] = {
            arguments.find('{') != arguments.npos,
            event.Get("role").find("speaker") != std::string::npos,
            std::max(Placeholders(arguments), 1)};
    }
    return givens;
}

// One object serves all tables. What it knows of the texts is fixed at construction, while the
// record of used numbers grows with each script and condition.
class Scripts {
public:
    Scripts(const Data& data, const Rules& rules, Givens givens, Findings& findings)
        : data_(data),
          rules_(rules),
          findings_(findings),
          givens_(std::move(givens)),
          talks_(data.Records("talk.txt", '|')),
          strings_(data.Records("strtbl.txt", '\n')) {
        sizes_["talks"] = talks_.size();
        sizes_["news"] = data.Records("news.txt", '|').size();
        sizes_["messages"] = data.Records("evtmsgs.txt", '|').size();
        sizes_["strings"] = strings_.size();
    }

    void Check(const Table& table, const Table::Row& row, const Column& column) {
        Lists lines = table.List2(row, column.name);
        Given given = GivenTo(table, row, column.name);
        bool battle = InBattle(table, row, column.name);
        // Both flags go from line to line: replaced means that names and amounts given at the
        // start are lost, unwatched that a window may be open which nobody waits for.
        bool replaced = false, unwatched = false;
        for (size_t i = 0; i < lines.size(); ++i) {
            const Ints& line = lines[i];
            auto report = [&](const std::string& reason) {
                findings_.Add("script", table.Where(row, column.name),
                              "line " + std::to_string(i) + ": " + reason);
            };
            // An empty line has no command either and is left here, so the lines below can rely on
            // line[0].
            const Command* command = line.empty() ? nullptr : rules_.Find("do", line[0]);
            if (!command) {
                report("no such command");
                continue;
            }
            const bool last = i + 1 == lines.size();
            // Operands start at place 1, after the command. Amounts count only until a line has
            // replaced what the script was started with.
            CheckOperands(*command, line, 1, given.amounts && !replaced, report);
            if (line[0] == 2) CheckTalk(line, given, replaced, report);
            if (StartsScene(line) && !last) report("a scene must be the last line");
            if (line[0] == 1 && !last && StopsEarly(line))
                report("the rest of that event is lost: start it last");
            // Buildings have no number under which a script could wait.
            if (table.Name() == "chips.txt" && !last && (OpensWindow(line[0]) || line[0] == 5))
                report("what follows a window is lost in the script of a building");
            if (battle && std::find(std::begin(BATTLE_COMMANDS), std::end(BATTLE_COMMANDS),
                                    line[0]) == std::end(BATTLE_COMMANDS))
                report("\"" + command->word + "\" would change the village screen during a battle");
            // Stands after the test for battles, so command 5 itself is still judged as part of
            // the battle.
            if (line[0] == 5) battle = false;  // the rest runs in the village
            if (unwatched && (OpensWindow(line[0]) || StartsScene(line)))
                report("a line before may open a window and doesn't wait for it: put that last");
            // Both flags change only after the tests, so a line is judged by those before it,
            // never by itself. Command 17 followed by 2 is reported; 2 followed by 17 is not.
            unwatched = unwatched || MayOpenWindow(line[0]);
            replaced = replaced || StartsScript(line[0]) || MayOpenWindow(line[0]);
        }
    }

    void CheckTerms(const Table& table, const Table::Row& row, const Column& column) {
        int number = 0;
        for (const Ints& line : table.List2(row, column.name)) {
            auto report = [&](const std::string& reason) {
                findings_.Add("script", table.Where(row, column.name),
                              "condition " + std::to_string(number) + ": " + reason);
            };
            // A condition is {sense, kind, operands ...}, with a sense of 0 or 1. A line with
            // fewer than two numbers gives no command, which ends the next test before line[0] is
            // read. Kind 0 alone may stand without an operand.
            const Command* command = line.size() < 2 ? nullptr : rules_.Find("if", line[1]);
            if (!command || line[0] < 0 || line[0] > 1) report("no such condition");
            else if (line.size() < 3 && line[1] != 0) report("too short");
            else CheckOperands(*command, line, 2, false, report);
            ++number;
        }
    }

    // Texts that no script shows are forgotten ones.
    void WarnOfUnused() {
        // These words are keys of sizes_ as well as names of operands; used_ is filled under the
        // same names by CheckOperands.
        for (const char* kind : {"talks", "news", "messages"})
            for (int i = 0; i < static_cast<int>(sizes_[kind]); ++i)
                if (!used_[kind].contains(i))
                    findings_.Warn(kind,
                                   "number " + std::to_string(i) + ", from 0, is never shown");
    }

    // Pages of a talk are shown by "speak", which an empty script gets by itself.
    void CheckPages(const Table& table, const Table::Row& row) {
        static const char* const PAGES[][3] = {
            {"charas.txt", "execsScript", "specialExecTalkText"},
            {"charas.txt", "comeScript", "specialComeTalkText"},
            {"charas.txt", "employScript", "specialEmployTalkText"},
            {"lords.txt", "execsScript", "specialTalkText0"},
            {"lords.txt", "winScript", "specialTalkText1"},
            {"lords.txt", "loseScript", "specialTalkText2"}};
        for (const auto& [name, script, pages] : PAGES) {
            if (table.Name() != name || table.Text(row, pages).empty()) continue;
            const Lists lines = table.List2(row, script);
            const bool spoken = std::any_of(lines.begin(), lines.end(), [](const Ints& line) {
                return !line.empty() && line[0] == 25;
            });
            // The names in PAGES are plain pointers; making one a string compares the letters and
            // not the addresses. A lord of type 0 with such pages is reported whatever his
            // winScript holds.
            const bool village = script == std::string("winScript") && table.Int(row, "type") == 0;
            if (village || (!lines.empty() && !spoken))
                findings_.Add("script", table.Where(row, pages), "nothing shows these pages");
        }
    }

    // Every row that waits for a condition is tested once while a new game is set up.
    void CheckStart(const Table& table, const Table::Row& row) {
        // Rows with timing 0 don't wait for a condition.
        if (table.Int(row, "timing") == 0) return;
        if (table.Name() == "events.txt" && row.id == WELCOME) return;
        // All conditions must hold together, so the first that fails, or is too short to judge,
        // clears the row. A row without conditions falls through the loop and is reported as true
        // at once.
        for (const Ints& condition : table.List2(row, "termsScript"))
            if (condition.size() < 2 || !HoldsAtStart(condition)) return;
        findings_.Add("script", table.Where(row, "termsScript"),
                      "is true at once, when a new game is set up");
    }

private:
    template <class Report>
    void CheckOperands(const Command& command, const Ints& line, size_t from, bool amounts,
                       Report report) {
        size_t least = 0;
        // An operand whose name ends in a letter is required; one with a sign behind it may be
        // missing. A "*" on the last one lets it repeat: "items" and "number*" take one number or
        // more.
        for (const std::string& kind : command.operands) least += std::isalpha(kind.back()) != 0;
        bool endless = !command.operands.empty() && command.operands.back().back() == '*';
        size_t given = line.size() - from;
        if (given < least || (!endless && given > command.operands.size()))
            return report("\"" + command.word + "\" with " + std::to_string(given) + " numbers");
        for (size_t i = 0; i < given; ++i) {
            // Numbers beyond the list belong to the last, repeated kind. A command without
            // operands never gets here with a number, since the count above has refused it.
            std::string kind = command.operands[std::min(i, command.operands.size() - 1)];
            // The sign must go before the name is used as a key, or the same kind would be noted
            // under two names.
            if (!std::isalpha(kind.back())) kind.pop_back();
            int value = line[from + i];
            used_[kind].insert(value);
            // The hundred lowest values, -2147483648 to -2147483549, stand for amounts handed over
            // at the start. They are never looked up, only allowed or not.
            if (value < FIRST_ARGUMENT + 100) {
                if (!amounts) report("no amount comes with this script");
            } else if (kind != "number" && !Exists(kind, value)) {
                report("there is no " + kind + " " + std::to_string(value));
            }
        }
    }

    // Events take what events.tsv says, and one that isn't listed there gets the defaults: no
    // amounts, no speaker, one text. Elsewhere somebody can speak in the scripts of characters and
    // lords and in a battleScript.
    Given GivenTo(const Table& table, const Table::Row& row, const std::string& column) const {
        const std::string& name = table.Name();
        if (name == "events.txt") {
            auto given = givens_.find(row.id);
            return given == givens_.end() ? Given{} : given->second;
        }
        return {.speaker = name == "charas.txt" || name == "lords.txt" || column == "battleScript"};
    }

    template <class Report>
    void CheckTalk(const Ints& line, const Given& given, bool replaced, Report report) const {
        // A talk that is missing can't be read; this check leaves it without a finding.
        if (line.size() < 2 || line[1] < 0 || line[1] >= std::ssize(talks_)) return;
        // Tabs part a talk: the speaker comes first, -1 being whoever spoke last, and the pages
        // begin at place 3.
        const std::vector<std::string> parts = tables::Split(talks_[line[1]], '\t');
        if (tables::Trim(parts[0]) == "-1" && !given.speaker)
            report("whoever spoke last says this: name somebody");
        int needed = 0;
        for (size_t i = 3; i < parts.size(); ++i) {
            const std::string page = tables::Trim(parts[i]);
            needed = std::max(needed, Placeholders(page));
            // A page of three signs is just "<0>", a name and nothing else, and is allowed.
            if (Placeholders(page) > 0 && page.size() > 3)
                report("a page with a name in it can't be translated: make it a text of its own");
        }
        // Two numbers, the command and the talk, don't count: {2,14,7} hands over one text.
        const int strings = static_cast<int>(line.size()) - 2;
        if (strings > 0 && needed != strings)
            report(std::to_string(strings) + " texts for " + std::to_string(needed) + " places");
        // Texts handed over fill the places of the pages, so what they need themselves counts from
        // here. With {2,14,7}, a page "<0>" and a text 7 of "<0> and <1>", needed goes from 1 to
        // 2, which is too many if only one name comes with the script.
        for (size_t i = 2; i < line.size(); ++i)
            if (line[i] >= 0 && line[i] < std::ssize(strings_))
                needed = std::max(i == 2 ? 0 : needed, Placeholders(strings_[line[i]]));
        if (needed > given.texts)
            report("needs " + std::to_string(needed) + " names, but " +
                   std::to_string(given.texts) + " come with it");
        if (needed > 0 && replaced) report("the names in this talk are lost: show it first");
    }

    // Whether an event that another script starts still has lines after its first window.
    bool StopsEarly(const Ints& line) const {
        const Table& events = data_["events.txt"];
        const Table::Row* event = line.size() > 1 ? events.Find(line[1]) : nullptr;
        if (!event) return false;
        Lists lines = events.List2(*event, "execsScript");
        // A window in the last line loses nothing and isn't counted. Writing i + 1 on the left
        // also keeps an empty list right, where size() - 1 would wrap around.
        for (size_t i = 0; i + 1 < lines.size(); ++i)
            if (!lines[i].empty() && OpensWindow(lines[i][0])) return true;
        return false;
    }

    // Works out a condition with the values of a new game. The switch gives a value and says where
    // its bounds begin; the lowest and highest allowed value are then read from there, and a bound
    // that isn't given isn't tested. {0,1,500,700} holds, as 600 lies between; {1,1,500,700} asks
    // for the opposite and doesn't.
    bool HoldsAtStart(const Ints& line) const {
        constexpr int KNOWN = 1, MONEY = 600, MONTH = 4;
        const int operand = line.size() > 2 ? line[2] : 0;
        // Most kinds name something at place 2 and have their bounds from place 3. Kinds that
        // compare a value directly move the bounds to place 2.
        size_t bounds = 3;
        int value = 0;
        bool holds = true;
        // A row counts as known from the start if it exists and has bit 1 in its flag.
        auto known = [&](const char* table) {
            const Table::Row* row = data_[table].Find(operand);
            return row && (data_[table].Int(*row, "flag") & KNOWN);
        };
        switch (line[1]) {
            case 1: value = MONEY, bounds = 2; break;
            case 3:
            case 5:
            case 11: value = 1, bounds = 2; break;
            case 4: value = MONTH, bounds = 2; break;
            case 7: holds = known("chips.txt"), value = 1; break;
            case 8:
            case 16: holds = operand == 0; break;
            case 12:
            case 13:
            case 14: break;
            case 15: holds = known("items.txt"); break;
            case 17: bounds = 2; break;
            // Kinds above 17 count as true; those up to 17 without a case of their own count as
            // false.
            default: holds = line[1] > 17; break;
        }
        if (line.size() > bounds) holds = holds && value >= line[bounds];
        if (line.size() > bounds + 1) holds = holds && value <= line[bounds + 1];
        // A leading 1 turns the result round: the two truths differ when the condition holds with
        // 0 or fails with 1.
        return holds != (line[0] == 1);
    }

    bool Exists(const std::string& kind, int value) const {
        // Texts are known by their number alone and count from 0, so the size is the limit. Other
        // kinds are tried as the name of a table, whose row numbers may have gaps.
        if (auto size = sizes_.find(kind); size != sizes_.end())
            return value >= 0 && value < static_cast<int>(size->second);
        if (auto table = data_.tables.find(kind + ".txt"); table != data_.tables.end())
            return table->second.Has(value);
        return value >= 0;  // a word of a set: corps, flags
    }

    // Gives the state that Check starts with. For lords, execsScript and loseScript always count
    // as battle, winScript only for types 1, 4 and 5.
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
    const Givens givens_;
    const std::vector<std::string> talks_, strings_;
    // How many texts a kind has; kinds without an entry here are looked up as tables.
    std::map<std::string, size_t> sizes_;
    // The numbers met so far, by kind of operand.
    std::map<std::string, std::set<int>> used_;
};

}  // namespace

void CheckScripts(const Data& data, const Rules& rules, const std::filesystem::path& lists,
                  Findings& findings) {
    Scripts scripts(data, rules, ReadGivens(lists), findings);
    for (const auto& [name, table] : data.tables) {
        // CheckStart reads the column timing, so only tables that have it are asked.
        bool waits = false;
        for (const Column& column : table.Columns()) waits = waits || column.name == "timing";
        for (const Table::Row& row : table.Rows()) {
            for (const Column& column : table.Columns()) {
                if (column.type == "script") scripts.Check(table, row, column);
                if (column.type == "terms") scripts.CheckTerms(table, row, column);
            }
            scripts.CheckPages(table, row);
            if (waits) scripts.CheckStart(table, row);
        }
    }
    scripts.WarnOfUnused();
}

void CheckEvents(const Data& data, const std::filesystem::path& lists, Findings& findings) {
    const Table& events = data["events.txt"];
    tables::Mistakes mistakes;
    tables::Sheet sheet(lists / "events.tsv", mistakes);
    for (const auto& rule : sheet.Rows()) {
        int id = std::stoi(rule.Get("id"));
        const Table::Row* row = events.Find(id);
        if (!row) {
            findings.Add("event", "events.txt",
                         "event " + std::to_string(id) + " is missing: " + rule.Get("role"));
            continue;
        }
        Lists lines = events.List2(*row, "execsScript");
        // Each need must be met by some line, and one line may meet several of them.
        for (const std::string& need : tables::Split(rule.Get("must_contain"), ';')) {
            if (need.empty()) continue;
            // "2" a talk or a message; "9,armour": the command with any number; "0,-2147483648,1":
            // from the start
            std::vector<std::string> parts = tables::Split(need, ',');
            bool found = false;
            for (const Ints& line : lines) {
                // An empty line matches nothing, which also guards line[0] below.
                bool same = !line.empty();
                for (size_t i = 0; same && i < parts.size(); ++i) {
                    bool ok = false;
                    int value = tables::ToNumber(parts[i], ok);
                    bool talk = i == 0 && value == 2 && parts.size() == 1 && line[0] == 4;
                    // A part that is no number matches anything, even a place that the line
                    // doesn't have: "9,armour" accepts {9} and {9,4}. Numbers must stand at the
                    // same place, and further numbers in the line don't matter. A lone "2" also
                    // accepts command 4, but "2,5" does not.
                    same = !ok || talk || (i < line.size() && line[i] == value);
                }
                found = found || same;
            }
            if (!found)
                findings.Add("event", events.Where(*row, "execsScript"),
                             "lacks \"" + need + "\": " + rule.Get("role"));
        }
    }
}

}  // namespace vadrin::validate
