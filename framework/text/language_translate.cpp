// From a Japanese text to what the screen shows. First hit wins: the texts needed in every
// language, the translations of the last frames, the loaded table, the tables of the program, the
// soft labels.
#include "framework/core/config.h"
#include "framework/core/java/exceptions.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/string_util.h"
#include "framework/shell/app/i_application.h"
#include "framework/storage/storage.h"
#include "framework/text/language_state.h"
#include "framework/text/language_tables.h"
#include "host/host.h"

namespace tovan::orrin::util {

namespace {

// Cell of the texts in many languages; 0: Japanese, none.
size_t MultiLangColumn(std::string_view code) {
    // Expects lower case, as FollowLanguage passes it. zh-cn and zh-sg must be tested before plain
    // zh, which takes the rest, such as zh-tw. A code that matches nothing, such as fr-fr, gets
    // the English cell unless the program runs in Japanese.
    if (code.starts_with("ja")) return 0;
    if (code == "en" || code == "en-us") return 1;
    if (code.starts_with("zh-cn") || code.starts_with("zh-sg")) return 2;
    if (code.starts_with("zh")) return 3;
    if (code.starts_with("ko")) return 4;
    if (code.starts_with("th")) return 5;
    return Language::Japanese() ? 0 : 1;
}

// The lines pair up: a text, then its wording for a controller.
TextMap<std::string> ReadConsoleTexts(std::string_view text) {
    TextMap<std::string> result;
    std::optional<std::string> source;
    for (std::string& line : StringUtil::Split(text, "\n")) {
        if (line.empty() || line.starts_with("//")) continue;
        // Both lines of a pair lose their position tag, because ConsoleText looks up without it
        // and puts back the tag of the text it was given.
        line.erase(0, PositionTag(line));
        // The exchange empties the source, so lines alternate between key and wording. A repeated
        // key keeps its last wording, and a last line without a partner is dropped.
        if (source) result[*std::exchange(source, std::nullopt)] = line;
        else source = line;
    }
    return result;
}

// A developer can have the editor play a console.
bool EmulatesController() {
    const auto read = [] { return host::get().prefs->text("JOYSTICK_EMULATION"); };
    return Config::ORRIN_EDITOR && IApplication::RunOnUiThread(read, true) == "joystick";
}

bool HasController() {
    return Config::Platform == Config::Platforms::NSwitch ||
           Config::Platform == Config::Platforms::PS4 || EmulatesController();
}

TextMap<std::string> LoadConsoleTexts(size_t column) {
    if (!HasController()) return {};
    // In the order of the cells of MultiLangColumn; a new language needs its entry here too, or
    // the index runs past the end.
    static constexpr std::string_view SUFFIXES[] = {"ja", "en", "zh-cn", "zh", "ko", "th"};
    auto file = Storage::Read(Storage::MEDIA_RESOURCE, 0,
                              "console_" + std::string(SUFFIXES[column]) + ".txt");
    return file ? ReadConsoleTexts(StringUtil::GetString(*file)) : TextMap<std::string>();
}

// Follows a change of the language. The lock is open while a file is read, which asks for the
// language, too.
void FollowLanguage(LanguageState& state, std::unique_lock<std::mutex>& lock) {
    // A copy, because the language may change again while the lock is open. The code stored below
    // is the one the texts were read for, so the next call sees the difference and loads anew.
    const std::string code = state.Code();
    if (state.multiLangCode == code) return;
    const size_t column = MultiLangColumn(StringEx::ToLowerCase(code));
    lock.unlock();
    TextMap<std::string> consoleTexts = LoadConsoleTexts(column);
    lock.lock();
    state.consoleTexts = std::move(consoleTexts);
    state.multiLangCode = code;
    state.multiLang.clear();
    for (const Translations& row : BUILTIN_MULTI_LANG_TABLE) {
        // An empty cell falls back to English, and a row with neither gets no entry. In column 0
        // the map stays empty, so Japanese texts go on to the later steps of Translate.
        std::string_view text = row[column].empty() ? row[1] : row[column];
        if (column != 0 && !text.empty())
            state.multiLang[std::string(row[0])] = std::make_shared<std::string>(text);
    }
}

std::optional<std::string> ConsoleText(const LanguageState& state, std::string_view text) {
    if (state.consoleTexts.empty()) return std::nullopt;
    size_t tag = PositionTag(text);
    auto found = state.consoleTexts.find(text.substr(tag));
    if (found == state.consoleTexts.end()) return std::nullopt;
    return std::string(text.substr(0, tag)) + found->second;
}

// The steps of one text. `state` is locked all the time; an answer of none means: not translated.
class Translator {
public:
    explicit Translator(LanguageState& state) : state_(state) {}

