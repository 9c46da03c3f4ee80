// How hand-written cells read, and how their mistakes are told.
#include <gtest/gtest.h>
#include <unistd.h>

#include "tools/tables/book.h"

namespace vadrin::tables {
namespace {

namespace fs = std::filesystem;

// Rules come from the real source tree, while the names that cells may use are the few made up
// here. The order of the members matters: rules_ is given mistakes_, and cells_ is given rules_
// and names_, so each must be declared after what it uses.
class Tables : public testing::Test {
protected:
    Tables()
        : rules_(fs::path(SOURCE) / "tools/tables", fs::path(SOURCE) / "content/pictures.tsv",
                 mistakes_) {
        fs::create_directories(folder_);
    }
    ~Tables() override { fs::remove_all(folder_); }

    // Converts one cell by the rules of its column. An unknown column gives a text that matches no
    // expected cell, so a slip in a case shows up as a failed comparison.
    std::string Write(const char* table, const char* column, const std::string& cell) {
        for (const Column& candidate : rules_.Columns(table))
            if (candidate.name == column) return cells_.Write(candidate, cell);
        return "no such column";
    }

    Mistakes mistakes_;
    Rules rules_;
    // Each name stands for a row number, which is what the strict form holds: "rain" turns into
    // 300 and "pine" into 8.
    Names names_ = {{"items", {{"wood", 1}, {"ore", 2}}},
                    {"talks", {{"hello", 7}}},
                    {"events", {{"rain", 300}}},
                    {"stageobjects", {{"path", 0}, {"pine", 8}}}};
    Cells cells_{rules_, names_};
    fs::path folder_ = fs::temp_directory_path() / ("tables_" + std::to_string(::getpid()));
};

TEST_F(Tables, CellsReadAsTheGameWantsThem) {
    // Row 7 is "hello" and uses strings 3 and 4, so the command "talk hello" must come out as
    // 2,7,3,4.
    cells_.talkStrings[7] = {3, 4};
    // Words joined by | are added into one number. In moveMapCells a comma becomes & and a
    // semicolon @. "money first" stands for the smallest int. In texts a slash becomes a line
    // break and brackets a pair of colour tags, while a tag already written is kept.
    const struct {
        const char *table, *column, *cell, *strict;
    } cases[] = {
        {"items.txt", "flag", "known|shop", "9"},
        {"items.txt", "productMaterial", "wood 1, ore 2", "1,1&2,2"},
        {"chips.txt", "moveMapCells", "0 0, 1 1; 2 2", "0,0&1,1@2,2"},
        {"events.txt", "termsScript", "money 1000, not ran rain, month 4..6",
         "0,1,1000&1,2,300&0,4,4,6"},
        {"events.txt", "execsScript", "open shop|news, money first, give wood 3",
         "7,3&0,-2147483648&9,1,3"},
        {"events.txt", "execsScript", "talk hello",
         "2,7,3,4"},  // brings the texts that it fills in
        {"stages.txt", "objects", "path 0 0 0 0 0 x3; pine 90 0 300 0 0",
         "0,0,0,0,0,0&-1&-1@8,90,0,300,0,0&-1&-1"},
        {"lords.txt", "specialTalkText0", "一 / 二 | [三]</co>",
         "一<br>二|<co=3c64c8>三</co></co>"},
    };
    for (const auto& c : cases) EXPECT_EQ(Write(c.table, c.column, c.cell), c.strict) << c.cell;
}

TEST_F(Tables, AMistakeSaysWhatIsWrong) {
    const struct {
        const char *column, *cell, *reason;
    } cases[] = {
        {"execsScript", "tlak hello", "\"tlak\" is no command"},
        {"execsScript", "talk", "\"talk\" needs more: talks strings*"},
        {"execsScript", "talk bye", "\"bye\" is no row of talks"},
        {"execsScript", "money 1 war 3", "too much after \"money\""},
        {"termsScript", "moony 1", "\"moony\" is no condition"},
        {"timing", "sometimes",
         "\"sometimes\" is no number here and no word of the set \"timing\""},
    };
    for (const auto& c : cases) {
        try {
            // Write is expected to throw while the message is still being put together. The
            // failure is recorded only once the message is complete, so it counts only when the
            // cell was accepted.
            ADD_FAILURE() << c.cell << " reads as " << Write("events.txt", c.column, c.cell);
        } catch (const Mistake& mistake) { EXPECT_STREQ(mistake.what(), c.reason); }
    }
}

TEST_F(Tables, MistakesInFilesNameTheirPlace) {
    const std::string file = folder_ / "skills.tsv";
    WriteFile(file,
              "# what a villager can learn\nid\tkey\tname\tname.en\ttype\tdata\texplain\n"
              "*\t\t\t\tattack\n"
              "0\tshout\t気合い\tSpirit\t\t15\t声が出る\n"
              "1\tshout\t大気合い\tBig Spirit\tloud\t30\tもっと出る\n"
              "3\tdance\t気合い\tDance\t\t4\t\n");
    Book book(rules_, folder_, mistakes_);
    // Mistakes don't stop the writing: the table is still put out, and the last check reads it.
    book.Write(folder_ / "out");
    std::vector<std::string> expected = {
        "skills.tsv:5: key: \"shout\" is taken by another row",
        "skills.tsv:6: id: there is no row 2; the numbers must not leave a gap",
        "skills.tsv:5: type: \"loud\" is no number here and no word of the set \"skill\"",
        "skills.tsv:6: name.en: \"気合い\" is \"Spirit\" in " + file + ":4 and \"Dance\" here",
        "skills.tsv:6: explain: must not be empty"};
    // Messages begin with the path of the folder, which differs from run to run, so it is put in
    // front here.
    for (std::string& mistake : expected) mistake.insert(0, (folder_ / "").string());
    EXPECT_EQ(mistakes_.All(), expected);
    // The name, 15 and the explanation are from the file; 34 and 21 stand nowhere in it and are
    // filled in by the program.
    EXPECT_EQ(Lines(ReadFile(folder_ / "out/xls/skills.txt"))[0],
              "気合い\t0\t34\t15\t21\t声が出る\t0");
}

TEST_F(Tables, NamesAndNumbersThatNobodyKnowsAreMistakes) {
    WriteFile(folder_ / "skills.tsv",
              "# skills\nid\tnmae\ttype\texplain\n0\t\t0\t-\n0\t\t0\t-\n\t\t0\t-\n");
    WriteFile(folder_ / "talk/first.tsv", "ja\n");
    WriteFile(folder_ / "talks/first.tsv", "ja\tne\n");
    // Building the book is enough to find these mistakes; nothing is written in this test.
    Book book(rules_, folder_, mistakes_);
    const std::string in = (folder_ / "").string();
    EXPECT_EQ(
        mistakes_.All(),
        (std::vector<std::string>{
            in + "skills.tsv: nmae: no column of this table",
            in + "skills.tsv:4: id: the number is taken by " + in +
                "skills.tsv:3; the next free one is 1",
            in + "skills.tsv:5: id: every row of this table has a number; the next free one is 1",
            in + "talk/first.tsv: the game has no such table",
            in + "talks/first.tsv: ne: no column of this table"}));
}

}  // namespace
}  // namespace vadrin::tables
