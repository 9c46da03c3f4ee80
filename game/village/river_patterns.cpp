/*
 * Reads the drawn patterns once, in the constructor, and afterwards finds a picture by comparing
 * nine cells. Three lines at a time are cut at the TABs, and each column becomes one pattern with
 * the frame of the header above it. Sorting by the number of open signs then lets the lookup stop
 * at the first pattern that fits. Malformed text makes the constructor throw, so no half-read
 * object comes about.
 */
#include "game/village/river_patterns.h"

#include <algorithm>
#include <string>

#include "framework/core/java/numbers.h"
#include "framework/core/string_util.h"
#include "game/names.h"

namespace vadrin::village {

namespace {

constexpr std::string_view BYTE_ORDER_MARK = "\xEF\xBB\xBF";
constexpr std::string_view BLACK_SQUARE = "\u25A0", WHITE_SQUARE = "\u25A1";

/// The meaning of the text's first sign, which is taken off.
int TakeSign(std::string_view& text) {
    // An empty text gives EITHER too, so a row with fewer than three signs is filled up with open
    // ones.
    const int sign = text.starts_with(BLACK_SQUARE)   ? RiverPatterns::LAND
                     : text.starts_with(WHITE_SQUARE) ? RiverPatterns::WATER
                                                      : RiverPatterns::EITHER;
    // Takes off a whole UTF-8 character: the first byte, then all continuation bytes. The black
    // square has three bytes, E2 96 A0.
    if (!text.empty()) text.remove_prefix(1);
    while (!text.empty() && (text.front() & 0xC0) == 0x80) text.remove_prefix(1);
    return sign;
}

int ReadFrame(std::string_view header) {
    const size_t end = header.find(']');
    if (end == std::string_view::npos) throw IOException("river patterns: ] is missing");
    // In "[12]" the bracket is found at 3, and two characters from index 1 on give "12".
    return JInteger::ParseInt(StringUtil::Trim(header.substr(1, end - 1)));
}

}  // namespace

RiverPatterns::RiverPatterns(std::string_view text) {
    if (text.starts_with(BYTE_ORDER_MARK)) text.remove_prefix(BYTE_ORDER_MARK.size());
    const Array<std::string> lines = StringUtil::Split(text, "\n");
    // Holds until the next header, so one picture can have several groups.
    int frame = 0;
    for (int at = 0; at < lines.Length(); ++at) {
        if (lines[at].empty()) continue;
        if (lines[at].starts_with('[')) {
            frame = ReadFrame(lines[at]);
            continue;
        }
        if (at + 2 >= lines.Length()) throw IOException("river patterns: a group is cut off");
        const std::array rows{StringUtil::Split(lines[at], "\t"),
                              StringUtil::Split(lines[at + 1], "\t"),
                              StringUtil::Split(lines[at + 2], "\t")};
        // Together with the loop's own increment, this leads to the line after the group.
        at += 2;
        // The first line sets the number of patterns; surplus columns in the other two are
        // ignored.
        for (int column = 0; column < rows[0].Length(); ++column) {
            Pattern pattern{frame, {}};
            auto sign = pattern.banks.begin();
            for (const Array<std::string>& row : rows) {
                if (column >= row.Length())
                    throw IOException("river patterns: a line is too short");
                std::string_view signs = row[column];
                for (int i = 0; i < 3; ++i) *sign++ = TakeSign(signs);
            }
            patterns_.push_back(pattern);
        }
    }
    auto open = [](const Pattern& p) { return std::count(p.banks.begin(), p.banks.end(), EITHER); };
    // Stable, so that of patterns with equally many open signs the one written first wins.
    std::stable_sort(patterns_.begin(), patterns_.end(),
                     [&](const Pattern& a, const Pattern& b) { return open(a) < open(b); });
}

int RiverPatterns::GetFrame(const Banks& banks) const {
    auto fits = [](int sign, int bank) { return sign == EITHER || sign == bank; };
    for (const Pattern& pattern : patterns_) {
        if (std::equal(pattern.banks.begin(), pattern.banks.end(), banks.begin(), fits))
            return pattern.frame;
    }
    return 0;
}

}  // namespace vadrin::village
