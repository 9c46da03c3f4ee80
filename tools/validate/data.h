// The data set as the checks see it: files in archives, tables with their columns, and what was
// found wrong.
#pragma once
#include <set>

#include "tools/tables/rules.h"
#include "tools/tables/sheet.h"

namespace vadrin::validate {

using tables::Column;
using tables::Rules;

/// archive ("xls.dat") -> entry ("items.txt") -> bytes. Single files stand under the archive "".
using Files = std::map<std::string, std::map<std::string, std::string>>;
/// Null when there is none.
const std::string* Find(const Files& files, const std::string& archive, const std::string& entry);
/// The entries of one archive.
std::map<std::string, std::string> ReadArchive(std::string_view bytes);
Files ReadAssets(const std::filesystem::path& folder);

using Ints = std::vector<int>;
using Lists = std::vector<Ints>;
using Groups = std::vector<Lists>;

class Findings {
public:
    /// `topic` tells what kind of thing is wrong, such as "script"; `where` is a file with its row and column.
    void Add(const std::string& topic, const std::string& where, const std::string& reason);
    void Warn(const std::string& where, const std::string& reason);
    const std::vector<std::string>& All() const { return all_; }
    const std::vector<std::string>& Warnings() const { return warnings_; }

private:
    std::vector<std::string> all_, warnings_;
};

/// Broken cells read as 0 or empty: they are reported once, by the check of shapes.
class Table {
public:
    struct Row {
        int id = 0;
        std::vector<std::string> cells;
        std::string source{};  // file and line of the hand-written row, where they are known
    };

    Table() = default;
    Table(const std::string& name, const std::string& text, const std::vector<Column>& columns);

    const std::string& Name() const { return name_; }
    const std::vector<Row>& Rows() const { return rows_; }
    const std::vector<Column>& Columns() const { return *columns_; }
    const Row* Find(int id) const;
    bool Has(int id) const { return Find(id) != nullptr; }

    const std::string& Text(const Row& row, std::string_view column) const;
    int Int(const Row& row, std::string_view column) const;
    Ints List(const Row& row, std::string_view column) const;
    Lists List2(const Row& row, std::string_view column) const;
    Groups List3(const Row& row, std::string_view column) const;
    void AddSources(const tables::Sheet& sheet);
    /// "items.txt row 57 (Fox Mask), price", or "content/tables/items/gear.tsv:12 (Fox Mask), price"
    std::string Where(const Row& row, std::string_view column = {}) const;

private:
    std::string name_;
    const std::vector<Column>* columns_ = nullptr;
    std::vector<Row> rows_;
    std::map<int, size_t> places_;
};

/// Lists of numbers, "," in lists, "&" between them, "@" between groups. False when a part is no
/// number.
bool ReadInts(std::string_view text, Ints& out);
bool ReadLists(std::string_view text, Lists& out);
bool ReadGroups(std::string_view text, Groups& out);

/// Frames of the sprite animations and numbers of the images, set by set, as the artists promise
/// them.
struct Pictures {
    std::map<std::string, std::map<int, int>> frames;  // set -> sprite -> frames
    std::map<std::string, std::set<int>> images;       // set -> numbers
};
Pictures ReadPictures(const std::filesystem::path& contract);
/// What the archives really hold; sets that aren't made yet stay as they are promised.
Pictures RealPictures(const Files& files, const Pictures& promised);

/// The names in a list of an archive by their number; empty where nothing stands at that number.
std::vector<std::string> ListNames(const std::string& list);

struct Data {
    Files files;
    std::map<std::string, Table> tables;  // by file name
    Pictures pictures;

    Data(Files all, const Rules& rules, Pictures known);
    /// From now on findings name the rows in this folder of hand-written tables.
    void AddSources(const std::filesystem::path& folder);
    const Table& operator[](const std::string& name) const;
    /// The records of a text file, split at `separator`; empty when the file is missing.
    std::vector<std::string> Records(const std::string& name, char separator) const;
    const std::string* File(const std::string& archive, const std::string& entry) const {
        return Find(files, archive, entry);
    }
};

/// All checks, in their order. `lists` is the folder `rules` beside this file.
void CheckAll(const Data& data, const Rules& rules, const std::filesystem::path& lists,
              Findings& findings);

}  // namespace vadrin::validate
