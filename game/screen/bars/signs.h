// Small things that the village screen shows over the map.
#pragma once
#include "game/names.h"

namespace vadrin::form {

/// While the army marches: how many weeks it still needs.
void DrawMarch(Graphics& g, const AppData& game);

/// While a finger drags the tool: arrows around its cell, which fade after a second, and a mark along each edge of the
/// view at which the map scrolls.
void DrawDragGuides(Graphics& g, const GameForm& screen, int frames);

}  // namespace vadrin::form
