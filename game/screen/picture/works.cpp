/*
 * Adds to the scene what shows the state of a building, computed anew from its counters at each
 * call. AddWorks chooses by type, building state and id which helpers run; AddBalloon is separate,
 * so that a caller can leave the balloon out. These functions only read the building. AnimateWorks
 * alone changes it, advancing the frame counters from which AddOre and AddLogs take their bounce
 * and AddBalloon the age of a drawn balloon.
 */
#include "game/screen/picture/works.h"

#include "framework/core/graph.h"
#include "framework/media/resource_manager.h"
#include "game/screen/picture/scene_list.h"
#include "game/screen/picture/stock_pile.h"
#include "game/state/app_data.h"
#include "game/village/map.h"
#include "game/village/map_effects.h"
#include "game/village/people/human.h"

namespace vadrin::picture {

namespace {

// Each serves twice: as the length of the easing and as the count at which AnimateWorks stops.
constexpr int ORE_FALL = 6, LOG_FALL = 12;  // frames
// Gauges add this to their depth once and balloons twice, which keeps balloons in front of gauges.
constexpr int ABOVE_ROOFS = 10000;

// Rounds down, so 2 of 3 gives 66. It has no upper limit; AddGauge caps the result itself.
int Percent(int done, int total) { return total == 0 ? 0 : done * 100 / total; }

/// Scaffolding in three stages on each cell, and a priest who blesses it and bows at the end.
void AddSite(SceneList& scene, const Building& building) {
    constexpr int STAGES = 3, BOW_TICKS = 20, BOWING = 6;
    const int done = building.buildMaxWait_ - building.buildWait_;
    // With 90 to wait and 30 left, done is 60 and the stage 2. At 0 left it would be 3, so it is
    // clamped where it is drawn.
    const int stage = building.buildMaxWait_ == 0 ? 0 : done * STAGES / building.buildMaxWait_;
    const int bow = BOW_TICKS - building.buildWait_;
    // While more than 20 ticks are left, poses 0 to 5 take turns, two ticks each. From 20 left he
    // shows pose 6, and from 15 left pose 7.
    const int pose = bow < 0 ? done / 2 % BOWING : BOWING + (bow >= 5);
    const int alpha = SceneList::GetAlpha(*building.mapchip_);
    for (const auto& row : building.mapchips_) {
        for (const Ptr<MapChip>& cell : row) {
            scene.DrawLayout(*cell, Game().chipModels_[AppData::CHIP_KOUZI]->seb_,
                             std::clamp(stage, 0, STAGES - 1), alpha);
            scene.AddSprite(AppData::RESGAME_SEB_PRIEST, pose, cell->GetDrawX() + 42,
                            cell->GetDrawY() + 21, cell->GetDepth(21), alpha);
        }
    }
}

/// Over a roof under which somebody works. In a workshop, what he makes slides along it.
void AddProgress(SceneList& scene, const Building& building) {
    const int item = building.GetProductItem();
    if (building.Check(ChipModel::FLAG_OUTDOOR) || item == -1 || building.productTime_ < 1) return;
    if (!building.human_ || building.human_->state_ != Human::STATE_WORKSHOP) return;
    const MapChip& cell = *building.mapchip_;
    const int middle = cell.GetDrawX() + Map::STEP_X, y = cell.GetDrawY() - 10;
    const int depth = cell.GetDepth(0) + ABOVE_ROOFS, total = building.GetProductTimeMax();
    // The left end comes back even if the gauge is out of sight, so the ware can still be placed
    // and tested by itself.
    const int left = AddGauge(scene, middle, y, depth, building.productTime_, total);
    if (building.model_->type_ != ChipModel::TYPE_FACTORY) return;
    // The far end mirrors the left one about the middle: with middle 100 and left 80 the ware
    // slides from 83 to 117.
    const int x = Graph::Easing(left + 3, 2 * middle - left - 3, 100,
                                Percent(building.productTime_, total), 0);
    scene.AddIfSeen({AppData::GOBJTYPE_COM, -1, depth + 100, AppData::RESCOM_SEB_ICON,
                     Game().itemData_[item]->icon_, x - 7, y - 3, 0, 1});
}

/// It leans on the hut until the worker fetches it.
void AddTool(SceneList& scene, const Building& hut, int seb, int fetched) {
    // A hut without a worker keeps its tool on show.
    if (hut.human_ && hut.human_->Check(fetched)) return;
    const MapChip& cell = *hut.mapchip_;
    scene.AddSprite(seb, hut.frame_, cell.GetDrawX() + (hut.frame_ == 0 ? 80 : -20),
                    cell.GetDrawY(), cell.GetDepth(0), SceneList::GetAlpha(cell));
}

/// Ore hops out of the mine's mouth.
void AddOre(SceneList& scene, const Building& mine) {
    const MapChip& cell = *mine.mapchip_;
    const int t = mine.param_[Building::MINEPARAM_FRAME];
    const int out = Graph::Easing(0, mine.frame_ == 0 ? -10 : 10, ORE_FALL, t, 80);
    // Screen y grows downward: the first curve lowers the ore, and the second, being subtracted,
    // lifts it into a hop.
    const int down =
        Graph::Easing(0, 5, ORE_FALL, t, 80) - AppData::Easing2(0, 3, ORE_FALL, t + 2, 80);
    InsertStockObject(scene, mine, cell.GetDrawX() + out, cell.GetDrawY() + down,
                      mine.param_[Building::MINEPARAM_STOCK]);
}

/// Logs bounce where the tree stood.
void AddLogs(SceneList& scene, const Building& tree) {
    const MapChip& cell = *tree.mapchip_;
    const int t = tree.param_[Building::WOODPARAM_FRAME];
    InsertStockObject(scene, tree, cell.GetDrawX() + (cell.yi_ % 2 == 1 ? 4 : -4),
                      cell.GetDrawY() - AppData::Easing2(0, 10, LOG_FALL, t + 3, 80),
                      tree.param_[Building::WOODPARAM_STOCK]);
}

/// He lifts a ball, tosses it into the tube and looks up; a dud leaves him wondering.
void AddFireworksMan(SceneList& scene, const Building& launcher) {
    constexpr int TOSS = 20, LOOK = 30, LANDED = 35, SMOKE = 39, WONDER = 64, DONE = 75;
    const MapChip& cell = *launcher.mapchip_;
    const int x = cell.GetDrawX(), y = cell.GetDrawY(), depth = cell.GetDepth(15);
    const auto add = [&](int seb, int frame, int dx, int dy, int nearer) {
        scene.AddSprite(seb, frame, x + dx, y + dy, depth + nearer, SceneList::GetAlpha(cell));
    };
    if (launcher.param_[Building::FIREPARAM_MODE] != 1) {
        return add(AppData::RESGAME_SEB_FIREWORKS_MAN, 0, 50, 15, 0);
    }
    const int t = launcher.param_[Building::FIREPARAM_FRAME];
    const int ball = launcher.param_[Building::FIREPARAM_TYPE];
    // Each threshold passed adds one to the pose: 0 at t = 10, 1 at 25, 2 at 50, 3 at 70.
    add(AppData::RESGAME_SEB_FIREWORKS_MAN, (t >= TOSS) + (t >= LOOK) + (t >= WONDER), 50, 15, 0);
    if (t < TOSS) {
        add(AppData::RESGAME_SEB_FIREWORKS_BALL, ball, 46, 7, 1);
    } else if (t < LANDED) {
        const int flown = t - TOSS;
        // Six frames up and nine down fill the 15 between TOSS and LANDED; change one of these and
        // the others must follow.
        const int height = flown < 6 ? Graph::Easing(24, 36, 6, flown, 80)
                                     : Graph::Easing(36, 12, 9, flown - 6, -80);
        add(AppData::RESGAME_SEB_FIREWORKS_BALL, ball, Graph::Easing(45, 31, 12, flown, 0),
            15 - height, 1);
    }
    const int puffs = Game().resGame_->seb[AppData::RESGAME_SEB_FIREWORKS_SMOKE]->GetMaxFrame();
    // Each puff lasts two frames: t = 39 and 40 show the first, 41 the second, until the sprite
    // has no more.
    if (t >= SMOKE && (t - SMOKE) / 2 < puffs) {
        add(AppData::RESGAME_SEB_FIREWORKS_SMOKE, (t - SMOKE) / 2, 30, -5, 200);
    }
    if (t >= WONDER && t < DONE && ball == Firework::BALL) {
        add(AppData::RESGAME_SEB_QUESTION, 0, 50, 15 - Graph::Easing(20, 24, 3, t - WONDER, 80), 1);
    }
}

/// A flourish, then left and right.
void AddDrummer(SceneList& scene, const Building& drum) {
    const MapChip& cell = *drum.mapchip_;
    const int t = drum.param_[Building::TAIKOPARAM_FRAME] % 98;
    // The flourish shows pose 2 for t = 0 to 2, 3 up to 6 and 4 up to 10. Then poses 0 and 1
    // alternate every four frames until the cycle of 98 starts over.
    const int pose = t < 11 ? 2 + (t + 1) / 4 : (t - 10) / 4 % 2;
    scene.AddSprite(AppData::RESGAME_SEB_TAIKOMAN, pose, cell.GetDrawX() + 40, cell.GetDrawY() + 3,
                    cell.GetDepth(21), SceneList::GetAlpha(cell));
}

}  // namespace

int AddGauge(SceneList& scene, int x, int y, int depth, int done, int total) {
    const Seb& gauge = *Game().resGame_->seb[AppData::RESGAME_SEB_DEVELOP_GAUGE];
    const int left = x - gauge.GetSprite(0, 0).W / 2;
    if (scene.IsSeen(GetBRectSeb(gauge, left, y, 0))) {
        // The percentage is the sprite's frame, so it must not pass 100 when more is done than the
        // total.
        scene.Add({AppData::GOBJTYPE_PRODUCT_BAR, -1, depth, AppData::RESGAME_SEB_DEVELOP_GAUGE,
                   std::min(Percent(done, total), 100), left, y});
    }
    return left;
}

void AddWorks(SceneList& scene, const Building& building) {
    const ChipModel& model = *building.model_;
    // The order matters: a tree shows its logs without being asked about construction, while a
    // mine still being built shows its site and no ore.
    if (model.type_ == ChipModel::TYPE_WOODS) return AddLogs(scene, building);
    if (building.IsConstructing()) return AddSite(scene, building);
    if (model.type_ == ChipModel::TYPE_MINE) return AddOre(scene, building);

    const MapChip& cell = *building.mapchip_;
    InsertStockObject(scene, building, cell.GetDrawX(), cell.GetDrawY(), building.GetStockTotal());
    AddProgress(scene, building);
    switch (model.id_) {
        case AppData::CHIP_LOGGING:
            return AddTool(scene, building, AppData::RESGAME_SEB_COLLECT_HATCHET,
                           Human::FLAG_HATCHET);
        case AppData::CHIP_MINING:
            return AddTool(scene, building, AppData::RESGAME_SEB_COLLECT_PICKAXE,
                           Human::FLAG_PICKAXE);
        case AppData::CHIP_FIREWORKS: return AddFireworksMan(scene, building);
        case AppData::CHIP_TAIKO: return AddDrummer(scene, building);
        default: return;
    }
}

void AddBalloon(SceneList& scene, const Building& building, bool watching) {
    const bool drawn = building.drawFukidashiNo_ != -1;
    // A balloon in drawFukidashiNo_ takes precedence and shows even when time stands still; the
    // other needs `watching`.
    if (!drawn && (!watching || building.fukidashiNo_ == -1)) return;
    // Over the middle of its cells
    const int across = (building.GetWidthNum() - 1) * 15, down = (building.GetHeightNum() - 1) * 15;
    // For 3 by 1 cells, across is 30 and down 0, so x moves back from +30 to 0 and y from +15 to
    // 0.
    const int x = building.mapchip_->GetDrawX() + 30 + down - across;
    const int y = building.mapchip_->GetDrawY() + 15 - across / 2 - down / 2;
    const bool low =
        building.Check(ChipModel::FLAG_LOWEST) || building.model_->type_ == ChipModel::TYPE_CASKET;
    const int lift = low ? 15 : building.GetHeight() + Building::FUKIDASHI_HEIGHT;
    // Depth comes from y before the lift, so a tall building's balloon is ordered by where it
    // stands and not by its height.
    scene.Add({AppData::GOBJTYPE_FUKIDASHI, -1, y * AppData::ZSCALE + 2 * ABOVE_ROOFS,
               AppData::RESCOM_SEB_FUKIDASHI,
               drawn ? building.drawFukidashiNo_ : building.fukidashiNo_, x, y - lift, 0,
               drawn ? building.drawFukidashiTime_ : building.fukidashiTime_});
}

void AnimateWorks(Building& building) {
    // The counter moves only while a balloon is shown; on reaching its maximum the number returns
    // to -1, which means none.
    if (building.drawFukidashiNo_ != -1 &&
        ++building.drawFukidashiTime_ >= building.drawFukidashiTimeMax_) {
        building.drawFukidashiNo_ = -1;
    }
    const int type = building.model_->type_;
    if (type != ChipModel::TYPE_WOODS && type != ChipModel::TYPE_MINE) return;
    // Trees and mines share the code below through one pair of indices, which holds only while
    // these are equal.
    static_assert(Building::WOODPARAM_FRAME == Building::MINEPARAM_FRAME &&
                  Building::WOODPARAM_STOCK == Building::MINEPARAM_STOCK);
    int& frame = building.param_[Building::WOODPARAM_FRAME];
    const int fall = type == ChipModel::TYPE_WOODS ? LOG_FALL : ORE_FALL;
    // Without stock the counter waits, so the bounce begins with the first piece. At 12 for logs
    // or 6 for ore it stays put and the pile rests.
    if (building.param_[Building::WOODPARAM_STOCK] > 0 && frame < fall) ++frame;
}

}  // namespace vadrin::picture
