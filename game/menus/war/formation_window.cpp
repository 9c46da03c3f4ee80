/*
 * Shows an army as a list of rows grouped by soldier type and lets the player shift each member
 * from rank to rank. The constructor flattens the sorted army into rows_, where a row without a
 * member is a heading. Step keeps the cursor on member rows and writes a new rank straight into
 * the Character, so there is nothing to confirm or to undo on leaving. Paint draws from the same
 * rows and the same formation_, and registers touch areas whose values name the character and his
 * next rank.
 */
#include "game/menus/war/formation_window.h"

#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "game/menus/war/departure.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/digits.h"
#include "game/toolkit/figures.h"

namespace vadrin::form {

namespace {

constexpr int FIRST_MEMBER = 1;  // the row below the first heading
constexpr int32_t HEADING_BAND = 0xFFC8F0FF;

/// One rank further left or right. Who has no wish yet (-1) begins in the middle, or at the back.
int NextRank(const Character& member, int step) {
    constexpr int RANKS = Character::FORMATION_END;
    // RANKS is added before the remainder so that a step down can't turn negative. With three
    // ranks, 0 - 1 + 3 = 2 wraps from the first to the last; from -1, a step of 1 gives 0 and a
    // step of -1 gives (-1 - 1 + 3) % 3 = 1.
    return (member.formation_ + step + RANKS) % RANKS;
}

}  // namespace

FormationWindow::FormationWindow(const Ints& army) : BoxedWindow(TYPE_FORMATION) {
    for (int id : SortedBySoldierType(army)) {
        const Ptr<Character> member = Game().characters_[id];
        const int type = member->GetSoldierType();
        // A heading goes in wherever the type differs from the row before, so each type gets a
        // single heading only while the sorting keeps its members together. Types 0, 0, 2 make
        // five rows: heading, member, member, heading, member.
        if (rows_.IsEmpty() || rows_.LastElement().soldierType != type) rows_.Add({type, nullptr});
        rows_.Add({type, member});
    }
}

void FormationWindow::SetUp() {
    select_ = FIRST_MEMBER;
    apdat_->ExecEventOnce(AppData::EVENT_EXPLAIN_FORMATION);
}

// ---- Keys

void FormationWindow::Step() {
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP)) {
        MoveCursor(-1);
    } else if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) {
        MoveCursor(1);
    }
    if (!rows_.ElementAt(select_).member) {  // the scroll bar has left it on a heading
        // In the last visible row it steps back up, as the row below is out of view; anywhere else
        // it steps down. Both ways lead to a member, since a heading is directly followed by one
        // and so never has another heading above it.
        const bool lastInView = select_ == scrollValue_ + SHOW_FORMATION_H - 1;
        select_ += lastInView ? -1 : 1;
    }
    if (const int step = CheckSideKeys()) {
        // The cursor must be on a member by now, which the correction above ensures.
        Character& member = *rows_.ElementAt(select_).member;
        member.formation_ = NextRank(member, step);
    }
    if (CheckBack()) Pop();
}

void FormationWindow::MoveCursor(int step) {
    // Wraps at both ends and passes over headings: a step up from row 1 meets heading 0 and goes
    // on to the last row, which is a member. The loop ends only because there is at least one
    // member.
    do {
        select_ = (select_ + step + rows_.Size()) % rows_.Size();
    } while (!rows_.ElementAt(select_).member);
    ScrollUpdate(rows_.Size(), SHOW_FORMATION_H);
    // The first heading can't be selected, so scrolling to the cursor alone would leave it hidden
    // above row 1.
    if (select_ == FIRST_MEMBER) scrollValue_ = 0;
}

// ---- The picture

void FormationWindow::Paint(Graphics& g) {
    const Inside box = DrawFrame(g, 218, 210, "部隊配置");
    GameView::AddTouch(
        g, GameView::ID_VSCROLLBAR4, box.right + 2, box.top + 1, 3, box.bottom - box.top - 2,
        GameView::VALUE_SCROLL,
        TouchOption::Create({rows_.Size(), SHOW_FORMATION_H, GameView::VALUE_SELECT}));
    apdat_->resCom_->DrawSebAnchor(g, box.left + 45, box.Header(), AppData::RESCOM_SEB_LEVEL, 0,
                                   Graphics::ANCHOR_RIGHT);
    Pen(g, Pen::LABEL, Pen::SMALL).Right("配置箇所", box.right - 13, box.Header());
    for (int row = scrollValue_; row < GetRowsEnd(rows_.Size(), SHOW_FORMATION_H); ++row) {
        // Rows are 20 apart, counted from the first visible one: with scrollValue_ 3, row 5 lies
        // at box.top + 49.
        const int y = box.top + 9 + 20 * (row - scrollValue_);
        if (rows_.ElementAt(row).member) {
            DrawMember(g, box, row, y);
            DrawRanks(g, box, row, y);
        } else {
            DrawHeading(g, box, rows_.ElementAt(row).soldierType, y);
        }
    }
    // On a heading there is nobody to describe, so the footer stays empty.
    if (const Ptr<Character> member = rows_.ElementAt(select_).member) DrawFooter(g, box, *member);
}

