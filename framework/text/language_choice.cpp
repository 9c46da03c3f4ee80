// Choosing a language: one of the program itself, a pack that comes with it, or one that the player
// has downloaded. A player's choice that fails leaves everything as it was.
#include <cctype>

#include "framework/core/config.h"
#include "framework/core/exceptions.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/java/url_coding.h"
#include "framework/core/log.h"
#include "framework/core/string_util.h"
#include "framework/online/analytics_tracker.h"
#include "framework/online/http/http.h"
#include "framework/online/server_settings.h"
#include "framework/shell/panels/dialog.h"
#include "framework/storage/jar_inflater.h"
#include "framework/storage/player_prefs.h"
#include "framework/storage/storage.h"
#include "framework/text/font.h"
#include "framework/text/language_state.h"

namespace tovan::orrin::util {

namespace {

// Puts the language back unless it is told that all went well.
class Attempt {
public:
    /// At the start there is no language to go back to: whoever played in a pack that is gone
    /// keeps its base language, and reads English rather than Japanese.
    explicit Attempt(bool atStart)
        : priority_(state_.priorityLanguage), scale_(Font::GetScale()), atStart_(atStart) {
        std::scoped_lock lock(state_.lock);
        before_ = state_;
    }
    ~Attempt() {
        if (!before_) return;
        if (!atStart_) state_.priorityLanguage = priority_;
        Font::SetScale(scale_);
        std::scoped_lock lock(state_.lock);
        static_cast<LanguageContent&>(state_) = std::move(*before_);
        state_.Forget();
    }
    Attempt(const Attempt&) = delete;
    Attempt& operator=(const Attempt&) = delete;
    void Keep() { before_.reset(); }

private:
    LanguageState& state_ = LanguageState::Get();
    std::optional<LanguageContent> before_;
    const int priority_, scale_;
    const bool atStart_;
};

// Names of packs in "language.dat" look like one or two files; everything else is an address.
bool IsPackaged(std::string_view name) {
    for (int count = 0; count < 2; ++count) {
        size_t comma = name.find(',');
        std::string_view file = name.substr(0, comma);
        if (!file.ends_with(".csv") || file.size() < 5) return false;
        for (char c : file.substr(0, file.size() - 4))
            if (!std::isalnum(static_cast<unsigned char>(c)) && c != '_' && c != '-' && c != '(' &&
                c != ')')
                return false;
        if (comma == name.npos) return true;
        name.remove_prefix(comma + 1);
    }
    return false;
}

// Whether texts are translated at all follows from the pack's name and the language of the device.
void ChooseBaseLanguage(const std::string& name) {
    LanguageState& state = LanguageState::Get();
    state.priorityLanguage = -1;
    const bool japanese = name == Language::TOVAN_JAPANESE;
    if (Language::English() && japanese) state.priorityLanguage = Language::JAPANESE;
    if (Language::Japanese() && !japanese && !name.empty()) {
        state.priorityLanguage = Language::ENGLISH;
        if (name == Language::TOVAN_ENGLISH) Language::LoadTranslateTable();
    }
    if (japanese || (Language::Japanese() && name.empty())) {
        Language::ClearSoftLabelTable();
        Language::ClearTextTable();
    }
}

// One file, or a main file and one with what was taken over from older packs.
std::vector<std::string> ReadPackagedPack(const std::string& name) {
    std::optional<Bytes> packs = Storage::Read(Storage::MEDIA_RESOURCE, 0, "language.dat");
    if (!packs) throw IOException("language.dat is missing");
    JarInflater archive(std::move(packs));
    std::vector<std::string> files;
    for (const std::string& entry : StringUtil::Split(name, ",")) {
        std::optional<Bytes> file = archive.GetData(entry);
        if (!file) throw IOException(entry + " is missing");
        files.push_back(StringUtil::GetString(*file));
    }
    return files;
}

// Translated texts are often longer: letters shrink by how much, on average over some of the long
// texts.
int32_t MeasureScale(const LanguagePack& pack) {
    std::vector<const LangPackRecord*> candidates;
    for (const LangPackRecord* record : pack.Records().InFile("text")) {
        if (record->From.size() != 1 || record->To->size() != 1) continue;
        int32_t length = StringEx::Length(record->From.front());
        if (length >= 50 && length < 200) candidates.push_back(record);
    }
    if (candidates.empty()) return 100;
    const size_t step = std::max<size_t>(candidates.size() / 20, 1);
    int32_t sum = 0, count = 0;
    for (size_t i = 0; i < candidates.size(); i += step, ++count) {
        auto width = [](const std::string& text) {
            return static_cast<int32_t>(Font().PlainWidth(text));
        };
        int32_t translated = width(candidates[i]->To->front());
        if (translated > 0) sum += width(candidates[i]->From.front()) * 100 / translated;
    }
    return sum / count > 95 ? 100 : sum / count;
}

int32_t LetterScale(const LanguagePack& pack) {
    constexpr int32_t LARGEST = 400;  // no screen has room for more
    int32_t scale = pack.scale == LanguagePack::AUTOMATIC ? MeasureScale(pack) : pack.scale;
    if (scale < 1 || scale > LARGEST) scale = 100;
    // Thai letters are high.
    if (StringEx::EqualsIgnoreCase(pack.code.substr(0, 2), "th"))
        scale = std::max(static_cast<int32_t>(static_cast<float>(scale) * 0.85f), 1);
    return scale;
}

// Puts a pack in force, or none, and reads the translations again, which pass through it.
void Install(const std::vector<std::string>& files) {
    LanguageState& state = LanguageState::Get();
    std::shared_ptr<LanguagePack> pack;
    LanguagePack::BuiltIn builtIn;
    if (!files.empty()) {
        pack = std::make_shared<LanguagePack>(
            std::make_unique<PackTemplate>(ReadPackagedText("language_pack_template_en.txt")),
            files);
        bool create = state.config.GetLanguageSettings(pack->code).Check(LanguageConfig::Create);
        if (pack->application != Config::PID && create)
            throw IOException("The language packs for different applications.");
        if (pack->HasFile(LanguagePack::PROGRAM))
            builtIn = pack->TranslateBuiltIn(
                PackTemplate(ReadPackagedText("language_pack_template_ja.txt")));
    }
    {
        std::scoped_lock lock(state.lock);
        state.pack = pack;
        state.packCode = pack ? pack->code : "";
        state.packFolders = pack ? pack->folders : std::vector<std::string>();
        state.packTexts = std::move(builtIn.texts);
        state.packLabels = std::move(builtIn.labels);
        state.builtInTexts = nullptr;
        state.Forget();
    }
    LoadPackagedTables();
    Font::SetScale(100);
    Font::SetOffset(0);
    if (pack) Font::SetScale(LetterScale(*pack));
}

// The player's own pack is kept in the data folder, to be there at the next start.
void KeepOwnPack(const std::string& address, const Bytes& pack) {
    if (ServerSettings::Get().analyticsHost.empty()) {  // there is nobody to share it with
        PlayerPrefs::SetInt(Language::PREF_CUSTOM_LANG_SEND, 0);
    } else if (PlayerPrefs::GetString(Language::PREF_CUSTOM_LANG_LOCATION) != address) {
        Dialog question(Dialog::DIALOG_YESNO, "Message");
        question.SetText(
            "Data downloaded.<br>Upload language pack and creator's name to Pellwick for sharing?"
            "<br>No personal data will be sent.");
        bool share = question.Show() == Dialog::BUTTON_YES;
        PlayerPrefs::SetInt(Language::PREF_CUSTOM_LANG_SEND, share);
    }
    Storage::Write(Storage::MEDIA_DATAFOLDER, 0, Language::CUSTOM_LANG_FILE, pack);
    PlayerPrefs::SetString(Language::PREF_CUSTOM_LANG_LOCATION, address);
}

// The page view for the language now in force. The address of the player's own pack and the name of
// its author are told only with the player's consent.
void TrackChoice(const std::string& name, bool builtIn, bool own) {
    const std::shared_ptr<const LanguagePack> pack = LanguageState::Get().pack;
    std::vector<std::string> page{builtIn ? name : Language::GetLanguageCode()};
    if (own && PlayerPrefs::GetInt(Language::PREF_CUSTOM_LANG_SEND) == 1)
        page.insert(page.end(), {pack->author, URLEncoder::Encode(Http::WithoutLogin(name))});
    analytics::AnalyticsTracker::TrackPageView(true, ServerSettings::Get().languageProperty, page);
}

}  // namespace

bool Language::SetLanguagePack(std::optional<std::string> name,
                               const std::optional<host::Bytes>& data, bool save) {
    const std::string pack = name.value_or("");
    Log::Info("SetLanguagePack[" + (name ? Http::WithoutQuery(pack) : "null") + "]");
    const bool builtIn = pack == TOVAN_JAPANESE || pack == TOVAN_ENGLISH;
    const bool own = !pack.empty() && !builtIn && !IsPackaged(pack);
    std::string failure;
    try {
        Attempt attempt(/*atStart=*/!save);
        if (name) ChooseBaseLanguage(pack);
        std::optional<Bytes> bytes = data;
        if (own && !bytes) {
            bytes = Storage::Read(Storage::MEDIA_DATAFOLDER, 0, CUSTOM_LANG_FILE);
            if (!bytes) return false;
        }
        if (own && !GetLanguagePackInfo(*bytes).Code) throw IOException("no language pack");
        if (bytes) Install({StringUtil::GetString(*bytes)});
        else if (pack.empty() || builtIn) Install({});
        else Install(ReadPackagedPack(pack));
        if (save && own) KeepOwnPack(pack, *bytes);
        if (save) {
            PlayerPrefs::SetString(PREF_LANG_PACK, pack);
            PlayerPrefs::Save();
        }
        LanguageState::Get().packFile = std::move(name);
        attempt.Keep();
        TrackChoice(pack, builtIn, own);
        if (save) {
            Log::Info(builtIn ? "DispatchPageView[SetLanguagePack    MultiType]"
                              : "DispatchPageView[SetLanguagePack]");
            analytics::AnalyticsTracker::DispatchPageView();
        }
        return true;
    } catch (const std::exception& error) { failure = error.what(); }
    Log::Always("language pack " + Http::WithoutQuery(pack) + ": " + failure);
    if (own) {
        Dialog box(Dialog::DIALOG_INFO, "Error");
        box.SetText(failure.empty() ? "An error has occurred." : failure);
        box.Show();
    }
    return false;
}

Language::LanguagePackInfo Language::GetLanguagePackInfo(host::View pack) {
    LanguagePackInfo info;
    if (pack.empty()) return info;
    const std::string text = StringUtil::GetString(Bytes(pack.begin(), pack.end()));
    ReadPackRows(text, [&](std::string_view key, std::string_view value) {
        if (!key.starts_with('@')) return false;
        const std::string name = StringEx::ToLowerCase(key);
        if (name == "@title") info.Title = value;
        if (name == "@language") info.Code = LanguageCode(value);
        if (name == "@scale") info.Scale = value;
        if (name == "@appli") info.Appli = value;
        if (name == "@version") {
            size_t begin = std::min(value.find_first_of("0123456789."), value.size());
            std::string_view number = value.substr(begin);
            info.Version = number.substr(0, number.find_first_not_of("0123456789."));
        }
        return true;
    });
    if (!info.Code) throw IOException("a language pack without @language");
    if (auto title = GetTitle(*info.Code)) info.Title = title;
    info.Author = LanguagePack::MAKER;  // nobody else's name is shown unchecked
    return info;
}

std::optional<std::string> Language::GetTitle(std::string_view code) {
    const std::string lower = StringEx::ToLowerCase(code);
    if (lower.starts_with("ja")) return "日本語";
    if (lower == "en" || lower == "en-us") return "English";
    if (lower.starts_with("zh-cn") || lower.starts_with("zh-sg")) return "中文(简体)";
    if (lower.starts_with("zh")) return "中文(繁體)";
    if (lower.starts_with("ko")) return "한국어";
    return std::nullopt;
}

host::Bytes Language::ConvertLanguagePack(std::string_view entry, host::Bytes bytes) {
    LanguageState& state = LanguageState::Get();
    std::shared_ptr<const LanguagePack> pack;
    std::string file;
    LangPackFormat format;
    {
        std::scoped_lock lock(state.lock);
        if (!state.pack || !entry.ends_with(".txt")) return bytes;
        file = StringEx::ToLowerCase(entry.substr(entry.rfind('/') + 1));
        file.resize(file.size() - 4);
        auto known = state.packFormats.find(file);
        if (known == state.packFormats.end() || !state.pack->HasFile(file)) return bytes;
        pack = state.pack;
        format = known->second;
    }
    const std::string text = pack->Convert(file, format, StringUtil::GetString(bytes));
    return host::Bytes(text.begin(), text.end());
}

}  // namespace tovan::orrin::util
