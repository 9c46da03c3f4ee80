/*
 * Turns a span of milliseconds into clock text, starting with the seconds and putting larger parts
 * in front.
 */
#include "framework/core/time_util.h"

#include <algorithm>

#include "framework/core/string_util.h"

namespace tovan::orrin::util {

std::string TimeUtil::GetTimeDigital(int64_t millis, bool hour, bool minute) {
    // Negative spans count as 0. 3,725,000 gives 3725 seconds: "1:02:05", or "02:05" without
    // hours.
    int64_t seconds = std::max<int64_t>(millis, 0) / 1000;
    auto two = [](int64_t number) { return StringUtil::FormatString(number, 2, '0'); };
    std::string text = two(seconds % 60);
    if (minute) text = two(seconds / 60 % 60) + ":" + text;
    if (!hour) return text;
    int64_t hours = seconds / 3600, days = hours / 24;
    if (days == 0) return std::to_string(hours) + ":" + text;
    return std::to_string(days) + "d " + two(hours % 24) + ":" + text;
}

}  // namespace tovan::orrin::util
