// The small types that every service of the host shares.
#pragma once
#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace host {

using Bytes = std::vector<uint8_t>;
using View = std::span<const uint8_t>;
using Str = std::string_view;
using Path = std::filesystem::path;

struct Vec2 {
    float x = 0, y = 0;
};
struct Vec3 {
    float x = 0, y = 0, z = 0;
};
struct Rect {
    float x = 0, y = 0, w = 0, h = 0;
};
struct Color {
    float r = 0, g = 0, b = 0, a = 1;
};
struct Pixel {
    uint8_t r = 0, g = 0, b = 0, a = 255;
    bool operator==(const Pixel&) const = default;
};
struct Mat4 {
    float m[16];  // column-major, column vectors
};

// The base of everything that a test may replace.
struct Service {
    virtual ~Service() = default;
};

}  // namespace host
