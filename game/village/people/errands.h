// Errands at buildings: setting out, waiting one's turn, and doing what one came for.
#pragma once
#include "game/village/people/human.h"

namespace vadrin::village {

/// Sets out for the errand `type` at the building of that cell, by its nearest door. Somebody who is there already
/// and has nobody to wait for drops all commands and begins at once.
void SetQueue(Human& human, int type, const MapChip& cell, int patience = CommandQueue::ENDLESS,
              int offset = 0);
void SetQueue(Human& human, int type, const Building& building);
/// By the way that leads from the cell `start` to the cell `goal`. Where the map has a hole there is no errand.
void SetQueue(Human& human, int type, std::array<int, 2> goal, std::array<int, 2> start,
              int patience = CommandQueue::ENDLESS, int offset = 0);

/// One tick of the running command SCR_QUEUE; true when that is over.
bool StandInLine(Human& human, Command& command);
/// At the head of the line: steps in and adds the commands of the errand.
void ArriveQueue(Human& human);

/// Both have an errand at one building, or at one cell.
bool AtSameBuilding(const PlaceInLine& a, const PlaceInLine& b);

}  // namespace vadrin::village
