// Numbers and blocks as the substitute server reads and writes them, big-endian.
#pragma once
#include <cstdint>
#include <optional>
#include <string>

namespace wire {

inline std::string Int(int64_t value) {
    std::string bytes;
    for (int shift : {24, 16, 8, 0}) bytes += static_cast<char>(value >> shift);
    return bytes;
}

inline std::string Block(const std::optional<std::string>& bytes) {
    return bytes ? Int(std::ssize(*bytes)) + *bytes : Int(-1);
}

/// Throws at the end of its bytes, which the client gets as status 500.
class Reader {
public:
    explicit Reader(std::string bytes) : bytes_(std::move(bytes)) {}

    int32_t Int() {
        uint32_t value = 0;
        for (int i = 0; i < 4; ++i) value = value << 8 | static_cast<uint8_t>(bytes_.at(at_++));
        return static_cast<int32_t>(value);
    }
    std::optional<std::string> Block() {
        const int32_t length = Int();
        if (length < 0) return std::nullopt;
        at_ += length;
        return bytes_.substr(at_ - length, length);
    }

private:
    const std::string bytes_;
    size_t at_ = 0;
};

}  // namespace wire
