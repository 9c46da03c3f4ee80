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

    /// What another player or a server has written, as letters on one line and nothing else: without
    /// tags, placeholders, tabs and breaks. The mark of a name goes too: add "\b" to what is drawn.
    static std::string Plain(std::string_view text) {
        std::string plain;
        for (char sign : text) {
            if (sign == '<' || sign == '>') {
                plain += sign == '<' ? "\uFF1C" : "\uFF1E";  // their wide twins
            } else if (sign != '\b') {
                plain += static_cast<unsigned char>(sign) < ' ' ? ' ' : sign;
            }
        }
        return plain;
    }
};

}  // namespace vadrin::online
