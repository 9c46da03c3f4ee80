#include "scenes.h"

#include <stdexcept>

#include "battle.h"
#include "village.h"

namespace art {

Screen Scene(const std::string& name) {
    if (name == "village") return Countryside(Spring, Day, 280);
    if (name == "summer") return Countryside(Summer, Day, 280);
    if (name == "autumn") return Countryside(Autumn, Day, 280);
    if (name == "winter") return Countryside(Winter, Day, 280);
    if (name == "battle") return Battle();
    if (name == "people") return People();
    if (name == "animals") return Animals();
    throw std::runtime_error("no scene named " + name);
}

}  // namespace art
