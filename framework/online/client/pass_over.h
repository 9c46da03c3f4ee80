// Work that may fail without anybody minding.
#pragma once
#include "framework/core/java/exceptions.h"
#include "framework/core/log.h"

namespace tovan::orrin::system {

/// False when it threw, which only developers read. A worker that is told to end still ends.
template <class Work>
bool PassOver(Work work) {
    try {
        work();
        return true;
    } catch (const InterruptedException&) { throw; } catch (const std::exception& error) {
        Log::Info(error);
        return false;
    }
}

}  // namespace tovan::orrin::system
