// The recommendation at the start, and the tickets of an offer wall.
#include <gtest/gtest.h>

#include "framework/core/java/string_ex.h"
#include "framework/storage/compressor.h"
#include "game/online/tapjoy.h"
#include "tests/game/game_host.h"
#include "tests/game/online/device.h"
#include "tests/online/wire.h"
#include "tools/pack/archive.h"

namespace vadrin::online {
namespace {

TEST(Lineup, FromTheSecondStartOnAnUnseenAppIsRecommended) {
    SubstituteServer server;
    server.On("appli.php", Reply::Ok(wire::Int(5) + wire::Block("0,12\n12,1\n13,1")));
    const Bytes banner = host::encodePng(60, 60, std::vector<host::Pixel>(3600, {200, 40, 90}));
    // The archive below has a picture for app 12 only, so the one for 13 has to come from here.
    server.On("lineup.php", [&](const Asked& asked) {
        return asked["files"] == "gm13.png" ? Reply::OkParts({{banner.begin(), banner.end()}})
                                            : Reply::Ok();
    });
    const Device device(server);
    const host::Path assets = device.data / "assets";
    LinkAssets(assets);
    const Bytes list = Compressor::Compress(StringEx::GetBytes(
        "12\tいつもの@https://example.org/12@@0@0,1000\n13\t新しい村を<br>作りましょう@https://"
        "example.org/13@@1@0,1"));
    host::writeFile(assets / "lineup.dat",
                    pack::MakeArchive({{"gm12.png", banner}, {"list.bin", list}}));

    EXPECT_EQ(device.Play("30 do start\n35 quit", {"--assets", assets}).code, 0);
    // The first start must not even ask for a picture. The device keeps its data, which makes the
    // next run its second start.
    EXPECT_EQ(server.TakeScripts().find("lineup"), std::string::npos);

    const ScenarioResult run = device.Play(
        "30 do start\n50 key Return\n80 key Up\n84 key Return\n88 key Down\n92 key Return\n"
        "110 quit",
        {"--assets", assets});
    EXPECT_EQ(run.code, 0) << run.log;
    // The Return at frame 50 comes while the text is still running and must open nothing. Up with
    // Return and Down with Return follow, and just one of these choices leads to a page, that of
    // app 13.
    ASSERT_EQ(run.lines("browse").size(), 1u) << "keys wait for the last line";
    EXPECT_TRUE(run.lines("browse")[0].starts_with("https://example.org/13"));
    EXPECT_NE(run.log.find("service started"), std::string::npos);
}

TEST(Tickets, TheBalanceNeverFallsBelowNothing) {
    TestScreen();
    MyTapjoy tickets;
    tickets.AddBalance(5);
    // A second object shows that the 5 was stored and not merely held by the first. Taking 9 from
    // it stops at 0 instead of reaching -4.
    MyTapjoy next;
    next.Init();
    EXPECT_EQ(next.GetBalance(), 5);
    next.SubBalance(9);
    EXPECT_EQ(next.GetBalance(), 0);
}

}  // namespace
}  // namespace vadrin::online
