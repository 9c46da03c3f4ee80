// The menus: what they offer, where they lead, and how they fit the view.
#include "game/menus/menu/menu.h"

#include <random>

#include "framework/core/config.h"
#include "game/screen/game_form.h"
#include "game/state/app/form_manager.h"
#include "game/state/saves/save_record.h"
#include "game/surface/game_view.h"
#include "host/desktop/machine.h"
#include "tests/game/menus/village_windows.h"

namespace vadrin {
namespace {

// The main menu is made once for a test and only opened again by OpenMain, so its cursor outlives
// each closing. Choose goes by the id of an entry and works on whatever menu is on top, so calls
// in a row lead through the submenus.
class MenuTest : public VillageWindows {
protected:
    void OpenEverything() { game.On(AppData::FLAG_SHOP | AppData::FLAG_LAB | AppData::FLAG_MAP); }
    Ref<Menu> OpenMain() { return Show(Open(main)).As<Menu>(); }

    /// Moves the cursor of the menu on top to that entry and presses the key.
    void Choose(int id, Key key = SELECT) {
        const Ref<Menu> menu = Top().As<Menu>();
        const auto entry = std::ranges::find(menu->GetEntries(), id, &Menu::Entry::id);
        // This leaves only Choose and not the test that called it, which runs on after the
        // failure.
        ASSERT_NE(entry, menu->GetEntries().end()) << id;
        // The cursor is set directly, so tests don't depend on where an entry stands, which shifts
        // as the menu grows.
        menu->select_ = static_cast<int>(entry - menu->GetEntries().begin());
        Press({key});
    }

