// The texts of the online screens. Their translations stand in the game's own table, with all others.
#pragma once
#include <string>
#include <string_view>

#include "framework/core/string_util.h"
#include "framework/text/language.h"
#include "game/names.h"

namespace vadrin::online {

struct TovanText {
    static std::string LT(std::string_view text) { return Language::TranslateText(text, true); }
    /// Fills in <0>, <1> ... from texts between tabs.
    static std::string LT(std::string_view text, std::string_view arg) {
        return StringUtil::Replace(LT(text), arg);
    }
    static std::string LT(std::string_view text, int32_t number) {
        return LT(text, std::to_string(number));
    }
};

}  // namespace vadrin::online
