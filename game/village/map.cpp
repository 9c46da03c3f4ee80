#include "game/village/map.h"
