// The sorted lists, the effects that enter them, and a carrier's load.
#include <gtest/gtest.h>

#include "framework/core/java/input_stream.h"
#include "framework/core/java/output_stream.h"
#include "framework/media/resource_manager.h"
#include "game/drawing/model_drawing.h"
#include "game/drawing/people_drawing.h"
#include "game/village/map.h"
#include "game/village/map_effects.h"
#include "game/village/people/cargo.h"
#include "game/village/people/human.h"
#include "game/village/z_sort_lists.h"
#include "tests/game/game_host.h"

namespace vadrin {
namespace {

constexpr int LIST = AppData::ZLIST_NORMAL;
constexpr Box EVERYWHERE{-1000, -1000, 2000, 2000};

// Each Pack holds a start and a length. The square begins at y = -2 and is 10 high, so the rows 0
// to 7 are left of it on the screen.
GameObject Square(int32_t color, int depth, int x, int alpha = GameObject::OPAQUE) {
    return {AppData::GOBJTYPE_SHAPE,  -1, depth, color, 0, GameObject::Pack(x, 10),
            GameObject::Pack(-2, 10), 0,  -1,    alpha};
}

// The ids 0 to 4 get the depths 5, 3, 5, 1, 3. Sorted slowly, 1 stays before 4 and 0 before 2; the
// quick sort swaps the last two. Its exact order is pinned, so another algorithm, even a stable
// one, would fail here.
TEST(SortedLists, OnlyTheSlowSortKeepsEqualsInOrder) {
    const auto sorted = [](bool quick) {
        ZSortLists lists;
        int id = 0;
        for (int depth : {5, 3, 5, 1, 3})
            lists.InsertGameObject(LIST, {.id = id++, .depth = depth});
        lists.Zsort(LIST, quick);
        std::string order;
        for (const GameObject& object : lists.GetObjects(LIST)) order += std::to_string(object.id);
        return order;
    };
    EXPECT_EQ(sorted(false), "31402");
    EXPECT_EQ(sorted(true), "31420");
}

// Three pairs overlap, at x = 7, 25 and 45. In the first, red was inserted before blue but lies on
// top by its greater depth.
TEST(SortedLists, DepthDecidesAndAlphaDarkensOrBlends) {
    NewGame();
    ZSortLists lists;
    for (const GameObject& square :
         {Square(Graphics::RED, 9, 0), Square(Graphics::BLUE, 1, 5), Square(Graphics::BLUE, 1, 20),
          Square(Graphics::RED, 900, 20, 128), Square(Graphics::BLUE, 1, 40),
          Square(Graphics::RED, 900, 40, 1128)}) {
        lists.InsertGameObject(LIST, square);
    }
    lists.Zsort(LIST, false);
    const Picture picture = Paint([&](Graphics& g) { lists.DrawZSortObjects(g, LIST); });
    const auto redBlue = [&](int x) {
        return std::array<int, 2>{picture.at(x, 4).r, picture.at(x, 4).b};
    };
    EXPECT_EQ(redBlue(7), (std::array{255, 0}));
    EXPECT_EQ(redBlue(12), (std::array{0, 255}));
    // An alpha of 128 darkens the colour and covers what is below: red falls to 128 and no blue
    // shines through. With 1000 added, the same 128 blends instead, leaving 127 of the blue.
    EXPECT_EQ(redBlue(25), (std::array{128, 0}));
    EXPECT_EQ(redBlue(45), (std::array{128, 127}));
}

TEST(SortedLists, WhatIsNotThereDrawsNothingAndIsLoggedOnce) {
    NewGame();
    ZSortLists lists;
    // Three entries that can't be drawn: a person who doesn't exist, an unknown resource, and a
    // known one with a frame it lacks. The square inserted after them shows that the rest of the
    // list is still drawn.
    lists.InsertGameObject(LIST, AppData::GOBJTYPE_HUMAN, 77, 0, AppData::RESBODY_WALK_D, 0, 50,
                           50);
    lists.InsertGameObject(LIST, AppData::GOBJTYPE_GAME, -1, 0, 999, 0, 50, 50);
    lists.InsertGameObject(LIST, AppData::GOBJTYPE_GAME, -1, 0, AppData::RESGAME_SEB_GROUND, 999,
                           50, 50);
    lists.InsertGameObject(LIST, Square(Graphics::RED, 0, 0));
    const size_t before = TestScreen().log().size();
    const auto draw = [&](Graphics& g) { lists.DrawZSortObjects(g, LIST); };
    EXPECT_TRUE(Paint(draw) == Paint([](Graphics& g) { g.FillRect(0, 0, 10, 8, Graphics::RED); }));
    for (int i = 0; i < 30; ++i) Paint(draw);
    // The list has been painted 31 times by now, yet there is one line for each of the three
    // missing things.
    EXPECT_EQ(std::ranges::count(TestScreen().log().substr(before), '\n'), 3);
}

TEST(ModelDrawing, NeighborsShowOtherLooksOfOneBuilding) {
    AppData& game = NewVillage();
    for (const int id : {AppData::CHIP_HOUSE1, AppData::CHIP_TAIKO}) {
        const auto look = [&](int xi, int yi, int frame = 0) {
            return GetLook(*game.chipModels_[id], frame, *game.map_->GetCell(xi, yi));
        };
        for (auto [xi, yi] :
             {std::pair{6, 5}, {7, 5}, {7, 6}, {7, 7}, {6, 7}, {5, 7}, {5, 6}, {5, 5}})
            EXPECT_NE(look(xi, yi), look(6, 6)) << id << " at " << xi << "," << yi;
        // The place chooses the look and the frame is added to it, so the next frame is exactly
        // one further on.
        EXPECT_EQ(look(6, 6, 1), look(6, 6) + 1) << id;  // turned, or beaten, it is still the same
    }
}

TEST(ModelDrawing, AModelStandsInTheMiddleOfItsBox) {
    AppData& game = NewGame();
    const ChipModel& house = *game.chipModels_[AppData::CHIP_HOUSE1];
    const Rect shape = house.GetSeb()->GetBRect(0);
    const auto [x, y] = GetDrawChipModelPosition(0, 0, 100, 80, house, 0);
    // The shape is measured from the drawing position, which needn't be its left edge; hence
    // shape.X is added before the middle is compared with half of the box's 100. Halving whole
    // numbers may cost a pixel.
    EXPECT_NEAR(x + shape.X + shape.Width / 2, 50, 1);
    EXPECT_EQ(y, 51);
    EXPECT_TRUE(Paint([&](Graphics& g) { DrawChipModel(g, house, 90, 100, 1, false); }) ==
                Paint([&](Graphics& g) { house.GetSeb()->Draw(g, 90, 100, 1, Seb::ALL_LAYERS); }));
}

TEST(CarriedGoods, OfEachPairTheUpperOneComesFirst) {
    NewGame();
    constexpr int LOG = AppData::RESGAME_SEB_MATERIAL_LOG;
    Cargo cargo;
    cargo.Pick(AppData::ITEM_WOOD, 3);
    const CarriedGoods logs(100, 100, AppData::RESBODY_CARRY_D, cargo);
    // The order holds within a pair only: 88 comes before 90, but the third log begins a new pair
    // and stays last, although at 86 it is the highest of all.
    const CarriedGoods::Unit expected[] = {{108, 88, LOG}, {112, 90, LOG}, {112, 86, LOG}};
    EXPECT_TRUE(std::ranges::equal(logs.GetUnits(), expected));

    cargo.Pick(AppData::ITEM_IRON, 40);
    // Three pieces of wood showed as three units, but forty of iron show as no more than twenty.
    EXPECT_EQ(CarriedGoods(100, 100, AppData::RESBODY_CARRY_U, cargo).GetUnits().size(), 20u);
}

TEST(CarriedGoods, AreSeenOnTheirCarrier) {
    Human& carrier = *NewVillage().humans_[Human::TYPE_VILLAGER].FirstElement();
    // Place, pose and frame are the same in both pictures, so only the load can make them differ.
    const auto paint = [&carrier] {
        return Paint([&carrier](Graphics& g) {
            DrawHuman(g, 100, 100, AppData::RESBODY_CARRY_D, 0, carrier);
        });
    };
    const Picture unladen = paint();
    carrier.cargo_.Pick(AppData::ITEM_WOOD, 3);
    EXPECT_FALSE(paint() == unladen);
}

TEST(MapEffects, EachPlaysOnceAndOnItsOwnMap) {
    MapEffects& effects = *NewGame().effects_;
    ZSortLists lists;
    const auto shown = [&](const Box& view, bool world) {
        // DrawEffect3D adds to the list, so without this the objects of the call before would be
        // counted again.
        lists.ClearZSortObjects();
        effects.DrawEffect3D(lists, view, world);
        return lists.GetObjects(LIST);
    };
    effects.AddEffectSteam(50, 60, 10);
    effects.AddEffectWorldExplosion(0, 0, 0);
    EXPECT_EQ(shown(EVERYWHERE, true).size(), 1u);
    // The steam belongs to this map but lies outside the view, and the explosion belongs to the
    // other one.
    EXPECT_EQ(shown({500, 500, 100, 100}, false).size(), 0u);
    // After 23 updates the steam is at its last step, and one more ends it. The last call of shown
    // has left it in the list, where its values are read.
    for (int i = 0; i < 23; ++i) effects.UpdateEffect3D();
    ASSERT_EQ(shown(EVERYWHERE, false).size(), 1u);
    const GameObject steam = lists.GetObjects(LIST).front();
    EXPECT_EQ((std::array{steam.frame, steam.y, steam.depth}), (std::array{3, 27, 9000}));
    effects.UpdateEffect3D();
    EXPECT_EQ(shown(EVERYWHERE, false).size() + shown(EVERYWHERE, true).size(), 0u);
}

TEST(MapEffects, ABallInFlightIsSavedAndBringsItsMoneyOnce) {
    AppData& game = NewGame();
    game.effects_->AddFirework({Firework::BALL, 0, 36, {30, 40, 5}, {60, 70, 80}});
    for (int i = 0; i < 30; ++i) game.effects_->UpdateFireworks();
    ByteArrayOutputStream out;
    game.effects_->SerializeFireworks(out);
    Bytes block = out.ToByteArray();

    MapEffects loaded;
    ByteArrayInputStream in(block);
    loaded.DeserializeFireworks(in);
    // With the 30 before saving these make 35 updates, one fewer than the 36 given to the ball, so
    // the money is still the 600 of a new game. Both sets of effects pay into the same save, but
    // the first isn't updated any more.
    for (int i = 0; i < 5; ++i) loaded.UpdateFireworks();
    EXPECT_EQ(game.save_->lngs[AppData::SAVEL_MONEY], 600);
    // Far more updates than the ball needs, so that a second payment would show.
    for (int i = 0; i < 50; ++i) loaded.UpdateFireworks();
    EXPECT_EQ(game.save_->lngs[AppData::SAVEL_MONEY], 610);

    block[11] = 7;  // its type
    ByteArrayInputStream damaged(block);
    EXPECT_THROW(loaded.DeserializeFireworks(damaged), IOException);
}

}  // namespace
}  // namespace vadrin
