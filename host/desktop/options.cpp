/*
 * Reads the arguments from left to right into an Options, where what isn't named keeps its
 * default. The helpers throw Wrong for a value that doesn't fit; the loop turns that into a
 * std::invalid_argument which names option and value, so callers have one type to catch. If an
 * option comes twice, its last value counts, except that shots add up.
 */
#include "host/desktop/options.h"

#include <charconv>
#include <chrono>
#include <cstdio>
#include <stdexcept>

namespace host {

namespace {

struct Wrong {};  // the value doesn't fit its option

template <class T>
T number(Str text, T least, T most) {
    T value{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // from_chars() takes neither leading spaces nor a plus sign, and the end of the text must be
    // reached: "12x", " 12" and an empty text are all wrong.
    if (error != std::errc() || end != text.data() + text.size() || value < least || value > most)
        throw Wrong();
    return value;
}

std::pair<Str, Str> split(Str text, char at) {
    // Cuts at the first match, so "5:C:/a.png" gives "5" and "C:/a.png". Both parts point into the
    // text, which must outlive them.
    size_t i = text.find(at);
    if (i == Str::npos) throw Wrong();
    return {text.substr(0, i), text.substr(i + 1)};
}

int64_t localTime(const std::string& text) {
    int year = 0, month = 0, day = 0, hour = 0, minute = 0, end = 0;
    // %n stores how much was read and isn't counted among the five, so trailing text is refused.
    if (std::sscanf(text.c_str(), "%4d-%2d-%2d %2d:%2d%n", &year, &month, &day, &hour, &minute,
                    &end) != 5 ||
        size_t(end) != text.size())
        throw Wrong();
    using namespace std::chrono;
    year_month_day date{std::chrono::year(year), std::chrono::month(unsigned(month)),
                        std::chrono::day(unsigned(day))};
    if (!date.ok() || year < 1970 || hour < 0 || hour > 23 || minute < 0 || minute > 59)
        throw Wrong();
    // No zone is applied here: "1970-01-02 01:00" gives 86400000 + 3600000 = 90000000, and Machine
    // converts it later.
    auto moment = sys_days(date).time_since_epoch() + hours(hour) + minutes(minute);
    return duration_cast<milliseconds>(moment).count();
}

}  // namespace

const char* const HELP = R"(Options:
  --size WxH                 size of the window in pixels (as large as fits; headless 480x854)
  --lang ja-JP, --lang en-US the machine's language; your own choice holds until it changes
  --data FOLDER              saved games and settings
  --assets FOLDER            the game's pictures, sounds and tables
  --log FILE                 what happened; otherwise on standard error
  --headless                 no window and no sound: the same run every time. Needs --data
  --input FILE               script of taps, keys and answers
  --frames N                 end after N frames
  --shot N:FILE              frame N as PNG; may be repeated
  --time "2026-01-01 09:00"  where the clock starts
  --seed N                   other random numbers
  --real-clock               headless at normal speed
  --blind                    paint without drawing: long runs
)";

Options readOptions(int argc, const char* const* argv) {
    Options o;
    for (int i = 1; i < argc; ++i) {
        std::string name = argv[i];
        auto value = [&]() -> std::string {
            // Being an invalid_argument, this passes by the handler for Wrong, where argv[i] would
            // be null.
            if (++i >= argc) throw std::invalid_argument(name + " needs a value");
            return argv[i];
        };
        try {
            if (name == "--headless") {
                o.headless = true;
            } else if (name == "--real-clock") {
                o.realClock = true;
            } else if (name == "--blind") {
                o.blind = true;
            } else if (name == "--size") {
                // Kept in a variable, as w and h point into it.
                std::string size = value();
                auto [w, h] = split(size, 'x');
                o.width = number(w, 1, 4096);
                o.height = number(h, 1, 4096);
                o.sized = true;
            } else if (name == "--lang") {
                std::string locale = value();
                auto [language, country] = split(locale, '-');
                o.language = language;
                o.country = country;
            } else if (name == "--data") {
                o.data = value();
            } else if (name == "--assets") {
                o.assets = value();
            } else if (name == "--time") {
                o.localTime = localTime(value());
            } else if (name == "--seed") {
                // The type is named because the two bounds differ in theirs. A minus sign is
                // refused.
                o.seed = number<uint64_t>(value(), 0, UINT64_MAX);
            } else if (name == "--input") {
                o.input = value();
            } else if (name == "--frames") {
                o.frames = number(value(), 1, INT32_MAX);
            } else if (name == "--shot") {
                std::string shot = value();
                auto [frame, file] = split(shot, ':');
                if (file.empty()) throw Wrong();
                o.shots.emplace_back(number(frame, 1, INT32_MAX), file);
            } else if (name == "--log") {
                o.log = value();
            } else {
                throw std::invalid_argument("unknown option " + name);
            }
        } catch (const Wrong&) {
            // value() has moved i on, so argv[i] is the value: "--size 480" reports 480, which has
            // no x.
            throw std::invalid_argument("wrong value for " + name + ": " + argv[i]);
        }
    }
    // Checked after the loop, so that the order of the two options doesn't matter.
    if (o.headless && o.data.empty())
        throw std::invalid_argument(
            "--headless needs --data FOLDER, so that no saved game is touched");
    return o;
}

}  // namespace host
