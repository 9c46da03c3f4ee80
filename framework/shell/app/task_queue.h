// Work that other threads hand to the main thread. One lock, held only to add or to take a task.
#pragma once
#include <atomic>
#include <deque>
#include <exception>
#include <functional>
#include <memory>
#include <mutex>

namespace tovan::orrin::ui {

class TaskQueue {
public:
    /// From any thread but the main one. With `wait` it returns once the work has run, and throws what the
    /// work has thrown; when the program ends first, it throws InterruptedException.
    void Add(std::function<void()> work, bool wait);

    /// Main thread: runs everything, also what is added meanwhile. How many tasks ran without an exception.
    int Run();

    /// Main thread: from now on Run fails the tasks instead of running them, so that no worker waits for ever.
    void Close() { closed_ = true; }

private:
    struct Task {
        std::function<void()> work;
        bool isAwaited = false;  // who waits gets the exception; else the log has it
        std::exception_ptr error;
        std::atomic<bool> finished = false;  // written last
    };
    std::shared_ptr<Task> Take();
    bool Withdraw(const std::shared_ptr<Task>& task);

    std::mutex lock_;
    std::deque<std::shared_ptr<Task>> tasks_;
    bool closed_ = false;
};

}  // namespace tovan::orrin::ui
