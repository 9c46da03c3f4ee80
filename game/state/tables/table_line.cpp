/*
 * Turns the text of a table line into numbers and nested lists, and makes errors say where they
 * arose. The constructor only splits the columns; parsing happens when a column is asked for.
 * Column hands the text to a reader, and the list readers are stacked, each splitting by its own
 * separator and leaving the pieces to the next. An error gathers its place on the way out, first
 * the column and then whatever callers add through At.
 */
#include "game/state/tables/table_line.h"

#include "framework/core/java/numbers.h"
#include "framework/core/string_util.h"

namespace vadrin::main {

namespace {

// Changes the parser's error into a TableException, since Column adds its number only to that
// kind.
int Number(std::string_view text) {
    try {
        return JInteger::ParseInt(text);
    } catch (const NumberFormatException&) {
        throw TableException("\"" + std::string(text) + "\" is no number");
    }
}

/// Every piece between the separators, read by `read`.
template <class Read>
auto Pieces(std::string_view text, std::string_view separator, Read read) {
    Array<std::string> pieces = StringUtil::Split(text, separator);
    // The element type follows from what `read` returns, which lets the same template build lists
    // of lists.
    Array<decltype(read(text))> list(pieces.Length());
    for (int i = 0; i < pieces.Length(); ++i) list[i] = read(pieces[i]);
    return list;
}

}  // namespace

// Calls may be nested: the inner place is added first, so the finished text runs from the
// outermost place to the innermost.
void At(const std::string& place, const std::function<void()>& read) {
    try {
        read();
    } catch (const TableException& error) {
        throw TableException(place + ": " + error.Message());
    } catch (const std::exception& error) {
        // Errors from elsewhere were not written for the reader of a table, so their type is named
        // as well.
        throw TableException(place + ": " + TypeNameOf(error) + ": " + error.what());
    }
}

TableLine::TableLine(std::string_view line, std::string_view separator)
    : columns_(StringUtil::Split(line, separator)) {}

// The reference points into this object and is valid only as long as the line lives.
const std::string& TableLine::Text(int column) const {
    if (column >= Length()) {
        throw TableException("column " + std::to_string(column) + " is missing: there are " +
                             std::to_string(Length()));
    }
    return columns_[column];
}

template <class Read>
auto TableLine::Column(int column, Read read) const {
    // Outside the try on purpose: the error for a missing column already names it and would
    // otherwise name it twice.
    const std::string& text = Text(column);
    try {
        return read(text);
    } catch (const TableException& error) {
        throw TableException("column " + std::to_string(column) + ": " + error.Message());
    }
}

int TableLine::Int(int column) const { return Column(column, Number); }
Ints TableLine::List(int column) const { return Column(column, GetIntArray); }
Ints2 TableLine::Lists(int column) const { return Column(column, GetInt2Array); }
Ints3 TableLine::Groups(int column) const { return Column(column, GetInt3Array); }

Array<std::string> TableLine::Pages(int column) const {
    Array<std::string> pages = StringUtil::Split(Text(column), "|");
    // Callers get null, not an empty array, when there are no pages.
    return pages.Length() == 0 ? nullptr : pages;
}

Ints TableLine::GetIntArray(std::string_view text) { return Pieces(text, ",", Number); }
// Splits by & first and by commas inside: 1,50&2,30 becomes {1,50} and {2,30}.
Ints2 TableLine::GetInt2Array(std::string_view text) { return Pieces(text, "&", GetIntArray); }
Ints3 TableLine::GetInt3Array(std::string_view text) { return Pieces(text, "@", GetInt2Array); }

}  // namespace vadrin::main
