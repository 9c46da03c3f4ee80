#include "framework/core/java/numbers.h"

#include <charconv>
#include <cmath>

namespace java::lang {

namespace {

template <class T, class... How>
T Parse(std::string_view text, How... how) {
    std::string_view rest = text;
    while (!rest.empty() && static_cast<uint8_t>(rest.front()) <= ' ') rest.remove_prefix(1);
    while (!rest.empty() && static_cast<uint8_t>(rest.back()) <= ' ') rest.remove_suffix(1);
    if (rest.starts_with('+') && !rest.starts_with("+-")) rest.remove_prefix(1);
    T value{};
    auto [end, error] = std::from_chars(rest.data(), rest.data() + rest.size(), value, how...);
    if (error != std::errc() || end != rest.data() + rest.size()) {
        throw NumberFormatException("no number: \"" + std::string(text.substr(0, 40)) + "\"");
    }
    return value;
}

}  // namespace

int32_t JInteger::ParseInt(std::string_view text, int32_t radix) {
    return Parse<int32_t>(text, radix);
}

int64_t JLong::ParseLong(std::string_view text) { return Parse<int64_t>(text, 10); }

float JFloat::ParseFloat(std::string_view text) {
    auto value = Parse<float>(text);
    if (!std::isfinite(value)) throw NumberFormatException("no number: " + std::string(text));
    return value;
}

}  // namespace java::lang
