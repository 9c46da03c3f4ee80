// The game in play: all that begins anew with a new game or a load and is gone when it is left. Whoever begins another
// game replaces the session as a whole, so that nothing of the old one stays behind. People, buildings and cells of the
// village belong here, too.
#pragma once
#include "framework/core/java/ref.h"
#include "framework/core/java/vector.h"
#include "game/names.h"
#include "game/state/game_constants.h"
#include "game/state/money_book.h"
#include "game/state/scripts/delay_event.h"
#include "game/state/scripts/notices.h"

namespace vadrin::main {

struct Session : MoneyBook {
    Ref<Property> save_;  // none: no game, as on the title screen
    /// Another player's village, which is never saved.
    bool visiting_ = false;
    /// The rows are being set up for a new game: nothing is announced to the player yet.
    bool preparing_ = false;
    Ints salableChipModels_ = Ints(0);  // the models that sell

    Ref<MapEffects> effects_;

    // ---- Stories

    Ints eventNum_;  // how many times each event has run
    Notices notices_;
    Vector<DelayEvent> delayEvents_;  // parked scripts, the oldest first
    std::string scriptArgStrings_;    // the arguments of the script that has started last
    Ints scriptArgInts_;
    Vector<int> lordEvents_;  // events that bring a lord, each in its turn
    int lordEventWait_ = 0;

    /// How often a row's condition is asked: never, each tick, four times a week ...
    static constexpr int TIMING_NONE = 0, TIMING_FRAME = 1, TIMING_DAY = 2, TIMING_WEEK = 3,
                         TIMING_MONTH = 4, TIMING_3MONTH = 5, TIMING_END = 6;
    Array<Vector<Ptr<BaseData>>> checkScriptData_ = Array<Vector<Ptr<BaseData>>>(TIMING_END);
    Ints checkScriptIndex_ = Ints(TIMING_END);  // the next row to ask; the length: all were asked
    int checkScriptWait_ = 0;                   // ticks of rest after something was found

    // ---- Lords and wars

    Ptr<LordData> lordGeneral_, lordVillage_, lordImperial_, lordTokugawa_;
    Ref<WorldMap> worldMap_;
    Ints3 worldMapMarchRoute_;  // for each lord the points {x, y} of the way to him

    int warLord_ = -1;  // marched against
    int warMarchTimeMax_ = 0, warMarchTime_ = 0;
    Ints warBattleForce_ = Ints(0);  // characters of the army
    /// Of the last war: 0 victory, 1 defeat, -1 draw; -99 there was none.
    int warResultLord_ = -1, warResult_ = -99;

    Ints technology_ = Ints(GameConstants::TECH_END);  // levels

    // ---- The village and its people (game/village/population.cpp)

    Ref<Map> map_;
    Vector<Ptr<Human>> allHumans_;
    Array<Vector<Ptr<Human>>> humans_ = Array<Vector<Ptr<Human>>>(3);  // the same, by Human::TYPE_
    Vector<Ref<Human>> everLived_;  // owns them, also those who have left

    Ptr<Human> CreateHuman(int type, int charaIndex);
    Ptr<Human> AddHuman(const Ref<Human>& human);   // into the lists
    Ptr<Human> KeepHuman(const Ref<Human>& human);  // into none: somebody who is away
    static int SearchHumanIndex(int chara, const Vector<Ptr<Human>>& humans);  // -1: not among them
    int SearchHumanIndex(int chara) const { return SearchHumanIndex(chara, allHumans_); }
    static Ptr<Human> SearchHuman(int chara, const Vector<Ptr<Human>>& humans);
    Ptr<Human> SearchHuman(int chara) const { return SearchHuman(chara, allHumans_); }
    Ptr<Human> SearchHumanId(int id) const;
};

}  // namespace vadrin::main
