/*
 * Builds most houses in the same way: a Model gets walls, boxes and roofs on a cell of 30 x 30
 * ground units, props and trees are stamped on it, and Finish makes the Sprite for the given Make.
 * Walls carry textures, functions that give a tone for a spot on the face, and On lays a door or
 * window over part of another texture. Baked, Slates and FinishWorkshop hold what a family of
 * houses shares. Workplaces get their sign from Branded, after Finish. Burnt houses, the miners'
 * yard and the tea field also draw directly on the canvas.
 */
#include "houses.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "../kit/foliage.h"
#include "ground.h"
#include "parts.h"

namespace art {
using namespace tex;
using namespace ramp;

namespace {
constexpr Ramp WORK = "hijXXY";  // baked tiles, quieter than any shop
// Workshops stand wall to wall: each look has tiles of its own.
constexpr Ramp CLAY = "hnIJJK", UMBER = "ahiijk", ROSE = "hxXXYY";
// The corners span the roof, not the walls, and callers let it reach further: 1 to 29 over walls
// from 4 to 26.
Model::Roof Baked(Ramp r, double x0, double y0, double x1, double y1, double z) {
    return {x0, y0, x1, y1, z, .5, 2, Tiles(r), TileEdge(r), Plain(PLASTER, 5), 3, Plain(WOOD, 5)};
}
const Texture HUT = Timber(Plaster(), 18);
const Texture PLANK_FRONT = On(On(Boards(), 4, 0, 9, 12, Door()), 15, 6, 5, 6, Lattice());

// As high as a door, for gardens.
Canvas GardenTree(bool pine, Season now) {
    // Indexed by the season, so the order has to be that of Season. A pine does not use it and
    // changes only in winter.
    constexpr Ramp crown[] = {LEAF, SUMMER_LEAF, MAPLE, SNOW_LEAF};
    Canvas wood(18, 20), leaves(18, 20);
    Limb(wood, 9, 19, 8, 9, 3, 2);
    if (pine)
        Cushions(leaves, {{8, 10, 4, 4, -1}, {12, 12, 5, 2.5}, {5, 9, 5, 2.5}, {10, 5, 5, 3}},
                 now == Winter ? SNOW_PINE : ramp::PINE);
    else Crown(leaves, {{5, 9, 4, 4}, {12, 9, 4, 4}, {9, 6, 5, 5}}, crown[now]);
    // Trunk and crown are outlined apart before they are joined, so a line also runs where the
    // crown covers the trunk.
    wood.Outline('h'), leaves.Outline(!pine && now == Autumn ? 'h' : 'G'), wood.Draw(leaves, 0, 0);
    return wood;
}
}  // namespace

// Lower and longer, with a heap of firewood.
Sprite LongHut(Make k) {
    Model m;
    m.Walls(3, 6, 27, 22, 0, 13, On(On(HUT, 4, 0, 9, 11, Door()), 15, 4, 6, 6, Lattice()),
            On(HUT, 4, 4, 8, 6, Shoji()));
    m.GableX({0, 3, 30, 25, 13, 1.2, 3, Thatch(), ThatchEdge(), Boards(), 3, ThatchEdge()});
    StrawRidge(m, 0, 30, 14, 27);
    m.Box(17, 25, 28, 29, 0, 5, Logs(), Plain(WOOD, 4));
    // The last number is the height less 30: the rows of the picture above the ground cell, here
    // 58 - 30 = 28. Whoever makes a house taller changes both.
    return Finish(m, k, 60, 58, 0, 28);
}

// Its gable to the road, and radishes drying on a pole.
Sprite GabledHut(Make k) {
    Model m;
    m.Walls(3, 5, 21, 26, 0, 12, On(Boards(), 5, 0, 9, 11, Door()), On(HUT, 8, 4, 9, 6, Shoji()));
    m.GableY({0, 2, 24, 29, 12, 1.2, 3, Thatch(), ThatchEdge(), On(Boards(), 6, 2, 6, 3, Lattice()),
              3, ThatchEdge()});
    m.Stamp(Prop("radishes"), {29, 19, 0});
    return Finish(m, k, 60, 58, 0, 28);
}

// Half of its cell is garden.
Sprite GardenHut(Make k) {
    Model m;
    m.Walls(4, 4, 26, 18, 0, 12, On(On(HUT, 3, 0, 9, 11, Door()), 14, 4, 6, 6, Shoji()),
            On(HUT, 3, 4, 8, 6, Lattice()));
    m.Hip({1, 1, 29, 21, 12, 1.2, 3, Thatch(), ThatchEdge(), Plain(WOOD, 2)}, 4);
    m.Box(4, 28, 15, 29, 0, 5, Boards(STRAW, 3, 3), Plain(STRAW, 5));
    m.Stamp(GardenTree(false, k.now), {25, 27, 0});
    return Finish(m, k, 60, 58, 0, 28);
}

// Pale cedar under stones; workshops have the red roofs, and shops are to stand above them all.
Sprite PlankHouse(Make k) {
    constexpr Ramp cedar = "hiIJKL";
    Model m;
    m.Walls(4, 4, 26, 26, 0, 15, PLANK_FRONT, On(Clapboard(), 6, 6, 10, 6, Shoji()));
    m.GableX({1, 1, 29, 29, 14, .7, 2, Shingles(true, cedar), Plain(WOOD, 3), Boards(), 3,
              Plain(WOOD, 5)});
    BoardRidge(m, 1, 29, 15, 24);
    return Finish(m, k, 60, 62, 0, 32);
}

// Its gable to the road, with firewood at the wall.
Sprite GabledPlankHouse(Make k) {
    Model m;
    m.Walls(3, 4, 25, 26, 0, 14, PLANK_FRONT, On(Clapboard(), 11, 6, 7, 5, Shoji()));
    m.GableY({1, 1, 27, 29, 13, .7, 2, Shingles(true, "hIJKLM"), Plain(WOOD, 3), Boards(), 3,
              Plain(WOOD, 5)});
    m.Box(25, 14, 29, 25, 0, 7, Logs(), Plain(WOOD, 4));
    return Finish(m, k, 60, 62, 0, 32);
}

// A porch before a roof of bark, and a vegetable patch.
Sprite PorchedPlankHouse(Make k) {
    constexpr Ramp bark = "hnnopp";
    Model m;
    m.Walls(3, 3, 27, 20, 0, 15, PLANK_FRONT, On(Clapboard(), 5, 6, 8, 5, Shoji()));
    m.Hip({1, 1, 29, 23, 14, .8, 2, Shingles(true, bark), Plain(WOOD, 3), nullptr});
    // The posts are 8 high because the roof of the porch starts at 8; the two numbers change
    // together.
    for (double x : {3., 15.}) m.Box(x, 25, x + 1, 26, 0, 8, Plain(WOOD, 3), Plain(WOOD, 4));
    m.Shed({2, 20, 17, 27, 8, .4, 1, Shingles(false, bark), Plain(WOOD, 3), nullptr});
    m.Stamp(Prop("radishes"), {26, 27, 0});
    return Finish(m, k, 60, 62, 0, 32);
}

// With a pine at the corner.
Sprite GardenPlankHouse(Make k) {
    Model m;
    m.Walls(3, 4, 27, 20, 0, 15, PLANK_FRONT, On(Clapboard(), 4, 6, 9, 6, Shoji()));
    m.GableX({1, 2, 29, 23, 14, .8, 2, Shingles(true, "hijklm"), Plain(WOOD, 3), Boards(), 3,
              Plain(WOOD, 5)});
    BoardRidge(m, 1, 29, 12.5, 23);
    m.Stamp(GardenTree(true, k.now), {27, 26, 0});
    return Finish(m, k, 60, 62, 0, 32);
}

// Homes under slate are low and quiet: there are dozens of them, and shops and people have to be seen among them.
// Their roofs are of one family, but no two neighbours have the same outline.
namespace {
constexpr Ramp SLATE = "stucdv", DARK_SLATE = "astucd", ASH = "*bccdd";
const Texture HOME = Timber(Plaster(), 20);

// Like Baked, except that barge is set by name: the field before it keeps its default here, where
// Baked gives 3.
Model::Roof Slates(Ramp r, double x0, double y0, double x1, double y1, double z) {
    Model::Roof roof{x0, y0, x1, y1, z, .6, 2, Tiles(r), TileEdge(r), Plain(PLASTER, 5)};
    roof.barge = Plain(WOOD, 5);
    return roof;
}
}  // namespace

Sprite GardenHouse(Make k) {
    Model m;
    m.Walls(3, 3, 27, 19, 0, 13, On(On(HOME, 3, 0, 9, 11, Door()), 14, 3, 7, 6, Shoji()),
            On(HOME, 4, 4, 8, 6, Shoji()));
    m.GableX(Slates(SLATE, 1, 1, 29, 22, 12)), TileRidge(m, 1, 29, 11.5, 19);
    m.Box(3, 28, 15, 29, 0, 5, Boards(WOOD, 3, 3), Plain(WOOD, 5));
    m.Stamp(GardenTree(true, k.now), {25, 27, 0});
    return Finish(m, k, 60, 62, 0, 32);
}

// With a yard for the laundry between its wings.
Sprite WingedHouse(Make k) {
    Model m;
    m.Walls(4, 4, 26, 17, 0, 13, HOME, On(HOME, 3, 4, 7, 6, Shoji()));
    // The wing begins at 15, two units inside the main house, which ends at 17, and the roofs
    // overlap from 12 to 19. Without that a gap would open between the two parts.
    m.Walls(4, 15, 15, 27, 0, 12, On(HOME, 1, 0, 8, 10, Door()), On(HOME, 2, 4, 6, 5, Shoji()));
    m.GableX(Slates(ASH, 2, 2, 28, 19, 13)), m.GableY(Slates(ASH, 2, 12, 17, 29, 12));
    m.Stamp(Prop("laundry"), {25, 26, 0});
    return Finish(m, k, 60, 62, 0, 32);
}

Sprite HippedHouse(Make k) {
    Model m;
    m.Walls(4, 4, 26, 26, 0, 13, On(On(HOME, 3, 0, 9, 12, Door()), 14, 4, 6, 6, Lattice()),
            On(HOME, 5, 4, 12, 7, Shoji()));
    m.Hip(Slates(DARK_SLATE, 2, 2, 28, 28, 13));
    m.Stamp(Prop("barrel"), {29, 12, 0}), m.Stamp(Prop("pots"), {29, 22, 0});
    return Finish(m, k, 60, 62, 0, 32);
}

// Its gable to the road, and a tree at the corner.
Sprite GabledHouse(Make k) {
    Model m;
    m.Walls(3, 4, 20, 26, 0, 13, On(HOME, 4, 0, 9, 12, Door()), On(HOME, 9, 4, 9, 7, Shoji()));
    m.GableY(Slates(SLATE, 1, 2, 23, 29, 12));
    m.Stamp(GardenTree(false, k.now), {29, 22, 0});
    return Finish(m, k, 60, 62, 0, 32);
}

namespace {
// What the old fire left: one wall, the stump of another, charred beams, and ash that green grows into.
Sprite Burnt(Make k, bool beams) {
    constexpr Ramp COAL = "aahhij";
    const Texture side = Plain(COAL, 2), top = Plain(COAL, 4);
    // high tells how much is left standing, one entry for three units of length. Both walls are 20
    // long, so the last index is 19 / 3 = 6; a longer wall needs more entries.
    auto wall = [](std::array<int, 7> high, int window) {  // every three pixels
        return [=](Spot s) {
            // How far the spot lies below the broken edge: negative is air, 0 and 1 are charred.
            // Where 14 units stand and no window is near, v = 13 leaves 1 and is coal, while v = 8
            // leaves 6 and is plaster.
            const int up = high[size_t(s.u / 3)] - s.v;
            const int u = s.u - window, v = s.v - 5;
            if (up < 0 || (u >= 0 && u < 5 && v >= 0 && v < 5)) return Texel{};
            if (up < 2 || (u >= -1 && u < 6 && v >= -1 && v < 6)) return Texel{COAL, 2};
            if (s.v < 2) return Texel{STONE, 3};
            return up < 3 + s.u / 2 % 2 ? Texel{STONE, 3} : Texel{PLASTER, 5};
        };
    };
    Model m;
    auto beam = [&](double x0, double y0, double x1, double y1, double z0, double z1) {
        m.Box(x0, y0, x1, y1, z0, z1, side, top);
    };
    beam(4, 4, 6, 6, 0, 18);
    if (beams) {
        m.WallX(5, 5, 25, 0, 18, wall({5, 8, 14, 14, 14, 14, 14}, 10));
        // A window at 30 lies beyond the end of a wall of 20, so the stump has none.
        m.WallY(5, 25, 5, 0, 18, wall({2, 2, 3, 3, 4, 5, 7}, 30));
        beam(24, 4, 26, 6, 0, 13), beam(4, 24, 6, 26, 0, 9);
        beam(13, 9, 15, 24, 0, 2), beam(9, 18, 24, 20, 2, 4);
    } else {
        m.WallX(5, 5, 25, 0, 18, wall({2, 2, 3, 3, 4, 5, 7}, 30));
        m.WallY(5, 25, 5, 0, 18, wall({5, 8, 14, 14, 14, 14, 14}, 10));
        beam(24, 4, 26, 6, 0, 6), beam(4, 24, 6, 26, 0, 11);
        beam(20, 10, 22, 24, 0, 2), beam(10, 16, 23, 18, 2, 4);
    }
    const Sprite ruin = Finish(m, k, 60, 50, 0, 20);
    const char* ground = k.snow ? "{][~" : "bcde";
    const Canvas floor = Diamond(30, [=](int x, int y) {
        // Without the sine, d is 15 at the rim of the diamond. Beyond 13 the floor stays clear,
        // which leaves a ragged strip for the ground below it. The index into ground rises to 3 in
        // the middle of the ash.
        const double d = std::abs(x - 29.5) / 2 + std::abs(y - 14.5) + std::sin(x * .7) * .8,
                     ash = std::hypot((x - 31) / 2., y - 16.);
        return d > 13 ? '.' : ground[d > 12 ? 0 : ash < 3 ? 3 : ash < 5 ? 2 : 1];
    });
    // Put together anew, because the floor is no part of the model: the shadow is taken over, then
    // come floor, ruin and weeds, each over the one before.
    Sprite s{Canvas(60, 50), ruin.shadow, 0, 20};
    s.pic.Draw(floor, 0, 20), s.pic.Draw(ruin.pic, 0, 0);
    const Canvas weed = InSeason(Pixels("..E..E.\nE.EC.E.\nECCE.EC\n.CCECC.\n..BCB.."), k.now);
    for (auto [x, y] : {std::pair{8, 33}, {43, 35}, {27, 43}}) s.pic.Draw(weed, x, y);
    return s;
}
}  // namespace

Sprite BurntHouse(Make k) { return Burnt(k, true); }
Sprite BurntWalls(Make k) { return Burnt(k, false); }

Sprite RuinedHouse(Make k) {
    // Boards are missing, and so is the roof where the wind got under it.
    auto holes = [](Texture t, int seed) {
        // Wraps a texture in another one. Blocks of 4 x 5 are numbered 0 to 6, and those with 0
        // turn dark; as 5 and 7 have no common factor, that is every seventh block along a row.
        // seed shifts the pattern, so that the walls differ. Texture and seed are captured by
        // value, because the result outlives this call.
        return [=](Spot s) {
            const int a = (s.u / 4 * 5 + s.v / 5 * 3 + seed) % 7;
            return a == 0 ? Texel{DARK_WOOD, 0} : t(s);
        };
    };
    auto torn = [](Texture t) {
        return [=](Spot s) {
            // An oval around (19, 9), about 8 to each side and 5 up and down, and a torn corner
            // besides. Inside both, each fifth column is lighter, like rafters.
            const int u = s.u - 19, v = s.v - 9;
            return u * u / 2 + v * v < 34 || (s.u < 8 && s.v > 16 + s.u)
                       ? Texel{DARK_WOOD, s.u % 5 == 0 ? 3 : 0}
                       : t(s);
        };
    };
    constexpr Ramp gray = "hbcdee";
    Model m;
    m.Walls(4, 4, 26, 26, 0, 15, On(holes(Boards(gray), 2), 6, 0, 8, 11, Dark()),
            holes(Clapboard(gray), 4));
    m.GableX({1, 1, 29, 29, 14, 1, 2, torn(Shingles(false, "hbnc^d")), Plain(gray, 3),
              holes(Boards(gray), 1), 3, Plain(gray, 4)});
    const Canvas weed = Plant(0);
    m.Stamp(weed, {27, 24, 0}), m.Stamp(weed, {10, 29, 0});
    return Finish(m, k, 60, 62, 0, 32);
}

// Black boards below, plaster above, and casks all around.
Sprite Brewery(Make k) {
    constexpr Ramp lees = "hxy6X7";
    // As wide as the wall, 26 - 4 = 22, so that the boards cover its lower 9 units from end to
    // end.
    const Texture wall = On(Plaster(), 0, 0, 22, 9, Boards("aa*bcd", 3));
    Model m;
    m.Walls(4, 4, 26, 26, 0, 16, On(wall, 3, 0, 9, 12, Door()), wall);
    m.GableY({1, 1, 29, 29, 15, .5, 2, Tiles(lees), TileEdge(lees), Plain(PLASTER, 5), 3,
              Plain(WOOD, 5)});
    SmokeVent(m, k, lees);
    m.Stamp(Prop("tub"), {22, 30, 0}), m.Stamp(Prop("barrel"), {30, 22, 0});
    m.Stamp(Prop("barrel"), {30, 13, 0});
    // The sign goes on the finished picture, so its column has to follow k.turned here: 18 becomes
    // 60 - 18 = 42.
    return Branded(Finish(m, k, 60, 64, 0, 34), "flask", k.turned ? 42 : 18, 7);
}

namespace {
// The workshop with a storey more and a wheel that drives it.
Sprite Mill(Make k, Ramp tiles, bool across) {
    // The face is 20 x 20, so the spot is clear beyond 10 from the middle and rim beyond 7.5. A
    // spoke is where the spot is close to an axis or to a diagonal, which makes eight of them.
    const Texture wheel = [](Spot s) {
        const double a = s.u + .5 - s.w / 2., b = s.v + .5 - s.h / 2., r = std::hypot(a, b);
        const bool spoke =
            std::min({std::abs(a), std::abs(b), std::abs(std::abs(a) - std::abs(b))}) < .9;
        return r > s.w / 2.                  ? Texel{}
               : r > s.w / 2. - 2.5 || spoke ? Texel{WOOD, 5}
                                             : Texel{WOOD, 0};
    };
    Model m;
    m.Walls(3, 3, 27, 27, 0, 15, On(Timber(Plaster(), 22), 4, 0, 16, 13, Curtain(WORK)),
            Timber(Plaster(), 22));
    m.Hip({0, 0, 28, 30, 14, .5, 2, Tiles(tiles), TileEdge(tiles), nullptr});
    m.Walls(7, 7, 21, 21, 16, 27, On(Timber(Plaster(), 12), 2, 4, 10, 5, Lattice()),
            Timber(Plaster(), 12));
    const Model::Roof roof = Baked(tiles, 4, 3, 24, 25, 26);
    across ? m.GableY(roof) : m.GableX(roof);
    SmokeVent(m, k, tiles);
    // A box one unit thick, with the wheel on its long side. The lower roof ends at 28, so the
    // wheel at 29 stands free of it.
    m.Walls(29, 3, 30, 23, 0, 20, nullptr, wheel);
    return Branded(Finish(m, k, 60, 64, 0, 34), "hammer", k.turned ? 42 : 18, 8);
}
}  // namespace

Sprite GreatWorkshop(Make k) { return Mill(k, WORK, false); }
Sprite ClayMill(Make k) { return Mill(k, CLAY, true); }
Sprite UmberMill(Make k) { return Mill(k, UMBER, false); }
Sprite RoseMill(Make k) { return Mill(k, ROSE, true); }

Sprite MinersHut(Make k) {
    const Texture stone = Stones(3);
    Model m;
    // y is negative throughout, so the hut stands in the next cell to the upper right. That is why
    // the picture is 90 wide: the corner of the roof at (24, -28) lies at column 30 + 24 + 28 =
    // 82.
    m.Walls(3, -26, 22, -5, 0, 14, On(stone, 5, 0, 10, 12, Dark()),
            On(stone, 7, 5, 7, 5, Lattice()));
    m.Hip({1, -28, 24, -3, 14, .5, 3, Shingles(false, "a*bcde"), Plain(STONE, 3), nullptr});
    m.Stamp(Prop("basket"), {27, -10, 0});
    return Branded(Finish(m, k, 90, 60, 0, 30), "pick", k.turned ? 8 : 52, -7);
}

Sprite MinersYard() {
    Sprite s{Canvas(60, 30), Canvas(60, 30), 0, 0};
    s.pic.Draw(Yard(), 0, 0);
    const Canvas gravel = Pixels("ef.\ndee"), stones = Pixels(".ee..\neffed\ndeedd");
    s.pic.Draw(gravel, 16, 16), s.pic.Draw(stones, 38, 12), s.pic.Draw(gravel, 30, 6),
        s.pic.Draw(stones, 22, 20);
    return s;
}

// An open shed, full of bales.
Sprite Porters(Make k) {
    const Texture canvas = Stripes("GHABCD", "GHABCD");
    const Texture bales = [](Spot s) {
        // A bale fills 5 of 6 columns and 3 of 4 rows, and the rest is the dark gap. The second
        // layer is shifted by 3, half a bale; column 2 is the cord, and above row 7 nothing is
        // stacked.
        const int u = (s.u + s.v / 4 % 2 * 3) % 6, v = s.v % 4;
        if (s.v > 7 || u == 5 || v == 3) return Texel{DARK_WOOD, 0};
        return u == 2 ? Texel{RED, 3} : Texel{STRAW, 3 + v / 2};
    };
    Model m;
    m.Walls(4, 4, 26, 24, 0, 15, On(Boards(), 2, 0, 18, 13, bales),
            On(Boards(), 2, 0, 16, 13, bales));
    m.GableY({1, 1, 29, 27, 14, .5, 2, canvas, Plain(PINE, 3), Boards(), 3, Plain(WOOD, 5)});
    m.Stamp(Prop("cart"), {14, 32, 0}), m.Stamp(Prop("sacks"), {28, 20, 0});
    return Branded(Finish(m, k, 60, 62, 0, 32), "cart", k.turned ? 42 : 18, 8);
}

namespace {
const Texture WORK_WALL = Timber(Plaster(), 20);
// Copies from WORK_WALL, which has to stand above it: within a file such objects are made from top
// to bottom.
const Texture WORK_FRONT = On(WORK_WALL, 4, 0, 14, 12, Curtain(WORK));

Sprite FinishWorkshop(Model& m, Make k, Ramp tiles) {
    // The vent has to be in the model before Finish draws it. It wears the tiles of the roof, so
    // callers pass the same ramp here as to Baked.
    SmokeVent(m, k, tiles);
    return Branded(Finish(m, k, 60, 62, 0, 32), "hammer", k.turned ? 42 : 18, 10);
}
}  // namespace

// Timber is stacked against the wall.
Sprite Workshop(Make k) {
    Model m;
    m.Walls(4, 4, 26, 26, 0, 14, WORK_FRONT, On(WORK_WALL, 7, 5, 9, 6, Shoji()));
    m.GableX(Baked(WORK, 1, 1, 29, 29, 13));
    m.Box(26, 5, 29, 20, 0, 5, Clapboard(WOOD, 4, 2), Plain(WOOD, 4));
    m.Stamp(Prop("basket"), {25, 30, 0});
    return FinishWorkshop(m, k, WORK);
}

Sprite HippedWorkshop(Make k) {
    Model m;
    m.Walls(4, 4, 26, 26, 0, 14, WORK_FRONT, On(WORK_WALL, 7, 5, 9, 6, Shoji()));
    m.Hip(Baked(CLAY, 1, 1, 29, 29, 13));
    m.Stamp(Prop("barrel"), {30, 13, 0}), m.Stamp(Prop("tub"), {28, 22, 0});
    m.Stamp(Prop("basket"), {25, 30, 0});
    return FinishWorkshop(m, k, CLAY);
}

Sprite GabledWorkshop(Make k) {
    Model m;
    m.Walls(4, 4, 26, 26, 0, 14, WORK_FRONT, On(WORK_WALL, 3, 0, 16, 11, Dark()));
    m.GableY(Baked(UMBER, 1, 1, 29, 29, 13));
    m.Stamp(Prop("wheel"), {29, 20, 0}), m.Stamp(Prop("pots"), {24, 30, 0});
    return FinishWorkshop(m, k, UMBER);
}

// Half of the work is done in front of it, under a roof of boards.
Sprite OpenWorkshop(Make k) {
    Model m;
    m.Walls(4, 4, 26, 19, 0, 14, WORK_FRONT, On(WORK_WALL, 3, 5, 9, 6, Shoji()));
    m.GableX(Baked(ROSE, 1, 1, 29, 21, 13));
    m.Box(5, 22, 25, 26, 0, 5, Plain(WOOD, 2), Plain(WOOD, 4));
    for (double x : {3., 25.}) m.Box(x, 26, x + 1, 27, 0, 8, Plain(WOOD, 3), Plain(WOOD, 4));
    // Starts at 20, one unit under the main roof, which ends at 21, and rests on posts as high as
    // its own 8.
    m.Shed({2, 20, 28, 28, 8, .4, 1, Shingles(), Plain(WOOD, 3), nullptr});
    return FinishWorkshop(m, k, ROSE);
}

Sprite TeaField(int frame, Season now) {
    // One picture for each frame from 0 to 3, a row taller each time; other frames have no
    // picture.
    static const Canvas bush[] = {Pixels(".HBBH.\nHBCBBH\nGHBHHG"),
                                  Pixels(".BCCB.\nHCCCBH\nHBCBBH\nGHBHHG"),
                                  Pixels(".CDDC.\nBCDDCB\nHCCCBH\nHBCBBH\nGHBHHG"),
                                  Pixels(".FEFE.\nEDEDED\nBCDDCB\nHCCCBH\nHBCBBH\nGHBHHG")};
    Sprite s = Tilled(now);
    const Canvas& c = bush[frame];
    for (int row = 0; row < 3; row++)
        for (int i = 0; i < 6; i++) {
            // From ground axes to the screen: x - y goes across, half of x + y goes down. The
            // first bush has x = 3.5 and y = 6, which gives column 27 and a left edge at 24.
            // Taking off c.h keeps the foot in place, so that taller bushes grow upwards. Rows are
            // drawn from back to front, and the nearer ones cover the others.
            const double x = 3.5 + i * 4.6, y = 6 + row * 9;
            s.pic.Draw(c, int(30 + x - y) - c.w / 2, int((x + y) / 2) + 9 - c.h);
        }
    // The swaps recolour the whole field, earth and bushes alike, and so wait until the last bush
    // is drawn.
    if (now == Autumn) s.pic = s.pic.Swapped("F4E3(^");
    if (now == Winter) s.pic = s.pic.Swapped("F[E[D]C{");
    return s;
}

}  // namespace art
