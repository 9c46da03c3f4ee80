// The village screen's life on the stack, and its frame.
#include "game/screen/game_form.h"

#include "framework/core/config.h"
#include "framework/core/log.h"
#include "framework/media/resource_manager.h"
#include "framework/render/offscreen.h"
#include "framework/shell/app/canvas.h"
#include "framework/shell/app/i_application.h"
#include "framework/shell/panels/dialog.h"
#include "game/menus/story/save_window.h"
#include "game/menus/windows.h"
#include "game/screen/game_form_members.h"
#include "game/screen/waiting_events.h"
#include "game/state/app/form_manager.h"
#include "game/state/app/screens.h"
#include "game/state/app_data.h"
#include "game/surface/game_view.h"
#include "game/village/map.h"
#include "game/village/map_effects.h"
#include "game/village/people/arrivals.h"
#include "game/village/people/human.h"
#include "game/war_screen/action_form.h"
#include "host/host.h"

namespace vadrin::form {

namespace {

constexpr float LOW_DEPTH_SCALING = 10.24f;
constexpr int BLINK_FRAMES = 20;  // of the tool's preview and its pulse
constexpr int DEBUG_MONEY = 100000;

}  // namespace

GameForm::GameForm() : MyFormBase(AppData::FORMID_GAME) {}
GameForm::~GameForm() = default;

std::string GameForm::ToString() const {
    const int errLine = members_ ? members_->village.errLine_ : 0;
    return "GameForm:" + std::to_string(state_) + "," + std::to_string(errFunc_) + "," +
           std::to_string(errLine);
}

// ---- Coming and going

bool GameForm::Init() {
    MyFormBase::Init();
    Offscreen::SetLowDepthScaling(LOW_DEPTH_SCALING);
    if (!std::exchange(init_, true)) FirstInit();
    else CopyNow();  // after a war
    camera_.FitView();
    camera_.ResetCursor();
    commands_.Brighten();
    apdat_->GatherVillagePictures();
    members_->picture = std::make_unique<picture::MapPicture>(*this);
    ResetOffscreen();

    const int state = std::exchange(initState_, -1);
    const bool closed = CheckWorldMode(state) && !apdat_->Check(AppData::FLAG_MAP);
    ChangeState(state == -1 || closed ? STATE_MAIN : state);
    ReturnFromWar(*this);
    return true;
}

void GameForm::FirstInit() {
    members_ = MakeRef<Members>(*this, *apdat_);
    const auto [x, y] = camera_.Cursor();
    camera_.SetCursor(x, y);
    if (std::exchange(apdat_->save_->ints[AppData::SAVEI_INIT], 0) == 1) {
        PollAllConditions(*apdat_);
        apdat_->notices_.ClearPopupMessages();
    } else {
        NoteSave();
    }
    apdat_->effects_->ClearEffect3D();
    members_->village.clock_.LoadSeason();
    menu_ = MakeMainMenu();
    app_->SetOrientation(apdat_->sysSave_->ints[AppData::SYSSAVEI_SCREEN_ORIENTATION]);
    SetTouchValue(GameView::VALUE_QUALITY, GetTouchValue(GameView::VALUE_QUALITY, 0));
}

bool GameForm::Finish() {
    MyFormBase::Finish();
    if (members_) members_->picture = nullptr;
    // The next game may have begun already, and its notices are not ours.
    if (apdat_->frmGame_ == this && apdat_->save_) {
        apdat_->notices_.ClearPopupMessages();
        apdat_->effects_->ClearEffect();
    }
    if (formMan_->GetFormIndex(apdat_->frmAction_.Get()) == -1) app_->ResetOrientation();
    return true;
}

// ---- A frame

bool GameForm::Update() {
    errFunc_ = 1;
    MyFormBase::Update();
    dialog_ = nullptr;
    if (Config::DEBUG && Screens::Get().debug && canvas_->CheckKeyPulse(Canvas::KEY_0))
        Push(Screens::Get().debug());
    const bool isGeneral = apdat_->Check(AppData::FLAG_GENERAL);
    apdat_->PlayBgm(isGeneral ? AppData::RESSOUND_SND_MAIN2 : AppData::RESSOUND_SND_MAIN1);

    bool done = true;
    const int ticks = CountTicks();
    if (commands_.IsFading()) {
        done = commands_.StepFade(formMan_->GetPacing());
    } else if (!CheckSoftKeys()) {
        for (int i = 0; i < ticks && Active() && IsAlive() && !commands_.IsFading(); ++i) {
            SaveWhenQuiet();  // before the village opens the next window
            Tick(i == 0);
        }
        StartWarWhenArrived();
        SaveWhenQuiet();
        for (int i = 0; i < formMan_->GetPacing(); ++i) Animate();
    }
    errFunc_ = -1;
    return done;
}

int GameForm::CountTicks() {
    const int pacing = formMan_->GetPacing();
    if (members_->touches.TakeFastDrag()) return pacing;  // the map is to keep up with the finger
    if (Config::DEBUG_FAST && canvas_->CheckKeyState(Canvas::KEY_4) && !scene_)
        return canvas_->CheckKeyState(Canvas::KEY_5) ? 400 : 20;
    const bool lives = state_ == STATE_MAIN || state_ == STATE_WORLD;
    return lives && apdat_->save_->ints[AppData::SAVEI_GAME_SPEED] == 1 ? 2 * pacing : pacing;
}

/// True: a window has opened. None opens while commands or scenes wait: a save from its menu would lose them.
bool GameForm::CheckSoftKeys() {
    if (!commands_.IsEmpty() || !waitingScenes_.empty()) return false;
    if (apdat_->IsPushSoftLabel(AppData::SOFT_MENU)) return Push(menu_);
    if (apdat_->IsPushSoftLabel(AppData::SOFT_SAVE)) {
        OpenSave();
        return true;
    }
    if (apdat_->IsPushSoftLabel(AppData::SOFT_MAP)) ChangeState(STATE_WORLD);
    if (Config::DEBUG_MONEYUP && canvas_->CheckKeyRepeat(Canvas::KEY_POUND))
        apdat_->AddMoney(DEBUG_MONEY, -1);
    return false;
}

/// Keys are read in the `first` tick of a frame only.
void GameForm::Tick(bool first) {
    StartWaitingScene();
    frame_ = Next(frame_);
    int& wave = apdat_->save_->ints[AppData::SAVEI_WAVE];
    wave = Next(wave);
    if (focus_ && (focus_->state_ == Human::STATE_HIDE || !apdat_->allHumans_.Contains(focus_)))
        LetGo();

    if (state_ == STATE_CATCH || isBuildTrack_) StepCatch();
    if (isBuildTrack_) return;
    apdat_->effects_->UpdateEffect();
    apdat_->effects_->UpdateEffect3D();
    if (const Ref<Scene> scene = scene_) scene->Step();  // its last step lets go of scene_

    if (state_ == STATE_BUILD) tool_.Tick();
    if (state_ == STATE_WORLD) ++worldFocus_.worldFocusFrame_;
    if ((state_ == STATE_MAIN || state_ == STATE_WORLD) && waitingScenes_.empty() && Active()) {
        if (!commands_.IsEmpty()) return commands_.Script();
        if (!members_->village.Run(*this)) return;
    }
    if (first && state_ != STATE_JOIN && Active()) members_->keys.Key();
    members_->village.UpdateNeighborhoods();
}

/// What moves by frames, however many ticks they have, and whether or not they are painted.
void GameForm::Animate() {
    loopCounter_ = Next(loopCounter_);
    apdat_->resCom_->seb[AppData::RESCOM_SEB_FINGER_L]->Frame();
    apdat_->resCom_->seb[AppData::RESCOM_SEB_FINGER_R]->Frame();
    if (HoldsTool()) {
        tool_.constructBlinkWait_ = (tool_.constructBlinkWait_ + 1) % BLINK_FRAMES;
        tool_.buildTouchFrame_ = (tool_.buildTouchFrame_ + 1) % BLINK_FRAMES;
    }
    if (worldFocus_.worldMarkLord_ != -1 && !IsMapTouched()) ++worldFocus_.worldMarkFrame_;
    members_->touches.Animate();
    picture::MapPicture::Animate();
}

/// First the army's leader speaks; fade and war follow when his window has closed.
void GameForm::StartWarWhenArrived() {
    AppData& game = *apdat_;
    if (game.warLord_ == -1 || game.warMarchTimeMax_ == -1) return;
    if (game.warMarchTime_ < game.warMarchTimeMax_) return;
    game.warMarchTimeMax_ = -1;
    game.frmAction_->lord_ = game.lordData_[game.warLord_];
    game.ExecEvent(AppData::EVENT_WAR_START);
    AddCommandFade(FADE_OUT);
    AddCommandChangeForm(AppData::FORMID_ACTION);
}

bool GameForm::IsQuiet() const {
    return !scene_ && waitingScenes_.empty() && commands_.IsEmpty() && !commands_.IsFading();
}

/// A talk can't be saved, nor can what it has begun. Whoever leaves during one finds the last copy: the village as it
/// was just before.
void GameForm::SaveWhenQuiet() {
    constexpr int COPY_EVERY = 1000, BUILDING_EVERY = 3000;  // ms
    if (!CanSave()) return;
    bool& weekly = members_->village.clock_.autoSave_;
    const bool isDue = weekly || isSaveDue_;
    const int64_t now = host::get().clock->steady();
    const int wait = HoldsTool() ? BUILDING_EVERY : isDue ? 0 : COPY_EVERY;
    if (now - copyTime_ < wait) return;
    copyTime_ = now;
    isSaveDue_ = false;
    const bool isTold = std::exchange(weekly, false);  // a full disk is no news every minute
    if (const std::string failure = SaveByItself(isDue); isTold && !failure.empty()) Push(failure);
}

std::string GameForm::SaveByItself(bool writes) {
    try {
        if (CanSave()) copy_ = apdat_->CopyGame();
        if (!writes || !copy_) return {};
        apdat_->SaveCopy(*copy_, true);
        copy_ = std::nullopt;
        return {};
    } catch (const std::exception& error) {
        Log::Always(std::string("automatic save: ") + error.what());
        return SaveWindow::FailureText(error);
    }
}

/// The program ends. The game saves itself once more, so that the last sales count, too.
bool GameForm::ProcessEvent(const AppEvent& event) {
    if (event.Type != AppEventType::Exit || !HasWork()) return false;
    const std::string failure = SaveByItself(true);
    if (failure.empty()) return false;
    Dialog box(Dialog::DIALOG_ERROR, "ｴﾗｰ");
    box.SetText(failure);
    box.Show();
    return false;
}

void GameForm::CopyNow() {
    try {
        copy_ = apdat_->CopyGame();
    } catch (const std::exception& error) {
        Log::Always(std::string("copy of the game: ") + error.what());
    }
}

void GameForm::NoteSave() {
    savedTick_ = Game().save_->ints[AppData::SAVEI_TIMECOUNT];
    isSaveDue_ = false;
    copy_ = std::nullopt;
    copyTime_ = host::get().clock->steady();
}

/// The village lives on while the player makes his way from the save to the exit: that alone is no work.
bool GameForm::HasWork() const {
    constexpr int ON_THE_WAY = 90;  // ticks
    return savedTick_ == NEVER ||
           apdat_->save_->ints[AppData::SAVEI_TIMECOUNT] - savedTick_ >= ON_THE_WAY;
}

/// Menus and lists may be open, but no war and no window of which a save doesn't hold the rest.
bool GameForm::CanSave() const {
    if (!IsAlive() || !IsQuiet()) return false;
    for (int i = 0; i < formMan_->GetFormsNum(); ++i) {
        const Ref<SubForm> window = formMan_->GetForm(i).As<SubForm>();
        if (window && window->IsUnderWay()) return false;
    }
    return true;
}

// ---- Fingers, and where they point

bool GameForm::OnTouchEvent(TouchEvent& event) {
    if (event.component->id != GameView::ID_CAMERA) return true;
    members_->touches.OnTouchCamera(event);
    return false;
}

bool GameForm::IsMapTouched() const { return members_->touches.IsDown(); }

bool GameForm::CheckTouchEnable() const {
    return !commands_.IsFading() && (state_ == STATE_MAIN || state_ == STATE_WORLD || HoldsTool());
}

Place GameForm::GetCellLocation(int x, int y) {
    constexpr Place IN_FRONT[] = {{0, 1}, {1, 0}, {1, 1}};
    const Map& map = *Game().map_;
    const int groundY = map.GetPointY(x, y);
    const Place cell = Map::GetCellLocation(x, groundY);
    for (const auto& [dx, dy] : IN_FRONT) {
        const Ptr<MapChip> neighbor = map.GetCell(cell[0] + dx, cell[1] + dy);
        if (!map.CheckLot(cell[0] + dx, cell[1] + dy)) continue;
        const Place covering = Map::GetCellLocation(x, groundY + neighbor->GetHeight());
        if (covering != cell) return covering;
    }
    return cell;
}

Place GameForm::GetCurCellLocation() const {
    const auto [x, y] = camera_.Cursor();
    return GetCellLocation(x, y);
}

Ptr<MapChip> GameForm::GetCursorChip() const {
    const auto [xi, yi] = GetCurCellLocation();
    return apdat_->map_->GetCell(xi, yi);
}

// ---- For scripts and windows

void GameForm::AppearNewVillager(Character& chara, bool skip, bool event) {
    const auto [x, y] = camera_.Center();
    village::AppearNewVillager(chara, GetCellLocation(x, y), skip, event);
}

void GameForm::ResetOffscreen() {
    AppData& game = Game();
    game.resetOffscreen_ = game.resetOffscreenWorld_ = true;
}

}  // namespace vadrin::form
