// What armies are worth: the real battle, over and over, from where an earlier game stood. For whoever edits the tables
// of the war.
#pragma once
#include <filesystem>
#include <iosfwd>

namespace vadrin::playthrough {

struct Places {
    std::filesystem::path data;  // has the folders castle-N
    std::filesystem::path assets;
};

void PrintWarFigures(std::ostream& out, const Places& places);

}  // namespace vadrin::playthrough
