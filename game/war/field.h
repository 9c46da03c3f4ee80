// The ground of one war with all that is on it. It knows what a step does to people and shots, and nothing of turns:
// who is ordered to do what is the Battle's matter, which owns it.
#pragma once
#include "game/war/cameras.h"
#include "game/war/corps.h"
#include "game/war/effects.h"
#include "game/war/shots.h"
#include "game/war/troops.h"
#include "game/war/war_grid.h"

namespace vadrin::battle {

class Field {
public:
    explicit Field(const StageData& stage) : stage_(stage), grid_(stage), shots_(*this) {}
    Field(const Field&) = delete;
    Field& operator=(const Field&) = delete;

    /// A soldier of that character, with his mount. He has no place yet.
    Fighter& Enlist(int side, int chara);

    Corps& CorpsOf(int side, int soldierType) { return armies_[side].corps[soldierType]; }
    const Corps& CorpsOf(int side, int soldierType) const {
        return armies_[side].corps[soldierType];
    }
    Corps& CorpsOf(const Fighter& fighter) { return CorpsOf(fighter.Side(), fighter.soldierType_); }
    int Power(int side) const;
    int PowerMax(int side) const;
    bool IsDecided() const { return Power(SIDE_PLAYER) == 0 || Power(SIDE_ENEMY) == 0; }
    bool AnybodyOf(int soldierType) const;  // in either army
    /// Where a side gets when it runs through the other one.
    int FarEnd(int side) const { return side == SIDE_PLAYER ? stage_.distance_ : 0; }

    void Damage(const Fighter& fighter, int hp);  // books what he has lost
    void Death(Fighter& fighter);
    int WarDamage(int side) const { return armies_[side].warDamage; }  // since it was cleared
    void ClearWarDamage();
    void UpdateTactics();

    // A step. Orders are given after the first part; after the second everybody has his velocity.
    void BeginStep();
    void RunCommands();
    void EndStep(int acting);

    const StageData& stage_;
    Troops troops_;
    Fighters pop_;  // the fallen, while they fly off the field
    WarGrid grid_;
    Shots shots_;
    Effects effects_;
    Cameras cameras_;

private:
    struct Army {
        Array<Corps> corps = Array<Corps>(LordData::SOLDIERTYPE_END);
        int warDamage = 0;
    };

    static void Bolt(Fighter& mount, const Fighter& rider);
    void PassStandard(Fighter& fallen) const;
    void MoveBodies();

    Array<Army> armies_ = Array<Army>(2);
    Fighters present_, leaving_;  // of the running step
};

}  // namespace vadrin::battle
