/*
 * Shows a corps' power-up tactics before it first acts and says when the show is over. Battle asks
 * Involves for each side, aims the camera at a side that has such a tactic, then calls Step with a
 * frame count from 0. Frame 0 puts the effects on the soldiers, and the later frames only wait for
 * them to vanish. NameAttackTactic then supplies the text that explains the player's attack
 * tactic.
 */
#include "game/war/actions/power_up_show.h"

#include "game/war/corps.h"

namespace vadrin::battle {

namespace {

bool IsShown(int skill) { return SkillOf(skill).Check(SkillData::FLAG_POWERUP); }

}  // namespace

bool PowerUpShow::Involves(int side) const { return std::ranges::any_of(TacticsOf(side), IsShown); }

void PowerUpShow::AimCamera(int side) const {
    constexpr int LEAD = 10;
    const float middle = (field_.troops_.GetHead(side, soldierType_)->x_ +
                          field_.troops_.GetEnd(side, soldierType_)->x_) /
                         2;
    field_.cameras_.SetTarget(side,
                              TruncInt(middle - Cameras::HALF_VIEW / 2) + ForwardOf(side) * LEAD);
}

bool PowerUpShow::Step(int frame) const {
    constexpr int AT_LEAST = 10;
    using enum Effect::Kind;
    for (int side : SIDES) {
        if (frame > 0 || !Involves(side)) continue;
        for (const Ptr<Fighter> soldier : field_.troops_.Of(side)) {
            if (soldier->soldierType_ == soldierType_) Present(*soldier);
        }
    }
    // Frames 0 to 8 go on regardless; from frame 9 the effects decide.
    return frame + 1 < AT_LEAST || field_.effects_.HasAny({PowerUp, SkillIcon, SkillName});
}

void PowerUpShow::Present(Fighter& soldier) const {
    constexpr int CHANT = 20, GLOW_DELAY = 2, ICON_DELAY = 8, BETWEEN_ICONS = 3;
    if (!soldier.IsAnimal()) soldier.AddCommandChant(CHANT);
    Effects& effects = field_.effects_;
    effects.AddEffectPowerUp(soldier.id_, AppData::RESBATTLE_SEB_SKILL_EFFECT00, -GLOW_DELAY);
    // The icons follow one another: three shown tactics get delays of 8, 11 and 14, passed as
    // negative numbers.
    int delay = ICON_DELAY;
    for (int skill : TacticsOf(soldier.Side())) {
        if (!IsShown(skill)) continue;
        effects.AddEffectSkillIcon(soldier.id_, -delay, SkillOf(skill).icon_);
        delay += BETWEEN_ICONS;
    }
}

std::optional<std::string> PowerUpShow::NameAttackTactic() const {
    for (const Ptr<Fighter> soldier : field_.troops_.Of(SIDE_PLAYER)) {
        if (soldier->soldierType_ != soldierType_) continue;
        if (soldier->GetSkillType() != SkillData::TYPE_OFFENSE_TACTICS) continue;
        const SkillData& skill = *soldier->GetSkill();
        // The soldier's own skill counts only if it is also in the corps' list of tactics.
        if (std::ranges::count(TacticsOf(SIDE_PLAYER), skill.id_) == 0) continue;
        return soldier->GetCharacter()->name_ + "\t" + skill.name_;
    }
    return std::nullopt;
}

}  // namespace vadrin::battle
