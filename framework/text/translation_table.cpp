/*
 * Brings source texts to one form, so that different spellings of a text meet at one key. The
 * constructor takes a leading position tag off source and translation and stores the translation
 * under SourceKey; Find puts its argument through the same function. SourceKey rewrites colours,
 * unifies the wave sign and closes open tags, so a change to one of these steps acts on storing
 * and searching alike.
 */
#include "framework/text/translation_table.h"

#include <array>
#include <cstdio>

#include "framework/core/java/numbers.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/string_util.h"

namespace tovan::orrin::util {

namespace {

bool Only(std::string_view text, std::string_view signs) {
    return !text.empty() && text.find_first_not_of(signs) == text.npos;
}

// "60,100,200" -> "3c64c8"; "3C64C8" -> "3c64c8". What is neither stays as it stands.
std::string ToHex(std::string_view color) {
    if (Only(color, "0123456789ABCDEF")) return StringEx::ToLowerCase(color);
    std::array<int32_t, 3> parts;
    for (int32_t i = 0; i < 3; ++i) {
        size_t comma = color.find(',');
        // A comma must follow the first two parts and none the third: "60,100" fails at i = 1,
        // "1,2,3,4" at i = 2.
        if ((comma == color.npos) != (i == 2)) return {};
        if (!Only(color.substr(0, comma), "0123456789 \t")) return {};
        try {
            parts[i] = JInteger::ParseInt(color.substr(0, comma));
        } catch (const NumberFormatException&) { return {}; }
        color.remove_prefix(i == 2 ? 0 : comma + 1);
    }
    // Parts above 255 take more than two digits, at most eight each, so 24 and the final zero fit.
    char text[32];
    std::snprintf(text, sizeof text, "%02x%02x%02x", parts[0], parts[1], parts[2]);
    return text;
}

// The one form in which a source is looked up.
std::string SourceKey(std::string_view source) {
    std::string key = RewriteColors(source, ToHex);
    if (key.find("～") != key.npos) key = StringUtil::Replace(key, "～", "〜");
    return AdjustMacroScope(key);
}

}  // namespace

std::string AdjustMacroScope(std::string_view text) {
    std::vector<std::string> open;
    for (size_t at = text.find('<'); at != text.npos; at = text.find('<', at + 1)) {
        std::string_view tag = text.substr(at);
        for (std::string_view name : {"co", "si", "st"}) {
            std::string closing = "</" + std::string(name) + ">";
            if (tag.starts_with(closing)) {
                // Searched from the end, so the latest open tag of that name is closed. A closing
                // tag without a partner changes nothing.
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
    // Closed in the order of opening, not nested: a colour and then a size left open get the
    // colour's end first.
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
        // The closing bracket stays at the front of the rest and is copied with the next piece.
        text.remove_prefix(end);
    }
}

TranslationTable::TranslationTable(const Rows& rows, bool yen) {
    for (const std::vector<std::string>& row : rows) {
        if (row.size() < 2) continue;
        std::string source = row[0], translation = row[1];
        if (yen) {
            source = StringUtil::Replace(source, "\\", "¥");
            translation = StringUtil::Replace(translation, "\\", "¥");
        }
        source.erase(0, PositionTag(source));
        if (const size_t tag = PositionTag(translation)) {
            translation = AdjustMacroScope(translation.substr(tag));
        }
        // When two sources come to the same key, the first row wins.
        translations_.try_emplace(SourceKey(source), std::move(translation));
    }
}

// Unlike the constructor, this neither takes off a position tag nor turns backslashes into "¥", so
// the source has to arrive with that done. The pointer leads into the table and lives no longer
// than it.
const std::string* TranslationTable::Find(std::string_view source) const {
    auto found = translations_.find(SourceKey(source));
    return found == translations_.end() ? nullptr : &found->second;
}

}  // namespace tovan::orrin::util
