// The status bar above the map: season, date and money.
#pragma once
#include "game/names.h"

namespace vadrin::form {

void DrawTopBar(Graphics& g, const AppData& game);

}  // namespace vadrin::form
