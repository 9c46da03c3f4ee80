/*
 * Draws ground cells as diamonds, deciding pixel by pixel what lies there. CellAt turns a pixel
 * into a place on two ground axes; Meadow, OnRoad and Depth answer for that place, and Grass, Road
 * and RiverBank choose their tones by the answers. Their waves repeat every 30 units, so a pattern
 * runs on across the border into the next cell. The tables ROAD_SIDES and RIVER tie each frame
 * number to a shape, so their order is part of what callers rely on.
 */
#include "ground.h"

#include <algorithm>
#include <cmath>
#include <tuple>

namespace art {
namespace {

struct Cell {
    double x, y;
};  // 0..30 along the two ground axes
// x runs to the lower right and y to the lower left, both from the top corner. Pixel (30, 15),
// near the middle, gives (15.75, 15.25).
Cell CellAt(int px, int py) { return {py + .5 + (px - 29.5) / 2, py + .5 - (px - 29.5) / 2}; }

// The meadow goes on from one cell to the next: its lighter patches show no grid.
char Meadow(int x, int y) {
    constexpr double turn = 6.28318530718 / 30;
    const Cell p = CellAt(x, y);
    // In each wave p.x and p.y have whole numbers as factors, so a step of 30 along an axis turns
    // the angle by full circles and neighbours agree at the border. A factor such as 1.5 would
    // show a seam.
    const double light = std::sin(turn * (p.x + 2 * p.y) + 1) +
                         std::sin(turn * (2 * p.x - p.y) + 4) +
                         .8 * std::sin(turn * (3 * p.x + p.y));
    return light > .9 ? '+' : light < -.9 ? ')' : 'D';
}

// Little bays in the edge of a road; zero at the cell's border, so that cells join.
double Bay(double along) { return std::sin(along / 30 * 6.2832 * 2) * .9; }

bool OnRoad(double x, double y, int sides) {
    constexpr double half = 8.2;
    double u = x - 15, v = y - 15;
    // A round place in the middle, slightly wider than the arms; with no sides connected it is the
    // whole road.
    bool in = std::hypot(u, v) < half + .8;
    if (sides & 1 && v < 0) in |= std::abs(u) < half + Bay(y);  // upper right
    if (sides & 2 && u > 0) in |= std::abs(v) < half + Bay(x);  // lower right
    if (sides & 4 && v > 0) in |= std::abs(u) < half + Bay(y);  // lower left
    if (sides & 8 && u < 0) in |= std::abs(v) < half + Bay(x);  // upper left
    // round inner corners
    auto corner = [&](int a, int b, double su, double sv) {
        // Fills the corner between two arms except within 4 of a point that lies 12.2 out on both
        // axes, which leaves a rounded edge. With sides 1 and 2, the offset (9, -9) is 4.5 from
        // that point and becomes road, while (12, -12) stays grass.
        if ((sides & a) && (sides & b) && su * u > 0 && sv * v > 0)
            in |= std::hypot(su * u - half - 4, sv * v - half - 4) > 4 && su * u < half + 4 &&
                  sv * v < half + 4;
    };
    corner(1, 2, 1, -1), corner(2, 4, 1, 1), corner(4, 8, -1, 1), corner(8, 1, -1, -1);
    return in;
}

// Frame number to connected sides: u 1, r 2, d 4, l 8.
constexpr int ROAD_SIDES[16] = {2 | 4 | 8, 1 | 4 | 8, 4 | 8, 1 | 2 | 8, 2 | 8, 1 | 8, 8, 1 | 2 | 4,
                                2 | 4,     1 | 4,     4,     1 | 2,     2,     1,     0, 15};

// Three rows of three digits for each frame: the column goes with x, the row with y, and 1 means
// river.
constexpr const char* RIVER[41] = {
    "111111111", "011011011", "010010010", "011011010", "010011011", "010011010", "000111111",
    "000111000", "000111110", "000111011", "000111010", "000011011", "000011010", "110110000",
    "010110000", "111111000", "011111000", "110111000", "010111000", "110110110", "010110110",
    "110110010", "010110010", "011011000", "010011000", "000110110", "000110010", "011111111",
    "010111111", "010111110", "010111010", "110111010", "111111010", "111111011", "010010000",
    "000110000", "000010010", "000011000", "000010000", "010010010", "000111000"};

// People swim in the ninths that RIVER marks, which begin at a depth of about .42.
constexpr double SHOAL = .27, SHALLOWS = .4;

// How far from the bank: above 0 in the river's bed.
double Depth(double x, double y, const char* d) {
    auto at = [&](int a, int b) { return d[std::clamp(b, 0, 2) * 3 + std::clamp(a, 0, 2)] - '0'; };
    double a = x / 15, b = y / 15;
    int i = int(std::floor(a)), j = int(std::floor(b));
    // The digits stand at 0, 15 and 30 on both axes and are blended in between. On a border only
    // the three digits along it count, and the waves have periods of 30 and 15, so cells that
    // share those digits have banks that meet. The middle of frame 7 has a depth of 1 - .24 = .76.
    double s = a - i, t = b - j;
    return (at(i, j) * (1 - s) + at(i + 1, j) * s) * (1 - t) +
           (at(i, j + 1) * (1 - s) + at(i + 1, j + 1) * s) * t - .24 -
           .07 * std::sin((x + y) * .20944) - .04 * std::sin((x - y) * .41888);  // never straight
}
}  // namespace

int SidesOf(int frame) { return ROAD_SIDES[frame]; }

int RoadFrame(int sides) {
    for (int f = 0; f < 16; f++)
        if (ROAD_SIDES[f] == sides) return f;
    // The table holds each value from 0 to 15 once, so only other numbers end here, at the frame
    // without any side.
    return 14;
}

Canvas Grass(int kind) {
    Canvas c = Diamond(30, Meadow);
    using Spots = std::initializer_list<std::pair<int, int>>;
    // A spot is where the top left corner of the plant goes.
    auto sow = [&](const Canvas& plant, Spots spots) {
        for (auto [x, y] : spots) c.Draw(plant, x, y);
    };
    const Canvas tall = Pixels("E...E\nCE.EC\n.CEC."), low = Pixels("C.E\n.C.");
    const Canvas flower = Pixels(".g.\ng3g\n.gC\nC.C");
    switch (kind) {
        case Lawn: break;
        case Tufts: sow(tall, {{13, 12}}), sow(low, {{36, 6}, {33, 20}}); break;
        case Daisies:
            sow(flower, {{20, 9}, {26, 13}, {17, 15}, {36, 9}, {31, 19}}), sow(low, {{42, 14}});
            break;
        case Pinks:
            sow(flower.Swapped("g83g"), {{34, 12}, {40, 14}, {30, 17}, {22, 8}});
            sow(flower.Swapped("g332"), {{15, 13}, {36, 18}});
            break;
        case FallenLeaves:
            sow(Pixels(".z0\nyz."), {{21, 9}, {37, 8}, {28, 15}, {14, 14}});
            sow(Pixels("34.\n.23"), {{25, 5}, {40, 13}, {20, 18}, {33, 20}});
            sow(Pixels("02\n1."), {{31, 10}, {44, 15}, {26, 22}, {16, 11}});
            break;
        case Sunflowers: {
            const Canvas bloom = Pixels(
                "..4.4..\n.43333.\n433ii34\n.3ihi3.\n43iii32\n.23332.\n..2C2..\n...C.E.\n.E.CEE.\n."
                "EEC"
                "E..\n..EC...\n...C...");
            const Canvas young = Pixels(".343.\n43i33\n3ihi2\n.332.\n..C..\n.EC..\n..CE.\n..C..");
            sow(bloom, {{29, 1}, {38, 8}}), sow(young, {{19, 8}, {26, 14}}), sow(low, {{17, 15}});
            break;
        }
        case MorningGlories: {
            const Canvas vine = Pixels(
                "...UU..C..\n..UggU.EC.\n.EUggUWW..\n.CCUUWggW.\nUU.CEWggW.\ngU.ECCWW.C\nUUCCE.."
                "CEC\n.CC..C..C.");
            sow(vine, {{20, 8}, {33, 14}}), sow(vine.Swapped("UWWU"), {{33, 3}});
            break;
        }
        case Bulrushes:
            sow(Pixels("......j...\n..j...j...\n..j...i.j.\n..j.E.C.j.\n..i.E.C.i.\nE.C.EEC.C.\n."
                       "EC..EC"
                       "EC.\n.ECE.ECEC.\n..CEEEC.C.\n..CCECCCC."),
                {{20, 5}, {33, 10}});
            sow(low, {{42, 12}});
            break;
        case Pebbles:
            sow(Pixels("..gffe...\n.gffeed..\nfffeeddc.\neeedddccB\n.dccccBB."), {{24, 11}});
            sow(Pixels(".fe.\nfedc\n.ccB"), {{36, 16}, {18, 16}}), sow(tall, {{33, 9}});
            break;
        default:
            sow(Pixels("..F....\nE.E..F.\nE.EC.E.\nCECC.EC\n.CECECB\n.BCBCB."),
                {{20, 8}, {33, 13}, {25, 17}});
            sow(low, {{42, 12}});
    }
    return c;
}

Canvas Yard() {
    return Diamond(30, [](int x, int y) {
        Cell p = CellAt(x, y);
        // Five bulges around the yard. As 5 is a whole number, the edge closes without a jump
        // where atan2 leaps from pi to -pi.
        double d =
            std::hypot(p.x - 15, p.y - 15) + std::sin(std::atan2(p.y - 15, p.x - 15) * 5) * 1.2;
        return d < 11.5 ? 'K' : d < 13 ? 'C' : '.';
    });
}

Canvas Plant(int kind) {
    switch (kind) {
        case 0:
            return Pixels(
                ".j...E..\n.j.E.j..\nEjEE.jE.\n.EEjEjE.\nE.EjEEC.\nCECECEC.\n.CCBCBC.\n..BBBB..");
        case 1: {
            Canvas c = Pixels(
                "...........\n....FEE....\n..FEEEDEE..\n.FEEDEEDDD.\n.EEDEDDDCC.\n.EDDDCDCCC.\n."
                "DCDCCCCBB.\n..CCBCBBB..\n...........");
            c.Outline('A');
            return c;
        }
        case 2: return Pixels("..gfe....\n.gffed.fe\n.feeddffed\n.deddcdedc\n..ccc..cc.");
        case 4:
            return Pixels(
                "...8.......\n..898.CDD..\n.DD8DCCCDD.\nDDDDDC.BCC.\nCDDDCB.....\n.BBB.......");
        default: return Pixels(".z....3..\nz4z.93439\n.zC.C934.\n.C9.C.9.C\nC949CC.C.\n.C9C.CC..");
    }
}

Canvas Road(int frame) {
    int sides = ROAD_SIDES[frame];
    auto in = [&](int x, int y) {
        Cell p = CellAt(x, y);
        return OnRoad(p.x, p.y, sides);
    };
    Canvas c = Diamond(30, [&](int x, int y) {
        // The tone depends on the pixels above and below. Grass is 'C' right above the road and
        // 'E' right below it, and the first two road pixels under the upper edge are darker, so
        // the road looks sunk in.
        if (!in(x, y)) return !in(x, y - 1) ? (in(x, y + 1) ? 'C' : Meadow(x, y)) : 'E';
        if (!in(x, y - 1)) return 'J';
        if (!in(x, y - 2)) return 'K';
        return 'L';
    });
    // ruts and pebbles
    auto dot = [&](int x, int y, const char* p) {
        // Only plain 'L' is painted over, so the same spots serve every frame without touching
        // edges or grass.
        for (int i = 0; p[i]; i++)
            if (c.Get(x + i, y) == 'L') c.Set(x + i, y, p[i]);
    };
    dot(27, 13, "MMM"), dot(33, 17, "KK"), dot(21, 17, "MM"), dot(38, 12, "KK"), dot(30, 20, "MMM"),
        dot(36, 8, "MM"), dot(18, 11, "KK"), dot(43, 18, "MM"), dot(14, 20, "KK");
    return c;
}

Canvas RiverBank(int frame) {
    auto depth = [&](int x, int y) {
        Cell p = CellAt(x, y);
        return Depth(p.x, p.y, RIVER[frame]);
    };
    auto wet = [&](int x, int y) { return depth(x, y) > 0; };
    Canvas c = Diamond(30, [&](int x, int y) {
        if (!wet(x, y)) return wet(x, y - 1) ? 'E' : wet(x, y + 1) ? 'C' : Meadow(x, y);
        for (int k = 1; k <= 4; k++)  // the far bank shows its face, and a line of foam
            if (!wet(x, y - k))
                return k == 1       ? 'I'
                       : k == 2     ? ((x + y) % 7 == 0 ? 'I' : 'J')
                       : k == 3     ? 'K'
                       : x % 10 < 7 ? 'R'
                                    : 'Q';
        const double d = depth(x, y);  // the near one runs out in a shoal, where people still walk
        // Depth .1 gives 'L', .2 gives 'K' and .3 gives 'Q'; from .4 on the pixel stays clear. The
        // remainder by 19 strews specks that are the same at every run.
        if (d < SHOAL)
            return (x * x + 5 * y * y + x * y) % 19 == 0 ? 'd' : d < SHOAL - .08 ? 'L' : 'K';
        return d < SHALLOWS ? 'Q' : '.';
    });
    // Reeds and a stone where the bank has room for them; lilies where the water is wide.
    for (auto [x, y, plant] : {std::tuple{13, 16, 0}, {45, 14, 2}, {29, 8, 0}, {31, 24, 2}})
        if (const double d = depth(x, y);
            d < .1 && d > -.2 && frame != 2 && frame != 7 && (frame + x) % 3 != 0) {
            // (x, y) is the foot of the plant: its lowest row lands on y and its middle on x. The
            // test of the depth above keeps it close to the waterline.
            const Canvas p = Plant(plant);
            c.Draw(p, x - p.w / 2, y - p.h + 1);
        }
    if (std::ranges::count(std::string_view(RIVER[frame]), '1') > 3 && depth(30, 16) > .5 &&
        frame % 2)
        c.Draw(Plant(4), 25, 14);
    return c;
}

}  // namespace art
