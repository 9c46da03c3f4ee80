// Page views, adverts, sharing, trophies and web boxes, with a fake plugin for the phone.
#include <gtest/gtest.h>

#include "framework/bridge/ad_mob_view.h"
#include "framework/bridge/interstitial_ad.h"
#include "framework/bridge/sns_share_util.h"
#include "framework/bridge/trophy.h"
#include "framework/bridge/web_view.h"
#include "framework/core/config.h"
#include "framework/core/java/j_system.h"
#include "framework/core/java/j_thread.h"
#include "framework/core/upcalls.h"
#include "framework/media/image.h"
#include "framework/online/analytics_tracker.h"
#include "framework/online/server_settings.h"
#include "framework/render/graphics.h"
#include "framework/shell/app/canvas.h"
#include "framework/storage/player_prefs.h"
#include "framework/text/language.h"
#include "tests/framework/shell/probe.h"
#include "tests/online/substitute_server.h"
#include "tests/support/fake_plugin.h"

namespace probe {
namespace {

using analytics::AnalyticsTracker;

/// An application on a white screen, whose test is a routine: it goes on from frame to frame.
struct Stage : Application {
    void OnAwake() override {
        if (onAwake) onAwake();
    }
    // Left empty by a test that has nothing to prepare, so OnAwake looks before it calls.
    std::function<void()> onAwake;
};

// What one test hands to Perform. The defaults let a test give its routine alone, and the script
// holds the input that Play feeds in at given frames.
struct Act {
    // A lambda that is a coroutine keeps its captures in the function object and not in the
    // routine's frame, so this object has to outlive the routine it returns. Perform's argument
    // does, since Perform waits for the child.
    std::function<Routine(Stage&)> run;
    std::function<void()> onAwake = {};  // before the page views are set up
    std::string script = {};
};

// Drives one test from its first frame to its end and turns the result into one said line: "done",
// or the text of the exception that ended the test. Both parameters are references that the
// routine still uses after a wait, so the caller keeps them alive.
Routine RunAndEnd(const Act& test, Stage& app) {
    try {
        co_await NextFrame();
        co_await test.run(app);
        Say("done");
    } catch (const std::exception& error) { Say(error.what()); }
    // Reached after a failure as well; no other end is given to Play, which gets no number of
    // frames here.
    app.Terminate();
}

/// What it expects counts for the calling test. Returns the addresses that the browser got.
std::string Perform(const Act& test) {
    const Outcome outcome = InChild([&] {
        Stage app;
        app.onAwake = test.onAwake;
        app.onCreate = [&] {
            // Switched off for every test alike; the one about the banner turns it on again
            // itself.
            Config::ADMOB_ENABLE = false;
            const auto form = MakeRef<ProbeForm>("");
            form->onDraw = [](Graphics& g) { g.FillRect(0, 0, 240, 240, Graphics::WHITE); };
            app.forms.ChangeCurrentForm(form);
            IApplication::StartRoutine(RunAndEnd(test, app));
        };
        // The tests count on these values: the first page view ends in ja-JP when there is no
        // referrer, and Corner reads 80 pixels from x 160, which ends exactly at the right edge of
        // 240.
        const int code = Play(app, {"--size", "240x240", "--lang", "ja-JP"}, test.script);
        // Said after the run, so that "done" comes first, as the check below requires, and the
        // addresses follow it.
        SayLogged("browse");
        // Pushes out the text of failed expectations that may still stand in the buffer, so that
        // it does not depend on how the child ends.
        std::fflush(stdout);
        // An expectation that fails in the child is counted in the child alone. The exit code
        // carries it over to the calling test, where the check for 0 fails in turn.
        return testing::Test::HasFailure() ? 1 : code;
    });
    EXPECT_EQ(outcome.code, 0);
    EXPECT_TRUE(outcome.said.starts_with("done")) << outcome.said;
    // sizeof counts the closing zero, so this is 7, the length of "done / " with its last blank.
    // "done / browse x" gives "browse x"; a bare "done" has 4 characters, and the minimum keeps
    // substr from throwing and gives an empty text.
    return outcome.said.substr(std::min(outcome.said.size(), sizeof "done /"));
}

// Lets that many frames go by; zero or less returns without waiting.
Routine Frames(int count) {
    while (count-- > 0) co_await NextFrame();
}

bool Has(const std::string& text, std::string_view piece) { return text.find(piece) != text.npos; }

// ---- Page views

std::string StoredHits() { return PlayerPrefs::GetString(AnalyticsTracker::ANALYTICS_KEY); }
void StoreHits(const std::string& text) {
    PlayerPrefs::SetString(AnalyticsTracker::ANALYTICS_KEY, text);
}

constexpr char NOBODY[] = "http://127.0.0.1:1";  // a server that is never there

TEST(PageViews, TheFirstStartTellsWhereTheApplicationCameFrom) {
    for (const bool referred : {false, true}) {
        FakePlugin phone;
        if (referred) phone.Answer("getInstallReferrer", "a=b c");
        Perform({[referred](Stage&) -> Routine {
                     // The first stored line is the oldest view, and its address reaches up to the
                     // first tab.
                     const std::string oldest = StoredHits().substr(0, StoredHits().find('\t'));
                     // The page path is escaped as a whole: the slash becomes %2F, and the
                     // referrer "a=b c" becomes a%3Db%20c. Without a referrer, the language given
                     // to Play stands in its place.
                     EXPECT_TRUE(Has(
                         oldest, std::string("&an=vadrin&dp=%2Fnet.pellwick.vadrin%2F") +
                                     (referred ? "referrer%2Fa%3Db%20c" : "noreferrer%2Fja-JP") +
                                     "&z="))
                         << oldest;
                     // With no co_await in the body, this is what makes the lambda a coroutine.
                     co_return;
                 },
                 [] { ServerSettings::Get().analyticsHost = NOBODY; }});
    }
}

TEST(PageViews, WithoutAnswersTheyKeepTheirOrderAndADamagedLineEndsTheReading) {
    const std::string at = NOBODY;
    struct Case {
        std::string stored, after;
    };
    // A stored text is one leading character and then lines of address, count and number, parted
    // by tabs. In the first case the count of /a goes from 4 to 5, while /b waits behind it with
    // its 0. In the second, /b lacks its last field, so the reading stops there and /z is lost,
    // and the leading x is written back as 1. The bare 1 has no lines at all.
    for (const Case& c :
         {Case{"1" + at + "/a\t4\t7\n" + at + "/b\t0\t8",
               "1" + at + "/a\t5\t7\n" + at + "/b\t0\t8"},
          Case{"x" + at + "/a\t4\t7\n" + at + "/b\t0\n" + at + "/z\t0\t9", "1" + at + "/a\t4\t7"},
          Case{"1", "1"}}) {
        Perform({[&c](Stage&) -> Routine {
                     co_await Frames(15);
                     // The choice of the language at this start follows them.
                     EXPECT_TRUE(StoredHits().starts_with(c.after)) << StoredHits();
                     // Some stored text, even a bare 1, means that this is not the first start, so
                     // no view about the referrer is added. The address ends in port 1, which
                     // makes "1/z" the path of the third line.
                     EXPECT_FALSE(Has(StoredHits(), "referrer") || Has(StoredHits(), "1/z"));
                 },
                 [&c] {
                     ServerSettings::Get().analyticsHost = NOBODY;
                     StoreHits(c.stored);
                 }});
    }
}

TEST(PageViews, WithoutAServerNoneAreKept) {
    // Neither text names a server: the first is empty, and the address in the second has no host
    // between its slashes. Both end as the bare 1, and so does the view tracked below.
    for (const char* stored : {"", "1https:///a\t4\t7"})
        Perform({[](Stage&) -> Routine {
                     AnalyticsTracker::TrackPageView(true, "id", {"a"});
                     co_await Frames(15);
                     EXPECT_EQ(StoredHits(), "1");
                 },
                 [stored] { StoreHits(stored); }});
}

TEST(PageViews, OneSenderDeliversThemInOrderAndGoesOnAtTheNextResume) {
    std::optional<SubstituteServer> server;  // made in the child
    // Joins the pages asked for since the last call, because TakeRequests hands over each request
    // once.
    const auto pages = [&server] {
        std::string joined;
        for (const Asked& asked : server->TakeRequests()) joined += asked["dp"] + " ";
        return joined;
    };
    Perform({.run = [&](Stage&) -> Routine {
                 // Lets the views of the start itself come and go while there is still no host, so
                 // that the server does not see them.
                 co_await Frames(2);
                 server.emplace();
                 // On gives the lasting reply and Once the ones used up before it, in order. The
                 // first request is accepted, the second gets the 500, and all later ones are
                 // accepted again.
                 server->On("collect", Reply{});
                 server->Once("collect", Reply{});
                 server->Once("collect", Reply{.status = 500});
                 ServerSettings::Get().analyticsHost = server->Url();
                 // The parts are joined with slashes: "/a/b", then "/村" without a second slash,
                 // then "/" for no parts. Each gets a dispatch of its own, yet they have to arrive
                 // one by one.
                 for (const std::vector<std::string>& page :
                      std::vector<std::vector<std::string>>{{"a", "b"}, {"/村"}, {}}) {
                     AnalyticsTracker::TrackPageView(false, "id", page);
                     AnalyticsTracker::DispatchPageView();
                 }
                 co_await Frames(15);
                 EXPECT_EQ(pages(), "/a/b /村 ") << "those made without a server are dropped";
                 // The refused /村 is kept with a count of 1, and "/" has not been tried, since it
                 // may not overtake.
                 EXPECT_TRUE(Has(StoredHits(), "\t1\t"));
                 // About 18 frames have passed up to here, so the pause that the script sets at
                 // frame 25 falls into this wait. The resume after it sends /村 again and then "/",
                 // which leaves nothing stored.
                 co_await Frames(20);
                 EXPECT_EQ(pages(), "/村 / ");
                 EXPECT_EQ(StoredHits(), "1");
                 EXPECT_NE(AnalyticsTracker::MakeClientId(), AnalyticsTracker::MakeClientId());
                 server.reset();
             },
             .script = "25 pause 100\n"});
}

// ---- Adverts

TEST(Adverts, TheCanvasHasABannerOnlyWhereThePluginMakesOne) {
    FakePlugin phone;
    Perform({[&phone](Stage&) -> Routine {
        Canvas& canvas = *Canvas::GetInstance();
        Config::ADMOB_ENABLE = true;
        Config::AD_SIZE = AdSize::SMART_BANNER;
        // A unit counts for the language whose tag is a whole word. "@japan" must not be taken for
        // "@ja", the tab ends the tag as a blank would, and the unit stops at the next @, which
        // leaves "one".
        Config::AD_UNIT_ID = "@japan x @ja\tone@en other";
        canvas.UpdateAdMobView();
        EXPECT_FALSE(canvas.GetAdMobView());
        EXPECT_EQ(AdMobView::GetAdHeight(), 0);

        // Empties the list of calls, so that the check further down sees only those made from here
        // on.
        phone.Take();
        phone.Answer("createAdMobView", FakePlugin::Make("View"));
        phone.Answer("getAdHeight", 90);
        canvas.UpdateAdMobView();
        EXPECT_EQ(AdMobView::GetStripHeight(400, 300), 90);
        Config::ADMOB_ENABLE = false;
        canvas.UpdateAdMobView();
        EXPECT_EQ(phone.Take("AdMobView"), R"(AdMobView.createAdMobView(4, "one", false, 0) / )"
                                           "AdMobView.removeAdMobView()");
        // The language is ja, and with no entry for it the choice is empty and does not fall back
        // on another language.
        EXPECT_EQ(AdMobPlugin::ChooseAdUnitId("@en other"), "");
        co_return;
    }});
}

/// After the paint: the pixels of the lower right corner, where the count-down stands.
std::vector<host::Pixel> Corner() {
    host::Gpu& gpu = *host::get().gpu;
    const auto texture = gpu.texture(80, 30, host::Format::ARGB32);
    // Reading needs the screen as the target. Its y runs from the bottom, so y 0 is the lowest
    // row.
    gpu.into(nullptr);
    gpu.read(160, 0, 80, 30, *texture);
    const auto pixels = texture->pixels();
    // Copies the pixels, because the texture ends with this function.
    return {pixels.begin(), pixels.end()};
}

TEST(Adverts, AnInterstitialLoadsCountsDownAndShows) {
    using State = InterstitialAd::State;
    FakePlugin phone;
    Perform({[&phone](Stage&) -> Routine {
        InterstitialAd advert;
        EXPECT_THROW(advert.Load(), IllegalArgumentException);
        advert.SetAdUnitId("id");
        // An id alone is not enough: the plugin has no advert to give yet, so the loading is
        // refused.
        EXPECT_FALSE(advert.Load());

        // The start is taken once, when the lambda is made, and all times below are milliseconds
        // since then.
        const auto elapsed = [begin = JSystem::CurrentTimeMillis()] {
            return JSystem::CurrentTimeMillis() - begin;
        };
        phone.Answer("startInterstitialAd", FakePlugin::Make("Advert"));
        phone.On("getState", [&](auto&) {
            return static_cast<int>(elapsed() < 1000 ? State::Load : State::Loaded);
        });
        EXPECT_TRUE(advert.Load());
        std::atomic<int64_t> returned = 0;
        // Show blocks until the advert is over, so it gets a thread of its own while this routine
        // keeps the frames going. The thread uses variables of this routine, which therefore may
        // not end before `returned` is set; the loop below sees to that.
        JThread([&] { advert.Show(), returned = elapsed(); }).Start();

        std::vector<std::vector<host::Pixel>> corners;  // each once
        while (returned == 0) {
            co_await EndOfFrame();
            if (elapsed() == 500) {
                EXPECT_EQ(ColourAt(80, 120), "black") << "the plate of the notice";
            }
            // Looks at 250, 750, 1250 and so on, in the middle of each half second and away from
            // the moments when the figure changes. A picture is kept only if it differs from the
            // last one.
            if (elapsed() % 500 == 250 && (corners.empty() || corners.back() != Corner()))
                corners.push_back(Corner());
        }
        EXPECT_EQ(corners.size(), 5u) << "nothing, 3, 2, 1, 0";
        // 1000 ms of loading and four seconds for the figures 3, 2, 1 and 0.
        EXPECT_GE(returned, 5000);
        EXPECT_LT(returned, 5300);
        EXPECT_EQ(phone.Take("show"), "Advert.show()");
        // The plugin still answers Loaded at this point, so the advert itself has gone back to
        // None.
        EXPECT_EQ(advert.GetState(), State::None);
    }});
}

// ---- Sharing and trophies

TEST(Sharing, ATextGoesAtOnceAndAScreenshotOnceItsFileIsThere) {
    FakePlugin phone;
    Perform({[&phone](Stage&) -> Routine {
        // As for another user of the phone.
        Upcalls::Get().dataPath = [own = IApplication::GetDataPath() + "/user/11"] { return own; };
        SNSShareUtil::ShareText("one<br>two", "https://example.org/");
        // The break becomes a line feed, and a tab parts the text from the address.
        EXPECT_TRUE(Has(phone.Take("extra.TEXT"), "\"one\ntwo\thttps://example.org/\""));

        std::optional<int> saved;
        SNSShareUtil::ShareScreenshot("", "", [&saved] { saved = IApplication::TotalFrames(); });
        std::string file;
        // Waits until the plugin is given a file, but for 60 frames at most. If nothing comes, the
        // lines below throw on the empty values, and RunAndEnd says so.
        for (int i = 0; i < 60 && file.empty(); ++i) {
            co_await NextFrame();
            file = phone.Take("new File");
        }
        EXPECT_EQ(IApplication::TotalFrames(), saved.value() + 2) << "at the second frame's end";
        // The 10 characters before the path are new File(" and the 2 behind it are the closing
        // quote and bracket, hence the 12.
        const std::string path = file.substr(10, file.size() - 12);  // new File("...")
        EXPECT_TRUE(path.starts_with(IApplication::GetDataPath() + "/pictures/")) << path;
        EXPECT_TRUE(path.ends_with("_share_screenshot.png"));
        // The picture can be read in full at the moment its file is handed on, with the height of
        // the window.
        EXPECT_EQ(Image::Load(host::readFile(path).value())->GetHeight(), 240);
    }});
}

TEST(Trophies, CountOnceTheyAreUnlocked) {
    Perform({[](Stage&) -> Routine {
        Trophy::Unlock(0, true);
        EXPECT_FALSE(Trophy::IsUnlock(0)) << "no table";
        Trophy::SetData(3);
        Trophy::Unlock(0, true);
        Trophy::Unlock(1, true);
        const int64_t first = Trophy::GetData()[1].getDate_;
        // Time has to pass, or a date set anew could not be told from the first.
        co_await Frames(2);
        Trophy::Unlock(1, false);
        // Neither a table of no entries nor points of zero may undo what has been unlocked.
        Trophy::SetData(0);
        Trophy::SetPoints(std::array<int32_t, 3>());
        EXPECT_EQ(Trophy::GetData()[1].getDate_, first);
        EXPECT_EQ(Trophy::GetUnlockPoint(), 6);
        EXPECT_EQ(Trophy::GetUnlockPoint(2), 0);
        EXPECT_FALSE(Trophy::IsUnlock(2));
        EXPECT_THROW(Trophy::IsUnlock(3), IndexOutOfBoundsException);

        Trophy::GetData()[1].Load("1\t-1\t1\t Title \tWhy");
        EXPECT_EQ(Trophy::GetData()[1].title_, "Title");
        EXPECT_EQ(Trophy::GetUnlockPoint(1), 36);
    }});
}

// ---- Web boxes

/// The web view of an application, played by the test.
struct Page : WebViewObject {
    // Does not own the page: the unique_ptr handed out by Make does, so this dangles once the box
    // has gone.
    static inline Page* latest = nullptr;
    static void Install() {
        Make = [] { return std::unique_ptr<WebViewObject>(latest = new Page); };
    }

