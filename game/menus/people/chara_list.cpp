/*
 * Draws a scrolling table of characters whose columns depend on the page, and registers the touch
 * areas that belong to it. DrawCharaList builds a PagePainter for a single call, and its Paint
 * goes from scroll bar and header through the visible rows to the cursor. Horizontal positions
 * hang from the left and right edges of the box, with two sets of offsets for the two kinds of
 * script. The painter reads the window's selection and scroll position and changes neither. Beside
 * it, one helper sorts a list of character ids in place and another gathers the villagers.
 */
#include "game/menus/people/chara_list.h"

#include <algorithm>

#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "game/menus/people/person_figures.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/digits.h"
#include "game/toolkit/figures.h"
#include "game/toolkit/pen.h"
#include "game/toolkit/sprites.h"

namespace vadrin::form {
namespace {

constexpr int ROW_STEP = 16, ROW_HEIGHT = 14;
constexpr int NAME_X = 50, NAME_WIDTH = 72;
constexpr int SLOT_STEP = 18, SLOT_SIZE = 16;
constexpr char TINY[] = "8,,+2";

/// A column of numbers: its value, and where it ends from the left of the box. Latin names are longer, and Latin
/// digits narrower.
struct Column {
    // Serves both as the argument of GetStatus and as the index into the tables of names, so a
    // heading and its numbers come from one entry.
    int status;
    int japanese, latin;
};
constexpr Column STATUS_COLUMNS[] = {{Character::STATUS_HP, 102, 114},
                                     {Character::STATUS_STR, 132, 140},
                                     {Character::STATUS_SHT, 162, 166},
                                     {Character::STATUS_WRK, 192, 192}};
constexpr Column EQUIP_COLUMNS[] = {{Character::STATUS_OFFENSE, 100, 109},
                                    {Character::STATUS_DEFENSE, 125, 130}};
constexpr Column BATTLE_COLUMNS[] = {{Character::STATUS_HP, 107, 112},
                                     {Character::STATUS_OFFENSE, 132, 134},
                                     {Character::STATUS_DEFENSE, 157, 156}};
constexpr Column CHANGE_COLUMNS[] = {{Character::STATUS_HP, 70, 70},
                                     {Character::STATUS_OFFENSE, 94, 94},
                                     {Character::STATUS_DEFENSE, 118, 118}};

/// One picture of one page.
class PagePainter {
public:
    PagePainter(Graphics& g, const SubForm& window, const MyFormBase::Window& wnd, CharaPage page,
                const CharaRows& rows)
        : g_(g),
          window_(window),
          wnd_(wnd),
          page_(page),
          rows_(rows),
          left_(wnd[MyFormBase::WNDRET_BOX_LEFT]),
          right_(wnd[MyFormBase::WNDRET_BOX_RIGHT]),
          top_(wnd[MyFormBase::WNDRET_BOX_TOP]) {}

    void Paint() {
        DrawScrollBar();
        DrawHeader(MyFormBase::GetBoxHeaderY(top_));
        // The end is exclusive. With 10 people, scrollValue_ 4 and showMax 8 it is min(10, 12) =
        // 10, so rows 4 to 9 are drawn and no index runs past the list.
        const int end = std::min(rows_.list.Length(), window_.scrollValue_ + rows_.showMax);
        for (int row = window_.scrollValue_; row < end; ++row) DrawRow(row);
        if (window_.select_ >= window_.scrollValue_ && window_.select_ < end) DrawCursor();
    }

private:
    bool ChangesEquipment() const { return page_ == CharaPage::EQUIPCHANGE; }
    int GetY(int row) const { return top_ + 9 + ROW_STEP * (row - window_.scrollValue_); }
    int GetX(const Column& column) const { return left_ + (jp_ ? column.japanese : column.latin); }
    // The page of slots spaces them 18 apart, the page that merely shows them 15. Either way slot
    // 3 starts at right_ - 21: 75 - 54 on the one, 66 - 45 on the other.
    int GetSlotX(int slot) const {
        return ChangesEquipment() ? right_ - 75 + SLOT_STEP * slot : right_ - 66 + 15 * slot;
    }

