/*
 * Draws the strip under the world map for the lord in focus. UpdateWorldInfoImage picks the parts
 * by his state: background, name and relation first, then ranks, band and numbers for those who
 * still have an army to show. Positions are measured upwards from the bottom of the view, so the
 * strip keeps its place at any height. The arrangement of the little soldiers is kept between
 * frames and worked out anew only when the strengths change.
 */
#include "game/screen/world/lord_panel.h"

#include <algorithm>

#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "game/screen/picture/sight.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/digits.h"
#include "game/toolkit/figures.h"
#include "game/toolkit/gauges.h"
#include "game/toolkit/sprites.h"

namespace vadrin::world {

namespace {

// Upper edges, from the bottom of the view
constexpr int NAME_BAR = AppData::WORLDVIEW_INFO, FIELD = 70, NUMBERS = 32;
constexpr int32_t FOE_RED = Graphics::Argb(0xFFFF6A5A);  // light enough for the dark wood
constexpr int BOTTOM_RIGHT = Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM;

int Width() { return GameView::GetInstance()->GetGameWidth(); }
int Bottom() { return GameView::GetInstance()->GetGameHeight(); }

bool IsBand(const LordData& lord) {
    return lord.type_ == LordData::TYPE_ANIMAL || lord.type_ == LordData::TYPE_INDEPENDENT;
}

void DrawBackground(Graphics& g, const LordData* lord) {
    enum Frame { CAMP, WOODS, PLAIN };
    const bool armed = lord && (lord->id_ == 0 || lord->state_ == LordData::STATE_FINDED);
    // Being a band outweighs the rest, so a band gets the woods whether it has been found or not.
    // The camp is for lord 0 and for lords found but not yet beaten; with no lord in focus the
    // frame is plain.
    const Frame frame = lord && IsBand(*lord) ? WOODS : armed ? CAMP : PLAIN;
    // Tiled, so that a wide window has the same pixels as a narrow one
    const auto fill = [&](const Seb& seb, int picture, int top, int height) {
        seb.DrawRect(g, 0, Bottom() - top, Width() + 1, height, picture, Seb::WrapModes::Repeat,
                     Seb::WrapModes::Clamp);
    };
    fill(*Game().resCom_->seb[AppData::RESCOM_SEB_WOODBAR], 0, NAME_BAR, NAME_BAR - FIELD);
    fill(*Game().resWorld_->seb[AppData::RESWORLD_SEB_WORLDMAP_WINDOW], frame, FIELD, FIELD + 1);
}

void DrawRelation(Graphics& g, const LordData& lord) {
    enum Icon { FRIEND = 1, FOE = 2 };
    AppData& game = Game();
    const int top = Bottom() - NAME_BAR;
    const auto say = [&](Icon icon, std::string_view format, std::string_view word, int32_t color) {
        game.resWorld_->DrawSeb(g, Width() - 60, top + 5, AppData::RESWORLD_SEB_WORLDMAP_ICON,
                                icon);
        const ColorScope ink(g, color);
        g.DrawStringBold(TextFormat::Create(format), word, Width() - 10, top + 7, Graphics::BLACK,
                         Graphics::ANCHOR_RIGHT);
    };
    // The order of the tests matters: a beaten lord shows as a friend whatever his type, and one
    // not found yet shows nothing. Only then does the type decide between the imperial level and
    // the mark of a foe.
    if (lord.id_ == 0 || lord.state_ == LordData::STATE_COMPLETE) {
        say(FRIEND, "10,,+1", lord.id_ == 0 ? "協力" : "攻略", Graphics::AQUA);
    } else if (lord.state_ != LordData::STATE_FINDED) {
        return;
    } else if (lord.type_ == LordData::TYPE_IMPERIAL) {
        game.resCom_->DrawSebAnchor(g, Width() - 35, top + 19, AppData::RESCOM_SEB_LEVEL, 0,
                                    BOTTOM_RIGHT);
        DrawNumImage(g, AppData::RESCOM_SEB_NUM2, game.save_->ints[AppData::SAVEI_IMPERIAL_LEVEL],
                     Width() - 5, top + 19, 0, BOTTOM_RIGHT);
    } else {
        say(FOE, "10,+2,+1", "敵対", FOE_RED);
    }
}

void DrawName(Graphics& g, const LordData& lord) {
    const int top = Bottom() - NAME_BAR;
    // -1 stands for no crest. The name starts at 35 all the same, so names line up from lord to
    // lord.
    if (lord.kamon_ != -1)
        Game().resCom_->DrawSeb(g, 1, top + 1, AppData::RESCOM_SEB_KAMON, lord.kamon_);
    const ColorScope white(g, Graphics::WHITE);
    g.DrawStringBold(lord.fname_, 35, top + 7, Graphics::BLACK);
}

/// Two rows of two, between the soft keys.
void DrawCorps(Graphics& g, const LordData& lord) {
    constexpr int FULL = 999;
    // The gap grows with the room between the sides: 10 at a width of 240, 20 at 480.
    const int side = GameView::GetSideSoftWidth(), gap = (Width() - 2 * side) * 10 / 240;
    const int32_t color = IsBand(lord) ? Graphics::WHITE : AppData::COLOR_FONT_LIGHTBLUE;
    for (int type = 0; type < LordData::SOLDIERTYPE_END; ++type) {
        const auto [left, right] =
            AppData::GetEvenlyDivisionArea(side + 5, Width() - side - 5, gap, type % 2, 2);
        // Integer division gives the row and the remainder the column: type 3 lands on the right,
        // 16 below the first row.
        const int y = Bottom() - NUMBERS + type / 2 * 16, power = lord.GetSoldierPowerMax(type);
        g.DrawString(TextFormat::Create("10,,+1"), LordData::SOLDIERTYPENAMES[type], left, y,
                     Graphics::TEXT_ANCHOR, color);
        DrawForceNum(g, power, left + 65, y, Graphics::ANCHOR_RIGHT);
        DrawSoldierGauge(g, left + 70, y, right - left - 70, power, FULL);
    }
}

/// Three of a band's first kind, ready to fight.
void DrawBand(Graphics& g, const LordData& lord, int frame) {
    // Empty slots are -1, and a series may have no character to serve as a model; both are passed
    // over. The return after the three figures keeps further kinds from being drawn over them.
    for (int series : lord.soldiersChara_) {
        if (series == -1 || Character::seriesTable_[series].IsEmpty()) continue;
        const Character& chara = *Character::seriesTable_[series].FirstElement();
        const int seb = AppData::GetEquipSeb(chara, AppData::RESBODY_B_SWORD_L);
        const int pose = Game().GetBodyFrame(chara, AppData::MOTION_READY, frame, true, 0);
        for (int i = 0; i < 3; ++i) {
            toolkit::DrawHuman(g, Width() - 100 + 20 * i, Bottom() - NAME_BAR + 50 + 3 * i, seb,
                               pose, chara.id_);
        }
        return;
    }
}

}  // namespace

// Turns strengths into figures. A corps of 300 needs (300 + 69) / 70 = 5 men, in one column of
// three and one of two; a strength of 1 still gets one man, and 0 gets none. The columns of all
// types share the span from 20 to 220 evenly, and each stands in the middle of its part.
std::vector<LordPanel::Soldier> LordPanel::MakeLordSoldierView(const Powers& powers) {
    constexpr int MEN = 70, COLUMN = 3, SLANT = 3;
    struct Column {
        int type, figures;
    };
    std::vector<Column> columns;
    for (int type = 0; type < std::ssize(powers); ++type) {
        for (int left = (powers.at(type) + MEN - 1) / MEN; left > 0; left -= COLUMN) {
            columns.push_back({type, std::min(left, COLUMN)});
        }
    }
    std::vector<Soldier> soldiers;
    const int count = static_cast<int>(columns.size());
    for (int c = 0; c < count; ++c) {
        const auto [start, end] = AppData::GetEvenlyDivisionArea(20, 220, 0, c, count);
        const auto [type, figures] = columns.at(c);
        for (int i = 0; i < figures; ++i) {
            // Moves a man by the same amount across and down, which makes the slant: 3, 0, -3 for
            // a full column, 1 and -2 for two men, 0 for one alone.
            const int offset = SLANT * (figures - 1) / 2 - SLANT * i;
            soldiers.push_back({type, start + (end - start) / 2 + offset, offset});
        }
    }
    // Smaller y is further back and must be drawn first, so that the men in front cover it. A
    // stable sort keeps men of equal y in the order of their columns.
    std::ranges::stable_sort(soldiers, {}, &Soldier::y);
    return soldiers;
}

void LordPanel::UpdateWorldInfoImage(Graphics& g, const Sight& sight) {
    const int id = sight.world.focusId;
    // -1 means that no lord is in focus; then the empty background is all there is.
    const Ptr<LordData> lord = id == -1 ? nullptr : Game().lordData_[id];
    DrawBackground(g, lord);
    if (!lord) return;
    DrawName(g, *lord);
    DrawRelation(g, *lord);
    // A beaten lord has no army to show, but our own general keeps his even in that state.
    if (lord != Game().lordGeneral_ && lord->state_ == LordData::STATE_COMPLETE) return;
    if (lord->CheckCorpsBattle()) DrawRanks(g, *lord, sight.world.beaten);
    if (IsBand(*lord) && !sight.world.beaten) DrawBand(g, *lord, sight.loopCounter);
    DrawCorps(g, *lord);
}

// Between two of his banners.
void LordPanel::DrawRanks(Graphics& g, const LordData& lord, bool beaten) {
    constexpr int FOE = 2 * LordData::SOLDIERTYPE_END;  // his men in red, after ours in blue
    Powers powers;
    for (int type = 0; type < std::ssize(powers); ++type)
        powers.at(type) = lord.GetSoldierPowerMax(type);
    // The exchange stores the new strengths and hands back the old ones for the comparison, so the
    // figures are rebuilt only after a change. At first the strengths are all 0 and the list is
    // empty, which already agree.
    if (std::exchange(worldUpdateSoldiers_, powers) != powers)
        worldSoldier_ = MakeLordSoldierView(powers);

    AppData& game = Game();
    const int ground = Bottom() - 37;
    const int side = lord.id_ == 0 ? 0 : FOE;
    // Leaves 70 - 37 = 33 units above the ground line. The scope lasts to the end of the method,
    // so the banners are clipped as well.
    const ClipScope clip(g, 0, Bottom() - FIELD, Width(), ground - (Bottom() - FIELD));
    for (const Soldier& soldier : worldSoldier_) {
        // Places were reckoned for a panel 240 wide and are stretched here: x = 70 becomes 140 at
        // a width of 480. The sheet holds two pictures for each type, standing and beaten, so our
        // type 2 uses 4 or 5, and a foe's lie FOE further on.
        game.resWorld_->DrawSeb(g, Width() * soldier.x / 240, ground - 4 + soldier.y,
                                AppData::RESWORLD_SEB_MINISOLDIER,
                                side + soldier.type * 2 + beaten);
    }
    if (lord.flagNo_ == -1) return;
    // The cut of the banner is the same for all lords; only the image it is taken from depends on
    // flagNo_.
    const Sprite banner = game.resFlag_->seb[AppData::RESFLAG_SEB_FLAG2]->GetSprite(0, 0);
    for (int x : {5, Width() - 15})
        DrawSebImage(g, x, ground, banner, game.resFlag_->img[lord.flagNo_]);
}

}  // namespace vadrin::world
