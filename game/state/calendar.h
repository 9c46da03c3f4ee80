// The game's calendar: twelve months of four weeks, counted from 0. The four weeks of a month are one day and
// night to look at, so that a week is a quarter of a day.
#pragma once
#include <cstdint>

namespace vadrin::main {

class Calendar {
public:
    static int GetSeason(int month);  // SEASON_

    // Times of day in seconds. `time` in the first is that of the clock within the week.
    static int GetTime(int week, int time) { return week % 4 * 21600 + time / 4; }
    static int GetTimezone(int time);  // TIMEZONE_
    static bool CheckNight(int time) { return time >= 72000 || time < 18000; }
    static bool CheckLamp(int time) { return time > 68399 || time < 21600; }
    /// Whether the time lies in [start, end), which may reach over midnight.
    static bool CheckTimeZone(int time, int start, int end);

    // To compare and subtract dates. Weeks of seven days here.
    static int64_t DateToTime(int year, int month, int week, int time) {
        return DateToDays(year, month, week) * int64_t{86400} + time;
    }
    static int DateToDays(int year, int month, int week) {
        return year * 336 + month * 28 + week * 7;
    }

    static int GetSeasonMonth(int month) { return (month + 10) % 3; }  // its place in the season
    /// Seconds since the season began, a month being a day; `time` is that of the day.
    static int GetSeasonTime(int month, int time) { return time + GetSeasonMonth(month) * 86400; }
    static int GetSeasonHour(int month, int time) { return GetSeasonTime(month, time) / 3600; }
};

}  // namespace vadrin::main
