// The game in play: all that begins anew with a new game or a load and is gone when it is left. Whoever begins another
// game replaces the session as a whole, so that nothing of the old one stays behind. People, buildings and cells of the
// village belong here, too.
#pragma once
#include "framework/core/java/ref.h"
#include "game/names.h"
#include "game/state/game_constants.h"
#include "game/state/money_book.h"

namespace vadrin::main {

struct Session : MoneyBook {
    Ref<Property> save_;  // none: no game, as on the title screen
    Ints eventNum_;       // how many times each event has run

    Ptr<LordData> lordGeneral_, lordVillage_, lordImperial_, lordTokugawa_;
    Ints3 worldMapMarchRoute_;  // for each lord the points {x, y} of the way to him

    int warLord_ = -1;  // marched against
    int warMarchTimeMax_ = 0, warMarchTime_ = 0;
    Ints warBattleForce_ = Ints(0);  // characters of the army
    /// Of the last war: 0 victory, 1 defeat, -1 draw; -99 there was none.
    int warResultLord_ = -1, warResult_ = -99;

    Ints technology_ = Ints(GameConstants::TECH_END);  // levels
};

}  // namespace vadrin::main
