// More soldiers for the general's army. The player pays, watches them train, and sees their number rise; until it has,
// the window can't be left.
#include "framework/core/graph.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "game/menus/boxed_window.h"
#include "game/menus/people/person_figures.h"
#include "game/menus/windows.h"
#include "game/screen/game_form.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/digits.h"
#include "game/toolkit/figures.h"
#include "game/toolkit/gauges.h"

namespace vadrin::form {

namespace {

/// The cursor is the soldier type.
class StrengthWindow final : public BoxedWindow {
public:
    StrengthWindow() : BoxedWindow(TYPE_SOLDIER_POWERUP) {}

private:
    // The phases run in a circle: Buy leads to TRAINING, Step goes on to COUNTING after
    // PRACTICE_LENGTH, and Count returns to CHOOSING once the player has confirmed. Back is asked
    // for only in CHOOSING.
    enum class Phase { CHOOSING, TRAINING, COUNTING };

    static constexpr int TYPES = LordData::SOLDIERTYPE_END;
    // Frames of COUNTING that pass before the first soldier is added.
    static constexpr int COUNT_FROM = 30;

    LordData& Army() const { return *apdat_->lordGeneral_; }
    bool IsOpen(int type) const {
        // The flags of the corps lie one after another in the save data, in the order of the
        // soldier types; the marks in NewMark are laid out in the same way.
        return apdat_->save_->ints[AppData::SAVEI_CORPS_SWORD + type] == 1;
    }
    bool IsFull(int type) const {
        return Army().GetSoldierPowerMax(type) >= Army().GetSoldierPowerMaxLimit();
    }
    // Returns a reference, so that the same lookup serves for reading a mark and for clearing it.
    int& NewMark(int type) const {
        return apdat_->save_->ints[AppData::SAVEI_CORPS_SWORD_NEW + type];
    }
    void ClearNewMarks() {
        for (int type = 0; type < TYPES; ++type) NewMark(type) = 0;
    }

    void SetUp() override { apdat_->ExecEventOnce(AppData::EVENT_EXPL_SOLDIERUP); }

    SoftLabels Labels() const override {
        // Outside CHOOSING both labels are blank, in keeping with Step, which then handles neither
        // help nor back.
        if (phase_ != Phase::CHOOSING) return {AppData::SOFT_NONE, AppData::SOFT_NONE};
        return {IsOpen(select_) ? AppData::SOFT_HELP : AppData::SOFT_NONE, AppData::SOFT_MODORU};
    }

    // Each phase measures its length from its own start, so the frame has to go back to 0 together
    // with the change.
    void Enter(Phase phase) {
        phase_ = phase;
        frame_ = 0;
    }

    void Step() override {
        frame_ = Next(frame_);
        if (phase_ == Phase::CHOOSING) {
            Choose();
        } else if (phase_ == Phase::COUNTING) {
            Count();
        } else if (frame_ >= PRACTICE_LENGTH) {
            Enter(Phase::COUNTING);
            // Set only now: during the training toAdd_ is still 0, and the army's number hasn't
            // changed yet.
            toAdd_ = LordData::SOLDIER_ADD;
            apdat_->PlaySe(AppData::RESSOUND_SND_SE01);
        }
    }

    void Choose() {
        ScrollControl(TYPES, TYPES);
        if (CheckSelect()) {
            // Selecting a corps that is closed or full does nothing.
            if (IsOpen(select_) && !IsFull(select_)) Buy();
        } else if (CheckBack()) {
            ClearNewMarks();
            Pop();
        } else if (apdat_->IsPushSoftLabel(AppData::SOFT_HELP)) {
            // The events that explain the corps are numbered in the order of the types, so the
            // cursor picks one directly.
            apdat_->ExecEvent(AppData::EVENT_EXPL_CORPS_SWORD + select_);
        }
    }

    void Buy() {
        const int price = Army().GetSoldierUpCost(select_);
        // A refusal leaves everything as it was. Past this point the money is taken at once,
        // though the soldiers are added only in COUNTING.
        if (!CheckPrice(price)) return;
        apdat_->SubMoney(price, AppData::REPORT_BATTLE);
        ClearNewMarks();
        // He needs no hint any more
        int& hinted = apdat_->eventNum_[AppData::EVENT_LOSE_SOLDIERUP];
        // Raises a count of 0 to 1, but leaves a higher one alone: 3 stays 3.
        hinted = std::max(hinted, 1);
        Enter(Phase::TRAINING);
    }

    void Count() {
        // After the pause one soldier moves over in each step, from toAdd_ to the army, so the two
        // together stay the same until all have been added.
        if (toAdd_ > 0 && frame_ >= COUNT_FROM) {
            --toAdd_;
            ++Army().soldierAddition_[select_];
        }
        if (toAdd_ > 0) return;
        apdat_->resCom_->seb[AppData::RESCOM_SEB_PUSH]->Frame();
        // With all of them added, the window waits here for the player to confirm.
        if (!CheckSelect()) return;
        // Counts purchases, not soldiers: one for each round, however many were added in it.
        ++Army().soldierUpCount_[select_];
        Enter(Phase::CHOOSING);
        if (apdat_->frmGame_->CheckWorldMode()) {  // its panel shows the army
            GameForm::ResetOffscreenWorld();
            formMan_->DrawAllForms();
        }
    }

