// Runs a person's commands.
#pragma once
#include "game/names.h"

namespace vadrin::village {

/// This tick's share: commands that take no time follow each other, up to the first that does. False when the
/// person has come to SCR_REMOVE.
[[nodiscard]] bool Script(Human& human);

}  // namespace vadrin::village
