#include "crests.h"

#include <cmath>

#include "../kit/maps.h"

namespace art {

const std::vector<House>& Houses() {
    static const std::vector<House> all{
        {0, "sun_cloud", "STUw"}, {1, "wheat", "hjkl"},   {2, "wave", "aSTU"},
        {3, "lantern", "i12!"},   {4, "tub", "xyz0"},     {5, "violet", "aVW8"},
        {6, "kettle", "hxyz"},    {7, "leaf", "GABD"},    {8, "foal", "SNOP"},
        {9, "snow", "tu}{"},      {10, "roofs", "a*b3"},  {11, "ring", "bcde"},
        {12, "fan", "SVW8"},      {13, "hearth", "SOPQ"}, {14, "goose", "SNOQ"},
        {15, "umbrella", "a678"}, {16, "toad", "GHBC"},   {17, "bean", "ijkl"},
        {18, "bear", "ahij"},     {19, "ladle", "asT0"},  {20, "calendar", "*bcd"},
        {21, "gate", "hiyz"},     {22, "steps", "GABC"},  {23, "rain", "S_|P"},
        {24, "parcel", "hijk"}};
    return all;
}

namespace {
const Canvas& Shape(const House& h) {
    static const Maps maps(dataDir + "crests.txt");
    return maps[h.crest].pic;
}
}  // namespace

Canvas Crest(const House& h) {
    Canvas c(20, 20);
    for (int y = 0; y < 20; y++)
        for (int x = 0; x < 20; x++)
            if (const double r = std::hypot(x - 9.5, y - 9.5); r < 9.9)
                c.Set(x, y, r > 8.6 ? 'g' : h.cloth[1]);
    c.Draw(Shape(h).Swapped("#g"), 3, 4);
    return c;
}

Canvas SmallCrest(const House& h, char ink) {
    const Canvas& crest = Shape(h);
    Canvas c(7, 6);
    for (int y = 0; y < 6; y++)
        for (int x = 0; x < 7; x++) {
            int n = 0;
            for (int i = 0; i < 4; i++) n += crest.Get(2 * x + i % 2, 2 * y + i / 2) != '.';
            if (n > 1) c.Set(x, y, ink);
        }
    return c;
}

Canvas StandingBanner(const House& h) {
    const char* k = h.cloth;
    Canvas c(12, 32);
    c.Rect(9, 1, 1, 31, 'k'), c.Rect(10, 1, 1, 31, 'i'), c.Rect(1, 2, 9, 22, k[1]);
    c.Rect(1, 2, 9, 1, k[2]), c.Rect(1, 23, 8, 1, k[0]), c.Rect(1, 2, 1, 22, k[2]);
    c.Draw(SmallCrest(h, 'g'), 2, 5);
    c.Rect(2, 14, 7, 2, 'g'), c.Rect(2, 18, 7, 1, 'g');
    c.Outline('a');
    return c;
}

}  // namespace art
