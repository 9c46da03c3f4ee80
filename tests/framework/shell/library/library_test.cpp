// The framework's own forms and boxes, which take the place of the machine's panels.
#include <gtest/gtest.h>

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/config.h"
#include "framework/shell/library/library_forms.h"
#include "framework/shell/library/splash_form.h"
#include "framework/shell/panels/fallback_gui.h"
#include "framework/shell/panels/main_panel.h"
#include "framework/shell/touch/touch_component.h"
#include "tests/framework/shell/probe.h"

namespace probe {

namespace {

/// One screen at 1080 x 1920, where a game pixel is 4.5 pixels. It says when it finishes.
struct Screen {
    // The form counts an update before it calls onUpdate, so open runs in the first update and
    // back in the second. The language test relies on the second one coming after its panel has
    // been answered. The lambdas keep `this`, so a Screen must stay where it was made.
    Screen() {
        form->onUpdate = [this] {
            if (form->updates == 1 && open) open();
            if (form->updates == 2 && back) back();
        };
        app.onCreate = [this] { app.forms.ChangeCurrentForm(form); };
    }
    int Run(int frames, const std::string& script) {
        return Play(app, {"--blind", "--size", "1080x1920", "--frames", std::to_string(frames)},
                    script);
    }
    // Speaks in game pixels, in the order of the view's list: 1080 / 4.5 gives 240, so "240 at 0"
    // is an area across the whole width.
    void SayTouchAreas() {
        for (int i = 0; i < app.surfaces.view.GetComponentLength(); ++i) {
            const TouchComponent& area = *app.surfaces.view.GetComponent(i);
            Say(std::to_string(area.width) + " at " + std::to_string(area.x));
        }
    }

