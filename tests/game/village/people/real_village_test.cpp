// People in the real village, with its screen's tick around them.
#include <gtest/gtest.h>

#include <iostream>
#include <set>

#include "game/village/people/arrivals.h"
#include "tests/game/screen/played_village.h"

namespace vadrin {
namespace {

// Plays the real village over long stretches and watches its people. The arrival tests check when
// and where visitors and new villagers turn up, WatchCrowd looks for anybody who stops getting on,
// and WorkWoodAndOre counts what two huts bring in. Time is counted in ticks, with a month of 4
// weeks and a year of 48. RunTo goes to a given tick, while Updates plays a number of further
// ones. GoogleTest skips the tests whose names begin with DISABLED_ unless told to run them.
constexpr int WEEK = AppData::TIME_WEEK / AppData::FRAME_TIME, MONTH = 4 * WEEK, YEAR = 12 * MONTH;

TEST(Arrivals, TheFirstVisitorComesAtTick150ByTheSecondGate) {
    for (bool bothGates : {true, false}) {
        PlayedVillage v;
        const Buildings& gates = v.map.modelTypeTable_[ChipModel::TYPE_GATE];
        ASSERT_EQ(gates.Size(), 2);
        // The list behind gates shrinks with this, so LastElement below is then the one gate left,
        // by which the visitor both comes and leaves.
        if (!bothGates) v.map.Destruct(gates.LastElement()->mapchip_, true);
        const auto& visitors = v.game.humans_[Human::TYPE_TRAVELER];
        v.RunTo(149);
        EXPECT_TRUE(visitors.IsEmpty());
        v.RunTo(150);
        ASSERT_EQ(visitors.Size(), 1);  // others whose time is up follow a little later
        EXPECT_EQ(visitors.FirstElement()->GetMapChip(), gates.LastElement()->mapchip_);
        EXPECT_EQ(visitors.FirstElement()->exitGate_, 0);
    }
}

TEST(Arrivals, NewVillagersAppearSideBySideOnFirmGround) {
    PlayedVillage v;
    std::set<MapChip*> cells;
    Ptr<Character> last;
    for (Character& chara : v.game.characters_) {
        if (chara.type_ != Character::TYPE_VILLAGER || chara.CheckVillage()) continue;
        // Set before the loop can end, so after five have appeared this is a sixth who hasn't.
        last = &chara;
        if (cells.size() == 5) break;
        const Human& villager = AppearNewVillager(chara, {28, 30}, true, false);
        EXPECT_TRUE(chara.CheckVillage());
        EXPECT_TRUE(v.map.CheckLot(villager.GetMapChip()) && !villager.GetBuilding());
        // All five are sent to the same place, so each has to be given a cell of their own.
        EXPECT_TRUE(cells.insert(villager.GetMapChip()).second);
    }
    // Without the last two arguments the villager isn't there at once, but only after the 27th
    // update.
    AppearNewVillager(*last, {28, 30});
    v.Updates(26);
    EXPECT_FALSE(last->CheckVillage());
    v.Updates(1);
    EXPECT_TRUE(last->CheckVillage());
}

/// Nobody is stuck, nobody leaves the map, nobody fails.
void WatchCrowd(int buildings, int people, int ticks) {
    PlayedVillage v;
    v.Grow(buildings, people);
    for (Character& chara : v.game.characters_) chara.comeScriptFlag_ = true;
    struct Doing {
        int opcode;
        Place place;
        int since;
    };
    std::map<int, Doing> doings;
    // Only what is logged from here on counts against the crowd.
    const size_t logged = TestScreen().log().size();
    int longest = 0;
    for (int tick = 20; tick < ticks; ++tick) {
        v.RunTo(tick);
        for (Ptr<Human> human : v.game.allHumans_) {
            ASSERT_TRUE(human->GetMapChip()) << "tick " << tick;
            const Ptr<Command> first = human->script_.GetFirstScript();
            // The highway is one walk, and longer than a week: a walker has only to get on
            const bool walks = first && first->Opcode() == Human::SCR_MOVE;
            // The place matters only for walkers. For other commands it stays empty, so only a
            // change of command counts as getting on.
            const Place place = walks ? human->GetPixel() : Place{};
            // Someone seen for the first time gets an entry with since = 0. Ticks start at 20
            // here, so 0 can't be a real beginning. A person without a command is entered anew
            // each tick and doesn't count as stuck.
            Doing& doing = doings[human->id_];
            if (!first || first->Opcode() != doing.opcode || place != doing.place ||
                doing.since == 0) {
                doing = {first ? first->Opcode() : -1, place, tick};
            }
            longest = std::max(longest, tick - doing.since);
            ASSERT_LE(tick - doing.since, WEEK) << "command " << doing.opcode << ", tick " << tick;
        }
    }
    EXPECT_EQ(TestScreen().log().find("human.", logged), std::string::npos);
    testing::Test::RecordProperty("longest_command", longest);
}

TEST(RealVillage, ACrowdKeepsMoving) { WatchCrowd(80, 40, 2 * WEEK); }
TEST(RealVillage, DISABLED_ThreeHundredKeepMovingForAYear) { WatchCrowd(220, 300, YEAR); }

/// Bamboo Dell and Stonehead Hill are ours, with a hut on each and two houses more. Gives the months' takings.
std::vector<int> WorkWoodAndOre(int hutFrame, int months) {
    PlayedVillage v;
    for (int land : {5, 6}) v.game.territoryData_[land]->ChangeState(TerritoryData::STATE_OCCUPY);
    v.map.ForEachCell([&](MapChip& cell) {
        if (cell.GetModelId() == AppData::CHIP_FENCE) v.map.Destruct(&cell, true);
    });
    v.map.Setup();
    v.map.UpdateFindTerritory();
    const std::array huts{v.map.Build(AppData::CHIP_LOGGING, 28, 20, true, hutFrame)->GetBuilding(),
                          v.map.Build(AppData::CHIP_MINING, 19, 27, true, hutFrame)->GetBuilding()};
    v.map.Build(AppData::CHIP_HOUSE1, 29, 23, true);
    v.map.Build(AppData::CHIP_HOUSE1, 21, 28, true);
    // Adds villagers until four are in the village; the size is read again for each character.
    for (Character& chara : v.game.characters_) {
        if (chara.type_ == Character::TYPE_VILLAGER && !chara.CheckVillage() &&
            v.game.humans_[Human::TYPE_VILLAGER].Size() < 4) {
            AppearNewVillager(chara, {26, 27}, true, false);
        }
    }

    std::array<int, 2> brought{};
    std::vector<int> takings;
    int64_t before = v.Money();
    for (int tick = 20; tick <= months * MONTH; ++tick) {
        const std::array stocks{huts[0]->GetStockTotal(), huts[1]->GetStockTotal()};
        v.RunTo(tick);
        for (size_t i = 0; i < huts.size(); ++i) {
            // Only rises count, since stock is also taken away: 3, 5, 4, 6 adds 2 and 2, though
            // the stock has grown by just 3.
            brought[i] += std::max(huts[i]->GetStockTotal() - stocks[i], 0);
        }
        // At the end of a month, exchange gives the money at its start and keeps today's for the
        // next one.
        if (tick % MONTH == 0)
            takings.push_back(static_cast<int>(v.Money() - std::exchange(before, v.Money())));
    }
    EXPECT_GT(brought[0], 0) << "wood";
    EXPECT_GT(brought[1], 0) << "ore";
    // The -1 parts the months' takings from the totals of wood and ore.
    takings.insert(takings.end(), {-1, brought[0], brought[1]});
    return takings;
}

TEST(RealVillage, WoodAndOreComeInHoweverTheHutsAreTurned) {
    for (int frame : {0, 1}) WorkWoodAndOre(frame, 3);
}

TEST(RealVillage, DISABLED_AYearOfWoodAndOre) {
    for (int frame : {0, 1}) std::cout << testing::PrintToString(WorkWoodAndOre(frame, 12)) << "\n";
}

}  // namespace
}  // namespace vadrin
