// Sprite animations from their text form to what a frame looks like.
#include "framework/media/seb.h"

#include <gtest/gtest.h>

#include "tools/pack/sprites.h"

namespace tovan::orrin::ui {
namespace {

// Packs short sprite texts into bytes, reads them with Seb and compares sprites, rectangles and
// depth groups with values worked out by hand; nothing is drawn. Packed goes through the packing
// tool, PackedOld writes the earlier layout number by number, and Keyframes skips the text so that
// a test can leave frames without a keyframe. From there on the tests use only what Seb answers
// for a frame and a layer, where a frame number raised by 10000 means the mirrored frame.
Bytes Packed(const std::string& frames) {
    return pack::PackAnimation(pack::ReadSprites("sprite 0 a\nlayer\n" + frames, "").animations[0]);
}

// The older form of the same animation: ten numbers a keyframe.
Bytes PackedOld(const std::string& frames) {
    const pack::Animation animation =
        pack::ReadSprites("sprite 0 a\nlayer\n" + frames, "").animations[0];
    Bytes out;
    // Two bytes, the high one first. Negative values keep their low 16 bits, so -9 becomes ff f7.
    auto number = [&](int value) {
        out.push_back(uint8_t(value >> 8)), out.push_back(uint8_t(value));
    };
    number(int(animation.layers.size())), number(animation.frames);
    for (const std::vector<pack::Keyframe>& layer : animation.layers) {
        number(int(layer.size())), number(0);
        for (const pack::Keyframe& k : layer) {
            for (int value : {k.frame, k.image, k.u, k.v, k.w, k.h, k.x, k.y}) number(value);
            // A picture ends with its two mirror flags, so this form has no room for a picture's
            // blend. The negative kinds use the same two numbers for a blend byte and three colour
            // bytes: blend 2 with a first colour byte of ff gives 0x40 << 8 | 0xff = 0x40ff.
            if (k.image >= 0) number(k.mirrored), number(k.flipped);
            else
                number((k.blend ? 0x10 << k.blend : 0) << 8 | k.color[1]),
                    number(k.color[2] << 8 | k.color[3]);
        }
    }
    return out;
}

// Colours of 0x80000000 and above don't fit in int32_t; they are written unsigned and keep their
// bits.
constexpr int32_t Argb(uint32_t color) { return static_cast<int32_t>(color); }

TEST(SebTest, EveryKindSurvivesBothForms) {
    // The text names the drawing point within the piece and the sprite holds the offset from it,
    // so "@9,-10" is expected as -9, 10. Numbers such as 300, 700 and -900 need more than one
    // byte.
    const struct {
        const char* text;
        Sprite expected;
        bool old;  // the older form can say it
    } cases[] = {
        {"0 id 3 5,6 7x8@9,-10", {0, 3, 5, 6, 7, 8, -9, 10}, true},
        {"0 id 300 999,6 700x8@900,0 mirror flip", {0, 300, 999, 6, 700, 8, -900, 0, 1, 1}, true},
        {"0 id 3 5,6 7x8@0,0 subtract 9",
         {0, 3, 5, 6, 7, 8, 0, 0, 0, 0, 3, Argb(0x09ffffff)},
         false},
        {"0 id 3 5,6 7x8@0,0 translucent 255",
         {0, 3, 5, 6, 7, 8},
         false},  // hides nothing: no blend
        {"0 id -1 1x1@0,0", {0, -1, 0, 0, 1, 1}, true},
        {"0 id -2 7x8@0,0 color 123456",
         {0, -2, 0, 0, 7, 8, 0, 0, 0, 0, 0, Argb(0xff123456)},
         true},
        {"0 id -3 7x8@0,0 color ff1234 add 128",
         {0, -3, 0, 0, 7, 8, 0, 0, 0, 0, 2, Argb(0x80ff1234)},
         true},
        {"0 id -4 -7x8@0,0 color 000001",
         {0, -4, 0, 0, -7, 8, 0, 0, 0, 0, 0, Argb(0xff000001)},
         true},
        {"0 id -8 -3,4 7x8@1,2", {0, -8, -3, 4, 7, 8, -1, -2}, true},
        {"0 id -9 1x1@0,-15", {0, -9, 0, 0, 1, 1, 0, 15}, true},
        {"0 id -10 1x1@3,0", {0, -10, 0, 0, 1, 1, -3, 0}, true},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(Seb(Packed(c.text)).GetSprite(0, 0), c.expected) << c.text;
        if (!c.old) continue;
        const Sprite sprite = Seb(PackedOld(c.text)).GetSprite(0, 0);
        EXPECT_EQ(sprite, c.expected) << c.text << " in the older form";
    }
    // No blend, but a colour.
    const pack::Keyframe odd{.image = 3, .u = 5, .v = 6, .w = 7, .h = 8, .blend = 0x10};
    EXPECT_EQ(Seb(pack::PackAnimation({"", "", 1, {{odd}}})).GetSprite(0, 0),
              (Sprite{0, 3, 5, 6, 7, 8}));
}

TEST(SebTest, BrokenFilesThrow) {
    Bytes whole = Packed("0 id 3 5,6 7x8@9,0\nlayer\n0 id -2 8x8@0,0 add 7");
    // Up to here reaches the animation itself. Each block after it is a four-byte length and that
    // many bytes: 14 covers the four letters of RECT and five numbers of two bytes. The MORE block
    // has to be passed over to reach it.
    const size_t end = whole.size();
    const Bytes other{0, 0, 0, 5, 'M', 'O', 'R', 'E', '!'};
    const Bytes pixels{0, 0, 0, 14, 'R', 'E', 'C', 'T', 0, 1, 0, 2, 0, 3, 0, 4, 0, 5};
    whole.insert(whole.end(), other.begin(), other.end());
    whole.insert(whole.end(), pixels.begin(), pixels.end());
    EXPECT_EQ(Seb(whole).GetPixelRect(0), Rect(2, 3, 4, 5));

    for (size_t length = 0; length < whole.size(); length++) {
        const Bytes cut(whole.begin(), whole.begin() + ptrdiff_t(length));
        // Only a cut exactly between blocks leaves a whole file. Without its RECT block, the pixel
        // rectangle falls back to the bounding one.
        if (length == end || length == end + other.size()) {
            EXPECT_EQ(Seb(cut).GetPixelRect(0), Seb(cut).GetBRect(0));
        } else {
            // The braces matter: with round brackets the statement would declare a variable named
            // cut instead of reading the bytes.
            EXPECT_THROW(Seb{cut}, Exception) << length;
        }
    }
    // Each byte in turn is set to extreme values. The file may still load and answer, or throw
    // IOException; any other exception fails the test.
    for (size_t i = 0; i < whole.size(); i++)
        for (const int byte : {0x00, 0x7f, 0x80, 0xff}) {
            Bytes wrong = whole;
            wrong[i] = uint8_t(byte);
            try {
                Seb seb(wrong);
                // A changed byte can make the frame count very large, so only every fiftieth frame
                // is asked for.
                for (int32_t f = 0; f < seb.GetMaxFrame(); f += 50) seb.GetPixelRect(f);
            } catch (const IOException&) {}
        }
    EXPECT_THROW(Seb(Bytes{0xfe, 0, 0, 0, 1}), IOException);  // version 2
}

// A layer with these keyframes only, without the text form's hold between them.
Seb Keyframes(std::vector<pack::Keyframe> keys, int frames) {
    return Seb(pack::PackAnimation({"", "", frames, {std::move(keys)}}));
}

TEST(SebTest, PositionsSlideBetweenKeyframes) {
    auto key = [](int frame, int x, int w = 10, int u = 0) {
        return pack::Keyframe{.frame = frame, .image = 0, .x = x, .u = u, .w = w};
    };
    const Seb slow = Keyframes({key(0, 0, 10, 7), key(10, 100, 20)}, 20);
    const Seb quick = Keyframes({key(1, 0), key(4, 10)}, 5),
              back = Keyframes({key(0, 0), key(3, -10)}, 4);
    // Positions are cut towards zero: a third of 10 is 3, two thirds are 6, and the way back gives
    // -3 and -6, not -4 and -7. Mirroring frame 10 takes the width with it: -(100 + 20) = -120.
    const struct {
        const Seb& seb;
        int frame, x;
    } cases[] = {{slow, 3, 30}, {slow, 5, 50}, {slow, 10, 100}, {quick, 2, 3},
                 {quick, 3, 6}, {back, 1, -3}, {back, 2, -6},   {slow, 10010, -120}};
    for (const auto& c : cases) EXPECT_EQ(c.seb.GetSprite(c.frame, 0).TransX, c.x) << c.frame;
    // Size and place in the picture don't slide; they stay those of the earlier keyframe until the
    // next one. Before the first keyframe and after the last, the layer is empty.
    EXPECT_EQ(slow.GetSprite(5, 0).W, 10);
    EXPECT_EQ(slow.GetSprite(5, 0).U, 7);
    EXPECT_TRUE(slow.GetSprite(11, 0).IsEmpty());
    EXPECT_TRUE(quick.GetSprite(0, 0).IsEmpty());
    EXPECT_THROW(slow.GetSprite(0, 1), IndexOutOfBoundsException);
}

TEST(SebTest, MirroredAboutTheDrawingPoint) {
    for (const int width : {10, 11}) {
        const std::string size = std::to_string(width);
        Seb seb(Packed("0-5 id 0 0,0 " + size + "x7@-4,9\nlayer\n0-5 id -4 3x2@1,0"));
        const Sprite turned = seb.GetSprite(10005, 0);
        // The piece lies at 4, so a width of 10 gives -(4 + 10) = -14. Width 11 is expected at -14
        // as well: an odd size counts as the even one below it.
        EXPECT_EQ(turned.TransX, -14);
        EXPECT_EQ(turned.ReverseU, 1);
        EXPECT_EQ(turned.FrameNo, 5);
        // This kind isn't moved by its width. Position and width both change sign, from -1 and 3
        // to 1 and -3.
        EXPECT_EQ(seb.GetSprite(10005, 1),
                  (Sprite{5, -4, 0, 0, -3, 2, 1, 0, 1, 0, 0, Argb(0xffffffff)}));
        // The rectangle of a single layer leaves out the mirroring asked for by the frame number.
        EXPECT_EQ(seb.GetBRect(10005, 0), Rect(4, -9, width, 7));

        seb.SetCacheSize(2);
        // Reversing the whole animation swaps the two directions, so 10005 is mirrored twice and
        // back at 4. Downwards the odd height 7 counts as 6: -(-9 + 6) = 3. The second round must
        // give the same answers when sprites may come from the cache.
        seb.Reverse(1, 1);
        for (int again = 0; again < 2; again++) {
            EXPECT_EQ(seb.GetSprite(5, 0).TransX, -14);
            EXPECT_EQ(seb.GetSprite(10005, 0).TransX, 4);
            EXPECT_EQ(seb.GetSprite(5, 0).TransY, 3);
        }
    }
    // The second argument sets the direction and doesn't toggle it: 0 takes the 10000 away, 1 adds
    // it.
    EXPECT_EQ(Seb::GetFlipFrame(10007, 0), 7);
    EXPECT_EQ(Seb::GetFlipFrame(7, 1), 10007);
}

TEST(SebTest, RectanglesCoverWhatIsSeenOfTheWholeAnimation) {
    const Seb seb(Packed("1 id 0 0,0 10x10@-20,0\n2 id -9 90x90@0,0\nlayer\n1 id -10 2x2@-5,3"));
    EXPECT_EQ(seb.GetBRect(0), Rect(0, 0, 0, 0));
    // The picture covers 20 to 30 across and 0 to 10 down, the small piece starts at 5,-3;
    // together that is 25 by 13. The mark in frame 2 isn't seen and counts for nothing, however
    // large.
    EXPECT_EQ(seb.GetBRect(1), Rect(5, -3, 25, 13));
    EXPECT_EQ(seb.GetBRect(2), Rect(0, 0, 0, 0));
    // Over all frames the origin is taken in too, so the left edge is 0 and the width 30.
    EXPECT_EQ(seb.GetBRect(), Rect(0, -3, 30, 13));
    EXPECT_TRUE(seb.CheckEmpty(2));
    EXPECT_FALSE(seb.CheckEmpty(10001));
}

TEST(SebTest, MarksSplitLayersByDepth) {
    const std::string picture = "0 id 0 0,0 8x8@0,0\nlayer\n", nothing = "0 id -1 1x1@0,0\nlayer\n";
    const std::string mark = "0 id -9 6x12@0,0\nlayer\n";
    using Group = std::array<int32_t, 3>;  // start, length, depth
    // A mark belongs to no group and gives the layers after it their depth; of two in a row the
    // later one holds. Without a mark the depth is the 5 passed in, and empty layers at the front
    // are left out. The mark of 6x12 gives 12 and the one at 30 gives 30, while kind -8 gives just
    // its position, 20, whatever its height.
    const struct {
        std::string layers;
        std::vector<Group> groups;
    } cases[] = {
        {picture + picture, {{0, 2, 5}}},
        {picture + mark + picture + picture, {{0, 1, 5}, {2, 2, 12}}},
        {nothing + picture + mark + mark + picture, {{1, 1, 5}, {4, 1, 12}}},
        {"0 id -9 1x1@0,-30\nlayer\n" + picture, {{1, 1, 30}}},
        {"0 id -8 0,0 4x6@0,-20\nlayer\n" + picture, {{1, 1, 20}}},
    };
    for (const auto& c : cases) {
        // Seven characters are the last "\nlayer\n", which would otherwise open a layer without
        // keyframes.
        Seb seb(Packed(c.layers.substr(0, c.layers.size() - 7)));
        // The scale multiplies the starting depth as well as the marks, so dividing by it must
        // bring back the same groups. Asking for the mirrored frame changes none of them.
        for (const int32_t scale : {1, 3}) {
            std::vector<Group> groups;
            for (const DepthInfo& g : seb.GetDepthInfo(10000, scale, 5))
                groups.push_back({g.start, g.length, g.depth / scale});
            EXPECT_EQ(groups, c.groups) << c.layers << scale;
        }
        EXPECT_TRUE(seb.GetDepthInfo(1, 1).empty());
    }
    Seb seb(Packed(mark + "0 id 0 0,0 8x8@0,0"));
    const DepthInfo& group = seb.GetDepthInfo(0, 1)[0];
    // The group's point is the foot of the mark: half of its width 6, and the last of its 12 rows.
    EXPECT_EQ(group.x, 3);
    EXPECT_EQ(group.y, 11);
    EXPECT_EQ(group.GetBoundingRect(100, 50), (std::array<int32_t, 4>{100, 50, 9, 9}));
}

}  // namespace
}  // namespace tovan::orrin::ui
