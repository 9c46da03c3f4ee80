/*
 * Runs a small state machine that shows a waiting screen, sets up the trophies and brings in the
 * next form. Update counts a frame, Step does the work of the present state and names the
 * following one, and ChangeState starts the count again. Left alone, it goes from the wait through
 * trophies and check to ready. A question takes two visits to one state: Ask pushes a box and
 * keeps the state, and the next update reads the answer from dialogForm_.
 */
#include "framework/shell/library/splash_form.h"

#include "framework/bridge/trophy.h"
#include "framework/core/config.h"
#include "framework/core/graph.h"
#include "framework/core/log.h"
#include "framework/media/seb.h"
#include "framework/media/tovanlib.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/forms/form_manager_base.h"
#include "framework/shell/library/library_forms.h"
#include "framework/shell/touch/surface_base.h"

namespace tovan::orrin::form {

namespace {

constexpr int SPLASH_FRAMES = 60, NOTICE_FRAMES = 120;
constexpr int32_t EDGE = Graphics::Argb(0xFF1E1E1E);

}  // namespace

SplashForm::SplashForm(Ref<FormBase> nextForm)
    : LibraryFormBase(FORMID_SPLASH), nextForm_(std::move(nextForm)) {
    // The member is checked here, as the parameter has been moved from.
    if (!nextForm_) throw IllegalArgumentException("a splash needs a form to follow it");
}

void SplashForm::SetTrophyData(int32_t trophyMax) {
    Trophy::SetData(trophyMax);
    // Once set, the skip stays: after -1 a later 20 doesn't undo it. Without Config::DEBUG it is
    // false whatever comes in.
    trophySkip_ = (trophySkip_ || trophyMax == -1) && Config::DEBUG;
}

std::string SplashForm::ToString() const { return "SplashForm:" + std::to_string(state_); }

bool SplashForm::Init() {
    LibraryFormBase::Init();
    dialogForm_ = nullptr;
    ChangeState(STATE_SPLASHWAIT);
    SetSoftLabel({}, {});
    return true;
}

bool SplashForm::Finish() {
    SetSoftLabel("", "");
    return LibraryFormBase::Finish();
}

void SplashForm::ChangeState(int state) {
    state_ = state;
    frame_ = 0;
}

bool SplashForm::Update() {
    LibraryFormBase::Update();
    ++frame_;
    // An unchanged state must not go through ChangeState, or its count would never pass 1 and the
    // timed states wouldn't end.
    if (const int next = Step(); next != state_) ChangeState(next);
    return true;
}

// Only the top form is updated: a box that this one has opened has been answered by now.
int SplashForm::Step() {
    // Takes the box out of the member, so that an answer counts in one step only.
    const Ref<DialogForm> answered = std::exchange(dialogForm_, nullptr);
    const bool yes = answered && answered->GetChoice() == Dialog::BUTTON_YES;
    switch (state_) {
        // Update has counted already, so the first step sees 1 and the wait ends in the 61st.
        case STATE_SPLASHWAIT: return frame_ > SPLASH_FRAMES ? STATE_TROPHYINIT : state_;
        case STATE_FADEIN: return frame_ > FADE_MAX ? STATE_TROPHYINIT : state_;
        case STATE_TROPHYINIT: InitTrophies(); return STATE_CHECKBROKEN;
        case STATE_CHECKBROKEN:
            if (!answered) return STATE_READY;
            return yes ? STATE_RESTORE : STATE_RESTART;
        case STATE_CHECKSPACE: return STATE_READY;
        case STATE_RESTORE: return answered ? STATE_RESTART : STATE_READY;
        case STATE_RESTART:
            // No or back leads to the exit notice, and any answer there leads here again; only Yes
            // leaves the circle.
            if (answered) return yes ? STATE_READY : STATE_EXITGAME;
            return Ask(Dialog::DIALOG_YESNO,
                       "破損したセーブデータを削除して<br>ゲームを開始しますか？");
        case STATE_EXITGAME:
            return answered ? STATE_RESTART
                            : Ask(Dialog::DIALOG_INFO, "ゲームを終了してください。");
        case STATE_AUTOSAVE: return frame_ > NOTICE_FRAMES ? STATE_READY : state_;
        case STATE_READY:
            formManager_->ChangeCurrentForm(nextForm_, false);
            Pop();
            return state_;
        default: return state_;
    }
}

/// Opens a box; the state stays.
int SplashForm::Ask(int type, std::string_view message) {
    // The reference keeps the answer readable after the box has left the stack.
    dialogForm_ = MakeRef<DialogForm>(type, LT("メッセージ"), LT(message));
    Push(dialogForm_);
    return state_;
}

void SplashForm::InitTrophies() const {
    Log::Info(trophySkip_ ? "trophySkip_(True)" : "trophySkip_(False)");
    if (trophySkip_) return;
    Log::Info("TovanPlugin.TrophyInitialise[Start]");
    Trophy::Initialise();
    Log::Info("TovanPlugin.TrophyInitialise[End]");
}

void SplashForm::Draw(Graphics& g) {
    LibraryFormBase::Draw(g);
    const int width = view_->GetGameWidth(), height = view_->GetGameHeight();
    g.FillRect(0, 0, width, height, Graphics::BLACK);
    Tovanlib::GetSeb(Tovanlib::Mascot)->Draw(g, width - 24, height - 8);
    g.SetColor(Graphics::WHITE);
    g.DrawStringBold(LT("システム準備中"), width - 48, height - 14, EDGE,
                     Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM);
    if (state_ == STATE_AUTOSAVE) {
        const FontScope small(g, 10);
        TextLayout::Draw(g,
                         "このゲームはオートセーブに対応しています。<br><br>"
                         "このアイコンが表示されている間は<br>電源を切らないでください。",
                         width / 2, height / 2 - 12, Graphics::WHITE,
                         Graphics::ANCHOR_CENTER | Graphics::ANCHOR_BOTTOM);
    } else if (state_ == STATE_FADEIN) {
        const int alpha = Graph::Easing(255, 0, FADE_MAX, frame_, 0);
        // Comes last, so that it covers the mascot and the text as well.
        g.FillRect(0, 0, width, height, Graphics::GetColorOfRGB(0, 0, 0, alpha));
    }
}

}  // namespace tovan::orrin::form
