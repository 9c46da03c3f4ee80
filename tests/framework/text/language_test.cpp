// Which language the program starts with, and packs that players have made.
#include <gtest/gtest.h>

#include <fstream>

#include "framework/core/config.h"
#include "framework/core/exceptions.h"
#include "framework/core/java/j_locale.h"
#include "framework/core/stream_util.h"
#include "framework/core/string_util.h"
#include "framework/storage/jar_inflater.h"
#include "framework/storage/player_prefs.h"
#include "framework/storage/storage.h"
#include "framework/text/font.h"
#include "framework/text/language_pack.h"
#include "framework/text/language_state.h"
#include "tests/support/screen_host.h"
#include "tools/pack/archive.h"

namespace tovan::orrin {
namespace {

// A row holds a number, a file, a place and the text. Places count lines and columns from zero:
// 0-1 is the second column of the first line in TEXTS. A row with three empty fields adds a part
// to the text above it, and 4-1&5-1 puts one text in two places.
constexpr char TEMPLATE[] =
    "1,text,0-1,Sword 1\n2,text,1-1,Sword 2\n3,text,2-1,The road\n,,,goes on\n4,text,3-1,Tree\n"
    "5,text,4-1&5-1,<po=c>Village\n7,lib.language,0-0,Got It\n";
// Shares number 7 with the English template, which is how 了解 finds "Got It".
constexpr char JAPANESE_TEMPLATE[] = "7,lib.language,0-0,了解\n";
// One record a line, with the Japanese in column 0 and the English from column 1 on. "The road"
// fills two columns, matching the continued row 3 of TEMPLATE.
constexpr char TEXTS[] =
    "刀一\tSword 1\n刀二\tSword 2\n道\tThe road\tgoes "
    "on\n木\tTree\n里\t<po=c>Village\n村\t<po=c>Village";
// Mixes the ways a pack may be written: quoted and bare fields, numbers with and without leading
// zeros, a continued row and formulas. Row 2 takes "검 1" without its last letter and adds 2; row 4
// repeats row 1.
constexpr char KOREAN[] =
    "\"@title\",\"Korean\"\n\"@language\",\"ko-kr\"\n\"@scale\",\"90%\"\n\"@appli\",\"72 - Do not "
    "change\"\n"
    "\"#00001\",\"검 "
    "1\"\n\"#00002\",\"=MID(#00001,1,-1)&'2'\"\n\"#00003\",\"길이\"\n,\"이어진다\"\n"
    "#4,=#00001\n#5,마을\n#7,알겠다\n";

// Gives each test a directory of assets and a connected Language. The settings involved are
// static, so whatever a test changes has to be undone by the destructor or by the test itself.
class LanguageTest : public testing::Test {
protected:
    // The files must be written before Language::Connect and before a test calls Start. Tests that
    // need other contents write over these files first.
    LanguageTest() : host(240, 280, Assets()) {
        Config::LANG_KR_ENABLE = Config::LANG_CN_ENABLE = Config::LANG_TW_ENABLE = true;
        Write("language_pack_format.txt", "text,10,9\n");
        Write("language_pack_template_en.txt", TEMPLATE);
        Write("language_pack_template_ja.txt", JAPANESE_TEMPLATE);
        // This archive has no text.txt, so a text.txt read from "xls.dat" must come from the
        // English one.
        WriteArchive("xls.dat", {{"other.txt", "x"}});
        WriteArchive("English.lproj/xls.dat", {{"text.txt", TEXTS}, {"softkey.txt", "戻る\tBack"}});
        Language::Connect();
    }
    // Sets the static state back and removes the files. The next test in this process uses the
    // same path and would otherwise find what this one left there.
    ~LanguageTest() override {
        Config::LANG_KR_ENABLE = Config::LANG_CN_ENABLE = Config::LANG_TW_ENABLE = false;
        JLocale::SetDefault(JLocale::JAPAN);
        Language::InitStaticFields();
        Font::SetScale(100);
        std::filesystem::remove_all(Assets());
    }

