// The world map in two layers, both in its own pixels: sea, grass and roads, which are painted once, and mountains,
// castles and the marching army, which are sorted by depth in every frame.
#pragma once
#include "game/names.h"
#include "game/village/z_sort_lists.h"

namespace vadrin::world {

class WorldPicture {
public:
    static void BgWorld(Graphics& g, const Box& area);
    void Paint(Graphics& g, const Sight& sight);

    /// On the screen, over the stretched picture: the frame around the marked lord, and clouds in the corners.
    static void DrawFrame(Graphics& g, const Sight& sight);
    /// The picture of a lord's castle, or of the town that it has become.
    static int ChipOf(const LordData& lord);

private:
    void Add(int seb, int frame, int x, int y, int depth);
    void AddMountains(int xi, int yi);
    void AddLord(const LordData& lord, int x, int y, const Sight& sight);
    void AddArmy(const Sight& sight);

    ZSortLists lists_;
};

}  // namespace vadrin::world
