/*
 * Runs a single fighter: his commands, balloon, skill, animation frame and movement. Update works
 * through the command queue and then the counters, while the Move with a goal only leaves a
 * velocity in vx_ and vz_. The Move without arguments spends that velocity and clears it, so it
 * belongs after Update in a step. Rider and mount are two fighters tied by partner_, and the mount
 * is put where its rider is as long as he rides.
 */
#include "game/war/fighter.h"

#include <limits>

#include "framework/core/fast_math.h"
#include "game/toolkit/balloons.h"
#include "game/war/field.h"

namespace vadrin::battle {

namespace {

constexpr int ENDLESS = std::numeric_limits<int>::max();

Ptr<Character> MountOf(const Character& rider) {
    const Ptr<Character> pet = rider.GetPet();
    return pet && pet->Check(Character::FLAG_RIDE) ? pet : nullptr;
}

int UsesOf(Ptr<ItemData> special) {
    if (!special || special->equipSpecial_.size() == 0) return 0;
    switch (special->equipSpecial_[0]) {
        case ItemData::EQUIPSPECIAL_THROW: return ENDLESS;
        case ItemData::EQUIPSPECIAL_HEAL: return 1;
        default: return 0;
    }
}

}  // namespace

Fighter::Fighter(int type, int chara, Ptr<Field> field)
    : type_(type),
      chara_(chara),
      dir_(type == TYPE_NPC ? DIR_LEFT : DIR_RIGHT),
      apdat_(Game()),
      field_(field) {
    const Character& person = *GetCharacter();
    if (MountOf(person)) posture_ = MotionData::POSTURE_RIDE;
    equip_ = person.equip_;
    hp_ = GetStatus(Character::STATUS_HP);
    specialEquipNum_ = UsesOf(GetEquip(Character::EQUIP_SPECIAL));
}

Ref<Fighter> Fighter::MakeMount() {
    const Ptr<Character> animal = MountOf(*GetCharacter());
    if (!animal) return nullptr;
    const Ref<Fighter> mount = MakeRef<Fighter>(TYPE_PET, animal->id_, field_);
    mount->x_ = x_ - 8;
    mount->z_ = z_ - 3;
    mount->dir_ = dir_;
    mount->partner_ = this;
    // Both ends of the tie are needed: the rider turns his mount through it in Face, and the mount
    // finds its rider through it in Move.
    partner_ = mount;
    posture_ = MotionData::POSTURE_RIDE;
    return mount;
}

int Fighter::GetStatus(int status) const {
    int value = GetCharacter()->GetStatus(status);
    if (status != Character::STATUS_OFFENSE) return value;
    for (int id : GetTacticsSkills()) {
        const SkillData& tactic = *apdat_.skillData_[id];
        if (tactic.type_ != SkillData::TYPE_OFFENSE_TACTICS) continue;
        // Several tactics build on each other, rounded down in between: 15 with 10 and 20 percent
        // becomes 16 and then 19.
        value = value * (tactic.data_[0] + 100) / 100;
    }
    return value;
}

Ptr<ItemData> Fighter::GetSpecial(int kind) const {
    // UsesOf gives 0 for an item without special entries, so this also keeps the [0] below from an
    // empty list, as long as the count belongs to the item worn.
    if (specialEquipNum_ == 0) return nullptr;
    const Ptr<ItemData> item = GetEquip(Character::EQUIP_SPECIAL);
    return item && item->equipSpecial_[0] == kind ? item : nullptr;
}

bool Fighter::CheckEquipFlag(int equipNo, int bits) const {
    const Ptr<ItemData> item = GetEquip(equipNo);
    return item && item->Check(bits);
}

bool Fighter::CheckRideOn() const { return type_ == TYPE_PET && partner_ && partner_->Rides(); }

int Fighter::GetRideAltitude() const { return Rides() ? 8 : 0; }

bool Fighter::Update() {
    // True, as false would have the Field put him among the leaving.
    if (state_ == STATE_REMOVED) return true;
    oldH_ = h_;
    UpdateFukidashi();
    if (skillUsing_) ++skillFrame_;
    // Whoever asks for his removal skips the counters below.
    if (!script_.RunFrame([this](Command& command) { return Run(command); })) return false;
    UpdateSkill();
    CountFrame();
    return true;
}

void Fighter::UpdateFukidashi() {
    // The delay runs down only while there is a balloon. With a delay of 3 and a time of 10, three
    // calls pass first, and the 13th takes it away.
    if (fukidashiNo_ == -1 || fukidashiDelay_-- > 0) return;
    if (++fukidashiTime_ >= fukidashiTimeMax_) fukidashiNo_ = -1;
}

/// Quick shots last for one attack, special blows until all of them are dealt.
void Fighter::UpdateSkill() {
    // This comes after the commands, so an attack finished in this frame can already end the
    // skill.
    if (!skillUsing_ || !IsIdle()) return;
    const int type = GetSkillType();
    if (type == SkillData::TYPE_SHOOT ||
        (type == SkillData::TYPE_ATTACK && skillCount_ >= GetSkill()->data_[0])) {
        skillUsing_ = false;
    }
}

void Fighter::CountFrame() {
    constexpr int SINKING = 10;
    switch (state_) {
        case STATE_NORMAL:
            ++frame_;
            if (vx_ != 0 || vz_ != 0) frame_ %= ENDLESS / 2;
            break;
        case STATE_SNEAK:
        // The remainder keeps the frame below the largest int, so that adding 1 cannot overflow.
        case STATE_ARREST: frame_ = (frame_ + 1) % ENDLESS; break;
        // Counts up to 10 and stays there, so the sinking does not start over.
        case STATE_SNEAK_HIDE: frame_ = std::min(frame_ + 1, SINKING); break;
        default: frame_ = 0;
    }
}

void Fighter::Move() {
    constexpr float ACCELERATION = 0.5f, FIRST_SPEED = 2;
    if (state_ == STATE_REMOVED) return;
    x_ += vx_;
    z_ += vz_;
    // Dust and facing both read the velocity, so they have to come before it is cleared.
    RaiseDust();
    // From a standstill this gives 2, then 2.5, 3 and so on up to maxSpeed_. On a Field BeginStep
    // sets both speeds alike, so nobody has to pick up speed there.
    speed_ = std::min(std::max(speed_ + ACCELERATION, FIRST_SPEED), maxSpeed_);
    // Only a move or a charge turns a soldier round; a velocity from any other command leaves his
    // facing alone.
    if (warMode_ && vx_ != 0 && !IsIdle() && GetFirstScript()->Moves()) {
        Face(vx_ > 0 ? DIR_RIGHT : DIR_LEFT);
    }
    vx_ = vz_ = 0;
    if (CheckRideOn()) {
        x_ = partner_->x_;
        z_ = partner_->z_;
    }
}

void Fighter::RaiseDust() {
    constexpr float RUNNING = 5;
    constexpr int INTERVAL = 3;
    if (vx_ * vx_ + vz_ * vz_ < RUNNING * RUNNING || Check(FLAG_TORCH)) {
        dustFrame_ = 0;
        return;
    }
    // While he keeps running, dust comes in the 1st, 4th, 7th frame and so on; slowing below 5
    // starts the count anew.
    if (dustFrame_++ % INTERVAL != 0 || !field_) return;
    if (GetCharacter()->Check(Character::FLAG_FLY) || Check(FLAG_DUMMY)) return;
    field_->effects_.AddEffectDust(TruncInt(x_), TruncInt(-z_ - h_), TruncInt((1 - z_) * 100));
}

void Fighter::Face(int dir) {
    dir_ = dir;
    if (Rides()) partner_->dir_ = dir;
}

bool Fighter::Move(float x, float z, float rapid) {
    constexpr float NEAR_ENOUGH = 0.5f;
    if (rapid >= 0 && rapid < 0.1f) rapid = speed_;
    // A negative speed puts him at the goal at once, without any velocity.
    if (rapid < 0) {
        x_ = x;
        z_ = z;
        return true;
    }
    const float dx = x - x_, dz = z - z_, square = dx * dx + dz * dz;
    // This also keeps the division below from a distance of 0.
    if (square < NEAR_ENOUGH * NEAR_ENOUGH) return true;
    // The step never passes the goal. With 30 and 40 to go and a speed of 5 the velocity is 3 and
    // 4; with 3 left it is just 3. Arrival is reported by the call after that last step.
    const float distance = FastMath::Sqrt(square), step = std::min(rapid, distance);
    vx_ = dx * step / distance;
    vz_ = dz * step / distance;
    return false;
}

void Fighter::ChangeState(int state) {
    frame_ = 0;
    state_ = state;
    posture_ = MotionData::POSTURE_STAND;
    if (state == STATE_SNEAK || state == STATE_SNEAK_HIDE) {
        posture_ = MotionData::POSTURE_SIT;
    } else if ((state == STATE_NORMAL || state == STATE_HIDE) && partner_ && partner_->hp_ > 0 &&
               partner_->GetCharacter()->Check(Character::FLAG_RIDE)) {
        // Back into the saddle, provided the partner lives and can be ridden; in any other state
        // he stands on foot.
        posture_ = MotionData::POSTURE_RIDE;
    }
}

void Fighter::ThrowTorch() {
    constexpr int ARM = 6, HAND_HEIGHT = 20;
    // Without the flag RaiseDust can raise dust for him again, and he gives up the torch even
    // where there is no field to show it on.
    flag_ &= ~FLAG_TORCH;
    if (!field_) return;
    const bool right = dir_ == DIR_RIGHT;
    field_->effects_.AddEffectTorch(
        TruncInt(x_) + (right ? ARM : -ARM), TruncInt(-z_ - h_), TruncInt((1 - z_) * 100),
        right ? AppData::RESBATTLE_SEB_TORCH_R : AppData::RESBATTLE_SEB_TORCH_L, HAND_HEIGHT);
}

void Fighter::SetFukidashi(int id, int time, int delay) {
    // A balloon whose time is up must not outrank the new one in the check below.
    if (fukidashiTime_ >= fukidashiTimeMax_) fukidashiNo_ = -1;
    if (CheckFukidashiPriority(id, fukidashiNo_)) {
        fukidashiNo_ = id;
        fukidashiTimeMax_ = time;
        fukidashiTime_ = 0;
    }
    fukidashiDelay_ = delay;
}

}  // namespace vadrin::battle
