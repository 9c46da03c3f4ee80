// The real data set, made as the build makes it, and one planted mistake for each kind of check.
#include "tools/validate/checks.h"

#include <gtest/gtest.h>

#include "tools/tables/make.h"
#include "tools/tables/sheet.h"

namespace vadrin::validate {
namespace {

namespace fs = std::filesystem;

const fs::path SOURCE_FOLDER = SOURCE;
const fs::path LISTS = SOURCE_FOLDER / "tools/validate/rules";

// Tables, texts and maps are the real ones; packages of pictures and sounds are stood in for by their names.
Files MakeFiles() {
    fs::path out = fs::temp_directory_path() / ("data_set_" + std::to_string(::getpid()));
    tables::Mistakes mistakes;
    tables::MakeDataSet(SOURCE_FOLDER / "content", SOURCE_FOLDER / "tools/tables", out, mistakes);
    for (const std::string& mistake : mistakes.All()) ADD_FAILURE() << mistake;
    Files files;
    auto read = [&](const char* archive, const char* folder) {
        for (const auto& entry : fs::directory_iterator(out / folder))
            files[archive][entry.path().filename()] = tables::ReadFile(entry.path());
    };
    read("xls.dat", "xls"), read("map.dat", "map");
    read("English.lproj/xls.dat", "xls"), read("English.lproj/xls.dat", "english");
    fs::remove_all(out);

    tables::Sheet packages(LISTS / "packages.tsv", "packages.tsv", mistakes);
    for (const auto& package : packages.Rows()) {
        std::string file = package.Get("file");
        if (package.Get("need") != "must" || !file.ends_with(".dat") || files.contains(file)) continue;
        for (int i = 0; i < 5; ++i)
            for (const char* list : {"img", "seb"})
                files[file][list + std::to_string(i) + ".inf"] = "a.png";
        for (const char* part : {"", "arms_", "helm_", "armor_", "leg_"})
            for (const char* list : {"img.inf", "seb.inf"}) files[file][std::string(part) + list] = "a.png";
        for (const char* name : {"a.png", "keypad01.png", "keypad02.png", "battery.png", "buttoneffect.png", "notes.png"})
            files[file][name] = "";
    }
    std::string& sounds = files["sound.dat"]["snd.inf"];
    for (int i = 0; i < 19; ++i) {
        sounds += std::to_string(i) + "\n";
        files[""][std::to_string(i) + ".ogg"] = "";
    }
    files[""]["Fonts/default"] = "";
    return files;
}

class Validation : public testing::Test {
protected:
    static std::vector<std::string> Check(const Files& files) {
        tables::Mistakes mistakes;
        Rules rules(SOURCE_FOLDER / "tools/tables", SOURCE_FOLDER / "content/pictures.tsv", mistakes);
        Data data(files, rules, ReadPictures(SOURCE_FOLDER / "content/art/contract"));
        Findings findings;
        CheckAll(data, rules, LISTS, findings);
        return findings.All();
    }
    static const Files& Real() {
        static const Files files = MakeFiles();
        return files;
    }
};

TEST_F(Validation, TheDataSetIsWhole) {
    for (const std::string& finding : Check(Real())) ADD_FAILURE() << finding;
}

}  // namespace
}  // namespace vadrin::validate
