/*
 * Reads, writes and deletes whole files by medium and name. Packaged files go to AssetReader;
 * names in the data folder first pass StaysInside and are then appended to GetFolder. A refused
 * name becomes a missing file when reading and an exception when writing. Setup has to come before
 * the first access, or the paths lack the root folder.
 */
#include "framework/storage/storage.h"

#include "framework/core/config.h"
#include "framework/core/exceptions.h"
#include "framework/core/upcalls.h"
#include "framework/storage/asset_reader.h"
#include "framework/storage/on_disk.h"
#include "host/host.h"

namespace tovan::orrin::io {

namespace {

namespace fs = std::filesystem;

std::string rootFolder;  // ends with "/" unless empty

bool StaysInside(const std::string& name) {
    if (name.empty() || name.front() == '/') return false;
    // The length is given because the set contains a zero byte, at which a plain literal would
    // end.
    if (name.find_first_of(std::string_view("\\:\0", 3)) != name.npos) return false;
    for (const fs::path& part : fs::path(name)) {
        // Even "a/../b" is refused, though it would stay inside. A name such as "a/" passes, since
        // its last part is empty.
        if (part == "." || part == "..") return false;
    }
    return true;
}

/// Where a file of the data folder lies; none for names and media that aren't ours to touch.
std::optional<fs::path> PathOf(int32_t media, const std::string& name) {
    if (media != Storage::MEDIA_DATAFOLDER || !StaysInside(name)) return std::nullopt;
    return Storage::GetFolder(media) + Config::ConvertExtension(name);
}

fs::path PathToWrite(int32_t media, const std::string& name) {
    auto path = PathOf(media, name);
    if (!path) throw NotPermitException("not a place to write to: " + name);
    return *path;
}

}  // namespace

void Storage::Setup(int32_t, int32_t, const std::string& root) {
    rootFolder = root.empty() || root.ends_with('/') ? root : root + "/";
}

std::string Storage::GetFolder(int32_t media) {
    if (media != MEDIA_DATAFOLDER) return {};
    std::string own = Config::ROOT_FOLDER;
    if (!own.empty() && !own.ends_with('/')) own += '/';
    // The empty last part gives the path its closing slash, so that the folders can be appended as
    // text.
    return (host::Path(Upcalls::Get().dataPath()) / "files" / "").string() + rootFolder + own;
}

std::optional<Bytes> Storage::Read(int32_t media, int32_t, const std::string& name) {
    if (media == MEDIA_RESOURCE) return AssetReader::Read(Config::ConvertExtension(name));
    auto path = PathOf(media, name);
    if (!path) return std::nullopt;
    // A folder reads as missing instead of failing as a file.
    return OnDisk([&] { return fs::is_directory(*path) ? std::nullopt : host::readFile(*path); });
}

bool Storage::Exists(int32_t media, const std::string& name) {
    if (media == MEDIA_RESOURCE) return AssetReader::Exists(Config::ConvertExtension(name));
    auto path = PathOf(media, name);
    // With an error code exists doesn't throw: a path that can't be examined counts as missing.
    std::error_code ignored;
    return path && fs::exists(*path, ignored);
}

void Storage::Write(int32_t media, int32_t, const std::string& name,
                    const std::optional<Bytes>& bytes) {
    fs::path path = PathToWrite(media, name);
    OnDisk([&] {
        if (name.ends_with('/') && !bytes) {
            fs::create_directories(path);
        } else {
            host::writeFile(path, bytes ? host::View(*bytes) : host::View());
        }
    });
}

void Storage::Delete(int32_t media, const std::string& name) {
    fs::path path = PathToWrite(media, name);
    OnDisk([&] { fs::remove_all(path); });
}

Storage Storage::Open(int32_t media, int32_t, const std::string&) { return Storage(media); }

}  // namespace tovan::orrin::io
