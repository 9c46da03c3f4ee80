// Pictures for the eye: what belongs together, side by side.
#pragma once
#include <string>

#include "../kit/screen.h"

namespace art {

Screen Trades();
Screen People();
Screen Animals();
Screen HousesAtWar();
// trades, people, animals, houses
Screen Scene(const std::string& name);

}  // namespace art
