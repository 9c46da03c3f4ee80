// validate ASSETS SOURCE: checks a made data set. SOURCE is the top folder of the project.
#include <iostream>

#include "tools/validate/checks.h"

// The status is 0 without findings, 1 with some, and 2 for a wrong call or an exception from
// anywhere in the body. Notes don't change it.
int main(int count, char** arguments) try {
    using namespace vadrin::validate;
    if (count != 3) {
        std::cerr << "validate ASSETS SOURCE\n";
        return 2;
    }
    std::filesystem::path source = arguments[2];
    vadrin::tables::Mistakes mistakes;
    Rules rules(source / "tools/tables", source / "content/pictures.tsv", mistakes);
    Files files = ReadAssets(arguments[1]);
    // Must happen before `files` is moved into Data on the next line.
    Pictures pictures = RealPictures(files, ReadPictures(source / "content/art/contract"));
    Data data(std::move(files), rules, std::move(pictures));
    // Comes before the checks, so that their findings can name the hand-written rows. `rules` has
    // to live as long as `data`, whose tables point to its columns.
    data.AddSources(source / "content/tables");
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
