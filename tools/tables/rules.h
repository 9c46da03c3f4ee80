// What the game expects of its tables: the columns, the words that stand for numbers, and the commands
// of scripts. Read from columns.tsv, words.tsv and commands.tsv, which are the place to change them.
#pragma once
#include <map>

#include "tools/tables/text.h"

namespace vadrin::tables {

struct Column {
    std::string name, type, range, refers, usual, words;
};

struct Command {
    std::string word;
    int code = 0;
    std::vector<std::string> operands;
};

class Rules {
public:
    /// `pictures` names the pictures of the data set in the form of words.tsv.
    Rules(const std::filesystem::path& folder, const std::filesystem::path& pictures,
          Mistakes& mistakes);

    /// Columns by table ("items.txt"), in the order of the file.
    const std::map<std::string, std::vector<Column>>& Tables() const { return tables_; }
    const std::vector<Column>& Columns(const std::string& table) const;
    /// Null when the set has no such word.
    const int* Word(const std::string& set, const std::string& word) const;
    bool HasSet(const std::string& set) const { return words_.contains(set); }
    /// `kind` is "do" or "if". Null when there is no such command.
    const Command* Find(const std::string& kind, const std::string& word) const;
    const Command* Find(const std::string& kind, int code) const;

private:
    std::map<std::string, std::vector<Column>> tables_;
    std::map<std::string, std::map<std::string, int>> words_;
    std::map<std::string, std::vector<Command>> commands_;
};

}  // namespace vadrin::tables
