// What a Fighter takes and what it can do about it: damage, healing, reach, skills.
#include "game/war/field.h"
#include "game/war/fighter.h"

namespace vadrin::battle {

// Without a field there is no corps to ask, so the list is empty.
std::span<const int> Fighter::GetTacticsSkills() const {
    if (!field_) return {};
    return field_->CorpsOf(*this).tactics_.List();
}

// Returns the full damage, even beyond the hit points left: with 5 left and a damage of 12, the
// figure and the field lose 5, but 12 is shown and returned.
int Fighter::Damage(int offense, bool critical, Ptr<const Fighter> attacker, bool shot,
                    bool motion) {
    constexpr int SHIELD_DISTANCE = 13, CHEST_HEIGHT = 10, REELING = 5, RIDDEN_DOWN = 10;
    Effects& effects = field_->effects_;
    const int attackerType = attacker ? attacker->soldierType_ : LordData::SOLDIERTYPE_SWORD;

    // The soldier types must keep the same order as the guard skills from TYPE_GUARD_SWORD on. A
    // blow without an attacker is parried as a sword's.
    const int shield =
        field_->CorpsOf(*this).tactics_.Strength(SkillData::TYPE_GUARD_SWORD + attackerType);
    if (shield > 0) {
        effects.AddEffectGuard(id_);
        effects.AddEffectSkillName(id_, 0, 0);
        offense = (100 - shield) * offense / 100;
    }
    // The random part is drawn with a bound of a fifth of the offence, at least 3, so weak blows
    // vary too. A critical hit doubles that part as well.
    const int blow = (offense + AppData::Random(std::max(offense / 5, 3))) * (critical ? 2 : 1);
    // The guard ratio is a percentage: a blow of 40 against 25 does 30, and 15 to a figure on
    // guard. At least 1 always gets through.
    int damage = std::max(blow - blow * GetGuardRatio() / 100, 1);
    if (actType_ == ACTION_GUARD) damage = std::max(damage / 2, 1);
    if (Check(FLAG_TORCH)) ThrowTorch();

    const int loss = std::min(damage, hp_);
    hp_ -= loss;
    field_->Damage(*this, loss);
    apdat_.PlaySe(AppData::RESSOUND_SND_DAMAGE);
    effects.AddEffectDamagePoint(paintX_, paintY_, TruncInt((3 - z_) * 100), damage,
                                 Side() != SIDE_PLAYER);
    effects.AddEffectDamage(paintX_ + (shield > 0 ? Forward() * SHIELD_DISTANCE : 0),
                            paintY_ - CHEST_HEIGHT, TruncInt((2 - z_) * 100));

    // A figure already at 0 would come here again and die twice; Strike turns such targets away
    // beforehand.
    if (hp_ == 0) {
        field_->Death(*this);
        const bool batted = attacker && !shot &&
                            attacker->CheckEquipFlag(Character::EQUIP_ARMS, ItemData::FLAG_BAT);
        if (batted) vx_ *= 2;
    } else if (motion && IsFree()) {
        // The queue is emptied first, or the reeling would wait behind the interrupted move. A
        // figure busy with an attack or charge takes the damage without reeling.
        ClearScript();
        AddCommandDamage(attackerType == LordData::SOLDIERTYPE_CAVALRY ? RIDDEN_DOWN : REELING);
    }
    counterAttack_ = true;
    return damage;
}

void Fighter::Heal(int amount) {
    // Capped before anything is reported, so that number and corps get the real gain: 20 given at
    // 95 of 100 counts as 5.
    amount = std::min(amount, GetStatus(Character::STATUS_HP) - hp_);
    hp_ += amount;
    if (!field_) return;
    field_->effects_.AddEffectHealPoint(paintX_, paintY_, TruncInt((z_ - 3) * 100), amount);
    field_->effects_.AddEffectHeal(id_);
    field_->CorpsOf(*this).Heal(amount);
}

// Animals are settled before any look at weapons. A spear of length 20 reaches 65, a sword of that
// length 50; bare hands reach 15.
int Fighter::GetReach() const {
    if (IsAnimal()) return GetCharacter()->motion_ == MotionSetData::MOTIONTYPE_BIRD ? 25 : 20;
    const Ptr<ItemData> arms = GetEquip(Character::EQUIP_ARMS);
    if (!arms) return 15;
    switch (arms->armsType_) {
        case ItemData::ARMSTYPE_SWORD: return arms->length_ + 30;
        case ItemData::ARMSTYPE_SPEAR: return arms->length_ + 45;
        case ItemData::ARMSTYPE_BOW: return arms->length_ + 33;
        case ItemData::ARMSTYPE_GUN: return arms->length_ + 28;
        default: return 20;
    }
}

/// Quick shots can be used so many times in a war, a series of special blows once.
bool Fighter::UseActiveSkill() {
    const Ptr<SkillData> skill = GetSkill();
    if (!skill) return false;
    // Must precede the test of skillPossible_, which the last use has already cleared while that
    // use is still running. Asking again costs no further use.
    if (skillUsing_) return true;
    if (!skillPossible_ || IsAnimal()) return false;

    if (skill->type_ == SkillData::TYPE_SHOOT && !CheckShortRange()) {
        // With data_[0] at 3, the first two uses leave the skill possible and the third clears the
        // flag but still goes ahead.
        skillPossible_ = ++skillCount_ < skill->data_[0];
    } else if (skill->type_ == SkillData::TYPE_ATTACK && CheckShortRange()) {
        skillCount_ = 0;
        skillPossible_ = false;
    } else {
        return false;
    }
    skillUsing_ = true;
    skillFrame_ = 0;
    return true;
}

}  // namespace vadrin::battle
