#include "palette.h"

#include <algorithm>
#include <array>
#include <optional>
#include <stdexcept>

namespace art {
namespace {
struct Entry {
    char key;
    uint32_t rgb;
};
// clang-format off
constexpr Entry TABLE[] = {
    // ink, stone, plaster
    {'a', 0x2b1f33}, {'*', 0x392d48}, {'b', 0x4b4059}, {'c', 0x6d647c}, {'d', 0x99909f},
    {'e', 0xc6bcbb}, {'f', 0xe8dcca}, {'g', 0xfdf6e4},
    // wood
    {'h', 0x43262e}, {'i', 0x6b3a31}, {'j', 0x96583a}, {'k', 0xc0844b}, {'l', 0xe0af70},
    {'m', 0xf5d7a0},
    // straw
    {'n', 0x7f5838}, {'o', 0xad7f42}, {'p', 0xd3a856}, {'q', 0xeecb79}, {'r', 0xfbe8ab},
    // roof tiles
    {'s', 0x2e3056}, {'t', 0x434d7a}, {'u', 0x5f74a0}, {'v', 0x86a1c2}, {'w', 0xbad1dc},
    // red, gold
    {'x', 0x6c1e38}, {'y', 0xa92d3a}, {'z', 0xdb4f3f}, {'0', 0xf48b5c},
    {'1', 0xb8621f}, {'2', 0xe9952d}, {'3', 0xfcc844}, {'4', 0xffee98},
    // grass and leaves
    {'A', 0x2d5a4e}, {'B', 0x417f4d}, {'C', 0x64a24b}, {'D', 0x8dc152}, {'E', 0xb4d764},
    {'F', 0xdceb92},
    {'+', 0x9acb5a}, {'G', 0x1e3a46}, {'H', 0x2a5e50},
    // meadows of summer and autumn, snow
    {'(', 0x64a84c}, {')', 0x72b552}, {'$', 0x478a4a}, {'<', 0xb6b457}, {'>', 0xc1c065},
    {'"', 0xa8a650}, {'^', 0x87864a}, {'?', 0xd8d582},
    {'~', 0xfcfeff}, {'[', 0xeef4fb}, {']', 0xcfdcf0}, {'{', 0xa5b6da}, {'}', 0x7684b4},
    // the snow on open ground, bluer than that on roofs
    {'\\', 0xbccce9},
    // mist, and the calm between clouds
    {'-', 0xdfe9f5}, {'#', 0xcbdaf0},
    // paper screens and lanterns
    {'&', 0xfdf3dc}, {'%', 0xf9e5ac}, {'=', 0xf4d69e}, {'@', 0xfff0b0}, {'!', 0xf79a5a},
    // paper and lines of windows, which the program draws beside the art
    {',', 0xf4f5f1}, {';', 0xc9c309},
    // sky, from the zenith to the horizon; the first is the one that the game fills the view with
    {'`', 0x4fc2f9}, {':', 0x76d1fa}, {'/', 0x9ee0fa}, {'\'', 0xc4eefa},
    // earth
    {'I', 0x8c5f4b}, {'J', 0xb6895f}, {'K', 0xd7b27e}, {'L', 0xebd2a1}, {'M', 0xf8e9c5},
    // water
    {'N', 0x2b5a95}, {'O', 0x3d8abf}, {'P', 0x64b9d7}, {'Q', 0xa5e2e4}, {'R', 0xe7fbf4},
    {'|', 0x50a2cd}, {'_', 0x3377b0},
    // indigo, purple
    {'S', 0x2b2a5e}, {'T', 0x434b9c}, {'U', 0x6d81cc}, {'V', 0x58326d}, {'W', 0x905ba1},
    // skin
    {'X', 0xb5644e}, {'Y', 0xe2966e}, {'Z', 0xf9c699}, {'5', 0xffe4c4},
    // blossom
    {'6', 0xa74c7c}, {'7', 0xdf7ca0}, {'8', 0xf7aec1}, {'9', 0xfedde2},
};
// clang-format on

constexpr auto LOOKUP = [] {
    std::array<std::optional<Rgb>, 256> t{};
    for (auto e : TABLE)
        t[size_t(e.key)] = Rgb{uint8_t(e.rgb >> 16), uint8_t(e.rgb >> 8), uint8_t(e.rgb)};
    return t;
}();

// The letters of the ground; their halves have the numbers from 128 and from 192 on.
constexpr std::string_view GROUND = "ABCDEF+()$<>\"^?\\[]{~}hiIJKLMp", SNOW_GROUND = "\\[]{~}";
constexpr int BRIGHT = 128, DIM = 192;

char Half(char key, int from) {
    const size_t at = GROUND.find(key);
    return at == GROUND.npos ? key : char(from + int(at));
}

// In the shade all ground is a little cooler, and snow is blue.
Rgb HalfOf(char key, bool bright) {
    const bool snow = SNOW_GROUND.find(key) != std::string_view::npos;
    auto half = [&](int c, int tint) {
        const int least = (c - VEIL) * 255 / (255 - VEIL);  // or the veil couldn't make up for it
        const int light = std::max(least, std::min(255, c * 255 / (255 - VEIL)) * tint / 100);
        return uint8_t(
            bright ? light
                   : std::clamp((c * 255 - light * (255 - VEIL) + VEIL / 2) / VEIL, 0, 255));
    };
    const Rgb whole = ColourOf(key);
    return {half(whole.r, snow ? 46 : 88), half(whole.g, snow ? 76 : 100), half(whole.b, 100)};
}

}  // namespace

char Brightened(char key) { return Half(key, BRIGHT); }
char Veiled(char key) { return Half(key, DIM); }

Rgb ColourOf(char key) {
    if (const int code = uint8_t(key); code >= BRIGHT)
        return HalfOf(GROUND.at(size_t(code % (DIM - BRIGHT))), code < DIM);
    const std::optional<Rgb> colour = LOOKUP[uint8_t(key)];
    if (!colour) throw std::runtime_error(std::string("no colour has the letter ") + key);
    return *colour;
}

}  // namespace art
