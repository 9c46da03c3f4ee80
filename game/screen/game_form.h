// The village screen: on the stack for the whole of a game, showing the village or the world map. It is always in one
// of fifteen states, which decides what a tick does, what keys and touches mean and what is drawn. It ticks only while
// it is on top, so every window stops the village. Each game has its own, in AppData::frmGame_.
#pragma once
#include <array>
#include <deque>
#include <optional>
#include <string>

#include "framework/storage/property.h"
#include "game/menus/my_form_base.h"
#include "game/screen/camera.h"
#include "game/screen/hands/tool.h"
#include "game/screen/hands/world_focus.h"
#include "game/screen/scenes/scene.h"
#include "game/screen/screen_commands.h"

namespace vadrin::form {

class GameForm final : public MyFormBase {
public:
    static constexpr int STATE_MAIN = 0;               // the village lives, the player looks on
    static constexpr int STATE_BUILD = 1;              // from here to STATE_REPLACE he holds a tool
    static constexpr int STATE_BUILD_ROAD = 2;         //
    static constexpr int STATE_DESTRUCT = 3;           //
    static constexpr int STATE_REPLACE = 4;            //
    static constexpr int STATE_CATCH = 5;              // the cursor flies to a person or a cell
    static constexpr int STATE_TERRITORY = 6;          // scene: land opens
    static constexpr int STATE_WORLD = 7;              // the world map; the village lives on
    static constexpr int STATE_WORLD_OPEN = 8;         // scene: a castle falls
    static constexpr int STATE_WORLD_APPEAR = 9;       // scene: openLord_ appears
    static constexpr int STATE_WORLD_ANIMAL = 10;      // scene: a beaten animal comes out
    static constexpr int STATE_CAPTURE = 11;           // scene: a flag is raised on a land
    static constexpr int STATE_JOIN = 12;              // scene: new villagers walk in
    static constexpr int STATE_CASKET = 13;            // scene: a chest opens
    static constexpr int STATE_TERRITORY_ENABLE = 14;  // scene: land for deeds comes into view
    static constexpr int FADE_IN = ScreenCommands::FADE_IN, FADE_OUT = ScreenCommands::FADE_OUT;
    static constexpr int VIEW_X = Camera::VIEW_X, VIEW_Y = Camera::VIEW_Y;

    GameForm();
    ~GameForm() override;

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;
    bool Finish() override;
    bool OnTouchEvent(TouchEvent& event) override;
    bool ProcessEvent(const AppEvent& event) override;
    std::string ToString() const override;

    // ---- States (game_form_states.cpp)

    /// A scene that is asked for while another one runs waits until that is over.
    void ChangeState(int state);
    void StartScene(const SceneRequest& request);
    void OpenTerritory(int territory);  // becomes the village's at once
    void StartCapture(Ptr<TerritoryData> territory);
    void StartCatch(Ptr<Human> human);  // and follows him
    void StartCatch(Ptr<MapChip> cell);
    void StartCatch2(Ptr<MapChip> cell);  // with the tool in the hand
    bool IsBuildTrack() const { return isBuildTrack_; }
    void StopBuildTrack() { isBuildTrack_ = false; }

    static bool CheckWorldMode(int state) {
        return state >= STATE_WORLD && state <= STATE_WORLD_ANIMAL;
    }
    bool CheckWorldMode() const { return CheckWorldMode(state_); }
    bool HoldsTool() const { return state_ >= STATE_BUILD && state_ <= STATE_REPLACE; }
    bool CheckTouchEnable() const;  // the map answers to fingers
    bool IsMapTouched() const;      // one that went down on it is still there
    void SetStateSoftLabel();

    bool BuildMode(int model);
    bool DestructMode();
    bool ReplaceMode(Ptr<MapChip> from = nullptr);

    // ---- For scripts and windows

    void AddCommandFade(int fadeType) { commands_.AddCommandFade(fadeType); }
    void AddCommandChangeForm(int formId) { commands_.AddCommandChangeForm(formId); }
    /// Near the middle of the view. `skip`: without his entrance; `event`: then with his window and story.
    void AppearNewVillager(Character& chara, bool skip = false, bool event = true);
    /// What is painted once and kept is out of date.
    static void ResetOffscreen();
    static void ResetOffscreenWorld() { ResetOffscreen(); }