    Application app;
    Ref<ProbeForm> form = MakeRef<ProbeForm>("");
    std::function<void()> open, back;  // in its first and its second update
};

void SayNumber(int number) { Say(std::to_string(number)); }

}  // namespace

// The areas are said after frame 3 and the earliest script line is for frame 5, so they stand
// before the answer in each expected string. A tap is given in window pixels: 750 / 4.5 is about
// 166, inside the second area from 120 to 216, and answers 8.
TEST(DialogForm, AnswersByKeyAndByTouch) {
    struct Case {
        int type;
        std::vector<std::string> labels;
        std::string script, said;
    };
    const Case cases[] = {
        {Dialog::DIALOG_YESNO, {}, "11 tap 750 1200", "96 at 24 / 96 at 120 / 8"},
        {Dialog::DIALOG_YESNO, {}, "5 key Escape", "96 at 24 / 96 at 120 / -1"},
        {7, {"a", "b", "c"}, "5 key Left\n8 key Return", "64 at 24 / 64 at 88 / 64 at 152 / 2"},
        {Dialog::DIALOG_INFO, {"a", "b"}, "5 key Right\n8 key Return", "96 at 24 / 96 at 120 / 2"},
        {Dialog::DIALOG_INFO, {}, "11 tap 99 99", "240 at 0 / 1"},
    };
    for (const Case& c : cases) {
        // The configuration is changed inside the child, so the change ends with that process and
        // the next case starts from the parent's values.
        const Outcome outcome = InChild([&] {
            Config::GUI_DIALOG = true;
            Screen screen;
            screen.open = [&] {
                Dialog dialog(c.type, "確認");
                dialog.SetButtons(c.labels);
                // The dialog is a local that is gone when open returns, while the answer comes
                // frames later. The handler therefore must not refer to it.
                dialog.ShowThen(SayNumber);
            };
            screen.app.onPainted = [&] {
                if (IApplication::TotalFrames() == 3) screen.SayTouchAreas();
            };
            return screen.Run(16, c.script);
        });
        EXPECT_EQ(outcome.said, c.said) << c.script;
        EXPECT_EQ(outcome.code, 0);
    }
}

TEST(DialogForm, TheProgramEndsOnlyAfterTheAnswer) {
    // The question about leaving, declined and confirmed; then an error
    for (const bool fails : {false, true}) {
        const Outcome outcome = InChild([&] {
            Config::GUI_DIALOG = true;
            Screen screen;
            if (fails) screen.open = [] { throw IOException("broken"); };
            // The quotient is 2 for frames 20 to 29. The last Return comes at 20, so an end before
            // the answer, or one by running out of the 40 frames, says "?" instead.
            screen.app.onDestroy = [] {
                Say(IApplication::TotalFrames() / 10 == 2 ? "ended" : "?");
            };
            // Right and Return at 6 and 9 decline the first question. Escape at 15 asks anew, and
            // Return without a move confirms.
            return screen.Run(40, fails ? "20 key Return"
                                        : "3 key Escape\n6 key Right\n9 key Return\n15 key Escape\n"
                                          "20 key Return");
        });
        EXPECT_EQ(outcome.said, "ended") << fails;
    }
}

TEST(LanguageSelectForm, GivesTheRowOnce) {
    for (const auto& [script, said] : {std::pair{"5 key Down\n8 key Return", "0 / none"},
                                       {"11 tap 540 1060", "1 / none"},
                                       {"5 key Escape", "none / none"}}) {
        // Not every compiler lets a lambda capture a structured binding, so the script is copied
        // into a plain variable.
        const std::string lines = script;
        const Outcome outcome = InChild([&] {
            Config::FORM_LANGUAGESELECT = true;
            Screen screen;
            // One Down from row 2, the number passed here, goes past the last of the three rows to
            // row 0.
            screen.open = [] { TovanPlugin::StartLanguagePanel({"a", "b", "c"}, 2, {}, 0); };
            screen.back = [] {
                // The result is read twice: the first read takes the row away and the second finds
                // none, though the panel still counts as finished. After Escape both reads find
                // none.
                for (int i = 0; i < 2 && TovanPlugin::IsLanguagePanelFinish(); ++i)
                    Say(TovanPlugin::GetLanguagePanelResult()[0].value_or("none"));
            };
            return screen.Run(16, lines);
        });
        EXPECT_EQ(outcome.said, said) << script;
    }
}

TEST(ControllerForm, IsShownOnceWhileTheCursorIs) {
    const Outcome outcome = InChild([] {
        Screen screen;
        screen.open = [] {
            Canvas::GetInstance()->ChangeControllerType();
            // The second start must add nothing: the count stays at 2, this form and the ProbeForm
            // below it.
            ControllerForm::Start();
            ControllerForm::Start();
        };
        // Reports after frames 3 and 6. The first report also switches the cursor off, and by the
        // second the form has left, so the count falls from 2 to 1.
        screen.app.onPainted = [&] {
            if (IApplication::TotalFrames() % 3 != 0) return;
            SayNumber(screen.app.forms.GetFormsNum());
            if (Canvas::GetInstance()->IsScreenCursor())
                Canvas::GetInstance()->ChangeControllerType();
        };
        return screen.Run(6, "");
    });
    EXPECT_EQ(outcome.said, "2 / 1");
}

TEST(SplashForm, HandsOverInItsSixtyFourthUpdate) {
    const Outcome outcome = InChild([] {
        Application app;
        const auto splash = MakeRef<SplashForm>(MakeRef<ProbeForm>("next"));
        app.onCreate = [&] { app.forms.ChangeCurrentForm(splash); };
        app.onPainted = [&] {
            // Frames 60 to 63 say the splash form with its changing number. In frame 64 the next
            // form starts and updates before the painting is reported, so "ProbeForm" comes last.
            if (IApplication::TotalFrames() >= 60) Say(app.forms.GetTopForm()->ToString());
        };
        return Play(app, {"--blind", "--frames", "64"});
    });
    EXPECT_EQ(
        outcome.said,
        "SplashForm:0 / SplashForm:3 / SplashForm:2 / SplashForm:9 / next.Init / next.Update / "
        "ProbeForm");
}

TEST(SplashForm, AsksAboutDamagedSavesUntilTheAnswerIsYes) {
    struct Damaged : SplashForm {
        using SplashForm::SplashForm;
        // The comma makes the result true whatever ChangeState returns. If the base isn't done
        // with its Init, the && leaves the state alone and passes the false on.
        bool Init() override { return SplashForm::Init() && (ChangeState(STATE_RESTART), true); }
    };
    const Outcome outcome = InChild([] {
        Application app;
        const auto splash = MakeRef<Damaged>(MakeRef<ProbeForm>(""));
        app.onCreate = [&] { app.forms.ChangeCurrentForm(splash); };
        app.onPainted = [&] {
            // Speaks at 9, 19, 29 and 39, just before the Return at 10, 20 and 30, so each line
            // shows what the previous key led to. Right and Return decline (6 to 10), the next
            // Return brings the question back (6), and the last accepts it (9).
            if (IApplication::TotalFrames() % 10 == 9) Say(splash->ToString());
        };
        return Play(app, {"--blind", "--frames", "40"},
                    "5 key Right\n10 key Return\n20 key Return\n30 key Return");
    });
    EXPECT_EQ(outcome.said, "SplashForm:6 / SplashForm:10 / SplashForm:6 / SplashForm:9");
}

TEST(FallbackGui, ANameIsTypedIntoTheApplicationsOwnBox) {
    // The first of a pair is the script, the second the name that comes back. Backspace takes a
    // whole sign of several bytes, and a name that was typed returns with "\b" at its end.
    const std::pair<std::string, std::string> cases[] = {
        {"3 say 月の里\n12 tap 800 1110", "月の里\b"},
        {"3 say 月の里\n5 key Backspace\n7 key Return\n9 key Down\n12 key Return", "月の\b"},
        {"3 mouse 300 1110\n4 button 0 1\n5 button 0 0", "none"},
        {"3 key Right\n6 key Right\n9 key Return", "none"},
        {"3 key Escape", "none"},
        // Refused in a DialogForm, and asked again
        {"3 say a/b\n5 tap 800 1110\n10 key Return\n16 say ab\n18 tap 800 1110", "ab\b"},
    };
    for (const auto& c : cases) {
        const Outcome outcome = InChild([&] {
            Config::GUI_INPUTPANEL = Config::GUI_DIALOG = true;
            Screen screen;
            // Puts a touch area beneath the box. Without one, the silence of onTouch would prove
            // nothing about taps that the box has to keep to itself.
            screen.form->onDraw = [](Graphics&) { LibraryFormBase::AddTouch(1, nullptr); };
            screen.app.surfaces.view.onTouch = [](TouchEvent&) { Say("touched through the box"); };
            screen.open = [&] {
                // The Ref here is a temporary, so the panel has to be held elsewhere until the
                // handler runs. The box can be measured right after Show.
                MakeRef<panel::MainPanel>("名前", "村", 12)
                    ->Show(Canvas::GetInstance(),
                           [](const auto& name) { Say(name.value_or("none")); });
                const Rect box = screen.app.GetGUI().GetBox();
                Say(std::to_string(box.Width) + " x " + std::to_string(box.Height));
            };
            // The final 1 is the ProbeForm alone: the DialogForm of a refusal must be gone as
            // well.
            screen.app.onDestroy = [&] { SayNumber(screen.app.forms.GetFormsNum()); };
            return screen.Run(24, c.first);
        });
        EXPECT_EQ(outcome.said, "960 x 440 / " + c.second + " / 1") << c.first;
    }
}

TEST(FallbackGui, TheBackKeyAnswersADialogWithTheFocusedButton) {
    const Outcome outcome = InChild([] {
        Config::GUI_INPUTPANEL = true;
        Screen screen;
        screen.open = [&] {
            screen.app.StartGUI_Dialog(Dialog::DIALOG_YESNOCANCEL, "title", "text", {});
            const Rect box = screen.app.GetGUI().GetBox();
            Say(std::to_string(box.Width) + " x " + std::to_string(box.Height));
        };
        // The capture copies the old function before the assignment replaces it, so step is
        // Screen's own handler, not this lambda, and open still runs. The two Lefts belong to the
        // box and must not show up as pulses here.
        screen.form->onUpdate = [step = screen.form->onUpdate] {
            step();
            if (Canvas::GetInstance()->CheckKeyPulse(Canvas::KEY_LEFT)) Say("a key under the box");
        };
        // The result is 8, the same number that the second button of a yes-no question gives in
        // DialogForm.
        screen.app.onDestroy = [&] { SayNumber(screen.app.GetGUI_Result()); };
        return screen.Run(12, "3 key Left\n6 key Left\n9 key Backspace");
    });
    EXPECT_EQ(outcome.said, "976 x 640 / 8");
}

}  // namespace probe
