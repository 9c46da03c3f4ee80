// Bytes as text, with the usual alphabet and "=" at the end.
#pragma once
#include <string>
#include <string_view>

#include "framework/names.h"

namespace tovan::orrin::util {

class Base64 {
public:
    static std::string Encode(const Bytes& bytes);
    static std::string Encode(std::string_view text);

    /// Line breaks are skipped; anything else that isn't Base64 throws IllegalArgumentException.
    static Bytes Decode(std::string_view text);
};

}  // namespace tovan::orrin::util
