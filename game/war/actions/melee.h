// The turn of the foot: they throw what they have, march, and strike whom they meet until their clock has run out.
// The other corps hold their ground and defend themselves. A brawl between villages has no clock.
#pragma once
#include <optional>

#include "game/war/actions/corps_action.h"

namespace vadrin::battle {

class Melee final : public CorpsAction {
public:
    static constexpr int WARATTACK_TIME_MAX = 120;

    Melee(Field& field, bool timed);
    void WidenView(int side) override;
    bool Step(int frame) override;

    int TimeLeft() const { return warAttackTime_; }  // -1 before the clock starts

private:
    /// What all orders of a step go by.
    struct Front {
        Ptr<Fighter> head;
        bool alarmed = false;  // somebody who is no foot soldier fights back
    };

    void RunClock(int frame);
    void OrderThrows() const;
    void GiveOrders() const;
    bool Defend(Fighter& fighter, const Front& own, Ptr<Fighter> foe) const;
    void Advance(Fighter& fighter, Ptr<Fighter> foe) const;
    Ptr<Fighter> FindTarget(const Fighter& fighter, int reach) const;
    bool CallOff() const;
    bool IsStuck();
    void FollowFoot(int side, int frame);

    const bool timed_;
    int warAttackTime_ = -1;
    /// For each side where its camera shows the hindmost thrower.
    Array<std::optional<int>> throwerView_ = Array<std::optional<int>>(2);
    int idleSteps_ = 0, harmlessSteps_ = 0, damageSeen_ = 0;
};

}  // namespace vadrin::battle
