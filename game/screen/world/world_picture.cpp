#include "game/screen/world/world_picture.h"

#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "game/screen/picture/sight.h"
#include "game/screen/scatter.h"
#include "game/screen/scenes/scene.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/village/map_effects.h"
#include "game/world/world_map.h"

namespace vadrin::world {

namespace {

constexpr int CHIP = AppData::RESWORLD_SEB_WORLDMAP_CHIP;
constexpr int LAND = 5;    // pixels above the sea
constexpr int REACH = 10;  // of a patch of ground, beyond its cell

// After the chips come the seats of the great houses, by the order of their lords. Sceneries and seats have a second
// picture: the ground under a scenery, and the town that a seat becomes when it is won.
constexpr int FIRST_SCENERY = AppData::WORLDCHIP_AZITO + 1, FIRST_SEAT = 44, SEATS = 12;
constexpr int SECOND = 30;

// Cherries grow in groups of three looks, the others of which come last.
constexpr int CHERRIES = FIRST_SCENERY + 3, MORE_CHERRIES = 86;

int HeightOf(int chip) { return AppData::WORLDCHIPINFO[chip][0]; }
bool IsMountain(int chip) {
    return HeightOf(chip) > 0 &&
           (AppData::WORLDCHIPINFO[chip][1] & AppData::WORLDCHIPFLAG_BASE) == 0;
}

// Sea, shallows, foam, sand, rock, turf, fields: each is painted over the whole land before the next, in patches that
// reach beyond their cells. So neighbours run together, and no coast shows a cell's corners.
constexpr int WAVES = 1, ROCK = 4, GROUND_LAYERS = 7;

void DrawGround(Graphics& g, const WorldMap& map, int xi, int yi, int layer) {
    const auto [left, top] = WorldMap::GetPosition(xi, yi);
    // No line repeats where every patch lies a little beside its place
    const uint32_t chance = Scatter(xi, yi);
    const int x = left + static_cast<int>(chance >> 4) % 5 - 2;
    const int y = top + static_cast<int>(chance >> 9) % 2;
    const auto draw = [&](int chip, int lift) {
        Game().resWorld_->DrawSeb(g, x, y - lift, CHIP, chip, layer);
    };
    int ground = map.At(xi, yi).chips[0];
    if (ground == -1) ground = AppData::WORLDCHIP_SEA4;
    if (ground == AppData::WORLDCHIP_SEA4 && layer == WAVES && chance % 9 != 0) return;
    if (HeightOf(ground) == 0) {
        draw(ground, 0);
        // A sandbar carries a road over the sea
        if (map.At(xi, yi).road != -1 && layer < ROCK) draw(AppData::WORLDCHIP_GRASS, 2 * LAND);
        return;
    }
    draw(AppData::WORLDCHIP_BASE, LAND);
    draw(AppData::WORLDCHIP_GRASS, LAND);
    if (ground >= FIRST_SCENERY) draw(ground + SECOND, LAND);
}

/// It fades six times a second, while a second frame grows out of it.
void DrawMark(Graphics& g, const LordData& lord, const Sight& sight) {
    const int phase = sight.world.markFrame / 2 % 6, share = std::min(256 - 32 * phase, 255);
    const float zoom = static_cast<float>(sight.view.scale) / 100;
    const auto [x, y] = WorldMap::GetPosition(lord.position_[0], lord.position_[1]);
    const float left = AppData::WORLDVIEW_X + zoom * (x + 2 - sight.view.area[0]) - 2;
    const float top = AppData::WORLDVIEW_Y + zoom * (y - 8 - sight.view.area[1]) - 7;
    const float width = 4 + 16 * zoom, height = 9 + 16 * zoom;
    const RenderModeScope blend(g, Graphics::OP_ADD, share, 255 - share);
    GameView::DrawMarkerFrame(g, left, top, width, height, 0);
    if (phase > 0)
        GameView::DrawMarkerFrame(g, left, top, width, height, static_cast<float>(phase));
}

}  // namespace

void WorldPicture::BgWorld(Graphics& g, const Box& area) {
    const auto [left, top, width, height] = area;
    const int firstColumn = WorldMap::GetWorldMapLocation(left, top)[0];
    const int lastColumn = WorldMap::GetWorldMapLocation(left + width, top + height)[0];
    const int firstRow = WorldMap::GetWorldMapLocation(left + width, top)[1];
    const int lastRow = WorldMap::GetWorldMapLocation(left, top + height)[1];
    const Box around{left - REACH, top - REACH, width + 2 * REACH, height + 2 * REACH};
    const auto forEachSeen = [&](const auto& paint) {
        for (int yi = firstRow - 2; yi <= lastRow + 2; ++yi) {
            for (int xi = firstColumn - 2; xi <= lastColumn + 2; ++xi) {
                if (WorldMap::CheckSeen(xi, yi, around)) paint(xi, yi);
            }
        }
    };
    const WorldMap& map = *Game().worldMap_;
    for (int layer = 0; layer < GROUND_LAYERS; ++layer) {
        forEachSeen([&](int xi, int yi) { DrawGround(g, map, xi, yi, layer); });
    }
    forEachSeen([&](int xi, int yi) {
        const auto [x, y] = WorldMap::GetPosition(xi, yi);
        const int road = map.At(xi, yi).road;
        if (road != -1) Game().resWorld_->DrawSeb(g, x, y - LAND, CHIP, road);
    });
}

void WorldPicture::Paint(Graphics& g, const Sight& sight) {
    constexpr int WIDEST = 30;  // of the great mountain, beyond its cell
    const WorldMap& map = *Game().worldMap_;
    const auto [left, top, width, height] = sight.view.area;
    const Box around{left - WIDEST, top, width + 2 * WIDEST, height + WIDEST};
    lists_.ClearZSortObjects();
    map.ForEachCell([&](int xi, int yi) {
        if (!WorldMap::CheckSeen(xi, yi, around)) return;
        const int lord = map.At(xi, yi).lord;
        if (lord == -1) return AddMountains(xi, yi);
        const auto [x, y] = WorldMap::GetPosition(xi, yi);
        AddLord(*Game().lordData_[lord], x, y, sight);
    });
    AddArmy(sight);
    Game().effects_->DrawEffect3D(lists_, sight.view.area, true);
    if (sight.scene) sight.scene->AddToScene(lists_);
    lists_.Zsort(AppData::ZLIST_NORMAL);
    lists_.DrawZSortObjects(g, AppData::ZLIST_NORMAL);

    if (sight.scene) sight.scene->PaintOnMap(g);
    const bool resting = !sight.world.touched && !sight.world.gliding;
    if (sight.mode == Sight::Mode::World && sight.top && sight.showCursor && resting) {
        Game().resCom_->DrawSeb(g, sight.cursor.at[0], sight.cursor.at[1],
                                AppData::RESCOM_SEB_CURSOR);
    }
}

void WorldPicture::Add(int seb, int frame, int x, int y, int depth) {
    lists_.InsertGameObject(AppData::ZLIST_NORMAL, AppData::GOBJTYPE_WORLDMAP, -1, depth, seb,
                            frame, x, y);
}

void WorldPicture::AddMountains(int xi, int yi) {
    const auto [x, y] = WorldMap::GetPosition(xi, yi);
    int lift = 0;
    for (int chip : Game().worldMap_->At(xi, yi).chips) {
        if (chip == -1) continue;
        lift += HeightOf(chip);
        if (!IsMountain(chip)) continue;
        const int look = chip == CHERRIES ? static_cast<int>(Scatter(xi, yi) >> 4) % 3 : 0;
        Add(CHIP, look == 0 ? chip : MORE_CHERRIES - 1 + look, x, y - lift, y * AppData::ZSCALE);
    }
}

int WorldPicture::ChipOf(const LordData& lord) {
    const int chip = lord.GetWorldChip();
    const bool seat = lord.icon_ >= FIRST_SEAT && lord.icon_ < FIRST_SEAT + SEATS;
    return chip == AppData::WORLDCHIP_TOWN && seat ? lord.icon_ + SECOND : chip;
}

// His castle stands on a plate that tells friend from foe.
void WorldPicture::AddLord(const LordData& lord, int x, int y, const Sight& sight) {
    const int depth = y * AppData::ZSCALE;
    if (lord.id_ == Game().warLord_) {
        Add(AppData::RESWORLD_SEB_BATTLE_ICON, sight.loopCounter / 10 % 2, x + 10, y - 20,
            depth + 10000);
    }
    if (sight.mode == Sight::Mode::World && lord.id_ == sight.world.focusId) {
        Add(AppData::RESWORLD_SEB_WORLDMAP_CURSOR, 0, x, y - LAND, depth - 1);
    }
    if (lord.state_ == LordData::STATE_UNFINDED) return;

    const bool marked = lord.id_ == sight.world.markLord && !sight.world.touched;
    if (marked) {
        lists_.InsertGameObject(AppData::ZLIST_NORMAL, AppData::GOBJTYPE_WORDMARK, -1, depth + 300,
                                0, 0, x, y - LAND - 1, sight.view.scale);
    }
    const bool ours = lord.state_ == LordData::STATE_COMPLETE;
    Add(CHIP, ours ? AppData::WORLDCHIP_FRIEND : AppData::WORLDCHIP_ENEMY, x, y - LAND,
        marked ? depth + 400 : depth - 10003);
    int chip = ChipOf(lord);
    if (chip == AppData::WORLDCHIP_IMPERIAL1) chip += sight.frame / 8 % 2;
    Add(CHIP, chip, x, y - LAND - 1, depth + 500);
}

// From a quarter of a cell before our gate to half a cell before the enemy's, in hundredths of a cell.
void WorldPicture::AddArmy(const Sight& sight) {
    constexpr int START = 25, END = 50, FRAMES = 5;  // of a direction
    const AppData& game = Game();
    if (game.warLord_ == -1) return;
    const Ints2& route = game.worldMapMarchRoute_[game.warLord_];
    if (route.Length() == 0) return;  // none but the great houses have one

    int64_t gone = std::max((route.Length() - 1) * 100 - START - END, 0);
    if (game.warMarchTimeMax_ > 0) {
        gone =
            gone * std::clamp(game.warMarchTime_, 0, game.warMarchTimeMax_) / game.warMarchTimeMax_;
    }
    const int step = static_cast<int>(gone + START) / 100,
              part = static_cast<int>(gone + START) % 100;
    const Ints &from = route[step], &to = route[std::min(step + 1, route.Length() - 1)];
    const int direction = from[1] != to[1] ? (from[1] < to[1] ? 2 : 0) : (from[0] > to[0] ? 3 : 1);
    const auto [ax, ay] = WorldMap::GetPosition(from[0], from[1]);
    const auto [bx, by] = WorldMap::GetPosition(to[0], to[1]);
    const int x = ax + (bx - ax) * part / 100, y = ay + (by - ay) * part / 100;
    Add(AppData::RESWORLD_SEB_MINIFIGHTER, sight.loopCounter / 4 % 3 + FRAMES * direction, x + 10,
        y, (y + LAND) * AppData::ZSCALE);
}

void WorldPicture::DrawFrame(Graphics& g, const Sight& sight) {
    GameView& view = *GameView::GetInstance();
    const int left = AppData::WORLDVIEW_X, top = AppData::WORLDVIEW_Y, right = view.GetGameWidth();
    const int bottom = view.GetGameHeight() - AppData::WORLDVIEW_INFO;
    g.FillRect(0, top - 0.25f, right + 1, 0.5f, Graphics::BLACK);
    if (sight.world.markLord != -1 && !sight.world.touched) {
        const ClipScope clip(g, left, top, right, bottom - top);
        DrawMark(g, *Game().lordData_[sight.world.markLord], sight);
    }
    for (int corner = 0; corner < 4; ++corner) {
        Game().resWorld_->DrawSeb(g, corner % 2 == 0 ? left : right + 1, corner < 2 ? top : bottom,
                                  AppData::RESWORLD_SEB_WORLDMAP_CLOUD, corner);
    }
}

}  // namespace vadrin::world