    // The span points into the constant tables above and so stays valid after the return. Pages
    // without number columns get an empty one, and the loops over it in DrawHeader and DrawRow do
    // nothing.
    std::span<const Column> GetColumns() const {
        switch (page_) {
            case CharaPage::STATUS: return STATUS_COLUMNS;
            case CharaPage::EQUIP: return EQUIP_COLUMNS;
            case CharaPage::BATTLE: return BATTLE_COLUMNS;
            case CharaPage::EQUIPCHANGE: return CHANGE_COLUMNS;
            default: return {};
        }
    }

    void DrawScrollBar() {
        const int rows = rows_.list.Length();
        if (!ChangesEquipment()) {
            return SubForm::DrawScroll(g_, wnd_, rows, rows_.showMax, 0, GameView::VALUE_SELECT);
        }
        // This kind leaves the last slot its room
        GameView::AddTouch(g_, GameView::ID_VSCROLLBAR4, right_ + 2, top_ + 1, 3,
                           wnd_[MyFormBase::WNDRET_BOX_BOTTOM] - top_ - 2, GameView::VALUE_SCROLL,
                           TouchOption::Create({rows, rows_.showMax, GameView::VALUE_SELECT}));
    }

    // ---- The header

    void DrawHeader(int y) {
        // The same right edge as the level digits in DrawRow; the two have to move together.
        common_.DrawSebAnchor(g_, left_ + 45, y, AppData::RESCOM_SEB_LEVEL, Graphics::ANCHOR_RIGHT);
        const Pen label(g_, Pen::LABEL, Pen::SMALL);
        for (const Column& column : GetColumns()) {
            // Statuses numbered below STATUS_OFFENSE get their full label, so this relies on the
            // order of those constants. The page of slots takes short names throughout, as its
            // columns lie 24 pixels apart.
            const bool inFull = column.status < Character::STATUS_OFFENSE && !ChangesEquipment();
            const std::string& name =
                inFull ? GetStatusLabel(column.status) : Character::STATUSNAME_OMIT2[column.status];
            label.Right(jp_ ? StringUtil::Trim(name) : name, GetX(column), y);
        }
        switch (page_) {
            case CharaPage::EQUIP:
            case CharaPage::EQUIPCHANGE: return DrawSlotLetters(y);
            case CharaPage::SKILL: return label.Right("習得技能", right_ - (jp_ ? 10 : 24), y);
            case CharaPage::BATTLE: return label.Right("配属", right_ - 10, y);
            case CharaPage::BATTLE2:
                label.Left("配属先", left_ + (jp_ ? 100 : 114), y);
                [[fallthrough]];
            case CharaPage::MISSION:
            case CharaPage::TRAINING: return label.Right("費用", right_ - 10, y);
            default: return;
        }
    }

    void DrawSlotLetters(int y) {
        const int width = GetSlotX(1) - GetSlotX(0);
        for (int slot = 0; slot < Character::EQUIP_END; ++slot) {
            const int x = GetSlotX(slot);
            const bool lit = ChangesEquipment() && slot == rows_.slot;
            if (lit) g_.FillRect(x - 1, y - 1, width, ROW_HEIGHT, AppData::COLOR_SELECT_BG);
            Pen(g_, lit ? AppData::COLOR_SELECT_TEXT : Pen::LABEL, TINY)
                .Center(GetSlotLetter(slot), x + SLOT_SIZE / 2, y, width - 1);
        }
    }

    // ---- The rows

    void DrawRow(int row) {
        const Character& chara = *Game().characters_[rows_.list[row]];
        const int y = GetY(row);
        const bool lit = row == window_.select_;
        if (lit) {
            g_.FillRect(left_ + 29, y - 1, GetBarEnd() - left_ - 29, ROW_HEIGHT,
                        AppData::COLOR_SELECT_BG);
        }
        if (ChangesEquipment()) {
            for (int slot = 0; slot < Character::EQUIP_END; ++slot) {
                // The chosen slot of the selected row is left out here because DrawCursor
                // registers it with a wider margin.
                if (!lit || slot != rows_.slot) AddSlotTouch(GameView::ID_SLIST, row, slot, 0);
            }
        } else {
            GameView::AddTouch(g_, GameView::ID_SLIST, left_ + 9, y - 1, right_ - left_ - 19,
                               ROW_HEIGHT, GameView::VALUE_SELECT | row);
        }
        // marks may be null, hence the test before the index. It goes by row and not by character,
        // so whoever reorders the list has to reorder the marks too.
        DrawBust(chara, y,
                 chara.state_ == Character::STATE_WAR || (rows_.marks && (*rows_.marks)[row]));
        DrawNumImage(g_, AppData::RESCOM_SEB_NUM14, chara.level_, left_ + 45, y + 2, 0,
                     Graphics::ANCHOR_RIGHT);

        const int32_t color = lit ? AppData::COLOR_SELECT_TEXT : AppData::COLOR_FONT_BLACK;
        const Pen pen(g_, color, Pen::SMALL);
        DrawName(pen, chara, y);
        for (const Column& column : GetColumns()) {
            DrawValue(g_, color, std::to_string(chara.GetStatus(column.status)), GetX(column), y);
        }
        DrawOtherColumns(pen, chara, y);
    }

