// The machine's clock: workers run freely, and one condition variable rings for every sleeper.
#include "host/desktop/clock.h"

#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <chrono>
#include <condition_variable>
#include <cstdlib>
#include <ctime>
#include <map>
#include <mutex>
#include <system_error>
#include <thread>

#include "host/desktop/report.h"
#include "host/host.h"

namespace host {

namespace {

using std::chrono::duration_cast;
using std::chrono::milliseconds;
using std::chrono::steady_clock;
using std::chrono::system_clock;

// Set once at the start of a worker's thread, so wake() can count only the rings of workers, and
// sleep() can tell a worker's loop from the frame loop.
thread_local bool isWorker = false;

class RealClock final : public LoopClock {
public:
    explicit RealClock(const ClockSetup& setup) : setup_(setup) {
        // From then on now() runs at the machine's pace from the given start: start 1000 on a
        // machine at 5000 gives a shift of -4000, and 300 ms later now() is 5300 - 4000 = 1300.
        if (setup.start) shift_ = *setup.start - machineTime();
    }
    ~RealClock() override {
        finish([] { return 0; });
    }

    int64_t now() const override { return machineTime() + shift_; }
    int64_t steady() const override {
        return duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count();
    }
    int64_t local(int64_t ms) const override {
        if (setup_.offset) return ms + *setup_.offset;
        time_t seconds = time_t(ms / 1000);
        tm parts{};
        localtime_r(&seconds, &parts);
        // tm_gmtoff is in seconds east of UTC and includes summer time, so an hour of 3600 becomes
        // 3,600,000 ms.
        return ms + parts.tm_gmtoff * 1000;
    }
    uint64_t seed() const override {
        uint64_t ticks = uint64_t(system_clock::now().time_since_epoch().count());
        // The counter keeps two calls within the same tick apart. It is atomic, so this needs no
        // lock.
        return setup_.seed + ticks + ++state_->seeds * 0x9E3779B97F4A7C15u;
    }
    Bytes secret(size_t size) const override {
        Bytes bytes(size);
        // getentropy gives at most 256 bytes a call; a larger size fails and throws.
        if (getentropy(bytes.data(), size) != 0)
            throw std::system_error(errno, std::generic_category(), "no random source");
        return bytes;
    }

    void start(std::function<void()> work) override {
        // Held until the thread stands in living: a worker that ends at once waits for this lock
        // before it reports, so join() finds its entry.
        std::lock_guard lock(state_->mutex);
        int number = ++state_->started;
        state_->living[number] = std::thread(
            [state = state_, number, work = std::move(work), caught = setup_.caught]() mutable {
                isWorker = true;
                try {
                    // An exception that left the thread's function would end the whole program.
                    work();
                } catch (...) { caught(); }
                work = nullptr;  // what it holds goes while the program still counts this worker
                // Reporting is the last thing a worker does under the lock. So join(), which holds
                // the same lock, can't wait for a thread that still needs it.
                std::lock_guard last(state->mutex);
                state->ended.push_back(number);
                state->bell.notify_all();
            });
        join();
    }

    bool sleep(int64_t ms, const std::function<bool()>& until) override {
        std::unique_lock lock(state_->mutex);
        // Runs with the mutex held, so until() must not call start(), wake() or sleep() of this
        // clock: the mutex can't be locked twice.
        auto over = [&] { return state_->ending || (until && until()); };
        if (state_->ending && isWorker) {  // a loop of sleeps must not hold up the end
            lock.unlock();
            std::this_thread::sleep_for(milliseconds(1));
            return false;
        }
        if (ms < 0) {
            state_->bell.wait(lock, over);
            return false;
        }
        // True when the whole time has passed, false when the condition or the end came first. The
        // condition is checked before waiting, so one that already holds returns at once.
        return !state_->bell.wait_for(lock, milliseconds(ms), over);
    }

    void wake() override {
        std::lock_guard lock(state_->mutex);
        if (isWorker) ++state_->handed;
        state_->bell.notify_all();
    }

    void endFrame(float fps, const Drain& drain) override {
        auto length = std::chrono::duration<double>(fps > 0 ? 1 / fps : 0);
        // Counts on from the last due time, so that small delays don't add up, but never into the
        // past, so that a long stall isn't followed by a burst of frames. At 50 fps with 100 ms
        // due last, now 113 gives 120, and now 150 gives 150.
        due_ = std::max(due_ + duration_cast<steady_clock::duration>(length), steady_clock::now());
        std::unique_lock lock(state_->mutex);
        for (;;) {
            if (state_->handed != drained_) {
                // Noted before the lock is dropped: a worker that rings during the drain makes the
                // numbers differ again, and the loop drains once more. The tasks run unlocked
                // because they may use the clock themselves.
                drained_ = state_->handed;
                lock.unlock();
                drain();
                lock.lock();
            }
            if (!state_->bell.wait_until(lock, due_, [&] { return state_->handed != drained_; }))
                break;
            if (steady_clock::now() >= due_) break;  // the frame itself drains the rest
        }
        join();
    }

    std::vector<int> finish(const Drain& drain) override {
        auto limit = steady_clock::now() + std::chrono::seconds(5);
        std::unique_lock lock(state_->mutex);
        state_->ending = true;
        state_->bell.notify_all();
        for (join(); !state_->living.empty() && steady_clock::now() < limit; join()) {
            // Workers need the lock to report their end, and may be waiting for a task that only
            // the drain runs.
            lock.unlock();
            drain();
            lock.lock();
            state_->bell.wait_for(lock, milliseconds(5));
        }
        std::vector<int> left;
        for (auto& [number, thread] : state_->living) {
            left.push_back(number);
            // Destroying a std::thread that is neither joined nor detached ends the program. The
            // detached worker keeps the state alive through its own shared pointer.
            thread.detach();
        }
        state_->living.clear();
        return left;
    }

private:
    struct State {  // outlives the clock when a worker does
        std::mutex mutex;
        std::condition_variable bell;
        std::map<int, std::thread> living;
        std::vector<int> ended;  // to be joined
        int started = 0;
        unsigned handed = 0;  // rings by workers
        bool ending = false;
        std::atomic<uint64_t> seeds = 0;
    };

    static int64_t machineTime() {
        return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
    }

    void join() {  // under the lock: these threads have nothing left to do
        for (int number : std::exchange(state_->ended, {})) {
            state_->living[number].join();
            state_->living.erase(number);
        }
    }

    ClockSetup setup_;
    int64_t shift_ = 0;
    std::shared_ptr<State> state_ = std::make_shared<State>();
    steady_clock::time_point due_ = steady_clock::now();
    unsigned drained_ = 0;
};

}  // namespace

// Fills in no defaults: caught must be set, since a worker's catch block calls it.
std::unique_ptr<LoopClock> makeRealClock(const ClockSetup& setup) {
    return std::make_unique<RealClock>(setup);
}

std::unique_ptr<LoopClock> makeClock(const ClockSetup& setup) {
    ClockSetup whole = setup;
    if (!whole.caught) whole.caught = [] { note("caught", "in a worker: " + currentError()); };
    if (!whole.stuck)
        whole.stuck = [](int worker) {
            // _Exit runs no destructors or exit handlers, which could wait for the stuck worker.
            note("stuck", "worker " + std::to_string(worker));
            std::_Exit(3);
        };
    return whole.real ? makeRealClock(whole) : makeSteppedClock(whole);
}

std::unique_ptr<Clock> makeClock(bool real) {
    ClockSetup setup;
    setup.real = real;
    return makeClock(setup);
}

}  // namespace host
