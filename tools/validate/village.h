// The village map as the checks read it.
#pragma once
#include <array>

#include "tools/validate/data.h"

namespace vadrin::validate {

struct Village {
    struct Layer {
        int model = 0, frame = 0;
    };
    struct Cell {
        std::vector<Layer> layers;  // what stands there, then the ground below it, topmost first
        int height = 0, land = 0;
        int x = 0, y = 0;  // of the building that covers the cell: its greatest column and row
    };
    int columns = 0, rows = 0;
    std::vector<Cell> cells;

    /// Empty when the file is missing or too short.
    static Village Read(const Data& data);

    bool Inside(int x, int y) const { return x >= 0 && y >= 0 && x < columns && y < rows; }
    const Cell& At(int x, int y) const { return cells[y * columns + x]; }
    /// What stands on the cell, the building that covers it included.
    const Layer& Standing(int x, int y) const { return At(At(x, y).x, At(x, y).y).layers[0]; }
    /// Which of the eight cells around (and the cell itself) are no river, row by row.
    std::array<int, 9> Banks(const Table& chips, int x, int y) const;
};

/// Offsets to the upper right, lower right, lower left and upper left neighbour.
constexpr std::array<std::array<int, 2>, 4> SIDES = {{{0, -1}, {1, 0}, {0, 1}, {-1, 0}}};

/// Banks that a picture of the river fits: 1 land, 0 river or beyond the map, -1 either, row by row.
struct RiverPattern {
    int frame = 0;
    std::array<int, 9> around{};

    bool Fits(const std::array<int, 9>& banks) const;
};
std::vector<RiverPattern> ReadRiverPatterns(const Data& data);

/// Lands that the player owns or may always walk on when a game begins.
std::set<int> LandsOfTheStart(const Table& territories);
/// Lands that touch one of `owned` and not only across a river.
std::set<int> Neighbours(const Village& village, const Data& data, const std::set<int>& owned);

}  // namespace vadrin::validate
