// The game's clock, and spans of time as text.
#pragma once
#include <string>

#include "framework/core/clock_time.h"

namespace tovan::orrin::util {

class TimeUtil {
public:
    static inline int64_t TimeOffset = 0;  // milliseconds that a developer has skipped

    static int64_t GetTimeMillis() { return ClockTime::GetTime() + TimeOffset; }

    /// "h:mm:ss", from a day on "1d 01:01:01". Without `hour` or `minute` that part is left out.
    static std::string GetTimeDigital(int64_t millis, bool hour, bool minute);
};

}  // namespace tovan::orrin::util
