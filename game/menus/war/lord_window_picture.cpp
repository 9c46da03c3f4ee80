// A lord's page: four panels with his soldiers, and below them what belongs to his kind.
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "framework/text/text_layout.h"
#include "game/menus/war/departure.h"
#include "game/menus/war/lord_window.h"
#include "game/state/app_data.h"
#include "game/toolkit/digits.h"
#include "game/toolkit/figures.h"
#include "game/world/war_preparation.h"

namespace vadrin::form {

namespace {

constexpr int BLOCK_Y = 70;  // the first line below the panels, from the top of the box

}  // namespace

// Draws the panels, then the block that belongs to the kind of lord, then the footer. The player's
// own army is asked for before type_, so it gets its own block whatever its type is.
void LordWindow::Paint(Graphics& g) {
    const Inside box = DrawFrame(g, 218, 186, "勢力情報", lords_.Length());
    const LordData& lord = GetLord();
    // A crest of -1 means that he has none.
    if (lord.kamon_ != -1) {
        apdat_->resCom_->DrawSeb(g, box.left, box.top - 21, AppData::RESCOM_SEB_KAMON, lord.kamon_);
    }
    Pen(g, Pen::VALUE).Center(lord.fname_, CENTER, box.Header(), box.Width() - 50);
    for (int type = 0; type < LordData::SOLDIERTYPE_END; ++type) DrawCorps(g, box, type);

    if (IsOwn()) {
        DrawOwnState(g, box);
        // The <0> in this and the other advice texts stays open here; DrawAdvice fills in the
        // number of villagers.
        DrawAdvice(g, box, "幕府軍の部隊内容です<br>里から <co=30,30,30><0>名</co> 参加可能です");
    } else if (lord.type_ == LordData::TYPE_DAIMYO) {
        DrawRewards(g, box, 3);
    } else if (lord.type_ == LordData::TYPE_ANIMAL) {
        DrawAdvice(g, box,
                   "道が狭いので幕府は不参加<br>里から <co=30,30,30><0>名</co> 参加可能です");
    } else if (lord.type_ == LordData::TYPE_IMPERIAL) {
        DrawDrillGround(g, box);
        DrawAdvice(g, box, "国王と模擬戦を行います<br>里から <co=30,30,30><0>名</co> 参加可能です");
    } else if (lord.type_ == LordData::TYPE_INDEPENDENT) {
        DrawRewards(g, box, 2);
        DrawGuide(g, box, box.bottom - 4, false);
        // This text has no number to fill in and takes one line, so it bypasses DrawAdvice and
        // comes with a guide who isn't talking.
        DrawWords(g, box, "道が狭いので幕府は不参加", box.bottom - 19, 1);
    } else if (lord.type_ == LordData::TYPE_TOKUGAWA) {
        DrawGuide(g, box, box.top + 114);
        DrawWords(
            g, box,
            LT("残るは<0>のみ<br>これが最後の合戦です<br>勝てば本当の太平が届きます", lord.fname_),
            box.top + BLOCK_Y, 3);
    }

    const Footer footer = GetFooter();
    footer.command ? DrawFooterCommand(g, box, footer.text)
                   : DrawRichHint(g, box, footer.text, footer.color);
}

/// A beaten lord's field is empty, and that of a corps that he doesn't have lies in the shade.
void LordWindow::DrawCorps(Graphics& g, const Inside& box, int soldierType) {
    const LordData& lord = GetLord();
    const auto [left, right] = AppData::GetEvenlyDivisionArea(
        box.left + 5, box.right - 5, 1, soldierType, LordData::SOLDIERTYPE_END);
    const Box area{left, box.top + 7, right - left, 55};
    const auto [x, y, width, height] = area;
    // The player's own army never counts as beaten, whatever its state_, so its soldiers stay in
    // view.
    const bool beaten = !IsOwn() && lord.state_ == LordData::STATE_COMPLETE;
    const int power = lord.GetSoldierPowerMax(soldierType), ground = y + height - 2;

    // This empties the scene that all panels share, so each panel has to be drawn to the end
    // before the next one begins.
    preview_.MakeZStageObject(*apdat_->stageData_[lord.field_], area,
                              lord.CheckCorpsBattle() ? 60 : 40);
    // Power alone isn't enough: GetSample may have found nobody for this type, and InsertFighter
    // dereferences the place without a test.
    if (!beaten && power > 0 && preview_.At(soldierType)) {
        preview_.InsertFighter(soldierType, x + width / 3, ground);
    }
    preview_.Draw(g, area);
    g.DrawRect2(x, y, width, height, Pen::VALUE);
    // A beaten lord keeps scenery and frame, but gets no name, number or shade.
    if (beaten) return;
    if (power == 0) {
        // The scope ends with the return, so the blending doesn't spill over into the next panel.
        // The rectangle is one pixel smaller on each side and leaves the frame uncovered.
        const RenderModeScope shade(g, Graphics::OP_ADD, 28, 128);
        return g.FillRect(x + 1, y + 1, width - 2, height - 2, Graphics::BLACK);
    }
    const std::string& name = LordData::SOLDIERTYPENAMES_LONG[soldierType];
    g.SetColor(Graphics::WHITE);
    g.DrawStringBold(LF(Pen::SMALL, g, name, width - 4), name, x + width / 2, y + 3, Pen::VALUE,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_TOP);
    DrawForceNum(g, power, right - 2, ground, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM);
}

void LordWindow::DrawOwnState(Graphics& g, const Inside& box) const {
    const Pen label(g, Pen::LABEL, Pen::SMALL), value = label.In(Pen::VALUE);
    // The label starts at 105, so 108 plus its width leaves a gap of 3: a label 20 wide puts
    // stateX at 128. The state text gets what remains up to 10 before the right edge.
    const int y = box.top + BLOCK_Y, stateX = 108 + g.StringWidth(LF(Pen::SMALL), "状態");
    label.Left("領国", box.left + 10, y);
    value.Right(LT("<0>ヶ国", apdat_->GetConquestTotal()), 95, y);
    label.Left("状態", 105, y);
    const std::string state =
        IsArmyOut() ? LT("<0>征伐", apdat_->lordData_[apdat_->warLord_]->name_) : "待機中";
    TextLayout::Draw(LF("10"), g, state, stateX, y, box.right - 10 - stateX, 12, Pen::VALUE, 0,
                     Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
}

void LordWindow::DrawDrillGround(Graphics& g, const Inside& box) const {
    const Pen label(g, Pen::LABEL, Pen::SMALL);
    const int y = box.top + BLOCK_Y;
    apdat_->resCom_->DrawSeb(g, box.left + 17, y - 1, AppData::RESCOM_SEB_LEVEL, 0);
    DrawNumImage(g, AppData::RESCOM_SEB_NUM2, apdat_->save_->ints[AppData::SAVEI_IMPERIAL_LEVEL],
                 box.left + 70, y - 1, 0, Graphics::ANCHOR_RIGHT);
    label.Left("報酬", 125, y, 36);
    label.In(Pen::VALUE).Right(YEN(GetImperialBonus()), box.right - 10, y);
}

/// Two lines of the guide's, the second of which tells how many may go.
void LordWindow::DrawAdvice(Graphics& g, const Inside& box, std::string_view text) const {
    DrawGuide(g, box, box.bottom - 7);
    // The text needs a <0> for the number. It is the same limit that MembersWindow enforces, so
    // advice and selection agree.
    DrawWords(g, box, LT(text, GetBattleForceMax(&GetLord())), box.bottom - 35, 2);
}

void LordWindow::DrawWords(Graphics& g, const Inside& box, std::string_view text, int y,
                           int lines) const {
    // Each line counts 16, less 4 at the end because no gap follows the last one: two lines are 28
    // high, three are 44.
    TextLayout::Draw(LF(Pen::SMALL), g, text, box.left + 35, y, box.right - box.left - 40,
                     16 * lines - 4, Pen::LABEL, 4, Graphics::TEXT_ANCHOR);
}

void LordWindow::DrawGuide(Graphics& g, const Inside& box, int y, bool talking) const {
    // A talking guide follows loopCounter_ and so moves; a silent one is held at frame 1.
    DrawResident(g, box.left + 15, y,
                 talking ? AppData::RESRESIDENT_SEB_TALK_R : AppData::RESRESIDENT_SEB_BUSTUP,
                 talking ? loopCounter_ : 1, apdat_->characters_[AppData::CHARA_GUIDE]->talk_);
}

void LordWindow::DrawRewards(Graphics& g, const Inside& box, int rows) const {
    constexpr int ROW_HEIGHT = 17, MONEY = -1;
    // Each reward is a short list: first the item's id, or MONEY, in which case the second number
    // is the amount.
    const Ints2& rewards = GetLord().winItems_;
    const Pen label(g, Pen::LABEL, Pen::SMALL);
    const int left = box.left + 10, kindWidth = Jp() ? 33 : 47, split = left + kindWidth;
    for (int row = 0; row < rows; ++row) {
        // Rows follow each other without a gap: the third begins at 66 + 2 * 17 = 100 below the
        // top of the box and ends at 117.
        const int y = box.top + 66 + ROW_HEIGHT * row;
        g.DrawRect(left, y, kindWidth, ROW_HEIGHT, AppData::COLOR_RULED_LINE);
        g.DrawRect(split, y, box.right - 11 - split, ROW_HEIGHT, AppData::COLOR_RULED_LINE);
        // The cells are drawn before this test, so a lord with fewer rewards than rows still shows
        // a complete, partly empty table. Rewards beyond the given rows aren't shown.
        if (row >= static_cast<int>(rewards.size())) continue;

        const Ints& reward = rewards[row];
        const Ptr<ItemData> item = reward[0] == MONEY ? nullptr : apdat_->itemData_[reward[0]];
        // Money has no item and so falls under the second heading, like an item without the shop
        // flag.
        label.Center(item && item->Check(ItemData::FLAG_SHOP) ? "お店" : "財宝",
                     left + (kindWidth + 1) / 2, y + 3, kindWidth - 3);
        apdat_->resCom_->DrawSeb(g, split + 2, y + 2, AppData::RESCOM_SEB_ICON,
                                 item ? item->icon_ : AppData::ICON_MONEY);
        label.In(Pen::VALUE)
            .Left(item ? item->name_ : YEN(reward[1]), split + 22, y + 3, box.right - split - 35);
    }
}

}  // namespace vadrin::form
