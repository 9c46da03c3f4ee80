// The check value of saves, archives and messages: CRC-64, reflected, start and end inverted.
#pragma once
#include <span>

#include "framework/names.h"

namespace tovan::orrin::io {

class CRC64 {
public:
    static int64_t GetValue(std::span<const uint8_t> bytes);  // 0 for no bytes
};

}  // namespace tovan::orrin::io
