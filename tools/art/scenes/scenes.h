// Pictures for the eye: sheets of whole sets, and pieces of the game put together as it does.
#pragma once
#include <string>

#include "../kit/screen.h"

namespace art {

Screen ContactSheet(const std::string& set, int from = 0, int to = 9999);  // numbers of animations
Screen VillageMap(int season);                                             // 0 spring .. 3 winter
Screen Trades();
Screen Battle();
Screen People();
Screen Animals();
Screen Figures();
Screen Armoury();
Screen HousesAtWar();
// spring, summer, autumn, winter, trades, battle, people, animals, figures, armoury, houses
Screen Scene(const std::string& name);

}  // namespace art
