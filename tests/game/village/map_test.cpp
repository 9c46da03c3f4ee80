// Cells, placing and removing, land, and the map's block in a save.
#include <gtest/gtest.h>

#include <random>
#include <set>

#include "framework/storage/jar_inflater.h"
#include "framework/storage/record_store.h"
#include "game/village/river_patterns.h"
#include "tests/game/village/plain.h"

using namespace vadrin;
using namespace vadrin::plain;

namespace {

// Checks the village map by laying small maps or the packaged one, building and destructing on
// them, and comparing the results. BlockOf turns a whole map into bytes, so a single comparison
// can show that nothing changed or that a saved map came back; Read puts such a block into a map.
// Derived holds what the map works out for itself, so that values kept up to date change by change
// can be set against those of a fresh Setup. The tests work on the shared game, so those that need
// a map begin with NewGame, directly or through RealMap.
Bytes Packaged(const char* name) {
    return *JarInflater(RecordStore::ReadRecord(AppData::RS_RESOURCE, AppData::RSRES_MAP))
                .GetData(name);
}

// The map is held by game.map_, so the reference returned is good only as long as the game keeps
// this map.
Map& RealMap() {
    AppData& game = NewGame();
    Map::LoadRiverPattern(Packaged("river.txt"));
    game.map_ = MakeRef<Map>();
    game.map_->Init(Packaged("map00.mab"));
    return *game.map_;
}

Bytes BlockOf(const Map& map) {
    OutputStream os;
    map.Serialize(os);
    return os.ToByteArray();
}

// The map must already have cells to match the block: one of 5 by 5 refuses the block of the real
// map. Either step may throw IOException, the second when the bytes could be read but name
// something that doesn't exist.
void Read(Map& map, const Bytes& block) {
    ByteArrayInputStream is(block);
    map.Deserialize(is);
    map.DeserializeFinal();
}

/// All that the map keeps current by itself, and Setup makes anew.
struct Derived {
    // The lists by model, followed by those by model type, so that one comparison covers both
    // tables.
    std::vector<Buildings> lists;
    std::vector<std::array<Cells, 2>> neighbors;
    std::vector<std::array<std::array<int16_t, 4>, 2>> stepCosts;
    // A multiset ignores the order of the cells in a bucket, but still shows one that is missing
    // or listed twice.
    std::vector<std::multiset<MapChip*>> buckets;

