// Which languages there are, and the one that the program starts with: the player's last choice, or
// what fits the device.
#include <algorithm>
#include <map>

#include "framework/core/config.h"
#include "framework/core/exceptions.h"
#include "framework/core/java/j_locale.h"
#include "framework/core/java/j_thread.h"
#include "framework/core/java/numbers.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/log.h"
#include "framework/core/string_util.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/panels/dialog.h"
#include "framework/storage/jar_inflater.h"
#include "framework/storage/player_prefs.h"
#include "framework/storage/storage.h"
#include "framework/text/font.h"
#include "framework/text/language_state.h"

namespace tovan::orrin::util {

namespace {

// Most games come without these files, which is no news for the log.
std::optional<Bytes> ReadIfPackaged(const std::string& name) {
    if (!Storage::Exists(Storage::MEDIA_RESOURCE, name)) return std::nullopt;
    return Storage::Read(Storage::MEDIA_RESOURCE, 0, name);
}

// Joins a pack to its settings while the list is sorted. ListPacks fills the settings only after
// config.inf has been loaded, so AddPacks leaves them at their defaults.
struct Listed {
    Language::PackFile file;
    LanguageConfig::Settings settings;
};

// Packs that differ only in their texts are one: a second file, marked "(cpy)", holds what older
// packs had.
void AddPacks(const JarInflater& archive, std::vector<Listed>& packs) {
    // Maps title and code to a place in the list. An index is kept because push_back may move the
    // elements. The two languages of the program are not entered here, so a pack with the title
    // and code of one of them still gets an entry of its own.
    std::map<std::string, size_t> known;
    for (const std::string& entry : archive.GetFiles()) {
        // Only files at the top level are packs to choose from. MakeLangPackTemplate reads those
        // in folders as material for a new pack.
        if (entry.find('/') != entry.npos || !entry.ends_with(".csv")) continue;
        try {
            // A pack without a language code makes value() throw below; it is logged and left out,
            // and the loop goes on.
            const Language::LanguagePackInfo info =
                Language::GetLanguagePackInfo(archive.GetData(entry).value());
            const std::string key = info.Title.value_or("") + "." + info.Code.value();
            auto [place, fresh] = known.try_emplace(key, packs.size());
            if (fresh) {
                packs.push_back({{info.Title.value_or(""), entry, *info.Code}, {}});
                continue;
            }
            std::string& name = packs[place->second].file.name;
            // The files of one pack are joined with commas, the one marked "(cpy)" last. If
            // "a(cpy).csv" comes first and "a.csv" second, the name becomes "a.csv,a(cpy).csv".
            name = entry.find("(cpy)") == entry.npos ? entry + "," + name : name + "," + entry;
        } catch (const std::exception& error) {  // the others can still be chosen
            Log::Always("language.dat: " + entry + ": " + error.what());
        }
    }
}

// Whole codes are compared, apart from case, so the entry "zh" does not also cover "zh-CN".
bool IsSwitchedOff(std::string_view code) {
    const std::pair<std::string_view, bool> switches[] = {{"zh-CN", Config::LANG_CN_ENABLE},
                                                          {"zh", Config::LANG_TW_ENABLE},
                                                          {"th", Config::LANG_TH_ENABLE},
                                                          {"ko", Config::LANG_KR_ENABLE}};
    return std::any_of(std::begin(switches), std::end(switches), [&](const auto& entry) {
        return !entry.second && StringEx::EqualsIgnoreCase(entry.first, code);
    });
}

void ReportBadList(const std::exception& error) {
    Log::Always(std::string("language.dat: ") + error.what());
    if (!Config::PRINT) return;
    Dialog box(Dialog::DIALOG_ERROR, "error");
    box.SetText(error.what());
    box.Show();
    JThread::Sleep(1000);
}

void ListPacks(LanguageState& state) {
    // The program's own languages come first, and the stable sort below keeps them ahead of packs
    // with the same priority. They are offered even if language.dat is absent or damaged.
    std::vector<Listed> packs = {{{"日本語", std::string(Language::TOVAN_JAPANESE), "ja-JP"}, {}},
                                 {{"English", std::string(Language::TOVAN_ENGLISH), "en-US"}, {}}};
    // Starts from a fresh configuration, because switchable_ and creatable_ are only ever added to
    // below.
    state.config = LanguageConfig();
    try {
        if (std::optional<Bytes> file = ReadIfPackaged("language.dat")) {
            JarInflater archive(std::move(file));
            // Init tries to load the chosen pack when this is set, even if the game has no format
            // file.
            state.config.enable_ = true;
            AddPacks(archive, packs);
            if (auto settings = archive.GetData("config.inf")) state.config.Load(*settings);
        }
    } catch (const std::exception& error) { ReportBadList(error); }

    for (Listed& pack : packs) {
        pack.settings = state.config.GetLanguageSettings(pack.file.code);
        // The build's switch adds to whatever config.inf says: it can disable a pack but not
        // enable one.
        if (IsSwitchedOff(pack.settings.code_)) pack.settings.flag_ |= LanguageConfig::Disable;
    }
    // Highest priority first. ChoosePack relies on this order when it falls back to the front of
    // the list.
    std::stable_sort(packs.begin(), packs.end(), [](const Listed& a, const Listed& b) {
        return a.settings.priority_ > b.settings.priority_;
    });
    state.packFiles.clear();
    state.disabledPackFiles.clear();
    for (const Listed& pack : packs) {
        // Disabled packs are kept in a list of their own so that KeepsChoice can recognise a
        // stored choice that is no longer allowed. They add nothing to the switchable_ and
        // creatable_ flags.
        const bool disabled = pack.settings.Check(LanguageConfig::Disable);
        (disabled ? state.disabledPackFiles : state.packFiles).push_back(pack.file);
        if (disabled) continue;
        state.config.switchable_ |= pack.settings.Check(LanguageConfig::Switch);
        state.config.creatable_ |= pack.settings.Check(LanguageConfig::Create);
    }
    state.packsListed = true;
}

// The last choice holds as long as it may still be made and the device speaks the same language.
bool KeepsChoice(const LanguageState& state, const std::string& locale) {
    // This is the whole stored name, with all files of a joined pack, and it is compared in that
    // form with the disabled packs below.
    const std::string pack = PlayerPrefs::GetString(Language::PREF_LANG_PACK);
    const bool chosen = !pack.empty() && !pack.starts_with('*');
    return state.config.switchable_ &&
           (PlayerPrefs::GetInt(Language::PREF_LANG_MATCH) != 0 || chosen) &&
           PlayerPrefs::GetString(Language::PREF_LAST_LOCALE) == locale &&
           std::none_of(state.disabledPackFiles.begin(), state.disabledPackFiles.end(),
                        [&](const auto& file) { return file.name == pack; });
}

// The pack for the language and country of the device, else for the language; the last of several.
const Language::PackFile* FindPack(const LanguageState& state, const JLocale& locale) {
    const std::string language = StringEx::ToLowerCase(locale.GetLanguage());
    std::string country = StringEx::ToLowerCase(locale.GetCountry());
    // Regions that share a script are treated as one: Singapore uses the pack for "zh-cn", Hong
    // Kong and Macau the one for "zh-tw".
    if (language == "zh" && country == "sg") country = "cn";
    if (language == "zh" && (country == "hk" || country == "mo")) country = "tw";
    // An English build makes no match for a Japanese device, so ChoosePack takes the first pack of
    // the list instead.
    if (Config::LANGUAGE == Language::ENGLISH && language == "ja") return nullptr;
    const Language::PackFile *exact = nullptr, *partial = nullptr;
    for (const Language::PackFile& file : state.packFiles) {
        const std::string code = StringEx::ToLowerCase(file.code);
        if (code == language + "-" + country) exact = &file;
        // Only the part before the hyphen counts here. A device set to "fr" and "CA" gets a pack
        // "fr-FR" this way if there is none for "fr-ca".
        if (code.substr(0, code.find('-')) == language) partial = &file;
    }
    return exact ? exact : partial;
}

void ChoosePack(const LanguageState& state) {
    const JLocale& locale = JLocale::GetDefault();
    const std::string name = locale.ToString();
    // This must come before PREF_LAST_LOCALE is overwritten below, as KeepsChoice compares the old
    // value with the present locale.
    if (PlayerPrefs::HasKey(Language::PREF_LANG_PACK) && !KeepsChoice(state, name)) {
        PlayerPrefs::DeleteKey(Language::PREF_LANG_PACK);
        Log::Info("PlayerPrefs.DeleteKey(PREF_LANG_PACK)");
    }
    PlayerPrefs::SetString(Language::PREF_LAST_LOCALE, name);
    if (PlayerPrefs::HasKey(Language::PREF_LANG_PACK)) return;
    const Language::PackFile* pack = FindPack(state, locale);
    // Records whether the device's language was really found. The fallback on the next line leaves
    // it at 0.
    PlayerPrefs::SetInt(Language::PREF_LANG_MATCH, pack != nullptr);
    if (!pack && !state.packFiles.empty()) pack = &state.packFiles.front();
    if (pack) PlayerPrefs::SetString(Language::PREF_LANG_PACK, pack->name);
}

// Lines "text,10,9": a text file, and the codes of the signs that end its lines and their parts.
LangPackFormats ReadFormats(const Bytes& file) {
    LangPackFormats formats;
    for (const std::string& line : StringUtil::Split(StringUtil::GetString(file), "\n", true)) {
        Array<std::string> fields = StringUtil::Split(line, ",");
        // Blank and incomplete lines are skipped. If a file is named twice, the later line
        // replaces the earlier one.
        if (fields.Length() < 3) continue;
        // Turns a decimal code into the sign itself: "text,10,9" gives a line feed after each line
        // and a tab between the parts.
        auto sign = [&](int32_t i) {
            std::string text;
            StringEx::Append(text, static_cast<char32_t>(JInteger::ParseInt(fields[i])));
            return text;
        };
        formats[StringEx::ToLowerCase(fields[0])] = {sign(1), sign(2)};
    }
    return formats;
}

}  // namespace

// Runs in a fixed order: the list of packs, then the choice stored in PlayerPrefs, then the
// formats, and last SetLanguagePack, which is given the stored choice.
void Language::Init() {
    UseResourceLanguage(true);
    if (Config::MULTIPLE_PACKAGE) {
        InitStaticFields();
        Font::SetScale(100);
        Font::SetOffset(0);
    }
    LanguageState& state = LanguageState::Get();
    if (!state.packsListed) ListPacks(state);
    ChoosePack(state);
    if (auto formats = ReadIfPackaged("language_pack_format.txt")) {
        std::scoped_lock lock(state.lock);
        state.packFormats = ReadFormats(*formats);
    }
    // Without packs there is no choice, and the texts that the game has loaded stay.
    if ((state.config.enable_ || !state.packFormats.empty()) &&
        !SetLanguagePack(PlayerPrefs::GetString(PREF_LANG_PACK), std::nullopt, false))
        SetLanguagePack(std::nullopt, std::nullopt, true);  // at least the game can be played
    // A second call of Init must not register the listener again, hence the test for 0.
    if (state.updated == 0) state.updated = IApplication::AddUpdated(RemoveExpiredTranslateCache);
}

std::vector<Language::PackFile> Language::GetSystemLanguagePackFiles() {
    return LanguageState::Get().packFiles;
}

std::optional<std::string> Language::GetLanguagePackFile() { return LanguageState::Get().packFile; }

std::optional<std::string> Language::GetCustomLanguagePackLocation() {
    if (!PlayerPrefs::HasKey(PREF_CUSTOM_LANG_LOCATION)) return std::nullopt;
    return PlayerPrefs::GetString(PREF_CUSTOM_LANG_LOCATION);
}

LanguageConfig::Settings Language::GetSettings() {
    return LanguageState::Get().config.GetLanguageSettings(GetLanguageCode());
}
// Asks about the current language only, whereas switchable_ in the configuration tells whether any
// enabled pack has the flag.
bool Language::IsLanguageSwitch() { return GetSettings().Check(LanguageConfig::Switch); }
bool Language::IsLanguageCreate() { return GetSettings().Check(LanguageConfig::Create); }

}  // namespace tovan::orrin::util
