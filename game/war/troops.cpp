/*
 * Keeps a roll in which a fighter's id is his index, beside lists of those on the field: one of
 * everybody, one by type. Leaving only clears a flag in the roll, so ids stay valid. The searches
 * for a head or an end share Furthest and differ in direction and in whom they accept.
 */
#include "game/war/troops.h"

namespace vadrin::battle {

namespace {

// Of() takes a side as an index into lists that are filled by type, so the two numberings must
// agree.
static_assert(SIDE_PLAYER == Fighter::TYPE_PLAYER && SIDE_ENEMY == Fighter::TYPE_NPC);

auto OfType(int soldierType) {
    return [soldierType](const Fighter& fighter) {
        return soldierType == Troops::ANY_TYPE || fighter.soldierType_ == soldierType;
    };
}

}  // namespace

void Troops::AddFighter(const Ref<Fighter>& fighter) {
    fighter->id_ = roll_.Size();
    roll_.Add({fighter});
    allFighters_.Add(fighter);
    fighters_[fighter->type_].Add(fighter);
}

void Troops::RemoveFighter(const Fighter& fighter) {
    roll_.ElementAt(fighter.id_).onField = false;
    allFighters_.RemoveElement(&fighter);
    fighters_[fighter.type_].RemoveElement(&fighter);
}

void Troops::ErasePet() {
    const Fighters& mounts = fighters_[Fighter::TYPE_PET];
    // Backwards, because RemoveFighter shortens the very list that is walked.
    for (int i = mounts.Size() - 1; i >= 0; --i) {
        const Fighter& mount = *mounts.ElementAt(i);
        if (!mount.partner_ || mount.partner_->hp_ < 1) RemoveFighter(mount);
    }
}

Ptr<Fighter> Troops::GetFighter(int id) const {
    if (id < 0 || id >= roll_.Size() || !roll_.ElementAt(id).onField) return nullptr;
    return roll_.ElementAt(id).fighter;
}

Ptr<Fighter> Troops::GetFighter(int side, int xi, int yi) const {
    for (const Ptr<Fighter> fighter : Of(side)) {
        if (fighter->xi_ == xi && fighter->yi_ == yi) return fighter;
    }
    return nullptr;
}

Ptr<Fighter> Troops::GetHead(int side, int soldierType) const {
    return Furthest(side, ForwardOf(side), OfType(soldierType));
}

Ptr<Fighter> Troops::GetEnd(int side, int soldierType) const {
    return Furthest(side, -ForwardOf(side), OfType(soldierType));
}

Ptr<Fighter> Troops::GetIdleHead(int side) const {
    return Furthest(side, ForwardOf(side), [](const Fighter& fighter) { return fighter.IsIdle(); });
}

}  // namespace vadrin::battle
