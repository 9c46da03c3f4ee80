// The windows of people, with a player's keys and fingers.
#include <random>
#include <set>

#include "game/menus/people/animal_window.h"
#include "game/menus/people/equip_window.h"
#include "game/menus/people/people_window.h"
#include "game/menus/people/shop_window.h"
#include "game/menus/people/training_window.h"
#include "game/village/wares.h"
#include "tests/game/menus/village_windows.h"

namespace vadrin {
namespace {

constexpr int BAMBOO_BLADE = 4, POT_HELMET = 24, MAMES_LEASH = 44, KURIS_REINS = 45;

// Helpers that bring the village to a known state and reach people and items by id. They return
// references into the game's own tables, so a test can change a value directly and the windows see
// it.
class PeopleWindows : public VillageWindows {
protected:
    /// Until there are so many villagers.
    Ints Gather(int count) {
        // Those already in the village count too, and the length is asked anew for each candidate.
        // The list can be shorter than count when candidates run out, and Gather(100) uses that to
        // bring in everybody.
        for (Character& chara : game.characters_) {
            if (chara.type_ != Character::TYPE_VILLAGER || chara.CheckVillage()) continue;
            if (ListVillagers().Length() < count)
                game.frmGame_->AppearNewVillager(chara, true, false);
        }
        return ListVillagers();
    }
    Character& Chara(int id) const { return *game.characters_[id]; }
    Character& First() const { return Chara(ListVillagers()[0]); }
    ItemData& Item(int id) const { return *game.itemData_[id]; }

