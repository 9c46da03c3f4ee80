// Before a corps acts for the first time, it shows the tactics that make it stronger: a chant, a glow, their icons.
#pragma once
#include <optional>
#include <string>

#include "game/war/field.h"

namespace vadrin::battle {

class PowerUpShow {
public:
    PowerUpShow(Field& field, int soldierType) : field_(field), soldierType_(soldierType) {}

    bool Involves(int side) const;
    void AimCamera(int side) const;  // at the middle of the corps
    /// False: it is over. It waits for its effects, which somebody has to age.
    bool Step(int frame) const;
    /// Who of the player's corps leads its attack and by which tactic, between them a tab.
    std::optional<std::string> NameAttackTactic() const;

private:
    std::span<const int> TacticsOf(int side) const {
        return field_.CorpsOf(side, soldierType_).tactics_.List();
    }
    void Present(Fighter& soldier) const;

    Field& field_;
    const int soldierType_;
};

}  // namespace vadrin::battle
