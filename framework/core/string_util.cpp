/*
 * Cuts, fills and decodes byte strings and keeps no state of its own. Both forms of Split end in
 * the five-argument one, which passes its pieces through Trim when asked. The Replace for numbered
 * places gets its pieces from Split and translates those it uses through Upcalls. GetString tries
 * strict UTF-8 first, then Shift_JIS, then repair, and that order decides how doubtful bytes are
 * read.
 */
#include "framework/core/string_util.h"

#include <iconv.h>

#include <charconv>
#include <vector>

#include "framework/core/java/string_ex.h"
#include "framework/core/upcalls.h"

namespace tovan::orrin::util {

namespace {

// A wrong byte shows as U+FFFD of length 1. A real U+FFFD in the text takes three bytes and
// passes.
bool IsUtf8(std::string_view text) {
    while (!text.empty()) {
        StringEx::Sign sign = StringEx::First(text);
        if (sign.code == 0xFFFD && sign.bytes == 1) return false;
        text.remove_prefix(static_cast<size_t>(sign.bytes));
    }
    return true;
}

/// The same text with U+FFFD for each wrong byte.
std::string Repair(std::string_view text) {
    std::string repaired;
    while (!text.empty()) {
        StringEx::Sign sign = StringEx::First(text);
        StringEx::Append(repaired, sign.code);
        text.remove_prefix(static_cast<size_t>(sign.bytes));
    }
    return repaired;
}

bool FromShiftJis(std::string text, std::string& into) {
    iconv_t converter = iconv_open("UTF-8", "CP932");
    if (converter == iconv_t(-1)) return false;
    into.resize(text.size() * 3);  // the most that one byte can become
    char *from = text.data(), *to = into.data();
    size_t fromLeft = text.size(), toLeft = into.size();
    // iconv gives -1 for wrong or cut-off input. What it wrote until then stays in the output, so
    // the caller must drop it.
    bool whole = iconv(converter, &from, &fromLeft, &to, &toLeft) != size_t(-1);
    iconv_close(converter);
    into.resize(into.size() - toLeft);
    return whole;
}

}  // namespace

std::string_view StringUtil::Trim(std::string_view text) {
    // Compared unsigned: bytes from 0x80 on are parts of longer signs, and as negative chars they
    // would pass for blanks.
    auto blank = [](char sign) { return static_cast<uint8_t>(sign) <= ' '; };
    while (!text.empty() && blank(text.front())) text.remove_prefix(1);
    while (!text.empty() && blank(text.back())) text.remove_suffix(1);
    return text;
}

Array<std::string> StringUtil::Split(std::string_view text, std::string_view sep,
                                     bool excludeEmpty) {
    return Split(text, sep, true, excludeEmpty, false);
}

Array<std::string> StringUtil::Split(std::string_view text, std::string_view sep, bool trim,
                                     bool excludeEmpty, bool) {
    std::vector<std::string> pieces;
    // Ends only after the piece that no separator follows: "a,b," gives "a", "b" and an empty
    // piece.
    for (size_t at = 0, end = 0; !text.empty() && end != text.npos; at = end + sep.size()) {
        // An empty separator would be found at once without moving on, so the whole text becomes
        // one piece.
        end = sep.empty() ? text.npos : text.find(sep, at);
        std::string_view piece = text.substr(at, end - at);
        if (trim) piece = Trim(piece);
        if (!piece.empty() || !excludeEmpty) pieces.emplace_back(piece);
    }
    return Array<std::string>(pieces.begin(), pieces.end());
}

std::string StringUtil::Replace(std::string_view text, std::string_view old,
                                std::string_view fresh) {
    std::string result;
    for (size_t at; !old.empty() && (at = text.find(old)) != text.npos;) {
        result.append(text.substr(0, at)).append(fresh);
        text.remove_prefix(at + old.size());
    }
    result.append(text);
    return result;
}

std::string StringUtil::Replace(std::string_view text, std::string_view args) {
    const Array<std::string> pieces = Split(args, "\t", false, false, false);
    constexpr size_t LONGEST = 1 << 16;  // bytes; after so many the places stay as they are
    std::string result;
    // In one pass: a piece may look like a place itself, as a name from somebody's save.
    for (size_t at; (at = text.find('<')) != text.npos;) {
        result += text.substr(0, at);
        text.remove_prefix(at);
        // Stays -1 when no number follows or it is too large; then nothing is filled.
        int32_t number = -1;
        std::from_chars(text.data() + 1, text.data() + text.size(), number);
        const std::string place = "<" + std::to_string(number) + ">";
        // The place must match exactly: "<01>" reads as 1 but is not "<1>", so it stays.
        const bool fills = number >= 0 && number < pieces.Length() && text.starts_with(place) &&
                           result.size() < LONGEST;
        result += fills ? Upcalls::Get().translate(pieces[number]) : "<";
        // Without a fill only the "<" is passed, so the second one in "<<0>" still counts.
        text.remove_prefix(fills ? place.size() : 1);
    }
    return result.append(text);
}

std::string StringUtil::FormatString(std::string_view text, int32_t width, char pad) {
    auto missing = int64_t{width} - std::ssize(text);
    return std::string(missing > 0 ? static_cast<size_t>(missing) : 0, pad).append(text);
}

std::string StringUtil::GetString(const Bytes& bytes) {
    std::string text(bytes.begin(), bytes.end()), japanese;
    if (text.starts_with("\xEF\xBB\xBF")) text.erase(0, 3);
    if (IsUtf8(text)) return text;
    // The bytes 82 A0 are wrong as UTF-8 but right as Shift_JIS, and become E3 81 82. Repair
    // starts from the text itself, not from a half-finished conversion.
    return FromShiftJis(text, japanese) ? japanese : Repair(text);
}

}  // namespace tovan::orrin::util
