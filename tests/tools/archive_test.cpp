// What the packer writes, the program reads.
#include "tools/pack/archive.h"

#include <gtest/gtest.h>

#include <fstream>

#include "framework/core/exceptions.h"
#include "framework/core/java/string_ex.h"
#include "framework/storage/jar_inflater.h"
#include "tests/test_host.h"

namespace pack {
namespace {

using namespace tovan::orrin;

// Lines "rice 0" to "rice 299", 2590 bytes in all, repetitive enough to pack well.
const std::string PROSE = [] {
    std::string text;
    for (int i = 0; i < 300; i++) text += "rice " + std::to_string(i) + "\n";
    return text;
}();

// The folder "hut" has a sprites.txt, so it is packed as a picture set: hut.seb and the two lists
// appear in its place, while motions.txt moves to the top level. Other files keep their path.
TEST(Archive, PacksAFolderTheSameWayEachTime) {
    const TestHost host;
    const auto folder = host.folder / "set";
    std::filesystem::create_directories(folder / "deep/er");
    std::filesystem::create_directories(folder / "hut");
    std::ofstream(folder / "z.txt") << PROSE;
    std::ofstream(folder / "deep/er/a.txt") << "hi";
    std::ofstream(folder / "hut/sprites.txt") << "sprite 0 Hut\nlayer\n0 id -1 1x1@0,0\n";
    std::ofstream(folder / "hut/motions.txt") << "walk";

    const Bytes bytes = MakeArchive(ReadFolder(folder));
    EXPECT_EQ(MakeArchive(ReadFolder(folder)), bytes);
    // The whole archive has to stay below 1295 bytes, which it can't without compression.
    EXPECT_LT(bytes.size(), PROSE.size() / 2);
    JarInflater archive(bytes);
    EXPECT_EQ(archive.GetFiles(), (Array<std::string>{"deep/er/a.txt", "hut.seb", "img.inf",
                                                      "motions.txt", "seb.inf", "z.txt"}));
    // Entries are found whatever the case of the letters asked for.
    EXPECT_EQ(archive.GetData("Z.TXT"), StringEx::GetBytes(PROSE));
    EXPECT_EQ(archive.GetSize("deep/er/A.txt"), 2);
    EXPECT_EQ(archive.GetSize("none"), -1);
    EXPECT_EQ(archive.GetData("none"), std::nullopt);

    // The capital letter is all that is new in the folder, and it alone makes packing fail. Two
    // entries of one name are refused as well.
    std::ofstream(folder / "Big.txt") << "";
    EXPECT_THROW(MakeArchive(ReadFolder(folder)), std::runtime_error);
    EXPECT_THROW(MakeArchive({{"a", {}}, {"a", {}}}), std::runtime_error);
}

TEST(Archive, ADamagedEntryLeavesTheOthersReadable) {
    const Bytes bytes = MakeArchive({{"a", {1, 2}}, {"b", StringEx::GetBytes(PROSE)}, {"c", {3}}});
    int wrong = 0;
    // Damages 199 bytes near the end, one in each round. The very last byte is spared, because "c"
    // must still read.
    for (size_t at = bytes.size() - 200; at < bytes.size() - 1; at++) {
        Bytes damaged = bytes;
        damaged[at] ^= 0x10;
        JarInflater archive(damaged);
        EXPECT_EQ(archive.GetData("a"), (Bytes{1, 2}));
        EXPECT_EQ(archive.GetData("c"), Bytes{3});
        try {
            // Damage may go unnoticed only if the text still comes out right; wrong text without
            // an exception fails here.
            EXPECT_EQ(archive.GetData("b"), StringEx::GetBytes(PROSE));
        } catch (const JarFormatException&) { wrong++; }
    }
    EXPECT_GT(wrong, 190);
}

TEST(Archive, AnEntryOfAbsurdLengthIsRefusedUnread) {
    // 33 MiB of zeros. The constructor itself must throw, before any entry is asked for.
    const Bytes bytes = MakeArchive({{"a", Bytes(33 << 20)}});
    EXPECT_THROW(JarInflater{bytes}, JarFormatException);
}

}  // namespace
}  // namespace pack
