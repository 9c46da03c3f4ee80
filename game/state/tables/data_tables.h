// The data set in memory: every table and text of "xls.dat". The start-up screen's loader fills it; afterwards
// its rows change with the game, the tables themselves never.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "game/state/tables/character.h"
#include "game/state/tables/chip_model.h"
#include "game/state/tables/event_data.h"
#include "game/state/tables/item_data.h"
#include "game/state/tables/lord_data.h"
#include "game/state/tables/motion_set_data.h"
#include "game/state/tables/skill_data.h"
#include "game/state/tables/stage_data.h"
#include "game/state/tables/table.h"
#include "game/state/tables/territory_data.h"
#include "game/state/tables/war_data.h"

namespace vadrin::main {

struct DataTables {
    static constexpr int LOAD_STEPS = 8;

    /// Reads everything anew and calls `onStep` after each of its LOAD_STEPS. Any thread; nobody else may use
    /// the tables meanwhile. Throws TableException, which names file, line and column.
    void LoadTables(const JarInflater& archive, const std::function<void()>& onStep = {});

    Table<Character> characters_;
    Table<ChipModel> chipModels_;
    Table<EquipImageData> equipImageData_;
    Table<EventData> eventData_;
    Table<FlightData> flightData_;
    Table<ImperialData> imperialData_;
    Table<ItemData> itemData_;
    Table<LordData> lordData_;
    Table<MotionSetData> motionSetData_;
    Table<SkillData> skillData_;
    Table<StageData> stageData_;
    Table<StageObjectData> stageObjectData_;
    Table<TerritoryData> territoryData_;

    /// The lines of the people that every game makes anew (Character::FLAG_MAKE); none for all others.
    Array<std::optional<std::string>> characterSource_;
    Array<std::string> manualTexts_, eventMsgs_;
    static Array<std::string> talks_;
    Ints newsTypes_;
    Array<std::string> newsTitles_, newsTexts_;
    Ints2 worldMapSource_;  // terrain of the world map, row by row

private:
    void LoadNews(const JarInflater& archive);
};

}  // namespace vadrin::main
