/*
 * Reads which languages are offered, in what order and with what rights, and answers questions
 * about a single one. Load() passes the lines to a Reader, which remembers the current section and
 * writes straight into the config's fields. GetLanguageSettings() then finds the entry of a code
 * and fills what is still open from the file's global flag and last from Default(). Since
 * Default() depends on enable_, that has to be set before the settings are asked for.
 */
#include "framework/text/language_config.h"

#include <algorithm>
#include <optional>
#include <regex>

#include "framework/core/config.h"
#include "framework/core/exceptions.h"
#include "framework/core/java/numbers.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/string_util.h"
#include "framework/text/language.h"

namespace tovan::orrin::util {

namespace {

int32_t ReadNumber(std::string_view value) {
    return value.empty() ? -1 : JInteger::ParseInt(value);
}

// "Switch|create" gives 1 | 2 = 3. An empty value gives Empty, which lets a later default step in,
// whereas 0 would count as given.
int32_t ReadFlags(std::string_view value) {
    if (value.empty()) return LanguageConfig::Empty;
    int32_t flags = 0;
    for (const std::string& word : StringUtil::Split(value, "|", /*excludeEmpty=*/true)) {
        const std::string name = StringEx::ToLowerCase(word);
        if (name == "switch") flags |= LanguageConfig::Switch;
        else if (name == "create") flags |= LanguageConfig::Create;
        else if (name == "disable") flags |= LanguageConfig::Disable;
        else throw IllegalArgumentException(word);
    }
    return flags;
}

}  // namespace

// Settings may be written for one kind of build: "[global settings.ja]" for Japanese ones, "en" for
// English ones, "mu" for those with many languages. One without a kind holds when none came before
// it.
class LanguageConfig::Reader {
public:
    explicit Reader(LanguageConfig& config) : config_(config) {}

    void Read(const std::string& line) {
        static const std::regex header(
            R"(\[\s*(?:config|(global|language)\s*settings(?:.(ja|en|mu))?)\s*\])",
            std::regex::icase);
        static const std::regex entry(R"(([A-Za-z0-9]+)\s*=\s*(.*))");
        std::smatch found;
        if (std::regex_match(line, found, header)) {
            Open(StringEx::ToLowerCase(found.str(1)), StringEx::ToLowerCase(found.str(2)));
        } else if (section_ != Section::None) {
            // Lines before the first header or in a skipped section never get here, so they may
            // hold anything. In an open section a line that is no entry is an error, while Set()
            // passes over keys it doesn't know.
            if (!std::regex_match(line, found, entry)) throw IllegalArgumentException(line);
            Set(StringEx::ToLowerCase(found.str(1)), found.str(2));
        }
    }

private:
    enum class Section { None, Config, Global, Language };

    void Open(const std::string& name, const std::string& variant) {
        if (name.empty()) {
            section_ = Section::Config;
            return;
        }
        bool& seen = name == "global" ? globalSeen_ : languageSeen_;
        const std::string build = Config::LANGUAGE == 0   ? "ja"
                                  : Config::LANGUAGE == 1 ? "en"
                                                          : "mu";
        // A section that doesn't count also closes the one before it, or its lines would be taken
        // as part of that one.
        section_ = Section::None;
        // In a Japanese build a plain section after a ".ja" one is skipped, but a ".ja" one after
        // a plain one is read in addition to it.
        if (variant.empty() ? seen : variant != build) return;
        seen = true;
        section_ = name == "global" ? Section::Global : Section::Language;
        // Without this, a priority or flag at the top of the section would change the last
        // language of the former one.
        first_ = true;
    }

