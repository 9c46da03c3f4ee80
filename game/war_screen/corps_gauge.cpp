/*
 * Shows one corps of one side as a row with a tactic icon, a soldier, a number and a gauge.
 * Animate is to run once a frame and moves soldierPowerShow_ toward the real power; Draw shows
 * that value and not the real one. What is lost on the way becomes flashes and falling icons,
 * which DrawEffects draws separately from the rows.
 */
#include "game/war_screen/corps_gauge.h"

#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "game/toolkit/digits.h"
#include "game/toolkit/gauges.h"
#include "game/toolkit/sprites.h"

namespace vadrin::battle {

namespace {

constexpr int GAUGE_END = 2;  // the width of its frame

}  // namespace

CorpsGauge::CorpsGauge(const Battle& battle, int side, int soldierType)
    : battle_(battle),
      corps_(battle.GetField().CorpsOf(side, soldierType)),
      side_(side),
      soldierType_(soldierType) {}

CorpsGauge::Places CorpsGauge::GetPlaces(const Layout& layout) const {
    const int y = RowY(layout, soldierType_);
    const int width = (layout.width - 2 * layout.sideSoft - NAME_WIDTH) / 2;
    // The two sides are laid out as mirror images. The player's gauge runs from x + 65 to x +
    // width, with the number just before it; the enemy's number stands behind his gauge.
    if (side_ == SIDE_PLAYER) {
        const int x = layout.sideSoft;
        return {y, x + 4, x + 29, x + 63, x + 65, width - 65};
    }
    const int end = layout.width - layout.sideSoft;
    return {y, end - 18, end - 27, end - 61, end - width + 1, width - 64};
}

void CorpsGauge::Animate(const Layout& layout) {
    // Ageing comes before anything new is added, so a new flash is drawn once at age 0.
    AgeEffects(layout);
    const Places at = GetPlaces(layout);
    const int power = corps_.Power();
    if (battle_.GetState() == Battle::State::Turn) {
        soldierPowerShow_ = power;
    } else if (battle_.GetState() != Battle::State::Ready) {
        Follow(at);
    } else {
        // Fills up while the armies are shown: from 0 toward 1000 the first rises are 50 and 47.
        // At least 2 keeps it moving near the end, and the minimum stops it at the real power.
        const int rise = std::max((power - soldierPowerShow_) / 20, 2);
        soldierPowerShow_ = std::min(soldierPowerShow_ + rise, power);
    }
    ThrowLostTactics(at);
}

/// A fifth of the way in each frame.
void CorpsGauge::Follow(const Places& at) {
    const int gap = corps_.Power() - soldierPowerShow_;
    if (gap == 0) return;
    const int inner = at.gaugeWidth - 2 * GAUGE_END;
    const int before = soldierPowerShow_ * inner / corps_.PowerMax();
    // At least one in either direction, since a gap under 5 divided by 5 is 0 and would never
    // close.
    soldierPowerShow_ += gap < 0 ? std::min(gap / 5, -1) : std::max(gap / 5, 1);
    const int after = soldierPowerShow_ * inner / corps_.PowerMax();
    // Both are in pixels, so a loss too small to shorten the bar leaves no flash.
    if (after >= before) return;
    // The enemy's bar shrinks from its left end. If 50 of 50 pixels become 48, the flash is 2 wide
    // and lies at 48 for the player, at 0 for the enemy.
    const int x = at.gauge + GAUGE_END + (side_ == SIDE_PLAYER ? after : inner - before);
    flashes_.Add({x, at.y + 5, before - after});
}

void CorpsGauge::ThrowLostTactics(const Places& at) {
    constexpr int INTERVAL = 10;
    const Vector<int>& lost = corps_.tactics_.Lost();
    // Tactics lost together get the ages 0, -10, -20 and so leave one after another. lostShown_
    // remembers how far the list has been dealt with.
    for (int age = 0; lostShown_ < lost.Size(); age -= INTERVAL) {
        const int icon = Game().skillData_[lost.ElementAt(lostShown_++)]->icon_;
        lostTactics_.Add({.icon = icon, .x = at.icon, .y = at.y + 2, .age = age});
    }
}

void CorpsGauge::AgeEffects(const Layout& layout) {
    constexpr int FLASH_LIFE = 5, DRIFT = 3, GRAVITY = 3;
    // Flashes hold finished pixel positions, which no longer fit the gauge once the width has
    // changed.
    if (std::exchange(lastGameWidth_, layout.width) != layout.width) flashes_.Clear();
    for (int i = flashes_.Size() - 1; i >= 0; --i) {
        if (++flashes_.ElementAt(i).age >= FLASH_LIFE) flashes_.RemoveElementAt(i);
    }
    for (int i = lostTactics_.Size() - 1; i >= 0; --i) {
        LostTactic& tactic = lostTactics_.ElementAt(i);
        // A negative age is a wait: the icon neither moves nor is drawn until it reaches 0.
        if (++tactic.age < 0) continue;
        tactic.x += ForwardOf(side_) * DRIFT;
        tactic.y += tactic.vy;
        tactic.vy += GRAVITY;
        if (tactic.y >= layout.height) lostTactics_.RemoveElementAt(i);
    }
}

void CorpsGauge::Draw(Graphics& g, const Layout& layout, int loopCounter) const {
    constexpr int ENEMY_ICONS = 10;
    if (corps_.PowerMax() == 0) return;
    AppData& game = Game();
    const Places at = GetPlaces(layout);
    const bool own = side_ == SIDE_PLAYER;
    if (const int tactic = corps_.tactics_.Shown(); tactic != -1) {
        game.resCom_->DrawSeb(g, at.icon, at.y + 2, AppData::RESCOM_SEB_ICON,
                              game.skillData_[tactic]->icon_);
    } else {
        const RenderModeScope faint(g, Graphics::OP_ADD, 40, 215);
        game.resCom_->DrawSeb(g, at.icon, at.y + 2, AppData::RESCOM_SEB_ICON_EMPTY, 0);
    }

    // Goes by the shown power, so the soldier falls when the gauge has run empty. Ready is
    // excepted, because the gauge is still filling then.
    const bool beaten = soldierPowerShow_ < 1 && battle_.GetState() != Battle::State::Ready;
    const int feet = at.y + ROW_HEIGHT;
    // Two pictures for each type, standing and beaten: a beaten enemy of type 1 is 10 + 2 + 1 =
    // 13.
    game.resBattle_->DrawSeb(g, at.soldier, feet, AppData::RESBATTLE_SEB_WAR_CHARA,
                             (own ? 0 : ENEMY_ICONS) + 2 * soldierType_ + (beaten ? 1 : 0));
    if (beaten) {
        game.resBattle_->DrawSeb(g, at.soldier, feet, AppData::RESBATTLE_SEB_WAR_CHARA_LOSE,
                                 loopCounter / 2);
    }
    // Not with DrawForceNum, whose digits are dark like the rows here
    DrawNumImage(g, AppData::RESCOM_SEB_NUM10, soldierPowerShow_, at.number, at.y + 3, 0,
                 own ? Graphics::ANCHOR_RIGHT : Graphics::ANCHOR_LEFT);
    DrawSoldierGauge(g, at.gauge, at.y + 3, own ? at.gaugeWidth : -at.gaugeWidth, soldierPowerShow_,
                     corps_.PowerMax());
}

void CorpsGauge::DrawEffects(Graphics& g) const {
    ResourceManager& common = *Game().resCom_;
    for (const Flash& flash : flashes_) {
        // Rises two pixels with each frame of its age, 8 at the last age drawn, which is 4.
        DrawSebScale(g, flash.x, flash.y - 2 * flash.age,
                     *common.seb[AppData::RESCOM_SEB_SOLDIER_BAR],
                     GetSoldierFill(side_ == SIDE_ENEMY), flash.width, -1);
    }
    for (const LostTactic& tactic : lostTactics_) {
        if (tactic.age >= 0)
            common.DrawSeb(g, tactic.x, tactic.y, AppData::RESCOM_SEB_ICON, tactic.icon);
    }
}

}  // namespace vadrin::battle
