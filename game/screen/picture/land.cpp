/*
 * Turns the village's cells into entries of a SceneList, in two passes that share out each cell
 * between them. MakeStaticsZMapChips lays what changes only with the map, while AddModel and
 * AddLandExtras add the rest for one cell at a time. ShowsModel and IsBareSlope draw the line
 * between the passes, so changing either can make a model appear twice or not at all. What covers
 * what is settled by depth numbers alone: SUNK pushes the ground below the things that stand on
 * it, and smaller offsets sort what shares a cell.
 */
#include "game/screen/picture/land.h"

#include "framework/media/resource_manager.h"
#include "game/drawing/model_drawing.h"
#include "game/screen/picture/mist.h"
#include "game/screen/picture/scene_list.h"
#include "game/state/app_data.h"
#include "game/village/map.h"

namespace vadrin::picture {

namespace {

constexpr int SUNK = SceneList::SUNK;

// Land without a territory counts as public, so IsOurs needs no null check.
int LandState(const MapChip& cell) {
    const Ptr<TerritoryData> land = cell.GetTerritoryData();
    return land ? land->state_ : TerritoryData::STATE_PUBLIC;
}

// Relies on the order of the state constants: each state from STATE_OCCUPY upwards is ours.
bool IsOurs(const MapChip& cell) { return LandState(cell) >= TerritoryData::STATE_OCCUPY; }

/// The cell shows a model, not a building site. A tree that grows again is a model all the same.
bool ShowsModel(const MapChip& cell) {
    if (cell.CheckChild() || cell.IsEmptyChip()) return false;
    return !cell.IsConstructing() || cell.GetModelType() == ChipModel::TYPE_WOODS;
}

// A mine is no bare slope even where the ground rises, so AddModel draws it and the static pass
// leaves it out.
bool IsBareSlope(const MapChip& cell) {
    return cell.GetSlopeIndex() != -1 && cell.GetModelType() != ChipModel::TYPE_MINE;
}

void AddStatics(SceneList& scene, const MapChip& cell) {
    constexpr int BRIDGE_LIFT = 2000, PAVING = 1000;
    const int depth = cell.GetDepth(-12);
    // A building site needs its ground here, because ShowsModel turns the site itself away below.
    if (cell.CheckSpace() || cell.IsConstructing()) {
        scene.InsertGameObjectMapChip(cell, cell.groundModel_, cell.groundFrame_, depth - SUNK);
    }
    if (!ShowsModel(cell)) return;
    const auto add = [&](int at) {
        scene.InsertGameObjectMapChip(cell, cell.GetModelId(), cell.GetFrame(), at);
    };
    if (IsBareSlope(cell)) add(depth - SUNK);
    // Paving lies 1000 above the sunken ground and still far below a bridge, which isn't sunk at
    // all but lifted by 2000.
    if (cell.GetModelId() == AppData::CHIP_BRIDGE) add(depth + BRIDGE_LIFT);
    else if (cell.GetModelType() == ChipModel::TYPE_ROAD) add(depth - SUNK + PAVING);
}

/// The river's banks are the model; its water lies below them.
void AddWater(SceneList& scene, const MapChip& cell, int frame, int depth) {
    constexpr int GLITTER = 2000;  // above the banks, under a bridge
    const bool fine = Game().IsTimeEffectEnable();
    const int x = cell.GetDrawX(), y = cell.GetDrawY(), slope = cell.GetSlopeIndex();
    const int alpha = SceneList::GetAlpha(cell);
    if (slope == -1 && fine && IsOurs(cell)) {
        scene.AddIfSeen({AppData::GOBJTYPE_WAVE, -1, depth - SUNK + GLITTER,
                         AppData::RESGAME_SEB_WAVE, frame, x, y});
    }
    if (slope != -1) {
        // Turns between 0 and 1 at every sixth step of the counter: 15 / 6 % 2 is 0 and 20 / 6 % 2
        // is 1, so slope 1 shows frame 1, then frame 3.
        const int turn = Game().save_->ints[AppData::SAVEI_WAVE] / 6 % 2;
        scene.AddSprite(AppData::RESGAME_SEB_WATERFALL, slope + 2 * turn, x, y,
                        fine ? depth + 500 : depth - SUNK, alpha);
    }
    // Flat water (-1) and slopes 0 and 1 take frames 0 to 2. In low quality the depth is the same
    // -SUNK for every cell, wherever it lies.
    if (slope <= 1) {
        scene.AddSprite(AppData::RESGAME_SEB_SEA_CHIP, slope + 1, x, y, fine ? depth - SUNK : -SUNK,
                        alpha);
    }
}

/// The corner of a hill, half of which belongs to dark land.
void AddSlopeShade(SceneList& scene, const Map& map, const MapChip& cell) {
    constexpr int FIRST_CORNER = 4;
    struct Corner {
        int dx, dy;   // towards the two cells beside that half
        int fromEnd;  // the half's frame, among the last four of the model
        bool high;
    };
    constexpr std::array<Corner, 8> CORNERS{{{1, 1, 2, false},
                                             {-1, -1, 4, true},
                                             {-1, 1, 1, true},
                                             {1, -1, 3, true},
                                             {1, -1, 3, false},
                                             {-1, 1, 1, false},
                                             {1, 1, 2, true},
                                             {-1, -1, 4, false}}};
    if (cell.GetSlopeIndex() < FIRST_CORNER || !IsOurs(cell)) return;
    // Slopes 4 to 11 are the corners, so slope 5 takes the second row; at() throws for a higher
    // index.
    const Corner& corner = CORNERS.at(cell.GetSlopeIndex() - FIRST_CORNER);
    // A neighbour without a territory doesn't count as dark.
    const auto dark = [&](int dx, int dy) {
        const Ptr<TerritoryData> land = map.GetTerritory(cell.xi_ + dx, cell.yi_ + dy);
        return land && !land->CheckVisible();
    };
    if (!dark(corner.dx, 0) || !dark(0, corner.dy)) return;
    const ChipModel& model = *cell.GetModel();
    // Counted from the end, since models differ in length: with 12 frames, a fromEnd of 4 gives
    // frame 8. A high half is drawn one step of altitude further up.
    scene.AddIfSeen({AppData::GOBJTYPE_RESCHIP, -1, cell.GetDepth() + 1, model.seb_,
                     model.GetSeb()->GetMaxFrame() - corner.fromEnd, cell.GetDrawX(),
                     cell.GetDrawY() - (corner.high ? Map::ALTITUDE_HEIGHT : 0), 0, -1,
                     Map::HIDDEN_ALPHA});
}

/// The earth under the two front edges of a cell, where no other cell follows.
void AddCliff(SceneList& scene, const Map& map, const MapChip& cell) {
    // The order is that of the frames in the cliff's seb; slope 0 follows as frame 3.
    enum Face { LEFT, RIGHT, BOTH, SLOPES };
    // The rim of the view counts as open too, so land cut off there also gets its cliff.
    const auto open = [&](int xi, int yi) {
        const Ptr<MapChip> next = map.GetCell(xi, yi);
        return !next || next->IsEmptyChip() || !GetViewCells(map).Contains(xi, yi);
    };
    const bool left = open(cell.xi_, cell.yi_ + 1), right = open(cell.xi_ + 1, cell.yi_);
    if (cell.IsEmptyChip() || cell.altitude_ < 0 || (!left && !right)) return;

    GameObject cliff{AppData::GOBJTYPE_GAME,
                     -1,
                     0,
                     AppData::RESGAME_SEB_CLIFF,
                     left && right ? BOTH
                     : left        ? LEFT
                                   : RIGHT,
                     cell.drawX_};
    // One piece for each level, from the top down to 0. At altitude 2 they lie one step above
    // drawY_, on it and one step below. The last round leaves the depth of level 0 in `cliff`, and
    // the wisps below build on it.
    for (int level = cell.altitude_; level >= 0; --level) {
        cliff.y = cell.drawY_ - (level - 1) * Map::ALTITUDE_HEIGHT;
        cliff.depth = cell.GetDepth(0) + level;
        scene.AddIfSeen(cliff);
    }
    constexpr int FOOT = 47, NEXT = 2000;  // the mist there lies before the next cell's cliff, too
    const int x = cell.drawX_, foot = cell.drawY_ + FOOT;
    if (left) AddWisp(scene, x + Map::STEP_X / 2, foot, true, cliff.depth + NEXT);
    if (right) AddWisp(scene, x + Map::STEP_X * 3 / 2, foot, false, cliff.depth + NEXT);
    if (cell.GetSlopeIndex() == -1) return;
    cliff.frame = SLOPES + cell.GetSlopeIndex();
    cliff.y = cell.GetDrawY();
    // Ten above the topmost piece of the loop, so that the sloped edge covers the wall.
    cliff.depth = cell.GetDepth(0) + cell.altitude_ + 10;
    cliff.layer = left && right ? -1 : right ? 0 : 1;
    scene.AddIfSeen(cliff);
}

/// A fence doesn't reach over to land that nobody has seen. Its frame tells on which sides it ends.
int GetFenceFrame(const MapChip& cell, int frame) {
    // A frame is the mask of the ended sides less one, with the empty mask as frame 15. Frame 4
    // means mask 5, sides 0 and 2; if side 1 borders on unknown land the mask becomes 7, which is
    // frame 6. A missing neighbour changes nothing.
    constexpr int FRAMES = 16;
    int ends = (frame + 1) % FRAMES;
    for (int side = 0; side < 4; ++side) {
        const Ptr<MapChip> next = cell.GetNeighbor(side);
        if (next && IsUnknown(*next)) ends |= 1 << side;
    }
    return (ends + FRAMES - 1) % FRAMES;
}

}  // namespace

void MakeStaticsZMapChips(SceneList& scene, const Map& map) {
    map.ForEachCell(GetViewCells(map), [&](const MapChip& cell) {
        if (!IsUnknown(cell)) AddStatics(scene, cell);
    });
}

void AddModel(SceneList& scene, const MapChip& cell, int frame) {
    constexpr int ORNAMENT_LIFT = 500;
    const int type = cell.GetModelType();
    // Roads and bare slopes are already in the static pass.
    if (!ShowsModel(cell) || type == ChipModel::TYPE_ROAD || IsBareSlope(cell)) return;
    int depth = cell.GetDepth(0);
    if (cell.groundModel_ == -1) depth -= SUNK;  // it is the ground
    if (type == ChipModel::TYPE_INTERIOR) depth += ORNAMENT_LIFT;
    if (cell.GetModelId() == AppData::CHIP_FENCE) frame = GetFenceFrame(cell, frame);
    scene.InsertGameObjectMapChip(cell, cell.GetModelId(), GetLook(*cell.GetModel(), frame, cell),
                                  depth);
}

void AddLandExtras(SceneList& scene, const Map& map, const MapChip& cell) {
    const bool fine = Game().IsTimeEffectEnable();
    const int x = cell.GetDrawX(), y = cell.GetDrawY(), depth = cell.GetDepth(0);
    const int shape = cell.GetSlopeIndex() + 1;
    // Comes before the test for unknown land, so that the mist has a cliff below its edge as well.
    AddCliff(scene, map, cell);
    if (IsUnknown(cell)) return AddMist(scene, map, cell);
    AddShore(scene, map, cell);
    if (!fine && !IsOurs(cell)) {
        scene.AddSprite(AppData::RESGAME_SEB_FIELD_MESH, shape, x, y, cell.GetDepth() + 270);
    }
    const Ptr<ChipModel> ground = cell.GetGroundModel();
    // Here the river is the ground and not the model. Its water goes one lower than that of a
    // river model, which is added further down.
    if (cell.CheckSpace() && ground && ground->Check(ChipModel::FLAG_RIVER)) {
        AddWater(scene, cell, cell.groundFrame_, depth - 1);
    }
    if (!ShowsModel(cell)) return;
    if (cell.Check(ChipModel::FLAG_RIVER)) AddWater(scene, cell, cell.GetFrame(), depth);
    if (fine) AddSlopeShade(scene, map, cell);
}

}  // namespace vadrin::picture
