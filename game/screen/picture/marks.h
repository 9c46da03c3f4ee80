// What the village's picture tells the player about his cursor and what he holds: the cell that he means, where a
// building would stand and reach, the borders of land that he could win.
#pragma once
#include "game/names.h"

namespace vadrin::picture {

class SceneList;

/// Those that lie in the scene, between roofs and people.
void AddMarks(SceneList& scene, const Map& map, const Sight& sight);

// Over the scene, in this order.
void DrawPulse(Graphics& g, const Map& map, const Sight& sight);
void DrawHeldModel(Graphics& g, const Sight& sight);
void DrawRun(Graphics& g, const Sight& sight);
void DrawCursor(Graphics& g, const Sight& sight);

}  // namespace vadrin::picture
