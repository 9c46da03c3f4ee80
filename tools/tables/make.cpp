/*
 * Runs the steps in the order they depend on each other: rules, tables, maps, output. Mistakes
 * gather in one list, which the caller has to check.
 */
#include "tools/tables/make.h"

#include "tools/tables/maps.h"

namespace vadrin::tables {

namespace {
// Nothing fences off the highway and the home village.
const std::set<int> OPEN_LANDS = {1, 4};
}  // namespace

std::vector<PackText> MakeDataSet(const std::filesystem::path& content,
                                  const std::filesystem::path& rules,
                                  const std::filesystem::path& out, Mistakes& mistakes) {
    Rules known(rules, content / "pictures.tsv", mistakes);
    Book book(known, content / "tables", mistakes);
    WorldMap world = ReadWorldMap(content / "map/world.txt", mistakes);
    // Must be set before book.Write, since lords placed on "map" take their position from here.
    // The village needs the book already read, for its chips.
    book.castles = world.castles;
    std::string village = VillageMap(content / "map/village.txt", book, OPEN_LANDS, mistakes);
    book.Write(out);
    WriteFile(out / "xls/world.txt", world.text);
    WriteFile(out / "map/map00.mab", village);
    WriteFile(out / "map/river.txt", ReadFile(content / "map/river.txt"));
    return book.PackTexts();
}

}  // namespace vadrin::tables
