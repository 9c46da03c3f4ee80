// The player as the head of his people: he researches, buys plans, hires, trains and equips.
#pragma once
#include "tools/playthrough/console.h"
#include "tools/playthrough/wish.h"

namespace vadrin::playthrough {

class Steward {
public:
    Steward(Console& console, const Temper& temper) : console_(console), temper_(temper) {}

    void AddWishes(Wishes& wishes);

private:
    void WishResearch(Wishes& wishes);
    void WishPlans(Wishes& wishes);
    void WishRecruits(Wishes& wishes);
    void WishTraining(Wishes& wishes, Character& chara, int worth);
    void WishEquipment(Wishes& wishes, Character& chara, int slot);
    bool Equip(Character& chara, const ItemData& item);

    Console& console_;
    const Temper temper_;
};

}  // namespace vadrin::playthrough
