#include "framework/core/java/url_coding.h"

#include <charconv>

#include "framework/core/java/exceptions.h"

namespace java::net {

std::string URLEncoder::Encode(std::string_view text, std::string_view) {
    constexpr std::string_view DIGITS = "0123456789ABCDEF", PLAIN = "*-._";
    std::string coded;
    for (char sign : text) {
        auto byte = static_cast<uint8_t>(sign);
        if (sign == ' ') {
            coded += '+';
        } else if (PLAIN.find(sign) != PLAIN.npos) {
            coded += sign;
        } else {
            coded += {'%', DIGITS[byte >> 4], DIGITS[byte & 15]};
        }
    }
    return coded;
}

std::string URLDecoder::Decode(std::string_view text, std::string_view) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] != '%') {
            plain += text[i] == '+' ? ' ' : text[i];
            continue;
        }
        std::string_view digits = text.substr(i + 1, 2);
        uint8_t byte = 0;
        auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), byte, 16);
        if (digits.size() < 2 || error != std::errc() || end != digits.data() + 2) {
            throw IllegalArgumentException("no code of a sign: " + std::string(text.substr(i, 3)));
        }
        plain += static_cast<char>(byte);
        i += 2;
    }
    return plain;
}

}  // namespace java::net
