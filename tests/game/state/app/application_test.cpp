// The application in whole frames: what a screen throws, the frame rates, sounds.
#include <gtest/gtest.h>

#include "framework/core/java/string_ex.h"
#include "framework/media/resource_manager.h"
#include "framework/shell/forms/form_base.h"
#include "framework/storage/record_store.h"
#include "game/state/app/form_manager.h"
#include "game/state/app/screens.h"
#include "host/desktop/machine.h"
#include "host/desktop/window.h"
#include "tests/game/game_host.h"

namespace vadrin {
namespace {

// A screen whose behaviour each test supplies as functions, which may be exchanged while it runs.
// Without them Update() and Finish() do nothing and report success. It also answers the question
// about frame skipping, so the frame rates can be tested without a real battle.
class Screen : public FormBase, public IFrameSkip {
public:
    explicit Screen(int id = AppData::FORMID_TITLE) : FormBase(id) {}
    bool Update() override {
        if (onUpdate) onUpdate();
        return true;
    }
    bool Finish() override {
        if (onFinish) onFinish();
        return true;
    }
    // This name ends up in the error log after the message, where the first test looks for it.
    std::string ToString() const override { return "Screen"; }
    bool CheckFrameSkip() const override { return busy; }

    std::function<void()> onUpdate, onFinish;
    bool busy = false;
};

class ApplicationTest : public testing::Test {
protected:
    ApplicationTest() : game(NewGame()) {
        // With no records left, LoadSystem() succeeds only if the test itself has caused a save.
        // Two tests rely on that to tell whether a failure was written.
        RecordStore::OpenRecordStore(AppData::RS_SYSTEM).RemoveAllRecord();
        // The screen has to be in place before the game starts running, as the first frame brings
        // up the boot form.
        game.frmBoot_ = screen;
        running.emplace();
        Frame();
    }

    void Frame() { running->Frame(); }