    // Backslashes become yen signs first, so that every lookup sees one form. A backspace anywhere
    // in the text turns all lookups off, and the text returns without it. With translation off,
    // only the controller wording is applied.
    std::string Text(std::string_view source, bool tabCheck) {
        std::string text = StringUtil::Replace(source, "\\", "¥");
        if (text.find('\b') != text.npos) return StringUtil::Replace(text, "\b", "");
        if (!state_.translateEnable) return ConsoleText(state_, text).value_or(text);
        text = RewriteColors(text, [](std::string_view color) {
            // Puts FF0000 in lower case, so that it meets the same key as ff0000. A colour such as
            // 255,0,0 has commas and takes the other branch.
            bool upper =
                color.find_first_not_of("0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ") == color.npos;
            return upper ? StringEx::ToLowerCase(color) : std::string();
        });
        if (text.find('\t') != text.npos) return TextWithParts(text, tabCheck);
        if (auto found = Peel(text)) return *found;
        // The second try has br tags for line ends, the form of the keys in BuiltIn. If it fails
        // too, the text keeps its own line ends.
        return Peel(WithBreaks(text)).value_or(text);
    }

    // Also the last step of FindWithoutPosition. A loaded table answers in Japanese as well, the
    // program's own labels do not. There the first row with this source wins.
    std::optional<std::string> SoftLabel(std::string_view label) {
        if (label.empty() || !state_.translateEnable) return std::nullopt;
        if (state_.softLabels) {
            auto found = state_.softLabels->find(label);
            if (found != state_.softLabels->end()) return found->second;
        }
        if (Language::Japanese()) return std::nullopt;
        for (size_t i = 0; i < BUILTIN_SOFTLABEL_TABLE.size(); ++i) {
            const Translation& row = BUILTIN_SOFTLABEL_TABLE[i];
            if (row.source != label) continue;
            return InPack(state_.packLabels, i).value_or(std::string(row.english));
        }
        return std::nullopt;
    }

private:
    static std::optional<std::string> InPack(const std::vector<std::string>& texts, size_t row) {
        // Pack texts are matched by row number alone, so they must keep the order of the built-in
        // table. A pack that is too short or has an empty text here gives none, and the caller
        // uses English.
        if (row >= texts.size() || texts[row].empty()) return std::nullopt;
        return texts[row];
    }

    static std::string WithBreaks(std::string_view text) {
        return StringUtil::Replace(StringUtil::Replace(text, "\r\n", "<br>"), "\n", "<br>");
    }

    std::string TextWithParts(const std::string& text, bool tabCheck) {
        // Gives a tab the form that a written backslash and t has by now. The whole text is tried
        // with its line ends, then with br tags, and a hit gets its tabs back.
        std::string whole = StringUtil::Replace(text, "\t", "¥t");
        for (const std::string& form : {whole, StringUtil::Replace(whole, "\n", "<br>")})
            if (auto found = Peel(form)) return StringUtil::Replace(*found, "¥t", "\t");
        if (!tabCheck) return text;
        std::string result;
        for (const std::string& part : StringUtil::Split(text, "\t"))
            result += Peel(part).value_or(part) + "\t";
        // Every part brought a tab, the last one too: A and B have become A, tab, B, tab.
        result.pop_back();
        return result;
    }

