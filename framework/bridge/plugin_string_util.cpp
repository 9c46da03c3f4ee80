// The text form of lists that the machine's side sends: fields in quotes, joined with ",", then "&", then "@".
#include "framework/bridge/tovan_plugin.h"

namespace tovan::orrin::native {

namespace {

// The quote is not among them: Unescape drops the outer quotes by their position, so one inside a
// text needs no mark.
constexpr std::string_view ESCAPES = ",&@\\";

bool IsEscape(char c) { return ESCAPES.find(c) != std::string_view::npos; }

template <class Convert>
auto SplitInto(std::string_view source, char separator, Convert convert) {
    std::vector<decltype(convert(source))> result;
    // Split leaves the backslashes in its parts, so the next level down still recognises an
    // escaped separator. Only Unescape removes them.
    for (const std::string& part : TovanPlugin::StringUtil::Split(source, separator)) {
        result.push_back(convert(part));
    }
    return result;
}

// This overload has to stand before the template, which otherwise wouldn't find it for a Text.
std::string Join(const TovanPlugin::Text& text, std::string_view) {
    return TovanPlugin::StringUtil::Escape(text);
}

/// Each level has the next separator.
template <class List>
std::string Join(const List& list, std::string_view separators = ",&@") {
    std::string joined;
    for (const auto& item : list) {
        // Comparing addresses, not values, finds the first item even if later ones are equal to
        // it.
        if (&item != &*list.begin()) joined += separators.front();
        joined += Join(item, separators.substr(1));
    }
    return joined;
}

}  // namespace

// A missing text becomes nothing and an empty one a pair of quotes, so both survive the way back.
// The text a,b becomes "a\,b" in its quotes.
std::string TovanPlugin::StringUtil::Escape(const Text& text) {
    if (!text) return {};
    std::string escaped = "\"";
    for (char c : *text) {
        if (IsEscape(c)) escaped += '\\';
        escaped += c;
    }
    return escaped + "\"";
}

TovanPlugin::Text TovanPlugin::StringUtil::Unescape(std::string_view field) {
    if (field.empty()) return std::nullopt;
    std::string text;
    // The first and last characters are taken to be the quotes and skipped without a look at them.
    for (size_t i = 1; i + 1 < field.size(); ++i) {
        // In a text from Escape the character met here is the backslash, and the one after it is
        // taken as it stands. If only the closing quote follows, the text ends.
        if (IsEscape(field[i]) && ++i + 1 >= field.size()) break;
        text += field[i];
    }
    return text;
}

std::vector<std::string> TovanPlugin::StringUtil::Split(std::string_view source, char separator) {
    // There is one field from the start, so an empty source gives one empty field, which
    // GetStrArray turns into a single nullopt.
    std::vector<std::string> fields(1);
    for (size_t i = 0; i < source.size(); ++i) {
        if (source[i] == separator) {
            fields.emplace_back();
            continue;
        }
        fields.back() += source[i];
        // The character after a backslash is copied along with it, so an escaped separator doesn't
        // split: "a\,b","c" gives two fields, not three.
        if (source[i] == '\\' && i + 1 < source.size()) fields.back() += source[++i];
    }
    return fields;
}

std::string TovanPlugin::StringUtil::GetString(std::span<const Text> texts) { return Join(texts); }
std::string TovanPlugin::StringUtil::GetString(std::span<const std::vector<Text>> lists) {
    return Join(lists);
}
std::string TovanPlugin::StringUtil::GetString(
    std::span<const std::vector<std::vector<Text>>> lists) {
    return Join(lists);
}

std::vector<TovanPlugin::Text> TovanPlugin::StringUtil::GetStrArray(std::string_view source) {
    return SplitInto(source, ',', [](std::string_view part) { return Unescape(part); });
}

std::vector<std::vector<TovanPlugin::Text>> TovanPlugin::StringUtil::GetStrArray2(
    std::string_view source) {
    return SplitInto(source, '&', [](std::string_view part) { return GetStrArray(part); });
}

std::vector<std::vector<std::vector<TovanPlugin::Text>>> TovanPlugin::StringUtil::GetStrArray3(
    std::string_view source) {
    return SplitInto(source, '@', [](std::string_view part) { return GetStrArray2(part); });
}

}  // namespace tovan::orrin::native
