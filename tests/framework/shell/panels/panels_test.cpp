/*
 * Runs dialogs and name entries in headless applications and compares all that was said with one
 * expected string. A script supplies the answers, and its lines share frame 1, so their order
 * decides which question gets which. Show without a handler holds up the form's update until the
 * answer is there; with a handler it returns at once and the form goes on updating. That is why
 * such forms open their panel in the first update alone. Popping the form ends the run, and lines
 * from the log are said only after it.
 */
#include <gtest/gtest.h>

#include "framework/shell/app/canvas.h"
#include "framework/shell/panels/dialog.h"
#include "framework/shell/panels/main_panel.h"
#include "tests/framework/shell/probe.h"
#include "tests/support/speaking.h"

namespace probe {

namespace {

/// Opens a name entry for each default in turn and says what comes back.
std::string Enter(const std::vector<std::string>& defaults, const std::string& script) {
    return InChild([&] {
               Application app;
               auto form = MakeRef<ProbeForm>("A");
               size_t next = 0;
               // Calls itself from the handler, so the next entry opens while the previous one is
               // handing over its answer; when the defaults are used up, the form is popped. The
               // lambdas hold open and next by reference, which works because both live until Play
               // has returned.
               std::function<void()> open = [&] {
                   if (next == defaults.size()) {
                       form->Pop();
                       return;
                   }
                   MakeRef<panel::MainPanel>("名前", defaults[next++], 12)
                       ->Show(Canvas::GetInstance(), [&](const panel::MainPanel::Result& result) {
                           Say(result ? "[" + *result + "]" : "none");
                           open();
                       });
               };
               form->onUpdate = [&] {
                   if (form->updates == 1) open();
               };
               app.onCreate = [&] { app.forms.ChangeCurrentForm(form); };
               // The limit of 100 frames ends a run whose script leaves an entry without an
               // answer.
               Play(app, {"--frames", "100"}, script);
               // Logged boxes come last in the string, even when they were shown before the name
               // was accepted.
               SayLogged("box");
               return 0;
           })
        .said;
}

}  // namespace

TEST(Panels, ABoxWaitsForItsAnswer) {
    Outcome outcome = InChild([] {
        Application app;
        auto form = MakeRef<ProbeForm>("A");
        form->onUpdate = [&form] {
            // All three boxes fall into one update, so "A.Update" is said once. The second and
            // third carry the link and are answered 4 and 8; the single browse line shows that
            // just one of these answers opens it.
            for (int i = 0; i < 3; ++i) {
                Dialog dialog(Dialog::DIALOG_YESNO, "確認");
                dialog.SetText("一行目<br>二行目\thttps://example.com/");  // text is never a link
                if (i > 0) dialog.SetLink("https://example.org/");
                Say(std::to_string(dialog.Show()));
            }
            form->Pop();
        };
        app.onCreate = [&] { app.forms.ChangeCurrentForm(form); };
        Play(app, {}, "1 answer 4\n1 answer 4\n1 answer 8\n");
        SayLogged("browse");
        return 0;
    });
    EXPECT_EQ(outcome.said,
              "A.Init / A.Update / 4 / 4 / 8 / A.Finish / browse https://example.org/");
}

TEST(Panels, TheButtonsOfABoxSpeakTheLanguageOfTheGame) {
    // Stands in for the host's panels: it says the labels it is given and answers without waiting.
    // The object is made before the fork, so the child works on its own copy.
    struct Labels : host::Panels {
        int message(int, host::Str, host::Str, host::Str buttons) override {
            Say(std::string(buttons));
            return Dialog::BUTTON_NO;
        }
        void askText(host::Str, host::Str, int, host::Str, host::Str) override {}
        void askLanguage(const host::LanguageList&) override {}
        std::optional<host::Answer> answer() override { return {}; }
        void toast(host::Str) override {}
    } labels;
    for (auto [language, said] :
         {std::pair{Language::JAPANESE, "はい,いいえ"}, {Language::ENGLISH, "Yes,No"}}) {
        const int chosen = language;
        const Outcome outcome = InChild([&] {
            Application app;
            auto form = MakeRef<ProbeForm>("");
            form->onUpdate = [&] {
                const Speaking speaking(chosen);
                // Put in place during the update, when the run has already begun; the change is
                // gone with the child.
                host::get().panels = &labels;
                Dialog dialog(Dialog::DIALOG_YESNO, "");
                dialog.SetText("Café");
                dialog.Show();
                form->Pop();
            };
            app.onCreate = [&] { app.forms.ChangeCurrentForm(form); };
            return Play(app, {}, "");
        });
        EXPECT_EQ(outcome.said, said);
    }
}

TEST(Panels, ANameFitsItsLimit) {
    // The limit of 12 counts a full-width sign as two: seven signs make 14 and are refused, six
    // make exactly 12 and pass. "answer 1" closes the message, after which the same entry asks
    // again.
    EXPECT_EQ(Enter({""}, "1 say 一二三四五六七\n1 answer 1\n1 say 一二三四五六\n"),
              "A.Init / A.Update / [一二三四五六\b] / A.Finish / "
              "box ﾒｯｾｰｼﾞ: 全角6文字以内にして下さい -> 1");
}

TEST(Panels, AnUnchangedNameComesBackAsItWas) {
    // Typing the default again gives it back exactly, with "\b" if it had one and without if it
    // had none. Only the third entry, cancelled, gives none.
    EXPECT_EQ(Enter({"里\b", "里", "里"}, "1 say 里\n1 say 里\n1 cancel\n"),
              "A.Init / A.Update / [里\b] / [里] / none / A.Finish");
}

TEST(Panels, AWaitingPanelAsksAgainAfterAnySignThatIsForbidden) {
    Outcome outcome = InChild([] {
        Application app;
        auto form = MakeRef<ProbeForm>("");
        form->onUpdate = [&] {
            auto entry = MakeRef<panel::MainPanel>("名前", "", 12);
            // The check has to compare whole signs: a search for single bytes would find those two
            // in "☆" and refuse it too.
            entry->SetProhibition("※★");  // "☆" shares its first two bytes with the second
            Say(*entry->Show(Canvas::GetInstance()));
            Say(panel::FepPanel::Current() ? "still open" : "closed");
            form->Pop();
        };
        app.onCreate = [&] { app.forms.ChangeCurrentForm(form); };
        return Play(app, {}, "1 say 里★\n1 answer 1\n1 say 里☆\n");
    });
    EXPECT_EQ(outcome.said, "里☆\b / closed");
}

TEST(Panels, TheHandlerMayAskOnceMore) {
    Outcome outcome = InChild([] {
        Application app;
        auto form = MakeRef<ProbeForm>("");
        form->onUpdate = [&] {
            if (form->updates != 1) return;
            auto entry = MakeRef<panel::MainPanel>("名前", "", 12);
            const std::string question = "another name, please";
            // The inner Show runs while the outer handler is still at work, and question is used
            // after it. The outer handler's captures must therefore survive the entry taking a new
            // handler. The first name is said before the second because the inner Show returns at
            // once.
            entry->Show(Canvas::GetInstance(), [=](const auto& first) {
                entry->Show(Canvas::GetInstance(), [=](const auto& second) {
                    Say(*second);
                    form->Pop();
                });
                Say(*first + " " + question);
            });
        };
        app.onCreate = [&] {
            Canvas::GetInstance()->SetSoftLabel(Canvas::SOFT_KEY_1, "左");
            app.forms.ChangeCurrentForm(form);
        };
        const int code = Play(app, {"--frames", "100"}, "1 say 里\n1 say 村\n");
        // The label was set before the entries opened, so finding it here shows that they put it
        // back.
        Say(Canvas::GetInstance()->GetSoftLabelL().value_or("none"));
        return code;
    });
    EXPECT_EQ(outcome.said, "里\b another name, please / 村\b / 左");
}

}  // namespace probe
