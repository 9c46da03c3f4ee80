// The drawing of people.
#include "game/toolkit/figures.h"

#include <gtest/gtest.h>

#include "framework/core/log.h"
#include "framework/media/resource_manager.h"
#include "tests/game/game_host.h"

namespace vadrin {
namespace {

TEST(HumanDrawing, APersonInPartsIsTheSamePerson) {
    AppData& game = NewGame();
    const Picture nobody = Paint([](Graphics&) {});
    int drawn = 0;
    for (const Character& chara : game.characters_) {
        const int motion = chara.GetMotionType();
        // Motion types before the animals own four sprites each, the animals two each from 20 on:
        // type 1 starts at 4, the second animal at 22.
        const int seb = AppData::RESBODY_B_HAND_R +
                        (motion < MotionSetData::MOTIONTYPE_ANIMAL
                             ? motion * 4
                             : 20 + (motion - MotionSetData::MOTIONTYPE_ANIMAL) * 2);
        // The layers are split without a gap or an overlap: with 9 of them last is 8, and the
        // parts are 0 to 4 and 5 to 8. A single layer falls wholly into the first part.
        const int last = game.resBody_->seb[seb]->GetLayersNum() - 1;
        const Picture whole =
            Paint([&](Graphics& g) { DrawHuman(g, 120, 140, seb, 1, chara.id_); });
        const Picture parts = Paint([&](Graphics& g) {
            DrawHuman(g, 120, 140, seb, 1, chara.id_, {.lastLayer = last / 2});
            DrawHuman(g, 120, 140, seb, 1, chara.id_, {.firstLayer = last / 2 + 1});
        });
        EXPECT_TRUE(whole == parts) << chara.name_;
        // Two empty pictures are equal too, so the comparison above proves something only if the
        // person left a mark on the canvas.
        drawn += !(whole == nobody);
    }
    EXPECT_EQ(drawn, game.characters_.Length());
    // An id of -1 belongs to nobody and paints nothing.
    EXPECT_TRUE(Paint([&](Graphics& g) {
                    DrawHuman(g, 120, 140, AppData::RESBODY_B_HAND_R, 1, -1);
                }) == nobody);
}

// A sheet of heads whose cells all have a colour of their own: rows for directions, columns for faces.
TEST(HumanDrawing, TheHeadTurnsAndWonders) {
    AppData& game = NewGame();
    // Three heads side by side. The first asks for the top row of the sheet, the other two for the
    // second row. Mirroring turns their offsets round as well, so -10 and -20 land at 50 and 60
    // when drawn at 40.
    const StandIn bodies(game.resBody_, R"(sprite 3 up
layer
0 id 0 0,0 8x8@0,0
layer
0 id 0 0,32 8x8@-10,0 mirror
layer
0 id 0 0,32 8x8@-20,0 mirror
)");
    const StandIn heads(game.resHead_, "");
    game.resHead_->img = Array<Ref<Image>>{Image::CreateImage(64, 128, Image::Format::ARGB32)};
    for (int y = 0; y < 128; ++y) {
        for (int x = 0; x < 64; ++x) {
            const int cell = y / 32 * 2 + x / 32;
            // Red carries the number of the cell: cell 5 gives 165, and 165 / 30 is 5 again. The
            // added 15 keeps the value in the middle of its step, so a small change of colour does
            // not spoil the result.
            game.resHead_->img[0]->SetARGBPixel(x, y,
                                                Graphics::GetColorOfRGB(cell * 30 + 15, 0, 255));
        }
    }
    game.resHead_->img[0]->Apply();
    Character& chara = *game.characters_[12];
    chara.head_ = 0;
    // Nothing is worn, so no hat can cover the pixels that are read below.
    chara.equip_ = {-1, -1, -1, -1};
    chara.equipImages_ = Ints(0);
    chara.UpdateRenderInfo();

    const struct {
        int headDir, face;
        std::array<int, 3> cells;
    } cases[] = {{-1, -1, {0, 2, 2}}, {1, -1, {2, 4, 2}}, {0, -1, {0, 6, 0}}, {2, 1, {5, 3, 5}}};
    for (const auto& c : cases) {
        const Picture picture = Paint([&](Graphics& g) {
            DrawHuman(g, 40, 40, AppData::RESBODY_WALK_U, 0, chara.id_,
                      {.headDir = c.headDir, .face = c.face});
        });
        for (int i = 0; i < 3; ++i) {
            EXPECT_EQ(picture.at(44 + i * 10, 44).r / 30, c.cells[i])
                << "head " << i << " with direction " << c.headDir << ", face " << c.face;
        }
    }
}

// Their pictures share pages, and no hat ends a batch.
TEST(HumanDrawing, ACrowdTakesAFewDraws) {
    AppData& game = NewGame();
    game.GatherVillagePictures();
    int draws = 0;
    for (int frame = 0; frame < 2; ++frame) {  // the first one brings the pictures to their pages
        Log::IsLoggingDrawCall = true;
        Paint([&](Graphics& g) {
            for (const Character& chara : game.characters_) {
                const int i = chara.id_;
                DrawHuman(g, i % 10 * 24, i / 10 * 24, AppData::RESBODY_WALK_U + i % 4, 0, i);
            }
        });
        // Starting again from zero in both rounds leaves the count of the second frame alone, when
        // the pages are already filled.
        draws = 0;
        for (const auto& [material, count] : Log::EndLogDrawCall()) draws += count;
    }
    EXPECT_LE(draws, 6);
}

TEST(HumanDrawing, FramesOfAnimations) {
    AppData& game = NewGame();
    // Turning steps through the four directions of an animation; one without directions comes back
    // unchanged.
    EXPECT_EQ(AppData::GetRotateBody(AppData::RESBODY_WALK_U, 2), AppData::RESBODY_WALK_D);
    EXPECT_EQ(AppData::GetRotateBody(AppData::RESBODY_B_SWORD_R, 3), AppData::RESBODY_B_SWORD_L);
    EXPECT_EQ(AppData::GetRotateBody(AppData::RESBODY_FARM1, 1), AppData::RESBODY_FARM1);

    std::string sprites;  // six frames each
    for (int i = 0; i <= AppData::RESBODY_B_SWORD_R; ++i) {
        sprites += "sprite " + std::to_string(i) + " s" + std::to_string(i) +
                   "\nlayer\n0-5 id 0 0,0 8x8@0,0\n";
    }
    const StandIn bodies(game.resBody_, sprites);
    // These fit four ticks a frame: 9 / 4 is 2, and 25 / 4 is 6, which wraps to 0 after six
    // frames. The sword does not wrap but stays on its last frame, and a tick below zero counts as
    // the start.
    EXPECT_EQ(game.GetBodyFrame(AppData::RESBODY_WALK_U, 9), 2);
    EXPECT_EQ(game.GetBodyFrame(AppData::RESBODY_WALK_U, 25), 0);
    EXPECT_EQ(game.GetBodyFrame(AppData::RESBODY_B_SWORD_R, 50), 5);
    EXPECT_EQ(game.GetBodyFrame(AppData::RESBODY_B_SWORD_R, -3), 0);

    const Character& chara = *game.characters_[12];
    // Both references reach into the game's own tables, so the changes below are what frameAt
    // reads.
    MotionSetData& walk = *game.motionSetData_[AppData::MOTION_WALK];
    MotionData& motion = *game.GetMotion(chara, AppData::MOTION_WALK, false);
    motion.motionSpeed_ = {2, 2, 2};
    // The three lists belong to the postures. Only the first has frames: three of 2 ticks, hence
    // the length of 6 below.
    motion.motionFrames_ = {{7, 8, 9}, Ints(0), Ints(0)};
    motion.motionMaxFrame_ = {6, 0, 0};
    auto frameAt = [&](int tick, int posture, int speed) {
        return game.GetBodyFrame(chara, AppData::MOTION_WALK, tick, false, posture, speed);
    };
    walk.flag_ = MotionSetData::FLAG_LOOP;
    // Tick 7 is tick 1 of the second round, still frame 7. A speed of 4 replaces the 2 ticks, so 7
    // / 4 picks the second frame, 8.
    EXPECT_EQ(frameAt(7, 0, 0), 7);
    EXPECT_EQ(frameAt(7, 0, 4), 8);
    walk.flag_ = 0;
    // Without the loop flag the motion rests on its last frame.
    EXPECT_EQ(frameAt(70, 0, 0), 9);
    // This posture has an empty list, which gives 0.
    EXPECT_EQ(frameAt(7, MotionData::POSTURE_SIT, 0), 0);
}

}  // namespace
}  // namespace vadrin
