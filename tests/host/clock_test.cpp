/*
 * Runs a host clock with worker tasks and checks when they wake, in what order, and how the clock
 * ends. makeClock() gives either a stepped clock, whose time moves by the waits asked for, or a
 * real one. Workers hand work over through atomics and sleep until a condition holds; the main
 * thread takes the work in the drain function that it passes to endFrame() and finish().
 */
#include "host/desktop/clock.h"

#include <gtest/gtest.h>

#include <atomic>
#include <chrono>

namespace {

using namespace host;

ClockSetup setup(bool real) {
    ClockSetup s;
    s.real = real;
    s.caught = [] {};
    return s;
}

// A loader that hands 200 things over, a sleeper, and a worker that starts others.
std::string busyRun() {
    // The main thread and the workers write this without a lock, which relies on the stepped clock
    // running one of them at a time.
    std::string log;
    std::unique_ptr<LoopClock> clock = makeClock(setup(false));
    int64_t begin = clock->now();
    auto tell = [&](const std::string& text) {
        log += std::to_string(clock->now() - begin) + " " + text + "\n";
    };
    std::atomic<int> handed = 0, taken = 0;
    clock->start([&] {
        for (int i = 1; i <= 200; ++i) {
            handed = i;
            clock->sleep(-1, [&] { return taken >= i; });
        }
        tell("loaded");
    });
    clock->start([&] {
        clock->sleep(500);
        tell("woke");
        for (int i = 0; i < 3; ++i)
            clock->start([&, i] {
                clock->sleep(10 * (3 - i));
                tell("child " + std::to_string(i));
            });
    });
    auto drain = [&] {
        int count = handed - taken;
        taken = handed.load();
        return count;
    };
    // At 20 frames a second they are 50 apart, at 9 they are 111: 270, 381, 492. The 70 slept in
    // frame 3 exceed its 50, so frame 4 follows at 170 without a further wait. The 200 handovers
    // all happen at the end of frame 1, still at time 0.
    for (int frame = 1; frame <= 12; ++frame) {
        tell("frame " + std::to_string(frame));
        if (frame == 3) clock->sleep(70);
        clock->endFrame(frame < 6 ? 20 : 9, drain);
    }
    EXPECT_TRUE(clock->finish(drain).empty());
    return log;
}

TEST(SteppedClock, TakesTurnsTheSameWayEveryTime) {
    const char* expected =
        "0 frame 1\n0 loaded\n50 frame 2\n100 frame 3\n170 frame 4\n220 frame 5\n270 frame 6\n381 "
        "frame 7\n"
        "492 frame 8\n500 woke\n510 child 2\n520 child 1\n530 child 0\n603 frame 9\n714 frame 10\n"
        "825 frame 11\n936 frame 12\n";
    for (int i = 0; i < 20; ++i) ASSERT_EQ(busyRun(), expected);
}

TEST(SteppedClock, MainThreadWaitsForAWorker) {
    std::unique_ptr<LoopClock> clock = makeClock(setup(false));
    std::atomic<bool> done = false;
    clock->start([&] {
        clock->sleep(300);
        done = true;
    });
    int64_t begin = clock->steady();
    // False means that the condition ended the sleep, true that the time ran out. Even sleep(0)
    // moves the time on by 1.
    EXPECT_FALSE(clock->sleep(-1, [&] { return done.load(); }));
    EXPECT_EQ(clock->steady() - begin, 300);
    EXPECT_TRUE(clock->sleep(0));
    EXPECT_EQ(clock->steady() - begin, 301);
    EXPECT_THROW(clock->sleep(-1), std::logic_error);  // nobody is left who could end it
    EXPECT_NE(clock->seed(), clock->seed());
}

class EveryClock : public testing::TestWithParam<bool> {};
INSTANTIATE_TEST_SUITE_P(, EveryClock, testing::Bool(),
                         [](auto& c) { return c.param ? "real" : "stepped"; });

TEST_P(EveryClock, EndsWithWorkersWaitingForTheMainThread) {
    ClockSetup s = setup(GetParam());
    std::atomic<int> thrown = 0, woken = 0;
    s.caught = [&] { ++thrown; };
    std::unique_ptr<LoopClock> clock = makeClock(s);
    std::atomic<bool> queued = false, failed = false;
    clock->start([&] {  // for a task that only drain() ends
        queued = true;
        while (!failed) clock->sleep(-1, [&] { return failed.load(); });
        throw std::runtime_error("refused");
    });
    clock->start([&] {
        clock->sleep(-1);
        ++woken;
    });
    clock->endFrame(100, [] { return 0; });
    auto begin = std::chrono::steady_clock::now();
    // finish() must go on draining while it ends the workers: only this function sets failed,
    // which the first worker waits for. The second has no condition and is woken by finish()
    // itself.
    EXPECT_TRUE(clock->finish([&] { return failed = queued.load(), 1; }).empty());
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(2));
    EXPECT_EQ(thrown, 1);
    EXPECT_EQ(woken, 1);
}

TEST(RealClock, DrainsWhileItWaitsForTheNextFrame) {
    std::unique_ptr<LoopClock> clock = makeClock(setup(true));
    std::atomic<int> handed = 0, taken = 0;
    clock->start([&] {
        for (int i = 1; i <= 200; ++i) {
            handed = i;
            clock->wake();
            clock->sleep(-1, [&] { return taken >= i; });
        }
    });
    int64_t begin = clock->steady();
    // All 200 handovers, each with a wake() in both directions, must fit into one wait of 500
    // without changing its length.
    clock->endFrame(2, [&] {
        taken = handed.load();
        clock->wake();
        return 1;
    });
    EXPECT_EQ(taken, 200);
    EXPECT_NEAR(double(clock->steady() - begin), 500, 100);
}

}  // namespace
