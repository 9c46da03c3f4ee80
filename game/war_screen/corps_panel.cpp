/*
 * Shows the player's corps as a grid of tactics with a cursor, and lets him choose what the
 * archers aim at. Open copies the tactics and their users out of the field, so Draw needs nothing
 * from it later. Update then counts frames through opening, shown and closing, and reads the keys
 * only while the panel is shown. Draw paints a growing or shrinking box during the two movements;
 * the contents and their touch areas come only in between. The cursor lives in the panel, but the
 * target of the bows lives in the save data.
 */
#include "game/war_screen/corps_panel.h"

#include "framework/core/graph.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/canvas.h"
#include "game/menus/my_form_base.h"
#include "game/toolkit/frames.h"
#include "game/war_screen/status_bar.h"

namespace vadrin::battle {

namespace {

constexpr int CINFOFRAMELENGTH = 3;  // frames to open or to close
constexpr int WIDTH = 240, HEIGHT = 150, ROW_HEIGHT = 18, SLOT_WIDTH = 26;
constexpr int BOW_TARGETS = 5;  // 0 leaves it to the archers, then the soldier types
constexpr std::string_view LABEL = "10,,+1";

// Wraps around at both ends. Adding count first keeps a step back from 0 positive: Turned(0, -1,
// 5) is 4, and Turned(4, 1, 5) is 0. A step of 0 leaves a value within the range as it is.
int Turned(int value, int by, int count) { return (value + by + count) % count; }
// A reference into the save data, so the choice is written there at once and outlives the panel.
int32_t& BowTarget() { return Game().save_->ints[AppData::SAVEI_BOW_TARGET]; }

void DrawLabel(Graphics& g, std::string_view text, int x, int y, int width) {
    g.DrawString(MyFormBase::LF(LABEL, g, text, width), text, x, y, Graphics::TEXT_ANCHOR,
                 AppData::COLOR_FONT_LIGHTBLUE);
}

void DrawValue(Graphics& g, std::string_view text, int x, int y, int width,
               int anchor = Graphics::TEXT_ANCHOR) {
    g.DrawString(MyFormBase::LF("", g, text, width), text, x, y, anchor, AppData::COLOR_FONT_BLACK);
}

}  // namespace

// Each soldier type fills its own row, in the order of the corps's list, and what lies beyond
// SLOTS is left out. Clearing the slots first keeps tactics of an earlier opening from showing
// through. The user is the first fighter of the player's side who has both the type and the skill;
// one of another type with the same skill does not count.
void CorpsPanel::Open(const Field& field) {
    slots_ = {};
    for (int type : SOLDIER_TYPES) {
        const std::span<const int> tactics = field.CorpsOf(SIDE_PLAYER, type).tactics_.List();
        for (size_t k = 0; k < tactics.size() && k < SLOTS; ++k) {
            Slot& slot = slots_.at(type).at(k);
            slot.skill = Game().skillData_[tactics[k]];
            for (const Ptr<Fighter> fighter : field.troops_.Of(SIDE_PLAYER)) {
                if (fighter->soldierType_ != type || fighter->GetSkill() != slot.skill) continue;
                slot.user = fighter->GetCharacter();
                break;
            }
        }
    }
    column_ = 0;
    row_ = BOW_ROW;
    Change(State::Opening);
}

// Every change of state goes through here, because frame_ must start again from 0 for the
// movements to run their full length.
void CorpsPanel::Change(State state) {
    state_ = state;
    frame_ = 0;
}

void CorpsPanel::Update() {
    if (IsClosed()) return;
    ++frame_;
    if (state_ == State::Shown) return ReadKeys();
    // The third Update of a movement ends it, so frame_ stands at 0, 1 or 2 while the box moves.
    // The full size comes with the next state.
    if (frame_ >= CINFOFRAMELENGTH) Change(state_ == State::Opening ? State::Shown : State::Closed);
}

void CorpsPanel::ReadKeys() {
    if (Game().IsPushSoftLabel(AppData::SOFT_MODORU, Canvas::KEY_SELECT))
        return Change(State::Closing);
    auto axis = [](int less, int more) {
        Canvas& keys = *Canvas::GetInstance();
        return (keys.CheckKeyRepeat(more) ? 1 : 0) - (keys.CheckKeyRepeat(less) ? 1 : 0);
    };
    // The row changes before the sideways step, so a diagonal press already acts in the new row:
    // down and right from row 3 lands on the row of the bows and turns their target by one.
    // Leaving that row puts the column back to 0.
    if (const int down = axis(Canvas::KEY_UP, Canvas::KEY_DOWN); down != 0) {
        if (row_ == BOW_ROW) column_ = 0;
        row_ = Turned(row_, down, BOW_ROW + 1);
    }
    const int right = axis(Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
    if (row_ == BOW_ROW) {
        BowTarget() = Turned(BowTarget(), right, BOW_TARGETS);
    } else {
        column_ = Turned(column_, right, SLOTS);
    }
}

// Takes the low two bytes and drops any flags above them: 0x0203 is column 2, row 3. The masks
// rule out negative numbers, so only the upper ends need a limit before the values index slots_.
void CorpsPanel::SetCursor(int value) {
    column_ = std::min(value >> 8 & 0xFF, SLOTS - 1);
    row_ = std::min(value & 0xFF, BOW_ROW);
}

void CorpsPanel::Draw(Graphics& g, const Layout& layout) const {
    const int width = std::min(WIDTH, layout.width), left = (layout.width - width) / 2;
    const Frame box{left, left + width, std::max(0, (layout.FieldHeight() - HEIGHT) / 2)};
    const int centre = left + width / 2;
    // Meant for a panel that is not closed, since anything but Opening is drawn here as shrinking.
    // The box grows from its centre in both directions, and while it has no width nothing is
    // drawn.
    if (state_ != State::Shown) {
        auto half = [&](int size) {
            const int grown = Graph::Easing(0, size, CINFOFRAMELENGTH, frame_, 80);
            return (state_ == State::Opening ? grown : size - grown) / 2;
        };
        const int middle = box.top + HEIGHT / 2;
        const RenderModeScope veil(g, Graphics::OP_ADD, 220, 35);
        if (half(width) == 0) return;
        return DrawBox(g, centre - half(width), middle - half(HEIGHT), centre + half(width),
                       middle + half(HEIGHT));
    }
    {
        const RenderModeScope veil(g, Graphics::OP_ADD, 230, 25);
        DrawBox(g, box.left, box.top, box.right, box.top + HEIGHT);
    }
    for (int row = 0; row < BOW_ROW; ++row) DrawSlots(g, box, row);

    const int y = box.top + 10 + BOW_ROW * ROW_HEIGHT;
    DrawDetails(g, box, y);
    // The arrow on the line points to the part that the cursor is not in
    g.FillRect(box.left + 2, y + 40, width - 4, 1, AppData::COLOR_RULED_LINE);
    const int bob = frame_ / 5 % 2;
    Game().resCom_->DrawSebAnchor(g, centre, row_ == BOW_ROW ? y + 39 - bob : y + 41 + bob,
                                  AppData::RESCOM_SEB_MINI_ARW, row_ == BOW_ROW ? 2 : 3,
                                  Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    DrawBowTarget(g, box, y + 49);
}

void CorpsPanel::DrawSlots(Graphics& g, const Frame& box, int row) const {
    // The outer slots catch touches well beyond the panel
    constexpr int BEYOND_X = 50, BEYOND_Y = 20;
    ResourceManager& common = *Game().resCom_;
    const int y = box.top + 10 + row * ROW_HEIGHT;
    // The slots are counted from the right edge: with box.right at 240, column 5 ends at 230 and
    // column 0 at 100.
    auto slotEnd = [&](int column) { return box.right - (SLOTS - 1 - column) * SLOT_WIDTH - 10; };
    Game().resBattle_->DrawSeb(g, box.left + 15, y + 12, AppData::RESBATTLE_SEB_WAR_CHARA, 2 * row);
    DrawLabel(g, LordData::SOLDIERTYPENAMES[row], box.left + 30, y, 40);

    for (int column = 0; column < SLOTS; ++column) {
        const int end = slotEnd(column);
        if (row == row_ && column == column_)
            g.FillRect(end - 29, y - 2, 16, 16, AppData::COLOR_SELECT_BG);
        common.DrawSebAnchor(g, end - 14, y - 1, AppData::RESCOM_SEB_ICON_EMPTY, 0,
                             Graphics::ANCHOR_RIGHT);
        if (const Ptr<SkillData> skill = slots_.at(row).at(column).skill) {
            common.DrawSebAnchor(g, end - 14, y - 1, AppData::RESCOM_SEB_ICON, skill->icon_,
                                 Graphics::ANCHOR_RIGHT);
        }
        // The areas run from end - 34 to end - 8, where that of the next column begins, so no gap
        // is left between them; rows overlap by two pixels. In the top left corner the area grows
        // to 76 by 40. Empty slots take touches too.
        const int before = column == 0 ? BEYOND_X : 0, after = column == SLOTS - 1 ? BEYOND_X : 0;
        const int above = row == 0 ? BEYOND_Y : 0, below = row == BOW_ROW - 1 ? BEYOND_Y : 0;
        GameView::AddTouch(g, GameView::ID_OVER, end - 34 - before, y - 4 - above,
                           SLOT_WIDTH + before + after, ROW_HEIGHT + 2 + above + below,
                           GameView::VALUE_CORPSINFO | column << 8 | row);
    }
    if (row == row_) common.DrawSeb(g, slotEnd(column_) - 6, y + 5, AppData::RESCOM_SEB_FINGER_L);
}

void CorpsPanel::DrawDetails(Graphics& g, const Frame& box, int y) const {
    DrawLabel(g, "技能", box.left + 10, y + 4, 28);
    DrawLabel(g, "使用者", box.left + 103, y + 4, 32);
    DrawLabel(g, "効果", box.left + 10, y + 22, 28);
    if (row_ == BOW_ROW) return;
    const Slot& slot = slots_.at(row_).at(column_);
    if (!slot.skill) return;
    DrawValue(g, slot.skill->name_, box.left + 38, y + 4, 63);
    DrawValue(g, slot.skill->explain_, (box.left + 34 + box.right) / 2, y + 22,
              box.right - box.left - 44, Graphics::ANCHOR_CENTER);
    DrawBust(g, *slot.user, box.left + 150, y + 16, 24);
    DrawValue(g, slot.user->name_, box.left + 165, y + 4, AppData::CHARA_NAME_WIDTH);
}

void CorpsPanel::DrawBowTarget(Graphics& g, const Frame& box, int y) const {
    const int width = MyFormBase::Jp() ? 50 : 60, centre = box.right - 61, target = BowTarget();
    const int left = centre - width / 2;
    DrawLabel(g, "弓矢の攻撃対象", box.left + 10, y, left - box.left - 30);
    if (row_ == BOW_ROW) g.FillRect(left, y - 1, width + 2, 14, AppData::COLOR_COMMAND_BG);
    g.SetColor(row_ == BOW_ROW ? AppData::COLOR_COMMAND_TEXT : AppData::COLOR_FONT_BLACK);
    if (target == 0) {
        g.DrawString("おまかせ", centre, y, Graphics::ANCHOR_CENTER);
    } else {
        g.DrawString(MyFormBase::LF("10,+3,+1"), LordData::SOLDIERTYPENAMES[target - 1], left, y);
        // The same pictures as in the rows above, ten frames further on: soldier type 0 has frame
        // 0 there, and here, as target 1, frame 10.
        Game().resBattle_->DrawSeb(g, left + width - 11, y + 14, AppData::RESBATTLE_SEB_WAR_CHARA,
                                   2 * target + 8);
    }

    const Seb& arrows = *Game().resCom_->seb[AppData::RESCOM_SEB_BARW];
    const int bob = frame_ / 5 % 4;
    // The touch carries the finished target, not a step: at target 0 the left arrow holds 4 and
    // the right one 1. The extended value names the row of the bows, in the form that SetCursor
    // reads. The wide margin changes sides with the direction.
    auto arrow = [&](int id, int x, int frame, int by) {
        TouchOption* option = TouchOption::Create()
                                  ->Margin(by < 0 ? 50 : 5, by < 0 ? 5 : 50, 20, 20)
                                  ->ExtendValues(GameView::VALUE_CORPSINFO | BOW_ROW);
        GameView::AddTouch(g, id, x, y + 6, arrows, frame,
                           GameView::VALUE_BOW_TARGET | Turned(target, by, BOW_TARGETS), option);
    };
    arrow(GameView::ID_ARROW_LEFT, left - 7 - bob, 3, -1);
    arrow(GameView::ID_ARROW_RIGHT, left + width + 5 + bob, 1, 1);
}

}  // namespace vadrin::battle
