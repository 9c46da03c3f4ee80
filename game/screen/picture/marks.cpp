/*
 * Shows what the cursor and the tool in the hand mean, by two routes. AddMarks puts marks into the
 * scene, where depth sorts them among houses and people; the Draw functions paint straight to the
 * Graphics. They share no state of their own and read everything from the Sight and the game. The
 * hand's blink counter ties the routes together: AddCellMark and DrawHeldModel each take one half
 * of it, so mark and model take turns.
 */
#include "game/screen/picture/marks.h"

#include "framework/core/graph.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "game/drawing/model_drawing.h"
#include "game/screen/picture/scene_list.h"
#include "game/screen/picture/sight.h"
#include "game/state/app_data.h"
#include "game/toolkit/digits.h"
#include "game/toolkit/sprites.h"
#include "game/village/map.h"
#include "game/village/people/human.h"

namespace vadrin::picture {

namespace {

using Mode = Sight::Mode;

constexpr int BLINK = 20;    // frames: half of them the model, half the mark of its cell
constexpr int ON_TOP = 240;  // pixels before its cell: nothing near can hide a mark there

int RoofY(const MapChip& cell) { return cell.GetDrawY() - cell.GetHeight(); }

int RunningFrame(int seb, const Sight& sight) {
    // Moves on every fourth tick: with 6 frames, tick 30 gives 30 / 4 % 6 = 1. The lower bound of
    // 1 keeps a seb without frames from dividing by zero.
    return sight.loopCounter / 4 % std::max(Game().resGame_->seb[seb]->GetMaxFrame(), 1);
}

bool HoldsType(const Sight& sight, int type) {
    // Whoever gets true here may use hand.model without a null check, as AddAttraction does.
    return sight.mode == Mode::Build && sight.hand.model && sight.hand.model->type_ == type;
}

/// The cursor means a cell, and not a person or nothing at all.
bool PointsAtCell(const Sight& sight) {
    if (!sight.cursor.chip) return false;
    // With a tool in the hand any cell will do. Only when watching or catching can the cursor mean
    // a person instead, or a cell that can't be selected.
    if (sight.mode != Mode::Watch && sight.mode != Mode::Catch) return true;
    return sight.cursor.chip->CheckSelect() && !sight.cursor.tracking && !sight.cursor.focus;
}

/// The houses that the one in the hand may replace.
void AddHousesInReach(SceneList& scene, const Map& map, const Sight& sight) {
    map.ForEachCell([&](const MapChip& cell) {
        if (cell.GetModelType() != ChipModel::TYPE_HOUSE) return;
        // Needs inArea to be set whenever a house is in the hand.
        if (!sight.hand.inArea(cell.xi_, cell.yi_)) return;
        scene.AddSprite(AppData::RESGAME_SEB_FRM_BUILD, 0, cell.GetDrawX(), RoofY(cell),
                        cell.GetDepth(ON_TOP));
    });
}

/// A grid over land that isn't ours; in low quality only its border.
void AddOutline(SceneList& scene, const Map& map, const TerritoryData& land) {
    constexpr int ALL_EDGES = 15;
    const auto add = [&](const MapChip& cell, int edges, int32_t color) {
        const int x = cell.GetDrawX(), y = cell.GetDrawY();
        if (!scene.IsSeen({x, y - Map::ALTITUDE_HEIGHT, Map::SIZE_W, 3 * Map::STEP_Y})) return;
        // A wireframe has no sprite: the slope and the mask of edges take the places where other
        // entries carry seb and frame.
        scene.Add({AppData::GOBJTYPE_WIREFRAME, 0, cell.GetDepth(30) - 15, cell.GetSlopeIndex(),
                   edges, x, y, color});
    };
    if (Game().IsTimeEffectEnable()) {
        // Mask 15 is all four edges of a cell, which together make the grid; the outlines below
        // bring a mask of their own for each cell.
        for (const auto& cell : land.mapchips_)
            add(*cell, ALL_EDGES, Graphics::GetColorOfRGB(0, 55, 255));
        return;
    }
    for (const auto& [xi, yi, sides] : land.outlines_)
        add(*map.GetCell(xi, yi), sides, Graphics::FUCHSIA);
}

void AddCellMark(SceneList& scene, const Sight& sight) {
    const bool tool = sight.mode == Mode::Build || sight.mode == Mode::Road ||
                      sight.mode == Mode::Destruct || sight.mode == Mode::Replace;
    // A tool marks its cell even while the cursor sleeps or is hidden.
    if (!tool && !(sight.cursor.awake && sight.showCursor)) return;
    // Ticks 0 to 9 belong to the model in DrawHeldModel, 10 to 19 to this mark. Both tests have to
    // change together.
    if (sight.mode == Mode::Build && sight.hand.blink < BLINK / 2) return;
    MapChip& cell = *sight.cursor.chip;
    // Takes the parent's depth and not the cell's own, so that the mark is sorted with the whole
    // building.
    const int depth = cell.GetParent()->GetDepth(ON_TOP);
    if (sight.mode == Mode::Destruct) {
        return scene.AddSprite(AppData::RESGAME_SEB_FRM_DESTRUCT,
                               RunningFrame(AppData::RESGAME_SEB_FRM_SELECT, sight),
                               cell.GetDrawX(), RoofY(cell), depth + 1);
    }
    scene.AddSprite(AppData::RESGAME_SEB_SELECT, RunningFrame(AppData::RESGAME_SEB_SELECT, sight),
                    cell.GetDrawX(), RoofY(cell), depth);
    // Replacing with an empty hand: nothing has been picked up yet, and the sign says that
    // something can be.
    if (sight.mode == Mode::Replace && !sight.hand.model) {
        scene.AddSprite(AppData::RESGAME_SEB_CHANGE, 1, cell.GetDrawX(), cell.GetDrawY() - 5,
                        cell.GetDepth(30) - 1);
    }
}

/// The cells that an ornament would please, the nearer the more.
void AddAttraction(SceneList& scene, const Map& map, const Sight& sight) {
    // Cursor and model are used unchecked; AddMarks has made sure of both.
    const MapChip& anchor = *sight.cursor.chip;
    const CellRect ring = Building::GetAroundRect(*sight.hand.model, anchor.xi_, anchor.yi_,
                                                  sight.hand.frame, Building::AROUND_RANGE);
    // Shrinks the ring back to the ornament's own cells, which get no mark. With a range of 2, a
    // ring at (8, 8) of 5 by 5 leaves the one cell (10, 10).
    const CellRect inside = ring.Grown(-Building::AROUND_RANGE);
    map.ForEachCell(ring, [&](const MapChip& cell) {
        if (inside.Contains(cell.xi_, cell.yi_) || !map.CheckLot(&cell)) return;
        if (cell.GetSlopeIndex() != -1) return;
        // Counts from the corner of the ring and not of the map, to go with the ring's width and
        // height.
        const int power = Building::GetAttractionEffectPower(cell.xi_ - ring.x, cell.yi_ - ring.y,
                                                             ring.w, ring.h);
        scene.AddSprite(AppData::RESGAME_SEB_RANGE, power, cell.GetDrawX(), RoofY(cell),
                        cell.GetDepth() + 40);
    });
}

/// How far he who sleeps in the house has recovered.
void AddRest(SceneList& scene, const MapChip& cell) {
    if (cell.GetModelType() != ChipModel::TYPE_HOUSE || !cell.building_) return;
    const Ptr<Human> resident = cell.building_->human_;
    if (!resident || resident->state_ != Human::STATE_HOME) return;
    // The id is made from the cell, (7, 3) giving 307, and stays distinct as long as a row has no
    // more than 100 cells.
    scene.Add({AppData::GOBJTYPE_HOME_BAR, cell.yi_ * 100 + cell.xi_, cell.GetDepth(16) + 50, 0, 1,
               cell.GetDrawX() + Map::STEP_X, cell.GetDrawY() - 5});
}

/// On land that has been claimed and is yet to be won: pole, cloth and sign.
void AddClaim(SceneList& scene, const MapChip& center, const Sight& sight) {
    constexpr int FLAG = AppData::RESGAME_SEB_CAPTURE_FLAG;
    const int x = center.GetDrawX() + Map::STEP_X, y = center.GetDrawY() + Map::STEP_Y;
    scene.AddSprite(FLAG, 0, x, y, center.GetDepth() + 4);
    // Frame 0 is the pole, 1 to 3 the cloth, 4 the sign. The cloth changes every second tick: tick
    // 9 gives 1 + 9 / 2 % 3 = 2. One more in depth keeps it before the pole.
    scene.AddSprite(FLAG, 1 + sight.loopCounter / 2 % 3, x, y, center.GetDepth() + 5);
    scene.AddSprite(FLAG, 4, x, y + 12, center.GetDepth(315));
}

}  // namespace

void AddMarks(SceneList& scene, const Map& map, const Sight& sight) {
    for (const TerritoryData& land : Game().territoryData_) {
        if (land.state_ != TerritoryData::STATE_FINDED || !land.capture_) continue;
        if (land.Check(TerritoryData::FLAG_CAPTURE)) continue;
        AddClaim(scene, *map.GetCell(land.center_[0], land.center_[1]), sight);
    }
    // Stands before the cursor's test, since these houses are marked even when the cursor is on no
    // cell.
    if (HoldsType(sight, ChipModel::TYPE_HOUSE)) AddHousesInReach(scene, map, sight);

    const Ptr<MapChip> cell = sight.cursor.chip;
    if (!cell) return;
    const Ptr<TerritoryData> land = cell->GetTerritoryData();
    if (land && land->state_ == TerritoryData::STATE_FINDED) AddOutline(scene, map, *land);
    if (map.CheckLot(cell) && PointsAtCell(sight)) AddCellMark(scene, sight);
    if (HoldsType(sight, ChipModel::TYPE_INTERIOR)) AddAttraction(scene, map, sight);
    // Asks for neither a lot nor a mode: the bar shows whenever the cursor's cell is a house with
    // somebody at home.
    AddRest(scene, *cell);
}

// The cell's frame swells and fades, again and again.
void DrawPulse(Graphics& g, const Map& map, const Sight& sight) {
    const Ptr<MapChip> cell = sight.cursor.chip;
    const bool removing = sight.mode == Mode::Destruct;
    // Building pulses all the time and a road only on a lot, while destroying and replacing have
    // to be started first.
    const bool acts = sight.mode == Mode::Build ||
                      (sight.mode == Mode::Road && map.CheckLot(cell)) ||
                      ((removing || sight.mode == Mode::Replace) && sight.hand.started);
    if (!cell || !acts) return;
    const Seb& seb = *Game().resGame_->seb[removing ? AppData::RESGAME_SEB_FRM_DESTRUCT
                                                    : AppData::RESGAME_SEB_FRM_SELECT];
    // Frame 1 where the seb has one, else frame 0.
    const int frame = removing ? std::min(1, seb.GetMaxFrame() - 1) : 0;
    const Sprite tile = seb.GetSprite(frame, 0);
    // Pulse 0 enters the cycle at t = 14, so the first swell is nearly over, and a full one starts
    // at pulse 6. The share falls from 128 towards 0 while the size grows from 1.1 to 1.48.
    const int t = (sight.hand.pulse + 14) % BLINK, share = Graph::Easing(128, 0, BLINK, t, 0);
    const float growth = static_cast<float>(t) * 0.02f + 1.1f;
    const int w = TruncInt(growth * tile.W), h = TruncInt(growth * tile.H);
    const RenderModeScope blend(g, Graphics::OP_ADD, share, 255 - share);
    // Half the difference in size keeps the frame centred: at t = 14 a tile 40 wide grows to 55
    // and moves 7 pixels to the left.
    toolkit::DrawSebScale(g, cell->GetDrawX() + (tile.W - w) / 2, RoofY(*cell) + (tile.H - h) / 2,
                          seb, frame, w, h);
}

void DrawHeldModel(Graphics& g, const Sight& sight) {
    const Ptr<MapChip> cell = sight.cursor.chip;
    if (!cell || !sight.hand.model) return;
    if (sight.mode != Mode::Build && sight.mode != Mode::Replace) return;
    const ChipModel& model = *sight.hand.model;
    const int x = cell->GetDrawX(), y = cell->GetDrawY();
    if (sight.hand.blink < BLINK / 2) {
        constexpr int32_t REFUSED = Graphics::Argb(0xA0FF2020);  // red where it doesn't fit
        // Empty unless the place is refused. It has to be declared outside the `if`, so that the
        // tint lasts until the model is drawn. Just after building nothing turns red, though the
        // place may no longer be permitted.
        std::optional<BlendModeScope> tint;
        if (!sight.hand.permitted && !sight.hand.justBuilt)
            tint.emplace(g, Graphics::BLEND_COLOR, REFUSED);
        DrawChipModel(g, model, x, y, GetLook(model, sight.hand.frame, *cell), false);
    }
    // Outside the blink test, so the number stays while the model comes and goes.
    if (sight.mode == Mode::Build && model.Check(ChipModel::FLAG_UNIQUE)) {
        toolkit::DrawNumImage(g, AppData::RESCOM_SEB_NUM4, ":", model.haveNum_, "", x + 71, y - 14,
                              2, Graphics::ANCHOR_RIGHT);
    }
}

void DrawRun(Graphics& g, const Sight& sight) {
    constexpr int STRAIGHT_SLOPES = 4;
    for (const Ptr<MapChip>& cell : sight.hand.run) {
        const int slope = cell->GetSlopeIndex();
        // Corners have no picture in this seb. Of the rest, flat cells take frame 0, slopes 0 and
        // 2 frame 1, slopes 1 and 3 frame 2.
        if (slope >= STRAIGHT_SLOPES) continue;
        // A road leaves out what is in its way
        if (sight.mode == Mode::Road && sight.hand.inArea &&
            !sight.hand.inArea(cell->xi_, cell->yi_))
            continue;
        Game().resGame_->DrawSeb(g, cell->GetDrawX(), cell->GetDrawY(),
                                 AppData::RESGAME_SEB_BUILD_ROAD, slope == -1 ? 0 : 1 + slope % 2);
    }
}

void DrawCursor(Graphics& g, const Sight& sight) {
    const Sight::Cursor& cursor = sight.cursor;
    if (!sight.top || !sight.showCursor || !cursor.awake || cursor.tracking) return;
    ResourceManager& common = *Game().resCom_;
    // The finger over a person's head comes in addition to the cursor, which is drawn below in
    // either case.
    if (cursor.focus && cursor.focus->figure_.draw_) {
        const Figure& figure = cursor.focus->figure_;
        common.DrawSeb(g, figure.GetFoot()[0], figure.headTopY_ - 4, AppData::RESCOM_SEB_FINGER_D,
                       0);
    }
    // hand.permitted counts only in these cases; in the others the cursor looks normal whatever it
    // says. A road is judged only before it is started, and only off the lots.
    const bool judges =
        (sight.mode == Mode::Build && !sight.hand.justBuilt) ||
        (sight.mode == Mode::Road && !sight.hand.started && !Game().map_->CheckLot(cursor.chip)) ||
        sight.mode == Mode::Destruct || sight.mode == Mode::Replace;
    common.DrawSeb(g, cursor.at[0], cursor.at[1], AppData::RESCOM_SEB_CURSOR,
                   judges && !sight.hand.permitted ? AppData::CURSOR_NO : AppData::CURSOR_NORMAL);
}

}  // namespace vadrin::picture
