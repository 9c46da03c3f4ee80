/*
 * Runs small programs from their first frame to their end and compares what they said on the way.
 * Most tests build an Application inside a closure for InChild(), hang their checks on its
 * callbacks and on a ProbeForm, and let Play() run the frames. Whatever Say() and the form report
 * is joined with " / " in the order it happened, and SayLogged() adds matching log lines after
 * Play() has returned. The order of that text is therefore the real check, next to the exit code.
 * The tests of the task queue and of web addresses need no running program and use a TestHost
 * directly.
 */
#include <gtest/gtest.h>

#include <chrono>

#include "framework/core/config.h"
#include "framework/core/java/j_thread.h"
#include "framework/shell/app/canvas.h"
#include "tests/framework/shell/probe.h"
#include "tests/test_host.h"

namespace probe {

TEST(Application, EndsInItsFirstFrameWithoutForms) {
    Outcome outcome = InChild([] {
        Application app;
        // This must never be heard: with no form there is nothing to update, and the program ends
        // before a frame is counted.
        app.onUpdate = [] { Say("update"); };
        int code = Play(app);
        Say("frames " + std::to_string(IApplication::TotalFrames()));
        return code;
    });
    EXPECT_EQ(outcome.code, 0);
    EXPECT_EQ(outcome.said, "frames 0");
}

TEST(Application, GivesABrowserThreeFramesBeforeItEnds) {
    Outcome outcome = InChild([] {
        Application app;
        int64_t opened = 0;
        auto form = MakeRef<ProbeForm>("A");
        form->onUpdate = [&] {
            Say(Canvas::OpenBrowser("https://example.org/a#b") ? "opened" : "refused");
            // The time is taken in the same update that pops the last form, so everything measured
            // from here on is the delay of the end.
            opened = host::get().clock->now();
            form->Pop();
        };
        app.onCreate = [&] { app.forms.ChangeCurrentForm(form); };
        app.onDestroy = [&] {
            // A frame takes 50 on the host's clock, so a difference of 150 makes three frames.
            Say("after " + std::to_string((host::get().clock->now() - opened) / 50) + " frames");
        };
        return Play(app);
    });
    EXPECT_EQ(outcome.code, 0);
    EXPECT_EQ(outcome.said, "A.Init / A.Update / opened / A.Finish / after 3 frames");
}

TEST(Application, CarriesWorkOverToTheMainThread) {
    Outcome outcome = InChild([] {
        Application app;
        auto form = MakeRef<ProbeForm>("A");
        app.onCreate = [&] {
            app.forms.ChangeCurrentForm(form);
            JThread([&] {
                // With true the worker waits for its task, so the result, and below also an
                // exception, comes back to the thread that asked.
                auto there =
                    IApplication::RunOnUiThread([] { return IApplication::CheckUiThread(); }, true);
                Say(there && !IApplication::CheckUiThread() ? "result" : "wrong thread");
                try {
                    IApplication::RunOnUiThread(
                        [] { throw IllegalArgumentException("thrown there"); }, true);
                } catch (const IllegalArgumentException& error) {
                    Say(std::string("caught here: ") + error.what());
                }
                // With false nobody waits for the task. Its exception can't be handed back and is
                // found in the log instead, while the program goes on.
                IApplication::RunOnUiThread([] { throw IllegalArgumentException("for nobody"); },
                                            false);
                // The form is popped last and on the main thread. This ends the program, so
                // whatever the worker still wants to try has to come before it.
                IApplication::RunOnUiThread([&form] { form->Pop(); }, false);
            }).Start();
        };
        int code = Play(app);
        SayLogged("ExecuteUIMethods:IllegalArgumentException:for");
        return code;
    });
    EXPECT_EQ(outcome.code, 0);
    EXPECT_EQ(outcome.said,
              "A.Init / A.Update / result / caught here: thrown there / A.Finish / "
              "ExecuteUIMethods:IllegalArgumentException:for nobody");
}

TEST(Application, EndsAnUpdateAtATaskThatThrows) {
    Outcome outcome = InChild([] {
        Application app;
        auto form = MakeRef<ProbeForm>("A");
        app.onCreate = [&] {
            app.forms.ChangeCurrentForm(form);
            app.RunOnUpdate([] { Say("one"); });
            // The exception ends the update it happens in, but the tasks behind it are kept:
            // "three" runs later. "update" is said only once, because the update that failed never
            // got that far.
            app.RunOnUpdate([] { throw IllegalArgumentException("two"); });
            app.RunOnUpdate([] { Say("three"); });
        };
        app.onUpdate = [] { Say("update"); };
        return Play(app);
    });
    EXPECT_EQ(outcome.code, 3) << "the error was shown in a box";
    EXPECT_EQ(outcome.said, "one / three / update");
}

TEST(Application, TellsOnceOfWhatFailsInEveryFrame) {
    Outcome outcome = InChild([] {
        Application app;
        // A form without a name says nothing itself, which leaves the text to the box alone.
        app.onCreate = [&] { app.forms.ChangeCurrentForm(MakeRef<ProbeForm>("")); };
        app.onUpdate = [] { throw IllegalArgumentException("always"); };
        Play(app);
        // Every frame throws the same error, and a second box would show up here as a second
        // entry.
        SayLogged("box");
        return 0;
    });
    EXPECT_EQ(outcome.said, "box ｴﾗｰ: IllegalArgumentException: always -> -1");
}

TEST(Application, EndsWhileWorkersWait) {
    for (const char* clock : {"--headless", "--real-clock"}) {
        Outcome outcome = InChild([clock] {
            Application app;
            std::chrono::steady_clock::time_point begin;
            app.onDestroy = [&] {
                // The workers start only when the program is ending, so no frame is left to take
                // their tasks. Each wait has to end with an InterruptedException, which makes ten
                // dots, and "too late" may not appear.
                begin = std::chrono::steady_clock::now();
                for (int i = 0; i < 10; ++i) {
                    JThread([] {
                        try {
                            IApplication::RunOnUiThread([] { Say("too late"); }, true);
                        } catch (const InterruptedException&) { Say("."); }
                    }).Start();
                }
            };
            int code = Play(app, {clock});
            // Workers that hold up the end are left behind after five seconds.
            if (std::chrono::steady_clock::now() - begin > std::chrono::seconds(4)) Say("slow");
            return code;
        });
        EXPECT_EQ(outcome.code, 0) << clock;
        EXPECT_EQ(outcome.said, ". / . / . / . / . / . / . / . / . / .") << clock;
    }
}

TEST(Application, GoesOnAfterAPauseThatFails) {
    struct Forgetful : Application {
        void OnSuspend() override { throw IllegalArgumentException("no disk"); }
        void OnResume() override { Say("resumed"); }
    };
    Outcome outcome = InChild([] {
        Forgetful app;
        auto form = MakeRef<ProbeForm>("A");
        app.onCreate = [&] { app.forms.ChangeCurrentForm(form); };
        // The pause falls between the two updates. OnSuspend() throws, yet OnResume() is still
        // called and the second update takes place.
        Play(app, {"--frames", "2"}, "2 pause 100\n");
        // Nothing is added here, as the failure goes to the log without a box.
        SayLogged("box");
        SayLogged("caught");
        return 0;
    });
    EXPECT_EQ(outcome.said,
              "A.Init / A.Update / resumed / A.Update / "
              "caught in pause: java::lang::IllegalArgumentException: no disk");
}

TEST(Application, AWaitDoesntHoldAWorkerThatWaitsForTheFrame) {
    Outcome outcome = InChild([] {
        Application app;
        auto form = MakeRef<ProbeForm>("");
        form->onUpdate = [&] {
            std::atomic<bool> done = false;
            JThread([&] {
                // The main thread is inside this very update and waits for the worker, so the
                // frame can't get any further. The worker has to be refused at once; if it were
                // held, done would stay false and the wait would end with "late".
                Say(app.forms.WaitLateUpdate() ? "frame" : "refused");
                done = true;
            }).Start();
            Say(IApplication::Wait([&] { return done.load(); }, 1, 1000) ? "done" : "late");
            form->Pop();
        };
        app.onCreate = [&] { app.forms.ChangeCurrentForm(form); };
        return Play(app);
    });
    EXPECT_EQ(outcome.said, "refused / done");
}

TEST(Application, DrainsWhatATaskHandsOver) {
    TestHost host;
    TaskQueue queue;
    std::string order;
    // The first task adds another while the queue is running. It goes behind "b", which was
    // already waiting, and still belongs to the same Run(), hence a count of 3 and the order
    // "abc".
    queue.Add([&] { order += "a", queue.Add([&] { order += "c"; }, false); }, false);
    queue.Add([&] { order += "b"; }, false);
    EXPECT_EQ(queue.Run(), 3);
    EXPECT_EQ(order, "abc");
}

TEST(Application, TellsWebPagesTheLanguage) {
    struct FakeWeb final : host::Web {
        std::unique_ptr<host::Request> get(host::Str) override { return nullptr; }
        std::unique_ptr<host::Request> post(host::Str, host::Bytes) override { return nullptr; }
        std::unique_ptr<host::Request> post(host::Str, const host::Fields&) override {
            return nullptr;
        }
        int reach() const override { return 0; }
        // Only the address is kept, and true reports that it was opened.
        bool browse(host::Str url) override { return last = url, true; }
        std::string last;
    };
    TestHost machine;
    FakeWeb web;
    machine.host.web = &web;
    Config::URL_STORE = "https://store";
    // The language becomes one more parameter, after "?" or, where there is a query already, after
    // "&". It goes in front of the last "#", so "#e" counts as part of the query. A market address
    // is turned into one of the store, with an escaped referrer and no language.
    for (const auto& [url, opened] : std::vector<std::pair<std::string, std::string>>{
             {"https://a/b", "https://a/b?_lh=ja-JP"},
             {"https://a/b?c=d#e#f", "https://a/b?c=d#e&_lh=ja-JP#f"},
             {"market://details?id=x.y_1",
              "https://store/store/apps/details?id=x.y_1&referrer=utm_source%3Dappli"
              "%26utm_medium%3Dhouse_ad%26utm_campaign%3Dtitle"}}) {
        EXPECT_TRUE(Canvas::OpenBrowser(url));
        EXPECT_EQ(web.last, opened);
    }
}

TEST(Application, KnowsItsScreen) {
    struct Case {
        const char* size;
        const char* expected;
    };
    // Automatic scale, half resolution, wider than high
    for (const Case& c : {Case{"1080x1920", "450 66.67 0"}, Case{"480x854", "200 50.00 0"},
                          Case{"720x1280", "300 66.67 0"}, Case{"200x300", "83 100.00 0"},
                          Case{"1280x720", "300 66.67 1"}}) {
        Outcome outcome = InChild([&c] {
            Application app;
            app.onCreate = [&app] {
                char text[64];
                std::snprintf(text, sizeof text, "%d %.2f %d",
                              static_cast<int>(app.GetScaleRatio(false)),
                              app.GetHalfResolutionScaleRatio(), IApplication::IsSide());
                Say(text);
            };
            return Play(app, {"--size", c.size});
        });
        EXPECT_EQ(outcome.said, c.expected) << c.size;
    }
}

}  // namespace probe
