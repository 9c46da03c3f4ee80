/*
 * Plays one training that has already been paid for: practice, counting up, a message and the wait
 * for a touch. The gains and a possible skill are settled when the window opens, so the phases
 * only present them. The frame counter starts again with each phase, and both step and picture
 * measure their timing by it. The character changes in two places: the level rises when the
 * counting ends, while the values and the skill are written at the closing touch.
 */
#include "game/menus/people/training_window.h"

#include <algorithm>

#include "framework/core/graph.h"
#include "framework/media/resource_manager.h"
#include "framework/media/seb.h"
#include "framework/render/graphics_scopes.h"
#include "game/menus/people/person_figures.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/toolkit/digits.h"
#include "game/toolkit/figures.h"
#include "game/toolkit/gauges.h"

namespace vadrin::form {
namespace {

// In frames
constexpr int GAIN_SHOWS = 4, COUNT_BEGINS = 30, MESSAGE_SLIDE = 12;

constexpr int TRAINING_ROOM = 2;  // frame of RESGAME_SEB_ROOM
constexpr int32_t PRACTICE_COLOR = int32_t(0xFF3C6464);

}  // namespace

void TrainingWindow::SetUp() {
    // Entries are written through an iterator, so gains_ must have room for every main status. The
    // gain is stored twice: one copy is used up by the counting, the other kept for Confirm.
    auto row = gains_.begin();
    for (int status : Character::MAIN_STATUS) {
        const int gain = chara_.RollTrainingGain(status);
        *row++ = {status, chara_.GetStatus(status), gain, gain};
    }
    // Asks about the level to come, which works because level_ is raised only later, in Step. -1
    // means that no skill is learnt.
    const int skill = chara_.GetAcquireSkill(chara_.level_ + 1);
    learnt_ = skill == -1 ? nullptr : apdat_->skillData_[skill];
}

// The limits in Step count from the start of a phase, so phase and frame must change together.
void TrainingWindow::Enter(Phase phase) {
    phase_ = phase;
    frame_ = 0;
}

void TrainingWindow::Step() {
    frame_ = Next(frame_);
    Seb& prompt = *apdat_->resCom_->seb[AppData::RESCOM_SEB_PUSH];
    switch (phase_) {
        case Phase::PRACTICE:
            if (frame_ < PRACTICE_LENGTH) return;
            apdat_->PlaySe(AppData::RESSOUND_SND_SE01);
            return Enter(Phase::COUNTING);
        case Phase::COUNTING:
            // For the first 30 frames Count isn't called at all, and the player can read the old
            // values and the gains. After that it runs once a frame.
            if (frame_ < COUNT_BEGINS || !Count()) return;
            // Happens once, as the phase ends on the next line. Paint shows the new level from
            // then on.
            ++chara_.level_;
            return Enter(Phase::MESSAGE);
        case Phase::MESSAGE:
            if (frame_ < MESSAGE_SLIDE) return;
            // The prompt's animation belongs to the shared resources, so it is set back to its
            // beginning before it is shown here.
            prompt.SetCurFrame(0);
            return Enter(Phase::WAITING);
        case Phase::WAITING:
            prompt.Frame();
            // The only phase that reads a choice, so the earlier ones can't be skipped.
            if (CheckSelect()) Confirm();
    }
}

// Moves a fifth of the rest, at least 1 and never more than is left: a gain of 12 goes 2, 2, then
// 1 at a time, and is done after 10 calls. A gain of 0 stays at 0. True comes in the same call
// that finishes the last one.
bool TrainingWindow::Count() {
    for (Gain& gain : gains_) {
        const int step = std::min(std::max(gain.left / 5, 1), gain.left);
        gain.left -= step;
        gain.shown += step;
    }
    return std::ranges::all_of(gains_, [](const Gain& gain) { return gain.left == 0; });
}

// Adds the whole gain to the character's own value; the counted figures were for show. A learnt
// skill replaces the present one, and without one it stays.
void TrainingWindow::Confirm() {
    for (const Gain& gain : gains_) chara_.status_[gain.status] += gain.whole;
    if (learnt_) chara_.skill_ = learnt_->id_;
    Pop();
}

// ---- The picture

void TrainingWindow::Paint(Graphics& g) {
    const Inside box(DrawWindow(g, 218, 150, "修行", 8, 24, 8, WNDFLAG_BOX));
    Pen(g, Pen::VALUE).Center(chara_.name_, box.left + 42, box.Header(), 72);
    DrawLevel(g, box.left + 115, box.left + 160, box.Header(), chara_.level_);
    DrawRoom(g, box);
    phase_ == Phase::PRACTICE ? DrawPractice(g, box) : DrawGains(g, box);
    // The comparison needs MESSAGE and WAITING to stand after the other phases in the enum.
    if (phase_ >= Phase::MESSAGE) DrawMessage(g, box);
    GameView::AddTouch(GameView::ID_DLGCMD);
}

void TrainingWindow::DrawRoom(Graphics& g, const Inside& box) const {
    const int left = box.left + 7, top = box.top + 7;
    apdat_->resGame_->DrawSeb(g, left, top, AppData::RESGAME_SEB_ROOM, TRAINING_ROOM);
    // Keeps the figure and its sword within the picture of the room.
    const ClipScope clip(g, left, top, 70, 72);
    if (phase_ == Phase::PRACTICE) {
        DrawPractising(g, left + 23, top + 65, chara_, frame_);
    } else {
        DrawFigure(g, left + 23, top + 65, chara_, frame_, AppData::MOTION_READY);
    }
}

void TrainingWindow::DrawPractice(Graphics& g, const Inside& box) const {
    // This is also the middle of the gauge: in a width of 200 the gauge runs from 105 to 170, and
    // the middle is 137.
    const int width = box.right - box.left, middle = box.left + (width - 95) / 2 + 85;
    Pen(g, PRACTICE_COLOR).Center("修行中", middle, box.top + 25);
    DrawPracticeGauge(g, Pen(g, Pen::VALUE), box.left + 105, width - 135, middle, box.top + 50,
                      frame_);
}

void TrainingWindow::DrawGains(Graphics& g, const Inside& box) const {
    int y = box.top + 10;
    for (const Gain& gain : gains_) {
        Pen(g, Pen::VALUE, Pen::SMALL)
            .Left(Character::STATUSNAME[gain.status], box.left + 85, y, 46);
        DrawForceNum(g, gain.shown, box.left + 160, y, Graphics::ANCHOR_RIGHT);
        // What is left to add slides in from frame 4 on and disappears once it has been counted
        // in, so the later phases show the plain values.
        if (gain.left > 0 && frame_ >= GAIN_SHOWS) {
            const int x = box.left + 162 + Graph::Easing(0, 5, 3, frame_ - GAIN_SHOWS, 80);
            // ";" is the digits' plus
            DrawNumImage(g, AppData::RESCOM_SEB_NUM11, ";", gain.left, "", x, y + 1);
        }
        y += 18;
    }
}

void TrainingWindow::DrawMessage(Graphics& g, const Inside& box) const {
    {
        // The text rises from 6 to 18 pixels above the bottom in 12 frames, behind a clip 14 high.
        // While waiting, frame_ runs on, so the final offset is used instead.
        const int y = box.bottom - 6 - (phase_ == Phase::MESSAGE ? frame_ : MESSAGE_SLIDE);
        const ClipScope clip(g, 0, box.bottom - 19, 240, 14);
        const std::string text = learnt_
                                     ? LT("<0> <co=30,30,30>を習得しました!!</co>", learnt_->name_)
                                     : "能力値が上昇しました!!";
        g.DrawString2(TextFormat(Pen::SMALL), text, CENTER, y,
                      Graphics::ANCHOR_CENTER | Graphics::ANCHOR_TOP, Pen::LABEL);
    }
    if (phase_ == Phase::WAITING) {
        apdat_->resCom_->DrawSeb(g, box.right - 10, box.bottom - 8, AppData::RESCOM_SEB_PUSH);
    }
}

}  // namespace vadrin::form
