// make_tables CONTENT RULES OUT: turns the hand-written data set into the files that the game reads.
#include <iostream>

#include "tools/tables/make.h"

int main(int count, char** arguments) try {
    if (count != 4) {
        std::cerr << "make_tables CONTENT RULES OUT\n";
        return 2;
    }
    vadrin::tables::Mistakes mistakes;
    vadrin::tables::MakeDataSet(arguments[1], arguments[2], arguments[3], mistakes);
    for (const std::string& mistake : mistakes.All()) std::cerr << mistake << "\n";
    if (mistakes.All().empty()) return 0;
    std::cerr << "mistakes: " << mistakes.All().size() << "\n";
    return 1;
} catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
}
