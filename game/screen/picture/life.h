// What moves through the village's scene: people with their balloons, what they buy, and fireworks.
#pragma once
#include "game/names.h"

namespace vadrin::picture {

class SceneList;

/// Also renews everybody's figure.
void MakeZObjects(SceneList& scene, const Sight& sight);

}  // namespace vadrin::picture
