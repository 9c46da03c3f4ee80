/*
 * Turns a folder of .tsv sheets into the text files of the game and gathers the English
 * translations on the way. The constructor reads the sheets and numbers their rows; Write then
 * converts each row by the column rules and writes the files. Converting has a side effect:
 * Translate puts pairs of Japanese and English into english_, so english_ is complete only after
 * Write, and PackTexts has to be called after it. Faults in the sheets mostly go to the shared
 * list of mistakes with their place, and the work continues, so that one run reports many of them.
 */
#include "tools/tables/book.h"

#include <algorithm>

namespace vadrin::tables {

namespace fs = std::filesystem;

namespace {

// "row+100" is 100 more than the number of the row.
std::string Usual(const Column& column, int row) {
    // A usual value without this prefix is returned as it is, also "!", which WriteRow turns into
    // an empty cell.
    if (!column.usual.starts_with("row+")) return column.usual;
    return std::to_string(row + std::stoi(column.usual.substr(4)));
}

// Texts of the program itself are taken as they stand; "\u2423" shows a blank at their beginning or end.
std::string Blanks(std::string text) {
    constexpr std::string_view BLANK = "\u2423";
    // The search starts anew each time and ends because a plain blank never contains the mark. The
    // mark is several bytes long, so its whole size is replaced.
    for (size_t at; (at = text.find(BLANK)) != std::string::npos;)
        text.replace(at, BLANK.size(), " ");
    return text;
}

// Columns of the tables without a strict form, and those that make up the entries of a motion.
const std::map<std::string, std::set<std::string>> OWN_COLUMNS = {
    {"talks", {"who", "kind", "ja", "en"}},
    {"news", {"title", "ja", "en"}},
    {"messages", {"picture", "ja", "en"}},
    {"manual", {"ja", "en"}},
    {"texts", {"ja", "en"}},
    {"softkeys", {"ja", "en"}},
    {"motions", {"standing", "drawn", "kneeling", "riding", "animals"}}};

std::string StrictName(const std::string& table) { return table + ".txt"; }

}  // namespace

// The first translation of a source text stays. The same pair again is fine, but a different
// translation is reported with both places.
void Translations::Add(const std::string& source, const std::string& translation,
                       const Place& place, Mistakes& mistakes) {
    if (source.empty() || translation.empty()) return;
    // The size is taken before the insertion, so the first entry counts as 0 and the counts have
    // no gaps.
    auto [entry, fresh] = entries_.try_emplace(source, Entry{translation, place, entries_.size()});
    if (fresh || entry->second.translation == translation) return;
    const Place& first = entry->second.place;
    mistakes.Add(place, "\"" + source + "\" is \"" + entry->second.translation + "\" in " +
                            first.file + ":" + std::to_string(first.line) + " and \"" +
                            translation + "\" here");
}

std::string Translations::Write() const {
    std::vector<std::string> lines;
    for (const auto& [source, entry] : entries_) lines.push_back(source + "\t" + entry.translation);
    return Join(lines, "\n");
}

// Each text is numbered in the walk over entries_, the same walk that gives Write its lines, and
// only then sorted by file and line. Number and position in the result can therefore differ. The
// count in the key keeps apart several texts from one line, such as the pages of one cell.
std::vector<PackText> Translations::InOrderOfWriting() const {
    std::map<std::tuple<std::string, int, size_t>, PackText> sorted;
    for (const auto& [source, entry] : entries_) {
        sorted.emplace(
            std::tuple(entry.place.file, entry.place.line, entry.count),
            PackText{"text", static_cast<int>(sorted.size()), source, entry.translation});
    }
    std::vector<PackText> texts;
    for (const auto& [place, text] : sorted) texts.push_back(text);
    return texts;
}

// All sheets must be read before the first is numbered, because entries_ keeps pointers to sheets
// and rows inside sheets_.
Book::Book(const Rules& rules, const fs::path& folder, Mistakes& mistakes)
    : rules_(rules), mistakes_(mistakes), cells_(rules, names_) {
    Read(folder);
    for (const auto& [table, sheets] : sheets_) Number(table);
}

void Book::Read(const fs::path& folder) {
    std::vector<fs::path> files;
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.path().extension() == ".tsv") files.push_back(entry.path());
    // A directory is walked in no fixed order. Sorting keeps the numbers of rows the same from run
    // to run, and also which of two equal keys counts as the first.
    std::sort(files.begin(), files.end());
    // The first part of the path below the folder names the table: both "talks.tsv" and
    // "talks/a.tsv" belong to "talks".
    for (const fs::path& file : files)
        sheets_[fs::relative(file, folder).begin()->stem().string()].emplace_back(file, mistakes_);
}

