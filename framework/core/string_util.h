// Cutting, filling and decoding of texts.
#pragma once
#include <string>
#include <string_view>

#include "framework/core/java/array.h"

namespace tovan::orrin::util {

class StringUtil {
public:
    /// Without blanks and control signs at its ends.
    static std::string_view Trim(std::string_view text);

    /// The pieces between all `sep`; by default without blanks and control signs at their ends, empty
    /// ones kept. An empty text has no pieces. `escape` has no effect.
    static Array<std::string> Split(std::string_view text, std::string_view sep,
                                    bool excludeEmpty = false);
    static Array<std::string> Split(std::string_view text, std::string_view sep, bool trim,
                                    bool excludeEmpty, bool escape);

    /// All occurrences, left to right; what was put in is not searched again.
    static std::string Replace(std::string_view text, std::string_view old, std::string_view fresh);

    /// `args` holds pieces between TABs: piece i, translated, takes the place of every "<i>".
    static std::string Replace(std::string_view text, std::string_view args);

    /// Fills up in front as long as there are fewer bytes than `width`.
    static std::string FormatString(std::string_view text, int32_t width, char pad = ' ');
    static std::string FormatString(int64_t number, int32_t width, char pad = ' ') {
        return FormatString(std::to_string(number), width, pad);
    }

    /// Text from outside: UTF-8 with or without byte-order mark, else Shift_JIS, else UTF-8 with U+FFFD
    /// for what is wrong. The result is always sound UTF-8.
    static std::string GetString(const Bytes& bytes);

    /// The lines of an archive's text; none when it is missing. Empty lines are kept.
    static Array<std::string> LoadStringArray(const JarInflater& archive, const std::string& name);
};

}  // namespace tovan::orrin::util
