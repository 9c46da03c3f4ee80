#include "shops.h"

#include "parts.h"

namespace art {
using namespace tex;
using namespace ramp;

namespace {
// An opening with goods on two shelves.
Texture Shelves(Ramp goods) {
    return [=](Spot s) {
        if (s.u == 0 || s.u == s.w - 1) return Texel{WOOD, 2};
        if (s.v == 0 || s.v == 5) return Texel{WOOD, 3};
        const int k = s.v % 5;
        if (k > 0 && k < 4 && s.u % 4 != 3) return Texel{goods, k == 3 ? 3 : 2 + (s.u / 4 % 2)};
        return Texel{DARK_WOOD, 0};
    };
}
Texture Stripes(Ramp a, Ramp b) {
    return [=](Spot s) { return s.u / 3 % 2 ? Texel{a, 3} : Texel{b, 5}; };
}
// A cloth roof over the front.
void Awning(Model& m, double x0, double x1, double y, double z, Texture t) {
    m.Shed({x0, y, x1, y + 5, z, .6, 1, t, t, nullptr});
}
void Board(Model& m, double x0, double x1, double y, double z) {
    m.WallY(x0, x1, y, z, z + 7, Signboard());
}
}  // namespace

Sprite TeaHouse(Make k) {
    Model m;
    m.Walls(4, 4, 26, 24, 0, 14, On(Timber(Plaster(), 20), 3, 0, 16, 12, Dark()),
            On(Timber(Plaster(), 18), 5, 4, 10, 7, Shoji()));
    m.Hip(
        {1, 1, 29, 27, 14, 1, 3, Thatch(), ThatchEdge(), On(Plain(WOOD, 2), 1, 1, 6, 2, Lattice())},
        6);
    StrawRidge(m, 9, 21, 14, 30);
    m.Stamp(Prop("bench"), {12, 29, 0});
    m.Stamp(Prop("umbrella"), {22, 31, 0});
    return Finish(m, k, 60, 60, 0, 30);
}

Sprite Inn(Make k) {
    Model m;
    m.Walls(3, 3, 27, 27, 0, 15,
            On(On(Timber(Plaster(), 22), 4, 0, 11, 12, Curtain(PURPLE)), 17, 4, 5, 7, Lattice()),
            On(Timber(Plaster(), 11), 3, 4, 7, 7, Shoji()));
    m.Hip({0, 0, 30, 30, 14, .5, 2, Tiles("hijklm"), TileEdge("hijklm"), nullptr});
    m.Walls(5, 5, 25, 25, 15, 29,
            On(On(Timber(Plaster(), 18), 3, 5, 6, 6, Shoji()), 11, 5, 6, 6, Shoji()),
            On(On(Timber(Plaster(), 18), 3, 5, 6, 6, Shoji()), 11, 5, 6, 6, Shoji()));
    m.Hip({2, 2, 28, 28, 28, .8, 2, Tiles("hijklm"), TileEdge("hijklm"), Plain(WOOD, 2)}, 3);
    for (double x : {5., 22.}) m.Stamp(Prop("lantern.white"), {x, 31, 5});
    m.Stamp(Prop("lantern.white"), {31, 16, 5});
    return Finish(m, k, 60, 68, 0, 38);
}

Sprite Eatery(Make k) {
    Model m;
    m.Walls(4, 4, 26, 26, 0, 16, On(Timber(Plaster(), 20), 2, 0, 17, 13, Curtain(RED)),
            On(Timber(Plaster(), 20), 6, 5, 10, 7, Shoji()));
    m.GableY({1, 1, 29, 29, 15, 1, 2, Tiles("hi1223"), TileEdge("hi1223"), Plain(PLASTER, 5), 3,
              Plain(WOOD, 5)});
    m.Stamp(Prop("lantern"), {3, 30, 5}), m.Stamp(Prop("hotpot"), {28, 30, 0});
    return Finish(m, k, 60, 62, 0, 32);
}

Sprite Souvenirs(Make k) {
    Model m;
    m.Walls(4, 4, 26, 24, 0, 17, On(Timber(Plaster(), 20), 2, 0, 18, 11, Shelves(GOLD)),
            On(Timber(Plaster(), 18), 5, 5, 9, 7, Shoji()));
    m.GableX({1, 1, 29, 27, 17, 1, 2, Tiles("hxyz0l"), TileEdge("hxyz0l"), Plain(PLASTER, 5), 3,
              Plain(WOOD, 5)});
    Awning(m, 4, 26, 25, 10, Stripes(WATER, PAPER));
    m.Stamp(Prop("pinwheel"), {5, 33, 0}), m.Stamp(Prop("pinwheel"), {23, 33, 0});
    m.Stamp(Prop("mask"), {28, 17, 6}), m.Stamp(Prop("mask"), {28, 9, 6});
    return Finish(m, k, 60, 62, 0, 32);
}

Sprite Antiques(Make k) {
    Model m;
    m.Walls(4, 4, 26, 26, 0, 17, On(Timber(Boards(), 20), 4, 0, 11, 12, Curtain("isTUVW")),
            On(Clapboard(), 6, 5, 10, 7, Lattice()));
    m.Hip({1, 1, 29, 29, 16, 1, 2, Tiles("absucd"), TileEdge("absucd"),
           On(Plain(WOOD, 2), 2, 1, 7, 3, Lattice())},
          7);
    m.Stamp(Prop("vase"), {19, 30, 0}), m.Stamp(Prop("vase.gold"), {25, 30, 0});
    m.Stamp(Prop("screen"), {30, 16, 0});
    return Finish(m, k, 60, 62, 0, 32);
}

Sprite Draper(Make k) {
    Model m;
    m.Walls(4, 4, 26, 24, 0, 17, On(Timber(Plaster(), 20), 3, 0, 16, 13, Curtain(INDIGO)),
            On(Timber(Plaster(), 18), 5, 5, 9, 7, Shoji()));
    m.GableX({1, 1, 29, 27, 16, 1, 2, Tiles(INDIGO), TileEdge(INDIGO), Plain(PLASTER, 5), 3,
              Plain(WOOD, 5)});
    TileRidge(m, 1, 29, 14, 29);
    m.Stamp(Prop("cloth"), {13, 32, 1}), m.Stamp(Prop("cloth"), {30, 13, 1});
    return Finish(m, k, 60, 62, 0, 32);
}

Sprite Ornaments(Make k) {
    Model m;
    m.Walls(4, 4, 26, 26, 0, 16, On(Timber(Plaster(), 20), 3, 0, 12, 12, Curtain(BLOSSOM)),
            On(Timber(Plaster(), 20), 6, 5, 9, 7, Shoji()));
    m.Hip({1, 1, 29, 29, 15, 1, 2, Tiles("V6789g"), TileEdge("V6789g"), Plain(WOOD, 2)}, 5);
    m.Stamp(Prop("mirror"), {22, 30, 2}), m.Stamp(Prop("comb"), {14, 31, 1});
    Board(m, 7, 22, 28, 16);
    return Finish(m, k, 60, 62, 0, 32);
}

Sprite Blacksmith(Make k) {
    const Texture hearth = [](Spot s) {  // fire in a dark room
        const int a = std::abs(s.u - s.w / 2), high = 7 - a;
        if (s.v < high) return Texel{GOLD, s.v < high - 4 ? 5 : s.v < high - 2 ? 4 : 2};
        return Texel{DARK_WOOD, a < 6 && s.v < high + 3 ? 2 : 0};
    };
    const Texture stone = Stones(2);
    Model m;
    m.Walls(4, 4, 26, 26, 0, 16, On(stone, 3, 0, 15, 13, hearth), On(stone, 7, 6, 8, 6, Lattice()));
    m.GableX(
        {1, 1, 29, 29, 15, 1, 2, Tiles("aabcde"), TileEdge("aabcde"), stone, 3, Plain(WOOD, 4)});
    Chimney(m, k, RED);
    m.Stamp(Prop("anvil"), {26, 31, 0});
    return Finish(m, k, 60, 62, 0, 32);
}

Sprite Bookshop(Make k) {
    Model m;
    m.Walls(4, 4, 26, 26, 0, 17, On(Timber(Plaster(), 20), 3, 0, 16, 12, Curtain("sNOPQR")),
            On(Timber(Plaster(), 20), 4, 1, 13, 11, Shelves("zyTBg3")));
    m.GableY({1, 1, 29, 29, 16, 1, 2, Tiles(PINE), TileEdge(PINE), Plain(PLASTER, 5), 3,
              Plain(WOOD, 5)});
    m.Stamp(Prop("scrolls"), {24, 31, 0});
    return Finish(m, k, 60, 62, 0, 32);
}

}  // namespace art
