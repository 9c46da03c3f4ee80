// The fixed memory of old phones: there is none here.
#pragma once
#include <optional>

#include "framework/names.h"

namespace tovan::orrin::io {

class ScratchPad {
public:
    static int32_t GetSPSize(int32_t) { return 0; }
    static std::optional<Bytes> ReadByteArray(int32_t, int32_t, int32_t) { return std::nullopt; }
    static void WriteByteArray(int32_t, int32_t, const Bytes&) {}
};

}  // namespace tovan::orrin::io
