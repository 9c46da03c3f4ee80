// The shell on machines that this one is not: a phone, the other phone, the editor.
#include <gtest/gtest.h>

#include <filesystem>

#include "framework/bridge/plugin_base.h"
#include "framework/bridge/tovan_plugin.h"
#include "framework/core/bundle.h"
#include "framework/core/config.h"
#include "framework/core/geometry.h"
#include "framework/core/time_util.h"
#include "framework/media/resource_manager.h"
#include "framework/online/server_settings.h"
#include "framework/shell/app/save_folder.h"
#include "framework/shell/input/keys.h"
#include "tests/framework/shell/probe.h"
#include "tests/support/fake_plugin.h"
#include "tests/test_host.h"

namespace probe {

namespace {

/// Says what `update` says in the frames of a program with one form, then the addresses that it has opened.
std::string During(int frames, const std::function<void(Application&, int frame)>& update,
                   const std::string& script = {}, const std::string& size = "480x854") {
    return InChild([&] {
               Application app;
               auto form = MakeRef<ProbeForm>("");
               // The form's own count of updates serves as the frame number and is 1 in the first
               // one.
               form->onUpdate = [&] { update(app, form->updates); };
               app.onCreate = [&] { app.forms.ChangeCurrentForm(form); };
               Play(app, {"--blind", "--frames", std::to_string(frames), "--size", size}, script);
               // Addresses are read from the log after the program has ended, so they stand behind
               // everything that `update` said, whenever they were opened.
               SayLogged("browse");
               return 0;
           })
        .said;
}

// Truth values may be mixed in with the numbers and appear as 0 or 1.
std::string Joined(std::initializer_list<int64_t> numbers) {
    std::string text;
    for (int64_t number : numbers) text += (text.empty() ? "" : " ") + std::to_string(number);
    return text;
}

}  // namespace

TEST(Plugin, ResultsAreTypedAndNullStaysNone) {
    FakePlugin phone;
    phone.Answer("name", "x");
    const JavaHandle object = PluginBase::New("a.Thing");
    EXPECT_EQ(PluginBase::Get<std::string>(object, "name"), "x");
    // A method without an answer returns null, which becomes an empty optional and not an empty
    // text.
    EXPECT_EQ(PluginBase::Call<TovanPlugin::Text>(object, "unknown"), std::nullopt);
    // The answer is a text, and asking for it as a number throws instead of converting it.
    EXPECT_THROW(PluginBase::Call<int32_t>(object, "name"), IllegalArgumentException);
    EXPECT_THROW(PluginBase::Call(nullptr, "name"), NullReferenceException);
}

TEST(Plugin, ListsAndPairsCrossAsText) {
    TestHost host;
    FakePlugin phone;
    TovanPlugin::SetResult(-1, {{"a", "1"}, {"b", "x\"y"}});
    // Pairs are written as one text of the form name = "value", in which a quote inside a value
    // gets a backslash.
    EXPECT_EQ(phone.Take(), R"(Utility.setResult(-1, "a = "1"  , b = "x\"y" "))");

    using Flow = std::array<TovanPlugin::Text, 3>;
    // No task has been prepared yet, so the flow reports -2 without any polling.
    EXPECT_EQ(TovanPlugin::LaunchBonusFlow("d", 7), (Flow{"-2", "", std::nullopt}));
    int polls = 0;
    phone.Answer("launchBonusFlowAsync", FakePlugin::Make("Task"));
    // The first two polls say that the task is still running and the third that it is done, so the
    // result is fetched after exactly three.
    phone.On("isRunning", [&](const JavaArgs&) { return ++polls < 3; });
    // The result is split at its commas, except for the one behind a backslash, which belongs to
    // "a,b". The empty third part comes back as none.
    phone.Answer("getResult", R"("0","a\,b","")");
    EXPECT_EQ(TovanPlugin::LaunchBonusFlow("d", 7), (Flow{"0", "a,b", std::nullopt}));
    EXPECT_EQ(polls, 3);

    phone.Answer("getIntentExtras", R"(k = "v" )");
    // The extras are there, but without an intent they are not looked at.
    EXPECT_EQ(TovanPlugin::GetIntentExtras(), nullptr);
    phone.Answer("hasIntent", true);
    EXPECT_EQ(TovanPlugin::GetIntentExtras()->GetString("k"), "v");

    // Parts are divided by "&", and a name may have spaces around it. The value begins after the
    // first "=", so "source =a=b" gives "a=b". A name that is absent or has no "=" gives none.
    for (const auto& [referrer, source] :
         std::map<std::string, TovanPlugin::Text>{{"source=abc&m=x", "abc"},
                                                  {"m=x& source =a=b", "a=b"},
                                                  {"m=x&", {}},
                                                  {"source", {}}}) {
        phone.Answer("getInstallReferrer", referrer);
        EXPECT_EQ(TovanPlugin::GetInstallReferrer("source"), source) << referrer;
    }
}

TEST(Plugin, WhatIsNotInstalledIsShownInTheBrowser) {
    const std::string said = During(1, [](Application&, int) {
        ServerSettings::Get().clubPage = "https://club/";
        Config::URL_STORE = "https://store";
        FakePlugin phone;
        // The two flags are joined into one number, 16 + 1 = 17, as the call of setFlags shows.
        phone.Answer("FLAG_ACTIVITY_NEW_TASK", 16);
        phone.Answer("FLAG_ACTIVITY_CLEAR_TASK", 1);
        TovanPlugin::LaunchGroupChat("d", 1, 0);
        Say(phone.Take("new Intent"));
        TovanPlugin::LaunchGroupChat("d", 1, 0);
        Say(phone.Take("Flags"));
        // From here on nothing is found that could take an intent. No activity is started; the
        // group chat falls back to the club's page, and of the two applications, which differ in
        // the last argument, only one leads to the store.
        phone.Answer("isEmpty", true);
        TovanPlugin::LaunchGroupChat("d", 1, 0);
        TovanPlugin::LaunchApplication("a.b", "", false);
        TovanPlugin::LaunchApplication("c.d", "", true);
        Say("[" + phone.Take("startActivity") + "]");
    });
    EXPECT_EQ(said, R"(new Intent("net.pellwick.android.GROUPCHAT_RANKING") / Intent.setFlags(17))"
                    " / [] / browse https://club/ / browse https://store/store/apps/details");
}

TEST(Plugin, APhonesSizeIsKeptAndTurnsWithIt) {
    const auto update = [](Application&, int frame) {
        // The fake is static because `update` is called anew for each frame, and the phone has to
        // outlast them all.
        static FakePlugin phone;
        phone.Answer("getAppWidth", 480);
        // The height is given only in the first frame and is 0 afterwards. The later size must
        // therefore come from what ResetAppSize() took in.
        phone.Answer("getAppHeight", frame == 1 ? 800 : 0);
        if (frame == 1) TovanPlugin::ResetAppSize();
        if (frame == 1 || frame == 25)
            Say(Joined({IApplication::GetWidth(), IApplication::GetHeight()}));
    };
    // The window turns to 854 by 480 in frame 23, but the answer is 800 by 480: the kept size with
    // its sides exchanged, not the size of the window.
    EXPECT_EQ(During(25, update, "23 resize 854 480\n"), "480 800 / 800 480");
}

TEST(Plugin, OffTheDeviceNobodyIsAsked) {
    const std::string said = During(1, [](Application&, int) {
        FakePlugin phone;
        Config::APPLI_TYPE = Config::APPLITYPE_IPHONE;
        TovanPlugin::SendNotification(1, "x", "");
        TovanPlugin::LaunchApplication("a.b", "", true);
        // Model, release, SDK and permission have fixed answers here. Any call that had reached
        // the plugin would be appended by Take() and spoil the text.
        Say(TovanPlugin::GetModel() + " " + TovanPlugin::GetReleaseNumber() + " " +
            Joined({TovanPlugin::GetSDK(), TovanPlugin::HasPermission("x")}) + phone.Take());
        Config::URL_STORE = "https://store";
        // The same kind of market address that leads to the store's details page elsewhere ends at
        // another path for this type of phone.
        Canvas::OpenBrowser("market://details?id=a.b");
    });
    EXPECT_EQ(said, "Android 5.0 21 1 / browse https://store/app/id");
}

TEST(Application, AProgramsOwnWishesAtTheStart) {
    const Outcome outcome = InChild([] {
        struct Program : Application {
            Program() { resolutionScaleMax_ = 50, updateAdvertisingId_ = true; }
            ResourceManager& own = AddResourceSet("Tovanlib");
        } app;
        FakePlugin phone;
        // The check answers -1 until two frames are counted and then 1, so the listener hears an
        // empty id twice before it gets the real one.
        phone.On("checkAdvertisingId", [&](auto&) { return app.TotalFrames() < 2 ? -1 : 1; });
        phone.Answer("getAdvertisingId", "id");
        // A plain function pointer can be compared with another, which a closure can't. Added
        // twice, the listener still speaks only once per frame: three frames, three entries.
        void (*listener)() = [] { Say("[" + IApplication::GetAdvertisingId() + "]"); };
        app.onCreate = [&] {
            app.forms.ChangeCurrentForm(MakeRef<ProbeForm>(""));
            IApplication::AddUpdated(listener);
            IApplication::AddUpdated(listener);
        };
        app.onDestroy = [&] {
            // 80 lies above the program's own maximum of 50, and the width said next tells which
            // of them holds.
            app.SetResolutionScaleRatio(80);
            Say(Joined({IApplication::GetWidth(), app.own.seb.Length() > 0}));
        };
        return Play(app, {"--frames", "3"});
    });
    EXPECT_EQ(outcome.said, "[] / [] / [id] / 240 1");
}

TEST(Phone, EachUserButTheOwnerHasAFolderOfHisOwn) {
    const Outcome outcome = InChild([] {
        TestHost host;
        FakePlugin phone;
        phone.Answer("getSystemService", FakePlugin::Make("UserManager"));
        Config::MULTI_USER_ENABLE = true;
        for (const int64_t serial : {0, 11}) {
            phone.Answer("getSerialNumberForUser", serial);
            // The owner, with serial number 0, stays in the data folder itself, which is "."
            // relative to it. Serial number 11 gets user/11 below it.
            const host::Path folder = ChooseSaveFolder().value_or(host.data);
            Say(folder.lexically_relative(host.data).string());
        }
        return 0;
    });
    EXPECT_EQ(outcome.said, ". / user/11");
}

TEST(OtherPhone, SavesStayWhereTheyWereFirstPutAndMoveWhole) {
    const Outcome outcome = InChild([] {
        TestHost host;
        auto sayFolder = [&] {
            const host::Path folder = *ChooseSaveFolder();
            // A plus means that an earlier record was already in the chosen folder. It is looked
            // for before the new one is written, so the first call can't show it.
            Say(folder.lexically_relative(host.data).string() +
                (host::readFile(folder / "record/0") ? "+" : ""));
            host::writeFile(folder / "record/0", Bytes{1});
        };
        Config::APPLI_TYPE = Config::APPLITYPE_IPHONE;
        sayFolder();
        // A new name for the program doesn't change the folder: the second answer is the first one
        // with a plus.
        Config::APPLI_NAME = "in another language";
        sayFolder();
        // Now the folder is a different one, and the plus shows that the record has moved along
        // with it.
        Config::ICLOUD = false;
        sayFolder();
        // This puts a record back into the old folder while the new one has its own. The choice
        // stays with the new folder, and the exit code tells that the old record was left where it
        // was.
        host::writeFile(host.data / "Documents/gm72/record/1", Bytes{2});
        sayFolder();
        return std::filesystem::exists(host.data / "Documents/gm72/record/1") ? 0 : 1;
    });
    EXPECT_EQ(outcome.said,
              "Documents/gm72 / Documents/gm72+ / Library/Application Support+ / "
              "Library/Application Support+");
    EXPECT_EQ(outcome.code, 0) << "saves are never moved onto saves";
}

TEST(Editor, TheRightButtonIsAKeyAndItsDoubleClickSkipsTime) {
    const auto update = [](Application&, int frame) {
        Config::ORRIN_EDITOR = true;
        Canvas& canvas = *Canvas::GetInstance();
        // Frame 12 is in the first press and frame 35 in the second, long one; frame 40 comes
        // after its release.
        if (frame == 12 || frame == 35 || frame == 40) {
            Say(Joined({canvas.CheckKeyState(Keys::Num4), canvas.IsGameSkip(), canvas.IsTimeSkip(),
                        TimeUtil::TimeOffset / 60'000}));
        }
    };
    // The first press acts as the key and skips within the game. The second follows two frames
    // after the release and counts as a double click, which skips time instead. Letting go ends
    // the skipping but takes nothing back: the offset is 24 and later 29.
    EXPECT_EQ(During(40, update, "12 button 1 1\n13 button 1 0\n15 button 1 1\n36 button 1 0\n"),
              "1 1 0 0 / 0 0 1 24 / 0 0 0 29");
}

TEST(Editor, AClickMovesTheHousingAndTheSafeArea) {
    const auto update = [](Application& app, int frame) {
        Config::ORRIN_EDITOR = true;
        const Padding area = app.surfaces.view.GetBezellessSafeArea();
        // Frame 2 comes before the click and frame 4 after it, so the two entries show both
        // positions.
        if (frame % 2 == 0) Say(Joined({area.Left, area.Right, area.Bottom}));
    };
    // 468.75 percent: 30 points are 19 units, 21 are 13.
    EXPECT_EQ(During(4, update, "3 mouse 10 500\n3 button 0 1\n", "2436x1125"),
              "19 0 13 / 0 19 13");
}

}  // namespace probe
