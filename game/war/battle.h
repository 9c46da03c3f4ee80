// One war, from the armies' arrival to its settlement. It needs no screen: step it, and age its effects.
//
//   Ready    the camera passes both armies, weapons are drawn, the lord has his say
//   Turn     the banner of a turn, at most three times, each followed by
//   War      guns, bows, foot and riders act, one type after the other and both sides at once
//   Result   the winners run on, or both sides go home
#pragma once
#include <memory>
#include <optional>

#include "game/war/actions/power_up_show.h"
#include "game/war/field.h"
#include "game/war/settlement.h"
#include "game/war/war_clock.h"

namespace vadrin::battle {

class CorpsAction;

class Battle {
public:
    enum class State { Ready, Turn, War, Result };
    static constexpr int WARTURN_MAX = 3;
    static constexpr int NOBODY = -1;

    /// Of the session's warBattleForce_ against `lord`. The width of the view is part of the rules, see Cameras.
    Battle(LordData& lord, int viewWidth, BattleHooks hooks = {});
    ~Battle();

    /// Does nothing once the war is settled. A window that a hook has opened should be closed before the next one.
    void Step();
    /// Once for each drawn frame; without a screen, once for each step.
    void AgeEffects();
    /// Cuts State::Ready short, but not what the lord has to say.
    void Skip();
    void Retire();
    /// For whoever leaves now, even if the last enemy has only just fallen. Nobody has the last words. False: not won.
    bool SettleVictory();
    void SetViewWidth(int width) { field_.cameras_.viewWidth_ = width; }

    State GetState() const { return state_; }
    int Frame() const { return frame_; }  // steps in the state, or in its present phase
    int WarMode() const { return static_cast<int>(phase_); }  // that phase, for error reports
    int Turn() const { return warTurn_; }
    int Acting() const;  // the soldier type whose turn it is, or NOBODY
    int ActingFrame() const { return currentFighterFrame_; }
    int MeleeTimeLeft() const;                 // -1 until the foot's clock runs
    int Result() const { return warWinner_; }  // means nothing before State::Result
    bool IsSkipped() const { return warReadySkip_; }
    bool IsSettled() const { return settled_; }
    /// Nobody has a command, and no aimed shot is about.
    bool CheckPlayerCommand() const;

    const LordData& Lord(int side) const { return side == SIDE_PLAYER ? ownLord_ : lord_; }
    const Fighters& Villagers() const { return villagers_; }  // the fallen too
    const WarClock& Clock() const { return clock_; }
    const Field& GetField() const { return field_; }
    Field& GetField() { return field_; }
    void ChangeState(State state);

private:
    enum class Phase { Choice, Split, Action, Pause, Decision, Show = 10, Pan, Return };

    void FindVillagers();
    void ChangePhase(Phase phase, int frame = 0);
    void BeginTurn();

    // battle_ready.cpp
    void StepReady();
    void PanOverArmies();
    bool GiveStatement();
    void DrawWeapons();
    int GetPanEnd() const;

    // battle_turns.cpp. False: the field stands still in this step.
    bool StepWar();
    bool ChooseCorps();
    void SetWarActionGroup(int order);
    void SplitCameras();
    void ShowPowerUp();
    void Act();
    void ExplainDamage();

    void Decide();
    void StepResult();
    void RunOn(int winner);
    void GoHome();

    AppData& apdat_;
    LordData &lord_, &ownLord_;
    const BattleHooks hooks_;
    Field field_;
    Fighters villagers_;
    WarClock clock_;

    State state_ = State::Ready;
    Phase phase_ = Phase::Pan;
    int frame_ = 0;
    bool warStatementFlag_ = true, warReadySkip_ = false;
    int warTurn_ = 0;
    int currentFighter_ = NOBODY, currentFighterFrame_ = 0;  // place in the order of a turn
    std::unique_ptr<CorpsAction> action_;
    std::optional<PowerUpShow> show_;
    int damageExplainFrame_ = 0;  // steps since the last enemy fell
    int warWinner_ = RESULT_DRAW;
    bool settled_ = false;
};

}  // namespace vadrin::battle
