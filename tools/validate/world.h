// The world map: a grid of land and sea on which castles stand.
#pragma once
#include "tools/validate/data.h"

namespace vadrin::validate {

struct World {
    Lists cells;  // 0 grass, 1 mountain, 2 coast, 3 great mountain, 4 open sea

    static World Read(const Data& data);
    bool Passable(int x, int y) const {
        return y >= 0 && x >= 0 && y < std::ssize(cells) && x < std::ssize(cells[y]) &&
               (cells[y][x] == 0 || cells[y][x] == 2);
    }
    /// The daimyo whom messengers meet from the castles in `conquered`; each castle closes its pass.
    std::set<int> Reach(const Table& lords, const std::set<int>& conquered) const;
    /// The cells of the roads that the game lays from those castles.
    std::set<std::pair<int, int>> Roads(const Table& lords, const std::set<int>& conquered) const;
};

/// Cell of a lord: his own, or counted from the lord beside whom he appears.
std::pair<int, int> CellOf(const Table& lords, const Table::Row& lord);

}  // namespace vadrin::validate
