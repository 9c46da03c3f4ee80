/*
 * Plays the game in place of a player, one frame at a time, by pressing keys. Found and Continue
 * go by way of the title, start or load a game and leave the rest to EnterVillage, which ends once
 * the village is free. The program advances in Frame, which also keeps top_, sameTop_ and inWar_;
 * NeedsPaint and Await go by these. Await is the loop under Settle and Choose: it has Answer deal
 * with whatever is on top until the window asked for takes keys or the village is free.
 */
#include "tools/playthrough/console.h"

#include "framework/text/language.h"
#include "game/screen/game_form.h"
#include "game/startup/screens_of_the_game.h"
#include "game/state/app/form_manager.h"
#include "game/state/app_data.h"
#include "host/desktop/gpu.h"
#include "host/desktop/window.h"

namespace vadrin::playthrough {

namespace {

constexpr int PATIENCE =
    30000;  // frames: far more than the longest battle with all that is said around it

Ref<FormBase> Top() { return FormManager::GetInstance()->GetTopForm(); }

/// Windows that the select key gets one through; the others are left with the back key.
bool IsReadThrough(int type) {
    for (const int kind :
         {SubForm::TYPE_TALK, SubForm::TYPE_DIALOG, SubForm::TYPE_DIALOG2, SubForm::TYPE_EVENT,
          SubForm::TYPE_NEWS, SubForm::TYPE_WAIT, SubForm::TYPE_SAVE, SubForm::TYPE_CLEARPOINT,
          SubForm::TYPE_NEW_BUILD, SubForm::TYPE_NEW_VILLAGE, SubForm::TYPE_NEW_GOODS,
          SubForm::TYPE_NEW_EQUIP, SubForm::TYPE_LEVELUP}) {
        if (type == kind) return true;
    }
    return false;
}

}  // namespace

Console::Console(const host::Options& options) : machine_(options) {
    HandOverScreens();
    app_.create();
    app_.start();
    for (int frames = 0; !IsAtTitle(); ++frames) {
        if (frames > PATIENCE) throw DeadEnd("the title never comes");
        Frame();
    }
    Frame();
}

Console::~Console() {
    app_.quit();
    machine_.clock->finish([this] { return app_.drain(); });
    machine_.save();
}

void Console::Found(int slot, int takenOver) {
    FormManager::GetInstance()->ChangeCurrentForm(Game().frmTitle_);
    Frame();
    Game().NewGame(slot, Language::LT("山桜の里"), Language::LT("山田"), takenOver,
                   takenOver == -1 ? "" : Game().characters_[takenOver]->name_);
    EnterVillage();
}

void Console::Continue(int slot, bool automatic) {
    FormManager::GetInstance()->ChangeCurrentForm(Game().frmTitle_);
    Frame();
    Game().LoadGame(slot, automatic);
    EnterVillage();
}

// frmGame_ has to be set before Settle, for IsFree looks into it through Village().
void Console::EnterVillage() {
    Game().frmGame_ = MakeRef<GameForm>();
    FormManager::GetInstance()->ChangeCurrentForm(Game().frmGame_);
    Frame();
    Settle();
}

// ---- Frames. A form waits for its picture before it is updated again, unless it is told that there will be none.

bool Console::NeedsPaint() const {
    constexpr int NOW_AND_THEN = 16, STALLED = 300;
    // Without a save this ends before IsFree, which needs frmGame_. Unless paintsAll_ is set, a
    // free village isn't painted. Otherwise the top form is painted at sameTop_ 1, 17, 33 and so
    // on; a window still there after 300 frames is painted every frame, and in war that begins
    // after 3000.
    if (paintsAll_ || !Game().save_) return true;
    if (IsFree()) return false;
    return sameTop_ % NOW_AND_THEN == 1 || (Window() && sameTop_ > STALLED) ||
           (inWar_ && sameTop_ > 10 * STALLED);
}

void Console::Frame() {
    ++machine_.frame;
    machine_.nextFrame();
    app_.frame();
    app_.lateFrame();
    const FormBase* top = Top().Get();
    if (!top || machine_.window->closing()) throw DeadEnd("the program has ended");
    // The battle is over when the village is among the forms again. The exchange comes last in the
    // condition, so it clears inWar_ just then and the battle counts once. warResult_ is -1 for a
    // draw, 0 for a victory and 1 for a defeat, hence the 1 added.
    if (inWar_ && FormManager::GetInstance()->GetFormIndex(&Village()) != -1 &&
        std::exchange(inWar_, false))
        ++battles_[Game().warResult_ + 1];
    inWar_ = inWar_ || top->GetId() == AppData::FORMID_ACTION;
    sameTop_ = top == std::exchange(top_, top) ? sameTop_ + 1 : 0;
    if (NeedsPaint()) Paint(true);
    else if (Top()->GetProcessMode() == FormManager::MODE_DRAW)
        Top()->SetProcessMode(FormManager::MODE_PREUPDATE);
    if (onFrame_) onFrame_();
    if (onBattleFrame_ && top->GetId() == AppData::FORMID_ACTION) onBattleFrame_();
    app_.endFrame();
    machine_.clock->endFrame(machine_.window->frameRate(), [this] { return app_.drain(); });
}

void Console::Paint(bool blind) {
    machine_.gpu->blind(blind);
    app_.passes();
    if (machine_.input.touched()) app_.touch();
    app_.paint();
    machine_.gpu->blind(false);
    machine_.gpu->into(nullptr);
}

void Console::Press(host::Key key) {
    machine_.input.key(key, true);
    Frame();
    machine_.input.key(key, false);
    Frame();
}

// What is painted once and kept has been painted blind so far.
void Console::Photograph(const host::Path& file) {
    for (int i = 0; i < 2; ++i) {
        GameForm::ResetOffscreen();
        FormManager::GetInstance()->DrawAllForms();
        machine_.nextFrame();
        Paint(false);
    }
    machine_.capture(file);
}

// ---- What is on top

GameForm& Console::Village() const { return *Game().frmGame_; }

Ptr<SubForm> Console::Window() const { return Top().As<SubForm>(); }

bool Console::IsAtTitle() const { return Top() && Top() == Game().frmTitle_; }

bool Console::IsFree() const {
    const GameForm& village = Village();
    return Top() == &village && village.state_ == GameForm::STATE_MAIN && village.ShowsCursor() &&
           village.commands_.IsEmpty();
}

void Console::Answer() {
    if (const Ptr<SubForm> window = Window())
        return IsReadThrough(window->type_) ? Select() : Back();
    const GameForm& village = Village();
    if (Top() != &village) return Frame();
    if (village.scene_) return Select();
    village.HoldsTool() || village.state_ == GameForm::STATE_WORLD ? Back() : Frame();
}

bool Console::Await(int type) {
    const int start = machine_.frame;
    // When the village is free already this returns false without a frame, so whoever wants a
    // window must have set it going before the call.
    while (!IsFree()) {
        const Ptr<SubForm> window = Window();
        if (window && window->type_ == type) {
            // The right window isn't answered, or it might be gone before the caller sees it. It
            // must have stayed on top for more than one frame, with its wait_ run out, before a
            // key is worth pressing.
            if (window == top_ && sameTop_ > 1 && window->wait_ <= 0) return true;
            Frame();
        } else {
            Answer();
        }
        if (machine_.frame > start + PATIENCE) throw DeadEnd("no way out of " + Top()->ToString());
    }
    return false;
}

void Console::Settle() { Await(-1); }

bool Console::Choose(int type, int row) {
    if (!Await(type)) return false;
    Window()->select_ = row;
    Select();
    return true;
}

}  // namespace vadrin::playthrough
