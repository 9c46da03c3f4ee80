#include "houses.h"

#include <algorithm>
#include <cmath>

#include "ground.h"
#include "parts.h"

namespace art {
using namespace tex;
using namespace ramp;

namespace {
constexpr Ramp WORK = "hijXXY";  // the baked tiles of both workshops, quieter than any shop
}

Sprite PlankHouse(Make k) {
    Model m;
    m.Walls(4, 4, 26, 26, 0, 17, On(On(Boards(), 4, 0, 9, 12, Door()), 15, 6, 5, 6, Lattice()),
            On(Clapboard(), 6, 6, 10, 6, Shoji()));
    m.GableX({1, 1, 29, 29, 16, 1, 2, Shingles(true), Plain(WOOD, 3), Boards(), 3, Plain(WOOD, 5)});
    BoardRidge(m, 1, 29, 15, 30);
    return Finish(m, k, 60, 62, 0, 32);
}

// One storey under slate: there are dozens of these, and shops and people have to be seen among them.
Sprite TiledHouse(Make k) {
    constexpr Ramp slate = "stucdv";
    const Texture wall = Timber(Plaster(), 20);
    Model m;
    m.Walls(4, 4, 26, 26, 0, 14, On(On(wall, 3, 0, 9, 12, Door()), 14, 4, 6, 6, Lattice()),
            On(wall, 5, 4, 12, 7, Shoji()));
    Model::Roof roof{2, 1, 28, 29, 13, .6, 2, Tiles(slate), TileEdge(slate), Plain(PLASTER, 5)};
    roof.barge = Plain(WOOD, 5);
    if (k.turned) m.Hip(roof), m.Stamp(Prop("barrel"), {29, 12, 0});
    else m.GableX(roof), TileRidge(m, 2, 28, 15, 22);
    return Finish(m, k, 60, 62, 0, 32);
}

Sprite BurntHouse(Season now) {
    Model m;
    const Texture coal = Plain("aa*bcd", 2), ember = Plain("aa*bcd", 3);
    auto post = [&](double x, double y, double z) { m.Box(x, y, x + 2, y + 2, 0, z, coal, ember); };
    post(5, 5, 13), post(23, 5, 10), post(5, 23, 9), post(23, 23, 6), post(14, 5, 8);
    const Texture boards = Plain("aa*bcd", 4);  // what is left of the two walls at the back
    m.Box(7, 5, 14, 6, 0, 8, boards, ember), m.Box(16, 5, 23, 6, 0, 4, boards, ember);
    m.Box(5, 7, 6, 15, 0, 9, boards, ember), m.Box(5, 15, 6, 23, 0, 5, boards, ember);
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
    const Texture wall = On(Plaster(), 0, 0, 22, 9, Boards("aa*bcd", 3));
    Model m;
    m.Walls(4, 4, 26, 26, 0, 16, On(wall, 3, 0, 9, 12, Door()), wall);
    m.GableY({1, 1, 29, 29, 15, .5, 2, Tiles(lees), TileEdge(lees), Plain(PLASTER, 5), 3,
              Plain(WOOD, 5)});
    SmokeVent(m, k, lees);
    m.Stamp(Prop("tub"), {22, 30, 0}), m.Stamp(Prop("barrel"), {30, 22, 0});
    m.Stamp(Prop("barrel"), {30, 13, 0});
    return Signed(Finish(m, k, 60, 64, 0, 34), "barrel", 26, -8, 'i');
}

// The workshop with a storey more and a wheel that drives it.
Sprite GreatWorkshop(Make k) {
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
    m.Hip({0, 0, 28, 30, 14, .5, 2, Tiles(WORK), TileEdge(WORK), nullptr});
    m.Walls(5, 5, 23, 23, 16, 27, On(Timber(Plaster(), 16), 2, 4, 14, 5, Lattice()),
            Timber(Plaster(), 16));
    m.GableX({3, 2, 25, 26, 26, .5, 2, Tiles(WORK), TileEdge(WORK), Plain(PLASTER, 5), 2,
              Plain(WOOD, 5)});
    SmokeVent(m, k, WORK);
    m.Walls(29, 3, 30, 23, 0, 20, nullptr, wheel);
    return Signed(Finish(m, k, 60, 64, 0, 34), "mallet", 22, -8, 'i');
}

Sprite MinersHut(Make k) {
    const Texture stone = Stones(3);
    Model m;
    m.Walls(3, -26, 22, -5, 0, 14, On(stone, 5, 0, 10, 12, Dark()),
            On(stone, 7, 5, 7, 5, Lattice()));
    m.Hip({1, -28, 24, -3, 14, .5, 3, Shingles(false, "a*bcde"), Plain(STONE, 3), nullptr});
    m.Stamp(Prop("basket"), {27, -10, 0});
    return Branded(Finish(m, k, 90, 60, 0, 30), "pick", k.turned ? 2 : 58, -12);
}

Sprite MinersYard() {
    Sprite s{Canvas(60, 30), Canvas(60, 30), 0, 0};
    s.pic.Draw(Yard(), 0, 0);
    const Canvas gravel = Pixels("ef.\ndee"), stones = Pixels(".ee..\neffed\ndeedd");
    s.pic.Draw(gravel, 16, 16), s.pic.Draw(stones, 38, 12), s.pic.Draw(gravel, 30, 6),
        s.pic.Draw(stones, 22, 20);
    return s;
}

// An open shed to drive through.
Sprite Porters(Make k) {
    const Texture canvas = Stripes("GHABCD", "GHABCD");
    Model m;
    m.Walls(4, 4, 26, 24, 0, 15, On(Boards(), 2, 0, 18, 13, Dark()),
            On(Boards(), 2, 0, 16, 13, Dark()));
    m.GableY({1, 1, 29, 27, 14, .5, 2, canvas, Plain(PINE, 3), Boards(), 3, Plain(WOOD, 5)});
    m.Stamp(Prop("cart"), {14, 32, 0}), m.Stamp(Prop("sacks"), {28, 20, 0});
    return Signed(Finish(m, k, 60, 62, 0, 32), "cart", 30, -1, 'i');
}

// One low roof, and timber stacked against the wall.
Sprite Workshop(Make k) {
    Model m;
    m.Walls(4, 4, 26, 26, 0, 14, On(Timber(Plaster(), 20), 4, 0, 14, 12, Curtain(WORK)),
            On(Timber(Plaster(), 20), 7, 5, 9, 6, Shoji()));
    m.GableX({1, 1, 29, 29, 13, .5, 2, Tiles(WORK), TileEdge(WORK), Plain(PLASTER, 5), 3,
              Plain(WOOD, 5)});
    SmokeVent(m, k, WORK);
    m.Box(26, 5, 29, 20, 0, 5, Clapboard(WOOD, 4, 2), Plain(WOOD, 4));
    m.Stamp(Prop("basket"), {25, 30, 0});
    return Branded(Finish(m, k, 60, 62, 0, 32), "saw", 20, 3);
}

Sprite TeaField(int frame, Season now) {
    static const Canvas bush[] = {Pixels(".HBBH.\nHBCBBH\nGHBHHG"),
                                  Pixels(".BCCB.\nHCCCBH\nHBCBBH\nGHBHHG"),
                                  Pixels(".CDDC.\nBCDDCB\nHCCCBH\nHBCBBH\nGHBHHG"),
                                  Pixels(".FEFE.\nEDEDED\nBCDDCB\nHCCCBH\nHBCBBH\nGHBHHG")};
    Sprite s = Tilled();
    const Canvas& c = bush[frame];
    for (int row = 0; row < 3; row++)
        for (int i = 0; i < 6; i++) {
            const double x = 3.5 + i * 4.6, y = 6 + row * 9;
            s.pic.Draw(c, int(30 + x - y) - c.w / 2, int((x + y) / 2) + 9 - c.h);
        }
    if (now == Autumn) s.pic = s.pic.Swapped("F4E3");
    if (now == Winter) s.pic = s.pic.Swapped("F[E[D]C{J\\K]I{i}");
    return s;
}

}  // namespace art
