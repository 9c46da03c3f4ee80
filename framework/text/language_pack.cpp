/*
 * Puts a language pack's translations into the game's texts. A PackTemplate owns the records with
 * their numbers, sources and places; a LanguagePack takes it over and fills in the translations.
 * The constructor reads the rows, resolves references and formulas between records, settles the
 * folders and sorts the places by file and line. After that Convert() swaps the translated parts
 * in a file's text, while TranslateBuiltIn() matches the program's own tables with the records by
 * their sources.
 */
#include "framework/text/language_pack.h"

#include <algorithm>
#include <cctype>
#include <limits>

#include "framework/core/config.h"
#include "framework/core/exceptions.h"
#include "framework/core/java/numbers.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/log.h"
#include "framework/core/string_util.h"
#include "framework/storage/storage.h"
#include "framework/text/language_tables.h"

namespace tovan::orrin::util {

namespace {

constexpr std::string_view DIGITS = "0123456789";
// Bytes. Rows may take their texts from others, so that a long one could come a thousand times.
constexpr size_t LONGEST_TEXT = 8192;
constexpr char TOO_LONG[] = "the text is too long";

std::string_view WithoutQuotes(std::string_view text) {
    bool quoted = text.size() >= 2 && text.front() == '"' && text.back() == '"';
    return quoted ? text.substr(1, text.size() - 2) : text;
}

// The next piece of `rest`, which moves on behind `end`.
std::string_view Cut(std::string_view& rest, std::string_view end) {
    size_t at = rest.find(end);
    std::string_view piece = rest.substr(0, at);
    // Without `end` the whole rest is the piece. Both "a," and "a" leave nothing behind, so a
    // caller that must tell them apart has to look for `end` beforehand.
    rest.remove_prefix(at == rest.npos ? rest.size() : at + end.size());
    return piece;
}

IOException RowError(int32_t id, const std::string& fault) {
    return IOException("Row #" + StringUtil::FormatString(id, 5, '0') + ": " + fault);
}

std::string WithoutReturns(std::string_view text) { return StringUtil::Replace(text, "\r", ""); }

// The number in "=#00012" with blanks around; none for anything else.
std::optional<int32_t> Reference(std::string_view text) {
    text = StringUtil::Trim(text);
    if (!text.starts_with('=')) return std::nullopt;
    return PackRecordNumber(StringUtil::Trim(text.substr(1)));
}

// A text that merely begins with "=" stays as it is. "=5 #a" is no formula, since no digit follows
// the "#", but "=MID(#12,1)" is one.
bool IsFormula(std::string_view text) {
    if (!StringUtil::Trim(text).starts_with('=')) return false;
    size_t sign = text.find('#');
    while (sign != text.npos && text.substr(sign + 1, 1).find_first_of(DIGITS) != 0)
        sign = text.find('#', sign + 1);
    return sign != text.npos;
}

}  // namespace

// --- Templates -----------------------------------------------------------------------------------

PackTemplate::PackTemplate(const std::string& text) {
    const std::string lines = WithoutReturns(text);
    for (std::string_view rest = lines; !rest.empty();) {
        std::string_view line = Cut(rest, "\n");
        if (line.empty()) continue;
        std::string_view id = StringUtil::Trim(Cut(line, ","));
        std::string_view file = Cut(line, ","), positions = StringUtil::Trim(Cut(line, ","));
        // A line without a number still needs the commas of the three leading fields, as in
        // ",,,second part". What is left of the line is the source, with any commas in it.
        if (id.empty()) {
            if (!records_.empty()) records_.back()->From.emplace_back(line);
            continue;
        }
        auto record = std::make_unique<LangPackRecord>();
        record->Id = JInteger::ParseInt(id);
        if (record->Id < 0 || record->Id > MAX_ID)
            throw IOException("text number " + std::string(id) + " in the template");
        record->File = StringEx::ToLowerCase(file);
        record->From.emplace_back(line);
        while (!positions.empty()) {
            std::string_view place = Cut(positions, "&");
            std::string_view number = Cut(place, "-");
            record->Positions.push_back({JInteger::ParseInt(number), JInteger::ParseInt(place)});
        }
        // A repeated number replaces the earlier record here, while both stay in files_ and
        // records_. The plain pointers hold because records_ keeps unique_ptrs, so its growth
        // moves no record.
        numbers_[record->Id] = record.get();
        files_[record->File].push_back(record.get());
        records_.push_back(std::move(record));
    }
}

int32_t PackTemplate::End() const {
    constexpr int32_t ROOM = 512;
    // A highest number of 1000 gives (1000 / 512 + 1) * 512 = 1024. An empty template gives 0, so
    // ReadFile() refuses every numbered row.
    return numbers_.empty() ? 0 : (numbers_.rbegin()->first / ROOM + 1) * ROOM;
}

LangPackRecord* PackTemplate::Find(int32_t id) const {
    auto found = numbers_.find(id);
    return found == numbers_.end() ? nullptr : found->second;
}

std::vector<LangPackRecord*> PackTemplate::InFile(std::string_view file) const {
    auto found = files_.find(file);
    return found == files_.end() ? std::vector<LangPackRecord*>() : found->second;
}

// --- Reading a pack ------------------------------------------------------------------------------

void ReadPackRows(std::string_view pack,
                  const std::function<bool(std::string_view key, std::string_view value)>& row) {
    const std::string lines = WithoutReturns(pack);
    for (std::string_view rest = lines; !rest.empty();) {
        std::string_view line = Cut(rest, "\n");
        // Only the first comma divides; later ones belong to the value. Both views point into
        // `lines`, so `row` must copy what it wants to keep.
        if (line.find(',') == line.npos) continue;
        std::string_view key = Cut(line, ",");
        if (!row(WithoutQuotes(key), WithoutQuotes(line))) return;
    }
}

std::string ReadPackagedText(const std::string& name) {
    std::optional<Bytes> file = Storage::Read(Storage::MEDIA_RESOURCE, 0, name);
    if (!file) throw IOException(name + " is missing");
    return StringUtil::GetString(*file);
}

std::string LanguageCode(std::string_view value) {
    std::string code;
    for (char c : value)
        if (std::isalpha(static_cast<unsigned char>(c)) || c == '-') code += c;
    return code;
}

std::optional<int32_t> PackRecordNumber(std::string_view key) {
    if (!key.starts_with('#') || key.size() < 2) return std::nullopt;
    key.remove_prefix(1);
    if (key.find_first_not_of(DIGITS) != key.npos) return std::nullopt;
    try {
        // Too many digits still make a number, the greatest there is. It lies above any End(), so
        // ReadFile() refuses the row instead of passing over it as an unknown key.
        return JInteger::ParseInt(key);
    } catch (const NumberFormatException&) { return std::numeric_limits<int32_t>::max(); }
}

std::string EvaluatePackFormula(std::string_view formula,
                                const std::function<const std::string*(int32_t id)>& text) {
    auto number = [](std::string_view argument) {
        try {
            return JInteger::ParseInt(argument);
        } catch (const NumberFormatException&) {
            throw IOException("MID needs a text, a start and perhaps a length, as in MID(#12,1,3)");
        }
    };
    // MID(source,start,length): a part of a text; starts count from 1, or back from the end when
    // negative.
    auto middle = [&](std::string_view arguments) {
        std::string source(StringUtil::Trim(Cut(arguments, ",")));
        size_t sign = source.find('#');
        if (sign != source.npos) {
            std::string_view key = std::string_view(source).substr(sign);
            // Only the digits right behind "#" count. When the record is missing or has no
            // translation, the argument itself is used as the text.
            key = key.substr(0, key.find_first_not_of(DIGITS, 1));
            if (auto id = PackRecordNumber(key))
                if (const std::string* known = text(*id)) source = *known;
        }
        const int32_t length = StringEx::Length(source);
        std::string_view from = StringUtil::Trim(Cut(arguments, ",")),
                         count = StringUtil::Trim(arguments);
        // With "abcde", 2 gives 2 - 1 = 1 and -2 gives 5 - 2 = 3. A start of 0 becomes -1 and is
        // refused below.
        const int32_t start = number(from) + (from.starts_with('-') ? length : -1);
        // Without a length the part runs to the end. A positive one counts from the start, a
        // negative one leaves letters off the end: on "abcde", (2,3) is 1 to 4, "bcd", and (1,-1)
        // is 0 to 4, "abcd".
        int32_t end = length;
        if (!count.empty()) end = number(count) + (count.starts_with('-') ? length : start);
        if (start < 0 || end < start || end > length)
            throw IOException("MID reaches beyond its text, which has " + std::to_string(length) +
                              " letters");
        return StringEx::SubstringJ(source, start, end);
    };

    // `term` tells what is being read. In "=MID(#12,1,-1)&'4'" the token grows to "MID", starts
    // anew and grows to "(#12,1,-1)"; then "&" announces the quoted text "'4'". A word that is not
    // recognized adds nothing to the result.
    enum { NoTerm, Text, Middle } term = NoTerm;
    std::string result, token;
    std::string_view rest = StringUtil::Trim(formula);
    while (rest.starts_with('=')) rest.remove_prefix(1);
    while (!rest.empty()) {
        const std::string_view wide = "　";
        // Blanks are dropped only between tokens; within quotes they belong to the text.
        if (token.empty() && (rest.front() == ' ' || rest.starts_with(wide))) {
            rest.remove_prefix(rest.front() == ' ' ? 1 : wide.size());
            continue;
        }
        const char c = rest.front();
        rest.remove_prefix(1);
        token += c;
        if (term == NoTerm) {
            if (token == "&") term = Text;
            else if (StringEx::EqualsIgnoreCase(token, "MID")) term = Middle;
            if (term != NoTerm) token.clear();
        } else if (token.size() > 1 && c == (term == Text ? '\'' : ')')) {
            // The size test above keeps the opening quote, which is the same character as the
            // closing one, from ending the text at once. All brackets and quotes at both ends go,
            // so '(4)' gives 4.
            constexpr std::string_view AROUND = "()'\"";
            std::string_view inside = StringUtil::Trim(token);
            while (!inside.empty() && AROUND.find(inside.front()) != AROUND.npos)
                inside.remove_prefix(1);
            while (!inside.empty() && AROUND.find(inside.back()) != AROUND.npos)
                inside.remove_suffix(1);
            result += term == Text ? std::string(inside) : middle(inside);
            if (result.size() > LONGEST_TEXT) throw IOException("a formula's result is too long");
            term = NoTerm;
            token.clear();
        }
    }
    return result;
}

LanguagePack::LanguagePack(std::unique_ptr<PackTemplate> records,
                           const std::vector<std::string>& files)
    : records_(std::move(records)) {
    // Later rows replace earlier ones, so going backwards lets the first file win. Resolve() has
    // to wait for all files, as a row may refer to any record, and SetFolders() needs the code
    // from their headers.
    for (size_t i = files.size(); i-- > 0;) ReadFile(files[i]);
    Resolve();
    SetFolders();
    ListPlaces();
}

void LanguagePack::ReadHeader(std::string_view key, std::string_view value) {
    if (key == "@title") title = value;
    if (key == "@author") author = value;
    if (key == "@language") code = LanguageCode(value);
    if (key == "@appli") {
        // The first run of digits counts: "No.0123 v2" gives 123. min() is needed because substr()
        // throws at npos; without digits the number becomes -1.
        size_t digits = std::min(value.find_first_of(DIGITS), value.size());
        std::string_view number = value.substr(digits);
        number = number.substr(0, number.find_first_not_of(DIGITS));
        application = PackRecordNumber("#" + std::string(number)).value_or(-1);
    }
    if (key != "@scale") return;
    value = StringUtil::Trim(value);
    if (value.ends_with('%')) value.remove_suffix(1);
    try {
        scale = StringEx::EqualsIgnoreCase(value, "auto") ? AUTOMATIC : JInteger::ParseInt(value);
    } catch (const NumberFormatException&) { scale = 100; }
}

void LanguagePack::ReadFile(const std::string& file) {
    LangPackRecord* record = nullptr;
    std::string head, tail;  // the record's place on the screen, which translators may leave out
    auto prepare = [&](std::string_view value) {
        if (value.size() > LONGEST_TEXT) throw RowError(record->Id, TOO_LONG);
        std::string text(value);
        // With an empty head the loop below, which reduces a repeated tag to one, would never end.
        if (!head.empty()) {
            if (!text.starts_with(head)) text = head + text;
            while (text.starts_with(head + head)) text.erase(0, head.size());
        }
        if (!text.ends_with(tail)) text += tail;
        return StringUtil::Replace(text, "\"\"", "\"");
    };
    ReadPackRows(file, [&](std::string_view key, std::string_view value) {
        if (key.starts_with('@')) {
            ReadHeader(key, value);
        } else if (auto id = PackRecordNumber(key)) {
            // A number from End() on fails the whole pack. A lower one that the template lacks is
            // passed over, and since `record` is then null, so are the parts that follow it.
            if (*id >= records_->End())
                throw IOException("Row " + std::string(key) + ": the game has no such text");
            record = records_->Find(*id);
            if (!record) return true;
            const std::string& source = record->From.front();
            head = source.substr(0, PositionTag(source));
            tail = source.ends_with("</po>") ? "</po>" : "";
            // A new list, so that no parts from a file read before remain. An empty value still
            // makes one text, which replaces the source, while an empty list leaves the source in
            // place.
            record->To = std::make_shared<std::vector<std::string>>(1, prepare(value));
        } else if (key.empty() && record) {
            record->To->push_back(prepare(value));
        }
        return true;
    });
}

// Records may take their texts from others, in the order of their numbers. Whoever refers to a
// record that is itself changed later sees the change, since both hold the same list.
void LanguagePack::Resolve() {
    auto first = [&](int32_t id) -> const std::string* {
        const LangPackRecord* record = records_->Find(id);
        return record && !record->To->empty() ? &record->To->front() : nullptr;
    };
    // The order matters to formulas: one that names a lower number gets that record's finished
    // text, one that names a higher number gets it as the pack wrote it.
    for (const auto& [id, record] : records_->Records()) {
        size_t length = 0;
        for (std::string& text : *record->To) {
            if (auto other = Reference(text)) {
                // This may free the list that the loop is walking through, so the loop has to end
                // at once. Parts after a reference are dropped; a reference to an unknown number
                // stays as written.
                if (const LangPackRecord* found = records_->Find(*other)) record->To = found->To;
                break;
            }
            try {
                if (IsFormula(text)) text = EvaluatePackFormula(text, first);
            } catch (const IOException& error) { throw RowError(id, error.what()); }
            length += text.size() + 1;  // each part has its end
            if (length > LONGEST_TEXT) throw RowError(id, TOO_LONG);
        }
    }
}

void LanguagePack::SetFolders() {
    // "ZH-cn" becomes "zh-CN", the spelling that the comparisons below need. A code with several
    // dashes stays as it is.
    size_t country = code.find('-');
    if (country != code.npos && code.find('-', country + 1) == code.npos)
        for (size_t i = 0; i < code.size(); ++i)
            code[i] =
                static_cast<char>(i < country ? std::tolower(code[i]) : std::toupper(code[i]));
    if (title.empty()) title = code;
    // From the closest to the most general: "zh-HK" gives zh-HK, zh-TW and zh.
    folders = {code};
    if (code == "zh-SG") folders.push_back("zh-CN");
    if (code == "zh-HK" || code == "zh-MO") folders.push_back("zh-TW");
    if (country != code.npos) folders.push_back(code.substr(0, country));
}

// --- Text files ----------------------------------------------------------------------------------

void LanguagePack::ListPlaces() {
    for (const auto& [file, records] : records_->GetFiles()) {
        // The entry is made even for a file without positions, so HasFile() knows every file of
        // the template.
        auto& lines = lines_[file];
        for (const LangPackRecord* record : records)
            for (const LangPackRecord::Position& position : record->Positions)
                lines[position.Line].push_back({position.Segment, record});
        for (auto& [line, places] : lines)
            std::stable_sort(places.begin(), places.end(),
                             [](const Place& a, const Place& b) { return a.segment < b.segment; });
    }
}

std::string LanguagePack::Convert(std::string_view file, const LangPackFormat& format,
                                  const std::string& text) const {
    auto found = lines_.find(file);
    if (found == lines_.end()) return text;
    std::string result;
    int32_t number = 0;
    for (std::string_view rest = text;; ++number) {
        // Asked before the cut, which would hide it: "a\n" has a second, empty line and so keeps
        // its line feed. Neither lineEnd nor partEnd may be empty, or the loops would not end.
        const bool last = rest.find(format.lineEnd) == rest.npos;
        std::string_view line = Cut(rest, format.lineEnd);
        auto places = found->second.find(number);
        if (places == found->second.end()) result += line;
        else result += ConvertLine(line, format.partEnd, places->second);
        if (last) return result;
        result += format.lineEnd;
    }
}

std::string LanguagePack::ConvertLine(std::string_view line, const std::string& partEnd,
                                      const std::vector<Place>& places) {
    std::vector<std::string> parts;
    for (bool last = false; !last;) {
        last = line.find(partEnd) == line.npos;
        parts.emplace_back(Cut(line, partEnd));
    }
    for (size_t i = places.size(); i-- > 0;) {  // from the end, so that the places before it stay
        const auto& [segment, record] = places[i];
        const size_t count = record->From.size();
        if (record->To->empty()) continue;
        // Checked before erase(), whose range must lie within the parts. The other places of the
        // line are still converted.
        if (segment < 0 || static_cast<size_t>(segment) + count > parts.size()) {
            Log::Always("language pack: text " + std::to_string(record->Id) +
                        " lies beyond its line");
            continue;
        }
        auto at = parts.erase(parts.begin() + segment,
                              parts.begin() + segment + static_cast<std::ptrdiff_t>(count));
        parts.insert(at, record->To->begin(), record->To->end());
    }
    std::string result;
    for (const std::string& part : parts) result += (&part == &parts.front() ? "" : partEnd) + part;
    return result;
}

// --- The program's own texts ---------------------------------------------------------------------

LanguagePack::BuiltIn LanguagePack::TranslateBuiltIn(const PackTemplate& japanese) const {
    std::map<std::string, std::vector<int32_t>, std::less<>> ids;  // by source
    for (const LangPackRecord* record : japanese.InFile(PROGRAM))
        ids[record->From.front()].push_back(record->Id);

    // A record is used up when every place of its text has got it.
    struct Left {
        const LangPackRecord* record;
        size_t places;
    };
    std::vector<Left> left;
    for (const LangPackRecord* record : records_->InFile(PROGRAM))
        left.push_back({record, record->Positions.size()});

    auto choose = [&](const Translation& row) {
        auto known =
            ids.find(StringUtil::Replace(row.source, "\n", "<br>"));  // a template's is one line
        auto chosen = left.end();
        if (known == ids.end()) {
            // A source that the Japanese template lacks is matched by its English text: the last
            // record with that source and a translation is taken.
            for (auto i = left.end(); i != left.begin() && chosen == left.end();)
                if (--i; i->record->From.front() == row.english && !i->record->To->empty())
                    chosen = i;
            return chosen;
        }
        // Takes the last number still in `left`, but gives up when the first is gone. With 10 and
        // 12, one place each, the first row gets 12, the second 10 and a third none.
        for (int32_t id : known->second) {
            auto found = std::find_if(left.begin(), left.end(),
                                      [&](const Left& entry) { return entry.record->Id == id; });
            if (found != left.end()) chosen = found;
            else if (chosen == left.end()) break;
        }
        return chosen;
    };
    auto translate = [&](std::span<const Translation> table) {
        std::vector<std::string> texts;
        for (const Translation& row : table) {
            auto chosen = choose(row);
            // Every row adds a text, if only an empty one, so that the indexes match those of the
            // table.
            texts.emplace_back();
            if (chosen == left.end()) continue;
            // The text is copied first, since erase() makes `chosen` invalid. A record without a
            // translation is used up as well, so the next row with the same source moves on to
            // another number.
            if (!chosen->record->To->empty()) texts.back() = chosen->record->To->front();
            if (chosen->places <= 1) left.erase(chosen);
            else --chosen->places;
        }
        return texts;
    };
    BuiltIn result;
    // Both calls draw on `left`, so their order counts: the labels get only what the texts have
    // not used up.
    result.texts = translate(BUILTIN_TRANSLATE_TABLE);
    result.labels = translate(BUILTIN_SOFTLABEL_TABLE);
    return result;
}

}  // namespace tovan::orrin::util
