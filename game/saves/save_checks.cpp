/*
 * Measures the numbers of a loaded game against fixed limits, the lengths of its tables and the
 * size of its map, and throws at the first one that doesn't fit. CheckSavedNumbers takes the
 * integers of save_, mostly from a list of ranges; CheckSavedBlocks goes through rows, war and
 * scripts in turn. The tests all end in Require, which builds the message from a short name and
 * the value. The game is only read here: a bad number is refused, not mended.
 */
#include "game/saves/save_checks.h"

#include "framework/core/exceptions.h"
#include "game/scripts/script_line.h"
#include "game/state/app_data.h"
#include "game/village/map.h"

namespace vadrin::main {

namespace {

constexpr int MANY = 1'000'000;  // more than any game comes to, and safe to calculate with

// The brackets join the blank to the number first, since two plain character arrays can't be
// added. A level of -3 gives "level -3".
void Require(bool sound, const char* what, int value) {
    if (!sound) throw IllegalFileException(what + (" " + std::to_string(value)));
}

// Both ends are allowed, so a count that bounds an index has to be passed less one.
void InRange(const char* what, int value, int least, int most) {
    Require(value >= least && value <= most, what, value);
}

template <class Row>
void IsRow(const char* what, int id, const Table<Row>& table) {
    // The order matters: the id is held against both ends before the table is asked with it. A gap
    // in the table, an id without a row, is refused as well.
    Require(id >= 0 && id < table.Length() && table[id], what, id);
}

template <class Row>
void IsRowOrNone(const char* what, int id, const Table<Row>& table) {
    // Only -1 stands for none; -2 goes on to IsRow and throws.
    if (id != -1) IsRow(what, id, table);
}

void CheckCharacter(const AppData& game, const Character& chara) {
    InRange("state of a character", chara.state_, 0, Character::STATE_WAR);
    InRange("level", chara.level_, 0, MANY);
    InRange("formation", chara.formation_, -1, Character::FORMATION_END - 1);
    IsRowOrNone("skill", chara.skill_, game.skillData_);
    for (int status : chara.status_) InRange("status", status, 0, MANY);
    for (int slot = 0; slot < chara.equip_.Length(); ++slot) {
        const int item = chara.equip_[slot];
        // Has to come first, because the next line reads the item's row. An item that exists but
        // isn't equipment is refused there; an empty slot, -1, gets through both.
        IsRowOrNone("equipment", item, game.itemData_);
        Require(item == -1 || game.itemData_[item]->CheckEquip(), "equipment", item);
    }
}

void CheckLord(const LordData& lord) {
    InRange("state of a lord", lord.state_, 0, LordData::STATE_COMPLETE);
    InRange("power", lord.power_, 0, MANY);
    for (int ratio : lord.soldiersRatio_) InRange("share of a corps", ratio, 0, MANY);
    for (int count : lord.soldierUpCount_) InRange("reinforcements", count, 0, MANY);
    // May go below zero, unlike the numbers above, so the limit holds in both directions.
    for (int addition : lord.soldierAddition_) InRange("soldiers", addition, -MANY, MANY);
}

void CheckRows(const AppData& game) {
    for (const Character& chara : game.characters_) {
        // Characters of the special type are passed over whole, with none of the tests above.
        if (chara.type_ != Character::TYPE_SPECIAL) CheckCharacter(game, chara);
    }
    for (const LordData& lord : game.lordData_) CheckLord(lord);
    for (const ChipModel& model : game.chipModels_) {
        InRange("state of a model", model.state_, 0, ChipModel::STATE_FINDED);
    }
    for (const ItemData& item : game.itemData_) {
        InRange("state of an item", item.state_, 0, ItemData::STATE_COMPLETE);
    }
    for (const SkillData& skill : game.skillData_) {
        InRange("state of a skill", skill.state_, 0, SkillData::STATE_FINDED);
    }
    for (const TerritoryData& land : game.territoryData_) {
        InRange("state of a territory", land.state_, 0, TerritoryData::STATE_PUBLIC);
        // Columns count from 0, so a map 40 cells wide takes 0 to 39. The map has to be there
        // before this runs.
        InRange("column of a territory", land.center_[0], 0, game.map_->GetWidthNum() - 1);
        InRange("row of a territory", land.center_[1], 0, game.map_->GetHeightNum() - 1);
    }
    for (int level : game.technology_) InRange("technology", level, 0, MANY);
}

void CheckWar(const AppData& game) {
    IsRowOrNone("lord of the march", game.warLord_, game.lordData_);
    IsRowOrNone("lord of the last war", game.warResultLord_, game.lordData_);
    // With INT32_MAX as the upper end only the lower one can fail. The length may be -1, the time
    // on the next line may not.
    InRange("length of the march", game.warMarchTimeMax_, -1, INT32_MAX);
    InRange("time of the march", game.warMarchTime_, 0, INT32_MAX);
    for (int chara : game.warBattleForce_) IsRowOrNone("fighter", chara, game.characters_);
}

void CheckArguments(const Ints& line, const Ints& argi) {
    for (int value : line) {
        const int argument = ScriptLine::GetArgumentIndex(value);
        // With two arguments the indices 0 and 1 pass and 2 throws. The cast keeps the comparison
        // signed, so that a negative index passes however few arguments there are.
        Require(argument < static_cast<int>(argi.size()), "argument", argument);
    }
}

void CheckPopupScript(const AppData& game, const Ints& line) {
    // A popup has no arguments to offer: with the empty list even index 0 is refused, before the
    // command is looked at. Commands without a case below need nothing more.
    CheckArguments(line, {});
    switch (line[0]) {
        // The command and one number make two. The message names the length found, not the amount.
        case EventData::SCR_MONEY: return Require(line.Length() == 2, "money", line.Length());
        case EventData::SCR_CHARACTER: return IsRow("character", line[1], game.characters_);
        case EventData::SCR_SOLDIERUP:
            InRange("soldier type", line[1], 0, LordData::SOLDIERTYPE_END - 1);
            return InRange("soldiers", line[2], -MANY, MANY);
    }
}

void CheckParkedScript(const AppData& game, const DelayEvent& parked) {
    constexpr int LAST_HOUR = 23;
    InRange("line of a script", parked.line_, 0, MANY);
    InRange("hour of a script", parked.hour_, -1, LAST_HOUR);
    // Without a script there are no lines to go through; line and hour have been tested by now.
    if (parked.delayId_ == -1) return;
    const Ptr<const Ints2> script = game.GetDelayScript(parked.delayId_);
    // An id without a script gives null, which must be caught before the loop uses it.
    Require(script != nullptr, "script", parked.delayId_);
    // Looks only from the parked line on, with the arguments parked beside it: of five lines
    // parked at 3, these are 3 and 4. A line_ at or past the end leaves nothing to check and is
    // accepted.
    for (int i = parked.line_; i < script->Length(); ++i)
        CheckArguments((*script)[i], parked.argi_);
}

void CheckScripts(const AppData& game) {
    for (const DelayEvent& parked : game.delayEvents_) CheckParkedScript(game, parked);
    for (const PopupScript& popup : game.notices_.popupScriptBuffer_) {
        CheckPopupScript(game, popup.script);
    }
    // There is no "none" in this list, so -1 is refused too.
    for (int event : game.lordEvents_) IsRow("event", event, game.eventData_);
    // Beyond the end of its list it means "through", also when the list was longer then.
    for (int index : game.checkScriptIndex_) InRange("place in the conditions", index, 0, MANY);
}

}  // namespace

void CheckSavedNumbers(const AppData& game) {
    using A = AppData;
    // Month, week and time count from 0, so their upper end is how many fit into the next larger
    // unit, less one: twelve to a year would give 11.
    constexpr struct {
        const char* what;
        int slot, least, most;
    } RANGES[] = {
        {"format", A::SAVEI_SAVEDATA_VERSION, 0, MANY},
        {"year", A::SAVEI_YEAR, 0, MANY},
        {"month", A::SAVEI_MONTH, 0, A::TIME_YEAR / A::TIME_MONTH - 1},
        {"week", A::SAVEI_WEEK, 0, A::TIME_MONTH / A::TIME_WEEK - 1},
        {"time", A::SAVEI_TIME, 0, A::TIME_WEEK - 1},
        {"speed", A::SAVEI_GAME_SPEED, 0, 1},
        {"frame skip", A::SAVEI_FRAME_SKIP, 0, 2},
        {"quality", A::SAVEI_QUALITY2, A::QUALITY_LOW, A::QUALITY_HIGH},
        {"cursor", A::SAVEI_CURSOR_X, -MANY, MANY},
        {"cursor", A::SAVEI_CURSOR_Y, -MANY, MANY},
        {"wave", A::SAVEI_WAVE, 0, INT32_MAX},
        {"torch", A::SAVEI_TORCH_FIRE_FRAME, 0, INT32_MAX},
        {"level of the court", A::SAVEI_IMPERIAL_LEVEL, 0, MANY},
        {"helpers", A::SAVEI_WARENTRANT_ADD, 0, INT8_MAX},
        {"archers' target", A::SAVEI_BOW_TARGET, 0, LordData::SOLDIERTYPE_END},
    };
    const Ints& ints = game.save_->ints;
    for (const auto& range : RANGES) InRange(range.what, ints[range.slot], range.least, range.most);
    // These limits depend on the tables of the game, so they can't stand in the constant list
    // above. Both may be -1.
    IsRowOrNone("villager taken over", ints[A::SAVEI_TAKE_CHARA], game.characters_);
    IsRowOrNone("research", ints[A::SAVEI_RESEARCH_ITEM], game.itemData_);
}

void CheckSavedBlocks(const AppData& game) {
    CheckRows(game);
    CheckWar(game);
    CheckScripts(game);
}

}  // namespace vadrin::main
