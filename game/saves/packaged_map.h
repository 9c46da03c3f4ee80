// The village as it is shipped: what a new game is made from, and a saved one is laid over.
#pragma once
#include "game/names.h"

namespace vadrin::main {

/// Gives the bytes of the map file, and teaches Map the shapes of its rivers. Throws when either is missing.
Bytes ReadPackagedMap();

}  // namespace vadrin::main
