/*
 * Serializes saving by a lock that a thread holds by depth, not by the mutex, which guards only
 * the bookkeeping. SaveGame writes at once if the lock is free and otherwise notes the slot; a
 * forced Unlock writes the noted slots before it gives the lock up.
 */
#include "framework/storage/save_recorder_base.h"

#include <algorithm>

#include "framework/core/log.h"

namespace tovan::orrin::io {

void SaveRecorderBase::Lock() {
    while (!TryLock()) JThread::Sleep(10);
}

bool SaveRecorderBase::TryLock() {
    std::lock_guard guard(guard_);
    if (depth_ > 0 && !JThread::IsCurrentThread(holder_)) return false;
    holder_ = JThread::CurrentThread();
    ++depth_;
    return true;
}

void SaveRecorderBase::Unlock(bool forced) {
    std::unique_lock guard(guard_);
    if (depth_ == 0 || !JThread::IsCurrentThread(holder_)) return;
    // Still under the recorder's lock, so that no other thread saves meanwhile.
    const std::vector<int> slots = forced ? std::exchange(reserved_, {}) : std::vector<int>();
    // OnSaveGame may call SaveGame, which takes guard_ again and would deadlock. depth_ stays
    // above 0, so other threads are still kept out.
    guard.unlock();
    for (int slot : slots) {
        try {
            OnSaveGame(slot);
        } catch (const std::exception& error) {
            Log::Always("reserved save of slot " + std::to_string(slot) + ": " + error.what());
        }
    }
    guard.lock();
    depth_ = forced ? 0 : depth_ - 1;
}

void SaveRecorderBase::SaveGame(int slot) {
    {
        std::lock_guard guard(guard_);
        if (depth_ > 0) {
            // A slot is noted once: 2, 5, 2 leaves 2, 5.
            if (std::ranges::find(reserved_, slot) == reserved_.end()) reserved_.push_back(slot);
            return;
        }
        holder_ = JThread::CurrentThread();
        depth_ = 1;
    }
    try {
        OnSaveGame(slot);
    } catch (...) {
        Unlock(false);
        throw;
    }
    Unlock(false);
}

}  // namespace tovan::orrin::io
