// The world map: its roads and marches on a meadow and in the real land, its block of a save, and the rules of leaving.
#include "game/world/world_map.h"

#include <gtest/gtest.h>

#include <set>

#include "framework/core/exceptions.h"
#include "framework/core/java/input_stream.h"
#include "framework/core/java/output_stream.h"
#include "game/screen/world/lord_panel.h"
#include "game/world/war_preparation.h"
#include "tests/game/game_host.h"

namespace vadrin {
namespace {

LordData& Lord(int id) { return *Game().lordData_[id]; }

/// Grass of 9 x 5 cells with three castles in its middle row, the first of them ours.
WorldMap& Meadow() {
    AppData& game = NewGame();
    // The map's NewGame() below builds its cells from this source, so the source, the positions
    // and the states must all be set before that call.
    game.worldMapSource_ = Ints2(5);
    for (Ints& row : game.worldMapSource_) row = Ints(9);
    for (LordData& lord : game.lordData_) {
        lord.position_ = lord.id_ < 3 ? Ints{1 + 3 * lord.id_, 2} : Ints(0);
        lord.neighborTable_ = Array<bool>(game.lordData_.Length());
        if (lord.id_ > 0) lord.state_ = LordData::STATE_UNFINDED;
    }
    game.worldMap_->NewGame();
    return *game.worldMap_;
}

/// Counted as before the sea was put around the meadow.
const WorldMap::Cell& MeadowCell(int xi, int yi) {
    // NewGame() moves the lords' positions when it adds the sea, so the meadow's corner is found
    // from our castle, which began at column 1, row 2.
    return Game().worldMap_->At(Lord(0).position_[0] - 1 + xi, Lord(0).position_[1] - 2 + yi);
}

Bytes Block(const WorldMap& map) {
    ByteArrayOutputStream out;
    map.Serialize(out);
    return out.ToByteArray();
}

TEST(WorldMap, RoadsFindTheLordsAndArmiesKeepOutOfRivalCastles) {
    WorldMap& map = Meadow();
    EXPECT_EQ(Lord(1).state_, LordData::STATE_FINDED);
    EXPECT_EQ(Lord(2).state_, LordData::STATE_FINDED);
    std::vector<int> row;
    for (int xi = 0; xi < 9; ++xi) row.push_back(MeadowCell(xi, 1).road);
    EXPECT_EQ(row, (std::vector{-1, 17, 21, 21, 21, 13, 13, 16, -1}));
    EXPECT_EQ(MeadowCell(2, 2).road, 19);
    EXPECT_EQ(MeadowCell(3, 2).road, 19);
    // From column 1 to column 7 the straight way has 7 points, both castles counted. The castle
    // between them at column 4 is a rival's, so the route steps into a neighbouring row and back,
    // which makes 9.
    EXPECT_EQ(Game().worldMapMarchRoute_[2].Length(), 9);
    EXPECT_EQ(Lord(2).GetMarchTime(), 151200);

    // Once the middle castle is ours it has no route of its own, and the army may pass through it:
    // 9 points become 7.
    Lord(1).ChangeState(LordData::STATE_COMPLETE);
    map.WorldMapRoadUpdate();
    EXPECT_EQ(Game().worldMapMarchRoute_[1].Length(), 0);
    EXPECT_EQ(Game().worldMapMarchRoute_[2].Length(), 7);
    // The war takes its time from the present route: 7 points are 4 more than 3, so 86400 + 4 *
    // 10800 = 129600.
    StartWar(Lord(2));
    EXPECT_EQ(Game().warMarchTimeMax_, 129600);
}

TEST(WorldMap, TheSeaDeepensAndHoldsTheWholeView) {
    const WorldMap& map = Meadow();
    std::vector<int> shore;
    // Column 8 is the meadow's last. Beyond it the chip changes with each column, four times, and
    // then repeats.
    for (int xi = 8; xi < 14; ++xi) shore.push_back(MeadowCell(xi, 2).chips[0]);
    EXPECT_EQ(shore, (std::vector{AppData::WORLDCHIP_GRASS, 8, 9, 10, 11, 11}));

    const auto [left, top, width, height] = map.worldMapView_;
    EXPECT_EQ(width, 140 + 260);
    for (int x : {left, left + width}) {
        for (int y : {top, top + height}) {
            const auto [xi, yi] = WorldMap::GetWorldMapLocation(x, y);
            EXPECT_EQ(map.At(xi, yi).chips[0], AppData::WORLDCHIP_SEA4);
        }
    }
    EXPECT_EQ(WorldMap::GetWorldMapLocation(20, 10), (Place{1, 0}));

    const auto [x, y] = map.GetCursorPosition(Lord(1).position_[0], Lord(1).position_[1]);
    EXPECT_EQ(map.SearchLord(x - 8, y), 1);
    EXPECT_EQ(map.SearchLord(x, y - 40), -1);
}

// Every set of castles that can have fallen, one after the other.
TEST(WorldMap, EveryHouseIsReachedByRoadInAnyOrder) {
    // The second pass also puts the placed lords of other types on the map, so the roads must cope
    // with them as well.
    for (const bool bands : {false, true}) {
        AppData& game = NewGame();
        WorldMap& map = *game.worldMap_;
        map.NewGame();
        std::set<int> houses;
        for (const LordData& lord : game.lordData_) {
            if (lord.type_ == LordData::TYPE_DAIMYO) houses.insert(lord.id_);
            else if (bands && lord.position_.Length() > 0) map.PutLord(lord);
        }
        std::set<std::set<int>> seen;
        std::vector<std::set<int>> open{{0}};
        while (!open.empty()) {
            const std::set<int> ours = open.back();
            open.pop_back();
            for (int id : houses) {
                // The states are written afresh for each set, as the one tried before may hold
                // houses that this one lacks.
                Lord(id).state_ =
                    ours.contains(id) ? LordData::STATE_COMPLETE : LordData::STATE_UNFINDED;
            }
            map.WorldMapRoadUpdate();
            // With every house taken nothing is left to find; any smaller set must have at least
            // one lord within reach, or the game would be stuck.
            bool goesOn = ours == houses;
            for (int id : houses) {
                if (Lord(id).state_ != LordData::STATE_FINDED) continue;
                goesOn = true;
                ASSERT_GT(game.worldMapMarchRoute_[id].Length(), 2) << Lord(id).name_;
                ASSERT_LE(game.worldMapMarchRoute_[id].Length(),
                          127);  // a save counts them in a byte
                std::set<int> more = ours;
                more.insert(id);
                // The same set comes up in several orders, {0, 1, 2} by 1 then 2 or by 2 then 1.
                // Following it once keeps the search to sets instead of orders.
                if (seen.insert(more).second) open.push_back(more);
            }
            ASSERT_TRUE(goesOn) << testing::PrintToString(ours);
        }
        EXPECT_TRUE(seen.contains(houses));
    }
}

TEST(WorldMap, ItsBlockReadsBackAndADamagedOneIsRefused) {
    WorldMap& before = Meadow();
    Lord(1).ChangeState(LordData::STATE_COMPLETE);
    before.WorldMapRoadUpdate();
    const Bytes block = Block(before);
    const int road = MeadowCell(2, 2).road;
    const auto load = [](const Bytes& bytes) {
        ByteArrayInputStream in(bytes);
        Game().worldMap_->Deserialize(in);
    };
    // Meadow() begins a new game here, which is why the block and the road were copied before.
    // Without a difference at this point, the equality after loading would prove nothing.
    ASSERT_NE(Block(Meadow()), block);
    load(block);
    EXPECT_EQ(Block(*Game().worldMap_), block);
    EXPECT_EQ(MeadowCell(2, 2).road, road);

    // The offsets follow the layout that Serialize() writes for this meadow and move when it
    // changes. Each round spoils one byte of a fresh copy, so the damages don't add up.
    const struct {
        const char* what;
        size_t at;
    } damages[] = {{"columns", 19}, {"chips of a cell", 24},         {"chip", 25}, {"lord", 28},
                   {"road", 29},    {"last route", block.size() - 1}};
    for (const auto& [what, at] : damages) {
        Bytes damaged = block;
        damaged[at] = 100;
        EXPECT_THROW(load(damaged), Exception) << what;
    }
    // The block is whole again, but a lord now stands in column 500, far outside the map.
    Lord(2).position_ = {500, 2};
    EXPECT_THROW(load(block), TovanException);
    EXPECT_THROW(Game().worldMap_->NewGame(), TovanException);
}

TEST(WarPreparation, TimesPlacesAndRewards) {
    AppData& game = NewGame();
    game.worldMap_->NewGame();
    // From 3 to 11 points each point costs 10800: 86400 + 8 * 10800 = 172800. From 11 to 13 the
    // two points together cost 10800.
    for (const auto& [points, time] :
         {std::pair{3, 86400}, {5, 108000}, {11, 172800}, {13, 183600}}) {
        game.worldMapMarchRoute_[1] = Ints2(points);
        EXPECT_EQ(Lord(1).GetMarchTime(), time);
    }
    for (const auto& [level, bonus] :
         {std::pair{0, 80}, {10, 330}, {20, 780}, {46, 1600}, {47, 1610}}) {
        game.save_->ints[AppData::SAVEI_IMPERIAL_LEVEL] = level;
        EXPECT_EQ(GetImperialBonus(), bonus);
    }
    game.save_->ints[AppData::SAVEI_WARENTRANT_ADD] = 2;
    for (const auto& [type, places] : {std::pair{LordData::TYPE_DAIMYO, 6},
                                       {LordData::TYPE_VILLAGE, 6},
                                       {LordData::TYPE_INDEPENDENT, 8},
                                       {LordData::TYPE_TOKUGAWA, 12}}) {
        Lord(1).type_ = type;
        EXPECT_EQ(GetBattleForceMax(&Lord(1)), places);
    }
    // The large addition puts 13 ahead, and its place in the middle shows that the answer isn't
    // simply the first or the last of the list.
    game.characters_[13]->status_[Character::STATUS_HP] += 5000;
    EXPECT_EQ(GetTalker({12, 13, 14}), 13);
    EXPECT_LT(GetTalker(Ints(0)), 0);
}

TEST(LordPanel, AFigureForEverySeventyMen) {
    const auto places = [](int power) {
        std::vector<std::array<int, 2>> all;
        for (const auto& soldier : LordPanel::MakeLordSoldierView({0, power, 0, 0})) {
            all.push_back({soldier.x, soldier.y});
        }
        return all;
    };
    using Places = std::vector<std::array<int, 2>>;
    // Each 70 begun adds a figure: 71 gives 2, 210 gives 3 and 211 gives 4. Figures of a group
    // stand 3 apart both ways. The fourth opens a second group at 170 while the first moves from
    // 120 to 70, and the list runs by rising y, so the groups mix.
    EXPECT_EQ(places(0), Places{});
    EXPECT_EQ(places(71), (Places{{118, -2}, {121, 1}}));
    EXPECT_EQ(places(210), (Places{{117, -3}, {120, 0}, {123, 3}}));
    EXPECT_EQ(places(211), (Places{{67, -3}, {70, 0}, {170, 0}, {73, 3}}));
}

}  // namespace
}  // namespace vadrin
