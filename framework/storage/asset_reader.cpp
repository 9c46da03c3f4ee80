#include "framework/storage/asset_reader.h"

#include "framework/core/java/array.h"
#include "framework/core/upcalls.h"
#include "framework/storage/on_disk.h"
#include "host/host.h"

namespace tovan::orrin::io {

namespace {

/// The name with the first folder that has it; the plain one when none has.
std::string Find(const std::string& name) {
    for (std::string folder : Upcalls::Get().folders()) {
        if (!folder.empty() && !folder.ends_with('/')) folder += '/';
        if (host::get().files->has(folder + name)) return folder + name;
    }
    return name;
}

}  // namespace

bool AssetReader::Exists(const std::string& name) { return host::get().files->has(Find(name)); }

std::optional<Bytes> AssetReader::Read(const std::string& name) {
    return OnDisk([&] { return host::get().files->asset(Find(name)); });
}

void AssetReader::SetSecurity(const Array<int64_t>&, int32_t) {}

}  // namespace tovan::orrin::io
