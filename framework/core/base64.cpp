#include "framework/core/base64.h"

#include "framework/core/java/exceptions.h"

namespace tovan::orrin::util {

namespace {

constexpr std::string_view ALPHABET =
    "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

}  // namespace

std::string Base64::Encode(const Bytes& bytes) {
    return Encode({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

std::string Base64::Encode(std::string_view text) {
    std::string coded;
    coded.reserve((text.size() + 2) / 3 * 4);
    for (size_t at = 0; at < text.size(); at += 3) {
        uint32_t three = 0;
        for (size_t i = 0; i < 3; ++i) {
            three = three << 8 | (at + i < text.size() ? static_cast<uint8_t>(text[at + i]) : 0);
        }
        for (size_t i = 0; i < 4; ++i) {
            coded += at + i > text.size() ? '=' : ALPHABET[three >> (18 - 6 * i) & 63];
        }
    }
    return coded;
}

Bytes Base64::Decode(std::string_view text) {
    Bytes bytes;
    bytes.reserve(text.size() / 4 * 3);
    uint32_t bits = 0;
    int32_t signs = 0, fillers = 0;
    for (char sign : text) {
        if (sign == '\r' || sign == '\n') continue;
        size_t value = ALPHABET.find(sign);
        if (sign == '=' && signs % 4 >= 2) {
            value = 0;
            ++fillers;
        } else if (value == ALPHABET.npos || fillers) {
            throw IllegalArgumentException("no Base64");
        }
        bits = bits << 6 | static_cast<uint32_t>(value);
        if (++signs % 4) continue;
        for (int32_t i = 0; i < 3 - fillers; ++i) {
            bytes.push_back(static_cast<uint8_t>(bits >> (16 - 8 * i)));
        }
    }
    if (signs % 4) throw IllegalArgumentException("Base64 that ends early");
    return bytes;
}

}  // namespace tovan::orrin::util
