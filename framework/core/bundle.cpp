/*
 * Parses one line of settings into a sorted map and answers typed questions from it. The
 * constructor pulls tokens off the text through Next(), which moves the front of the caller's view
 * past each one. Values stay text, and a number is parsed anew whenever a getter asks for it.
 */
#include "framework/core/bundle.h"

#include <optional>

#include "framework/core/java/numbers.h"

namespace tovan::orrin::util {

namespace {

constexpr std::string_view WIDE_BLANK = "\u3000";

/// Bytes of the separator at the front, 0 for none.
size_t SeparatorAt(std::string_view text) {
    // U+3000 is several bytes long in UTF-8 and has to be taken off as a whole. The text must not
    // be empty, since front() is read below.
    if (text.starts_with(WIDE_BLANK)) return WIDE_BLANK.size();
    return text.front() == ' ' || text.front() == ',' || text.front() == '=' ? 1 : 0;
}

/// Takes the next token off the text; none at its end.
std::optional<std::string> Next(std::string_view& text) {
    while (!text.empty() && SeparatorAt(text)) text.remove_prefix(SeparatorAt(text));
    // A pair of quotes with nothing between them gets past this and gives an empty token, which is
    // still a key or value.
    if (text.empty()) return std::nullopt;
    std::string token;
    bool quoted = text.front() == '"';
    if (quoted) text.remove_prefix(1);
    // Without a closing quote the token runs to the end of the text.
    while (!text.empty() && (quoted ? text.front() != '"' : !SeparatorAt(text))) {
        bool escaped =
            quoted && text.size() > 1 && text[0] == '\\' && (text[1] == '"' || text[1] == '\\');
        // With the backslash gone, the character behind it is taken as it is, so an escaped quote
        // doesn't end the token.
        if (escaped) text.remove_prefix(1);
        token += text.front();
        text.remove_prefix(1);
    }
    if (quoted && !text.empty()) text.remove_prefix(1);
    return token;
}

}  // namespace

Bundle::Bundle(std::string_view text) {
    while (auto key = Next(text)) {
        if (auto value = Next(text)) values_[*key] = *value;
    }
}

// In the sorted order of the map, not that of the text.
std::vector<std::string> Bundle::Keys() const {
    std::vector<std::string> keys;
    for (auto& [key, value] : values_) keys.push_back(key);
    return keys;
}

const std::string& Bundle::GetString(const std::string& key) const {
    auto found = values_.find(key);
    if (found == values_.end()) throw IllegalArgumentException("no value for \"" + key + "\"");
    return found->second;
}

std::string Bundle::GetString(const std::string& key, const std::string& other) const {
    return ContainsKey(key) ? GetString(key) : other;
}

int32_t Bundle::GetInt(const std::string& key) const { return JInteger::ParseInt(GetString(key)); }

int32_t Bundle::GetInt(const std::string& key, int32_t other) const {
    return ContainsKey(key) ? GetInt(key) : other;
}

int64_t Bundle::GetLong(const std::string& key) const { return JLong::ParseLong(GetString(key)); }

int64_t Bundle::GetLong(const std::string& key, int64_t other) const {
    return ContainsKey(key) ? GetLong(key) : other;
}

float Bundle::GetFloat(const std::string& key) const { return JFloat::ParseFloat(GetString(key)); }

float Bundle::GetFloat(const std::string& key, float other) const {
    return ContainsKey(key) ? GetFloat(key) : other;
}

}  // namespace tovan::orrin::util
