/*
 * Loads the sheets of the folder and the picture list once, in the constructor; afterwards the
 * methods just look things up in the maps built there. A cell that should be a number and isn't
 * goes to `mistakes`, and loading goes on. The pointers and references handed out point into those
 * maps, so they last no longer than the Rules object.
 */
#include "tools/tables/rules.h"

#include "tools/tables/sheet.h"

namespace vadrin::tables {

Rules::Rules(const std::filesystem::path& folder, const std::filesystem::path& pictures,
             Mistakes& mistakes) {
    // A bad cell still gives -1, and its word or command is kept with that number.
    auto number = [&](const Sheet& sheet, const Sheet::Row& row, const std::string& column) {
        bool ok = false;
        int value = ToNumber(row.Get(column), ok);
        if (!ok) mistakes.Add(sheet.At(row, column), "no number");
        return value;
    };
    Sheet columns(folder / "columns.tsv", mistakes);
    for (const Sheet::Row& row : columns.Rows()) {
        tables_[row.Get("table")].push_back({row.Get("name"), row.Get("type"), row.Get("range"),
                                             row.Get("refers"), row.Get("usual"),
                                             row.Get("words")});
    }
    for (const std::filesystem::path& file : {folder / "words.tsv", pictures}) {
        Sheet words(file, mistakes);
        for (const Sheet::Row& row : words.Rows())
            words_[row.Get("set")][row.Get("word")] = number(words, row, "number");
    }
    Sheet commands(folder / "commands.tsv", mistakes);
    for (const Sheet::Row& row : commands.Rows()) {
        commands_[row.Get("kind")].push_back(
            {row.Get("word"), number(commands, row, "code"), Words(row.Get("operands"))});
    }
}

// Throws std::out_of_range for a table without columns; Find does so for an unknown kind, while
// Word answers null for an unknown set.
const std::vector<Column>& Rules::Columns(const std::string& table) const {
    return tables_.at(table);
}

const int* Rules::Word(const std::string& set, const std::string& word) const {
    auto found = words_.find(set);
    if (found == words_.end()) return nullptr;
    auto value = found->second.find(word);
    return value == found->second.end() ? nullptr : &value->second;
}

const Command* Rules::Find(const std::string& kind, const std::string& word) const {
    for (const Command& command : commands_.at(kind))
        if (command.word == word) return &command;
    return nullptr;
}

// Of commands that share a code, the one that stands first in commands.tsv is found.
const Command* Rules::Find(const std::string& kind, int code) const {
    for (const Command& command : commands_.at(kind))
        if (command.code == code) return &command;
    return nullptr;
}

}  // namespace vadrin::tables
