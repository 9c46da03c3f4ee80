// The text form of picture sets: the packed bytes, the lists of an archive, and what the reader refuses.
#include "tools/pack/sprites.h"

#include <gtest/gtest.h>

#include <fstream>
#include <map>

#include "tests/test_host.h"

namespace pack {
namespace {

const char* const kHead = "picture hut 0 600,2 60x58\nsprite 0 Hut\nlayer\n";

// Numbers of two bytes have the high one first: 600 is 2, 88. The drawing point is stored negated,
// so @30,58 becomes -30, -58 (ff e2, ff c6) and @0,-1 becomes 0, 1. The colour ff8000 ends as 255,
// 128, 0.
TEST(Sprites, OneRecordOfEachForm) {
    const std::string text = std::string(kHead) +
                             "0 hut @30,58 mirror translucent 84\n"
                             "2 id -2 16x9@0,-1 color ff8000\n";
    const Bytes expected{
        0xff, 0,  1,    0,    3,    0,    3,  // a layer, 3 frames, 3 keys
        0,    0,  0,    0,    0xff, 0xe2, 0xff, 0xc6, 1, 84,  255, 255, 255,  // the hut at -30, -58
        2,    88, 0,    2,    0,    60,   0,    58,   1,                      // 600, 2 of its image
        0,    1,  0xff, 0xff, 0,    0,    0,    0,    0, 0,   1,   0,   1,    // frame 1 is left out
        0,    2,  0xff, 0xfe, 0,    0,    0,    1,    0, 255, 255, 128, 0,
        0,    16, 0,    9};  // the rectangle
    EXPECT_EQ(PackAnimation(ReadSprites(text, "").animations[0]), expected);
}

TEST(Sprites, WhatCannotBeReadIsNamedWithItsLine) {
    const std::map<std::string, std::string> cases{
        {"0 barn @0,0", "line 4: picture \"barn\" doesn't exist"},
        {"0 hut 3,4", "line 4: \"3,4\" is no drawing point like @0,28"},
        {"0 hut @3", "line 4: \"3\" is no drawing point like @0,28"},
        {"0 id 1 4,4 0x8@0,0", "line 4: a picture is at least 1x1"},
        {"0 id 1 4,4 8x8@0,40000", "line 4: \"8x8@0,40000\" is no box like 32x30@16,30"},
        {"0 id 1 4,4", "line 4: the box is missing"},
        {"0 hut @0,0 translucent 256", "line 4: the share that is seen is 0 to 255"},
        {"0 hut @0,0 blurred", "line 4: \"blurred\" is no way to draw a picture"},
        {"0-1 hut @0,0\n1 hut @0,0", "line 5: frames count upwards in a layer"},
        {"\nsprite 0 Barn", "line 5: sprite 0 stands twice"},
        {"sprite 1 HUT", "line 4: sprite name \"hut\" stands twice"},
        {"sprite 1 my-hut", "line 4: a sprite's name has letters, digits and _ only"},
        {"sprite 1 Barn\n0 hut @0,0", "line 5: no layer has begun"},
        {"sprite 1 Barn like 7 mirror", "line 4: sprite 7 has no frames of its own"},
        {"picture hut 0 0,0 1x1", "line 4: picture \"hut\" stands twice"},
        {"layr", "line 4: \"layr\" is no span of frames like 0-3, nor another line of a set"},
    };
    // The try is the whole body of the loop, so a case that fails doesn't keep the next from
    // running.
    for (const auto& [lines, reason] : cases) try {
            ReadSprites(kHead + lines, "sprites.txt");
            ADD_FAILURE() << lines;
        } catch (const std::runtime_error& e) { EXPECT_EQ(e.what(), "sprites.txt: " + reason); }
}

// The lists of a set that shares its archive, has seasons, a gap and a mirrored sprite.
TEST(Sprites, ListsNumberImagesAndAnimations) {
    const TestHost host;
    const auto folder = host.folder / "equip.arms";
    std::filesystem::create_directories(folder);
    // Sprite 1 is left out to make the gap. The part of the folder's name after the dot, "arms",
    // becomes the prefix of the lists.
    std::ofstream(folder / "sprites.txt")
        << kHead << "0 hut @0,0\nsprite 2 Tuh like 0 mirror\natlas 5 2-9\n";
    // Each image holds its own name as content, so a packed entry shows which file it came from.
    for (const char* image : {"0_0.png", "0_1.png", "0_2.png", "0_3.png", "2.png"})
        std::ofstream(folder / image) << image;

    std::map<std::string, std::string> entries;
    for (const Entry& e : PackPictureSet(folder))
        entries[e.name] = std::string(e.bytes.begin(), e.bytes.end());
    // The row number is the sprite's number, so the gap must keep its row: empty.seb holds place
    // 1. The mirrored sprite is marked with ",u".
    EXPECT_EQ(entries["arms_seb.inf"],
              "equip.arms/hut.seb\nequip.arms/empty.seb\nequip.arms/tuh.seb,u\n");
    // The list of season 3 takes 0_3.png for image 0, keeps a blank row for the missing image 1
    // and falls back on the one 2.png. Image 2 lies in the range 2-9 of atlas 5, hence "a5".
    EXPECT_EQ(entries["arms_img3.inf"], "equip.arms/0_3.png\n\nequip.arms/2.png,a5\n");
    EXPECT_EQ(entries["equip.arms/2.png"], "2.png");
    EXPECT_EQ(entries.size(), 13u);

    // Seasons 1 to 3 of image 0 are still there, but without 0_0.png the set is refused.
    std::filesystem::remove(folder / "0_0.png");
    EXPECT_THROW(PackPictureSet(folder), std::runtime_error);
}

}  // namespace
}  // namespace pack
