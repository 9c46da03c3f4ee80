// A player made of simple rules. He has no powers that a person hasn't, and knows only what the game has shown.
#pragma once
#include <set>

#include "tools/playthrough/builder.h"
#include "tools/playthrough/general.h"
#include "tools/playthrough/steward.h"

namespace vadrin::playthrough {

class Player {
public:
    Player(Console& console, const Temper& temper)
        : console_(console),
          builder_(console, temper),
          steward_(console, temper),
          general_(console) {}

    /// Does what there is to do and can be paid for, then watches the village for a quarter of a week.
    void TakeTurn();
    /// How often since the last call there was something on offer to save for, training and soldiers aside.
    int TakeSavingPercent();
    void LookAtVillage() { builder_.LookAtHeart(); }

    std::function<void(const Wish& wish, bool done)> onDeed_;

private:
    bool FulfilBestWish();

    Console& console_;
    Builder builder_;
    Steward steward_;
    General general_;
    std::set<std::string> failed_;  // in this month
    int month_ = -1;
    int looks_ = 0, saving_ = 0;
};

}  // namespace vadrin::playthrough
