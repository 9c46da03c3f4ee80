// Packaged files, read-only. Folders of the player's language are searched before the top one.
#pragma once
#include <optional>
#include <string>

#include "framework/names.h"

namespace tovan::orrin::io {

class AssetReader {
public:
    static bool Exists(const std::string& name);
    static std::optional<Bytes> Read(const std::string& name);  // none when missing

    /// Without effect: our files are packed plain.
    static void SetSecurity(const Array<int64_t>& table, int32_t flag);
};

}  // namespace tovan::orrin::io
