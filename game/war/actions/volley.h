// The turn of the guns or of the bows: everybody shoots once, and the cameras fly with the shots.
#pragma once
#include "game/war/actions/corps_action.h"

namespace vadrin::battle {

class Volley final : public CorpsAction {
public:
    Volley(Field& field, int soldierType) : CorpsAction(field), soldierType_(soldierType) {}
    bool Step(int frame) override;

private:
    void Order(Fighter& shooter, int frame) const;
    void FollowShots(int side);

    const int soldierType_;
};

}  // namespace vadrin::battle
