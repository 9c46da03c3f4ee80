// The land in the village's scene: ground, roads, slopes, water and cliffs, and what stands on each cell.
#pragma once
#include "game/village/map_chip.h"

namespace vadrin::picture {

class SceneList;

// ---- What changes only with the map

/// The ground, slopes, roads and bridges of the cells in view.
void MakeStaticsZMapChips(SceneList& scene, const Map& map);

// ---- In every frame, for a cell in sight

/// The building, tree or bare ground. `frame`: in place of its own.
void AddModel(SceneList& scene, const MapChip& cell, int frame);
/// Water, cliffs, and the veil over land that isn't ours.
void AddLandExtras(SceneList& scene, const Map& map, const MapChip& cell);

}  // namespace vadrin::picture