    // The bar ends just before what fills the right side. EQUIP has its first icon at right_ - 66
    // and stops the bar at right_ - 70; BATTLE in Latin lets the corps name run to right_ - 5, so
    // the bar goes on to right_ - 4.
    int GetBarEnd() const {
        if (page_ == CharaPage::EQUIP) return right_ - 70;
        if (ChangesEquipment()) return right_ - 82;
        return right_ - (page_ == CharaPage::BATTLE && !jp_ ? 4 : 9);
    }

    // A marked figure moves 5 pixels to the right to make room for the mark at left_ + 4. The clip
    // is a local that lasts to the end of the method, so the mark is drawn under it as well.
    void DrawBust(const Character& chara, int y, bool marked) {
        constexpr int BUST_HEIGHT = ROW_STEP - 2;  // ends at the chin, so that heads stand apart
        const int end = left_ + (chara.level_ < 10 ? 37 : 30);  // a ponytail would hide a digit
        const ClipScope clip(g_, 0, y - 3, end, BUST_HEIGHT);
        DrawHuman(g_, left_ + (marked ? 22 : 17), y + 13, AppData::RESBODY_BUSTUP, 1, chara.id_);
        if (marked) common_.DrawSeb(g_, left_ + 4, y, AppData::RESCOM_SEB_JOIN, 0);
    }

    /// In full where there is room.
    void DrawName(const Pen& pen, const Character& chara, int y) const {
        if (ChangesEquipment()) return;
        // A full name may reach to left_ + 122, so it needs a page with nothing close on its
        // right. The Latin skill column starts 29 pixels further left than the Japanese one, and
        // there the short form is used.
        const bool full = page_ == CharaPage::MAIN || page_ == CharaPage::MISSION ||
                          page_ == CharaPage::TRAINING || (page_ == CharaPage::SKILL && jp_);
        pen.Left(full ? chara.name_ : chara.omit_, left_ + NAME_X, y, full ? NAME_WIDTH : 42);
    }

    void DrawOtherColumns(const Pen& pen, const Character& chara, int y) {
        const int end = right_ - 10;
        switch (page_) {
            case CharaPage::EQUIP:
            case CharaPage::EQUIPCHANGE: return DrawSlots(chara, y);
            case CharaPage::SKILL: return DrawSkill(pen, chara, y);
            case CharaPage::MISSION: return pen.Right(MyFormBase::YEN(chara.GetCost()), end, y);
            case CharaPage::BATTLE:
                return pen.Right(LordData::SOLDIERTYPENAMES[chara.GetSoldierType()],
                                 jp_ ? end : end + 5, y, 38);
            case CharaPage::BATTLE2:
                DrawCorps(pen, chara.GetSoldierType(), left_ + (jp_ ? 100 : 104), y);
                // BATTLE2 needs rows_.lord to be set, since the price depends on whom they march
                // against.
                return pen.Right(MyFormBase::YEN(chara.GetMarchCost(*rows_.lord)), end, y);
            case CharaPage::TRAINING:
                if (chara.CheckMaxLevel()) return;
                return pen.For(chara.GetLevelUpCost())
                    .Right(MyFormBase::YEN(chara.GetLevelUpCost()), end, y);
            default: return;
        }
    }

    void DrawSlots(const Character& chara, int y) {
        for (int slot = 0; slot < Character::EQUIP_END; ++slot) {
            if (const Ptr<ItemData> item = chara.GetEquip(slot)) {
                DrawIcon(g_, GetSlotX(slot), y - 2, item->GetIcon());
            } else {
                common_.DrawSeb(g_, GetSlotX(slot), y - 2, AppData::RESCOM_SEB_ICON_EMPTY);
            }
        }
    }

