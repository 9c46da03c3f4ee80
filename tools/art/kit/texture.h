// Surfaces. Each is a small rule over whole pixels of a face; light and shade are added later.
#pragma once
#include "solid.h"

namespace art::tex {

Texture Plain(Ramp r, int step);
Texture Plaster();                                                 // white wall over a stone foot
Texture Boards(Ramp r = ramp::WOOD, int step = 2, int pitch = 4);  // upright boards
Texture Clapboard(Ramp r = ramp::WOOD, int step = 2, int pitch = 3);  // lying boards
Texture Timber(Texture wall, int pitch);  // posts and a beam over another wall
Texture Logs();                           // piled logs, ends to the viewer

Texture Thatch();
Texture ThatchEdge();
Texture Tiles(Ramp r = ramp::TILE);
Texture TileEdge(Ramp r = ramp::TILE);
Texture Shingles(bool stones = false, Ramp r = ramp::WOOD);

Texture Door();     // sliding door with paper above
Texture Shoji();    // paper screen
Texture Lattice();  // upright bars before a dark room
Texture Dark();
Texture Curtain(Ramp r);          // split shop curtain, whole opening high
Texture Signboard();              // gilt frame, strokes of writing
Texture Stones(int step);         // a wall of blocks
Texture Diapered(int high);       // a storehouse's wall: dark slates in white joints, plaster above
Texture Stripes(Ramp a, Ramp b);  // cloth

// Lays one texture over another, from u, v with size w x h, v up from the foot.
Texture On(Texture base, int u, int v, int w, int h, Texture part);

}  // namespace art::tex
