/*
 * Draws texts and pictures through the GUI of a ScreenHost and judges them by their pixels: where
 * the ink begins and ends, or whether two frames are equal. What width() measures is held against
 * what label() has drawn. The helper ink() starts a new frame before it draws; tests that compare
 * two pictures call nextFrame() themselves between them.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "tests/support/screen_host.h"

namespace {

using namespace host;

constexpr int W = 900, H = 128;

class GuiTest : public testing::Test {
protected:
    // First and last column with ink when the text is drawn at x = 100.
    std::pair<int, int> ink(Str text, const TextStyle& style) {
        host_.nextFrame();
        get().gui->label(text, 100, 4, style);
        Picture picture = host_.picture();
        // Without ink these start values stay and the result is {900, -1}. Pixels lie row by row,
        // so i % W is the column.
        int first = W, last = -1;
        for (int i = 0; i < W * H; ++i)
            if (picture.pixels[size_t(i)].r)
                first = std::min(first, i % W), last = std::max(last, i % W);
        return {first, last};
    }

    ScreenHost host_{W, H};
    const Face* face_ = get().gui->face("Fonts/default");
};

TEST_F(GuiTest, TextsAreAsWideAsMeasured) {
    ASSERT_TRUE(face_);
    for (int size : {8, 12, 15, 24, 36, 54})
        for (int bold : {0, 1})
            for (Str text : {"むらの武将", "ｶﾀｶﾅﾞ", "Wave 123", "鬱■～→"}) {
                TextStyle style{face_, size, bold, {1, 1, 1}};
                int width = int(get().gui->width(text, style));
                auto [first, last] = ink(text, style);
                // Ink must start at the origin or later and end within the last size columns of
                // the measured width: at size 12 and width 60, last lies from 148 to 159.
                EXPECT_GE(first, 100) << text << " at " << size;
                EXPECT_LT(last, 100 + width) << text << " at " << size;
                EXPECT_GE(last, 100 + width - size) << text << " at " << size;
            }
}

TEST_F(GuiTest, ALetterKeepsAHookThatHangsOver) {
    TextStyle style{get().gui->face("Fonts/default-en"), 36, 0, {1, 1, 1}};
    for (auto [hooked, plain] : {std::pair("ď", "d"), {"ľ", "l"}}) {
        // The caron hangs out to the right, so the ink passes the width of the plain letter but
        // must stay within the width measured for the hooked one.
        int last = ink(hooked, style).second;
        EXPECT_GE(last, 100 + int(get().gui->width(plain, style))) << hooked;
        EXPECT_LT(last, 100 + int(get().gui->width(hooked, style))) << hooked;
    }
}

TEST_F(GuiTest, PiecesStandWhereTheWholeTextHasThem) {
    TextStyle style{face_, 13, 0, {1, 1, 1}};
    get().gui->label("村づくりAV.", 3, 4, style);
    Picture whole = host_.picture();
    host_.nextFrame();
    // A float, so that fractions of a width add up. The cut between A and V also demands that the
    // whole text sets this pair no closer than its single letters.
    float x = 3;
    for (Str part : {"村づ", "くり", "A", "V."}) {
        get().gui->label(part, x, 4, style);
        x += get().gui->width(part, style);
    }
    EXPECT_EQ(whole.pixels, host_.picture().pixels);
}

TEST_F(GuiTest, AMissingSignIsABoxOneSizeWide) {
    TextStyle style{face_, 20, 0, {1, 1, 1}};
    EXPECT_EQ(get().gui->width("\U0001F9FF", style), 20);
    auto [first, last] = ink("\U0001F9FF", style);
    EXPECT_GE(first, 100);
    EXPECT_GT(last - first, 10);
}

TEST_F(GuiTest, WhatAFaceLacksComesFromTheDefaultOne) {
    TextStyle english{get().gui->face("Fonts/default-en"), 20, 0, {1, 1, 1}}, japanese = english;
    japanese.face = face_;
    ASSERT_TRUE(english.face);
    get().gui->label("Hi, ふみ!", 3, 4, english);
    Picture whole = host_.picture();
    host_.nextFrame();
    float x = 3;
    for (auto [part, style] : {std::pair("Hi, ", english), {"ふみ", japanese}, {"!", english}}) {
        get().gui->label(part, x, 4, style);
        x += get().gui->width(part, style);
    }
    EXPECT_EQ(whole.pixels, host_.picture().pixels);
    EXPECT_EQ(get().gui->width("Hi, ふみ!", english), x - 3);
}

TEST_F(GuiTest, LettersOfOtherLanguagesAreNoBoxes) {
    TextStyle style{face_, 20, 0, {1, 1, 1}}, russian = style;
    russian.face = get().gui->face("Fonts/default-ru");
    EXPECT_EQ(get().gui->width("ї", style), get().gui->width("ї", russian));
}

TEST_F(GuiTest, AFullSheetStillDrawsEveryGlyph) {
    TextStyle style{face_, 100, 0, {1, 1, 1}};
    auto before = ink("永", style);
    std::string signs;
    // Three bytes of UTF-8, enough for U+0800 to U+FFFF: 0x4E00 becomes E4 B8 80. The signs end at
    // U+5183, so 永 (U+6C38) is not among them.
    for (int code = 0x4E00; code < 0x4E00 + 900; ++code)
        signs += {char(0xE0 | code >> 12), char(0x80 | (code >> 6 & 63)), char(0x80 | (code & 63))};
    ink(signs, style);
    EXPECT_EQ(ink("永", style), before);
}

TEST_F(GuiTest, GroupsClipAndMoveTheOrigin) {
    auto red = get().gpu->texture(1, 1, Format::ARGB32);
    red->pixels()[0] = {255, 0, 0, 255};
    red->apply();
    get().gui->begin({100, 20, 50, 30});
    get().gui->picture(*red, {-10, 5, 500, 10}, {0, 0, 1, 1}, true);
    get().gui->end();
    get().gui->begin({30, 20, 0, 30});  // nothing fits in there
    get().gui->picture(*red, {0, 0, 50, 50}, {0, 0, 1, 1}, true);
    get().gui->end();
    Picture picture = host_.picture();
    for (int i = 0; i < W * H; ++i) {
        int x = i % W, y = i / W;
        // In x the picture would reach from 100 - 10 = 90 to 590 and is clipped to 100 up to 150;
        // in y it starts at 20 + 5 = 25 and is 10 high. The group of width 0 adds nothing.
        bool inside = x >= 100 && x < 150 && y >= 25 && y < 35;
        ASSERT_EQ(picture.at(x, y).r, inside ? 255 : 0) << x << ", " << y;
    }
}

TEST_F(GuiTest, ADamagedFontIsMissing) {
    Path assets = host_.folder / "assets";
    Bytes font = readFile(std::filesystem::read_symlink("/proc/self/exe").parent_path() /
                          "../assets/Fonts/default.ttf")
                     .value();
    writeFile(assets / "cut.ttf", View(font).first(2000));
    writeFile(assets / "text.otf", View(reinterpret_cast<const uint8_t*>("no font"), 7));
    // Started after the files are written, with their folder as its assets. Of the three names,
    // the log is searched for the cut font alone.
    ScreenHost other(W, H, assets);
    for (Str name : {"cut", "text", "none"}) EXPECT_FALSE(get().gui->face(name)) << name;
    EXPECT_NE(other.log().find("damaged cut.ttf"), std::string::npos);
}

}  // namespace
