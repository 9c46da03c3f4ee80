// From the title into a village and back into it: the slots, the names, the walkers, the manual.
#include "framework/core/config.h"
#include "game/menus/office/new_game_window.h"
#include "game/menus/story/dialog_window.h"
#include "game/menus/windows.h"
#include "game/startup/title_landscape.h"
#include "game/surface/game_view.h"
#include "game/war/fighter.h"
#include "host/desktop/machine.h"
#include "tests/game/startup/launch.h"

namespace vadrin {
namespace {

using host::Key;
using A = AppData;

// Plays the way from the title into a village and back, using keys, touches and typed names, with
// real saves in between. Each test begins at the title, prepares saves through the game itself and
// mostly calls Start() again, so that the title has to work from what was stored. Key sequences
// depend on where the cursor stands, which is part of what is tested: it should rest on the latest
// village, and on "no" wherever something would be lost.
class SlotsTest : public LaunchTest {
protected:
    // An assertion that returns can't be used in a constructor, hence EXPECT_EQ.
    SlotsTest() { EXPECT_EQ(Start(), A::FORMID_TITLE); }

    void Press(std::initializer_list<Key> keys) {
        for (Key key : keys) {
            running->Press(key);
            Frames(4);  // a menu opens, a panel answers
        }
    }
    /// The middle of a rectangle that the top screen offers.
    void Tap(int id, int value) {
        GameView& view = *GameView::GetInstance();
        // Looked up among the areas that the view offers now, so a tap on something not shown
        // fails here instead of hitting another place.
        const Ptr<TouchComponent> area = view.GetComponent(id, value);
        ASSERT_TRUE(area) << id << ", " << value;
        running->Tap(area->x + area->width / 2, area->y + area->height / 2);
        Frames(5);
    }
    void TapRow(int id, int row) { Tap(id, GameView::VALUE_SELECT | row); }
    template <class Kind>
    static Ref<Kind> TopAs() {
        return FormManager::GetInstance()->GetTopForm().As<Kind>();
    }
    // Asks for the form at the bottom, so a window above the village doesn't matter.
    static bool InVillage() {
        return FormManager::GetInstance()->GetDownForm()->GetId() == A::FORMID_GAME;
    }
    /// Both saves of the first slot, and the title after the next start.
    void SaveAVillage() {
        game->NewGame(0, "古い里", "家名", -1, "");
        // With true the automatic save is written, without it the player's own.
        game->SaveGame(true);
        game->SaveGame();
        ASSERT_EQ(Start(), A::FORMID_TITLE);
    }

