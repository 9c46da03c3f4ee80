// What Language keeps: tables, the loaded pack and the translations of the last frames. Only the
// sources of Language include this.
#pragma once
#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "framework/text/language.h"
#include "framework/text/language_config.h"
#include "framework/text/language_pack.h"
#include "framework/text/translation_table.h"

namespace tovan::orrin::util {

/// Translations that were asked for during the last 20 frames.
class TranslateCache {
public:
    enum class Kind : uint8_t { Text, TextWithParts, Filled };

    Language::SharedText Find(Kind kind, std::string_view source, std::string_view args, int frame);
    void Add(Kind kind, std::string_view source, std::string_view args, Language::SharedText result,
             int frame);
    void RemoveExpired(int frame);
    void Clear() { entries_.clear(); }

private:
    struct View {
        Kind kind;
        std::string_view source, args;
        bool operator==(const View&) const = default;
    };
    struct Key {
        Kind kind;
        std::string source, args;
        operator View() const { return {kind, source, args}; }
    };
    struct Hash {
        using is_transparent = void;
        size_t operator()(const View& key) const {
            std::hash<std::string_view> hash;
            return hash(key.source) ^ hash(key.args) * 31 ^ static_cast<size_t>(key.kind);
        }
    };
    struct Equal {
        using is_transparent = void;
        bool operator()(const View& a, const View& b) const { return a == b; }
    };
    struct Entry {
        Language::SharedText result;
        int frame;  // of the last request
    };
    std::unordered_map<Key, Entry, Hash, Equal> entries_;
};

/// What begins anew for a new package.
struct LanguageContent {
    std::shared_ptr<const TranslationTable> textTable;     // "text.txt"
    std::optional<TextMap<std::string>> softLabels;        // "softkey.txt"
    std::shared_ptr<const TranslationTable> builtInTexts;  // made at the first request
    TextMap<Language::SharedText> multiLang;
    std::string multiLangCode;          // for which the one above was made
    TextMap<std::string> consoleTexts;  // other wordings for players with a controller
    std::function<void()> loadTables;

    std::string packCode;                            // of the chosen pack; empty: by base language
    std::vector<std::string> packFolders;            // its own packaged files
    std::vector<std::string> packTexts, packLabels;  // its words for the program's own, by row
    std::shared_ptr<const LanguagePack> pack;  // null: none, or a language of the program itself
    std::optional<std::string> packFile;       // name of the last choice
    LangPackFormats packFormats;               // of the text files that packs change

    LanguageConfig config;
    bool packsListed = false;
    std::vector<Language::PackFile> packFiles, disabledPackFiles;
};

struct LanguageState : LanguageContent {
    std::atomic<int> language = -1;          // base language of the device, -1: not found out yet
    std::atomic<int> priorityLanguage = -1;  // of the chosen pack, -1: none
    std::atomic<bool> translateEnable = true;
    std::atomic<uint32_t> revision = 0;  // grows with every change of what texts are translated to

    std::mutex lock;  // guards the content and the cache; nobody waits while holding it
    TranslateCache cache;
    int updated = 0;  // the listener that keeps the cache short; 0: none

    std::string Code() const;
    /// After every change of what a text is translated to.
    void Forget();

    static LanguageState& Get();
};

/// Installs the tables of the packaged "xls.dat", as far as it has any. Throws for a damaged
/// archive.
void LoadPackagedTables();

}  // namespace tovan::orrin::util
