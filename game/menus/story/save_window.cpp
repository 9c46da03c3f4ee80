/*
 * Saves the game and reports the result, after a question if the slot holds a game that would be
 * lost. OpenSave decides between the two, and ReplaceQuestion opens the SaveWindow on a yes.
 * SaveWindow then passes through Opening, Saving and Done, one way, and changes its text through
 * InitDialog.
 */
#include "game/menus/story/save_window.h"

#include <tuple>

#include "framework/core/log.h"
#include "framework/shell/app/canvas.h"
#include "game/menus/windows.h"
#include "game/state/app_data.h"

namespace vadrin::form {

namespace {

SaveRecord OwnSave() { return {AppData::currentSaveSlot_, false}; }

/// Asks first; the game is saved after a yes.
class ReplaceQuestion final : public DialogWindow {
public:
    explicit ReplaceQuestion(const SaveRecord::Summary& lost)
        : DialogWindow(TYPE_DIALOG, SaveWindow::LossText(SaveWindow::Loss::Saving, lost),
                       BUTTONSTR_HAI_IIE) {
        // Starts on "no", so that a hasty key press doesn't overwrite the other game. The base
        // constructor has set 0.
        select_ = 1;
    }

private:
    void TearDown() override {
        if (result_ == 0) Open(MakeRef<SaveWindow>());
    }
};

}  // namespace

Ref<SubForm> OpenSave() {
    if (!SaveWindow::ReplacesAnotherGame()) return Open(MakeRef<SaveWindow>());
    return Open(MakeRef<ReplaceQuestion>(OwnSave().GetSummary()));
}

bool SaveWindow::ReplacesAnotherGame() {
    using A = AppData;
    if (OwnSave().IsEmpty()) return false;
    const SaveRecord::Summary there = OwnSave().GetSummary();
    const Property& game = *Game().save_;
    const Ints& now = game.ints;
    // A game that was never saved can't own what lies in the slot, whatever its name. The dates
    // compare year first, then month, then week; an equal date doesn't count as further on.
    return now[A::SAVEI_NEVER_SAVED] == 1 ||
           there.name != game.strs[A::SAVES_NAME].value_or("") ||  // all that older saves tell
           std::tie(there.year, there.month, there.week) >
               std::tie(now[A::SAVEI_YEAR], now[A::SAVEI_MONTH], now[A::SAVEI_WEEK]);
}

/// Of the system's words only the reason: the box has no room for the step before it and the paths behind it.
std::string SaveWindow::FailureText(const std::exception& error) {
    // "save: open: disk full [/a/b]" becomes "disk full": first the part from " [" on is cut off,
    // then what stands before the last ": ". Without either mark the text stays whole.
    const std::string_view whole = error.what(), what = whole.substr(0, whole.find(" ["));
    const size_t colon = what.rfind(": ");
    const std::string reason(colon == what.npos ? what : what.substr(colon + 2));
    return LT("セーブに失敗しました【") + std::to_string(AppData::GetInstance()->saveLine_) +
           LT("】") + "<br>" + reason;
}

std::string SaveWindow::LossText(Loss by, const SaveRecord::Summary& lost) {
    static const Array<std::string> QUESTIONS{
        "今の里を『<0>』の<br><1>年<2>月<3>週に上書きします",
        "続けると『<0>』<br>（<1>年<2>月<3>週）が消えます",
        "始めると『<0>』<br>（<1>年<2>月<3>週）が消えます",
        "『<0>』のデータ<br>（<1>年<2>月<3>週）を削除します"};
    const std::string date = std::to_string(lost.year + 1) + "\t" + std::to_string(lost.month + 1) +
                             "\t" + std::to_string(lost.week + 1);
    // The questions have to stand in the order of Loss, whose value is the index. Name, year,
    // month and week fill <0> to <3>.
    return LT(QUESTIONS[int(by)], lost.name + "\t" + date);
}

void SaveWindow::SetUp() {
    InitDialog("ゲームセーブ中", "");
    phase_ = Phase::Opening;
}

void SaveWindow::Step() {
    switch (phase_) {
        // SaveGame holds up the update, so this step just passes, to let the text be painted
        // before it.
        case Phase::Opening: phase_ = Phase::Saving; break;
        case Phase::Saving:
            try {
                apdat_->SaveGame();
                InitDialog("ゲームセーブ完了", "");
            } catch (const std::exception& error) {
                Log::Always(std::string("save: ") + error.what());
                InitDialog(FailureText(error), "");
            }
            // Reached after a failure too; otherwise the window would save again at the next step
            // and could not be closed.
            phase_ = Phase::Done;
            break;
        case Phase::Done:
            // Asks for the key itself and not CheckSelectKey, so that skipping doesn't sweep the
            // result away.
            if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) Pop();
            break;
    }
}

}  // namespace vadrin::form
