// What an input script can ask of the game with its `do` lines, so that a test or a picture needn't play its way there.
//
//   do new        a new game in the first slot, from the title on
//   do money N    the village has so much
//   do dump       one line of the log: date, money, people, buildings, lords won, the form on top
#pragma once
#include <string_view>

namespace vadrin::form {

/// Throws for a line that it doesn't know, and for one that can't be done now.
void RunScriptLine(std::string_view line);

}  // namespace vadrin::form
