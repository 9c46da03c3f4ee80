/*
 * Lets the player page through people, one at a time, and act on the one shown. The page number
 * and the list of character numbers pick the person, who is looked up anew at each use, so changes
 * made by a window on top appear in the next picture. One flag, fixed at construction, sets the
 * mode: either a cursor runs over slots and skill, and a choice opens the matching window, or a
 * choice pays for a training. Keys are handled in the step and the picture only reads the result.
 */
#include "game/menus/people/person_window.h"

#include <utility>

#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "game/menus/building/models.h"
#include "game/menus/people/chara_list.h"
#include "game/menus/people/equip_window.h"
#include "game/menus/people/person_figures.h"
#include "game/menus/people/training_window.h"
#include "game/menus/windows.h"
#include "game/screen/game_form.h"
#include "game/state/app_data.h"
#include "game/state/scripts/notices.h"
#include "game/surface/game_view.h"
#include "game/village/building.h"
#include "game/village/people/human.h"

namespace vadrin::form {
namespace {

// The rows on the left: the slots, and below them the skill
constexpr int SKILL_ROW = Character::EQUIP_END, ROWS = SKILL_ROW + 1;
// The row step serves both the drawing of the rows and the finger beside them, so changing it
// moves the two together.
constexpr int ROW_STEP = 17, LETTER_WIDTH = 17;
constexpr char TINY[] = "8,,+2";

/// Where the right column begins.
int GetMiddle() { return MyFormBase::Jp() ? 125 : 130; }

}  // namespace

// Anybody without a character, or whose character is no villager, gets an empty list. The window
// then paints nothing and closes in its first Step.
Ref<SubForm> OpenPerson(Human& villager) {
    const Ptr<Character> chara = villager.GetCharacter();
    const bool isVillager = chara && chara->type_ == Character::TYPE_VILLAGER;
    const Ints list = isVillager ? ListVillagers(chara) : Ints(0);
    return Open(
        MakeRef<PersonWindow>(list, AppData::Search(list, villager.characterIndex_, 0), false));
}

// ---- What the windows of one person share

PersonPages::PersonPages(int type, Ints list, int index)
    : BoxedWindow(type), list_(std::move(list)) {
    // page_ belongs to a base class, so it can't stand in the initializer list. The index is taken
    // as it is and must lie within the list.
    page_ = index;
}

// Needs a list that isn't empty, because page_ is used as an index unchecked. PersonWindow tests
// the length at the top of both Step and Paint for this reason.
Character& PersonPages::GetShown() const { return *apdat_->characters_[list_[page_]]; }

BoxedWindow::Inside PersonPages::DrawPersonFrame(Graphics& g, int height,
                                                 const std::string& title) {
    const Inside box = DrawFrame(g, 218, height, title, list_.Length());
    DrawScroll(g, box.wnd, 1, 1, 0, -1);
    Pen(g, Graphics::BLACK).Center(GetShown().name_, 100, box.Header(), 150);
    DrawLevel(g, box.right - 40, box.right, box.Header(), GetShown().level_);
    return box;
}

void PersonPages::DrawMainGauges(Graphics& g, int left, int right, int y, int step) const {
    for (int status : Character::MAIN_STATUS) {
        DrawStatusGauge(g, left, right, y, GetShown(), status);
        y += step;
    }
}

// ---- Keys

// The button that pays for a training lies where a person was chosen and where the last training was closed: the second
// click of two must not pay.

PersonWindow::PersonWindow(Ints list, int index, bool training)
    : PersonPages(TYPE_CHARAINFO, std::move(list), index), training_(training) {
    if (training) IgnoreEarlierTouches();
}

void PersonWindow::Step() {
    // BuyTraining leaves its window in dialog_. The exchange clears it, so touches are dropped
    // once after a training and not in every frame, which would make the window deaf.
    if (std::exchange(dialog_, nullptr)) IgnoreEarlierTouches();
    // The test for an empty list comes before anything that calls GetShown.
    if (list_.Length() == 0 || CheckBack()) {
        Pop();
        return;
    }
    // The page is turned before the choice is read, so a choice in the same frame applies to the
    // person now on the page.
    TurnPage(list_.Length());
    // The count of rows and the count of visible rows are equal, so the cursor moves but nothing
    // scrolls. A training has no cursor, and select_ is left alone.
    if (!training_) ScrollControl(ROWS, ROWS);
    if (CheckSelect()) {
        training_ ? BuyTraining() : ChooseRow();
    } else if (apdat_->IsPushSoftLabel(AppData::SOFT_HOSOKU)) {
        Follow();
    }
}

// The skill row comes after the last slot, so for the other rows the row number is also the slot
// number that EquipWindow receives.
void PersonWindow::ChooseRow() {
    if (select_ == SKILL_ROW) {
        apdat_->ExecEvent(AppData::EVENT_SKILL_SELECT);
    } else {
        Open(MakeRef<EquipWindow>(GetShown(), select_));
    }
}

// At the highest level the first test ends the method before CheckPrice is called, and nothing is
// charged. The money goes before the window opens; TrainingWindow itself takes no payment.
void PersonWindow::BuyTraining() {
    Character& chara = GetShown();
    if (chara.CheckMaxLevel() || !CheckPrice(chara.GetLevelUpCost())) return;
    apdat_->SubMoney(chara.GetLevelUpCost(), AppData::REPORT_STAFF);
    dialog_ = Open(MakeRef<TrainingWindow>(chara));
}

// The window closes whether or not the person is found in the village. The map is put into its
// main state first, and then either the view follows him or a notice says that he isn't there.
void PersonWindow::Follow() {
    GameForm& village = *apdat_->frmGame_;
    village.ChangeState(GameForm::STATE_MAIN);
    if (const Ptr<Human> human = apdat_->SearchHuman(GetShown().id_)) {
        village.StartCatch(human);
    } else {
        Notices& notices = apdat_->notices_;
        // An earlier notice with the same key is removed first, so that asking again and again
        // leaves one notice instead of a pile.
        notices.RemovePopupMessages(Notices::KEY_NOT_HERE);
        notices.AddPopupMessage(
            {.text = LT("<co=200,0,0><0>さんは里にいません</co>", GetShown().name_),
             .key = Notices::KEY_NOT_HERE,
             .counter = AppData::POPLENGTH / 2});
    }
    // The result lets the opener tell this from the plain Pop of the back key.
    Pop(FOLLOWED);
}

// ---- The picture

void PersonWindow::Paint(Graphics& g) {
    if (list_.Length() == 0) return;
    const Inside box = DrawPersonFrame(g, 202, "村人の情報");
    DrawPortrait(g, box);
    for (int row = 0; row < ROWS; ++row) DrawSlotRow(g, box, row);
    DrawValues(g, box);
    // Rows begin at 47 and the finger sits 3 pixels lower: row 2 starts at 81 and its finger is at
    // 84.
    if (!training_) DrawRowFinger(g, box, box.top + 50 + ROW_STEP * select_);
    DrawFooter(g, box);
}

/// In front of the house, for those who have one and are here.
void PersonWindow::DrawPortrait(Graphics& g, const Inside& box) const {
    const Ptr<Human> human = apdat_->SearchHuman(GetShown().id_);
    if (human && human->house_) {
        const int left = box.left + 7, top = box.top + 3;
        DrawModelWithin(g, *human->house_->model_, 0, left, top, {left, top, 60, 43});
    }
    // Drawn after the house so that it stands in front. The house ends at 67 from the box's left;
    // the owner is at 72, and a pet, 12 further left, comes to stand before the house.
    DrawWithPet(g, box.left + 72, box.top + 43, GetShown(), loopCounter_);
}

void PersonWindow::DrawSlotRow(Graphics& g, const Inside& box, int row) const {
    const int y = box.top + 47 + ROW_STEP * row, left = box.left + 9, right = GetMiddle() - 4;
    const int textLeft = left + LETTER_WIDTH + 3, textWidth = right - textLeft - 1;
    g.DrawRect(left, y, right - left, ROW_STEP, AppData::COLOR_RULED_LINE);
    g.DrawLine(left + LETTER_WIDTH + 1, y, left + LETTER_WIDTH + 1, y + ROW_STEP, 1,
               AppData::COLOR_RULED_LINE);
    g.FillRect(left + 1, y + 1, LETTER_WIDTH, ROW_STEP - 1, Graphics::WHITE);
    Pen(g, Pen::LABEL, TINY)
        .Center(row == SKILL_ROW ? "技" : GetSlotLetter(row), left + 10, y + 3, LETTER_WIDTH);
    // In a training the rows are just for reading: no highlight and no touch field, since Step
    // doesn't move the cursor there.
    if (!training_) {
        if (row == select_) g.FillRect(textLeft, y + 2, textWidth, 14, AppData::COLOR_SELECT_BG);
        GameView::AddTouch(g, GameView::ID_DLGSEL, textLeft, y + 2, textWidth, 14,
                           GameView::VALUE_SELECT | row,
                           TouchOption::Create()->Margin(16, 26, 8, 8));
    }

    const Character& chara = GetShown();
    const Pen pen(g, Graphics::BLACK, Pen::SMALL);
    if (row == SKILL_ROW && chara.GetSkill()) {
        const SkillData& skill = *chara.GetSkill();
        apdat_->resCom_->DrawSeb(g, textLeft, y + 1, AppData::RESCOM_SEB_ICON, skill.icon_);
        pen.Left(skill.name_, textLeft + 16, y + 3, textWidth - 16);
        return;
    }
    // A learnt skill has returned above, so the skill row gets here only when there is none. It
    // must not reach GetEquip, because SKILL_ROW is one past the last slot; it shows the dash of
    // an empty slot instead.
    const Ptr<ItemData> item = row == SKILL_ROW ? nullptr : chara.GetEquip(row);
    pen.Center(item ? item->name_ : "-", textLeft + textWidth / 2, y + 3, textWidth);
}

void PersonWindow::DrawValues(Graphics& g, const Inside& box) const {
    const Character& chara = GetShown();
    const int left = GetMiddle(), right = box.right - 10;
    const auto rule = [&](int y) { g.DrawLine(left, y, right, y, 1, AppData::COLOR_RULED_LINE); };
    DrawStatusGauge(g, left, right, box.top + 13, chara, Character::STATUS_OFFENSE);
    DrawStatusGauge(g, left, right, box.top + 30, chara, Character::STATUS_DEFENSE);
    rule(box.top + 47);
    if (!training_) return DrawMainGauges(g, left, right, box.top + 56, 20);

    // Steps of 16 put the four gauges at 54, 70, 86 and 102, which leaves room for the rule at 117
    // and the price at 122. Without a training they spread out by 20, from 56 to 116.
    DrawMainGauges(g, left, right, box.top + 54, 16);
    rule(box.top + 117);
    const Pen label(g, Pen::LABEL, Pen::SMALL);
    const int price = chara.GetLevelUpCost();
    label.Left("費用", left, box.top + 122);
    label.In(Pen::VALUE)
        .For(price)
        .Right(chara.CheckMaxLevel() ? "------" : YEN(price), right, box.top + 122);
}

// One line is drawn, by the first case that fits. The training cases come first because select_
// says nothing in that mode; the skill is looked up only when the cursor is on its row.
void PersonWindow::DrawFooter(Graphics& g, const Inside& box) {
    const Character& chara = GetShown();
    if (training_ && chara.CheckMaxLevel()) {
        DrawHint(g, box, "最大レベルに達しています");
    } else if (training_) {
        DrawFooterCommand(g, box, "修行する");
    } else if (select_ != SKILL_ROW) {
        DrawHint(g, box, "タッチで装備を変更します");
    } else if (const Ptr<SkillData> skill = chara.GetSkill()) {
        DrawSkillHint(g, box.wnd, *skill);
    } else {
        DrawHint(g, box, "技能を習得していません");
    }
}

}  // namespace vadrin::form
