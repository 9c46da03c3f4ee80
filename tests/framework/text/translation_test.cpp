// From a Japanese text to what the screen shows.
#include <gtest/gtest.h>

#include <set>

#include "framework/core/exceptions.h"
#include "framework/text/language_state.h"
#include "framework/text/language_tables.h"
#include "tests/framework/text/text_screen.h"

namespace tovan::orrin {
namespace {

// The first column is what a program text is looked up by, the second what is shown instead. Tags
// are spelled in several ways on purpose: the upper-case 3C64C8 has to be found by a text that
// writes the colour in lower case or in decimals.
const Language::Rows TABLE = {
    {"木", "Tree"},
    {"<co=3C64C8>木こり</co>を呼ぶ", "Call the <co=3c64c8>woodcutter</co>"},
    {"<co=ff0000>赤い花", "<co=ff0000>Red flower"},
    {"一行目<br>二行目", "Line 1<br>Line 2"},
    {"里～都", "Village to capital"},
    {"<po=c>題", "<po=c>Title"},
    {"<0>は<1>が好き", "<0> likes <1>"},
    {"値段は\\100", "It costs \\100"},
    {"二つ\\t一組", "A\\tpair"},
    {"<co=1,2>壊れた色", "Broken color"},
    {"花", "Flower", "ignored"},
    {""},  // after the last line feed
};

// A colour is compared by value: 60,100,200 is 3c64c8 in hex, so all three spellings reach one
// row. A position tag is left out of the search and the text's own is kept, hence "<po=rb>Title"
// from the row with "<po=c>". A \b keeps a text untranslated and vanishes itself, while a
// backslash still becomes ¥. A text with tabs is tried whole first, then part by part with the
// blanks around each part dropped, unless tabCheck is false.
TEST(TranslationTest, TextsFindTheirRowHoweverTheyAreWritten) {
    Speaking english(Language::ENGLISH);
    Language::SetTextTable(TABLE);
    const struct {
        std::string source, expected;
        bool tabCheck = true;
    } cases[] = {
        {"", ""},
        {"木", "Tree"},
        {"石", "石"},
        {"<co=3c64c8>木こり</co>を呼ぶ", "Call the <co=3c64c8>woodcutter</co>"},
        {"<co=3C64C8>木こり</co>を呼ぶ", "Call the <co=3c64c8>woodcutter</co>"},
        {"<co=60,100,200>木こり</co>を呼ぶ", "Call the <co=3c64c8>woodcutter</co>"},
        {"<co=ff0000>赤い花", "<co=ff0000>Red flower"},
        {"<co=255,0,0>赤い花</co>", "<co=ff0000>Red flower"},
        {"木</po>", "Tree</po>"},
        {"一行目<br>二行目", "Line 1<br>Line 2"},
        {"一行目\n二行目", "Line 1<br>Line 2"},
        {"一行目\r\n二行目", "Line 1<br>Line 2"},
        {"里〜都", "Village to capital"},
        {"<po=c>題", "<po=c>Title"},
        {"<po=rb>題", "<po=rb>Title"},
        {"値段は\\100", "It costs ¥100"},
        {"\b木", "木"},
        {"木\\\b", "木¥"},
        {"二つ\t一組", "A\tpair"},
        {"木\t 花 \t石", "Tree\tFlower\t石"},
        {"木\t花", "木\t花", false},
        {"<co=1,2>壊れた色", "Broken color"},
        {"<CO=FF>石<co=FF00FF>", "<CO=FF>石<co=ff00ff>"},
        {"確認", "Message"},  // the program's own
        {"戻る", "Back"},     // a soft label
        {"ｷｬﾝｾﾙ", "Cancel"},  // in every language
        {"円", "¥"},
        {"設定します", ""},
        {"ﾆｯｸﾈｰﾑ ", "nickname"},
        {"フレンド\n石", "フレンド\n石"},
    };
    for (int round = 0; round < 2; ++round)  // the second time from memory
        for (const auto& c : cases)
            EXPECT_EQ(Language::TranslateText(c.source, c.tabCheck), c.expected) << c.source;
    // The same word may differ by where it stands: 確認 is "Message" as a text, but "Check" as a
    // soft label.
    EXPECT_EQ(Language::TranslateSoftLabel("確認"), "Check");
    EXPECT_EQ(Language::TranslateSoftLabel("決定"), "Confirm");
}

TEST(TranslationTest, PlaceholdersTakeTranslatedWords) {
    Speaking english(Language::ENGLISH);
    Language::SetTextTable(TABLE);
    EXPECT_EQ(Language::LT("<0>は<1>が好き", "ふみ\t木"), "ふみ likes Tree");
    // Arguments are split at tabs and each is translated unless a \b leads it. What has been
    // filled in isn't searched for placeholders again, so the argument "<0>" stays as it is.
    EXPECT_EQ(Language::LT("<0>は<1>が好き", "\b木\t<0>"), "木 likes <0>");
    EXPECT_EQ(Language::LT("<0>は<1>が好き"), "<0> likes <1>");
    EXPECT_EQ(Language::LT("<0>年", 15), "Yr 15");
    // An exception counts as one argument and its message is not translated, though 木 has a row.
    // With nothing for the second placeholder, <1> stays.
    EXPECT_EQ(Language::LT("<0>は<1>が好き", IOException("木")), "IOException: 木 likes <1>");
}

TEST(TranslationTest, JapaneseShowsTheSourcesButForLoadedTables) {
    Speaking japanese(Language::JAPANESE);
    for (const char* text : {"確認", "戻る", "ｷｬﾝｾﾙ", "円"})
        EXPECT_EQ(Language::TranslateText(text), text);
    Language::SetSoftLabelTable({{"戻る", "もどる"}, {}});
    EXPECT_EQ(Language::TranslateSoftLabel("戻る"), "もどる");
    EXPECT_EQ(Language::TranslateText("戻る"), "もどる");
    // The text was translated with the table just before, so clearing it must also drop the
    // remembered もどる, or the next line would still get it.
    Language::ClearSoftLabelTable();
    EXPECT_EQ(Language::TranslateText("戻る"), "戻る");
}

TEST(TranslationTest, SwitchedOffOnlyTheTextsOfAllLanguagesAreTranslated) {
    Speaking english(Language::ENGLISH);
    EXPECT_EQ(Language::TranslateText("了解"), "Got It");
    Language::TranslateEnable(false);
    // 了解 has already been asked for in English; the switch has to win over that remembered answer.
    EXPECT_EQ(Language::TranslateText("了解"), "了解");
    EXPECT_EQ(Language::TranslateText("ｷｬﾝｾﾙ"), "Cancel");
}

TEST(TranslationTest, WhatNobodyAsksForIsForgottenAfter20Frames) {
    TranslateCache cache;
    auto find = [&](int frame) {
        return cache.Find(TranslateCache::Kind::Text, "木", "", frame) != nullptr;
    };
    cache.Add(TranslateCache::Kind::Text, "木", "", std::make_shared<std::string>("Tree"), 80);
    EXPECT_TRUE(find(100));
    // Each hit renews the entry: 119 is 19 frames after the last one at 100, but 39 after it was
    // added at 80. Asking with 100 again below keeps that last use, so that 120 is exactly the
    // 20th frame.
    cache.RemoveExpired(119);
    EXPECT_EQ(cache.Find(TranslateCache::Kind::Filled, "木", "", 100), nullptr);
    EXPECT_TRUE(find(100));
    cache.RemoveExpired(120);
    EXPECT_FALSE(find(120));
}

// A slip in the tables would show on a player's screen only.
TEST(TranslationTest, BuiltInTextsKeepTheirPlaceholdersAndAreWhollyEnglish) {
    std::set<std::string_view> sources;
    for (auto table : {BUILTIN_TRANSLATE_TABLE, BUILTIN_SOFTLABEL_TABLE}) {
        // Sources must be unique within one table only; 確認 may stand in both.
        sources.clear();
        for (const Translation& row : table) {
            EXPECT_TRUE(sources.insert(row.source).second) << "twice: " << row.source;
            for (char c : row.english)
                EXPECT_TRUE(c > 0 || row.english.find("￥") != row.english.npos) << row.english;
            for (size_t at = row.english.find('<'); at != row.english.npos;
                 at = row.english.find('<', at + 1)) {
                std::string_view tag = row.english.substr(at, row.english.find('>', at) + 1 - at);
                EXPECT_NE(row.source.find(tag), row.source.npos) << tag << " in " << row.english;
            }
        }
    }
}

TEST(TranslationTableTest, OpenTagsAreClosedOnlyBehindAPosition) {
    // The position tag is taken off the translation, and only then are the tags left open behind
    // it closed.
    const TranslationTable table({{"赤", "<co=ff0000>Red"}, {"題", "<po=c><si=9>Title"}}, false);
    EXPECT_EQ(*table.Find("赤"), "<co=ff0000>Red");
    EXPECT_EQ(*table.Find("題"), "<si=9>Title</si>");
}

}  // namespace
}  // namespace tovan::orrin
