// Bytes as a text that can travel through another application.
#pragma once
#include <string>

#include "framework/names.h"

namespace tovan::orrin::io {

class IntentUtil {
public:
    static inline Bytes APP_KEY;  // known to all our applications; one of the servers' settings

    static std::string PackSendData(const Bytes& bytes, const Bytes& key = APP_KEY);

    /// Throws IllegalArgumentException for a text of another kind, IllegalFileException for one that was
    /// changed on its way, else what Compressor::Expand throws.
    static Bytes UnpackReceivedData(const std::string& text, const Bytes& key = APP_KEY);
};

}  // namespace tovan::orrin::io
