// The strip below the game, in whole runs of a build that has a site.
#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>

#include "framework/core/java/string_ex.h"
#include "host/system.h"
#include "tests/support/scenario.h"
#include "tools/pack/archive.h"

namespace {

using Lines = std::vector<std::string>;

// Each test has an asset folder of its own, made by the constructor and removed by the destructor,
// so it can swap or drop an archive without touching another test's files.
class Banner : public testing::Test {
protected:
    Banner() {
        LinkAssets(assets_);
        Replace("servers.txt", java::StringEx::GetBytes("site = https://example.org/village"));
    }
    ~Banner() override { std::filesystem::remove_all(assets_); }

    void Replace(const std::string& name, const std::optional<host::Bytes>& bytes) {
        // The old entry goes before the new one is written: if it is a link, writing through it
        // would change the file it points to. Without bytes the name simply stays absent.
        std::filesystem::remove(assets_ / name);
        if (bytes) host::writeFile(assets_ / name, *bytes);
    }
    /// An archive with one picture.
    void Pack(const std::string& name, const host::Bytes& png) {
        Replace("banner.dat", pack::MakeArchive({{"friend_banner.txt", {'h', 'i'}}, {name, png}}));
    }
    ScenarioResult Play(const std::string& script, const std::string& size = "480x854",
                        const std::vector<int>& shots = {}) const {
        Lines options = {"--assets", assets_, "--size", size};
        if (shots.empty()) options.push_back("--blind");
        const ScenarioResult run =
            play({.program = "online_game", .script = script, .options = options, .shots = shots});
        EXPECT_EQ(run.code, 0) << run.log;
        return run;
    }

    // The pixel count has to be 64 times 10. The picture is full white, 255, so the 240 of a strip
    // at rest reads as slightly dimmed.
    const host::Bytes white_ =
        host::encodePng(64, 10, std::vector(640, host::Pixel{255, 255, 255}));

private:
    // The process id keeps test processes that run side by side out of each other's folder.
    const host::Path assets_ = testing::TempDir() + "banner_assets_" + std::to_string(getpid());
};

TEST_F(Banner, TakesItsRoomFromAnUprightScreenOnly) {
    const ScenarioResult run = Play(
        "30 do pad 0\n32 do layout\n32 do pad 1\n34 do layout\n"
        "34 resize 1920 1080\n38 do layout\n38 do banner\n39 quit",
        "1080x1920");
    // Upright, the strip ends at the lower edge, 1770 + 150 = 1920, whatever the pad does to the
    // game above. On its side the game takes the full 1080 rows and the strip starts at row 1080,
    // just out of sight.
    EXPECT_EQ(run.lines("layout"),
              (Lines{"1080x1230@0,0 1080x150@0,1770", "1080x1551@0,0 1080x150@0,1770",
                     "1920x1080@0,0 1920x150@0,1080"}));
    EXPECT_EQ(run.lines("banner"), Lines{"none"});
}

TEST_F(Banner, ChangesAfterTwentySecondsAndLeadsToTheSite) {
    std::string script =
        "20 do layout\n20 do banner\n20 tap 240 820\n23 pause 15000\n25 do banner\n";
    // Twenty rounds, each pausing one millisecond more than twenty seconds. With the two readings
    // before them that makes 22; the second of those follows a pause of 15 seconds and must still
    // be 0.
    for (int frame = 30; frame < 70; frame += 2) {
        script += std::to_string(frame) + " pause 20001\n";
        script += std::to_string(frame + 1) + " do banner\n";
    }
    const ScenarioResult run = Play(script + "70 tap 240 820\n74 quit");
    EXPECT_TRUE(run.lines("layout").at(0).ends_with(" 480x66@0,788"));

    const Lines shown = run.lines("banner");
    ASSERT_EQ(shown.size(), 22u);
    EXPECT_EQ(shown[0] + shown[1], "00");
    EXPECT_EQ(std::adjacent_find(shown.begin() + 1, shown.end()), shown.end());
    EXPECT_EQ(std::ranges::count(shown, "none"), 0);
    // Also the picture for friends, which comes first: only a phone has somebody to share with.
    EXPECT_EQ(run.lines("browse"), Lines(2, "https://example.org/village"));
}

TEST_F(Banner, ALonePictureLightsUpUnderAFingerAndBlinksAtEachChange) {
    Pack("friend_banner_00.png", white_);
    const ScenarioResult run =
        Play("30 down 0 120 410\n33 up 0\n36 pause 20001\n38 quit", "240x427", {29, 32, 36, 37});
    std::vector<int> brightness;
    for (const Picture& shot : run.shots) brightness.push_back(shot.at(120, 410).r);
    // In order: at rest, under the finger, in the frame of the change, and the frame after it. A
    // lone picture is followed by itself, so the dark frame is what gives the change away.
    EXPECT_EQ(brightness, (std::vector{240, 255, 0, 240}));
}

TEST_F(Banner, AnAdvertFreezesItOnceStartedAndHidesItOnceLoaded) {
    const ScenarioResult run = Play(
        "2 do advert\n3 pause 9000\n5 do banner\n6 pause 1000\n8 pause 30000\n10 do banner\n"
        "11 do advert loaded\n13 do banner\n14 do advert\n16 do banner\n17 quit");
    // The script asks four times; "advert" comes between the first two answers. The half minute at
    // frame 8 would move a running strip on, yet the second reading is 0 again.
    EXPECT_EQ(run.lines("banner"), (Lines{"0", "advert", "0", "none", "none"}));
}

TEST_F(Banner, WithoutASoundArchiveItIsEmptyAndLooksOnceASecond) {
    const std::string script = "29 do banner\n30 quit";
    Pack("friend_banner_00.png", {1, 2, 3});
    EXPECT_EQ(Play(script).lines("banner"), Lines{"none"});

    Replace("banner.dat", std::nullopt);
    const ScenarioResult run = Play(script);
    EXPECT_EQ(run.lines("banner"), Lines{"none"});
    EXPECT_LE(run.lines("missing").size(), 2u);
}

}  // namespace
