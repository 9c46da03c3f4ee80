// The ten animals that follow people to war, carry them, or stop them at a bridge.
#pragma once
#include <vector>

#include "../kit/puppet.h"

namespace art {

struct Beast {
    const char* name;       // of its map in content/art/animals.txt
    int legs = 6;           // how long they are
    int feet[2] = {-9, 6};  // where hind and fore legs stand
    int thick = 3;
    Ramp legRamp = "hij";  // dark, mid, light
    Ramp harness = "";     // of a saddle; none if nobody rides it
    P saddle{};            // the middle of its back
    int apart = 2;         // how far the legs beyond stand before the near ones
    bool scarf = false;    // red, for the packs that are fought
};
const std::vector<Beast>& Beasts();  // by their numbers in content/pictures.tsv, from 50

Canvas BeastSheet(const Beast& b);  // 240 x 64

}  // namespace art
