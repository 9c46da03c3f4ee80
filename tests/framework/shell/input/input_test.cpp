// From the machine's fingers, mouse and keys to the screens, by input scripts.
#include <gtest/gtest.h>

#include <map>
#include <random>

#include "framework/core/config.h"
#include "framework/shell/panels/dialog.h"
#include "framework/shell/touch/touch_component.h"
#include "framework/shell/touch/touch_event.h"
#include "framework/shell/touch/touch_option.h"
#include "tests/framework/shell/probe.h"

namespace probe {

namespace {

/// What the screen says from frame 20 on. It draws `areas` and says every touch but ON, and what `look` does.
struct Screen {
    std::vector<std::array<int, 5>> areas = {};  // id, x, y, w, h
    std::function<void(Application&)> start = {};
    // Called in every update of the form with the current frame number, so a test can read keys or
    // act at a chosen frame.
    std::function<void(Canvas&, int frame)> look = {};
    const char* size = "480x854";

    // Runs one application with the script and returns its log. The application and the form are
    // built anew for each call, so one Screen can play several scripts in a row.
    std::string Play(const std::string& script) const {
        return InChild([&] {
                   Application app;
                   auto form = MakeRef<ProbeForm>("");
                   form->onDraw = [this](Graphics&) {
                       // The areas are added in the drawing, so they are registered again with
                       // each paint rather than once at the start.
                       for (auto [id, x, y, w, h] : areas)
                           SurfaceManagerBase::CurrentSurface()->AddTouchComponent(id, x, y, w, h,
                                                                                   0);
                   };
                   app.surfaces.view.onTouch = [](TouchEvent& event) {
                       // Cutting off the first 16 characters leaves the kind of event and its
                       // area, such as "ENTER (1,0)". ON is left out so that a resting finger
                       // doesn't fill the log.
                       if (event.type != TouchEvent::TYPE_ON) Say(event.ToString().substr(16));
                   };
                   form->onUpdate = [this] {
                       if (look) look(*Canvas::GetInstance(), IApplication::TotalFrames());
                   };
                   app.onCreate = [&] {
                       app.forms.ChangeCurrentForm(form);
                       // Must follow ChangeCurrentForm, because some `start` functions ask for the
                       // top form. It also comes after the handlers above are set, so a test may
                       // replace them.
                       if (start) start(app);
                   };
                   // The namespace has to be named, since inside this class a plain Play would
                   // find the member.
                   const int code = probe::Play(app, {"--size", size}, script);
                   // Boxes are read from the log once the run is over, so they stand at the end of
                   // the text whenever they were shown.
                   SayLogged("box");
                   return code;
               })
            .said;
    }
};

}  // namespace

// Two runs are compared, not a fixed text: the tap at frame 30 must land alike whether the window
// was resized at frame 20 or 25. At two pixels a unit, pixel 100 is unit 50, just past the edge at
// 48 that the two areas share, so a small shift would show.
TEST(Input, AWindowPulledInItsFirstSecondMovesNoFinger) {
    const Screen screen{.areas = {{1, 0, 0, 200, 48}, {2, 0, 48, 200, 50}}};
    EXPECT_EQ(screen.Play("20 resize 480 700\n30 tap 100 100\n35 quit"),
              screen.Play("25 resize 480 700\n30 tap 100 100\n35 quit"));
}

TEST(Input, ATapHitsTheSamePlaceOnEveryScreen) {
    for (const char* size : {"480x854", "1080x1920"}) {
        const bool isLarge = size[0] == '1';
        auto tap = [isLarge](int x, int y) {  // a point of the 240 pixel screen
            // The screen is 240 units wide, so 480 pixels make 200 percent and 1080 make 450. Unit
            // 28 becomes pixel 56 or 126.
            const int percent = isLarge ? 450 : 200;
            return "tap " + std::to_string(x * percent / 100) + " " +
                   std::to_string(y * percent / 100) + "\n";
        };
        // The first area reaches from 10 to 30 in both directions, so the tap at 28 hits it and
        // the one at 32 leaves no trace. The last tap lies on the left edge and near the bottom of
        // the second area, which begins at 200.
        Screen screen{.areas = {{1, 10, 10, 20, 20}, {2, 200, 200, 40, 40}}, .size = size};
        EXPECT_EQ(screen.Play("20 " + tap(28, 28) + "25 " + tap(32, 28) + "30 " + tap(200, 238) +
                              "40 quit\n"),
                  "ENTER (1,0) / DOWN (1,0) / CLICK (1,0) / UP (1,0) / LEAVE (1,0) / LOST (1,0) / "
                  "ENTER (2,0) / DOWN (2,0) / CLICK (2,0) / UP (2,0) / LEAVE (2,0) / LOST (2,0)")
            << size;
    }
}

TEST(Input, TheMouseIsAFingerAndItsWheelAPinch) {
    Screen screen{.areas = {{1, 0, 0, 240, 240}}};
    // The press moves by 30 pixels before it ends, so the log has DRAG and no CLICK.
    EXPECT_EQ(
        screen.Play("20 mouse 100 100\n20 button 0 1\n22 mouse 130 100\n24 button 0 0\n30 quit\n"),
        "ENTER (1,0) / DOWN (1,0) / DRAG (1,0) / DRAG (1,0) / UP (1,0) / LEAVE (1,0) / LOST (1,0)");

    // One notch away from the player, at the right edge. Half a second later both fingers have gone.
    screen.start = [](Application& app) {
        // Takes the place of the handler that Play has set, to log the frame and the strength of a
        // pinch instead of the area.
        app.surfaces.view.onTouch = [](TouchEvent& event) {
            if (event.type == TouchEvent::TYPE_ON) return;
            const std::string kind = event.ToString().substr(16);
            Say(std::to_string(IApplication::TotalFrames()) + " " + kind.substr(0, kind.find(' ')) +
                (event.pinch ? " " + std::to_string(event.pinch) : ""));
        };
    };
    // The last two entries come ten frames after the others: the fingers that stand for the wheel
    // stay down that long, although the script turns it only once.
    EXPECT_EQ(screen.Play("20 mouse 470 100\n20 wheel 0.1\n40 quit\n"),
              "21 ENTER / 21 DOWN / 21 DRAG / 21 PINCH_START / 21 PINCH 10 / 31 LEAVE / 31 LOST");
}

TEST(Input, KeysRepeatAndPressTwice) {
    Screen screen{.look = [](Canvas& canvas, int frame) {
        std::string keys;
        if (canvas.CheckKeyRepeat(Canvas::KEY_DOWN)) keys += " repeat";
        // Return and Space both count as KEY_SELECT, so one press of each, close enough together,
        // makes a double.
        if (canvas.CheckKeyDouble(Canvas::KEY_SELECT)) keys += " double";
        if (canvas.GetKeyPulse(Canvas::KEY_5)) keys += " five";
        if (!keys.empty()) Say(std::to_string(frame) + keys);
    }};
    // A held key: at once, and from the eleventh frame on
    EXPECT_EQ(screen.Play("20 hold Down\n33 free Down\n40 quit\n"),
              "20 repeat / 30 repeat / 31 repeat / 32 repeat");
    // Let go for four frames, then for five
    EXPECT_EQ(screen.Play("20 key Return\n25 key Space\n40 key Return\n46 key Return\n50 quit\n"),
              "25 double");
    // Both keys are KEY_5. Pressing the second while the first is down gives no new pulse, nor
    // does letting go of the first while the second is held.
    EXPECT_EQ(screen.Play("20 hold Digit5\n22 hold Pad5\n24 free Digit5\n26 free Pad5\n30 quit\n"),
              "20 five");
}

TEST(Input, BackAndMenuPressTheSoftKeysThatSaySo) {
    struct Case {
        SoftLabel left, right;
        const char *key, *expected;
    };
    // A key presses the soft key whose label names it, on whichever side that is, in Japanese or
    // English, and counts as KEY_BACK as well. In the last case only KEY_BACK is seen, and the
    // application asks whether to quit.
    for (const Case& c : std::vector<Case>{
             {"戻る", "Menu", "Escape", "left back"},
             {"戻る", "Menu", "M", "right back"},
             {"はい", "BACK", "Backspace", "right back"},
             {"", "", "Escape", "back / box 確認: ゲームを終了します -> 8"},
         }) {
        // The labels belong to the form, so they are set once it is on top, before the key comes
        // at frame 20.
        Screen screen{
            .start =
                [&c](Application& app) { app.forms.GetTopForm()->SetSoftLabel(c.left, c.right); },
            .look =
                [](Canvas& canvas, int) {
                    std::string keys;
                    if (canvas.CheckKeyPulse(Canvas::KEY_SOFT1)) keys += "left ";
                    if (canvas.CheckKeyPulse(Canvas::KEY_SOFT2)) keys += "right ";
                    if (canvas.CheckKeyPulse(Canvas::KEY_BACK)) keys += "back";
                    if (!keys.empty()) Say(keys);
                }};
        // The answer is scripted in all cases, though only the last one opens a box. An unused
        // answer leaves nothing in the log.
        EXPECT_EQ(screen.Play("20 answer 8\n20 key " + std::string(c.key) + "\n30 quit\n"),
                  c.expected)
            << c.key;
    }
}

// The answer is read on the next line. What was down meanwhile is the box's, and is forgotten.
TEST(Input, NothingPressedInABoxReachesTheScreen) {
    Screen screen{.areas = {{1, 0, 0, 240, 240}}, .look = [](Canvas& canvas, int frame) {
                      if (frame == 21) {
                          // Show returns the answer within this same update, so "answer 4" is
                          // logged before the CANCEL events of the finger that was already down.
                          Dialog dialog(Dialog::DIALOG_YESNO, "保存");
                          dialog.SetText("上書きしますか？");
                          Say("answer " + std::to_string(dialog.Show()));
                      }
                      // Asks for any key at all. Return, held from 21 to 25, must not appear,
                      // while the press at frame 30 proves that keys work again after the box.
                      if (canvas.GetKeyState() != 0) Say("key in frame " + std::to_string(frame));
                  }};
    // Script lines need not be in order of time: the answer for frame 21 stands before the touch
    // of frame 20.
    EXPECT_EQ(
        screen.Play("21 answer 4\n20 down 0 50 50\n21 hold Return\n25 free Return\n"
                    "25 up 0\n30 key Return\n40 quit\n"),
        "ENTER (1,0) / DOWN (1,0) / answer 4 / CANCEL (1,0) / CANCEL (1,0) / key in frame 30 / "
        "box 保存: 上書きしますか？ -> 4");
}

TEST(Input, AHookOfTheTopFormSeesTouchesFirst) {
    Screen screen{
        .areas = {{1, 0, 0, 240, 240}}, .start = [](Application& app) {
            SurfaceBase& view = app.surfaces.view;
            FormBase* top = app.forms.GetTopForm().Get();
            auto other = MakeRef<ProbeForm>("");
            // The comma runs Say and then returns true. This hook belongs to a form that is not on
            // top, so "wrong" must never be logged.
            view.RegistTouchEventHook(other.Get(), [](TouchEvent&) { return Say("wrong"), true; });
            // The result decides whether the event goes on to the view: of the whole tap only
            // CLICK and LOST, for which this returns true, reach onTouch. "hook" comes before
            // CLICK because the hook is asked first.
            view.RegistTouchEventHook(top, [](TouchEvent& event) {
                if (event.type == TouchEvent::TYPE_CLICK) Say("hook");
                return event.type == TouchEvent::TYPE_CLICK || event.type == TouchEvent::TYPE_LOST;
            });
        }};
    EXPECT_EQ(screen.Play("20 tap 50 50\n30 quit\n"), "hook / CLICK (1,0) / LOST (1,0)");
}

// The last two rows are the special ones: a key combined with the KEY_GAMEPAD1 bit still finds its
// button, and a key without one gives -1.
TEST(Input, ButtonsOfGamePadsAreUp) {
    for (const auto& [key, index] : std::vector<std::pair<int32_t, int>>{
             {Canvas::KEY_A, Joystick::JOYSTICK_INDEX_A},
             {Canvas::KEY_ZR, Joystick::JOYSTICK_INDEX_ZR},
             {Canvas::KEY_RSTICK_DOWN, Joystick::JOYSTICK_INDEX_StickRDown},
             {Canvas::KEY_GAMEPAD1 | Canvas::KEY_UP, Joystick::JOYSTICK_INDEX_Up},
             {Canvas::KEY_SELECT, -1}}) {
        EXPECT_EQ(Joystick::GetJoystickIndex(key), index) << key;
    }
    Screen screen{.look = [](Canvas& canvas, int frame) {
        if (frame != 20) return;
        // Even a click asked for in code, and read back at once in the same update, leaves a game
        // pad button up.
        canvas.KeyClickImmediate(Canvas::KEY_A);
        Say(canvas.CheckKeyPulse(Canvas::KEY_A) ? "down" : "up");
    }};
    EXPECT_EQ(screen.Play("22 quit\n"), "up");
}

TEST(Input, DevelopersMeasureTheScreen) {
    // Set before the run, replacing any earlier value, and removed at the end, because the
    // environment is shared with the tests that follow in this process.
    setenv("ORRIN_PAINT_MODE", "on", 1);
    auto look =
        [] {  // where the rectangle's left edge is, and where that will be when its corner has moved
            const int frame = IApplication::TotalFrames();
            // Frame 30 lies between the two drags and frame 40 after both. The row at 80 crosses
            // the left edge, as the rectangle spans 50 to 120 from top to bottom. At frame 40 the
            // point at 49 is inside the wider rectangle and yet black, so only the outline is red.
            if (frame == 30 || frame == 40) Say(ColourAt(49, 80) + " " + ColourAt(39, 80));
        };
    Screen screen{.start =
                      [&look](Application& app) {
                          Config::DEBUG = true;
                          app.onPainted = look;
                      },
                  .size = "240x427"};
    // The first drag draws the rectangle from (50,50) to (100,120). The second takes hold at
    // (48,48), slightly off the corner, and pulls it to x = 40. At 240 pixels wide a pixel is one
    // unit, so script and samples use the same numbers.
    EXPECT_EQ(screen.Play("19 hold ShiftLeft\n20 mouse 50 50\n20 button 0 1\n22 mouse 100 120\n"
                          "24 button 0 0\n32 mouse 48 48\n32 button 0 1\n34 mouse 40 48\n"
                          "36 button 0 0\n42 quit\n"),
              "red black / black red");
    unsetenv("ORRIN_PAINT_MODE");
}

TEST(Input, AMinuteOfRandomFingersOverChangingScreens) {
    // The fixed seed gives the same numbers on each run, so a failure can be repeated.
    std::mt19937 random(5);
    auto below = [&random](int n) { return std::to_string(random() % n); };
    std::string script;
    // The random keys can bring up the question about quitting many times, and each box needs an
    // answer of its own.
    for (int i = 0; i < 100; ++i) script += "1 answer 8\n";  // no, I won't quit
    const char* keys[] = {"Up", "Down", "Return", "Escape", "M", "F11", "Backspace", "ShiftLeft"};
    for (int frame = 12; frame < 1200; ++frame) {
        // The limits leave room for the offset of up to 39 in `near`: 439 + 39 is 478 and 813 + 39
        // is 852, inside 480 by 854.
        const int x = static_cast<int>(random() % 440), y = static_cast<int>(random() % 814);
        const std::string place = " " + std::to_string(x) + " " + std::to_string(y);
        const std::string near =
            " " + std::to_string(x + random() % 40) + " " + std::to_string(y + random() % 40);
        // All ten commands are built in each frame and one is picked, so the generator moves on by
        // the same number of draws whichever is chosen.
        const std::string verbs[] = {"tap" + place,
                                     "drag" + place + near + " 3",
                                     "down 1" + place,
                                     "move 1" + near,
                                     "up 1",
                                     "mouse" + place,
                                     "button 0 " + below(2),
                                     random() % 2 ? "wheel 0.2" : "wheel -0.2",
                                     std::string("hold ") + keys[random() % 8],
                                     std::string("free ") + keys[random() % 8]};
        script += std::to_string(frame) + " " + verbs[random() % std::size(verbs)] + "\n";
    }
    // Lets go of the finger and the mouse button that may still be down, then leaves 30 frames for
    // their last events before quitting.
    script += "1200 up 1\n1200 button 0 0\n1230 quit\n";

    const std::string said =
        InChild([&] {
            Application app;
            std::map<int, int> events;
            auto make = [&random](bool isScreen) {
                auto form = MakeRef<ProbeForm>("", isScreen);
                form->onDraw = [&random](Graphics&) {
                    for (int i = 0; i < 20; ++i) {
                        // Drawn anew with every paint, so the options of an area can change under
                        // a finger that is already on it.
                        const int32_t flags = static_cast<int32_t>(random() % 2048);
                        // Four columns of 60 and five rows of 80 cover 240 by 400 units; area 7
                        // lies at (180, 80). Every third area, beginning with 0, gets no drag
                        // option.
                        SurfaceManagerBase::CurrentSurface()->AddTouchComponent(
                            i, i % 4 * 60, i / 4 * 80, 60, 80, i / 2,
                            i % 3 ? TouchOption::Drag(i % 5, 3, flags) : nullptr);
                    }
                };
                return form;
            };
            const Ref<ProbeForm> screen = make(true), window = make(false);
            screen->onUpdate = [&] {
                // About one update in 16 opens the window. The screen does not update beneath it,
                // so the window is not pushed again while it is open.
                if (random() % 16 == 0) screen->Push(window);
            };
            window->onUpdate = [&] {
                if (random() % 16 == 0) window->Pop();
            };
            app.surfaces.view.onTouch = [&](TouchEvent& event) {
                ++events[event.type];
                // Fifteen frames after the release all fingers must be gone, even those of a wheel
                // turn, which stay for ten. A later event adds text and so fails the comparison.
                if (IApplication::TotalFrames() > 1215) Say("still " + event.ToString());
            };
            app.onCreate = [&] { app.forms.ChangeCurrentForm(screen); };
            const int code = Play(app, {"--blind"}, script);
            // An exception that was caught and logged during the run would show up in the text
            // here and fail the test too.
            SayLogged("caught");
            // More than ten different kinds of event must have occurred, so a run in which the
            // input had no effect can't pass. No touch may be left on the view either.
            Say(events.size() > 10 && !app.surfaces.view.IsTouch() ? "free" : "held");
            return code;
        }).said;
    EXPECT_EQ(said, "free");
}

}  // namespace probe
