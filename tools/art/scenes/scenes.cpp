/*
 * Turns the name of a scene into its picture. An unknown name throws, and main prints the message
 * and returns 1.
 */
#include "scenes.h"

#include <stdexcept>

namespace art {

Screen Scene(const std::string& name) {
    if (name == "trades") return Trades();
    if (name == "town") return Town();
    if (name == "people") return People();
    if (name == "animals") return Animals();
    if (name == "houses") return HousesAtWar();
    throw std::runtime_error("no scene named " + name);
}

}  // namespace art
