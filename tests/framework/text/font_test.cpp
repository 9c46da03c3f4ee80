// Sizes and widths of letters.
#include "framework/text/font.h"

#include <gtest/gtest.h>

#include "framework/text/language_state.h"
#include "tests/framework/text/text_screen.h"

namespace tovan::orrin {
namespace {

// The pack code is written by hand over the English state, so no pack has to be loaded. The same
// request shrinks by a different amount for each code: 24 becomes 20 for en-US and 23 for ko.
TEST(FontTest, TranslatedTextsAreSetSmaller) {
    const struct {
        const char* code;
        std::vector<int> sizes;  // for 24, 12, 10 and 9
    } cases[] = {{"en-US", {20, 10, 8, 8}}, {"ko", {23, 11, 9, 8}}};
    for (const auto& c : cases) {
        Speaking english(1);
        LanguageState::Get().packCode = c.code;
        // i walks through c.sizes in step with the list of sizes, so both must keep the same order
        // and length. A new Font for each size keeps one result from affecting the next.
        for (size_t i = 0; int size : {24, 12, 10, 9}) {
            Font font;
            font.SetSize(size, true);
            EXPECT_EQ(font.GetLocalizeScale(), c.sizes[i++]) << c.code << size;
        }
    }
}

// The settings form a stack shared by all fonts, and the topmost one counts. A size lock, a size
// that is already small and Japanese each override a setting of true.
TEST(FontTest, TheSettingOnTopDecidesWhetherTextsShrink) {
    TextScreen screen;
    Font font, small;
    small.SetSize(5, true);
    {
        Speaking english(1);
        EXPECT_FALSE(font.IsNeedLocalizeScale());  // as configured
        Font::PushLocalizeSetting(true);
        EXPECT_TRUE(font.IsNeedLocalizeScale());
        // Size 5 isn't shrunk even while the setting on top asks for it.
        EXPECT_FALSE(small.IsNeedLocalizeScale());
        {
            // The lock works for as long as the object lives, so the inner braces are what ends
            // it.
            Font::SizeLock drawn;
            EXPECT_FALSE(font.IsNeedLocalizeScale());
        }
        Font::PushLocalizeSetting(false);
        EXPECT_FALSE(font.IsNeedLocalizeScale());
        Font::PopLocalizeSetting();
        // True again shows two things: the lock ended with its block, and the pop uncovered the
        // true pushed first.
        EXPECT_TRUE(font.IsNeedLocalizeScale());
    }
    Speaking japanese(0);
    EXPECT_FALSE(font.IsNeedLocalizeScale());
    // That first true was never popped. The stack is static, so it would reach the tests that
    // follow.
    Font::ClearLocalizeSettings();
}

TEST(FontTest, SizesFollowTheLanguagePack) {
    Font font;
    EXPECT_EQ(font.GetHeight(), 12);
    // With true the 1 stands for a height of 24; with false, below, it is the height itself.
    font.SetSize(1, true);
    EXPECT_EQ(font.GetHeight(), 24);
    font.SetSize(1, false);
    EXPECT_EQ(font.GetHeight(), 1);
    font.SetSize(0, true);
    // 12 * 90 / 100 is 10.8, and the height is cut to 10, not rounded to 11. The scale is static
    // and the font already exists, so UpdateFontScale has it take up the new value.
    Font::SetScale(90);
    font.UpdateFontScale();
    EXPECT_EQ(font.GetHeight(), 10);
    Font::SetScale(100);
}

// Ukrainian shares the Russian font, and French uses the English one. The base language is English
// in each row, so only the pack code makes the difference.
TEST(FontTest, LettersComeFromAFontThatHasThem) {
    TextScreen screen;
    const std::pair<const char*, const char*> cases[] = {
        {"fr-FR", "Fonts/default-en"}, {"ru", "Fonts/default-ru"}, {"uk-UA", "Fonts/default-ru"}};
    for (const auto& [code, font] : cases) {
        Speaking english(1);
        LanguageState::Get().packCode = code;
        EXPECT_EQ(Font::GetDefaultGUIFont()->name(), font) << code;
    }
}

// A mark behind each text must stand exactly where the measured width puts it.
TEST(FontTest, TextsAreAsWideAsMeasured) {
    // Each text gets a strip of its own, higher than the default letters of 12, so the last
    // painted column of a strip belongs to one text. The twenty texts need 280 units of height.
    constexpr int LINE = 14;
    const std::vector<std::string> texts = {
        "ばどりん村", "Vadrin Village", "ｱｲｳｴｵ",  "漢字とkana", "123,456貫",
        "…、。",      "WWWWW",          "iiiii",  " a b ",      "ﾊﾟﾋﾞﾌﾟ",
        "「はい」",   "100%",           "¥1,000", "～〜",       "←↑→↓",
        "Ⅰ Ⅱ Ⅲ",      "g j p q y",      "A",      "　全角　",   "どっちも both ﾄﾞﾁﾗ"};
    for (int scale : {1, 3}) {
        TextScreen screen(scale);
        Speaking japanese(0);
        // Draws all texts in one picture and returns the last painted column of each strip.
        // Drawing uses unscaled units and the picture has real pixels, so at scale 3 a strip is 42
        // pixels high.
        auto lastColumns = [&](auto draw) {
            Picture picture = screen.Draw([&](Graphics& g) {
                for (size_t i = 0; i < texts.size(); ++i)
                    draw(g, texts[i], static_cast<float>(i * LINE));
            });
            std::vector<int> columns;
            for (int top = 0; columns.size() < texts.size(); top += LINE * scale)
                columns.push_back(Painted(picture, {}, top, top + LINE * scale).right);
            return columns;
        };
        const std::vector<int> drawn = lastColumns(
            [](Graphics& g, const std::string& text, float y) { g.DrawString(text + "■", 10, y); });
        // Here only the mark is drawn, moved by the measured width. StringWidthF keeps the
        // fraction, which matters at scale 3.
        const std::vector<int> measured =
            lastColumns([](Graphics& g, const std::string& text, float y) {
                g.DrawString("■", 10 + Font().StringWidthF(text), y);
            });
        // One pixel of difference is allowed, as both positions are rounded to whole pixels.
        for (size_t i = 0; i < texts.size(); ++i)
            EXPECT_NEAR(drawn[i], measured[i], 1) << texts[i] << " at " << scale;
        const std::vector<int> rightAligned =
            lastColumns([](Graphics& g, const std::string& text, float y) {
                g.DrawString(text + "■", 230, y, Graphics::ANCHOR_RIGHT);
            });
        // Aligned right, each mark must end in the same column, however wide its text is. The
        // columns are compared with the first one, not with a fixed number.
        EXPECT_EQ(rightAligned, std::vector<int>(texts.size(), rightAligned[0]));
    }
}

}  // namespace
}  // namespace tovan::orrin
