// Texts set into lines, revealed and kept for the next frame.
#include <gtest/gtest.h>

#include "tests/framework/text/text_screen.h"

namespace tovan::orrin {
namespace {

// The lines of a text that is aligned left, each a list of its blocks.
std::vector<std::string> Lines(const TextLayout& layout) {
    std::vector<std::string> lines;
    for (const TextLayout::TextBlock& block : layout.GetTextBlocks()) {
        // A block at x 0 starts a new line, so this works only for text aligned left. The first
        // block must be at 0, or there would be no line to append to.
        if (block.x_ == 0) lines.emplace_back();
        else lines.back() += "|";
        lines.back() += block.isButton_ ? "[button]" : block.text_;
    }
    return lines;
}

TEST(TextLayoutTest, LinesBreakByTheRulesOfTheLanguage) {
    TextScreen screen;
    // Japanese breaks between any two letters: eight of 12 units make 96, and a ninth would pass
    // 100. English breaks between words, and within one only if the word alone is too wide. What
    // isn't a known tag remains as text.
    const struct {
        int language;
        const char* text;
        float width;
        std::vector<std::string> lines;
    } cases[] = {
        {0, "あいうえおかきくけこ", 100, {"あいうえおかきく", "けこ"}},
        {0, "あい う\nえ<br>お", 100, {"あい う", "え", "お"}},
        {0, "one two three", 60, {"one two t", "hree"}},
        {1, "one two three", 60, {"one two ", "three"}},
        {1, "one two    three", 38, {"one two", "   three"}},
        {1, "in <co=ff0000>deep</co>er water", 38, {"in ", "deep|er ", "water"}},
        {1, "Abracadabra is it", 60, {"Abracadabr", "a is it"}},  // not even the first word fits
        {1, "so\nAbracadabra is", 60, {"so", "Abracadabr", "a is"}},
        {0, "1 < 2 <xx> 3", 240, {"1 < 2 <xx> 3"}},
        {0,
         "a<------------------------------------>b",
         240,
         {"a|------------------------------------>b"}},
        {0, "押<btn=3>す", 240, {"押|[button]|す"}},
        {0, "木<pic=>木", 240, {"木||木"}},
        {0, "広い", 5, {"広", "い"}},
        {1, "cafe\u0301\nbar", 240, {"cafe\u0301", "bar"}},  // an accent of its own
        {0, "", 240, {}},
    };
    for (const auto& c : cases) {
        Speaking speaking(c.language);
        TextLayout layout;
        layout.SetSize(c.width, -1);
        layout.SetText(c.text);
        EXPECT_EQ(Lines(layout), c.lines) << c.text;
    }
    TextLayout layout;
    // Searching from each of the 1,048,576 signs to the single ">" would take about 550 billion
    // steps. There is no time limit here, so a slow search would show only as a test that hangs.
    layout.SetText(std::string(1 << 20, '<') + ">");
    EXPECT_EQ(layout.GetLength(), 33) << "and soon";
}

TEST(TextLayoutTest, TagsChangeWhatFollows) {
    TextScreen screen;
    Speaking japanese(0);
    TextLayout layout;
    layout.SetSize(200, 100);
    // Colours are given both as hex digits and as three decimal numbers. </co> returns to black,
    // while the tags left open add up until the last letter.
    layout.SetText("<po=r><co=ff0000>赤</co>黒<co=0,0,255>青<si=24><st=1>大<bo=00ff00><bl=3>光");
    const auto& blocks = layout.GetTextBlocks();
    ASSERT_EQ(blocks.size(), 5u);
    EXPECT_EQ(blocks[0].color_, Graphics::RED);
    EXPECT_EQ(blocks[1].color_, Graphics::BLACK);
    EXPECT_EQ(blocks[2].color_, Graphics::BLUE);
    // (24 - 12) / 2 is 6.
    EXPECT_EQ(blocks[2].y_, 6);  // in the middle of the line that the large letters make
    EXPECT_EQ(blocks[3].font_.GetHeight(), 24);
    EXPECT_EQ(blocks[3].font_.GetStyle(), Font::STYLE_BOLD);
    EXPECT_TRUE(blocks[4].isBold_ && blocks[4].borderColor_ == Graphics::LIME &&
                blocks[4].blink_ == 3);
    // <po=r> sets the line to the right, so its last block ends at the width of the layout.
    EXPECT_EQ(blocks[4].x_ + blocks[4].width_, 200);
    // Five letters; tags don't count.
    EXPECT_EQ(layout.GetLength(), 5);
    EXPECT_EQ(layout.GetHeight(), 24);

    layout.SetAnchor(Graphics::ANCHOR_LEFT | Graphics::ANCHOR_BOTTOM);
    layout.SetText("下");
    // A box of 100 less one line of 12. The 24 of the text before has no effect on the new one.
    EXPECT_EQ(layout.GetTextBlocks()[0].y_, 88);
    // Only colour tags go; the size tag and the lone "<" stay. RemoveTag, below, takes out
    // position, colour and line break but leaves the button.
    EXPECT_EQ(TextLayout::RemoveColorTag("<co=ff0000>赤</co><si=9>黒</si><"), "赤<si=9>黒</si><");
    EXPECT_EQ(TextLayout::RemoveTag("<po=c><co=0,0,255>青</co><btn=1><br>"), "青<btn=1>");
}

TEST(TextLayoutTest, TheSizeReturnsBehindATagWhateverTheLanguagePackAsksFor) {
    TextScreen screen;
    Speaking japanese(0);
    // If </si> took the scaled height as the size to return to, the scale would be applied twice:
    // at 50 the 12 would become 6 and then 3.
    for (int scale : {100, 90, 50}) {
        Font::SetScale(scale);
        TextLayout layout;
        layout.SetText("木<si=24>木</si>木");
        const auto& blocks = layout.GetTextBlocks();
        // Whole numbers, cut off: 24 at 90 gives 21.
        EXPECT_EQ(blocks[1].font_.GetHeight(), 24 * scale / 100);
        EXPECT_EQ(blocks[2].font_.GetHeight(), blocks[0].font_.GetHeight()) << scale;
    }
    Font::SetScale(100);
}

TEST(TextLayoutTest, ALineThatEndsWithAPictureIsCentredWithIt) {
    TextScreen screen;
    Speaking english(1);
    TextLayout layout;
    layout.SetSize(100, -1);
    layout.SetAnchor(Graphics::ANCHOR_CENTER);
    layout.SetText("A <btn=3><br>B");
    // The letter takes 7, the space 2 and the button 14, so the line starts at 38.5. Without the
    // button it would start at 45.5.
    EXPECT_EQ(layout.GetTextBlocks()[0].x_, (100 - (7 + 2 + 14)) / 2.0f);
}

TEST(TextLayoutTest, WordsAreReplacedOnceInTextsOfAllKinds) {
    TextScreen screen;
    Speaking japanese(0);
    EXPECT_EQ(TextLayout::StringWidth(Font(), "町"), 12);
    // The new word contains the old one. Replacing again within the result would never end, so a
    // width of exactly two letters shows a single pass.
    TextLayout::SetReplaceWord("町", "町町");
    EXPECT_EQ(TextLayout::StringWidth(Font(), "町"), 24);
    // The list of words is static; replacing the word by itself undoes the entry for later tests.
    TextLayout::SetReplaceWord("町", "町");
}

TEST(TextLayoutTest, LettersShrinkUntilTheTextFitsItsBox) {
    TextScreen screen;
    Speaking english(1);
    TextLayout layout;
    layout.SetSize(60, 30);
    layout.SetText("many words for one small box");
    // One unit more than the box is tolerated.
    EXPECT_LE(layout.GetHeight(), 31);
    const int size = layout.GetRenderingFontSize();
    EXPECT_LT(size, 12);
    layout.SetGraphicsScale(200);  // the lines are set anew for the scale of the drawing
    screen.Draw([&](Graphics& g) { layout.Draw(g, 0, 0); });
    EXPECT_EQ(layout.GetRenderingFontSize(), size);
    layout.SetText("few");
    // The smaller size belonged to the long text only; each new text starts again from 12.
    EXPECT_EQ(layout.GetRenderingFontSize(), 12);
}

TEST(TextLayoutTest, TheTypewriterKeepsToTheClock) {
    const struct {
        int language;
        std::vector<int> signs;  // at the first frame, after 200 and after 450 ms
    } cases[] = {{0, {1, 5, 10}}, {1, {1, 7, 10}}};
    TextScreen screen;
    for (const auto& c : cases) {
        Speaking speaking(c.language);
        TextLayout layout;
        layout.SetText("十の字で書いてみたよ");
        layout.SetSpeed(1000);
        std::vector<int> signs;
        // The waits add up: the frames come at 0, 200 and 450 ms.
        for (int wait : {0, 200, 250}) {
            host::get().clock->sleep(wait);
            layout.Frame();
            // The position counts thousandths of a sign. It stops at the ten signs of the text,
            // which is why both languages end at 10.
            signs.push_back(layout.GetPosition() / 1000);
        }
        EXPECT_EQ(signs, c.signs);
        EXPECT_TRUE(layout.IsEnd());
        layout.Reset();
        EXPECT_FALSE(layout.IsEnd());
        // Flush shows the whole text at the next frame, without any time passing.
        layout.Flush();
        layout.Frame();
        EXPECT_TRUE(layout.IsEnd());
    }
}

TEST(TextLayoutTest, PicturesStandAmongTheLetters) {
    TextScreen screen;
    Speaking japanese(0);
    ResourceManager set;
    TextLayout::AddPictograph("leaf", GreenSquares(set), 0, 1, 0, 5, 2, 100, false);
    TextLayout layout;
    layout.SetText("木<pic=leaf>木<pic=nothing><si=24><pic=leaf,3,,1>");
    // Two letters and three pictures. The unknown name "nothing" counts as a sign, too.
    EXPECT_EQ(layout.GetLength(), 5);
    EXPECT_EQ(layout.GetTextBlocks()[2].x_, 12 + 4 + 2);
    layout.Flush();
    auto green = [&] {
        return Painted(screen.Draw([&](Graphics& g) { layout.Draw(g, 50, 50); }), Graphics::LIME);
    };
    EXPECT_EQ(green().left, 50 + 12);
    // The 8 is the picture's width of 4 doubled by <si=24>. The last 1 is taken off because right
    // is the last painted column, not the one after it.
    EXPECT_EQ(green().right, 50 + 12 + 6 + 12 + 1 + 8 - 1);  // the last one twice as large
    layout.SetText("<pic=leaf,99>");
    layout.Flush();
    EXPECT_EQ(green().left, 50) << "beyond the last frame: the last one";
    // The pictographs are kept statically and would outlive the set that this test owns. A layout
    // that still names one then draws nothing for it.
    TextLayout::ClearPictographs();
    EXPECT_EQ(green(), Area());
}

TEST(TextLayoutTest, BlinkingLettersShowAndHide) {
    TextScreen screen;
    Speaking japanese(0);
    TextLayout layout;
    layout.SetText("<bl=2>光");
    // Shows the letter at once, so that an empty picture can only come from blinking.
    layout.Flush();
    std::string shown;
    for (int frame = 0; frame < 8; ++frame) {
        layout.Frame();
        Picture picture = screen.Draw([&](Graphics& g) { layout.Draw(g, 0, 0); });
        shown += Painted(picture) == Area() ? '0' : '1';
    }
    // Two frames on and two off; the first frame is already the second of its pair.
    EXPECT_EQ(shown, "10011001");
}

// Two colours and a larger word, centred; the English breaks between words. Neither leaves its box.
TEST(TextLayoutTest, BothLanguagesStayInsideTheirBox) {
    constexpr char TEXT[] =
        "木が<co=008000>たくさん</co>あります！<br>切った木は<si=20>また</si><co=c00000>育ちます</"
        "co>から、"
        "木こり小屋を近くに建てましょう。";
    TextScreen screen;
    Picture picture = screen.Draw([&](Graphics& g) {
        for (int language : {0, 1}) {
            Speaking speaking(language);
            // The whole text, tags included, is the key of the table, so the English replaces it
            // in one piece. For Japanese the table is emptied again and the text is drawn as it
            // stands.
            Language::SetTextTable(
                {{TEXT,
                  "So <co=008000>many trees</co>!<br>Felled ones <si=20>always</si> "
                  "<co=c00000>grow back</co>, so let's build a Woodcutter near them."}});
            if (language == 0) Language::ClearTextTable();
            float y = language == 0 ? 10 : 100;
            // The frame lies one unit outside the box of 200 by 80. A letter beyond the outer
            // edges of the two frames would widen the area checked below.
            g.DrawRect(19, y - 1, 201, 81, Graphics::SILVER);
            TextLayout::Draw(g, TEXT, 20, y, 200, 80, Graphics::BLACK, 2,
                             Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
        }
    });
    EXPECT_EQ(Painted(picture), (Area{19, 9, 220, 180}));  // the frames are the outermost
    // The area alone wouldn't notice wrong breaks, colours or sizes within the frames; the stored
    // picture does.
    EXPECT_TRUE(looksLike(picture, "tests/framework/text/expected/boxes.png"));
}

TEST(TextLayoutTest, TheCacheGrowsWithTheTextsOfAFrame) {
    TextScreen screen;
    Speaking japanese(0);
    TextLayout::SetCacheSize(20);
    // 21 different texts in one frame need one place more than the 20 set, so the cache grows. The
    // second round draws the same texts and must find them there, leaving the size at 21.
    for (int round = 0; round < 2; ++round)
        screen.Draw([&](Graphics& g) {
            for (int i = 0; i < 21; ++i)
                TextLayout::Draw(g, std::to_string(i), 0, 0, Graphics::BLACK,
                                 Graphics::TEXT_ANCHOR);
        });
    EXPECT_EQ(TextLayout::GetCacheSize(), 21);
    // The size is static and is set back for the tests that follow.
    TextLayout::SetCacheSize(20);
}

}  // namespace
}  // namespace tovan::orrin
