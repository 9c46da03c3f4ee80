/*
 * Keeps the tactics of a corps and turns its hit points into strength. UpdateTactics gathers the
 * skills of the given fighters in found_, compares them with list_ and books in lost_ what has
 * gone.
 */
#include "game/war/corps.h"

namespace vadrin::battle {

namespace {

/// Into a list that is ordered by type and has one skill of each.
void KeepLatest(Vector<int>& skills, const SkillData& skill) {
    int at = 0;
    while (at < skills.Size() && SkillOf(skills.ElementAt(at)).type_ < skill.type_) ++at;
    if (at < skills.Size() && SkillOf(skills.ElementAt(at)).type_ == skill.type_) {
        // The higher id counts as the later row.
        skills.ElementAt(at) = std::max(skills.ElementAt(at), skill.id_);
    } else {
        skills.InsertElementAt(skill.id_, at);
    }
}

}  // namespace

void Tactics::UpdateTactics(const Fighters& army, int soldierType) {
    found_.Clear();
    for (const Ptr<Fighter> fighter : army) {
        if (fighter->soldierType_ != soldierType) continue;
        const Ptr<SkillData> skill = fighter->GetSkill();
        if (skill && skill->Check(SkillData::FLAG_FORCE)) KeepLatest(found_, *skill);
    }
    if (found_ == list_) return;

    for (int id : list_) {
        if (!found_.Contains(id)) lost_.Add(id);
    }
    // Shown() still reads the old list_, so this has to come before list_ is replaced.
    current_ = found_.IndexOf(Shown());
    if (current_ == -1) current_ = frame_ = 0;
    list_ = found_;
}

void Tactics::Rotate() {
    constexpr int SHOWN_FOR = 20;
    if (list_.IsEmpty() || ++frame_ < SHOWN_FOR) return;
    frame_ = 0;
    current_ = (current_ + 1) % list_.Size();
}

int Tactics::Strength(int skillType) const {
    for (int id : list_) {
        if (SkillOf(id).type_ == skillType) return SkillOf(id).data_[0];
    }
    return 0;
}

void Corps::Begin(int power, int hp) {
    hp_ = hpBegin_ = hp;
    powerMax_ = hp > 0 ? power : 0;
}

int Corps::Power() const {
    if (hp_ == 0) return 0;
    // The product is taken in 64 bits, as it may outgrow an int. A power of 10 with 3 of 200 hit
    // points gives 30 / 200 = 0, which is raised to 1.
    return std::max(static_cast<int>(int64_t{powerMax_} * hp_ / hpBegin_), 1);
}

}  // namespace vadrin::battle
