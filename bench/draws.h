// How many draws of pictures and shapes one paint of the running application takes. Texts are not among them.
#pragma once
#include <sstream>
#include <string>

#include "framework/core/config.h"
#include "framework/core/log.h"
#include "tests/game/game_host.h"

/// The application ends the count with its paint and writes it to the log, an entry a material: "[ 2] name".
template <class Paint>
int CountDraws(Paint paint) {
    using namespace vadrin;
    const bool printed = std::exchange(Config::PRINT, true);
    Log::IsLoggingDrawCall = true;
    paint();
    Config::PRINT = printed;

    const std::string log = TestScreen().log();
    std::istringstream entries(log.substr(log.find("]", log.rfind("DrawCallLog"))));
    int draws = 0;
    for (std::string entry; std::getline(entries, entry, '[');) {
        if (entry.starts_with(']') || entry.find("] * DrawString") != entry.npos) continue;
        draws += std::stoi(entry);
    }
    return draws;
}
