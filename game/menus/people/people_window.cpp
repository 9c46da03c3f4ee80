/*
 * Runs the list of villagers as a window, both for looking people up and for choosing one whose
 * index goes back to the caller. Step first takes over from a child window that has closed, then
 * moves the cursor and the pages, and last opens or closes windows. The cursor is select_, joined
 * by slot_ on the page of slots; keys, touches and returning children write these two, and Paint
 * draws from them through DrawCharaList.
 */
#include "game/menus/people/people_window.h"

#include <utility>

#include "framework/render/graphics.h"
#include "game/menus/people/equip_window.h"
#include "game/menus/people/person_figures.h"
#include "game/menus/people/person_window.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/digits.h"

namespace vadrin::form {
namespace {

constexpr int LAST_SLOT = Character::EQUIP_END - 1;

Array<CharaPage> GetPages(PeopleFor purpose) {
    using enum CharaPage;
    switch (purpose) {
        case PeopleFor::TRAINING: return {TRAINING, STATUS, EQUIP, SKILL};
        case PeopleFor::EQUIPMENT: return {STATUS, EQUIPCHANGE, SKILL};
        default: return {STATUS, EQUIP, SKILL};
    }
}

}  // namespace

Ref<SubForm> OpenPeople(PeopleFor purpose) { return Open(MakeRef<PeopleWindow>(purpose)); }

Ref<SubForm> OpenTakeList(const Ints& charas, int select) {
    return Open(MakeRef<PeopleWindow>(charas, select));
}

PeopleWindow::PeopleWindow(PeopleFor purpose)
    : BoxedWindow(TYPE_CHARALIST),
      purpose_(purpose),
      pages_(GetPages(purpose)),
      list_(ListVillagers()) {
    page_ = AppData::Search(pages_, CharaPage::EQUIPCHANGE, 0);
}

PeopleWindow::PeopleWindow(const Ints& candidates, int select)
    : BoxedWindow(TYPE_TAKECHARA),
      pages_(GetPages(purpose_)),
      candidates_(candidates),
      list_(candidates) {
    select_ = AppData::Clamp(select, 0, list_.Length() - 1);
    ScrollUpdate(list_.Length(), SHOW_CHARALIST_H);
}

// ---- Keys and touches

void PeopleWindow::Step() {
    if (dialog_ && !TakeOverFrom(*std::exchange(dialog_, nullptr))) {
        Pop();
        return;
    }
    ScrollControl(list_.Length(), SHOW_CHARALIST_H);
    if (const int step = CheckSideKeys()) MoveSideways(step);

    if (CheckSelect()) {
        // Choose reads list_[select_], so an empty list must not get there.
        if (list_.Length() > 0) Choose();
    } else if (CheckBack()) {
        Pop();
    } else if (apdat_->IsPushSoftLabel(AppData::SOFT_SORT)) {
        OpenSortMenu(list_);
    }
}

/// The cursor goes where the player has paged to meanwhile.
bool PeopleWindow::TakeOverFrom(const SubForm& closed) {
    if (closed.type_ == TYPE_EQUIP) {
        slot_ = closed.page_;
        return true;
    }
    select_ = closed.page_;
    return closed.result_ != PersonWindow::FOLLOWED;
}

/// The slots lie between the pages to their left and right.
void PeopleWindow::MoveSideways(int step) {
    // Within the slots a step moves the column; past either end it turns the page.
    if (GetPage() == CharaPage::EQUIPCHANGE && slot_ + step >= 0 && slot_ + step <= LAST_SLOT) {
        slot_ += step;
        return;
    }
    // The added length keeps the remainder from going negative: with three pages, -1 from page 0
    // gives (0 - 1 + 3) % 3 = 2.
    page_ = (page_ + step + pages_.Length()) % pages_.Length();
    if (GetPage() == CharaPage::EQUIPCHANGE) slot_ = step > 0 ? 0 : LAST_SLOT;
}

void PeopleWindow::Choose() {
    if (type_ == TYPE_TAKECHARA) {
        // list_ is what the sort menu gets, while candidates_ keeps the caller's order, so the row
        // is turned back into a place in candidates_.
        Pop(AppData::Search(candidates_, list_[select_]));
    } else if (GetPage() == CharaPage::EQUIPCHANGE) {
        dialog_ = Open(MakeRef<EquipWindow>(*apdat_->characters_[list_[select_]], slot_));
    } else {
        dialog_ = Open(MakeRef<PersonWindow>(list_, select_, purpose_ == PeopleFor::TRAINING));
    }
}

TouchValue PeopleWindow::GetTouchValue(int32_t type, int32_t index) {
    switch (type & GameView::VALUE_TYPE) {
        case GameView::VALUE_VALUE1: return slot_;
        // The same packing as in the touch areas: row 3, slot 2 gives 770. The cast makes rows
        // from 128 up negative, and the mask in SetTouchValue brings them back.
        case GameView::VALUE_SELECT_VALUE1: return int{static_cast<int16_t>(select_ << 8 | slot_)};
        default: return BoxedWindow::GetTouchValue(type, index);
    }
}

void PeopleWindow::SetTouchValue(int32_t type, int32_t value) {
    switch (type & GameView::VALUE_TYPE) {
        case GameView::VALUE_SELECT_VALUE1:
            // A row beyond the list leaves select_ as it was, yet the slot is still taken below,
            // held to the last one.
            if (const int row = value >> 8 & 0xFF; row < list_.Length()) select_ = row;
            [[fallthrough]];
        case GameView::VALUE_VALUE1: slot_ = std::min(value & 0xFF, LAST_SLOT); break;
        default: BoxedWindow::SetTouchValue(type, value);
    }
}

// ---- The picture

void PeopleWindow::Paint(Graphics& g) {
    const Inside box(DrawWindow(g, 222, 186,
                                type_ == TYPE_TAKECHARA ? "コピーする村人を選択" : "村人の一覧", 10,
                                24, 21, WNDFLAG_BOX, page_, pages_.Length(), GameView::VALUE_PAGE));
    DrawCharaList(g, *this, box.wnd, GetPage(), {.list = list_, .slot = slot_});
    DrawFooter(g, box);
}

void PeopleWindow::DrawFooter(Graphics& g, const Inside& box) const {
    if (list_.Length() > 0) {
        const Character& chara = *apdat_->characters_[list_[select_]];
        if (GetPage() == CharaPage::EQUIPCHANGE) return DrawWearer(g, box, chara);
        // Someone without a skill falls through to the general hint.
        if (GetPage() == CharaPage::SKILL && chara.GetSkill()) {
            return DrawSkillHint(g, box.wnd, *chara.GetSkill());
        }
    }
    DrawHint(g, box, type_ == TYPE_TAKECHARA ? "タッチでコピーします" : "タッチで詳細を見ます");
}

/// Sword or bow? The better of the two values stands out.
void PeopleWindow::DrawWearer(Graphics& g, const Inside& box, const Character& chara) {
    Pen(g, Pen::VALUE).Center(chara.name_, box.left + (100 - box.left) / 2 + 5, box.Footer(), 72);
    // With equal values both count as best and both get the same style of digits.
    const int best =
        std::max(chara.GetStatus(Character::STATUS_STR), chara.GetStatus(Character::STATUS_SHT));
    int field = 0;
    for (int status : {Character::STATUS_STR, Character::STATUS_SHT}) {
        const auto [from, to] = AppData::GetEvenlyDivisionArea(110, box.right - 5, 10, field++, 2);
        const int value = chara.GetStatus(status);
        Pen(g, Pen::LABEL, Pen::SMALL).Left(GetStatusLabel(status), from, box.Footer());
        DrawNumImage(g, value == best ? AppData::RESCOM_SEB_NUM4 : AppData::RESCOM_SEB_NUM6, value,
                     to, box.Footer() + 1, 0, Graphics::ANCHOR_RIGHT);
    }
}

}  // namespace vadrin::form
