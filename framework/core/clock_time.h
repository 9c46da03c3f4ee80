// A clock that the player can't set forward: once a server has told the time, it runs on from there, whatever
// the device says.
#pragma once
#include "framework/names.h"

namespace tovan::orrin::util {

/// Any thread may read it.
class ClockTime {
public:
    static int64_t GetTime();  // ms since 1970; the device's clock until SetTime
    static void SetTime(int64_t millis, int32_t tick);  // goes on in steps of `tick` ms

    /// Once a time is set: a worker asks the server again, every minute until it answers.
    static void UpdateServerTime();
    static void Destroy();  // ends the worker; the time stays
};

}  // namespace tovan::orrin::util
