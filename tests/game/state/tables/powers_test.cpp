// Lords, goods and territories.
#include <gtest/gtest.h>

#include "framework/core/java/input_stream.h"
#include "framework/core/java/output_stream.h"
#include "tests/game/game_host.h"

namespace vadrin {
namespace {

TEST(Lords, CostsOfPower) {
    AppData& game = NewGame();
    LordData& army = *game.lordGeneral_;
    // The prices below hold for the row with id 0, so any other row in this place ends the test at
    // once.
    ASSERT_EQ(army.id_, 0);
    // Each entry gives a type, the number already bought and the expected price. Only the first
    // one spells out its tuple type, and the bare braces after it are converted to that type.
    for (const auto& [type, bought, cost] : {std::tuple{LordData::SOLDIERTYPE_SWORD, 0, 80},
                                             {LordData::SOLDIERTYPE_CAVALRY, 0, 640},
                                             {LordData::SOLDIERTYPE_CAVALRY, 5, 3880},
                                             {LordData::SOLDIERTYPE_CAVALRY, 12, 9076},
                                             {LordData::SOLDIERTYPE_CAVALRY, 30, 20170}}) {
        army.soldierUpCount_[type] = bought;
        EXPECT_EQ(army.GetSoldierUpCost(type), cost)
            << "type " << type << ", " << bought << " bought";
    }
    // With a ratio of 1, 0, 0, 0 nothing is shared with the other types, yet a power of 5000
    // yields 999: the result has a ceiling.
    army.power_ = 5000;
    army.soldiersRatio_ = {1, 0, 0, 0};
    EXPECT_EQ(army.GetSoldierPowerMax(LordData::SOLDIERTYPE_SWORD), 999);
    // Ratios that add up to zero leave nothing to divide by. The result must then be the addition
    // alone, here 7.
    army.soldiersRatio_ = {0, 0, 0, 0};
    army.soldierAddition_[1] = 7;
    EXPECT_EQ(army.GetSoldierPowerMax(1), 7);
}

TEST(Lords, TheImperialArmyIsTheSameForEverybody) {
    AppData& game = NewGame();
    LordData& court = *game.lordImperial_;
    // Power does not grow evenly: from level 1 to 21 it gains 600, or 30 a level on average, and
    // from 21 to 25 it gains 160, or 40 a level.
    for (const auto& [level, power] : {std::pair{1, 80}, {21, 680}, {25, 840}}) {
        // ResetImperialCorps is given no level, so the save has to hold the new one before the
        // call.
        game.save_->ints[AppData::SAVEI_IMPERIAL_LEVEL] = level;
        court.ResetImperialCorps();
        EXPECT_EQ(court.power_, power) << "level " << level;
        const Ints soldiers = court.soldiersRatio_;
        // The number drawn is thrown away. The draw only moves the random sequence on, so soldiers
        // picked from that sequence would probably differ after the second reset.
        AppData::Random(10);
        court.ResetImperialCorps();
        EXPECT_EQ(court.soldiersRatio_, soldiers);
    }
}

TEST(Lords, AConquestBringsTheNeighboursIntoSight) {
    AppData& game = NewGame();
    // The -1 names nobody and has to be passed over; it must not be used as an index into the
    // lords.
    game.lordData_[2]->neighbors_ = {-1, 3};
    game.lordData_[4]->neighbors_ = {2};
    game.ResetRows();
    const int before = game.GetConquestTotal();
    game.lordData_[2]->ChangeState(LordData::STATE_COMPLETE);
    EXPECT_EQ(game.GetConquestTotal(), before + 1);
    EXPECT_EQ(game.lordData_[3]->state_, LordData::STATE_FINDED);
    EXPECT_EQ(game.lordData_[4]->state_, LordData::STATE_FINDED)
        << "who names him is a neighbour, too";
    // Lord 5 is the counter-check: a conquest that uncovered everybody would pass the two checks
    // above, but not this one.
    EXPECT_EQ(game.lordData_[5]->state_, LordData::STATE_UNFINDED);
}

TEST(Lords, MarchesAndRewards) {
    AppData& game = NewGame();
    LordData& village = *game.lordVillage_;
    // Exactly one territory is to belong to the village, so that a single price decides the cost.
    // Its first own territory is taken, or the first of the table if it has none, and all others
    // lose their lord.
    TerritoryData* land = nullptr;
    for (TerritoryData& territory : game.territoryData_) {
        if (territory.lord_ == village.id_ && !land) land = &territory;
    }
    if (!land) land = &*game.territoryData_.begin();
    for (TerritoryData& territory : game.territoryData_) territory.lord_ = -1;
    land->lord_ = village.id_;
    // The cost never exceeds the price here and is a multiple of 20 each time: 419 gives 400, 35
    // gives 20, and 600 gives 500.
    for (const auto& [price, cost] : {std::pair{600, 500}, {419, 400}, {35, 20}}) {
        land->cost_ = price;
        EXPECT_EQ(village.GetMarchCost(), cost) << "territory of " << price;
    }

    game.worldMapMarchRoute_ = Ints3(game.lordData_.Length());
    // Only the number of points counts, as the points themselves are left empty. Two points take
    // 86400 seconds, one day; eleven take two days, and the twelfth adds 5400 seconds, an hour and
    // a half.
    for (const auto& [points, time] : {std::pair{2, 86400}, {11, 172800}, {12, 178200}}) {
        game.worldMapMarchRoute_[village.id_] = Ints2(points);
        EXPECT_EQ(village.GetMarchTime(), time) << points << " points";
    }
    village.power_ = 100;
    village.bonusMoney_ = 100;
    EXPECT_EQ(village.GetRewardMoney(), 600);
    // Without a bonus the reward does not drop to zero: 20 remain.
    village.bonusMoney_ = 0;
    EXPECT_EQ(village.GetRewardMoney(), 20);
}

TEST(Items, PricesRiseToALimit) {
    NewGame();
    // This row is built from text for the test alone, so the prices written to it leave the game's
    // own items as they are.
    const auto row = MakeRow<ItemData>(0, TableText(36, {{10, "1000"}}));
    ItemData& item = *row;
    // The raise shrinks with the number bought: 1000 adds 700 after 6 purchases and only 100 after
    // 90. The last digit is dropped, so 1234 and 3 make 1230 and not 1237, and 199500 stops at
    // 200000.
    for (const auto& [price, raise, bought, fresh] : {std::tuple{199500, 1000, 1, 200000},
                                                      {1000, 1000, 6, 1700},
                                                      {1234, 3, 1, 1230},
                                                      {1000, 1000, 90, 1100}}) {
        item.price_ = price;
        item.purchaseRaise_ = raise;
        item.buyNum_ = bought;
        item.RaisePrice();
        EXPECT_EQ(item.price_, fresh) << price << " raised by " << raise << " after " << bought;
    }
}

TEST(Items, WhatIsFinishedOutlivesTheGame) {
    AppData& game = NewGame();
    ItemData* item = nullptr;
    // The loop has no break, so the last item that fits is the one used.
    for (ItemData& other : game.itemData_) {
        if (other.Check(ItemData::FLAG_TAKE) && other.state_ == ItemData::STATE_UNFINDED)
            item = &other;
    }
    ASSERT_TRUE(item);
    item->ChangeState(ItemData::STATE_COMPLETE);
    // The test calls no save of its own. The mark read back here is expected to have been stored
    // in the course of ChangeState.
    ASSERT_TRUE(game.LoadSystem());
    game.LoadTakeData();
    EXPECT_TRUE(game.takeItems_[item->id_]);
}

// Writes all changed rows to one stream, resets and reads them in the same order, writes them
// again and compares the bytes. NewGame in between makes sure that the values come from the
// stream. As bytes are compared and not fields, a value cut down by the first writing still
// passes: 300 becomes 127 in both streams.
template <class Row>
void ExpectToSurviveASave(Table<Row>& table, const std::function<void(Row&)>& change) {
    OutputStream os;
    for (Row& row : table) {
        change(row);
        row.Serialize(os);
    }
    OutputStream again;
    ByteArrayInputStream is(os.ToByteArray());
    for (Row& row : table) {
        row.NewGame();
        row.Deserialize(is);
        row.Serialize(again);
    }
    // The rows follow each other in one stream, so a row that reads too little shifts those after
    // it and leaves bytes over at the end.
    EXPECT_EQ(is.Available(), 0);
    EXPECT_EQ(again.ToByteArray(), os.ToByteArray());
}

TEST(Rows, SurviveASave) {
    AppData& game = NewGame();
    ExpectToSurviveASave<Character>(game.characters_, [](Character& row) {
        row.state_ = Character::STATE_WAR;
        // The id makes the value differ from row to row, so rows that got each other's data would
        // not go unnoticed.
        row.status_[0] = 1234 + row.id_;
        row.level_ = 17;
        row.comeScriptFlag_ = true;
    });
    ExpectToSurviveASave<ChipModel>(game.chipModels_, [](ChipModel& row) {
        row.haveNum_ = 300;  // more than fit: 127 are kept
        row.thisMonthProfit_ = -5;
    });
    // The rows still hold what Deserialize gave them, so the limit can be checked here on the
    // values themselves.
    for (const ChipModel& model : game.chipModels_) {
        if (model.Check(ChipModel::FLAG_UNIQUE)) { EXPECT_EQ(model.haveNum_, 127); }
    }
    ExpectToSurviveASave<ItemData>(game.itemData_, [](ItemData& row) {
        row.stock_ = 1000000;
        row.goodsSales_ = 3;
    });
    ExpectToSurviveASave<LordData>(game.lordData_, [](LordData& row) {
        row.soldierAddition_[2] = 99;
        row.talker_ = 4;
    });
    ExpectToSurviveASave<SkillData>(
        game.skillData_, [](SkillData& row) { row.ChangeState(SkillData::STATE_FINDED); });
    ExpectToSurviveASave<TerritoryData>(game.territoryData_,
                                        [](TerritoryData& row) { row.center_[1] = 77; });
}

}  // namespace
}  // namespace vadrin
