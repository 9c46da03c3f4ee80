// Reading bytes in order. All streams of the program read from memory.
#pragma once
#include <memory>
#include <span>

#include "framework/core/java/exceptions.h"

namespace java::io {

class InputStream {
public:
    virtual ~InputStream() = default;
    virtual int32_t Read() = 0;  // 0 to 255, -1 at the end
    virtual int32_t Available() const = 0;
    virtual int64_t Skip(int64_t count) = 0;  // how many were skipped
    virtual void Close() = 0;

    /// The next bytes as they lie in memory, at most `count`; they live as long as the stream.
    virtual std::span<const uint8_t> Take(int32_t count) = 0;
};

/// Keeps the bytes alive. After Close() it is at its end.
class ByteArrayInputStream : public InputStream {
public:
    explicit ByteArrayInputStream(Bytes bytes)
        : ByteArrayInputStream(std::make_shared<const Bytes>(std::move(bytes))) {}
    explicit ByteArrayInputStream(std::shared_ptr<const Bytes> bytes);

    int32_t Read() override;
    int32_t Available() const override { return static_cast<int32_t>(rest_.size()); }
    int64_t Skip(int64_t count) override;
    void Close() override { rest_ = {}; }
    std::span<const uint8_t> Take(int32_t count) override;

private:
    std::shared_ptr<const Bytes> bytes_;
    std::span<const uint8_t> rest_;
};

/// Adds numbers, big-endian, to another stream, which must live longer. Closing it closes that one.
class DataInputStream : public InputStream {
public:
    explicit DataInputStream(InputStream& stream) : stream_(stream) {}
    int8_t ReadByte();  // both throw EOFException at the end
    int16_t ReadShort();

    int32_t Read() override { return stream_.Read(); }
    int32_t Available() const override { return stream_.Available(); }
    int64_t Skip(int64_t count) override { return stream_.Skip(count); }
    void Close() override { stream_.Close(); }
    std::span<const uint8_t> Take(int32_t count) override { return stream_.Take(count); }

private:
    InputStream& stream_;
};

}  // namespace java::io
