/*
 * Fills the scene with what moves, worked out anew from the tick counters that people and
 * fireworks carry. MakeZObjects goes through everybody once: UpdateFigure comes first, because
 * AddPerson reads the parts and the head position that it leaves in figure_. Gauges and purchases
 * follow for the same person, then the fireworks and the other effects of the map. In scene mode
 * only the people themselves are added.
 */
#include "game/screen/picture/life.h"

#include "framework/core/graph.h"
#include "framework/core/log.h"
#include "game/screen/picture/scene_list.h"
#include "game/screen/picture/sight.h"
#include "game/screen/picture/works.h"
#include "game/state/app_data.h"
#include "game/village/map.h"
#include "game/village/map_effects.h"
#include "game/village/people/human.h"

namespace vadrin::picture {

namespace {

// A person who can't be drawn is logged and left out, so that everybody else is still seen.
void UpdateFigure(const SceneList& scene, Human& human) {
    constexpr int REACH = 24, HEIGHT = 72, BELOW = 8;  // with hat, load, balloon and hop
    try {
        // Hiding comes first, so that somebody out of sight, invisible or failing stays hidden:
        // only one who passes both tests gets to UpdatePaintInfo.
        human.figure_.Hide(human);
        const int x = human.figure_.headCenterX_, y = human.figure_.headTopY_;
        // With the head at (100, 200) the box runs from 76 to 124 across and from 128 to 208 down.
        if (scene.IsSeen({x - REACH, y - HEIGHT, 2 * REACH, HEIGHT + BELOW}) && human.Visible()) {
            human.figure_.UpdatePaintInfo(human);
        }
    } catch (const std::exception& error) { Log::Always(std::string("figure: ") + error.what()); }
}

void AddPerson(SceneList& scene, const Human& human, int index, bool speaks) {
    const Figure& figure = human.figure_;
    const Ptr<MapChip> cell = human.GetMapChip();
    // Each part is a copy, so the id and alpha set here don't reach the figure's own list.
    for (GameObject part : figure.GetPaintInfo()) {
        part.id = index;
        // A person takes on the alpha of the cell he stands on, but not in low quality.
        if (cell && Game().IsTimeEffectEnable()) part.alpha = cell->alpha_;
        scene.Add(part);
    }
    // The test for empty parts also guards front() below.
    if (!speaks || human.fukidashiNo_ == -1 || figure.GetPaintInfo().empty()) return;
    scene.Add({AppData::GOBJTYPE_FUKIDASHI, -1, figure.GetPaintInfo().front().depth + 1,
               AppData::RESCOM_SEB_FUKIDASHI, human.fukidashiNo_, figure.headCenterX_,
               figure.headTopY_ - 6, 0, human.fukidashiTime_});
}

/// Over the tree or the rock, until it yields.
void AddToil(SceneList& scene, const Human& human) {
    const bool logging = human.state_ == Human::STATE_LOGGING;
    if (!logging && human.state_ != Human::STATE_MINING) return;
    const Ptr<Building> source = human.GetBuilding();
    if (!source) return;
    const ChipModel& model = *source->model_;
    // The parameters read below have a meaning only for the matching type, so a building of
    // another type ends it here.
    if (model.type_ != (logging ? ChipModel::TYPE_WOODS : ChipModel::TYPE_MINE)) return;
    // Stock above zero means that the source has yielded, and the gauge goes.
    if (source->param_[logging ? Building::WOODPARAM_STOCK : Building::MINEPARAM_STOCK] > 0) return;
    const MapChip& cell = *source->mapchip_;
    AddGauge(scene, cell.GetDrawX() + Map::STEP_X, cell.GetDrawY() - 20, cell.GetDepth(100),
             source->param_[logging ? Building::WOODPARAM_LOGGING : Building::MINEPARAM_MINING],
             logging ? model.GetLoggingTime() : model.GetMiningTime());
}

/// What a visitor buys hops up at the shop's door, and fans out.
void AddPurchase(SceneList& scene, const Human& visitor) {
    constexpr int RISE = 10, FALL = 18, GONE = 25;
    const Purchases& purchases = visitor.purchases_;
    const int t = visitor.frame_;
    if (visitor.state_ != Human::STATE_VISIT || purchases.buyItem_ == -1 || t >= GONE) return;
    const Ptr<Building> shop = visitor.visit_;
    if (!shop || !shop->model_ || shop->model_->type_ != ChipModel::TYPE_SHOP) return;

    const MapChip& cell = *shop->mapchip_;
    // A shop turned right or down has its door 14 pixels to one side, and one pixel higher;
    // otherwise it is in the middle.
    const int side = shop->GetRotateDirect() == Human::DIR_RIGHT  ? 1
                     : shop->GetRotateDirect() == Human::DIR_DOWN ? -1
                                                                  : 0;
    const int x = cell.GetDrawX() + 23 + 14 * side, ground = cell.GetDrawY() + 8 - (side != 0);
    // Up by 20 pixels between ticks 10 and 18, then down again. The fall would take until tick 26,
    // but at GONE the goods vanish just before they land.
    const int y = t <= FALL ? Graph::Easing(ground - 10, ground - 30, 8, t - RISE, 80)
                            : Graph::Easing(ground - 30, ground - 10, 8, t - FALL, -80);
    for (int i = 0; i < purchases.buyNum_; ++i) {
        // Centred on the door, 10 pixels apart: three pieces go to -10, 0 and 10, two to -5 and 5.
        // With none bought the loop does nothing.
        const int spread = 10 * i - 5 * (purchases.buyNum_ - 1);
        scene.AddIfSeen({AppData::GOBJTYPE_COM, -1, cell.GetDepth(20), AppData::RESCOM_SEB_ICON,
                         Game().itemData_[purchases.buyItem_]->icon_,
                         Graph::Easing(x, x + spread, 14, t - 8, 80), y, 0, 1});
    }
}

/// A rocket fades on its way up, and bursts after a breath of darkness.
void AddFirework(SceneList& scene, const Firework& firework) {
    constexpr int FADING = 8, DARK = 6;  // ticks before the burst
    const auto& [type, t, length, start, goal] = firework;
    const int x = Graph::Easing(start.x, goal.x, length, t, 0);
    const int ground = Graph::Easing(start.y, goal.y, length, t, 0);
    // Taken from the point on the ground, so that height in the air doesn't change what the
    // firework passes behind.
    const int depth = ground * AppData::ZSCALE + 1;
    if (type == Firework::BALL) {
        const int y = ground - AppData::Easing2(start.h, goal.h, length, t, 80);
        return scene.AddSprite(AppData::RESGAME_SEB_FIREWORKS_BALL, 1, x, y, depth);
    }
    const int y = ground - Graph::Easing(start.h, goal.h, length, t, 60);
    if (t >= length) {
        // Each frame of the burst lasts two ticks: five ticks after `length` it is frame 2.
        scene.AddSprite(AppData::RESGAME_SEB_FIREWORKS, (t - length) / 2, x, y, depth);
    } else if (t < length - DARK) {
        // With a length of 40 the rocket is opaque up to tick 31, fades at 32 and 33, and nothing
        // is drawn from 34 until the burst at 40.
        const int faded = t - length + FADING;
        scene.AddSprite(AppData::RESGAME_SEB_FIREWORKS_RISING, t % 2, x, y, depth,
                        faded < 0 ? GameObject::OPAQUE
                                  : GameObject::BLENDED + Graph::Easing(255, 0, 2, faded, 0));
    }
}

}  // namespace

void MakeZObjects(SceneList& scene, const Sight& sight) {
    AppData& game = Game();
    const bool speaks = !sight.sceneMode && sight.mode == Sight::Mode::Watch;
    for (int i = 0; i < game.allHumans_.Size(); ++i) {
        Human& human = *game.allHumans_.ElementAt(i);
        UpdateFigure(scene, human);
        if (human.figure_.draw_) AddPerson(scene, human, i, speaks);
        if (sight.sceneMode) continue;
        // Not bound to figure_.draw_: the gauge hangs over the cell of the source, which may be in
        // sight when the worker isn't.
        AddToil(scene, human);
        if (human.type_ == Human::TYPE_TRAVELER) AddPurchase(scene, human);
    }
    if (sight.sceneMode) return;
    for (const Firework& firework : game.effects_->GetFireworks()) AddFirework(scene, firework);
    game.effects_->DrawEffect3D(scene.GetLists(), scene.GetView());
}

}  // namespace vadrin::picture
