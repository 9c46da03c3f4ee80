// The game's client, in whole runs of the program.
#include "game/online/tovan_service.h"

#include <gtest/gtest.h>

#include "framework/core/config.h"
#include "game/menus/sub_form.h"
#include "game/online/my_notify.h"
#include "game/online/scores.h"
#include "game/state/saves/save_record.h"
#include "tests/game/game_host.h"
#include "tests/game/online/device.h"
#include "tests/game/screen/played_village.h"
#include "tests/support/fake_plugin.h"

namespace vadrin::online {
namespace {

// Checks the client from two sides. Some tests play scripts in the whole program and judge by exit
// code, log and the requests a substitute server took; a device keeps its saved data from one run
// to the next. The others call the singletons directly in this process, with a played village or a
// fake plugin around them.
TEST(Service, ThePlayerIsKnownAtHisNextStart) {
    SubstituteServer server;
    const Device device(server);
    // The second run can send 101 only because the first one kept it on the device. For the empty
    // id *id is zero, which picks the longer count with first_boot.
    for (const char* id : {"", "101"}) {
        const ScenarioResult run = device.Play("30 do start\n40 quit");
        EXPECT_EQ(run.code, 0) << run.log;
        const std::vector<Asked> asked = server.TakeRequests();
        ASSERT_GE(asked.size(), 2u);
        EXPECT_EQ(asked[0]["userid"], id);
        EXPECT_EQ(asked[1]["values"], *id ? "boot+1" : "first_boot+1,boot+1");
        EXPECT_EQ(run.log.find("101"), std::string::npos) << "no id in the log";
    }
}

TEST(Service, AnOldVersionIsSentToTheStore) {
    SubstituteServer server;
    server.On("login.php", Reply::Ok("999\n1767225600000\n7\n8\n1"));
    const Device device(server);
    // The script has no quit, so code 0 means that the program ended before frame 600. Its saveall
    // comes before the money is set, so the 54,321 in the next run was saved on the way out.
    const ScenarioResult run = device.Play(
        "24 do new\n25 do saveall\n26 do visit home\n28 do money 54321\n130 do start\n"
        "140 key Return\n600 do nonsense");
    EXPECT_EQ(run.code, 0) << "it has ended by itself: " << run.log;
    EXPECT_EQ(run.lines("browse").size(), 1u);
    const ScenarioResult title = device.Play("30 key Return\n36 do read\n38 quit");
    EXPECT_NE(title.log.find("54,321"), std::string::npos) << "his village is saved: " << title.log;
}

TEST(Service, TheShippedGameTalksToNobody) {
    const ScenarioResult run = play({.script = "35 pause 1000\n45 quit", .options = {"--blind"}});
    EXPECT_EQ(run.code, 0);
    EXPECT_TRUE(run.lines("web").empty()) << run.log;
}

TEST(Service, SavesTheVillageButNoHalfTalkAndNotOverAnotherOne) {
    PlayedVillage village;
    const SaveRecord weekly(0, true), own(0, false);
    const auto save = [&](int64_t money) {
        village.Money() = money;
        TovanService::GetInstance()->SaveAll();
        return std::array{weekly.GetSummary().money, own.GetSummary().money};
    };
    using Saved = std::array<int64_t, 2>;
    EXPECT_EQ(save(1), (Saved{1, 1}));
    // From here only the weekly record follows and the own one stays at 1. With a talk on top
    // neither is written: 3 is in play, but the weekly record still holds 2.
    village.Save(AppData::SAVEI_NEVER_SAVED) = 1;  // as a new village in the same slot
    EXPECT_EQ(save(2), (Saved{2, 1}));
    village.game.Push(SubForm::MakeTalkForm(0, "…", ""));
    village.Frames(2);
    EXPECT_EQ(save(3), (Saved{2, 1}));
}

TEST(MyNotify, KeepsNothingThatComesWithANotification) {
    NewGame();
    FakePlugin phone;
    phone.Answer("getNotificationData", std::vector<std::string>{"a", "b"});
    MyNotify& notify = *MyNotify::GetInstance();
    notify.UpdateValues();
    EXPECT_EQ(phone.Take("remove"), "Utility.removeNotificationData()");
    EXPECT_EQ(notify.GetValuesNum(), 0);
}

TEST(Scores, AValueThatIsNoneLeavesItsKeyOut) {
    // The empty last text still writes p=, while the {} before it leaves no key at all.
    Config::URL_RANKING = "ranking.php?&pid=72";
    EXPECT_EQ(scores::CgiRankingURL("1", {}, ""), "ranking.php?&pid=72&ver=209&m=1&p=");
}

}  // namespace
}  // namespace vadrin::online