    AppData& game;
    const Ref<Screen> screen = MakeRef<Screen>();
    // Declared last and so destroyed first: the running game ends while the screen still exists.
    std::optional<RunningGame> running;
};

TEST_F(ApplicationTest, AFailureIsReportedAndEndsTheProgram) {
    // A long old log forces the new entry to push out text. The dashes that remain directly before
    // it show that the oldest part goes and the newest stays.
    game.sysSave_->strs[AppData::SYSSAVES_ERROR] = std::string(1000, '-');
    screen->onUpdate = [] { throw std::runtime_error("the rice is burnt"); };
    Frame();
    EXPECT_NE(TestScreen().log().find("box ｴﾗｰ: エラーが発生しました。"), std::string::npos);
    // Loading again replaces the values in memory, so the checks below see what was really
    // written.
    ASSERT_TRUE(game.LoadSystem()) << "the system save was written";
    const std::string log = *game.sysSave_->strs[AppData::SYSSAVES_ERROR];
    EXPECT_TRUE(log.ends_with("-std::runtime_error: the rice is burnt:Screen\n")) << log;
    EXPECT_EQ(StringEx::Length(log), AppData::ERROR_LOG_LENGTH);
    // The message box comes in the frame of the failure, the end only two frames later.
    EXPECT_FALSE(IApplication::IsTermination());
    Frame();
    Frame();
    EXPECT_TRUE(IApplication::IsTermination());
    EXPECT_TRUE(TestScreen().machine().window->closing());
}

TEST_F(ApplicationTest, AFailureWithoutAGameLeavesTheSaveAlone) {
    // Without a game there is nothing to note the failure for, so neither the log in memory nor
    // the store may change.
    game.save_ = nullptr;
    screen->onUpdate = [] { throw std::runtime_error("nobody plays"); };
    Frame();
    EXPECT_EQ(game.sysSave_->strs[AppData::SYSSAVES_ERROR], "");
    EXPECT_FALSE(game.LoadSystem());
    Frame();
    Frame();
    EXPECT_TRUE(IApplication::IsTermination());
}

TEST_F(ApplicationTest, WithTheHashKeyHeldAFailureOpensTheSupportScreen) {
    const Ref<Screen> support = MakeRef<Screen>(AppData::FORMID_RANK);
    std::string reason;
    // The hook refers to local variables and is therefore cleared below, before the test can
    // return.
    Screens::Get().support = [&](const std::exception* error) {
        reason = error->what();
        return support;
    };
    host::InputState& input = TestScreen().machine().input;
    input.key(host::Key::Hash, true);
    // The key is already down for a whole frame before the screen fails.
    Frame();
    screen->onUpdate = [] { throw std::runtime_error("the well is dry"); };
    for (int i = 0; i < 4; ++i) Frame();
    input.key(host::Key::Hash, false);
    Screens::Get().support = nullptr;
    EXPECT_EQ(reason, "the well is dry");
    EXPECT_TRUE(AppData::IsTopForm(support.Get()));
    // The failed screen and the message are both gone: the support screen is alone and not stacked
    // on top of them.
    EXPECT_EQ(FormManager::GetInstance()->GetFormsNum(), 1);
    EXPECT_FALSE(IApplication::IsTermination());
}

TEST_F(ApplicationTest, AScreenThatCannotCloseIsLeft) {
    // The same exception comes from Update() and again from Finish(), when the failed screen is
    // being closed. The second one may not stop the program from ending within the usual three
    // frames.
    screen->onFinish = screen->onUpdate = [] { throw std::runtime_error("the door is stuck"); };
    for (int i = 0; i < 3; ++i) Frame();
    EXPECT_TRUE(IApplication::IsTermination());
}

// The slow rate is 9, the normal one 20. With skipping 1 the village and the war are slow; with 2
// only a war that is busy is. A game speed of 1 brings back 20, and other screens ignore the
// settings.
TEST_F(ApplicationTest, FrameRates) {
    const int title = AppData::FORMID_TITLE, village = AppData::FORMID_GAME,
              war = AppData::FORMID_ACTION;
    const struct {
        int top, frameSkip, gameSpeed;
        bool busy;
        int fps;
    } cases[] = {
        {village, 0, 0, false, 20}, {village, 1, 0, false, 9},
        {village, 1, 1, false, 20}, {village, 2, 0, true, 20},
        {war, 0, 0, true, 20},      {war, 1, 0, false, 9},
        {war, 1, 1, true, 20},      {war, 2, 0, true, 9},
        {war, 2, 0, false, 20},     {war, 2, 1, true, 20},
        {title, 1, 0, true, 20},    {AppData::FORMID_SUB, 1, 0, true, 20},
    };
    for (const auto& c : cases) {
        const auto top = MakeRef<Screen>(c.top);
        top->busy = c.busy;
        // Each case gets a new form with the id to be tested, since the rate depends on what is on
        // top.
        FormManager::GetInstance()->ChangeCurrentForm(top);
        game.save_->ints[AppData::SAVEI_FRAME_SKIP] = c.frameSkip;
        game.save_->ints[AppData::SAVEI_GAME_SPEED] = c.gameSpeed;
        Frame();
        EXPECT_EQ(TestScreen().machine().window->frameRate(), c.fps)
            << "screen " << c.top << ", skipping " << c.frameSkip << ", speed " << c.gameSpeed
            << (c.busy ? ", busy" : "");
    }
}

// A sound that only counts its starts and remembers its state. It never ends by itself, so a test
// that needs a finished sound sets the state by hand.
class Sound : public SoundBase {
public:
    Sound() : SoundBase(nullptr, SoundPlayer::TYPE_SE, SoundPlayer::LOOP_NONE) {}
    void Play(int32_t, bool) override {
        ++played;
        state = PLAYING;
    }
    void SetVolume(int32_t, bool) override {}
    void Stop() override { state = READY; }
    int32_t GetState() const override { return state; }

    int played = 0;
    int state = READY;
};

class SoundTest : public ApplicationTest {
protected:
    SoundTest() {
        // A new manager is filled instead of the game's own, so the destructor can put the real
        // sounds back untouched.
        game.resSound_ = MakeRef<ResourceManager>();
        game.resSound_->sound = Array<Ref<SoundBase>>(AppData::RESSOUND_SND_END);
        for (size_t i = 0; i < std::size(sounds); ++i) {
            sounds[i] = MakeRef<Sound>();
            game.resSound_->sound[static_cast<int>(i)] = sounds[i];
        }
    }
    ~SoundTest() override { game.resSound_ = before; }

