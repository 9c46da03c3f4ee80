// What stands in the village and changes with the seasons, by the numbers of its models.
#include "../kit/sets.h"
#include "../things/cells.h"
#include "../things/ground.h"
#include "../things/land.h"
#include "../things/trees.h"

namespace art {
namespace {
// Grown, felled, and growing again.
void Trees(SpriteSet& s) {
    s.Start(4, "tree"), Depth(s, 4, FLOOR), s.Layer();
    // The shadows have a layer of their own at floor depth, apart from the tree at 15. The one of
    // spring serves for the whole year. Frame 1, the stump, gets none, and ages 1 and 2 belong to
    // frames 2 and 3.
    s.Shadow(0, 0, BroadTree(Spring).shadow, 0, 34);
    for (int age = 1; age < 3; age++)
        s.Shadow(age + 1, age + 1, YoungTree(Spring, age).shadow, 0, 34);
    Depth(s, 4, 15), s.Layer();
    s.Show(0, 0, InSeasons([](Season k) { return BroadTree(k).pic; }), 0, 34);
    s.Show(1, 1, InSeasons(Stump), 0, 34);
    for (int age = 1; age < 3; age++)
        s.Show(age + 1, age + 1, InSeasons([&](Season k) { return YoungTree(k, age).pic; }), 0, 34);
}

// Built like the tree, with shadows below and the plant in a second layer. Only frames 0 and 3
// have a shadow, from growth 3 and 2.
void Bamboos(SpriteSet& s) {
    s.Start(14, "bamboo"), Depth(s, 4, FLOOR), s.Layer();
    s.Shadow(0, 0, Bamboo(Spring, 3).shadow, 0, 34),
        s.Shadow(3, 3, Bamboo(Spring, 2).shadow, 0, 34);
    Depth(s, 4, 15), s.Layer();
    // (f + 3) % 4 turns frames 0, 1, 2, 3 into growth 3, 0, 1, 2: full height first, then felled
    // and growing again.
    for (int f = 0; f < 4; f++)
        s.Show(f, f, InSeasons([&](Season k) { return Bamboo(k, (f + 3) % 4).pic; }), 0, 34);
}

void Mines(SpriteSet& s, int number, const char* name, bool gold) {
    s.Start(number, name), s.Layer();
    for (int f = 0; f < 2; f++)
        s.Show(f, f, InSeasons([&](Season k) {
                   // In winter Mine draws the snow itself, so InSeason is given Spring and does
                   // not apply its winter look on top. Other seasons are passed on as they are.
                   return InSeason(Mine({.turned = f == 1, .snow = k == Winter}, gold).pic,
                                   k == Winter ? Spring : k);
               }),
               0, 22);
}

// The floor and the near rail come from the same BridgeParts but go into two layers, the rail at
// depth 20 and the floor at FLOOR, so that they can be sorted apart. Frame 1 is the bridge turned
// the other way.
void Bridges(SpriteSet& s) {
    s.Start(31, "bridge");
    for (bool near : {false, true}) {
        Depth(s, 2, near ? 20 : FLOOR), s.Layer();
        for (int f = 0; f < 2; f++)
            s.Show(f, f, InSeasons([&](Season k) {
                       const Bridge b = BridgeParts({.turned = f == 1, .snow = k == Winter});
                       return near ? b.rail.pic : b.floor.pic;
                   }),
                   0, 12);
    }
}

const SetPart VILLAGE{
    "season_chip", [](SpriteSet& s) {
        // The yard is laid on the lawn once, before the seasons are applied, so both change
        // together.
        Canvas bare = Grass(Lawn);
        bare.Draw(Yard(), 0, 0);
        s.Start(2, "bare_ground"), Ground(s, 1, [&](int, Season k) { return InSeason(bare, k); });
        s.Start(3, "grass"), Ground(s, GROWTHS, [](int f, Season k) {
            // The frame number stays the same all year while its plant changes. Daisies become
            // sunflowers in summer, fallen leaves in autumn and plain lawn in winter; pinks do the
            // same with morning glories. Tall grass turns into bulrushes in summer only.
            const bool blooms = f == Daisies || f == Pinks;
            if (k == Summer)
                f = f == Daisies     ? Sunflowers
                    : f == Pinks     ? MorningGlories
                    : f == TallGrass ? Bulrushes
                                     : f;
            if (blooms && k == Autumn) f = FallenLeaves;
            if (blooms && k == Winter) f = Lawn;
            return InSeason(Grass(f), k);
        });
        Trees(s), Bamboos(s);
        s.Start(5, "road"), s.Layer();
        for (int f = 0; f < 16; f++)
            s.Show(f, f, InSeasons([&](Season k) { return InSeason(Road(f), k); }), 0, 0);
        s.Start(6, "river"),
            Ground(s, 41, [](int f, Season k) { return InSeason(RiverBank(f), k); });
        Standing(s, 40, "cherry_tree", CherryTree);
        s.Start(51, "land_fence"), s.Layer();
        for (int f = 0; f < 16; f++)
            s.Show(f, f, InSeasons([&](Season k) { return Fence(SidesOf(f), k == Winter).pic; }), 0,
                   10);
        s.Start(7, "slope"),
            Ground(
                s, 12, [](int f, Season k) { return InSeason(SlopedGrass(f), k); }, 15);
        // These continue the slope, whose frames 0 to 11 were just added, so no other Start may
        // come between.
        for (int f = 0; f < 4; f++) s.ShowTight(12 + f, HalfCell(f), 0, 15);
        Mines(s, 10, "ore_mine", false), Mines(s, 11, "gold_mine", true);
        Building(s, 12, "rock", Rock), Building(s, 13, "bushes", Bushes);
        Standing(s, 41, "stone_lantern", StoneLantern), Standing(s, 42, "well", Well);
        s.Start(43, "flower_bed"), s.Layer(), s.Show(0, 0, InSeasons(FlowerBed), 0, 6);
        Bridges(s);
        s.Start(127, "drum_stage"), Depth(s, DRUM_FRAMES, FLOOR), s.Layer();
        // One shadow lasts through all frames, since only the layer above it is animated.
        s.Shadow(0, DRUM_FRAMES - 1, DrumStage(0, false).shadow, 0, 20);
        Depth(s, DRUM_FRAMES, 15), s.Layer();
        for (int f = 0; f < DRUM_FRAMES; f++)
            s.Show(f, f, InSeasons([&](Season k) { return DrumStage(f, k == Winter).pic; }), 0, 20);
        Standing(s, 128, "fireworks_maker", Mortar);
        s.Start(150, "gate");
        // The far half of the gate is added first and the near half after it. Each has its own
        // marker, with 5 for the far and 40 for the near one, in a layer before the picture.
        for (bool near : {false, true}) {
            s.Layer(), s.Marker(0, 1, -9, 0, near ? 40 : 5), s.Layer();
            for (int f = 0; f < 2; f++)
                s.Show(f, f, InSeasons([&](Season k) {
                           // Frame 1 is the same gate mirrored; snow is part of the drawing, so
                           // InSeason is not needed.
                           const Gate g = GateParts(k == Winter);
                           const Canvas& c = near ? g.near.pic : g.far.pic;
                           return f ? c.Mirrored() : c;
                       }),
                       0, 40);
        }
        // This comes last because each number in the list must have been defined above.
        for (int number : {4, 10, 11, 12, 13, 14, 31, 40, 41, 42, 51, 128}) s.Repeat(number);
    }};
}  // namespace
}  // namespace art
