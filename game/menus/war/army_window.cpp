/*
 * Lets the player put together an army, shows it on the enemy's field and takes the money for the
 * march. SetUp starts from a proposed army, and both it and the members window's choice go through
 * SetArmy, which keeps army_ and the fighters of preview_ in step. Step turns keys into one of
 * three commands, while Paint draws places, counts and cost from the current army_. The march
 * itself is begun by the opener, after the window has closed with DEPART.
 */
#include "game/menus/war/army_window.h"

#include "framework/render/graphics.h"
#include "game/menus/war/departure.h"
#include "game/menus/war/formation_window.h"
#include "game/menus/war/members_window.h"
#include "game/menus/windows.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/digits.h"
#include "game/toolkit/rows.h"
#include "game/war/fighter.h"
#include "game/world/war_preparation.h"

namespace vadrin::form {

std::array<int, 2> ArmyWindow::GetSlot(int index, int slots) {
    constexpr int ROW = 6, STEP_X = 28, STEP_Z = 16, SLANT = 8;
    const int column = index % ROW, row = index / ROW;
    // The number of places in this column alone, so that a short column is centred in depth. With
    // 8 places, columns 0 and 1 hold two and the others one: place 7 lies at {38, 8}, place 2 at
    // {14, 0}.
    const int columns = std::min(slots, ROW), rows = (slots + ROW - 1 - column) / ROW;
    return {(columns - 1 - 2 * column) * STEP_X / 2 + (rows - 1 - 2 * row) * SLANT / 2,
            (2 * row + 1 - rows) * STEP_Z / 2};
}

void ArmyWindow::SetUp() {
    SetArmy(ProposeArmy(enemy_));
    // The cursor would otherwise stay where it was when the window last closed.
    select_ = MARCH;
}

void ArmyWindow::SetArmy(Ints army) {
    army_ = std::move(army);
    preview_.Clear();
    // Sorting works on a copy: army_ keeps its own order, while fighter i of the preview, grouped
    // by soldier type, stands on place i.
    for (int id : SortedBySoldierType(army_)) {
        const Character& chara = *apdat_->characters_[id];
        Fighter& fighter = *preview_.Add(&chara);
        fighter.warMode_ = true;
        fighter.soldierType_ = chara.GetSoldierType();
        fighter.flag_ |= Fighter::FLAG_CAUTION;
    }
}

// ---- Keys

void ArmyWindow::Step() {
    // Step runs only while this window is on top, so a dialog_ still held here belongs to a
    // members window that has closed. It is read before any key, so that the commands below see
    // the new army.
    if (dialog_) ReadMembers();
    // COMMANDS is added to keep the remainder from going negative: a step of -1 from MEMBERS gives
    // (0 - 1 + 3) % 3 = 2, MARCH.
    select_ = (select_ + CheckSideKeys() + COMMANDS) % COMMANDS;
    preview_.Step();
    if (!CheckSelect()) {
        if (CheckBack()) Pop();
    } else if (select_ == MARCH) {
        Depart();
    } else if (select_ == FORMATION) {
        army_.size() == 0 ? Push("参加者がいません") : Push(MakeRef<FormationWindow>(army_));
    } else if (GetCandidates().size() == 0) {
        Push("参加出来る人がいません");
    } else {
        dialog_ = Open(MakeRef<MembersWindow>(enemy_, army_));
    }
}

/// Those whom the player has chosen himself are proposed first the next time.
void ArmyWindow::ReadMembers() {
    // Emptying dialog_ makes sure the choice is taken over once, not in each frame. The cast
    // relies on Step keeping nothing but a MembersWindow there.
    SetArmy(std::exchange(dialog_, nullptr).As<MembersWindow>()->GetMarked());
    // Goes through all characters, not just the army, so that those now left out lose their mark
    // too.
    for (Character& chara : apdat_->characters_)
        chara.join_ = AppData::Search(army_, chara.id_) != -1;
}

// The price is taken before the window closes with DEPART, so the opener must not charge it again.
// With nobody chosen, or if CheckPrice refuses, the window stays open and nothing is paid.
void ArmyWindow::Depart() {
    if (army_.size() == 0) {
        Push("最低１人は参加してください");
    } else if (const int cost = enemy_.GetMarchCost(army_); CheckPrice(cost)) {
        apdat_->SubMoney(cost, AppData::REPORT_BATTLE);
        Pop(DEPART);
    }
}

// ---- The picture

void ArmyWindow::Paint(Graphics& g) {
    const Inside box = DrawFrame(g, 218, 186, "合戦参加者");
    const Pen label(g, Pen::LABEL);
    label.Center("合戦に参加する人を選びましょう", CENTER, box.Header(), box.Width());
    DrawStage(g, box);
    DrawCounts(g, box);
    DrawRule(g, box, box.bottom - 22);
    // Worked out by the same call as in Depart, so the cost shown is the cost charged.
    const int cost = enemy_.GetMarchCost(army_);
    label.Left("進軍費用", box.left + 40, box.bottom - 17, 70);
    label.In(Pen::VALUE).For(cost).Right(YEN(cost), box.right - 40, box.bottom - 17);
    DrawCommands(g, box);
}

void ArmyWindow::DrawStage(Graphics& g, const Inside& box) {
    constexpr int MARK_DEPTH = -13500, IN_FRONT = 1000000;
    const Box area{box.left + 10, box.top + 7, box.Width() - 20, 60};
    const StageData& stage = *apdat_->stageData_[enemy_.field_];
    g.DrawRect2(area[0] - 1, area[1] - 1, area[2] + 2, area[3] + 2, Graphics::BLACK);
    preview_.MakeZStageObject(stage, area, stage.lines_ < 4 ? 15 : 40);
    // The same limit by which ProposeArmy cuts its list, so a proposed army has a place for each
    // member.
    const int slots = GetBattleForceMax(&enemy_);
    for (int i = 0; i < slots; ++i) {
        const auto [x, z] = GetSlot(i, slots);
        preview_.Insert({.type = AppData::GOBJTYPE_BATTLE,
                         .depth = MARK_DEPTH - z * AppData::ZSCALE,
                         .seb = AppData::RESBATTLE_SEB_MARK,
                         .x = CENTER + x,
                         .y = box.top + 52 - z});
        // Goes on instead of stopping, because free places still get their marks.
        if (i >= preview_.Size()) continue;
        // Positions are written anew for each picture, so a rebuilt preview needs no placing
        // elsewhere. The offsets of fighter and mark agree: 87 - 35 = 52.
        preview_.At(i)->x_ = static_cast<float>(CENTER + x);
        preview_.At(i)->z_ = static_cast<float>(z + 35);
        preview_.InsertFighter(i, 0, box.top + 87, IN_FRONT);
    }
    preview_.Draw(g, area);
}

void ArmyWindow::DrawCounts(Graphics& g, const Inside& box) const {
    for (int type = 0; type < LordData::SOLDIERTYPE_END; ++type) {
        const auto [x0, x1] = AppData::GetEvenlyDivisionArea(box.left + 10, box.right - 10, 0, type,
                                                             LordData::SOLDIERTYPE_END);
        Pen(g, Pen::LABEL, Pen::SMALL)
            .Center(LordData::SOLDIERTYPENAMES[type], (x0 + x1) / 2, box.top + 72, x1 - x0 - 3);
        const int64_t count = std::ranges::count(
            army_, type, [this](int id) { return apdat_->characters_[id]->GetSoldierType(); });
        // A type without anybody keeps its name but gets no number.
        if (count == 0) continue;
        toolkit::DrawNumImage(g, AppData::RESCOM_SEB_NUM11, ";", count, "", (x0 + x1) / 2,
                              box.top + 88, 2, Graphics::ANCHOR_CENTER);
    }
}

void ArmyWindow::DrawCommands(Graphics& g, const Inside& box) {
    // In the order of Command, since i is compared with select_ and goes into the touch value.
    constexpr const char* NAMES[COMMANDS] = {"参加者", "配置変更", "出陣する"};
    const int wider = Jp() ? 0 : 5;
    for (int i = 0; i < COMMANDS; ++i) {
        const auto [x0, x1] =
            AppData::GetEvenlyDivisionArea(box.left - wider, box.right + wider, 0, i, COMMANDS);
        g.SetColor(Pen::VALUE);
        // Calls the toolkit directly because the inherited form with a TextFormat has a fixed
        // margin of 1, not 5.
        const Box area = toolkit::DrawCommand(LF("9,,+2"), g, NAMES[i], (x0 + x1) / 2, box.Footer(),
                                              Graphics::ANCHOR_CENTER, i == select_, 5,
                                              i == select_, this, loopCounter_);
        AddCommandTouch(g, area, GameView::VALUE_SELECT | i);
    }
}

}  // namespace vadrin::form