    // The process number keeps test programs that run at the same time apart. Within one process
    // the path stays the same.
    static host::Path Assets() {
        return std::filesystem::temp_directory_path() /
               ("vadrin_languages_" + std::to_string(getpid()));
    }
    // Replaces a file that is already there. Binary mode keeps line ends and archive bytes as they
    // are.
    static void Write(const std::string& name, std::string_view text) {
        std::filesystem::create_directories((Assets() / name).parent_path());
        std::ofstream(Assets() / name, std::ios::binary) << text;
    }
    static void WriteArchive(const std::string& name,
                             std::vector<std::pair<std::string, std::string>> files) {
        std::vector<pack::Entry> entries;
        for (const auto& [entry, text] : files)
            entries.push_back({entry, Bytes(text.begin(), text.end())});
        const Bytes bytes = pack::MakeArchive(std::move(entries));
        Write(name, std::string(bytes.begin(), bytes.end()));
    }

    /// A new start of the program.
    static void Start(const JLocale& device) {
        // The device's locale comes first because Init chooses the language by it. The saved
        // preferences are left alone, which lets a test check that a choice outlasts a start.
        JLocale::SetDefault(device);
        Language::InitStaticFields();
        Language::Init();
    }

    ScreenHost host;
};

// The head of a small pack without @scale. Rows can be appended directly, since it ends with a
// line break.
std::string Header(const std::string& code) {
    return "@language," + code + "\n@title,T\n@appli,72\n";
}

TEST_F(LanguageTest, TheStartFollowsTheLastChoiceAndTheDevice) {
    // The Chinese packs differ in region: a device from Singapore gets zh-CN, one from Hong Kong
    // the plain zh.
    WriteArchive("language.dat",
                 {{"cn.csv", Header("zh-CN")}, {"tw.csv", Header("zh")}, {"ko.csv", Header("ko")}});
    const struct {
        JLocale device;
        const char* saved;  // null: none
        // Stored as PREF_LANG_MATCH. With 1, the saved ko.csv gives way once the device has gone
        // from ko-KR to en-US; with 0, ko.csv stays on a Japanese device.
        int match;
        const char* lastDevice;
        const char* chosen;
        // 0 is Japanese and 1 is English. The packs in this table stand on English, so ko.csv goes
        // with 1.
        int base;
    } cases[] = {
        {{"ja", "JP"}, nullptr, 0, "", "*Japanese", 0},
        {{"ja", ""}, nullptr, 0, "", "*Japanese", 0},
        {{"en", "US"}, nullptr, 0, "", "*English", 1},
        {{"fr", "FR"}, nullptr, 0, "", "*English", 1},
        {{"ko", "KR"}, nullptr, 0, "", "ko.csv", 1},
        {{"zh", "SG"}, nullptr, 0, "", "cn.csv", 1},
        {{"zh", "HK"}, nullptr, 0, "", "tw.csv", 1},
        {{"ja", "JP"}, "ko.csv", 0, "ja-JP", "ko.csv", 1},  // the player's choice stays
        {{"ja", "JP"}, "*English", 1, "ja-JP", "*English", 1},
        {{"fr", "FR"}, "*Japanese", 0, "fr-FR", "*English", 1},  // chosen for want of a better one
        {{"en", "US"}, "ko.csv", 1, "ko-KR", "*English", 1},     // the device has changed
        {{"ja", "JP"}, "gone.csv", 1, "ja-JP", "", 1},           // can't be loaded: rather English
        {{"ja", "JP"}, "https://gone", 1, "ja-JP", "", 1},
    };
    for (const auto& c : cases) {
        // The preferences outlast Start, so each row has to set all three. A row without a choice
        // needs the key deleted, or it would inherit the one of the row before.
        PlayerPrefs::DeleteKey(Language::PREF_LANG_PACK);
        if (c.saved) PlayerPrefs::SetString(Language::PREF_LANG_PACK, c.saved);
        PlayerPrefs::SetInt(Language::PREF_LANG_MATCH, c.match);
        PlayerPrefs::SetString(Language::PREF_LAST_LOCALE, c.lastDevice);
        Start(c.device);
        const std::string name = c.device.ToString() + " " + (c.saved ? c.saved : "");
        // An unset pack file is compared as "". That is expected where the saved pack can't be
        // loaded, and the base is then English even on a Japanese device.
        EXPECT_EQ(Language::GetLanguagePackFile().value_or(""), c.chosen) << name;
        EXPECT_EQ(Language::Get(), c.base) << name;
    }
}

// The pack is there, its settings allow switching and the device is Korean, yet the switch in
// Config wins and the start falls back to English.
TEST_F(LanguageTest, LanguagesThatAreSwitchedOffAreNotOffered) {
    Config::LANG_KR_ENABLE = false;
    WriteArchive("language.dat", {{"ko.csv", Header("ko-KR")},
                                  {"config.inf", "[language settings]\ncode = ko\nflag = switch"}});
    Start({"ko", "KR"});
    EXPECT_EQ(Language::GetLanguagePackFile(), "*English");
}

TEST_F(LanguageTest, APackTranslatesTheTextsAndABrokenOneChangesNothing) {
    // broken.csv has a good row before the bad one. If rows were applied as they are read, "새 검"
    // would remain after the failure.
    WriteArchive("language.dat", {{"ko.csv", KOREAN},
                                  {"broken.csv", Header("ko-XX") + "#1,새 검\n#999,없는 글\n"},
                                  {"config.inf", "[language settings]\ncode = ko\nflag = switch"}});
    Start({"ja", "JP"});
    EXPECT_FALSE(Language::SetLanguagePack("broken.csv", std::nullopt, true));
    EXPECT_TRUE(Language::Japanese());
    EXPECT_EQ(Language::TranslateText("刀一"), "刀一");
    ASSERT_TRUE(Language::SetLanguagePack("ko.csv", std::nullopt, true));
    // Runs after the pack is chosen, after a failed change and after a new start. It looks at the
    // code, the scale, single texts and a whole file, so a half-made change would show in one of
    // them.
    auto expectKorean = [&] {
        // The pack says ko-kr; the region comes back in capitals.
        EXPECT_EQ(Language::GetLanguageCode(), "ko-KR");
        EXPECT_EQ(Font::GetScale(), 90);
        // Texts that the pack lacks fall back to English: 戻る becomes "Back", from softkey.txt. For
        // 里 the tag <po=c> isn't part of the result, though it stays in the file checked below.
        const std::pair<const char*, const char*> texts[] = {
            {"刀一", "검 1"}, {"刀二", "검 2"},   {"道", "길이"},     {"木", "검 1"},
            {"里", "마을"},   {"了解", "알겠다"}, {"報告", "Report"}, {"戻る", "Back"}};
        for (auto [source, translation] : texts)
            EXPECT_EQ(Language::TranslateText(source), translation);
        JarInflater archive(Storage::Read(Storage::MEDIA_RESOURCE, 0, "xls.dat"));
        const Bytes read = StreamUtil::Read(*archive.GetInputStream("text.txt"));
        EXPECT_EQ(std::string(read.begin(), read.end()),
                  "刀一\t검 1\n刀二\t검 2\n道\t길이\t이어진다\n木\t검 1\n里\t<po=c>마을\n"
                  "村\t<po=c>마을");
    };
    expectKorean();
    EXPECT_FALSE(Language::SetLanguagePack("broken.csv", std::nullopt, true));
    expectKorean();
    // The message names the pack and the row, so that a translator can find the mistake.
    EXPECT_NE(host.log().find("broken.csv: Row #999: the game has no such text"),
              std::string::npos);

    Start({"ja", "JP"});  // the choice was kept
    expectKorean();
    ASSERT_TRUE(Language::SetLanguagePack("*Japanese", std::nullopt, true));
    for (const char* text : {"刀一", "了解", "戻る"})
        EXPECT_EQ(Language::TranslateText(text), text);
    // The 90% of the Korean pack must not stay behind when the pack is left.
    EXPECT_EQ(Font::GetScale(), 100);
}

// Values that are no usable scale count as 100: words, 0 and 99999999%. Thai letters are reduced
// to 85% on top of that: 90% gives 76.5, cut to 76, and 1% would give 0 but is held at 1.
TEST_F(LanguageTest, LettersFollowTheScaleOfTheirPack) {
    Start({"ja", "JP"});
    const struct {
        const char *language, *scale;
        int expected;
    } cases[] = {{"fr", "120%", 120}, {"fr", "AUTO", 100},      {"fr", "large", 100},
                 {"fr", "0", 100},    {"fr", "99999999%", 100}, {"th", "100", 85},
                 {"th", "90%", 76},   {"th", "1%", 1}};
    for (const auto& c : cases) {
        const std::string pack = Header(c.language) + "@scale," + c.scale;
        // The bytes are handed over along with the address, so the test needs no network.
        ASSERT_TRUE(Language::SetLanguagePack("https://example.com/pack",
                                              Bytes(pack.begin(), pack.end()), false));
        EXPECT_EQ(Font::GetScale(), c.expected) << c.language << " " << c.scale;
    }
}

TEST_F(LanguageTest, TheChoiceLastsWithoutAnyPacks) {
    // With neither a format file nor a pack, the built-in languages must still work: the flag in
    // config.inf allows the switch, and the choice of English is found again by the next start.
    std::filesystem::remove(Assets() / "language_pack_format.txt");
    WriteArchive("language.dat", {{"config.inf", "[global settings]\nflag = switch"}});
    Start({"ja", "JP"});
    EXPECT_TRUE(Language::IsLanguageSwitch());
    EXPECT_EQ(Language::TranslateText("木"), "木");
    ASSERT_TRUE(Language::SetLanguagePack("*English", std::nullopt, true));
    Start({"ja", "JP"});
    EXPECT_EQ(Language::TranslateText("木"), "Tree");
    EXPECT_EQ(Language::TranslateText("了解"), "Got It");
}

TEST_F(LanguageTest, ControllersHaveWordsOfTheirOwn) {
    // After comments and blank lines, the lines go in pairs: the English text, then the words that
    // replace it.
    Write("console_en.txt",
          "// for players without a touch screen\n\nGot It\nPress A\n<po=c>Tree\nTree (A)\n");
    // Must be set before Start, which is when the words for the platform are taken up.
    Config::Platform = Config::Platforms::NSwitch;
    Start({"en", "US"});
    EXPECT_EQ(Language::TranslateText("了解"), "Press A");
    // The tag of the text asked for is kept. The <po=c> in the file neither prevents the match nor
    // appears in the result.
    EXPECT_EQ(Language::TranslateText("<po=r>木"), "<po=r>Tree (A)");
    // The fixture's destructor doesn't touch the platform, so it is set back here.
    Config::Platform = Config::Platforms::Android;
}

TEST_F(LanguageTest, ABadSettingsFileIsNamedAndTheStartGoesOn) {
    WriteArchive("language.dat", {{"empty.csv", ""},
                                  {"ko.csv", Header("ko")},
                                  {"config.inf",
                                   "[config]\nversion = 1\n\n[language settings]\n; Korean\n"
                                   "code = ko\nflag = switch | invisible\n"}});
    Start({"en", "US"});
    // The flag line is the seventh of config.inf, and the log gives it the number 6. The whole log
    // is printed if the line isn't found.
    EXPECT_NE(host.log().find("6:flag = switch | invisible"), std::string::npos) << host.log();
    EXPECT_EQ(Language::GetSystemLanguagePackFiles().size(), 3u);
    // The start gets through an empty pack and an unknown flag and still arrives at the language
    // of the device.
    EXPECT_EQ(Language::GetLanguagePackFile(), "*English");
}

TEST_F(LanguageTest, ATranslatorFillsInTheTemplateAndPlaysWithIt) {
    // Replaces the fixture's Japanese template, so that the made template has four short texts
    // whose rows can be compared in full.
    Write("language_pack_template_ja.txt",
          "1,text,0-0,刀1\n2,text,1-0,刀2\n3,text,2-0,<po=c>\"道\"</po>\n4,text,3-0,木\n");
    Start({"ja", "JP"});
    Language::TemplateText made = Language::MakeLangPackTemplate(true, 209);
    EXPECT_EQ(made.file, "VadrinVillage_ja.csv");
    // Text 2 differs from text 1 only in its last letter, so it is written as a formula on row 1.
    // Text 3 loses its position tag, and its quotes are doubled as CSV asks. The version 209 is
    // printed as 2.09.
    EXPECT_EQ(
        made.orgData,
        "\"@title\",\"日本語\"\n\"@language\",\"ja-JP\"\n\"@scale\",\"auto\"\n"
        "\"@appli\",\"72 - Do not change\"\n\"@version\",\"2.09 - Do not change\"\n"
        "\"@author\",\"Your Name\"\n\"#00001\",\"刀1\"\n\"#00002\",\"=MID(#00001,1,-1)&'2'\"\n"
        "\"#00003\",\"\"\"道\"\"\"\n\"#00004\",\"木\"");

    // Only the language, text 1 and text 4 are translated. Row 2 stays a formula, so "Épée 2"
    // below shows that it follows the new text 1.
    std::string pack = StringUtil::Replace(made.orgData, "ja-JP", "fr-FR");
    pack = StringUtil::Replace(StringUtil::Replace(pack, "刀1", "Épée 1"), "木", "Arbre");
    ASSERT_TRUE(Language::SetLanguagePack("https://example.com/fr", Bytes(pack.begin(), pack.end()),
                                          false));
    EXPECT_EQ(Language::TranslateText("刀一"), "Épée 1");
    EXPECT_EQ(Language::TranslateText("刀二"), "Épée 2");
    EXPECT_EQ(Language::TranslateText("木"), "Arbre");
}

TEST_F(LanguageTest, ADownloadedPackStaysUntilAnotherOneCanBeRead) {
    WriteArchive("language.dat", {{"config.inf", "[global settings]\nflag = switch"}});
    Start({"ja", "JP"});
    auto choose = [](const std::string& pack) {
        return Language::SetLanguagePack("https://example.com/pack",
                                         Bytes(pack.begin(), pack.end()), true);
    };
    // Each call uses the same address with other contents. A page of HTML and an empty answer are
    // refused, and the pack read before stays in use.
    EXPECT_TRUE(choose(Header("fr") + "#4,Arbre"));
    EXPECT_FALSE(choose("<html>404, not found</html>"));
    EXPECT_FALSE(choose(""));
    EXPECT_EQ(Language::TranslateText("木"), "Arbre");
    // After a new start the pack is back without being handed over again.
    Start({"ja", "JP"});
    EXPECT_EQ(Language::TranslateText("木"), "Arbre");
}

TEST_F(LanguageTest, TheTemplateTakesOverWhatAnOlderPackHas) {
    const std::string sources = "1,text,0-0,刀\n2,text,1-0,木\n";
    Write("language_pack_template_ja.txt", sources + "3,text,2-0,石\n");
    // In the older release 木 had the number 7; now it has 2. The row is carried over by its
    // Japanese source text, not by its number. The French pack lies beside it to show that the one
    // for the device's language is used.
    WriteArchive("language.dat", {{"old/language_pack_template_ja.txt", "7,text,0-0,木\n"},
                                  {"old/game_ko.csv", "@language,ko\n@title,T\n#7,나무\n"},
                                  {"old/game_fr.csv", "@language,fr\n#7,Arbre\n"}});
    Start({"ko", "KR"});
    Language::TemplateText made = Language::MakeLangPackTemplate(true, 209, true);
    EXPECT_EQ(made.file, "VadrinVillage_ko.csv");
    // orgData holds what still has to be translated. Rows 1 and 3 stand next to each other because
    // row 2 has moved to copyData.
    EXPECT_NE(made.orgData.find("\"#00001\",\"刀\"\n\"#00003\",\"石\""), std::string::npos)
        << made.orgData;
    ASSERT_TRUE(made.copyData);
    EXPECT_TRUE(made.copyData->ends_with("\n\"#00002\",\"나무\"")) << *made.copyData;
    // The title and the language come from the older pack.
    EXPECT_TRUE(made.copyData->starts_with("\"@title\",\"T\"\n\"@language\",\"ko\""))
        << *made.copyData;
}

TEST(LanguageConfigTest, SettingsHoldForTheirBuild) {
    const ScreenHost host;
    // Section names are matched without regard to case. Sections with .ja or .en are meant for one
    // build, and "!" before a code adds Disable to its flags.
    const std::string text =
        "[global settings.ja]\nflag = disable\n[Global Settings]\nflag = create\n[language "
        "settings]\n"
        "code = ! zh-CN\nflag = switch\ncode = ko\npriority = 3\ncode = en-GB\npriority =\n"
        "[language settings.en]\ncode = fr\n";
    LanguageConfig config;
    config.Load(Bytes(text.begin(), text.end()));
    config.enable_ = true;
    // With -1 neither the .ja nor the .en section counts. So fr, named only under .en, gets
    // priority 0 and the global flag.
    Config::LANGUAGE = -1;
    const struct {
        // The lookup is looser than the file: zh-cn finds zh-CN, and ko-KR finds the settings for
        // ko.
        const char* code;
        int priority, flag;
    } cases[] = {{"zh-cn", 2, LanguageConfig::Switch | LanguageConfig::Disable},
                 {"ko-KR", 302, LanguageConfig::Create},
                 {"en-GB", -99, LanguageConfig::Create},
                 {"fr", 0, LanguageConfig::Create}};
    for (const auto& c : cases) {
        EXPECT_EQ(config.GetLanguageSettings(c.code).priority_, c.priority) << c.code;
        EXPECT_EQ(config.GetLanguageSettings(c.code).flag_, c.flag) << c.code;
    }
}

TEST(LanguagePackTest, FormulasTakePartsOfOtherTexts) {
    // Three letters but five bytes. MID counts letters from 1, so a length of -1 leaves "검 ", and
    // a start of -1 means the last letter.
    const std::string sword = "검 1";
    auto text = [&](int32_t id) { return id == 12 ? &sword : nullptr; };
    const std::pair<const char*, const char*> cases[] = {
        {"=MID(#00012,1,-1)&'4'", "검 4"},
        {" = mid( #12 , -1 ) & ' (old)'", "1 (old"},
        {"=MID(abcdef,2,3)", "bcd"},
        {"=#12 + MID(#12,1,-0)", ""},
        {"&'a'&'b'", "ab"},
        {"", ""}};
    for (auto [formula, result] : cases)
        EXPECT_EQ(EvaluatePackFormula(formula, text), result) << formula;
    // Refused are a missing start, a start that isn't a number, a start behind the three letters
    // and a length that reaches past them.
    for (const char* wrong : {"=MID(#12)", "=MID(#12,x)", "=MID(#12,9)", "=MID(#12,1,99)"})
        EXPECT_THROW(EvaluatePackFormula(wrong, text), IOException) << wrong;
    // An error within a pack must name its row, with the number filled up to five digits. Only the
    // beginning of the message is checked.
    try {
        LanguagePack(std::make_unique<PackTemplate>("1,text,0-0,a"),
                     {"\"#1\",\"=MID(#2,x\thttp://example.org/a#)\""});
        // Reached only if the constructor didn't throw.
        ADD_FAILURE();
    } catch (const IOException& error) {
        EXPECT_TRUE(std::string_view(error.what()).starts_with("Row #00001: MID needs"));
    }

    const std::string grown(10000, 'a');  // rows that each double the one before
    // Two copies of the text would make 20,000 letters.
    EXPECT_THROW(EvaluatePackFormula("=MID(#1,1,)MID(#1,1,)", [&](int32_t) { return &grown; }),
                 IOException);
    const std::string half(5000, 'a');
    // 10,000 letters are refused in one row, and also when split between a row and its
    // continuation.
    for (const std::string& pack : {"#1," + grown, "#1," + half + "\n," + half})
        EXPECT_THROW(LanguagePack(std::make_unique<PackTemplate>("1,text,0-0,a"), {pack}),
                     IOException);
}

TEST(LanguagePackTest, HostileNumbersAreRefused) {
    EXPECT_THROW(PackTemplate("2000000000,text,0-1,a"), IOException);
    EXPECT_THROW(PackTemplate("-1,text,0-1,a"), IOException);
    // The second number is too large even for 64 bits. The template is built within the checked
    // expression, so an exception from it would count as well.
    for (const char* pack : {"#2000000000,a", "#99999999999999999999,a", "#512,a"})
        EXPECT_THROW(
            LanguagePack(std::make_unique<PackTemplate>("1,text,2000000000-2000000000,a"), {pack}),
            IOException);
    // Number 2 is just past the template's last one and does no harm, while 512 above is refused.
    // Its continuation ",text" belongs to it and isn't added to text 1.
    LanguagePack gap(std::make_unique<PackTemplate>("1,text,0-0,a\n,,,\n,,,c\n"),
                     {"#1,\"the \"\"x\"\"\"\n#2,a later release's\n,text\n"});
    // Text 1 has three parts, the middle one empty. All three columns give way to the single part
    // of the pack, and d moves up behind it.
    EXPECT_EQ(gap.Convert("text", {}, "a\t\tc\td"), "the \"x\"\td");  // an empty part counts, too
    // The place names a column that the line doesn't have. The line comes back unchanged instead
    // of being filled up to that column.
    LanguagePack far(std::make_unique<PackTemplate>("1,text,0-2000000000,a"), {"#1,b"});
    EXPECT_EQ(far.Convert("text", {}, "a\tb"), "a\tb");
}

}  // namespace
}  // namespace tovan::orrin
