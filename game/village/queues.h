// The lines in front of buildings. Nobody keeps a list of them: each person knows where he waits and at which place.
// Somebody is in the line of a cell when he waits at that cell, or at any cell of the building on it.
#pragma once
#include "game/village/map_chip.h"

namespace vadrin::village {

// `type`: Human::TYPE_, or -1 for everybody. `queueType`: the errand, Human::QUEUETYPE_.

int GetQueueNum(const Session& game, int xi, int yi, int type, const Human* exclude = nullptr,
                int queueType = 0);
/// The last place that is taken; -1: none is.
int GetLastQueueIndex(const Session& game, int xi, int yi, int type, const Human* exclude = nullptr,
                      int queueType = 0);
/// The same among those who are visiting the building.
int GetLastQueueIndexNode(const Session& game, const Building& building, const Human* exclude,
                          int queueType = -1);
Ptr<Human> GetQueueHuman(const Session& game, int xi, int yi, int type, int index,
                         int queueType = 0);

/// The pixel where `human` stands at place `index` of the line that forms on the side `dir` of a cell.
Place GetOrderPosition(const Session& game, int xi, int yi, int dir, int index, const Human* human);
/// The same in a line that runs straight off the building's anchor.
Place GetOrderNodePosition(const Session& game, const Building& building, int index,
                           const Human* human);

}  // namespace vadrin::village
