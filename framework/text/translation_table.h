// The rows of a translation file, found by their source text however the program writes it: colours
// in hexadecimal or decimal form, tags closed or left open at the end, either form of the long
// wave.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace tovan::orrin::util {

/// Lets maps with text keys be searched by any text without a copy.
struct TextHash {
    using is_transparent = void;
    size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};
template <class Value>
using TextMap = std::unordered_map<std::string, Value, TextHash, std::equal_to<>>;

class TranslationTable {
public:
    using Rows = std::vector<std::vector<std::string>>;  // {source, translation}

    /// Rows without a translation are left out, such as the empty one after the last line feed.
    /// `yen`: backslashes become "¥", as they do in every text that is translated.
    TranslationTable(const Rows& rows, bool yen);

    const std::string* Find(std::string_view source) const;  // null: none

private:
    TextMap<std::string> translations_;
};

// Steps of the above that the translation of a single text shares.
/// Closes the colours, sizes and styles that are still open at the end.
std::string AdjustMacroScope(std::string_view text);
/// Bytes of the tag "<po=...>" that the text begins with, 0 without one.
size_t PositionTag(std::string_view text);
/// Rewrites what stands between "<co=" and ">"; an empty answer leaves it as it is.
std::string RewriteColors(std::string_view text,
                          const std::function<std::string(std::string_view)>& rewrite);

}  // namespace tovan::orrin::util
