// Two things that workers of the online service do all the time.
#pragma once
#include "framework/core/java/exceptions.h"
#include "framework/core/log.h"
#include "framework/shell/app/i_application.h"

namespace tovan::orrin::system {

/// Has the main thread do it, and waits for the result.
template <class Work>
auto OnMain(Work work) {
    return IApplication::RunOnUiThread(work, true);
}

/// Work that may fail without anybody minding. False when it threw, which only developers read. A worker that is told to end still ends.
template <class Work>
bool PassOver(Work work) {
    try {
        work();
        return true;
    } catch (const InterruptedException&) { throw; } catch (const std::exception& error) {
        Log::Info(error);
    }
    return false;
}

}  // namespace tovan::orrin::system