// A misspelt name would be passed over without a word.
void Book::CheckNames(const std::string& table, const std::vector<Column>* strict) {
    std::set<std::string> known = {"id", "key"};
    if (auto own = OWN_COLUMNS.find(table); own != OWN_COLUMNS.end())
        known.insert(own->second.begin(), own->second.end());
    if (strict)
        for (const Column& column : *strict) known.insert(column.name);
    for (const Sheet& sheet : sheets_[table]) {
        // Only "id" and "key" are known, so neither the rules nor OWN_COLUMNS gave this table any
        // columns.
        if (known.size() == 2) mistakes_.Add({sheet.Name(), 0, {}}, "the game has no such table");
        for (const std::string& name : sheet.Columns()) {
            std::string plain = name.ends_with(".en") ? name.substr(0, name.size() - 3) : name;
            if (known.size() > 2 && !known.contains(plain))
                mistakes_.Add({sheet.Name(), 0, name}, "no column of this table");
        }
    }
}

// Gives every row its number, and puts rows that are addressed by their line into that order.
void Book::Number(const std::string& table) {
    auto found = rules_.Tables().find(StrictName(table));
    const std::vector<Column>* columns =
        found == rules_.Tables().end() || found->second[0].type == "record" ? nullptr
                                                                            : &found->second;
    CheckNames(table, columns);
    std::vector<Entry>& entries = entries_[table];
    int next = 0;
    for (const Sheet& sheet : sheets_[table]) {
        for (const Sheet::Row& row : sheet.Rows()) {
            bool ok = false;
            // Without strict columns the rows are counted on across the sheets: after a sheet of
            // three rows the next one begins with 3.
            int id = columns ? ToNumber(row.Get("id"), ok) : next;
            // Stays one above the highest number so far, so it can be offered as free in the
            // messages below.
            next = std::max(next, id + 1);
            std::string key = row.Get("key");
            if (!key.empty() && !names_[table].emplace(key, id).second)
                mistakes_.Add(sheet.At(row, "key"), "\"" + key + "\" is taken by another row");
            entries.push_back({id, &sheet, &row});
        }
    }
    if (!columns) return;
    std::map<int, const Entry*> seen;
    bool wrong = false;
    for (const Entry& entry : entries) {
        auto [other, fresh] = seen.emplace(entry.id, &entry);
        if (fresh && entry.id >= 0) continue;
        wrong = true;
        mistakes_.Add(entry.sheet->At(*entry.row, "id"),
                      (entry.id < 0 ? "every row of this table has a number"
                                    : "the number is taken by " + other->second->sheet->Name() +
                                          ":" + std::to_string(other->second->row->line)) +
                          "; the next free one is " + std::to_string(next));
    }
    // Rows that carry their number in the first column may stand in any order and leave gaps. The
    // check for gaps below needs numbers that are unique and not negative, hence the return after
    // a mistake.
    if (wrong || columns->front().name == "id") return;
    std::stable_sort(entries.begin(), entries.end(),
                     [](const Entry& a, const Entry& b) { return a.id < b.id; });
    // With the numbers 0, 1, 3 the row at place 2 has number 3, so row 2 is reported. Later rows
    // would all be shifted too, so one message is enough.
    for (size_t i = 0; i < entries.size(); ++i) {
        if (entries[i].id == static_cast<int>(i)) continue;
        mistakes_.Add(
            entries[i].sheet->At(*entries[i].row, "id"),
            "there is no row " + std::to_string(i) + "; the numbers must not leave a gap");
        return;
    }
}

void Book::Translate(const Entry& entry, const std::string& column) {
    std::vector<std::string> source = Pages(entry.row->Get(column));
    std::string other = column == "ja" ? "en" : column + ".en";
    std::vector<std::string> english = Pages(entry.row->Get(other));
    Place place = entry.sheet->At(*entry.row, other);
    if (english.empty()) return;
    // Pages are paired by their position, so with unequal counts none of them is added.
    if (source.size() != english.size()) {
        mistakes_.Add(place, std::to_string(source.size()) + " pages in Japanese, " +
                                 std::to_string(english.size()) + " in English");
        return;
    }
    for (size_t i = 0; i < source.size(); ++i)
        english_.Add(source[i], english[i], place, mistakes_);
}