    void Init(WebBox::Listener onMessage, WebBox::Listener onError,
              WebBox::Listener onLoaded) override {
        say = onMessage, fail = onError, loaded = onLoaded;
    }
    void LoadURL(const std::string&) override {}
    void SetMargins(int left, int top, int right, int bottom) override {
        margins = {left, top, right, bottom};
    }
    void SetVisibility(bool on) override { visible = on; }
    bool GetVisibility() const override { return visible; }

    WebBox::Listener say, fail, loaded;
    std::array<int, 4> margins{};
    bool visible = true;
};

TEST(WebBoxes, APageMayOpenWebAddressesAlone) {
    const std::string browsed = Perform({[](Stage&) -> Routine {
        Page::Install();
        Config::URL_STORE = "https://store.example.org";
        WebBox box({}, WebBoxFlags::Gree);
        std::string heard;
        box.OnMessage = [&heard](const std::string& message) { heard += message + " "; };
        box.LoadUrl("https://example.org/");
        // The word before the first @ decides, in capitals or not. The http address is opened, and
        // the market one becomes a page below URL_STORE. The file address and the empty one are
        // dropped without a message. A text without @, or with another word in front, goes to
        // OnMessage unchanged.
        for (const char* message :
             {"JUMP@http://example.org/a", "jump@market://details?id=x", "jump@file:///etc/passwd",
              "jump@", "jump", "say@jump@http://example.org/b"})
            Page::latest->say(message);
        EXPECT_EQ(heard, "jump say@jump@http://example.org/b ");
        co_return;
    }});
    EXPECT_EQ(browsed,
              "browse http://example.org/a / browse https://store.example.org/store/apps/details");
}

TEST(WebBoxes, AnOverlayStandsInUntilThePageHasLoaded) {
    Perform({[](Stage& app) -> Routine {
        EXPECT_EQ(WebBox::Create({}, WebBoxFlags::Gree), nullptr);
        Page::Install();
        std::unique_ptr<WebBox> box = WebBox::Create({}, WebBoxFlags::Gree);
        Page& page = *Page::latest;
        View& view = app.surfaces.view;
        view.SetLocation(4, 0), view.SetScaleRatio(150);
        box->SetViewRect(&view, 10, 20, 100, 100);
        view.SetLocation(0, 0);
        // A scale of 150 makes 10, 20, 100, 100 into 15, 30, 150, 150, and the view's 4 is added
        // to the left. That leaves 240 - 19 - 150 = 71 on the right and 240 - 30 - 150 = 60 below.
        // The view has moved back since, so the margins were settled in SetViewRect.
        EXPECT_EQ(page.margins, (std::array{19, 30, 71, 60}));

        std::string events;
        box->OnLoadSuccess = [&events](const std::string& url) { events += "+" + url; };
        box->OnLoadFailure = [&events](const std::string& url) { events += "-" + url; };
        box->ShowProgress = true;
        box->LoadUrl("a");
        // Only the first outcome of a load counts; the other one is ignored here and again for
        // "b", where both come from another thread.
        page.fail("a"), page.loaded("a");
        co_await EndOfFrame();
        EXPECT_EQ(ColourAt(19, 100), "red");
        EXPECT_FALSE(box->Visible());

        box->LoadUrl("b");
        JThread([&page] { page.loaded("b"), page.fail("b"); }).Start();
        co_await Frames(2);
        EXPECT_EQ(events, "-a+b");
        EXPECT_TRUE(box->Visible());

        box->OnLoadSuccess = [&box](const std::string&) { box = nullptr; };
        box->LoadUrl("c");
        // A copy, because the page and its own listener end with the box during the first call.
        // The second call then has to find out that there is no box left.
        const WebBox::Listener late = page.loaded;
        late("c"), late("c");
        EXPECT_EQ(box, nullptr);
    }});
}

TEST(WebBoxes, EachHasATabOfItsOwn) {
    // The plugin may be null: then the address goes to the browser instead of a tab, and the call
    // is not looked for.
    const auto test = [](FakePlugin* phone) -> Routine {
        int closed = 0;
        WebBox first, second([&closed] { ++closed; });
        // A second Dispose has to do nothing, and neither may call the handler, which belongs to
        // the other box.
        first.Dispose(), first.Dispose();
        second.LoadUrl("https://example.org/page");
        EXPECT_EQ(second.LoadingState(), WebBox::LoadingStates::Success);
        if (phone) { EXPECT_EQ(phone->Take("launchUrl"), "Tab.launchUrl(Activity, Uri)"); }
        WebBox::OnWebViewClose(), WebBox::OnWebViewClose();
        EXPECT_EQ(closed, 1);
        EXPECT_FALSE(second.Visible());
        co_return;
    };
    EXPECT_EQ(Perform({[&](Stage&) { return test(nullptr); }}), "browse https://example.org/page");

    // Made only now, so that the run above had no plugin. The names given to Make are those that
    // appear in the text of the launchUrl call.
    FakePlugin phone;
    phone.Answer("build", FakePlugin::Make("Tab"));
    phone.Answer("intent", FakePlugin::Make("Intent"));
    phone.Answer("parse", FakePlugin::Make("Uri"));
    EXPECT_EQ(Perform({[&](Stage&) { return test(&phone); }}), "");
}

}  // namespace
}  // namespace probe
