// The command line of the program.
#pragma once
#include "host/base.h"

namespace host {

struct Options {
    bool headless = false;   // no window, no sound, a clock of its own: the same run every time
    bool realClock = false;  // headless at normal speed
    bool blind = false;      // paints, but nothing is drawn
    int width = 480, height = 854;
    bool sized = false;             // by the player; else a window takes what the desktop has
    std::string language, country;  // empty: the machine's
    Path assets, data;              // empty: beside the program, and the user's data folder
    Path input, log;
    std::optional<int64_t> localTime;  // ms; where the clock starts
    uint64_t seed = 0;
    int frames = 0;  // the run ends after so many; 0: never
    std::vector<std::pair<int, Path>> shots;
};

extern const char* const HELP;  // one line an option

Options readOptions(int argc, const char* const* argv);  // throws std::invalid_argument

}  // namespace host
