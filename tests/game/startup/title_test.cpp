// The title screen and the records, played with keys.
#include "game/menus/sub_form.h"
#include "tests/game/startup/launch.h"

namespace vadrin {
namespace {

using host::Key;

class TitleTest : public LaunchTest {
protected:
    TitleTest() { EXPECT_EQ(Start(), AppData::FORMID_TITLE); }

    void Press(Key key) {
        running->Press(key);
        Frames(2);
    }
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

TEST_F(TitleTest, AsksBeforeItEnds) {
    for (Key key : {Key::ShiftRight, Key::Escape}) {
        Press(key);
        EXPECT_EQ(Top(), AppData::FORMID_SUB);
        Press(Key::Return);  // no
        EXPECT_EQ(Top(), AppData::FORMID_TITLE);
    }
    Press(Key::Escape);
    Press(Key::Left);
    Press(Key::Return);
    Frames(3);
    EXPECT_TRUE(IApplication::IsTermination());
}

TEST_F(TitleTest, SomebodyGreetsWhoeverHoldsARecord) {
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
    Press(Key::Left);
    const Picture record = Records();
    EXPECT_GT(greets(record), greets(none) + 100);
}

}  // namespace
}  // namespace vadrin
