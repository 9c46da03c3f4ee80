// What the screens ask of every picture set: the tables content/art/contract/sprites.tsv and images.tsv.
#pragma once
#include <string>
#include <vector>

#include "sprites.h"

namespace art {

struct SpriteNeed {
    std::string set;
    int number;
    std::string name;
    int frames, layers;
    Box box;           // of the largest frame; 0 x 0: an empty animation
    std::string need;  // "must", "looks" or "never"
    std::string what;
};

struct ImageNeed {
    std::string set, number;  // "3", "0-39" or the name of a file
    int w, h;
    std::string grid, need;
};

const std::vector<SpriteNeed>& SpriteNeeds();
const std::vector<ImageNeed>& ImageNeeds();

// Numbers that nobody has drawn yet: a box of the right size with its number in it, and empty animations
// where nothing is to be seen.
void FillGaps(const std::string& set, SpriteSet& s);

// One line for each thing that is missing or has the wrong size; `open` counts those that must be there.
std::vector<std::string> Faults(const std::string& set, const SpriteSet& s, int& open);

// Pictures that the tables of the data set name, in content/pictures.tsv and content/tables, and no source
// draws. One line each.
std::vector<std::string> Unnamed();

}  // namespace art
