// Texts from numbers, signs and bytes.
#pragma once
#include <string>

#include "framework/core/java/exceptions.h"

namespace java::lang {

class JString {
public:
    static std::string ValueOf(int32_t number) { return std::to_string(number); }
    static std::string ValueOf(int64_t number) { return std::to_string(number); }
    static std::string ValueOf(float number);  // the shortest text that gives the same number
    static std::string ValueOf(char16_t sign);
    static std::string ValueOf(char sign) { return std::string(1, sign); }

    /// UTF-8, without a byte-order mark. `encoding` is always UTF-8 here.
    static std::string New(const Bytes& bytes, const std::string& encoding = "UTF-8");
};

}  // namespace java::lang
