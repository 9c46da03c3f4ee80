// What stands in the village and changes with the seasons, by the numbers of its models.
#include "../kit/sets.h"
#include "../things/cells.h"
#include "../things/ground.h"
#include "../things/trees.h"

namespace art {
namespace {
const SetPart VILLAGE{
    "season_chip", [](SpriteSet& s) {
        Canvas bare = Grass(0);
        bare.Draw(Yard(), 0, 0);
        s.Start(2, "bare_ground"), s.Layer(), Ground(s, 0, bare);
        s.Start(3, "grass"), s.Layer(), Ground(s, 0, Grass(1));
        Standing(s, 4, "tree", BroadTree);
        s.Start(5, "road"), s.Layer();
        for (int f = 0; f < 16; f++) Ground(s, f, Road(f));
        s.Start(6, "river"), s.Layer();
        for (int f = 0; f < 41; f++) Ground(s, f, RiverBank(f).Swapped("P.Q.O."));
        Building(s, 20, "warehouse", Warehouse);
        Standing(s, 40, "cherry_tree", CherryTree);
        s.Start(51, "land_fence"), s.Layer();
        for (int f = 0; f < 16; f++)
            s.Show(f, f, InSeasons([&](Season k) { return Fence(SidesOf(f), k == Winter).pic; }), 0,
                   10);
        Building(s, 100, "small_house", SmallHouse);
        s.Start(103, "vegetable_field"), s.Layer(), s.Marker(0, 3, -9, 0, -1000), s.Layer();
        for (int f = 0; f < 4; f++)
            s.Show(f, f, InSeasons([&](Season k) { return CropField(f, k).pic; }), 0, 8);
        Building(s, 130, "great_store", Shop);
        s.Start(150, "gate");
        for (bool near : {false, true}) {
            s.Layer(), s.Marker(0, 1, -9, 0, near ? 40 : 5), s.Layer();
            for (int f = 0; f < 2; f++)
                s.Show(f, f, InSeasons([&](Season k) {
                           const Gate g = GateParts(k == Winter);
                           const Canvas& c = near ? g.near.pic : g.far.pic;
                           return f ? c.Mirrored() : c;
                       }),
                       0, 40);
        }
    }};
}  // namespace
}  // namespace art
