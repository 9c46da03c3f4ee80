#include "houses.h"

#include "ground.h"
#include "parts.h"

namespace art {
using namespace tex;
using namespace ramp;

Sprite PlankHouse(Make k) {
    Model m;
    m.Walls(4, 4, 26, 26, 0, 17, On(On(Boards(), 4, 0, 9, 12, Door()), 15, 6, 5, 6, Lattice()),
            On(Clapboard(), 6, 6, 10, 6, Shoji()));
    m.GableX({1, 1, 29, 29, 16, 1, 2, Shingles(true), Plain(WOOD, 3), Boards(), 3, Plain(WOOD, 5)});
    BoardRidge(m, 1, 29, 15, 30);
    return Finish(m, k, 60, 62, 0, 32);
}

Sprite TiledHouse(Make k) {
    Model m;
    m.Walls(3, 3, 27, 27, 0, 15,
            On(On(Timber(Plaster(), 22), 4, 0, 9, 12, Door()), 15, 4, 6, 7, Lattice()),
            On(Timber(Plaster(), 22), 5, 4, 14, 7, Shoji()));
    m.Hip({0, 0, 30, 30, 14, .5, 2, Tiles(), TileEdge(), nullptr});
    m.Walls(7, 7, 23, 23, 15, 29, On(Timber(Plaster(), 14), 3, 5, 10, 6, Shoji()),
            On(Timber(Plaster(), 14), 3, 5, 10, 6, Shoji()));
    m.GableX({4, 4, 26, 26, 28, 1, 2, Tiles(), TileEdge(), Plain(PLASTER, 5), 2, Plain(WOOD, 5)});
    TileRidge(m, 4, 26, 15, 39);
    return Finish(m, k, 60, 68, 0, 38);
}

Sprite BurntHouse(Season now) {
    Model m;
    const Texture coal = Plain("aa*bcd", 2), ember = Plain("aa*bcd", 3);
    auto post = [&](double x, double y, double z) { m.Box(x, y, x + 2, y + 2, 0, z, coal, ember); };
    post(5, 5, 16), post(23, 5, 10), post(5, 23, 9), post(23, 23, 14), post(14, 5, 7);
    m.Box(5, 5, 7, 25, 13, 15, coal, ember);
    m.Box(7, 13, 21, 15, 0, 2, coal, ember), m.Box(12, 17, 14, 27, 0, 2, coal, ember);
    Sprite s = m.Render(60, 50, 0, 20, {.snow = now == Winter});
    Canvas ground = Diamond(30, [](int x, int y) {
        const int d = std::abs(x - 30) + 2 * std::abs(y - 15);
        return d > 24 ? '.' : (x * 7 + y * 11) % 13 < 2 ? 'c' : d > 21 ? 'J' : 'b';
    });
    Canvas all(60, 50);
    all.Draw(InSeason(ground, now), 0, 20), all.Draw(s.pic, 0, 0);
    s.pic = all;
    return s;
}

Sprite RuinedHouse(Make k) {
    // Boards are missing, and so is the roof where the wind got under it.
    auto holes = [](Texture t, int seed) {
        return [=](Spot s) {
            const int a = (s.u / 4 * 5 + s.v / 5 * 3 + seed) % 7;
            return a == 0 ? Texel{DARK_WOOD, 0} : t(s);
        };
    };
    auto torn = [](Texture t) {
        return [=](Spot s) {
            const int u = s.u - 19, v = s.v - 9;
            return u * u / 2 + v * v < 20 ? Texel{DARK_WOOD, s.u % 5 == 0 ? 3 : 0} : t(s);
        };
    };
    constexpr Ramp gray = "hbcdee";
    Model m;
    m.Walls(4, 4, 26, 26, 0, 15, On(holes(Boards(gray), 2), 6, 0, 8, 11, Dark()),
            holes(Clapboard(gray), 4));
    m.GableX({1, 1, 29, 29, 14, 1, 2, torn(Shingles()), Plain(gray, 3), holes(Boards(gray), 1), 3,
              Plain(gray, 4)});
    const Canvas weed = Plant(0);
    m.Stamp(weed, {27, 24, 0}), m.Stamp(weed, {10, 29, 0});
    return Finish(m, k, 60, 62, 0, 32);
}

Sprite Brewery(Make k) {
    Model m;
    m.Walls(4, 4, 26, 26, 0, 18, On(On(Plaster(), 2, 0, 9, 13, Door()), 14, 7, 6, 5, Lattice()),
            On(Timber(Plaster(), 20), 7, 7, 9, 6, Lattice()));
    m.GableX({1, 1, 29, 29, 17, 1, 2, Tiles("hijklm"), TileEdge("hijklm"), Plain(PLASTER, 5), 3,
              Plain(WOOD, 5)});
    Chimney(m, k);
    m.Stamp(Prop("tub"), {22, 30, 0}), m.Stamp(Prop("barrel"), {30, 22, 0});
    m.Stamp(Prop("barrel"), {30, 13, 0});
    return Finish(m, k, 60, 64, 0, 34);
}

Sprite GreatWorkshop(Make k) {
    Model m;
    m.Walls(3, 3, 27, 27, 0, 17, On(Boards(), 5, 0, 14, 13, Dark()),
            On(On(Boards(), 3, 6, 7, 6, Shoji()), 13, 6, 7, 6, Shoji()));
    m.Hip({0, 0, 30, 30, 16, .5, 2, Tiles(), TileEdge(), nullptr});
    m.Walls(8, 8, 22, 22, 18, 25, Lattice(), Lattice());  // the vent that lets heat out
    m.Hip({6, 6, 24, 24, 24, .5, 2, Tiles(), TileEdge(), nullptr});
    Chimney(m, k, RED);
    m.Stamp(Prop("basket"), {12, 30, 0}), m.Stamp(Prop("anvil"), {20, 30, 0});
    return Finish(m, k, 60, 64, 0, 34);
}

Sprite MinersHut(Make k) {
    const Texture stone = Stones(3);
    Model m;
    m.Walls(3, -26, 22, -5, 0, 14, On(stone, 5, 0, 10, 12, Dark()),
            On(stone, 7, 5, 7, 5, Lattice()));
    m.GableX({0, -29, 25, -2, 13, .5, 2, Shingles(true), Plain(WOOD, 3), stone, 3, Plain(WOOD, 5)});
    m.Stamp(Prop("basket"), {27, -10, 0});
    return Finish(m, k, 90, 60, 0, 30);
}

Sprite MinersYard() {
    Sprite s{Canvas(60, 30), Canvas(60, 30), 0, 0};
    s.pic.Draw(Yard(), 0, 0);
    const Canvas gravel = Pixels("ef.\ndee"), stones = Pixels(".ee..\neffed\ndeedd");
    s.pic.Draw(gravel, 16, 16), s.pic.Draw(stones, 38, 12), s.pic.Draw(gravel, 30, 6),
        s.pic.Draw(stones, 22, 20);
    return s;
}

Sprite Porters(Make k) {
    Model m;
    m.Walls(4, 4, 26, 24, 0, 16, On(Boards(), 2, 0, 18, 13, Dark()), Clapboard());
    m.GableY({1, 1, 29, 27, 15, 1, 2, Shingles(), Plain(WOOD, 3), Boards(), 3, Plain(WOOD, 5)});
    m.Stamp(Prop("cart"), {14, 33, 0}), m.Stamp(Prop("sacks"), {28, 20, 0});
    return Finish(m, k, 60, 62, 0, 32);
}

Sprite Workshop(Make k) {
    Model m;
    m.Walls(4, 4, 26, 26, 0, 15, On(Timber(Boards(), 20), 5, 0, 12, 12, Curtain(LEAF)),
            On(Clapboard(), 7, 5, 9, 6, Shoji()));
    m.GableX(
        {1, 1, 29, 29, 14, 1, 2, Tiles("hijklm"), TileEdge("hijklm"), Boards(), 3, Plain(WOOD, 5)});
    Chimney(m, k);
    m.Stamp(Prop("basket"), {25, 30, 0});
    return Finish(m, k, 60, 62, 0, 32);
}

Sprite TeaField(int frame, Season now) {
    static const Canvas bush[] = {Pixels(".HBBH.\nHBCBBH\nGHBHHG"),
                                  Pixels(".BCCB.\nHCCCBH\nHBCBBH\nGHBHHG"),
                                  Pixels(".CDDC.\nBCDDCB\nHCCCBH\nHBCBBH\nGHBHHG"),
                                  Pixels(".FEFE.\nEDEDED\nBCDDCB\nHCCCBH\nHBCBBH\nGHBHHG")};
    Model m;
    m.Box(1, 1, 29, 29, 0, 2, Plain(EARTH, 2), Soil());
    Sprite s = m.Render(60, 38, 0, 8, {.rim = false});
    const Canvas& c = bush[frame];
    for (int row = 0; row < 3; row++)
        for (int i = 0; i < 6; i++) {
            const double x = 3.5 + i * 4.6, y = 6 + row * 9;
            s.pic.Draw(c, int(30 + x - y) - c.w / 2, int((x + y) / 2) + 9 - c.h);
        }
    if (now == Autumn) s.pic = s.pic.Swapped("F4E3");
    if (now == Winter) s.pic = s.pic.Swapped("F~E~D[C]J{K]L~I{");
    return s;
}

}  // namespace art
