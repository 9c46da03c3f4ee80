// Fills in Screens (game/state/app/screens.h). Every program that runs the whole game calls it first.
#pragma once
#include "game/names.h"

namespace vadrin::form {

void HandOverScreens();

}  // namespace vadrin::form
