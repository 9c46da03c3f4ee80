// The one palette. A colour is a letter, so pictures, ramps and text maps share a notation.
// '.' is transparent. Ramps run from dark to light; shadows lean to violet, lights to yellow.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace art {

struct Rgb {
    uint8_t r = 0, g = 0, b = 0;
};

Rgb ColourOf(char key);

// A colour in two halves: drawn over the bright one, the veil at VEIL of 255 gives the colour itself. The program
// darkens land that isn't ours, and thins out whatever is translucent: there the brightness comes through. Letters that
// the ground doesn't use stay as they are, in both.
constexpr int VEIL = 160;
char Brightened(char key);
char Veiled(char key);

using Ramp = const char*;
namespace ramp {
inline constexpr Ramp STONE = "abcdefg", PLASTER = "bcdefg", WOOD = "hijklm", DARK_WOOD = "ahijkl",
                      STRAW = "hnopqr", TILE = "astuvw", RED = "axyz0", GOLD = "i1234",
                      GRASS = "ABCDEF", LEAF = "GHBCDE", SUMMER_LEAF = "GGHHB$", PINE = "GHABCD",
                      EARTH = "iIJKLM", WATER = "SNOPQR", INDIGO = "aSTUw", PURPLE = "aVW8",
                      SKIN = "xXYZ5", BLOSSOM = "V6789g", PAPER = "ijl=%&", SKY = "`:/'",
                      MAPLE = "hxyz02", GINKGO = "ij1234", SNOW = "s}{][~", SNOW_LEAF = "GHA{][",
                      SNOW_PINE = "GHAB][";
}

inline char Pick(Ramp r, int step) {
    int n = int(std::string_view(r).size());
    return r[step < 0 ? 0 : step >= n ? n - 1 : step];
}

}  // namespace art