    // Tables may leave out the closing tags at the end.
    std::optional<std::string> Peel(std::string_view text) {
        // Cuts one closing tag at a time and adds the cut tail to the hit. A text ending in
        // closing co and si tags is tried with both, then with co alone, then bare.
        size_t end = text.size();
        for (;;) {
            if (auto found = Find(text.substr(0, end)))
                return *found + std::string(text.substr(end));
            std::string_view rest = text.substr(0, end);
            size_t tag = rest.rfind("</");
            // Anything but a closing tag of lower-case letters at the end stops the search. Each
            // further pass makes the end smaller, so the loop cannot run on.
            if (tag == rest.npos || !rest.ends_with('>')) return std::nullopt;
            std::string_view name = rest.substr(tag + 2, rest.size() - tag - 3);
            if (name.empty() || name.find_first_not_of("abcdefghijklmnopqrstuvwxyz") != name.npos)
                return std::nullopt;
            end = tag;
        }
    }

    std::optional<std::string> Find(std::string_view text) {
        size_t tag = PositionTag(text);
        std::string_view source = text.substr(tag);
        std::string found = FindWithoutPosition(source).value_or(std::string(source));
        // Looks up the translation, or the source where there is none, so it must follow the
        // tables.
        if (auto console = ConsoleText(state_, found)) found = *console;
        // An unchanged text counts as not translated, which lets Peel try a shorter form.
        if (found == source) return std::nullopt;
        return std::string(text.substr(0, tag)) + found;
    }

    std::optional<std::string> FindWithoutPosition(std::string_view text) {
        const std::string* found = state_.textTable ? state_.textTable->Find(text) : nullptr;
        if (!found && !Language::Japanese()) found = BuiltIn().Find(text);
        if (found) return *found;
        return SoftLabel(text);
    }

    const TranslationTable& BuiltIn() {
        // Built on first need and kept in the state, since a Translator serves a single request.
        // The row number joins each source to its wording in the pack.
        if (!state_.builtInTexts) {
            TranslationTable::Rows rows;
            for (size_t i = 0; i < BUILTIN_TRANSLATE_TABLE.size(); ++i) {
                const Translation& row = BUILTIN_TRANSLATE_TABLE[i];
                std::string text = InPack(state_.packTexts, i).value_or(std::string(row.english));
                rows.push_back({WithBreaks(row.source), WithBreaks(text)});
            }
            state_.builtInTexts = std::make_shared<TranslationTable>(rows, true);
        }
        return *state_.builtInTexts;
    }

