/*
 * Joins a battle to the screen, the keys and the village. Init builds a new War around the enemy
 * in lord_, and Finish drops it. In between, an update first refreshes the picture, then either
 * moves a fade on or handles the keys and makes a number of battle steps. The battle answers
 * through its hooks: when it is settled, Return chooses where the village goes on and starts the
 * fade, at whose end the village form becomes current.
 */
#include "game/war_screen/action_form.h"

#include "framework/core/config.h"
#include "framework/core/graph.h"
#include "framework/core/java/j_system.h"
#include "framework/media/resource_manager.h"
#include "framework/render/graphics_scopes.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"
#include "game/menus/windows.h"
#include "game/screen/game_form.h"
#include "game/war_screen/banners.h"
#include "game/war_screen/corps_panel.h"
#include "game/war_screen/field_picture.h"
#include "game/war_screen/status_bar.h"
#include "game/war_screen/war_script.h"
#include "game/war_screen/wardrobe.h"

namespace vadrin::battle {

namespace {

constexpr int FADE_LENGTH = 20;
constexpr int SLOW_MACHINE = 16;  // frames a second

/// Tells how long its scope lasted, however that is left.
class Stopwatch {
public:
    explicit Stopwatch(int64_t& millis) : millis_(millis) {}
    // Written by the destructor, so the early returns of Update and Draw are measured too.
    ~Stopwatch() { millis_ = JSystem::CurrentTimeMillis() - start_; }

private:
    int64_t& millis_;
    const int64_t start_ = JSystem::CurrentTimeMillis();
};

/// For developers.
void WipeOutEnemy(Field& field) {
    // Walks a copy, so the loop holds even if the list changes while enemies fall.
    for (const Ptr<Fighter> enemy : Fighters(field.troops_.Of(SIDE_ENEMY))) {
        while (enemy->hp_ > 0) enemy->Damage(1000, false, nullptr);
    }
}

}  // namespace

// The order of the members matters: the battle is built first, because the others are made from
// it, and destroyed last.
struct ActionForm::War {
    War(LordData& lord, BattleHooks hooks, int lastViewWidth)
        : battle(lord, Layout::Now().width, std::move(hooks)), picture(battle, lastViewWidth) {}

