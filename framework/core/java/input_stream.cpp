/*
 * Reads by shortening rest_, a view of the unread bytes, from the front. Read, Skip and Take move
 * the same view, so they can be mixed freely, while bytes_ only holds the memory.
 */
#include "framework/core/java/input_stream.h"

#include <algorithm>

#include "framework/core/stream_util.h"

namespace java::io {

ByteArrayInputStream::ByteArrayInputStream(std::shared_ptr<const Bytes> bytes)
    : bytes_(std::move(bytes)) {
    if (!bytes_) ThrowNull();
    rest_ = *bytes_;
}

int32_t ByteArrayInputStream::Read() {
    if (rest_.empty()) return -1;
    uint8_t next = rest_.front();
    rest_ = rest_.subspan(1);
    return next;
}

// A negative count skips nothing; 10 with 3 bytes left skips 3 and returns 3.
int64_t ByteArrayInputStream::Skip(int64_t count) {
    int64_t skipped = std::clamp<int64_t>(count, 0, std::ssize(rest_));
    rest_ = rest_.subspan(static_cast<size_t>(skipped));
    return skipped;
}

// The result points into bytes_, so moving rest_ on doesn't disturb it.
std::span<const uint8_t> ByteArrayInputStream::Take(int32_t count) {
    auto taken = rest_.first(static_cast<size_t>(std::clamp(count, 0, Available())));
    rest_ = rest_.subspan(taken.size());
    return taken;
}

int8_t DataInputStream::ReadByte() { return tovan::orrin::util::StreamUtil::ReadByte(*this); }

int16_t DataInputStream::ReadShort() { return tovan::orrin::util::StreamUtil::ReadShort(*this); }

}  // namespace java::io
