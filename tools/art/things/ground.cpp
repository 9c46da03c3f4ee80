#include "ground.h"

#include <algorithm>
#include <cmath>

#include "../kit/foliage.h"

namespace art {
namespace {

struct Cell {
    double x, y;
};  // 0..30 along the two ground axes
Cell CellAt(int px, int py) { return {py + .5 + (px - 29.5) / 2, py + .5 - (px - 29.5) / 2}; }

// The meadow goes on from one cell to the next: its lighter patches show no grid.
char Meadow(int x, int y) {
    constexpr double turn = 6.28318530718 / 30;
    const Cell p = CellAt(x, y);
    const double light = std::sin(turn * (p.x + 2 * p.y) + 1) +
                         std::sin(turn * (2 * p.x - p.y) + 4) +
                         .8 * std::sin(turn * (3 * p.x + p.y));
    return light > .9 ? '+' : 'D';
}

// Little bays in the edge of a road; zero at the cell's border, so that cells join.
double Bay(double along) { return std::sin(along / 30 * 6.2832 * 2) * .9; }

bool OnRoad(double x, double y, int sides) {
    constexpr double half = 8.2;
    double u = x - 15, v = y - 15;
    bool in = std::hypot(u, v) < half + .8;
    if (sides & 1 && v < 0) in |= std::abs(u) < half + Bay(y);  // upper right
    if (sides & 2 && u > 0) in |= std::abs(v) < half + Bay(x);  // lower right
    if (sides & 4 && v > 0) in |= std::abs(u) < half + Bay(y);  // lower left
    if (sides & 8 && u < 0) in |= std::abs(v) < half + Bay(x);  // upper left
    // round inner corners
    auto corner = [&](int a, int b, double su, double sv) {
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

constexpr const char* RIVER[41] = {
    "111111111", "011011011", "010010010", "011011010", "010011011", "010011010", "000111111",
    "000111000", "000111110", "000111011", "000111010", "000011011", "000011010", "110110000",
    "010110000", "111111000", "011111000", "110111000", "010111000", "110110110", "010110110",
    "110110010", "010110010", "011011000", "010011000", "000110110", "000110010", "011111111",
    "010111111", "010111110", "010111010", "110111010", "111111010", "111111011", "010010000",
    "000110000", "000010010", "000011000", "000010000", "010010010", "000111000"};

bool IsWater(double x, double y, const char* d) {
    auto at = [&](int a, int b) { return d[std::clamp(b, 0, 2) * 3 + std::clamp(a, 0, 2)] - '0'; };
    double a = x / 10 - .5, b = y / 10 - .5;
    int i = int(std::floor(a)), j = int(std::floor(b));
    double s = a - i, t = b - j;
    return (at(i, j) * (1 - s) + at(i + 1, j) * s) * (1 - t) +
               (at(i, j + 1) * (1 - s) + at(i + 1, j + 1) * s) * t >
           .5 + .09 * std::sin(x * .41888) * std::cos(y * .41888);  // banks are never straight
}
}  // namespace

int SidesOf(int frame) { return ROAD_SIDES[frame]; }

int RoadFrame(int sides) {
    for (int f = 0; f < 16; f++)
        if (ROAD_SIDES[f] == sides) return f;
    return 14;
}

Canvas Grass(bool tufts) {
    Canvas c = Diamond(30, Meadow);
    if (!tufts) return c;
    const Canvas tall = Pixels("E...E\nCE.EC\n.CEC."), low = Pixels("C.E\n.C.");
    for (auto [x, y] : {std::pair{13, 12}, {34, 21}}) c.Draw(tall, x, y);
    for (auto [x, y] : {std::pair{36, 6}, {26, 15}, {45, 14}}) c.Draw(low, x, y);
    return c;
}

Canvas Wilderness(Season now) {
    constexpr Ramp crowns[][3] = {{"HHHBBC", "HHHHBB", "HHBBCC"},
                                  {"GHHABB", "GGHHAB", "GHHHBB"},
                                  {"iiijj1", "iijj11", "iiixyX"},
                                  {"AAA{{]", "AA{{]]", "AAAA{{"}};
    Canvas trees[3] = {Canvas(21, 18), Canvas(21, 18), Canvas(21, 18)};
    for (int i = 0; i < 3; i++) {
        const Ramp r = crowns[now][i];
        Crown(trees[i], {{10.5, 9, i == 1 ? 8. : 9., i == 1 ? 7. : 8.}}, r), trees[i].Outline(r[0]);
    }
    constexpr int kinds[] = {0, 1, 2, 0, 2, 1, 1, 0, 0};
    // Nine to a cell, none quite in its place; drawn over the cells around, too, so that all joins.
    constexpr int aside[] = {0, 2, -2, 1, -1, 3, -3, 2, 0};
    Canvas c(60, 30);
    for (int row = -18; row < 27; row++)
        for (int column = -27; column < 27; column++) {
            if ((row + column) % 2) continue;
            const int a = (row + column) / 2, b = (row - column) / 2,  // ninths along both axes
                kind = (a + 300) % 3 * 3 + (b + 300) % 3;
            c.Draw(trees[kinds[kind]], 20 + column * 10 + aside[kind], row * 5 - 5);
        }
    return Diamond(30, [&](int x, int y) { return c.Get(x, y); });
}

Canvas Yard() {
    return Diamond(30, [](int x, int y) {
        Cell p = CellAt(x, y);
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
        if (!in(x, y)) return !in(x, y - 1) ? (in(x, y + 1) ? 'C' : Meadow(x, y)) : 'E';
        if (!in(x, y - 1)) return 'J';
        if (!in(x, y - 2)) return 'K';
        return 'L';
    });
    // ruts and pebbles
    auto dot = [&](int x, int y, const char* p) {
        for (int i = 0; p[i]; i++)
            if (c.Get(x + i, y) == 'L') c.Set(x + i, y, p[i]);
    };
    dot(27, 13, "MMM"), dot(33, 17, "KK"), dot(21, 17, "MM"), dot(38, 12, "KK"), dot(30, 20, "MMM"),
        dot(36, 8, "MM"), dot(18, 11, "KK"), dot(43, 18, "MM"), dot(14, 20, "KK");
    return c;
}

Canvas RiverBank(int frame) {
    const char* d = RIVER[frame];
    auto wet = [&](int x, int y) {
        Cell p = CellAt(x, y);
        return IsWater(p.x, p.y, d);
    };
    return Diamond(30, [&](int x, int y) {
        if (!wet(x, y)) return wet(x, y - 1) ? 'E' : wet(x, y + 1) ? 'C' : Meadow(x, y);
        for (int k = 1; k <= 4; k++)  // the far bank shows its face
            if (!wet(x, y - k))
                return k == 1 ? 'I' : k == 2 ? ((x + y) % 7 == 0 ? 'I' : 'J') : k == 3 ? 'Q' : 'O';
        int g = (x + (y / 4) * 17) % 30;  // calm ripples
        if (y % 4 == 1 && g < 6) return 'Q';
        if (y % 4 == 2 && g > 1 && g < 9) return 'O';
        return 'P';
    });
}

}  // namespace art
