/*
 * Picks what to lay over the field from the battle's state and the corps that is acting. Nothing
 * is remembered between frames: positions and clock hands are worked out anew from the battle's
 * frame counter or the time left.
 */
#include "game/war_screen/banners.h"

#include "framework/core/graph.h"
#include "framework/media/resource_manager.h"
#include "game/war/actions/melee.h"
#include "game/war/battle.h"

namespace vadrin::battle {

namespace {

void DrawMeleeClock(Graphics& g, int timeLeft) {
    ResourceManager& set = *Game().resBattle_;
    const int last = set.seb[AppData::RESBATTLE_SEB_TIME]->GetMaxFrame() - 1;
    // A time of -1 shows the clock at its start. With no time left, the product below gives
    // exactly the last frame.
    const int gone = timeLeft == -1 ? 0 : Melee::WARATTACK_TIME_MAX - timeLeft;
    set.DrawSeb(g, 2, 2, AppData::RESBATTLE_SEB_TIME, gone * last / Melee::WARATTACK_TIME_MAX);
}

/// It comes up from below, and leaves upward.
void DrawTurn(Graphics& g, const Battle& battle, const Layout& layout) {
    constexpr int COMES = 3, LEAVES = 18, MOVES_FOR = 2, WAY = 4;
    const int frame = battle.Frame();
    if (frame < COMES) return;
    // Four pixels below the middle at frame 3, in the middle from 5 to 18, four above it from 20.
    // Easing has to hold its end values outside its span.
    const int y = layout.FieldHeight() / 2 + Graph::Easing(WAY, 0, MOVES_FOR, frame - COMES, 80) -
                  Graph::Easing(0, WAY, MOVES_FOR, frame - LEAVES, -80);
    Game().resBattle_->DrawSeb(g, layout.width / 2, y, AppData::RESBATTLE_SEB_HONME, battle.Turn());
}

void DrawVerdict(Graphics& g, const Battle& battle, const Layout& layout) {
    constexpr int DRAW_FRAME = 2;
    // A draw has its own picture; other results serve as the frame number themselves.
    Game().resBattle_->DrawSeb(g, layout.width / 2, Graph::Easing(0, 60, 20, battle.Frame(), 50),
                               AppData::RESBATTLE_SEB_WAR_RESULT,
                               battle.Result() == RESULT_DRAW ? DRAW_FRAME : battle.Result());
}

}  // namespace

void DrawBanners(Graphics& g, const Battle& battle, const Layout& layout) {
    if (battle.Acting() == LordData::SOLDIERTYPE_SWORD) DrawMeleeClock(g, battle.MeleeTimeLeft());
    if (battle.GetState() == Battle::State::Turn) DrawTurn(g, battle, layout);
    if (battle.GetState() == Battle::State::Result) DrawVerdict(g, battle, layout);
}

}  // namespace vadrin::battle
