// Every stored form against known bytes, both ways, and then with those bytes damaged: a reader either gives
// the same content or throws what it says it throws.
#include <gtest/gtest.h>

#include <fstream>
#include <functional>
#include <set>

#include "framework/core/exceptions.h"
#include "framework/core/java/string_ex.h"
#include "framework/storage/compressor.h"
#include "framework/storage/crc64.h"
#include "framework/storage/intent_util.h"
#include "framework/storage/jar_inflater.h"
#include "framework/storage/property.h"
#include "framework/storage/record_store.h"
#include "tests/test_host.h"

namespace tovan::orrin {
namespace {

// Records and messages are written and read with this one key. The stored bytes given for them
// below belong to it and would have to be made anew if it changed.
const Bytes KEY = {0x10, 0x20, 0x30};

// Spaces may stand between pairs of digits but not inside one, and the text has to end with a
// pair. With "2b aa" the pair at 0 is read, the space at 2 skipped and the pair at 3 read.
Bytes Hex(std::string_view digits) {
    Bytes bytes;
    for (size_t i = 0; i < digits.size(); i += 2) {
        while (digits[i] == ' ') ++i;
        bytes.push_back(
            static_cast<uint8_t>(std::stoi(std::string(digits.substr(i, 2)), nullptr, 16)));
    }
    return bytes;
}

Bytes Of(std::string_view text) { return StringEx::GetBytes(text); }

// One row of the table that both large tests walk through. `stored` is what `write` must make of
// `content`, and what `read` must turn back into it.
struct Form {
    std::string name;
    Bytes content, stored;
    std::function<Bytes(const Bytes& content)> write;  // none: another program writes it
    std::function<Bytes(const Bytes& stored)> read;
    std::set<std::string> faults;  // what the reader may throw
    // Where this is false, damaged bytes may be read as other content without an exception, and
    // the test accepts that.
    bool checked = true;           // a check value covers the content
};

// Goes through the store and then picks up the raw file, so that the bytes on disk are compared
// and not what the store would read back.
Bytes WriteRecord(const Bytes& content) {
    RecordStore::OpenRecordStore(0, "", KEY).WriteRecord(1, content);
    return *host::readFile(host::get().files->data() / "record/0001");
}

Bytes ReadRecord(const Bytes& stored) {
    // Puts the bytes there behind the store's back. The stream is a temporary that closes at the
    // end of this statement, so the file is complete before the store opens it. It makes no
    // folders: "record" must exist.
    std::ofstream(host::get().files->data() / "record/0001", std::ios::binary)
        .write(reinterpret_cast<const char*>(stored.data()), std::ssize(stored));
    return RecordStore::OpenRecordStore(0, "", KEY).ReadRecord(1);
}

// Loads into an empty record, which has no defaults that could hide or cut what was stored, and
// writes it out again. Equal bytes therefore speak for Load and ToByteArray together.
Bytes ReadProperty(const Bytes& stored) {
    io::Property record;
    record.Load(stored);
    return record.ToByteArray();
}

// Flattens the archive to one text so that it fits a Form: the files "a.txt" with "hi" and "b.txt"
// with nothing give "a.txt=hi;b.txt=;".
Bytes ReadArchive(const Bytes& stored) {
    JarInflater archive(stored);
    std::string all;
    for (const std::string& name : archive.GetFiles()) {
        Bytes data = archive.GetData(name).value();
        all += name + "=" + std::string(data.begin(), data.end()) + ";";
    }
    return Of(all);
}

// Compressor::Expand can also be called with a limit, so it can't stand in the table itself; this
// gives it the signature of `read`.
Bytes Expand(const Bytes& stored) { return Compressor::Expand(stored); }

/// So skewed that its longest codes have 18 bits.
Bytes Skewed() {
    Bytes bytes;
    // The counts are Fibonacci numbers: `a` runs 1, 1, 2, 3, 5 and so on, as the exchange moves b
    // into a and adds the old a to b. With such counts each merge of a Huffman tree takes in just
    // one more value, so 19 values reach depth 18.
    for (uint32_t value = 0, a = 1, b = 1; value < 19; ++value, b += std::exchange(a, b)) {
        // The largest value is 18 * 13 = 234, so nothing wraps and the 19 bytes differ.
        bytes.insert(bytes.end(), a, static_cast<uint8_t>(value * 13));
    }
    return bytes;
}

std::vector<Form> Forms() {
    // Used as content and as stored form alike, since ReadProperty gives back bytes.
    const Bytes property =
        Hex("01 ffffffff 00000002 00000001 fffffffe 00000000 00000002 00000003 e38182 ffffffff "
            "00000001 "
            "00000000");
    const Bytes archive = Hex(
        "56444131 00000002 00000038 9f13dc69e8281007 0005 612e747874 00 00000000 00000002 00000002 "
        "48a5cabc1138a9fe 0005 622e747874 00 00000002 00000000 00000000 0000000000000000 6869");
    // The message form is text, while a Form holds bytes; these two lambdas convert at the border.
    auto pack = [](const Bytes& content) { return Of(IntentUtil::PackSendData(content, KEY)); };
    auto unpack = [](const Bytes& text) {
        return IntentUtil::UnpackReceivedData({text.begin(), text.end()}, KEY);
    };
    const std::set<std::string> io = {"IOException", "EOFException"};
    // The stored bytes are fixed except for "long codes", whose stored form comes from the
    // compressor under test. That row proves the round trip and not the format.
    return {
        {"record",
         {1, 2, 3},
         Hex("2b aa 07 51 d3 c5 bb 83 31 12 23"),
         WriteRecord,
         ReadRecord,
         {"IllegalFileException"}},
        {"property", property, property, nullptr, ReadProperty, io, false},
        {"archive", Of("a.txt=hi;b.txt=;"), archive, nullptr, ReadArchive, {"JarFormatException"}},
        {"packed", Of("abracadabra"), Hex("01 0000000b ea901b60 03 010004 6162636472 4eac9c"),
         Compressor::Compress, Expand, io},
        {"one value", Of("aaaa"), Hex("01 00000004 1cad7798 00 61"), Compressor::Compress, Expand,
         io},
        {"message",
         Of("aaaa"),
         Of("akFirh67aGExECAwFDydZ7gwcQ=="),
         pack,
         unpack,
         {"IllegalArgumentException", "IllegalFileException"}},
        {"long codes", Skewed(), Compressor::Compress(Skewed()), Compressor::Compress, Expand, io},
    };
}

TEST(Forms, KnownBytesBothWays) {
    TestHost host;
    // The cast is for the comparison: the expected value has its top bit set.
    EXPECT_EQ(static_cast<uint64_t>(CRC64::GetValue(Of("123456789"))), 0x995DC9BBDF1939FA);
    EXPECT_EQ(CRC64::GetValue({}), 0);
    for (const Form& form : Forms()) {
        // Writing comes before reading; for the record form that also leaves a file and its folder
        // in place for ReadRecord.
        if (form.write) { EXPECT_EQ(form.write(form.content), form.stored) << form.name; }
        EXPECT_EQ(form.read(form.stored), form.content) << form.name;
    }
    // Empty content has an empty stored form, without any header, and that is valid input for
    // Expand.
    EXPECT_EQ(Compressor::Compress({}), Bytes());
    EXPECT_EQ(Compressor::Expand({}), Bytes());
    Bytes all(256);
    for (size_t i = 0; i < 256; ++i) all[i] = static_cast<uint8_t>(i);
    EXPECT_EQ(Compressor::Expand(Compressor::Compress(all)), all);  // 256 codes of 8 bits
}

TEST(Forms, DamageIsNoticed) {
    TestHost host;
    // No form is written in this test, so the folder that ReadRecord writes into has to be made
    // here.
    std::filesystem::create_directories(host.data / "record");
    for (const Form& form : Forms()) {
        // Accepts two outcomes: the right content, or an exception the form lists. Anything not
        // derived from Exception escapes the handler and fails the test.
        auto look = [&](const Bytes& damaged, const std::string& what) {
            try {
                Bytes content = form.read(damaged);
                if (form.checked) { EXPECT_EQ(content, form.content) << form.name << what; }
            } catch (const Exception& error) {
                EXPECT_TRUE(form.faults.contains(TypeNameOf(error)))
                    << form.name << what << ": " << TypeNameOf(error) << " " << error.Message();
            }
        };
        // Limits the work for long forms: up to 599 bytes each cut is tried, while 6000 bytes give
        // a step of 20 and 300 cuts.
        size_t size = form.stored.size(), step = std::max<size_t>(1, size / 300);
        // Starts at 1, because cutting everything away leaves empty input, which Expand accepts.
        for (size_t cut = 1; cut < size; cut += step) {
            Bytes damaged(form.stored.begin(), form.stored.begin() + static_cast<ptrdiff_t>(cut));
            // A cut must throw for every form, also for the one without a check value. The second
            // reading in `look` then checks the type.
            EXPECT_THROW(form.read(damaged), Exception) << form.name << " cut at " << cut;
            look(damaged, " cut at " + std::to_string(cut));
        }
        // The first 800 bits are flipped one by one. After that the extra 1 moves on to another
        // bit of the byte each time: with a step of 1 the stride is 9 bits, so bit 0 of one byte
        // is followed by bit 1 of the next.
        for (size_t bit = 0; bit < size * 8; bit += bit < 800 ? 1 : step * 8 + 1) {
            Bytes damaged = form.stored;
            // Bit 10, for example, is mask 4 in byte 1.
            damaged[bit / 8] ^= static_cast<uint8_t>(1 << bit % 8);
            look(damaged, " bit " + std::to_string(bit));
        }
    }
}

TEST(Forms, NothingLargeIsMadeForAFalseLength) {
    // The length claims 2,147,483,647 bytes while hardly any data follows; the reader has to
    // refuse it instead of reserving the memory.
    const Bytes claimsTwoGigabytes = Hex("01 7fffffff 00000000 00 61");
    EXPECT_THROW(Compressor::Expand(claimsTwoGigabytes), IOException);
    // The second argument is a limit on the expanded size: 100 bytes are one too many for 99.
    EXPECT_THROW(Compressor::Expand(Compressor::Compress(Bytes(100, 7)), 99), IOException);
    // An absent archive and an empty one are both errors, unlike empty input to Expand.
    EXPECT_THROW(JarInflater{std::nullopt}, JarFormatException);
    EXPECT_THROW(JarInflater{Bytes()}, JarFormatException);
}

}  // namespace
}  // namespace tovan::orrin
