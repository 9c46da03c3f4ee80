// A visitor's shopping: where he has been, what he is buying, what he has bought.
#pragma once
#include "framework/core/java/vector.h"
#include "game/names.h"

namespace vadrin::village {

struct Purchases {
    struct Receipt {
        int item, count, money;
        friend bool operator==(const Receipt&, const Receipt&) = default;
    };

    int towardFacilityCount_ = 0;    // shops he has set out for
    Ints visitedChipCount_;          // purchases at each of salableChipModels_; none for a villager
    int buyItem_ = -1, buyNum_ = 0;  // at the counter
    Vector<Receipt> buyLog_;
};

}  // namespace vadrin::village
