// The two maps, drawn as text.
//
// Village (`village.txt`): three drawings with one sign a cell, each under its heading. `cells` shows what stands
// there; the lines under `signs` say what a sign means: the building, then the ground below it. `heights` gives
// the level of a cell, or "/" for a slope, whose shape follows from its neighbours. `lands` gives the number of
// the territory, 1 to 9 and then a, b, c ... Fences around land that nobody owns yet are put up here.
//
// World (`world.txt`): "." grass, "^" mountain, "~" coast with a ferry, "M" great mountain, "=" sea, other capitals
// scenery, which closes the way like a mountain; a digit or small letter is a castle on grass: the number of its lord,
// counted in the same way.
#pragma once
#include "tools/tables/book.h"

namespace vadrin::tables {

/// The map as the game reads it (`map00.mab`). Lands whose number is in `free` get no fence.
std::string VillageMap(const std::filesystem::path& file, const Book& book,
                       const std::set<int>& free, Mistakes& mistakes);

struct WorldMap {
    std::string text;                    // world.txt
    std::map<int, std::string> castles;  // lord -> "column row"
};
WorldMap ReadWorldMap(const std::filesystem::path& file, Mistakes& mistakes);

}  // namespace vadrin::tables
