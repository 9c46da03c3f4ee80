// For a program whose game is saved from several threads. The frame holds the recorder's lock while it
// updates, so that no save shows half a tick. There is none until a program makes its own; this game doesn't.
#pragma once
#include <mutex>
#include <vector>

#include "framework/core/java/j_thread.h"

namespace tovan::orrin::io {

class SaveRecorderBase {
public:
    static SaveRecorderBase* GetInstance() { return instance_; }
    virtual ~SaveRecorderBase() { instance_ = nullptr; }

    /// Waits while another thread holds it; nests for the holder.
    void Lock();
    /// `forced` gives it up however deep it is nested, and writes the saves that were put off.
    void Unlock(bool forced);
    /// At once, or when the holder of the lock is through.
    void SaveGame(int slot);

protected:
    SaveRecorderBase() { instance_ = this; }

    virtual void OnSaveGame(int slot) = 0;

private:
    bool TryLock();

    static inline SaveRecorderBase* instance_ = nullptr;

    std::mutex guard_;  // of the three below, for moments
    java::lang::JThread holder_;
    int depth_ = 0;
    std::vector<int> reserved_;  // slots
};

}  // namespace tovan::orrin::io
