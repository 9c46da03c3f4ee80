// Who may go to war, and how an army leaves the village. There is one war at a time.
#pragma once
#include <string>

#include "game/names.h"

namespace vadrin::form {

/// Villagers who are at home, in the order of the table.
Ints GetCandidates();
/// Those who went last time, then the strongest, as many as may go against him.
Ints ProposeArmy(const LordData& enemy);
/// Foot soldiers first, riders last.
Ints SortedBySoldierType(Ints charas);

std::string GetMarchText();  // where the army is going, and how far it has come

/// The army leaves, with the event in which the strongest of them takes leave. Nothing happens while one is out.
void March(const LordData& lord, const Ints& member, int event);
/// For a place nearby: the battle follows as soon as the event is over.
void AttackAtOnce(LordData& lord, const Ints& member, int event, const std::string& place);

}  // namespace vadrin::form
