/*
 * Writes a search result to the log as text, one log line for each row of the map, and changes
 * nothing.
 */
#include "game/village/route_log.h"

#include <string>

#include "framework/core/log.h"
#include "framework/core/string_util.h"
#include "game/village/map.h"

namespace vadrin::village {

void PrintNodeMap(const Map& map, const RouteMap& nodeMap, int fromXi, int fromYi, int toXi,
                  int toYi) {
    const Ptr<MapChip> target = map.GetCell(toXi, toYi);
    const auto sign = [&](int xi, int yi) -> std::string {
        // The first match wins: a start that is also the goal shows as the start.
        if (xi == fromXi && yi == fromYi) return "  ☆";
        if (xi == toXi && yi == toYi) return "  ◎";
        if (target && target->building_ && map.GetCell(xi, yi)->building_ == target->building_)
            return "  ○";
        // Has to come before the cost is read, as an unreached node holds INT32_MAX.
        if (!nodeMap.IsReached(xi, yi)) return "  ■";
        // Rounded down to whole steps: a cost of 32 shows as 3.
        return StringUtil::FormatString(nodeMap.At(xi, yi).cost_ / RouteMap::ONE_STEP_COST, 4);
    };
    Log::Info("");
    Log::Info("nodeMap:" + std::to_string(fromXi) + "," + std::to_string(fromYi) + " -> " +
              std::to_string(toXi) + "," + std::to_string(toYi));
    for (int yi = 0; yi < map.GetHeightNum(); ++yi) {
        std::string row;
        for (int xi = 0; xi < map.GetWidthNum(); ++xi) row += sign(xi, yi);
        Log::Info(row);
    }
    Log::Info("");
}

}  // namespace vadrin::village
