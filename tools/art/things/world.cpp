#include "world.h"

#include <algorithm>
#include <cmath>

#include "../kit/foliage.h"
#include "../kit/maps.h"
#include "../kit/texture.h"
#include "scenery.h"

namespace art {
using namespace tex;
using namespace ramp;

namespace {
const Maps& Drawings() {
    static Maps m(dataDir + "world.txt");
    return m;
}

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

struct Tier {
    double side, z, wall;
};

// Storeys on a stone foot, each with its roof; the whole stands in the middle of the cell.
Sprite Tower(std::initializer_list<Tier> tiers, Ramp tile, Texture wall, double base) {
    Model m;
    if (base > 0) m.Box(1, 1, 9, 9, 0, base, Rough(), Plain(STONE, 4));
    for (auto& t : tiers) {
        double lo = 5 - t.side / 2, hi = 5 + t.side / 2, z = t.z + t.wall;
        m.Walls(lo, lo, hi, hi, t.z, z, wall, wall);
        m.Hip({lo - 1, lo - 1, hi + 1, hi + 1, z, &t == tiers.end() - 1 ? 1. : .5, 1, Roof(tile),
               Plain(tile, 2), nullptr});
    }
    Sprite s = m.Render(60, 60, 0, 40, {.reach = 0});
    return {s.pic.Cut(17, 10, 26, 42), {}, 3, 30};  // the model's cell begins at x 20
}

Sprite Hamlet() {
    Canvas c(30, 30);
    auto put = [&](const Sprite& h, int x, int y) { c.Draw(h.pic, 5 + x - h.ox, 20 + y - h.oy); };
    auto grow = [&](int x, int y, const char* swaps) {
        Canvas t(9, 10);
        t.Draw(Drawings()["tree"].pic.Swapped(swaps), 1, 1), t.Outline(*swaps ? 'V' : 'G'),
            c.Draw(t, x, y);
    };
    grow(17, 7, "E9D8C7B6");
    put(Tower({{6, 0, 6}}, "xyzz0!", Plain(PLASTER, 5), 0), -6, -3);
    put(Tower({{5, 0, 5}}, STRAW, Plain(PLASTER, 5), 0), 6, 1);
    return {c, {}, 5, 20};
}

// A cell of 20 x 26 with its own ground, and what stands on it from the back to the front.
class Plot {
public:
    // The ground: a colour, with stripes of another along the cell's edge if there are two.
    explicit Plot(std::string_view ground) {
        c_.Draw(Diamond(10, [&](int x,
                                int y) { return ground[size_t(x / 2 + y) / 2 % ground.size()]; }),
                0, 16);
    }
    Plot& With(const char* name, char rim, std::initializer_list<std::pair<int, int>> feet,
               const char* swaps = "") {
        const Canvas& bare = Drawings()[name].pic;
        Canvas thing(bare.w + 2, bare.h + 2);
        thing.Draw(bare.Swapped(swaps), 1, 1);
        if (rim != '.') thing.Outline(rim);
        for (auto [x, y] : feet) c_.Draw(thing, x - thing.w / 2, 17 + y - thing.h);
        return *this;
    }
    operator Sprite() const { return {c_, {}, 0, 16}; }

private:
    Canvas c_{20, 26};
};

Sprite Grove(char ground, const char* tree, char rim, const char* swaps = "") {
    return Plot({&ground, 1}).With(tree, rim, {{10, 3}, {5, 6}, {15, 7}, {9, 9}}, swaps);
}

// Low and round, so that every castle looks over them.
Sprite LowHills() {
    Canvas hills(20, 26);
    Crown(hills, {{8, 19, 7, 8}, {13, 22, 6, 5}}, "ABBC(D");
    for (int x = 0; x < 20; x++) hills.Rect(x, 25 - std::abs(2 * x - 19) / 4, 1, 9, '.');
    hills.Outline('A');
    Sprite s = Plot("D");
    s.pic.Draw(hills, 0, 0);
    return s;
}

// What a province has in common with its battle field.
Sprite Scenery(int chip) {
    switch (chip) {
        case Woods: return Grove('C', "tree", 'A');
        case Cedars: return Grove('B', "cedar", 'G');
        case Maples: return Grove('o', "tree", '1', "E4D3C2B0");
        case Cherries: return Plot("D").With("tree", '6', {{12, 4}, {6, 7}}, "EgD9C8B7");
        case Bamboos: return Grove('C', "bamboo", 'A');
        case SnowyFirs: return Plot("[").With("cedar", 't', {{7, 5}, {13, 7}}, "D~C~B]HA");
        case Snow: return Plot("~[[");
        case Needles: return Plot("d").With("needle", 'V', {{13, 6}, {7, 9}});
        case RustHills: return Plot("Y").With("rust", 'x', {{10, 8}});
        case Springs: return Plot("D").With("spring", 'c', {{10, 8}}).With("steam", '.', {{10, 4}});
        case Wheat: return Plot("34").With("sheaf", '1', {{10, 5}});
        case Pampas: return Plot("?>").With("plume", '.', {{10, 3}, {5, 6}, {14, 7}});
        case Harbour: return Plot("M").With("hut", 's', {{7, 5}}).With("boat", 'h', {{13, 8}});
        default: return Plot("EDEQ");  // rice
    }
}

// A lord's seat is the tallest and the warmest thing around, and flies a pennant.
Sprite Seat(Sprite tower) {
    int top = 0;
    while (tower.pic.Get(12, top) == '.') top++;
    Canvas pennant(8, 7);
    pennant.Draw(Drawings()["pennant"].pic.Swapped("0gzgyf"), 1, 1), pennant.Outline('a');
    tower.pic.Draw(pennant, 11, top - 5);
    return tower;
}

// Cells are drawn from the back to the front. Each leaves one row of its upper edge open (the first or the second) and
// adds two rows below the lower one: so a line of foam shows between sand and water, and nowhere else.
Canvas Lapping(const Canvas& cell, int open, const char* below) {
    Canvas c(cell.w, cell.h + 2);
    c.Draw(cell, 0, 0);
    for (int x = 0; x < cell.w; x++) {
        int top = 0, end = cell.h;
        while (top < end && cell.Get(x, top) == '.') top++;
        while (end > top && cell.Get(x, end - 1) == '.') end--;
        if (top == end) continue;
        c.Set(x, top + open, '.');
        for (int k : {0, 1}) c.Set(x, end + k, below[k]);
    }
    return c;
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
    for (int i = 0; i <= 8; i++) {
        double a = (i - 4) / 4.2;
        Canvas t(9, 10);
        t.Draw(Drawings()["tree"].pic, 1, 1), t.Outline('G');
        c.Draw(t, int(mid - 4 + a * 25), int(26 + foot(a)));
    }
    return {c, {}, 20, 36};
}
}  // namespace

Sprite WorldChipPicture(int f) {
    auto flat = [](Canvas c) { return Sprite{std::move(c), {}, 0, 0}; };
    // It shows on all sides of what stands on it.
    auto plate = [&](const char* k) {
        Canvas c = Diamond(18, [=](int x, int y) {
            auto inside = [&](int by) {
                return InDiamond(x - by, y, 18) && InDiamond(x + by, y, 18);
            };
            return inside(6) ? k[3] : inside(4) ? k[2] : inside(2) ? k[1] : k[0];
        });
        return Sprite{c, {}, 8, 4};
    };
    switch (f) {
        case FieldGate: return Plot(".").With("gate", 's', {{10, 8}});
        case Steps: return Plot(".").With("steps", 'b', {{10, 8}});
        case RainyWood:
            return Plot(".")
                .With("tree", 'G', {{5, 5}, {15, 5}, {10, 8}})
                .With("cloud", 'b', {{10, -3}});
        case Parcels: return Plot(".").With("parcels", 'h', {{10, 8}});
        default: break;
    }
    if (f >= Seats) {
        const int house = f - Seats - 1;
        const std::string r = house < 0 ? "STUw" : house == HOUSES ? "a*bc" : ROOFS[house];
        const std::string roofs{r[0], r[0], r[1], r[2], r[3], r[3]};
        const Ramp tile = roofs.c_str();
        return Seat(house < 0 || house >= HOUSES - 1
                        ? Tower({{8, 2, 6}, {6, 9, 5}, {4, 15, 5}}, tile, Windows(), 2)
                        : Tower({{8, 3, 7}, {5, 11, 7}}, tile, Windows(), 3));
    }
    if (f >= Woods && f < Seats) return Scenery(f);
    if (f >= Road0 && f < Cliff) {
        int s = SIDES_OF_ROAD[f - Road0];
        return flat(Diamond(10, [=](int x, int y) {
            double u = y + .5 + (x - 9.5) / 2 - 5,
                   v = y + .5 - (x - 9.5) / 2 - 5;  // -5 .. 5 along both axes
            auto on = [&](double w) {
                bool in = std::max(std::abs(u), std::abs(v)) < w;
                in |= std::abs(u) < w && ((s & 1 && v < 0) || (s & 4 && v > 0));
                return in || (std::abs(v) < w && ((s & 2 && u > 0) || (s & 8 && u < 0)));
            };
            return on(1.3) ? 'M' : on(2.1) ? 'J' : '.';
        }));
    }
    switch (f) {
        case Castle: return Seat(Tower({{8, 3, 7}, {5, 11, 7}}, "xyzz0!", Windows(), 3));
        case Fort: return Seat(Tower({{8, 2, 6}, {6, 9, 5}, {4, 15, 5}}, "i12334", Windows(), 2));
        case Temple: return Tower({{6, 1, 6}, {5, 8, 5}, {4, 14, 5}}, "GHA_|P", Plain(RED, 3), 1);
        case Mansion: return Tower({{9, 0, 7}}, TILE, Windows(), 0);
        case Palace:
        case PalaceLit:
            return Tower({{7, 2, 7}, {4, 10, 6}}, f == Palace ? "aVVW78" : "aVW789", Plain(GOLD, 4),
                         2);
        case Hideout: return Tower({{7, 0, 6}}, STRAW, Plain(DARK_WOOD, 2), 0);
        case Won: return plate("1343");
        case Hostile: return plate("xzyy");
        case Peak: return LowHills();
        case GreatPeak: return TallMountain();
        case Town: return Hamlet();
        case Forest:
            return Plot(".")
                .With("tree", 'G', {{10, 2}, {5, 6}, {15, 6}})
                .With("hut", 'a', {{10, 9}}, "OpPqNogaea");
        case Cliff: {
            Canvas c(20, 18);
            for (int x = 0; x < 20; x++)
                for (int k = 0; k < 8; k++) {
                    int y = (x < 10 ? 5 + x / 2 : 14 - x / 2) + k;
                    c.Set(x, y,
                          k == 7        ? 'R'  // shows where a corner meets the sea
                          : x < 10      ? (k == 0        ? 'C'
                                           : k >= 4      ? 'I'
                                           : (x + k) % 5 ? 'K'
                                                         : 'J')
                          : k == 0      ? 'B'
                          : k >= 4      ? 'i'
                          : (x + k) % 5 ? 'J'
                                        : 'I');
                }
            return {c, {}, 0, 5};  // it hangs from the raised grass
        }
        case Meadow:
            return flat(Diamond(10, [](int x, int y) {
                const bool light = (y == 2 && x > 7 && x < 12) || (y == 3 && x > 5 && x < 13) ||
                                   (y == 4 && x > 7 && x < 11) || (y == 7 && x > 10 && x < 14);
                return y == 6 && (x == 5 || x == 7) ? 'C' : light ? '+' : 'D';
            }));
        case Shore:
            return flat(Lapping(Diamond(10, [](int x, int y) {
                                    return (x * 7 + y * 5) % 23 == 0 ? 'K' : 'L';
                                }),
                                0, "LR"));
        default:
            return flat(Lapping(Diamond(10, [f](int x, int y) {
                                    return y == 4 && x > 3 && x < (f == Sea ? 12 : 9) ? 'P' : '|';
                                }),
                                1, "R|"));
    }
}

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

Canvas Army(int step, bool away) {
    Canvas c(12, 16);
    Drawings().Draw(c, "army.0", "", 0, step == 1 ? -1 : 0);
    if (step == 2) c.Rect(5, 14, 2, 1, 'a'), c.Rect(2, 14, 2, 1, '.');
    if (away) c = c.Swapped("Z*5b");  // hair instead of a face
    c.Outline('a');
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
    for (auto& k : lobes) k.x = corner & 1 ? 48 - k.x : k.x, k.y = corner & 2 ? 32 - k.y : k.y;
    Canvas c(48, 32);
    Billow(c, lobes, "{]~");
    return c;
}

Canvas WoodBoard(int h) {
    Canvas c(240, h, 'i');
    for (int y = 0; y < h; y += 24) {  // planks
        for (int x = 0; x < 240; x += 40)
            c.Rect(x + (y / 24 * 17) % 20, y + 8, 14, 1, 'h'), c.Rect(x + 18, y + 15, 10, 1, 'h'),
                c.Rect(x + 8, y + 19, 9, 1, 'h');
        if (y) c.Rect(0, y - 1, 240, 1, 'h'), c.Rect(0, y, 240, 1, 'j');
    }
    c.Rect(0, 0, 240, 1, 'a'), c.Rect(0, 1, 240, 1, 'k'), c.Rect(0, 2, 240, 1, 'j');
    return c;
}

// A meadow for the soldiers above, lines for texts below. What belongs to nobody is kept dark.
Canvas WorldPanel(int look) {
    const bool dark = look == 1;
    Canvas c(240, 70, dark ? 'h' : look == 2 ? 'f' : 'g');
    c.Rect(0, 3, 240, 18, '/'), c.Rect(0, 9, 240, 1, '\''), c.Rect(0, 11, 240, 12, '\'');
    for (int x = 14; x < 240; x += 58) c.Draw(Cloud(22 + x % 3 * 5, x % 7 + 2), x, 3);
    c.Draw(Hills(240, 16, 3, "GHBCDE").Cut(0, 0, 240, 29), 0, 4);
    for (int x = 0; x < 240; x++) {
        const int y = 21 + int(std::lround(std::sin(x * 6.28318 / 60)));
        c.Rect(x, y, 1, 12, 'D'), c.Set(x, y, 'E');
        if ((x / 7 + x / 11) % 4 == 0) c.Rect(x, 26, 1, 3, '+');
    }
    for (int x = 9; x < 236; x += 37) c.Draw(Pixels("E.E\nCEC"), x, 24 + x % 5);
    c.Rect(0, 0, 240, 1, 'a'), c.Rect(0, 1, 240, 1, '1'), c.Rect(0, 2, 240, 1, '3');
    const char line = dark ? 'i' : look == 2 ? 'e' : 'f';
    c.Rect(0, 33, 240, 1, 'B'), c.Rect(0, 34, 240, 1, 'a'), c.Rect(0, 35, 240, 1, line);
    c.Rect(0, 52, 240, 1, line), c.Rect(0, 69, 240, 1, dark ? 'a' : 'e');
    return dark ? c.Swapped("/T'U~v]u[vECDB+BCHBHHG") : c;
}

Canvas GiftBox() {
    Canvas c(200, 28, 'h');
    c.Rect(0, 1, 200, 1, 'k'), c.Rect(0, 2, 200, 1, '2'), c.Rect(0, 25, 200, 1, '1'),
        c.Rect(0, 26, 200, 1, 'i');
    c.Rect(1, 1, 1, 26, '2'), c.Rect(198, 1, 1, 26, '1'), c.Frame(0, 0, 200, 28, 'a');
    for (int x : {0, 199})
        for (int y : {0, 27}) c.Set(x, y, '.');
    return c;
}

}  // namespace art
