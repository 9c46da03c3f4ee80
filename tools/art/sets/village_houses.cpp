// Where people live and work.
#include "../kit/sets.h"
#include "../things/cells.h"
#include "../things/houses.h"

namespace art {
namespace {
// Two cells deep: the yard in front is floor, the hut stands behind.
void Yarded(SpriteSet& s, int number, const char* name, Sprite (*hut)(Make), Sprite (*yard)()) {
    // The index is the frame: 0 is the hut as drawn, 1 the turned one, and the loops below use it
    // for both shadow and picture.
    const Sprite huts[] = {hut({}), hut({.turned = true})};
    // Only the pictures of the snowy huts are kept. They are shown at the offsets of the bare
    // huts, so both kinds must share one anchor or the hut would jump in winter.
    const Canvas snow[] = {hut({.snow = true}).pic, hut({.turned = true, .snow = true}).pic};
    const Canvas floor = yard().pic;
    s.Start(number, name), Depth(s, 2, FLOOR);
    // One floor serves both frames, since turning the hut leaves the yard as it is.
    s.Layer(), s.Show(0, 1, InSeasons([&](Season k) { return InSeason(floor, k); }), 0, 0);
    s.Layer();
    for (int f = 0; f < 2; f++) s.Shadow(f, f, huts[f].shadow, huts[f].ox, huts[f].oy);
    // The depth changes between the shadows and the hut, so the hut does not share the depth of
    // the floor.
    Depth(s, 2, 0), s.Layer();
    for (int f = 0; f < 2; f++)
        s.Show(f, f, InSeasons([&](Season k) { return k == Winter ? snow[f] : huts[f].pic; }),
               huts[f].ox, huts[f].oy);
}

const SetPart HOUSES{
    "season_chip", [](SpriteSet& s) {
        Building(s, 100, "small_house", {SmallHouse, LongHut, GabledHut, GardenHut});
        Building(s, 101, "house",
                 {PlankHouse, GabledPlankHouse, PorchedPlankHouse, GardenPlankHouse});
        Building(s, 102, "large_house", {GardenHouse, WingedHouse, HippedHouse, GabledHouse});
        Field(s, 103, "vegetable_field", CropField);
        Field(s, 104, "tea_field", TeaField);
        Building(s, 105, "burnt_house", {BurntHouse, BurntWalls});
        Building(s, 106, "ruined_house", RuinedHouse);
        Building(s, 109, "brewery", Brewery);
        Building(s, 110, "great_workshop", {GreatWorkshop, ClayMill, UmberMill, RoseMill});
        Yarded(s, 111, "woodcutter", Woodcutter, WoodcutterYard);
        Yarded(s, 112, "miner", MinersHut, MinersYard);
        Building(s, 113, "porters", Porters);
        Building(s, 114, "workshop", {Workshop, HippedWorkshop, GabledWorkshop, OpenWorkshop});
        Building(s, 20, "warehouse", Warehouse);
        // Comes after the pictures are built; 20, 101 to 104 and 114 are not in the list.
        for (int number : {100, 105, 106, 109, 110, 111, 112, 113}) s.Repeat(number);
    }};
}  // namespace
}  // namespace art
