// The whole data set: reads the hand-written tables and writes the strict ones.
//
// A table is a file (`items.tsv`) or a folder of files (`charas/villagers.tsv`), each with the columns that it
// needs; empty cells and missing columns take the usual value of columns.tsv. Beside a column of texts may
// stand its English, `name` and `name.en`. Rows that saves count on carry their number in `id`; talks, news and
// messages are numbered in the order of files and lines. `key` is the name by which other tables call a row.
#pragma once
#include "tools/tables/cells.h"
#include "tools/tables/pack_templates.h"
#include "tools/tables/sheet.h"

namespace vadrin::tables {

/// Source text -> translation. One text has one translation, wherever it stands.
class Translations {
public:
    void Add(const std::string& source, const std::string& translation, const Place& place,
             Mistakes& mistakes);
    std::string Write() const;
    /// By their files and lines: what belongs together stands together for a translator.
    std::vector<PackText> InOrderOfWriting() const;

private:
    struct Entry {
        std::string translation;
        Place place;
        size_t count;  // of those before it
    };
    std::map<std::string, Entry> entries_;
};

class Book {
public:
    Book(const Rules& rules, const std::filesystem::path& folder, Mistakes& mistakes);

    /// Writes the tables into `xls/` and the two lists of English texts into `english/`.
    void Write(const std::filesystem::path& folder);
    std::vector<PackText> PackTexts();  // the rows of those two lists, once they are written
    const Names& GetNames() const { return names_; }
    /// A column of a row as the game will read it; empty when there is no such row.
    std::string Strict(const std::string& table, int id, const std::string& column) const;
    /// Column and row of the castles on the world map, for lords whose position is "map".
    std::map<int, std::string> castles;

private:
    struct Entry {
        int id;
        const Sheet* sheet;
        const Sheet::Row* row;
    };
    void Read(const std::filesystem::path& folder);
    void CheckNames(const std::string& table, const std::vector<Column>* strict);
    void Number(const std::string& table);
    std::string WriteTable(const std::string& table);
    std::string WriteRow(const std::string& table, const Entry& entry);
    std::string WriteMotions(const Entry& entry) const;
    std::string WriteTalks();
    std::string WriteNews();
    std::string WriteMessages();
    std::string WriteManual();
    std::string WritePairs(const std::string& table);
    void Translate(const Entry& entry, const std::string& column);
    std::string Required(const Entry& entry, const std::string& column);
    int OneNumber(const Entry& entry, const std::string& column, const std::string& set,
                  const std::string& refers, const std::string& usual);

    const Rules& rules_;
    Mistakes& mistakes_;
    Names names_;
    Cells cells_;
    std::map<std::string, std::vector<Sheet>> sheets_;
    std::map<std::string, std::vector<Entry>> entries_;
    std::vector<std::string> strings_;
    Translations english_;
};

}  // namespace vadrin::tables
