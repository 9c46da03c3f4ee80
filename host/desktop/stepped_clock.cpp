// The clock of repeatable runs. Its time stands still while anything works, and only one thread works
// at any moment: the main thread, or the worker that it gave the turn to, in the order of their start.
// So a run with loaders, sleepers and requests gives the same log and the same pictures every time.
#include <algorithm>
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <limits>
#include <mutex>
#include <stdexcept>
#include <thread>

#include "host/desktop/clock.h"

namespace host {

namespace {

using Moment = std::chrono::steady_clock::time_point;  // real time, for workers that hang

constexpr int64_t NEVER = std::numeric_limits<int64_t>::max();
constexpr int64_t FIRST_DAY = 1767225600000;       // 2026-01-01 09:00 in Japan
constexpr int64_t RUNNING_SINCE = 60 * 60 * 1000;  // steady() at the start: an hour
constexpr auto LONGEST_TURN = std::chrono::seconds(60);

struct Worker {
    int number = 0;
    int64_t due = 0;
    const std::function<bool()>* until = nullptr;  // of its sleep
    bool ended = false;
    std::condition_variable go;
    std::thread thread;
};

struct Turns {  // outlives the clock when a worker does
    std::mutex mutex;
    std::condition_variable back;  // the turn is the main thread's again
    Worker* turn = nullptr;        // null: the main thread's
    std::vector<std::shared_ptr<Worker>> workers;
    int started = 0;
    std::atomic<int64_t> now = 0;
    std::atomic<bool> ending = false;
    std::atomic<uint64_t> seeds = 0;

    void take(std::unique_lock<std::mutex>& lock, Worker& worker) {
        worker.go.wait(lock, [&] { return turn == &worker; });
    }
    void giveBack() {
        turn = nullptr;
        back.notify_one();
    }
};

thread_local Worker* self = nullptr;

class SteppedClock final : public LoopClock {
public:
    explicit SteppedClock(const ClockSetup& setup)
        : setup_(setup), begin_(setup.start.value_or(FIRST_DAY)), frame_(double(begin_)) {
        turns_->now = begin_;
    }
    ~SteppedClock() override { finish({}); }

    int64_t now() const override { return turns_->now; }
    int64_t steady() const override { return turns_->now - begin_ + RUNNING_SINCE; }
    int64_t local(int64_t ms) const override { return ms + setup_.offset.value_or(JAPAN); }
    uint64_t seed() const override {
        return setup_.seed + uint64_t(now()) + ++turns_->seeds * 0x9E3779B97F4A7C15u;
    }
    Bytes secret(size_t size) const override {
        Bytes bytes(size);
        for (uint8_t& byte : bytes) byte = uint8_t(seed() * 0xBF58476D1CE4E5B9u >> 56);
        return bytes;
    }

    void start(std::function<void()> work) override {
        auto worker = std::make_shared<Worker>();
        std::lock_guard lock(turns_->mutex);
        worker->number = ++turns_->started;
        worker->due = turns_->now;
        turns_->workers.push_back(worker);
        worker->thread = std::thread(
            [turns = turns_, worker, work = std::move(work), caught = setup_.caught]() mutable {
                std::unique_lock mine(turns->mutex);
                turns->take(mine, *worker);
                mine.unlock();
                self = worker.get();
                try {
                    work();
                } catch (...) { caught(); }
                work = nullptr;
                mine.lock();
                worker->ended = true;
                turns->giveBack();
            });
    }

    bool sleep(int64_t ms, const std::function<bool()>& until) override {
        if (!self)
            return !turns_->ending &&
                   pass(ms < 0 ? NEVER : now() + std::max<int64_t>(ms, 1), until, {});
        if (until && until()) return false;
        std::unique_lock lock(turns_->mutex);
        self->due = turns_->ending ? now() : ms < 0 ? NEVER : now() + std::max<int64_t>(ms, 1);
        self->until = &until;
        turns_->giveBack();
        turns_->take(lock, *self);
        self->until = nullptr;
        return !turns_->ending && !(until && until());
    }

    void wake() override {}  // whoever waits is asked at every turn

    void endFrame(float fps, const Drain& drain) override {
        frame_ = std::max(frame_ + (fps > 0 ? 1000.0 / fps : 1), double(now()));
        pass(int64_t(frame_), {}, drain);
    }

    std::vector<int> finish(const Drain& drain) override {
        Moment limit = std::chrono::steady_clock::now() + std::chrono::seconds(5);
        turns_->ending = true;
        std::vector<int> left;
        while (!turns_->workers.empty() && left.empty())
            if (!round(drain, limit))
                for (auto& worker : turns_->workers) left.push_back(worker->number);
        for (auto& worker : turns_->workers) worker->thread.detach();
        turns_->workers.clear();
        return left;
    }

private:
    // Lets the clock run to `end`, and the workers with it. False: `until` holds.
    bool pass(int64_t end, const std::function<bool()>& until, const Drain& drain) {
        for (;;) {
            bool busy = false;
            round(drain, std::nullopt, &busy);
            if (until && until()) return false;
            if (busy) continue;
            if (now() >= end) return true;
            int64_t next = end;
            for (auto& worker : turns_->workers) next = std::min(next, worker->due);
            if (next == NEVER) throw std::logic_error("waits for something that never comes");
            turns_->now = next;
            if (next == end) return true;
        }
    }

    // One turn for every worker that is due. False: one kept its turn beyond the limit.
    bool round(const Drain& drain, std::optional<Moment> limit, bool* busy = nullptr) {
        for (size_t i = 0; i < turns_->workers.size(); ++i) {  // grows when a worker starts another
            std::shared_ptr<Worker> worker = turns_->workers[i];
            bool due = turns_->ending || worker->due <= now() ||
                       (worker->until && *worker->until && (*worker->until)());
            if (!due) continue;
            if (busy) *busy = true;
            if (!give(*worker, limit)) return false;
            if (worker->ended) {
                worker->thread.join();
                turns_->workers.erase(turns_->workers.begin() + ptrdiff_t(i--));
            }
            if (drain) drain();
        }
        return true;
    }

    bool give(Worker& worker, std::optional<Moment> limit) {
        std::unique_lock lock(turns_->mutex);
        turns_->turn = &worker;
        worker.go.notify_one();
        Moment last = limit.value_or(std::chrono::steady_clock::now() + LONGEST_TURN);
        bool returned = turns_->back.wait_until(lock, last, [&] { return !turns_->turn; });
        lock.unlock();
        if (!returned && !limit) setup_.stuck(worker.number);
        return returned;
    }

    ClockSetup setup_;
    int64_t begin_;
    double frame_;  // start of this frame, with its fraction
    std::shared_ptr<Turns> turns_ = std::make_shared<Turns>();
};

}  // namespace

std::unique_ptr<LoopClock> makeSteppedClock(const ClockSetup& setup) {
    return std::make_unique<SteppedClock>(setup);
}

}  // namespace host
