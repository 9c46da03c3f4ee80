// The village screen's states: going from one to the next, scenes that wait for their turn, the soft keys of each.
#include "framework/core/log.h"
#include "game/screen/game_form.h"
#include "game/state/app_data.h"
#include "game/village/map_chip.h"
#include "game/village/people/human.h"
#include "game/world/world_map.h"

namespace vadrin::form {

namespace {

// StepCatch flies with frames 0 to 5, so a flight takes six calls: the sixth raises catchFrame_ to
// 6 and ends it.
constexpr int CATCH_STEPS = 5;
// Look takes one off in each frame before it points. A fresh pick is thus protected for the next
// five frames (5 to 1) and can be let go in the sixth.
constexpr int FRESH_FRAMES = 6;

}  // namespace

// True for 6 and for 8 and above. A new state numbered above STATE_CATCH therefore counts as a
// scene and goes through the queue unless it is excluded here.
bool GameForm::IsScene(int state) { return state > STATE_CATCH && state != STATE_WORLD; }

void GameForm::ChangeState(int state) {
    // openLord_ is read when the scene is asked for, so changing it later doesn't affect a request
    // that is already waiting.
    if (IsScene(state)) return StartScene({.state = state, .lord = openLord_});
    EnterState(state);
}

void GameForm::EnterState(int state) {
    // The old state is needed below to tell entering the world map from moving about within it.
    // Everything that belongs to a single state is cleared here, a running scene included, but
    // waitingScenes_ is kept.
    const int before = std::exchange(state_, state);
    if (CheckWorldMode(before) || CheckWorldMode()) ResetOffscreen();
    frame_ = 0;
    scene_ = nullptr;
    dialog_ = nullptr;
    sceneMode_ = isBuildTrack_ = false;
    worldFocus_.Unmark();
    SetStateSoftLabel();
    // Coming back to STATE_WORLD from one of its own scenes, such as 8 to 7, leaves cursor and
    // focus where they were.
    if (CheckWorldMode() && !CheckWorldMode(before)) EnterWorld();
    if (state != STATE_WORLD) return;

    AppData& game = Game();
    game.On(AppData::FLAG_GENERAL);
    if (game.CheckAlreadyEvent(AppData::EVENT_EXPL_MAP)) return;
    game.PlayBgm(AppData::RESSOUND_SND_MAIN2);
    try {
        game.ExecEvent(AppData::EVENT_EXPL_MAP);
    } catch (const std::exception& error) {  // the map opens without its explanation
        Log::Always(std::string("world map: ") + error.what());
    }
}

/// The world map opens on our own castle.
void GameForm::EnterWorld() {
    const AppData& game = Game();
    const LordData& home = *game.lordData_[0];
    const auto [x, y] = game.worldMap_->GetCursorPosition(home.position_[0], home.position_[1]);
    worldCamera_.FitView();
    worldCamera_.StopGlide();
    worldCamera_.SetCursor(x, y);
    // The focus is set by hand because Keys::LookAtWorld searches for a lord only once the cursor
    // has moved.
    worldFocus_.worldFocusId_ = home.id_;
    worldFocus_.worldFocusFrame_ = 0;
}

void GameForm::SetStateSoftLabel() {
    // During a fade the labels stay as they are. Keys::Key calls this again in later frames, so
    // they catch up.
    if (commands_.IsFading()) return;
    if (state_ == STATE_MAIN) {
        const bool hasMap = Game().Check(AppData::FLAG_MAP);
        SetSoftLabel(hasMap ? AppData::SOFT_MAP : AppData::SOFT_NONE, AppData::SOFT_MENU);
    } else if (state_ == STATE_WORLD) {
        SetSoftLabel(AppData::SOFT_MODORU, AppData::SOFT_MENU);
    } else if (HoldsTool()) {
        // While a road has its start, the second key drops that start; otherwise it puts the tool
        // away. Keys::UseTool tells the two apart by the label set here.
        const bool inRun = state_ == STATE_BUILD_ROAD && tool_.HasStart();
        SetSoftLabel(tool_.CanRotate() ? AppData::SOFT_ROTATE : AppData::SOFT_NONE,
                     inRun ? AppData::SOFT_CANCEL : AppData::SOFT_MODORU);
    } else {
        SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
    }
}

// ---- Scenes

void GameForm::StartScene(const SceneRequest& request) {
    // This has to be worked out before the push, after which the queue is never empty. Requests
    // that already wait keep their place ahead of the new one.
    const bool isFirst = !scene_ && waitingScenes_.empty();
    waitingScenes_.push_back(request);
    if (isFirst) StartWaitingScene();
}

void GameForm::StartWaitingScene() {
    if (scene_ || waitingScenes_.empty()) return;
    // A copy, since pop_front destroys the element. The scene is made only after EnterState, which
    // would clear scene_ again.
    const SceneRequest request = waitingScenes_.front();
    waitingScenes_.pop_front();
    EnterState(request.state);
    scene_ = MakeScene(*this, request);
}

void GameForm::OpenTerritory(int territory) {
    const Ptr<TerritoryData> land = Game().territoryData_[territory];
    // The land changes hands before the scene is queued, so it is already occupied even if the
    // scene has to wait.
    land->ChangeState(TerritoryData::STATE_OCCUPY);
    ResetOffscreen();
    StartScene({.state = STATE_TERRITORY, .territory = land});
}

void GameForm::StartCapture(Ptr<TerritoryData> territory) {
    StartScene({.state = STATE_CAPTURE, .territory = territory});
}

// ---- The person picked

void GameForm::Pick(Ptr<Human> human) {
    focus_ = human;
    focusWait_ = FRESH_FRAMES;
    // Merely picking somebody doesn't make the camera follow him; BeginCatch turns that on.
    trackingFocus_ = false;
}

void GameForm::LetGoUnlessFresh() {
    if (!focus_) return;
    const Ptr<MapChip> cell = GetCursorChip();
    if (focusWait_ < 1 || (cell && cell->CheckSelect())) LetGo();
}

// ---- The cursor's flight to a person or a cell

void GameForm::StartCatch(Ptr<Human> human) {
    // The state comes first, because entering it resets what belongs to the flight before
    // BeginCatch sets it up.
    ChangeState(STATE_CATCH);
    BeginCatch(human, nullptr);
}

void GameForm::StartCatch(Ptr<MapChip> cell) {
    if (!cell) return;
    ChangeState(STATE_CATCH);
    BeginCatch(nullptr, cell);
}

void GameForm::StartCatch2(Ptr<MapChip> cell) {
    if (!cell) return;
    // The state is left alone, so the tool stays in the hand. isBuildTrack_ alone marks the
    // flight, until StepCatch ends it or another state is entered.
    BeginCatch(nullptr, cell);
    isBuildTrack_ = true;
}

void GameForm::BeginCatch(Ptr<Human> human, Ptr<MapChip> cell) {
    // A flight to a cell passes no person and so also lets go of whoever was picked.
    focus_ = catchHuman_ = human;
    trackingFocus_ = human != nullptr;
    catchMapChip_ = cell;
    catchFrame_ = 0;
    catchStartCursor_ = camera_.Cursor();
    camera_.StopGlide();
}

void GameForm::StepCatch() {
    // The target is worked out anew in each step, so the flight ends at a person's present place
    // even if he walks on meanwhile.
    Place target{};
    if (catchHuman_) {
        target = catchHuman_->GetPixel();
        target[1] -= AIM_HEIGHT + catchHuman_->h_ + catchHuman_->GetHeight();
    } else if (catchMapChip_) {
        target = {catchMapChip_->GetDrawX() + 30, catchMapChip_->GetDrawY() + 15};
    }
    camera_.Fly(catchStartCursor_, target, catchFrame_, CATCH_STEPS);
    if (++catchFrame_ <= CATCH_STEPS) return;
    isBuildTrack_ = false;
    // A flight begun by StartCatch2 ends without a change of state, and the player can go on
    // building.
    if (state_ == STATE_CATCH) ChangeState(STATE_MAIN);
}

// ---- Tools

bool GameForm::BuildMode(int model) {
    tool_.buildEffectWait_ = 0;
    // The number is used directly as an index into chipModels_, so it must be that of an existing
    // model.
    tool_.BuildMode(model, Game().chipModels_[model]->frame_);
    return true;
}

bool GameForm::DestructMode() {
    tool_.DestructMode();
    return true;
}

bool GameForm::ReplaceMode(Ptr<MapChip> from) {
    tool_.ReplaceMode(from);
    return true;
}

}  // namespace vadrin::form
