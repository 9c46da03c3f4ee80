// What the houses carry: crests and banners, by their names in content/art/crests.txt.
#pragma once
#include <string>

#include "../kit/canvas.h"

namespace art {

struct House {
    int number;  // of its crest and of its banner
    const char* crest;
    Ramp cloth;  // four tones, dark to light
};
const std::vector<House>& Houses();

Canvas Crest(const House& h);                 // 20 x 20, round
Canvas SmallCrest(const House& h, char ink);  // 7 x 6
Canvas StandingBanner(const House& h);        // 12 x 32, on its pole
House InSideColor(const House& h);            // blue or red, as in battle
bool IsOurs(const House& h);                  // the village's or the General's
Canvas LeadersStandard(const House& h);       // 34 x 54: its crest in a golden sun, on a pole

}  // namespace art
