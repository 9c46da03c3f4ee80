// Step costs, the two searches, and the choices that are made on their results.
#include <gtest/gtest.h>

#include "tests/game/village/plain.h"

using namespace vadrin;
using namespace vadrin::plain;

namespace {

// The numbers index the costs of a cell by side and are also the starting direction of a search.
// Up means a smaller yi.
constexpr int UP = 0, RIGHT = 1, DOWN = 2, LEFT = 3;

Map& Plain() {
    // Must come after NewGame, which gives fresh models, and before the map is laid. Costs are
    // multiplied by ten, so a step on grass costs 10.
    NewGame().chipModels_[GRASS]->cost1_ = 1;
    return Lay(GrassFile(12, 12));
}

/// From the goal back to the start.
std::vector<Place> Way(const RouteMap& routes) {
    std::vector<Place> way;
    // Follows the links that each node keeps to the one before it. The start has -1 there, and so
    // has the goal of a failed search, which gives an empty way.
    for (Place at = routes.GetGoal(); at[0] != -1;) {
        way.push_back(at);
        const RouteNode& node = routes.At(at[0], at[1]);
        at = {node.fromX_, node.fromY_};
    }
    return way;
}

bool Passes(const RouteMap& routes, Place place) {
    return std::ranges::count(Way(routes), place) == 1;
}

std::array<int, 2> Step(const Map& map, int xi, int yi, size_t side) {
    const auto& costs = map.GetCell(xi, yi)->neighborRouteCost_;
    // The first value is for plain walking, the second for a search that may break through. At a
    // fence the first is -1 and the second a price.
    return {costs[0][side], costs[1][side]};
}

TEST(Ways, StepsCostWhatTheyLeadOnto) {
    Map& map = Plain();
    AppData& game = Game();
    const int fence = game.chipModels_[FENCE]->cost2_ * 10,
              site = game.chipModels_[AppData::CHIP_KOUZI]->cost2_ * 10;
    map.GetCell(5, 1)->territory_ = UNKNOWN_LAND;
    map.GetCell(7, 1)->territory_ = -1;
    for (const int xi : {3, 5, 7}) Put(map, FENCE, xi, 1);
    map.Build(GREAT_STORE, 4, 6, false);
    // Set before the tree is put down, so that its steps are reckoned with it.
    game.chipModels_[CHERRY]->moveMapCells_[0][1][1] = 1;  // one may step down from it, not up
    Put(map, CHERRY, 9, 9);

    using Costs = std::array<int, 2>;
    EXPECT_EQ(Step(map, 0, 0, UP), (Costs{-2, -2}));
    EXPECT_EQ(Step(map, 3, 2, UP), (Costs{-1, fence}));
    // Land that is not home costs 1000 more to enter, whether it is unknown or has no territory at
    // all.
    EXPECT_EQ(Step(map, 5, 2, UP), (Costs{-1, fence + 1000}));
    EXPECT_EQ(Step(map, 7, 2, UP), (Costs{-1, fence + 1000}));
    // Leaving the fence costs as much as entering it, but there is no extra 1000, because the step
    // leads back onto home land.
    EXPECT_EQ(Step(map, 5, 1, DOWN), (Costs{-1, fence}));
    EXPECT_EQ(Step(map, 5, 6, LEFT), (Costs{-1, site}));
    EXPECT_EQ(Step(map, 4, 6, RIGHT), (Costs{-1, site}));
    EXPECT_EQ(Step(map, 4, 6, LEFT)[0], 10);  // within the site
    EXPECT_EQ(Step(map, 9, 9, LEFT)[0], 10);
    EXPECT_EQ(Step(map, 8, 9, RIGHT)[0], -1);
}

TEST(Ways, TheWayEndsBesideItsTargetAndTurnsOnce) {
    Map& map = Plain();
    // The map hands out the same RouteMap each time, so this reference shows the result of
    // whichever search ran last.
    const RouteMap& routes = map.GetRouteMap(2, 2, 5, 4);
    EXPECT_EQ(routes.GetGoal(), (Place{4, 4}));
    // Four steps at 10 and 1 for the single turn: down to (2, 4), then right to (4, 4), beside the
    // target.
    EXPECT_EQ(routes.At(4, 4).cost_, 41);
    EXPECT_TRUE(Passes(routes, {2, 4}));

    // Without a target the search covers the whole map. He starts facing down, so the step down
    // costs 10 and the step up 11, the turn included.
    map.GetRouteMap(2, 2, -1, -1, DOWN);
    EXPECT_EQ(routes.At(2, 3).cost_, 10);
    EXPECT_EQ(routes.At(2, 1).cost_, 11);
    EXPECT_TRUE(routes.IsReached(11, 11));
    EXPECT_EQ(map.GetRouteMap(2, 2, 2, 2).GetGoal(), (Place{2, 2}));
    // Column 12 is just off a map of 12 columns. Such a search is not begun, and even its start
    // stays unreached.
    EXPECT_FALSE(map.GetRouteMap(2, 2, 12, 2, -1, true).IsReached(2, 2));
    EXPECT_FALSE(map.GetRouteMapDFS(-1, 2).IsReached(0, 2));
}

TEST(Ways, AWallIsGoneRoundOrBrokenThroughWhereItIsCheapest) {
    Map& map = Plain();
    // The river is made much cheaper to cross than the fence, so that the place to break through
    // is plain once the gap is closed.
    Game().chipModels_[FENCE]->cost2_ = 30;
    Game().chipModels_[RIVER]->cost2_ = 5;
    for (int yi = 0; yi < 12; ++yi) {
        if (yi != 9) Put(map, yi == 5 ? RIVER : FENCE, 6, yi);
    }
    const RouteMap& routes = map.GetRouteMap(2, 2, 9, 2, -1, true);
    // Seven steps down, seven across and six up again make 20, and the start is counted as well.
    EXPECT_EQ(Way(routes).size(), 21u);
    EXPECT_TRUE(Passes(routes, {6, 9}));

    Put(map, FENCE, 6, 9);
    EXPECT_EQ(map.GetRouteMap(2, 2, 9, 2).GetGoal(), (Place{-1, -1}));
    // The fence cannot be entered on foot, so asking with the steps of the flood finds nothing.
    // Asked with -1, it gives the reached cell beside it, (5, 3).
    EXPECT_FALSE(routes.GetNearNeighborNode(6, 3, MapChip::NROUTE_DFS));
    EXPECT_EQ(routes.GetNearNeighborNode(6, 3, -1), &routes.At(5, 3));
    EXPECT_TRUE(Passes(map.GetRouteMap(2, 2, 9, 2, -1, true), {6, 5}));
}

TEST(Ways, TheGoalIsABuildingWithItsOpenSides) {
    Map& map = Plain();
    Put(map, GREAT_STORE, 5, 5);
    auto goals = [&] {
        const RouteMap& routes = map.GetRouteMap(0, 0, 4, 5);
        // Six by six cells from (2, 2), row by row with a space after each row. The store covers
        // columns 4 and 5 of rows 4 and 5.
        std::string picture;
        map.ForEachCell({2, 2, 6, 6}, [&](const MapChip& cell) {
            picture += routes.At(cell.xi_, cell.yi_).Check(RouteNode::FLAG_GOAL) ? '#' : '.';
            if (cell.xi_ == 7) picture += ' ';
        });
        return picture;
    };
    EXPECT_EQ(goals(), "...... ..##.. .####. .####. ..##.. ...... ");
    Put(map, FENCE, 3, 4);
    // The fence at (3, 4) takes away that one cell, and the other open sides remain goals.
    EXPECT_EQ(goals(), "...... ..##.. ..###. .####. ..##.. ...... ");
}

TEST(Ways, TheFloodCountsStepsUpToItsLimit) {
    Map& map = Plain();
    const RouteMap& routes = map.GetRouteMapDFS(0, 0, 10);
    // Nine steps at 10, with nothing added for turns. The cell ten steps away lies beyond a limit
    // of 10, while a limit of 1 still reaches the next cell.
    EXPECT_EQ(routes.At(4, 5).cost_, 90);
    EXPECT_FALSE(routes.IsReached(5, 5));
    EXPECT_TRUE(map.GetRouteMapDFS(0, 0, 1).IsReached(1, 0));
    EXPECT_FALSE(routes.IsReached(1, 1));

    RouteMap unpacked(map);
    unpacked.ConvertFromCache(map.GetRouteMapDFS(3, 3).ConvertToCache());
    EXPECT_EQ(unpacked.At(7, 9).cost_, 100);
    // By now routes holds the flood from (3, 3) as well, so packing the unpacked copy again must
    // give the same cache.
    EXPECT_EQ(unpacked.ConvertToCache(), routes.ConvertToCache());
}

TEST(Ways, BuildingsAreOrderedByTheWayToTheirDoors) {
    Map& map = Plain();
    MapChip &far = Put(map, HOUSE, 9, 0), &left = Put(map, HOUSE, 0, 3),
            &right = Put(map, HOUSE, 3, 0);
    MapChip &site = *map.Build(HOUSE, 1, 1, false), &hut = Put(map, WOODCUTTER, 0, 7);
    const RouteMap& routes = map.GetRouteMapDFS(0, 0);
    EXPECT_EQ(routes.GetLowestMapChip(hut.xi_, hut.yi_), map.GetCell(0, 6));
    Cells nearest;
    const Buildings houses{far.building_, left.building_, site.building_, right.building_,
                           left.building_};
    routes.AdjustLinkedBuildings(houses.elementData(), false, nearest);
    // The left and right houses are both two steps away and come in the order of the list. The
    // unfinished house is left out, and the one listed twice appears once.
    EXPECT_EQ(nearest, (Cells{&left, &right, &far}));
}

TEST(Ways, WhatABuildingReachesFollowsTheMap) {
    Map& map = Plain();
    Building& house = *Put(map, HOUSE, 0, 0).building_;
    Put(map, WORKSHOP, 11, 0);  // ten steps to its door
    EXPECT_TRUE(house.GetAroundWorkshop().IsEmpty());
    EXPECT_EQ(house.GetAroundBuildings().Size(), 2);

    Building& workshop = *map.Build(WORKSHOP, 0, 10, false)->building_;
    EXPECT_TRUE(house.GetAroundWorkshop().IsEmpty());
    // Update tells when the building is finished, and only then does the house count it as a
    // workshop.
    while (!workshop.Update()) {}
    ASSERT_EQ(house.GetAroundWorkshop().Size(), 1);
    EXPECT_EQ(house.GetAroundWorkshop().FirstElement().steps, 9);
    // Going round the fence makes the way two steps longer, 11 instead of 9, which is out of
    // reach. The answer must change although no building has.
    Put(map, FENCE, 0, 5);
    EXPECT_TRUE(house.GetAroundWorkshop().IsEmpty());
}

}  // namespace
