/*
 * Reads a whole text as one number or throws; there is no partial result. The public methods share
 * Parse, which works the same for integers and floats.
 */
#include "framework/core/java/numbers.h"

#include <charconv>
#include <cmath>

#include "framework/core/string_util.h"

namespace java::lang {

namespace {

template <class T, class... How>
T Parse(std::string_view text, How... how) {
    std::string_view rest = tovan::orrin::util::StringUtil::Trim(text);
    // from_chars accepts no plus sign, so one is dropped; "+-5" keeps its plus and is refused.
    if (rest.starts_with('+') && !rest.starts_with("+-")) rest.remove_prefix(1);
    T value{};
    auto [end, error] = std::from_chars(rest.data(), rest.data() + rest.size(), value, how...);
    // Catches empty text, values out of range such as 2147483648 for int32_t, and leftovers as in
    // "12x".
    if (error != std::errc() || end != rest.data() + rest.size()) {
        throw NumberFormatException(
            "no number");  // without the text, which may be a server's or an id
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
    // from_chars also reads "inf" and "nan", which are refused here.
    if (!std::isfinite(value)) throw NumberFormatException("no number");
    return value;
}

}  // namespace java::lang
