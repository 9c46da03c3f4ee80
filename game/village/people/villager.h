// What an idle villager decides: deliver, fetch, go to work, look for work, go home, or camp.
#pragma once
#include "framework/core/java/ref.h"
#include "game/names.h"

namespace vadrin::village {

void VillagerAction(Human& villager);
/// Takes a free workplace near the house, by lot: the near and the long neglected are likelier. False: none.
bool ChoiceWorkshop(Human& villager);
/// The nearest dry, flat ground of our own or of everybody's land, or none.
Ptr<MapChip> GetCamp(const Map& map, int xi, int yi);

}  // namespace vadrin::village
