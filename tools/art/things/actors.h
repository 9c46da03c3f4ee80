// People who play a part in the village: priest, drummer, fireworks maker, swimmer.
#pragma once
#include "people.h"

namespace art {

// 32 x 32, feet at (16,30), looking to the other side of the picture.
Canvas Villager(const Look& head, const Look& clothes, bool onTheLeft);

Canvas Priest(int frame);        // 32 x 32, feet at (16,30): 0..5 the wand swings, 6 bows, 7 end
Canvas Drummer(int frame);       // 0, 1 beat, 2..4 flourish; looks to the drum at the left
Canvas Pyrotechnist(int frame);  // idle, throwing, ears covered, arms up; looks left
Canvas Swimmer(int frame);       // 16 x 10

}  // namespace art
