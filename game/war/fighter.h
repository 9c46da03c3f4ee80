// A unit of the war. It also walks on the title and in windows, without any battle.
#pragma once
#include "game/names.h"

namespace vadrin::battle {

class Fighter {};

}  // namespace vadrin::battle
