/*
 * Loads the game's text tables, whole and with deliberate faults, and checks the rows, the error
 * messages and the reading of single columns. For the faults, DataSet unpacks the real archive,
 * lets a function edit one file and packs everything again; ErrorOf loads the result and turns the
 * outcome into a text that can be compared. Tests that read the archive or build a row call
 * NewGame first. Line numbers in messages count from 1, columns from 0.
 */
#include <gtest/gtest.h>

#include "framework/storage/jar_inflater.h"
#include "framework/storage/record_store.h"
#include "game/state/tables/table_line.h"
#include "tests/game/game_host.h"
#include "tools/pack/archive.h"

namespace vadrin {
namespace {

using Change = std::function<void(std::string& text)>;

/// The real data set with one file changed.
JarInflater DataSet(const std::string& file, const Change& change) {
    const JarInflater real(RecordStore::ReadRecord(AppData::RS_RESOURCE, AppData::RSRES_XLS));
    std::vector<pack::Entry> entries;
    for (const std::string& name : real.GetFiles()) {
        Bytes bytes = *real.GetData(name);
        // A name that is not in the archive matches nothing, and the result is then simply the
        // real data.
        if (name == file) {
            std::string text(bytes.begin(), bytes.end());
            change(text);
            bytes = Bytes(text.begin(), text.end());
        }
        entries.push_back({name, bytes});
    }
    return JarInflater(pack::MakeArchive(entries));
}

// Loads into a DataTables of its own, not into the running game. Only a TableException becomes
// text; any other exception passes through and fails the test.
std::string ErrorOf(const JarInflater& archive) {
    try {
        DataTables().LoadTables(archive);
    } catch (const TableException& error) { return error.Message(); }
    return "loaded";
}

// Counts the line feeds and adds one, so "a\nb" gives 2. After a closing line feed the empty line
// behind it counts as well, which the items.txt case relies on.
std::string Line(const std::string& text) {  // the number of the last one
    return std::to_string(std::count(text.begin(), text.end(), '\n') + 1);
}

TEST(Tables, TheWholeDataSetIsRead) {
    AppData& game = NewGame();
    int steps = 0;
    game.LoadTables(JarInflater(RecordStore::ReadRecord(AppData::RS_RESOURCE, AppData::RSRES_XLS)),
                    [&] { ++steps; });
    // A step added to the loading without raising LOAD_STEPS, or the other way round, shows up
    // here.
    EXPECT_EQ(steps, DataTables::LOAD_STEPS);

    const int lengths[] = {
        game.characters_.Length(),    game.chipModels_.Length(),  game.equipImageData_.Length(),
        game.eventData_.Length(),     game.flightData_.Length(),  game.imperialData_.Length(),
        game.itemData_.Length(),      game.lordData_.Length(),    game.motionSetData_.Length(),
        game.skillData_.Length(),     game.stageData_.Length(),   game.stageObjectData_.Length(),
        game.territoryData_.Length(), game.manualTexts_.Length(), game.eventMsgs_.Length(),
        game.talks_.Length(),         game.newsTexts_.Length(),   EventData::stringTable_.Length(),
        game.worldMapSource_.Length()};
    // The number in the message is the place in the list above, starting with 0 for characters_.
    for (size_t i = 0; i < std::size(lengths); ++i) EXPECT_GT(lengths[i], 0) << "table " << i;

    // Ids lead to their rows, and ids without a row are passed over
    EXPECT_EQ(game.chipModels_[AppData::CHIP_GATE]->type_, ChipModel::TYPE_GATE);
    EXPECT_FALSE(game.eventData_[0]);
    for (const EventData& event : game.eventData_) EXPECT_EQ(game.eventData_[event.id_], &event);
    // A negative id is an error and throws, while an id that merely has no row, such as event 0,
    // gives nothing.
    EXPECT_THROW(game.chipModels_[-1], IndexOutOfBoundsException);

    // Only people who are made anew for each game keep their lines
    for (const Character& chara : game.characters_) {
        EXPECT_EQ(game.characterSource_[chara.id_].has_value(), chara.Check(Character::FLAG_MAKE));
    }
}

TEST(Tables, AFaultNamesFileLineAndColumn) {
    NewGame();
    // Filled by the change functions while they run, because the line number depends on the length
    // of the real file. The expected messages carry the word LAST in its place.
    std::string last;  // line of the changed file
    const struct {
        const char* file;
        Change change;
        std::string error;
    } cases[] = {
        {"items.txt",
         [&](std::string& text) {
             // The line feed opens one more line with no columns at all, hence "there are 0".
             text += '\n';
             last = Line(text);
         },
         "items.txt: line LAST: column 0 is missing: there are 0"},
        {"chips.txt",
         [&](std::string& text) {
             text.replace(0, text.find('\t'), "hut");
             last = "1";
         },
         "chips.txt: line LAST: column 0: \"hut\" is no number"},
        {"lords.txt",
         [&](std::string& text) {
             // Cutting at the last tab takes the final column off the last line. The 37 that stay
             // are numbered 0 to 36, so 37 is the first one missing.
             text.resize(text.rfind('\t'));
             last = Line(text);
         },
         "lords.txt: line LAST: column 37 is missing: there are 37"},
        {"motions.txt",
         [&](std::string& text) {
             text += "#";
             text = "500\tnap\t0\t1#nap#0#1#2#1#2#1#2#1\n" + text;
             last = "1";
         },
         "motions.txt: line LAST: column 3: エフェクトの格納先 1 が null"},
        {"world.txt", [](std::string& text) { text += ",x"; }, "world.txt: \"x\" is no number"},
        {"talk.txt", [](std::string&) {}, "loaded"},
    };
    for (const auto& c : cases) {
        // This has to come before the replacement below, as the change run by DataSet sets the
        // line number.
        const std::string error = ErrorOf(DataSet(c.file, c.change));
        std::string expected = c.error;
        if (const size_t at = expected.find("LAST"); at != expected.npos)
            expected.replace(at, 4, last);
        EXPECT_EQ(error, expected);
    }
}

TEST(Tables, Lists) {
    EXPECT_EQ(TableLine::GetIntArray(""), Ints(0));
    // Blanks around the numbers and the carriage return of a line end are ignored.
    EXPECT_EQ(TableLine::GetIntArray(" 3 , 0,12\r"), (Ints{3, 0, 12}));
    EXPECT_EQ(EventData::ReadScript("5"), Ints2{Ints{5}});
    EXPECT_EQ(EventData::ReadScript("3,200&5,1,2"), (Ints2{{3, 200}, {5, 1, 2}}));
    // A comma separates numbers, & the lists of numbers, and @ the groups of such lists. Here the
    // first group has two lists and the second has one.
    EXPECT_EQ(TableLine::GetInt3Array("0,0&1,0@0,1"), (Ints3{{{0, 0}, {1, 0}}, Ints2{Ints{0, 1}}}));
    // A gap between commas or after the last one is refused, although an entirely empty text is a
    // valid empty list. The last text is a number beyond 2147483647, the largest 32-bit value.
    for (const char* text : {"1,,2", "1,", "1&x", "9999999999"}) {
        EXPECT_THROW(TableLine::GetInt2Array(text), TableException) << text;
    }
    // An empty column gives no array at all; a filled one is split at the bars and trimmed.
    EXPECT_TRUE(TableLine("a\t\tb").Pages(1).IsNone());
    EXPECT_EQ(TableLine("a\t1 | 2\tb\r").Pages(1), (Array<std::string>{"1", "2"}));
}

TEST(Tables, AnIdFarBeyondAllOthersIsRefused) {
    NewGame();
    // Ids serve as indexes, so a table with a place for every id up to this one would need twenty
    // million of them.
    const JarInflater archive = DataSet(
        "events.txt", [](std::string& text) { text.replace(0, text.find('\t'), "20000000"); });
    EXPECT_EQ(ErrorOf(archive), "events.txt: line 1: id 20000000");
}

TEST(Tables, AModelBeginsWithThePlaceOfItsMainRotation) {
    NewGame();
    // Column 7 has two entries, 0,5,0 and 1,7,1. A model that always began with the first would
    // give 0 here.
    const auto model = MakeRow<ChipModel>(0, TableText(37, {{7, "0,5,0&1,7,1"}}));
    EXPECT_EQ(model->frame_, 1);
}

}  // namespace
}  // namespace vadrin
