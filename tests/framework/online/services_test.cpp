// What stands on the client: the table of game data, batches, backups, push messages, the line-up's
// list, the group chat.
#include "framework/core/clock_time.h"
#include "framework/core/config.h"
#include "framework/core/java/j_random.h"
#include "framework/core/java/j_system.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/stream_util.h"
#include "framework/core/upcalls.h"
#include "framework/online/client/batching.h"
#include "framework/online/game_data/game_data.h"
#include "framework/online/lineup/lineup_manager.h"
#include "framework/online/notify_manager.h"
#include "framework/online/score_requests.h"
#include "framework/online/tovan_club.h"
#include "framework/storage/compressor.h"
#include "framework/storage/player_prefs.h"
#include "tests/framework/online/on_worker.h"
#include "tests/online/game_data_table.h"
#include "tests/online/wire.h"
#include "tests/support/fake_plugin.h"
#include "tests/support/scenario.h"
#include "tools/pack/archive.h"

namespace probe {
namespace {

using namespace game_data;

TEST(GameData, RowsGoOutSortedAndComeBackInTheCallersOrder) {
    OnWorker([](SubstituteServer& server) {
        GameDataTable table(server);
        SmallClient client;
        client.Start();
        ConnectGameData(GameDataRecord(7, 0, "v0=5", true));
        EXPECT_EQ(server.TakeRequests().back().body,
                  std::string(
                      "\0\0\0\1\xFF\xFF\xFF\xFF\0\0\0\7\0\0\0\0\0\0\0\1\0\0\0\2v0\0\0\0\0015", 31));

        const Bytes equal(100, 7);
        Bytes noise(100);
        JRandom random(1);
        for (uint8_t& byte : noise) byte = static_cast<uint8_t>(random.NextInt());
        Rows rows{
            {9, 0, "s0= it's ,s0,d0", true}, {99, 0, "v0", true}, {7, 0, "v0=v0+1,v0,d0", false}};
        rows[0].Add("d0", equal);
        rows[2].Add("d0", noise);
        rows = ConnectGameData(rows);
        EXPECT_EQ(server.TakeRequests().back()["mode"], "set,upd,get");
        EXPECT_EQ((table.rows[{9, 0}]["d0"].size()), 12u);
        EXPECT_EQ((table.rows[{7, 0}]["d0"].size()), 101u);
        EXPECT_EQ(rows[0].GetString("s0"), "it's");
        EXPECT_EQ(rows[0].GetData("d0"), equal);
        EXPECT_FALSE(rows[1].Exist());
        EXPECT_EQ(rows[2].GetInteger("v0"), 6);
        EXPECT_EQ(rows[2].GetData("d0"), noise);

        const Rows found =
            ConnectGameDataSearch({.get = "s0, v0", .where = "s0=it's,pid=72", .count = "5"});
        ASSERT_EQ(found.size(), 1u);
        EXPECT_EQ(found[0].GetFriendId(), 9);
        EXPECT_EQ(found[0].GetInteger("v0"), INT32_MIN);
        const auto [best, own] =
            ConnectGameDataRanking({.friendId = "9", .column = "v0", .top = 1, .self = true});
        EXPECT_EQ(best.at(0).GetFriendId(), 7);
        EXPECT_EQ(own.at(0).GetInteger("_rank"), 2);

        server.Once("gamedata.php", Reply::OkParts({wire::Int(-1) + wire::Int(7) + wire::Int(0) +
                                                    wire::Int(1 << 30)}));
        EXPECT_THROW(ConnectGameData(GameDataRecord(7, 0, "v0", true)), IOException);
    });
}

TEST(Batching, EachStartLearnsFromTheLastOne) {
    OnWorker([](SubstituteServer& server) {
        std::optional<Bytes> record;
        for (const char* scripts :
             {"login.php counter.php appli.php", "batch.php login.php counter.php", "batch.php"}) {
            SmallClient client(record);
            batching::StartConnectBatching();
            client.Start();
            EXPECT_EQ(server.TakeScripts(), scripts);
            client.ConnectAppList(0);
            EXPECT_EQ(server.TakeScripts(), "appli.php") << "a reply serves once";
            batching::EndConnectBatching();
            EXPECT_EQ(client.GetUserId(), "101");
            record = client.Write();
        }
    });
}

TEST(Backup, FailuresWaitLongerAndLonger) {
    OnWorker([](SubstituteServer& server) {
        constexpr int64_t MINUTE = 60'000;
        static SmallClient client;  // its worker is still pausing at the end
        static std::vector<int64_t> attempts;
        const Bytes data(100, 7);
        client.Start();
        server.On("server.php", Reply::Ok());
        server.On("savedata.php", Reply::Ok());
        server.Once("server.php", Reply::Ok("example.org/elsewhere?"));
        for (int i = 0; i < 3; ++i) server.Once("savedata.php", {.status = 500});
        client.backup_.SetBackupMethod(
            [data] {
                attempts.push_back(host::get().clock->steady());
                return data;
            },
            2 * MINUTE);

        JThread::Sleep(100);
        ClockTime::SetTime(ClockTime::GetTime() - 60 * MINUTE, 10);
        JThread::Sleep(200);
        EXPECT_TRUE(attempts.empty()) << "a clock set back reserves nothing";

        for (int i = 0; i < 500 && Backup::GetLastBackupTime() == 0; ++i) {
            IApplication::RunOnUiThread([] { host::get().clock->sleep(MINUTE / 4); }, true);
            JThread::Sleep(60);
        }
        std::vector<int64_t> waited;
        for (size_t i = 1; i < attempts.size(); ++i)
            waited.push_back((attempts[i] - attempts[i - 1]) / MINUTE);
        EXPECT_EQ(waited, (std::vector<int64_t>{5, 10, 30, 60}));
        const std::string sent = server.TakeRequests().back().body;
        ASSERT_EQ(sent.size(), 14u);
        EXPECT_EQ(Compressor::Expand(StringEx::GetBytes(sent.substr(3))), data);
    });
}

TEST(Notifications, APushMessageGoesThroughTheServerWhenItMay) {
    OnWorker([](SubstituteServer& server) {
        struct Notify : NotifyManager {};
        SmallClient client;
        client.Start();
        server.TakeRequests();
        const auto notify =
            IApplication::RunOnUiThread([] { return std::make_shared<Notify>(); }, true);
        notify->SendPushString("7", "hi", "", 3);
        EXPECT_EQ(server.TakeScripts(), "");
        notify->SetPushEnable(true);
        notify->SendPushString("7", "hi", "", 3);
        const Asked asked = server.TakeRequests().at(0);
        EXPECT_EQ(asked.body, "@id 3@text hi @level 1 ");
        EXPECT_EQ(asked["key"], "3");
        EXPECT_EQ(score_requests::ConnectGetScore("1"), StringEx::GetBytes("OK\n0,0"));
    });
}

TEST(Notifications, APauseInAGameSchedulesThemAndTheReturnCancelsThem) {
    OnWorker([](SubstituteServer&) {
        struct Notify : NotifyManager {
            void OnNotify() override { SendText(5, 60000, "x", ""); }
        };
        SmallClient client;
        const auto awayAndBack = [&client] {
            FakePlugin phone;
            Notify notify;
            IApplication& app = *IApplication::GetCurrentApp();
            const std::string due = std::to_string(JSystem::CurrentTimeMillis() + 60000);
            client.SetGameState(true);
            phone.Take();
            app.pause(true);
            EXPECT_EQ(phone.Take("Notification"),
                      "Utility.cancelNotifications(false, true) / Utility.sendNotification(" + due +
                          R"(, "x", "@id 0 @level 0 @id 5 @multiline on ") / )"
                          "Utility.setNotificationBackground(true)");
            app.pause(false);
            EXPECT_EQ(phone.Take("cancel"), "Utility.cancelNotifications(true, true)");

            client.SetGameState(false);
            phone.Take();
            app.pause(true);
            app.pause(false);
            EXPECT_EQ(phone.Take("Notifications"), "Utility.cancelNotifications(true, false)");

            phone.Answer("getNotificationData", std::vector<std::string>{"a", "b"});
            notify.UpdateValues();
            EXPECT_EQ(phone.Take("remove"), "Utility.removeNotificationData()");
            EXPECT_EQ(Notify().GetValue(1), "b") << "what came is kept for the next process";
        };
        IApplication::RunOnUiThread(awayAndBack, true);
    });
}

TEST(Lineup, WeightsGoByTheAppThatShowsThem) {
    OnWorker([](SubstituteServer& server) {
        server.On("appli.php", Reply::Ok(wire::Int(5) + wire::Block("0,12\n12,20260101\n13,-1")));
        SmallClient client;
        client.Start();
        LineupData entry;
        entry.Load(12, "words@net.example@@1@0,10&34,0&56,25");
        for (auto [app, weight] : {std::pair{34, 0}, {56, 25}, {12, 0}, {72, 10}}) {
            Config::PID = app;
            EXPECT_EQ(entry.GetRatio(), weight) << app;
        }

        LineupManager lineup;
        auto load = [&](const std::string& list) {
            lineup.LoadLineupList(Compressor::Compress(StringEx::GetBytes(list)));
            return lineup.GetLineups().size() == 1 ? lineup.GetLineups()[0]->GetURL() : "";
        };
        EXPECT_EQ(load("12\ta@https://a/@@0@0,1\n13\tunreleased@b@@0@0,1"), "https://a/");
        for (const char* bad :
             {"12\tb@https://b/@@0@0,1\n", "12\tb@https://b/@/../x@0@0,1", "12\tb@c"}) {
            EXPECT_EQ(load(bad), "https://a/") << bad;
        }
    });
}

TEST(Lineup, ADeveloperGetsACopyOfTheListAndOfAllItsBanners) {
    const host::Path project = testing::TempDir() + "lineup_" + std::to_string(getpid());
    const host::Path assets = project / "assets", copy = project / "lineup";
    LinkAssets(assets);
    host::writeFile(assets / "lineup.dat", pack::MakeArchive({}));
    host::writeFile(copy / "gm14.png", StringEx::GetBytes("mine"));
    const Bytes list = Compressor::Compress(
        StringEx::GetBytes("12\ta@b@@0@0,1\ta@b@en@0@0,1\n13\ta@b@@0@0,1\n14\ta@b@@0@0,1"));
    OnWorker(
        [&](SubstituteServer& server) {
            server.On("lineup.php", [&](const Asked& asked) {
                if (asked["mode"] == "list")
                    return Reply::OkParts({{list.begin(), list.end()}, "today"});
                return asked["files"] == "gm12.png" ? Reply::Ok() : Reply::OkParts({"theirs"});
            });
            SmallClient client;
            Config::ORRIN_EDITOR = true;
            Upcalls::Get().dataPath = [&] { return (project / "a/b/data").string(); };
            LineupManager().Start(0);
        },
        {"--assets", assets});

    EXPECT_EQ(host::readFile(copy / "list.bin"), list);
    EXPECT_FALSE(exists(copy / "gm12.png"));
    for (auto [name, text] : {std::pair{"update.txt", "today"},
                              {"gm12en.png", "theirs"},
                              {"gm13.png", "theirs"},
                              {"gm14.png", "mine"}}) {
        EXPECT_EQ(host::readFile(copy / name), StringEx::GetBytes(text)) << name;
    }
    remove_all(project);
}

TEST(GroupChat, ARankingCarriesTheScores) {
    OnWorker([](SubstituteServer&) {
        struct Chat : GroupChatManager {
            std::vector<std::vector<int64_t>> GetScoreList() const override {
                return {{1, 2, 3}, {}};
            }
            bool IsGlobal() const override { return false; }
        } chat;
        EXPECT_TRUE(chat.IsEnabled());
        EXPECT_EQ(chat.WriteSendData(Chat::TYPE_CHAT, 1).size(), 12u);
        EXPECT_EQ(chat.WriteSendData(Chat::TYPE_RANKING, 1).size(), 48u);
    });
}

}  // namespace
}  // namespace probe
