/*
 * Checks what an application offers its game beside drawing: posts to a server, permissions,
 * delayed work, captures of the screen and the splitting of launch arguments. Except for the last,
 * each test plays a whole Application in a child and reports with Say. The pieces come back as one
 * text joined by " / ", so the comparison at the end checks their order as well as their content.
 * What is logged during a run, such as message boxes, is said after Play and therefore stands
 * last. A run ends after its number of frames or when its only form is popped.
 */
#include <gtest/gtest.h>

#include "framework/bridge/tovan_plugin.h"
#include "framework/media/image.h"
#include "framework/render/graphics.h"
#include "framework/shell/app/handler.h"
#include "tests/framework/shell/probe.h"
#include "tests/online/substitute_server.h"
#include "tests/support/fake_plugin.h"

namespace probe {

namespace {

// Takes the address and the form by value, since the routine still needs them after the function
// that started it has returned.
Routine PostTwice(IApplication& app, std::string url, Ref<ProbeForm> form) {
    std::vector<std::string> keys{"a", "b c"};
    for (int i = 0; i < 2; ++i) {
        int64_t begin = host::get().clock->steady();
        co_await app.DoProcOnSrv(url, keys);
        // Whole seconds: the division drops the rest, so a little over 10,000 ms still reads as
        // 10.
        int64_t seconds = (host::get().clock->steady() - begin) / 1000;
        // The reply is kept in one place for the whole application, so it is read at once, before
        // another wait can change it.
        Say("[" + IApplication::GetRetOfSrvProc() + "] " + std::to_string(seconds) + " s");
    }
    form->Pop();
}

/// Is answered while the second of those still waits, whose reply it must not become.
Routine PostBeside(IApplication& app, std::string url) {
    // Long enough for the first of the two posts to be over and for the second to be waiting.
    for (int frame = 0; frame < 40; ++frame) co_await NextFrame();
    co_await app.DoProcOnSrv(url, std::vector<std::string>(1));
}

}  // namespace

TEST(Services, APostWithoutAnswerIsEmptyAfterTenSeconds) {
    Outcome outcome = InChild([] {
        SubstituteServer server;
        // Used up in this order: the first post gets a reply, the second is taken in and left
        // without one.
        server.Once("script.php", {"answer"});
        server.Once("script.php", {.silent = true});
        server.On("beside.php", Reply{"other"});
        Application app;
        auto form = MakeRef<ProbeForm>("");
        app.onCreate = [&] {
            app.forms.ChangeCurrentForm(form);
            IApplication::StartRoutine(PostTwice(app, server.Url() + "/script.php", form));
            IApplication::StartRoutine(PostBeside(app, server.Url() + "/beside.php"));
        };
        const int code = Play(app);
        // The body of the oldest request. The list of keys turns into numbered fields, with the
        // blank in "b c" escaped.
        Say(server.TakeRequests().at(0).body);
        return code;
    });
    // The second pair of brackets must be empty: it may hold neither "answer" from before nor
    // "other" from the post beside it.
    EXPECT_EQ(outcome.said, "[answer] 0 s / [] 10 s / keyword1=a&keyword2=b%20c");
}

TEST(Services, PermissionsAreAskedForOnceAndAnsweredInOrder) {
    Outcome outcome = InChild([] {
        Application app;
        auto form = MakeRef<ProbeForm>("");
        bool refused = false;
        FakePlugin phone;
        auto nameIn = [](const JavaArgs& args) { return std::get<std::string>(args.at(0)); };
        phone.On("hasPermission", [&](const JavaArgs& args) { return nameIn(args) == "x.HAS"; });
        // Reads the variable at each call, so setting it further down changes what the plugin
        // answers from then on.
        phone.On("checkPermissionConfirmAfter", [&](const JavaArgs&) { return refused; });
        // Only notes the request. The user's decision comes later, when the test calls OnPermit or
        // OnNotPermit.
        phone.On("requestPermission", [&](const JavaArgs& args) {
            Say("system asks for " + nameIn(args));
            return JavaValue();
        });
        auto ask = [&app](const std::string& name, std::optional<std::string> message,
                          bool reboot) {
            app.RequestPermission(name, message, reboot, [name](bool granted) {
                Say(name + (granted ? " granted" : " denied"));
                return true;
            });
        };
        form->onUpdate = [&] {
            ask("x.HAS", std::nullopt, false);
            ask("x.CAMERA", "why", false);
            // The number is stored under the part of the name behind the dot.
            Say("count " + std::to_string(host::get().prefs->number("REQUEST_CAMERA").value_or(0)));
            app.OnNotPermit("x.CAMERA");
            app.OnNotPermit("x.CAMERA");  // nobody waits for this one
            // From here on the camera is denied without another request to the system, so "system
            // asks for x.CAMERA" is said just once.
            refused = true;
            ask("x.CAMERA", "why", false);
            ask("x.DISK", std::nullopt, true);
            app.OnPermit("x.DISK");
        };
        app.onCreate = [&] { app.forms.ChangeCurrentForm(form); };
        // One answer for each of the four message boxes expected below.
        Play(app, {"--frames", "3"}, "1 answer 1\n1 answer 1\n1 answer 1\n1 answer 1\n");
        SayLogged("box");
        return 0;
    });
    EXPECT_EQ(outcome.said,
              "x.HAS granted / system asks for x.CAMERA / count 2 / x.CAMERA denied / "
              "x.CAMERA denied / system asks for x.DISK / x.DISK granted / "
              "box 確認: why -> 1 / "
              "box ｴﾗｰ: アプリ情報>権限から権限を許可して頂く必要があります。 -> 1 / "
              "box 確認: why -> 1 / box 確認: アプリを再起動してください。 -> 1");
}

TEST(Services, PostedWorkRunsWhenItIsDue) {
    Outcome outcome = InChild([] {
        Application app;
        auto form = MakeRef<ProbeForm>("");
        app.onCreate = [&] {
            app.forms.ChangeCurrentForm(form);
            int64_t begin = host::get().clock->now();
            auto say = [begin](const std::string& name) {
                // Copies the name and the start, because the work runs after onCreate has
                // returned. It says tenths of a second, so 2500 ms read as 25.
                return
                    [=] { Say(name + std::to_string((host::get().clock->now() - begin) / 100)); };
            };
            app.GetHandler().PostDelayed(say("late "), 2500);
            app.GetHandler().PostAtTime(say("past "), begin - 5);
            // Posted last and yet expected first, ahead of the one whose time has already passed.
            app.GetHandler().Post(say("now "));
        };
        return Play(app, {"--frames", "60"});
    });
    EXPECT_EQ(outcome.said, "now 0 / past 0 / late 25");
}

TEST(Services, CapturesTheScreenInOtherProportions) {
    Outcome outcome = InChild([] {
        Application app;
        auto form = MakeRef<ProbeForm>("");
        form->onDraw = [](Graphics& g) {
            g.SetColor(Graphics::RED);
            g.FillRect(0, 0, 240, 427);
        };
        auto done = [&](const std::vector<std::string>& files) {
            for (const std::string& file : files) {
                auto bytes =
                    TovanPlugin::ReadFile(IApplication::GetDataPath() + "/pictures/" + file);
                Ref<Image> image = Image::Load(*bytes);
                // Compares a pixel near the top with one five rows above the bottom; they differ
                // where the picture did not reach.
                Say(file + " " + std::to_string(image->GetWidth()) + "x" +
                    std::to_string(image->GetHeight()) +
                    (image->GetRGBPixel(50, 50) == image->GetRGBPixel(50, image->GetHeight() - 5)
                         ? ""
                         : " filled up"));
            }
            form->Pop();
        };
        app.onCreate = [&] {
            app.forms.ChangeCurrentForm(form);
            // At a width of 100 the picture of 240x426 is about 177 high, so 200 rows leave some
            // to fill, while 150 do not. The negative size gives no file, and the second 090002
            // that would be its own stays unused. The empty entry keeps the size of the screen.
            app.forms.Capture(&app.surfaces.view, {"100:200,_long", "-5:10", "100:150", ""}, done,
                              false, false);
        };
        return Play(app);
    });
    EXPECT_EQ(outcome.said,
              "20260101-090001_long.png 100x200 filled up / 20260101-090003.png 100x150 / "
              "20260101-090004.png 240x426");
}

TEST(Services, SplitsLaunchArguments) {
    struct Case {
        const char* text;
        std::vector<std::string> words;
    };
    // Quotes hold a word together and also end the one before, so a""b has an empty word in the
    // middle. The wide blank parts words like the narrow one, two blanks make no empty word, and a
    // quote left open reaches to the end.
    for (const Case& c :
         {Case{R"(a "b c" d)", {"a", "b c", "d"}}, Case{R"(a""b)", {"a", "", "b"}},
          Case{"a　b  c", {"a", "b", "c"}}, Case{R"(a "b c　d)", {"a", "b c　d"}}, Case{"", {}}}) {
        EXPECT_EQ(IApplication::SplitArguments(c.text), c.words) << c.text;
    }
}

}  // namespace probe
