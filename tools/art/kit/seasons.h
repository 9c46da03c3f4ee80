// Seasons swap the colours of the ground; the program lays the hours of the day over everything.
#pragma once
#include "canvas.h"

namespace art {

enum Season { Spring, Summer, Autumn, Winter };
Canvas InSeason(const Canvas& ground, Season s);  // grass, road, banks, plants

}  // namespace art
