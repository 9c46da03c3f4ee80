// Villagers at work and visitors at the counter, on a small map.
#include "game/village/people/work.h"

#include <gtest/gtest.h>

#include "game/village/people/production.h"
#include "game/village/people/villager.h"
#include "tests/game/village/people/hamlet.h"

namespace vadrin {
namespace {

constexpr int FOOD = AppData::ITEM_FOOD, WOOD = AppData::ITEM_WOOD, DUMPLINGS = Hamlet::DUMPLINGS;

// ---- Visitors

/// Of one visitor, until he has gone.
std::vector<Purchases::Receipt> Receipts(Hamlet& h, int xi) {
    // The reference is kept and asked for its location even after the visitor has reached
    // STATE_REMOVED, so one call follows him from his arrival to the street.
    Human& visitor = h.Visitor(xi);
    // The log is copied once he turns to leave, when his shopping is over but he is still in the
    // game. An empty result means that he left without buying.
    h.Until([&] { return visitor.Check(Human::FLAG_EXIT); });
    const std::vector receipts(visitor.purchases_.buyLog_.begin(),
                               visitor.purchases_.buyLog_.end());
    h.UntilState(visitor, Human::STATE_REMOVED);
    EXPECT_EQ(visitor.GetLocation(), (Place{0, Hamlet::STREET}));
    return receipts;
}

// Both sums are 2 above the bare price: two pieces at 11 make 22 and bring 24, three make 33 and
// bring 35.
TEST(Visitors, APopularShopSellsTwoPiecesAndOneTimeInFiveThree) {
    Hamlet h;
    Building& shop = h.Shop(1, 0);
    ASSERT_EQ(shop.GetSpec(ChipModel::SPEC_VALUE), 10);
    h.game.itemData_[DUMPLINGS]->price_ = 11;
    const int64_t before = h.Money();
    // Keyed by pieces and money together. A sale of any other size or sum lands under a key of its
    // own, and the two counts below then no longer add up to 200.
    std::map<std::pair<int, int>, int> sales;
    for (int i = 0; i < 200; ++i) {
        // Filled up for each visitor, so that stock never limits how many pieces he takes.
        shop.stock_[DUMPLINGS] = 10;
        for (const auto& receipt : Receipts(h, 1)) ++sales[{receipt.count, receipt.money}];
    }
    const int two = sales[{2, 24}], three = sales[{3, 35}];
    EXPECT_EQ(two + three, 200);
    // One in five of 200 is 40. The standard deviation is about 5.7, so 15 leaves room for more
    // than two and a half of them.
    EXPECT_NEAR(three, 40, 15);
    EXPECT_EQ(h.Money() - before, two * 24 + three * 35);
    EXPECT_EQ(shop.thisMonthProfit_, h.Money() - before);
    EXPECT_EQ(shop.GetVisitorNum(), 200);
}

TEST(Visitors, AMinerSellsOnlyWhenAllowedAndNoSaleBringsLessThanTen) {
    constexpr int ORE = AppData::ITEM_IRON;
    Hamlet h;
    h.Build(AppData::CHIP_MINING, 3, 3).AddStock(ORE, 1);
    h.game.itemData_[ORE]->price_ = 4;
    // A reference into the save, so that the same hut and the same piece of ore are tried first
    // with sales forbidden and then with sales allowed.
    int& policy = h.game.save_->ints[AppData::SAVEI_POLICY_FOODS + ORE];
    policy = 0;
    EXPECT_TRUE(Receipts(h, 1).empty());
    policy = 1;
    // At a price of 4 the single piece would bring 4, but the receipt shows the floor of 10. It
    // also shows that the first visitor left the ore where it was.
    EXPECT_EQ(Receipts(h, 1), (std::vector<Purchases::Receipt>{{ORE, 1, 10}}));
}

TEST(Visitors, SeeForThemselvesThatAShopIsSoldOut) {
    Hamlet h;
    Building& shop = h.Shop(4, 0);
    Human& visitor = h.Visitor();
    visitor.exitGate_ = 5;  // a gate that is no more
    h.Until([&] { return shop.fukidashiNo_ == AppData::FUKIDASHI_SINAGIRE; });
    EXPECT_EQ(h.game.save_->ints[AppData::SAVEI_SINAGIRE_COUNT], 1);
    h.UntilState(visitor, Human::STATE_REMOVED);
    // He still leaves by the end of the street at column 0, although his exit gate was set to 5.
    EXPECT_EQ(visitor.GetLocation(), (Place{0, Hamlet::STREET}));
}

TEST(Visitors, ChooseByStockAndTasteNotByDistance) {
    Hamlet h;
    Building &poor = h.Shop(2, 1), &rich = h.Shop(11, 10);  // weights 1500 and 6000
    int atRich = 0;
    for (int i = 0; i < 300; ++i) {
        Human& visitor = h.Visitor();
        // One call is enough for him to pick a shop. He is removed again before the next one
        // comes, so that no queue sways the choice.
        visitor.Control();
        ASSERT_TRUE(visitor.visit_ == &poor || visitor.visit_ == &rich);
        atRich += visitor.visit_ == &rich;
        h.game.RemoveHuman(&visitor);
    }
    // The rich shop has 6000 of 7500 in weight, which is four in five, so 240 of 300 are expected.
    // The margin of 25 is more than three standard deviations.
    EXPECT_NEAR(atRich, 240, 25);
    // Points are left from the last choice that was made. Taste doubles the 6000 to 12000, but
    // does so for both shops, so the odds stay four to one.
    EXPECT_EQ(rich.points_, 2 * 6000);  // this visitor likes tea houses
}

TEST(Visitors, AreServedOneAtATimeInTheirOrderAndTheLineClosesUp) {
    Hamlet h;
    h.Shop(6, 10);
    std::vector<Human*> line, served;
    for (int xi : {5, 4, 3, 2}) line.push_back(&h.Visitor(xi));
    // Waits until the last of the four has the fourth place in the line, counted from 0. Only then
    // does the order in which they are served say anything.
    h.Until([&] { return line[3]->line_.queueIndex_ == 3; });
    // The condition does the observing: it runs again and again until all have gone, and notes who
    // is inside each time.
    h.Until([&] {
        int inside = 0;
        for (Human* visitor : line) {
            if (visitor->state_ != Human::STATE_VISIT) continue;
            ++inside;
            // A visit lasts many ticks, so a visitor is noted only when he differs from the one
            // before. Somebody who came in a second time after another would be noted twice and
            // spoil the comparison.
            if (served.empty() || served.back() != visitor) served.push_back(visitor);
        }
        EXPECT_LE(inside, 1);
        return h.game.allHumans_.IsEmpty();
    });
    EXPECT_EQ(served, line);
}

TEST(Errands, AreGivenUpWhenTheBuildingHasBecomeAnother) {
    Hamlet h;
    Building& shop = h.Shop(9, 0);
    Human& carrier = h.Resident(2);
    carrier.cargo_.Pick(DUMPLINGS, 3);
    // Long enough for him to be on his errand, yet too short to deliver. The two assertions below
    // make sure of both before the shop is replaced.
    h.Tick(20);
    ASSERT_EQ(carrier.line_.queueType_, Human::QUEUETYPE_PUT);
    ASSERT_EQ(shop.GetStockTotal(), 0);
    Building& field = h.Build(plain::FIELD, 9, Hamlet::STREET - 1);
    h.UntilState(carrier, Human::STATE_HOME);
    EXPECT_EQ(field.GetStockTotal(), 0);
    // The goods are gone with the errand: neither does the field get them nor does he keep them.
    EXPECT_TRUE(carrier.cargo_.IsEmpty());
}

TEST(Errands, GoodsAreNotBroughtToAShopThatSellsSomethingElse) {
    Hamlet h;
    h.Shop(3, 0).saleItem_ = DUMPLINGS + 1;
    Building& taker = h.Shop(8, 8);
    Human& carrier = h.Resident(2);
    carrier.cargo_.Pick(DUMPLINGS, 3);
    // With so little power he soon gives up holding goods that nobody takes, and the test stays
    // short.
    carrier.power_ = 4;
    h.UntilState(carrier, Human::STATE_HOME);  // tired of waiting with the third
    // The taker had 8 and has room for 10 in all, so two of the three pieces go in. The nearer
    // shop sells something else and is passed by.
    EXPECT_EQ(taker.GetStockTotal(), 10);
}

// ---- Villagers

TEST(Villagers, EveryUnitIsAccountedForFromTheFieldToTheVisitor) {
    // After every tick, each unit of food and each finished piece must be found in exactly one
    // place: in stock, in somebody's hands, dropped, used up or sold.
    Hamlet h;
    Building &field = h.Build(plain::FIELD, 3, 3), &factory = h.Build(plain::WORKSHOP, 5, 3);
    Building& shop = h.Shop(8, 0);
    const std::array villagers{&h.Resident(3), &h.Resident(6)};
    // Keeps food from being sold at the field, since the balance of food below has no term for
    // sales.
    h.game.save_->ints[AppData::SAVEI_POLICY_FOODS] = 0;
    const ItemData& goods = *h.game.itemData_[DUMPLINGS];
    const int64_t moneyBefore = h.Money();

    int grown = 0;
    std::map<int, int> dropped;
    for (int tick = 0; tick < 8000; ++tick) {
        if (tick % 300 == 0) h.Visitor();
        // Growth and cargo are noted before the tick, because the tick may reset the one and empty
        // the other.
        const int growth = field.productTime_;
        const std::array cargo{villagers[0]->cargo_, villagers[1]->cargo_};
        h.Tick();
        // Progress that has fallen back means that one unit was finished in this tick.
        grown += field.productTime_ < growth;

        std::map<int, int> carried;
        for (size_t i = 0; i < villagers.size(); ++i) {
            for (int item : {FOOD, DUMPLINGS}) {
                // Cargo carried home is lost there. On later ticks at home the copy taken
                // beforehand is already empty, so the loss is counted once.
                carried[item] += villagers[i]->cargo_.GetPick(item);
                if (villagers[i]->state_ == Human::STATE_HOME)
                    dropped[item] += cargo[i].GetPick(item);
            }
        }
        // Until he pays, the goods in a visitor's hands count as carried. From then on they are
        // part of goodsSales_, and counting them here too would count them twice.
        for (Ptr<Human> visitor : h.game.humans_[Human::TYPE_TRAVELER]) {
            if (visitor->purchases_.buyLog_.IsEmpty())
                carried[DUMPLINGS] += visitor->cargo_.GetPickTotal();
        }
        // Each finished piece has used one unit of food, and a piece being made has taken its unit
        // already.
        const int usedUp = goods.goodsMakes_ + (factory.productTime_ > 0);
        ASSERT_EQ(grown, field.stock_[FOOD] + factory.stock_[FOOD] + carried[FOOD] + dropped[FOOD] +
                             usedUp)
            << "tick " << tick;
        ASSERT_EQ(goods.goodsMakes_, factory.stock_[DUMPLINGS] + shop.stock_[DUMPLINGS] +
                                         carried[DUMPLINGS] + dropped[DUMPLINGS] +
                                         goods.goodsSales_)
            << "tick " << tick;
    }
    // The balances would also hold if nobody did anything, so there must have been real trade.
    EXPECT_GT(goods.goodsSales_, 10);
    EXPECT_EQ(h.Money() - moneyBefore, shop.thisMonthProfit_);
    RecordProperty("grown", grown);
    RecordProperty("sold", goods.goodsSales_);
}

TEST(Villagers, MakeWhatTheShopsLackAndHaveMaterialsFor) {
    Hamlet h;
    Building& factory = h.Build(plain::WORKSHOP, 5, 3);
    h.Shop(6, 8);
    h.Shop(9, 0).saleItem_ = DUMPLINGS + 1;
    // Both shops have room, but without any food in reach there is nothing to make.
    EXPECT_EQ(ChoiceProductItem(&factory), -1);
    h.Build(plain::FIELD, 3, 3).AddStock(FOOD, 5);
    EXPECT_EQ(ChoiceProductItem(&factory), DUMPLINGS + 1);  // though its shop is further away
    factory.AddStock(DUMPLINGS, 2);
    EXPECT_EQ(ChoiceProductItem(&factory), DUMPLINGS);  // what is finished comes first
}

TEST(Villagers, LookRoundOnceInAWorkshopWithoutMaterialsAndLeaveIt) {
    Hamlet h;
    Building &field = h.Build(plain::FIELD, 3, 3), &factory = h.Build(plain::WORKSHOP, 5, 3);
    h.Shop(8, 0);
    Human& worker = h.Resident(5);
    // Product and workplace are set by hand, since his own choice would not send him to a workshop
    // without materials.
    factory.SetProductItem(DUMPLINGS);
    worker.SetWorkshop(&factory);
    h.Until([&] { return worker.script_.GetFirstScript(Human::SCR_HEAD) != nullptr; });
    h.Until([&] { return worker.workshop_ == &field; });
    EXPECT_FALSE(factory.human_);
}

TEST(Villagers, ATiredFarmerEndsTheStrokeSighsAndSleeps) {
    Hamlet h;
    Building& field = h.Build(plain::FIELD, 3, 3);
    Human& farmer = h.Resident(3);
    h.UntilState(farmer, Human::STATE_WORKSHOP);
    // Catches him in the middle of a stroke, so that his power runs out while the work is under
    // way.
    h.Until([&] { return h.game.GetBodyFrame(AppData::RESBODY_FARM1, farmer.frame_) == 1; });
    farmer.power_ = 0;
    // Until returns the ticks that it took. More than one means that he finished the stroke first.
    EXPECT_GT(h.Until([&] { return !field.human_; }), 1);
    EXPECT_EQ(farmer.fukidashiNo_, AppData::FUKIDASHI_FOO);
    h.UntilState(farmer, Human::STATE_HOME);
    // GetHeal is in hundredths of power per tick: a maximum of 50 and a heal of 20 would give 250
    // ticks. The margin of 20 covers the walk back to the field.
    const int sleep = farmer.GetPowerMax() * 100 / farmer.house_->GetHeal();
    EXPECT_NEAR(h.Until([&] { return field.human_ == &farmer; }), sleep, 20);
}

TEST(Villagers, ACutOutlastsTheTiredWoodcutterAndAFullHutEndsTheWork) {
    Hamlet h;
    Building &hut = h.Build(plain::WOODCUTTER, 5, 3), &near = h.Build(plain::TREE, 7, 3);
    Building& far = h.Build(plain::TREE, 12, 1);
    Human& cutter = h.Resident(4);
    // The far tree is half cut already, which has to outweigh its greater distance from the hut.
    far.param_[Building::WOODPARAM_LOGGING] = far.model_->GetLoggingTime() / 2;
    h.UntilState(cutter, Human::STATE_LOGGING);
    ASSERT_EQ(cutter.GetBuilding(), &far);  // begun, and so better than the near one
    h.Tick(20);
    cutter.power_ = 0;
    h.UntilState(cutter, Human::STATE_HOME);
    // His strokes have been added to the half that was there, and remain in the tree while he
    // sleeps.
    EXPECT_GT(far.param_[Building::WOODPARAM_LOGGING], far.model_->GetLoggingTime() / 2);

    // Room for just three more logs, so the yield of the tree cannot all be brought in.
    hut.AddStock(WOOD, hut.GetStockMax() - 3);
    h.Until([&] { return hut.GetStockSpace() == 0 && !hut.human_; });
    // Three logs went into the hut, and the rest still lies where the tree stood.
    EXPECT_EQ(GetYield(far), far.model_->data_[1] - 3);
    EXPECT_TRUE(far.IsConstructing());
    EXPECT_FALSE(near.IsConstructing());
}

TEST(Villagers, AMinerWhoTiresAtTheLastStrokeBringsTheOreIn) {
    Hamlet h;
    Building &hut = h.Build(AppData::CHIP_MINING, 5, 3),
             &mine = h.Build(AppData::CHIP_MINE00, 8, 3);
    Human& miner = h.Resident(4);
    // The cut is complete at this moment, but the ore has not been brought in. Taking his power
    // now tests exactly that gap.
    h.Until(
        [&] { return mine.param_[Building::MINEPARAM_MINING] == mine.model_->GetMiningTime(); });
    miner.power_ = 0;
    h.UntilState(miner, Human::STATE_HOME);
    EXPECT_EQ(hut.stock_[AppData::ITEM_IRON], mine.model_->data_[1]);
}

TEST(Villagers, TheHomelessComplainLeaveTheRiverAndShareNoHouse) {
    Hamlet h;
    Human &first = h.Villager(2), &second = h.Villager(3);
    // The complaint comes on the 41st tick, so at 40 there must be no bubble yet.
    h.Tick(40);
    EXPECT_EQ(first.fukidashiNo_, -1);
    h.Tick();
    EXPECT_EQ(first.fukidashiNo_, AppData::FUKIDASHI_IEGANAI);

    h.game.eventNum_[AppData::EVENT_FIRST_HOUSE] = 0;
    h.Build(plain::HOUSE, 11, 5);
    Building& near = h.Build(plain::HOUSE, 4, 5);
    h.Until([&] { return second.house_ != nullptr; });
    EXPECT_EQ(second.house_, &near);  // the newest decides first
    ASSERT_TRUE(first.house_);
    EXPECT_NE(first.house_, &near);
    EXPECT_NE(second.script_.SearchScript(Human::SCR_EVENT), -1);
    EXPECT_EQ(first.script_.SearchScript(Human::SCR_EVENT), -1);
    h.game.RemoveHuman(&second);

    // Columns 0 to 2 are river and 3 to 4 grass. From (1, 2) the camp is therefore the first dry
    // cell of the same row, (3, 2), and a place off the map has no camp.
    const Bytes file =
        plain::MapFileOf(5, 5, [](int xi, int) { return xi < 3 ? plain::RIVER : plain::GRASS; });
    // This replaces the map of the game, so nothing that needs the hamlet can follow.
    const Map& brook = plain::Lay(file);
    EXPECT_EQ(GetCamp(brook, 1, 2), brook.GetCell(3, 2));
    EXPECT_FALSE(GetCamp(brook, -1, 2));
}

}  // namespace
}  // namespace vadrin
