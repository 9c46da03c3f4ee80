// A language pack: the translations that somebody has made of the game, by record number. A
// template of the game says what text each number stands for, and in which lines of the text files
// it lies.
//
// A pack is a text of lines "key","value". "@title" and the like describe it, "#00012" is the
// translation of record 12, and lines without a key go on with the record's next part. The packs
// are chosen by Language.
#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "framework/names.h"
#include "framework/text/translation_table.h"

namespace tovan::orrin::util {

struct LangPackRecord {
    struct Position {  // in the record's file
        int32_t Line, Segment;
    };
    using Texts = std::shared_ptr<std::vector<std::string>>;

    int32_t Id = 0;
    std::string File;  // without folder and extension, lower case
    std::vector<Position> Positions;
    std::vector<std::string> From;                            // neighbouring parts of one line
    Texts To = std::make_shared<std::vector<std::string>>();  // what replaces them; empty: nothing
};

/// How a text file is cut: into lines, and these into parts.
struct LangPackFormat {
    std::string lineEnd = "\n", partEnd = "\t";
};
using LangPackFormats = std::map<std::string, LangPackFormat, std::less<>>;

/// All texts of the game with their numbers.
class PackTemplate {
public:
    static constexpr int32_t MAX_ID = 999'999;

    /// Lines "id,file,positions,source"; one without an id adds a part to the record before it.
    /// Throws IOException for numbers that can't be.
    explicit PackTemplate(const std::string& text);

    LangPackRecord* Find(int32_t id) const;  // null: none
    /// No pack of this game has this number or one above. Some behind the last text are left to later releases, whose
    /// packs can then be read, too.
    int32_t End() const;
    const std::map<int32_t, LangPackRecord*>& Records() const { return numbers_; }
    const std::vector<std::unique_ptr<LangPackRecord>>& All() const { return records_; }
    /// In the template's order.
    using Files = std::map<std::string, std::vector<LangPackRecord*>, std::less<>>;
    const Files& GetFiles() const { return files_; }
    std::vector<LangPackRecord*> InFile(std::string_view file) const;

private:
    std::vector<std::unique_ptr<LangPackRecord>> records_;
    std::map<int32_t, LangPackRecord*> numbers_;  // the last record of each number
    Files files_;
};

/// Calls `row` for every line that has a comma, without the quotes around key and value, until it
/// answers false.
void ReadPackRows(std::string_view pack,
                  const std::function<bool(std::string_view key, std::string_view value)>& row);
std::string LanguageCode(std::string_view value);               // only letters and "-"
std::string ReadPackagedText(const std::string& name);          // throws when the file is missing
std::optional<int32_t> PackRecordNumber(std::string_view key);  // 12 of "#00012"
/// What "=MID(#00012,1,-1)&'4'" stands for. `text` gives the first part of a record, or null.
/// Throws for a formula that makes no sense.
std::string EvaluatePackFormula(std::string_view formula,
                                const std::function<const std::string*(int32_t id)>& text);

class LanguagePack {
public:
    /// A pack may come in two files, of which the first has the last word. Throws for one that
    /// doesn't fit the template.
    LanguagePack(std::unique_ptr<PackTemplate> records, const std::vector<std::string>& files);

    /// The text with the pack's translations put in; `file` as in the records.
    std::string Convert(std::string_view file, const LangPackFormat& format,
                        const std::string& text) const;
    bool HasFile(std::string_view file) const { return lines_.find(file) != lines_.end(); }

    /// Translations of the program's own texts and soft labels, in the order of their tables;
    /// missing ones are empty. The Japanese template knows the records' numbers by their sources.
    struct BuiltIn {
        std::vector<std::string> texts, labels;
    };
    BuiltIn TranslateBuiltIn(const PackTemplate& japanese) const;
    const PackTemplate& Records() const { return *records_; }

    std::string title = "English", code = "en-US", author = MAKER;
    int32_t scale = AUTOMATIC;         // of the letters, in percent
    int32_t application = -1;          // the game that it was made for
    std::vector<std::string> folders;  // of its own packaged files

    static constexpr char PROGRAM[] = "lib.language";  // stands for the program's own texts
    static constexpr int32_t AUTOMATIC = -1;
    static constexpr char MAKER[] = "Pellwick";

private:
    struct Place {
        int32_t segment;
        const LangPackRecord* record;
    };

    static std::string ConvertLine(std::string_view line, const std::string& partEnd,
                                   const std::vector<Place>& places);
    void ReadFile(const std::string& file);
    void ReadHeader(std::string_view key, std::string_view value);
    void Resolve();
    void SetFolders();
    void ListPlaces();

    std::unique_ptr<PackTemplate> records_;
    // By file and line.
    std::map<std::string, std::map<int32_t, std::vector<Place>>, std::less<>> lines_;
};

}  // namespace tovan::orrin::util
