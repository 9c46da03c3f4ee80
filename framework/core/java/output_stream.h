// Writing bytes in order, into memory that grows.
#pragma once
#include <span>

#include "framework/core/java/exceptions.h"

namespace java::io {

class OutputStream {
public:
    void Write(uint8_t byte) { bytes_.push_back(byte); }
    void Write(std::span<const uint8_t> bytes) {
        bytes_.insert(bytes_.end(), bytes.begin(), bytes.end());
    }
    int32_t Size() const { return static_cast<int32_t>(bytes_.size()); }
    Bytes ToByteArray() const& { return bytes_; }
    Bytes ToByteArray() && { return std::move(bytes_); }
    Bytes ToByteArray(int32_t offset, int32_t length) const;  // a wrong range throws
    void Close() {}

private:
    Bytes bytes_;
};

using ByteArrayOutputStream = OutputStream;
using ByteListOutputStream = OutputStream;

}  // namespace java::io
