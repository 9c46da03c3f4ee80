// Who comes to a war: the soldiers that a lord's strength buys, the villagers with their pets, the lord's own people.
#pragma once
#include <span>

#include "game/war/field.h"

namespace vadrin::battle {

/// Spends `power` on soldiers whose kinds cost `costs`, the cheapest first, and gives the kind of each. The strength
/// decides about the number of places, up to `soldierMax`; those in the first quarter are promoted first, those in the
/// last quarter last. What is left when nobody can rise any more buys further soldiers.
Vector<int> BuySoldiers(std::span<const int> costs, int power, int soldierMax, bool corpsBattle);

/// Puts the whole army of `lord` on the field and sets the strength of its corps.
void Muster(Field& field, int side, const LordData& lord, const Ints& villagers = {});

/// Somebody with a name speaks before any soldier, people before animals.
int Eloquence(const Character& chara, int soldierType);
/// The character who speaks for an army. -1: nobody.
int ChooseTalker(const Fighters& army);
/// Who leads it carries the crest of his house above everybody's head: the lord's own people before the speaker.
void RaiseStandard(const Fighters& army, const LordData& lord);

/// Wears the armour in which one is there twice, and is not seen before the war begins.
bool HasDouble(const Character& chara);

}  // namespace vadrin::battle
