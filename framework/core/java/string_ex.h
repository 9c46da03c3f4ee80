// Lengths and positions of texts in UTF-16 units, as all rules of the game count them, over UTF-8.
#pragma once
#include <string>
#include <string_view>

#include "framework/core/java/exceptions.h"

namespace java::lang {

/// Wrong positions throw IndexOutOfBoundsException. A byte that is no UTF-8 counts as one unit, U+FFFD.
class StringEx {
public:
    static int32_t Length(std::string_view text);
    static char16_t CharAt(std::string_view text, int32_t index);
    /// From `begin` up to, not with, `end`. Half of a sign that takes two units is left out.
    static std::string SubstringJ(std::string_view text, int32_t begin, int32_t end);
    static std::string SubstringJ(std::string_view text, int32_t begin);
    static bool StartsWith(std::string_view text, std::string_view prefix, int32_t offset = 0);
    // ASCII letters only
    static bool EqualsIgnoreCase(std::string_view a, std::string_view b);
    static std::string ToLowerCase(std::string_view text);
    static Bytes GetBytes(std::string_view text) { return Bytes(text.begin(), text.end()); }

    /// All units at once: for loops that go through a text sign by sign.
    static std::u16string ToUnits(std::string_view text);
    static std::string FromUnits(std::u16string_view units);  // a lone half becomes U+FFFD

    /// The sign at the front of a text that isn't empty, and its bytes: U+FFFD, 1 for a wrong byte.
    struct Sign {
        char32_t code;
        int32_t bytes;
        int32_t Units() const { return code > 0xFFFF ? 2 : 1; }
    };
    static Sign First(std::string_view text);
    static void Append(std::string& text, char32_t code);
};

}  // namespace java::lang
