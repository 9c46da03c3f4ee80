// Pictures for the eye: what belongs together, side by side.
#pragma once
#include <string>

#include "../kit/screen.h"
#include "../kit/seasons.h"
#include "../kit/sprites.h"

namespace art {

// A frame of one of the village's models, its cell's box at x, y.
void ShowModel(Screen& s, const SpriteSet& set, int model, int frame, Season season, int x, int y);

Screen Trades();
Screen Town();
Screen People();
Screen Animals();
Screen HousesAtWar();
// trades, town, people, animals, houses
Screen Scene(const std::string& name);

}  // namespace art
