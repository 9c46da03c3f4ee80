/*
 * Builds the sprites of houses, shops, fences, fields and gates. Most functions fill a local Model
 * with walls, roofs and props in ground coordinates plus height, and then render it onto a canvas
 * of fixed size; the fence, the yard and the fields are painted straight onto canvases. Storeys
 * are stacked by hand, so the height where one part ends must agree with the start of the next.
 * CropField plants on the soil from Tilled and relies on the same spacing of ridges.
 */
#include "buildings.h"

#include <algorithm>
#include <bit>
#include <cmath>

#include "../kit/texture.h"
#include "ground.h"
#include "parts.h"

namespace art {
using namespace tex;
using namespace ramp;

Sprite SmallHouse(Make k) {
    Model m;
    // The walls span 5 to 25 and the roof 1 to 29, which leaves eaves of 4 on each side; the roof
    // starts at 16, where the walls end.
    m.Walls(5, 5, 25, 25, 0, 16, On(Timber(Plaster(), 18), 6, 0, 9, 12, Door()),
            On(Timber(Plaster(), 18), 6, 5, 9, 6, Shoji()));
    m.Hip({1, 1, 29, 29, 16, 1.5, 3, Thatch(), ThatchEdge(),
           On(Plain(WOOD, 2), 2, 1, 9, 3, Lattice())},
          9);
    StrawRidge(m, 8, 22, 15, 38);
    return m.Render(60, 58, 0, 28, {.snow = k.snow, .turned = k.turned});
}

// Tall and white, over a foot of slates.
Sprite Warehouse(Make k) {
    Model m;
    m.Walls(5, 5, 25, 25, 0, 23, On(Diapered(9), 6, 0, 9, 12, Boards("aa*bcd", 3)),
            On(Diapered(9), 7, 14, 6, 5, Lattice()));
    m.GableX(
        {2, 2, 28, 28, 22, .5, 2, Tiles(), TileEdge(), Plain(PLASTER, 5), 3, Plain(PLASTER, 5)});
    TileRidge(m, 2, 28, 15, 29);
    m.Stamp(Prop("sacks"), {28, 22, 0}), m.Stamp(Prop("sacks"), {29, 13, 0});
    // The mark is placed on the finished picture, not in the model, so it needs its own place when
    // turned: 42 is 18 mirrored in a width of 60.
    return Branded(Finish(m, k, 60, 62, 0, 32), "crates", k.turned ? 42 : 18, 1);
}

Sprite Shop(Make k) {
    Model m;
    m.Walls(-25, -25, 25, 25, 0, 21,
            On(On(Timber(Plaster(), 48), 4, 0, 26, 17, Curtain(INDIGO)), 33, 4, 13, 11, Lattice()),
            On(On(Timber(Plaster(), 24), 6, 5, 13, 10, Shoji()), 30, 5, 13, 10, Shoji()));
    // The lower roof gets no gable, as the upper storey rises out of it from the same height, 20.
    m.Hip({-28, -28, 28, 28, 20, .5, 2, Tiles(), TileEdge(), nullptr});
    m.Walls(-17, -17, 17, 17, 20, 37, On(Timber(Plaster(), 32), 4, 6, 26, 6, Lattice()),
            On(Timber(Plaster(), 32), 8, 6, 18, 6, Lattice()));
    m.Hip({-21, -21, 21, 21, 37, 1, 2, Tiles(), TileEdge(),
           On(Plain(WOOD, 2), 7, 2, 3, 4, Plain(GOLD, 3))},
          9);
    TileRidge(m, -9, 10, 0, 57);
    // The sign stands in the plane of the front wall, y = 25, and starts at that wall's top, 21.
    m.WallY(-14, 8, 25, 21, 30, Signboard());
    m.Stamp(Prop("lantern"), {-20, 29, 7}), m.Stamp(Prop("lantern"), {8, 29, 7});
    m.Stamp(Prop("barrel"), {29, 12, 0}), m.Stamp(Prop("barrel"), {29, 3, 0});
    return Signed(Finish(m, k, 120, 92, 30, 62), "basket", 30, -44, 'x');
}

Sprite Woodcutter(Make k) {
    const Texture logs = Clapboard(WOOD, 3, 4);
    Model m;
    m.Walls(3, -26, 22, -5, 0, 14, On(logs, 5, 0, 10, 12, Dark()), logs);
    m.GableX({0, -29, 25, -2, 13, .5, 2, Shingles(false, PINE), Plain(WOOD, 3), logs, 3,
              Plain(WOOD, 5)});
    // The logs are stacked against the end wall at x = 22, partly under the eaves, which reach 25.
    m.Box(22, -22, 28, -8, 0, 8, Logs(), Plain(WOOD, 4));
    return Branded(Finish(m, k, 90, 60, 0, 30), "axe", k.turned ? 8 : 52, -7);
}

// The yard before the hut: trodden earth, a block and an axe.
Sprite WoodcutterYard() {
    Sprite s{Canvas(60, 30), Canvas(60, 30), 0, 0};
    s.pic.Draw(Yard(), 0, 0);
    s.pic.Draw(Pixels("......ff..\n.....feda.\n....kaaa..\n...ka.....\n.hkkkh....\nhmlllmh..."
                      "\nhlmmmlh...\nhkklkjh...\nhkjkjjh...\n.hhhhh....",
                      ""),
               36, 5);
    return s;
}

// A slack rope to each connected side: 1 upper right, 2 lower right, 4 lower left, 8 upper left. It ends at a stake on the
// cell's edge, for the next cell may lie in the mist; where the fence turns, one more stands in the middle.
// Where two closed lands meet, two fences run side by side: no rope leads across, or they would look like a net.
Sprite Fence(int sides, bool snow) {
    constexpr int ALONG = 1 | 4, ACROSS = 2 | 8;
    // Three sides always hold one whole pair, and the odd side is dropped: 7 (1, 2 and 4) becomes
    // 5, and 11 (1, 2 and 8) becomes 10. Four sides, a single one or none count as a turn.
    if (std::popcount(unsigned(sides)) == 3) sides = (sides & ALONG) == ALONG ? ALONG : ACROSS;
    const bool turns = sides != ALONG && sides != ACROSS;
    const Canvas stake =
        Pixels(snow ? "a~~a\na[]a\naljh\nakjh\nakjh\nakjh\nakjh\nakih\naiih\n.hh."
                    : ".hh.\nhmlh\nhljh\nhkjh\nhkjh\nhkjh\nhkjh\nhkih\nhiih\n.hh.");
    Sprite s{Canvas(60, 40), Canvas(60, 40), 0, 10};
    for (int side : {0, 3, 1, 2}) {  // from the back to the front
        if (!(sides >> side & 1)) continue;
        const int dx = side < 2 ? 1 : -1, dy = side == 0 || side == 3 ? -1 : 1;
        const int x0 = dx > 0 ? 43 : 13, foot = dy > 0 ? 34 : 19;
        // A rear stake goes in before its rope and a front one after it, so the nearer thing
        // covers the farther.
        if (dy < 0) s.pic.Draw(stake, x0, foot - stake.h);
        for (int t = 0; t <= 13; t++) {
            // On a straight run both halves hang lowest at the middle, by 2, then 1, then 0 from t
            // = 10. At a turn the middle stake holds the rope up.
            const int x = (dx > 0 ? 30 : 29) + dx * t, sag = turns || t > 9 ? 0 : t > 4 ? 1 : 2;
            // Division cuts towards zero; the added 1 delays the climb by a column, so t = 2 is
            // still level and t = 3 is one row up.
            const int y = 18 + (dy * t + (dy < 0)) / 2 + sag;
            s.pic.Set(x, y, snow ? '~' : t % 4 == 0 ? 'o' : 'q'), s.pic.Set(x, y + 1, 'n');
        }
        if (dy > 0) s.pic.Draw(stake, x0, foot - stake.h);
    }
    if (turns) s.pic.Draw(stake, 28, 26 - stake.h);
    return s;
}

Sprite Tilled(Season now) {
    Canvas soil = Diamond(30, [now](int x, int y) {
        // Turns screen pixels into ground axes, each about 0 to 30 with the middle at 15; ridges
        // run along u and follow each other along v.
        const double u = y + .5 + (x - 29.5) / 2, v = y + .5 - (x - 29.5) / 2;
        const double wave = now == Winter ? 0 : .5 * std::sin(u * .9);
        // Crests lie at v = 6, 15 and 24, the rows CropField plants. The added 9 keeps the
        // argument positive, since fmod would return a negative remainder near v = 0.
        const double across = std::fmod(v - 1.5 + 9 + wave, 9) - 4.5;  // from a ridge's crest
        // Past 10 from the middle the distance along u counts too, which rounds off the ridge
        // ends.
        const double end = std::max(0., std::abs(u - 15) - 10), ridge = std::hypot(across, end);
        if (std::max(std::abs(u - 15), std::abs(v - 15)) > 13.8 + .6 * std::sin(u + 2 * v))
            return '.';
        if (now == Winter)  // snow lies on each ridge, and earth shows on its near side
            return v < 3 || std::abs(u - 15) > 12.4 || across < .8 ? (across < -2.6 ? ']' : '~')
                   : across > 2.6                                  ? 'I'
                                                                   : 'J';
        if (ridge > 3.4) return 'i';
        const bool clod = (x / 2 * 7 + y * 5) % 13 == 0;
        return across > 1.2 ? (clod ? 'J' : 'I') : across < -2.2 ? 'I' : clod ? 'K' : 'J';
    });
    // The soil starts 8 rows down, leaving room above for crops at the back.
    Sprite s{Canvas(60, 38), Canvas(60, 38), 0, 8};
    s.pic.Draw(soil, 0, 8), s.pic.Outline(now == Winter ? ']' : '(');
    return s;
}

// Both frame and now index tables of four entries without a check, so each must be 0 to 3.
Sprite CropField(int frame, Season now) {
    constexpr const char* swaps[] = {"", "", "E4D3F4(^", "E~C]F~"};
    static const Canvas crop[] = {
        Pixels("E.E\n.C."), Pixels("E...E\nDE.EC\n.CEC."), Pixels(".E.F.\nEDEDE\nCDCDC\n.BgB."),
        Pixels(".F.E.E.\nFEEDEDD\n.EDDDC.\nDCDCCCB\n.BgggB.\n..ggf..\n..gfe..")};  // radishes
    Sprite s = Tilled(now);
    for (int row = 0; row < 3; row++)
        for (int i = 0; i < 4; i++) {
            const double x = 5.5 + i * 6.4, y = 6 + row * 9;
            const Canvas& c = crop[frame];
            // Undoes the turn made in Tilled and sets the plant's foot on the ridge: for x = 5.5,
            // y = 6 the middle column is 29 and the last row 13, counting the soil's 8 rows.
            s.pic.Draw(c, int(30 + x - y) - c.w / 2, int((x + y) / 2) + 9 - c.h);
        }
    // Recolours soil and rim along with the plants, so it must come last.
    s.pic = s.pic.Swapped(swaps[now]);
    return s;
}

// Both halves share one canvas size and origin, so they line up when laid over each other, and
// what is drawn between them stands in the gateway. Beam and roof belong to the near half.
Gate GateParts(bool snow) {
    auto post = [](Model& m, double x) {
        m.Box(x - 3, 12, x + 3, 18, 0, 3, Plain(STONE, 4), Plain(STONE, 5));
        m.Box(x - 2, 13, x + 2, 17, 3, 30, Plain(RED, 3), Plain(RED, 4));
    };
    Model far, near;
    post(far, 3);
    post(near, 27);
    near.Box(1, 14, 29, 16, 22, 25, Plain(RED, 3), Plain(RED, 4));
    near.GableX({-1, 8, 31, 22, 30, 1, 2, Tiles(), TileEdge(), Plain(WOOD, 3), 2, Plain(WOOD, 5)});
    TileRidge(near, -1, 31, 15, 37);
    return {far.Render(60, 70, 0, 40, {.limit = 30, .snow = snow}),
            near.Render(60, 70, 0, 40, {.limit = 30, .snow = snow})};
}

// Any kind other than 0 to 3 gives the tea house.
Sprite Cottage(int kind) {
    Model m;
    auto front = [](Texture wall, int at) { return On(wall, at, 0, 5, 8, Door()); };
    switch (kind) {
        case 0:  // farmhouse
            m.Walls(2, 2, 18, 15, 0, 12,
                    On(front(Timber(Plaster(), 14), 4), 11, 5, 4, 4, Lattice()),
                    On(Timber(Plaster(), 11), 3, 4, 6, 5, Shoji()));
            m.Hip({0, 0, 20, 17, 12, 1, 2, Thatch(), ThatchEdge(), Plain(WOOD, 2)}, 4);
            m.Box(6, 7, 14, 10, 19, 21, Plain(STRAW, 2), Plain(STRAW, 3));
            break;
        case 1:  // storehouse
            m.Walls(2, 2, 13, 13, 0, 15, front(Plaster(), 3), On(Plaster(), 4, 8, 4, 4, Lattice()));
            m.GableX({0, 0, 15, 15, 14, 1, 2, Tiles(), TileEdge(), Plain(PLASTER, 5), 2,
                      Plain(WOOD, 5)});
            break;
        case 2:  // inn of two storeys
            m.Walls(0, 0, 20, 16, 0, 12,
                    On(On(Timber(Plaster(), 18), 3, 0, 9, 9, Curtain(RED)), 14, 3, 4, 5, Shoji()),
                    On(Timber(Plaster(), 14), 4, 4, 7, 5, Shoji()));
            m.Hip({-2, -2, 22, 18, 11, .5, 2, Tiles(), TileEdge(), nullptr});
            m.Walls(3, 3, 17, 13, 12, 22, On(Timber(Plaster(), 12), 3, 3, 8, 5, Shoji()),
                    On(Timber(Plaster(), 8), 3, 3, 4, 5, Shoji()));
            m.Hip({1, 1, 19, 15, 22, 1, 2, Tiles(), TileEdge(), Plain(WOOD, 2)}, 3);
            m.Stamp(Prop("lantern"), {2, 20, 2});
            break;
        case 3:  // workshop of planks, its gable to the road
            m.Walls(2, 2, 14, 16, 0, 11, On(Boards(), 3, 0, 7, 9, Dark()), Clapboard());
            m.GableY(
                {0, 0, 16, 18, 10, 1, 2, Shingles(), Plain(WOOD, 3), Boards(), 2, Plain(WOOD, 5)});
            break;
        default:  // tea house with an awning
            m.Walls(2, 2, 16, 13, 0, 13, On(Timber(Plaster(), 12), 2, 0, 10, 9, Curtain(INDIGO)),
                    On(Timber(Plaster(), 10), 3, 4, 6, 5, Shoji()));
            m.Hip({0, 0, 18, 15, 13, 1, 2, Tiles("hijklm"), TileEdge("hijklm"), Plain(WOOD, 2)}, 3);
            // The awning starts at the front wall, y = 13, and reaches out to 18.
            m.Shed({3, 13, 15, 18, 8, .5, 1, Plain(RED, 3), Plain(PAPER, 5), nullptr});
    }
    return m.Render(60, 62, 0, 32, {.reach = 0});
}

}  // namespace art
