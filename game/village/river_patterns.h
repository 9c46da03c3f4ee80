// Which picture of the river fits which banks. The text of "river.txt": "[frame]", then groups of three lines with
// patterns of 3 x 3 signs between TABs. A black square is land, a white one water, any other sign may be either.
#pragma once
#include <array>
#include <string_view>
#include <vector>

namespace vadrin::village {

class RiverPatterns {
public:
    static constexpr int WATER = 0, LAND = 1, EITHER = -1;
    using Banks = std::array<int, 9>;  // the cell and the eight around it, row by row

    RiverPatterns() = default;
    explicit RiverPatterns(std::string_view text);  // throws when it is malformed

    /// Of the patterns that fit, that with the fewest open signs; 0 when none does.
    int GetFrame(const Banks& banks) const;

private:
    struct Pattern {
        int frame;
        Banks banks;
    };
    std::vector<Pattern> patterns_;
};

}  // namespace vadrin::village
