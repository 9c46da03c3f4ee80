// A building's stock, where it can be seen: wares on a shop's shelves, or a pyramid of logs or ore.
#pragma once
#include "game/names.h"

namespace vadrin::picture {

class SceneList;

/// (x, y): the corner of the box of the building's anchor, or wherever the pile has bounced from there. What a pile
/// has no room for is not shown.
void InsertStockObject(SceneList& scene, const Building& building, int x, int y, int stock);

}  // namespace vadrin::picture
