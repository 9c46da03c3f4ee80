#include "framework/storage/jar_inflater.h"

#include <zlib.h>

#include <algorithm>

#include "framework/core/exceptions.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/log.h"
#include "framework/core/stream_util.h"
#include "framework/core/upcalls.h"
#include "framework/storage/archive_format.h"
#include "framework/storage/crc64.h"

namespace tovan::orrin::io {

namespace {

constexpr int32_t HEADER_BYTES = 20, LEAST_ENTRY_BYTES = 24;
constexpr int64_t MOST_PACKED = 1032;        // zlib can't pack more bytes than that into one
constexpr int64_t LONGEST_ENTRY = 32 << 20;  // far beyond any picture or table

}  // namespace

JarInflater::JarInflater(std::optional<Bytes> bytes, std::string name) : name_(std::move(name)) {
    if (!bytes || bytes->empty()) Fail(bytes ? "empty" : "missing");
    bytes_ = std::move(*bytes);
    try {
        ReadIndex();
    } catch (const EOFException& error) { Fail("ends early: " + error.Message()); }
}

void JarInflater::Fail(std::string_view reason) const {
    throw JarFormatException(name_ + ": " + std::string(reason));
}

void JarInflater::ReadIndex() {
    // Shares the bytes without owning them: this object does.
    ByteArrayInputStream is(std::shared_ptr<const Bytes>(std::shared_ptr<void>(), &bytes_));
    if (StreamUtil::ReadInt(is) != ARCHIVE_MARK) Fail("no archive");
    int32_t count = StreamUtil::ReadInt(is), indexLength = StreamUtil::ReadInt(is);
    int64_t check = StreamUtil::ReadLong(is);
    if (indexLength < 0 || indexLength > is.Available()) Fail("index too long");
    std::span index =
        std::span<const uint8_t>(bytes_).subspan(HEADER_BYTES, static_cast<size_t>(indexLength));
    if (CRC64::GetValue(index) != check) Fail("index: wrong check value");
    if (count < 0 || count > indexLength / LEAST_ENTRY_BYTES) {
        Fail("index: impossible number of entries");
    }

    int32_t dataBegin = HEADER_BYTES + indexLength;
    int32_t dataLength = static_cast<int32_t>(bytes_.size()) - dataBegin;
    entries_.reserve(static_cast<size_t>(count));
    places_.reserve(static_cast<size_t>(count));
    for (int32_t i = 0; i < count; ++i) {
        auto nameBytes = is.Take(StreamUtil::ReadShort(is) & 0xFFFF);
        std::string_view name(reinterpret_cast<const char*>(nameBytes.data()), nameBytes.size());
        int32_t method = StreamUtil::ReadByte(is);
        Entry entry{name,
                    method == 1,
                    StreamUtil::ReadInt(is),
                    StreamUtil::ReadInt(is),
                    StreamUtil::ReadInt(is),
                    StreamUtil::ReadLong(is)};
        auto fail = [&](const char* reason) {
            Fail("index: " + std::string(name) + ": " + reason);
        };
        if (!IsArchiveName(name)) fail("not a name");
        if (method != 0 && method != 1) fail("unknown method");
        if (entry.offset < 0 || entry.stored < 0 || entry.offset > dataLength - entry.stored) {
            fail("lies outside the data");
        }
        int64_t longest = entry.packed ? entry.stored * MOST_PACKED : entry.stored;
        if (entry.length < 0 || entry.length > std::min(longest, LONGEST_ENTRY))
            fail("impossible length");
        if (!places_.emplace(name, i).second) fail("twice");
        entry.offset += dataBegin;
        entries_.push_back(entry);
    }
    if (static_cast<size_t>(is.Available()) != bytes_.size() - static_cast<size_t>(dataBegin)) {
        Fail("index: bytes left over");
    }
}

const JarInflater::Entry* JarInflater::Find(std::string_view name) const {
    auto found = places_.find(StringEx::ToLowerCase(name));  // as all names of archives are
    return found == places_.end() ? nullptr : &entries_[static_cast<size_t>(found->second)];
}

int32_t JarInflater::GetSize(std::string_view name) const {
    const Entry* entry = Find(name);
    return entry ? entry->length : -1;
}

std::optional<Bytes> JarInflater::GetData(std::string_view name) const {
    const Entry* entry = Find(name);
    if (!entry) {
        Log::Println(name_ + " has no " + std::string(name));
        return std::nullopt;
    }
    const uint8_t* stored = bytes_.data() + entry->offset;
    Bytes data;
    if (entry->packed) {
        data.resize(static_cast<size_t>(entry->length));
        uLongf length = data.size();
        auto packed = static_cast<uLong>(entry->stored);
        if (uncompress(data.data(), &length, stored, packed) != Z_OK || length != data.size()) {
            Fail(std::string(entry->name) + ": damaged");
        }
    } else {
        data.assign(stored, stored + entry->length);
    }
    if (CRC64::GetValue(data) != entry->check) {
        Fail(std::string(entry->name) + ": wrong check value");
    }
    return data;
}

Ref<InputStream> JarInflater::GetInputStream(const std::string& name) const {
    auto data = GetData(name);
    if (!data) return nullptr;
    return MakeRef<ByteArrayInputStream>(Upcalls::Get().convert(name, std::move(*data)));
}

Array<std::string> JarInflater::GetFiles() const {
    Array<std::string> names(static_cast<int32_t>(entries_.size()));
    std::ranges::transform(entries_, names.begin(),
                           [](const Entry& entry) { return std::string(entry.name); });
    return names;
}

void JarInflater::Close() {
    places_.clear();
    entries_.clear();
    bytes_ = Bytes();
}

}  // namespace tovan::orrin::io
