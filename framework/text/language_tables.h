// The translations that the program itself holds. Only Language reads them.
#pragma once
#include <array>
#include <span>
#include <string_view>

namespace tovan::orrin::util {

struct Translation {
    std::string_view source, english;
};
using Translations = std::array<std::string_view, 6>;  // by Language::Languages; empty: none

extern const std::span<const Translation> BUILTIN_TRANSLATE_TABLE;
extern const std::span<const Translation> BUILTIN_SOFTLABEL_TABLE;
extern const std::span<const Translations> BUILTIN_MULTI_LANG_TABLE;

}  // namespace tovan::orrin::util
