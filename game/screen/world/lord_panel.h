// Below the world map: the house of the lord in focus, how it stands to us, and its army, as figures and as numbers.
#pragma once
#include <array>
#include <vector>

#include "game/names.h"

namespace vadrin::world {

class LordPanel {
public:
    using Powers = std::array<int, 4>;  // by the type of soldier
    struct Soldier {
        int type;
        int x, y;  // x in a panel 240 wide; y from the middle of the ranks
    };

    /// A figure for every 70 of a corps, in slanting columns of three. Those behind come first.
    static std::vector<Soldier> MakeLordSoldierView(const Powers& powers);

    void UpdateWorldInfoImage(Graphics& g, const Sight& sight);

private:
    void DrawRanks(Graphics& g, const LordData& lord, bool beaten);

    Powers worldUpdateSoldiers_{};  // what the figures stand for
    std::vector<Soldier> worldSoldier_;
};

}  // namespace vadrin::world
