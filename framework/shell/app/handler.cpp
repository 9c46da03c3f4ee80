/*
 * Delayed work waits in a shared queue, watched by one thread that starts with the first entry and
 * ends when none is left. The thread only keeps time: what is due goes to
 * IApplication::RunOnUiThread without waiting for it. Immediate posts bypass the queue.
 */
#include "framework/shell/app/handler.h"

#include <algorithm>
#include <mutex>
#include <vector>

#include "framework/core/java/j_system.h"
#include "framework/core/java/j_thread.h"
#include "framework/shell/app/i_application.h"

namespace tovan::orrin::ui {

struct Handler::Queue {
    struct Entry {
        int64_t due;
        std::function<void()> work;
    };

    std::mutex lock;
    std::vector<Entry> entries;
    bool running = false;  // a thread waits for the next entry

    /// Hands over what is due. Ms until the next look, or -1 when nothing is left and the thread ends.
    int64_t Dispatch() {
        std::vector<Entry> due;
        int64_t wait = 1000;
        {
            std::lock_guard guard(lock);
            int64_t now = JSystem::CurrentTimeMillis();
            // Stable, so entries due in the same look keep the order of posting, even if their
            // times differ.
            auto later = std::stable_partition(entries.begin(), entries.end(),
                                               [now](const Entry& e) { return e.due <= now; });
            std::move(entries.begin(), later, std::back_inserter(due));
            entries.erase(entries.begin(), later);
            // Entries due in 300 and 2500 ms give 300, then 1000, 1000 and 200.
            for (const Entry& entry : entries) wait = std::min(wait, entry.due - now);
            // Cleared under the lock that PostAtTime takes, so a new entry either is seen by this
            // thread or starts another.
            if (entries.empty()) running = false, wait = -1;
        }
        for (Entry& entry : due) IApplication::RunOnUiThread(std::move(entry.work), false);
        return wait;
    }
};

Handler::Handler() : queue_(std::make_shared<Queue>()) {}

bool Handler::Post(std::function<void()> work) {
    IApplication::RunOnUiThread(std::move(work), false);
    return true;
}

bool Handler::PostDelayed(std::function<void()> work, int64_t delayMillis) {
    return PostAtTime(std::move(work), JSystem::CurrentTimeMillis() + delayMillis);
}

bool Handler::PostAtTime(std::function<void()> work, int64_t timeMillis) {
    {
        std::lock_guard guard(queue_->lock);
        queue_->entries.push_back({timeMillis, std::move(work)});
        if (queue_->running) return true;
        queue_->running = true;
    }
    // Captures the queue, not the Handler, so pending work is still handed over after the Handler
    // is gone.
    JThread([queue = queue_] {
        for (int64_t wait = queue->Dispatch(); wait >= 0; wait = queue->Dispatch()) {
            JThread::Sleep(wait);
        }
    }).Start();
    return true;
}

}  // namespace tovan::orrin::ui
