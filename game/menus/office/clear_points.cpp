/*
 * Turns the state of a game into a score without changing the game. Count first gathers the raw
 * values, then goes through the lines in the order of the enum, weighing each one and adding it to
 * a running sum. The sum lines take what has been added up before them, so the order of the enum
 * is part of the calculation.
 */
#include "game/menus/office/clear_points.h"

#include <algorithm>

#include "game/state/app_data.h"

namespace vadrin::form {

namespace {

/// Points for a hundred of what the line counts.
constexpr int POINT_MUL[ClearPoints::POINT_END] = {16,    2800,  220000, 10000, 60000, 100,
                                                   60000, 40000, 1000,   100,   100};

/// The sooner the country was united, the more; `week` 0: it never was.
int UnionBonus(int week) {
    constexpr int LAST_WEEK = 728, LEAST = 20000, FOR_SPEED = 100000;
    // Without this, week 0 would earn the highest bonus. Week 364 gives 20000 + 50000 = 70000;
    // from week 728 on it stays at 20000.
    if (week == 0) return 0;
    return LEAST + std::max(0, (LAST_WEEK - week) * FOR_SPEED / LAST_WEEK);
}

}  // namespace

ClearPoints ClearPoints::Count(const AppData& game) {
    ClearPoints score;
    auto& values = score.values;
    const Property& save = *game.save_;
    values[POINT_MONEY] = save.lngs[AppData::SAVEL_MONEY];
    values[POINT_IMPERIAL_LEVEL] = save.ints[AppData::SAVEI_IMPERIAL_LEVEL];
    values[POINT_CUSTOMER] = save.ints[AppData::SAVEI_VISITOR];
    values[POINT_COUNTRY_UNION] = UnionBonus(save.ints[AppData::SAVEI_COUNTRY_UNION]);
    for (int type = 0; type < LordData::SOLDIERTYPE_END; ++type) {
        values[POINT_SOLDIER] += game.lordGeneral_->GetSoldierPowerMax(type);
    }
    for (const LordData& lord : game.lordData_) {
        // The player's own lord, recognised by address, isn't counted.
        values[POINT_LORD] += &lord != game.lordGeneral_ && lord.state_ == LordData::STATE_COMPLETE;
    }
    for (const Character& chara : game.characters_) {
        if (chara.type_ != Character::TYPE_VILLAGER || !chara.CheckVillage()) continue;
        ++values[POINT_VILLAGE];
        values[POINT_VILLAGE_LEVEL] = chara.level_;  // the last one's alone counts
    }
    for (const ItemData& item : game.itemData_) {
        // Items with a labTimeMax_ of -1 are no subjects of research, so they earn nothing.
        values[POINT_LAB] += item.labTimeMax_ != -1 && item.state_ == ItemData::STATE_COMPLETE;
    }

    int64_t sum = 0;
    for (int line = 0; line < POINT_END; ++line) {
        if (IsSum(line)) values.at(line) = sum;
        // Multiplied before dividing, so that little is lost: 1000 of money give 1000 * 16 / 100 =
        // 160. The sums have a factor of 100 and stay as they are.
        score.points.at(line) = values.at(line) * POINT_MUL[line] / 100;
        // Sum lines are left out, or the second total would contain the first page twice.
        if (!IsSum(line)) sum += score.points.at(line);
    }
    return score;
}

}  // namespace vadrin::form
