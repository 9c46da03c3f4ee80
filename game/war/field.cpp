/*
 * Carries out one step of a war on people, bodies and corps. BeginStep rebuilds the grid and sets
 * speeds, RunCommands lets the fighters act and notes who asks to leave, and EndStep moves shots
 * and people, removes the leavers and brings the tactics up to date. The three share present_ and
 * leaving_, so they have to run in this order. Death can strike in the middle of a step, which is
 * why the loops ask troops_ who is still on the field.
 */
#include "game/war/field.h"

namespace vadrin::battle {

Fighter& Field::Enlist(int side, int chara) {
    const Ref<Fighter> soldier = MakeRef<Fighter>(side, chara, this);
    soldier->flag_ |= Fighter::FLAG_CAUTION;
    soldier->soldierType_ = soldier->GetCharacter()->GetSoldierType();
    soldier->warMode_ = true;
    troops_.AddFighter(soldier);
    if (const Ref<Fighter> mount = soldier->MakeMount()) troops_.AddFighter(mount);
    return *soldier;
}

int Field::Power(int side) const {
    int power = 0;
    for (const Corps& corps : armies_[side].corps) power += corps.Power();
    return power;
}

int Field::PowerMax(int side) const {
    int power = 0;
    for (const Corps& corps : armies_[side].corps) power += corps.PowerMax();
    return power;
}

bool Field::AnybodyOf(int soldierType) const {
    return CorpsOf(SIDE_PLAYER, soldierType).Power() > 0 ||
           CorpsOf(SIDE_ENEMY, soldierType).Power() > 0;
}

void Field::Damage(const Fighter& fighter, int hp) {
    CorpsOf(fighter).Damage(hp);
    // The whole blow is booked, even beyond what the corps has left: 50 against a corps with 30
    // brings it to 0 and adds 50 here.
    armies_[fighter.Side()].warDamage += hp;
}

void Field::ClearWarDamage() {
    for (Army& army : armies_) army.warDamage = 0;
}

void Field::Death(Fighter& fighter) {
    constexpr float UP = 15, BACK = 5;
    Game().PlaySe(AppData::RESSOUND_SND_DEATH);
    // Must come before the script is cleared, because the mount takes its way from the rider's
    // running command.
    if (fighter.partner_) Bolt(*fighter.partner_, fighter);
    fighter.ClearScript();
    fighter.ChangeState(Fighter::STATE_DOWN);
    fighter.vh_ = UP;
    fighter.vx_ = fighter.dir_ == Fighter::DIR_RIGHT ? -BACK : BACK;
    troops_.RemoveFighter(fighter);
    pop_.Add(&fighter);
    // He has left troops_ by now; otherwise he would be the nearest to himself and keep the
    // standard.
    if (fighter.back_ != -1) PassStandard(fighter);
}

/// To whoever stands nearest, so that the army always has a leader to be seen.
void Field::PassStandard(Fighter& fallen) const {
    const Fighters& army = troops_.Of(fallen.Side());
    // With nobody left there is no nearest one to point to, and the standard stays with the
    // fallen.
    if (army.IsEmpty()) return;
    const auto distance = [&](Ptr<Fighter> fighter) { return std::abs(fighter->x_ - fallen.x_); };
    (*std::ranges::min_element(army, {}, distance))->back_ = std::exchange(fallen.back_, -1);
}

/// A mount whose rider falls goes on where he was going, and is gone.
void Field::Bolt(Fighter& mount, const Fighter& rider) {
    if (mount.CheckRideOn()) {
        mount.dir_ = rider.dir_;
        mount.x_ = rider.x_;
        mount.z_ = rider.z_;
    }
    const Ptr<const Command> command = rider.GetFirstScript();
    if (!command || !command->Moves()) return;
    const Way& way = command->way;
    mount.dir_ = rider.dir_;
    mount.AddCommandMove(way.x, way.z, way.rapid / Way::HUNDREDTHS, way.type,
                         way.arg / Way::HUNDREDTHS);
    mount.AddCommandRemove();
}

void Field::UpdateTactics() {
    for (int side : SIDES) {
        for (int type : SOLDIER_TYPES)
            CorpsOf(side, type).tactics_.UpdateTactics(troops_.Of(side), type);
    }
}

void Field::BeginStep() {
    constexpr int SPEED = 7;
    grid_.Rebuild(troops_.All());
    for (const Ptr<Fighter> fighter : troops_.All()) {
        int speed = SPEED;
        for (int side : SIDES) {
            if (fighter->type_ == Opposite(side)) continue;  // a mount belongs to neither
            // A soldier gets the strength of his own corps alone: 2 makes 9. For a mount neither
            // side is skipped, so both are added.
            speed +=
                CorpsOf(side, fighter->soldierType_).tactics_.Strength(SkillData::TYPE_DOG_RUN);
        }
        fighter->speed_ = fighter->maxSpeed_ = static_cast<float>(speed);
    }
}

void Field::RunCommands() {
    present_ = troops_.All();  // blows take people off that list
    std::ranges::reverse(present_);
    for (const Ptr<Fighter> fighter : present_) {
        // An earlier fighter in this loop may have struck him down. Those who want to leave stay
        // listed until EndStep, so that nobody vanishes while others still act.
        if (troops_.IsOnField(*fighter) && !fighter->Update()) leaving_.Add(fighter);
    }
}

void Field::EndStep(int acting) {
    shots_.Update(acting);
    for (const Ptr<Fighter> fighter : present_) {
        if (troops_.IsOnField(*fighter)) fighter->Move();
    }
    for (const Ptr<Fighter> fighter : leaving_) troops_.RemoveFighter(*fighter);
    leaving_.Clear();
    MoveBodies();
    // After the removals, so that a tactic is lost in the same step as the last one who knew it.
    UpdateTactics();
    for (Army& army : armies_) {
        for (Corps& corps : army.corps) corps.tactics_.Rotate();
    }
}

void Field::MoveBodies() {
    constexpr float GRAVITY = 2;
    // Backwards because of the removal. A body thrown up from the ground at 15 rises to 64 by the
    // 8th step, is back at 0 in the 16th and goes in the 17th.
    for (int i = pop_.Size() - 1; i >= 0; --i) {
        Fighter& body = *pop_.ElementAt(i);
        ++body.frame_;
        body.x_ += body.vx_;
        body.h_ += body.vh_;
        body.vh_ -= GRAVITY;
        if (body.h_ < 0) pop_.RemoveElementAt(i);
    }
}

}  // namespace vadrin::battle
