// Files, the shape of the tables, sounds.
#include <cctype>

#include "tools/tables/sheet.h"
#include "tools/validate/checks.h"

namespace vadrin::validate {

using tables::Sheet;
using tables::Split;

namespace {

// The names in a text like "img0.inf seb0.inf .. img4.inf seb4.inf"; none when it is a description.
std::vector<std::string> Names(const std::string& text) {
    // The first pass only decides whether this is a list at all: one word without a dot makes it a
    // description. ".." has dots and so doesn't count as such a word.
    std::vector<std::string> names;
    for (const std::string& word : tables::Words(text))
        if (word.find('.') == std::string::npos) return names;
    bool range = false;
    for (const std::string& word : tables::Words(text)) {
        // From here on each numbered word stands for a whole series. The words before ".." have
        // been added already, as the start of their series with the number 0.
        if (word == "..") {
            range = true;
            continue;
        }
        size_t dot = word.find('.');
        // The loop fills in 1 up to the number before this one, and the word itself is added
        // below. "img4.inf" after ".." gives img1.inf, img2.inf, img3.inf and then img4.inf. Only
        // the one digit before the dot is counted up.
        if (range && std::isdigit(word[dot - 1]))
            for (char digit = '1'; digit < word[dot - 1]; ++digit)
                names.push_back(word.substr(0, dot - 1) + digit + word.substr(dot));
        names.push_back(word);
    }
    return names;
}

// A blank line is a number without a picture, which only sounds can't have.
void CheckList(const Data& data, const std::string& archive, const std::string& list,
               const std::string& text, Findings& findings) {
    // Counted up before use, so lines are numbered from 1 as in an editor.
    int number = 0;
    for (const std::string& name : ListNames(text)) {
        std::string where = archive + " " + list + " line " + std::to_string(++number);
        if (name.empty() && list == "snd.inf") findings.Add("file", where, "blank line");
        if (!name.empty() && list != "snd.inf" && !data.File(archive, name))
            findings.Add("file", where, "\"" + name + "\" is not in the archive");
    }
}

}  // namespace

void CheckFiles(const Data& data, const std::filesystem::path& lists, Findings& findings) {
    tables::Mistakes mistakes;
    Sheet packages(lists / "packages.tsv", mistakes);
    for (const auto& package : packages.Rows()) {
        std::string file = package.Get("file");
        // Only what must be there is checked, and an entry that begins with "*" names no single
        // file.
        if (package.Get("need") != "must" || file[0] == '*') continue;
        if (!file.ends_with(".dat")) {
            bool any = false;
            // A single file may be listed without its ending: "font" is found as "font",
            // "font.ttf" or "font.otf".
            for (const char* ending : {"", ".ttf", ".otf"})
                any = any || data.File("", file + ending);
            if (!any) findings.Add("file", file, "missing");
            continue;
        }
        if (!data.files.contains(file)) {
            findings.Add("file", file, "missing");
            // One finding for the whole archive is enough; without this, each of its entries would
            // be reported as well.
            continue;
        }
        for (const char* column : {"contents", "lists"})
            for (const std::string& name : Names(package.Get(column)))
                if (!data.File(file, name))
                    findings.Add("file", file, "\"" + name + "\" is missing");
    }
    for (const auto& [archive, entries] : data.files) {
        for (const auto& [name, text] : entries) {
            // Single files stand under the archive "" and may have capital letters. The break
            // keeps it to one finding for each name.
            for (char c : name)
                if (!archive.empty() && std::isupper(c)) {
                    findings.Add("file", archive + " " + name, "capital letters");
                    break;
                }
            const bool settings = name == "config.inf";  // the others are lists of files
            if (name.ends_with(".inf") && !settings) CheckList(data, archive, name, text, findings);
        }
    }
}

void CheckShapes(const Data& data, const Rules& rules, Findings& findings) {
    for (const auto& [name, columns] : rules.Tables()) {
        const std::string* text = data.File("xls.dat", name);
        if (!text) {
            // A table may be absent when the range of its first column allows "least 0" rows.
            if (columns[0].range.find("least 0") == std::string::npos)
                findings.Add("shape", name, "missing");
            continue;
        }
        if (text->find('\r') != std::string::npos)
            findings.Add("shape", name, "holds a carriage return");
        if (text->empty() || text->back() == '\n') {
            findings.Add("shape", name, text->empty() ? "is empty" : "ends with a line feed");
            // The line feed at the end would read as one more row with an empty cell, so the rows
            // aren't checked and only the cause is reported.
            continue;
        }
        // Must come before data[name], which throws for files of records.
        if (columns[0].type == "record") continue;
        const Table& table = data[name];
        for (const Table::Row& row : table.Rows()) {
            // A last column of type "entries" may spread over further cells. With 3 columns a row
            // of 5 cells is then right, while one of 2 is still wrong. Only the cells that have a
            // column are read below.
            bool entries = columns.back().type == "entries";
            if (row.cells.size() != columns.size() &&
                !(entries && row.cells.size() > columns.size())) {
                findings.Add("shape", table.Where(row),
                             std::to_string(row.cells.size()) + " cells in place of " +
                                 std::to_string(columns.size()));
                // The loop below takes a cell for each column, so a row that is too short must not
                // reach it.
                continue;
            }
            for (size_t i = 0; i < columns.size(); ++i) {
                const std::string& type = columns[i].type;
                // Types that aren't named below, such as "texts", keep this and pass with whatever
                // they hold.
                bool ok = true;
                Groups groups;
                Lists lists;
                Ints ints;
                if (type == "int") tables::ToNumber(row.cells[i], ok);
                if (type == "ints") ok = ReadInts(row.cells[i], ints);
                // Scripts and terms are written like lists of lists, so the same reader tells
                // whether they are sound.
                if (type == "ints2" || type == "script" || type == "terms")
                    ok = ReadLists(row.cells[i], lists);
                if (type == "ints3" && columns[i].name != "objects")
                    ok = ReadGroups(row.cells[i], groups);
                if (!ok)
                    findings.Add("shape", table.Where(row, columns[i].name),
                                 "\"" + row.cells[i] + "\" doesn't read as " + type);
            }
        }
    }
}

void CheckSounds(const Data& data, const std::filesystem::path& lists, Findings& findings) {
    tables::Mistakes mistakes;
    size_t expected = Sheet(lists / "sounds.tsv", mistakes).Rows().size();
    const std::string* list = data.File("sound.dat", "snd.inf");
    // Without the list there are no names to count or to look for, so this is the only finding
    // about sounds.
    if (!list) return findings.Add("sound", "sound.dat", "no list of sounds");
    std::vector<std::string> names = ListNames(*list);
    if (names.size() != expected)
        findings.Add(
            "sound", "sound.dat snd.inf",
            std::to_string(names.size()) + " sounds in place of " + std::to_string(expected));
    for (const std::string& name : names) {
        // The clips lie beside the archives as single files: for "bell.wav" in the list,
        // "bell.ogg" must exist. A name without a dot just gets the ending.
        std::string clip = name.substr(0, name.rfind('.')) + ".ogg";
        if (!data.File("", clip)) findings.Add("sound", "sound.dat snd.inf", clip + " is missing");
    }
}

}  // namespace vadrin::validate
