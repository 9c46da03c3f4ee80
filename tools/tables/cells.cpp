/*
 * Cells::Write chooses the way by the column's type, and the lists, stages, scripts and conditions
 * all end in Number, which resolves one word at a time. The comma moves down a level in the strict
 * form: it parts the numbers of a list, while "&" and "@" part what the writer parted with "," and
 * ";". What can't be resolved is thrown as a Mistake without a place; a caller such as
 * Book::OneNumber adds the file and line. Script reads talkStrings, which Book::WriteTalks fills,
 * so talks have to be written before the scripts that start them.
 */
#include "tools/tables/cells.h"

#include <limits>

namespace vadrin::tables {

namespace {

constexpr int TALK = 2;  // the command that opens a talk

// A column of type "unused" goes the way of texts, so its words are not looked up and can't raise
// a mistake.
bool IsText(const std::string& type) { return type == "text" || type == "unused"; }

}  // namespace

// "Push / [OK]" becomes "Push<br><co=3c64c8>OK</co>": the spaces around the slash go, before it by
// popping and after it because `out` then ends with "<br>". Between "<" and ">" a slash is kept,
// so that a closing tag written by hand survives.
std::string Markup(std::string_view text) {
    std::string out;
    bool tag = false;
    for (char c : Trim(text)) {
        if (c == '<') tag = true;
        if (c == '>') tag = false;
        if (c == '/' && !tag) {
            while (!out.empty() && out.back() == ' ') out.pop_back();
            out += "<br>";
        } else if (c == '[') {
            out += "<co=3c64c8>";
        } else if (c == ']') {
            out += "</co>";
        } else if (c != ' ' || !out.ends_with("<br>")) {
            out += c;
        }
    }
    return out;
}

std::vector<std::string> Pages(std::string_view text) {
    std::vector<std::string> pages;
    // Blank text gives no page at all, rather than one empty page.
    if (Trim(text).empty()) return pages;
    for (const std::string& page : Split(text, '|')) pages.push_back(Markup(page));
    return pages;
}

// The order decides: a plain number passes as it stands, then come sums, then the words of the
// sets, and last the keys of the table before the dot in `refers` ("charas.id" looks in "charas").
// So a word of a set hides a row with the same key.
int Cells::Number(const std::string& token, const std::string& set,
                  const std::string& refers) const {
    bool ok = false;
    int value = ToNumber(token, ok);
    if (ok) return value;
    if (token.find('|') != std::string::npos) {
        int sum = 0;
        // The parts are joined by OR, not added: words worth 1 and 4 give 5, and naming the same
        // word twice changes nothing.
        for (const std::string& part : Split(token, '|')) sum |= Number(part, set, refers);
        return sum;
    }
    for (const std::string& name : Words(set))
        if (const int* word = rules_.Word(name, token)) return *word;
    auto table = names_.find(refers.substr(0, refers.find('.')));
    if (table != names_.end()) {
        auto row = table->second.find(token);
        if (row != table->second.end()) return row->second;
        throw Mistake("\"" + token + "\" is no row of " + table->first);
    }
    throw Mistake("\"" + token + "\" is no number here" +
                  (set.empty() ? "" : " and no word of the set \"" + set + "\""));
}

std::string Cells::List(const Column& column, const std::string& group) const {
    std::vector<std::string> numbers;
    for (const std::string& token : Words(group))
        numbers.push_back(std::to_string(Number(token, column.words, column.refers)));
    return Join(numbers, ",");
}

// Every layer of a battle field has as many entries as the ground has pieces; "-1" goes on with the one before.
std::string Cells::Stage(const Column& column, const std::string& cell) const {
    std::vector<std::string> layers;
    // Zero means that the first layer is still to come. Its last word sets the length for all the
    // layers, and a length of 0 is refused, so the branch below runs only once.
    size_t pieces = 0;
    for (const std::string& layer : Split(cell, ';')) {
        std::vector<std::string> words = Words(layer);
        if (pieces == 0) {
            bool ok = words.size() > 1 && words.back()[0] == 'x';
            if (ok) pieces = ToNumber(words.back().substr(1), ok);
            if (!ok || pieces == 0)
                throw Mistake("the first layer ends with its length, like \"x6\"");
            words.pop_back();
        }
        std::vector<std::string> entries(pieces, "-1");
        // Only the first piece gets the numbers. With "x3" a layer "7 0" becomes "7,0&-1&-1".
        entries[0] = List(column, Join(words, " "));
        layers.push_back(Join(entries, "&"));
    }
    return Join(layers, "@");
}

// Matches the words to the kinds of operands that the command declares. A "*" at the end of a kind
// takes all the words that are left, since `kind` then stays where it is; a "?" marks one that may
// be missing.
std::vector<std::string> Cells::Operands(const Command& command,
                                         const std::vector<std::string>& words) const {
    std::vector<std::string> operands;
    size_t kind = 0;
    for (const std::string& word : words) {
        if (kind == command.operands.size())
            throw Mistake("too much after \"" + command.word + "\"");
        std::string expected = command.operands[kind];
        if (expected.back() != '*') ++kind;
        if (expected.back() == '*' || expected.back() == '?') expected.pop_back();
        if (expected == "number" && (word == "first" || word == "second")) {
            // The two words stand for the lowest int and the one above it, -2147483648 and
            // -2147483647, which keeps them apart from ordinary amounts.
            operands.push_back(
                std::to_string(std::numeric_limits<int>::min() + (word == "second")));
        } else {
            // A kind that is the name of a set is looked up among its words; otherwise it is taken
            // as a reference to a table.
            bool set = rules_.HasSet(expected);
            operands.push_back(
                std::to_string(Number(word, set ? expected : "", set ? "" : expected)));
        }
    }
    // The words ran out at this kind. If its name ends in a letter it carries neither "*" nor "?",
    // so it was required.
    if (kind < command.operands.size() && std::isalpha(command.operands[kind].back()))
        throw Mistake("\"" + command.word + "\" needs more: " + Join(command.operands, " "));
    return operands;
}

std::string Cells::Script(const std::string& cell) const {
    std::vector<std::string> lines;
    for (const std::string& line : Split(cell, ',')) {
        std::vector<std::string> words = Words(line);
        if (words.empty()) throw Mistake("empty command");
        const Command* command = rules_.Find("do", words[0]);
        if (!command) throw Mistake("\"" + words[0] + "\" is no command");
        std::vector<std::string> operands = Operands(*command, {words.begin() + 1, words.end()});
        // A talk numbered 7 whose pages need the strings 3 and 4 becomes "2,7,3,4". The order is
        // that of the "<0>", "<1>" which WriteTalks put into the pages. Operands that the writer
        // gave beyond the talk itself switch this off.
        if (command->code == TALK && operands.size() == 1) {
            auto strings = talkStrings.find(std::stoi(operands[0]));
            if (strings != talkStrings.end())
                for (int string : strings->second) operands.push_back(std::to_string(string));
        }
        operands.insert(operands.begin(), std::to_string(command->code));
        lines.push_back(Join(operands, ","));
    }
    return Join(lines, "&");
}

// Each condition starts with 1 for "not" or 0, then its code: "year 2..4" becomes 0, the code of
// year, 2, 4.
std::string Cells::Terms(const std::string& cell) const {
    std::vector<std::string> lines;
    for (const std::string& line : Split(cell, ',')) {
        std::vector<std::string> words = Words(line);
        bool negated = !words.empty() && words[0] == "not";
        if (negated) words.erase(words.begin());
        if (words.empty()) throw Mistake("empty condition");
        const Command* command = rules_.Find("if", words[0]);
        if (!command) throw Mistake("\"" + words[0] + "\" is no condition");
        // "4..6" is a lower and an upper bound.
        if (size_t dots = words.back().find(".."); dots != std::string::npos) {
            std::string range = words.back();
            words.back() = range.substr(0, dots);
            words.push_back(range.substr(dots + 2));
        }
        // The range is split before this call, so a condition that takes one must declare two
        // operands.
        std::vector<std::string> operands = Operands(*command, {words.begin() + 1, words.end()});
        operands.insert(operands.begin(), {negated ? "1" : "0", std::to_string(command->code)});
        lines.push_back(Join(operands, ","));
    }
    return Join(lines, "&");
}

std::string Cells::Write(const Column& column, const std::string& cell) const {
    if (IsText(column.type)) return Markup(cell);
    if (column.type == "texts") return Join(Pages(cell), "|");
    if (column.type == "int") return std::to_string(Number(cell, column.words, column.refers));
    // Texts and ints are dealt with above, even when empty; that is why OneNumber puts in the
    // usual value before it calls. An empty cell of the other types stays empty.
    if (cell.empty()) return {};
    if (column.type == "script") return Script(cell);
    if (column.type == "terms") return Terms(cell);
    if (column.type == "ints") return List(column, cell);

    // Has to come before the general case, where a length like "x6" would be looked up as the key
    // of a row.
    if (column.refers == "stageobjects.id" && column.type == "ints3") return Stage(column, cell);

    // With wood as row 3 and ore as row 4, "wood 1, ore 2" becomes "3,1&4,2"; a ";" starts a new
    // group, joined by "@".
    std::vector<std::string> groups;
    for (const std::string& group : Split(cell, ';')) {
        std::vector<std::string> lists;
        for (const std::string& list : Split(group, ',')) lists.push_back(List(column, list));
        groups.push_back(Join(lists, "&"));
    }
    if (column.type == "ints2" && groups.size() > 1) throw Mistake("\";\" has no meaning here");
    return Join(groups, "@");
}

}  // namespace vadrin::tables
