#include "game/screen/picture/mist.h"

#include <array>
#include <cmath>

#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "framework/render/mesh_manager.h"
#include "game/screen/picture/scene_list.h"
#include "game/screen/scatter.h"
#include "game/state/app_data.h"
#include "game/village/map.h"

namespace vadrin::picture {

namespace {

/// Frames of the mist's animation: the calm of one cell, wisps along its edges, and clouds over many cells.
enum Look { CALM, FALLING_WISPS, RISING_WISPS = 4, CLOUDS = 7, SMALL_CLOUD = 10, SUMMIT };

constexpr int ROW = Map::STEP_Y * AppData::ZSCALE;  // of depth
constexpr int CLOUD_LIFT = 3 * ROW;                 // over the calm of the cells before it

struct Cloud {
    int frame, x, y;
};

const Seb& GetMist() { return *Game().resGame_->seb[AppData::RESGAME_SEB_GROUND]; }

/// Nothing but mist lies under the cloud. `around`: only that around the cells in view counts.
bool HasRoom(const Map& map, const Cloud& cloud, bool around) {
    const CellRect village = GetViewCells(map);
    const Rect shape = GetMist().GetBRect(cloud.frame);
    const int left = cloud.x + shape.X, top = cloud.y + shape.Y - Map::STEP_Y;
    for (int y = top; y <= top + shape.Height + Map::STEP_Y; y += Map::STEP_Y) {
        for (int x = left; x <= left + shape.Width; x += Map::STEP_X) {
            const auto [xi, yi] = Map::GetCellLocation(x, y);
            if (village.Contains(xi, yi) && (around || !IsUnknown(*map.GetCell(xi, yi))))
                return false;
        }
    }
    return true;
}

/// One cell of four has a cloud; in the calms between their banks it is a small one, or none.
Cloud GetCloud(const Map& map, int xi, int yi, bool around) {
    constexpr Cloud NONE{CALM, 0, 0};
    const uint32_t mix = Scatter(xi >> 1, yi >> 1);
    if ((mix & 3) != static_cast<uint32_t>((xi & 1) + 2 * (yi & 1))) return NONE;
    const bool calm = std::sin(.41 * xi + .2 * yi) + std::sin(.47 * yi - .13 * xi) > .9;
    if (calm && (mix >> 8) % 3 != 0) return NONE;
    int frame = CLOUDS + static_cast<int>((mix >> 4) % (SUMMIT + 1 - CLOUDS));
    if (frame == SUMMIT && (mix >> 12) % 4 != 0) frame = CLOUDS;
    const auto [x, y] = AppData::GetIsometric(xi, yi);
    if (calm) frame = SMALL_CLOUD;
    Cloud cloud{frame, x + static_cast<int>((mix >> 16) % Map::SIZE_W),
                y + static_cast<int>((mix >> 24) % Map::SIZE_H)};
    if (HasRoom(map, cloud, around)) return cloud;
    cloud.frame = SMALL_CLOUD;
    return HasRoom(map, cloud, around) ? cloud : NONE;
}

}  // namespace

CellRect GetViewCells(const Map& map) {
    return {map.mcViewLeft_, map.mcViewTop_, map.mcViewRight_ - map.mcViewLeft_ + 1,
            map.mcViewBottom_ - map.mcViewTop_ + 1};
}

bool IsUnknown(const MapChip& cell) {
    const Ptr<TerritoryData> land = cell.GetTerritoryData();
    return land && land->state_ == TerritoryData::STATE_UNFINDED;
}

void DrawMist(Graphics& g, const Map& map, const Box& area) {
    constexpr int REACH = 4;  // cells that a cloud looks out beyond its own
    const auto [left, top, width, height] = area;
    const Seb& mist = GetMist();
    const CellRect village = GetViewCells(map);
    const auto draw = [&](int frame, int x, int y, int depth) {
        g.GetMeshManager()->SetDepth(depth - SceneList::SUNK);
        mist.Draw(g, x, y, frame, Seb::ALL_LAYERS);
    };
    // Cells whose column and row add up to the same number lie side by side
    for (int sum = top / Map::STEP_Y - REACH; sum <= (top + height) / Map::STEP_Y + REACH; ++sum) {
        const int first = (sum + left / Map::STEP_X) / 2 - REACH;
        for (int xi = first; xi <= first + width / Map::SIZE_W + 2 * REACH; ++xi) {
            if (village.Contains(xi, sum - xi)) continue;
            const auto [x, y] = AppData::GetIsometric(xi, sum - xi);
            draw(CALM, x, y, y * AppData::ZSCALE);
            const Cloud cloud = GetCloud(map, xi, sum - xi, true);
            if (cloud.frame != CALM)
                draw(cloud.frame, cloud.x, cloud.y, cloud.y * AppData::ZSCALE + CLOUD_LIFT);
        }
    }
}

void AddMist(SceneList& scene, const Map& map, const MapChip& cell) {
    constexpr int BEHIND = 2 * ROW;  // the wisps on its edges
    const int depth = cell.GetDepth(0);
    scene.AddSprite(AppData::RESGAME_SEB_FIELD_BLACK, cell.GetSlopeIndex() + 1, cell.GetDrawX(),
                    cell.GetDrawY(), depth - BEHIND);
    const Cloud cloud = GetCloud(map, cell.xi_, cell.yi_, false);
    if (cloud.frame != CALM)
        scene.AddSprite(AppData::RESGAME_SEB_GROUND, cloud.frame, cloud.x, cloud.y,
                        depth + CLOUD_LIFT);
}

void AddShore(SceneList& scene, const Map& map, const MapChip& cell) {
    constexpr std::array<std::array<int, 2>, 4> MIDDLES{{{45, 7}, {45, 22}, {15, 22}, {15, 7}}};
    const CellRect village = GetViewCells(map);
    for (int side = 0; side < 4; ++side) {
        const Ptr<MapChip> next = cell.GetNeighbor(side);
        const bool back = side == 0 || side == 3,
                   inView = next && village.Contains(next->xi_, next->yi_);
        if (inView ? !IsUnknown(*next) : !back) continue;  // in front the view ends in a cliff
        const auto [dx, dy] = MIDDLES.at(static_cast<size_t>(side));
        AddWisp(scene, cell.GetDrawX() + dx, cell.GetDrawY() + dy, side % 2 == 0,
                cell.GetDepth(0) + (back ? -ROW : ROW), !back);
    }
}

void AddWisp(SceneList& scene, int x, int y, bool falling, int depth, bool low) {
    const uint32_t mix = Scatter(x, y);
    const int highest = low ? 1 : 0;
    const int look = highest + static_cast<int>(mix % (RISING_WISPS - FALLING_WISPS - highest));
    scene.AddSprite(AppData::RESGAME_SEB_GROUND, (falling ? FALLING_WISPS : RISING_WISPS) + look, x,
                    y - static_cast<int>((mix >> 8) % 3), depth);
}

}  // namespace vadrin::picture
