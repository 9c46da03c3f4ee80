// Small maps for the rules of the village: real models on made-up ground.
#pragma once
#include "framework/core/stream_util.h"
#include "game/village/map.h"
#include "tests/game/game_host.h"

namespace vadrin::plain {

// Rows of the real tables
constexpr int GRASS = 3, TREE = 4, ROAD = 5, RIVER = 6, SLOPE = 7, ROCK = 12, CHERRY = 40,
              FLOWER_BED = 43, FENCE = 51, HOUSE = 100, FIELD = 103, TEA_HOUSE = 108,
              WOODCUTTER = 111, WORKSHOP = 114, GREAT_STORE = 130;
constexpr int HOME = 4, UNKNOWN_LAND = 14;

/// The file of a flat map of home land, with `ground(xi, yi)` on each cell.
template <class Ground>
Bytes MapFileOf(int columns, int rows, Ground ground) {
    Bytes file{static_cast<uint8_t>(columns), static_cast<uint8_t>(rows)};
    for (int i = 0; i < columns * rows; ++i)
        file.insert(file.end(), {1, 0, static_cast<uint8_t>(ground(i % columns, i / columns)), 0});
    file.insert(file.end(), static_cast<size_t>(columns * rows), 0);
    file.insert(file.end(), static_cast<size_t>(columns * rows), HOME);
    return file;
}

inline Bytes GrassFile(int columns, int rows) {
    return MapFileOf(columns, rows, [](int, int) { return GRASS; });
}

/// Makes it the map of the game in play.
inline Map& Lay(const Bytes& file) {
    Game().map_ = MakeRef<Map>();
    Game().map_->LoadMap(file);
    Game().map_->Setup();
    return *Game().map_;
}

/// Finished at once, over the ground as the player's hand leaves it.
inline MapChip& Put(Map& map, int model, int xi, int yi) {
    MapChip& cell = *map.GetCell(xi, yi);
    if (!Game().chipModels_[model]->Check(ChipModel::FLAG_BUILDING) && cell.GetModelId() == GRASS)
        cell.InsertUnderStack(0);
    return *map.Build(model, xi, yi, true);
}

}  // namespace vadrin::plain
