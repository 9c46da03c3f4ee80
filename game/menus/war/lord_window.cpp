/*
 * Runs the pages of the lords: turning them, keeping each lord's soldiers on show, and starting a
 * war. GetFooter decides both what the lowest line says and whether it is a command, and
 * RunCommand follows that answer. A command opens the ArmyWindow; once it has closed with DEPART,
 * Step takes its army and Depart passes it to March or AttackAtOnce according to the lord's type.
 * All of this acts on the lord of the current page, looked up anew through GetLord.
 */
#include "game/menus/war/lord_window.h"

#include "game/menus/war/army_window.h"
#include "game/menus/war/departure.h"
#include "game/menus/windows.h"
#include "game/state/app_data.h"
#include "game/war/fighter.h"
#include "game/world/war_preparation.h"

namespace vadrin::form {

namespace {

constexpr int DRILL_GROUND_CLOSED = 2 * AppData::TIME_WEEK;  // after a mock battle

/// The plainest of his soldiers of that type, or else one of his named fighters; none: he has neither.
Ptr<const Character> GetSample(const LordData& lord, int soldierType) {
    // A series settles the matter: if its table is empty the answer is none, and the named
    // fighters aren't searched.
    if (const int series = lord.soldiersChara_[soldierType]; series != -1) {
        const Vector<Ptr<Character>>& soldiers = Character::seriesTable_[series];
        return soldiers.IsEmpty() ? nullptr : &*soldiers.FirstElement();
    }
    for (const Ints& entry : lord.joinCharacters_) {
        const Ptr<Character> chara = entry[0] == -1 ? nullptr : Game().characters_[entry[0]];
        if (chara && chara->GetSoldierType() == soldierType) return &*chara;
    }
    return nullptr;
}

}  // namespace

Ref<SubForm> OpenLord(const Ints& lords, int page) {
    return Open(MakeRef<LordWindow>(lords, page));
}

LordWindow::LordWindow(Ints lords, int page)
    : BoxedWindow(TYPE_LORD), lords_(lords.IsNone() ? GetKnownLords() : std::move(lords)) {
    page_ = page;
}

LordData& LordWindow::GetLord() const { return *apdat_->lordData_[lords_[page_]]; }

// Compares addresses, not contents, so it holds only for the very entry that lordGeneral_ points
// to.
bool LordWindow::IsOwn() const { return &GetLord() == apdat_->lordGeneral_; }

int LordWindow::GetDrillGroundWait() const {
    if (GetLord().type_ != LordData::TYPE_IMPERIAL) return 0;
    return std::max(apdat_->save_->ints[AppData::SAVEI_IMPERIAL_CLOSE], 0);
}

void LordWindow::ShowSoldiers() {
    const LordData& lord = GetLord();
    const bool banners =
        lord.type_ == LordData::TYPE_DAIMYO || lord.type_ == LordData::TYPE_TOKUGAWA;
    preview_.Clear();
    for (int type = 0; type < LordData::SOLDIERTYPE_END; ++type) {
        // Add is called even without a sample, so that a soldier's index in preview_ equals his
        // type. DrawCorps relies on this.
        const Ptr<Fighter> soldier = preview_.Add(GetSample(lord, type));
        if (soldier && banners) soldier->flagNo_ = lord.flagNo_;
    }
}

LordWindow::Footer LordWindow::GetFooter() const {
    const LordData& lord = GetLord();
    // The order of the tests is their precedence: a drill ground that is still closed is reported
    // even while an army is out.
    if (IsOwn()) return {"兵力を増強する", true};
    if (const int64_t wait = GetDrillGroundWait(); wait > 0) {
        // The share counts upwards and is rounded down: with a quarter of the time left it is 75.
        // The 64 bits of wait leave room for the multiplication by 100.
        return {LT("演習場の準備 <co=60,100,200><0>%</co> 完了",
                   (DRILL_GROUND_CLOSED - wait) * 100 / DRILL_GROUND_CLOSED)};
    }
    if (IsArmyOut()) return {GetMarchText()};
    if (lord.state_ == LordData::STATE_COMPLETE)
        return {"この勢力は攻略済みです", false, Pen::LABEL};
    if (lord.state_ != LordData::STATE_FINDED) return {};
    switch (lord.type_) {
        case LordData::TYPE_INDEPENDENT: return {"鎮圧する", true};
        case LordData::TYPE_ANIMAL: return {"退治する", true};
        case LordData::TYPE_IMPERIAL: return {"鍛錬する", true};
        case LordData::TYPE_TOKUGAWA: return {LT("<0>との決戦に臨む", lord.fname_), true};
        default: return {"攻略を進言する", true};
    }
}

void LordWindow::Step() {
    // Emptying dialog_ while reading it means that a closed dialog is handled once. With a result
    // other than DEPART the step goes on as usual.
    if (const Ref<SubForm> closed = std::exchange(dialog_, nullptr)) {
        if (closed->result_ == ArmyWindow::DEPART)
            return Depart(closed.As<ArmyWindow>()->GetArmy());
    }
    // The preview still holds the soldiers of the page before and has to be filled again.
    if (TurnPage(lords_.Length())) ShowSoldiers();
    preview_.Step();
    if (CheckSelect()) {
        RunCommand();
    } else if (CheckBack()) {
        Pop();
    }
}

void LordWindow::RunCommand() {
    // Must come first: the footer of the player's own army is a command as well, and would
    // otherwise open an ArmyWindow against it.
    if (IsOwn()) {
        OpenSoldierPowerUp();
    } else if (GetFooter().command) {
        dialog_ = Open(MakeRef<ArmyWindow>(GetLord()));
    } else if (GetDrillGroundWait() > 0 && !IsArmyOut()) {
        apdat_->ExecEvent(AppData::EVENT_READY_IMPERIAL);
    }
}

/// Houses lie far away. All others are fought at once.
void LordWindow::Depart(const Ints& army) {
    LordData& lord = GetLord();
    switch (lord.type_) {
        case LordData::TYPE_DAIMYO: March(lord, army, AppData::EVENT_BATTLEFORCE_DEPARTURE); break;
        case LordData::TYPE_TOKUGAWA: March(lord, army, AppData::EVENT_DEPATURE_FINAL); break;
        case LordData::TYPE_IMPERIAL:
            apdat_->save_->ints[AppData::SAVEI_ALONE_IMPERIAL] = 0;
            AttackAtOnce(lord, army, AppData::EVENT_SHAMBATTLE_START, lord.name_);
            break;
        default: AttackAtOnce(lord, army, AppData::EVENT_EXTERMINATION_START, lord.name_);
    }
    Pop();
}

}  // namespace vadrin::form
