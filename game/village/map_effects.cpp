/*
 * Runs three separate lists of short animations: amounts of money, effects in the scene, and
 * fireworks. An entry carries its own frame counter; the matching update advances it each tick and
 * removes the entry when its time is up, while drawing only reads it. PlayOf holds the constants
 * of a scene effect, and both UpdateEffect3D and DrawEffect3D ask it, so lifetime and picture
 * follow the same numbers. The lists meet in one place: a ball whose flight ends in
 * UpdateFireworks pays its money and adds an amount to the first list.
 */
#include "game/village/map_effects.h"

#include <algorithm>
#include <limits>

#include "framework/core/graph.h"
#include "framework/core/stream_util.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "game/state/app_data.h"
#include "game/toolkit/digits.h"
#include "game/village/map.h"
#include "game/village/z_sort_lists.h"

namespace vadrin::village {

namespace {

// An amount's counter is raised before it is compared, so it can be drawn with frames 0 to 20 and
// is gone on the 21st tick.
constexpr int SURPLUS_TICKS = 21, PUFF_TICKS = 24;
constexpr int BALL_MONEY = 10;

/// How a kind of effect in the scene plays.
struct Play {
    int type;  // of its record, which names the resource set
    int ticksPerFrame;
    int depth;  // before its point of the ground
    int dx = 0, dy = 0;
    bool puff = false;  // rises a pixel a tick, for PUFF_TICKS; all others end with their animation
    bool world = false;
};

Play PlayOf(int kind) {
    constexpr int GAME = AppData::GOBJTYPE_GAME, COM = AppData::GOBJTYPE_COM;
    switch (kind) {
        case AppData::EFF3D_STEAM: return {GAME, 6, 3000, 0, 0, true};
        case AppData::EFF3D_DESTRUCT_RUN: return {GAME, 1, 3000};
        case AppData::EFF3D_MINE: return {GAME, 1, 2800};
        // The shift is half a cell's box of 60 x 30: given the corner of the box, the effect shows
        // at its middle.
        case AppData::EFF3D_TERRITORY: return {GAME, 1, 2000, 30, 15};
        case AppData::EFF3D_CONSTRUCT_SMOKE: return {COM, 2, 1700, 0, 10};
        case AppData::EFF3D_WORLD_SMOKE: return {GAME, 6, 10, 0, 0, true, true};
        // A kind without a case of its own ends up here too, and would then show on the world map
        // only.
        default: return {COM, 2, 10, 0, 0, false, true};  // EFF3D_WORLD_EXPLOSION
    }
}

const Seb& SebOf(const Play& play, int seb) {
    const AppData& game = Game();
    return *(play.type == AppData::GOBJTYPE_COM ? game.resCom_ : game.resGame_)->seb[seb];
}

}  // namespace

void MapEffects::AddEffectSurplus(int xi, int yi, int x, int y, int value) {
    effect_.Add({xi, yi, x, y, value});
}

void MapEffects::AddEffectSteam(int x, int y, int h) {
    objects_.Add({AppData::EFF3D_STEAM, x, y, h, AppData::RESGAME_SEB_HOUSESMOKE});
}

void MapEffects::AddEffectDestructRun(int x, int y, int h) {
    objects_.Add({AppData::EFF3D_DESTRUCT_RUN, x, y, h, AppData::RESGAME_SEB_DESTRUCT_RUN});
}

void MapEffects::AddEffectMine(int x, int y, int h, int seb, int speed) {
    // With a speed of 0 or less the counter would never reach the effect's life, and the effect
    // would stay for good.
    objects_.Add({AppData::EFF3D_MINE, x, y, h, seb, std::max(speed, 1)});
}

void MapEffects::AddEffectTerritory(int x, int y, int h) {
    objects_.Add({AppData::EFF3D_TERRITORY, x, y, h, AppData::RESGAME_SEB_KIRAKIRA});
}

void MapEffects::AddEffectConstructSmoke(int x, int y, int h) {
    objects_.Add({AppData::EFF3D_CONSTRUCT_SMOKE, x, y, h, AppData::RESCOM_SEB_DORON});
}

void MapEffects::AddEffectWorldSmoke(int x, int y, int h) {
    objects_.Add({AppData::EFF3D_WORLD_SMOKE, x, y, h, AppData::RESGAME_SEB_STEAM});
}

void MapEffects::AddEffectWorldExplosion(int x, int y, int h) {
    objects_.Add({AppData::EFF3D_WORLD_EXPLOSION, x, y, h, AppData::RESCOM_SEB_SMOKE});
}

// ---- Ticks

void MapEffects::UpdateEffect() {
    // Runs from the back, since a removal moves the later entries down by one, and those have had
    // their tick already.
    for (int i = effect_.Size() - 1; i >= 0; --i) {
        if (++effect_.ElementAt(i).frame >= SURPLUS_TICKS) effect_.RemoveElementAt(i);
    }
}

void MapEffects::UpdateEffect3D() {
    for (int i = objects_.Size() - 1; i >= 0; --i) {
        SceneEffect& effect = objects_.ElementAt(i);
        const Play play = PlayOf(effect.kind);
        effect.frame += effect.speed;
        if (play.puff) ++effect.h;
        // Sparks to the right last as long as those to the left
        const int seb =
            effect.kind == AppData::EFF3D_MINE ? AppData::RESGAME_SEB_MINE_EFFECT : effect.seb;
        // With 10 pictures of one tick each and a speed of 3, the counter goes 3, 6, 9 and the
        // effect ends at 12.
        const int life =
            play.puff ? PUFF_TICKS : SebOf(play, seb).GetMaxFrame() * play.ticksPerFrame;
        if (effect.frame >= life) objects_.RemoveElementAt(i);
    }
}

void MapEffects::UpdateFireworks() {
    AppData& game = Game();
    for (int i = fireworks_.Size() - 1; i >= 0; --i) {
        Firework& firework = fireworks_.ElementAt(i);
        // Ticks since the flight ended. With a length of 30 it becomes 0 when the counter reaches
        // 30: a ball pays then and is removed in the same pass, so it pays once. A rocket stays
        // for two ticks per picture of its burst: with 8 pictures, while this is 0 to 15.
        const int over = ++firework.frame - firework.length;
        if (over < 0) continue;
        if (firework.type == Firework::BALL) {
            const auto [x, y, h] = firework.start;
            const auto [xi, yi] = Map::GetCellLocation(x, y);
            game.AddMoney(BALL_MONEY, AppData::REPORT_BUILD);
            AddEffectSurplus(xi, yi, x, y - 20 - h, BALL_MONEY);
        } else if (over < 2 * game.resGame_->seb[AppData::RESGAME_SEB_FIREWORKS]->GetMaxFrame()) {
            continue;  // it bursts
        }
        fireworks_.RemoveElementAt(i);
    }
}

// ---- Showing them

void MapEffects::DrawEffect(Graphics& g, int camX, int camY) const {
    ResourceManager& common = *Game().resCom_;
    for (const Surplus& money : effect_) {
        const int y = money.y - camY - Graph::Easing(2, 10, 4, money.frame, 100) - 2;
        const int digits =
            toolkit::DrawMoney(g, money.x - camX, y, money.value, Graphics::ANCHOR_CENTER);
        // The coin turns through four pictures of three ticks each: frames 0 to 2 show picture 0,
        // frames 9 to 11 picture 3, and frame 12 starts again.
        common.DrawSeb(g, digits - 8, y - 1, AppData::RESCOM_SEB_NUM5_MONEY, money.frame / 3 % 4);
    }
}

void MapEffects::DrawEffect3D(ZSortLists& lists, const Box& clip, bool worldMode) const {
    for (const SceneEffect& effect : objects_) {
        const Play play = PlayOf(effect.kind);
        if (play.world != worldMode) continue;
        // A puff of 6 ticks per picture lives for counters 0 to 23, and so shows pictures 0 to 3.
        const int frame = effect.frame / play.ticksPerFrame;
        const int x = effect.x + play.dx, y = effect.y - effect.h + play.dy;
        if (!worldMode && !CheckHitBox(GetBRectSeb(SebOf(play, effect.seb), x, y, frame), clip)) {
            continue;
        }
        // The depth comes from the point of the ground alone, without the height or the shift, so
        // rising smoke keeps its place in the drawing order.
        lists.InsertGameObject(AppData::ZLIST_NORMAL, play.type, 0,
                               effect.y * AppData::ZSCALE + play.depth, effect.seb, frame, x, y);
    }
}

// ---- In a save: a count, then each firework as a list of its numbers

void MapEffects::SerializeFireworks(OutputStream& os) const {
    constexpr int NO_TARGET = std::numeric_limits<int>::max();
    StreamUtil::WriteInt(os, fireworks_.Size());
    for (const auto& [type, frame, length, start, goal] : fireworks_) {
        // The order has to match the AppData::FIREWORKS_ indices that DeserializeFireworks reads
        // by. The fourth number only fills its slot; loading ignores it.
        StreamUtil::WriteArray(os, Ints{type, frame, length, NO_TARGET, start.x, start.y, start.h,
                                        goal.x, goal.y, goal.h});
    }
}

void MapEffects::DeserializeFireworks(InputStream& is) {
    fireworks_.Clear();
    for (int count = StreamUtil::ReadCount(is, 4); count > 0; --count) {
        const Ints r = StreamUtil::ReadArray<int32_t>(is);
        if (r.size() != AppData::FIREWORKS_END) throw IOException("a firework of another size");
        const Firework firework{
            r[AppData::FIREWORKS_TYPE],
            r[AppData::FIREWORKS_FRAME],
            r[AppData::FIREWORKS_LENGTH],
            {r[AppData::FIREWORKS_SX], r[AppData::FIREWORKS_SY], r[AppData::FIREWORKS_SH]},
            {r[AppData::FIREWORKS_GX], r[AppData::FIREWORKS_GY], r[AppData::FIREWORKS_GH]}};
        const bool known = firework.type == Firework::ROCKET || firework.type == Firework::BALL;
        // A frame beyond the length is accepted, since a rocket saved during its burst has one.
        if (!known || firework.frame < 0 || firework.length < 0) {
            throw IOException("an unknown firework");
        }
        fireworks_.Add(firework);
    }
}

}  // namespace vadrin::village
