#include "scenes.h"

#include <stdexcept>

namespace art {

Screen Scene(const std::string& name) {
    constexpr const char* seasons[] = {"spring", "summer", "autumn", "winter"};
    for (int i = 0; i < 4; i++)
        if (name == seasons[i]) return VillageMap(i);
    if (name == "trades") return Trades();
    if (name == "battle") return Battle();
    if (name == "people") return People();
    if (name == "animals") return Animals();
    if (name == "figures") return Figures();
    if (name == "armoury") return Armoury();
    if (name == "houses") return HousesAtWar();
    throw std::runtime_error("no scene named " + name);
}

}  // namespace art
