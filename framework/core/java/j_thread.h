// Worker threads, and the only way to wait. Threads start and sleep through the host's clock, so that
// headless runs repeat exactly: no std::thread, condition variable or timed wait anywhere above the host.
#pragma once
#include <functional>

#include "framework/core/java/ref.h"

namespace java::lang {

class JRunnable {
public:
    virtual ~JRunnable() = default;
    virtual void Run() = 0;
};

/// A handle: copies mean the same thread, and dropping it doesn't end the thread. A default one is none.
class JThread {
public:
    JThread() = default;
    explicit JThread(std::function<void()> action);
    explicit JThread(Ref<JRunnable> runnable);  // kept alive until it has run

    /// An exception that leaves the action ends the thread and is logged, but for InterruptedException.
    void Start();

    /// The thread's next or present Sleep throws InterruptedException, once.
    void Interrupt();

    static JThread CurrentThread();  // the main thread has one, too
    static bool IsCurrentThread(const JThread& thread);

    /// Throws InterruptedException when cut short, and always while the program ends: let it pass, so
    /// that workers end. Never call it with a lock held.
    static void Sleep(int64_t ms);
    static void Yield() { Sleep(0); }

    explicit operator bool() const { return state_ != nullptr; }
    friend bool operator==(const JThread&, const JThread&) = default;

private:
    struct State;
    static std::shared_ptr<State>& Current();

    std::shared_ptr<State> state_;
};

}  // namespace java::lang