    LanguageState& state_;
};

}  // namespace

// --- What is kept --------------------------------------------------------------------------------

LanguageState& LanguageState::Get() {
    static LanguageState state;
    return state;
}

std::string LanguageState::Code() const {
    if (!packCode.empty()) return packCode;
    return Language::Japanese() ? "ja-JP" : "en-US";
}

void LanguageState::Forget() {
    // Needs the lock. The new number tells an LT that is between its two locks not to store its
    // outdated result.
    cache.Clear();
    ++revision;
}

Language::SharedText TranslateCache::Find(Kind kind, std::string_view source, std::string_view args,
                                          int frame) {
    // The view finds an entry without copying the strings into a Key. A hit renews the frame,
    // which keeps texts in use from expiring; a miss gives null.
    auto found = entries_.find(View{kind, source, args});
    if (found == entries_.end()) return nullptr;
    found->second.frame = frame;
    return found->second.result;
}

void TranslateCache::Add(Kind kind, std::string_view source, std::string_view args,
                         Language::SharedText result, int frame) {
    // Replaces an existing entry, as when two threads fill in the same text at once.
    entries_.insert_or_assign(Key{kind, std::string(source), std::string(args)},
                              Entry{std::move(result), frame});
}

void TranslateCache::RemoveExpired(int frame) {
    // An entry last used in frame 100 stays through 119 and goes at 120.
    std::erase_if(entries_, [&](const auto& entry) { return frame - entry.second.frame > 19; });
}

// --- Language ------------------------------------------------------------------------------------

Language::SharedText Language::Translate(std::string_view text, bool tabCheck) {
    static const SharedText none = std::make_shared<std::string>();
    if (text.empty()) return none;
    LanguageState& state = LanguageState::Get();
    int frame = IApplication::GetTotalFrames();
    std::unique_lock lock(state.lock);
    // Must come before the lookups, since it may refill multiLang. It can give up the lock
    // meanwhile, so read nothing from the state ahead of it.
    FollowLanguage(state, lock);
    auto known = state.multiLang.find(text);
    // These texts are translated even with translation off, and they bypass the cache.
    if (known != state.multiLang.end()) {
        auto console = ConsoleText(state, *known->second);
        return console ? std::make_shared<std::string>(*console) : known->second;
    }
    // The flag can change the answer, so the two kinds are cached apart.
    auto kind = tabCheck ? TranslateCache::Kind::TextWithParts : TranslateCache::Kind::Text;
    if (SharedText cached = state.cache.Find(kind, text, {}, frame)) return cached;
    // The lock is held from the cache lookup to the new entry, so Forget cannot slip in between
    // and leave an old text behind.
    SharedText result = std::make_shared<std::string>(Translator(state).Text(text, tabCheck));
    state.cache.Add(kind, text, {}, result, frame);
    return result;
}

std::string Language::TranslateText(std::string_view text, bool tabCheck) {
    return *Translate(text, tabCheck);
}

std::string Language::LT(std::string_view text, std::string_view arg) {
    LanguageState& state = LanguageState::Get();
    const int frame = IApplication::GetTotalFrames();
    // Read before any work, so that a later change is noticed below.
    const uint32_t revision = state.revision;
    {
        // Released at the end of the block, because TranslateText takes the same mutex, which a
        // thread must not lock twice.
        std::scoped_lock lock(state.lock);
        auto cached = state.cache.Find(TranslateCache::Kind::Filled, text, arg, frame);
        if (cached) return *cached;
    }
    // The argument goes in after the translation, so the tables need only the pattern, while the
    // cache key holds both.
    std::string result = StringUtil::Replace(TranslateText(text, true), arg);
    std::scoped_lock lock(state.lock);
    if (state.revision == revision)  // else the language has changed meanwhile
        state.cache.Add(TranslateCache::Kind::Filled, text, arg,
                        std::make_shared<std::string>(result), frame);
    return result;
}

std::string Language::LT(std::string_view text, int64_t arg) {
    return LT(text, std::to_string(arg));
}

std::string Language::LT(std::string_view text, const std::exception& arg) {
    return LT(text, java::lang::TypeNameOf(arg) + ": " + arg.what());
}

std::string Language::TranslateSoftLabel(std::string_view label) {
    LanguageState& state = LanguageState::Get();
    std::scoped_lock lock(state.lock);
    return Translator(state).SoftLabel(label).value_or(std::string(label));
}

std::optional<std::string> Language::TranslateConsoleText(std::string_view text) {
    LanguageState& state = LanguageState::Get();
    std::scoped_lock lock(state.lock);
    return ConsoleText(state, text);
}

bool Language::TranslateEnable() { return LanguageState::Get().translateEnable; }

void Language::TranslateEnable(bool enable) {
    LanguageState& state = LanguageState::Get();
    // The flag changes before the cache is emptied: a Translate still working with the old value
    // holds the lock, so its entry is cleared as well. Setting the same value again keeps the
    // cache.
    if (state.translateEnable.exchange(enable) == enable) return;
    std::scoped_lock lock(state.lock);
    state.Forget();
}

uint32_t Language::Revision() { return LanguageState::Get().revision; }

void Language::RemoveExpiredTranslateCache() {
    LanguageState& state = LanguageState::Get();
    int frame = IApplication::GetTotalFrames();
    std::scoped_lock lock(state.lock);
    state.cache.RemoveExpired(frame);
}

}  // namespace tovan::orrin::util
