// The small values around texts: their formats, labels and numbers.
#include <gtest/gtest.h>

#include "framework/core/exceptions.h"
#include "framework/core/java/input_stream.h"
#include "framework/core/java/output_stream.h"
#include "framework/core/stream_util.h"
#include "framework/storage/jar_inflater.h"
#include "framework/text/text_contents.h"
#include "framework/text/text_table.h"
#include "tests/framework/text/text_screen.h"
#include "tools/pack/archive.h"

namespace tovan::orrin {
namespace {

TEST(TextFormatTest, FieldsCorrectWhatTheyName) {
    const struct {
        const char* format;
        int font;
        float x, y;  // of 100 and 20
        int anchor;  // of left and top
    } cases[] = {
        {"", -1, 100, 20, 17},          {"1,+2.5,,34", 1, 102.5f, 20, 34},
        {",,-3", -1, 100, 17, 17},      {",/2,*0.5", -1, 50, 10, 17},
        {"10, 7 ,/0,2", 10, 7, 20, 18}, {",,,32,9", -1, 100, 20, 33},
    };
    // An empty field keeps the given value, a bare number replaces it, and a sign or operator
    // reckons from it: "/2" makes 50 of 100, "*0.5" makes 10 of 20. Dividing by 0 changes nothing.
    // The anchor has two halves, and a half that isn't named stays: of 17 = 1 + 16, a 2 gives 18
    // and a 32 gives 33. A fifth field is ignored.
    for (const auto& c : cases) {
        TextFormat format(c.format);
        EXPECT_EQ(format.GetFont(), c.font) << c.format;
        EXPECT_EQ(format.GetX(100), c.x) << c.format;
        EXPECT_EQ(format.GetY(20), c.y) << c.format;
        EXPECT_EQ(format.GetAnchor(17), c.anchor) << c.format;
    }
    // The constructor parses the fields, so a bad one shows up here and not at the first getter.
    EXPECT_THROW(TextFormat("a"), NumberFormatException);
}

TEST(TextFormatTest, OnlyTranslatedTextsFollowIt) {
    TextScreen screen;
    for (int language : {0, 1}) {
        Speaking speaking(language);
        // Both squares are drawn in the same language, so whatever its font does cancels out and
        // the difference is the format's shift alone. The language number serves as the factor: 0
        // expects no shift, 1 expects 6 and 1.
        Area plain = Painted(screen.Draw([](Graphics& g) { g.DrawString("■", 50, 50); }));
        Area moved = Painted(
            screen.Draw([](Graphics& g) { g.DrawString(TextFormat(",+6,+1"), "■", 50, 50); }));
        EXPECT_EQ(moved.left - plain.left, language * 6);
        EXPECT_EQ(moved.top - plain.top, language);
    }
}

TEST(TextContentsTest, KnowsWhatWasGiven) {
    TextContents label = "村";
    EXPECT_TRUE(label.IsSizeDefault && label.IsColorDefault && label.IsStyleDefault);
    label.SetColor(Graphics::RED);
    EXPECT_TRUE(label.IsSizeDefault && !label.IsColorDefault && label.IsStyleDefault);
    label.SetStyle(TextContents::Styles::Bold);
    // Bold brings a second colour of its own, black, though none was given; going back to Plain
    // has to take it away again.
    EXPECT_TRUE(label.IsBold && !label.IsStyleDefault && label.Color2 == Graphics::BLACK);
    label.SetStyle(TextContents::Styles::Plain);
    EXPECT_EQ(label.Color2, 0);
}

TEST(TextContentsTest, ShrinksToItsWidth) {
    TextScreen screen;
    Speaking japanese(0);
    TextContents label("■■■■■■■■■■", Graphics::BLACK);
    // Ten squares are 120 pixels wide by themselves, and a width of 0 sets no limit. A limit of 3
    // still leaves 30, a quarter of the natural width, as the text isn't shrunk any further.
    for (auto [widthMax, width] : {std::pair(0, 120), {100, 100}, {3, 30}}) {
        label.WidthMax = widthMax;
        Area area = Painted(screen.Draw([&](Graphics& g) { label.Draw(g, 0, 50, 17); }));
        EXPECT_NEAR(area.right, width, 2) << widthMax;
    }
}

TEST(TextTableTest, TextsKeepTheirNumbers) {
    TextTable::SetTag("a");
    EXPECT_EQ(TextTable::Regist("one"), 1000000);
    EXPECT_EQ(TextTable::Regist("two"), 1000001);
    EXPECT_EQ(TextTable::Regist("one"), 1000000);
    TextTable::SetTag("b");
    // The tag belongs to the key, so the same text under another tag gets a number of its own.
    EXPECT_EQ(TextTable::Regist("one"), 1000002);
    TextTable::SetTag("a");
    // Only the texts of the current tag go: 1000002, registered under "b", is still there to be
    // saved below. The numbers set free are given out again from the lowest.
    TextTable::Clear();
    EXPECT_EQ(TextTable::Get(1000000), std::nullopt);
    EXPECT_EQ(TextTable::Get(-1), std::nullopt);
    EXPECT_EQ(TextTable::Regist("three"), 1000000);

    ByteArrayOutputStream saved;
    TextTable::Serialize(saved);
    TextTable::Clear();
    ByteArrayInputStream whole(saved.ToByteArray());
    TextTable::Deserialize(whole);
    EXPECT_EQ(TextTable::Get(1000000), "three");
    EXPECT_EQ(TextTable::Get(1000001), std::nullopt);
    EXPECT_EQ(TextTable::Get(1000002), "one");

    ByteArrayInputStream hostile(
        Bytes{0, 0, 0, 1, 0x7F, 0xFF, 0xFF, 0xFF});  // one text, number 2147483647
    EXPECT_THROW(TextTable::Deserialize(hostile), IllegalFileException);
    // The old texts are gone even when reading fails; "three" had this number before.
    EXPECT_EQ(TextTable::Get(1000000), std::nullopt);
}

TEST(TextTableTest, TheFileNumbersItsTexts) {
    // A line holds number, tag and text. Blanks around the number and an empty tag are fine, and a
    // written \n becomes a line feed. Lines with fewer fields or an unusable number are skipped;
    // 1000000 is where the registered texts begin.
    const std::string text =
        "5\ttag\tfive\\n!\n\n 2 \t\ttwo\nx\ttag\tno number\n-1\ttag\tbelow 0\n"
        "1000000\ttag\tbeyond the last\n3\tno text";
    JarInflater archive(pack::MakeArchive({{"strtbl.txt", Bytes(text.begin(), text.end())}}));
    TextTable::Load(archive);
    const std::optional<std::string> texts[] = {{}, {}, "two", {}, {}, "five\n!", {}};
    for (int32_t id = 0; const std::optional<std::string>& expected : texts)
        EXPECT_EQ(TextTable::Get(id++), expected);
}

}  // namespace
}  // namespace tovan::orrin
