// What a person can do: values with equipment and skill, kinds of soldiers, costs.
#include "framework/core/graph.h"
#include "framework/shell/app/reset_scope.h"
#include "game/state/app_data.h"

namespace vadrin::data {

// Only villagers and animals gain from equipment and skill; other types get the stored value.
// Offence also takes half of strength or shooting through a second call, which ends there because
// neither of them is offence. A raw 20, strength 50, equipment 5 and a skill of 10 give (20 + 25 +
// 5) * 110 / 100 = 55.
int Character::GetStatus(int status) const {
    const int raw = status_[status];
    if (type_ != TYPE_VILLAGER && type_ != TYPE_ANIMAL) return raw;

    int equipment = 0;
    for (int slot = 0; slot < equip_.Length(); ++slot) {
        if (Ptr<ItemData> item = GetEquip(slot)) equipment += item->equipStatus_[status];
    }
    const Ptr<SkillData> skill = GetSkill();
    const int skillType = GetSkillType();
    if (status == STATUS_OFFENSE) {
        const int percent = 100 + (skillType == SkillData::TYPE_OFFENSE_UP ? skill->data_[0] : 0);
        const int arms = GetArmsType();
        const bool shoots = arms == ItemData::ARMSTYPE_BOW || arms == ItemData::ARMSTYPE_GUN;
        const int strength = GetStatus(shoots ? STATUS_SHT : STATUS_STR) / 2;
        return std::max(0, (raw + strength + equipment) * percent / 100);
    }
    const bool guards = status == STATUS_DEFENSE && skillType == SkillData::TYPE_DEFENSE_UP;
    // The skill is read only when its type matched. GetSkillType gives -1 without a skill, so no
    // skill type that is compared here may be -1.
    return std::max(0, raw + equipment + (guards ? skill->data_[0] : 0));
}

Ints Character::GetStatus() const {
    Ints values(STATUS_END);
    for (int i = 0; i < STATUS_END; ++i) values[i] = GetStatus(i);
    return values;
}

// The share of damage that defence takes off, in percent. Defence 5 and health 100 give guard 15
// and whole 15 + 105 = 120, hence 100 - 83 = 17. With health and defence both 0 the result is 99,
// not a division by zero.
int Character::GetGuardRatio() const {
    const int defense = GetStatus(STATUS_DEFENSE), health = GetStatus(STATUS_HP);
    // Three points a point of defence, ever less of them as it grows
    const int guard = HalveAbove(HalveAbove(HalveAbove(3 * defense, 30), 50), 70);
    const int whole = guard + health * (defense + 100) / 100;
    return std::clamp(100 - (whole == 0 ? 0 : health * 100 / whole), 0, 99);
}

// Relies on GetGuardRatio staying at 99 or less, which keeps the divisor at 1 or more. Health 100
// with ratio 17 gives 10000 / 83 = 120.
int Character::GetDurability() const {
    return GetStatus(STATUS_HP) * 100 / (100 - GetGuardRatio());
}

Ptr<ItemData> Character::GetEquip(int equipNo) const {
    const int item = equip_[equipNo];
    return item < 0 ? nullptr : apdat_.itemData_[item];
}

// The old item goes back to stock before the new one is taken, so putting on the same item again
// leaves the stock as it was. A negative item empties the slot. The pictures depend on equip_ and
// are rebuilt last.
void Character::SetEquip(int pos, int item) {
    if (Ptr<ItemData> old = GetEquip(pos)) ++old->stock_;
    equip_[pos] = item;
    if (Ptr<ItemData> fresh = GetEquip(pos)) fresh->stock_ = std::max(0, fresh->stock_ - 1);
    UpdateRenderInfo();
}

bool Character::CheckEquip(const ItemData& item) const {
    if (type_ == TYPE_ANIMAL) return item.CheckEquipTerm(ItemData::EQUIPTERM_ANIMAL);
    return item.CheckEquipTerm(ItemData::EQUIPTERM_HUMAN) &&
           item.CheckEquipTerm(gender_ == GENDER_MALE ? ItemData::EQUIPTERM_MALE
                                                      : ItemData::EQUIPTERM_FEMALE);
}

// Writes the slot without SetEquip, so stock and pictures stay untouched. The result is computed
// before the scope object is destroyed, while the tried item is still in the slot.
Ints Character::GetEquipTest(int pos, int item) {
    const RestoreScope worn(equip_[pos], item);
    return GetStatus();
}

Ptr<Character> Character::GetPet() const {
    const Ptr<ItemData> item = GetEquip(EQUIP_SPECIAL);
    // The list holds a kind and then a character id, so both entries must exist before either is
    // read.
    if (!item || item->equipSpecial_.Length() < 2 ||
        item->equipSpecial_[0] != ItemData::EQUIPSPECIAL_PET) {
        return nullptr;
    }
    return apdat_.characters_[item->equipSpecial_[1]];
}

int Character::GetArmsType() const {
    const Ptr<ItemData> arms = GetEquip(EQUIP_ARMS);
    return arms ? arms->armsType_ : ItemData::ARMSTYPE_HAND;
}

int Character::GetMotionType() const {
    const int arms = GetArmsType();
    // The range test needs the arms types from sword to gun to be numbered without foreign values
    // between them; anything outside falls back to motion_.
    return arms >= ItemData::ARMSTYPE_SWORD && arms <= ItemData::ARMSTYPE_GUN ? arms : motion_;
}

bool Character::CheckBackArms() const {
    if (GetArmsType() != ItemData::ARMSTYPE_SWORD) return false;
    if (job_ == JOB_VADRIN) return true;
    const Ptr<ItemData> armor = GetEquip(EQUIP_ARMOR);
    return armor && armor->Check(ItemData::FLAG_VADRIN | ItemData::FLAG_BACK);
}

bool Character::CheckShortRange() const {
    const Ptr<ItemData> arms = GetEquip(EQUIP_ARMS);
    return !arms || arms->targetReach_ == 0;
}

int Character::GetSoldierType() const {
    const Ptr<Character> pet = GetPet();
    // Riding is tested before the weapon, so a rider counts as cavalry with bare hands or a reach
    // of 0, while one whose bow reaches further counts as a bowman.
    if (pet && pet->Check(FLAG_RIDE) && CheckShortRange()) return LordData::SOLDIERTYPE_CAVALRY;
    switch (GetArmsType()) {
        case ItemData::ARMSTYPE_BOW: return LordData::SOLDIERTYPE_BOW;
        case ItemData::ARMSTYPE_GUN: return LordData::SOLDIERTYPE_GUN;
        default: return defaultSoldierType_;
    }
}

Ptr<SkillData> Character::GetSkill() const {
    return skill_ < 0 ? nullptr : apdat_.skillData_[skill_];
}

int Character::GetSkillType() const {
    const Ptr<SkillData> skill = GetSkill();
    return skill ? skill->type_ : -1;
}

int Character::GetAcquireSkill(int level) const {
    if (changeSkill_) return -1;
    // Counts from the level the person started at: with firstLevel_ 5 the skills come at levels 8,
    // 11 and 14. The first entry of skills_ is not handed out here.
    switch (level - firstLevel_) {
        case 3: return skills_[1];
        case 6: return skills_[2];
        case 9: return skills_[3];
        default: return -1;
    }
}

int Character::GetLevelUpCost() const {
    if (CheckMaxLevel()) return -1;
    const int learnt = level_ - 1;
    // Grows with the square of the levels gained and is cut down to a multiple of ten at the end:
    // level 2 gives 200 + 70 + 7 = 277, so 270.
    const int cost = 200 + 70 * learnt + 7 * learnt * learnt;
    return HalveAbove(HalveAbove(cost, 4000), 20000) / 10 * 10;
}

int Character::GetCost() const {
    constexpr int CHEAP = 200, EMPLOYMENTS = 25;
    if (cost_ <= CHEAP) return cost_;
    const int employed = apdat_.save_->ints[AppData::SAVEI_EMPLOY_COUNT];
    // Only the part above CHEAP depends on the number of people employed; a cost up to CHEAP was
    // returned above, unrounded.
    return (CHEAP + Graph::Easing(0, cost_ - CHEAP, EMPLOYMENTS, employed, 0)) / 10 * 10;
}

int Character::GetMarchCost(const LordData& lord) const {
    return lord.type_ == LordData::TYPE_IMPERIAL ? 0 : HalveAbove(5 * level_, 1000);
}

int Character::GetMoveMagnifying() const {
    const int work = GetStatus(STATUS_WRK);
    return work >= 80 ? 200 : work < 40 ? 100 : 150;
}

int Character::GetWorkMagnifying() const { return GetStatus(STATUS_WRK) < 60 ? 1 : 2; }

int Character::GetAffinity(const ChipModel& shop) const {
    for (const Ints& affinity : affinities_) {
        if (affinity[0] == shop.id_) return affinity[1];
    }
    return 0;
}

int Character::RollTrainingGain(int status) const {
    const bool health = status == STATUS_HP;
    // A fifth of what is missing to the maximum, capped at 20 for health and 4 otherwise, measured
    // on the stored value without equipment. Missing 35 strength gives 7, capped to 4, so the gain
    // is 3 plus Random(3). At the maximum the gain is 0, but health still rises by 5.
    const int share = std::min((GetStatusMax(status) - status_[status]) / 5, health ? 20 : 4);
    const int gain = share > 0 ? share - 1 + AppData::Random((share + 1) / 2 + 1) : 0;
    return std::max(gain, health ? 5 : 0);
}

}  // namespace vadrin::data
