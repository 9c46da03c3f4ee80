// A Fighter's attacks. The body's animation tells when: a marker in its first layer is the moment at which the blow
// lands or the shot leaves, and the place where.
#include "framework/core/log.h"
#include "framework/media/resource_manager.h"
#include "game/war/field.h"
#include "game/war/fighter.h"

namespace vadrin::battle {

namespace {

// Texture id that turns a sprite into a marker: GetRelease looks for it in LAYER_MARKER and uses
// only the sprite's position.
constexpr int TEXID_RELEASE = -10;
constexpr int LAYER_MARKER = 0;

bool IsThrow(int motionId) {
    return motionId == AppData::MOTION_THROW_SIDE || motionId == AppData::MOTION_THROW_OVER;
}

}  // namespace

// Called once for each step of the command. The count starts at -1 - wait: a wait of 0 gives -1, a
// wait of 3 gives -4 and so three calls before the motion begins, a wait of -5 gives 4 and enters
// the motion late.
CommandQueue::Progress Fighter::RunAttack(Command& command) {
    const int motionId = command.value;
    if (command.code == SCR_SKILL && !apdat_.skillData_[command.extra]) ThrowNull();
    // Outside war mode the counter is reset while the attack is starting. Strike sets it to 0 at
    // the first hit, and from the next call on it rises by one.
    if (command.count <= 0 && !warMode_) {
        effectFrame_ = -1;
    } else if (effectFrame_ != -1) {
        ++effectFrame_;
    }

    // Asked before the count goes up, because GetRelease looks one frame ahead: the marker found
    // at count 4 belongs to frame 5.
    const Sprite marker = GetRelease(motionId, command.count);
    if (marker) {
        command.released = true;
        if (field_) Release(command, marker);
    }

    // A thrower keeps his pose until what he threw has landed
    const bool watches = IsThrow(motionId) && field_ && field_->shots_.CheckFlight();
    const int end = GetMotion(ConvertMotion(motionId))->wait_ + GetMotionLength(motionId);
    // The count rises even while a throw is being watched, so once it has passed the end the
    // command finishes on the first call that finds no flight.
    if (++command.count >= end && !watches) {
        if (!command.released) {
            Log::Always("motion " + std::to_string(motionId) + " of character " +
                        std::to_string(chara_) + " has no frame that strikes");
        }
        return Progress::Done;
    }
    if (field_) MotionEffect(field_->effects_, motionId, command.count);
    // When another SCR_ATTACK is queued behind this one, the command ends at its marker and drops
    // the rest of the motion, so that a series goes from hit to hit. A queued SCR_SKILL does not
    // shorten it.
    const bool chained = marker && script_.CodeAt(1) == SCR_ATTACK;
    return chained ? Progress::Done : Progress::Waiting;
}

// Compares the body frames at count and count + 1 and answers only on the change into a marked
// frame. If counts 6, 7 and 8 show frames 2, 3 and 3, and frame 3 is marked, count 6 gives the
// marker and count 7 nothing. Neighbouring frames that are both marked release once.
Sprite Fighter::GetRelease(int motionId, int count) const {
    const bool begins = count == -1;
    const int before = GetBodyFrame(motionId, count), after = GetBodyFrame(motionId, count + 1);
    if (before == after && !begins) return {};
    const Seb& body = *apdat_.resBody_->seb[GetBodySeb()];
    const Sprite marker = body.GetSprite(after, LAYER_MARKER);
    // At count -1 there is no earlier frame to compare with, so a marker in the very first frame
    // counts as fresh.
    const bool fresh = begins || body.GetSprite(before, LAYER_MARKER).TexId != TEXID_RELEASE;
    return marker.TexId == TEXID_RELEASE && fresh ? marker : Sprite{};
}

// Needs a field; RunAttack checks that. The target is looked up at the moment of release, so a
// change of actTarget_ during the swing still counts.
void Fighter::Release(const Command& attack, const Sprite& marker) {
    const int motionId = attack.value;
    const bool critical = attack.option;
    const Ptr<Fighter> target = field_->troops_.GetFighter(actTarget_);
    if (!apdat_.motionSetData_[motionId]->Check(MotionSetData::FLAG_SHOT)) {
        return Strike(target, critical);
    }
    const auto [saddleX, saddleY] = GetSaddle(motionId);
    const Offset from{marker.TransX + saddleX, marker.TransY + saddleY};
    const Ptr<ItemData> special = GetEquip(Character::EQUIP_SPECIAL);
    const int arms = GetArmsType();
    // A throwing motion without a special item that can be shot falls through to the weapon: with
    // a bow or gun in hand that is fired, with anything else nothing leaves.
    if (IsThrow(motionId) && special && special->shot_ != -1) {
        Throw(*special, from, target, critical);
    } else if (arms == ItemData::ARMSTYPE_BOW || arms == ItemData::ARMSTYPE_GUN) {
        Shoot(motionId, from, target, critical);
    }
}

/// A weapon of several blows shares its offence among them.
int Fighter::GetOffensePerBlow() const {
    const Ptr<ItemData> arms = GetEquip(Character::EQUIP_ARMS);
    const int blows = arms ? std::max(arms->attackCount_, 1) : 1;
    // Rounded up, so that a small offence is not lost in the division: 10 over 3 blows gives 4
    // each.
    return (GetStatus(Character::STATUS_OFFENSE) + blows - 1) / blows;
}

void Fighter::Strike(Ptr<Fighter> target, bool critical) {
    // A blow at nobody, or at a figure already down, does nothing and leaves effectFrame_ as it
    // is.
    if (!target || target->hp_ <= 0) return;
    // Bows and guns do little damage at close range
    const int offense =
        CheckShortRange() ? GetOffensePerBlow() : GetStatus(Character::STATUS_OFFENSE) / 3;
    target->Damage(offense, critical, this);
    if (effectFrame_ == -1) effectFrame_ = 0;
}

Flight& Fighter::Launch(int model, Offset from, Ptr<Fighter> target, int offense, bool critical) {
    // Sprite offsets count downward and h upward, hence the minus: a marker at -12 on a figure
    // with h 0 starts the flight at height 12.
    return field_->shots_.ShotFlight(
        Flight(*this, *apdat_.flightData_[model], x_ + static_cast<float>(from[0]), z_,
               h_ - static_cast<float>(from[1]), target, offense, critical));
}

// The item's shot_ must name a flight, which Release has checked. An item of 20 thrown with a
// STATUS_SHT of 50 gives 20 + 16 = 36.
void Fighter::Throw(const ItemData& item, Offset from, Ptr<Fighter> target, bool critical) {
    const int offense = item.throwOffense_ + GetStatus(Character::STATUS_SHT) / 3;
    Flight& flight = Launch(item.shot_, from, target, offense, critical);
    if (flight.Type() == FlightData::TYPE_BOMB) flight.Lob();
    if (flight.Type() == FlightData::TYPE_ARROW) flight.Update();
}

// Needs a weapon in the arms slot, as it is read without a test; Release comes here only for bows
// and guns.
void Fighter::Shoot(int motionId, Offset from, Ptr<Fighter> target, bool critical) {
    const ItemData& arms = *GetEquip(Character::EQUIP_ARMS);
    if (arms.shot_ == -1) return;
    from[0] += Forward() * arms.length_;
    Flight& flight = Launch(arms.shot_, from, target, GetOffensePerBlow(), critical);
    const bool bomb = flight.Type() == FlightData::TYPE_BOMB;
    // Height first, then the aim of a volley, then the first Update, so that this first step
    // already starts from the corrected flight.
    if (bomb) flight.h_ -= 4;
    if (motionId == AppData::MOTION_WAR_PLUNGING_SHOT) field_->shots_.AimVolley(flight);
    if (bomb || flight.Type() == FlightData::TYPE_ARROW) flight.Update();
    apdat_.PlaySe(arms.armsType_ == ItemData::ARMSTYPE_BOW ? AppData::RESSOUND_SND_ARROW
                                                           : AppData::RESSOUND_SND_HINAWA);
}

Fighter::Offset Fighter::GetSaddle(int motionId) const {
    // Callers add the result without asking whether the figure rides: on foot, or in a motion not
    // shown in the riding posture, it is {0, 0}.
    if (!partner_ || ConvertPosture(ConvertMotion(motionId)) != MotionData::POSTURE_RIDE) return {};
    const int frame = apdat_.GetBodyFrame(*partner_->GetCharacter(), AppData::MOTION_READY, frame_,
                                          Check(FLAG_DROW), MotionData::POSTURE_STAND);
    const Seb& mount = *apdat_.resBody_->seb[GetMountSeb(AppData::MOTION_READY)];
    const Sprite saddle = mount.GetSprite(frame, LAYER_SADDLE);
    return {saddle.TransX, saddle.TransY};
}

// Acts only when the frame enters a new step of the animation. At speed 3, frame 3 starts step 1
// and frame 6 step 2, while frames 4 and 5 return early. Step 0 starts nothing, as there is no
// step before it.
void Fighter::MotionEffect(Effects& effects, int motionId, int frame) const {
    const int shown = ConvertMotion(motionId), posture = ConvertPosture(shown);
    const MotionData& motion = *GetMotion(shown);
    const int speed = motion.motionSpeed_[posture];
    // A speed of 0 must be caught here, since it divides the frame below.
    if (motion.effectFrames_.IsNone() || speed == 0) return;
    const int step = std::max(frame, 0) / speed;
    if (step == std::max(frame - 1, 0) / speed) return;
    const Ints2& steps = motion.effectFrames_[posture];
    if (step >= static_cast<int>(steps.size()) || steps[step].size() == 0) return;

    const auto [saddleX, saddleY] = GetSaddle(motionId);
    const Ptr<ItemData> arms = GetEquip(Character::EQUIP_ARMS);
    effects.AddEffectMotion(TruncInt(x_) + saddleX + (arms ? Forward() * arms->length_ : 0),
                            TruncInt(-z_ - h_) + saddleY, TruncInt((1 - z_) * 100 + 1),
                            AppData::GetRotateBody(motion.effectSeb_, dir_), steps[step],
                            motion.effectSpeed_[posture]);
}

}  // namespace vadrin::battle
