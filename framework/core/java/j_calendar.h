// A moment as year, month, day and time of a zone.
#pragma once
#include "framework/core/java/j_time_zone.h"

namespace java::util {

class JDate {
public:
    JDate();  // now
    explicit JDate(int64_t millis) : millis_(millis) {}
    int64_t GetTime() const { return millis_; }
    friend bool operator==(const JDate&, const JDate&) = default;

private:
    int64_t millis_;
};

class JCalendar {
public:
    static constexpr int32_t YEAR = 1, MONTH = 2, DAY_OF_MONTH = 5, HOUR_OF_DAY = 11, MINUTE = 12,
                             SECOND = 13, MILLISECOND = 14;

    static JCalendar GetInstance();  // now, in the device's zone
    static JCalendar GetInstance(const JTimeZone& zone);

    void SetTime(const JDate& date) { millis_ = date.GetTime(); }
    void SetTimeInMillis(int64_t millis) { millis_ = millis; }
    int64_t GetTimeInMillis() const { return millis_; }

    int32_t Get(int32_t field) const;  // months count from 0; another field throws

    /// One field after the other, each by its difference to the present one: days beyond the end of a
    /// month roll into the next. 31 January set to 31 February is 3 March.
    void Set(int32_t year, int32_t month, int32_t day, int32_t hour, int32_t minute,
             int32_t second);

private:
    explicit JCalendar(const JTimeZone& zone);

    JTimeZone zone_;
    int64_t millis_;
};

}  // namespace java::util