std::string Book::WriteRow(const std::string& table, const Entry& entry) {
    std::vector<std::string> cells;
    for (const Column& column : rules_.Columns(StrictName(table))) {
        if (column.type == "entries") {
            cells.push_back(WriteMotions(entry));
            continue;
        }
        std::string cell = entry.row->Get(column.name);
        if (column.name == "id") cell = std::to_string(entry.id);
        if (column.name == "tag") cell = entry.row->Get("key");  // for the developer's menu
        // The word "map" stands for the position in castles under the number of this row.
        if (cell == "map" && column.name == "firstPosition") {
            auto castle = castles.find(entry.id);
            if (castle == castles.end())
                mistakes_.Add(entry.sheet->At(*entry.row, column.name),
                              "not drawn on the world map");
            else cell = castle->second;
        }
        if (cell.empty()) {
            if (column.usual == "!")
                mistakes_.Add(entry.sheet->At(*entry.row, column.name), "must not be empty");
            cell = Usual(column, entry.id);
        }
        try {
            // "!" leaves the cell empty on purpose, whether it was written in the sheet or came
            // from the usual value.
            cells.push_back(cell == "!" ? "" : cells_.Write(column, cell));
        } catch (const Mistake& mistake) {
            mistakes_.Add(entry.sheet->At(*entry.row, column.name), mistake.what());
            // An empty cell holds the place, so that the following columns don't move to the left.
            cells.emplace_back();
        }
        if (column.type == "text" || column.type == "texts") Translate(entry, column.name);
    }
    return Join(cells, "\t");
}

std::string Book::WriteTable(const std::string& table) {
    std::vector<std::string> lines;
    for (const Entry& entry : entries_[table]) lines.push_back(WriteRow(table, entry));
    return Join(lines, "\n");
}

// Gives one cell in its strict form, or an empty text if the table, row or column doesn't exist.
// Unlike in WriteRow, a Mistake thrown by the conversion goes on to the caller.
std::string Book::Strict(const std::string& table, int id, const std::string& column) const {
    auto entries = entries_.find(table);
    if (entries == entries_.end()) return {};
    for (const Entry& entry : entries->second) {
        if (entry.id != id) continue;
        for (const Column& candidate : rules_.Columns(StrictName(table))) {
            if (candidate.name != column) continue;
            std::string cell = entry.row->Get(column);
            return cells_.Write(candidate, cell.empty() ? Usual(candidate, id) : cell);
        }
    }
    return {};
}

void Book::Write(const fs::path& folder) {
    std::map<std::string, std::string> files;
    files["talk.txt"] = WriteTalks();
    files["news.txt"] = WriteNews();
    files["evtmsgs.txt"] = WriteMessages();
    files["manual.txt"] = WriteManual();
    files["strtbl.txt"] = Join(strings_, "\n");
    // WriteTable also fills english_ through Translate, so this loop must run before text.txt is
    // written.
    for (const auto& [file, columns] : rules_.Tables())
        if (columns[0].type != "record") files[file] = WriteTable(file.substr(0, file.size() - 4));
    for (const Entry& entry : entries_["texts"])
        english_.Add(Blanks(entry.row->Get("ja")), Blanks(entry.row->Get("en")),
                     entry.sheet->At(*entry.row, "en"), mistakes_);
    for (const auto& [file, text] : files) WriteFile(folder / "xls" / file, text);
    WriteFile(folder / "english" / "text.txt", english_.Write());
    WriteFile(folder / "english" / "softkey.txt", WritePairs("softkeys"));
}

std::vector<PackText> Book::PackTexts() {
    std::vector<PackText> texts = english_.InOrderOfWriting();
    // Soft keys are numbered from 0 by themselves, apart from the numbers of the other texts.
    int line = 0;
    for (const Entry& entry : entries_["softkeys"])
        texts.push_back({"softkey", line++, entry.row->Get("ja"), entry.row->Get("en")});
    return texts;
}

}  // namespace vadrin::tables
