#include "game/war/fighter.h"
