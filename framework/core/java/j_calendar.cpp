/*
 * Stores a moment as UTC milliseconds and goes through the zone's local time whenever fields are
 * read or changed. Get shifts to local time and splits it into date and clock; Set shifts, moves
 * the fields one after the other, and converts back at the end.
 */
#include "framework/core/java/j_calendar.h"

#include <chrono>

#include "framework/core/java/exceptions.h"
#include "framework/core/java/j_system.h"

namespace java::util {

namespace {

using namespace std::chrono;
using Local = sys_time<milliseconds>;  // the zone's time, counted as if it were UTC

// floor rounds towards the past, so one millisecond before 1970 is 31 December 1969, not 1
// January.
year_month_day DateOf(Local time) { return floor<days>(time); }

// Keeps the time of day and cuts the day to the month's length: 31 January plus one month is 28 or
// 29 February.
Local AddMonths(Local time, int32_t count) {
    year_month_day date = DateOf(time);
    auto month = date.year() / date.month() + months(count);
    day last = (month / std::chrono::last).day();
    return sys_days(month / std::min(date.day(), last)) + (time - floor<days>(time));
}

}  // namespace

JDate::JDate() : millis_(JSystem::CurrentTimeMillis()) {}

JCalendar::JCalendar(const JTimeZone& zone) : zone_(zone), millis_(JSystem::CurrentTimeMillis()) {}

JCalendar JCalendar::GetInstance() { return JCalendar(JTimeZone::GetDefault()); }

JCalendar JCalendar::GetInstance(const JTimeZone& zone) { return JCalendar(zone); }

int32_t JCalendar::Get(int32_t field) const {
    Local time{milliseconds(zone_.ToLocal(millis_))};
    year_month_day date = DateOf(time);
    hh_mm_ss clock(time - floor<days>(time));
    switch (field) {
        case YEAR: return static_cast<int32_t>(date.year());
        // chrono counts months from 1, callers from 0.
        case MONTH: return static_cast<int32_t>(static_cast<unsigned>(date.month())) - 1;
        case DAY_OF_MONTH: return static_cast<int32_t>(static_cast<unsigned>(date.day()));
        case HOUR_OF_DAY: return static_cast<int32_t>(clock.hours().count());
        case MINUTE: return static_cast<int32_t>(clock.minutes().count());
        case SECOND: return static_cast<int32_t>(clock.seconds().count());
        case MILLISECOND: return static_cast<int32_t>(clock.subseconds().count());
    }
    throw IllegalArgumentException("calendar field " + std::to_string(field));
}

// millis_ changes only in the last step, so each Get here still returns the old field. The
// milliseconds within the second are kept.
void JCalendar::Set(int32_t year, int32_t month, int32_t day, int32_t hour, int32_t minute,
                    int32_t second) {
    Local time{milliseconds(zone_.ToLocal(millis_))};
    time = AddMonths(time, (year - Get(YEAR)) * 12);
    time = AddMonths(time, month - Get(MONTH));
    // Measured from the day that AddMonths may have cut, not from Get(DAY_OF_MONTH). For 31
    // January set to 31 February, 28 February plus 31 - 28 = 3 days gives 3 March; the old day
    // would give a difference of 0.
    time += days(day - static_cast<int32_t>(static_cast<unsigned>(DateOf(time).day())));
    time += std::chrono::hours(hour - Get(HOUR_OF_DAY)) + minutes(minute - Get(MINUTE)) +
            seconds(second - Get(SECOND));
    millis_ = zone_.ToUtc(time.time_since_epoch().count());
}

}  // namespace java::util
