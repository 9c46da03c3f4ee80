// tables CONTENT RULES OUT: turns the hand-written data set into the files that the game reads.
#include <iostream>

#include "tools/tables/maps.h"

int main(int count, char** arguments) {
    using namespace vadrin::tables;
    if (count != 4) {
        std::cerr << "tables CONTENT RULES OUT\n";
        return 2;
    }
    try {
        std::filesystem::path content = arguments[1], rules = arguments[2], out = arguments[3];
        Mistakes mistakes;
        Rules known(rules, content / "pictures.tsv", mistakes);
        Book book(known, content / "tables", mistakes);
        WorldMap world = ReadWorldMap(content / "map/world.txt", "map/world.txt", mistakes);
        book.castles = world.castles;
        std::string village =
            VillageMap(content / "map/village.txt", "map/village.txt", book, {1, 4}, mistakes);
        book.Write(out);
        for (const char* folder : {"xls", "english"}) WriteFile(out / folder / "world.txt", world.text);
        WriteFile(out / "map/map00.mab", village);
        WriteFile(out / "map/river.txt", ReadFile(content / "map/river.txt"));
        for (const std::string& mistake : mistakes.All()) std::cerr << "content/" << mistake << "\n";
        if (mistakes.All().empty()) return 0;
        std::cerr << mistakes.All().size() << " mistakes\n";
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
    }
    return 1;
}
