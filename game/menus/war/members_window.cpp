/*
 * Lets the player mark who goes to war against one enemy. selectList_ runs parallel to charas_:
 * the mark in a row belongs to the id in the same row, so whatever reorders one must reorder the
 * other. GetMarked turns the marks into ids, and both the limit on leaving and the totals are
 * worked out from its result.
 */
#include "game/menus/war/members_window.h"

#include "framework/render/graphics.h"
#include "game/menus/people/chara_list.h"
#include "game/menus/war/departure.h"
#include "game/menus/windows.h"
#include "game/state/app_data.h"
#include "game/world/war_preparation.h"

namespace vadrin::form {

namespace {

constexpr CharaPage PAGES[] = {CharaPage::BATTLE2, CharaPage::BATTLE, CharaPage::STATUS,
                               CharaPage::EQUIP, CharaPage::SKILL};

}  // namespace

MembersWindow::MembersWindow(const LordData& enemy, const Ints& army)
    : BoxedWindow(TYPE_FORCE_MEMBERS),
      enemy_(enemy),
      charas_(GetCandidates()),
      selectList_(charas_.Length()) {
    // Both groups keep their order from the table, and the result points to the first who isn't in
    // the army. Candidates 3, 5, 8, 9 with the army 8, 5 become 5, 8, 3, 9, and the first two get
    // marks.
    const int* others = std::stable_partition(
        charas_.begin(), charas_.end(), [&](int id) { return AppData::Search(army, id) != -1; });
    std::fill_n(selectList_.begin(), others - charas_.begin(), true);
}

Ints MembersWindow::GetMarked() const {
    Vector<int> marked;
    for (int row = 0; row < charas_.Length(); ++row) {
        if (selectList_[row]) marked.Add(charas_[row]);
    }
    return AppData::IntegerVectorToIntAry(marked);
}

void MembersWindow::Step() {
    ScrollControl(charas_.Length(), SHOW_DISPATCH_H);
    TurnPage(std::size(PAGES));
    if (CheckSelect()) {
        selectList_[select_] = !selectList_[select_];
    } else if (apdat_->IsPushSoftLabel(AppData::SOFT_SORT)) {
        // The marks are handed over together with the list, since they must stay with their people
        // when it is sorted.
        OpenSortMenu(charas_, &selectList_, true);
    } else if (CheckBack()) {
        // Marking isn't limited, so the number is tested only here; an empty selection passes.
        const bool fits = GetMarked().Length() <= GetBattleForceMax(&enemy_);
        fits ? Pop() : Push("参加出来る最大人数を<br>超えています");
    }
}

void MembersWindow::Paint(Graphics& g) {
    const Inside box(DrawWindow(g, 222, 186, "合戦部隊の編成", 10, 24, 21, WNDFLAG_BOX, page_,
                                std::size(PAGES)));
    DrawCharaList(
        g, *this, box.wnd, PAGES[page_],
        {.list = charas_, .showMax = SHOW_DISPATCH_H, .marks = &selectList_, .lord = &enemy_});
    DrawTotals(g, box);
    DrawHint(g, box, "参加する人を選択してください");
}

void MembersWindow::DrawTotals(Graphics& g, const Inside& box) const {
    const Ints marked = GetMarked();
    const int places = GetBattleForceMax(&enemy_), cost = enemy_.GetMarchCost(marked);
    const int y = box.bottom - 16, labelEnd = box.left + (Jp() ? 19 : 37), countEnd = box.left + 95;
    DrawRule(g, box, y - 3);
    for (int x : {labelEnd, countEnd}) {
        g.DrawLine(x, y - 3, x, box.bottom - 2, 1, AppData::COLOR_RULED_LINE);
    }
    const Pen value(g, Pen::VALUE, Pen::SMALL);
    value.In(Pen::LABEL).Left("計", box.left + 6, y, labelEnd - box.left - 8);
    const std::string limit = LT(" / <0> 人", places);
    value.Right(limit, countEnd - 8, y);
    // Placed by the width of the limit to its right, so the two stay side by side however many
    // digits the limit has.
    value.In(marked.Length() > places ? Pen::WARNING : Pen::VALUE)
        .Right(std::to_string(marked.Length()), countEnd - 8 - g.StringWidth(LF(Pen::SMALL), limit),
               y);
    value.For(cost).Right(YEN(cost), box.right - 10, y);
}

}  // namespace vadrin::form
