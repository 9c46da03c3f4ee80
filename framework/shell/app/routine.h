// Work on the main thread that goes on over several frames, written as a coroutine:
//
//     Routine Fetch(std::string url) {
//         auto request = host::get().web->get(url);
//         while (!request->done()) co_await NextFrame();
//         ...
//     }
//
// Start it with IApplication::StartRoutine, or wait for it in another routine with co_await. Parameters are
// kept by the coroutine: take them by value. (g++ 12 refuses lists in braces inside a co_await.)
#pragma once
#include <coroutine>
#include <exception>
#include <utility>

namespace tovan::orrin::ui {

struct NextFrame : std::suspend_always {};  // goes on after the next frame's update
struct EndOfFrame : std::suspend_always {   // after the next paint, which may be this frame's
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> routine) const {
        routine.promise().atEndOfFrame = true;
    }
};

class [[nodiscard]] Routine {
public:
    struct promise_type {
        Routine* inner = nullptr;  // the routine this one waits for
        bool atEndOfFrame = false;
        std::exception_ptr error;

        Routine get_return_object() {
            return Routine(std::coroutine_handle<promise_type>::from_promise(*this));
        }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { error = std::current_exception(); }
    };

    Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(handle_, other.handle_);
        return *this;
    }
    ~Routine() {
        if (handle_) handle_.destroy();
    }

    /// Runs to the next wait. True when the routine has ended; throws what it has thrown.
    bool Step();
    bool WaitsForEndOfFrame() const;

    // Waiting for it inside another routine
    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<promise_type> outer) { outer.promise().inner = this; }
    void await_resume() {
        if (handle_.promise().error) std::rethrow_exception(handle_.promise().error);
    }

private:
    bool Advance();  // as Step, but what was thrown waits in the promise

    explicit Routine(std::coroutine_handle<promise_type> handle) : handle_(handle) {}

    std::coroutine_handle<promise_type> handle_;
};

}  // namespace tovan::orrin::ui
