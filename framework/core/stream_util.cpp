#include "framework/core/stream_util.h"

#include <array>
#include <bit>

#include "framework/core/string_util.h"
#include "framework/core/upcalls.h"

namespace tovan::orrin::util {

namespace {

template <class T>
void WriteNumber(OutputStream& os, T value) {
    std::array<uint8_t, sizeof(T)> bytes;
    for (size_t i = 0; i < sizeof(T); ++i) {
        bytes[i] = static_cast<uint8_t>(value >> 8 * (sizeof(T) - 1 - i));
    }
    os.Write(bytes);
}

[[noreturn]] void ThrowEnd(int64_t requested, int64_t read) {
    throw EOFException("request[" + std::to_string(requested) + "] read[" + std::to_string(read) +
                       "]");
}

}  // namespace

std::span<const uint8_t> StreamUtil::Take(InputStream& is, int32_t count) {
    if (count < 0 || count > is.Available()) ThrowEnd(count, is.Available());
    return is.Take(count);
}

template <class T>
T StreamUtil::ReadNumber(InputStream& is) {
    uint64_t value = 0;
    for (uint8_t byte : Take(is, sizeof(T))) value = value << 8 | byte;
    return static_cast<T>(value);
}

void StreamUtil::WriteByte(OutputStream& os, int32_t value) {
    os.Write(static_cast<uint8_t>(value));
}
void StreamUtil::WriteShort(OutputStream& os, int32_t value) {
    WriteNumber(os, static_cast<int16_t>(value));
}
void StreamUtil::WriteInt(OutputStream& os, int32_t value) { WriteNumber(os, value); }
void StreamUtil::WriteLong(OutputStream& os, int64_t value) { WriteNumber(os, value); }
void StreamUtil::WriteFloat(OutputStream& os, float value) {
    WriteNumber(os, std::bit_cast<int32_t>(value));
}

int8_t StreamUtil::ReadByte(InputStream& is) { return ReadNumber<int8_t>(is); }
int16_t StreamUtil::ReadShort(InputStream& is) { return ReadNumber<int16_t>(is); }
int32_t StreamUtil::ReadInt(InputStream& is) { return ReadNumber<int32_t>(is); }
int64_t StreamUtil::ReadLong(InputStream& is) { return ReadNumber<int64_t>(is); }
float StreamUtil::ReadFloat(InputStream& is) { return std::bit_cast<float>(ReadInt(is)); }

void StreamUtil::Write(OutputStream& os, const Bytes& bytes, bool block) {
    if (block) WriteInt(os, static_cast<int32_t>(bytes.size()));
    os.Write(bytes);
}

void StreamUtil::Write(OutputStream& os, const std::optional<Bytes>& bytes, bool block) {
    if (bytes) {
        Write(os, *bytes, block);
    } else if (block) {
        WriteInt(os, -1);
    }
}

Bytes StreamUtil::Read(InputStream& is) {
    auto rest = is.Take(is.Available());
    return Bytes(rest.begin(), rest.end());
}

std::optional<Bytes> StreamUtil::Read(InputStream& is, bool block) {
    return block ? Read(is, ReadInt(is)) : Read(is);
}

std::optional<Bytes> StreamUtil::Read(InputStream& is, int32_t count) {
    if (count == -1) return std::nullopt;
    auto bytes = Take(is, count);
    return Bytes(bytes.begin(), bytes.end());
}

void StreamUtil::WriteText(OutputStream& os, std::string_view text) {
    WriteInt(os, static_cast<int32_t>(text.size()));
    os.Write({reinterpret_cast<const uint8_t*>(text.data()), text.size()});
}

void StreamUtil::WriteString(OutputStream& os, const std::optional<std::string>& text) {
    if (text) {
        WriteText(os, *text);
    } else {
        WriteInt(os, -1);
    }
}

std::optional<std::string> StreamUtil::ReadString(InputStream& is) {
    auto bytes = Read(is, true);
    return bytes ? std::optional(StringUtil::GetString(*bytes)) : std::nullopt;
}

void StreamUtil::WriteObject(OutputStream& os, const ISerializable* object) {
    WriteBoolean(os, object != nullptr);
    if (object) object->Serialize(os);
}

int32_t StreamUtil::ReadCount(InputStream& is, int32_t leastBytes) {
    int32_t count = ReadInt(is);
    if (count < -1 || count > is.Available() / leastBytes) {
        ThrowEnd(int64_t{count} * leastBytes, is.Available());
    }
    return count;
}

void StreamUtil::WritePointF(OutputStream& os, const PointF& point) {
    WriteFloat(os, point.X);
    WriteFloat(os, point.Y);
    WriteFloat(os, point.H);
}

PointF StreamUtil::ReadPointF(InputStream& is) {
    PointF point;
    point.X = ReadFloat(is);
    point.Y = ReadFloat(is);
    point.H = ReadFloat(is);
    return point;
}

void StreamUtil::WriteId(OutputStream& os, const Ref<ISerializable>& object) {
    WriteInt(os, object ? Upcalls::Get().toId(object) : -1);
}

Ref<ISerializable> StreamUtil::ReadId(InputStream& is) {
    int32_t id = ReadInt(is);
    return id == -1 ? nullptr : Upcalls::Get().fromId(id);
}

}  // namespace tovan::orrin::util
