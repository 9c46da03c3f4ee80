// The ground of the village: its cells and what stands on them. The Session owns it.
#pragma once
#include "game/names.h"

namespace vadrin::village {

class Map {};

}  // namespace vadrin::village
