// One tick in the life of all people.
#pragma once

namespace vadrin::village {

/// Everybody decides, then everybody moves, the newest first; those who have reached their gate are removed.
/// Whoever fails is logged and put right, and that round ends for this tick.
void TickPeople();

}  // namespace vadrin::village
