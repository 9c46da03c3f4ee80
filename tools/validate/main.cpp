// validate ASSETS SOURCE [--timeline]: checks a made data set. SOURCE is the top folder
// of the project.
#include <iostream>

#include "tools/validate/checks.h"
#include "tools/validate/timeline.h"

int main(int count, char** arguments) try {
    using namespace vadrin::validate;
    const std::string table = count > 3 ? arguments[3] : "";
    if (count < 3 || count > 4 || (count == 4 && table != "--timeline")) {
        std::cerr << "validate ASSETS SOURCE [--timeline]\n";
        return 2;
    }
    std::filesystem::path source = arguments[2];
    vadrin::tables::Mistakes mistakes;
    Rules rules(source / "tools/tables", source / "content/pictures.tsv", mistakes);
    Files files = ReadAssets(arguments[1]);
    Pictures pictures = RealPictures(files, ReadPictures(source / "content/art/contract"));
    Data data(std::move(files), rules, std::move(pictures));
    if (table == "--timeline") return PrintTimeline(data, std::cout), 0;
    Findings findings;
    CheckAll(data, rules, source / "tools/validate/rules", findings);
    CheckSignsOfCode(data, source / "game", findings);
    for (const std::string& warning : findings.Warnings()) std::cout << "note: " << warning << "\n";
    for (const std::string& finding : findings.All()) std::cout << finding << "\n";
    std::cout << findings.All().size() << " findings\n";
    return findings.All().empty() ? 0 : 1;
} catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 2;
}
