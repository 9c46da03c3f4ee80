/*
 * Shows the two saves of one slot as rows and works out which of them the cursor should start on.
 * The state is just the slot and the row; each question makes its SaveRecord objects anew from
 * these. HasOtherWeekly compares the two saves, IsWeeklyAhead adds which is newer, and
 * PointAtLatest sets the row by it, as MoveCursor does after each change of slot. Draw also lays
 * the touch areas, so they follow what is on the screen.
 */
#include "game/startup/slot_view.h"

#include <tuple>

#include "framework/media/resource_manager.h"
#include "framework/render/graphics.h"
#include "framework/shell/app/canvas.h"
#include "framework/text/text_layout.h"
#include "game/menus/my_form_base.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/figures.h"
#include "game/toolkit/frames.h"
#include "game/toolkit/rows.h"

namespace vadrin::form {

namespace {

using Form = MyFormBase;

constexpr int ROW_STEP = 47;
constexpr int32_t DARK = AppData::COLOR_FONT_BLACK, HIGHLIGHT = Graphics::Argb(0xFFC8C8FF);
constexpr int32_t PAPER = Graphics::Argb(0xFFFFFDF0);

int HighlightHeight() { return Form::TH() ? 16 : 14; }

void DrawSummary(Graphics& g, const SaveRecord::Summary& game, int top) {
    TextLayout::Draw(g, game.name, 84, top + 7, AppData::AREA_NAME_WIDTH, 12, DARK, 0,
                     Graphics::TEXT_ANCHOR);
    g.DrawString(Form::LF("10,,+2"), SlotView::DateOf(game), 34, top + 24, Graphics::TEXT_ANCHOR,
                 DARK);
    g.DrawString(Form::YEN(game.money), 201, top + 24, Graphics::ANCHOR_RIGHT, DARK);
}

}  // namespace

std::string SlotView::DateOf(const SaveRecord::Summary& game) {
    // Years, months and weeks count from zero, so 0, 3 and 1 read as year 1, month 4, week 2. The
    // tabs part the values for the three places in the text.
    return Form::LT("<0>年<1>月<2>週", Form::Format(game.year + 1, 2) + "\t" +
                                           Form::Format(game.month + 1, 2) + "\t" +
                                           std::to_string(game.week + 1));
}

SaveRecord SlotView::GetLatest() const {
    const SaveRecord weekly(selectSave_, true);
    // Goes by whether there is a weekly save, not by its age; IsWeeklyAhead is the one that asks
    // which is newer.
    return weekly.IsEmpty() ? SaveRecord(selectSave_, false) : weekly;
}

bool SlotView::HasOtherWeekly() const {
    const SaveRecord weekly(selectSave_, true), own(selectSave_, false);
    // With one side missing there is nothing to compare: a weekly save alone counts as another
    // game, the player's own alone or an empty slot doesn't.
    if (weekly.IsEmpty() || own.IsEmpty()) return !weekly.IsEmpty();
    const SaveRecord::Summary a = weekly.GetSummary(), b = own.GetSummary();
    // A weekly save that is the latest counts even with the same name and date. Money isn't
    // compared.
    return weekly.IsLatest() ||
           std::tie(a.name, a.year, a.month, a.week) != std::tie(b.name, b.year, b.month, b.week);
}

bool SlotView::IsWeeklyAhead() const {
    const SaveRecord own(selectSave_, false);
    // A weekly save can differ and still be the older one; then the player's own is the latest and
    // this is false.
    return HasOtherWeekly() && (own.IsEmpty() || !own.IsLatest());
}

// An empty slot also ends on the manual row, the one that can be touched while empty.
void SlotView::PointAtLatest() { selectSaveType_ = IsWeeklyAhead() ? ROW_AUTO : ROW_MANUAL; }

void SlotView::MoveCursor(Canvas& keys) {
    if (keys.CheckKeyRepeat(Canvas::KEY_LEFT | Canvas::KEY_RIGHT)) {
        // Both keys step forward, and the last slot is followed by the first. The row is chosen
        // anew, since the new slot's saves may be of other ages.
        selectSave_ = (selectSave_ + 1) % SaveRecord::SLOTS;
        PointAtLatest();
    }
    if (keys.CheckKeyRepeat(Canvas::KEY_UP | Canvas::KEY_DOWN)) {
        // With two rows, up and down are the same move. It can reach an empty weekly row, so the
        // record under the cursor may be empty.
        selectSaveType_ = IsOnAuto() ? ROW_MANUAL : ROW_AUTO;
    }
}

void SlotView::Draw(Graphics& g, int top, int frame, bool active) const {
    constexpr int DOORKEEPER = 38;  // the character who stands opposite the guide
    toolkit::DrawWindow(g, 198, 146, top,
                        "セーブスロット " + std::to_string(selectSave_ + 1) + "/" +
                            std::to_string(SaveRecord::SLOTS));
    if (active) DrawPageArrows(g, 34, 203, top + 54, frame);
    DrawHuman(g, 48, top + 94, AppData::RESBODY_WALK_R, 0, DOORKEEPER);
    DrawResident(g, 192, top + 94, AppData::RESRESIDENT_SEB_TALK, 0,
                 Game().characters_[AppData::CHARA_GUIDE]->talk_);
    g.DrawString(IsOnAuto() ? "中断データから再開" : "セーブデータを読込", 120, top + 69,
                 Graphics::ANCHOR_CENTER, AppData::COLOR_FONT_LIGHTBLUE);
    // The rows start at top + 84 and top + 131.
    for (int row : {ROW_AUTO, ROW_MANUAL}) DrawRow(g, row, top + 84 + ROW_STEP * row, active);
    g.FillRect(29, top + 175, 182, 14, PAPER);  // pale writing needs a light ground
    g.DrawString("データを選択してください", 120, top + 176, Graphics::ANCHOR_CENTER,
                 Graphics::GetColorOfRGB(125, 158, 116));
}

void SlotView::DrawRow(Graphics& g, int row, int top, bool active) const {
    ResourceManager& common = *Game().resCom_;
    const bool automatic = row == ROW_AUTO, selected = row == selectSaveType_;
    const SaveRecord record(selectSave_, automatic);
    const bool empty = record.IsEmpty();
    // An empty row has a single line, set near the middle of the box; a filled one moves it up to
    // make room for date and money at top + 24.
    const int line = top + (empty ? 15 : 6);  // of icon and name

    DrawBox(g, 29, top, 210, top + 41);
    // The highlight has to be drawn before the writing that it lies behind. An empty weekly row
    // gets none, even under the cursor.
    if (selected && !empty) toolkit::FillButton(g, {79, line, 94, HighlightHeight()}, HIGHLIGHT);
    if (selected && empty && !automatic)
        toolkit::FillButton(g, {85, line - 1, 82, HighlightHeight()}, HIGHLIGHT);
    common.DrawSeb(g, 39, line, AppData::RESCOM_SEB_SAVELOAD, automatic);
    // Drawn after the box and the icon, so both are dimmed, and before the label, which isn't.
    if (empty && automatic) {  // dim paper under writing that stays clear
        g.FillRect(29, top, 182, 42, Graphics::GetColorOfRGB(0, 0, 0, 128));
        g.FillRect(29, top, 182, 42, Graphics::GetColorOfRGB(245, 215, 160, 96));
    }
    if (empty) {
        g.DrawString(automatic ? "中断データなし" : "空きスロット", 126, line,
                     Graphics::ANCHOR_CENTER, DARK);
    } else {
        DrawSummary(g, record.GetSummary(), top);
    }
    // Only an empty weekly row can't be touched. The row number is put into the value, so the one
    // who handles the touch can tell which row it was.
    if (!empty || !automatic) {
        GameView::AddTouch(g, GameView::ID_DLGSEL, 0, top - 5, 240, 51,
                           GameView::VALUE_SELECT | row);
    }
    if (selected && active)
        common.DrawSeb(g, empty ? 177 : 181, line + 6, AppData::RESCOM_SEB_FINGER_L);
}

}  // namespace vadrin::form
