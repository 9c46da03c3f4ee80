// The street of the title screen: houses of the village from the front, at the height of a walker's eyes.
#include <algorithm>
#include <cmath>

#include "../kit/foliage.h"
#include "../kit/front.h"
#include "../kit/texture.h"
#include "parts.h"
#include "scenery.h"

namespace art {
using namespace tex;
using namespace ramp;

namespace {
// Heights in this file count upwards from the ground, rows count downwards; HIGH - z turns one
// into the other.
constexpr int HIGH = 76;  // of every house's picture

Front::Roof Tiled(int x0, int x1, int z, int high, int hip, Ramp r) {
    return {x0, x1, z, high, hip, Tiles(r), TileEdge(r), r};
}

// A paper window with a lamp behind it.
Texture Lit() {
    // The bars fall on every fourth column and row inside the frame. In a window of 12 by 9 they
    // are columns 4 and 8 and row 4, with the glow one tone weaker below the middle than above it.
    return [](Spot s) {
        if (s.u == 0 || s.u == s.w - 1 || s.v == 0 || s.v == s.h - 1) return Texel{WOOD, 1};
        return Texel{"ij2=@&", s.u % 4 == 0 || s.v % 4 == 0 ? 3 : s.v < s.h / 2 ? 4 : 5};
    };
}

struct Thing {
    const char* name;
    int x, z;
};
// Draws the house first, then the props in the order given, so a later one covers an earlier one.
Canvas With(const Front& f, std::initializer_list<Thing> props) {
    Canvas c = f.Drawn();
    for (auto [name, x, z] : props) {
        const Canvas p = Prop(name);
        // A prop at z 0 has its last row on row 76, one below the house's last row, 75.
        c.Draw(p, x, HIGH + 1 - z - p.h);
    }
    return c;
}
// Wraps the house in a Sprite with its origin at 0, 0, so x and the row are plain picture
// coordinates, and takes the picture back out. The Sprite argument selects the other overload;
// this one does not call itself.
Canvas Signed(const Canvas& house, const char* emblem, int x, int z, char ground) {
    return Signed(Sprite{house, {}, 0, 0}, emblem, x, HIGH - z, ground).pic;
}
Canvas Branded(const Canvas& house, const char* emblem, int x, int z) {
    return Branded(Sprite{house, {}, 0, 0}, emblem, x, HIGH - z).pic;
}

// The smoke is outlined on a canvas of its own so that the line runs round the smoke and not round
// the house. Its lowest puff is centred on x, and its last row lies just above height z.
void Smoke(Canvas& c, int x, int z) {
    Canvas smoke(30, 26);
    Billow(smoke, {{5, 22, 3, 3}, {8, 17, 4, 3}, {13, 12, 5, 4}, {20, 6, 7, 5}}, "]~~");
    smoke.Outline('{'), c.Draw(smoke, x - 5, HIGH - z - 26);
}

Canvas Parasol() {
    Canvas c(29, 24);
    c.Rect(14, 0, 1, 24, 'k'), c.Rect(15, 8, 1, 16, 'j');
    for (int x = 0; x < 27; x++) {
        // The cloth's upper edge is a parabola, row 1 in the middle and row 8 at the rims. The
        // lower edge is one row shorter at 3 and 9 columns from the middle, which scallops it. The
        // pole was drawn first, so the cloth covers it.
        const double a = (x - 13) / 13.5;
        const int top = 1 + int(std::lround(8 * a * a)), low = 10 - (std::abs(x - 13) % 6 == 3);
        for (int y = top; y <= low; y++)
            c.Set(x + 1, y,
                  y == low - 3 || y == low - 4 ? 'g'
                  : a > .35                    ? 'y'
                  : a < -.4                    ? '0'
                                               : 'z');
    }
    c.Set(14, 0, '3'), c.Outline('x');
    return c;
}

Canvas TeaHouse() {
    constexpr Ramp tea = "GHBCDE";
    Front f(62, HIGH);
    f.Wall(5, 55, 0, 3, Plain(WOOD, 3));
    // The wall stands on a floor three rows high, and the roof at 19 begins one row below the
    // wall's top at 20. The other houses overlap wall and roof in the same way, so that no gap
    // shows between them.
    f.Wall(7, 53, 3, 20,
           On(On(Timber(Plaster(), 44), 3, 0, 23, 14, Curtain(tea)), 30, 4, 12, 9, Lit()));
    for (int x : {5, 28, 53}) f.Wall(x, x + 2, 2, 20, Plain(RED, 3));
    f.Slope(Tiled(1, 59, 19, 14, 13, tea));
    Canvas c = Signed(With(f, {{"lantern", 4, 11}}), "skewer", 27, 23, 'G');
    // The parasol is 29 columns wide and just fits the picture of 62 from column 33. It is drawn
    // after the house and its sign so that it stands in front, with the bench before its pole.
    c.Draw(Parasol(), 33, HIGH - 24), c.Draw(Prop("bench"), 34, HIGH - 6);
    return c;
}

Canvas Inn() {
    constexpr Ramp plum = "aVVW78";
    auto bedding = [](Ramp r) {
        // Of the five rows over the rail, the upper two are white and the lower three coloured.
        return [=](Spot s) { return s.v > s.h - 3 ? Texel{PLASTER, 5} : Texel{r, 3}; };
    };
    const Texture rail = [](Spot s) {
        return s.v == s.h - 1 || s.u % 3 == 0 ? Texel{RED, 3} : Texel{};
    };
    Front f(58, HIGH);
    f.Wall(5, 53, 0, 18,
           On(On(On(Timber(Plaster(), 46), 4, 0, 20, 14, Curtain(PURPLE)), 27, 4, 7, 9, Lattice()),
              36, 4, 8, 9, Lit()));
    f.Slope({1, 57, 17, 6, 6, Tiles(plum), TileEdge(plum)});
    // The lower roof ends at 17 + 6 = 23, and this wall starts at 22 to close the joint. If one
    // changes, the other has to follow.
    f.Wall(9, 49, 22, 38,
           On(On(On(Timber(Plaster(), 38), 4, 4, 9, 9, Lit()), 16, 4, 9, 9, Lit()), 28, 4, 9, 9,
              Lit()));
    f.Wall(7, 51, 22, 27, On(On(rail, 5, 0, 9, 5, bedding(WATER)), 31, 0, 9, 5, bedding(GOLD)));
    f.Slope(Tiled(4, 54, 37, 12, 12, plum));
    return Signed(With(f, {{"lantern.white", 3, 9}, {"lantern.white", 29, 9}}), "bed", 29, 41, 'S');
}

Canvas Smithy() {
    constexpr Ramp slate = "aa*bcd", brick = "hxXXY0";
    const Texture hearth = [](Spot s) {  // fire in a dark room
        // The last term adds 0, 1 or 2 rows from column to column, so the flames look ragged. For
        // a width of 22 the middle column is 10 rows high: five bright, three paler and two dim.
        const int high = 9 - std::abs(s.u - s.w / 2) + s.u * 5 % 3;
        if (s.v < high) return Texel{GOLD, s.v < high - 5 ? 5 : s.v < high - 2 ? 4 : 2};
        return Texel{DARK_WOOD, s.v < high + 3 ? 2 : 1};
    };
    Front f(76, HIGH);
    f.Wall(5, 53, 0, 18, On(On(Stones(3), 5, 0, 22, 14, hearth), 33, 5, 9, 7, Lattice()));
    // The chimney starts at the top of the wall, 18; the roof comes after it. Its cap is one
    // column wider on each side, and the smoke is centred on the same column, 43.
    f.Wall(38, 48, 18, 46, Clapboard(brick, 3, 5));
    f.Wall(37, 49, 43, 46, Plain(brick, 4));
    f.Slope(Tiled(1, 57, 17, 14, 3, slate));
    Canvas c = Signed(With(f, {{"anvil", 34, 0}, {"barrel", 46, 0}}), "sword", 20, 22, 'x');
    Smoke(c, 43, 47);
    return c;
}

// Two storeys in blue, the largest of all.
Canvas GreatStore() {
    Front f(84, HIGH);
    f.Wall(
        6, 78, 0, 19,
        On(On(On(Timber(Plaster(), 70), 5, 0, 36, 15, Curtain(INDIGO)), 44, 4, 11, 10, Lattice()),
           58, 4, 10, 10, Lit()));
    f.Slope({1, 83, 18, 9, 9, Tiles(), TileEdge()});
    f.Wall(15, 69, 26, 40, On(On(Timber(Plaster(), 52), 4, 4, 13, 7, Lit()), 37, 4, 13, 7, Lit()));
    // The signboard fills the gap between the two windows exactly: they cover columns 19 to 31 and
    // 52 to 64.
    f.Wall(32, 52, 27, 37, Signboard());
    f.Slope(Tiled(9, 75, 39, 13, 14, TILE));
    return Signed(
        With(f, {{"lantern", 6, 9}, {"lantern", 46, 9}, {"barrel", 62, 0}, {"barrel", 71, 0}}),
        "basket", 42, 43, 'x');
}

// A look-out for fires, with its bell.
Canvas Lookout() {
    Front f(34, HIGH);
    const Texture braces = [](Spot s) {
        // One diagonal climbs the full width in 16 rows and is two pixels thick; its mirror image
        // is one pixel thick. Over the 32 rows of this wall that makes two crosses, one above the
        // other, with empty texels between.
        const int a = s.v % 16 * s.w / 16;
        return s.u == a || s.u == a + 1 || s.u == s.w - 1 - a ? Texel{WOOD, 2} : Texel{};
    };
    f.Wall(8, 26, 12, 44, braces);
    // The legs come after the braces, so they cover the ends of them.
    for (int x : {6, 25}) f.Wall(x, x + 3, 0, 58, Plain(WOOD, 3));
    f.Wall(8, 26, 0, 13, On(Boards(), 5, 0, 8, 11, Door()));
    f.Wall(3, 31, 42, 45, Plain(WOOD, 4));
    f.Wall(4, 30, 45, 50, [](Spot s) {
        return s.v == 4 || s.u % 4 < 1 ? Texel{WOOD, 4} : Texel{};
    });
    // The bell hangs below the roof at 57; its rim is one column wider on each side.
    f.Wall(14, 20, 50, 56, Plain(GOLD, 2)), f.Wall(13, 21, 49, 51, Plain(GOLD, 3));
    f.Slope({1, 33, 57, 11, 13, Shingles(), Plain(WOOD, 2), nullptr, 1});
    return f.Drawn();
}

// Lengths of cloth dry on a frame beside it.
Canvas Draper() {
    auto length = [](Ramp r) {
        return [=](Spot s) {
            // The last column is one tone darker, which gives the cloth an edge.
            return (s.v + s.u) % 5 == 0 && s.u % 2 ? Texel{PAPER, 5}
                                                   : Texel{r, 4 - (s.u == s.w - 1)};
        };
    };
    constexpr Ramp blue = "aSSTUw";
    Front f(76, HIGH);
    f.Wall(5, 45, 0, 19,
           On(On(Timber(Plaster(), 38), 3, 0, 24, 15, Curtain(INDIGO)), 29, 4, 8, 9, Lit()));
    f.Slope(Tiled(1, 49, 18, 13, 2, blue));
    for (int x : {50, 72}) f.Wall(x, x + 2, 0, 29, Plain(WOOD, 3));
    f.Wall(48, 76, 27, 29, Plain(WOOD, 4));
    // The cloths end at 27, the underside of the beam, and leave one column free between them. The
    // middle one hangs shorter.
    f.Wall(53, 58, 4, 27, length(GOLD)), f.Wall(59, 64, 7, 27, length(BLOSSOM));
    f.Wall(65, 70, 3, 27, length(WATER));
    return Signed(With(f, {{"bolts", 31, 0}}), "kimono", 25, 23, '&');
}

Canvas Farmhouse() {
    Front f(62, HIGH);
    f.Wall(8, 54, 0, 15, On(On(Timber(Plaster(), 44), 6, 0, 12, 12, Door()), 24, 4, 14, 7, Lit()));
    f.Slope({3, 59, 13, 24, 16, Thatch(), ThatchEdge(), nullptr, 0});
    // The ridge of straw lies across the thatch's upper end, at 13 + 24 = 37.
    f.Wall(18, 44, 35, 39, [](Spot s) { return Texel{STRAW, s.u % 5 == 1 ? 1 : s.v < 2 ? 2 : 3}; });
    return With(f, {{"radishes", 42, 0}});
}

// Its wheel drives the hammers.
Canvas Mill() {
    constexpr Ramp baked = "hijXXY";
    const Texture wheel = [](Spot s) {
        // The half pixel puts the hub in the true middle of an even width. r is the distance from
        // it, so the wall this covers has to be square; here it is 28 by 28.
        const double a = s.u + .5 - s.w / 2., b = s.v + .5 - s.h / 2., r = std::hypot(a, b);
        // Eight arms: two axes and two diagonals. The factor .7 turns the difference of |a| and
        // |b| into roughly the distance from a diagonal, so slanting arms come out as thick as
        // straight ones.
        const bool spoke =
            std::min({std::abs(a), std::abs(b), std::abs(std::abs(a) - std::abs(b)) * .7}) < 1;
        // Outside the circle, and between the arms, the texel is empty. The rim is three pixels
        // wide and changes tone every fifth of a radian; adding 20 keeps the number positive for
        // every angle, as atan2 goes down to about -3.14.
        return r > s.w / 2. || (r < s.w / 2. - 3 && !spoke)             ? Texel{}
               : r > s.w / 2. - 3 && int(std::atan2(b, a) * 5 + 20) % 2 ? Texel{WOOD, 3}
                                                                        : Texel{WOOD, 4};
    };
    Front f(70, HIGH);
    f.Wall(5, 51, 0, 18,
           On(On(Timber(Plaster(), 44), 4, 0, 20, 14, Curtain(baked)), 28, 4, 9, 8, Lit()));
    f.Slope({1, 55, 17, 6, 5, Tiles(baked), TileEdge(baked)});
    f.Wall(11, 43, 22, 34, On(Timber(Plaster(), 30), 6, 4, 20, 6, Lattice()));
    f.Slope(Tiled(6, 48, 33, 11, 3, baked));
    // Drawn last, since the wheel reaches ten columns over the house.
    f.Wall(41, 69, 0, 28, wheel);
    return Branded(With(f, {{"basket", 24, 0}}), "hammer", 27, 36);
}

// A counter under a long red curtain, its gable to the road.
Canvas Eatery() {
    constexpr Ramp amber = "hi1233";
    Front f(54, HIGH);
    f.Wall(6, 48, 0, 19, On(Timber(Plaster(), 40), 3, 0, 36, 16, Curtain(RED)));
    // The second wall covers the first up to 4, which leaves the two upper rows as the counter's
    // lighter top.
    f.Wall(8, 40, 0, 6, Plain(WOOD, 4)), f.Wall(8, 40, 0, 4, Boards());
    f.Gable(Tiled(1, 53, 18, 18, 0, amber), Timber(Plaster(), 50));
    return Signed(With(f, {{"lantern", 5, 11}, {"lantern", 44, 11}, {"hotpot", 40, 0}}), "bowl", 27,
                  21, 'x');
}

// Tall and white, over a foot of slates.
Canvas Storehouse() {
    Front f(50, HIGH);
    f.Wall(6, 44, 0, 28,
           On(On(Diapered(11), 13, 0, 12, 15, Boards("aa*bcd", 3)), 15, 19, 8, 6, Lattice()));
    f.Gable(Tiled(2, 48, 27, 14, 0, TILE), Plain(PLASTER, 5));
    return Branded(With(f, {{"sacks", 30, 0}, {"sacks", 38, 0}}), "crates", 25, 31);
}

Canvas Bathhouse() {
    constexpr Ramp blue = "sNOPQR", brick = "hxXXY0";
    Front f(62, HIGH);
    // The chimney comes first, so the front wall and the roof hide its lower part.
    f.Wall(8, 15, 12, 52, Clapboard(brick, 3, 5)), f.Wall(7, 16, 49, 52, Plain(brick, 4));
    f.Wall(5, 57, 0, 18,
           On(On(Timber(Plaster(), 50), 12, 0, 28, 14, Curtain(blue)), 43, 4, 6, 8, Lattice()));
    f.Slope(Tiled(1, 61, 17, 13, 10, "sNN_OP"));
    f.Gable(Tiled(17, 45, 19, 10, 0, "sNN_OP"), Plain(PLASTER, 5));
    Canvas c = With(f, {{"tub", 44, 0}, {"lantern.white", 8, 8}});
    c.Draw(Pixels("..g.g.g..\n.g.g.g...\n..g.g.g..\ng.......g\ng.......g\n.ggggggg."), 26,
           HIGH - 11);
    Smoke(c, 11, 53);
    return c;
}

// Tall and narrow, all shelves.
Canvas Bookshop() {
    constexpr Ramp teal = "GHA_|P";
    const Texture books = [](Spot s) {
        // Numbers a book by its two-pixel column and its shelf; the number gives height and
        // colour. At u 2, v 1 it is 7: odd, so four rows high instead of three, and 7 % 4 = 3
        // picks PLASTER. The shelf's share shifts the colours from one shelf to the next.
        const int k = s.v % 6, book = s.u / 2 * 7 + s.v / 6 * 3;
        return k == 0             ? Texel{WOOD, 3}
               : k > 3 + book % 2 ? Texel{DARK_WOOD, 0}
                                  : Texel{book % 4 == 0   ? RED
                                          : book % 4 == 1 ? INDIGO
                                          : book % 4 == 2 ? GOLD
                                                          : PLASTER,
                                          3};
    };
    const Texture cloth = Stripes(teal, PAPER);
    Front f(48, HIGH);
    f.Wall(6, 42, 0, 23, On(On(Timber(Plaster(), 34), 3, 0, 17, 13, books), 22, 0, 10, 13, Door()));
    f.Slope({3, 45, 14, 6, 2, cloth, cloth});
    f.Slope(Tiled(2, 46, 22, 15, 2, teal));
    return Signed(With(f, {{"scrolls", 17, 0}}), "book", 24, 27, 'S');
}

// A fairground tent.
Canvas Souvenirs() {
    const Texture cloth = Stripes(WATER, PAPER);
    const Texture toys = [](Spot s) {
        // Toys are three columns wide and three rows high, with a dark gap after each. Their tone
        // rises with the row from 2 to 4.
        const int k = s.v % 6, toy = s.u / 4 * 5 + s.v / 6;
        return k == 0                  ? Texel{WOOD, 4}
               : k > 3 || s.u % 4 == 3 ? Texel{DARK_WOOD, 1}
                                       : Texel{toy % 3 == 0   ? RED
                                               : toy % 3 == 1 ? GOLD
                                                              : BLOSSOM,
                                               k + 1};
    };
    Front f(50, HIGH);
    f.Wall(6, 44, 0, 19, On(Plain(WOOD, 2), 2, 6, 34, 12, toys)), f.Wall(5, 45, 0, 6, Boards());
    f.Slope({2, 48, 17, 16, 15, cloth, cloth, nullptr, 0});
    return Signed(With(f, {{"daruma", 36, 5}, {"pinwheel", 2, 0}}), "gift", 25, 26, 'T');
}

// Small and dainty: two roofs, one above the other.
Canvas Ornaments() {
    Front f(48, HIGH);
    f.Wall(7, 41, 0, 18,
           On(On(Timber(Plaster(), 32), 3, 0, 17, 14, Curtain(BLOSSOM)), 22, 4, 8, 9, Lit()));
    f.Slope({2, 46, 17, 9, 11, Tiles(BLOSSOM), TileEdge(BLOSSOM)});
    f.Wall(15, 33, 25, 31, Plain(PLASTER, 5));
    f.Slope(Tiled(10, 38, 30, 9, 8, BLOSSOM));
    return Signed(With(f, {{"mirror", 34, 0}}), "comb", 24, 29, 'V');
}

// Behind its red gate.
Canvas Shrine() {
    constexpr Ramp moss = "GHABC^";
    Front f(72, HIGH);
    f.Wall(14, 58, 0, 4, Stones(4));
    // Everything here is centred on column 36, the shrine as well as the gate, so a shift of one
    // needs a shift of the other.
    f.Wall(18, 54, 4, 21,
           On(On(Timber(Boards(), 34), 8, 0, 20, 13, Lattice()), 12, 0, 12, 5, Plain(WOOD, 4)));
    f.Slope(Tiled(10, 62, 20, 17, 12, moss));
    f.Gable(Tiled(24, 48, 20, 9, 0, moss), Plain(GOLD, 3));
    // The gate is drawn after the shrine and so stands before it. Each post has a foot of stone
    // three rows high and is lit from the left: tone 4, then 3 twice, then 2.
    for (int x : {8, 60})
        f.Wall(x, x + 4, 0, 44, [](Spot s) {
            return s.v < 3 ? Texel{STONE, 2} : Texel{RED, s.u == 0 ? 4 : s.u == 3 ? 2 : 3};
        });
    f.Wall(5, 67, 34, 37, Plain(RED, 3));
    f.Slope({1, 71, 43, 5, 2, Plain(RED, 3), Plain(RED, 3), nullptr, 3.4});
    f.Slope({0, 72, 47, 3, 2, Plain(TILE, 2), Plain(TILE, 2), nullptr, 3.4});
    f.Wall(33, 39, 36, 44, On(Plain(GOLD, 3), 1, 1, 4, 6, Plain(DARK_WOOD, 1)));
    return f.Drawn();
}

// Round, with a short trunk; `size` is the crown's half width.
Canvas Broad(int size, Ramp leaves, char line) {
    // All measures are given for a size of 14 and scaled from there. The crown's clumps reach 14 *
    // s, which is `size`, to each side of the middle, and the canvas leaves two columns spare at
    // either edge for the outline.
    const double s = size / 14.;
    Canvas trunk(2 * size + 4, int(34 * s) + 6), crown(trunk.w, trunk.h);
    const double mid = size + 2, low = trunk.h - 1;
    Limb(trunk, mid, low, mid - 1, low - 15 * s, 4 * s + 1, 3 * s);
    Crown(crown,
          {{mid - 7 * s, 19 * s, 7 * s, 6 * s, -1},
           {mid + 7 * s, 18 * s, 7 * s, 6 * s, -1},
           {mid, 21 * s, 7 * s, 5 * s, -1},
           {mid + 7 * s, 11 * s, 7 * s, 6 * s},
           {mid - 6 * s, 10 * s, 8 * s, 6 * s},
           {mid + 1 * s, 7 * s, 8 * s, 6 * s},
           {mid, 14 * s, 8 * s, 6 * s}},
          leaves);
    // Each part gets its own outline before the crown goes over the trunk; one outline at the end
    // would not part them.
    trunk.Outline('h'), crown.Outline(line), trunk.Draw(crown, 0, 0);
    return trunk;
}
Canvas Cherry(int size) { return Broad(size, BLOSSOM, 'V'); }
Canvas Oak(int size) { return Broad(size, LEAF, 'G'); }

Canvas Pine() {
    Canvas wood(40, 54), leaves(40, 54);
    Limb(wood, 19, 53, 23, 30, 4, 3), Limb(wood, 23, 31, 17, 12, 3, 2);
    Cushions(leaves,
             {{30, 32, 8, 5}, {10, 27, 9, 5}, {26, 21, 9, 5}, {12, 15, 8, 4}, {19, 8, 8, 5}},
             ramp::PINE);
    wood.Outline('h'), leaves.Outline('G'), wood.Draw(leaves, 0, 0);
    return wood;
}

Canvas Bush(int w, const char* flowers) {
    Canvas c(w, 12);
    std::vector<Clump> heads;
    // The heads lie six columns apart, in turn at heights 6.5 and 5.5.
    for (int x = 5; x < w - 3; x += 6) heads.push_back({double(x), 7. - x % 4 / 2., 4.5, 4});
    Crown(c, heads, LEAF);
    // Empties the last row before the outline is drawn, so the bush ends one row above the canvas
    // edge.
    c.Rect(0, 11, w, 1, '.'), c.Outline('G');
    // Null means no flowers. Otherwise one goes on every fourth column, between rows 3 and 7.
    if (flowers)
        for (int x = 3; x < w - 3; x += 4) c.Draw(Pixels(flowers), x, 3 + x * 3 % 5);
    return c;
}

Canvas Palings(int w) {  // of bamboo
    Canvas c(w, 12);
    // Each cane is three columns wide, light to dark from left to right, with its middle one row
    // higher; every fourth column is a gap. The first and last columns stay free.
    for (int x = 1; x < w - 1; x++)
        if (x % 4 != 0)
            c.Rect(x, 2 - (x % 4 == 2), 1, 10, x % 4 == 1 ? 'E' : x % 4 == 2 ? 'D' : 'C');
    for (int y : {4, 8}) c.Rect(1, y, w - 2, 1, 'o');
    c.Outline('H');
    return c;
}

// `x` is the left edge of the house's picture on the street, not its middle.
struct Lot {
    Canvas (*house)();
    int x;
};
// The first four are those of a narrow view. Lower ones stand where the castle looks over them.
constexpr Lot LOTS[] = {{TeaHouse, 4},    {Inn, 69},         {Smithy, 130},   {GreatStore, 194},
                        {Lookout, 290},   {Draper, 328},     {Bookshop, 411}, {Farmhouse, 466},
                        {Mill, 539},      {Bathhouse, 612},  {Shrine, 682},   {Souvenirs, 756},
                        {Ornaments, 808}, {Storehouse, 857}, {Eatery, 906}};

void Road(Canvas& c, int top) {
    for (int x = 0; x < c.w; x++) {
        // The road's far and near edges. Bend repeats every 240 columns and the street has 960, so
        // both meet themselves at the ends.
        const int far = top + 11 + Bend(x, .8, .7, 1), near = top + 28 + Bend(x, .9, .6, 3);
        for (int y = top; y < c.h; y++)
            c.Set(x, y,
                  y == top       ? 'C'
                  : y < far - 1  ? 'D'
                  : y == far - 1 ? 'C'
                  : y == far     ? 'J'
                  : y == far + 1 ? 'K'
                  : y < near     ? 'L'
                  : y == near    ? 'E'
                                 : 'D');
    }
    const Canvas tuft = Pixels("E...E\nCE.EC\n.CEC.");
    // The remainders keep marks and tufts inside the right edge: the last possible mark ends at
    // column 953. Marks stay in rows top + 15 to top + 23, between the two edges of the road, and
    // tufts start at top + 29.
    for (int i = 0; i < 36; i++) {
        c.Rect((i * 47 + 20) % 950, top + 15 + i * 5 % 9, 3 + i % 3, 1, i % 2 ? 'M' : 'K');
        c.Draw(tuft, (i * 53 + 11) % 952, top + 29 + i * 7 % 12);
    }
}
}  // namespace

Canvas VillageStreet() {
    constexpr int TOP = 74, FOOT = TOP + 7;  // of the ground, of the houses
    Canvas c(960, 136);
    // The order is from back to front: ground, trees, then houses. Trees end two rows above the
    // line on which the houses stand.
    Road(c, TOP);
    auto plant = [&](const Canvas& tree, int x) {
        // x is the middle of the tree. The one at 958 crosses the end of the street and goes on at
        // its beginning.
        Around(c, tree, x - tree.w / 2, FOOT - 2 - tree.h);
    };
    for (auto [x, size] :
         {std::pair{66, 13}, {326, 12}, {460, 15}, {606, 13}, {804, 11}, {958, 12}})
        plant(Cherry(size), x);
    for (auto [x, size] :
         {std::pair{129, 11}, {192, 13}, {405, 11}, {690, 15}, {748, 16}, {856, 12}})
        plant(Oak(size), x);
    for (int x : {284, 534, 676}) plant(Pine(), x);
    for (const Lot& lot : LOTS) {
        const Canvas house = lot.house();
        // Only columns where the house touches the ground cast shade. Each smears it to the right:
        // three cells on the first row below the house, then two on the row after. At the
        // right-hand side the shade therefore sticks out by two and four cells.
        for (int x = 0; x < house.w; x++)  // it stands in its shade
            if (house.Get(x, HIGH - 1) != '.')
                for (int k = 0; k < 5; k++)
                    c.Set((lot.x + x + k) % c.w, FOOT + (k > 2), k > 2 ? 'C' : 'B');
        // Row 75 of the house lands on row 80, directly above its shade. Where pictures overlap,
        // the later lot covers the earlier: the one at 130 is 76 wide and reaches under the one at
        // 194.
        Around(c, house, lot.x, FOOT - HIGH);
    }
    return c;
}

// What stands before the houses, where two of them meet.
Canvas StreetFront() {
    Canvas c(960, 44);
    const Canvas lantern = Pixels(
        "...f...\n..fee..\n.ffeed.\nffeeddd\n.c@@!c.\n.c@@!c.\n.eeedd.\n..ed...\n..ed...\n..ed..."
        "\n.feedd.");
    // One free cell on every side gives the outline room.
    Canvas stone(lantern.w + 2, lantern.h + 2);
    stone.Draw(lantern, 1, 1), stone.Outline('b');
    // Centres a thing on x and stands it on the last row. The positions follow the gaps in LOTS,
    // so a house that moves needs its piece here moved too: 129 lies between the house that ends
    // at 127 and the one that starts at 130.
    auto put = [&](const Canvas& thing, int x) {
        Around(c, thing, x - thing.w / 2, c.h - thing.h);
    };
    put(Bush(16, "8"), 67), put(stone, 129), put(Bush(22, nullptr), 190), put(Bush(14, "z"), 284);
    put(Palings(20), 327), put(Bush(14, "g"), 408), put(Palings(18), 463), put(Prop("cart"), 534);
    put(Bush(16, "z"), 609), put(stone, 678), put(stone, 754), put(Bush(14, "8"), 806);
    put(Bush(12, nullptr), 856), put(Palings(14), 907);
    return c;
}

// Trees behind the street, in loose groups.
Canvas StreetTrees() {
    Canvas c(240, 46);
    for (auto [x, size, cherry] : {std::tuple{20, 12, 1},
                                   {38, 8, 0},
                                   {72, 10, 0},
                                   {90, 14, 1},
                                   {108, 9, 1},
                                   {146, 13, 0},
                                   {165, 10, 1},
                                   {205, 13, 1},
                                   {224, 9, 0}}) {
        const Canvas tree = cherry ? Cherry(size) : Oak(size);
        // Lifts a tree by 0, 1 or 2 rows depending on its size, so the feet do not stand in one
        // line. The tallest, of size 14, is 40 rows high and still fits into 46 when lifted.
        Around(c, tree, x - tree.w / 2, c.h - tree.h - size % 3);
    }
    return c;
}

}  // namespace art
