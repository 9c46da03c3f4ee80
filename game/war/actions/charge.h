// The turn of the riders. Each has his offence to spend on those whom he rides through, slows as it runs out, and turns
// back when it is spent or nobody is left before him. Bows and guns with a free line shoot at the horses.
#pragma once
#include <utility>

#include "game/war/actions/corps_action.h"

namespace vadrin::battle {

class Charge final : public CorpsAction {
public:
    static constexpr int WARCAVALRY_SPEED = 16;

    using CorpsAction::CorpsAction;
    bool Step(int frame) override;
    void Collide() override;

private:
    void SetOff(Fighter& rider) const;
    void ShootAtRiders(Fighter& fighter) const;
    void Ride(Fighter& rider);
    void FindCrossed(const Fighter& rider);
    void Clash(Fighter& rider, Fighter& victim);

    // Of the running step
    Array<Fighters> charging_ = Array<Fighters>(2);
    Fighters crossed_;
    Vector<std::pair<int, int>> clashed_;  // ids of two riders, the lower first
};

}  // namespace vadrin::battle
