// Sizes and widths of letters, and balloons around them.
#include "framework/text/font.h"

#include <gtest/gtest.h>

#include "framework/media/resource_manager.h"
#include "framework/text/balloon.h"
#include "tests/framework/text/text_screen.h"
#include "tools/pack/sprites.h"

namespace tovan::orrin {
namespace {

TEST(FontTest, TranslatedTextsAreSetSmaller) {
    const struct {
        const char* code;
        std::vector<int> sizes;  // for 24, 12, 10 and 9
    } cases[] = {{"en-US", {20, 10, 8, 8}}, {"ko", {23, 11, 9, 8}}};
    for (const auto& c : cases) {
        Speaking english(1);
        Language::SetLanguageCode(c.code);
        for (size_t i = 0; int size : {24, 12, 10, 9}) {
            Font font;
            font.SetSize(size, true);
            EXPECT_EQ(font.GetLocalizeScale(), c.sizes[i++]) << c.code << size;
        }
    }
}

TEST(FontTest, TheSettingOnTopDecidesWhetherTextsShrink) {
    Font font, small;
    small.SetSize(5, true);
    {
        Speaking english(1);
        EXPECT_FALSE(font.IsNeedLocalizeScale());  // as configured
        Font::PushLocalizeSetting(true);
        EXPECT_TRUE(font.IsNeedLocalizeScale());
        EXPECT_FALSE(small.IsNeedLocalizeScale());
        {
            Font::SizeLock drawn;
            EXPECT_FALSE(font.IsNeedLocalizeScale());
        }
        Font::PushLocalizeSetting(false);
        EXPECT_FALSE(font.IsNeedLocalizeScale());
        Font::PopLocalizeSetting();
        EXPECT_TRUE(font.IsNeedLocalizeScale());
    }
    EXPECT_FALSE(font.IsNeedLocalizeScale());  // Japanese
    Font::ClearLocalizeSettings();
}

TEST(FontTest, SizesFollowTheLanguagePack) {
    Font font;
    EXPECT_EQ(font.GetHeight(), 12);
    font.SetSize(1, true);
    EXPECT_EQ(font.GetHeight(), 24);
    font.SetSize(1, false);
    EXPECT_EQ(font.GetHeight(), 1);
    font.SetSize(0, true);
    Font::SetScale(90);
    font.UpdateFontScale();
    EXPECT_EQ(font.GetHeight(), 10);
    Font::SetScale(100);
}

// A mark behind the text must stand exactly where the measured width puts it.
TEST(FontTest, TextsAreAsWideAsMeasured) {
    const char* texts[] = {"ばどりん村", "Vadrin Village", "ｱｲｳｴｵ", "漢字とkana", "123,456貫", "…、。",
                           "WWWWW", "iiiii", " a b ", "ﾊﾟﾋﾞﾌﾟ", "「はい」", "100%", "¥1,000", "～〜",
                           "←↑→↓", "Ⅰ Ⅱ Ⅲ", "g j p q y", "A", "　全角　", "どっちも both ﾄﾞﾁﾗ"};
    for (int scale : {1, 3}) {
        TextScreen screen(scale);
        Speaking japanese(0);
        for (const char* text : texts) {
            Font font;
            const float width = font.StringWidthF(text);
            Area behind = Painted(screen.Draw(
                [&](Graphics& g) { g.DrawString(std::string(text) + "■", 10, 10); }));
            Area alone = Painted(screen.Draw([&](Graphics& g) { g.DrawString("■", 10 + width, 10); }));
            EXPECT_LE(std::abs(behind.right - alone.right), 1) << text << " at " << scale;
            Area right = Painted(screen.Draw([&](Graphics& g) {
                g.DrawString(std::string(text) + "■", 230, 10, Graphics::ANCHOR_RIGHT);
            }));
            EXPECT_EQ(right.right, Painted(screen.Draw([&](Graphics& g) {
                                       g.DrawString("■", 230, 10, Graphics::ANCHOR_RIGHT);
                                   })).right);
        }
    }
}

class BalloonTest : public testing::Test {
protected:
    // Nine green pieces of 4 x 4 pixels.
    BalloonTest() {
        set.img = Array<Ref<Image>>{Image::CreateImage(4, 4, Image::Format::ARGB32)};
        set.img[0]->EraseColor(Graphics::LIME);
        set.img[0]->Apply();
        std::string frames;
        for (int i = 0; i < 10; ++i) frames += std::to_string(i) + " id 0 0,0 4x4@0,0\n";
        seb = MakeRef<Seb>(
            pack::PackAnimation(pack::ReadSprites("sprite 0 a\nlayer\n" + frames, "")[0]));
        seb->Resource = &set;
    }

    Balloon Make() {
        Balloon balloon("口口口口", Graphics::LIME);
        balloon.Seb = seb;
        balloon.FontSize = 10;
        balloon.SetTail(false);
        balloon.SetShadow(false, 0);
        return balloon;
    }

    Area Draw(Balloon balloon) {
        return Painted(screen.Draw([&](Graphics& g) { balloon.Draw(g, 100, 80); }));
    }

    TextScreen screen;
    Speaking japanese{0};
    ResourceManager set;
    Ref<Seb> seb;
};

TEST_F(BalloonTest, TheFrameFitsTheText) {
    // The text is a little higher than the frame: it covers rows 73 to 83 and no column outside.
    Area all = Draw(Make());
    EXPECT_EQ(all.left, 77);
    EXPECT_EQ(all.right, 120);
    EXPECT_EQ(all.top, 70);
}

}  // namespace
}  // namespace tovan::orrin
