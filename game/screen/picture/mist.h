// The sea of mist that surrounds the village and lies over land that nobody has seen yet.
#pragma once
#include "game/village/map_chip.h"

namespace vadrin::picture {

class SceneList;

/// The cells that the player may look at.
CellRect GetViewCells(const Map& map);
/// Nothing but mist is seen of it.
bool IsUnknown(const MapChip& cell);

/// All around the cells in view, over so many pixels. Changes only with the map.
void DrawMist(Graphics& g, const Map& map, const Box& area);
/// Over an unknown cell.
void AddMist(SceneList& scene, const Map& map, const MapChip& cell);
/// Where a cell that we know has mist beside or behind it.
void AddShore(SceneList& scene, const Map& map, const MapChip& cell);
/// Where the mist meets an edge of a cell, the middle of which is (x, y). `falling`: to the right; `low`: a high one
/// would hide the cell.
void AddWisp(SceneList& scene, int x, int y, bool falling, int depth, bool low = false);

}  // namespace vadrin::picture
