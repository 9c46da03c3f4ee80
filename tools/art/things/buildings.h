// Buildings of the village. Drawing point: top left corner of the front cell's box.
#pragma once
#include "../kit/seasons.h"
#include "../kit/solid.h"

namespace art {

struct Make {
    bool turned = false, snow = false;  // turned: the second frame, door to the lower right
    Season now = Spring;                // of what grows beside the house
};
Sprite SmallHouse(Make k = {});
Sprite Shop(Make k = {});
Sprite Woodcutter(Make k = {});  // the hut on the rear cell
Sprite WoodcutterYard();         // its front cell, walked on
Sprite Warehouse(Make k = {});
Sprite Fence(int frame, bool snow = false);
Sprite Tilled(Season now);                         // three ridges of earth, 60 x 38
Sprite CropField(int frame, Season now = Spring);  // 0 just sown .. 3 full grown
struct Gate {
    Sprite far, near;
};
Gate GateParts(bool snow = false);
Sprite Cottage(int kind);  // small houses of a far street, 60 x 62

}  // namespace art
