// All that moves on a battlefield, as records of a sorted list: soldiers, shots with their shadows, effects, the fallen.
#pragma once
#include "game/war_screen/viewport.h"

namespace vadrin::battle {

class Field;

/// Into ZLIST_NORMAL. Those in sight make their pictures anew. `brightness`: 255, or less at night.
void MakeZObjects(ZSortLists& lists, const Field& field, const Viewport& view, int brightness);

}  // namespace vadrin::battle
