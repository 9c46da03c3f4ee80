// A saved game comes from outside: every number of it that picks a row, a frame or a place in a list is looked at
// before the game relies on it. Map, world and people check their own. Both throw IllegalFileException.
#pragma once
#include "game/names.h"

namespace vadrin::main {

void CheckSavedNumbers(const AppData& game);  // those of save_, before the rows are made from them
void CheckSavedBlocks(const AppData& game);

}  // namespace vadrin::main
