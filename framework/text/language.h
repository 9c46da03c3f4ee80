// The language of the screen. Every text of the game is written in Japanese and translated when it
// is drawn; this class knows the language, its tables and packs, and the folders of its own
// pictures and data. Only static members: there is one language at a time. Texts may be translated
// on any thread.
#pragma once
#include <array>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "framework/names.h"
#include "framework/text/language_config.h"
#include "host/base.h"

namespace tovan::orrin::util {

class Language {
public:
    static constexpr int JAPANESE = 0, ENGLISH = 1;  // base languages, see Get()
    enum class Languages { Japanese, English, Chinese, TraditionalChinese, Korean, Thai, Other };

    // Names of the program's own languages among the packs.
    static constexpr char TOVAN_JAPANESE[] = "*Japanese", TOVAN_ENGLISH[] = "*English";

    // The choice outlives the program.
    static constexpr char PREF_LANG_PACK[] = "_language_pack";
    static constexpr char PREF_LANG_MATCH[] = "_language_pack_match";  // 1: it fits the device
    static constexpr char PREF_LAST_LOCALE[] = "_language_pack_locale";
    static constexpr char PREF_CUSTOM_LANG_LOCATION[] = "_language_pack_location";
    static constexpr char PREF_CUSTOM_LANG_SEND[] = "_language_pack_send";  // 1: may be shared
    static constexpr char CUSTOM_LANG_FILE[] = "_custom_lang_pack.csv";

    /// For the shell, before anything else: hands the core what it needs of the language.
    static void Connect();

    // --- Which language -------------------------------------------------------------------------

    /// The base language: 0 while the Japanese texts are shown as they stand, 1 while they are
    /// translated.
    static int Get();
    static int Get(const JLocale& locale);
    static bool Japanese() { return Get() == JAPANESE; }
    static bool English() { return Get() == ENGLISH; }
    static bool JapanesePackage();
    /// Code of the language on the screen, such as "ja-JP", "en-US" or "ko"; finer than Get().
    static std::string GetLanguageCode();
    static Languages GetLanguage();
    static bool IsJapaneseStyleCalendar();
    /// Lines may break after every sign, not only between words.
    static bool IsJapaneseStyleTextLayout();
    static bool IsUSA();

    /// Folder of packaged files that replace those at the top: "Japanese.lproj" or "English.lproj".
    static std::string GetFolder();
    static std::string GetFolder(int language);
    static std::vector<std::string> GetLanguagePackFolders();
    /// All folders to search before the top one, for the calling thread.
    static std::vector<std::string> GetFolders();
    static bool UseResourceLanguage();  // on at first, for each thread
    static void UseResourceLanguage(bool use);

    // --- Texts ----------------------------------------------------------------------------------

    using Rows = std::vector<std::vector<std::string>>;  // {source, translation}
    using SharedText = std::shared_ptr<const std::string>;

    /// The text in the language of the screen, or unchanged. `tabCheck`: a text of several parts,
    /// separated by TAB, may be translated part by part. A text with U+0008 in it is never
    /// translated.
    static std::string TranslateText(std::string_view text, bool tabCheck = true);
    /// The same without a copy, for texts that are drawn in every frame.
    static SharedText Translate(std::string_view text, bool tabCheck = true);

    /// Translates and fills "<0>", "<1>" ... with the parts of `arg`, separated by TAB and
    /// translated too.
    static std::string LT(std::string_view text, std::string_view arg = {});
    static std::string LT(std::string_view text, int64_t arg);
    static std::string LT(std::string_view text, const std::exception& arg);
    static std::string TranslateSoftLabel(std::string_view label);
    /// The wording for players with a controller instead of a touch screen; none: the text stays.
    static std::optional<std::string> TranslateConsoleText(std::string_view text);

    /// Grows whenever texts begin to be translated otherwise: part of the key of what is made from
    /// them.
    static uint32_t Revision();

    static bool TranslateEnable();
    static void TranslateEnable(bool enable);

    static void SetTextTable(Rows rows);
    static void SetSoftLabelTable(Rows rows);
    static void ClearTextTable();
    static void ClearSoftLabelTable();
    /// Reads "softkey.txt" and "text.txt" of the packaged "xls.dat", or calls what was registered
    /// for it.
    static void LoadTranslateTable();
    static void RegistTranslateTable(std::function<void()> load);

    /// Once a frame: forgets translations that nobody has asked for during the last 20 frames.
    static void RemoveExpiredTranslateCache();
    static void DrawDisplay_BUILTIN_TRANSLATE_TABLE(Graphics& g, int viewW, int viewH, int frame);

    // --- Language packs -------------------------------------------------------------------------

    struct PackFile {  // a language that the player may choose
        std::string title, name, code;
    };
    struct LanguagePackInfo {  // what stands at the top of a pack
        std::optional<std::string> Author, Code, Title, Appli, Version, Scale;
    };

    /// At application start, after the game's own creation: lists the packs and chooses the
    /// language.
    static void Init();
    static void InitStaticFields();
    static std::vector<PackFile> GetSystemLanguagePackFiles();
    static std::optional<std::string> GetLanguagePackFile();  // name of the chosen pack
    static std::optional<std::string> GetCustomLanguagePackLocation();
    static LanguageConfig::Settings GetSettings();  // of the language on the screen
    static bool IsLanguageSwitch();                 // the title screen offers the choice
    static bool IsLanguageCreate();

    /// Chooses a pack by name; with `data`, one that the player has downloaded from the address
    /// `name`. `save`: the player wants it, also at the next start. False: it could not be loaded,
    /// and the player's language stays as it was.
    static bool SetLanguagePack(std::optional<std::string> name,
                                const std::optional<host::Bytes>& data, bool save);
    static LanguagePackInfo GetLanguagePackInfo(host::View pack);
    static std::optional<std::string> GetTitle(std::string_view code);
    /// Puts the pack's translations into a text file of an archive, which is handed over for this
    /// by the reader.
    static host::Bytes ConvertLanguagePack(std::string_view entry, host::Bytes bytes);

    struct TemplateText {
        std::string file, orgData;            // name and text of the pack to be translated
        std::optional<std::string> copyData;  // what an older pack has already; only when separated
    };
    /// All texts of the game as an empty pack, for players who translate. Version 209 is written
    /// "2.09".
    static TemplateText MakeLangPackTemplate(bool japanese, int version, bool separate = false);
};

}  // namespace tovan::orrin::util
