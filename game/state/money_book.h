// The village's books: what came in and went out in the present month and year, by category.
#pragma once
#include <cstdint>

#include "framework/core/java/j_tool.h"
#include "game/state/game_constants.h"

namespace vadrin::main {

struct MoneyBook {
    using Reports = Array<Array<Array<int64_t>>>;  // [term][direction][category]

    void AddReport(int direction, int category, int amount) {
        for (auto& term : recordReports_) term[direction][category] += amount;
    }
    void ClearReports() { recordReports_ = Empty(); }

    Reports recordReports_ = Empty();

private:
    static Reports Empty() {
        using C = GameConstants;
        return JTool::MakeArray<int64_t>(C::REPORTTERM_END, C::REPORTTYPE_END, C::REPORT_END);
    }
};

}  // namespace vadrin::main
