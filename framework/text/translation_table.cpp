#include "framework/text/translation_table.h"

#include <array>
#include <charconv>
#include <cstdio>
#include <optional>

#include "framework/core/java/numbers.h"
#include "framework/core/string_util.h"

namespace tovan::orrin::util {

namespace {

constexpr std::string_view HEX = "0123456789abcdef", HEX_UPPER = "0123456789ABCDEF";

bool Only(std::string_view text, std::string_view signs) {
    return !text.empty() && text.find_first_not_of(signs) == text.npos;
}

// "60,100,200" -> "3c64c8"; "3C64C8" -> "3c64c8". What is neither stays as it stands.
std::string ToHex(std::string_view color) {
    std::string hex;
    if (Only(color, HEX_UPPER)) {
        for (char c : color) hex += c >= 'A' ? static_cast<char>(c + ('a' - 'A')) : c;
        return hex;
    }
    std::array<int32_t, 3> parts;
    for (int32_t i = 0; i < 3; ++i) {
        size_t comma = color.find(',');
        if ((comma == color.npos) != (i == 2)) return {};
        if (!Only(color.substr(0, comma), "0123456789 \t")) return {};
        try {
            parts[i] = java::lang::JInteger::ParseInt(color.substr(0, comma));
        } catch (const java::lang::NumberFormatException&) { return {}; }
        color.remove_prefix(i == 2 ? 0 : comma + 1);
    }
    char text[32];
    std::snprintf(text, sizeof text, "%02x%02x%02x", parts[0], parts[1], parts[2]);
    return text;
}

// "3c64c8" -> "60,100,200"
std::string ToDecimal(std::string_view color) {
    if (!Only(color, HEX) || color.size() < 6) return {};
    std::string decimal;
    for (size_t i = 0; i < 6; i += 2) {
        int part = 0;
        std::from_chars(color.data() + i, color.data() + i + 2, part, 16);
        decimal += (i ? "," : "") + std::to_string(part);
    }
    return decimal;
}

}  // namespace

std::string AdjustMacroScope(std::string_view text) {
    std::vector<std::string> open;
    for (size_t at = text.find('<'); at != text.npos; at = text.find('<', at + 1)) {
        std::string_view tag = text.substr(at);
        for (std::string_view name : {"co", "si", "st"}) {
            std::string closing = "</" + std::string(name) + ">";
            if (tag.starts_with(closing)) {
                for (size_t i = open.size(); i-- > 0;) {
                    if (open[i] != closing) continue;
                    open.erase(open.begin() + static_cast<std::ptrdiff_t>(i));
                    break;
                }
            } else if (tag.substr(1).starts_with(name) && tag.substr(3).starts_with("=")) {
                open.push_back(closing);
            }
        }
    }
    std::string result(text);
    for (const std::string& closing : open) result += closing;
    return result;
}

size_t PositionTag(std::string_view text) {
    size_t end = text.starts_with("<po=") ? text.find('>') : text.npos;
    return end == text.npos ? 0 : end + 1;
}

std::string RewriteColors(std::string_view text,
                          const std::function<std::string(std::string_view)>& rewrite) {
    std::string result;
    for (;;) {
        size_t at = text.find("<co=");
        size_t end = at == text.npos ? text.npos : text.find('>', at);
        if (end == text.npos) return result += text;
        std::string_view color = text.substr(at + 4, end - at - 4);
        std::string other = rewrite(color);
        result += text.substr(0, at + 4);
        result += other.empty() ? color : std::string_view(other);
        text.remove_prefix(end);
    }
}

TranslationTable::TranslationTable(const Rows& rows, bool yen) {
    for (const std::vector<std::string>& row : rows) {
        if (row.size() < 2) continue;
        std::string source = RewriteColors(row[0], ToHex), translation = row[1];
        source.erase(0, PositionTag(source));
        translation.erase(0, PositionTag(translation));
        translation = AdjustMacroScope(translation);
        if (yen) {
            source = StringUtil::Replace(source, "\\", "¥");
            translation = StringUtil::Replace(translation, "\\", "¥");
        }
        std::string closed = AdjustMacroScope(source);
        Add(source, translation);
        Add(RewriteColors(source, ToDecimal), translation);
        Add(closed, translation);
        Add(RewriteColors(closed, ToDecimal), translation);
    }
}

void TranslationTable::Add(std::string source, const std::string& translation) {
    std::string wave = StringUtil::Replace(source, "～", "〜");
    translations_.try_emplace(std::move(wave), translation);
    translations_.try_emplace(std::move(source), translation);
}

const std::string* TranslationTable::Find(std::string_view source) const {
    auto found = translations_.find(source);
    return found == translations_.end() ? nullptr : &found->second;
}

}  // namespace tovan::orrin::util
