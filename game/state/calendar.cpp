/*
 * Sorts months, counted from 0, into seasons and seconds of the day into times of day.
 */
#include "game/state/calendar.h"

#include "game/state/game_constants.h"

namespace vadrin::main {

int Calendar::GetSeason(int month) {
    if (month >= 2 && month <= 4) return GameConstants::SEASON_SPRING;
    if (month >= 5 && month <= 7) return GameConstants::SEASON_SUMMER;
    if (month >= 8 && month <= 10) return GameConstants::SEASON_AUTUMN;
    // Months 11, 0 and 1, over the turn of the year.
    return GameConstants::SEASON_WINTER;
}

int Calendar::GetTimezone(int time) {
    if (CheckNight(time)) return GameConstants::TIMEZONE_NIGHT;
    // From 9:00 to 17:00. Evening takes what is left beside the night, so also 5:00 to 9:00.
    const bool day = time >= 32400 && time < 61200;
    return day ? GameConstants::TIMEZONE_MORNING : GameConstants::TIMEZONE_EVENING;
}

bool Calendar::CheckTimeZone(int time, int start, int end) {
    // From 72000 to 18000, both 75000 and 3600 lie inside. Equal bounds make an empty span.
    if (end < start) return time >= start || time < end;
    return time >= start && time < end;
}

}  // namespace vadrin::main
