#include "framework/core/java/output_stream.h"

namespace java::io {

Bytes OutputStream::ToByteArray(int32_t offset, int32_t length) const {
    if (offset < 0 || offset > Size()) ThrowIndex(offset, Size());
    if (length < 0 || length > Size() - offset) ThrowIndex(int64_t{offset} + length, Size());
    return Bytes(bytes_.begin() + offset, bytes_.begin() + offset + length);
}

}  // namespace java::io