    void Set(const std::string& key, const std::string& value) {
        if (section_ == Section::Config && key == "version") config_.version_ = ReadNumber(value);
        if (section_ == Section::Global && key == "flag") config_.flag_ = ReadFlags(value);
        if (section_ != Section::Language) return;
        if (key == "code") {
            // "!zh-CN" becomes the code "zh-cn" with Disable. A flag line after it adds to that:
            // Switch gives 4 | 1 = 5.
            bool hidden = value.find('!') != value.npos;
            const std::string code = StringUtil::Replace(value, "!", "");
            config_.settings_.push_back(
                {StringEx::ToLowerCase(StringUtil::Trim(code)), -1, hidden ? Disable : Empty});
            first_ = false;
        } else if (key == "priority" || key == "flag") {
            if (first_) throw IllegalArgumentException("no language yet");
            Settings& settings = config_.settings_.back();
            // The factor leaves room for the rank that Load() adds: with up to 100 languages it
            // can't outweigh a step in priority.
            if (key == "priority") settings.priority_ = ReadNumber(value) * 100;
            else settings.flag_ = ReadFlags(value) | (settings.flag_ == Empty ? 0 : settings.flag_);
        }
    }

    LanguageConfig& config_;
    Section section_ = Section::None;
    bool globalSeen_ = false, languageSeen_ = false;
    bool first_ = true;  // the section has not named a language yet
};

void LanguageConfig::Load(const Bytes& file) {
    settings_.clear();
    flag_ = Empty;
    Reader reader(*this);
    int number = 0;
    for (const std::string& line : StringUtil::Split(StringUtil::GetString(file), "\n")) {
        if (line.empty()) continue;
        // Blank lines don't count but those with ";" do, so the number in the message can be lower
        // than the one an editor shows.
        ++number;
        if (line.starts_with(';')) continue;
        try {
            reader.Read(line);
        } catch (const Exception&) {
            throw IOException("Failed to load language setting.\r\n" + std::to_string(number) +
                              ":" + StringUtil::Replace(line, "\t", " "));
        }
    }
    // Of two languages with the same priority the earlier one is listed first.
    auto rank = static_cast<int32_t>(settings_.size());
    // Of three languages that all have priority 1, the first ends up with 103, the next with 102
    // and the last with 101.
    for (Settings& settings : settings_) settings.priority_ += rank--;
}

LanguageConfig::Settings LanguageConfig::GetLanguageSettings(std::string_view code) const {
    const std::string whole = StringEx::ToLowerCase(code),
                      language = whole.substr(0, whole.find('-'));
    Settings result{whole, -1, Empty};
    // The exact code goes first, so "zh-cn" is preferred to "zh". The search runs backwards: of
    // several entries with the same code the last one holds.
    for (const std::string& name : {whole, language}) {
        auto found = std::find_if(settings_.rbegin(), settings_.rend(),
                                  [&](const Settings& settings) { return settings.code_ == name; });
        if (found == settings_.rend()) continue;
        result = *found;
        break;
    }
    if (result.flag_ == Empty) result.flag_ = flag_;
    const Settings other = Default(language);
    if (result.priority_ == -1) result.priority_ = std::max(other.priority_, 0);
    if (result.flag_ == Empty) result.flag_ = other.flag_;
    return result;
}

// Without a word in the file: the language of the build or of the device first, and the others only
// when there are packs.
LanguageConfig::Settings LanguageConfig::Default(const std::string& language) const {
    const bool japanese = language == "ja", english = language == "en";
    // Japanese alone is left here. It gets neither Switch nor Create, whether there are packs or
    // not.
    if (Config::LANGUAGE == 0 || (Config::LANGUAGE == -1 && !Config::LANG_EN_ENABLE)) {
        if (japanese) return {language, enable_ ? 200 : 0, 0};
        return {language, 0, Disable};
    }
    if (Config::LANGUAGE == 1) {
        if (english) return {language, enable_ ? 200 : 0, enable_ ? Switch | Create : 0};
        // Japanese comes second in the order but is still disabled, unless the file says
        // otherwise.
        if (japanese && enable_) return {language, 100, Disable};
        return {language, 0, enable_ ? Switch | Create : Disable};
    }
    if (Config::LANGUAGE != -1) return {language, 0, 0};
    const bool now = (japanese && Language::Japanese()) || (english && Language::English());
    if (!enable_) return {language, now ? 200 : 0, now ? 0 : Disable};
    // On an English device English gets 200, Japanese 100 and the others 0.
    return {language, now ? 200 : japanese || english ? 100 : 0, Switch | Create};
}

}  // namespace tovan::orrin::util
