// The player at war: he takes what land he can get, raises soldiers until he outnumbers the next rival, and marches.
// After a defeat or a draw he comes back stronger.
#pragma once
#include <map>

#include "tools/playthrough/console.h"
#include "tools/playthrough/wish.h"

namespace vadrin::playthrough {

/// The soldiers of all corps together, as the world map shows them.
int CountSoldiers(const LordData& lord);

class General {
public:
    explicit General(Console& console) : console_(console) {}

    void AddWishes(Wishes& wishes);
    /// What costs nothing: a first look at the world, and land for a title deed.
    void LookAround();

private:
    int OwnStrength(const LordData& enemy) const;
    int StrengthNeeded(const LordData& enemy) const;
    void WishSoldiers(Wishes& wishes, int type, int worth);
    void WishAttack(Wishes& wishes, const LordData& enemy, TerritoryData* land);
    bool Attack(const LordData& enemy, TerritoryData* land);

    Console& console_;
    /// For each lord how strong he was, in per cent of the enemy, when he last failed against him.
    std::map<int, int> failedAt_;
    const LordData* marchedOn_ = nullptr;
    int marchedWith_ = 0;
};

}  // namespace vadrin::playthrough
