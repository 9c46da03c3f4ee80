// The blocks of bytes in a saved game: all of it that is more than a number or a text.
#pragma once
#include "game/names.h"

namespace vadrin::main {

/// Fills the blocks of `record` from the game in play, and keeps its saveLine_ up to date.
void WriteBlocks(AppData& game, Property& record);

/// Takes the blocks out of the game's save_ and reads them over its fresh rows and bare map. Links between buildings
/// and people are still open afterwards. Throws for a block that can't be read, with its name.
void ReadBlocks(AppData& game);

}  // namespace vadrin::main
