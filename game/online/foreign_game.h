// A game that comes from elsewhere, another player's or another device's, in place of the game in play.
#pragma once
#include <functional>

#include "game/names.h"

namespace vadrin::online {

/// False in the middle of a scene, which no save holds: the game in play can't make way for another one.
bool MayLeaveVillage();

/// The save becomes the game in play, as a visit, and frmGame_ is a new screen for it. One that is refused, at last by
/// `accept`, throws, and the game that was in play goes on, on a new screen, too.
void EnterForeignGame(const Bytes& save, const std::function<void()>& accept);

/// Afterwards: whatever lies below `above` belongs to a session that is gone, and makes way for frmGame_. The stories
/// of its windows don't go on in another village.
void ShowNewVillage(const FormBase& above, bool isAnother);

}  // namespace vadrin::online
