// Binary data: big-endian, and never more memory than the bytes can fill.
#include <gtest/gtest.h>

#include "framework/core/id.h"
#include "framework/core/stream_util.h"

namespace tovan::orrin {
namespace {

// Reads follow the writes in the same order, since nothing in the stream says which type comes
// next: one value of the wrong width would shift all that follow it.
TEST(StreamUtil, WhatIsWrittenReadsBack) {
    OutputStream os;
    StreamUtil::WriteByte(os, -2);
    // 0x12345 needs 17 bits; the lower 16 are 0x2345, positive when read as a short because their
    // top bit is clear.
    StreamUtil::WriteShort(os, 0x12345);  // the low bits
    StreamUtil::WriteLong(os, INT64_MIN + 1);
    StreamUtil::WriteFloat(os, -0.5f);
    StreamUtil::WriteBoolean(os, true);
    StreamUtil::WriteString(os, "村");
    StreamUtil::WriteString(os, std::nullopt);
    StreamUtil::WriteArray(os, Array<std::string>{"a", ""});
    StreamUtil::WriteArray(os, Array<int64_t>());
    StreamUtil::WriteObject(os, MakeRef<Id>(7, "EVT", "cfg.Control"));
    StreamUtil::WriteObject(os, nullptr);
    ByteArrayInputStream is(os.ToByteArray());
    EXPECT_EQ(StreamUtil::ReadByte(is), -2);
    EXPECT_EQ(StreamUtil::ReadShort(is), 0x2345);
    EXPECT_EQ(StreamUtil::ReadLong(is), INT64_MIN + 1);
    EXPECT_EQ(StreamUtil::ReadFloat(is), -0.5f);
    EXPECT_TRUE(StreamUtil::ReadBoolean(is));
    EXPECT_EQ(StreamUtil::ReadString(is), "村");
    EXPECT_EQ(StreamUtil::ReadString(is), std::nullopt);
    EXPECT_EQ(StreamUtil::ReadArray<std::string>(is), (Array<std::string>{"a", ""}));
    // An empty array comes back as null, while the array before it keeps its empty string as an
    // element.
    EXPECT_TRUE(StreamUtil::ReadArray<int64_t>(is) == nullptr);
    EXPECT_EQ(StreamUtil::ReadObject<Id>(is)->ToString(), "Control.EVT(7)");
    EXPECT_TRUE(StreamUtil::ReadObject<Id>(is) == nullptr);
    EXPECT_TRUE(StreamUtil::ReadArray<int32_t>(is) == nullptr);  // nothing left
    EXPECT_EQ(is.Read(), -1);
}

TEST(StreamUtil, FalseLengthsThrowBeforeAnythingIsAllocated) {
    // Gives back the text of the EOFException, so that each case can compare the bytes requested
    // with those that were there.
    auto message = [](Bytes bytes, auto read) {
        ByteArrayInputStream is(std::move(bytes));
        try {
            read(is);
            return std::string("no exception");
        } catch (const EOFException& error) { return error.Message(); }
    };
    auto block = [](InputStream& is) { StreamUtil::Read(is, true); };
    auto list = [](InputStream& is) { StreamUtil::ReadArray<int64_t>(is); };
    EXPECT_EQ(message({0, 0, 0, 3, 1, 2}, block), "request[3] read[2]");
    EXPECT_EQ(message({0x7F, 0xFF, 0xFF, 0xFF}, block), "request[2147483647] read[0]");
    EXPECT_EQ(message({0xFF, 0xFF, 0xFF, 0xFE}, block), "request[-2] read[0]");
    // 0x10000000 elements of 8 bytes are 2147483648 bytes, one more than an int32_t holds: the
    // size must be worked out in 64 bits.
    EXPECT_EQ(message({0x10, 0, 0, 0, 1}, list), "request[2147483648] read[1]");
    // Here the length itself is cut: it takes four bytes and two are left.
    EXPECT_EQ(message({0, 0}, block), "request[4] read[2]");
}

}  // namespace
}  // namespace tovan::orrin
