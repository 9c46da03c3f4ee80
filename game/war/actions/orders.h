// Orders that soldiers get in the action of any corps.
#pragma once
#include "game/war/troops.h"

namespace vadrin::battle {

enum class Range {
    Volley,  // across the field
    Close,   // at somebody who comes near
    Melee,   // a blow, even with a bow
};

/// The commands of one attack, as the fighter's weapon and skill make it.
void AddCommandAttack(Fighter& fighter, Range range);

/// Drops what he does and shoots straight ahead. A gunner reloads and rests three times as long.
void OrderCloseShot(Fighter& fighter, int rest);

/// Who has lost as much as his medicine heals takes it, when he has a hand free.
void UseHealingItems(const Troops& troops);

}  // namespace vadrin::battle
