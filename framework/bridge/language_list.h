// What the host's language panel shows: the languages, and below them what can be done about packs.
#pragma once
#include "framework/core/config.h"
#include "framework/text/language.h"
#include "host/system.h"

namespace tovan::orrin::native {

enum LanguagePanelMode { PANEL_NORMAL, PANEL_AFTER_FAILURE, PANEL_WITHOUT_TEMPLATE };

/// `index`: the language in use. `address`: that of the pack which was asked for last.
inline host::LanguageList MakeLanguageList(const std::vector<std::string>& languages, int index,
                                           const std::optional<std::string>& address, int mode) {
    using List = host::LanguageList;
    const auto lt = [](const char* text) { return Language::TranslateText(text); };
    // The title is for those who can't read the language in use, too.
    List list{"言語 / Language",  {},        index, lt("言語パックのアドレス"),
              lt("ダウンロード"), lt("戻る")};
    for (const std::string& name : languages)
        list.rows.push_back({name, {static_cast<int>(list.rows.size()), ""}});

    if (mode == PANEL_AFTER_FAILURE) list.marked = static_cast<int>(list.rows.size());
    list.rows.push_back({lt("言語パックを追加…"), {List::BY_ADDRESS, address.value_or("")}});
    if (mode != PANEL_WITHOUT_TEMPLATE && Config::LANGPACK_SERVER && Language::IsLanguageCreate()) {
        list.rows.push_back({lt("日本語から翻訳する"), {List::TEMPLATE, "ja"}});
        list.rows.push_back({lt("英語から翻訳する"), {List::TEMPLATE, "en"}});
    }
    if (!Config::URL_LANGPACK.empty())
        list.rows.push_back({lt("言語パックについて"), {List::PAGE, ""}});
    list.rows.push_back({lt("戻る"), {}});
    return list;
}

}  // namespace tovan::orrin::native
