#include "framework/storage/crc64.h"

#include <array>
#include <bit>
#include <cstring>

namespace tovan::orrin::io {

namespace {

constexpr uint64_t POLYNOMIAL = 0xC96C5795D7870F42;

// TABLES[k][b]: what byte b does to the value when k more bytes follow it, so that eight go at once.
constexpr auto TABLES = [] {
    std::array<std::array<uint64_t, 256>, 8> tables{};
    for (uint64_t byte = 0; byte < 256; ++byte) {
        uint64_t value = byte;
        for (int bit = 0; bit < 8; ++bit) value = value & 1 ? value >> 1 ^ POLYNOMIAL : value >> 1;
        tables[0][byte] = value;
    }
    for (size_t k = 1; k < 8; ++k) {
        for (size_t byte = 0; byte < 256; ++byte) {
            uint64_t before = tables[k - 1][byte];
            tables[k][byte] = before >> 8 ^ tables[0][before & 255];
        }
    }
    return tables;
}();

}  // namespace

int64_t CRC64::GetValue(std::span<const uint8_t> bytes) {
    static_assert(std::endian::native == std::endian::little);
    uint64_t value = ~uint64_t{0};
    for (; bytes.size() >= 8; bytes = bytes.subspan(8)) {
        uint64_t eight;
        std::memcpy(&eight, bytes.data(), 8);
        value ^= eight;
        uint64_t next = 0;
        for (size_t k = 0; k < 8; ++k) next ^= TABLES[7 - k][value >> 8 * k & 255];
        value = next;
    }
    for (uint8_t byte : bytes) value = value >> 8 ^ TABLES[0][(value ^ byte) & 255];
    return static_cast<int64_t>(~value);
}

}  // namespace tovan::orrin::io