    // ---- The picture

    void Paint(Graphics& g) override {
        const Inside box(DrawWindow(g, 218, 131, "兵力の増強", 8, 8, 21, WNDFLAG_BOX));
        DrawSoldier(g, box.left + 7, box.top + 7);
        if (phase_ == Phase::TRAINING) {
            DrawTraining(g, box);
        } else {
            for (int type = 0; type < TYPES; ++type) DrawCorps(g, box, type);
        }
        if (phase_ == Phase::COUNTING && toAdd_ == 0) {
            // Below the box: the last row reaches into the usual corner
            apdat_->resCom_->DrawSeb(g, box.right - 10, box.bottom + 16, AppData::RESCOM_SEB_PUSH);
        }
        if (phase_ != Phase::CHOOSING) {
            GameView::AddTouch(GameView::ID_DLGCMD);
            return;
        }
        DrawHint(g, box,
                 IsFull(select_)   ? "これ以上増やせません"
                 : IsOpen(select_) ? "タッチで兵力を増強します"
                                   : "この部隊はまだ運用出来ません");
    }

    void DrawSoldier(Graphics& g, int x, int y) const {
        // Takes the first of the series without a test, so the army needs a series with at least
        // one character for each type the cursor can reach.
        const Character& soldier =
            *Character::seriesTable_[Army().soldiersChara_[select_]].FirstElement();
        apdat_->resGame_->DrawSeb(g, x, y, AppData::RESGAME_SEB_ROOM, 1);
        // Set after the room has been drawn, the clip holds only the figure to an area of 50 by
        // 72, whether it is training or standing ready.
        const ClipScope room(g, x, y, 50, 72);
        if (phase_ == Phase::TRAINING) return DrawPractising(g, x + 18, y + 65, soldier, frame_);
        DrawFigure(g, x + 18, y + 65, soldier, frame_, AppData::MOTION_READY);
    }

    void DrawCorps(Graphics& g, const Inside& box, int type) const {
        const int x = box.left + 64, y = box.top + 9 + 18 * type, width = box.right - 9 - x;
        const int powerX = box.left + (Jp() ? 120 : 135), priceX = box.right - 10;
        // The cursor is lit only while there is something to choose. During COUNTING the rows are
        // still drawn, but without highlight, touch area or price.
        const bool choosing = phase_ == Phase::CHOOSING, lit = choosing && type == select_;
        if (lit) g.FillRect(x, y, width, 14, AppData::COLOR_SELECT_BG);
        if (choosing) {
            GameView::AddTouch(g, GameView::ID_DLGCMD, x, y, width, 14,
                               GameView::VALUE_SELECT | type,
                               TouchOption::Create(TouchOption::FLAG_MARKER));
        }
        const Pen pen(g,
                      !IsOpen(type) ? Pen::ABSENT
                      : lit         ? AppData::COLOR_SELECT_TEXT
                                    : Pen::VALUE,
                      Pen::SMALL);
        pen.Left(LordData::SOLDIERTYPENAMES[type], x + 1, y + 1, 42);
        if (!IsOpen(type)) {
            pen.Right("運用不可", priceX, y + 1);
        } else {
            DrawForceNum(g, Army().GetSoldierPowerMax(type), powerX, y + 1, Graphics::ANCHOR_RIGHT);
            const int price = Army().GetSoldierUpCost(type);
            if (choosing && !IsFull(type)) pen.For(price).Right(YEN(price), priceX, y + 1);
        }
        // toAdd_ is above 0 only in COUNTING. What is left to add appears beside the power from
        // frame 4 on, sliding in, and falls by one whenever the power rises by one soldier.
        if (type == select_ && toAdd_ > 0 && frame_ >= 4) {
            DrawNumImage(g, AppData::RESCOM_SEB_NUM11, ";", toAdd_, "",
                         powerX + 2 + Graph::Easing(0, 5, 3, frame_ - 4, 80), y + 2);
        }
        ResourceManager& common = *apdat_->resCom_;
        if (lit) common.DrawSeb(g, box.right, y + 6, AppData::RESCOM_SEB_FINGER_L);
        // Drawn last, so that the mark lies on top of the row and its highlight.
        if (NewMark(type) == 1) common.DrawSeb(g, x - 5, y - 5, AppData::RESCOM_SEB_NEW);
    }

    void DrawTraining(Graphics& g, const Inside& box) const {
        constexpr int32_t TRAINING_TEXT = 0xFF3C6464;
        // The middle of the space beside the soldier, from box.left + 55 to the right edge: with
        // edges at 10 and 230 it is 295 / 2 = 147, not 120.
        const int center = (box.left + box.right + 55) / 2, y = box.top + 59;
        const Pen pen(g, Pen::VALUE, "11,,+1");
        pen.In(TRAINING_TEXT)
            .Center(LT("<0>の増強中", LordData::SOLDIERTYPENAMES[select_]), center, box.top + 34);
        DrawPracticeGauge(g, pen, box.left + 85, box.right - box.left - 115, center, y, frame_);
    }

    Phase phase_ = Phase::CHOOSING;
    int toAdd_ = 0;  // of what was bought
};

}  // namespace

Ref<SubForm> OpenSoldierPowerUp() { return Open(MakeRef<StrengthWindow>()); }

}  // namespace vadrin::form
