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

/// Runs work whose failure does no harm: an exception is logged for developers, and the result is false. Only
/// InterruptedException, by which a worker is told to end, goes on to the caller.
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
