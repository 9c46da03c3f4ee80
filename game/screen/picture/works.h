// The work that is seen at a building: its site, its stock, the gauge, tools, drummer and fireworks maker, and what it
// has to say.
#pragma once
#include "game/names.h"

namespace vadrin::picture {

class SceneList;

/// All but the balloon, for a building in sight.
void AddWorks(SceneList& scene, const Building& building);
/// `watching`: time runs, and so do the balloons that last for ticks.
void AddBalloon(SceneList& scene, const Building& building, bool watching);
/// A gauge with its middle at x. Gives its left end.
int AddGauge(SceneList& scene, int x, int y, int depth, int done, int total);

/// One frame of what moves by the frame and not by the tick: a pile that has just fallen, a balloon of the builder's.
void AnimateWorks(Building& building);

}  // namespace vadrin::picture
