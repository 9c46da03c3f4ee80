// Something that the player would spend money on. He always saves for the wish that is cheapest for what it is worth.
#pragma once
#include <functional>
#include <string>
#include <vector>

namespace vadrin::playthrough {

struct Wish {
    // How much he wants it: he would rather have this than an ordinary thing of a tenth of its price
    static constexpr int URGENT = 1000, EAGER = 300, ORDINARY = 100, IDLE = 30;

    std::string what;
    int price = 0, worth = ORDINARY;
    std::function<bool()> fulfil;  // false: it can't be done now
};

using Wishes = std::vector<Wish>;

/// How a player differs from the next.
struct Temper {
    unsigned seed = 1;
    bool lazy = false;  // builds half as much and trains nobody
};

}  // namespace vadrin::playthrough
