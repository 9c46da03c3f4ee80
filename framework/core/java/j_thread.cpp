/*
 * Each thread has a State with its action and interrupt flag, shared by all its handles. Start
 * makes it the current State inside the new thread; Interrupt sets the flag through any handle,
 * and Sleep finds it through Current() and throws.
 */
#include "framework/core/java/j_thread.h"

#include <atomic>

#include "host/host.h"

namespace java::lang {

struct JThread::State {
    std::function<void()> action;
    std::atomic<bool> interrupted = false;
};

// A thread that Start didn't launch, such as the main one, gets a State without an action on first
// use.
std::shared_ptr<JThread::State>& JThread::Current() {
    thread_local auto current = std::make_shared<State>();
    return current;
}

JThread::JThread(std::function<void()> action) : state_(std::make_shared<State>()) {
    state_->action = std::move(action);
}

JThread::JThread(Ref<JRunnable> runnable) : JThread([runnable] { runnable->Run(); }) {}

void JThread::Start() {
    if (!state_ || !state_->action) ThrowNull();
    host::get().clock->start([state = state_] {
        Current() = state;
        auto action = std::exchange(state->action, nullptr);  // frees what it holds when it ends
        try {
            action();
        } catch (const InterruptedException&) {}  // it was told to end
    });
}

void JThread::Interrupt() {
    if (!state_) ThrowNull();
    state_->interrupted = true;
    // Wakes sleepers after the flag is set, so that their condition finds it.
    host::get().clock->wake();
}

JThread JThread::CurrentThread() {
    JThread thread;
    thread.state_ = Current();
    return thread;
}

bool JThread::IsCurrentThread(const JThread& thread) {
    return thread.state_ && thread.state_ == Current();
}

void JThread::Sleep(int64_t ms) {
    State& self = *Current();
    bool whole = host::get().clock->sleep(ms, [&] { return self.interrupted.load(); });
    // The exchange clears the flag, so one interrupt throws once. It is checked even after a full
    // sleep, so an interrupt arriving at the last moment still counts.
    if (self.interrupted.exchange(false)) throw InterruptedException("interrupted");
    if (!whole) throw InterruptedException("the program ends");
}

}  // namespace java::lang
