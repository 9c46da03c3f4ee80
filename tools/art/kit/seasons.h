// Seasons swap colours of the ground; hours of the day are laid over a finished picture.
#pragma once
#include <vector>

#include "screen.h"

namespace art {

enum Season { Spring, Summer, Autumn, Winter };
Canvas InSeason(const Canvas& ground, Season s);  // grass, road, banks, plants

enum Hour { Day, Dusk, Night };
struct Lamp {
    int x, y, reach;
};  // its middle on the ground, half its width
void Light(Screen& s, Hour h, const std::vector<Lamp>& lamps);  // lamps bring the colours back

}  // namespace art
