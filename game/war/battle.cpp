/*
 * Runs one war as a machine of states and phases. The constructor musters both armies, forms them
 * up and places the camera; then each Step lets the present state act, runs the fighters' commands
 * and ends the field's step. ChangeState sets the frame count back to 0, and the turn's banner and
 * the result are timed by it. Decide or Retire leads to State::Result, where the winners run on or
 * both sides go home until Settle gets the outcome.
 */
#include "game/war/battle.h"

#include "game/war/actions/corps_action.h"
#include "game/war/army.h"
#include "game/war/formation.h"

namespace vadrin::battle {

namespace {

constexpr int TURN_BANNER_LENGTH = 20, RESULT_LENGTH = 60;
constexpr int COURT_RESTS = 2 * AppData::TIME_WEEK;

}  // namespace

Battle::Battle(LordData& lord, int viewWidth, BattleHooks hooks)
    : apdat_(Game()),
      lord_(lord),
      ownLord_(lord.CheckCorpsBattle() ? *apdat_.lordGeneral_ : *apdat_.lordVillage_),
      hooks_(std::move(hooks)),
      field_(*apdat_.stageData_[lord.field_]) {
    if (lord_.CheckCorpsBattle()) apdat_.PlaySe(AppData::RESSOUND_SND_HORAGAI);
    const Troops& troops = field_.troops_;
    Muster(field_, SIDE_PLAYER, ownLord_, apdat_.warBattleForce_);
    Muster(field_, SIDE_ENEMY, lord_);
    // Chosen before the standards are raised, since RaiseStandard falls back on talker_.
    ownLord_.talker_ = ChooseTalker(troops.Of(SIDE_PLAYER));
    lord_.talker_ = ChooseTalker(troops.Of(SIDE_ENEMY));
    RaiseStandard(troops.Of(SIDE_PLAYER), ownLord_);
    RaiseStandard(troops.Of(SIDE_ENEMY), lord_);
    ResetFormation(troops, field_.stage_);
    FindVillagers();
    field_.UpdateTactics();

    SetViewWidth(viewWidth);
    if (const Ptr<Fighter> head = troops.GetHead(SIDE_PLAYER)) {
        constexpr int BEHIND_THE_LAST = 40;
        // Starts 40 behind the smaller x: the last man's, or the point half a view before the
        // head.
        field_.cameras_.camX_ = std::min(TruncInt(head->x_) - Cameras::HALF_VIEW,
                                         TruncInt(troops.GetEnd(SIDE_PLAYER)->x_)) -
                                BEHIND_THE_LAST;
    }
}

Battle::~Battle() = default;

void Battle::FindVillagers() {
    for (int chara : apdat_.warBattleForce_) {
        for (const Ptr<Fighter> fighter : field_.troops_.Of(SIDE_PLAYER)) {
            if (fighter->chara_ != chara) continue;
            // A villager who was called twice is entered twice, and both are hidden at first;
            // DrawWeapons makes them appear.
            villagers_.Add(fighter);
            if (HasDouble(*fighter->GetCharacter())) fighter->ChangeState(Fighter::STATE_HIDE);
        }
    }
}

void Battle::Step() {
    if (settled_) return;
    field_.BeginStep();
    switch (state_) {
        case State::Ready: StepReady(); break;
        case State::Turn:
            if (++frame_ == TURN_BANNER_LENGTH) ChangeState(State::War);
            break;
        case State::War:
            // A false from StepWar freezes the field: no commands run, and EndStep is left out.
            if (!StepWar()) return;
            break;
        case State::Result: StepResult(); break;
    }
    field_.RunCommands();
    // Follows RunCommands, so it works with what the fighters have just done. action_ exists by
    // now, because SetWarActionGroup makes it before this phase can begin.
    if (state_ == State::War && phase_ == Phase::Action) action_->Collide();
    field_.EndStep(Acting());
}

void Battle::AgeEffects() {
    field_.effects_.Age();
    clock_.CatchUp(state_ != State::Result && phase_ != Phase::Decision);
}

bool Battle::CheckPlayerCommand() const {
    return !field_.shots_.CheckFlight() &&
           std::ranges::all_of(field_.troops_.All(), [](Ptr<Fighter> f) { return f->IsIdle(); });
}

void Battle::ChangeState(State state) {
    state_ = state;
    ChangePhase(state == State::Ready ? Phase::Pan : Phase::Choice);
    if (state == State::Turn) BeginTurn();
}

void Battle::ChangePhase(Phase phase, int frame) {
    phase_ = phase;
    frame_ = frame;
}

void Battle::BeginTurn() {
    // The first turn keeps the formation that the constructor has set up.
    if (warTurn_ > 0) {
        field_.troops_.ErasePet();
        ResetFormation(field_.troops_, field_.stage_);
    }
    for (const Ptr<Fighter> fighter : field_.troops_.All()) {
        // Sets the flag also for those whom DrawWeapons has not reached because Skip cut the
        // camera's way short.
        fighter->flag_ |= Fighter::FLAG_DROW | Fighter::FLAG_CAUTION;
        fighter->ClearScript();
    }
    // NOBODY is -1, so ChooseCorps begins with place 0 of the order.
    currentFighter_ = NOBODY;
    currentFighterFrame_ = 0;
    field_.cameras_.Centre(static_cast<float>(field_.stage_.distance_ / 2));
}

/// When nobody is left on either side, the player has won.
void Battle::Decide() {
    if (field_.Power(SIDE_ENEMY) == 0) {
        warWinner_ = RESULT_VICTORY;
        apdat_.PlayJingle(AppData::RESSOUND_SND_WIN);
    } else if (field_.Power(SIDE_PLAYER) == 0) {
        warWinner_ = RESULT_DEFEAT;
        apdat_.PlayJingle(AppData::RESSOUND_SND_LOSE);
    }
    const bool court = lord_.type_ == LordData::TYPE_IMPERIAL;
    // Reinforce follows a draw too, not only a defeat.
    if (warWinner_ != RESULT_VICTORY && (court || lord_.type_ == LordData::TYPE_DAIMYO)) {
        Reinforce(hooks_);
    }
    if (court) apdat_.save_->ints[AppData::SAVEI_IMPERIAL_CLOSE] = COURT_RESTS;
    field_.troops_.ErasePet();
    ChangeState(State::Result);
}

void Battle::Retire() {
    if (state_ == State::Result) return;
    // A defeat whatever strength is left. Reinforce and the court's rest belong to Decide and are
    // not touched here.
    warWinner_ = RESULT_DEFEAT;
    apdat_.PlayJingle(AppData::RESSOUND_SND_LOSE);
    field_.troops_.ErasePet();
    ChangeState(State::Result);
}

bool Battle::SettleVictory() {
    // The last enemy may have fallen before StepWar came to Decide; calling it here sets the
    // result at once.
    if (state_ != State::Result && field_.Power(SIDE_ENEMY) == 0) Decide();
    if (state_ != State::Result || warWinner_ != RESULT_VICTORY) return false;
    Settle(lord_, warWinner_, {});
    return true;
}

void Battle::StepResult() {
    if (frame_ == 0 && warWinner_ == RESULT_DRAW) {
        GoHome();
    } else if (frame_ == 0) {
        RunOn(warWinner_ == RESULT_VICTORY ? SIDE_PLAYER : SIDE_ENEMY);
    }
    if (++frame_ < RESULT_LENGTH) return;
    // Set before Settle, so that a Step from within a hook returns at once.
    settled_ = true;
    Settle(lord_, warWinner_, hooks_);
}

void Battle::RunOn(int winner) {
    constexpr int RUN = 6;
    const Troops& troops = field_.troops_;
    Ptr<Fighter> head = troops.GetIdleHead(winner);
    if (!head) head = troops.GetHead(winner);
    if (head) field_.cameras_.camX_ = TruncInt(head->x_) - Cameras::HALF_VIEW;
    field_.cameras_.Join();
    for (const Ptr<Fighter> fighter : troops.Of(winner)) {
        fighter->ClearScript();
        fighter->AddCommandMove(field_.FarEnd(winner), TruncInt(fighter->z_), RUN);
    }
}

/// Who is still busy runs; the others put their weapons away first and stroll.
void Battle::GoHome() {
    constexpr int RUN = 5, STROLL = 2;
    for (int side : SIDES) {
        for (const Ptr<Fighter> fighter : field_.troops_.Of(side)) {
            // Asked before ClearScript, which takes away the commands that make him busy.
            const bool busy = !fighter->IsIdle();
            fighter->ClearScript();
            if (!busy) {
                fighter->AddCommandPut();
                fighter->AddCommandWait(5);
            }
            fighter->AddCommandMove(field_.FarEnd(Opposite(side)), TruncInt(fighter->z_),
                                    busy ? RUN : STROLL);
        }
    }
}

}  // namespace vadrin::battle
