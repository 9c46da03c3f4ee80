// Everybody in one war. Who falls or leaves is taken off the lists and stays in memory until the war ends: shots,
// mounts and the grid may go on pointing at him.
#pragma once
#include <array>

#include "game/war/fighter.h"

namespace vadrin::battle {

/// The player's army stands on the left.
constexpr int SIDE_PLAYER = 0, SIDE_ENEMY = 1;
constexpr std::array SIDES{SIDE_PLAYER, SIDE_ENEMY};
constexpr std::array SOLDIER_TYPES{LordData::SOLDIERTYPE_SWORD, LordData::SOLDIERTYPE_BOW,
                                   LordData::SOLDIERTYPE_GUN, LordData::SOLDIERTYPE_CAVALRY};
constexpr int Opposite(int side) { return 1 - side; }
/// Along x, toward the other army.
constexpr int ForwardOf(int side) { return side == SIDE_PLAYER ? 1 : -1; }

using Fighters = Vector<Ptr<Fighter>>;

class Troops {
public:
    static constexpr int ANY_TYPE = -1;

    void AddFighter(const Ref<Fighter>& fighter);  // gives it its id
    void RemoveFighter(const Fighter& fighter);
    void ErasePet();  // the mounts whose riders have fallen

    // Those on the field, in the order of their ids
    const Fighters& All() const { return allFighters_; }
    const Fighters& Of(int side) const { return fighters_[side]; }  // without their mounts
    bool IsOnField(const Fighter& fighter) const { return GetFighter(fighter.id_) != nullptr; }
    Ptr<Fighter> GetFighter(int id) const;                    // none when he is gone
    Ptr<Fighter> GetFighter(int side, int xi, int yi) const;  // by rank and line

    /// The foremost and the hindmost of an army or of one of its corps; the first of equals, or none.
    Ptr<Fighter> GetHead(int side, int soldierType = ANY_TYPE) const;
    Ptr<Fighter> GetEnd(int side, int soldierType = ANY_TYPE) const;
    Ptr<Fighter> GetIdleHead(int side) const;  // of those without commands

    /// The foremost of those who are accepted; with `forward` -1 as seen by the enemy.
    template <class Accept>
    Ptr<Fighter> Furthest(int side, int forward, Accept accept) const {
        Ptr<Fighter> best;
        for (const Ptr<Fighter> fighter : Of(side)) {
            const bool further =
                !best || (forward > 0 ? fighter->x_ > best->x_ : fighter->x_ < best->x_);
            if (further && accept(*fighter)) best = fighter;
        }
        return best;
    }

private:
    struct Entry {
        Ref<Fighter> fighter;
        bool onField = true;
    };

    Vector<Entry> roll_;  // by id
    Fighters allFighters_;
    Array<Fighters> fighters_ = Array<Fighters>(Fighter::TYPE_END);
};

}  // namespace vadrin::battle
