// Writes the game's texts as an empty pack for players who translate. Much is filled in already:
// what the service has of the framework, what an older pack of the language has, and names that
// differ in a number.
#include <algorithm>
#include <array>
#include <cstdio>

#include "framework/core/config.h"
#include "framework/core/exceptions.h"
#include "framework/core/java/j_locale.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/log.h"
#include "framework/core/string_util.h"
#include "framework/online/tovan_base.h"
#include "framework/storage/jar_inflater.h"
#include "framework/storage/storage.h"
#include "framework/text/language_state.h"

namespace tovan::orrin::util {

namespace {

using Parts = std::vector<std::string>;

// Pads to five digits, so 12 becomes "#00012". Records and the formulas that refer to them share
// this form.
std::string Number(int32_t id) { return "#" + StringUtil::FormatString(id, 5, '0'); }

// The parts of a record as they stand in a pack, quotes doubled.
void AddRecord(std::string& pack, int32_t id, const Parts& parts) {
    // Only the first part carries the number; the others start with a comma and so have an empty
    // key, which ReadTexts takes as a continuation. Each line begins with its line feed, so the
    // text before it must not end with one.
    for (size_t i = 0; i < parts.size(); ++i)
        pack += (i == 0 ? "\n\"" + Number(id) + "\"" : "\n") + ",\"" + parts[i] + "\"";
}

std::string WithoutPosition(std::string text) {
    // Tags may be nested, so both ends are stripped until a pass changes nothing. Starting with
    // size + 1 forces the first pass.
    for (size_t before = text.size() + 1; before != text.size();) {
        before = text.size();
        text.erase(0, PositionTag(text));
        if (text.ends_with("</po>")) text.resize(text.size() - 5);
    }
    return text;
}

// --- What the service knows ----------------------------------------------------------------------

// Pairs of a source and its translation; each is used once.
std::vector<std::array<std::string, 2>> ReadLibrary() {
    constexpr int32_t ROWS = 1000;
    const std::vector<std::string> answers = TovanBase::GetInstance()->ConnectLangPackLib();
    // The first answer fills the sources, the second the translations. A third would be written
    // past the two columns of a row.
    if (answers.size() > 2) throw IOException("more than two texts of the library");
    std::vector<std::array<std::string, 2>> table(ROWS);
    for (size_t column = 0; column < answers.size(); ++column) {
        ReadPackRows(StringUtil::Trim(answers[column]),
                     [&](std::string_view key, std::string_view text) {
                         // The library's keys are bare numbers, while PackRecordNumber is given
                         // the "#" that pack records have. Rows 0 to 999 fit the table.
                         auto row = PackRecordNumber("#" + std::string(key));
                         if (!row || *row >= ROWS)
                             throw IOException("row " + std::string(key) + " of the library");
                         table[static_cast<size_t>(*row)][column] = text;
                         return true;
                     });
    }
    // Both halves are needed. This also makes sure that an empty part of a record never matches a
    // row.
    std::erase_if(table, [](const auto& row) { return row[0].empty() || row[1].empty(); });
    return table;
}

// --- Names that differ in a number ---------------------------------------------------------------

// "Sword 12" is "Sword " and "12". Signs, digits and Roman numerals need no translator.
size_t FooterAt(std::string_view name) {
    // The byte position just after the last sign that is not part of a number: 6 for "Sword 12",
    // the full length for "Lv2 Sword", and 0 for a name of digits alone.
    size_t footer = 0;
    for (size_t at = 0; at < name.size();) {
        StringEx::Sign sign = StringEx::First(name.substr(at));
        at += static_cast<size_t>(sign.bytes);
        // The last range holds the Roman numerals from one to ten that are single characters.
        bool number = (sign.code >= '0' && sign.code <= '9') || sign.code == '+' ||
                      sign.code == '-' || (sign.code >= 0x2160 && sign.code <= 0x2169);
        if (!number) footer = at;
    }
    return footer;
}

struct PackText {
    // Points into the PackTemplate given to ReadTexts, which must therefore outlive these texts.
    const LangPackRecord* source = nullptr;  // in the template; null: unknown there
    Parts to;
    int32_t derivedFrom = -1;  // number of another record
    bool reused = false;       // from an older pack
};
using PackTexts = std::map<int32_t, PackText>;

void DeriveNames(PackTexts& texts) {
    std::map<std::string, int32_t> known;
    for (auto& [id, text] : texts) {
        // Only records of one part can be written as a formula.
        if (!text.source || text.source->From.size() != 1 || text.to.size() != 1) continue;
        const std::string& name = text.source->From.front();
        const size_t footer = FooterAt(name);
        if (footer == 0) continue;
        // The map runs by ascending number, so the lowest record with a stem keeps its full text
        // and later ones refer to it. No formula ever refers to another formula.
        auto [first, fresh] = known.try_emplace(name.substr(0, footer), id);
        if (fresh) continue;
        const std::string& firstName = texts[first->second].source->From.front();
        // Counts the signs after the stem in the first name, as MID has to cut them off. With
        // #00010 "Sword 1" and #00011 "Sword 12" the stem has 6 bytes, cut is 1, and the second
        // becomes =MID(#00010,1,-1)&'12'.
        const int32_t cut = StringEx::Length(std::string_view(firstName).substr(footer));
        std::string& formula = text.to.front();
        // Neither name has a number at its end, so they are equal and a plain reference will do.
        if (cut == 0 && footer == name.size()) formula = "=" + Number(first->second);
        else
            formula = "=MID(" + Number(first->second) + ",1,-" + std::to_string(cut) + ")&'" +
                      name.substr(footer) + "'";
        text.derivedFrom = first->second;
    }
}

// --- An older pack of the device's language ------------------------------------------------------

struct OldPack {
    std::string name, text;
};

// 2: the pack's language and country are the device's, 1: only its language, 0: neither.
int Fits(std::string_view pack) {
    std::string code;
    ReadPackRows(pack, [&](std::string_view key, std::string_view value) {
        if (key == "@language") code = StringEx::ToLowerCase(value);
        // Reading stops as soon as the language is known.
        return code.empty();
    });
    const JLocale& device = JLocale::GetDefault();
    if (code == StringEx::ToLowerCase(device.ToString())) return 2;
    // The whole code is compared with the bare language, so a pack scores 1 only if its code names
    // no country.
    return code == StringEx::ToLowerCase(device.GetLanguage());
}

// Takes over the lines that describe the pack.
std::string TakeHeader(const std::string& header, std::string_view pack) {
    // Starts out empty, so a line that the older pack lacks becomes blank instead of keeping the
    // value of the new header.
    std::map<std::string, std::string, std::less<>> values = {
        {"@title", ""}, {"@language", ""}, {"@author", ""}};
    ReadPackRows(pack, [&](std::string_view key, std::string_view value) {
        auto known = values.find(key);
        if (known != values.end()) known->second = value;
        // The header ends at the first row whose key does not start with "@".
        return key.starts_with('@');
    });
    std::string result;
    // The new header decides which lines there are and in what order. Its scale, application and
    // version stay, since those are not among the values taken over.
    ReadPackRows(header, [&](std::string_view key, std::string_view value) {
        auto known = values.find(key);
        if (!result.empty()) result += "\n";
        result += "\"" + std::string(key) + "\",\"" +
                  (known == values.end() ? std::string(value) : known->second) + "\"";
        return true;
    });
    return result;
}

PackTexts ReadTexts(std::string_view pack, const PackTemplate& sources) {
    PackTexts texts;
    PackText* last = nullptr;
    ReadPackRows(pack, [&](std::string_view key, std::string_view value) {
        if (auto id = PackRecordNumber(key)) {
            // The pointer stays valid while more records are added, because a std::map does not
            // move its elements.
            last = &texts[*id];
            last->source = sources.Find(*id);
        }
        // Header rows come before the first record, when last is still null, and are passed over.
        if (last && (key.empty() || key.starts_with('#'))) last->to.emplace_back(value);
        return true;
    });
    return texts;
}

// Texts whose source the older pack has, word by word, keep its translation.
void Reuse(PackTexts& texts, const OldPack& old, const PackTemplate& oldSources) {
    const PackTexts oldTexts = ReadTexts(old.text, oldSources);
    for (auto& [id, text] : texts) {
        // A derived name needs no translation of its own, since it follows the record it refers
        // to.
        if (text.derivedFrom != -1 || !text.source) continue;
        for (const LangPackRecord* source : oldSources.InFile(text.source->File)) {
            auto found = oldTexts.find(source->Id);
            // Record numbers may differ between the two templates, so texts are matched by file
            // and by all their source parts. The old number serves only to find the translation.
            if (source->From != text.source->From || found == oldTexts.end()) continue;
            const Parts& to = found->second.to;
            // A formula names records by their old numbers, which may stand for other texts here.
            // Another record with the same source may still do.
            if (std::any_of(to.begin(), to.end(), [](auto& part) { return part.starts_with('='); }))
                continue;
            text.to = to;
            text.reused = true;
            break;
        }
    }
}

// "language.dat" may hold folders, each with the packs of one game and the template they were made
// from.
void ReusePackagedPacks(PackTexts& texts, std::string& header, std::optional<std::string>& footer) {
    // Without language.dat nothing is reused, and the header and footer stay as they are.
    std::optional<Bytes> file = Storage::Read(Storage::MEDIA_RESOURCE, 0, "language.dat");
    if (!file) return;
    JarInflater archive(std::move(file));
    auto read = [&](const std::string& name) {
        std::optional<Bytes> entry = archive.GetData(name);
        if (!entry) throw IOException("language.dat: " + name + " is missing");
        return StringUtil::GetString(*entry);
    };
    std::map<std::string, std::pair<int, OldPack>> best;  // by folder
    for (const std::string& name : archive.GetFiles()) {
        const size_t folder = name.rfind('/');
        if (folder == name.npos || !name.ends_with(".csv")) continue;
        OldPack pack{name, read(name)};
        const int fits = Fits(pack.text);
        // The entry is created with a score of 0, so a pack that does not fit is never chosen.
        // Among equal scores the first one stays.
        auto& [score, chosen] = best[name.substr(0, folder)];
        if (fits > score) score = fits, chosen = std::move(pack);
    }
    for (const auto& [folder, entry] : best) {
        const auto& [score, pack] = entry;
        if (score == 0) continue;
        // Folders are handled in the order of their names. If several fit, the last one decides
        // the header, and its translations replace those of earlier folders where both have a
        // text.
        header = TakeHeader(header, pack.text);
        std::string_view name = std::string_view(pack.name).substr(0, pack.name.size() - 4);
        if (name.rfind('_') != name.npos) {
            // A language at the end of the file name is passed on for the new file, as "fr" from
            // "pack_fr.csv". Endings with a hyphen are not taken.
            const std::string_view end = name.substr(name.rfind('_') + 1);
            if (!end.empty() && LanguageCode(end) == end && end.find('-') == end.npos) footer = end;
        }
        // Each folder needs its own template, because the pack holds only translations. If it is
        // missing, read throws and the caller returns the plain text.
        Reuse(texts, pack, PackTemplate(read(folder + "/language_pack_template_ja.txt")));
    }
}

// --- Writing -------------------------------------------------------------------------------------

struct Optimized {
    std::string original, copy;
};

// How many signs are left for the translator.
int32_t OpenLength(const PackTexts& texts) {
    int32_t length = 0;
    for (const auto& [id, text] : texts) {
        if (text.derivedFrom != -1 || text.reused) continue;
        for (const std::string& part : text.to) length += StringEx::Length(part);
    }
    return length;
}

Optimized Optimize(const std::string& pack, const PackTemplate& sources,
                   std::optional<std::string>& footer, bool separate) {
    // AddRecord puts a line feed and "#" in quotes before every record, so the header is all that
    // stands before the first one. A pack without records is header throughout.
    std::string header = pack.substr(0, pack.find("\n\"#"));
    PackTexts texts = ReadTexts(pack, sources);
    const int32_t before = OpenLength(texts);
    // Must come before the older packs are used: Reuse leaves derived names alone, and only
    // records still open are looked up there.
    DeriveNames(texts);
    ReusePackagedPacks(texts, header, footer);
    if (Config::PRINT) {
        const int32_t after = OpenLength(texts);
        // Guards against dividing by zero. From 200 signs down to 50 gives 75 percent.
        const int32_t saving = before == 0 ? 0 : (before - after) * 100 / before;
        Log::Info("言語パックの最適化:" + std::to_string(before) + " => " + std::to_string(after) +
                  " 文字 (-" + std::to_string(saving) + "%)");
    }
    Optimized result{header, ""};
    for (const auto& [id, text] : texts) {
        // A formula goes into the same file as the record it refers to. One step is enough, as
        // that record is never derived itself.
        const bool reused = text.derivedFrom == -1 ? text.reused : texts[text.derivedFrom].reused;
        AddRecord(separate && reused ? result.copy : result.original, id, text.to);
    }
    // The header is added only if there are records, so an empty copy tells the caller that no
    // second file is needed.
    if (!result.copy.empty()) result.copy = header + result.copy;
    return result;
}

std::string FileName(const std::string& footer) {
    std::string name;
    // Keeps letters, digits and underscores and drops the rest, hyphens included. The cast is
    // needed because isalnum is undefined for negative values of char.
    for (char c :
         Config::OUTPUT_CSV_NAME + (footer.empty() || footer[0] == '_' ? "" : "_") + footer)
        if (c == '_' || std::isalnum(static_cast<unsigned char>(c))) name += c;
    return name + ".csv";
}

}  // namespace

Language::TemplateText Language::MakeLangPackTemplate(bool japanese, int version, bool separate) {
    LanguageState& state = LanguageState::Get();
    std::unique_lock lock(state.lock);
    // Holding the pointer keeps the pack alive even if another is loaded meanwhile. The lock is
    // released at once, as reading files and asking the service would make others wait.
    const std::shared_ptr<const LanguagePack> loaded = state.pack;
    lock.unlock();
    // In a debug build with a pack loaded, the result is that pack written out again, not an
    // untranslated template.
    const bool exporting = Config::DEBUG && loaded;
    const PackTemplate sources(ReadPackagedText(japanese ? "language_pack_template_ja.txt"
                                                         : "language_pack_template_en.txt"));
    // Only the English template of a release build asks the service. An exception from there
    // reaches the caller, since the try block starts later.
    auto library = exporting || japanese || Config::DEBUG
                       ? std::vector<std::array<std::string, 2>>()
                       : ReadLibrary();

    char release[16];
    // The last two digits are the minor version: 105 becomes "1.05".
    std::snprintf(release, sizeof release, "%d.%02d", version / 100, version % 100);
    const std::pair<const char*, std::string> header[] = {
        {"@title", exporting  ? loaded->title
                   : japanese ? "日本語"
                              : "English"},
        {"@language", exporting  ? loaded->code
                      : japanese ? "ja-JP"
                                 : "en-US"},
        {"@scale", "auto"},
        {"@appli", std::to_string(Config::PID) + " - Do not change"},
        {"@version", std::string(release) + " - Do not change"},
        {"@author", "Your Name"}};
    std::string text;
    for (const auto& [key, value] : header)
        text += (text.empty() ? "\"" : "\n\"") + std::string(key) + "\",\"" + value + "\"";

    for (const auto& record : sources.All()) {
        // Works on a copy, so the source texts in the template stay as they are for the
        // comparisons in Optimize.
        Parts parts = record->From;
        const LangPackRecord* translated = exporting ? loaded->Records().Find(record->Id) : nullptr;
        // A record that the loaded pack does not translate keeps its source text.
        if (translated && !translated->To->empty()) parts = *translated->To;
        for (std::string& part : parts) {
            auto known = std::find_if(library.begin(), library.end(),
                                      [&](const auto& row) { return row[0] == part; });
            if (record->File == LanguagePack::PROGRAM && known != library.end()) {
                part = (*known)[1];
                // Each row serves once, so a source that occurs twice in the library gives its
                // second translation to the next equal text.
                library.erase(known);
            }
            // Comes after the search in the library, which compares the text with its position
            // tags. Quotes are doubled last because the part is about to be put in quotes.
            part = StringUtil::Replace(WithoutPosition(part), "\"", "\"\"");
        }
        // One part with text is enough to keep the whole record, and its empty parts then hold
        // their places.
        if (std::any_of(parts.begin(), parts.end(), [](auto& part) { return !part.empty(); }))
            AddRecord(text, record->Id, parts);
    }

    // The plain text is the result unless Optimize finishes, so a failure below still gives a
    // usable pack.
    TemplateText result{"", text, std::nullopt};
    std::optional<std::string> footer;
    try {
        Storage::Write(Storage::MEDIA_DATAFOLDER, 0, "text.txt", Bytes(text.begin(), text.end()));
        // A separate file for reused texts is made only for a Japanese template with no pack
        // loaded. The footer may be set here even if an exception follows.
        Optimized better = Optimize(text, sources, footer, separate && japanese && !loaded);
        result.orgData = std::move(better.original);
        if (!better.copy.empty()) result.copyData = std::move(better.copy);
    } catch (const std::exception& error) {  // then without what could have been filled in
        Log::Error("language pack template", &error);
        if (Config::DEBUG) throw;
    }
    // A footer from an older pack goes first, then "ja", then the code of the exported pack.
    // English gets none.
    if (!footer && japanese) footer = "ja";
    if (!footer && exporting && !StringEx::EqualsIgnoreCase(loaded->code, "en-US"))
        footer = StringUtil::Replace(loaded->code, "-", "_");
    result.file = FileName(footer.value_or(""));
    if (Config::PRINT) Log::Info("OUTPUT_NAME    file[" + result.file + "]");
    return result;
}

}  // namespace tovan::orrin::util
