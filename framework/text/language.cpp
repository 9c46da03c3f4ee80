// Which language the screen speaks, and the folders that go with it.
#include "framework/text/language.h"

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/config.h"
#include "framework/core/java/j_locale.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/upcalls.h"
#include "framework/shell/app/i_application.h"
#include "framework/text/language_state.h"

namespace tovan::orrin::util {

namespace {

bool StartsWith(std::string_view code, std::initializer_list<std::string_view> heads) {
    for (std::string_view head : heads)
        if (StringEx::EqualsIgnoreCase(code.substr(0, head.size()), head)) return true;
    return false;
}

thread_local bool useResourceLanguage = true;

}  // namespace

void Language::Connect() {
    Upcalls& upcalls = Upcalls::Get();
    upcalls.translate = [](const std::string& text) { return TranslateText(text, false); };
    upcalls.convert = [](const std::string& entry, Bytes bytes) {
        return ConvertLanguagePack(entry, std::move(bytes));
    };
    upcalls.folders = GetFolders;
}

void Language::InitStaticFields() {
    LanguageState& state = LanguageState::Get();
    IApplication::RemoveUpdated(std::exchange(state.updated, 0));
    state.language = state.priorityLanguage = -1;
    state.translateEnable = true;
    std::scoped_lock lock(state.lock);
    static_cast<LanguageContent&>(state) = LanguageContent();
    state.Forget();
}

int Language::Get() {
    LanguageState& state = LanguageState::Get();
    if (int chosen = state.priorityLanguage; chosen != -1) return chosen;
    int language = state.language;
    if (language != -1) return language;
    if (Config::LANGUAGE != -1) language = Config::LANGUAGE;
    else
        language =
            Config::LANG_EN_ENABLE && Config::TRANSLATE ? Get(JLocale::GetDefault()) : JAPANESE;
    state.language = language;
    return language;
}

int Language::Get(const JLocale& locale) {
    if (int chosen = LanguageState::Get().priorityLanguage; chosen != -1) return chosen;
    return locale == JLocale::JAPAN || locale == JLocale::JAPANESE ? JAPANESE : ENGLISH;
}

bool Language::JapanesePackage() {
    const std::string name = TovanPlugin::GetPackageName();
    auto endsWith = [&](std::string_view tail) {
        return name.size() >= tail.size() &&
               StringEx::EqualsIgnoreCase(std::string_view(name).substr(name.size() - tail.size()),
                                          tail);
    };
    if (endsWith("ja") || endsWith("jaL")) return true;
    if (endsWith("en") || endsWith("enL")) return false;
    return Japanese();
}

std::string Language::GetLanguageCode() {
    LanguageState& state = LanguageState::Get();
    std::scoped_lock lock(state.lock);
    return state.Code();
}

Language::Languages Language::GetLanguage() {
    const std::string code = GetLanguageCode();
    if (code.empty() || StartsWith(code, {"ja"})) return Languages::Japanese;
    if (StartsWith(code, {"en"})) return Languages::English;
    if (StartsWith(code, {"ko"})) return Languages::Korean;
    if (StartsWith(code, {"th"})) return Languages::Thai;
    if (!StartsWith(code, {"zh"})) return Languages::Other;
    return StringEx::EqualsIgnoreCase(code, "zh-CN") ? Languages::Chinese
                                                     : Languages::TraditionalChinese;
}

bool Language::IsJapaneseStyleCalendar() {
    return StartsWith(GetLanguageCode(), {"ja", "zh", "ko"});
}

bool Language::IsJapaneseStyleTextLayout() {
    return StartsWith(GetLanguageCode(), {"ja", "zh", "th", "ar"});
}

bool Language::IsUSA() { return !Japanese() && GetLanguageCode() == "en-US" && TranslateEnable(); }

// --- Folders -------------------------------------------------------------------------------------

std::string Language::GetFolder(int language) {
    return language == JAPANESE ? "Japanese.lproj" : "English.lproj";
}
std::string Language::GetFolder() { return GetFolder(Get()); }

std::vector<std::string> Language::GetLanguagePackFolders() {
    LanguageState& state = LanguageState::Get();
    std::scoped_lock lock(state.lock);
    return state.packFolders;
}

std::vector<std::string> Language::GetFolders() {
    if (!useResourceLanguage) return {};
    std::vector<std::string> folders = GetLanguagePackFolders();
    folders.push_back(GetFolder());
    return folders;
}

bool Language::UseResourceLanguage() { return useResourceLanguage; }
void Language::UseResourceLanguage(bool use) { useResourceLanguage = use; }

}  // namespace tovan::orrin::util
