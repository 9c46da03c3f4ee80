/*
 * Draws a house's crest in two sizes and on cloth. The painters start from a table entry, which
 * gives the name of a shape and the tones of the cloth; Shape looks the name up in a file read
 * once, and the result is recoloured or shrunk and set on a disc, a banner or a sun. InSideColor
 * replaces the cloth before the leader's standard is painted, so that one shows the side instead
 * of the house.
 */
#include "crests.h"

#include <algorithm>
#include <cmath>
#include <string_view>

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
        {24, "parcel", "hijk"},   {25, "nap", "SVW8"},    {26, "boulder", "abcd"},
        {27, "boat", "SNOP"},     {28, "stilts", "hijk"}};
    return all;
}

namespace {
// The file is read at the first call, so dataDir must be set before any crest is drawn.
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
            // Four pixels of the large crest become one here: two filled ones are enough for ink,
            // a single one is lost.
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

bool IsOurs(const House& h) {
    // A view compares the letters; two const char* would compare addresses.
    const std::string_view crest = h.crest;
    return crest == "sun_cloud" || crest == "hearth";
}

House InSideColor(const House& h) { return {h.number, h.crest, IsOurs(h) ? "STUw" : "xyz0"}; }

Canvas LeadersStandard(const House& h) {
    constexpr double X = 16.5, Y = 15.5, RAYS = 10;
    Canvas c(34, 54);
    c.Rect(15, 28, 4, 26, '2'), c.Rect(15, 28, 1, 26, '4'), c.Rect(18, 28, 1, 26, '1');
    const char cloth = InSideColor(h).cloth[1];
    for (int y = 0; y < 32; y++)
        for (int x = 0; x < 34; x++) {
            const double r = std::hypot(x - X, y - Y);
            // Runs from 5 to 15 round the circle, so each ray spans one whole number. off is 0 in
            // the middle of a ray, where the edge reaches 16.6, and .5 between two rays, where it
            // falls back to 11.6.
            const double turn = std::atan2(y - Y, x - X) / 6.28318531 * RAYS + RAYS;
            const double off = std::abs(turn - std::floor(turn) - .5);
            if (r < 11.6 + 5 * std::max(0., 1 - 2.3 * off))
                c.Set(x, y,
                      r < 10       ? cloth
                      : r < 11     ? 'h'
                      : x + y < 28 ? '4'
                      : x + y < 38 ? '3'
                                   : '2');
        }
    c.Draw(Shape(h).Swapped("#g"), 10, 10);
    c.Outline('a');
    return c;
}

}  // namespace art
