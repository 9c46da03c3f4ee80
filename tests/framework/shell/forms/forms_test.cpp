/*
 * Checks the order in which forms are started, updated, drawn and finished by comparing a text log
 * with the expected one. Tests build an Application and probe forms inside InChild, make the first
 * form current in onCreate and let Play run the frames. Forms and application hooks Say what
 * happens, and the pieces come back joined by " / ", so an expected string reads as a timeline.
 * LogOf wraps this for the tests that need one action in the second frame; the others set up their
 * own run to add keys, sampled pixels, failing paints or a loading worker.
 */
#include <gtest/gtest.h>

#include "framework/render/graphics.h"
#include "framework/render/offscreen.h"
#include "framework/storage/save_recorder_base.h"
#include "tests/framework/shell/probe.h"

namespace probe {

namespace {

/// The log of the forms, beginning with the update of A in which `act` runs; the program ends two frames on.
std::string LogOf(const std::function<void(Application& app, const Ref<ProbeForm>& a)>& act) {
    return InChild([&act] {
               Application app;
               auto a = MakeRef<ProbeForm>("A");
               // The probe has already counted and logged the update when this runs, so A.Update
               // stands in the log before whatever `act` causes.
               a->onUpdate = [&] {
                   // An exact match lets `act` run once only. Where A updates a second time in the
                   // same frame, its count is then 3 and nothing is pushed or changed again.
                   if (a->updates == 2) act(app, a);
               };
               // The application's update comes before those of the forms, so each bar opens a
               // frame and shows which events share one.
               app.onUpdate = [] { Say("|"); };
               app.onCreate = [&] { app.forms.ChangeCurrentForm(a); };
               return Play(app, {"--frames", "3"});
           })
        .said;
}

}  // namespace

// B pops itself in its very first update, so its whole life fits into frame two. A then gets a
// second update in that frame instead of waiting for the next.
TEST(Forms, AWindowThatClosesItselfLetsTheFormBelowUpdate) {
    auto b = MakeRef<ProbeForm>("B", false);
    b->onUpdate = [&b] { b->Pop(); };
    EXPECT_EQ(LogOf([&b](Application&, const Ref<ProbeForm>& a) { a->Push(b); }),
              "| / A.Init / A.Update / | / A.Update / B.Init / B.Update / B.Finish / A.Update / | "
              "/ A.Update");
}

TEST(Forms, APushedFormStartsAndUpdatesInTheSameFrame) {
    auto b = MakeRef<ProbeForm>("B", false);
    EXPECT_EQ(LogOf([&b](Application&, const Ref<ProbeForm>& a) { a->Push(b); }),
              "| / A.Init / A.Update / | / A.Update / B.Init / B.Update / | / B.Update");
}

// The form is not finished first: the log has A.Init again without an A.Finish. The probe's update
// count goes on from 2 to 3, or `act` would run once more in the last frame.
TEST(Forms, AFormThatMakesItselfCurrentStartsAnew) {
    EXPECT_EQ(
        LogOf([](Application& app, const Ref<ProbeForm>& a) { app.forms.ChangeCurrentForm(a); }),
        "| / A.Init / A.Update / | / A.Update / A.Init / A.Update / | / A.Update");
}

// The old form finishes before the new one starts, so B.Init can rely on A.Finish having run.
TEST(Forms, AnotherFormTakesOverInTheSameFrame) {
    auto b = MakeRef<ProbeForm>("B");
    EXPECT_EQ(
        LogOf([&b](Application& app, const Ref<ProbeForm>&) { app.forms.ChangeCurrentForm(b); }),
        "| / A.Init / A.Update / | / A.Update / A.Finish / B.Init / B.Update / | / B.Update");
}

// Twenty frames must give exactly `rate` updates: at 30 that is three updates in every two frames
// on average, at 40 two a frame, at 60 three a frame.
TEST(Forms, AFormMayUpdateAtARateOfItsOwn) {
    for (const int rate : {30, 40, 60}) {
        const Outcome outcome = InChild([rate] {
            Application app;
            const auto form = MakeRef<ProbeForm>("");
            form->SetFrameRate(20, rate, /*frameSkip=*/false);
            app.onCreate = [&] { app.forms.ChangeCurrentForm(form); };
            const int code = Play(app, {"--frames", "20"});
            Say(std::to_string(form->updates));
            return code;
        });
        EXPECT_EQ(outcome.said, std::to_string(rate));
    }
}

TEST(Forms, TheBackKeyMayCloseAWindow) {
    struct Closing : ProbeForm {
        Closing() : ProbeForm("B", false) {}
        // Popping here, before the update, means that B gets no update in the frame of the key:
        // frame three goes straight from B.Finish to A.Update.
        bool ProcessBackKey() override { return Pop(); }
    };
    Outcome outcome = InChild([] {
        Application app;
        auto a = MakeRef<ProbeForm>("A");
        auto b = MakeRef<Closing>();
        a->onUpdate = [&] {
            // Pushed in the first update only; otherwise A would open the window again as soon as
            // the key had closed it.
            if (a->updates == 1) a->Push(b);
        };
        app.onUpdate = [] { Say("|"); };
        app.onCreate = [&] { app.forms.ChangeCurrentForm(a); };
        return Play(app, {"--frames", "4"}, "3 key Escape\n");
    });
    EXPECT_EQ(outcome.said,
              "| / A.Init / A.Update / B.Init / B.Update / | / B.Update / | / B.Finish / A.Update "
              "/ | / A.Update");
}

// A hidden window is drawn once after every change of the stack, a screen always.
TEST(Forms, DrawsTheScreenAndTheTopWindow) {
    for (const char* size : {"480x854", "1080x1920"}) {
        Outcome outcome = InChild([size] {
            Application app;
            auto a = MakeRef<ProbeForm>("A");
            auto b = MakeRef<ProbeForm>("B", false);
            auto c = MakeRef<ProbeForm>("C", false);
            auto fill = [](int32_t colour, float inset) {
                // Captured by value, because `colour` and `inset` are parameters of `fill` and are
                // gone by the time a form draws.
                return [=](Graphics& g) {
                    g.SetColor(colour);
                    g.FillRect(inset, inset, 240 - 2 * inset, 240 - 2 * inset);
                };
            };
            // Three nested squares: red over all 240 units, lime from 40 to 200, blue from 80 to
            // 160. The points sampled below at 20, 60 and 120 each lie in one more square than the
            // one before, so each colour tells whether its form was drawn.
            a->onDraw = fill(Graphics::RED, 0);
            b->onDraw = fill(Graphics::LIME, 40);
            c->onDraw = fill(Graphics::BLUE, 80);
            a->onUpdate = [&] { a->Push(b); };
            b->onUpdate = [&] { b->Push(c); };
            app.onCreate = [&] { app.forms.ChangeCurrentForm(a); };
            app.onPainted = [] {
                Say(ColourAt(20, 20) + " " + ColourAt(60, 60) + " " + ColourAt(120, 120));
            };
            return Play(app, {"--size", size, "--frames", "2"});
        });
        // In the second paint the middle point turns from green to red: B is covered by C and is
        // left out, while A is drawn again beneath.
        EXPECT_EQ(outcome.said,
                  "A.Init / A.Update / B.Init / B.Update / C.Init / C.Update / red green blue / "
                  "C.Update / red red blue")
            << size;
    }
}

// The exception leaves the view's own drawing and reaches onPaintFailed. The second A.Update shows
// that the loop survives it, and the second message that painting is tried again.
TEST(Forms, GoOnAfterAPaintThatThrows) {
    Outcome outcome = InChild([] {
        Application app;
        auto a = MakeRef<ProbeForm>("A");
        app.surfaces.view.onDraw = [] { throw IllegalArgumentException("no picture"); };
        app.onPaintFailed = [](const std::exception& error) { Say(error.what()); };
        app.onCreate = [&] { app.forms.ChangeCurrentForm(a); };
        return Play(app, {"--frames", "2"});
    });
    EXPECT_EQ(outcome.said, "A.Init / A.Update / no picture / A.Update / no picture");
}

// Here the form throws, not the view. The form manager catches that itself and logs it, so the
// trace has to be fetched from the log after the run.
TEST(Forms, LeaveATraceOfADrawingThatThrows) {
    Outcome outcome = InChild([] {
        Application app;
        auto a = MakeRef<ProbeForm>("A");
        a->onDraw = [](Graphics&) { throw IllegalArgumentException("no picture"); };
        app.onCreate = [&] { app.forms.ChangeCurrentForm(a); };
        int code = Play(app, {"--frames", "2"});
        SayLogged("FormManagerBase.Draw:");
        return code;
    });
    EXPECT_EQ(outcome.said,
              "A.Init / A.Update / A.Update / "
              "FormManagerBase.Draw: IllegalArgumentException: no picture");
}

// Without an onPaintFailed handler the same failure ends the run after one update, with a message
// box and exit code 3.
TEST(Forms, TellThePlayerWhenNobodyCatchesIt) {
    Outcome outcome = InChild([] {
        Application app;
        auto a = MakeRef<ProbeForm>("A");
        app.surfaces.view.onDraw = [] { throw IllegalArgumentException("no picture"); };
        app.onCreate = [&] { app.forms.ChangeCurrentForm(a); };
        int code = Play(app);
        SayLogged("box");
        return code;
    });
    EXPECT_EQ(outcome.code, 3);
    EXPECT_EQ(outcome.said,
              "A.Init / A.Update / box ｴﾗｰ: IllegalArgumentException: no picture -> -1");
}

TEST(Forms, AnAsynchronousChangeShowsTheLoadingScreenAndBringsItsFailureHome) {
    struct Slow : ProbeForm {
        Slow() : ProbeForm("B") {}
        bool Init() override {
            // Init runs twice. The first call finds `failed` false, sets it and goes on to the
            // slow path that throws; the second finds it true and starts normally.
            if (std::exchange(failed, true)) return ProbeForm::Init();
            // At least ten steps, and more until three loading frames have been shown, so a fast
            // worker can't finish before the loading screen has had its turn.
            for (int i = 0; i < 10 || loadingFrames < 3; ++i) {
                JThread::Sleep(step);
                SetSoftLabel("戻る", "");
                // The new form must count as current while it is still loading, since its Init may
                // ask the manager for it.
                if (!(formManager_->Current() == this)) Say("not current");
            }
            bool painted = false;
            Offscreen::Render(*Image::CreateImage(2, 2),
                              [&](Graphics&, Offscreen&) { return painted = true; });
            if (!painted) Say("not painted");
            // The text is chosen on the thread that runs Init, so the message caught later tells
            // where the exception was born.
            throw IOException(IApplication::CheckUiThread() ? "main thread" : "worker");
        }
        int64_t step = 0;
        bool failed = false;
        // Atomic because the loading method raises it while the worker's Init reads it in its
        // loop.
        std::atomic<int> loadingFrames = 0;
    };
    struct Catching : Application {
        // The worker's exception comes out of the application's update. Caught here, it leaves the
        // loop running, and B gets its second Init.
        void OnUpdate() override {
            try {
                Application::OnUpdate();
            } catch (const IOException& error) { Say(std::string("from the ") + error.what()); }
        }
    };
    for (bool realClock : {false, true}) {
        const Outcome outcome = InChild([realClock] {
            Catching app;
            auto a = MakeRef<ProbeForm>("A");
            auto b = MakeRef<Slow>();
            b->step = realClock ? 10 : 100;
            a->onUpdate = [&] { app.forms.ChangeCurrentForm(b, true); };
            b->onUpdate = [&] { b->Pop(); };
            app.onCreate = [&] { app.forms.ChangeCurrentForm(a); };
            app.forms.SetAsyncMethod([&](Graphics&, int64_t ms) {
                // The post-increment makes only the first loading frame speak, however many
                // follow.
                if (b->loadingFrames++ == 0 && ms < 1000) Say("loading");
            });
            Play(app, realClock ? std::vector<std::string>{"--real-clock", "--blind"}
                                : std::vector<std::string>{"--blind"});
            // On the played clock ten sleeps of 100 must let at least 120 loading frames pass. On
            // the real clock the number depends on the machine and isn't checked.
            return realClock || b->loadingFrames >= 120 ? 0 : 1;
        });
        EXPECT_EQ(outcome.code, 0);
        std::string said =
            outcome.said;  // the first paint and the worker's Finish come in any order
        // Stops the test if the word is missing, as erase would throw for a position of npos. The
        // 10 below is the length of "loading / ".
        ASSERT_NE(said.find("loading / "), said.npos);
        EXPECT_EQ(said.erase(said.find("loading / "), 10),
                  "A.Init / A.Update / A.Finish / from the worker / B.Init / B.Update / B.Finish");
    }
}

// Slot 1 is asked for twice but saved once, and both saves come after "asked". The exception from
// slot 1 keeps neither slot 2 from being saved nor A from updating in the next frame.
TEST(Forms, ASaveAskedForDuringTheUpdateWaitsForItsEnd) {
    struct Recorder : SaveRecorderBase {
        void OnSaveGame(int slot) override {
            Say("save " + std::to_string(slot));
            if (slot == 1) throw IOException("full");
        }
    } recorder;
    EXPECT_EQ(LogOf([&recorder](Application&, const Ref<ProbeForm>&) {
                  for (int slot : {1, 2, 1}) recorder.SaveGame(slot);
                  Say("asked");
              }),
              "| / A.Init / A.Update / | / A.Update / asked / save 1 / save 2 / | / A.Update");
}

}  // namespace probe
