// Talks, events, news and waits in the running game, and the scripts that stop at them.
#include <gtest/gtest.h>

#include "framework/media/resource_manager.h"
#include "game/menus/story/event_window.h"
#include "game/menus/story/talk_window.h"
#include "game/state/app/form_manager.h"
#include "game/surface/surface_manager.h"
#include "tests/game/game_host.h"

namespace vadrin {
namespace {

using host::Key;

// Play hands a script to the screen, which starts it during its own update; frames, keys and
// touches then carry the story on. A test reads the outcome from the form on top and from the
// money, which is 600 in a new game.
class StoryTest : public testing::Test {
protected:
    static constexpr int STORY = AppData::EVENT_EMPLOY_TALK1, OTHER = AppData::EVENT_LAYOFF_TALK1;

    /// In place of the village: runs what it is given in its next update.
    struct Screen : MyFormBase {
        Screen() : MyFormBase(AppData::FORMID_GAME) {}
        bool Update() override {
            // next is emptied before the call, so a script starts once and not again in each
            // update.
            if (next) std::exchange(next, nullptr)();
            return true;
        }
        std::function<void()> next;
    };

    StoryTest() {
        static const bool surfaces = (SurfaceManager::Setup(), true);
        EXPECT_TRUE(surfaces);
        // The screen has to be in place before the running game is created, so that the first two
        // frames already work with it.
        game.frmBoot_ = screen;
        running.emplace();
        Frames(2);
        // Tabs part the fields: speaker, type, the talk that follows or -1, then one text for each
        // page. A speaker of -1 leaves the choice to the saved talker.
        AppData::talks_[0] = "7\t0\t-1\t一枚目の とても ながい お話が つづきます\t二枚目は <0>";
        AppData::talks_[1] = "-1\t0\t-1\tはい";
    }

    void Write(int event, const std::string& script) {
        game.eventData_[event]->execsScript_ = EventData::ReadScript(script);
    }
    void Play(const std::string& script) {
        Write(STORY, script);
        screen->next = [this] { game.ExecEvent(STORY, "だれか"); };
        Frames(1);
    }
    void Frames(int count) {
        for (int i = 0; i < count; ++i) running->Frame();
    }
    void Tap() {
        running->Tap(120, 40);
        Frames(1);  // a touch reaches the screens in the frame after it
    }
    void ReadAndGoOn() {
        // Thirty frames are enough for a page to show completely, so Return turns it instead of
        // completing it.
        Frames(30);
        running->Press(Key::Return);
    }
    template <class Kind = SubForm>
    static Ref<Kind> Top() {
        // Empty when the top form is of another kind, so a false Top() means that no window is
        // left.
        return FormManager::GetInstance()->GetTopForm().As<Kind>();
    }
    int64_t Money() const { return game.save_->lngs[AppData::SAVEL_MONEY]; }

