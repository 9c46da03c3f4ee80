// Buildings: their ticks, goods and neighbours, and the people who use them.
#include <gtest/gtest.h>

#include "game/village/map_effects.h"
#include "game/village/people/human.h"
#include "game/village/queues.h"
#include "game/village/z_sort_lists.h"
#include "tests/game/village/plain.h"

using namespace vadrin;
using namespace vadrin::plain;

namespace {

class BuildingTest : public testing::Test {
protected:
    Building& Raise(int model, int xi, int yi) { return *Put(map_, model, xi, yi).building_; }
    ChipModel& Model(int id) { return *game_.chipModels_[id]; }
    // The number of people so far is added to 10, so people made one after another get different
    // characters.
    Human& Person(int type) { return *game_.CreateHuman(type, 10 + game_.allHumans_.Size()); }
    void UpdateNeighbors() {
        // Updating a building has to take it off the list, or this would not end. Call it after a
        // change to the map and before reading values that come from neighbours.
        while (!map_.invalidBuildings_.IsEmpty())
            map_.invalidBuildings_.LastElement()->UpdateAroundInfluence(true);
    }

    // Members are initialised in the order they are declared, so the game is new before the map is
    // laid in it.
    AppData& game_ = NewGame();
    Map& map_ = Lay(GrassFile(12, 12));
};

TEST_F(BuildingTest, ASiteIsFinishedAfterItsTime) {
    // The model is changed before the site is built from it.
    Model(HOUSE).buildWait_ = 3;
    Building& house = *map_.Build(HOUSE, 3, 3, false)->building_;
    // Counts what the effects put into the normal drawing list. It stays 1 over two updates, so
    // smoke does not pile up on a site.
    auto smokes = [&] {
        ZSortLists lists;
        game_.effects_->DrawEffect3D(lists, {-500, -500, 1000, 1000});
        return lists.GetObjects(AppData::ZLIST_NORMAL).size();
    };
    EXPECT_FALSE(house.Update());
    EXPECT_EQ(smokes(), 1u);
    EXPECT_FALSE(house.Update());
    EXPECT_EQ(smokes(), 1u);
    EXPECT_TRUE(house.Update());
    EXPECT_EQ(AppData::FUKIDASHITEXT[house.drawFukidashiNo_], "完了");
    // A finished house stays among the updated ones as long as its balloon is shown; the first
    // update after that takes it off.
    EXPECT_TRUE(map_.updateBuildings_.Contains(&house));
    house.drawFukidashiNo_ = -1;  // the picture has shown it long enough
    house.Update();
    EXPECT_TRUE(map_.updateBuildings_.IsEmpty());
}

TEST_F(BuildingTest, AFelledTreeGrowsOnceItsWoodIsGone) {
    Building& tree = Raise(TREE, 3, 3);
    tree.buildWait_ = tree.buildMaxWait_ = 40;
    tree.param_[Building::WOODPARAM_STOCK] = 2;
    tree.SetFrame(1);
    // While wood lies there, an update leaves the waiting time at 40.
    tree.Update();
    EXPECT_EQ(tree.buildWait_, 40);
    tree.param_[Building::WOODPARAM_STOCK] = 0;
    int tallest = 0;
    while (!tree.Update()) tallest = std::max(tallest, tree.frame_);
    EXPECT_GT(tallest, 1);
    EXPECT_EQ(tree.frame_, 0);
}

TEST_F(BuildingTest, ALauncherShootsOnceARound) {
    Building& launcher = Raise(AppData::CHIP_FIREWORKS, 3, 3);
    launcher.Update();
    // The value is read once, before the loop, as the updates bring it down to 0. The 99 further
    // ticks show that no second shot follows.
    for (int ticks = launcher.param_[Building::FIREPARAM_SHOTFRAME] + 99; ticks > 0; --ticks)
        launcher.Update();
    EXPECT_EQ(game_.effects_->GetFireworks().size(), 1u);
    EXPECT_EQ(launcher.param_[Building::FIREPARAM_SHOTFRAME], 0);
}

TEST_F(BuildingTest, StocksAndSpeeds) {
    Building& field = Raise(FIELD, 3, 3);
    field.AddStock(AppData::ITEM_FOOD, 150);
    // Stock stops at 99, and the field's frame follows it. Taking 96 leaves 3, and taking 5 from
    // those ends at 0 and not below.
    EXPECT_EQ(field.GetStockTotal(), 99);
    EXPECT_GT(field.frame_, 1);
    field.SubStock(AppData::ITEM_FOOD, 96);
    field.SubStock(AppData::ITEM_FOOD, 5);
    EXPECT_EQ(field.GetStockTotal(), 0);
    EXPECT_EQ(field.frame_, 0);
    Model(WORKSHOP).spec_ = {ChipModel::SPECEFF_PRODUCT, 10};
    EXPECT_EQ(Raise(WORKSHOP, 8, 8).GetProductSpeedRatio(80), 420);
    EXPECT_NE(Raise(TEA_HOUSE, 5, 5).saleItem_, -1);
}

TEST_F(BuildingTest, NeighborsCountLessWithDistance) {
    // This house is checked with the game's own values, so it has to come before the model is
    // changed below.
    Building& real = Raise(HOUSE, 9, 9);
    Raise(FLOWER_BED, 9, 10);
    UpdateNeighbors();
    EXPECT_EQ(real.additionalValue_, 5);

    Model(HOUSE).spec_ = {ChipModel::SPECEFF_HEAL, 10};
    Model(HOUSE).aroundEffects_ = {Ints{CHERRY, 20}};
    Building& house = Raise(HOUSE, 3, 3);
    EXPECT_EQ(house.GetHeal(), 10);
    // The cherry's 20 is halved for each step away from the nearest cell: 20 beside the house, 10
    // diagonally, 5 two cells off, 2 at two and one, none at three. Healing is 10 plus half the
    // gain, rounded down: a gain of 5 gives 12.
    const struct {
        Place tree;
        int gain, heal, balloon;
    } cases[] = {{{4, 3}, 20, 20, AppData::FUKIDASHI_EFFHEAL_UP},
                 {{5, 3}, 5, 12, AppData::FUKIDASHI_EFFHEAL_DOWN},
                 {{2, 2}, 10, 15, AppData::FUKIDASHI_EFFHEAL_UP},
                 {{5, 4}, 2, 11, AppData::FUKIDASHI_EFFHEAL_DOWN},
                 {{6, 3}, 0, 10, AppData::FUKIDASHI_EFFHEAL_DOWN}};
    // The cases depend on their order, as the balloon compares with the gain before: from 20 to 5
    // it points down, from 5 to 10 up. The tree is removed at the end without an update, so the
    // next one sees both changes at once.
    for (const auto& [place, gain, heal, balloon] : cases) {
        MapChip& tree = Put(map_, CHERRY, place[0], place[1]);
        UpdateNeighbors();
        EXPECT_EQ(house.additionalValue_, gain);
        EXPECT_EQ(house.GetHeal(), heal);
        EXPECT_EQ(house.drawFukidashiNo_, balloon);
        // The count is compared with a bool, so it must be exactly 1 within two cells and 0
        // beyond.
        EXPECT_EQ(house.GetAroundChips(2)[CHERRY], gain > 0);
        map_.Destruct(&tree);
    }
    // Even right beside the house, a tree on unknown land adds nothing.
    Put(map_, CHERRY, 4, 3).territory_ = UNKNOWN_LAND;
    EXPECT_EQ(house.UpdateEffectValue(false), 0);
}

TEST_F(BuildingTest, AWorkerAtWarKeepsHisHouseThroughASave) {
    Building &house = Raise(HOUSE, 1, 1), &workshop = Raise(WORKSHOP, 3, 3);
    Human &soldier = Person(Human::TYPE_VILLAGER), &worker = Person(Human::TYPE_VILLAGER);
    house.human_ = &soldier;
    workshop.human_ = &worker;
    soldier.GetCharacter()->state_ = Character::STATE_WAR;
    // The soldier leaves the village, but the house still points to him when the map is saved.
    game_.RemoveHuman(&soldier);

    OutputStream os;
    map_.Serialize(os);
    ByteArrayInputStream is(os.ToByteArray());
    map_.Deserialize(is);
    map_.DeserializeFinal();
    // Loading makes new buildings, so they are looked up again by cell. The absent soldier comes
    // back as a hidden person known to his house alone, while the worker, who is still in the
    // village, is the same object as before.
    const Human& absent = *map_.GetCell(1, 1)->building_->human_;
    EXPECT_EQ(absent.characterIndex_, soldier.characterIndex_);
    EXPECT_EQ(absent.state_, Human::STATE_HIDE);
    EXPECT_FALSE(game_.SearchHuman(soldier.characterIndex_));
    EXPECT_EQ(map_.GetCell(3, 3)->building_->human_, &worker);
    // Removing the people also clears the buildings' links to them.
    game_.RemoveAllHumans();
    EXPECT_FALSE(map_.GetCell(3, 3)->building_->human_);
}

TEST_F(BuildingTest, AWorkerUnloadsWhatHeCarries) {
    Building& workshop = Raise(WORKSHOP, 3, 3);
    workshop.AddStock(AppData::ITEM_WOOD, 50);
    Human& worker = Person(Human::TYPE_VILLAGER);
    worker.workshop_ = &workshop;
    worker.cargo_.Pick(AppData::ITEM_WOOD, 60);
    // Entering this state does the unloading, so workshop and cargo have to be set first. 50 and
    // 60 make 110, of which 99 fit; the cargo is empty all the same and the other 11 are gone.
    worker.ChangeState(Human::STATE_WORKSHOP);
    EXPECT_EQ(workshop.stock_[AppData::ITEM_WOOD], 99);
    EXPECT_TRUE(worker.cargo_.IsEmpty());
}

TEST_F(BuildingTest, ALineMovesUpAndEndsWithItsShop) {
    Building& store = Raise(GREAT_STORE, 5, 5);
    std::vector<Human*> line;
    for (int place = 0; place < 3; ++place) {
        Human& visitor = *line.emplace_back(&Person(Human::TYPE_TRAVELER));
        visitor.visit_ = &store;
        // The line is kept at cell 5, 4, the people's places counting from 0.
        visitor.line_ = {Human::QUEUETYPE_VISIT, 5, 4, GREAT_STORE, 1, place};
        visitor.script_.AddCommandQueue(-1);
    }
    // The last argument leaves one person out of the count, hence 2 of 3.
    EXPECT_EQ(GetQueueNum(game_, 4, 5, -1, line[1]), 2);  // by another cell of the building
    // This is the index of the last place, not the number of people.
    EXPECT_EQ(GetLastQueueIndex(game_, 5, 4, Human::TYPE_TRAVELER), 2);
    EXPECT_EQ(GetQueueHuman(game_, 5, 4, -1, 1), line[1]);
    const auto [x, y] = Map::GetCellCenter(6, 4);
    // Places are 16 pixels across and 8 down from one another, so the third is 32 and 16 from the
    // first.
    EXPECT_EQ(GetOrderPosition(game_, 5, 4, 1, 0, line[0]), (Place{x - 24, y - 12}));
    EXPECT_EQ(GetOrderPosition(game_, 5, 4, 1, 2, line[2]), (Place{x + 8, y + 4}));

    line[0]->ClearQueue();
    // When the first one leaves, those behind get a command whose third number is one higher for
    // the person further back.
    EXPECT_EQ((*line[1]->script_.GetFirstScript())[2], 2);
    EXPECT_EQ((*line[2]->script_.GetFirstScript())[2], 3);

    // With the shop its line goes too: the visitors lose their place, their goal and the commands
    // still waiting.
    map_.Destruct(store.mapchip_);
    EXPECT_EQ(GetQueueNum(game_, 5, 4, -1), 0);
    EXPECT_FALSE(line[2]->visit_);
    EXPECT_FALSE(line[2]->script_.GetFirstScript());
}

}  // namespace