    explicit Derived(const Map& map) {
        lists.assign(map.modelTable_.begin(), map.modelTable_.end());
        lists.insert(lists.end(), map.modelTypeTable_.begin(), map.modelTypeTable_.end());
        map.ForEachCell([&](const MapChip& cell) {
            neighbors.push_back(cell.neighborChips_);
            stepCosts.push_back(cell.neighborRouteCost_);
        });
        for (const Array<Cells>& row : map.buckets_.bspList_) {
            for (const Cells& bucket : row) buckets.emplace_back(bucket.begin(), bucket.end());
        }
    }
};

TEST(Map, WhatIsDerivedStaysCurrentThroughRandomChanges) {
    NewGame();
    Map& map = Lay(GrassFile(14, 14));
    // The seed is fixed and the remainder taken by hand, because the standard distributions may
    // differ between libraries. The change number printed by a failure therefore leads back to the
    // same state.
    std::mt19937 chance(21);
    auto below = [&](unsigned n) { return static_cast<int>(chance() % n); };
    for (int change = 1; change <= 2000; ++change) {
        // Row and column 0 are left out: a great store also covers the cells before its anchor, so
        // anchored at 1 it reaches 0 and still fits.
        const int xi = 1 + below(13), yi = 1 + below(13), what = below(8);
        MapChip& cell = *map.GetCell(xi, yi);
        // A road drawn for a cell with a building falls through to the last branch, which
        // destructs whatever isn't grass, as the draws 5 to 7 do.
        if (what < 2 && !cell.building_) Put(map, ROAD, xi, yi);
        else if (what == 2) map.Build(HOUSE, xi, yi, true);
        else if (what == 3) map.Build(GREAT_STORE, xi, yi, change < 1000 || below(2));
        else if (what == 4) map.Build(WOODCUTTER, xi, yi, true, below(2));
        else if (cell.GetModelId() != GRASS) map.Destruct(&cell, true);
        if (change % 100 != 0) continue;

        // Must be taken before Setup, which makes the same things anew. As each round ends with
        // fresh values, a difference comes from the last hundred changes.
        const Derived kept(map);
        map.Setup();
        const Derived fresh(map);
        ASSERT_TRUE(kept.lists == fresh.lists) << change;
        ASSERT_TRUE(kept.neighbors == fresh.neighbors) << change;
        ASSERT_TRUE(kept.stepCosts == fresh.stepCosts) << change;
        ASSERT_TRUE(kept.buckets == fresh.buckets) << change;
    }
    // Makes sure that the comparisons weren't made on a map left almost bare.
    EXPECT_GT(map.buildings_.Size(), 15);
}

TEST(Map, RoadsJoin) {
    NewGame();
    Map& map = Lay(GrassFile(9, 9));
    // This refers to the cell itself, so each GetFrame below reads what the latest change beside
    // it has made of the road.
    const MapChip& road = Put(map, ROAD, 4, 4);
    EXPECT_EQ(road.GetFrame(), 14);
    Put(map, ROAD, 4, 3);
    EXPECT_EQ(road.GetFrame(), 13);
    for (const Place step : {STEPS[1], STEPS[2], STEPS[3]})
        Put(map, ROAD, 4 + step[0], 4 + step[1]);
    EXPECT_EQ(road.GetFrame(), 15);
    // With the neighbours at yi 3 and 5 gone, the road is joined only along xi, which is frame 4.
    map.Destruct(map.GetCell(4, 3));
    map.Destruct(map.GetCell(4, 5));
    EXPECT_EQ(road.GetFrame(), 4);
    EXPECT_EQ(map.GetCell(4, 3)->GetModelId(), GRASS);
}

TEST(Map, ABuildingCoversTheCellsBeforeItsAnchorAndGivesThemBack) {
    NewGame();
    Map& map = Lay(GrassFile(9, 9));
    const Bytes untouched = BlockOf(map);
    const Ptr<Building> store = Put(map, GREAT_STORE, 5, 5).building_;
    // The anchor is the last cell in both directions: a 2 by 2 store at (5, 5) starts at (4, 4).
    // Its other cells find the anchor through GetParent, while the relational offset counts from
    // the first cell, so (5, 4) has (1, 0).
    EXPECT_EQ(store->GetFootprint(), (CellRect{4, 4, 2, 2}));
    EXPECT_EQ(map.GetCell(4, 4)->GetParent(), map.GetCell(5, 5));
    EXPECT_EQ(map.GetCell(5, 4)->GetRelationalOffset(), (Place{1, 0}));
    EXPECT_EQ(store->mapchip_->neighborChips_[MapChip::NEIGHBOR_BACK].Size(), 4);
    EXPECT_EQ(map.GetUpkeep(), store->GetUpkeep());

    Put(map, HOUSE, 4, 4);  // over one corner: all of it goes
    // The building can still be asked after it has left the map; an empty model_ is the sign that
    // it is gone.
    EXPECT_FALSE(store->model_);
    EXPECT_EQ(map.GetCell(5, 5)->GetModelId(), GRASS);
    EXPECT_EQ(map.GetMapChips(ChipModel::FLAG_BUILDING).Size(), 1);
    map.Destruct(map.GetCell(4, 4));
    EXPECT_EQ(BlockOf(map), untouched);
}

TEST(Map, WhatDoesNotFitIsRefused) {
    NewGame();
    Map& map = Lay(GrassFile(4, 4));
    const Bytes before = BlockOf(map);
    // Anchored at xi 0, the store would need column -1, and the road is asked for in column 4 of a
    // map that ends at 3. A refusal must leave the block as it was.
    EXPECT_FALSE(map.Build(GREAT_STORE, 0, 2, true));
    EXPECT_FALSE(map.Build(ROAD, 4, 0, true));
    EXPECT_EQ(BlockOf(map), before);
}

TEST(Map, TheGroundBelowNeverOutgrowsItsRecord) {
    NewGame();
    Map& map = Lay(GrassFile(3, 3));
    MapChip& cell = Put(map, ROAD, 1, 1);
    // Each turn can leave another layer under the house. Two hundred turns show that the stack
    // stops at MAX_LAYERS, and that a cell with a full stack still comes back from its block byte
    // for byte.
    for (int turn = 0; turn < 200; ++turn) {  // as the player's hand turns a house
        if (!cell.CheckEqualUnderStack(ROAD)) cell.InsertUnderStack(0);
        map.Build(HOUSE, 1, 1, true, turn % 2);
        map.Destruct(&cell);
    }
    map.Build(HOUSE, 1, 1, true);
    EXPECT_EQ(cell.GetUnderStackSize(), MapChip::MAX_LAYERS);
    const Bytes block = BlockOf(map);
    Map& again = Lay(GrassFile(3, 3));
    Read(again, block);
    EXPECT_EQ(BlockOf(again), block);
}

TEST(Map, PixelsCellsAndHeights) {
    NewGame();
    Map& map = Lay(GrassFile(40, 40));
    // A cell is a diamond 60 wide and 30 high, in a box that starts at x = 30 * (xi - yi), y = 15
    // * (xi + yi). For (2, 3) that is (-30, 75): the centre (0, 90) and the top corner (0, 75)
    // belong to it, while its left corner (-30, 90) is the top corner of (2, 4).
    EXPECT_EQ(Map::GetCellLocation(0, 90), (Place{2, 3}));
    EXPECT_EQ(Map::GetCellLocation(0, 75), (Place{2, 3}));
    EXPECT_EQ(Map::GetCellLocation(-30, 90), (Place{2, 4}));
    EXPECT_FALSE(map.GetMapChip(30, 1215));
    // With 40 cells each way, the left edge is 30 * (0 - 39) = -1170, the right one 30 * 39 + 60 =
    // 1230 and the bottom 15 * 78 + 30 = 1200. A point at y = 1215 is thus off the map.
    EXPECT_EQ(map.buckets_.worldView_, (std::array{-1170, 0, 1230, 1200}));
    EXPECT_EQ((Place{map.buckets_.Columns(), map.buckets_.Rows()}), (Place{40, 27}));
    EXPECT_EQ(Map::GetViewRange(0, 0, 0, 0), (std::array{-60, -60, 180, 120}));

    // Heights are asked for in pixels within the cell's box, and one step of altitude is 15. The
    // centre lies half way up this slope and gives the whole number 7.
    const MapChip* slope = map.Build(SLOPE, 0, 0, true, 0);
    EXPECT_EQ(Map::GetHeight(slope, 30, 1), 15);
    EXPECT_EQ(Map::GetHeight(slope, 1, 15), 0);
    EXPECT_EQ(Map::GetHeight(slope, 30, 15), 7);
    for (size_t shape = 0; shape < Map::SLOPE_ALTITUDE.size(); ++shape) {
        map.GetCell(0, 0)->SetFrame(static_cast<int>(shape));
        // Top, right, bottom and left, in the order of the table's columns. The points lie a
        // little inside the diamond, so the heights are only near the table's.
        const float corners[4][2] = {{30, 1}, {58, 15}, {30, 28}, {1, 15}};
        for (size_t i = 0; i < 4; ++i) {
            EXPECT_NEAR(Map::GetHeight(slope, corners[i][0], corners[i][1]),
                        Map::SLOPE_ALTITUDE[shape][i] * 15, 3)
                << shape << " " << i;
        }
    }

    // Two steps lift the cell by 30 pixels, so its centre shows at y = 90 instead of 120, and
    // GetPointY gives back the 120. The altitude is written directly, so Setup has to run before
    // the map is asked.
    map.GetCell(3, 4)->altitude_ = 2;  // its top shows where the cell (2, 3) lies
    map.Setup();
    EXPECT_EQ(map.GetPointY(0, 90), 120);
    EXPECT_EQ(map.GetPointY(300, 600), 600);
}

TEST(Map, RiverPatternsWithFewerOpenSignsComeFirst) {
    // A filled square asks for 1, an empty one for 0, and a dot or a missing sign leaves the place
    // open. Tabs part the patterns that share a heading, and plain spaces are skipped.
    const RiverPatterns patterns(
        "\xEF\xBB\xBF[ 3 ]\r\n・■\t ■\n・□\t□□□\n・\t□\n\n[7]\n■■■\n□□□\n■■■\n");
    // The first pattern of frame 3 fits as well, as it asks only for a 1 at the top and a 0 in the
    // centre. Frame 7 has no open sign and wins although it is listed later.
    EXPECT_EQ(patterns.GetFrame({1, 1, 1, 0, 0, 0, 1, 1, 1}), 7);
    EXPECT_EQ(patterns.GetFrame({0, 1, 1, 0, 0, 0, 1, 1, 1}), 3);
    EXPECT_EQ(patterns.GetFrame({1, 0, 1, 0, 0, 0, 0, 1, 1}), 3);
    // Zero is the answer when no pattern fits.
    EXPECT_EQ(patterns.GetFrame({0, 0, 0, 0, 0, 0, 0, 0, 0}), 0);
    for (const char* malformed : {"[1\n", "[x]\n", "■\n■", "■\t■\n■\n■\t■"})
        EXPECT_THROW(RiverPatterns{malformed}, Exception) << malformed;
}

TEST(Map, TheRealMapComesBackFromItsBlock) {
    Map& map = RealMap();
    map.Build(GREAT_STORE, 23, 26, false);
    const Bytes block = BlockOf(map);
    Map loaded;
    loaded.LoadMap(Packaged("map00.mab"));
    Read(loaded, block);
    EXPECT_EQ(BlockOf(loaded), block);
    EXPECT_EQ(loaded.updateBuildings_.Size(), map.updateBuildings_.Size());
    EXPECT_EQ(loaded.entrancePointTotal_, map.entrancePointTotal_);
    EXPECT_THROW(Read(Lay(GrassFile(5, 5)), block), IOException);
}

TEST(Map, ADamagedBlockGivesAnErrorOrASoundMap) {
    NewGame();
    const Bytes file = GrassFile(5, 4);
    Map& map = Lay(file);
    map.highway_.Add({4, 0, 1, 4});
    map.UpdateGatePoint();
    Put(map, ROAD, 3, 1);
    Put(map, TEA_HOUSE, 3, 2).building_->AddStock(AppData::ITEM_FOOD, 5);
    Put(map, WOODCUTTER, 0, 3);
    Put(map, TREE, 2, 0);
    map.Build(GREAT_STORE, 1, 1, false);
    const Bytes block = BlockOf(map);

    int refused = 0;
    // True when a refused block has left the map as it was, or when the map made from an accepted
    // one could be updated, emptied and then filled again from the good block. Only IOException is
    // caught, so any other exception fails the test.
    auto attempt = [&](const Bytes& damaged) {
        ByteArrayInputStream is(damaged);
        try {
            map.Deserialize(is);
        } catch (const IOException&) {
            ++refused;
            return BlockOf(map) == block;
        }
        try {
            map.DeserializeFinal();
            // Goes over a copy of the list, which keeps the loop sound if an update changes the
            // map's own.
            for (const Ptr<Building> building : Buildings(map.buildings_)) building->Update();
            while (!map.buildings_.IsEmpty()) map.Destruct(map.buildings_.LastElement()->mapchip_);
        } catch (const IOException&) {  // a worker who doesn't exist
            ++refused;
        }
        Read(map, block);
        return BlockOf(map) == block;
    };
    for (size_t length = 0; length < block.size(); ++length)
        ASSERT_TRUE(attempt({block.begin(), block.begin() + static_cast<long>(length)})) << length;
    // An attempt counts at most one refusal, so this equality means that every shortened block was
    // refused, in one step or the other.
    EXPECT_EQ(refused, static_cast<int>(block.size()));
    for (size_t bit = 0; bit < block.size() * 8; ++bit) {
        Bytes damaged = block;
        // Bit 19, for example, is in byte 2 and flipped with 1 << 3 = 8. A flipped bit may well
        // give a valid block, so refusals aren't counted here.
        damaged[bit / 8] ^= static_cast<uint8_t>(1 << bit % 8);
        ASSERT_TRUE(attempt(damaged)) << bit;
    }

    for (const Bytes& bad :
         {Bytes(file.begin(), file.end() - 1), MapFileOf(2, 2, [](int, int) { return 250; })})
        EXPECT_THROW(map.LoadMap(bad), IOException);
    EXPECT_THROW(map.Init(file), IOException);  // no gates
    EXPECT_EQ(BlockOf(map), block);
}

TEST(Map, TheRealVillageBegins) {
    Map& map = RealMap();
    AppData& game = Game();
    auto count = [&](int state) {
        int lands = 0;
        for (const TerritoryData& land : game.territoryData_) lands += land.state_ == state;
        return lands;
    };
    EXPECT_EQ(count(TerritoryData::STATE_FINDED), 3);
    // A reference into the map's table, so the check after the loop sees where the gate has moved.
    const Buildings& gates = map.modelTypeTable_[ChipModel::TYPE_GATE];
    ASSERT_EQ(gates.Size(), 2);
    EXPECT_EQ(gates.LastElement()->mapchip_->yi_, 14);
    EXPECT_EQ(map.GetCell(31, 0)->GetModelId(), ROAD);
    EXPECT_GT(map.entrancePointTotal_, map.entrance_.Size());
    for (const int model : {TEA_HOUSE, FIELD}) {
        ASSERT_FALSE(map.modelTable_[model].IsEmpty());
        for (const Ptr<Building> building : map.modelTable_[model])
            EXPECT_EQ(building->GetStockSpace(), 0);
    }

    // The cost is kept with the cell that is left, so the step onto (xi, yi) is read from the cell
    // one row further on.
    auto stepOnto = [&](int xi, int yi) {
        return map.GetCell(xi, yi + 1)->neighborRouteCost_[1][0];
    };
    EXPECT_EQ(stepOnto(31, 27), 10);  // road
    EXPECT_EQ(stepOnto(28, 9), 10);   // bridge
    EXPECT_EQ(stepOnto(23, 26), 20);  // grass

    // Without this flag no land would be found: the loop would end after its first round, with
    // lands still unfound.
    game.On(AppData::FLAG_TERRITORY_TICKET);
    // Each round takes the lands found so far, which lets UpdateFindTerritory reach those behind
    // them.
    while (count(TerritoryData::STATE_FINDED) > 0) {
        for (TerritoryData& land : game.territoryData_) {
            if (land.state_ == TerritoryData::STATE_FINDED)
                land.ChangeState(TerritoryData::STATE_OCCUPY);
        }
        map.UpdateFindTerritory();
    }
    EXPECT_EQ(count(TerritoryData::STATE_UNFINDED), 0);
    EXPECT_EQ(gates.LastElement()->mapchip_->yi_, 0);
    EXPECT_EQ(map.GetCell(31, 14)->GetModelId(), ROAD);
    map.UpdateModelTable();
    EXPECT_FALSE(map.modelTable_[ROCK].IsEmpty());
}

TEST(Map, LandBeyondARiverIsFoundByABridgeThatLeadsThere) {
    AppData& game = NewGame();
    Map& map = Lay(MapFileOf(3, 3, [](int, int yi) { return yi == 1 ? RIVER : GRASS; }));
    map.ForEachCell({0, 0, 3, 1}, [](MapChip& cell) { cell.territory_ = UNKNOWN_LAND; });
    map.Setup();
    TerritoryData& land = *game.territoryData_[UNKNOWN_LAND];
    land.UpdateCenter();
    EXPECT_EQ(land.center_, (Ints{1, 0}));
    EXPECT_EQ(land.outlines_.FirstElement().sides, 4);
    // Row 0 is unknown land, so the view begins at row 1; once the land is found it begins at 0.
    EXPECT_EQ(map.mcViewTop_, 1);

    map.GetCell(1, 1)->InsertUnderStack(0);
    auto foundWith = [&](int bridgeFrame) {
        map.Build(AppData::CHIP_BRIDGE, 1, 1, true, bridgeFrame);
        map.UpdateFindTerritory();
        return land.state_ == TerritoryData::STATE_FINDED;
    };
    // The three calls change one condition at a time: the right frame without the flag, the flag
    // with a bridge that leads elsewhere, then both together.
    EXPECT_FALSE(foundWith(1));  // nobody has heard of deeds yet
    game.On(AppData::FLAG_TERRITORY_TICKET);
    EXPECT_FALSE(foundWith(0));
    EXPECT_TRUE(foundWith(1));
    EXPECT_EQ(map.mcViewTop_, 0);
}

}  // namespace
