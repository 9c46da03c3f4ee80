// Speech balloons, at once and through an image.
#include "framework/text/balloon.h"

#include <gtest/gtest.h>

#include "tests/framework/text/text_screen.h"

namespace tovan::orrin {
namespace {

// The default area, which stands for "no green pixel found".
constexpr Area NOTHING;

// Its members are destroyed from the last to the first, so the balloon goes before the resources
// it was given and before the screen.
class BalloonTest : public testing::Test {
protected:
    // A frame of green pieces, 4 x 4 pixels each, around a text of 40 pixels.
    BalloonTest() : balloon("口口口口", Graphics::BLACK) {
        balloon.Seb = GreenSquares(set);
        balloon.FontSize = 10;
        balloon.SetTail(false);
    }

    // Takes a copy, so that drawing leaves the fixture's balloon unchanged, and returns the bounds
    // of the green pixels, edges included.
    Area Frame(Balloon copy) {
        return Painted(screen.Draw([&](Graphics& g) { copy.Draw(g, 100, 80); }), Graphics::LIME);
    }

    TextScreen screen;
    Speaking japanese{0};
    ResourceManager set;
    Balloon balloon;
};

TEST_F(BalloonTest, TheFrameFitsTheText) {
    // 77 to 120 are 44 columns: the 40 of the text and 4 more for the frame.
    EXPECT_EQ(Frame(balloon), (Area{77, 70, 120, 77}));
    balloon.SetTail(true);
    EXPECT_EQ(Frame(balloon), (Area{77, 70, 120, 77}));  // the tail begins at row 74
    balloon.SetSpace(10, 6, 2, 3);
    // The 10 and 6 add 16 columns, shared out as 8 on each side because the balloon stays centred;
    // the 2 and 3 lift the top by 5 while the bottom stays at 77.
    EXPECT_EQ(Frame(balloon), (Area{69, 65, 128, 77}));
    balloon.SetSpace(0, 0, 0, 0);
    balloon.WidthMax = 20;  // half as large, at least 5 pixels a sign
    // The 4 signs shrink to 5 pixels each, so the frame is 20 + 4 = 24 columns wide.
    EXPECT_EQ(Frame(balloon), (Area{87, 70, 110, 77}));
}

TEST_F(BalloonTest, MasksCutItOrHideIt) {
    // A mask that leaves a rectangle cuts the frame: one from x = 100 leaves 77 to 99. Covering
    // just a corner would leave another shape, so the balloon is hidden altogether.
    const struct {
        const char* covers;
        std::array<int, 4> mask;
        Area rest;
    } cases[] = {
        {"right, top and bottom edge", {100, 60, 40, 30}, {77, 70, 99, 77}},
        {"left, top and bottom edge", {60, 60, 40, 30}, {100, 70, 120, 77}},
        {"one corner", {110, 74, 40, 40}, NOTHING},
        {"all of it", {0, 0, 240, 280}, NOTHING},
        {"nothing", {0, 0, 240, 20}, {77, 70, 120, 77}},
    };
    for (const auto& c : cases) {
        // A fresh copy for each case, or the masks would add up.
        Balloon masked = balloon;
        masked.AddMask(c.mask[0], c.mask[1], c.mask[2], c.mask[3]);
        EXPECT_EQ(Frame(masked), c.rest) << c.covers;
    }
}

TEST_F(BalloonTest, InAnImageItWaitsForTheScreenAndCanBeMaskedMeanwhile) {
    Ref<Image> image = Image::CreateImage(240, 280, Image::Format::ARGB32);
    Graphics picture(*image);
    balloon.Draw(picture, 100, 80);
    EXPECT_EQ(balloon.Frame, 1);
    auto shown = [&](float x, float y, float scale) {
        return Painted(screen.Draw([&](Graphics& g) {
            g.DrawScaledImage(image, x, y, 240 * scale, 280 * scale, 0, 0, 240, 280);
        }),
                       Graphics::LIME);
    };
    EXPECT_EQ(shown(0, 0, 1), (Area{77, 70, 120, 77}));
    // The mask comes after the balloon was drawn and still works, because the frame is painted
    // when the image is shown.
    picture.MaskBalloon(100, 60, 40, 30);
    EXPECT_EQ(shown(0, 0, 1), (Area{77, 70, 99, 77}));
    EXPECT_EQ(shown(20, 10, 1), (Area{97, 80, 119, 87}));  // the mask moves with the image
    // Half size, moved by 20 and 10: the left edge is 77 / 2 + 20 = 58.5 and begins in column 58,
    // and the right one ends at 100 / 2 + 20 = 70, so column 69 is the last.
    EXPECT_EQ(shown(20, 10, 0.5f), (Area{58, 45, 69, 48}));
}

}  // namespace
}  // namespace tovan::orrin
