/*
 * Turns a made data set into what the checks can query: archives become maps from name to bytes,
 * and tab-separated tables become rows whose cells are parsed only when somebody asks for them.
 * Data stores the files first and then builds its tables out of xls.dat. A Table keeps a pointer
 * to the columns it was given, so these must outlive it. The readers of cells return false for a
 * broken number but fill their result all the same, and the getters of Table drop that flag.
 * AddSources is an optional later step that changes only how Where names a row.
 */
#include "tools/validate/data.h"

#include "framework/storage/jar_inflater.h"

namespace vadrin::validate {

namespace fs = std::filesystem;
using tables::Split;
using tables::ToNumber;

std::map<std::string, std::string> ReadArchive(std::string_view bytes) {
    std::map<std::string, std::string> entries;
    tovan::orrin::io::JarInflater archive(java::lang::Bytes(bytes.begin(), bytes.end()));
    for (const std::string& name : archive.GetFiles()) {
        java::lang::Bytes content = *archive.GetData(name);
        entries[name] = {content.begin(), content.end()};
    }
    return entries;
}

const std::string* Find(const Files& files, const std::string& archive, const std::string& entry) {
    auto found = files.find(archive);
    if (found == files.end()) return nullptr;
    auto file = found->second.find(entry);
    return file == found->second.end() ? nullptr : &file->second;
}

Files ReadAssets(const fs::path& folder) {
    Files files;
    // A missing folder gives an empty set, where the iterator below would throw, so the checks can
    // still report what is missing.
    if (!fs::exists(folder)) return files;
    auto options = fs::directory_options::follow_directory_symlink;
    for (const auto& entry : fs::recursive_directory_iterator(folder, options)) {
        if (!entry.is_regular_file()) continue;
        // Names are relative to the folder and written with forward slashes, so they are the same
        // on every platform.
        std::string name = fs::relative(entry.path(), folder).generic_string();
        std::string bytes = tables::ReadFile(entry.path());
        if (entry.path().extension() == ".dat") files[name] = ReadArchive(bytes);
        else files[""][name] = std::move(bytes);
    }
    return files;
}

void Findings::Add(const std::string& topic, const std::string& where, const std::string& reason) {
    all_.push_back(topic + ": " + where + ": " + reason);
}

void Findings::Warn(const std::string& where, const std::string& reason) {
    warnings_.push_back(where + ": " + reason);
}

bool ReadInts(std::string_view text, Ints& out) {
    // An empty cell is an empty list, not a broken number; `out` stays as it was.
    if (tables::Trim(text).empty()) return true;
    bool all = true;
    for (const std::string& part : Split(text, ',')) {
        bool ok = false;
        // A broken part is pushed too, which keeps the numbers after it at their positions.
        out.push_back(ToNumber(part, ok));
        all = all && ok;
    }
    return all;
}

bool ReadLists(std::string_view text, Lists& out) {
    if (tables::Trim(text).empty()) return true;
    bool all = true;
    // The call stands before `&& all` on purpose: the other way round, one broken part would stop
    // the reading of those after it. "1,2&3" gives {1,2} and {3}.
    for (const std::string& part : Split(text, '&'))
        all = ReadInts(part, out.emplace_back()) && all;
    return all;
}

bool ReadGroups(std::string_view text, Groups& out) {
    if (tables::Trim(text).empty()) return true;
    bool all = true;
    // The same order as in ReadLists, one level up: "1,2&3@4" gives two groups, the first with the
    // lists {1,2} and {3}, the second with {4}.
    for (const std::string& part : Split(text, '@'))
        all = ReadLists(part, out.emplace_back()) && all;
    return all;
}

Table::Table(const std::string& name, const std::string& text, const std::vector<Column>& columns)
    : name_(name), columns_(&columns) {
    for (const std::string& line : tables::Lines(text)) {
        // The id starts as the position of the row, counted from 0, and stays so in tables whose
        // first column isn't "id".
        Row row{static_cast<int>(rows_.size()), Split(line, '\t')};
        if (columns[0].name == "id") {
            bool ok = false;
            row.id = ToNumber(row.cells[0], ok);
        }
        // Must come before the push, while the size is still the index of this row. When an id
        // occurs twice, Find gives the later row, but Rows() holds both.
        places_[row.id] = rows_.size();
        rows_.push_back(std::move(row));
    }
}

// The pointer leads into the table's own rows, so a caller may compare it with the address of a
// row from Rows().
const Table::Row* Table::Find(int id) const {
    auto place = places_.find(id);
    return place == places_.end() ? nullptr : &rows_[place->second];
}

const std::string& Table::Text(const Row& row, std::string_view column) const {
    // Static, because the result is a reference and has to outlive the call. Unknown columns and
    // rows that are too short both end here.
    static const std::string NOTHING;
    for (size_t i = 0; i < columns_->size() && i < row.cells.size(); ++i)
        if ((*columns_)[i].name == column) return row.cells[i];
    return NOTHING;
}

int Table::Int(const Row& row, std::string_view column) const {
    bool ok = false;
    int value = ToNumber(Text(row, column), ok);
    return ok ? value : 0;
}

Ints Table::List(const Row& row, std::string_view column) const {
    Ints list;
    ReadInts(Text(row, column), list);
    return list;
}

Lists Table::List2(const Row& row, std::string_view column) const {
    Lists lists;
    ReadLists(Text(row, column), lists);
    return lists;
}

Groups Table::List3(const Row& row, std::string_view column) const {
    Groups groups;
    ReadGroups(Text(row, column), groups);
    return groups;
}

void Table::AddSources(const tables::Sheet& sheet) {
    for (const tables::Sheet::Row& written : sheet.Rows()) {
        bool ok = false;
        // Rows are matched by id alone; a written row whose id isn't in the made table is passed
        // over.
        auto place = places_.find(ToNumber(written.Get("id"), ok));
        if (place != places_.end())
            rows_[place->second].source = sheet.Name() + ":" + std::to_string(written.line);
    }
}

std::string Table::Where(const Row& row, std::string_view column) const {
    std::string where = row.source.empty() ? name_ + " row " + std::to_string(row.id) : row.source;
    if (const std::string& name = Text(row, "name"); !name.empty()) where += " (" + name + ")";
    if (!column.empty()) where += ", " + std::string(column);
    return where;
}

Pictures ReadPictures(const fs::path& contract) {
    Pictures pictures;
    tables::Mistakes mistakes;
    auto number = [](const std::string& text) {
        bool ok = false;
        return ToNumber(text, ok);
    };
    tables::Sheet sprites(contract / "sprites.tsv", mistakes);
    for (const auto& row : sprites.Rows())
        pictures.frames[row.Get("set")][number(row.Get("number"))] =
            number(row.Get("least frames"));
    tables::Sheet images(contract / "images.tsv", mistakes);
    for (const auto& row : images.Rows()) {
        // "3-7" stands for 3, 4, 5, 6 and 7. A single "5" has one part, which is then both the
        // first and the last.
        std::vector<std::string> ends = Split(row.Get("number"), '-');
        for (int i = number(ends[0]); i <= number(ends.back()); ++i)
            pictures.images[row.Get("set")].insert(i);
    }
    return pictures;
}

std::vector<std::string> ListNames(const std::string& list) {
    std::vector<std::string> names;
    for (const std::string& line : tables::Lines(list)) names.push_back(Split(line, ',')[0]);
    // Only the last name is dropped. Blank lines further up stay, since the position in the list
    // is the number of the picture or sound.
    if (names.back().empty()) names.pop_back();  // after the last line feed
    return names;
}

Data::Data(Files all, const Rules& rules, Pictures known)
    : files(std::move(all)), pictures(std::move(known)) {
    for (const auto& [name, columns] : rules.Tables()) {
        // Files of records have no Table: operator[] throws for them, and Records reads them
        // instead.
        if (columns[0].type == "record") continue;
        const std::string* text = File("xls.dat", name);
        // A missing file still gets its Table, so that checks can ask for it by name without an
        // exception.
        tables[name] = Table(name, text ? *text : "", columns);
    }
}

void Data::AddSources(const fs::path& folder) {
    tables::Mistakes mistakes;  // the build has told them
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        if (entry.path().extension() != ".tsv") continue;
        // The first part of the relative path names the table: both "items.tsv" and
        // "items/gear.tsv" belong to "items.txt".
        auto table = tables.find(fs::relative(entry, folder).begin()->stem().string() + ".txt");
        if (table != tables.end()) table->second.AddSources(tables::Sheet(entry, mistakes));
    }
}

const Table& Data::operator[](const std::string& name) const { return tables.at(name); }

std::vector<std::string> Data::Records(const std::string& name, char separator) const {
    const std::string* text = File("xls.dat", name);
    return text ? Split(*text, separator) : std::vector<std::string>();
}

}  // namespace vadrin::validate
