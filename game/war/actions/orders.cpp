/*
 * Turns the decision to attack into entries of a fighter's script. AddCommandAttack picks a motion
 * by range, weapon and skill and queues it once for each blow; OrderCloseShot wraps it with a
 * fresh script, reloading and rest. UseHealingItems stands apart and treats the wounded of both
 * sides.
 */
#include "game/war/actions/orders.h"

namespace vadrin::battle {

namespace {

int ChooseBlow(Ptr<ItemData> arms) {
    static const Ints BARE_HANDED{AppData::MOTION_SLASH_HEAD, AppData::MOTION_SLASH_STAB,
                                  AppData::MOTION_SLASH_SIDE};
    if (!arms) return BARE_HANDED[AppData::Random(BARE_HANDED.Length())];
    // The weapon's ratios weigh the choice; any index other than 0 and 1 is a stab.
    switch (AppData::RandomChoice(arms->strikeMotionRatio_)) {
        case 0: return AppData::MOTION_SLASH_HEAD;
        case 1: return AppData::MOTION_SLASH_SIDE;
        default: return AppData::MOTION_SLASH_STAB;
    }
}

int ChooseMotion(Fighter& fighter, Range range) {
    const bool strikes =
        range == Range::Melee || fighter.soldierType_ == LordData::SOLDIERTYPE_SWORD;
    // UseActiveSkill is asked last, so it isn't called for a skill of another type or for an
    // archer's shot.
    if (fighter.GetSkillType() == SkillData::TYPE_ATTACK && strikes && fighter.UseActiveSkill()) {
        ++fighter.skillCount_;
        return fighter.GetSkill()->motion_;
    }
    const int arms = fighter.GetArmsType();
    // At arm's length even a bow or a gun is used for a blow.
    if (range == Range::Melee ||
        (arms != ItemData::ARMSTYPE_BOW && arms != ItemData::ARMSTYPE_GUN)) {
        return ChooseBlow(fighter.GetEquip(Character::EQUIP_ARMS));
    }
    if (range == Range::Close) return AppData::MOTION_SHOT;
    return arms == ItemData::ARMSTYPE_BOW ? AppData::MOTION_WAR_PLUNGING_SHOT
                                          : AppData::MOTION_WAR_SHOT;
}

}  // namespace

void AddCommandAttack(Fighter& fighter, Range range) {
    constexpr int BETWEEN_BLOWS = 2;
    const Ptr<ItemData> arms = fighter.GetEquip(Character::EQUIP_ARMS);
    int blows = arms ? std::max(arms->attackCount_, 1) : 1;
    const bool quick = fighter.GetSkillType() == SkillData::TYPE_SHOOT && fighter.UseActiveSkill();
    // Shooting skills double the shots, not the blows: a weapon with 2 attacks gives 4.
    if (quick && range != Range::Melee) blows *= 2;
    // Animals have one motion and strike once, whatever the count says.
    if (fighter.IsAnimal()) return fighter.AddCommandAttack(AppData::MOTION_SLASH_HEAD);

    const int motionId = ChooseMotion(fighter, range);
    const MotionData& motion = *Game().GetMotion(*fighter.GetCharacter(), motionId, true);
    fighter.AddCommandAttack(motionId);
    // Further blows leave out the swing
    const int wait = BETWEEN_BLOWS - motion.attackFrame_[fighter.ConvertPosture(motionId)];
    // Starts at 1 because the first blow is already queued, with its full swing.
    for (int i = 1; i < blows; ++i) fighter.AddCommandAttack(motionId, wait);
}

void OrderCloseShot(Fighter& fighter, int rest) {
    fighter.ClearScript();
    fighter.actType_ = Fighter::ACTION_ATTACK;
    AddCommandAttack(fighter, Range::Close);
    const bool gunner = fighter.soldierType_ == LordData::SOLDIERTYPE_GUN;
    if (gunner) fighter.AddCommandReload();
    // Reloading comes before the rest, and a gunner rests three times as long: 60 instead of 20.
    fighter.AddCommandWait(gunner ? 3 * rest : rest);
}

void UseHealingItems(const Troops& troops) {
    for (const Ptr<Fighter> fighter : troops.All()) {
        const Ptr<ItemData> medicine = fighter->GetSpecial(ItemData::EQUIPSPECIAL_HEAL);
        if (!medicine) continue;
        const int full = fighter->GetStatus(Character::STATUS_HP);
        const int heal = full * medicine->equipSpecial_[1] / 100;
        // Nothing of the medicine is wasted: with 150 hit points and 30 percent it heals 45, so he
        // waits until 45 are missing.
        if (full - fighter->hp_ < heal) continue;
        // Healing replaces the script, so it has to wait while he strikes or marches; a later call
        // may find him free.
        if (fighter->IsFree() || fighter->Doing() == Fighter::SCR_WAIT) {
            fighter->ClearScript();
            fighter->AddCommandHeal(heal);
            --fighter->specialEquipNum_;
        } else if (fighter->Doing() == Fighter::SCR_CHARGE) {
            // A rider in his charge is healed directly, since a new script would end the charge.
            fighter->Heal(heal);
        }
    }
}

}  // namespace vadrin::battle
