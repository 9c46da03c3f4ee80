// Texts in web addresses.
#pragma once
#include <string>
#include <string_view>

#include "framework/names.h"

namespace java::net {

/// Every byte becomes %XX, letters and digits too; only "*", "-", ".", "_" stay, a blank becomes "+".
class URLEncoder {
public:
    static std::string Encode(std::string_view text, std::string_view encoding = "UTF-8");
};

/// Undoes it. A "%" without two hexadecimal digits throws IllegalArgumentException.
class URLDecoder {
public:
    static std::string Decode(std::string_view text, std::string_view encoding = "UTF-8");
};

}  // namespace java::net