    Battle battle;
    Wardrobe wardrobe{battle.GetField()};
    FieldPicture picture;
    StatusBar bar{battle};
    CorpsPanel panel;
};

ActionForm::ActionForm() : MyFormBase(AppData::FORMID_ACTION) {}
ActionForm::~ActionForm() = default;

Battle& ActionForm::GetBattle() const { return war_->battle; }
FieldPicture& ActionForm::GetPicture() const { return war_->picture; }

bool ActionForm::Init() {
    MyFormBase::Init();
    fadeType_ = Fade::In;
    fadeFrame_ = fpsTotal_ = fpsCount_ = 0;
    frameSkip_ = false;
    // Remembered and shown together, because SetStateSoftLabel compares with labels_ and would
    // otherwise take old labels for the current ones.
    labels_ = {AppData::SOFT_NONE, AppData::SOFT_NONE};
    SetSoftLabel(labels_[0], labels_[1]);

    BattleHooks hooks{.event =
                          [](int id, const std::string& args) {
                              if (args.empty()) Game().ExecEvent(id);
                              else Game().ExecEvent(id, args);
                          },
                      .script = [](const Ints2& script) { Game().ExecuteScript(script); },
                      .notice = [](const Ints& line) { Game().AddPopupScriptBuffer(line, -1); },
                      .settled = [this](WayBack way) { Return(way); }};
    war_ = nullptr;  // before the next one takes the atlas page
    // The width comes from the last frame of an earlier war, as no frame of this one has been laid
    // out yet.
    war_ = MakeRef<War>(*lord_, std::move(hooks), viewWidth_);

    IApplication::SetOrientation(apdat_->sysSave_->ints[AppData::SYSSAVEI_SCREEN_ORIENTATION]);
    SetTouchValue(GameView::VALUE_QUALITY, apdat_->save_->ints[AppData::SAVEI_QUALITY2]);
    return true;
}

bool ActionForm::Finish() {
    MyFormBase::Finish();
    war_ = nullptr;
    // The orientation is left alone while the village form is still held by the form manager.
    if (formMan_->GetFormIndex(apdat_->frmGame_.Get()) == -1) app_->ResetOrientation();
    return true;
}

/// Whoever leaves finds the village as it was before the war, unless he has won it.
bool ActionForm::ProcessEvent(const AppEvent& event) {
    GameForm& village = *apdat_->frmGame_;
    // The order matters: the victory is settled and copied before the village handles the exit.
    if (event.Type == AppEventType::Exit && war_ && war_->battle.SettleVictory()) village.CopyNow();
    return village.ProcessEvent(event);
}

// Only prepares the change: the form itself is switched by UpdateFade once the veil is closed. For
// WayBack::Village the state is left as it is.
void ActionForm::Return(WayBack way) {
    fadeType_ = Fade::Out;
    int& state = apdat_->frmGame_->initState_;
    switch (way) {
        case WayBack::World: state = GameForm::STATE_WORLD; break;
        case WayBack::Conquest: state = GameForm::STATE_WORLD_OPEN; break;
        case WayBack::Animal: state = GameForm::STATE_WORLD_ANIMAL; break;
        case WayBack::Village: break;
    }
}

bool ActionForm::CanRetire() const {
    return war_ && war_->battle.GetState() != Battle::State::Result;
}

void ActionForm::Retire() {
    // An old dialog has to go first. If it were still there when the result is reached, Step would
    // take it for a question put over the result and fade out at once.
    dialog_ = nullptr;
    if (war_) war_->battle.Retire();
}

void ActionForm::Script(WarScript& script) {
    // The callbacks reach into war_ when they are called, so changeState needs a war that is on.
    script.Script({.event = [](int id) { Game().ExecEvent(id); },
                   .changeState = [this](Battle::State state) { war_->battle.ChangeState(state); },
                   .fadeOut = [this] { fadeType_ = Fade::Out; }});
}

std::string ActionForm::ToString() const {
    if (!war_) return "ActionForm";
    const Battle& battle = war_->battle;
    return "ActionForm:" + std::to_string(static_cast<int>(battle.GetState())) + "," +
           std::to_string(battle.WarMode()) + "," + std::to_string(battle.Frame());
}

// ---- A frame

bool ActionForm::Update() {
    const Stopwatch watch(proTime_);
    MyFormBase::Update();
    const Layout layout = Layout::Now();
    viewWidth_ = layout.width;
    war_->battle.SetViewWidth(layout.width);
    war_->battle.AgeEffects();  // by the frame that has just been drawn
    war_->picture.Refresh();
    // During a fade the battle stands still and no keys are taken, since both happen in UpdateWar.
    if (fadeType_ != Fade::None) return UpdateFade();

    ++apdat_->save_->ints[AppData::SAVEI_TORCH_FIRE_FRAME];
    UpdateWar();
    war_->bar.Animate(layout);
    SetStateSoftLabel();
    for (int finger : {AppData::RESCOM_SEB_FINGER_R, AppData::RESCOM_SEB_FINGER_L}) {
        apdat_->resCom_->seb[finger]->Frame();
    }
    return true;
}

bool ActionForm::UpdateFade() {
    // Counts by the pacing and not by calls: with a pacing of 2 the counter reaches 20 at the
    // tenth call, and the eleventh, at 22, ends the fade.
    fadeFrame_ += formMan_->GetPacing();
    if (fadeFrame_ <= FADE_LENGTH) return true;
    if (fadeType_ == Fade::Out) return formMan_->ChangeCurrentForm(apdat_->frmGame_, false);
    fadeType_ = Fade::None;
    // Back to zero, or the fade out would start where this one ended.
    fadeFrame_ = 0;
    // Update does not get as far as the labels while a fade runs, so they are set here as soon as
    // it is over.
    SetStateSoftLabel();
    return false;
}

/// Keys count once a frame, however many steps it has.
void ActionForm::UpdateWar() {
    Battle& battle = war_->battle;
    CorpsPanel& panel = war_->panel;
    // An open panel comes first and keeps the soft keys from opening it again or bringing up the
    // menu.
    if (!panel.IsClosed()) {
        panel.Update();
    } else if (apdat_->IsPushSoftLabel(AppData::SOFT_FORCE)) {
        panel.Open(battle.GetField());
    } else if (apdat_->IsPushSoftLabel(AppData::SOFT_MENU)) {
        const int inset = battle.GetState() == Battle::State::Ready ? 5 : 0;
        OpenWarMenu(inset, inset);
    }
    for (int steps = CountSteps(); steps > 0; --steps) {
        // Asked before each step, because the step before may have opened a window or started a
        // fade; the remaining steps of this frame are then dropped. An open panel stops the war in
        // the same way.
        if (!panel.IsClosed() || !Active() || fadeType_ != Fade::None) return;
        Step();
    }
    if (!Active()) return;

    if (battle.GetState() == Battle::State::Ready &&
        apdat_->IsPushSoftLabel(AppData::SOFT_SKIP, Canvas::KEY_SELECT)) {
        // The average of what Step gathered during Ready, in whole frames: 47 over 3 steps gives
        // 15, which is below 16 and sets the flag.
        frameSkip_ = fpsTotal_ / fpsCount_ < SLOW_MACHINE;
        battle.Skip();
    }
    if (Config::DEBUG && !Config::PTW && battle.GetState() == Battle::State::War &&
        canvas_->CheckKeyPulse(Canvas::KEY_0)) {
        WipeOutEnemy(battle.GetField());
    }
}

void ActionForm::Step() {
    apdat_->PlayBgm(lord_->CheckCorpsBattle() ? AppData::RESSOUND_SND_BATTLE3
                                              : AppData::RESSOUND_SND_BATTLE2);
    // Taken before the step, so that a change made by it can be noticed below.
    const Battle::State state = war_->battle.GetState();
    if (state == Battle::State::Ready) {
        fpsTotal_ += formMan_->GetFps();
        ++fpsCount_;
    }
    // A question that was put over the result is the war's last word; one from before is forgotten
    if (state == Battle::State::Result && std::exchange(dialog_, nullptr)) {
        fadeType_ = Fade::Out;
        return;
    }
    war_->battle.Step();
    // Thus a dialog that is found at a later step in Result was opened during Result.
    if (war_->battle.GetState() != state) dialog_ = nullptr;
}

int ActionForm::CountSteps() const {
    int speed = apdat_->save_->ints[AppData::SAVEI_GAME_SPEED] == 1 ? 2 : 1;
    if (Config::DEBUG && canvas_->CheckKeyState(Canvas::KEY_4)) {
        speed = canvas_->CheckKeyState(Canvas::KEY_5) ? 400 : 20;
    }
    // A pacing of 2 at double speed makes 4 steps in one frame. The debug keys replace the chosen
    // speed instead of multiplying it.
    return formMan_->GetPacing() * speed;
}

void ActionForm::SetStateSoftLabel() {
    if (!Active()) return;  // a window shows its own
    // These empty labels stay while the panel is neither closed nor fully shown, and during the
    // result.
    std::array labels{AppData::SOFT_NONE, AppData::SOFT_NONE};
    const Battle::State state = war_->battle.GetState();
    if (war_->panel.GetState() == CorpsPanel::State::Shown) {
        labels = {AppData::SOFT_MODORU, AppData::SOFT_MODORU};
    } else if (war_->panel.IsClosed() && state != Battle::State::Result) {
        labels = {state == Battle::State::Ready ? AppData::SOFT_SKIP : AppData::SOFT_FORCE,
                  AppData::SOFT_MENU};
    }
    // Stores the new pair and compares it with the old one in one go, so SetSoftLabel is called
    // only upon a change.
    if (std::exchange(labels_, labels) != labels) SetSoftLabel(labels[0], labels[1]);
}

// ---- Touches

TouchValue ActionForm::GetTouchValue(int32_t type, int32_t index) {
    // Other bits may be set in the type, so it is masked before it is compared.
    type &= GameView::VALUE_TYPE;
    if (type == GameView::VALUE_CORPSINFO) return war_->panel.GetCursor();
    return MyFormBase::GetTouchValue(type, index);
}

void ActionForm::SetTouchValue(int32_t type, int32_t value) {
    type &= GameView::VALUE_TYPE;
    if (type == GameView::VALUE_CORPSINFO) return war_->panel.SetCursor(value);
    MyFormBase::SetTouchValue(type, value);
}

bool ActionForm::OnTouchEvent(TouchEvent& event) {
    // Events of other components are passed over with true; those of the camera area are handled
    // here and answered with false.
    if (!war_ || event.component->id != GameView::ID_CAMERA) return true;
    OnTouchCamera(event);
    return false;
}

/// A tap is the select key. A drag moves nothing: the cameras are the war's own.
void ActionForm::OnTouchCamera(const TouchEvent& event) {
    constexpr int TREMBLE = 3;
    switch (event.type) {
        case TouchEvent::TYPE_DOWN:
            downX_ = event.x;
            downY_ = event.y;
            dragged_ = false;
            break;
        case TouchEvent::TYPE_GRID_DRAG:
            // Three pixels off still count as a tap, four do not. The flag is only ever added to,
            // so a finger that returns to its starting point remains a drag.
            dragged_ |=
                std::abs(event.x - downX_) > TREMBLE || std::abs(event.y - downY_) > TREMBLE;
            break;
        case TouchEvent::TYPE_CLICK:
            if (!dragged_) canvas_->KeyClick(Canvas::KEY_SELECT);
            break;
        case TouchEvent::TYPE_PINCH: war_->picture.GetZoom().Follow(event); break;
        default: break;
    }
}

void ActionForm::AddTouchAreas(Graphics& g) const {
    const Layout layout = Layout::Now();
    GameView::AddTouch(GameView::ID_DLGCMD);
    if (view_->CheckFirstTouch(GameView::ID_CAMERA)) {
        // A finger that began on the field is followed wherever it goes
        constexpr int FLAGS =
            TouchOption::FLAG_TOP_PRIORITY | TouchOption::FLAG_CANCEL_SCREEN_LIMIT;
        GameView::AddTouch(g, GameView::ID_CAMERA, -1000, -1000, 2000, 2000, 0,
                           TouchOption::Drag(1, 1, FLAGS));
    } else {
        // Ends at the field's height and leaves what lies below it to other touch areas.
        GameView::AddTouch(g, GameView::ID_CAMERA, 0, 0, layout.width, layout.FieldHeight(), 0,
                           TouchOption::Drag(1, 1));
    }
}

// ---- The picture

void ActionForm::Draw(Graphics& g) {
    const Stopwatch watch(drawTime_);
    MyFormBase::Draw(g);
    if (!war_) return;
    const Layout layout = Layout::Now();
    if (war_->panel.IsClosed()) AddTouchAreas(g);
    war_->picture.Draw(g);
    {
        const BatchScope batch(g);  // ends before the panel, or its texts would lie over that
        war_->bar.Draw(g, layout);
        DrawBanners(g, war_->battle, layout);
    }
    if (!war_->panel.IsClosed()) war_->panel.Draw(g, layout);
    // Last of all, so that the veil covers the bar, the banners and the panel as well.
    DrawFade(g);
}

void ActionForm::DrawFade(Graphics& g) const {
    if (fadeType_ == Fade::None) return;
    const int progress = Graph::Easing(0, 255, FADE_LENGTH, fadeFrame_, 0);
    // Fading out, the veil grows with the progress; fading in, it starts at 255 and shrinks to
    // nothing.
    const int veil = fadeType_ == Fade::Out ? progress : 255 - progress;
    if (veil == 0) return;
    const Layout layout = Layout::Now();
    // The two weights add up to 255: what the black gains the picture loses, until at 255 nothing
    // of it is left.
    const RenderModeScope mix(g, Graphics::OP_ADD, veil, 255 - veil);
    g.FillRect(0, 0, layout.width + 1, layout.height + 1, Graphics::BLACK);
}

}  // namespace vadrin::battle
