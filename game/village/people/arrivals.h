// How people come into the village: visitors by the clock through a gate, new villagers in a puff of smoke.
#pragma once
#include "game/village/people/human.h"

namespace vadrin::village {

/// Each tick: counts down every known visitor's time, and lets those come whose time is up.
void AppearTraveler();
/// The same for this one, now. The very first comes by the second gate.
void AppearTraveler(const Character& chara, bool firstTraveler = false);

/// On a free cell near the cell `center`, which is the middle of the view. `skip`: a villager at once, without the
/// entrance; then `event` tells whether window and greeting follow.
Human& AppearNewVillager(Character& chara, Place center, bool skip = false, bool event = true);
/// The village has met him, and he isn't there yet. Whoever has been paid and is just appearing is on the map before
/// he counts as a villager.
bool CanRecruit(const Character& chara);
/// Makes the character a villager, with the window that says so and the first words.
void Welcome(Character& chara);

}  // namespace vadrin::village
