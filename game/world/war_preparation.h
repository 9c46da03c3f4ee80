// What is settled before an army leaves: how many may go, who speaks for them, and how long they march.
#pragma once
#include <string>

#include "framework/core/java/ref.h"
#include "game/names.h"

namespace vadrin::world {

/// All lords who have been met and still stand, and our own general.
Ints GetKnownLords();

bool IsArmyOut();  // there is one war at a time
/// The march begins; the session's warBattleForce_ is the caller's to set.
void StartWar(const LordData& lord);
/// The villagers leave the map, and the march begins. False, and nothing happens, while an army is out.
bool WarReady(const LordData& lord, const Ints& member);

/// How many villagers may go against him; none: against a rival house.
int GetBattleForceMax(const LordData* enemy);
constexpr int GetNegotiationMax() { return 2; }

/// The strongest of these characters. When none has any strength, a number that is no character's.
int GetTalker(const Ints& list);
int GetBattleForceTalker();  // of the army that is under way
std::string GetWarName();

int GetImperialBonus();  // of the court's present level

}  // namespace vadrin::world