    AppData& game = NewGame();
    const Ref<Screen> screen = MakeRef<Screen>();
    std::optional<RunningGame> running;
};

TEST_F(StoryTest, TheRewardComesAfterTheLastWindow) {
    const std::function<void()> hands[] = {[&] { running->Press(Key::Return); }, [&] { Tap(); }};
    for (const auto& goOn : hands) {
        const int64_t before = Money();
        // Commands are parted by &. Here 2,0 opens talk 0, 6,3 waits and 0,100 pays 100.
        Play("2,0&6,3&0,100");
        Frames(30);
        goOn();
        const Ref<TalkWindow> talk = Top<TalkWindow>();
        ASSERT_TRUE(talk);
        EXPECT_EQ(talk->GetPage(), "二枚目は だれか");
        Frames(30);
        goOn();
        ASSERT_TRUE(Top());
        EXPECT_EQ(Top()->type_, SubForm::TYPE_WAIT);
        // The wait may last three frames at most, and the money must stay as it was in each of
        // them.
        for (int frames = 0; Top(); ++frames) {
            ASSERT_LT(frames, 3);
            EXPECT_EQ(Money(), before);
            Frames(1);
        }
        EXPECT_EQ(Money(), before + 100);
    }
}

TEST_F(StoryTest, TheTapForTheMapDoesNothingAndTheFirstKeyOnlyShowsThePage) {
    Play("2,0");
    const Ref<TalkWindow> talk = Top<TalkWindow>();
    const std::string first = talk->GetPage();
    // A touch while the page is still appearing is ignored; Return completes it without turning
    // it.
    Tap();
    EXPECT_FALSE(talk->IsPageShown());
    running->Press(Key::Return);
    EXPECT_TRUE(talk->IsPageShown());
    EXPECT_EQ(talk->GetPage(), first);
}

TEST_F(StoryTest, AnotherSpeakerTakesABreath) {
    // Talk 0 belongs to speaker 7, so only a second talk by 7 follows without a pause. Negative
    // talkers fall back to speaker 0.
    for (const auto& [talker, speaker] : {std::pair{7, 7}, {8, 8}, {-1, 0}, {INT32_MIN, 0}}) {
        game.save_->ints[AppData::SAVEI_TALK_CHARA] = talker;
        Play("2,0&2,1");
        // Overwritten once the script has begun: the second talk must still use the talker from
        // its start, not 20.
        game.save_->ints[AppData::SAVEI_TALK_CHARA] =
            20;  // somebody else's script has run meanwhile
        ReadAndGoOn();
        ReadAndGoOn();
        EXPECT_EQ(Top<TalkWindow>()->GetSpeaker(), speaker);
        EXPECT_EQ(Top()->wait_ > 0, speaker != 7) << talker;
        ReadAndGoOn();
        ASSERT_FALSE(Top());
    }
}

TEST_F(StoryTest, ASequelHasNoTypeOfItsOwn) {
    AppData::talks_[0] = "7\t4\t1\tまず";
    // No type field here: after speaker 8 comes the next talk, -1, and then the text. Read like a
    // first talk, the text would be taken for another field.
    AppData::talks_[1] = "8\t-1\tつぎに <0>";
    Play("2,0");
    ReadAndGoOn();
    EXPECT_EQ(Top<TalkWindow>()->GetSpeaker(), 8);
    EXPECT_EQ(Top<TalkWindow>()->GetPage(), "つぎに だれか");
    ReadAndGoOn();
    const int smoke = game.resCom_->seb[AppData::RESCOM_SEB_DORON]->GetMaxFrame();
    // With a last frame number of 8 this makes 2 * 10 - 2 = 18 frames with the window still there;
    // it goes in the 19th.
    Frames(2 * (smoke + 2) - 2);
    EXPECT_TRUE(Top()) << "vanishes in smoke";
    Frames(1);
    EXPECT_FALSE(Top());
}

TEST_F(StoryTest, TheCallersRestTakesThePlaceOfTheCalledOnes) {
    Write(OTHER, "2,1&0,1");
    // With a rest of its own the caller pays 100 and the called 0,1 is dropped: 600 + 100 = 700.
    // Without one the called rest runs: 700 + 1 = 701.
    for (const auto& [script, money] : {std::pair{"1,320&0,100", 700}, {"1,320", 701}}) {
        Play(script);
        ReadAndGoOn();
        EXPECT_EQ(Money(), money) << script;
    }
}

TEST_F(StoryTest, TheKnockComesBeforeThePaperAlsoAfterATalk) {
    game.On(AppData::FLAG_NEWS);
    // Seven lines need two presses, hence two rounds of TYPE_NEWS after each knock.
    game.newsTexts_[0] = "1<br>2<br>3<br>4<br>5<br>6<br>7";
    Play("3,0&2,1&3,0&0,100");
    for (int type :
         {SubForm::TYPE_DIALOG, SubForm::TYPE_NEWS, SubForm::TYPE_NEWS, SubForm::TYPE_TALK,
          SubForm::TYPE_DIALOG, SubForm::TYPE_NEWS, SubForm::TYPE_NEWS}) {
        ASSERT_EQ(Top()->type_, type);
        EXPECT_EQ(Money(), 600);
        ReadAndGoOn();
    }
    EXPECT_EQ(Money(), 700);
}

TEST_F(StoryTest, AnEventUnrollsOnlyUnderANewPicture) {
    // Each page is picture&text. Page 1 repeats picture 0 and is shown at once, page 2 brings
    // picture 1 and has to unroll, and picture 9 does not exist.
    game.eventMsgs_[0] = "0&一\t0&二\t1&三\t9&四";
    Play("4,0&0,100");
    const Ref<EventWindow> event = Top<EventWindow>();
    running->Press(Key::Return);
    EXPECT_EQ(event->page_, 0);
    ReadAndGoOn();
    EXPECT_TRUE(event->IsPageShown());
    running->Press(Key::Return);
    EXPECT_EQ(event->page_, 2);
    EXPECT_FALSE(event->IsPageShown());
    ReadAndGoOn();
    EXPECT_EQ(Money(), 700) << "a picture that is missing ends the event, not the story";
}

TEST_F(StoryTest, SomebodysOwnWordsKeepTheirPlaceholders) {
    Character& chara = *game.characters_[7];
    chara.comeScript_ = {{EventData::SCR_SPECIAL_TALK}};
    // The empty text ends the talk, so the third one must not appear.
    chara.specialComeTalkText_ = {"<0>です", "", "never"};
    chara.specialComeTalkType_ = TalkWindow::TALKTYPE_NORMAL;
    // The second name shows that the first run filled in a copy and left <0> in the character's
    // own text.
    for (const std::string name : {"甲", "乙"}) {
        screen->next = [&] { game.ExecuteScript(chara.comeScript_, name); };
        Frames(1);
        EXPECT_EQ(Top<TalkWindow>()->GetPage(), name + "です");
        ReadAndGoOn();
        EXPECT_FALSE(Top());
    }
}

}  // namespace
}  // namespace vadrin
