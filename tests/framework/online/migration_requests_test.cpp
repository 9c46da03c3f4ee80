// The requests that move a player's data, and those about language packs.
#include "framework/online/migration_requests.h"

#include "framework/online/lang_pack_requests.h"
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

}  // namespace
}  // namespace probe
