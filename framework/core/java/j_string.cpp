/*
 * Makes texts that don't depend on the C locale: a float's decimal sign is always a point.
 */
#include "framework/core/java/j_string.h"

#include <charconv>

#include "framework/core/java/string_ex.h"

namespace java::lang {

std::string JString::ValueOf(float number) {
    char text[64];
    // to_chars writes no terminating zero, so the returned pointer marks the end.
    return std::string(text, std::to_chars(text, text + sizeof text, number).ptr);
}

std::string JString::ValueOf(char16_t sign) { return StringEx::FromUnits({&sign, 1}); }

std::string JString::New(const Bytes& bytes, const std::string&) {
    std::string text(bytes.begin(), bytes.end());
    return text.starts_with("\xEF\xBB\xBF") ? text.substr(3) : text;
}

}  // namespace java::lang
