// Texts through the drawing context: where they lie, what lies under them, and texts in images.
#include <gtest/gtest.h>

#include "framework/media/image.h"
#include "framework/render/graphics_scopes.h"
#include "tests/framework/text/text_screen.h"

namespace tovan::orrin {
namespace {

// Draw runs a paint function on the screen and measures the result; without a colour any painted
// pixel counts, with one just those of that colour.
class TextDrawingTest : public testing::Test {
protected:
    template <class Paint>
    Area Draw(Paint paint, std::optional<int32_t> color = {}) {
        return Painted(screen.Draw(paint), color);
    }

    TextScreen screen;
    Speaking japanese{0};
};

// 12 x 11 pixels of a letter of 12 x 12; those at the edge are covered in part.
constexpr char SQUARE[] = "■";
// Both areas include their last row and column. CORE leaves out the border pixels, which are
// blended and so don't have the exact text colour.
constexpr Area AT_50{50, 51, 61, 61}, CORE{51, 52, 60, 60};

TEST_F(TextDrawingTest, TheAnchorPlacesTheLineOfLetters) {
    // Centring moves the letter by 6, half its size, and the right and bottom anchors by the full
    // 12: 50 becomes 44 or 38.
    const struct {
        int anchor;
        Area area;
    } cases[] = {{Graphics::ANCHOR_LEFT | Graphics::ANCHOR_TOP, AT_50},
                 {Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, {44, 45, 55, 55}},
                 {Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM, {38, 39, 49, 49}}};
    for (const auto& c : cases) {
        auto plain = [&](Graphics& g) { g.DrawString(SQUARE, 50, 50, c.anchor); };
        auto tagged = [&](Graphics& g) { g.DrawString2(SQUARE, 50, 50, c.anchor); };
        auto inImage = [&](Graphics& g) {
            Ref<Image> image = Image::CreateImage(100, 100, Image::Format::ARGB32);
            // The image is drawn at 0, 0 afterwards, so positions in it equal those on the screen
            // and one expected area serves all three ways.
            Graphics(*image).DrawString(SQUARE, 50, 50, c.anchor);
            g.DrawImage(image, 0, 0);
        };
        EXPECT_EQ(Draw(plain), c.area) << c.anchor;
        EXPECT_EQ(Draw(tagged), c.area) << c.anchor;
        EXPECT_EQ(Draw(inImage), c.area) << c.anchor;
    }
}

TEST_F(TextDrawingTest, OutlinesLieAroundAndShadowsBeside) {
    auto bold = [](Graphics& g) { g.DrawStringBold(SQUARE, 50, 50, Graphics::RED); };
    auto taggedBold = [](Graphics& g) {
        g.DrawStringBold2("<co=000000>■</co>", 50, 50, Graphics::RED);
    };
    auto shadow = [](Graphics& g) { g.DrawStringShadow(SQUARE, 50, 50, Graphics::RED); };
    auto wrappedShadow = [](Graphics& g) {
        g.DrawTextShadow(SQUARE, 50, 50, 90, Graphics::RED, 17);
    };
    // The outline adds one pixel on each of the four sides of AT_50, and the letter lies on top of
    // it with its core still black.
    EXPECT_EQ(Draw(bold), (Area{49, 50, 62, 62}));
    EXPECT_EQ(Draw(bold, Graphics::BLACK), CORE);
    EXPECT_EQ(Draw(taggedBold), (Area{49, 50, 62, 62}));
    EXPECT_EQ(Draw(taggedBold, Graphics::BLACK), CORE);
    // The shadow extends the area by one pixel to the right and below.
    EXPECT_EQ(Draw(shadow), (Area{50, 51, 62, 62}));
    // Here the extra pixel lies to the left and above instead.
    EXPECT_EQ(Draw(wrappedShadow), (Area{49, 50, 61, 61}));
}

TEST_F(TextDrawingTest, OutlinesAreTranslatedWithTheirText) {
    Speaking english(1);
    // The key is the whole text with its tags, so the lookup has to come before the tags are taken
    // apart. The translation is tagged as well and gives the same area as the tagged outline
    // above.
    Language::SetTextTable({{"長い<co=ff0000>文</co>", "<co=000000>■</co>"}});
    EXPECT_EQ(Draw([](Graphics& g) {
                  g.DrawStringBold2("長い<co=ff0000>文</co>", 50, 50, Graphics::RED);
              }),
              (Area{49, 50, 62, 62}));
}

TEST_F(TextDrawingTest, TagsCountOnlyWhereTheyAreAskedFor) {
    auto draw = [](Graphics& g) { g.DrawString("<co=ff0000>■", 50, 50); };
    EXPECT_GT(Draw(draw).right, 60);
    // From here on DrawString and StringWidth read tags too, so the width is that of the one
    // letter, 12.
    Graphics::SetAutoTextLayout(true);
    EXPECT_EQ(Draw(draw, Graphics::RED), CORE);
    EXPECT_EQ(Font().StringWidth("<co=ff0000>■"), 12);
    // The switch is static and has to be put back for other tests. StringWidth2 reads tags
    // regardless of it.
    Graphics::SetAutoTextLayout(false);
    EXPECT_EQ(Font().StringWidth2("<co=ff0000>■"), 12);
}

TEST_F(TextDrawingTest, TextsFollowClipMatrixAndMode) {
    EXPECT_EQ(Draw([](Graphics& g) {
                  // The clip is 55 wide from 0, so column 54 is the last one painted.
                  ClipScope clip(g, 0, 0, 55, 280);
                  g.DrawString(SQUARE, 50, 50);
              }),
              (Area{50, 51, 54, 61}));
    EXPECT_EQ(Draw([](Graphics& g) {
                  // The letter grows to 22 pixels but stays near 20; its position is not doubled
                  // to 40.
                  MatrixScope twice(g, Matrix::ScaleTemporary(2, 2));
                  g.DrawString(SQUARE, 20, 20);
              }),
              (Area{21, 21, 42, 42}));
    Picture half = screen.Draw([](Graphics& g) {
        // The black letter adds nothing, so the 127 that remains is what the mode keeps of the
        // background.
        RenderModeScope mode(g, Graphics::OP_ADD, 128, 127);
        g.DrawString(SQUARE, 50, 50);
    });
    EXPECT_NEAR(half.at(55, 55).r, 127, 1);
}

// A language pack makes letters smaller; they stay in the middle of the line that the others would
// fill.
TEST_F(TextDrawingTest, SmallerLettersStayInTheMiddleOfTheirLine) {
    Font::SetScale(50);
    Area area = Draw([](Graphics& g) { g.DrawString(SQUARE, 50, 50); });
    // Reset before the check, because the scale is static and would carry over into later tests.
    Font::SetScale(100);
    EXPECT_NEAR((area.top + area.bottom) / 2, 55, 1);
}

TEST_F(TextDrawingTest, ATextThatWasNeverSetShowsItself) {
    // A default string_view points at nothing, which sets it apart from an empty text; it is drawn
    // as the word "null".
    EXPECT_EQ(Draw([](Graphics& g) { g.DrawString(std::string_view(), 5, 5); }),
              Draw([](Graphics& g) { g.DrawString("null", 5, 5); }));
}

TEST(TextLayoutTest, AFormatPlacesOnWholePixels) {
    TextScreen screen(4);
    const Speaking english(Language::ENGLISH);
    auto left = [&](const char* format) {
        return Painted(screen.Draw([&](Graphics& g) {
                   TextLayout::Draw(TextFormat(format), g, SQUARE, 50, 50, Graphics::BLACK, 0);
               }))
            .left;
    };
    // The fraction is cut off and not rounded: 1.7 lands where 1 does, not where 2 would.
    EXPECT_EQ(left("12,+1.7"), left("12,+1"));
}

}  // namespace
}  // namespace tovan::orrin
