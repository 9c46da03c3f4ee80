/*
 * Gives the time as what the server last told plus what the steady clock has counted since. Only
 * SetTime() stores that pair; the worker merely asks through the upcall and repeats this after a
 * fault. One mutex guards both the stored time and the worker's handle.
 */
#include "framework/core/clock_time.h"

#include <algorithm>
#include <mutex>
#include <optional>
#include <string_view>

#include "framework/core/java/j_system.h"
#include "framework/core/java/j_thread.h"
#include "framework/core/log.h"
#include "framework/core/upcalls.h"
#include "host/host.h"

namespace tovan::orrin::util {

namespace {

constexpr int64_t RETRY_MS = 60'000;

struct ServerTime {
    int64_t millis, steady;
    int32_t tick;
};

std::mutex lock;  // held for single assignments only
std::optional<ServerTime> told;
JThread worker;

void AskUntilAnswered() {
    while (true) {
        try {
            return Upcalls::Get().serverTime();
        } catch (const InterruptedException&) { return; } catch (const std::exception& error) {
            Log::Info(error);
            // A 404 in the message ends this worker's asking; after other faults it tries again.
            if (std::string_view(error.what()).find("404") != std::string_view::npos) return;
        }
        JThread::Sleep(RETRY_MS);
    }
}

void Work() {
    try {
        AskUntilAnswered();
    } catch (const InterruptedException&) {}
    std::lock_guard guard(lock);
    // After Destroy() the handle may already belong to a newer worker, which must stay.
    if (JThread::IsCurrentThread(worker)) worker = JThread();
}

}  // namespace

int64_t ClockTime::GetTime() {
    std::unique_lock guard(lock);
    auto known = told;
    guard.unlock();
    if (!known) return JSystem::CurrentTimeMillis();
    int64_t gone = host::get().clock->steady() - known->steady;
    // Counts whole steps only: with a tick of 1000, 2500 ms gone add 2000.
    return known->millis + gone / known->tick * known->tick;
}

void ClockTime::SetTime(int64_t millis, int32_t tick) {
    int64_t steady = host::get().clock->steady();
    std::lock_guard guard(lock);
    // At least 1, because GetTime() divides by it.
    told = ServerTime{millis, steady, std::max(tick, 1)};
}

void ClockTime::UpdateServerTime() {
    JThread fresh(Work);
    {
        std::lock_guard guard(lock);
        if (!told || worker || !Upcalls::Get().serverTime) return;
        // Stored before the start, so that Work() can find and clear itself however soon it ends.
        worker = fresh;
    }
    fresh.Start();
}

void ClockTime::Destroy() {
    std::unique_lock guard(lock);
    JThread ending = std::exchange(worker, JThread());
    guard.unlock();
    if (ending) ending.Interrupt();
}

}  // namespace tovan::orrin::util
