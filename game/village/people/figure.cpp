/*
 * Works out how a person looks on the map: whether he is seen, how high he stands, and which
 * sprites make him up. UpdatePaintInfo rebuilds the list on each call, starting with a walking
 * body that swimming, an entrance or work then changes. That body has to stay at `paintInfo_[0]`,
 * where the other methods look for it. Except for swimmers, FindHead comes last, as the head
 * depends on the final sprite and frame; AddEffect places its numbers by the result.
 */
#include "game/village/people/figure.h"

#include <algorithm>
#include <string_view>

#include "framework/media/resource_manager.h"
#include "game/state/app_data.h"
#include "game/toolkit/balloons.h"
#include "game/village/map.h"
#include "game/village/map_effects.h"
#include "game/village/people/human.h"

namespace vadrin::village {

namespace {

// Frame 9 of an animation with 4 frames becomes 1. One without frames is left as it is, since the
// remainder would divide by zero.
int Wrapped(int seb, int frame) {
    const int frames = Game().resBody_->seb[seb]->GetMaxFrame();
    return frames == 0 ? frame : frame % frames;
}

/// Which ninths of its cell a piece of the river fills, row by row.
constexpr std::array<std::string_view, 41> WATER{
    "~~~ ~~~ ~~~", ".~~ .~~ .~~", ".~. .~. .~.", ".~~ .~~ .~.", ".~. .~~ .~~", ".~. .~~ .~.",
    "... ~~~ ~~~", "... ~~~ ...", "... ~~~ ~~.", "... ~~~ .~~", "... ~~~ .~.", "... .~~ .~~",
    "... .~~ .~.", "~~. ~~. ...", ".~. ~~. ...", "~~~ ~~~ ...", ".~~ ~~~ ...", "~~. ~~~ ...",
    ".~. ~~~ ...", "~~. ~~. ~~.", ".~. ~~. ~~.", "~~. ~~. .~.", ".~. ~~. .~.", ".~~ .~~ ...",
    ".~. .~~ ...", "... ~~. ~~.", "... ~~. .~.", ".~~ ~~~ ~~~", ".~. ~~~ ~~~", ".~. ~~~ ~~.",
    ".~. ~~~ .~.", "~~. ~~~ .~.", "~~~ ~~~ .~.", "~~~ ~~~ .~~", ".~. .~. ...", "... ~~. ...",
    "... .~. .~.", "... .~~ ...", "... .~. ...", ".~. .~. .~.", "... ~~~ ..."};

// Finds the ninth of the cell under the feet and looks it up in WATER. A river piece that the
// table does not cover counts as water all over.
bool IsSwimming(const Human& human) {
    const Ptr<MapChip> cell = human.GetMapChip();
    if (!cell || !cell->Check(ChipModel::FLAG_RIVER)) return false;
    const int piece = cell->GetFrame();
    if (piece < 0 || piece >= std::ssize(WATER)) return true;
    // Seen from above the cell is an upright rectangle, so its columns and rows can be had by
    // plain division.
    const Place feet = AppData::TransformTopView(human.GetPixel()[0], human.GetPixel()[1]);
    const Place corner = AppData::TransformTopView(cell->drawX_ + Map::STEP_X, cell->drawY_);
    constexpr int NINTHS = 3, LINE = NINTHS + 1;  // a blank ends each row
    constexpr int WIDTH = 2 * Map::STEP_X, HEIGHT = 2 * Map::STEP_Y;
    // Multiplies before dividing, as whole numbers would lose the fraction: half the width gives 3
    // / 2 = 1, the middle column. The clamp keeps feet on or beyond the edge within the table.
    const int column = std::clamp(NINTHS * (feet[0] - corner[0]) / WIDTH, 0, NINTHS - 1);
    const int row = std::clamp(NINTHS * (feet[1] - corner[1]) / HEIGHT, 0, NINTHS - 1);
    // For piece 14, ".~. ~~. ...", row 1 and column 2 give position 6, which is dry.
    return WATER.at(piece).at(row * LINE + column) == '~';
}

bool IsYard(const MapChip& cell) {
    return cell.GetModelId() == AppData::CHIP_LOGGING || cell.GetModelId() == AppData::CHIP_MINING;
}

/// Of the pile on a yard's front cell: whoever goes there stands on it.
int GetPileHeight(const MapChip* cell) {
    if (!cell || !IsYard(*cell) || !cell->building_ || cell->CheckChild()) return 0;
    constexpr int LAYER = 4;                         // pixels
    constexpr std::array FULL_AT{5, 9, 12, 14, 15};  // units with which each layer is complete
    // Stock 4 gives no layer yet, 12 gives three and 12 pixels; from 15 on the height stays at
    // five layers, 20 pixels.
    const int stock = cell->building_->GetStockTotal();
    const auto layers =
        std::ranges::count_if(FULL_AT, [stock](int units) { return stock >= units; });
    return LAYER * static_cast<int>(layers);
}

/// The quick take quicker steps.
GameObject Walking(const Human& human) {
    // The furoshiki goes before the carrying pose, and only villagers show that they carry
    // something.
    const Character& chara = *human.GetCharacter();
    const bool carries = chara.type_ == Character::TYPE_VILLAGER && human.cargo_.GetPickTotal() > 0;
    const int walk = chara.Check(Character::FLAG_FUROSIKI) ? AppData::RESBODY_FUROSHIKI_WALK_U
                     : carries                             ? AppData::RESBODY_CARRY_U
                                                           : AppData::RESBODY_WALK_U;
    const int percent = chara.GetMoveMagnifying();
    // Fewer ticks to a step look faster: at `frame_` 12 a person is at step 3 with 100 percent, at
    // 4 with 150 and at 6 above that.
    const int ticksOfAStep = percent <= 100 ? 4 : percent <= 150 ? 3 : 2;
    return {
        .type = AppData::GOBJTYPE_HUMAN,
        .depth = (human.drawY_ - human.h_ + GetPileHeight(human.GetMapChip())) * AppData::ZSCALE,
        .seb = AppData::GetRotateBody(walk, human.dir_),
        .frame = Wrapped(walk, human.frame_ / ticksOfAStep),
        .x = human.drawX_,
        .y = human.drawY_ - human.GetHeight() - human.h_};
}

// Leaves out `h_`, which the body's y includes, so the shadow stays on the ground when the person
// is raised above it.
GameObject Shadow(const Human& human, int depth) {
    return {.type = AppData::GOBJTYPE_GAME,
            .depth = depth,
            .seb = AppData::RESGAME_SEB_SHADOW,
            .frame = human.GetCharacter()->shadow_,
            .x = human.drawX_,
            .y = human.drawY_ - human.GetHeight()};
}

/// He lifts the axe, and then swings it again and again.
int GetLoggingFrame(int ticks) {
    constexpr int LIFT = 10;  // ticks
    constexpr std::array SWING{1, 1, 2, 2, 2, 2, 3, 3, 4, 4, 5, 5, 6, 6, 7, 7};
    // Tick 10 shows frame 1 and tick 25 frame 7; tick 26 begins the next swing with frame 1,
    // without another lift.
    return ticks < LIFT ? 0 : SWING.at((ticks - LIFT) % SWING.size());
}

// Frame 0 lasts to tick 4 and frame 1 to tick 14. From then on 2 and 3 take turns: 2 from tick 15,
// 3 from 21, 2 again from 27.
int GetFarmingFrame(int ticks) {
    constexpr int STOOP = 5, PICK = 15, TICKS_OF_A_PICK = 6;
    if (ticks < PICK) return ticks < STOOP ? 0 : 1;
    return 2 + (ticks - PICK) / TICKS_OF_A_PICK % 2;
}

/// On an edge counts as inside.
bool CheckHitPointTriangle2D(float x, float y, const std::array<Place, 3>& corners) {
    // The sign of `side` tells on which side of an edge the point lies. Inside, no two edges
    // disagree, whichever way round the corners are given; a point on an edge gives 0 and sets
    // neither flag.
    bool left = false, right = false;
    for (size_t i = 0; i < corners.size(); ++i) {
        const Place &from = corners.at(i), &to = corners.at((i + 1) % corners.size());
        const float side = (from[0] - x) * (to[1] - y) - (from[1] - y) * (to[0] - x);
        left = left || side < 0;
        right = right || side > 0;
    }
    return !(left && right);
}

}  // namespace

// The tests go from the state to the building and then to the spot in the cell. A worker or
// visitor whose building is not set is judged by where he stands.
bool Human::Visible() const {
    if (hideCount_ > 0 || state_ == STATE_HIDE || state_ == STATE_REMOVED) return false;
    if (state_ == STATE_HOME || state_ == STATE_MINING) return false;
    const Ptr<Building> inside = state_ == STATE_WORKSHOP ? workshop_
                                 : state_ == STATE_VISIT  ? visit_
                                                          : nullptr;
    // Inside a building he is seen only if it is an outdoor one, wherever in the cell he stands.
    if (inside) return inside->Check(ChipModel::FLAG_OUTDOOR);

    const Ptr<MapChip> cell = GetMapChip();
    if (!cell || cell->IsConstructing() || IsYard(*cell) || cell->Check(ChipModel::FLAG_OUTDOOR))
        return true;
    // Whoever stands in the front half of a house's cell has gone through its door; a shop's is further back
    constexpr Place LEFT{8, 14}, RIGHT{52, 14}, FRONT{30, 25};  // of that half, in the cell
    // For a shop, RIGHT moves from (52, 14) to (44, 10) and FRONT from (30, 25) to (22, 21). FRONT
    // slides along the edge from LEFT, so only the right-hand edge draws back.
    const int counter = cell->GetModelType() == ChipModel::TYPE_SHOP ? 4 : 0;
    const auto corner = [&cell](Place place, int back) {
        return Place{cell->drawX_ + place[0] - 2 * back, cell->drawY_ + place[1] - back};
    };
    return !CheckHitPointTriangle2D(
        x_, y_, {corner(LEFT, 0), corner(RIGHT, counter), corner(FRONT, counter)});
}

// A mine uses the altitude of its cell alone; elsewhere the height depends on the exact spot, and
// a pile on a yard adds to it.
int Human::GetHeight() const {
    const Ptr<MapChip> cell = GetMapChip();
    if (!cell) return 0;
    if (cell->GetModelType() == ChipModel::TYPE_MINE) return cell->GetAltitudeHeight();
    return Map::GetHeight(cell, x_, y_) + GetPileHeight(cell);
}

void Human::SetFukidashi(int number, int ticks) {
    // A balloon whose time is up no longer counts, so the new one is weighed against none. While
    // one still shows, a request that fails the priority check is dropped and the old one keeps
    // its time.
    if (fukidashiTime_ >= fukidashiTimeMax_) fukidashiNo_ = -1;
    if (!CheckFukidashiPriority(number, fukidashiNo_)) return;
    fukidashiNo_ = number;
    fukidashiTime_ = 0;
    fukidashiTimeMax_ = ticks;
}

void Figure::Hide(const Human& human) {
    draw_ = false;
    paintNum_ = 0;
    // Nothing is painted, but the head is set to the ground he stands on, so that AddEffect still
    // has a place to show its numbers.
    headCenterX_ = human.drawX_;
    headTopY_ = human.drawY_ - human.GetHeight();
}

void Figure::UpdatePaintInfo(const Human& human) {
    paintNum_ = 0;
    // Has to be the first entry, as `body` below and the other methods take index 0 for the body.
    AddPaintInfo(Walking(human));
    draw_ = true;
    GameObject& body = paintInfo_[0];
    if (IsSwimming(human)) {
        body.type = AppData::GOBJTYPE_GAME;
        body.seb = AppData::RESGAME_SEB_DIVE;
        constexpr int PADDLE = 5;  // ticks
        body.frame = human.frame_ / PADDLE % 2;
        headCenterX_ = body.x, headTopY_ = body.y;
        // Swimmers get no shadow, and FindHead is skipped because it searches the body sprites,
        // while this sprite belongs to another set.
        return;
    }
    if (const Ptr<const Command> appear = human.script_.GetFirstScript(Human::SCR_APPEAR)) {
        Appear(human, (*appear)[1]);
    } else {
        Work(human);
        const Ptr<MapChip> cell = human.GetMapChip();
        const bool fading = cell && cell->GetModelType() == ChipModel::TYPE_GATE;
        // Comes after Work and takes its depth from the body, one less, so that it lies beneath
        // him.
        if (!fading) AddPaintInfo(Shadow(human, body.depth - 1));
    }
    FindHead();
}

// A puff of smoke, out of which he hops with a shout.
void Figure::Appear(const Human& human, int ticks) {
    constexpr int UNSEEN = 5, IN_SMOKE = 2, HOP = 14, HEIGHT = 35, SHOUT = 12;
    constexpr int OUT_OF_SMOKE = 6, TICKS_OF_SMOKE = 2;
    // Ticks 0 to 4 paint nothing, and 5 and 6 show smoke alone. The hop fills ticks 7 to 18, with
    // the shout up to 16; from 19 he stands idle.
    const int t = ticks - UNSEEN;
    if (t < 0) {
        paintNum_ = 0;
        return;
    }
    const Character& chara = *human.GetCharacter();
    const int x = human.drawX_, ground = human.drawY_ - human.GetHeight();
    const int motion = t >= HOP      ? AppData::MOTION_IDLE
                       : t < HOP / 2 ? AppData::MOTION_JUMP_UP
                                     : AppData::MOTION_JUMP_DOWN;
    GameObject& body = paintInfo_[0];
    body.seb = AppData::RESBODY_B_HAND_R;
    body.frame = Game().GetBodyFrame(chara, motion, 0, false, 0);
    if (t < IN_SMOKE) {
        // Keeps the entry at index 0 but gives it no valid type: smoke still follows it in the
        // list, and GetBoundingRect reports no box.
        body.type = -1;
    } else if (t < HOP) {
        body.y = AppData::Easing2(ground, ground - HEIGHT, HOP, t, 80);
        if (t >= OUT_OF_SMOKE) body.depth += 2;  // before it
        AddPaintInfo(Shadow(human, body.depth - 1000));
        if (t < SHOUT) {
            AddPaintInfo({.type = AppData::GOBJTYPE_FUKIDASHI,
                          .depth = body.depth + 10,
                          .seb = AppData::RESCOM_SEB_FUKIDASHI,
                          .frame = AppData::FUKIDASHI_TOU,
                          .x = x,
                          .y = body.y - HEIGHT});
        }
    }
    // Two ticks a frame until the animation runs out. The smoke stays on the ground while body and
    // balloon rise.
    const int smoke = t / TICKS_OF_SMOKE;
    if (smoke < Game().resCom_->seb[AppData::RESCOM_SEB_DORON2]->GetMaxFrame()) {
        AddPaintInfo({.type = AppData::GOBJTYPE_COM,
                      .depth = body.depth + 1,
                      .seb = AppData::RESCOM_SEB_DORON2,
                      .frame = smoke,
                      .x = x,
                      .y = ground});
    }
}

void Figure::Work(const Human& human) {
    GameObject& body = paintInfo_[0];
    const int t = human.frame_;
    const bool working = human.state_ == Human::STATE_WORKSHOP && human.workshop_;
    // Without a workshop or its model, -1 stands for no farm.
    const int place = working && human.workshop_->model_ ? human.workshop_->model_->id_ : -1;
    // Farms are told by their model, before the other states are looked at. If no case fits, the
    // walking body stays as it is.
    if (place == AppData::CHIP_FARM01) {  // he stoops, and then picks
        body.seb = AppData::RESBODY_FARM2;
        body.frame = GetFarmingFrame(t);
    } else if (place == AppData::CHIP_FARM00) {
        body.seb = AppData::RESBODY_FARM1;
        body.frame = Game().GetBodyFrame(body.seb, t);
    } else if (human.state_ == Human::STATE_LOGGING) {
        body.seb = AppData::RESBODY_LOGGING;
        body.frame = GetLoggingFrame(t);
    } else if (human.state_ == Human::STATE_VISIT && human.type_ == Human::TYPE_TRAVELER) {
        // A visitor stands still instead of walking on the spot.
        body.frame = 0;
    }
}

void Figure::FindHead() {
    GameObject& body = paintInfo_[0];
    // Frames set by Work may run past the end of the animation, and GetSprites needs one that
    // exists.
    body.frame = Wrapped(body.seb, body.frame);
    for (const Sprite& sprite : Game().resBody_->seb[body.seb]->GetSprites(body.frame)) {
        constexpr int HEAD = 0, OTHER_HEAD = 1, HALF_A_FACE = 6;
        if (sprite.TexId != HEAD && sprite.TexId != OTHER_HEAD) continue;
        // The first head sprite decides. With the body at y 100, an offset of -30 and a height of
        // 16, the top is 100 - 30 + 8 - 6 = 72. If the frame has no head, the former values stay.
        headCenterX_ = body.x + sprite.TransX + sprite.W / 2;
        headTopY_ = body.y + sprite.TransY + sprite.H / 2 - HALF_A_FACE;
        return;
    }
}

std::optional<Box> Figure::GetBoundingRect() const {
    const GameObject& body = paintInfo_[0];
    // `seb` is an index into the body sprites only for this type, so swimmers have no box, nor has
    // anybody who is not painted.
    if (paintNum_ == 0 || body.type != AppData::GOBJTYPE_HUMAN) return std::nullopt;
    return GetBRectSeb(*Game().resBody_->seb[body.seb], body.x, body.y, body.frame);
}

// Goes by a fixed height for each animation, so unlike `headTopY_` it does not follow the head
// from frame to frame.
int Figure::GetHeadTop2() const {
    return paintInfo_[0].y - Game().bodyHeadHeight_[paintInfo_[0].seb];
}

void Figure::AddEffect(const Human& human, int type, std::span<const int> values) const {
    if (type != MapEffects::EFF_SURPLUS || values.empty()) return;
    const auto [xi, yi] = human.GetLocation();
    constexpr int ABOVE_HEAD = 10, ABOVE_BALLOON = 20;
    // Makes room for a balloon: with the head's top at 72 the number starts at 62, or at 52 when a
    // balloon is set.
    const int y = headTopY_ - (human.fukidashiNo_ == -1 ? ABOVE_HEAD : ABOVE_BALLOON);
    Game().effects_->AddEffectSurplus(xi, yi, headCenterX_, y, values[0]);
}

void Figure::AddEffectSurplus(const Human& human, int value) const {
    AddEffect(human, MapEffects::EFF_SURPLUS, {&value, 1});
}

}  // namespace vadrin::village
