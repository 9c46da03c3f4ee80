// Files by name, lists of resource sets, and preferences.
#include "framework/storage/storage.h"

#include <gtest/gtest.h>

#include "framework/core/config.h"
#include "framework/core/exceptions.h"
#include "framework/core/upcalls.h"
#include "framework/storage/player_prefs.h"
#include "framework/storage/resource_list.h"
#include "tests/test_host.h"

namespace tovan::orrin {
namespace {

TEST(Storage, KeepsToItsFolder) {
    TestHost host;
    Storage::Setup(0, 0, "pellwick/vadrin/");
    // This lies two folders above the storage folder, exactly where "../../secret" would lead.
    host::writeFile(host.data / "files/secret", Bytes{1});
    Storage::Write(1, 0, "a/b.txt", Bytes{2});
    // Without content the name decides: "a/empty" becomes an empty file, "c/" with its slash a
    // folder. Reading a folder gives nothing, like a missing file.
    Storage::Write(1, 0, "a/empty", std::nullopt);
    Storage::Write(1, 0, "c/", std::nullopt);
    EXPECT_EQ(host::readFile(host.data / "files/pellwick/vadrin/a/b.txt"), Bytes{2});
    EXPECT_EQ(Storage::Read(1, 0, "a/empty"), Bytes());
    EXPECT_TRUE(Storage::Exists(1, "c/"));
    EXPECT_EQ(Storage::Read(1, 0, "c"), std::nullopt);
    EXPECT_EQ(Storage::Read(1, 0, "none"), std::nullopt);
    // Climbing out, absolute paths, backslashes, colons and the folder itself are refused.
    // Questions answer as if the file were missing, while writing and deleting throw.
    for (const char* name : {"../../secret", "/etc/passwd", "a\\b", "c:x", "a/../..", ".", ""}) {
        EXPECT_FALSE(Storage::Exists(1, name)) << name;
        EXPECT_EQ(Storage::Read(1, 0, name), std::nullopt) << name;
        EXPECT_THROW(Storage::Write(1, 0, name, Bytes{3}), NotPermitException) << name;
        EXPECT_THROW(Storage::Delete(1, name), NotPermitException) << name;
    }
    // The name is allowed, but "a/b.txt" is a file and can't hold another, so this is an
    // IOException and not a refusal.
    EXPECT_THROW(Storage::Write(1, 0, "a/b.txt/c", Bytes{3}), IOException);
    EXPECT_THROW(Storage::Write(3, 0, "a", Bytes{3}), NotPermitException);
    // Deleting a folder takes its contents along.
    Storage::Delete(1, "a");
    EXPECT_FALSE(Storage::Exists(1, "a/b.txt"));
}

TEST(Storage, PackagedFilesComeFromTheLanguagesFolderFirst) {
    TestHost host;
    host::writeFile(host.assets / "text.dat", Bytes{1});
    host::writeFile(host.assets / "en/text.dat", Bytes{2});
    host::writeFile(host.assets / "map.dat", Bytes{3});
    EXPECT_EQ(Storage::Read(3, 0, "text.dat"), Bytes{1});
    // The folders are tried in order, with or without a closing slash: "fr/" has no text.dat, so
    // the one in "en" is found. map.dat is in neither and comes from the root.
    Upcalls::Get().folders = [] { return std::vector<std::string>{"fr/", "en"}; };
    EXPECT_EQ(Storage::Read(3, 0, "text.dat"), Bytes{2});
    EXPECT_EQ(Storage::Open(3, 0).Read("map.dat"), Bytes{3});
    // The upcalls are global, so the folders would otherwise stay set for tests that run later.
    Upcalls::Get() = Upcalls();
}

TEST(ResourceList, LinesNumberTheEntries) {
    using Kind = ResourceList::Kind;
    using Entries = Array<ResourceList::Entry>;
    // An entry's place is its line number, so the empty line must yield an empty entry or "b.png"
    // would move from 2 to 1. The line end after the last entry adds none.
    EXPECT_EQ(ResourceList::Parse("a.png,q-2,a1\r\n\nb.png\n", Kind::Image, "img.inf"),
              (Entries{{.file = "a.png", .queue = -2, .atlas = 1}, {}, {.file = "b.png"}}));
    EXPECT_EQ(ResourceList::Parse("a.seb,u,v,c8", Kind::Seb, "seb.inf"),
              (Entries{{.file = "a.seb", .mirror = true, .flip = true, .cacheSlots = 8}}));
    EXPECT_EQ(ResourceList::Parse("", Kind::Sound, "snd.inf"), Entries(0));
    // In order: a queue without a sign, an option given twice, an option of another kind, an empty
    // option, and an atlas whose number is no number or absent.
    for (const char* line : {"a,q1", "a,q+1,q+1", "a,u", "a,", "a,ax", "a,a"}) {
        EXPECT_THROW(ResourceList::Parse(line, Kind::Image, "img.inf"), JarFormatException) << line;
    }
    try {
        ResourceList::Parse("a\nb,x", Kind::Sound, "snd.inf");
        ADD_FAILURE();
    } catch (const JarFormatException& error) {
        EXPECT_EQ(error.Message(), "snd.inf: line 1: \"b,x\"");
    }
}

TEST(PlayerPrefs, KeysOfApplicationsStayApart) {
    TestHost host;
    PlayerPrefs::SetInt("SOUND", 3);
    // The root folder becomes part of the key, with slashes turned into underscores: "child/app/"
    // and "SOUND" are stored as "child_app_SOUND".
    Config::ROOT_FOLDER = "child/app/";
    EXPECT_FALSE(PlayerPrefs::HasKey("SOUND"));
    PlayerPrefs::SetString("SOUND", "off");
    Config::ROOT_FOLDER = "";
    EXPECT_EQ(PlayerPrefs::GetInt("SOUND", 0), 3);
    // A value stored as a number is not converted; asking for a string gives the default.
    EXPECT_EQ(PlayerPrefs::GetString("SOUND", "other kind"), "other kind");
    EXPECT_EQ(host.host.prefs->text("child_app_SOUND"), "off");
    PlayerPrefs::DeleteKey("SOUND");
    EXPECT_FALSE(PlayerPrefs::HasKey("SOUND"));
}

}  // namespace
}  // namespace tovan::orrin
