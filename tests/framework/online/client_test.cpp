// The service client: addresses, its start, its record, and what it sends later.
#include "framework/core/clock_time.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/java/url_coding.h"
#include "framework/core/stream_util.h"
#include "framework/online/http/error_code.h"
#include "tests/framework/online/on_worker.h"

namespace probe {
namespace {

TEST(Client, AnAddressHidesItsQuery) {
    OnWorker([](SubstituteServer& server) {
        const std::string url = TovanBase::MakeUrl(
            nullptr, 1, "9", "http://h/", "login.php&userid=12&c=JP&pkg=P&r=0&pid=123&ver=209", {});
        EXPECT_EQ(URLDecoder::Decode(url),
                  "http://h/android/gm72/cgi/login.php"
                  "?_1=dHFmc2tnPDMxJ2E+S1IlcWlkPFIlcz8zJ3JqZT8yMzEld2dxPDAzOA=="
                  "&_2=d556ddb411b7e3bf7e3dff9e78f87897&hl=ja&log=222&pkg=net.pellwick.vadrin");

        // Before Init there is no host: only absolute addresses go out.
        EXPECT_THROW(TovanBase::Connect("counter.php"), IOException);
        TovanBase::Connect(server.Url() + "/com/cgi/coin.php?a=x/y", StringEx::GetBytes("abc"));
        const std::vector<Asked> asked = server.TakeRequests();
        ASSERT_EQ(asked.size(), 1u);
        EXPECT_EQ(asked[0].path, "/com/cgi/coin.php");
        EXPECT_EQ(asked[0]["a"], "x/y");
        EXPECT_EQ(asked[0]["_3"], "900150983cd24fb0d6963f7d28e17f72");
        EXPECT_EQ(asked[0].bytesArrived, 7u);

        EXPECT_EQ(TovanBase::MakeQuery("&a=", "里\b"), "&a=%E9%87%8C");
        EXPECT_EQ(ServerSettings::BaseUrl("example.org"), "https://example.org/");
    });
}

TEST(Client, StartsAndIsKnownNextTime) {
    OnWorker([](SubstituteServer& server) {
        SmallClient first;
        EXPECT_EQ(first.Write().size(), 78u);
        first.Start();
        EXPECT_EQ(first.GetStartProgress(), 100);
        std::vector<Asked> asked = server.TakeRequests();
        ASSERT_EQ(asked.size(), 3u);
        EXPECT_FALSE(asked[0].params.contains("userid"));
        EXPECT_EQ(asked[1]["values"], "first_boot+1,boot+1");
        EXPECT_EQ(asked[2].script, "appli.php");
        TovanBase::ConnectAsync("later.php", Bytes{1, 2});
        const Bytes record = first.Write();

        server.Once("login.php", Reply::Ok("210\n5000\n101\n7\n1\n\n12,0x1F,abc,"));
        SmallClient second(record);
        second.Start();
        asked = server.TakeRequests();
        EXPECT_EQ(asked.at(0)["userid"], "101");
        EXPECT_EQ(asked.at(1)["values"], "boot+1");
        EXPECT_EQ(asked.at(2).body, "\1\2");
        EXPECT_EQ(second.GetLatestVersion(), 210);
        EXPECT_LT(ClockTime::GetTime(), 10000);
        EXPECT_EQ(second.GetArgumentsNum(), 4);
        EXPECT_EQ(second.GetArgumentInt(0) + second.GetArgumentInt(1) + second.GetArgumentInt(2),
                  43);

        second.Restart();
        EXPECT_EQ(second.GetUserId(), "102");

        for (size_t length = 0; length < record.size(); ++length) {
            const SmallClient cut(Bytes(record.begin(), record.begin() + length));
            EXPECT_EQ(cut.record.size(), 78u) << length << " bytes: as without a record";
        }
    });
}

TEST(Client, AFailedLoginCountsByTheNetworkLevel) {
    OnWorker([](SubstituteServer& server) {
        server.Once("login.php", Reply::Refusal(ErrorCode::ERROR_DB_CONNECT));
        EXPECT_FALSE(SmallClient().ConnectLogin(false, false));

        SmallClient strict({}, TovanBase::NETLEVEL_HIGH);
        server.Once("login.php", Reply::Ok("209\n5000\n7\n8"));
        EXPECT_THROW(strict.Start(), IOException);
        EXPECT_FALSE(strict.CheckUserId()) << "nothing of half a reply";
        strict.Start();
        EXPECT_TRUE(strict.IsStart());
    });
}

TEST(Client, CountsThatCouldNotBeSentAreAddedToTheNewOnes) {
    OnWorker([](SubstituteServer& server) {
        SmallClient client;
        server.On("counter.php", [&client](const Asked&) {
            client.AccessCounter(TovanBase::ACCESSCOUNT_COMMON, "boot", 2, false);
            return Reply{.status = 500};
        });
        client.ConnectLogin(true, false);
        server.On("counter.php", Reply::Ok());
        client.ConnectAccessCounter();
        EXPECT_EQ(server.TakeRequests().back()["values"], "first_boot+1,boot+3");
    });
}

TEST(Client, ADeferredRequestThatFailsGoesBehindTheOthers) {
    OnWorker([](SubstituteServer& server) {
        SmallClient client;
        client.Start();
        server.TakeRequests();
        server.On("", Reply::Ok());
        auto run = [&] {
            client.ExecuteConnectTask();
            return server.TakeScripts();
        };
        for (const char* script : {"1.php", "2.php", "3.php"}) TovanBase::ConnectAsync(script, {});
        server.Once("2.php", {.status = 500});
        EXPECT_EQ(run(), "1.php 2.php");
        EXPECT_EQ(run(), "3.php 2.php");

        TovanBase::ConnectAsync("4.php", {});
        server.Once("4.php", Reply::Refusal(ErrorCode::ERROR_MAINTENANCE));
        server.On("4.php", Reply{.status = 500});
        for (int i = 0; i < 3; ++i) EXPECT_EQ(run(), "4.php") << "maintenance costs no attempt";
        EXPECT_EQ(run(), "") << "given up";
    });
}

TEST(Client, FramesGoOnWhenTheApplicationResumesDuringASlowRun) {
    OnWorker(
        [](SubstituteServer& server) {
            SmallClient client;
            client.Start();
            server.On("slow.php", Reply{.body = "OK", .delay = 1500});
            TovanBase::ConnectAsync("slow.php", {});
            const int before = IApplication::TotalFrames();
            client.ExecuteConnectTask();
            EXPECT_LT(before, 20);
            EXPECT_GT(IApplication::TotalFrames(), 21);
            JThread::Sleep(300);  // for the worker of the resume, which finds the queue empty
            EXPECT_EQ(std::ranges::count(server.TakeRequests(), "slow.php", &Asked::script), 1);
        },
        {"--real-clock"}, "20 pause 0\n");
}

TEST(Client, TheCurrencyIsReportedByTheDaysOfJapan) {
    OnWorker([](SubstituteServer& server) {
        SmallClient client;
        client.Start();
        const TovanBase::CoinChange log[] = {{0x69a44d68LL * 1000, 5}, {0x69a45b78LL * 1000, -3}};
        const std::string coinServer = std::exchange(ServerSettings::Get().coinServer, "");
        client.SendCoinLog(log, true);
        EXPECT_EQ(client.GetAsyncConnectNum(), 0)
            << "no server: nothing is queued or counts as reported";
        ServerSettings::Get().coinServer = coinServer;
        client.SendCoinLog(log, false);
        EXPECT_EQ(
            server.TakeRequests().back().body,
            std::string("\x69\xa4\x4d\x68\0\0\0\5\0\0\0\0\x69\xa4\x5b\x78\0\0\0\0\0\0\0\3", 24));
        client.SendCoinLog(log, false);
        EXPECT_EQ(server.TakeScripts(), "") << "once";
    });
}

TEST(AppList, ColumnsGoByTheirHeader) {
    auto list = [](const std::string& text) {
        OutputStream os;
        StreamUtil::WriteInt(os, 100);
        StreamUtil::WriteString(os, text);
        return AppList::Parse(os.ToByteArray());
    };
    const GameAppli app = list("0,2,10\n7,Game,net.example").apps.at(0);
    EXPECT_EQ(std::tie(app.Pid, app.Name, app.AndPkg, app.Language, app.AndDate),
              std::tuple(7, "Game", "net.example", std::nullopt, -1));
    for (const char* bad : {"0,50\n7,8", "0,2\n7", "0\nseven"}) EXPECT_THROW(list(bad), Exception);
}

}  // namespace
}  // namespace probe
