// The map of lords. Cells are diamonds of 20 x 10; the frames are those of the world chips.
#pragma once
#include "../kit/canvas.h"

namespace art {

enum WorldChip {
    Castle,
    Temple,
    Mansion,
    Won,
    Hostile,
    Meadow,
    Peak,
    GreatPeak,
    Shore,
    Sea,
    DeepSea,
    Ocean,
    Road0,
    Cliff = 23,
    Town,
    Forest,
    Palace,
    PalaceLit,
    Fort,
    Hideout,
    // Scenery, in the order of its signs in content/map/world.txt
    Woods,
    Cedars,
    Maples,
    Cherries,
    Bamboos,
    SnowyFirs,
    Snow,
    Needles,
    RustHills,
    Springs,
    Wheat,
    Pampas,
    Harbour,
    Rice,
    // Seats: the village's own, then one for each of the ten houses, then that of the last one
    Seats,
    FieldGate = Seats + 12,  // and what the bands of the last years live in
    Steps,
    RainyWood,
    Parcels,
    Fields,               // the ground under each scenery
    Towns = Fields + 14,  // what becomes of each seat when it is won
    MoreCherries = Towns + 12,  // two other looks of them
    WORLD_CHIPS = MoreCherries + 2
};
inline bool IsGround(int chip) {
    return chip == Meadow || chip == Cliff || (chip >= Shore && chip <= Ocean) ||
           (chip >= Fields && chip < Towns);
}

constexpr int GROUND_LAYERS = 7;           // sea, shallows, foam, sand, rock, turf, fields
Sprite WorldGround(int frame, int layer);  // reaches beyond the cell; may be empty
Sprite ChosenRing();  // around the plate of a castle
Sprite WorldChipPicture(int frame);        // drawing point: top left corner of the cell's box

// 14 x 18: foot, bow, gun, cavalry; standing, cheering
Canvas MiniSoldier(int kind, int pose, Ramp lord, const char* hat);
Canvas Army(int step, bool away = false);  // 20 x 32, to the lower left; away: to the upper left
Canvas CrossedSwords();                    // 16 x 12
Canvas CloudCorner(int corner);  // 48 x 32: top left, top right, bottom left, bottom right
Canvas WorldPanel(int look);     // 240 x 70: armies, bands, nobody
Canvas GiftBox();                // 200 x 28
Canvas WoodBoard(int h);         // 240 wide

}  // namespace art
