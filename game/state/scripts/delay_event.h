// The rest of a script that goes on later: parked in the session, or carried by the window that it waits for.
#pragma once
#include <string>

#include "game/names.h"

namespace vadrin::main {

class DelayEvent {
public:
    void Serialize(OutputStream& os) const;
    void Deserialize(InputStream& is);
    static constexpr int LEAST_BYTES = 28;  // in a save

    friend bool operator==(const DelayEvent&, const DelayEvent&) = default;

    int delayId_ = -1;    // which script, see AppData::GetDelayId
    int line_ = 0;        // the next to run
    int wait_ = 0;        // ticks of the village
    int hour_ = -1;       // of the week's clock, from which on they are counted; -1: from now
    int rideChara_ = -1;  // who was talking
    std::string args_ = {};
    Ints argi_ = {};
};

}  // namespace vadrin::main
