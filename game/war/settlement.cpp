/*
 * Carries the outcome of a war into the game's state and tells the hooks about it. Settle writes
 * down the result, has the lord speak where that is due, and calls the settled hook last, after
 * the events and scripts. Reinforce stands apart and announces new soldiers by a notice. Both work
 * on the one Game(), and Reinforce and LetLordSpeak need a save in it.
 */
#include "game/war/settlement.h"

#include "framework/core/graph.h"
#include "game/state/app_data.h"

namespace vadrin::battle {

namespace {

constexpr int SCRIPT_ADD_SOLDIERS = 23;

WayBack WayAfterVictory(const LordData& lord) {
    switch (lord.type_) {
        case LordData::TYPE_VILLAGE: return WayBack::Village;
        case LordData::TYPE_ANIMAL: return WayBack::Animal;
        case LordData::TYPE_IMPERIAL: return WayBack::World;
        default: return WayBack::Conquest;
    }
}

/// One piece of advice after each of the first two setbacks.
void Advise(const AppData& game, const BattleHooks& hooks) {
    for (int advice : {AppData::EVENT_LOSE_SOLDIERUP, AppData::EVENT_LOSE_LEVELUP}) {
        if (!game.CheckAlreadyEvent(advice)) return hooks.event(advice, {});
    }
}

}  // namespace

void LetLordSpeak(const LordData& lord, const Ints2& script, const BattleHooks& hooks) {
    Game().save_->ints[AppData::SAVEI_TALK_CHARA] = lord.talker_;
    hooks.script(script);
}

void Reinforce(const BattleHooks& hooks) {
    constexpr int LEAST = 100, MOST = 500, WEEKS_TO_MOST = 8;  // hundredths of strength
    AppData& game = Game();
    Ints& save = game.save_->ints;
    const int week =
        save[AppData::SAVEI_YEAR] * 48 + save[AppData::SAVEI_MONTH] * 4 + save[AppData::SAVEI_WEEK];
    // Reads the week of the last setback and writes the present one in a single step, so the wait
    // starts anew even if no corps can grow below.
    const int weeksSince = week - std::exchange(save[AppData::SAVEI_LAST_BATTLELOSE_DATE], week);
    const int due = Graph::Easing(LEAST, MOST, WEEKS_TO_MOST, weeksSince, 0);
    // The hundredths become a chance: 250 gives 2 soldiers, and a third one half of the time.
    const int soldiers = due / 100 + (AppData::Random(100) < due % 100 ? 1 : 0);

    const LordData& army = *game.lordGeneral_;
    auto room = [&](int type) {
        return army.GetSoldierPowerMaxLimit() - army.GetSoldierPowerMax(type);
    };
    Ints weights(LordData::SOLDIERTYPE_END);
    for (int type = 0; type < weights.Length(); ++type) {
        // Corps that do not exist or are full get no weight; when that is true of all, the choice
        // is -1 and nothing is announced.
        weights[type] = army.GetSoldierPowerMax(type) > 0 && room(type) > 0 ? 100 : 0;
    }
    const int type = AppData::RandomChoice(weights);
    if (type == -1) return;
    const bool first = save[AppData::SAVEI_SOLDIER_LOSE_UP]++ == 0;
    // Cut to the room that is left, so that the corps does not pass its limit.
    hooks.notice({SCRIPT_ADD_SOLDIERS, type, std::min(soldiers, room(type)), first ? 1 : 0});
}

void Settle(const LordData& lord, int result, const BattleHooks& hooks) {
    AppData& game = Game();
    game.warResultLord_ = game.warLord_;
    game.warResult_ = result;
    if (result == RESULT_VICTORY) {
        // The lord stays the one marched against until the village has taken its reward
        const WayBack way = WayAfterVictory(lord);
        if (way == WayBack::Conquest) LetLordSpeak(lord, lord.GetWinScript(), hooks);
        return hooks.settled(way);
    }
    if (result == RESULT_DEFEAT) {
        if (lord.CheckCorpsBattle()) hooks.event(AppData::EVENT_WARRESULT_LOSE, {});
        LetLordSpeak(lord, lord.loseScript_, hooks);
    }
    // Cleared after a defeat or a draw; warResultLord_ has kept the lord's number from before.
    game.warLord_ = -1;
    if (lord.CheckCorpsBattle()) Advise(game, hooks);
    hooks.settled(WayBack::World);
}

}  // namespace vadrin::battle
