// Writes and reads the fields of a saved row, so that one list of them serves both ways: Fields(archive, row).
#pragma once
#include <algorithm>

#include "framework/core/stream_util.h"
#include "game/names.h"

namespace vadrin::data {

class FieldWriter {
public:
    explicit FieldWriter(OutputStream& os) : os_(os) {}
    void Bool(bool value) { StreamUtil::WriteBoolean(os_, value); }
    /// One signed byte. What grows beyond it is saved as the largest number it holds.
    void Byte(int value) { StreamUtil::WriteByte(os_, std::clamp(value, -128, 127)); }
    void Short(int value) { StreamUtil::WriteShort(os_, std::clamp(value, -32768, 32767)); }
    void Int(int value) { StreamUtil::WriteInt(os_, value); }
    void Float(float value) { StreamUtil::WriteFloat(os_, value); }

private:
    OutputStream& os_;
};

class FieldReader {
public:
    explicit FieldReader(InputStream& is) : is_(is) {}
    void Bool(bool& value) { value = StreamUtil::ReadBoolean(is_); }
    void Byte(int& value) { value = StreamUtil::ReadByte(is_); }
    void Short(int& value) { value = StreamUtil::ReadShort(is_); }
    void Int(int& value) { value = StreamUtil::ReadInt(is_); }
    void Float(float& value) { value = StreamUtil::ReadFloat(is_); }

private:
    InputStream& is_;
};

}  // namespace vadrin::data
