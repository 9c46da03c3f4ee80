// Flags, and numbers packed in pairs.
#pragma once
#include <array>

#include "framework/names.h"

namespace tovan::orrin::util {

// Tests and changes flag bits, and packs two signed halves into an integer of twice their width.
// The argument types choose the overload, so two int8_t give an int16_t. Split takes apart what
// Join put together.
class BitUtil {
public:
    // One shared bit is enough: Check(6, 3) is true because both contain 2.
    static constexpr bool Check(int32_t value, int32_t bits) { return (value & bits) != 0; }  // any
    static constexpr int32_t On(int32_t value, int32_t bits) { return value | bits; }
    static constexpr int32_t Off(int32_t value, int32_t bits) { return value & ~bits; }

    static constexpr int16_t Join(int8_t high, int8_t low) {
        // The cast keeps a negative low half from spreading its sign over the high one: 1 and -1
        // give 256 | 255 = 511, where without it they would give -1.
        return static_cast<int16_t>(high << 8 | static_cast<uint8_t>(low));
    }
    static constexpr int32_t Join(int16_t high, int16_t low) {
        return high << 16 | static_cast<uint16_t>(low);
    }
    static constexpr int64_t Join(int32_t high, int32_t low) {
        return int64_t{high} << 32 | static_cast<uint32_t>(low);
    }

    // {high, low}, both signed
    static constexpr std::array<int8_t, 2> Split(int16_t value) {
        return {static_cast<int8_t>(value >> 8), static_cast<int8_t>(value)};
    }
    static constexpr std::array<int16_t, 2> Split(int32_t value) {
        return {static_cast<int16_t>(value >> 16), static_cast<int16_t>(value)};
    }
    static constexpr std::array<int32_t, 2> Split(int64_t value) {
        return {static_cast<int32_t>(value >> 32), static_cast<int32_t>(value)};
    }
};

}  // namespace tovan::orrin::util
