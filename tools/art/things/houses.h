// Houses, workshops and fields, on one cell.
#pragma once
#include "buildings.h"

namespace art {

// Homes have four looks each, so that all neighbours of a cell differ. The first of the small house is SmallHouse.
Sprite LongHut(Make k);
Sprite GabledHut(Make k);
Sprite GardenHut(Make k);
Sprite PlankHouse(Make k);
Sprite GabledPlankHouse(Make k);
Sprite PorchedPlankHouse(Make k);
Sprite GardenPlankHouse(Make k);
Sprite GardenHouse(Make k);  // under slate
Sprite WingedHouse(Make k);
Sprite HippedHouse(Make k);
Sprite GabledHouse(Make k);

Sprite BurntHouse(Make k);
Sprite BurntWalls(Make k);  // even less is left
Sprite RuinedHouse(Make k);

Sprite Brewery(Make k);
Sprite GreatWorkshop(Make k);
Sprite ClayMill(Make k);  // other looks of it
Sprite UmberMill(Make k);
Sprite RoseMill(Make k);
Sprite MinersHut(Make k);  // on the rear cell, as the woodcutter's
Sprite MinersYard();       // its front cell
Sprite Porters(Make k);
Sprite Workshop(Make k);
Sprite HippedWorkshop(Make k);  // other looks of it
Sprite GabledWorkshop(Make k);
Sprite OpenWorkshop(Make k);

Sprite TeaField(int frame, Season now);  // 0 just clipped .. 3 ready to pick

}  // namespace art
