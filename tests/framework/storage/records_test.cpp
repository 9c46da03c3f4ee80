// Saved records: whole at every moment, and never thrown away.
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>

#include <algorithm>
#include <random>
#include <thread>

#include "framework/core/exceptions.h"
#include "framework/storage/encrypter.h"
#include "framework/storage/jar_inflater.h"
#include "framework/storage/record_store.h"
#include "tests/test_host.h"

namespace tovan::orrin {
namespace {

// Lists names directly inside the folder, subfolders included, without descending.
std::set<std::string> FilesIn(const host::Path& folder) {
    std::set<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        names.insert(file.path().filename());
    }
    return names;
}

TEST(RecordStore, CountsAddsAndRemoves) {
    TestHost host;
    EXPECT_FALSE(RecordStore::Setup());
    RecordStore::CreateRecordStore();
    EXPECT_TRUE(RecordStore::Setup());
    RecordStore saves = RecordStore::OpenRecordStore(0);
    EXPECT_EQ(saves.GetNumRecords(), 0);
    // A record that was not written reads as empty and is no error.
    EXPECT_EQ(saves.ReadRecord(3), Bytes());
    // Numbers may leave gaps: after writing record 2 the count is 3, so the next record added gets
    // number 3 and the count becomes 4.
    saves.WriteRecord(2, {1, 2});
    EXPECT_EQ(saves.AddRecord(100), 3);
    EXPECT_EQ(saves.GetNumRecords(), 4);
    EXPECT_EQ(saves.GetRecordSize(2), 2);
    // The 100 given to AddRecord does not show up as a size; the new record is empty.
    EXPECT_EQ(saves.GetRecordSize(3), 0);
    EXPECT_THROW(saves.WriteRecord(-1, {}), IndexOutOfBoundsException);

    // A store with a name of its own keeps its records apart, so record 2 exists twice here and
    // removing all records of one store leaves the other as it was.
    RecordStore other = RecordStore::OpenRecordStore(0, "child", Bytes{7});
    other.WriteRecord(2, {3});
    EXPECT_EQ(RecordStore::ReadRecord(0, 2), (Bytes{1, 2}));
    saves.RemoveAllRecord();
    EXPECT_EQ(saves.GetNumRecords(), 0);
    EXPECT_EQ(other.ReadRecord(2), Bytes{3});
}

TEST(RecordStore, PackagedArchivesAreReadOnly) {
    TestHost host;
    host::writeFile(host.assets / "data.dat", Bytes{5, 6});
    // A name without an ending finds "data.dat", while "lost.dat" is listed without a file behind
    // it. The count below follows this list and not the files.
    RecordStore::SetResourceFiles({"data", "lost.dat"});
    RecordStore archives = RecordStore::OpenRecordStore(1);
    EXPECT_EQ(archives.GetNumRecords(), 2);
    EXPECT_EQ(archives.ReadRecord(0), (Bytes{5, 6}));
    // Listed but absent is an IOException; a number beyond the list is an index error.
    EXPECT_THROW(archives.ReadRecord(1), IOException);
    EXPECT_THROW(archives.ReadRecord(2), IndexOutOfBoundsException);
    EXPECT_THROW(archives.WriteRecord(0, {}), NotPermitException);
    // Adding answers -1 where writing throws.
    EXPECT_EQ(archives.AddRecord(1), -1);
    // The file exists in both rounds but holds no archive, once with wrong bytes and once with
    // none. The message has to name the file.
    for (const Bytes& noArchive : {Bytes{5, 6}, Bytes{}}) {
        host::writeFile(host.assets / "data.dat", noArchive);
        try {
            RecordStore::OpenArchive(0);
            FAIL();
        } catch (const JarFormatException& error) {
            EXPECT_TRUE(error.Message().starts_with("data.dat: ")) << error.Message();
        }
    }
}

TEST(RecordStore, ADamagedRecordIsKeptBesideTheNextOne) {
    TestHost host;
    const Bytes damaged(20, 0x55);
    host::writeFile(host.data / "record/0001", damaged);
    try {
        RecordStore::ReadRecord(0, 1);
        ADD_FAILURE() << "read a damaged record";
    } catch (const IllegalFileException& error) {
        EXPECT_EQ(error.Message(), "0001 has a wrong check value");
    }
    // Reading reports the damage and leaves the file as it is; it is the next write that moves it
    // away.
    EXPECT_EQ(host::readFile(host.data / "record/0001"), damaged);
    // The first write finds the damaged file and renames it to "0001.bad". The second finds a good
    // record and replaces it, so no further copy appears.
    RecordStore::WriteRecord(0, 1, {1});
    RecordStore::WriteRecord(0, 1, {2});
    EXPECT_EQ(host::readFile(host.data / "record/0001.bad"), damaged);
    EXPECT_EQ(RecordStore::ReadRecord(0, 1), Bytes{2});
    // Records 0 and 1 are counted; the ".bad" file adds nothing.
    EXPECT_EQ(RecordStore::OpenRecordStore(0).GetNumRecords(), 2);
    EXPECT_EQ(host.lines.size(), 1u);

    // A wrong key looks just like damage to the reader. Nothing is written while it is set, so the
    // record is readable again once the old key is back.
    Encrypter::BackupKey();
    Encrypter::SetEncryptionKey({9});
    EXPECT_THROW(RecordStore::ReadRecord(0, 1), IllegalFileException);
    Encrypter::RestoreKey();
    EXPECT_EQ(RecordStore::ReadRecord(0, 1), Bytes{2});

    // With ".bad" taken, the next copy goes to ".bad2" instead of overwriting it.
    RecordStore::OpenRecordStore(0).SetAside(1);
    EXPECT_EQ(host::readFile(host.data / "record/0001.bad"), damaged) << "the first copy stays";
    EXPECT_TRUE(host::readFile(host.data / "record/0001.bad2"));
}

TEST(RecordStore, WhatTheDiskRefusesLeavesTheOldRecord) {
    TestHost host;
    RecordStore::WriteRecord(0, 1, {1});
    // A folder where the file belongs
    std::filesystem::create_directories(host.data / "record/0002");
    EXPECT_THROW(RecordStore::WriteRecord(0, 2, {1}), IOException);
    // The failed write leaves no temporary file behind, and record 1 is still there.
    EXPECT_EQ(FilesIn(host.data / "record"), (std::set<std::string>{"0001", "0002"}));
}

TEST(RecordStore, SurvivesBeingKilledAtAnyMoment) {
    TestHost host(/*realClock=*/true);
    // Each payload repeats one value and the lengths differ, so a mixed or shortened file equals
    // neither, and the first byte tells which one was read.
    const Bytes payloads[] = {Bytes(50'000, 1), Bytes(120'000, 2)};
    RecordStore::WriteRecord(0, 1, payloads[0]);
    std::mt19937 random(1);
    uint32_t longest = 12'000;  // microseconds that a child may live
    std::set<uint8_t> seen;
    // Each writer that is killed in the middle leaves a file: ten are enough.
    auto enough = [&] { return seen.size() == 2 && FilesIn(host.data / "record").size() > 10; };
    for (int32_t run = 0; run < 100 && !enough(); ++run) {
        // The child shares the folder and writes until it is killed; it must not return, or it
        // would go on running the test. It begins with payloads[1], so reading that one proves
        // that a child finished a write.
        pid_t child = fork();
        if (child == 0) {
            for (size_t i = 0;; ++i) RecordStore::WriteRecord(0, 1, payloads[(i + 1) % 2]);
        }
        // The generator has a fixed seed, so the sequence of random numbers is the same in each
        // run of the test.
        std::this_thread::sleep_for(std::chrono::microseconds(random() % longest));
        kill(child, SIGKILL);
        // Waits until the child is really gone, so nothing writes while the record is read.
        waitpid(child, nullptr, 0);
        Bytes read = RecordStore::ReadRecord(0, 1);
        ASSERT_TRUE(read == payloads[0] || read == payloads[1]) << "run " << run;
        seen.insert(read[0]);
        // On a busy machine none gets far in that time.
        if (seen.size() < 2) longest = std::min(longest * 5 / 4, 1'000'000u);
    }
    EXPECT_EQ(seen.size(), 2u);  // the children did write,
    // and some were killed in the middle of it.
    EXPECT_GT(FilesIn(host.data / "record").size(), 1u);
    // Setup clears away what the killed writers left; the record itself stays.
    RecordStore::Setup();
    EXPECT_EQ(FilesIn(host.data / "record"), std::set<std::string>{"0001"});
}

}  // namespace
}  // namespace tovan::orrin
