// What tables derive from the sprites: chip models, motions, stages.
#include <gtest/gtest.h>

#include "game/state/tables/table_line.h"
#include "tests/game/game_host.h"

namespace vadrin {
namespace {

TEST(ChipModels, FramesComeFromTheSprites) {
    AppData& game = NewGame();
    const StandIn chips(game.resChip_[0], R"(sprite 0 hut
layer
layer
0-1 id 0 0,0 60x30@0,5
layer
0 id -9 1x1@0,-20
layer
0 id 0 0,0 9x9@0,0
layer
0 id 0 0,0 9x9@0,0
)");
    // Keys are column numbers of a row with 37 columns. Only the columns that matter here are
    // given.
    const std::map<int, std::string> cells{{0, "7"},
                                           {3, "1"},
                                           {7, "0,0,1&1,1,0"},
                                           {9, "2"},
                                           {10, "3"},
                                           {11, "1"},
                                           {12, "1,1&1,1@2,2"},
                                           {13, ""},
                                           {19, "0"},
                                           {20, "4"},
                                           {33, "1"}};
    const auto row = MakeRow<ChipModel>(0, TableText(37, cells));
    ChipModel& hut = *row;
    EXPECT_EQ(hut.cost1_, 1);
    EXPECT_EQ(hut.cost2_, 30);
    hut.NewGame();
    // The first number of each pair packs two values, one in the low 16 bits and one above them: 5
    // | 2 << 16 is 131077.
    EXPECT_EQ(hut.depthLayers_[0], (Ints2{{2 | 0 << 16, 1500}, {5 | 2 << 16, 2001}}));
    EXPECT_EQ(hut.depthLayers_[1], (Ints2{{5 | 0 << 16, 1500}}));
    // The second size is the first with its sides exchanged, 2 by 3 and 3 by 2, from columns 9 and
    // 10.
    EXPECT_EQ(hut.rotateFrameSize_, (Ints2{{2, 3}, {3, 2}}));
    // The two parts of column 12 come out in the opposite order: the text after the @ is found at
    // index 0, the text before it at index 1.
    EXPECT_EQ(*hut.moveMapTable_[0], Ints2{(Ints{2, 2})});
    EXPECT_EQ(*hut.moveMapTable_[1], (Ints2{{1, 1}, {1, 1}}));
    EXPECT_FALSE(hut.nodeMapTable_[0]);
    EXPECT_FALSE(hut.CheckSpace(0));
    EXPECT_TRUE(hut.CheckSpace(1));
    // A negative number gets a plain no and must not be used as an index.
    EXPECT_FALSE(hut.CheckSpace(-1));
    EXPECT_TRUE(hut.checkHeight_);

    // An empty text where column 6 needs a value stops the loading with an exception; it doesn't
    // count as zero.
    EXPECT_THROW(MakeRow<ChipModel>(0, TableText(37, {{6, ""}})), TableException);
}

TEST(Motions, BlowsAndEffectsComeFromTheSprites) {
    AppData& game = NewGame();
    const StandIn bodies(game.resBody_, R"(sprite 0 slash
layer
0-3 id 0 0,0 9x9@0,0
4 id -10 1x1@0,0
5 id 0 0,0 9x9@0,0
sprite 1 flash
layer
0 id 0 0,0 9x9@0,0
)");
    MotionSetData motions;
    // The neighbouring literals join into one row. Tabs part its columns, # the fields of a
    // motion, & the steps and commas the numbers of a step.
    motions.Load(
        "9\tslash\t0\t1#slash#0#2#2#3,9&4,9&5,9#2##1##\t1#flash#0#3#1#0,1&&2#1##1##\t2#gone.dat#0#"
        "0#1#0#1#0#1#0");
    motions.NewGame();
    const Ref<MotionData>& drawn = motions.motions_[MotionSetData::MOTIONTYPE_SWORD][1];
    EXPECT_EQ(drawn->seb_, 0);
    // Only the first number of each step is a frame: 3,9&4,9&5,9 gives 3, 4 and 5.
    EXPECT_EQ(drawn->motionFrames_[0], (Ints{3, 4, 5}));
    EXPECT_EQ(drawn->motionMaxFrame_, (Ints{6, 0, 0}));
    EXPECT_EQ(drawn->attackFrame_[0], 2);
    EXPECT_EQ(drawn->effectSeb_, 1);
    // The empty step in 0,1&&2 stays as an empty list. Dropping it would move the 2 to an earlier
    // step of the motion.
    EXPECT_EQ(drawn->effectFrames_[0], (Ints2{{0, 1}, Ints(0), {2}}));
    // Compares references, not contents: both places hold the same object, so a change to one
    // shows in the other.
    EXPECT_EQ(motions.motions_[1][0], drawn)
        << "a motion without a variant of its own shares the other one";
    // A sprite file that isn't there doesn't stop the loading. The number becomes -1 and the name
    // is kept.
    EXPECT_EQ(motions.motions_[2][0]->seb_, -1);
    EXPECT_EQ(motions.motions_[2][0]->sebFile_, "gone.dat");
    EXPECT_FALSE(motions.motions_[3][0]);
}

TEST(Stages, TheRoadIsMadeOfItsPieces) {
    AppData& game = NewGame();
    const StandIn scenery(game.resStgObj_, R"(sprite 0 img
layer
0 id 0 0,0 120x9@0,0
1 id 0 0,0 80x9@0,0
2 id 0 0,0 100x9@0,0
layer
1 id -10 30x1@-5,0
)");
    // The id also goes into column 3, and the widths expected below are those of the sprite frame
    // with the same number: 120 for object 0, 80 for object 1.
    auto object = [](const char* id, const char* type, const char* altitude, const char* flag) {
        return MakeRow<StageObjectData>(
            0,
            TableText(12,
                      {{0, id}, {2, type}, {3, id}, {5, altitude}, {6, ""}, {8, "6"}, {11, flag}}));
    };
    std::vector<std::unique_ptr<StageObjectData>> objects;
    objects.push_back(object("0", "0", "10", "8"));  // road to fight on
    objects.push_back(object("1", "0", "-4", "0"));  // and to march on
    objects.push_back(object("2", "1", "0", "16"));  // a hedge
    // The objects must be in the game's table before the stage is laid out, as their heights and
    // widths come from there.
    game.stageObjectData_ = Table<StageObjectData>(std::move(objects));

    StageData stage;
    stage.Load("\t0,0,0,0&1,0,0,0&-1&0,0,0,0@&2,0,0,0&&-1\t\t0");
    // The -1 in third place repeats the piece before it, so the road runs 0, 1, 1, 0.
    EXPECT_EQ(stage.referTable_[0][2], (Ints{1, 0, 0, 0}));
    stage.NewGame();
    // Each piece starts where the last one ends: 0, 120, 120 + 80 = 200 and 200 + 80 = 280. The
    // total is 280 + 120 = 400.
    EXPECT_EQ(stage.roadList_,
              (Ints2{{0, 0, 120, 1}, {1, 120, 80, 0}, {1, 200, 80, 0}, {0, 280, 120, 3}}));
    // The heights add up along the road: 0, then +10, -4, -4 and +10 give 10, 6, 2 and 12. There
    // is one entry more than there are pieces.
    EXPECT_EQ(stage.altitude_, (Ints{0, 10, 6, 2, 12}));
    EXPECT_EQ(stage.distance_, 400);
    EXPECT_EQ(stage.GetDistanceMeter(), 1700);
    EXPECT_EQ(game.stageObjectData_[1]->leftSpace_, -5);
    EXPECT_EQ(game.stageObjectData_[1]->rightSpace_, 35);

    using Place = std::array<int, 2>;
    // The first and the last of three stand at 35 and -35, the same distance to either side of the
    // middle and at the same depth.
    EXPECT_EQ(stage.GetFormationPosition(0, 0, 1, 3, true), (Place{35, 20}));
    EXPECT_EQ(stage.GetFormationPosition(0, 0, 3, 3, true), (Place{-35, 20}));
    EXPECT_EQ(stage.GetFormationPosition(1, 1, 1, 3, true), (Place{10, 42}));
    EXPECT_EQ(stage.GetFormationPosition(0, 0, 1, 0, false, 50), (Place{7, 53}));
}

}  // namespace
}  // namespace vadrin
