#include "framework/core/md5.h"

#include <array>
#include <bit>
#include <cmath>

namespace tovan::orrin::util {

namespace {

using State = std::array<uint32_t, 4>;

constexpr int32_t SHIFTS[4][4] = {
    {7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}};

const std::array<uint32_t, 64> SINES = [] {
    std::array<uint32_t, 64> sines;
    for (size_t i = 0; i < 64; ++i) {
        sines[i] =
            static_cast<uint32_t>(std::abs(std::sin(static_cast<double>(i + 1))) * 4294967296.0);
    }
    return sines;
}();

void AddBlock(State& state, const uint8_t* block) {
    auto [a, b, c, d] = state;
    for (uint32_t i = 0; i < 64; ++i) {
        uint32_t mixed, word;
        switch (i / 16) {
            case 0: mixed = (b & c) | (~b & d), word = i; break;
            case 1: mixed = (d & b) | (~d & c), word = (5 * i + 1) % 16; break;
            case 2: mixed = b ^ c ^ d, word = (3 * i + 5) % 16; break;
            default: mixed = c ^ (b | ~d), word = 7 * i % 16; break;
        }
        const uint8_t* at = block + word * 4;
        uint32_t value = at[0] | at[1] << 8 | at[2] << 16 | static_cast<uint32_t>(at[3]) << 24;
        uint32_t turned = std::rotl(a + mixed + SINES[i] + value, SHIFTS[i / 16][i % 4]);
        a = d, d = c, c = b, b += turned;
    }
    state = {state[0] + a, state[1] + b, state[2] + c, state[3] + d};
}

}  // namespace

std::string MD5::GetValue(const Bytes& bytes) {
    Bytes padded = bytes;
    padded.push_back(0x80);
    padded.resize((padded.size() + 8 + 63) / 64 * 64);
    uint64_t bits = uint64_t{bytes.size()} * 8;
    for (size_t i = 0; i < 8; ++i)
        padded[padded.size() - 8 + i] = static_cast<uint8_t>(bits >> 8 * i);

    State state = {0x67452301, 0xEFCDAB89, 0x98BADCFE, 0x10325476};
    for (size_t at = 0; at < padded.size(); at += 64) AddBlock(state, &padded[at]);

    std::string text;
    for (uint32_t word : state) {
        for (int32_t shift : {4, 0, 12, 8, 20, 16, 28, 24}) {
            text += "0123456789abcdef"[word >> shift & 15];
        }
    }
    return text;
}

}  // namespace tovan::orrin::util
