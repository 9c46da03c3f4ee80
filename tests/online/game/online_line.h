// The `do` lines of online_game. A feature adds its own in a source beside this one:
//     const OnlineLine FRIENDS("friends", [](const std::string& rest) { ... });
// They run on the main thread. Lines that nobody has added are the game's own.
#pragma once
#include <functional>
#include <string>

struct OnlineLine {
    OnlineLine(const std::string& word, std::function<void(const std::string& rest)> run);
};
