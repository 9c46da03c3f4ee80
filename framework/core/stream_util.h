// Numbers, texts and lists in binary data, all big-endian. Saves, archives and messages are made of these.
#pragma once
#include <concepts>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "framework/core/geometry.h"
#include "framework/core/i_serializable.h"
#include "framework/core/java/array.h"
#include "framework/core/java/input_stream.h"
#include "framework/core/java/output_stream.h"
#include "framework/core/java/ref.h"

namespace tovan::orrin::util {

/// Data that end early, and lengths that can't be, throw EOFException "request[n] read[m]" before anything is
/// allocated. A "block" is an int32 length, -1 for none, and the bytes.
class StreamUtil {
public:
    static inline bool TranslateEnable = false;  // without effect: saved texts are never translated

    static void WriteByte(OutputStream& os, int32_t value);  // the low bits of the value
    static void WriteShort(OutputStream& os, int32_t value);
    static void WriteInt(OutputStream& os, int32_t value);
    static void WriteLong(OutputStream& os, int64_t value);
    static void WriteFloat(OutputStream& os, float value);
    static void WriteBoolean(OutputStream& os, bool value) { WriteByte(os, value); }
    static int8_t ReadByte(InputStream& is);
    static int16_t ReadShort(InputStream& is);
    static int32_t ReadInt(InputStream& is);
    static int64_t ReadLong(InputStream& is);
    static float ReadFloat(InputStream& is);
    static bool ReadBoolean(InputStream& is) { return ReadByte(is) == 1; }

    static void Write(OutputStream& os, const Bytes& bytes, bool block);  // false: the bytes alone
    static void Write(OutputStream& os, const std::optional<Bytes>& bytes, bool block);
    static Bytes Read(InputStream& is);                                // all that is left
    static std::optional<Bytes> Read(InputStream& is, bool block);     // false: all that is left
    static std::optional<Bytes> Read(InputStream& is, int32_t count);  // exactly so many; -1: none

    /// A UTF-8 block.
    static void WriteString(OutputStream& os, const std::optional<std::string>& text);
    template <std::convertible_to<std::string_view> Text>
    static void WriteString(OutputStream& os, const Text& text) {
        WriteText(os, text);
    }
    static std::optional<std::string> ReadString(InputStream& is);

    /// A presence byte, then the object's own bytes.
    static void WriteObject(OutputStream& os, const ISerializable* object);
    template <class T>
    static void WriteObject(OutputStream& os, const Ref<T>& object) {
        WriteObject(os, object.Get());
    }
    template <class T>
    static Ref<T> ReadObject(InputStream& is) {
        if (!ReadBoolean(is)) return nullptr;
        auto object = MakeRef<T>();
        object->Deserialize(is);
        return object;
    }

    /// An int32 count, -1 for none, then the elements: int32_t, int64_t, float or text. Reading gives none
    /// when no bytes are left.
    template <class T>
    static void WriteArray(OutputStream& os, const Array<T>& array) {
        WriteInt(os, array.IsNone() ? -1 : array.Length());
        for (const T& element : array) WriteElement(os, element);
    }
    template <class T>
    static Array<T> ReadArray(InputStream& is) {
        int32_t count = is.Available() == 0 ? -1 : ReadCount(is, sizeof(T) == 8 ? 8 : 4);
        if (count < 0) return nullptr;
        Array<T> array(count);
        for (T& element : array) ReadElement(is, element);
        return array;
    }

    static void WritePointF(OutputStream& os, const PointF& point);  // X, Y, H
    static PointF ReadPointF(InputStream& is);

    /// An object that the application knows by a number; see Upcalls::toId.
    static void WriteId(OutputStream& os, const Ref<ISerializable>& object);
    static Ref<ISerializable> ReadId(InputStream& is);

    /// A count, -1 for none, of things that take at least so many bytes each: what can't be there throws.
    static int32_t ReadCount(InputStream& is, int32_t leastBytes);

private:
    static void WriteText(OutputStream& os, std::string_view text);
    static std::span<const uint8_t> Take(InputStream& is, int32_t count);
    template <class T>
    static T ReadNumber(InputStream& is);

    static void WriteElement(OutputStream& os, int32_t value) { WriteInt(os, value); }
    static void WriteElement(OutputStream& os, int64_t value) { WriteLong(os, value); }
    static void WriteElement(OutputStream& os, float value) { WriteFloat(os, value); }
    static void WriteElement(OutputStream& os, const std::string& text) { WriteText(os, text); }
    static void WriteElement(OutputStream& os, const std::optional<std::string>& text) {
        WriteString(os, text);
    }
    static void ReadElement(InputStream& is, int32_t& value) { value = ReadInt(is); }
    static void ReadElement(InputStream& is, int64_t& value) { value = ReadLong(is); }
    static void ReadElement(InputStream& is, float& value) { value = ReadFloat(is); }
    static void ReadElement(InputStream& is, std::string& text) {
        text = ReadString(is).value_or("");
    }
    static void ReadElement(InputStream& is, std::optional<std::string>& text) {
        text = ReadString(is);
    }
};

}  // namespace tovan::orrin::util
