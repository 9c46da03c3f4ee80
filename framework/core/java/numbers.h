// Numbers from text. Blanks around and a sign are allowed; anything else, also nothing at all or a number
// out of range, throws NumberFormatException.
#pragma once
#include <string_view>

#include "framework/core/java/exceptions.h"

namespace java::lang {

class JInteger {
public:
    static int32_t ParseInt(std::string_view text, int32_t radix = 10);
    static int32_t ValueOf(std::string_view text) { return ParseInt(text); }
};

class JLong {
public:
    static int64_t ParseLong(std::string_view text);
    static int64_t ValueOf(std::string_view text) { return ParseLong(text); }
};

class JFloat {
public:
    static float ParseFloat(std::string_view text);
    static float ValueOf(std::string_view text) { return ParseFloat(text); }
};

}  // namespace java::lang
