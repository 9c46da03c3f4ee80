/*
 * Draws the map of lords: the ground of its cells, what stands on them, and the small soldiers,
 * boards and panels around it. Ground comes from WorldGround as wavering patches larger than a
 * cell, so one layer has to be laid for all cells before the next, or the sea of one cell would
 * cover the turf of another. WorldChipPicture picks the upright things by frame number, from drawn
 * maps set on a Plot or from small models rendered by Tower. Each Sprite carries the point of its
 * picture that falls on the top left corner of the cell's box. The numbers follow the order of
 * WorldChip, on which the tables here depend.
 */
#include "world.h"

#include <algorithm>
#include <cmath>

#include "../kit/foliage.h"
#include "../kit/maps.h"
#include "../kit/texture.h"
#include "crests.h"
#include "scenery.h"

namespace art {
using namespace tex;
using namespace ramp;

namespace {
// Read once, at the first call, and shared from then on; dataDir has to be set before any picture
// that needs a drawing is asked for.
const Maps& Drawings() {
    static Maps m(dataDir + "world.txt");
    return m;
}

// One entry for each frame from Road0 up to Cliff: two straight roads, four bends, four forks and
// the crossing. The bits go clockwise: 1 upper right, 2 lower right, 4 lower left, 8 upper left.
// So 1 | 4 runs from the upper right to the lower left.
constexpr int SIDES_OF_ROAD[] = {1 | 4,     2 | 8,     1 | 2,     1 | 8,     4 | 8, 2 | 4,
                                 1 | 2 | 4, 1 | 2 | 8, 1 | 4 | 8, 2 | 4 | 8, 15};

// Roofs and walls small enough for a map.
Texture Roof(Ramp r) {
    return [=](Spot s) { return Texel{r, s.v == 0 ? 5 : s.u % 3 == 0 ? 2 : 3}; };
}
Texture Windows() {
    return [](Spot s) { return Texel{PLASTER, s.v == 2 && s.u % 3 == 1 ? 1 : 5}; };
}
Texture Rough() {
    return [](Spot s) { return Texel{STONE, (s.u + s.v * 2) % 4 == 0 ? 2 : 3}; };
}

// A storey: the length of its side, the height at which it starts and the height of its wall. In
// the towers below the first starts on top of the foot, and each later one a little above the wall
// before it: the castle's first wall ends at 3 + 7 = 10, its second starts at 11.
struct Tier {
    double side, z, wall;
};

// Storeys on a stone foot, each with its roof; the whole stands in the middle of the cell.
Sprite Tower(std::initializer_list<Tier> tiers, Ramp tile, Texture wall, double base,
             double foot = 8) {
    Model m;
    const double f0 = 5 - foot / 2, f1 = 5 + foot / 2;
    if (base > 0) m.Box(f0, f0, f1, f1, 0, base, Rough(), Plain(STONE, 4));
    for (auto& t : tiers) {
        // All is centred on 5, the middle of a cell of 10. A side of 13 runs from -1.5 to 11.5 and
        // its roof from -2.5 to 12.5, beyond the cell.
        double lo = 5 - t.side / 2, hi = 5 + t.side / 2, z = t.z + t.wall;
        m.Walls(lo, lo, hi, hi, t.z, z, wall, wall);
        // The last tier in the list gets 1 where the others get .5, so the tiers have to be listed
        // from the bottom up.
        m.Hip({lo - 1, lo - 1, hi + 1, hi + 1, z, &t == tiers.end() - 1 ? 1. : .5, 1, Roof(tile),
               Plain(tile, 2), nullptr});
    }
    Sprite s = m.Render(60, 70, 0, 50, {.reach = 0});
    // Cutting moves the drawing point along: 20 - 12 = 8 across and 50 - 14 = 36 down.
    return {s.pic.Cut(12, 14, 36, 51), {}, 8, 36};  // the model's cell begins at x 20
}

// What stands on a cell, from the back to the front: 20 x 26
class Plot {
public:
    // Sets one drawing on each of the feet, given in pixels of the cell. Later ones cover earlier
    // ones, so feet and calls go from the back to the front. The margin of one pixel makes room
    // for the rim, which is drawn after the swaps and so keeps its own colour; '.' means no rim.
    // The lowest row, margin included, falls on row y of the cell.
    Plot& With(const char* name, char rim, std::initializer_list<std::pair<int, int>> feet,
               const char* swaps = "") {
        const Canvas& bare = Drawings()[name].pic;
        Canvas thing(bare.w + 2, bare.h + 2);
        thing.Draw(bare.Swapped(swaps), 1, 1);
        if (rim != '.') thing.Outline(rim);
        for (auto [x, y] : feet) c_.Draw(thing, x - thing.w / 2, 17 + y - thing.h);
        return *this;
    }
    // The cell's ten rows are the lowest of the 26; the 16 above leave room for height. The canvas
    // is copied, so a temporary Plot may be returned as a Sprite.
    operator Sprite() const { return {c_, {}, 0, 16}; }

private:
    Canvas c_{20, 26};
};

Sprite Grove(const char* tree, char rim, const char* swaps = "") {
    return Plot().With(tree, rim, {{10, 3}, {5, 6}, {15, 7}, {9, 9}}, swaps);
}

// Low and round, so that every castle looks over them.
Sprite LowHills() {
    Canvas hills(20, 26);
    Crown(hills, {{8, 19, 7, 8}, {13, 22, 6, 5}}, "ABBC(D");
    // Cuts the foot along the front edges of the diamond: the clearing starts at row 25 in the
    // middle and at row 21 at the sides. The outline has to come afterwards to follow the cut.
    for (int x = 0; x < 20; x++) hills.Rect(x, 25 - std::abs(2 * x - 19) / 4, 1, 9, '.');
    hills.Outline('A');
    return {hills, {}, 0, 16};
}

// A patch of ground around the middle of a cell, `r` high and twice as wide to each side. Neighbours run together.
template <class F>
Sprite Patch(double r, F colour) {
    // The canvas leaves at least one unit around r, enough for the wavering edge, which adds at
    // most .35 + .25 = .6. For r = 6.8 it is 32 x 16 with its middle at 16, 8.
    const int h = int(std::ceil(r)) + 1, w = 2 * h;
    Canvas c(2 * w, 2 * h);
    for (int y = 0; y < c.h; y++)
        for (int x = 0; x < c.w; x++) {
            const double u = (x + .5 - w) / 2, v = y + .5 - h, turn = std::atan2(v, u);
            // The edge depends on the angle alone, so patches of one size have the same shape in
            // every cell. The colour is asked for in pixels of the cell, which turn negative to
            // the left of it and above it.
            if (std::hypot(u, v) < r + .35 * std::sin(3 * turn + 1) + .25 * std::sin(5 * turn))
                c.Set(x, y, colour(x - w + 10, y - h + 5));
        }
    return {c, {}, w - 10, h - 5};
}
// A plain tone picks this overload, since a function that is no template wins when both fit
// equally well.
Sprite Patch(double r, char tone) {
    return Patch(r, [=](int, int) { return tone; });
}

Sprite TallMountain() {
    constexpr int mid = 30;
    Canvas c(2 * mid, 46);
    GreatMountain(c, mid, 2, .43);
    auto foot = [](double a) { return 10 * std::sqrt(std::max(0., 1 - a * a)); };  // it is round
    for (int y = 0; y < c.h; y++)
        for (int x = 0; x < c.w; x++)
            if (double a = (x + .5 - mid) / (mid - 2); std::abs(a) >= 1 || y > 32 + foot(a))
                c.Set(x, y, '.');
    c.Outline('s');
    // Nine trees along the front of the foot. The middle one, at a = 0, takes rows 36 to 45 and so
    // ends with the canvas.
    for (int i = 0; i <= 8; i++) {
        double a = (i - 4) / 4.2;
        Canvas t(9, 10);
        t.Draw(Drawings()["tree"].pic, 1, 1), t.Outline('G');
        c.Draw(t, int(mid - 4 + a * 25), int(26 + foot(a)));
    }
    return {c, {}, 20, 36};
}

// The ground of a scenery, which runs together with that of its neighbours.
Sprite Field(int chip) {
    auto striped = [](const char* tones, int of) {
        // Stripes four pixels wide, parallel to one edge of the diamond. The 40 keeps the sum
        // positive left of the cell and above it, before it becomes a size_t: the least is -4 + 40
        // - 4 = 32.
        return Patch(5.4,
                     [=](int x, int y) { return tones[size_t(x + 40 + 2 * y) / 4 % size_t(of)]; });
    };
    switch (chip) {
        case Woods: return Patch(6.8, 'C');
        case Cedars: return Patch(6.8, 'B');
        case Maples: return Patch(6.8, 'o');
        case Bamboos: return Patch(6.8, 'C');
        case SnowyFirs:
        case Snow: return Patch(7.2, '[');
        case Needles: return Patch(6.4, 'd');
        case RustHills: return Patch(5.6, 'Y');
        case Wheat: return striped("34", 2);
        case Pampas: return striped("?>", 2);
        case Harbour: return Patch(6.8, 'M');
        case Rice: return striped("EDEQ", 4);
        default: return {};
    }
}

// What a province has in common with its battle field.
Sprite Scenery(int chip) {
    switch (chip) {
        case Woods: return Grove("tree", 'A');
        case Cedars: return Grove("cedar", 'G');
        case Maples: return Grove("tree", '1', "E4D3C2B0");
        case Cherries:
            return Plot().With("cherry.old", '6', {{7, 6}}).With("cherry.young", '6', {{15, 8}});
        case MoreCherries: return Plot().With("cherry", '6', {{13, 5}});
        case MoreCherries + 1:
            return Plot().With("cherry.young", '6', {{5, 4}}).With("cherry", '6', {{11, 8}});
        case Bamboos: return Grove("bamboo", 'A');
        case SnowyFirs: return Plot().With("cedar", 't', {{7, 5}, {13, 7}}, "D~C~B]HA");
        case Needles: return Plot().With("needle", 'V', {{13, 6}, {7, 9}});
        case RustHills: return Plot().With("rust", 'x', {{10, 8}});
        // The steam comes last although its foot lies further back, because it hangs over the
        // spring.
        case Springs: return Plot().With("spring", 'c', {{10, 8}}).With("steam", '.', {{10, 4}});
        case Wheat: return Plot().With("sheaf", '1', {{10, 5}});
        case Pampas: return Plot().With("plume", '.', {{10, 3}, {5, 6}, {14, 7}});
        case Harbour: return Plot().With("hut", 's', {{7, 5}}).With("boat", 'h', {{13, 8}});
        default: return Plot();  // level fields
    }
}

// By his number: our own, the ten houses', the last one's
struct Roofs {
    explicit Roofs(int lord) {
        // Spreads four tones over the six of a roof by doubling the first and the last: "STU4"
        // becomes "SSTU44".
        const Ramp r = lord == 0 ? "STU4" : lord > HOUSES ? "a*bc" : ROOFS[lord - 1];
        tones = {r[0], r[0], r[1], r[2], r[3], r[3]};
        ramp = tones.c_str();
    }
    std::string tones;
    // Points into `tones` of the same object. A copy would still point into the first one, so keep
    // the Roofs in a variable for as long as its ramp is in use.
    Ramp ramp;
};

Canvas Banner(const House& h) {
    Canvas c(11, 22);
    c.Rect(1, 1, 1, 20, 'k'), c.Rect(1, 1, 9, 1, 'k');
    c.Rect(2, 2, 8, 12, h.cloth[1]), c.Rect(9, 2, 1, 12, h.cloth[0]);
    c.Rect(2, 2, 1, 12, h.cloth[2]);
    c.Draw(SmallCrest(h, 'g'), 2, 3), c.Rect(3, 11, 5, 1, 'g');
    c.Outline('a');
    return c;
}

// A lord's seat is the tallest and the warmest thing around, and flies his banner.
Sprite Seat(Sprite tower, const House& h, int foot) {
    // The banner is 22 high, so its lowest row lies just above `foot`; at 25 its 11 columns end
    // with the picture's 36.
    tower.pic.Draw(Banner(h), 25, foot - 22);
    return tower;
}

// The town into which a lord's seat turns when it is won: his roofs, what his land is known for, and our banner.
struct TownLook {
    const char *thing, *swaps;
    char rim;
    bool turned;  // the large house to the right
};
// By the number of the seat, as Roofs takes it: our own first, the last one's at the end.
constexpr TownLook TOWNS[] = {
    {"tree", "EgD9C8B7", '6', false}, {"sheaf", "", 'n', false},        {"boat", "", 'h', true},
    {"lantern", "", 'a', false},      {"spring", "", 'c', true},        {"needle", "", 'V', true},
    {"furnace", "", 'a', false},      {"tree", "E4D3C2B0", '1', true},  {"foal", "", 'h', false},
    {"snowman", "", 't', true},       {"tree", "EgD9C8B7", '6', false}, {"bell", "", 'a', true}};

Sprite TownWith(Ramp large, Ramp small, const TownLook& look) {
    Canvas c(36, 42);
    // Sets a tower by its drawing point, with x and y counted from the cell's corner, which lies
    // at 8, 30 here.
    auto house = [&](const Sprite& h, int x, int y) { c.Draw(h.pic, 8 + x - h.ox, 30 + y - h.oy); };
    const int side = look.turned ? 1 : -1;
    const Canvas& bare = Drawings()[look.thing].pic;
    Canvas thing(bare.w + 2, bare.h + 2);
    thing.Draw(bare.Swapped(look.swaps), 1, 1), thing.Outline(look.rim);
    // The houses go from the back to the front, the large one last. `side` mirrors their places,
    // and the thing stands on the other side: with the large house at +5 its middle is at 14,
    // otherwise at 22.
    const Sprite hut = Tower({{5, 0, 5}}, small, Plain(PLASTER, 5), 0);
    house(hut, 2 * side, -7), house(hut, -9 * side, -1);
    house(Tower({{7, 0, 7}}, large, Windows(), 0), 5 * side, 0);
    c.Draw(thing, 18 - 4 * side - thing.w / 2, 42 - thing.h);
    return {c, {}, 8, 30};
}

constexpr int LAND = 5;  // pixels above the sea

// At the level of the sea, while its cell is raised
Sprite Below(Sprite s) {
    // A smaller oy makes the picture land lower on the screen.
    s.oy -= LAND;
    return s;
}

// Earth, as high as the land stands above the sea.
Sprite Bank() {
    const Sprite top = Patch(6.8, 'I');
    const Canvas& shape = top.pic;
    Canvas c(shape.w, shape.h + LAND);
    // Stacks the shape from the lowest place to the highest, each covering the one below but for
    // its front edge. So the second tone of each half, given to the lowest two, shows only along
    // the bottom.
    for (int down = LAND; down >= 0; down--)
        for (int y = 0; y < shape.h; y++)
            for (int x = 0; x < shape.w; x++)
                // None at its sides, where it would show in the gaps of a coast that runs to the front
                if (shape.Get(x, y) != '.' && std::abs(2 * x + 1 - shape.w) < 24)
                    c.Set(x, y + down, "JIIi"[(x < shape.w / 2 ? 0 : 2) + (down > 3)]);
    return {c, {}, top.ox, top.oy};
}

}  // namespace

// Gives the share of one frame in one layer, and an empty Sprite where it has none. The radii
// decide what peeps out: under a meadow the patch of 10.2 leaves a seam around the one of 9.2, and
// both lie lower than the turf.
Sprite WorldGround(int f, int layer) {
    const bool grass = f == Meadow;
    switch (layer) {
        case 0: return f >= Shore && f <= Ocean ? Patch(9, '|') : Sprite{};
        case 1:
            return f == Shore   ? Patch(8, 'P')
                   : f == Ocean ? Sprite{Pixels("..PPP...\nPP...PPP"), {}, -6, -4}
                                : Sprite{};
        case 2: return grass ? Below(Patch(10.2, 'R')) : Sprite{};
        case 3: return grass ? Below(Patch(9.2, 'L')) : Sprite{};
        case 4: return f == Cliff ? Bank() : Sprite{};
        case 5:
            return !grass ? Sprite{} : Patch(6.8, [](int x, int y) {
                const bool light = (y == 2 && x > 7 && x < 12) || (y == 3 && x > 5 && x < 13) ||
                                   (y == 4 && x > 7 && x < 11);
                return light ? '+' : 'D';
            });
        // Frames from Fields on run parallel to those from Woods on. From Towns on the sum reaches
        // Seats or more, for which Field has nothing, so these come out empty.
        default: return f >= Fields ? Field(f - Fields + Woods) : Sprite{};
    }
}

Sprite ChosenRing() {
    return Patch(11, [](int x, int y) {
        // The distance from the middle of the cell, with the width halved as in Patch. Clearing up
        // to 9.4 leaves a ring around the plates of WorldChipPicture, whose radius is 9.2.
        const double r = std::hypot((x - 9.5) / 2, y - 4.5);
        return r < 9.4 ? '.' : y < 5 ? '4' : '3';
    });
}

Sprite WorldChipPicture(int f) {
    auto flat = [](Canvas c) { return Sprite{std::move(c), {}, 0, 0}; };
    // It shows on all sides of what stands on it.
    auto plate = [](const char* tones) {
        return Patch(9.2, [=](int x, int y) {
            const double r = std::hypot((x - 9.5) / 2, y - 4.5);
            return tones[r < 7 ? 0 : r < 8.2 ? 1 : 2];
        });
    };
    // The order of the tests matters. These four have numbers above Seats and have to leave before
    // the ranges below, which are tried from the highest start down and mostly check only their
    // lower end.
    switch (f) {
        case FieldGate: return Plot().With("gate", 's', {{10, 8}});
        case Steps: return Plot().With("steps", 'b', {{10, 8}});
        case RainyWood:
            return Plot()
                .With("tree", 'G', {{5, 5}, {15, 5}, {10, 8}})
                .With("cloud", 'b', {{10, -3}});
        case Parcels: return Plot().With("parcels", 'h', {{10, 8}});
        default: break;
    }
    if (f == Town) return TownWith(RED, STRAW, {"lantern", "", 'a', false});
    if (f >= MoreCherries) return Scenery(f);
    if (f >= Towns) {
        const int lord = f - Towns;
        const Roofs r(lord);
        return Seat(TownWith(r.ramp, lord % 2 ? STRAW : TILE, TOWNS[lord]), Houses()[0], 32);
    }
    if (f >= Seats) {
        const Roofs r(f - Seats);
        // Our own seat and those from Seats + HOUSES on have three storeys, the others two.
        const bool great = f == Seats || f >= Seats + HOUSES;
        return Seat(great ? Tower({{13, 5, 6}, {9, 13, 5}, {6, 20, 5}}, r.ramp, Windows(), 5, 15)
                          : Tower({{13, 5, 6}, {8, 13, 7}}, r.ramp, Windows(), 5, 15),
                    Houses()[size_t(f - Seats)], 26);
    }
    if (f >= Woods && f < Seats) return Scenery(f);
    if (f >= Road0 && f < Cliff) {
        int s = SIDES_OF_ROAD[f - Road0];
        return flat(Diamond(10, [=](int x, int y) {
            double u = y + .5 + (x - 9.5) / 2 - 5,
                   v = y + .5 - (x - 9.5) / 2 - 5;  // -5 .. 5 along both axes
            // True within w of the road's middle line. The square in the centre fills the outer
            // corner of a bend, which neither arm covers; the arms have no end, so they reach the
            // cell's edge and meet the next road. Asked first with 1.4 for the surface, then with
            // 2.3 for the border.
            auto on = [&](double w) {
                bool in = std::max(std::abs(u), std::abs(v)) < w;
                in |= std::abs(u) < w && ((s & 1 && v < 0) || (s & 4 && v > 0));
                return in || (std::abs(v) < w && ((s & 2 && u > 0) || (s & 8 && u < 0)));
            };
            return on(1.4) ? 'M' : on(2.3) ? 'J' : '.';
        }));
    }
    switch (f) {
        case Castle: return Tower({{8, 3, 7}, {5, 11, 7}}, "xyzz0!", Windows(), 3);
        case Fort: return Tower({{8, 2, 6}, {6, 9, 5}, {4, 15, 5}}, "i12334", Windows(), 2);
        case Temple: return Tower({{6, 1, 6}, {5, 8, 5}, {4, 14, 5}}, "GHA_|P", Plain(RED, 3), 1);
        case Mansion: return Tower({{9, 0, 7}}, TILE, Windows(), 0);
        case Palace:
        case PalaceLit:
            return Tower({{7, 2, 7}, {4, 10, 6}}, f == Palace ? "aVVW78" : "aVW789", Plain(GOLD, 4),
                         2);
        case Hideout: return Tower({{7, 0, 6}}, STRAW, Plain(DARK_WOOD, 2), 0);
        case Won: return plate("LUS");
        case Hostile: return plate("Jzx");
        case Peak: return LowHills();
        case GreatPeak: return TallMountain();
        case Forest:
            return Plot()
                .With("tree", 'G', {{10, 2}, {5, 6}, {15, 6}})
                .With("hut", 'a', {{10, 9}}, "OpPqNogaea");
        default: return {};
    }
}

// Frames are looked up by kind and pose, as "foot.1". Where there is no such drawing, pose 0 is
// used and raised by `pose` pixels, so that the soldier hops. The first letter of `lord` is
// skipped; the coat takes the ones after it.
Canvas MiniSoldier(int kind, int pose, Ramp lord, const char* hat) {
    constexpr const char* name[] = {"foot", "bow", "gun", "rider"};
    Canvas c(kind == 3 ? 16 : 14, 18);
    std::string n = std::string(name[kind]) + "." + std::to_string(pose);
    const std::string coat = Tones("yz0", lord + 1) + Tones("234", hat);
    Drawings().Draw(c, Drawings().Has(n) ? n : std::string(name[kind]) + ".0", coat, kind == 3,
                    Drawings().Has(n) ? 0 : -pose);
    c.Outline('a');
    return c;
}

// Two men in step, under our banner
Canvas Army(int step, bool away) {
    Canvas man = MiniSoldier(0, 0, "TUUw", "TUw");
    if (away) man = man.Swapped("Z*5b");  // hair instead of a face
    Canvas c(20, 32);
    c.Draw(Banner(Houses()[0]), 7, 0);
    // The man further back comes first, and the one in front covers him. Step 1 lifts the former
    // by a pixel, step 2 the latter; any other step leaves both on the ground.
    c.Draw(man, 6, step == 1 ? 11 : 12), c.Draw(man, 0, step == 2 ? 13 : 14);
    return c;
}

Canvas CrossedSwords() {
    Canvas c(16, 12);
    Drawings().Draw(c, "swords", "", 0, -1), c.Outline('a');
    return c;
}

Canvas CloudCorner(int corner) {
    std::vector<Clump> lobes{{6, 4, 16, 12},  {24, 2, 13, 9}, {40, 0, 9, 6}, {3, 15, 10, 9},
                             {16, 11, 10, 8}, {30, 7, 9, 6},  {4, 25, 8, 5}};
    // The lobes are laid out for the top left. Bit 1 mirrors them across the width and bit 2
    // across the height, so in corner 3 the first goes from 6, 4 to 42, 28.
    for (auto& k : lobes) k.x = corner & 1 ? 48 - k.x : k.x, k.y = corner & 2 ? 32 - k.y : k.y;
    Canvas c(48, 32);
    Billow(c, lobes, "{]~");
    return c;
}

Canvas WoodBoard(int h) {
    Canvas c(240, h, 'i');
    for (int y = 0; y < h; y += 24) {  // planks
        // The first line of the grain shifts from plank to plank, by 0, 17, 14, 11 and so on, lest
        // the planks look alike.
        for (int x = 0; x < 240; x += 40)
            c.Rect(x + (y / 24 * 17) % 20, y + 8, 14, 1, 'h'), c.Rect(x + 18, y + 15, 10, 1, 'h'),
                c.Rect(x + 8, y + 19, 9, 1, 'h');
        // The first plank needs no seam, as the upper edge drawn below covers its place.
        if (y) c.Rect(0, y - 1, 240, 1, 'h'), c.Rect(0, y, 240, 1, 'j');
    }
    c.Rect(0, 0, 240, 1, 'a'), c.Rect(0, 1, 240, 1, 'k'), c.Rect(0, 2, 240, 1, 'j');
    return c;
}

// A meadow for the soldiers above, lines for texts below. What belongs to nobody is kept dark.
Canvas WorldPanel(int look) {
    const bool dark = look == 1;
    Canvas c(240, 70, dark ? 'h' : look == 2 ? 'f' : ',');
    c.Rect(0, 3, 240, 18, '/'), c.Rect(0, 9, 240, 1, '\''), c.Rect(0, 11, 240, 12, '\'');
    for (int x = 14; x < 240; x += 58) c.Draw(Cloud(22 + x % 3 * 5, x % 7 + 2), x, 3);
    c.Draw(Hills(240, 16, 3, "GHBCDE").Cut(0, 0, 240, 29), 0, 4);
    // The wave repeats every 60 pixels, four times over the width, so its ends match. Its lowest
    // columns reach row 33, which the lines drawn later cover.
    for (int x = 0; x < 240; x++) {
        const int y = 21 + int(std::lround(std::sin(x * 6.28318 / 60)));
        c.Rect(x, y, 1, 12, 'D'), c.Set(x, y, 'E');
        if ((x / 7 + x / 11) % 4 == 0) c.Rect(x, 26, 1, 3, '+');
    }
    for (int x = 9; x < 236; x += 37) c.Draw(Pixels("E.E\nCEC"), x, 24 + x % 5);
    c.Rect(0, 0, 240, 1, 'a'), c.Rect(0, 1, 240, 1, '1'), c.Rect(0, 2, 240, 1, '3');
    const char line = dark ? 'i' : look == 2 ? 'e' : 'f';
    c.Rect(0, 33, 240, 1, 'B'), c.Rect(0, 34, 240, 1, 'a'), c.Rect(0, 35, 240, 1, line);
    // Leaves two lines of 16 rows each for the texts, 36 to 51 and 53 to 68.
    c.Rect(0, 52, 240, 1, line), c.Rect(0, 69, 240, 1, dark ? 'a' : 'e');
    // The meadow is painted in its day colours for every look and darkened here in one go. The
    // tones of the dark text field, h, i and a, are not among the swapped ones and stay.
    return dark ? c.Swapped("/T'U~v]u[vECDB+BCHBHHG") : c;
}

Canvas GiftBox() {
    Canvas c(200, 28, 'h');
    c.Rect(0, 1, 200, 1, 'k'), c.Rect(0, 2, 200, 1, '2'), c.Rect(0, 25, 200, 1, '1'),
        c.Rect(0, 26, 200, 1, 'i');
    c.Rect(1, 1, 1, 26, '2'), c.Rect(198, 1, 1, 26, '1'), c.Frame(0, 0, 200, 28, 'a');
    // Clearing the four corner pixels after the frame rounds the box off.
    for (int x : {0, 199})
        for (int y : {0, 27}) c.Set(x, y, '.');
    return c;
}

}  // namespace art
