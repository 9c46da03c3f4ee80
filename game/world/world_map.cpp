// The land as a game begins: terrain, the sea around it, and who stands where. Roads are in world_roads.cpp.
#include "game/world/world_map.h"

#include <algorithm>

#include "framework/core/exceptions.h"
#include "game/state/app_data.h"
#include "game/village/map.h"
#include "game/village/z_sort_lists.h"

namespace vadrin::world {

namespace {

constexpr int CHIP_W = 2 * AppData::WORLDMAP_STEP_X, CHIP_H = 2 * AppData::WORLDMAP_STEP_Y;

/// What a number of the table's terrain stands for.
WorldMap::Cell Terrain(int code) {
    const bool scenery = code > AppData::WORLDCHIP_AZITO && code < AppData::WORLDCHIPINFO.Length();
    if (scenery) return {{code, -1}, false};  // it goes by the number of its chip
    switch (code) {
        case 0: return {{AppData::WORLDCHIP_GRASS, -1}, true};
        case 1: return {{AppData::WORLDCHIP_MOUNT, -1}, false};
        case 2: return {{AppData::WORLDCHIP_SEA1, -1}, true};  // shallows, which a road may cross
        case 3: return {{AppData::WORLDCHIP_FUJI, -1}, false};
        // Open sea gets the same chip as the shallows; only move tells them apart, and
        // WorldMapViewUpdate relies on that.
        default: return {{AppData::WORLDCHIP_SEA1, -1}, false};
    }
}

bool IsSea(int chip) {
    // -1 has to be ruled out first, for it is no row of the table.
    return chip != -1 && (AppData::WORLDCHIPINFO[chip][1] & AppData::WORLDCHIPFLAG_SEA) != 0;
}

}  // namespace

// The order matters. Lords are checked before their positions are used as cells. The view comes
// before WorldMapExpand, which grows the grid to fill it and shifts all positions. The sea is
// deepened after that, so that the new water is included, and roads come last, since they search
// from the lords' final cells.
void WorldMap::NewGame() {
    AppData& game = Game();
    const Ints2& source = game.worldMapSource_;
    rows_ = source.Length();
    columns_ = source[0].Length();
    cells_.clear();
    for (const Ints& row : source) {
        for (int xi = 0; xi < columns_; ++xi) cells_.push_back(Terrain(row[xi]));
    }
    CheckLordsInside();
    for (const LordData& lord : game.lordData_) {
        // A lord without autoConnect_ gets no cell yet, and SearchLord passes him over until
        // PutLord gives him one.
        if (HasPlace(lord) && lord.autoConnect_) PutLord(lord);
    }
    WorldMapViewUpdate();
    WorldMapExpand();
    WorldMapSeaUpdate();
    WorldMapRoadUpdate();
    UpdateLordSoldierRatio();
}

bool WorldMap::HasPlace(const LordData& lord) { return lord.position_.size() >= 2; }

void WorldMap::CheckLordsInside() const {
    for (const LordData& lord : Game().lordData_) {
        if (HasPlace(lord) && !CheckWorldInside(lord.position_[0], lord.position_[1])) {
            throw TovanException("world map: lord " + std::to_string(lord.id_) +
                                 " stands outside of the land");
        }
    }
}

void WorldMap::UpdateLordSoldierRatio() {
    for (LordData& lord : Game().lordData_) lord.UpdateSoldierRatio();
}

void WorldMap::PutLord(const LordData& lord) {
    Edit(lord.position_[0], lord.position_[1]).lord = lord.id_;
}

void WorldMap::RemoveLord(const LordData& lord) {
    Edit(lord.position_[0], lord.position_[1]).lord = -1;
}

// ---- Cells and pixels

size_t WorldMap::Index(int xi, int yi) const {
    // Both axes are checked, not just the sum: with 10 columns, (10, 0) would otherwise quietly
    // mean (0, 1).
    if (!CheckWorldInside(xi, yi)) ThrowIndex(yi * columns_ + xi, rows_ * columns_);
    return static_cast<size_t>(yi * columns_ + xi);
}

const WorldMap::Cell& WorldMap::At(int xi, int yi) const {
    // Its chips, lord and road are all -1, so loops over neighbours may step past the edge without
    // a check of their own.
    static const Cell NOTHING;
    return CheckWorldInside(xi, yi) ? cells_[Index(xi, yi)] : NOTHING;
}

int WorldMap::GetGroundHeight(int xi, int yi) const {
    const int chip = At(xi, yi).chips[0];
    return chip == -1 ? 0 : AppData::WORLDCHIPINFO[chip][0];
}

Place WorldMap::GetPosition(int xi, int yi) {
    return AppData::GetIsometric(xi, yi, AppData::WORLDMAP_STEP_X, AppData::WORLDMAP_STEP_Y);
}

Place WorldMap::GetWorldMapLocation(int x, int y) {
    return Map::GetCellLocation(x, y, AppData::WORLDMAP_STEP_X, AppData::WORLDMAP_STEP_Y);
}

Place WorldMap::GetCursorPosition(int xi, int yi) const {
    const auto [x, y] = GetPosition(xi, yi);
    return {x + CHIP_W / 2, y + CHIP_H / 2 - GetGroundHeight(xi, yi)};
}

int WorldMap::SearchLord(int x, int y) const {
    constexpr int REACH = 25, ROOF = 4;  // he is aimed at a little above the ground
    int nearest = -1, least = REACH * REACH;
    for (const LordData& lord : Game().lordData_) {
        if (!HasPlace(lord) || lord.state_ == LordData::STATE_UNFINDED) continue;
        const int xi = lord.position_[0], yi = lord.position_[1];
        // The cell has the last word: a lord who has a position but isn't put on the map can't be
        // picked.
        if (At(xi, yi).lord != lord.id_) continue;
        const Place at = GetCursorPosition(xi, yi);
        // Height counts double, so the reach is a flat ellipse. At 15 pixels aside, a miss of 8 in
        // height gives 225 + 256 = 481 and is a hit; a miss of 10 gives exactly 625 and is none.
        const int dx = at[0] - x, dy = 2 * (at[1] - ROOF - y);
        if (dx * dx + dy * dy < least) nearest = lord.id_, least = dx * dx + dy * dy;
    }
    return nearest;
}

// ---- The sea

void WorldMap::WorldMapViewUpdate() {
    constexpr int LEFT = 120, RIGHT = 140, TOP = 80, BOTTOM = 60;  // of sea around the land
    std::optional<Box> land;
    ForEachCell([&](int xi, int yi) {
        const Cell& cell = At(xi, yi);
        // Open sea and empty cells don't count as land. Shallows do, because roads may run there.
        if (!cell.move && (cell.chips[0] == -1 || IsSea(cell.chips[0]))) return;
        const auto [x, y] = GetPosition(xi, yi);
        land = AppData::CompositeRect(land, Box{x, y, CHIP_W, CHIP_H});
    });
    const auto [x, y, width, height] = land.value_or(Box{});
    // Land 300 pixels wide asks for 300 + 120 + 140 = 560. Where the minimum is larger, the
    // surplus goes to the right and the bottom, as the corner stays.
    worldMapView_ = {x - LEFT, y - TOP, std::max(width + LEFT + RIGHT, AppData::WORLDVIEW_W),
                     std::max(height + TOP + BOTTOM, AppData::WORLDVIEW_H)};
}

// The grid grows until it holds the whole view, and whatever of it can be seen becomes sea.
void WorldMap::WorldMapExpand() {
    const auto [left, top, width, height] = worldMapView_;
    // On the slanted grid xi grows towards the lower right and yi towards the lower left, so each
    // limit is taken from a different corner of the view. Column -3 at the top left means three
    // new columns in front.
    const int dx = std::max(0, -GetWorldMapLocation(left, top)[0]);
    const int dy = std::max(0, -GetWorldMapLocation(left + width, top)[1]);
    const int columns =
        dx + std::max(columns_, GetWorldMapLocation(left + width, top + height)[0] + 1);
    const int rows = dy + std::max(rows_, GetWorldMapLocation(left, top + height)[1] + 1);

    std::vector<Cell> cells(static_cast<size_t>(columns * rows));
    // ForEachCell and At still go by the old size here, so columns_ and rows_ may change only
    // after the copy.
    ForEachCell([&](int xi, int yi) { cells.at((yi + dy) * columns + xi + dx) = At(xi, yi); });
    cells_ = std::move(cells);
    columns_ = columns, rows_ = rows;
    for (LordData& lord : Game().lordData_) {
        // Cells name their lords by id and need no change, but positions are grid numbers and must
        // move along with the cells, even for a lord who isn't put on the map yet.
        if (HasPlace(lord)) lord.position_[0] += dx, lord.position_[1] += dy;
    }

    // New columns and rows in front have moved the land in pixels as well, so the old view no
    // longer fits it.
    WorldMapViewUpdate();
    ForEachCell([&](int xi, int yi) {
        int& ground = Edit(xi, yi).chips[0];
        if (ground == -1 && CheckSeen(xi, yi, worldMapView_)) ground = AppData::WORLDCHIP_SEA1;
    });
}

bool WorldMap::CheckSeen(int xi, int yi, const Box& view) {
    constexpr int TALLEST = 20;
    const auto [x, y] = GetPosition(xi, yi);
    // The box begins 20 pixels above the cell, so a cell just below the view still counts for what
    // rises from it.
    return CheckHitBox({x, y - TALLEST, CHIP_W, TALLEST + CHIP_H}, view);
}

// The water deepens with each of the first three steps from the shore.
void WorldMap::WorldMapSeaUpdate() {
    constexpr int SHORE = AppData::WORLDCHIP_SEA1, DEEP = AppData::WORLDCHIP_SEA4;
    // All water starts at the deepest chip, which marks it as not yet reached by the passes below.
    for (Cell& cell : cells_) {
        if (IsSea(cell.chips[0])) cell.chips[0] = DEEP;
    }
    // The sea chips must be numbered in a row for this. Each pass looks only for the level before
    // its own, so cells changed during a pass don't spread it further: water beside raised ground
    // becomes SEA1, its neighbours SEA2, the next SEA3, and the rest stays SEA4.
    for (int level = SHORE; level < DEEP; ++level) {
        ForEachCell([&](int xi, int yi) {
            int& ground = Edit(xi, yi).chips[0];
            if (ground != DEEP) return;
            for (const Place& step : STEPS) {
                const int x = xi + step[0], y = yi + step[1];
                if (level == SHORE ? GetGroundHeight(x, y) > 0 : At(x, y).chips[0] == level - 1) {
                    ground = level;
                }
            }
        });
    }
}

}  // namespace vadrin::world