    void DrawSkill(const Pen& pen, const Character& chara, int y) {
        const int x = right_ - (jp_ ? 58 : 87);
        const Ptr<SkillData> skill = chara.GetSkill();
        if (!skill) return pen.In(Pen::ABSENT).Left("--------", x, y);
        common_.DrawSeb(g_, x - 20, y - 2, AppData::RESCOM_SEB_ICON, skill->icon_);
        pen.In(Pen::VALUE).Left(skill->name_, x, y, right_ - 9 - x);
    }

    void DrawCorps(const Pen& pen, int type, int x, int y) {
        Game().resBattle_->DrawSeb(g_, x, y + 12, AppData::RESBATTLE_SEB_WAR_CHARA, 2 * type);
        pen.Left(LordData::SOLDIERTYPENAMES[type], x + 10, y, 40);
    }

    /// The first slot answers for the whole left of its row.
    void AddSlotTouch(int id, int row, int slot, int margin) {
        // The area starts at right_ - 77, and this margin stretches it to left_ + 29, where the
        // bar of a selected row begins.
        const int leftMargin = slot == 0 ? right_ - left_ - 106 : margin;
        // Slot 3 ends at right_ - 5, so 5 more pixels take it to the edge of the box, short of the
        // scroll strip at right_ + 2.
        const int rightMargin = slot == Character::EQUIP_END - 1 ? 5 : margin;
        GameView::AddTouch(
            g_, id, GetSlotX(slot) - 2, GetY(row) - 3, SLOT_STEP, SLOT_SIZE,
            GameView::VALUE_SELECT_VALUE1 | row << 8 | slot,
            TouchOption::Create(TouchOption::FLAG_MARKER | TouchOption::FLAG_MIN_PRIORITY)
                ->Margin(leftMargin, rightMargin, margin, margin));
    }

    /// After the rows: the chosen slot is a little easier to hit than its neighbours.
    void DrawCursor() {
        const int y = GetY(window_.select_), x = GetSlotX(rows_.slot);
        if (ChangesEquipment()) {
            g_.DrawRect(x - 1, y - 3, SLOT_SIZE, SLOT_SIZE, AppData::COLOR_SELECT_BG);
            AddSlotTouch(GameView::ID_SLIST2, window_.select_, rows_.slot, 3);
        }
        if (!window_.Active()) return;
        if (ChangesEquipment()) {
            common_.DrawSeb(g_, x + 20, y + 4, AppData::RESCOM_SEB_FINGER_R);
        } else {
            common_.DrawSeb(g_, left_ - 2, y + 6, AppData::RESCOM_SEB_FINGER_R);
        }
    }

    Graphics& g_;
    const SubForm& window_;
    const MyFormBase::Window& wnd_;
    const CharaPage page_;
    const CharaRows& rows_;
    const int left_, right_, top_;
    const bool jp_ = MyFormBase::Jp();
    ResourceManager& common_ = *Game().resCom_;
};

}  // namespace

void DrawCharaList(Graphics& g, const SubForm& window, const MyFormBase::Window& wnd,
                   CharaPage page, const CharaRows& rows) {
    PagePainter(g, window, wnd, page, rows).Paint();
}

// Descending order negates the key instead of turning the sorted list round, which would also turn
// equals round. Values 5, 8, 5 become -5, -8, -5: the 8 comes first and the two fives stay as they
// were.
void SortCharaList(Ints& list, int status, bool ascendingOrder) {
    std::ranges::stable_sort(list, {}, [=](int chara) {
        const int value = Game().characters_[chara]->GetStatus(status);
        return ascendingOrder ? value : -value;
    });
}

// Keeps the order of characters_. guest is compared by address, so it has to point at an element
// of characters_ and not at a copy; null matches nobody. The test for animals applies to the guest
// too, and one who already belongs is listed once.
Ints ListVillagers(const Character* guest) {
    Vector<int> list;
    for (const Character& chara : Game().characters_) {
        const bool belongs = chara.CheckVillage() || &chara == guest;
        if (belongs && chara.type_ != Character::TYPE_ANIMAL) list.Add(chara.id_);
    }
    return {list.begin(), list.end()};
}

}  // namespace vadrin::form
