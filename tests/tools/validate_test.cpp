// The real data set, made as the build makes it, and one planted mistake for each kind of check.
#include <gtest/gtest.h>
#include <unistd.h>

#include <cstring>
#include <functional>

#include "tools/tables/make.h"
#include "tools/tables/sheet.h"
#include "tools/validate/checks.h"
#include "tools/validate/code_texts.h"

namespace vadrin::validate {
namespace {

namespace fs = std::filesystem;

const fs::path SOURCE_FOLDER = SOURCE;
const fs::path LISTS = SOURCE_FOLDER / "tools/validate/rules";

// Tables, texts and maps are the real ones; packages of pictures and sounds are stood in for by their names.
Files MakeFiles() {
    // The process id keeps test programs that run at the same time out of each other's folder.
    fs::path out = fs::temp_directory_path() / ("data_set_" + std::to_string(::getpid()));
    tables::Mistakes mistakes;
    tables::MakeDataSet(SOURCE_FOLDER / "content", SOURCE_FOLDER / "tools/tables", out, mistakes);
    // Mistakes in the real content don't stop the making; they are failures of the test that first
    // asks for the data.
    for (const std::string& mistake : mistakes.All()) ADD_FAILURE() << mistake;
    Files files;
    // Files each file of a folder under the archive it would be packed in, with its bare name as
    // the entry.
    auto read = [&](const char* archive, const char* folder) {
        for (const auto& entry : fs::directory_iterator(out / folder))
            files[archive][entry.path().filename()] = tables::ReadFile(entry.path());
    };
    read("xls.dat", "xls"), read("map.dat", "map");
    // The English archive starts with the same tables. The files of "english" are read after them,
    // so on an equal name the English one wins.
    read("English.lproj/xls.dat", "xls"), read("English.lproj/xls.dat", "english");
    // Everything has been read into memory by now, so the folder can go.
    fs::remove_all(out);

    tables::Sheet packages(LISTS / "packages.tsv", mistakes);
    for (const auto& package : packages.Rows()) {
        std::string file = package.Get("file");
        if (package.Get("need") != "must" || !file.ends_with(".dat") || files.contains(file))
            continue;
        // Makes img0.inf to img4.inf and seb0.inf to seb4.inf. Each names a.png, which is added
        // below, so no list points to an entry that isn't there.
        for (int i = 0; i < 5; ++i)
            for (const char* list : {"img", "seb"})
                files[file][list + std::to_string(i) + ".inf"] = "a.png";
        for (const char* part : {"", "arms_", "helm_", "armor_", "leg_"})
            for (const char* list : {"img.inf", "seb.inf"})
                files[file][std::string(part) + list] = "a.png";
        // These entries have names but no content. It is enough that they can be found.
        for (const char* name : {"a.png", "keypad01.png", "keypad02.png", "battery.png",
                                 "buttoneffect.png", "notes.png"})
            files[file][name] = "";
    }
    std::string& sounds = files["sound.dat"]["snd.inf"];
    // The list names 0 to 18, one to a line, and each number gets its .ogg file; the two must go
    // together, as the planted mistake without 3.ogg shows.
    for (int i = 0; i < 19; ++i) {
        sounds += std::to_string(i) + "\n";
        files[""][std::to_string(i) + ".ogg"] = "";
    }
    files[""]["Fonts/default"] = "";
    return files;
}

// Check() runs the whole validator on the files it is given, and Real() supplies the sound data
// set. Both tests need the two together: the set must pass as it is and must fail after one
// change.
class Validation : public testing::Test {
protected:
    // Rules, data and findings are made anew in each call, so nothing found in one data set can
    // appear in the result of another.
    static std::vector<std::string> Check(const Files& files) {
        tables::Mistakes mistakes;
        Rules rules(SOURCE_FOLDER / "tools/tables", SOURCE_FOLDER / "content/pictures.tsv",
                    mistakes);
        Data data(files, rules, ReadPictures(SOURCE_FOLDER / "content/art/contract"));
        Findings findings;
        CheckAll(data, rules, LISTS, findings);
        return findings.All();
    }
    // Making the data set is done once, at the first call, and shared from then on. It is const,
    // so a test that wants to change it has to take a copy.
    static const Files& Real() {
        static const Files files = MakeFiles();
        return files;
    }
};

// The planted mistakes rely on this: if the untouched set already had findings, one of them could
// pass for the planted one.
TEST_F(Validation, TheDataSetIsWhole) {
    for (const std::string& finding : Check(Real())) ADD_FAILURE() << finding;
}

// One mistake in a copy of the data set.
struct Planted {
    const char* finding;
    std::function<void(Files&)> plant;
};

// Returns a change to be made later, on the copy of the data set that the test hands in. The new
// text may be longer or shorter than the old.
std::function<void(Files&)> Replace(const char* archive, const char* entry, const char* text,
                                    const char* instead) {
    return [=](Files& files) {
        std::string& all = files[archive][entry];
        // The last occurrence is the one replaced, so a text that stands several times must be
        // given with enough around it to hit the right place.
        size_t at = all.rfind(text);
        // If the real data no longer has this text, the case fails here by name, rather than going
        // on with nothing planted.
        ASSERT_NE(at, std::string::npos) << text;
        all.replace(at, std::strlen(text), instead);
    };
}

// The cell in `column`, from 0, of the line that begins with `line`.
std::function<void(Files&)> Cell(const char* entry, const char* line, size_t column,
                                 const char* instead) {
    // The table is split into lines and the line into cells, one cell is exchanged, and both are
    // joined again, so the rest of the table stays as it was.
    return [=](Files& files) {
        std::vector<std::string> lines = tables::Lines(files["xls.dat"][entry]);
        for (std::string& text : lines) {
            // Only the beginning is compared, and the first line that fits is taken. That is why
            // numbers are given with their tab: "5\t" can't hit row 50.
            if (!text.starts_with(line)) continue;
            std::vector<std::string> cells = tables::Split(text, '\t');
            // at() throws when the line has fewer cells than the case expects.
            cells.at(column) = instead;
            text = tables::Join(cells, "\t");
            files["xls.dat"][entry] = tables::Join(lines, "\n");
            return;
        }
        // Reached only when no line fits, for instance after a row was renamed in the content.
        ADD_FAILURE() << "no line " << line;
    };
}

// Each case names the beginning of the finding it must cause, and the part before the first colon
// is the kind of check. The rows are real ones, so a change in the content can call for a change
// here.
TEST_F(Validation, EveryKindOfMistakeIsNamed) {
    // Some mistakes are planted in another table than the one that is named. An emptied cell in
    // territories.txt makes the bridge in chips.txt unreachable, and a changed road in world.txt
    // cuts off a castle in lords.txt. Renumbering event 320 to 319 makes 320 missing, and
    // shortening a key in the English text.txt leaves that skill without a translation.
    const Planted planted[] = {
        {"file: title.dat seb.inf line 1: \"b.png\" is not in the archive",
         Replace("title.dat", "seb.inf", "a.png", "b.png")},
        {"shape: flights.txt: ends with a line feed",
         [](Files& f) { f["xls.dat"]["flights.txt"] += "\n"; }},
        {"shape: items.txt row 1 (木材), firstPrice: \"\" doesn't read as int",
         Cell("items.txt", "木材", 5, "")},
        {"range: skills.txt row 0 (気合い), type", Cell("skills.txt", "気合い", 1, "13")},
        {"reference: territories.txt row 5 (竹の子谷), ruler",
         Cell("territories.txt", "5\t", 2, "999")},
        {"row: items.txt row 1 (木材): wood needs category=6", Cell("items.txt", "木材", 1, "9")},
        {"row: lords.txt row 1 (麦野長助), field: an army needs a field of 5 lines",
         Cell("lords.txt", "麦野", 16, "0")},
        {"row: lords.txt row 18 (があ子), winItems: nobody hands over",
         Cell("lords.txt", "があ子", 12, "-1,150")},
        {"script: events.txt row 132, execsScript: line 0: a scene must be the last line",
         Cell("events.txt", "132\t", 5, "15,9&2,0")},
        {"script: events.txt row 200, termsScript: is true at once",
         Cell("events.txt", "200\t", 4, "0,1,500")},
        {"script: events.txt row 110, execsScript: line 1: the names in this talk are lost",
         Replace("xls.dat", "events.txt", "\n110\t\t0\t0\t\t", "\n110\t\t0\t0\t\t16,1&")},
        {"script: events.txt row 114, execsScript: line 0: whoever spoke last says this",
         Replace("xls.dat", "talk.txt", "4\t0\t-1\tへい、まけ兵衛", "-1\t0\t-1\tへい、まけ兵衛")},
        {"event: events.txt: event 320 is missing",
         Replace("xls.dat", "events.txt", "\n320\t", "\n319\t")},
        {"event: events.txt row 139, execsScript: lacks \"7,16\"",
         Cell("events.txt", "139\t", 5, "2,0")},
        {"person: charas.txt row 90 (新米弓兵), firstEquip: fights in corps 0",
         Cell("charas.txt", "新米弓兵", 23, "-1,-1,-1,-1")},
        {"model: chips.txt row 111 (木こり小屋), moveMapCells: walk map 0 isn't 3 x 4",
         Cell("chips.txt", "111\t", 12, "0,0,0&0,0,0&0,0,0")},
        {"model: chips.txt row 112 (石切り小屋), rotate: picture 0 puts the worker beside his hut",
         Cell("chips.txt", "112\t", 7, "0,0,1&1,1,0")},
        {"model: items.txt row 57 (きつね団子), productFacility: every workshop makes it, also "
         "甘酒蔵",
         Cell("items.txt", "きつね団子", 13, "114,110")},
        {"model: chips.txt row 5 (道), spaceFrames: ground fills its cell",
         Cell("chips.txt", "5\t", 33, "-1")},
        {"model: chips.txt row 6 (川), cost1: slows down the way",
         Cell("chips.txt", "6\t", 19, "30")},
        {"unlock: chips.txt row 31 (橋): can never be reached",
         Cell("territories.txt", "7\t", 8, "")},
        {"model: items.txt row 57 (きつね団子), saleFacility: no shop that can be built sells it",
         Cell("items.txt", "きつね団子", 15, "127")},
        {"model: items.txt row 120 (反物屋の看板), purchaseData: a second one would bring nothing",
         Cell("items.txt", "反物屋の看板", 9, "0")},
        {"village: map00.mab column 31, row 0: no way from this gate to the first house",
         Cell("chips.txt", "100\t", 12, "2,2,2&2,0,2&2,2,2")},
        {"world: lords.txt row 9 (根雪しずり): no way leads to this castle",
         Replace("xls.dat", "world.txt", "&4,2,0,", "&4,1,0,")},
        {"world: lords.txt row 22 (おはぎ), appear: stands on a road",
         Cell("lords.txt", "おはぎ\t", 5, "6,0,-1")},
        {"unlock: items.txt row 60 (長すぎうどん): can never be reached",
         Cell("lords.txt", "麦野", 12, "-1,100")},
        {"unlock: events.txt row 286: can never be reached",
         Cell("events.txt", "286\t", 4, "0,8,14")},
        {"text: skills.txt row 0 (気合い), name: no English",
         Replace("English.lproj/xls.dat", "text.txt", "気合い\t", "気合\t")},
        {"sound: sound.dat snd.inf: 3.ogg is missing", [](Files& f) { f[""].erase("3.ogg"); }},
        {"model: chips.txt row 100 (小さな家): a shop that sells nothing",
         Cell("chips.txt", "100\t", 3, "3")},
        {"money: chips.txt: house, field, workshop and shop cost 1010",
         Cell("chips.txt", "108\t", 21, "750")},
    };
    for (const Planted& p : planted) {
        // A fresh copy for each case, so mistakes don't add up and Real() stays whole.
        Files files = Real();
        p.plant(files);
        std::string all;
        bool named = false;
        for (const std::string& finding : Check(files)) {
            // One mistake may cause several findings, in any order; it is enough that one begins
            // as expected. The rest of a finding, such as the reason after "type" in the case of
            // skills.txt, is left open.
            named = named || finding.starts_with(p.finding);
            all += finding + "\n";
        }
        // All findings are printed when the expected one is absent, which shows whether its
        // wording changed or the check kept silent.
        EXPECT_TRUE(named) << "expected: " << p.finding << "\nfound:\n" << all;
    }
}

// Texts in comments, in the log and in exceptions don't count, nor do "b" and the other plain
// Latin string. What is left are the strings a player may see, each with its file and line.
TEST(CodeTexts, AreWhatAPlayerMayRead) {
    // The digit separator in 1'000 and the quotes in '"' and "a\"" are there to lead a simple
    // search for quotes astray. If one of them were taken for the start or end of a string, the
    // texts after it would come out wrong.
    const char* source = R"(// "註"
        draw(LT("家の"  // two parts
                "名前"), 1'000, '"', "a\"");
        Log::Info("失敗"); throw TableException("欠" + name);
        /* "註" */ Array<T> names{"頭", "b", "体\n"};)";
    std::string found;
    for (const CodeText& text : TextsOfSource(source, "a.cpp"))
        found += text.where + text.text + " ";
    // The two halves of the first text are joined across the comment between them and keep the
    // line of the first half, 2. The escape \n in the source arrives as a real line feed.
    EXPECT_EQ(found, "a.cpp:2家の名前 a.cpp:5頭 a.cpp:5体\n ");
}

}  // namespace
}  // namespace vadrin::validate
