/*
 * Decides what the player does next. In each turn builder, steward and general put their wishes
 * into one list, the best one is fulfilled, and then frames run until a quarter of a week has
 * passed. A wish that fails is left alone until the month changes.
 */
#include "tools/playthrough/player.h"

#include "game/state/app_data.h"
#include "game/village/map.h"

namespace vadrin::playthrough {

void Player::TakeTurn() {
    constexpr int TICKS_A_TURN = AppData::TIME_WEEK / AppData::FRAME_TIME / 4;
    const Ints& ints = Game().save_->ints;
    if (std::exchange(month_, ints[AppData::SAVEI_MONTH]) != ints[AppData::SAVEI_MONTH])
        failed_.clear();

    builder_.LookAround();
    general_.LookAround();
    if (FulfilBestWish()) FulfilBestWish();

    for (const int until = ints[AppData::SAVEI_TIMECOUNT] + TICKS_A_TURN;
         ints[AppData::SAVEI_TIMECOUNT] < until;) {
        console_.Frame();
        console_.Settle();
    }
}

int Player::TakeSavingPercent() {
    // 3 of 12 looks give 25; without any look the result is 0.
    return std::exchange(saving_, 0) * 100 / std::max(std::exchange(looks_, 0), 1);
}

// He keeps back what the month's end will take.
bool Player::FulfilBestWish() {
    Wishes wishes;
    builder_.AddWishes(wishes);
    steward_.AddWishes(wishes);
    ++looks_;
    // Counted before the general adds his wishes, so soldiers stay out of it.
    saving_ += std::ranges::any_of(wishes, [](const Wish& wish) {
        return wish.price > 0 && !wish.what.starts_with("train") && !Game().CheckMoney(wish.price);
    });
    general_.AddWishes(wishes);
    std::erase_if(wishes, [&](const Wish& wish) { return failed_.contains(wish.what); });
    // The lowest price for its worth wins, and what is free comes first. If that one is too dear
    // he buys nothing else, but saves.
    const auto best = std::ranges::min_element(
        wishes, {}, [](const Wish& wish) { return wish.price * 1000 / wish.worth; });
    if (best == wishes.end()) return false;
    if (best->price > 0 && !Game().CheckMoney(best->price + Game().map_->GetUpkeep())) return false;

    const bool done = best->fulfil();
    if (!done) failed_.insert(best->what);
    if (onDeed_) onDeed_(*best, done);
    return true;
}

}  // namespace vadrin::playthrough
