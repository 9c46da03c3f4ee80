// Which sources draw which set. A source in sets/ says so once, and nothing else needs to know it:
//
//   const SetPart TOWERS{"season_chip", [](SpriteSet& s) { s.Start(160, "watchtower"); ... }};
#pragma once
#include <string>

#include "sprites.h"

namespace art {

class SetPart {
public:
    using Draw = void (*)(SpriteSet&);
    SetPart(const char* set, Draw draw);
};

std::vector<std::string> SetNames();         // everything that a source draws or a screen asks for
SpriteSet DrawSet(const std::string& name);  // all parts, and a box for each number still missing

}  // namespace art
