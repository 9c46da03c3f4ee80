/*
 * Builds each shop as a small solid model and turns it into a sprite. A function fills a Model
 * with boxes, walls and roofs on a cell about 30 units square, stamps props beside it, then has
 * Finish draw it as `k` asks and Signed set the emblem on the result. Surfaces are textures:
 * functions from a Spot on the wall to a ramp and a tone in it, which On lays over one another.
 * Nothing is shared between the shops but the helpers at the top.
 */
#include "shops.h"

#include "parts.h"

namespace art {
using namespace tex;
using namespace ramp;

namespace {
// An opening with goods on two shelves.
Texture Shelves(Ramp goods) {
    // Captures by value, since the texture is called after this function has returned. Boards lie
    // on every fifth row, with goods three rows high and three columns wide between them; the
    // fourth column and the row under the next board stay dark. Neighbouring goods differ in tone:
    // columns 0 to 2 get 2, columns 4 to 6 get 3.
    return [=](Spot s) {
        if (s.u == 0 || s.u == s.w - 1) return Texel{WOOD, 2};
        if (s.v % 5 == 0) return Texel{WOOD, 3};
        const int k = s.v % 5;
        if (k > 0 && k < 4 && s.u % 4 != 3) return Texel{goods, k == 3 ? 3 : 2 + (s.u / 4 % 2)};
        return Texel{DARK_WOOD, 0};
    };
}
// A cloth roof over the front.
void Awning(Model& m, double x0, double x1, double y, double z, Texture t) {
    // Five units deep, with the same cloth for the surface and its edge.
    m.Shed({x0, y, x1, y + 5, z, .6, 1, t, t, nullptr});
}
// Tiles in rows of their own colour, on a roof over the whole cell.
Model::Roof Tiled(Ramp r, double z, double pitch = 1, Texture gable = Plain(PLASTER, 5)) {
    // Reaches from 1 to 29 both ways, so walls that stand from 4 to 26 get eaves of three units.
    return {1, 1, 29, 29, z, pitch, 2, Tiles(r), TileEdge(r), gable, 3, Plain(WOOD, 5)};
}
}  // namespace

// No more than a roof on posts, and a parasol over the bench.
Sprite TeaHouse(Make k) {
    constexpr Ramp tea = "GHBCDE";
    Model m;
    m.Box(3, 3, 26, 25, 0, 2, Plain(WOOD, 2), Plain(STRAW, 4));
    m.Walls(4, 4, 24, 20, 2, 15, On(Timber(Plaster(), 18), 2, 0, 16, 11, Curtain(tea)),
            On(Timber(Plaster(), 14), 3, 3, 10, 7, Shoji()));
    // The posts stand on the floor, whose top is at 2, and end at 14, just under the roof at 15.
    for (double x : {3., 24.}) m.Box(x, 23, x + 2, 25, 2, 14, Plain(RED, 3), Plain(RED, 4));
    m.Hip({1, 1, 28, 27, 15, .5, 2, Tiles(tea), TileEdge(tea), nullptr});
    m.Stamp(Prop("bench"), {17, 30, 0}), m.Stamp(Prop("umbrella"), {27, 31, 0});
    return Signed(Finish(m, k, 60, 60, 0, 30), "skewer", 30, -2, 'G');
}

// Two storeys, with the bedding aired over the gallery.
Sprite Inn(Make k) {
    constexpr Ramp plum = "aVVW78";
    const Texture rooms = On(On(Timber(Plaster(), 18), 3, 4, 6, 7, Shoji()), 11, 4, 6, 7, Shoji());
    auto bedding = [](Ramp r) {
        // The top two rows are white and the rest takes the colour. `r` is captured by value
        // because the texture outlives the call.
        return [=](Spot s) { return s.v > s.h - 3 ? Texel{PLASTER, 5} : Texel{r, 3}; };
    };
    Model m;
    m.Walls(3, 3, 27, 27, 0, 13,
            On(On(Timber(Plaster(), 22), 4, 0, 11, 11, Curtain(PURPLE)), 17, 3, 5, 7, Lattice()),
            On(Timber(Plaster(), 11), 3, 3, 7, 7, Shoji()));
    // The gallery floor juts out two units beyond the walls below. The upper walls stand four
    // units back from its edge, which leaves room for the rail.
    m.Box(1, 1, 29, 29, 12, 14, Plain(WOOD, 2), Plain(WOOD, 3));
    m.Walls(5, 5, 25, 25, 14, 27, rooms, rooms);
    // A bar along the top and a post every third column; the empty Texel leaves the gaps open.
    const Texture rail = [](Spot s) {
        return s.v == s.h - 1 || s.u % 3 == 0 ? Texel{RED, 3} : Texel{};
    };
    m.Walls(1, 1, 29, 29, 14, 18,
            On(On(rail, 4, 0, 8, 4, bedding(WATER)), 15, 0, 8, 4, bedding(GOLD)), rail);
    m.Hip({2, 2, 28, 28, 27, .5, 2, Tiles(plum), TileEdge(plum), nullptr});
    for (double x : {4., 24.}) m.Stamp(Prop("lantern.white"), {x, 31, 3});
    return Signed(Finish(m, k, 60, 68, 0, 38), "bed", 30, -7, 'S');
}

// A counter under a long red curtain, its gable to the road.
Sprite Eatery(Make k) {
    Model m;
    m.Walls(4, 4, 26, 26, 0, 15, On(Timber(Plaster(), 20), 2, 0, 18, 13, Curtain(RED)),
            On(Timber(Plaster(), 20), 6, 4, 10, 7, Shoji()));
    m.GableY(Tiled("hi1233", 14, .5));
    // The counter starts at 26, where the front wall ends, and stays under the eaves, which reach
    // 29.
    m.Box(6, 26, 20, 29, 0, 4, Plain(WOOD, 3), Plain(WOOD, 4));
    m.Stamp(Prop("lantern"), {3, 31, 4}), m.Stamp(Prop("hotpot"), {29, 29, 0});
    return Signed(Finish(m, k, 60, 62, 0, 32), "bowl", 30, -1, 'x');
}

// A fairground tent.
Sprite Souvenirs(Make k) {
    const Texture cloth = Stripes(WATER, PAPER);
    Model m;
    m.Walls(4, 4, 26, 26, 0, 14, Shelves(GOLD), Shelves(BLOSSOM));
    m.Hip({1, 1, 29, 29, 14, 1, 3, cloth, cloth, nullptr});
    m.Stamp(Prop("daruma"), {27, 31, 0}), m.Stamp(Prop("pinwheel"), {5, 32, 0});
    return Signed(Finish(m, k, 60, 62, 0, 32), "gift", 30, -5, 'T');
}

// Dark and crooked, with a wing that was added later.
Sprite Antiques(Make k) {
    constexpr Ramp moss = "aGHAB^";
    Model m;
    // The main house ends at 19 and the lower wing begins there, so move both together.
    m.Walls(4, 4, 26, 19, 0, 19, Timber(Boards(DARK_WOOD, 3), 20),
            On(Clapboard(DARK_WOOD, 3), 4, 7, 8, 7, Lattice()));
    m.Hip({1, 1, 29, 22, 18, 1, 2, Tiles(moss), TileEdge(moss), Plain(WOOD, 2)}, 5);
    m.Walls(4, 19, 19, 27, 0, 11, On(Boards(DARK_WOOD, 3), 3, 0, 10, 10, Curtain("isTUVW")),
            Clapboard(DARK_WOOD, 3));
    m.Shed({2, 19, 21, 29, 10, .5, 2, Tiles(moss), TileEdge(moss), nullptr});
    m.Stamp(Prop("vase.gold"), {24, 28, 0}), m.Stamp(Prop("screen"), {30, 18, 0});
    // The emblem sits three columns to one side of the middle, 30, and changes sides when the
    // house is turned.
    return Signed(Finish(m, k, 60, 62, 0, 32), "curios", k.turned ? 27 : 33, -5, '3');
}

// One slope, and lengths of cloth that dry on a frame beside it.
Sprite Draper(Make k) {
    auto length = [](Ramp r) {
        return [=](Spot s) {
            // White dots fall on odd columns only, five rows apart and shifted from column to
            // column: u 1 has them at v 4, 9 and 14, u 3 at v 2, 7 and 12.
            return (s.v + s.u) % 5 == 0 && s.u % 2 ? Texel{PAPER, 5} : Texel{r, 4};
        };
    };
    Model m;
    m.Walls(4, 4, 25, 25, 0, 15, On(Timber(Plaster(), 19), 2, 0, 17, 13, Curtain(INDIGO)),
            Plaster());
    // A single slope leaves a wedge open above the side wall. This fills it: one row higher for
    // every three columns, up to seven rows at the far end.
    m.WallX(25, 4, 25, 15, 22, [](Spot s) { return s.v * 3 < s.u ? Texel{PLASTER, 5} : Texel{}; });
    m.Shed({2, 3, 26, 28, 14, .4, 2, Tiles("aSSTUw"), TileEdge("aSSTUw"), nullptr});
    // The pole lies at height 19 to 20, so the cloths below it all end at 19.
    m.Box(28, 2, 29, 27, 19, 20, Plain(WOOD, 3), Plain(WOOD, 4));
    m.WallX(29, 20, 26, 2, 19, length(GOLD)), m.WallX(29, 12, 18, 4, 19, length(BLOSSOM));
    m.WallX(29, 4, 10, 2, 19, length(WATER));
    m.Stamp(Prop("bolts"), {14, 31, 0});
    return Signed(Finish(m, k, 60, 62, 0, 32), "kimono", k.turned ? 27 : 33, -4, '&');
}

// Small and dainty: two roofs, one above the other.
Sprite Ornaments(Make k) {
    Model m;
    m.Walls(5, 5, 25, 25, 0, 14, On(Timber(Plaster(), 18), 3, 0, 12, 12, Curtain(BLOSSOM)),
            On(Timber(Plaster(), 18), 5, 4, 9, 7, Shoji()));
    m.Hip({2, 2, 28, 28, 13, .5, 2, Tiles(BLOSSOM), TileEdge(BLOSSOM), nullptr});
    m.Walls(10, 10, 20, 20, 15, 21, Plain(PLASTER, 5), Plain(PLASTER, 5));
    m.Hip({7, 7, 23, 23, 21, .5, 1, Tiles(BLOSSOM), TileEdge(BLOSSOM), nullptr});
    m.Stamp(Prop("mirror"), {24, 29, 0});
    return Signed(Finish(m, k, 60, 62, 0, 32), "comb", 30, -6, 'V');
}

// A forge of stone around a furnace of clay, which grows narrower towards its mouth.
Sprite Blacksmith(Make k) {
    const Texture hearth = [](Spot s) {  // fire in a dark room
        // The fire is a cone, highest in the middle. For a width of 16, column 8 burns eight rows
        // high: four in the brightest tone, two in the next and two dim. Further than eight
        // columns out, `high` is not positive and no fire is drawn.
        const int a = std::abs(s.u - s.w / 2), high = 8 - a;
        if (s.v < high) return Texel{GOLD, s.v < high - 4 ? 5 : s.v < high - 2 ? 4 : 2};
        return Texel{DARK_WOOD, a < 6 && s.v < high + 3 ? 2 : 0};
    };
    const Texture stone = Stones(3), clay = Clapboard("hxXXY0", 3, 6);
    const Texture glow = [](Spot s) {
        return s.u > 0 && s.v > 0 && s.u < s.w - 1 && s.v < s.h - 1 ? Texel{GOLD, 2}
                                                                    : Texel{RED, 1};
    };
    Model m;
    m.Walls(4, 4, 26, 26, 0, 15, On(stone, 2, 0, 16, 13, hearth), stone);
    m.GableX(Tiled("aa*bcd", 14, .5, stone));
    // Turning the house swaps the two coordinates; the three blocks below are all placed around
    // this point.
    const double x = k.turned ? 20 : 25, y = k.turned ? 25 : 20;  // where the smoke rises
    // The blocks shrink from 8 to 6 to 4 units across, each starting at the height where the last
    // one ends.
    m.Box(x - 4, y - 5, x + 4, y + 4, 0, 17, On(clay, 2, 1, 4, 5, hearth), Plain("hxXXY0", 3));
    m.Box(x - 3, y - 3, x + 3, y + 3, 17, 24, clay, Plain("hxXXY0", 3));
    m.Box(x - 2, y - 2, x + 2, y + 2, 24, 30, clay, glow);
    return Signed(Finish(m, k, 60, 62, 0, 32), "sword", k.turned ? 37 : 23, -3, 'x');
}

// Tall and narrow, all shelves.
Sprite Bookshop(Make k) {
    constexpr Ramp teal = "GHA_|P";
    Model m;
    m.Walls(4, 7, 26, 23, 0, 19, On(Timber(Plaster(), 20), 3, 0, 16, 11, Curtain("sNOPQR")),
            On(Timber(Plaster(), 14), 1, 1, 14, 15, Shelves("hjT&g3")));
    m.GableX({1, 4, 29, 26, 18, 1, 2, Tiles(teal), TileEdge(teal), Plain(PLASTER, 5), 3,
              Plain(WOOD, 5)});
    // The awning starts at 23, the front wall's own line, and hangs at 10, just below the
    // curtain's upper edge.
    Awning(m, 4, 26, 23, 10, Stripes(teal, PAPER));
    m.Stamp(Prop("scrolls"), {25, 30, 0});
    return Signed(Finish(m, k, 60, 62, 0, 32), "book", 30, -7, 'S');
}

}  // namespace art