void FormationWindow::DrawHeading(Graphics& g, const Inside& box, int soldierType, int y) const {
    g.FillRect(box.left + 5, y - 1, box.Width() - 10, 14, HEADING_BAND);
    for (int x : {CENTER - 38, CENTER + 38}) {
        // Each type takes two frames of the picture, of which the even one is used: type 2 shows
        // frame 4.
        apdat_->resBattle_->DrawSeb(g, x, y + 14, AppData::RESBATTLE_SEB_WAR_CHARA,
                                    2 * soldierType);
    }
    Pen(g, Graphics::BLACK, Pen::SMALL)
        .Center(LordData::SOLDIERTYPENAMES_LONG[soldierType], CENTER, y, 52);
}

void FormationWindow::DrawMember(Graphics& g, const Inside& box, int row, int y) const {
    const Character& member = *rows_.ElementAt(row).member;
    const int width = Jp() ? 66 : 78;
    const Pen pen = DrawRow(g, row, box.left + 9, y, width, false);
    {
        // The clip ends with this block: it trims the portrait to the 16 pixels of its row, but
        // not the level and the name drawn afterwards.
        const ClipScope bust(g, box.left, y - 3, box.Width(), 16);
        toolkit::DrawHuman(g, box.left + 17, y + 13, AppData::RESBODY_BUSTUP, 1, member.id_);
    }
    toolkit::DrawNumImage(g, AppData::RESCOM_SEB_NUM14, member.level_, box.left + 45, y + 2, 0,
                          Graphics::ANCHOR_RIGHT);
    pen.Left(member.omit_, box.left + 50, y, width - 42);
}

void FormationWindow::DrawRanks(Graphics& g, const Inside& box, int row, int y) const {
    const Character& member = *rows_.ElementAt(row).member;
    const int left = box.right - 100, right = box.right - (Jp() ? 45 : 20), lit = Jp() ? 14 : 26;
    for (int rank = 0; rank < Character::FORMATION_END; ++rank) {
        const auto [x0, x1] =
            AppData::GetEvenlyDivisionArea(left, right, 0, rank, Character::FORMATION_END);
        const int center = (x0 + x1) / 2;
        // While formation_ is -1 it equals no rank, and none is lit.
        const bool wished = rank == member.formation_;
        if (wished) g.FillRect(center - lit / 2, y - 1, lit, 14, AppData::COLOR_SELECT_BG);
        Pen(g, wished ? AppData::COLOR_SELECT_TEXT : Pen::VALUE, "8,,+2")
            .Center(Character::FORMATIONNAME[rank], center, y, lit - 1);
    }
    auto wish = [&member](int step) {
        // The rank sits in the low eight bits and the id above them: id 5 going to rank 2 gives 5
        // << 8 | 2 = 1282. NextRank is asked here too, so arrows and keys lead to the same rank.
        return Tv(GameView::VALUE_FORMATION, member.id_ << 8 | NextRank(member, step));
    };
    DrawArrows(g, {left - 6, right + 2, y + 6, row, wish(-1), wish(1)}, 6, 10, 5);
}

void FormationWindow::DrawFooter(Graphics& g, const Inside& box, const Character& member) const {
    const Pen label(g, Pen::LABEL, Pen::SMALL);
    auto status = [&](int which, int x) {
        label.Left(Character::STATUSNAME_2CHARA[which], x, box.Footer(), 28);
        toolkit::DrawNumImage(g, AppData::RESCOM_SEB_NUM6, member.GetStatus(which), x + 50,
                              box.Footer() + 1, 0, Graphics::ANCHOR_RIGHT);
    };
    status(Character::STATUS_HP, box.left);
    status(Character::STATUS_OFFENSE, box.left + 56);
    if (const Ptr<SkillData> skill = member.GetSkill()) {
        apdat_->resCom_->DrawSeb(g, box.left + 117, box.Footer() - 1, AppData::RESCOM_SEB_ICON,
                                 skill->icon_);
        label.In(Pen::VALUE).Left(skill->name_, box.left + 137, box.Footer(), 68);
    }
}

}  // namespace vadrin::form
