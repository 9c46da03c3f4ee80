/*
 * Gathers the files of a folder as named entries and writes them as one archive: a header, an
 * index and then the data. Folders are read recursively, and those with a sprites.txt go through
 * PackPictureSet. MakeArchive sorts the entries, checks their names, and fills index and data side
 * by side, since each index record needs the place its bytes will have in the data.
 */
#include "tools/pack/archive.h"

#include <zlib.h>

#include <algorithm>
#include <stdexcept>

#include "framework/core/stream_util.h"
#include "framework/storage/archive_format.h"
#include "framework/storage/crc64.h"
#include "host/system.h"

namespace pack {

namespace {

using namespace tovan::orrin;
namespace fs = std::filesystem;

// The packed bytes, or none when they are hardly shorter.
std::optional<Bytes> Deflate(const Bytes& plain) {
    // The longest result zlib can give, so the buffer can't be too small; compress2 then sets
    // `length` to the real size.
    uLongf length = compressBound(plain.size());
    Bytes packed(length);
    if (compress2(packed.data(), &length, plain.data(), plain.size(), Z_BEST_COMPRESSION) != Z_OK)
        throw std::runtime_error("cannot pack");
    // 1000 bytes are kept packed at 900 but not at 901. An empty file stays plain, as its packed
    // form is longer.
    if (length * 10 > plain.size() * 9) return std::nullopt;
    packed.resize(length);
    return packed;
}

// Needs sorted entries: only neighbours are compared to find names that stand twice.
void CheckNames(const std::vector<Entry>& sorted) {
    for (size_t i = 0; i < sorted.size(); i++) {
        const std::string& name = sorted[i].name;
        if (!io::IsArchiveName(name))
            throw std::runtime_error("\"" + name +
                                     "\": names have small letters, digits and _-./ only");
        if (i > 0 && sorted[i - 1].name == name)
            throw std::runtime_error("\"" + name + "\" stands twice");
    }
}

}  // namespace

std::vector<Entry> ReadFolder(const fs::path& folder) {
    std::vector<Entry> entries;
    const bool pictures = fs::exists(folder / "sprites.txt");
    if (pictures) entries = PackPictureSet(folder);
    for (const auto& file : fs::directory_iterator(folder)) {
        const std::string name = file.path().filename().string();
        if (file.is_directory()) {
            // Entries of a picture set come without the folder's name in front, because
            // PackPictureSet has already put it where it is needed; other folders give names like
            // "sounds/a.ogg".
            const bool set = fs::exists(file.path() / "sprites.txt");
            for (Entry& entry : ReadFolder(file.path()))
                entries.push_back({(set ? "" : name + "/") + entry.name, std::move(entry.bytes)});
        } else if (!pictures || (name != "sprites.txt" && file.path().extension() != ".png")) {
            entries.push_back({name, host::readFile(file.path()).value()});
        }
    }
    return entries;
}

Bytes MakeArchive(std::vector<Entry> entries) {
    std::ranges::sort(entries, {}, &Entry::name);
    CheckNames(entries);
    OutputStream index, data, archive;
    for (const Entry& entry : entries) {
        const std::optional<Bytes> packed = Deflate(entry.bytes);
        const Bytes& stored = packed ? *packed : entry.bytes;
        StreamUtil::WriteShort(index, int32_t(entry.name.size()));
        index.Write(java::lang::Bytes(entry.name.begin(), entry.name.end()));
        StreamUtil::WriteByte(index, packed.has_value());
        // The place counts from the start of the data, so it must be taken before this entry's
        // bytes are written.
        StreamUtil::WriteInt(index, data.Size());
        StreamUtil::WriteInt(index, int32_t(stored.size()));
        StreamUtil::WriteInt(index, int32_t(entry.bytes.size()));
        // The checksum is over the unpacked bytes, whichever form is stored.
        StreamUtil::WriteLong(index, io::CRC64::GetValue(entry.bytes));
        data.Write(stored);
    }
    // The index is finished first, because its size and checksum stand in front of it.
    const Bytes indexBytes = std::move(index).ToByteArray();
    StreamUtil::WriteInt(archive, io::ARCHIVE_MARK);
    StreamUtil::WriteInt(archive, int32_t(entries.size()));
    StreamUtil::WriteInt(archive, int32_t(indexBytes.size()));
    StreamUtil::WriteLong(archive, io::CRC64::GetValue(indexBytes));
    archive.Write(indexBytes);
    archive.Write(std::move(data).ToByteArray());
    return std::move(archive).ToByteArray();
}

}  // namespace pack
