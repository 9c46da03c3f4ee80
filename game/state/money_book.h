// The village's books: what came in and went out in the present month and year, by category.
#pragma once
#include "framework/core/java/j_tool.h"
#include "game/state/game_constants.h"

namespace vadrin::main {

struct MoneyBook {
    void AddReport(int direction, int category, int amount) {
        for (auto& term : recordReports_) term[direction][category] += amount;
    }

    /// [term][direction][category]
    Array<Array<Array<int64_t>>> recordReports_ = JTool::MakeArray<int64_t>(
        GameConstants::REPORTTERM_END, GameConstants::REPORTTYPE_END, GameConstants::REPORT_END);
};

}  // namespace vadrin::main