    const Ref<SubForm> main = MakeMainMenu();
};

TEST_F(MenuTest, GrowsWithTheVillageAndOpensWhereItWasLeft) {
    EXPECT_EQ(OpenMain()->GetEntries().Size(), 4);
    // Two steps up from entry 0 go round to 3 and then to 2, and Left closes the menu. The cursor
    // is found at 2 when it opens again.
    Press({Key::Up, Key::Up, Key::Left});
    EXPECT_EQ(TopType(), NO_WINDOW);
    // The laboratory's flag alone adds no entry; only together with the others does the menu grow
    // from four to seven.
    game.On(AppData::FLAG_LAB);
    EXPECT_EQ(OpenMain()->GetEntries().Size(), 4) << "no laboratory before the merchant";
    EXPECT_EQ(main->select_, 2);
    Press({BACK});
    OpenEverything();
    EXPECT_EQ(OpenMain()->GetEntries().Size(), 7);
}

TEST_F(MenuTest, EveryEntryLeadsToItsWindowAndTheMenusGo) {
    OpenEverything();
    const struct {
        std::vector<int> entries;
        int window;
    } cases[] = {
        {{Menu::MENU_BUILD}, SubForm::TYPE_BUILD},
        {{Menu::MENU_LAB}, SubForm::TYPE_LABORATORY},
        {{Menu::MENU_GENERAL}, SubForm::TYPE_SOLDIER_POWERUP},
        {{Menu::MENU_INFO, Menu::MENU_MATERIAL}, SubForm::TYPE_MATERIAL},
        {{Menu::MENU_INFO, Menu::MENU_FACILITY_LIST}, SubForm::TYPE_FACILITY_GROUP_LIST},
        {{Menu::MENU_INFO, Menu::MENU_VILLAGE}, SubForm::TYPE_VILLAGE},
        {{Menu::MENU_INFO, Menu::MENU_REPORT}, SubForm::TYPE_REPORT},
        {{Menu::MENU_SYSTEM, Menu::MENU_CONFIG}, SubForm::TYPE_CONFIG},
    };
    for (const auto& c : cases) {
        OpenMain();
        // Right opens an entry just as SELECT does.
        for (int id : c.entries) Choose(id, Key::Right);
        EXPECT_EQ(TopType(), c.window);
        // The game form and the window: the menus on the way have closed, so a single BACK leads
        // out to the village.
        EXPECT_EQ(CountForms(), 2);
        Press({BACK});
        ASSERT_EQ(TopType(), NO_WINDOW) << c.window;
    }
}

TEST_F(MenuTest, TheLeftKeySavesAsTheEntryDoes) {
    for (const bool byKey : {true, false}) {
        // Each round saves a different sum, so the second can't pass on what the first one wrote.
        Money() += 1000;
        OpenMain();
        if (byKey) {
            Press({SOFT_LEFT});
        } else {
            Choose(Menu::MENU_SYSTEM);
            Choose(Menu::MENU_SAVE);
        }
        EXPECT_EQ(TopType(), SubForm::TYPE_SAVE);
        Press({SELECT});
        ASSERT_EQ(TopType(), NO_WINDOW);
        // Read back from the first slot, which shows that the save was written there and not just
        // confirmed.
        EXPECT_EQ(SaveRecord(0, false).GetSummary().money, Money());
    }
}

TEST_F(MenuTest, DisabledEntriesOpenNothing) {
    // With nobody left to be found there is no one to employ, which disables that entry; choosing
    // it leaves the menu of people on top.
    for (Character& chara : game.characters_) {
        if (chara.state_ == Character::STATE_FINDED) chara.state_ = Character::STATE_UNFINDED;
    }
    OpenMain();
    Choose(Menu::MENU_PERSON);
    Choose(Menu::MENU_EMPLOY);
    EXPECT_EQ(TopType(), SubForm::TYPE_PERSON_MENU);
    Press({BACK});
    Choose(Menu::MENU_INFO);
    Choose(Menu::MENU_ANIMAL);
    // This entry ends differently from the one above: the menus are gone too, and no window stays
    // in their place.
    EXPECT_EQ(TopType(), NO_WINDOW);
}

TEST_F(MenuTest, ARunningResearchIsToldInPlaceOfTheLaboratory) {
    OpenEverything();
    // A long research is picked, so that it is still running when the menu asks. If several match,
    // the last one stays.
    for (const ItemData& item : game.itemData_) {
        if (item.labTimeMax_ > 1000) Saved(AppData::SAVEI_RESEARCH_ITEM) = item.id_;
    }
    OpenMain();
    Choose(Menu::MENU_LAB);
    EXPECT_EQ(game.eventNum_[AppData::EVENT_RESEARCH_NOW], 2);
    EXPECT_EQ(TopType(), SubForm::TYPE_TALK);
    EXPECT_EQ(CountForms(), 2);
}

TEST_F(MenuTest, TouchesOpenSwitchAndClose) {
    OpenEverything();
    OpenMain();
    // Entry 6 is the last of the seven, so its submenu would start low and has to move up to fit.
    Tap(GameView::ID_MAINMENU, GameView::VALUE_SELECT | 6);
    ASSERT_EQ(TopType(), SubForm::TYPE_SYSTEM_MENU);
    const Ptr<TouchComponent> last =
        GameView::GetInstance()->GetComponent(GameView::ID_SUBMENU, GameView::VALUE_SELECT | 4);
    EXPECT_LT(last->y + 25, GameView::GetInstance()->GetGameHeight()) << "pulled up into the view";
    // With a submenu open, a tap on the main menu only closes it and moves the cursor to entry 1.
    // It takes a second tap to open that entry.
    Tap(GameView::ID_MAINMENU, GameView::VALUE_SELECT | 1);
    EXPECT_EQ(std::pair(TopType(), main->select_),
              (std::pair<int, int>(SubForm::TYPE_MAIN_MENU, 1)));
    Tap(GameView::ID_MAINMENU, GameView::VALUE_SELECT | 1);
    EXPECT_EQ(TopType(), SubForm::TYPE_PERSON_MENU);
    // Taps beside the menus close them one at a time, first the submenu and then the main menu.
    for (int below : std::initializer_list<int>{SubForm::TYPE_MAIN_MENU, NO_WINDOW}) {
        village.Tap({225, 215});
        Run(3);
        EXPECT_EQ(TopType(), below);
    }
}

TEST_F(MenuTest, RowsShrinkWhereSevenDontFit) {
    OpenEverything();
    const Ref<Menu> menu = OpenMain();
    const int height = GameView::GetInstance()->GetGameHeight();
    // The menu starts at 25 in a view as high as room. A room of 207 leaves 207 - 25 = 182 below
    // that, enough for seven rows of 25, which take 175, and 7 to spare; with one less the step
    // falls to 23.
    for (const auto& [room, step] : {std::pair{207, 25}, {206, 23}}) {
        menu->y_ = 25 + height - room;  // as much space below it as in a view of that height
        Run(1);
        EXPECT_EQ(menu->GetRowStep(), step);
    }
}

TEST_F(MenuTest, TheSiteOpensOnceAPress) {
    const std::string before = std::exchange(Config::URL_SITE, "http://127.0.0.1/village");
    // Counts how often the address stands in the log. The log keeps growing, so the test compares
    // two counts. Stepping on by one after a hit keeps the search from finding the same place
    // again.
    auto visits = [] {
        const std::string log = TestScreen().log();
        int count = 0;
        for (size_t at = 0; (at = log.find(Config::URL_SITE, at)) != log.npos; ++at) ++count;
        return count;
    };
    const int earlier = visits();
    OpenMain();
    Choose(Menu::MENU_SYSTEM);
    // The key is held down through 30 ticks and must count as one press, not as one for each tick.
    TestScreen().machine().input.key(SOFT_LEFT, true);
    Run(30);
    TestScreen().machine().input.key(SOFT_LEFT, false);
    Run(1);
    EXPECT_EQ(visits() - earlier, 1);
    // The address is shared by the whole program, so it is put back for the tests that follow.
    Config::URL_SITE = before;
}

TEST_F(MenuTest, TheSlotMenuOnlyTellsWhatWasChosen) {
    // Entry 1 has a text and asks before it is taken. The answer starts at no, so Left is needed
    // for yes; SELECT alone returns to the menu, where BACK gives -1. Up from entry 0 goes round
    // to 2.
    const struct {
        std::initializer_list<Key> keys;
        int result;
    } cases[] = {{{SELECT}, 0},
                 {{Key::Down, SELECT, Key::Left, SELECT}, 1},
                 {{Key::Down, SELECT, SELECT, BACK}, -1},
                 {{Key::Up, SELECT}, 2},
                 {{Key::Up, BACK}, -1}};
    for (const auto& c : cases) {
        const Ref<SubForm> menu = Show(OpenSlotMenu(136, 105, {"", "新しい里を作ります", ""}));
        Press(c.keys);
        EXPECT_EQ(TopType(), NO_WINDOW);
        EXPECT_EQ(menu->result_, c.result);
    }
}

TEST_F(MenuTest, SortingTwiceTurnsTheOrderRoundAndMarksFollow) {
    // Both lists are sorted in place. By level 8 and 10 come first, then 7 and 9, which are equal
    // and keep their order; the mark of 7 moves from place 0 to 2 along with it.
    Ints charas = {7, 8, 9, 10};
    Array<bool> marks = {true, false, false, false};
    const int levels[] = {2, 9, 2, 5};
    for (int i = 0; i < 4; ++i) game.characters_[charas[i]]->level_ = levels[i];
    Show(OpenSortMenu(charas, &marks));
    Press({SELECT});
    EXPECT_EQ(charas, (Ints{8, 10, 7, 9}));
    EXPECT_EQ(marks, (Array<bool>{false, false, true, false}));
    Press({SELECT});
    // The other way round is not the list reversed: the equal 7 and 9 still stand in their old
    // order, now at the front.
    EXPECT_EQ(charas, (Ints{7, 9, 10, 8}));
    // A new value to sort by starts with the highest first again, though the level was just sorted
    // upwards.
    Choose(Menu::MENU_SORT_HP);
    EXPECT_TRUE(std::ranges::is_sorted(charas, std::greater(), [&](int id) {
        return game.characters_[id]->GetStatus(Character::STATUS_HP);
    }));
    Press({Key::Right});
    EXPECT_EQ(TopType(), NO_WINDOW);
}

// For a long run: --gtest_shuffle --gtest_repeat=N, which gives each round another seed.
TEST_F(MenuTest, RandomKeysAndTouchesAlwaysLeaveAWayBack) {
    // Down and SELECT stand here twice and so come up twice as often, which leads the walk deeper
    // into the windows.
    constexpr Key KEYS[] = {Key::Up, Key::Down, Key::Down, Key::Left, Key::Right,
                            SELECT,  SELECT,    SOFT_LEFT, BACK};
    // Without shuffling the seed is fixed and a failure comes back on the next run.
    std::mt19937 chance(GTEST_FLAG_GET(shuffle) ? testing::UnitTest::GetInstance()->random_seed()
                                                : 1);
    auto draw = [&chance](size_t choices) { return static_cast<int>(chance() % choices); };
    OpenEverything();
    for (LordData& lord : game.lordData_) {
        if (lord.type_ == LordData::TYPE_DAIMYO)
            lord.state_ = std::max(lord.state_, LordData::STATE_FINDED);
    }
    Money() = 50000;
    const size_t logged = TestScreen().log().size();  // what a picture throws is only logged
    for (int model : {AppData::CHIP_TEA_HOUSE, AppData::CHIP_FACTORY}) Build(model);
    Building& shop = Build(AppData::CHIP_TEA_HOUSE);
    for (int visit = 0; visit < 10; ++visit) {
        for (int event = 0; event < 25; ++event) {
            // The question whether to end the game is turned down, since a random key might say
            // yes and end the walk.
            if (Says("ゲームを終了します")) Press({BACK});
            // With nothing open, the next window is picked: one time in eight the shop, one in
            // eight a lord, otherwise the main menu at any of its seven entries.
            if (CountForms() == 1) {
                game.frmGame_->ChangeState(GameForm::STATE_MAIN);
                main->select_ = draw(7);
                const int way = draw(8);
                way == 0 ? OpenFacility(*shop.mapchip_) : way == 1 ? OpenLord({}, 0) : Open(main);
            }
            draw(3) == 0 ? village.Tap({draw(240), draw(240)})
                         : village.Press(KEYS[draw(std::size(KEYS))]);
        }
        // The way back uses only what the right key's label tells a player: BACK where it says so,
        // SELECT elsewhere. A window that can't be left in 300 presses fails the visit.
        for (int presses = 0; CountForms() > 1 && presses < 300; ++presses) {
            Press({Canvas::GetInstance()->GetSoftLabelR() == "戻る" ? BACK : SELECT});
        }
        ASSERT_EQ(CountForms(), 1) << TopType();
    }
    EXPECT_EQ(village.ErrorLog(), "");
    // The search starts where the log ended before the walk, so older entries don't count.
    EXPECT_EQ(TestScreen().log().find("Exception", logged), std::string::npos)
        << TestScreen().log();
}

}  // namespace
}  // namespace vadrin
