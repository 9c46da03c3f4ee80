// Before the first turn of a Battle: the camera passes from the player's rear to the enemy's, the lord has his say, and
// it returns to the middle. Whom it passes draws his weapon.
#include "game/war/army.h"
#include "game/war/battle.h"

namespace vadrin::battle {

void Battle::StepReady() {
    constexpr int RETURN_SPEED = 40;
    if (warReadySkip_) return ChangeState(State::Turn);
    if (phase_ == Phase::Pan) {
        PanOverArmies();
    } else {
        Cameras& cameras = field_.cameras_;
        const int centre = field_.stage_.distance_ / 2 - Cameras::HALF_VIEW;
        cameras.camX_ = std::max(cameras.camX_ - RETURN_SPEED, centre);
        if (cameras.camX_ == centre) ChangeState(State::Turn);
    }
    DrawWeapons();
}

void Battle::Skip() {
    if (state_ != State::Ready) return;
    warReadySkip_ = true;
    if (GiveStatement()) field_.cameras_.camX_ = GetPanEnd();
}

int Battle::GetPanEnd() const {
    constexpr int BEFORE_THE_LAST = 200;
    const Ptr<Fighter> last = field_.troops_.GetEnd(SIDE_ENEMY);
    return last ? TruncInt(last->x_) - BEFORE_THE_LAST : field_.cameras_.camX_;
}

/// Slowly along the armies, fast across the empty ground between them.
void Battle::PanOverArmies() {
    constexpr int SLOW = 5, FAST = 20, BREATH = 5;
    const Troops& troops = field_.troops_;
    int& camX = field_.cameras_.camX_;
    int speed = SLOW;
    const Ptr<Fighter> own = troops.GetHead(SIDE_PLAYER), foe = troops.GetHead(SIDE_ENEMY);
    if (own && foe) {
        const int clear =
            std::min(camX - TruncInt(own->x_), TruncInt(foe->x_) - camX - Cameras::VIEW);
        speed = std::clamp(clear / 20 + SLOW, SLOW, FAST);
    }
    const int end = GetPanEnd();
    camX = std::min(camX + speed, end);
    if (camX < end || !CheckPlayerCommand() || ++frame_ < BREATH) return;
    if (GiveStatement()) {
        frame_ = 0;
    } else {
        ChangePhase(Phase::Return);
    }
}

/// Once; false when there is nothing to say, or no more.
bool Battle::GiveStatement() {
    if (!std::exchange(warStatementFlag_, false) || lord_.GetExecScript().size() == 0) return false;
    LetLordSpeak(lord_, lord_.GetExecScript(), hooks_);
    return true;
}

void Battle::DrawWeapons() {
    for (const Ptr<Fighter> fighter : field_.troops_.All()) {
        if (fighter->Check(Fighter::FLAG_DROW) || !fighter->IsIdle()) continue;
        if (!field_.cameras_.Sees(fighter->x_)) continue;
        if (HasDouble(*fighter->GetCharacter())) {
            fighter->flag_ |= Fighter::FLAG_DROW;
            fighter->AddCommandState(Fighter::STATE_NORMAL);
            fighter->AddCommandAppear();
        } else {
            fighter->AddCommandWait(AppData::Random(3) + 5);
            fighter->AddCommandDrow();
        }
    }
}

}  // namespace vadrin::battle
