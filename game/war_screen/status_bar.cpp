/*
 * Draws the bar from the state of a battle that it merely reads. Animate compares each side's
 * damage with the last value it saw, starts the swelling of the total and advances the corps
 * gauges; Draw is const and paints what Animate left. Within Draw the order is the layering: head
 * and balance, then the rows, the highlight, the gauges and the roster, with the gauges' effects
 * and the damage totals on top. The bar holds a reference to the battle, which must outlive it.
 */
#include "game/war_screen/status_bar.h"

#include "framework/core/graph.h"
#include "framework/core/matrix.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "game/menus/my_form_base.h"
#include "game/toolkit/digits.h"
#include "game/toolkit/gauges.h"
#include "game/toolkit/sprites.h"

namespace vadrin::battle {

namespace {

constexpr int CREST_WIDTH = 24, BUST_HEIGHT = 15;
constexpr std::string_view LABEL = "10,,+1";

const Seb& BattleSeb(int number) { return *Game().resBattle_->seb[number]; }

/// Frames of RESBATTLE_SEB_WAR_WINDOW.
struct RowFrames {
    int left, middle, centre, right;
};
// A centre of -1 leaves that piece out, as in the last row, which carries faces instead of a name.
constexpr RowFrames PLAIN_ROW{3, 0, 7, 4}, LAST_ROW{5, 2, -1, 6};
constexpr int RAISED_MIDDLE = 1, RAISED_CENTRE = 8;

void DrawRow(Graphics& g, int y, int width, const RowFrames& frames) {
    const Seb& seb = BattleSeb(AppData::RESBATTLE_SEB_WAR_WINDOW);
    seb.Draw(g, 0, y, frames.left, Seb::ALL_LAYERS);
    DrawSebScale(g, 2, y, seb, frames.middle, width - 1, -1);
    if (frames.centre != -1) seb.Draw(g, width / 2, y, frames.centre, Seb::ALL_LAYERS);
    seb.Draw(g, width - 2, y, frames.right, Seb::ALL_LAYERS);
}

// Sits two pixels lower than a plain row and has no end pieces.
void DrawRaisedRow(Graphics& g, int y, int width) {
    const Seb& seb = BattleSeb(AppData::RESBATTLE_SEB_WAR_WINDOW);
    DrawSebScale(g, 2, y + 2, seb, RAISED_MIDDLE, width + 1, -1);
    seb.Draw(g, width / 2, y + 2, RAISED_CENTRE, Seb::ALL_LAYERS);
}

}  // namespace

// One gauge for each pair of type and side, all of them bound to the same battle.
StatusBar::StatusBar(const Battle& battle) : battle_(battle) {
    for (int type : SOLDIER_TYPES) {
        for (int side : SIDES) gauges_.emplace_back(battle, side, type);
    }
}

void StatusBar::Animate(const Layout& layout) {
    constexpr int SWELLS_FOR = 6;
    // The gauges get this counter in Draw, so they share one rhythm.
    ++loopCounter_;
    for (CorpsGauge& gauge : gauges_) gauge.Animate(layout);
    for (int side : SIDES) {
        DamageTotal& total = totals_[side];
        const int damage = battle_.GetField().WarDamage(side);
        // The shown value follows the damage in both directions, but just a rise starts the
        // swelling. A fall, as when the count begins again, passes quietly.
        if (damage > std::exchange(total.shown, damage)) total.frame = 1;
        // A hit sets 1 and this line makes it 2 at once, so Draw sees 2, 3, 4, 5 and then 0. A
        // further hit on the way starts over.
        if (total.frame != 0) total.frame = (total.frame + 1) % SWELLS_FOR;
    }
}

void StatusBar::Draw(Graphics& g, const Layout& layout) const {
    DrawHead(g, layout);
    DrawBalance(g, layout);
    DrawRows(g, layout);
    // The highlight looks up the row of the acting type, so there must be one.
    if (battle_.Acting() != Battle::NOBODY) DrawHighlight(g, layout);
    for (const CorpsGauge& gauge : gauges_) gauge.Draw(g, layout, loopCounter_);
    DrawRoster(g, layout);
    // A second pass over the gauges, so that no effect is hidden by a neighbour's gauge or by the
    // roster.
    for (const CorpsGauge& gauge : gauges_) gauge.DrawEffects(g);
    for (int side : SIDES) DrawDamageTotal(g, layout, side);
}

void StatusBar::DrawHead(Graphics& g, const Layout& layout) const {
    constexpr int NAME_CENTRE = 68, NAME_WIDTH = 81;
    ResourceManager& common = *Game().resCom_;
    const int top = layout.FieldHeight(), width = layout.width;
    DrawSebScale(g, 0, top, *common.seb[AppData::RESCOM_SEB_WOODBAR], 0, width + 1, -1);
    Game().resBattle_->DrawSeb(g, width / 2, top + 5, AppData::RESBATTLE_SEB_VS, 0);
    for (int side : SIDES) {
        const bool own = side == SIDE_PLAYER;
        const LordData& lord = battle_.Lord(side);
        // A lord with -1 has no crest, and its place stays empty.
        if (lord.kamon_ != -1) {
            Game().resBattle_->DrawSebAnchor(
                g, own ? 1 : width - 1, top + 1, AppData::RESBATTLE_SEB_BACK2, lord.kamon_,
                Graphics::ANCHOR_TOP | (own ? Graphics::ANCHOR_LEFT : Graphics::ANCHOR_RIGHT));
        }
        const std::string& name = own ? lord.name_ : lord.gname_;
        g.SetColor(Graphics::WHITE);
        g.DrawStringBold(MyFormBase::LF(LABEL, g, name, NAME_WIDTH), name,
                         own ? NAME_CENTRE : width - NAME_CENTRE, top + 5, Graphics::BLACK,
                         Graphics::ANCHOR_CENTER);
    }
}

// An army with 300 of 400 left has 750, one with 500 of 2000 has 250, so of 192 pixels the player
// gets 750 * 192 / 1000 = 144. An army without a maximum counts as 0, which avoids a division by
// zero, and if both are at 0 the divider stands in the middle.
int StatusBar::GetBalance(const Field& field, int width) {
    auto perMille = [&](int side) {
        return field.PowerMax(side) == 0 ? 0 : field.Power(side) * 1000 / field.PowerMax(side);
    };
    const int own = perMille(SIDE_PLAYER), both = own + perMille(SIDE_ENEMY);
    return both < 1 ? width / 2 : own * width / both;
}

/// The track is in the player's colour; the enemy's is laid over it from the right.
void StatusBar::DrawBalance(Graphics& g, const Layout& layout) const {
    constexpr int TRACK_IMAGE = 15, ENEMY = 2, DIVIDER = 3, LEFT_END = 4, RIGHT_END = 5;
    const Seb& seb = BattleSeb(AppData::RESBATTLE_SEB_VS_GAUGE);
    const Ptr<Image> track = Game().resBattle_->img[TRACK_IMAGE];
    const int y = layout.height - 96, width = layout.width - 2 * CREST_WIDTH;
    seb.Draw(g, CREST_WIDTH - 1, y, LEFT_END, Seb::ALL_LAYERS);
    seb.Draw(g, CREST_WIDTH + width, y, RIGHT_END, Seb::ALL_LAYERS);
    g.DrawImage(track, CREST_WIDTH, y, 0, 0, 2, 6);
    // The first two pixels of the track were drawn unscaled above; just the remaining 190 are
    // stretched, so the end keeps its shape at any width.
    g.DrawScaledImage(track, CREST_WIDTH + 2, y, width - 2, 6, 2, 0, 190, 6);
    g.DrawScaledImage(track, CREST_WIDTH, y + 1, width, 6, 0, 6, 192, 4);

    const int own = GetBalance(battle_.GetField(), width);
    // Skipped when the player has the whole width and nothing is left for the enemy's colour.
    if (own < width) DrawSebScale(g, CREST_WIDTH + own, y + 1, seb, ENEMY, width - own, 3);
    seb.Draw(g, CREST_WIDTH + own - 1, y + 1, DIVIDER, Seb::ALL_LAYERS);
}

void StatusBar::DrawRows(Graphics& g, const Layout& layout) const {
    constexpr int RISES_AT = 2;
    for (int type : SOLDIER_TYPES) {
        const int y = CorpsGauge::RowY(layout, type);
        // The acting row stays plain for its first two frames and rises while the highlight is
        // still closing in.
        if (type == battle_.Acting() && battle_.ActingFrame() >= RISES_AT) {
            DrawRaisedRow(g, y, layout.width);
        } else {
            DrawRow(g, y, layout.width, PLAIN_ROW);
        }
        const std::string& name = LordData::SOLDIERTYPENAMES[type];
        g.SetColor(254, 244, 129);
        g.DrawStringBold(MyFormBase::LF(LABEL, g, name, CorpsGauge::NAME_WIDTH - 2), name,
                         layout.width / 2, y + 3, Graphics::GetColorOfRGB(150, 67, 11),
                         Graphics::ANCHOR_CENTER);
    }
    // The place after the last type is the row in which DrawRoster puts the villagers.
    DrawRow(g, CorpsGauge::RowY(layout, LordData::SOLDIERTYPE_END), layout.width, LAST_ROW);
}

/// Two frames close in on the acting row, and then pulse there.
void StatusBar::DrawHighlight(Graphics& g, const Layout& layout) const {
    constexpr int CLOSES_FOR = 3, HALF_PULSE = 10;
    const int frame = battle_.ActingFrame(), width = layout.width;
    const int y = CorpsGauge::RowY(layout, battle_.Acting()) + 1;
    auto yellow = [](int blue) { return Graphics::GetColorOfRGB(255, 255, blue); };
    if (frame < CLOSES_FOR) {
        // Each frame moves every edge inwards by one pixel: the inner frame is 24 high at frame 0,
        // 22 at 1 and 20 at 2. The outer one keeps two pixels of distance all round.
        g.DrawRect2(frame - 3, y + frame - 4, width + 6 - 2 * frame, 24 - 2 * frame, yellow(0));
        g.DrawRect2(frame - 5, y + frame - 6, width + 10 - 2 * frame, 28 - 2 * frame, yellow(204));
        return;
    }
    const int phase = (frame - CLOSES_FOR) % (2 * HALF_PULSE);
    // Rises from 0 to 10 and falls back over 20 frames: phase 5 gives 5, phase 10 gives 10 and
    // phase 15 gives 5 again. The pulse therefore has no jump where it repeats.
    const int depth = HALF_PULSE - std::abs(phase - HALF_PULSE);
    g.DrawRect2(1, y, width - 2, 16, yellow(Graph::Easing(255, 0, HALF_PULSE, depth, 0)));
    g.DrawRect2(0, y - 1, width, 18, yellow(Graph::Easing(255, 204, HALF_PULSE, depth, 0)));
}

void StatusBar::DrawRoster(Graphics& g, const Layout& layout) const {
    constexpr int WIDEST_CELL = 31;
    const Fighters& villagers = battle_.Villagers();
    // Also keeps the division by the number of villagers below from dividing by zero.
    if (villagers.IsEmpty()) return;
    // With a width of 240, soft keys of 20 and eight villagers, each gets (240 - 40 - 4) / 8 = 24
    // pixels. Few villagers don't spread out beyond 31 each.
    const int cell =
        std::min((layout.width - 2 * layout.sideSoft - 4) / villagers.Size(), WIDEST_CELL);
    const int top = CorpsGauge::RowY(layout, LordData::SOLDIERTYPE_END);
    int x = layout.sideSoft + 2;
    for (const Ptr<Fighter> villager : villagers) {
        const int centre = x + (cell - 1) / 2;
        // One pixel less than the cell, so that neighbours don't touch.
        DrawBust(g, *villager->GetCharacter(), centre, top + BUST_HEIGHT, cell - 1);
        DrawGauge(g, x, top + BUST_HEIGHT, cell - 1, villager->hp_,
                  villager->GetStatus(Character::STATUS_HP),
                  BattleSeb(AppData::RESBATTLE_SEB_WAR_LIFEGAUGE));
        if (villager->hp_ < 1)
            Game().resBattle_->DrawSeb(g, centre, top + 8, AppData::RESBATTLE_SEB_BATSU, 0);
        x += cell;
    }
}

void StatusBar::DrawDamageTotal(Graphics& g, const Layout& layout, int side) const {
    const auto [damage, frame] = totals_[side];
    if (damage == 0) return;
    // Picks the balloon and, further down, the font: one for up to two digits, one for three and
    // one for more.
    const int size = damage <= 99 ? 0 : damage <= 999 ? 1 : 2, width = layout.width;
    // The enemy's place mirrors the player's, less 5 pixels for each full 240 of width: 5 at 300,
    // 10 at 480.
    const int x = side == SIDE_PLAYER ? width / 4 : width - width / 4 - width / 240 * 5;
    // Starts from `most` and is back at 0 three frames later; at rest it is 0 without asking
    // Easing.
    auto swell = [frame = frame](int most) {
        return frame == 0 ? 0 : Graph::Easing(most, 0, 3, frame - 1, -80);
    };
    const int grown = swell(10);
    const int y = layout.FieldHeight() - 9 - grown;  // always clear of the bar

    const Seb& balloon = BattleSeb(AppData::RESBATTLE_SEB_DAMAGEBALLOON);
    const Sprite shape = balloon.GetSprite(size, 0);
    DrawSebScale(g, x - grown, y - grown, balloon, size, shape.W + 2 * grown, shape.H + 2 * grown);

    // The digits grow as well, or they would stand apart
    const int font = AppData::RESCOM_SEB_NUM23 + size;
    const auto digit = static_cast<float>(Game().resCom_->seb[font]->GetSprite(0, 0).W);
    // The growth in pixels is turned into a factor by the width of a digit: 3 more on a digit of
    // 12 give 1.25.
    const float scale = 1 + static_cast<float>(swell(6)) / digit;
    const int rise = frame == 0 ? 0 : AppData::Easing2(0, -4, 3, frame, 80);
    auto left = static_cast<float>(x), top = static_cast<float>(y + rise);
    const MatrixScope larger(g, Matrix::ScaleTemporary(scale, scale));
    // The number is drawn at 0, 0 of its own origin, so the scale enlarges it in place. Both
    // scopes end with the method, and later drawing is unaffected.
    const LocalCoordinateScope together(g, left, top);
    DrawNumImage(g, font, damage, 0, 0, 0, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

void DrawBust(Graphics& g, const Character& chara, int centreX, int y, int width) {
    constexpr int HAT = 5;  // may reach over the edge
    // Twenty pixels high in all, ending at `y`, so the body below the shoulders is cut off. The
    // scope on the next line takes the clip away again.
    g.PushImageClip(centreX - width / 2, y - BUST_HEIGHT - HAT, width, BUST_HEIGHT + HAT);
    const PopScope<&Graphics::PopImageClip> clip(g);
    const int frame =
        Game().GetBodyFrame(chara, AppData::MOTION_BUSTUP, 0, true, MotionData::POSTURE_STAND);
    DrawHuman(g, centreX - 1, y, AppData::GetEquipSeb(chara, AppData::RESBODY_B_SWORD_R), frame,
              chara.id_);
}

}  // namespace vadrin::battle
