/*
 * Carries work from other threads to the main thread. Add queues a task and wakes the main thread;
 * Run takes tasks one by one and marks each finished, whether it ran or threw. A waiting Add
 * sleeps until that mark, then reads the error.
 */
#include "framework/shell/app/task_queue.h"

#include <algorithm>
#include <thread>

#include "framework/core/java/exceptions.h"
#include "framework/core/log.h"
#include "host/host.h"

namespace tovan::orrin::ui {

void TaskQueue::Add(std::function<void()> work, bool wait) {
    auto task = std::make_shared<Task>();
    task->work = std::move(work);
    task->isAwaited = wait;
    {
        std::lock_guard lock(lock_);
        tasks_.push_back(task);
    }
    host::Clock& clock = *host::get().clock;
    clock.wake();
    if (!wait) return;

    clock.sleep(-1, [&task] { return task->finished.load(); });
    if (!task->finished) {
        // The program ends. Either the task never ran, or the main thread has it in hand.
        if (Withdraw(task)) throw InterruptedException("the program ends");
        while (!task->finished) std::this_thread::yield();
    }
    if (task->error) std::rethrow_exception(task->error);
}

int TaskQueue::Run() {
    int count = 0;
    // Take lets go of the lock before the work runs, so the work itself can add tasks, which this
    // same loop then runs.
    while (std::shared_ptr<Task> task = Take()) {
        try {
            if (closed_) throw InterruptedException("the program ends");
            task->work();
            ++count;
        } catch (const std::exception& error) {
            const std::string text = "ExecuteUIMethods:" + TypeNameOf(error) + ":" + error.what();
            if (!closed_) task->isAwaited ? Log::Println(text) : Log::Always(text);
            task->error = std::current_exception();
        } catch (...) { task->error = std::current_exception(); }
        task->work = nullptr;  // what it holds is released here, not by the thread that waits
        // Set after error is stored, because the waiting thread reads error as soon as it sees
        // this.
        task->finished = true;
        host::get().clock->wake();
    }
    return count;
}

std::shared_ptr<TaskQueue::Task> TaskQueue::Take() {
    std::lock_guard lock(lock_);
    if (tasks_.empty()) return nullptr;
    std::shared_ptr<Task> task = std::move(tasks_.front());
    tasks_.pop_front();
    return task;
}

// Take and Withdraw use the same lock, so just one of them gets a task: true means that it will
// not run.
bool TaskQueue::Withdraw(const std::shared_ptr<Task>& task) {
    std::lock_guard lock(lock_);
    auto found = std::find(tasks_.begin(), tasks_.end(), task);
    if (found == tasks_.end()) return false;
    tasks_.erase(found);
    return true;
}

}  // namespace tovan::orrin::ui