    /// The store is open and knows of all equipment.
    void ResearchEverything() {
        game.On(AppData::FLAG_SHOP);
        for (ItemData& item : game.itemData_) {
            if (item.CheckEquip()) item.state_ = ItemData::STATE_COMPLETE;
        }
    }
    /// A key for the window alone, without the time that pictures take.
    void Hit(SubForm& window, int key) {
        // Clicks, makes the click count, lets the window act on it, and settles the keys once more
        // so the press is over before the next Hit.
        Canvas& canvas = *Canvas::GetInstance();
        canvas.KeyClick(key);
        canvas.DecideKeyState();
        window.Update();
        canvas.DecideKeyState();
    }
};

// ---- The list

TEST_F(PeopleWindows, TheListHasThoseAtWarButNoAnimalsAndSortsBothWays) {
    const Ints all = Gather(5);
    // Levels 2, 7, 2, 9, 7 hold two pairs of equals, which shows that equals keep their order:
    // downwards rows 3, 1, 4, 0, 2 and upwards 0, 2, 1, 4, 3, which is not simply the reverse.
    for (int row = 0; row < 5; ++row) Chara(all[row]).level_ = Ints{2, 7, 2, 9, 7}[row];
    Chara(all[1]).ChangeState(Character::STATE_WAR);
    Chara(GetAnimalOf(Item(MAMES_LEASH))).ChangeState(Character::STATE_VILLAGE);
    const auto list = Show(OpenPeople(PeopleFor::STATUS)).As<PeopleWindow>();
    EXPECT_EQ(list->GetRows(), all);
    Press({SOFT_LEFT});
    Run(3);
    Press({SELECT});
    EXPECT_EQ(list->GetRows(), (Ints{all[3], all[1], all[4], all[0], all[2]}));
    Press({SELECT});
    EXPECT_EQ(list->GetRows(), (Ints{all[0], all[2], all[1], all[4], all[3]}));

    Ints sorted = all;
    // Rows 1 and 3 get 500 and the others 0, so rows 1 and 3 come first and the equals again stay
    // in order.
    for (int row = 0; row < 5; ++row) Chara(all[row]).status_[Character::STATUS_HP] = row % 2 * 500;
    SortCharaList(sorted, Character::STATUS_HP, false);
    EXPECT_EQ(sorted, (Ints{all[1], all[3], all[0], all[2], all[4]}));
}

TEST_F(PeopleWindows, TheCursorFollowsWhatWasPagedToInTheWindowsAbove) {
    Gather(10);
    const auto list = Show(OpenPeople(PeopleFor::EQUIPMENT)).As<PeopleWindow>();
    ASSERT_EQ(list->GetPage(), CharaPage::EQUIPCHANGE);
    // Paging twice in the equipment window goes from the weapon to the helmet to the armour, and
    // the list takes over that slot when the window closes.
    Press({SELECT, Key::Right, Key::Right, BACK});
    EXPECT_EQ(list->GetSlot(), Character::EQUIP_ARMOR);
    // The first key reaches the last slot, and the second goes on from there to the next page.
    Press({Key::Right, Key::Right});
    EXPECT_EQ(list->GetPage(), CharaPage::SKILL);
    // Left from the first person goes round to the last of ten, row 9. With seven rows in view,
    // row 3 has to be the first.
    Press({SELECT, Key::Left, BACK});
    EXPECT_EQ(list->select_, 9);
    EXPECT_EQ(list->scrollValue_, 3);
    Press({Key::Left});
    EXPECT_EQ(list->GetSlot(), Character::EQUIP_SPECIAL);

    // The value carries both parts of the touch: the row from bit 8 upwards and the slot below it.
    Tap(GameView::ID_SLIST, GameView::VALUE_SELECT_VALUE1 | 5 << 8 | Character::EQUIP_HELM);
    EXPECT_EQ(list->select_, 5);
    EXPECT_EQ(list->GetSlot(), Character::EQUIP_HELM);
}

TEST_F(PeopleWindows, WhomToTakeOverIsTheSamePersonHoweverTheListIsSorted) {
    const Ints all = Gather(4);
    // Sorting by level brings this person from place 2 to the top, where the last SELECT chooses.
    // The result is still the place in the list that was handed in.
    Chara(all[2]).level_ = 20;
    const Ref<SubForm> list = Show(OpenTakeList(all, 0));
    Press({SOFT_LEFT});
    Run(3);
    Press({SELECT, BACK, SELECT});
    EXPECT_EQ(list->result_, 2);
}

TEST_F(PeopleWindows, FollowingClosesBothWindowsAndSaysWhenThePersonIsAway) {
    const Ptr<Human> human = game.SearchHuman(First().id_);
    Show(OpenPeople(PeopleFor::STATUS));
    Press({SELECT, SOFT_LEFT});
    Run(30);
    EXPECT_EQ(TopType(), NO_WINDOW);
    EXPECT_EQ(village.screen->focus_, human);

    // People at war are still listed but don't walk the map, so the person is also taken off it.
    // The windows close just the same, and a notice says why nobody is followed.
    First().ChangeState(Character::STATE_WAR);
    game.RemoveHuman(human);
    Show(OpenPeople(PeopleFor::STATUS));
    Press({SELECT, SOFT_LEFT});
    Run(2);
    EXPECT_EQ(TopType(), NO_WINDOW);
    EXPECT_EQ(game.notices_.GetPopupMessage(Notices::KEY_NOT_HERE)->text,
              "<co=200,0,0>" + First().name_ + "さんは里にいません</co>");
}

TEST_F(PeopleWindows, WithNobodyToShowAWindowClosesAtOnce) {
    Show(OpenPerson(*game.CreateHuman(Human::TYPE_TRAVELER, 34)));
    EXPECT_EQ(TopType(), NO_WINDOW);
    // Asking for more than there are brings everyone in, so nobody is left to recruit.
    Gather(100);
    Show(OpenRecruits());
    EXPECT_EQ(TopType(), NO_WINDOW);
    Show(OpenAnimals());
    EXPECT_EQ(TopType(), NO_WINDOW);
}

// ---- Training and recruits

TEST_F(PeopleWindows, GainsShrinkTowardsThePersonsLimit) {
    // Sets the value so far below its limit and returns the smallest and largest of 200 gains,
    // enough to meet both ends of the range. At the limit HP still gains 5 but strength nothing,
    // and a value already above its limit gains 0 and is never lowered.
    const auto gains = [this](int status, int belowLimit) {
        First().status_[status] = First().GetStatusMax(status) - belowLimit;
        std::set<int> seen;
        for (int i = 0; i < 200; ++i) seen.insert(First().RollTrainingGain(status));
        return std::pair(*seen.begin(), *seen.rbegin());
    };
    EXPECT_EQ(gains(Character::STATUS_HP, 90), std::pair(17, 26));
    EXPECT_EQ(gains(Character::STATUS_HP, 0), std::pair(5, 5));
    EXPECT_EQ(gains(Character::STATUS_STR, 90), std::pair(3, 5));
    EXPECT_EQ(gains(Character::STATUS_STR, 0), std::pair(0, 0));
    EXPECT_EQ(gains(Character::STATUS_STR, -20), std::pair(0, 0));
}

TEST_F(PeopleWindows, TrainingRaisesTheLevelFirstAndTheValuesOnConfirmation) {
    Character& chara = First();
    chara.level_ = 1;
    const Ints before = chara.status_;
    // Training costs 200 here, so 399 pays for one and leaves 199. The two early keys must neither
    // pay a second time nor close anything.
    Money() = 399;
    Show(OpenPeople(PeopleFor::TRAINING));
    Press({SELECT, SELECT, SELECT, BACK});  // the last two are too early
    EXPECT_EQ(Money(), 199);
    Run(150);
    ASSERT_EQ(TopType(), SubForm::TYPE_LEVELUP);
    EXPECT_EQ(chara.level_, 2);
    // The level counts at once, but the gains are only added when the window that shows them is
    // confirmed.
    EXPECT_EQ(chara.status_, before);
    Press({SELECT});
    EXPECT_GT(chara.status_[Character::STATUS_HP], before[Character::STATUS_HP]);

    Press({SELECT});
    EXPECT_TRUE(Says("お金が足りません"));
    // At the highest level money is no obstacle any more: the first key closes the message and the
    // second must neither train nor cost anything, and the button for touches is gone.
    chara.level_ = Character::MAX_LEVEL;
    Money() = 999999;
    Press({SELECT, SELECT});
    EXPECT_EQ(TopType(), SubForm::TYPE_CHARAINFO);
    EXPECT_FALSE(GameView::GetInstance()->GetComponent(GameView::ID_DLGCMD, 0));
    EXPECT_EQ(Money(), 999999);
}

TEST_F(PeopleWindows, ARecruitIsPaidForOnlyOnYesAndAppears) {
    Ptr<Character> candidate;
    for (Character& chara : game.characters_) {
        if (chara.type_ != Character::TYPE_VILLAGER || chara.CheckVillage()) continue;
        // The first villager outside the village is the only one on offer and the rest are hidden,
        // so the cursor needs no moving. The state is set before candidate is, or the first would
        // be hidden as well.
        chara.state_ = candidate ? Character::STATE_UNFINDED : Character::STATE_FINDED;
        if (!candidate) candidate = &chara;
    }
    candidate->cost_ = 500;  // the first ones in the tables come for nothing
    Money() = candidate->GetCost() + 1;
    Show(OpenRecruits());
    // Right moves the answer to no, so nobody appears. The yes below takes the cost and leaves the
    // one coin that was added to it.
    Press({SELECT, Key::Right, SELECT});
    EXPECT_FALSE(game.SearchHuman(candidate->id_));
    Press({SELECT, SELECT});
    EXPECT_EQ(Money(), 1);
    EXPECT_EQ(Saved(AppData::SAVEI_EMPLOY_COUNT), 1);
    EXPECT_TRUE(game.SearchHuman(candidate->id_));
    // The person walks the map at once but counts as a villager only after a while.
    Run(30);
    EXPECT_TRUE(candidate->CheckVillage());
}

// ---- The store and equipment

TEST_F(PeopleWindows, ATabMaySellOutAndTheLastWareClosesTheStore) {
    // Only two wares are left, of different kinds and a single piece each, so one purchase empties
    // a tab and two empty the store.
    for (ItemData& item : game.itemData_) item.state_ = ItemData::STATE_UNFINDED;
    for (int id : {BAMBOO_BLADE, POT_HELMET}) {
        Item(id).state_ = ItemData::STATE_COMPLETE;
        Item(id).infinitySale_ = false;
        Item(id).saleNum_ = 1;
        Item(id).new_ = true;
    }
    Money() = 10000;
    const auto shop = Show(OpenShop()).As<ShopWindow>();
    Press({Key::Right, SELECT});
    SitThroughStories();
    // The tab that sold out stays open with nothing chosen. Keys pressed there must do no harm,
    // and Left leads on to the helmet.
    EXPECT_FALSE(shop->GetChosen());
    Press({SELECT, Key::Down, Key::Left});
    EXPECT_EQ(shop->GetChosen(), &Item(POT_HELMET));
    Press({Key::Right, Key::Right});
    EXPECT_EQ(shop->GetChosen(), &Item(POT_HELMET));
    // Looking at a ware doesn't take its mark; that goes when the store closes.
    EXPECT_TRUE(Item(POT_HELMET).new_);
    Press({SELECT});
    SitThroughStories();
    EXPECT_EQ(TopType(), NO_WINDOW);
    EXPECT_FALSE(Item(POT_HELMET).new_);
    EXPECT_EQ(village.ErrorLog(), "");

    Show(OpenShop());  // with nothing at all
    Press({SELECT, Key::Right, BACK});
    EXPECT_EQ(TopType(), NO_WINDOW);
}

TEST_F(PeopleWindows, ATouchNamesTheRowOfAListThatHasScrolled) {
    ResearchEverything();
    const auto window =
        Show(Open(MakeRef<EquipWindow>(First(), Character::EQUIP_ARMS))).As<EquipWindow>();
    // Row 12 forces the list to scroll until row 7 is at the top. The touch names the row of the
    // whole list, so 8 is the second one in view and means item 4 + 8 = 12.
    window->select_ = 12;
    Run(2);
    ASSERT_EQ(window->scrollValue_, 7);
    Tap(GameView::ID_SLIST, GameView::VALUE_SELECT | 8);
    EXPECT_EQ(window->GetChosen(), &Item(BAMBOO_BLADE + 8));
}

TEST_F(PeopleWindows, WhatIsMadeForTheOtherSexStaysInStock) {
    ItemData& helmet = Item(POT_HELMET);
    helmet.stock_ = 1;
    // Only the bit for this person's own sex is taken away, so the helmet is in stock and yet
    // can't be worn.
    helmet.equipTerm_ &= ~(First().gender_ == Character::GENDER_MALE ? ItemData::EQUIPTERM_MALE
                                                                     : ItemData::EQUIPTERM_FEMALE);
    Show(Open(MakeRef<EquipWindow>(First(), Character::EQUIP_HELM)));
    Press({SELECT});
    EXPECT_EQ(TopType(), SubForm::TYPE_EQUIP);
    EXPECT_EQ(helmet.stock_, 1);
}

TEST_F(PeopleWindows, PagingThroughTheAnimalsMovesTheCursorToTheirItems) {
    Item(MAMES_LEASH).stock_ = Item(KURIS_REINS).stock_ = 1;
    const auto window =
        Show(Open(MakeRef<EquipWindow>(First(), Character::EQUIP_SPECIAL))).As<EquipWindow>();
    // The left key shows the animal of the first item, Right turns to the next animal, and after
    // BACK the cursor stands on that animal's item.
    Press({SOFT_LEFT, Key::Right, BACK});
    EXPECT_EQ(window->GetChosen(), &Item(KURIS_REINS));
}

/// Wearing, taking off and buying, by whatever keys come to mind.
class Dressing : public PeopleWindows {
protected:
    // Each step opens the equipment of one of four people at one of four slots, moves down up to
    // 19 rows and presses SELECT, which may take off, put on or ask to buy. After it the books
    // must balance: the money is the start less what was spent, and of each item stock and worn
    // together are what was owned.
    void PlayAtRandom(int steps) {
        ResearchEverything();
        const Ints people = Gather(4);
        const int64_t moneyBefore = Money() = 2000000;
        std::map<int, int> owned;
        for (const ItemData& item : game.itemData_) owned[item.id_] = item.stock_ + CountWorn(item);
        const int mames = Item(MAMES_LEASH).saleNum_;

        const Ref<SubForm> floor = Show(OpenPeople(PeopleFor::STATUS));  // the village stands still
        // A fixed seed plays the same steps in each run, so a failure can be repeated.
        std::mt19937 chance(5);
        int64_t spent = 0;
        int takenOff = 0, dearer = 0;
        for (int step = 0; step < steps; ++step) {
            Character& chara = Chara(people[static_cast<int>(chance() % 4)]);
            const auto window = MakeRef<EquipWindow>(chara, static_cast<int>(chance() % 4));
            Open(window);
            Advance();
            for (auto moves = chance() % 20; moves > 0; --moves) Hit(*window, Canvas::KEY_DOWN);
            const ItemData& item = *window->GetChosen();
            // The price and what is worn are noted before the key, since buying raises price_ and
            // the key may empty the slot.
            const int price = item.price_;
            const bool wears = chara.GetEquip(window->page_) == &item;
            Hit(*window, Canvas::KEY_SELECT);
            Advance();
            ASSERT_FALSE(wears && chara.GetEquip(window->page_)) << "it doesn't come off";
            takenOff += wears;
            if (Says(item.name_ + "を")) {
                const bool yes = chance() % 3 != 0;
                // The question is closed with its answer, 0 for yes and 1 for no; two times out of
                // three it is yes. What is bought is worn at once, so the slot holds the item
                // exactly when the answer was yes.
                Top()->Pop(yes ? 0 : 1);
                Advance();
                spent += yes ? price : 0;
                dearer += item.price_ > price;
                owned[item.id_] += yes;
                ASSERT_EQ(chara.GetEquip(window->page_) == &item, yes);
            }
            // Closes whatever the step left open, one window at a time, down to the list that
            // holds the village still.
            for (; Top() != floor; Advance()) Top()->Pop();

            ASSERT_EQ(Money(), moneyBefore - spent);
            // All items are checked after each step, not just the chosen one, because putting
            // something on sends what was worn before back to stock.
            for (const ItemData& each : game.itemData_) {
                ASSERT_EQ(each.stock_ + CountWorn(each), owned[each.id_]) << each.name_;
            }
        }
        // These make sure that the random steps really bought and took off something; otherwise
        // the checks above would prove little.
        EXPECT_GT(spent, 0);
        EXPECT_GT(takenOff, 0);
        EXPECT_GT(dearer, 0) << "what is bought costs more the next time";
        // The leash was bought as often as it was for sale at the start: it sold out, and no more
        // were sold than there were.
        EXPECT_EQ(Item(MAMES_LEASH).buyNum_, mames);
    }

    /// The stack takes what was pushed or popped.
    void Advance() {
        for (int i = 0; i < 2; ++i) village.running->app.frame();
    }
};

// Four hundred steps are enough to sell out the leash, as PlayAtRandom demands.
TEST_F(Dressing, NothingIsLostOrMadeAndEverythingIsPaid) { PlayAtRandom(400); }
// The prefix keeps the long run out of normal ones; --gtest_also_run_disabled_tests includes it.
TEST_F(Dressing, DISABLED_NorInTenThousandSteps) { PlayAtRandom(10000); }

}  // namespace
}  // namespace vadrin
