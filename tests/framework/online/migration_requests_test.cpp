// The requests that move a player's data to another device or to the support, and those about language packs.
#include "framework/online/migration_requests.h"

#include "framework/online/lang_pack_requests.h"
#include "framework/online/support.h"
#include "tests/framework/online/on_worker.h"

namespace probe {
namespace {

using namespace migration_requests;

TEST(MigrationRequests, OnlyAPositiveNumberIsATimeAndOnlyPackedDataExpands) {
    OnWorker([](SubstituteServer& server) {
        SmallClient client;
        const std::pair<const char*, int64_t> checks[] = {
            {"0", -1}, {"-5", -1}, {"abc", -1}, {"12", 12}};
        for (const auto& [reply, time] : checks) {
            server.On("migration.php", Reply::Ok(reply));
            EXPECT_EQ(ConnectMigrationCheck("code", 7), time) << reply;
        }
        server.On("migration.php", Reply::Ok("ZIP"));
        EXPECT_EQ(ConnectMigrationRead("code"), (Bytes{'Z', 'I', 'P'}));
        EXPECT_ANY_THROW(ConnectMigrationState("code"));

        const Bytes data(5000, 7), packed = Backup::Compress(data, true);
        EXPECT_LT(packed.size(), data.size());
        server.On("migration.php", Reply::Ok({packed.begin(), packed.end()}));
        EXPECT_EQ(ConnectMigrationRead("code"), data);
    });
}

TEST(LangPackRequests, OnlyAOneAsksForTheTemplate) {
    OnWorker([](SubstituteServer& server) {
        SmallClient client;
        for (const std::string reply : {"0", "1", "2"}) {
            server.On("langpack.php", Reply::Ok(reply));
            EXPECT_EQ(lang_pack_requests::ConnectLangPackCheck("a.csv", 209, -3), reply == "1");
        }
        lang_pack_requests::ConnectLangPackSet("a.csv", 209, -3, "text");
        const Asked sent = server.TakeRequests().back();
        EXPECT_EQ(sent["mode"] + sent["file"] + sent["hash"] + sent.body, "seta.csv-3text");
    });
}

TEST(SupportRequests, AFileGoesInMebibytesAndIsDeletedOnlyWhenItHasComeWhole) {
    OnWorker([](SubstituteServer& server) {
        constexpr size_t MIB = 1 << 20;
        server.On("save.php", Reply::Ok());
        Progress progress;
        support::SpOut(progress, Bytes(MIB, 1), "\t\n", "", nullptr);
        EXPECT_EQ(progress.Value, 100);
        std::vector<Asked> sent = server.TakeRequests();
        ASSERT_EQ(sent.size(), 2u);
        EXPECT_TRUE(sent[1]["name"].ends_with(")"));

        // The report names the script that has failed, and nothing of its query.
        EXPECT_ANY_THROW(support::SConnect(server.Url(), "gone.php?secret=a.b", {}));
        EXPECT_EQ(server.TakeRequests().at(0)["ver"], "100");
        const ConnectionException error("lost");
        support::SpOut(Bytes(MIB + 1, 1), " my&own ", "note", &error);
        sent = server.TakeRequests();
        ASSERT_EQ(sent.size(), 3u);
        EXPECT_TRUE(sent[0].body.ends_with("\nnote\nerror=gone,-98\nConnectionException: lost,-1"));
        EXPECT_TRUE(sent[2]["name"].ends_with(") my&own"));
        EXPECT_EQ(sent[2]["err"] + sent[2]["index"] + sent[2].body, "11\1");

        const auto fetch = [&](const std::vector<std::string>& replies) {
            for (const std::string& reply : replies) server.Once("save.php", {reply});
            return support::SpIn("code").size();
        };
        const std::string size = std::to_string(MIB + 2), chunk(MIB, 'x');
        EXPECT_THROW(fetch({size, chunk, "x"}), IOException);
        EXPECT_EQ(fetch({"NG\n-200"}), 0u);
        for (const Asked& asked : server.TakeRequests()) EXPECT_EQ(asked["delete"], "");
        EXPECT_EQ(fetch({size, chunk, "xx"}), MIB + 2);
        EXPECT_EQ(server.TakeRequests().back()["delete"], "code.bin");
    });
}

}  // namespace
}  // namespace probe
