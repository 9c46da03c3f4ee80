/*
 * Sets the time of the rules outright and lets the shown time run after it, both wrapping at
 * midnight.
 */
#include "game/war/war_clock.h"

#include <algorithm>
#include <array>

namespace vadrin::battle {

void WarClock::SetWarTime(int turn) {
    constexpr std::array<int, 4> TURNS{START, 930, TIMEZONE_NIGHT, 1290};
    if (turn < 0 || turn >= static_cast<int>(TURNS.size())) return;
    if (turn > 0) showDate_ = TURNS[turn - 1];
    date_ = TURNS[turn];
}

void WarClock::SetTime(int time, int timeMax) {
    date_ = (START + (timeMax == 0 ? 0 : time * (DAY / 2) / timeMax)) % DAY;
}

void WarClock::CatchUp(bool mayJump) {
    constexpr int HOUR = 60, FAR_BEHIND = 4 * HOUR, LEAST_STEP = 3;
    const int behind = (date_ - showDate_ + DAY) % DAY;
    // From 440 to 930 it is 490 behind: a jump takes 430, then steps of 4 and 3 cover the last
    // hour.
    const int step = mayJump && behind > FAR_BEHIND
                         ? behind - HOUR
                         : std::min(std::max(behind * 4 / HOUR, LEAST_STEP), behind);
    showDate_ = (showDate_ + step) % DAY;
}

}  // namespace vadrin::battle
