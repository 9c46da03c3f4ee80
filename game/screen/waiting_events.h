// The stories that wait for their moment. Every tick of the village asks whether it has come; each may open windows.
#pragma once
#include "game/names.h"

namespace vadrin::form {

/// As a new game begins: all that is due from the start is found at once.
void PollAllConditions(AppData& game);
/// Rows of the tables that wait for a condition: the urgent ones now, the others one after the other with pauses.
void PollConditions(AppData& game);

/// The general's arrival, and the hints about hiring and special equipment.
void TellFirstTimes(AppData& game);
/// A little while after the first chest has come into the village, it is pointed out.
void PointAtChest(AppData& game);
/// New bands appear when few are left, and the last enemy when all houses have fallen.
void TellOfLords(AppData& game);

}  // namespace vadrin::form
