// The two clocks behind host::Clock, and what only the frame loop asks of them.
#pragma once
#include <optional>

#include "host/system.h"

namespace host {

using Drain = std::function<int()>;  // runs the tasks that workers handed over; how many

constexpr int64_t JAPAN = 9 * 60 * 60 * 1000;  // ms; the zone of headless runs

struct ClockSetup {
    bool real = true;
    std::optional<int64_t> start;           // ms since 1970 UTC; none: the machine's time
    std::optional<int64_t> offset;          // local time minus UTC in ms; none: the machine's zone
    uint64_t seed = 0;                      // added to every seed
    std::function<void()> caught;           // a worker threw; called in its catch block
    std::function<void(int worker)> stuck;  // a worker kept its turn for a minute; doesn't return
};

struct LoopClock : Clock {
    // Waits until the next frame is due, 1/fps after the start of this one.
    virtual void endFrame(float fps, const Drain&) = 0;
    // From now on every sleep ends at once. Drains until all workers have ended, for at most five
    // seconds; gives the numbers of those that are left.
    virtual std::vector<int> finish(const Drain&) = 0;
};

std::unique_ptr<LoopClock> makeClock(const ClockSetup&);
std::unique_ptr<LoopClock> makeRealClock(const ClockSetup&);
std::unique_ptr<LoopClock> makeSteppedClock(const ClockSetup&);

}  // namespace host
