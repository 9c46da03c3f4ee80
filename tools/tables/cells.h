// Turns a hand-written cell into the strict form that the game reads.
//
//   numbers    12    known|shop       (words of the column's set, added up)    tea_house    (the key of a row)
//   lists      30 10 10               lists of lists   wood 1, ore 2           one level more   0 0, 0 0; 0 0
//   scripts    talk welcome, open shop|news            conditions   money 1000, not beaten mugino, year 2..4
//   stages     path 0 0 0 0 0 x6; pine 90 0 300 0 0     (layers; the ground says how many pieces long it is)
//   texts      "/" breaks a line, "|" ends a page, [name of a button] is shown in blue
#pragma once
#include <map>
#include <set>

#include "tools/tables/rules.h"

namespace vadrin::tables {

/// The number of every row that has a key, by table: names["items"]["wood"].
using Names = std::map<std::string, std::map<std::string, int>>;

/// Line breaks, colours and pages of a text as the game's text layout reads them.
std::string Markup(std::string_view text);
std::vector<std::string> Pages(std::string_view text);

class Cells {
public:
    Cells(const Rules& rules, const Names& names) : rules_(rules), names_(names) {}

    /// Texts that a talk fills in for itself: the numbers are appended wherever a script starts that talk.
    std::map<int, std::vector<int>> talkStrings;

    /// Throws Mistake.
    std::string Write(const Column& column, const std::string& cell) const;

private:
    int Number(const std::string& token, const std::string& set, const std::string& refers) const;
    std::string List(const Column& column, const std::string& group) const;
    std::string Stage(const Column& column, const std::string& cell) const;
    std::string Script(const std::string& cell) const;
    std::string Terms(const std::string& cell) const;
    std::vector<std::string> Operands(const Command& command,
                                      const std::vector<std::string>& words) const;

    const Rules& rules_;
    const Names& names_;
};

}  // namespace vadrin::tables
