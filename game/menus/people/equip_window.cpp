/*
 * Lets a villager fill or empty an equipment slot from a list of items, buying one where none is
 * in stock. The constructor sorts the listed items by slot once, and page_ then picks the list
 * that Step moves through and Paint draws. Step deals first with a child window that has closed,
 * then with scrolling and paging, and last with the chosen item. A purchase takes two rounds:
 * Choose asks, and TakeOverFrom acts on the answer. Putting an item on closes the window, taking
 * it off leaves it open.
 */
#include "game/menus/people/equip_window.h"

#include <utility>

#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "game/menus/people/animal_window.h"
#include "game/menus/people/item_figures.h"
#include "game/menus/people/person_figures.h"
#include "game/menus/windows.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/sprites.h"
#include "game/village/wares.h"

namespace vadrin::form {
namespace {

constexpr int REFUSAL_FRAMES = 20;
constexpr int32_t WORN_MARK = int32_t(0xFF0000FF), WORN_BAR = int32_t(0xFFB4DCFF);

/// Whatever the village has, and once the store is open all that has been researched.
bool IsListed(const ItemData& item) {
    // An item with no stock still counts while someone wears it. Finished research alone is not
    // enough before the shop flag is set.
    return (item.state_ == ItemData::STATE_COMPLETE && Game().Check(AppData::FLAG_SHOP)) ||
           item.stock_ >= 1 || CountWorn(item) > 0;
}

}  // namespace

// Which items are listed is settled here and holds while the window is open, even if a stock falls
// to 0. The stock itself is read through the pointers and stays current.
EquipWindow::EquipWindow(Character& chara, int slot)
    : BoxedWindow(TYPE_EQUIP), chara_(chara), items_(Character::EQUIP_END) {
    page_ = slot;
    for (ItemData& item : Game().itemData_) {
        if (item.CheckEquip() && IsListed(item)) items_[item.GetEquipPosition()].Add(&item);
    }
}

void EquipWindow::SetUp() { PointAt(chara_.GetEquip(page_)); }

Ptr<ItemData> EquipWindow::GetChosen() const {
    return GetItems().IsEmpty() ? nullptr : GetItems().ElementAt(select_);
}

bool EquipWindow::IsWorn(const ItemData& item) const { return chara_.GetEquip(page_) == &item; }

bool EquipWindow::SuitsSex(const ItemData& item) const {
    return item.CheckEquipTerm(chara_.gender_ == Character::GENDER_MALE
                                   ? ItemData::EQUIPTERM_MALE
                                   : ItemData::EQUIPTERM_FEMALE);
}

// An item missing from this slot's list, or null when nothing is worn, leaves select_ alone. The
// scroll position is brought up to date either way.
void EquipWindow::PointAt(Ptr<ItemData> item) {
    if (const int row = GetItems().IndexOf(item); row != -1) select_ = row;
    ScrollUpdate(GetItems().Size(), SHOW_EQUIP_H);
}

// ---- Keys

SubForm::SoftLabels EquipWindow::Labels() const {
    const bool isPet = GetChosen() && GetAnimalOf(*GetChosen()) != -1;
    return {isPet ? AppData::SOFT_SYOUSAI : AppData::SOFT_NONE, AppData::SOFT_MODORU};
}

void EquipWindow::Step() {
    // dialog_ is emptied before the handler runs, so one answer can't count twice. No key is read
    // for the list in this step.
    if (dialog_) return TakeOverFrom(std::exchange(dialog_, nullptr));
    ScrollControl(GetItems().Size(), SHOW_EQUIP_H);
    if (TurnPage(Character::EQUIP_END)) {
        select_ = scrollValue_ = 0;
        PointAt(chara_.GetEquip(page_));
    }
    const Ptr<ItemData> item = GetChosen();
    // A refusal lasts 20 steps or until the cursor leaves the item, whichever comes first.
    if (refused_ && (refused_ != item || --refusalLeft_ == 0)) refused_ = nullptr;

    // Selecting in an empty list has nothing to choose and closes the window like the back key.
    const bool selected = CheckSelect();
    if (selected && item) {
        Choose(*item);
    } else if (selected || CheckBack()) {
        Pop();
    } else if (apdat_->IsPushSoftLabel(AppData::SOFT_SYOUSAI) && item && GetAnimalOf(*item) != -1) {
        dialog_ = Open(MakeRef<AnimalWindow>(apdat_->GetAnimalList(), GetAnimalOf(*item)));
    }
}

// Two kinds of child end here. After the animals the cursor moves to the item of the one last
// shown; otherwise it was the question from Choose, where 0 is the first button, yes. Other
// results change nothing.
void EquipWindow::TakeOverFrom(const Ref<SubForm>& closed) {
    if (const Ref<AnimalWindow> animals = closed.As<AnimalWindow>()) {
        PointAt(FindItemOfAnimal(animals->GetShown().id_));
    } else if (closed->result_ == 0) {
        Buy(*GetChosen());
        PutOn(*GetChosen());
    }
}

// The order of the tests matters. Sex comes first, so no one is asked to buy what they can't wear;
// worn comes before stock, so an item that is worn with 2 more in stock is taken off and not put
// on again.
void EquipWindow::Choose(ItemData& item) {
    if (!SuitsSex(item)) {
        refused_ = &item;
        refusalLeft_ = REFUSAL_FRAMES;
    } else if (IsWorn(item)) {
        chara_.SetEquip(page_, -1);
    } else if (item.stock_ >= 1) {
        PutOn(item);
    } else if (IsOnSale(item) && CheckPrice(item.price_)) {
        Push(LT("<0>を<br>購入して装備します", item.name_), BUTTONSTR_HAI_IIE);
    }
}

void EquipWindow::PutOn(const ItemData& item) {
    chara_.SetEquip(page_, item.id_);
    Pop();
}

// ---- The picture

void EquipWindow::Paint(Graphics& g) {
    const Inside box(
        DrawWindow(g, 218, 190, "装備の変更", 8, 30, 21, WNDFLAG_BOX, page_, Character::EQUIP_END));
    const int rows = GetItems().Size();
    DrawScroll(g, box.wnd, rows, SHOW_EQUIP_H, 0, GameView::VALUE_SELECT);
    DrawHeader(g, box);
    for (int row = scrollValue_; row < GetRowsEnd(rows, SHOW_EQUIP_H); ++row) DrawItem(g, box, row);
    if (const Ptr<ItemData> item = GetChosen()) {
        DrawEquipItemSpeck(g, box.wnd, box.bottom - 21, *item);
        DrawFooter(g, box, *item);
    } else {
        Pen(g, Pen::ABSENT).Center("装備品がありません", CENTER, box.top + 7);
        DrawEquipItemSpeck(g, box.wnd, box.bottom - 21);
    }
}

void EquipWindow::DrawHeader(Graphics& g, const Inside& box) const {
    DrawWithPet(g, box.left + 23, box.top + 1, chara_, loopCounter_);
    const Pen label(g, Pen::LABEL, Pen::SMALL);
    const int y = box.Header(), bonusEnd = box.right - (Jp() ? 54 : 44);
    label.Left(Character::EQUIPNAME_LONG2[page_], box.left + 46, y);
    if (page_ == Character::EQUIP_ARMS) label.Right("攻撃力", bonusEnd, y);
    if (page_ == Character::EQUIP_ARMOR) label.Right("防御力", bonusEnd, y);
    label.Right("残り", box.right - 10, y);
}

void EquipWindow::DrawItem(Graphics& g, const Inside& box, int row) const {
    const ItemData& item = *GetItems().ElementAt(row);
    const int y = box.top + 7 + 16 * (row - scrollValue_);
    const int nameX = box.left + 40, barWidth = box.right - box.left - 48;
    if (IsWorn(item)) {
        Pen(g, WORN_MARK, Pen::SMALL).Left("E", box.left + 10, y);
        g.FillRect(nameX - 1, y - 1, barWidth, 14, WORN_BAR);
    }
    const Pen plain = DrawRow(g, row, nameX - 1, y, barWidth, true);
    // Stock decides, not wear: a worn item with 0 in stock is faded as well.
    const Pen pen = item.stock_ < 1 || !SuitsSex(item) ? plain.In(Pen::ABSENT) : plain;
    DrawIcon(g, box.left + 20, y - 1, item.GetIcon());

    constexpr std::array<int, Character::EQUIP_END> NAME_WIDTHS = {96, 84, 96, 130};
    pen.Left(item.name_, nameX, y, NAME_WIDTHS.at(static_cast<size_t>(page_)));
    DrawMainBonus(pen, item, box.right, y);
    pen.Right(LT("<0>個", item.stock_), box.right - 10, y);
    if (row == select_) DrawRowFinger(g, box, y);
}

/// Weapons attack and clothes defend; hats are good for this or that.
void EquipWindow::DrawMainBonus(const Pen& pen, const ItemData& item, int right, int y) const {
    const Ints& bonuses = item.equipStatus_;
    const int end = right - (Jp() ? 60 : 46);
    if (page_ == Character::EQUIP_ARMS) {
        pen.Right(std::to_string(bonuses[Character::STATUS_OFFENSE]), end, y);
    } else if (page_ == Character::EQUIP_ARMOR && bonuses[Character::STATUS_DEFENSE] != 0) {
        pen.Right(std::to_string(bonuses[Character::STATUS_DEFENSE]), end, y);
    } else if (page_ == Character::EQUIP_HELM) {
        for (int status = 0; status < Character::STATUS_END; ++status) {
            if (bonuses[status] == 0) continue;
            pen.In(Pen::LABEL).Right(GetStatusLabel(status), right - (Jp() ? 65 : 52), y, 24);
            pen.In(Pen::VALUE).Right(FormatBonus(bonuses[status]), right - (Jp() ? 39 : 32), y);
            return;
        }
    }
}

void EquipWindow::DrawFooter(Graphics& g, const Inside& box, const ItemData& item) const {
    if (refused_) {
        const bool male = chara_.gender_ == Character::GENDER_MALE;
        return DrawHint(g, box, male ? "この装備は女性専用です" : "この装備は男性専用です",
                        Pen::WARNING);
    }
    // A worn item gets its description even at stock 0, since choosing it would take it off and
    // not buy it.
    if (item.stock_ >= 1 || IsWorn(item)) return DrawHint(g, box, item.explain_);

    apdat_->resCom_->DrawSeb(g, box.left + 16, box.bottom + 1, AppData::RESCOM_SEB_SIDE_FUKIDASHI);
    DrawShopkeeper(g, box.left + 4, box.bottom + 19);
    const Pen pen(g, Pen::LABEL);
    if (!IsOnSale(item)) {
        return pen.In(Pen::WARNING).Left("取り扱いしていません。", box.left + 25, box.Footer());
    }
    pen.Left("タッチで購入可能。", box.left + 25, box.Footer());
    pen.In(Pen::VALUE).For(item.price_).Right(YEN(item.price_), box.right - 10, box.Footer());
}

}  // namespace vadrin::form
