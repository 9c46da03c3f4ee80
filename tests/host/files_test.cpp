/*
 * Checks how the host keeps files: writes that replace a file as a whole, assets looked up by
 * name, and preferences in one text file. Each test makes its own TestHost, fills its folders and
 * in places reads its log lines. Several tests also look for the .tmp files that an interrupted
 * write can leave beside its target.
 */
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <set>

#include "tests/test_host.h"

namespace {

using namespace host;

Bytes bytes(Str text) { return {text.begin(), text.end()}; }
std::string content(const Path& file) {
    std::optional<Bytes> all = readFile(file);
    // The marker keeps an absent file apart from an empty one when a comparison fails.
    return all ? std::string(all->begin(), all->end()) : "(missing)";
}

TEST(Files, WritesWholeFilesOrNothing) {
    TestHost host;
    Path file = host.data / "new/folder/save";
    EXPECT_FALSE(readFile(file));
    writeFile(file, bytes("one"));
    writeFile(file, bytes("two"));
    EXPECT_EQ(content(file), "two");
    // A file that isn't there reads as nothing, but a path that can't be a file throws. The search
    // for .tmp files below covers these failed writes too.
    EXPECT_THROW(writeFile(file / "below a file", bytes("x")), std::filesystem::filesystem_error);
    std::filesystem::create_directory(host.data / "folder");
    EXPECT_THROW(writeFile(host.data / "folder", bytes("x")), std::filesystem::filesystem_error);
    EXPECT_THROW(readFile(host.data / "folder"), std::filesystem::filesystem_error);
    for (auto& entry : std::filesystem::recursive_directory_iterator(host.folder))
        EXPECT_NE(entry.path().extension(), ".tmp") << entry.path();
}

TEST(Files, AKilledWriterLeavesAWholeFile) {
    TestHost host;
    Path file = host.data / "save";
    // Lengths and letters differ, so a cut or mixed file equals neither version.
    const Bytes versions[] = {Bytes(300'000, 'a'), Bytes(200'000, 'b')};
    writeFile(file, versions[0]);
    for (int i = 0; i < 20; ++i) {
        pid_t writer = fork();
        if (writer == 0)
            for (int turn = 0;; ++turn) writeFile(file, versions[turn % 2]);
        // The kill comes after 1.0 ms in the first round and 14.3 ms in the last, to strike at
        // different stages of a write. The version written before the loop is there even if the
        // writer got nowhere.
        usleep(1000 + useconds_t(i) * 700);
        kill(writer, SIGKILL);
        waitpid(writer, nullptr, 0);
        Bytes left = readFile(file).value();
        ASSERT_TRUE(left == versions[0] || left == versions[1]) << left.size();
    }
}

TEST(Files, WhatKilledWritersHaveLeftGoesWithTheNextWrite) {
    TestHost host;
    const auto minutesAgo = std::filesystem::file_time_type::clock::now() - std::chrono::minutes(2);
    // Only save.7.tmp goes when save is written: it has that file's name, a number and an age of
    // two minutes. save.8.tmp is too fresh, other.7.tmp belongs to another file, and the remaining
    // two carry no number.
    for (Str name : {"save.7.tmp", "save.tmp", "save.old.tmp", "other.7.tmp"}) {
        writeFile(host.data / name, {});
        std::filesystem::last_write_time(host.data / name, minutesAgo);
    }
    writeFile(host.data / "save.8.tmp", {});  // may be another writer's
    writeFile(host.data / "save", bytes("new"));
    std::set<std::string> left;
    for (auto& entry : std::filesystem::directory_iterator(host.data))
        left.insert(entry.path().filename());
    EXPECT_EQ(left, (std::set<std::string>{"other.7.tmp", "save", "save.8.tmp", "save.old.tmp",
                                           "save.tmp"}));
}

TEST(Files, AssetsStayInTheirFolder) {
    TestHost host;
    writeFile(host.assets / "a/b.txt", bytes("b"));
    // This file exists, so the refusals below are due to where it lies and not to its absence.
    writeFile(host.folder / "secret", bytes("s"));
    EXPECT_EQ(get().files->asset("a/b.txt"), bytes("b"));
    Mapping mapped = get().files->map("a/b.txt");
    EXPECT_EQ(Bytes(mapped->begin(), mapped->end()), bytes("b"));
    for (std::string name :
         {std::string(), std::string("a"), std::string("none"), std::string("../secret"),
          std::string("a/../../secret"), (host.folder / "secret").string()}) {
        EXPECT_FALSE(get().files->has(name)) << name;
        EXPECT_FALSE(get().files->asset(name)) << name;
        EXPECT_FALSE(get().files->map(name)) << name;
    }
    EXPECT_EQ(host.lines.at(2), "missing a");
}

TEST(Prefs, KeepsValuesInOneSortedFile) {
    TestHost host;
    Path file = host.data / "p.txt";
    std::unique_ptr<Prefs> prefs = makePrefs(file);
    prefs->set("name", "a\tb\\\n\rほ");
    prefs->set("gone", 1);
    prefs->set("count", -5);
    prefs->remove("gone");
    prefs->save();
    // Tabs, backslashes and line breaks have to be escaped, as a raw one would end a field or a
    // line. Entries are sorted by name, not by the order of set().
    EXPECT_EQ(content(file), "prefs 1\ni\tcount\t-5\ns\tname\ta\\tb\\\\\\n\\rほ\n");
    prefs = makePrefs(file);
    EXPECT_EQ(prefs->text("name"), "a\tb\\\n\rほ");
    EXPECT_EQ(prefs->number("count"), -5);
    EXPECT_FALSE(prefs->number("name"));
    EXPECT_FALSE(prefs->text("gone"));
}

TEST(Prefs, KeepsACopyOfADamagedFile) {
    // In turn: another version, a number beyond 32 bits, an unknown escape, and a line without the
    // form of an entry. The good entry survives each of them.
    for (Str broken : {"prefs 2\ni\tgood\t7\n", "prefs 1\ni\tgood\t7\ni\tx\t99999999999\n",
                       "prefs 1\ni\tgood\t7\ns\tx\t\\q\n", "prefs 1\nnonsense\ni\tgood\t7\n"}) {
        TestHost host;
        Path file = host.data / "p.txt";
        writeFile(file, bytes(broken));
        std::unique_ptr<Prefs> prefs = makePrefs(file);
        EXPECT_EQ(prefs->number("good"), 7) << broken;
        // Reading alone makes no copy; it comes with save(), which replaces the damaged file.
        EXPECT_FALSE(std::filesystem::exists(host.data / "p.txt.bad"));
        prefs->set("new", 1);
        prefs->save();
        EXPECT_EQ(content(host.data / "p.txt.bad"), broken);
        EXPECT_EQ(content(file), "prefs 1\ni\tgood\t7\ni\tnew\t1\n");
        EXPECT_EQ(host.lines.size(), 1u);
    }
}

}  // namespace
