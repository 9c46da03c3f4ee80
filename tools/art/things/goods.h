// Small things that lie, lean and wave in the village.
#pragma once
#include <string>

#include "../kit/canvas.h"

namespace art {

Canvas Sign(const std::string& name, int w, int h);  // of content/art/goods.txt, with its rim
Canvas Load(const std::string& name);                // bale, gold, ore: 12 x 10; log: 20 x 13
Canvas Leaning(const std::string& tool);             // 14 x 18: hatchet, pickaxe
Canvas Oval(int w, int h);                           // a shadow on the ground
Canvas WorkGauge(bool fill);                         // 34 x 6, and the fill 32 x 4
Canvas FlagPole();                                   // 3 x 30
Canvas FlagCloth(int frame);                         // 18 x 12, waving
Canvas FlagPlate();                                  // 40 x 12
Canvas RoadPlan(bool plate);                         // 60 x 30: a cell; 28 x 14: a plate on a slope

}  // namespace art