    /// Names the village in the second slot, saves it at once, starts the program again and goes on with it.
    void FoundAndContinue(const std::function<void()>& found, const std::function<void()>& goOn) {
        // Both answers are laid ready before the window asks for them, in the order of its rows:
        // the village first, then the family.
        TestScreen().say("木枯しの里");
        TestScreen().say("風間");
        found();
        ASSERT_TRUE(InVillage());
        game->SaveGame();
        ASSERT_EQ(Start(), A::FORMID_TITLE);
        EXPECT_FALSE(game->save_) << "the old game is gone";
        EXPECT_EQ(game->sysSave_->ints[A::SYSSAVEI_SAVE2_DATE], 30000);
        // A typed name ends in \b; names handed straight to NewGame have none.
        EXPECT_EQ(SaveRecord(1, false).GetSummary().name, "木枯しの里\b");
        EXPECT_EQ(SaveRecord(1, false).GetSummary().money, 600);
        goOn();
        ASSERT_TRUE(InVillage());
        EXPECT_EQ(game->lordVillage_->name_, "風間\b");
        EXPECT_EQ(game->currentSaveSlot_, 1);
    }
};

TEST_F(SlotsTest, AVillageIsFoundedAndContinuedWithKeys) {
    FoundAndContinue(
        [&] {
            // Opens the slots, moves to the second and takes its empty row. The next line types
            // the two names in rows 0 and 1 and begins with row 2.
            Press({Key::Return, Key::Right, Key::Return});
            Press({Key::Return, Key::Down, Key::Return, Key::Down, Key::Return});
        },
        [&] {
            // No arrow key is needed, because the cursor already stands on the slot and the save
            // played last.
            Press({Key::Return, Key::Return, Key::Return});
        });
}

TEST_F(SlotsTest, AVillageIsFoundedAndContinuedWithTouches) {
    FoundAndContinue(
        [&] {
            Tap(GameView::ID_TITLEMENU, TitleForm::MENU_START);
            Tap(GameView::ID_DLGPAGE, GameView::KEYID_RIGHT);
            TapRow(GameView::ID_DLGSEL, SlotView::ROW_MANUAL);
            for (int row : {0, 1, 2}) TapRow(GameView::ID_DLGCMD, row);
        },
        [&] {
            Tap(GameView::ID_TITLEMENU, TitleForm::MENU_START);
            TapRow(GameView::ID_DLGSEL, SlotView::ROW_MANUAL);
            TapRow(GameView::ID_SUBMENU, 0);
        });
}

TEST_F(SlotsTest, DeletingTheManualSaveLeavesTheAutomaticOne) {
    SaveAVillage();
    // Return opens the slots and then the menu of the save; Up goes round to its last entry,
    // deletion; Left moves from "no" to "yes".
    Press({Key::Return, Key::Return, Key::Up, Key::Return, Key::Left, Key::Return});
    EXPECT_TRUE(SaveRecord(0, false).IsEmpty());
    ASSERT_EQ(Start(), A::FORMID_TITLE);
    EXPECT_TRUE(SaveRecord(0, false).IsEmpty());

    Press({Key::Return, Key::Up, Key::Right, Key::Return});
    EXPECT_TRUE(TopAs<NewGameWindow>()) << "the other slot's empty automatic row";
    // Back in the first slot the cursor is still on the automatic row, so Return goes on with that
    // save.
    Press({Key::Escape, Key::Left, Key::Return});
    ASSERT_TRUE(InVillage());
    EXPECT_EQ(game->save_->strs[A::SAVES_NAME], "古い里");
}

TEST_F(SlotsTest, WhoeverOnlyConfirmsKeepsTheLatestVillage) {
    enum { OWN = 1, WEEKLY = 2, UNMARKED = 4 };  // as older versions have left them
    // With both saves marked, the automatic one wins even in the same week 0, as it was written
    // last. Without marks only the weeks can decide: week 1 beats the player's own save of week 0,
    // but at 0 against 0 the cursor goes to the player's own.
    const struct {
        int saves;
        int week;  // of the weekly one
        int row;
    } cases[] = {{0, 1, SlotView::ROW_MANUAL},
                 {OWN, 1, SlotView::ROW_MANUAL},
                 {WEEKLY, 1, SlotView::ROW_AUTO},
                 {OWN | WEEKLY, 1, SlotView::ROW_AUTO},
                 {OWN | WEEKLY, 0, SlotView::ROW_AUTO},
                 {OWN | WEEKLY | UNMARKED, 1, SlotView::ROW_AUTO},
                 {OWN | WEEKLY | UNMARKED, 0, SlotView::ROW_MANUAL}};
    for (const auto& c : cases) {
        RecordStore::OpenRecordStore(A::RS_SYSTEM).RemoveAllRecord();
        game->NewGame(1, "古い里", "家名", -1, "");
        if (c.saves & OWN) game->SaveGame();
        // Set after the player's own save was written, which therefore keeps week 0.
        game->save_->ints[A::SAVEI_WEEK] = c.week;
        if (c.saves & WEEKLY) game->SaveGame(true);
        if (c.saves & UNMARKED) game->sysSave_->ints[A::SYSSAVEI_FLAG] = 0;
        // Names the first slot although the village lies in the second, so the title has to find
        // the village by itself.
        game->sysSave_->ints[A::SYSSAVEI_CURRENT_SAVE] = 0;
        game->SaveSystem();
        ASSERT_EQ(Start(), A::FORMID_TITLE);
        auto row = [&] { return TopAs<TitleForm>()->GetTouchValue(GameView::VALUE_SELECT, 0); };
        Press({Key::Return});  // the slot with a game, though the other one was played last
        EXPECT_EQ(row(), c.row) << c.saves << " in week " << c.week;
        // An automatic save is loaded too, to show by its week that the row holds the right one.
        if (c.row != SlotView::ROW_AUTO) continue;
        Press({Key::Return});
        ASSERT_TRUE(InVillage());
        EXPECT_EQ(game->save_->ints[A::SAVEI_WEEK], c.week);
    }
}

TEST_F(SlotsTest, WhatWouldBeReplacedIsNamedFirst) {
    SaveAVillage();
    game->LoadGame(0, true);
    // Only the automatic save gets week 1, shown as the second week because the text counts from
    // one. The week in a question thus tells which save it means.
    game->save_->ints[A::SAVEI_WEEK] = 1;
    game->SaveGame(true);
    const std::string goOn = "続けると『古い里』<br>（1年4月2週）が消えます",
                      startAnew = "始めると『古い里』<br>（1年4月2週）が消えます";
    auto asks = [](const std::string& question) {
        // Gives an empty reference when another form is on top, and the answer is then no instead
        // of a crash.
        const Ref<DialogWindow> window = TopAs<DialogWindow>();
        return window && window->GetText() == question;
    };
    ASSERT_EQ(Start(), A::FORMID_TITLE);
    Press({Key::Return, Key::Down, Key::Return, Key::Return});  // the player's own: go on
    EXPECT_TRUE(asks(goOn));
    // The first Return declines. The cursor is back on the menu's first entry, from where Up goes
    // round to deletion; another Up after the next "no" reaches the new game.
    Press({Key::Return, Key::Up, Key::Return});  // no: back in the menu it is to be deleted
    EXPECT_EQ(TopAs<DialogWindow>()->GetText(), "『古い里』のデータ<br>（1年4月1週）を削除します");
    Press({Key::Return, Key::Up, Key::Return});  // no: the cursor stands where it stood
    EXPECT_TRUE(asks(startAnew)) << "before a new game, too";
    Press({Key::Left, Key::Return});
    EXPECT_TRUE(TopAs<NewGameWindow>());
    // Leaves the window, opens the menu of the same save again, goes on and this time says yes.
    // Week 0 below shows that the player's own save was loaded.
    Press({Key::Escape, Key::Return, Key::Return, Key::Left, Key::Return});
    ASSERT_TRUE(InVillage());
    EXPECT_EQ(game->save_->ints[A::SAVEI_WEEK], 0);

    game->save_->ints[A::SAVEI_WEEK] = 2;
    game->SaveGame();  // the weekly save is still the one that was to go
    ASSERT_EQ(Start(), A::FORMID_TITLE);
    // Without Down this time: at week 2 the player's own save is the latest, so the cursor starts
    // on it.
    Press({Key::Return, Key::Return, Key::Return});
    EXPECT_TRUE(asks(goOn)) << "again";

    SaveRecord(0, false).Delete();
    ASSERT_EQ(Start(), A::FORMID_TITLE);
    Press({Key::Return, Key::Down, Key::Return});  // a new game beside the weekly save
    EXPECT_TRUE(asks(startAnew));
    Press({Key::Left, Key::Return});
    EXPECT_TRUE(TopAs<NewGameWindow>());
}

TEST_F(SlotsTest, ASlotSaysWhatIsWrongWithItAndCanStillBeEmptied) {
    const host::Path file = host::get().files->data() / "record/0001";
    const std::string spoilt = "セーブデータが壊れています<br>別の版のゲームの物かもしれません";
    // The file is gone, or is itself unreadable, or is a proper record whose content is no game.
    // The last goes through SaveRecord, so the trouble shows only when the game is unpacked.
    const struct {
        std::function<void()> spoil;
        std::string reason;
        bool kept;
    } cases[] = {
        {[&] { std::filesystem::remove(file); }, "セーブデータがありません", false},
        {[&] { host::writeFile(file, Bytes(50, 7)); }, spoilt, true},
        {[&] { SaveRecord(0, false).Write(Bytes(50, 7)); }, spoilt, true},
    };
    for (const auto& c : cases) {
        SaveAVillage();
        c.spoil();
        Press({Key::Return, Key::Return, Key::Return});
        ASSERT_TRUE(TopAs<DialogWindow>());
        EXPECT_EQ(TopAs<DialogWindow>()->GetText(), "ロードに失敗しました<br>" + c.reason);
        // Return closes the message; the rest is the usual way to deletion, which must work
        // without a readable save.
        Press({Key::Return, Key::Return, Key::Up, Key::Return, Key::Left, Key::Return});
        EXPECT_EQ(Top(), A::FORMID_TITLE);
        EXPECT_TRUE(SaveRecord(0, false).IsEmpty());
        // Removing gives true only if the file was there, so this checks for the kept copy and
        // clears it away for the next case.
        EXPECT_EQ(std::filesystem::remove(file.string() + ".bad"), c.kept);
    }
}

TEST_F(SlotsTest, ANameFollowsItsSourceUntilOneIsTyped) {
    // Made while nobody can be taken along: three rows. With two characters to choose from there
    // are five, and 60 more in height.
    const NewGameWindow plain;
    EXPECT_EQ(plain.GetRowCount(), 3);
    EXPECT_EQ(plain.GetHeight(), 116);
    EXPECT_EQ(plain.source_, -1);

    for (int chara : {20, 21}) game->takeCharas_[chara] = true;
    game->SaveTakeData();
    // The new start makes the title read the characters from storage instead of from memory.
    ASSERT_EQ(Start(), A::FORMID_TITLE);
    Press({Key::Return, Key::Return});
    const Ref<NewGameWindow> window = TopAs<NewGameWindow>();
    EXPECT_EQ(window->GetRowCount(), 5);
    EXPECT_EQ(window->GetHeight(), 176);
    // Up goes round from row 0 to 4 and then to 3, the source. Of characters 20 and 21 the list
    // offers, Down takes the second.
    Press({Key::Up, Key::Up, Key::Return, Key::Down, Key::Return});
    EXPECT_EQ(window->source_, 21);
    EXPECT_EQ(window->villagerName_, game->characters_[21]->name_);

    TestScreen().say("ごん太");
    // Types a name in the row above, then returns to the source and picks character 20. The typed
    // name must survive that change.
    Press({Key::Up, Key::Return, Key::Down, Key::Return, Key::Up, Key::Return});
    EXPECT_EQ(window->source_, 20);
    Press({Key::Down, Key::Return});
    ASSERT_TRUE(InVillage());
    EXPECT_EQ(game->save_->strs[A::SAVES_CHARA_NAME], "ごん太\b");
    EXPECT_EQ(game->save_->ints[A::SAVEI_TAKE_CHARA], 20);
}

TEST_F(SlotsTest, TheCameraKeepsTheForemostWalkerInTheMiddle) {
    const TitleLandscape& landscape = TopAs<TitleForm>()->GetLandscape();
    ASSERT_EQ(landscape.GetWalkers().Size(), 3);
    Frames(30);
    EXPECT_EQ(landscape.GetCamera(), 0);
    Frames(50);
    EXPECT_GT(landscape.GetCamera(), 100);
    // The foremost walker is the one at index 1, and 120 is his distance from the left edge once
    // the camera follows him.
    EXPECT_EQ(TruncInt(landscape.GetWalkers().ElementAt(1)->x_), landscape.GetCamera() + 120);
}

TEST_F(SlotsTest, TheManualGoesRound) {
    const Ref<SubForm> manual = OpenManual();
    Frames(2);
    Press({Key::Left});
    // Left from page 0 leads to the last page, and Right from there to page 0 again.
    EXPECT_EQ(manual->page_, game->manualTexts_.Length() - 1);
    Press({Key::Right});
    EXPECT_EQ(manual->page_, 0);
    Press({Key::Return});
    EXPECT_EQ(Top(), A::FORMID_TITLE);
}

TEST_F(SlotsTest, ADevelopersTapOnTheHashKeyLoadsEverythingAnew) {
    // Any value but 0 would do; it has to be 0 again after loading, which shows that the reload
    // went through.
    game->sysSave_->ints[A::SYSSAVEI_DLCNT] = 3;
    running->Press(Key::Hash);
    EXPECT_EQ(Top(), A::FORMID_TITLE);
    Config::DEBUG_CMD_DEV = true;
    running->Press(Key::Hash);
    // Switched off directly after the press, as the static flag would otherwise last into other
    // tests.
    Config::DEBUG_CMD_DEV = false;
    EXPECT_EQ(Top(), A::FORMID_BOOT);
    EXPECT_EQ(Wait(), A::FORMID_TITLE);
    EXPECT_EQ(game->sysSave_->ints[A::SYSSAVEI_DLCNT], 0);
}

}  // namespace
}  // namespace vadrin
