// How an army draws up: foot before guns before bows before riders, in ranks as wide as the field has lines.
#pragma once
#include "game/war/troops.h"

namespace vadrin::battle {

/// One corps in ranks of `lines`, the front rank first. The sturdy stand before those who hit hard, unless somebody
/// has a wish.
Vector<Fighters> GetFormationRanks(Fighters corps, int lines);

/// Everybody to his place, facing the enemy and without commands.
void ResetFormation(const Troops& troops, const StageData& stage);

}  // namespace vadrin::battle
