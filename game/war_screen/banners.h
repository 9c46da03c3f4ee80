// What is laid over the battlefield: the clock of the melee, the number of the turn, the verdict.
#pragma once
#include "game/war_screen/layout.h"

namespace vadrin::battle {

class Battle;

void DrawBanners(Graphics& g, const Battle& battle, const Layout& layout);

}  // namespace vadrin::battle
