// Reads the text of the data tables: one line a row, columns between tabs, lists inside a column.
#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "game/names.h"

namespace vadrin::main {

/// A table that makes no sense. The text says where: "chips.txt: line 41: column 6: 12x is no number".
class TableException : public Exception {
    using Exception::Exception;
};

/// Adds where it was to whatever `read` throws.
void At(const std::string& place, const std::function<void()>& read);

/// One line. Columns count from 0; one that is missing or malformed throws, nothing is ever filled in.
class TableLine {
public:
    explicit TableLine(std::string_view line, std::string_view separator = "\t");

    int Length() const { return columns_.Length(); }
    const std::string& Text(int column) const;
    int Int(int column) const;
    Ints List(int column) const;                 // 3,0,12
    Ints2 Lists(int column) const;               // 1,50&2,30: scripts, too
    Ints3 Groups(int column) const;              // 0,0&1,0@0,1
    Array<std::string> Pages(int column) const;  // one page|another; none when there are none

    // The same notations anywhere. An empty text is an empty list.
    static Ints GetIntArray(std::string_view text);
    static Ints2 GetInt2Array(std::string_view text);
    static Ints3 GetInt3Array(std::string_view text);

private:
    template <class Read>
    auto Column(int column, Read read) const;

    Array<std::string> columns_;
};

}  // namespace vadrin::main
