#include "framework/core/java/string_ex.h"

#include <algorithm>

namespace java::lang {

namespace {

constexpr char32_t REPLACEMENT = 0xFFFD;

/// Byte position of a unit; `halved` is set when it lies within a sign of two units, whose start is given.
size_t ByteAt(std::string_view text, int32_t unit, bool& halved) {
    size_t at = 0;
    int32_t units = 0;
    while (units < unit && at < text.size()) {
        StringEx::Sign sign = StringEx::First(text.substr(at));
        if (units + sign.Units() > unit) {
            halved = true;
            return at;
        }
        units += sign.Units();
        at += static_cast<size_t>(sign.bytes);
    }
    if (unit < 0 || units < unit) ThrowIndex(unit, StringEx::Length(text));
    return at;
}

}  // namespace

StringEx::Sign StringEx::First(std::string_view text) {
    auto byte = [&](size_t i) { return static_cast<uint8_t>(text[i]); };
    uint8_t lead = byte(0);
    if (lead < 0x80) return {lead, 1};
    int32_t length = lead >= 0xF0 ? 4 : lead >= 0xE0 ? 3 : 2;
    if (lead < 0xC2 || lead > 0xF4 || text.size() < static_cast<size_t>(length)) {
        return {REPLACEMENT, 1};
    }
    char32_t code = lead & (0x7F >> length);
    for (int32_t i = 1; i < length; ++i) {
        if ((byte(static_cast<size_t>(i)) & 0xC0) != 0x80) return {REPLACEMENT, 1};
        code = code << 6 | (byte(static_cast<size_t>(i)) & 0x3F);
    }
    bool tooLong = (length == 3 && code < 0x800) || (length == 4 && code < 0x10000);
    if (tooLong || code > 0x10FFFF || (code >= 0xD800 && code < 0xE000)) return {REPLACEMENT, 1};
    return {code, length};
}

void StringEx::Append(std::string& text, char32_t code) {
    auto put = [&](char32_t byte) { text.push_back(static_cast<char>(byte)); };
    if (code < 0x80) {
        put(code);
    } else if (code < 0x800) {
        put(0xC0 | code >> 6);
        put(0x80 | (code & 0x3F));
    } else if (code < 0x10000) {
        put(0xE0 | code >> 12);
        put(0x80 | (code >> 6 & 0x3F));
        put(0x80 | (code & 0x3F));
    } else {
        put(0xF0 | code >> 18);
        put(0x80 | (code >> 12 & 0x3F));
        put(0x80 | (code >> 6 & 0x3F));
        put(0x80 | (code & 0x3F));
    }
}

int32_t StringEx::Length(std::string_view text) {
    int32_t units = 0;
    for (size_t at = 0; at < text.size();) {
        Sign sign = First(text.substr(at));
        units += sign.Units();
        at += static_cast<size_t>(sign.bytes);
    }
    return units;
}

char16_t StringEx::CharAt(std::string_view text, int32_t index) {
    bool halved = false;
    size_t at = ByteAt(text, index, halved);
    if (at == text.size()) ThrowIndex(index, Length(text));
    char32_t code = First(text.substr(at)).code;
    if (code <= 0xFFFF) return static_cast<char16_t>(code);
    code -= 0x10000;
    return static_cast<char16_t>(halved ? 0xDC00 | (code & 0x3FF) : 0xD800 | code >> 10);
}

std::string StringEx::SubstringJ(std::string_view text, int32_t begin, int32_t end) {
    if (end < begin) ThrowIndex(end, Length(text));
    bool halved = false, endHalved = false;
    size_t from = ByteAt(text, begin, halved);
    size_t to = ByteAt(text, end, endHalved);
    if (halved) from += static_cast<size_t>(First(text.substr(from)).bytes);
    return from < to ? std::string(text.substr(from, to - from)) : std::string();
}

std::string StringEx::SubstringJ(std::string_view text, int32_t begin) {
    return SubstringJ(text, begin, Length(text));
}

bool StringEx::StartsWith(std::string_view text, std::string_view prefix, int32_t offset) {
    bool halved = false;
    if (offset < 0 || offset > Length(text)) return false;
    size_t from = ByteAt(text, offset, halved);
    return !halved && text.substr(from).starts_with(prefix);
}

static char Small(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; }

bool StringEx::EqualsIgnoreCase(std::string_view a, std::string_view b) {
    return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                      [](char x, char y) { return Small(x) == Small(y); });
}

std::string StringEx::ToLowerCase(std::string_view text) {
    std::string lower(text);
    std::transform(lower.begin(), lower.end(), lower.begin(), Small);
    return lower;
}

std::u16string StringEx::ToUnits(std::string_view text) {
    std::u16string units;
    units.reserve(text.size());
    for (size_t at = 0; at < text.size();) {
        Sign sign = First(text.substr(at));
        at += static_cast<size_t>(sign.bytes);
        if (sign.code > 0xFFFF) {
            units.push_back(static_cast<char16_t>(0xD800 | (sign.code - 0x10000) >> 10));
            units.push_back(static_cast<char16_t>(0xDC00 | (sign.code & 0x3FF)));
        } else {
            units.push_back(static_cast<char16_t>(sign.code));
        }
    }
    return units;
}

std::string StringEx::FromUnits(std::u16string_view units) {
    std::string text;
    for (size_t i = 0; i < units.size(); ++i) {
        char32_t code = units[i];
        bool high = code >= 0xD800 && code < 0xDC00, low = code >= 0xDC00 && code < 0xE000;
        if (high && i + 1 < units.size() && (units[i + 1] & 0xFC00) == 0xDC00) {
            code = 0x10000 + ((code & 0x3FF) << 10 | (units[++i] & 0x3FF));
        } else if (high || low) {
            code = REPLACEMENT;
        }
        Append(text, code);
    }
    return text;
}

}  // namespace java::lang
