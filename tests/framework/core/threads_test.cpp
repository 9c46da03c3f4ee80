// Threads, waiting and clocks, on the stepped clock: only one thread runs at any moment.
#include <gtest/gtest.h>

#include "framework/core/clock_time.h"
#include "framework/core/config.h"
#include "framework/core/java/j_system.h"
#include "framework/core/java/j_thread.h"
#include "framework/core/log.h"
#include "framework/core/profiler.h"
#include "framework/core/upcalls.h"
#include "tests/test_host.h"

namespace tovan::orrin {
namespace {

// An interrupt ends the sleep it meets and is then used up: the worker's second sleep lasts its
// full time.
TEST(JThread, InterruptCutsOneSleepShort) {
    TestHost host;
    std::vector<std::string> events;
    JThread inside;
    JThread worker([&] {
        inside = JThread::CurrentThread();
        for (int32_t i = 0; i < 2; ++i) {
            // The try stands inside the loop, so that the second sleep still comes after the first
            // was interrupted.
            try {
                JThread::Sleep(1000);
                events.push_back("slept");
            } catch (const InterruptedException&) { events.push_back("interrupted"); }
        }
    });
    EXPECT_FALSE(JThread::IsCurrentThread(worker));
    EXPECT_FALSE(JThread::IsCurrentThread(JThread()));
    EXPECT_TRUE(JThread::IsCurrentThread(JThread::CurrentThread()));
    worker.Start();
    // Lets the worker run up to its first sleep. Before that, `inside` is still an empty JThread
    // and there is no sleep to interrupt.
    JThread::Sleep(10);
    EXPECT_TRUE(inside == worker);
    worker.Interrupt();
    int64_t before = JSystem::CurrentTimeMillis();
    while (events.size() < 2) JThread::Sleep(10);
    EXPECT_EQ(events, (std::vector<std::string>{"interrupted", "slept"}));
    // Counted from the interrupt, the second sleep takes 1000 ms; the margin of 20 covers the
    // loop, which looks only every 10 ms.
    EXPECT_NEAR(static_cast<double>(JSystem::CurrentTimeMillis() - before), 1000, 20);
}

// An InterruptedException that leaves a thread's function is a normal end and isn't logged;
// another exception gives one line with its message.
TEST(JThread, IsNoFaultWhenItEndsAsTold) {
    TestHost host;
    JThread worker([] { JThread::Sleep(1000); });
    worker.Start();
    JThread::Sleep(10);
    worker.Interrupt();
    // The JThread object is gone at the end of this statement, but the thread it started still
    // runs.
    JThread([] { throw IOException("a fault"); }).Start();
    JThread::Sleep(10);
    ASSERT_EQ(host.lines.size(), 1u);
    EXPECT_NE(host.lines[0].find("a fault"), std::string::npos);
}

TEST(ClockTime, GoesOnFromTheServersTimeWhateverTheDeviceSays) {
    TestHost host;
    int32_t asked = 0;
    // The first two calls fail and the third sets the time, so the update has to try again by
    // itself.
    Upcalls::Get().serverTime = [&] {
        if (++asked < 3) throw IOException("no answer");
        ClockTime::SetTime(5'000'000, 10);
    };
    EXPECT_EQ(ClockTime::GetTime(), JSystem::CurrentTimeMillis());
    ClockTime::UpdateServerTime();  // no time is set yet: nobody asks
    JThread::Sleep(10);
    EXPECT_EQ(asked, 0);

    ClockTime::SetTime(1'000'000, 10);
    ClockTime::UpdateServerTime();
    // The second request comes while the first is still under way and doesn't ask again: `asked`
    // is 1 below.
    ClockTime::UpdateServerTime();
    JThread::Sleep(25);
    EXPECT_EQ(ClockTime::GetTime(), 1'000'020);
    EXPECT_EQ(asked, 1);
    JThread::Sleep(120'000);
    EXPECT_EQ(asked, 3);
    // The time is still close to 5'000'000 although 120 seconds have passed, so the third try came
    // just before their end.
    EXPECT_NEAR(static_cast<double>(ClockTime::GetTime()), 5'000'000, 50);

    // From -10 it would take 13 calls to get an answer. The first makes it -9, and Destroy must
    // stop the tries that would follow.
    asked = -10;
    ClockTime::UpdateServerTime();
    JThread::Sleep(10);
    ClockTime::Destroy();
    JThread::Sleep(200'000);
    EXPECT_EQ(asked, -9);
    // The function refers to the local `asked`, so it must not stay behind after the test.
    Upcalls::Get().serverTime = nullptr;
}

TEST(Log, OnlyDamageIsToldWithoutPrint) {
    TestHost host;
    std::string heard;
    Log::SetListener([&](const std::string& text) { heard = text; });
    IOException error("disk full");
    // The text is put together and returned even when nothing is printed; the message of the error
    // isn't part of it.
    EXPECT_EQ(Log::Info("save", &error), "IOException:save");
    Log::Error("map");
    Log::Always("lost");
    Log::Always("lost");
    // Three equal calls give two lines: the second follows the first at once and is dropped, the
    // third comes a second later and is written.
    JThread::Sleep(1000);
    Log::Always("lost");
    EXPECT_EQ(host.lines, (std::vector<std::string>{"lost", "lost"}));
    // The listener hears errors without PRINT, but not what goes to Always, or "lost" would stand
    // here.
    EXPECT_EQ(heard, "map");
    // PRINT is shared by all tests of the program, so it's on for this one call only.
    Config::PRINT = true;
    Log::Error("save", &error);
    Config::PRINT = false;
    EXPECT_EQ(host.lines.back(), "IOException:save: disk full");
    Log::SetListener(nullptr);
    host::set(nullptr);
    Log::Always("nobody listens");  // doesn't throw
}

// The returned objects end their samples when the block ends. EndSample closes "people" early, so
// "houses" becomes its neighbour at depth 1 and not its child, and the object of "people" must
// then not close another sample.
TEST(Profiler, SamplesEndWithTheirBlockAlsoWhenEndedBefore) {
    Profiler::Enabled = true;
    Profiler::FrameUpdate();
    for (int32_t i = 0; i < 2; ++i) {
        auto update = Profiler::BeginSample("update");
        auto people = Profiler::BeginSample("people");
        Profiler::EndSample();
        auto houses = Profiler::BeginSample("houses");
    }
    Profiler::SecondUpdate();
    Profiler::Enabled = false;
    std::string all;
    for (const auto& record : Profiler::Records()) {
        all += std::string(static_cast<size_t>(record.Depth), '-') + record.Name +
               std::to_string(record.Calls) + " ";
    }
    EXPECT_EQ(all, "update2 -people2 -houses2 ");
}

}  // namespace
}  // namespace tovan::orrin