    // ---- Looking

    Camera& GetCamera() { return CheckWorldMode() ? worldCamera_ : camera_; }  // of the map shown
    const Camera& GetCamera() const { return CheckWorldMode() ? worldCamera_ : camera_; }
    int GetScale() const { return GetCamera().GetScale(); }
    /// The cell {column, row} that is seen at a place of the village: a roof hides what lies behind it.
    static Place GetCellLocation(int x, int y);
    Place GetCurCellLocation() const;
    Ptr<MapChip> GetCursorChip() const;  // none beside the map
    /// Cursor, markers and balloons make way for fades and scenes.
    bool ShowsCursor() const { return !commands_.IsFading() && !sceneMode_; }

    // ---- The person picked

    static constexpr int AIM_HEIGHT = 10;  // above his feet: there the cursor stands
    void Pick(Ptr<Human> human);
    void LetGo() { focus_ = nullptr, trackingFocus_ = false; }
    /// Lets go when the cursor has left the person; just after picking, only if it is on a facility now.
    void LetGoUnlessFresh();

    // ---- Saving

    /// No scene and no command of the screen is under way. A save would hold neither.
    bool IsQuiet() const;
    bool CanSave() const;                    // nor any window of which a save doesn't hold the rest
    void NoteSave();                         // the player has just saved or loaded the game,
    void NoteWork() { savedTick_ = NEVER; }  // and may have changed something since
    void SaveSoon() { isSaveDue_ = true; }
    /// For when a war or the last year's score is decided: whoever leaves while it is still told keeps the result.
    void CopyNow();
    /// What is due, but with a tool in the hand only every few seconds. Otherwise copies the game once a second.
    void SaveWhenQuiet();

    int state_ = STATE_MAIN;
    int initState_ = -1;      // to enter when the screen comes back from a war
    int frame_ = 0;           // ticks in this state
    bool sceneMode_ = false;  // cursor, marks, balloons and notices are hidden
    Ref<Scene> scene_;        // of the state, if it is one
    Ptr<LordData> openLord_;  // whom STATE_WORLD_APPEAR is to show
    using MyFormBase::loopCounter_;

    Camera camera_{Camera::Kind::Village}, worldCamera_{Camera::Kind::World};
    Ptr<Human> focus_;            // the person picked
    bool trackingFocus_ = false;  // the camera follows him
    int focusWait_ = 0;           // frames for which he counts as just picked
    WorldFocus worldFocus_;
    Tool tool_{*this};
    ScreenCommands commands_{*this};
    Ref<SubForm> menu_;  // keeps its cursor from one opening to the next

private:
    struct Members;  // those that no other class uses

    void FirstInit();
    bool CheckSoftKeys();
    int CountTicks();
    void Animate();
    void Tick(bool first);
    void StartWarWhenArrived();
    bool HasWork() const;
    std::string SaveByItself(bool writes);  // gives why it failed, for the player

    static bool IsScene(int state);
    void EnterState(int state);
    void EnterWorld();
    void BeginCatch(Ptr<Human> human, Ptr<MapChip> cell);
    void StepCatch();
    void StartWaitingScene();

    void AddTouchAreas(Graphics& g) const;
    void DrawNotices(Graphics& g, bool overBar) const;

    static constexpr int NEVER = -1;

    Ref<Members> members_;
    std::deque<SceneRequest> waitingScenes_;
    bool init_ = false;
    int savedTick_ = NEVER;         // see NoteSave
    bool isSaveDue_ = true;         // see SaveSoon; also for a new game
    std::optional<Property> copy_;  // of the game, newer than its saves
    int64_t copyTime_ = 0;          // when it was last copied or saved, by the steady clock
    int errFunc_ = -1;              // for error reports: 1 in Update, 2 in Draw

    Ptr<Human> catchHuman_;
    Ptr<MapChip> catchMapChip_;
    Place catchStartCursor_{};
    int catchFrame_ = 0;
    bool isBuildTrack_ = false;  // the cursor flies although the state is not STATE_CATCH
};

}  // namespace vadrin::form
