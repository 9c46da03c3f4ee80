// Parts that many buildings share. Points count from the cell's top corner, as in kit/solid.
#pragma once
#include <string>

#include "../kit/solid.h"
#include "../kit/texture.h"
#include "buildings.h"

namespace art {

Canvas Prop(const std::string& name);  // of content/art/props.txt, with its rim

void StrawRidge(Model& m, double x0, double x1, double y, double z);  // a bundle of bark
void TileRidge(Model& m, double x0, double x1, double y, double z);   // closed by an end tile
void BoardRidge(Model& m, double x0, double x1, double y, double z);

// The program lets smoke rise from one fixed point of the cell, whichever way the building is turned.
void SmokeVent(Model& m, Make k, Ramp tiles);  // a latticed turret under a roof of its own

// With the sign of its trade on the roof (content/art/emblems.txt), which neither turns nor takes snow: the middle
// of its foot is at x, y of the cell's box.
Sprite Signed(Sprite building, const std::string& emblem, int x, int y, char ground);

// A place of work, of which a village has a dozen: its tool on a board of bare wood, all of them alike.
Sprite Branded(Sprite building, const std::string& emblem, int x, int y);

Sprite Finish(const Model& m, Make k, int w, int h, int ox, int oy);

}  // namespace art
