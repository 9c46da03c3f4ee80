// The title screen and the records, played with keys.
#include "framework/core/config.h"
#include "host/desktop/machine.h"
#include "tests/game/startup/launch.h"
#include "tests/support/scenario.h"

namespace vadrin {
namespace {

using host::Key;

// The tests begin on a title already reached and go on from there with keys. A key needs frames to
// take effect, so they use Press() of this class and not running->Press() directly, except where
// they want keys faster than that.
class TitleTest : public LaunchTest {
protected:
    // EXPECT and not ASSERT, because a fatal assertion returns from the function and can't be used
    // in a constructor.
    TitleTest() { EXPECT_EQ(Start(), AppData::FORMID_TITLE); }

    // Two frames pass after the key, so the next key or a look at Top() meets the screen that it
    // led to.
    void Press(Key key) {
        running->Press(key);
        Frames(2);
    }
    // One step to the right has to reach the records, so the cursor must stand where a fresh title
    // puts it. Whoever comes back for a second visit presses Left first.
    Picture Records() {
        Press(Key::Right);
        Press(Key::Return);
        EXPECT_EQ(Top(), AppData::FORMID_RANK);
        return TestScreen().picture();
    }
};

TEST_F(TitleTest, LeadsToTheRecordsAndBack) {
    Records();
    Press(Key::Left);
    Press(Key::Escape);
    EXPECT_EQ(Top(), AppData::FORMID_TITLE);
}

TEST(Title, ShowsTheGlobeOverTheSlotsToo) {
    // Return comes at frame 40 and the tap ten frames later, so the tap meets the slots and not
    // the bare title.
    const ScenarioResult run = play({.script = "40 key Return\n50 tap 440 40\n60 quit"});
    EXPECT_EQ(run.lines("panel").size(), 1u) << run.log;
}

TEST_F(TitleTest, AsksBeforeItEnds) {
    for (Key key : {Key::ShiftRight, Key::Escape}) {
        Press(key);
        EXPECT_EQ(Top(), AppData::FORMID_SUB);
        // The question opens on "no", so Return alone leads back to the title; below, Left moves
        // to "yes" first.
        Press(Key::Return);  // no
        EXPECT_EQ(Top(), AppData::FORMID_TITLE);
    }
    Press(Key::Escape);
    Press(Key::Left);
    Press(Key::Return);
    Frames(3);
    EXPECT_TRUE(IApplication::IsTermination());
}

TEST_F(TitleTest, TheHashKeyHeldForTwoSecondsLeavesAStar) {
    // Counts the pixels of the top left 16 by 16 whose red exceeds blue by more than 40.
    auto red = [] {
        const Picture picture = TestScreen().picture();
        int reddish = 0;  // its thin lines mix with the sky
        for (int y = 0; y < 16; ++y)
            for (int x = 0; x < 16; ++x) reddish += picture.at(x, y).r > picture.at(x, y).b + 40;
        return reddish;
    };
    // At 20 frames a second, 40 frames are just two seconds and not enough, while 42 are over the
    // limit. The short hold comes first, as a star once drawn would spoil its check.
    for (const auto& [frames, star] : {std::pair{40, false}, {42, true}}) {
        TestScreen().machine().input.key(Key::Hash, true);
        Frames(frames);
        TestScreen().machine().input.key(Key::Hash, false);
        Frames(2);
        EXPECT_EQ(red() > 0, star) << frames;
    }
}

TEST_F(TitleTest, SomebodyGreetsWhoeverHoldsARecord) {
    // Counts the pixels that differ from their left neighbour. A plain carpet gives few, a figure
    // with outlines many; at most 90 * 50 = 4500 are possible.
    auto greets = [](const Picture& picture) {  // on the red carpet, and above it
        int changes = 0;
        for (int y = 100; y < 190; ++y) {
            for (int x = 95; x < 145; ++x) changes += !(picture.at(x, y) == picture.at(x - 1, y));
        }
        return changes;
    };
    const Picture none = Records();
    Press(Key::Escape);
    game->sysSave_->lngs[AppData::SYSSAVEL_HIGHSCORE] = 1234;
    game->sysSave_->strs[AppData::SYSSAVES_HIGHSCORE_NAME] = "山桜の里";
    // Undoes the step to the right of the first visit, so that Records() finds the cursor where it
    // expects it.
    Press(Key::Left);
    const Picture record = Records();
    // The margin of 100 keeps small differences between the two pictures from passing for a
    // figure.
    EXPECT_GT(greets(record), greets(none) + 100);
}

/// Half a minute of a child with the keyboard and the screen: no fault, and always a way back to the title.
TEST_F(TitleTest, NothingThatIsPressedLeadsIntoADeadEnd) {
    constexpr Key KEYS[] = {Key::Up,     Key::Down,  Key::Left,       Key::Right,     Key::Return,
                            Key::Escape, Key::Space, Key::ShiftRight, Key::Backspace, Key::M,
                            Key::Digit0, Key::Hash,  Key::ShiftLeft,  Key::F11};
    // The fixed seed gives the same keys and taps in each run, so a failure can be repeated.
    JRandom random(7);
    const size_t before = TestScreen().log().size();
    for (int i = 0; i < 300; ++i) {
        // Some of the keys end the program. It is then started again, so the remaining rounds
        // still test something.
        if (IApplication::IsTermination()) Start();
        if (game->save_) break;  // has found the way into a village
        Config::PRINT = true;    // every fault is logged
        // NextInt() can be negative, and then the remainder is too. Only 1 and 2 pass, so about a
        // third of the rounds press a key and the others tap.
        if (random.NextInt() % 3 > 0) {
            // The cast turns a negative number into a large positive one, so the index stays
            // within the keys.
            running->Press(KEYS[static_cast<size_t>(random.NextInt()) % std::size(KEYS)]);
        } else {
            // Negative remainders are left as they are: taps outside the screen belong to the
            // test.
            running->Tap(random.NextInt() % 240, random.NextInt() % 280);
        }
    }
    Frames(3);
    // Five times Escape must be enough from anywhere. A top of -1 means that no form is left, as
    // after the end of the program.
    for (int i = 0; i < 5 && Top() != AppData::FORMID_TITLE && Top() != -1; ++i) Press(Key::Escape);
    EXPECT_TRUE(Top() == AppData::FORMID_TITLE || Top() == -1 || game->save_) << Top();
    const std::string log = TestScreen().log().substr(before);
    // Without its first letter the word is found in both spellings, "Exception" and "exception".
    EXPECT_EQ(log.find("xception"), log.npos) << log;
    Config::PRINT = false;
}

}  // namespace
}  // namespace vadrin