    // Members are initialised before the constructor's body runs, so this still holds the game's
    // own sounds.
    const Ref<ResourceManager> before = game.resSound_;
    Ref<Sound> sounds[AppData::RESSOUND_SND_END];
};

TEST_F(SoundTest, OfSeveralEffectsTheLastOneStarts) {
    const Ref<Sound>&arrow = sounds[AppData::RESSOUND_SND_ARROW],
          &gun = sounds[AppData::RESSOUND_SND_HINAWA];
    // All effects of one call are asked for within the same frame, which is what makes them
    // compete.
    auto ask = [&](std::initializer_list<int> effects) {
        for (int effect : effects) game.PlaySe(effect);
        Frame();
    };
    // Lets some frames pass first, so that an earlier effect can't hold up the first one.
    for (int i = 0; i < 4; ++i) Frame();
    ask({AppData::RESSOUND_SND_HINAWA, AppData::RESSOUND_SND_ARROW});
    EXPECT_EQ(arrow->played, 1);
    EXPECT_EQ(gun->played, 0);
    ask({});
    EXPECT_EQ(gun->played, 0) << "the other one is not put off";
    // The arrow was started two frames ago and can't start again yet, so the choice falls back on
    // the gun, although it was asked for first.
    ask({AppData::RESSOUND_SND_HINAWA, AppData::RESSOUND_SND_ARROW});
    EXPECT_EQ(arrow->played, 1) << "too soon after its last start";
    EXPECT_EQ(gun->played, 1);
    // After four more frames the pause is over and the arrow may start a second time.
    for (int i = 0; i < 4; ++i) Frame();
    ask({AppData::RESSOUND_SND_ARROW});
    EXPECT_EQ(arrow->played, 2);
}

TEST_F(SoundTest, MusicMakesRoomForAJingle) {
    SoundPlayer& player = *SoundPlayer::GetInstance();
    game.PlayBgm(AppData::RESSOUND_SND_MAIN1);
    game.PlayBgm(AppData::RESSOUND_SND_MAIN1);
    EXPECT_EQ(sounds[AppData::RESSOUND_SND_MAIN1]->played, 1) << "it plays on";
    game.PlayBgm(AppData::RESSOUND_SND_MAIN2);
    EXPECT_EQ(sounds[AppData::RESSOUND_SND_MAIN1]->state, SoundBase::READY);

    game.PlayJingle(AppData::RESSOUND_SND_WIN);
    // Thirty frames are ample for the music to fade to 0 and the jingle to start; the jingle still
    // counts as playing afterwards.
    for (int i = 0; i < 30; ++i) Frame();
    EXPECT_EQ(sounds[AppData::RESSOUND_SND_WIN]->played, 1);
    EXPECT_EQ(player.GetVolume(SoundPlayer::TYPE_BGM), 0);

    // Stands for the end of the jingle, which the fake sound would never reach.
    sounds[AppData::RESSOUND_SND_WIN]->state = SoundBase::PAUSED;
    int updates = 0;
    // The limit of 100 keeps the test from hanging if the music never returns.
    while (player.GetVolume(SoundPlayer::TYPE_BGM) == 0 && updates < 100) {
        Frame();
        ++updates;
    }
    // The music stays silent for 21 frames, about a second at 20 a frame rate of this screen, and
    // is then back at full volume at once.
    EXPECT_EQ(updates, 21);
    EXPECT_EQ(player.GetVolume(SoundPlayer::TYPE_BGM), 255);
    EXPECT_EQ(sounds[AppData::RESSOUND_SND_MAIN2]->state, SoundBase::PLAYING);
    // A number of -1 asks for no music and stops what is playing.
    game.PlayBgm(-1);
    EXPECT_EQ(sounds[AppData::RESSOUND_SND_MAIN2]->state, SoundBase::READY);
}

}  // namespace
}  // namespace vadrin
