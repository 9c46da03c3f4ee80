// Prints all that a player reads while the game is played: talks, event windows and the Village News, in their order.
#pragma once
#include <iosfwd>
#include <queue>
#include <string>

#include "tools/playthrough/console.h"

namespace vadrin::playthrough {

class Listener {
public:
    Listener(const Console& console, std::ostream& out) : console_(console), out_(out) {}

    void Look();  // to be called in every frame

private:
    void FollowEvents();
    void Tell(const std::string& speaker, const std::string& page);

    const Console& console_;
    std::ostream& out_;
    const SubForm* window_ = nullptr;
    std::string page_;
    Ints runs_ = Ints(0);  // of each event so far
    // Of the events that have run, what hasn't been on the screen yet.
    std::queue<std::string> messages_, news_;
};

}  // namespace vadrin::playthrough
