// The village in two layers, both in pixels of the map. The static one holds the ground and is painted once; the other
// holds all that stands or moves, as far as it is in sight. Nothing is sorted: every part has its depth, and the depth
// test lets a person vanish behind a roof of one layer while he walks on a road of the other.
#pragma once
#include <vector>

#include "game/names.h"
#include "game/screen/picture/scene_list.h"

namespace vadrin::picture {

class VillagePicture {
public:
    void PaintStatics(Graphics& g, const Box& area);
    void Paint(Graphics& g, const Sight& sight);

private:
    void GatherCells(const Map& map, const Box& view);
    void MakeZMapChips(const Map& map, const Sight& sight);
    void DrawPeopleThrough(Graphics& g);

    SceneList scene_;
    std::vector<Ptr<MapChip>> drawMapChips_;  // in sight, row by row
};

}  // namespace vadrin::picture
