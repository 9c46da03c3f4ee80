// The soldiers of one type on one side: their strength, which decides the war, and their tactics.
#pragma once
#include <span>

#include "game/war/troops.h"

namespace vadrin::battle {

inline const SkillData& SkillOf(int id) { return *Game().skillData_[id]; }

/// Skills that work for a whole corps as long as somebody who knows them stands in it. Nobody chooses them.
class Tactics {
public:
    /// Of each type of skill the latest row that a member knows.
    void UpdateTactics(const Fighters& army, int soldierType);
    /// A step has passed: the bar shows one tactic after the other.
    void Rotate();

    std::span<const int> List() const { return list_.elementData(); }  // by their types
    int Strength(int skillType) const;                                 // 0 without such a tactic
    int Shown() const { return list_.IsEmpty() ? -1 : list_.ElementAt(current_); }
    const Vector<int>& Lost() const { return lost_; }  // since the war began, the latest last

private:
    Vector<int> list_, lost_;
    Vector<int> found_;  // kept for its storage
    int current_ = 0, frame_ = 0;
};

class Corps {
public:
    /// A strength without anybody behind it could never fall, and counts as none.
    void Begin(int power, int hp);
    void Damage(int hp) { hp_ = std::max(hp_ - hp, 0); }
    void Heal(int hp) { hp_ = std::min(hp_ + hp, hpBegin_); }

    /// Follows the hit points, and is 0 only with the last of them.
    int Power() const;
    int PowerMax() const { return powerMax_; }

    Tactics tactics_;

private:
    int powerMax_ = 0;
    int hp_ = 0, hpBegin_ = 0;
};

}  // namespace vadrin::battle
