// The score of a finished game, line by line.
#pragma once
#include <array>
#include <cstdint>

#include "game/names.h"

namespace vadrin::form {

struct ClearPoints {
    /// Each page ends with a sum: the first one with its own, the second with that of both.
    enum Line {
        POINT_MONEY,
        POINT_SOLDIER,
        POINT_LORD,
        POINT_VILLAGE_LEVEL,
        POINT_IMPERIAL_LEVEL,
        POINT_TOTAL1,
        POINT_VILLAGE,
        POINT_LAB,
        POINT_CUSTOMER,
        POINT_COUNTRY_UNION,
        POINT_TOTAL2,
        POINT_END
    };

    static ClearPoints Count(const AppData& game);
    static constexpr bool IsSum(int line) { return line == POINT_TOTAL1 || line == POINT_TOTAL2; }

    std::array<int64_t, POINT_END> values{};  // what was counted: money, people, visits
    std::array<int64_t, POINT_END> points{};  // what that is worth
};

}  // namespace vadrin::form
