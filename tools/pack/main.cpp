// pack FOLDER... FILE.dat: one archive of everything in the folders.
#include <exception>
#include <iostream>

#include "host/system.h"
#include "tools/pack/archive.h"

int main(int argc, char** argv) try {
    if (argc < 3) {
        std::cerr << "pack FOLDER... FILE.dat\n";
        return 1;
    }
    std::vector<pack::Entry> entries;
    // The last argument is the file to write, so the folders end one before it.
    for (int i = 1; i < argc - 1; i++)
        for (pack::Entry& entry : pack::ReadFolder(argv[i])) entries.push_back(std::move(entry));
    // The archive is complete before the file is written, so an error in a folder or name leaves
    // an older file untouched.
    host::writeFile(argv[argc - 1], pack::MakeArchive(std::move(entries)));
    return 0;
} catch (const std::exception& error) {
    std::cerr << argv[argc - 1] << ": " << error.what() << "\n";
    return 1;
}
