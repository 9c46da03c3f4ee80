// Here the game state gets its screens from the rooms that own them. Whoever runs the whole game calls it first.
#pragma once
#include "game/names.h"

namespace vadrin::form {

void HandOverScreens();

}  // namespace vadrin::form
