// Requests and their replies, good and bad.
#include "framework/online/http/http.h"

#include "framework/core/java/string_ex.h"
#include "framework/core/string_util.h"
#include "tests/framework/online/on_worker.h"

namespace probe {
namespace {

int64_t Now() { return host::get().clock->steady(); }

/// Its parts in brackets, or the error code, the exception and the text for the player.
std::string Outcome(const std::string& url, bool split) {
    try {
        std::string told;
        for (const Bytes& part : Http::Connect(url, {}, true, split)) {
            told += "[" + StringUtil::GetString(part) + "]";
        }
        return told;
    } catch (const RefusalException&) {
        return std::to_string(Http::GetErrorCode()) + " " + Http::GetErrorText();
    } catch (const IOException& error) {
        return std::to_string(Http::GetErrorCode()) + " " + error.Message();
    }
}

TEST(Http, Replies) {
    OnWorker([](SubstituteServer& server) {
        using namespace std::string_literals;
        const struct {
            Reply reply;
            bool split;
            std::string outcome;
        } cases[] = {
            {{"OK"}, false, "[]"},
            {{"OK\n"}, true, ""},
            {{"OK\nabc"}, false, "[abc]"},
            {Reply::OkParts({"a", "", "bc"}), true, "[a][][bc]"},
            {{"NG\n101\na|b"}, false, "101 a\nb"},
            {{"NG\noops"}, false, "-98 oops"},
            {{"NG\n" + std::string(5000, 'a')}, false, "-98 " + std::string(1000, 'a')},
            {{"NG\n<b>\nno"}, false, "-98 (b) no"},
            {{"O"}, false, "-98 response 1 bytes"},
            {{"OK\n\0\0\0\3ab"s}, true, "-98 request[3] read[2]"},
            {{"OK\n\xFF\xFF\xFF\xFF"}, true, "-98 a part without a length"},
            {{.body = "OK", .status = 500}, false, "-98 HTTP 500"},
        };
        for (const auto& c : cases) {
            server.Once("a.php", c.reply);
            EXPECT_EQ(Outcome(server.Url() + "/a.php", c.split), c.outcome);
        }
        EXPECT_EQ(IApplication::RunOnUiThread([] { return Http::GetErrorCode(); }, true), -98)
            << "the main thread reads the last request's";
        EXPECT_EQ(Http::PopErrorUrl(), server.Url() + "/a.php?_ts=20260101090000");
        EXPECT_EQ(Http::GetErrorUrl(), "");

        server.Once("a.php", {.silent = true});
        const int64_t begin = Now();
        EXPECT_EQ(Outcome(server.Url() + "/a.php", false), "-98 timeout");
        EXPECT_EQ((Now() - begin) / 1000, 60);
    });
}

TEST(Http, LogsShowNoSecretsOfAnAddress) {
    for (const char* url :
         {"https://name:p&w@example.org/a@b.csv?key=1", "https://example.org/a@b.csv"})
        EXPECT_EQ(Http::WithoutQuery(url), "https://example.org/a@b.csv");
}

TEST(Http, ThePlayerMayTryAgain) {
    OnWorker(
        [](SubstituteServer& server) {
            Http::IsRetryEnable = true;
            server.Once("a.php", {.body = "OK\nabc", .cut = true});
            server.Once("a.php", Reply::Ok("abc"));
            EXPECT_EQ(Outcome(server.Url() + "/a.php", false), "[abc]");
            EXPECT_EQ(Outcome(server.Url() + "/a.php", false), "-98 HTTP 404") << "he gave up";
            server.Once("a.php", Reply::Refusal(1, "no"));
            EXPECT_EQ(Outcome(server.Url() + "/a.php", false), "1 no") << "nobody is asked";
        },
        {}, "1 answer 4\n1 answer 8\n");
}

TEST(Http, AWaitingRequestCanBeInterrupted) {
    OnWorker(
        [](SubstituteServer& server) {
            server.On("a.php", Reply{.silent = true});
            JThread([&server] {
                while (server.Waiting() == 0) JThread::Sleep(5);
                Http::Interrupt();
            }).Start();
            EXPECT_EQ(Outcome(server.Url() + "/a.php", false), "-98 interrupted");
        },
        {"--real-clock"});
}

// With the thread sanitizer this is the search for races.
TEST(Http, EveryWorkerGetsItsOwnReplies) {
    constexpr int WORKERS = 8, EACH = 125;
    OnWorker(
        [](SubstituteServer& server) {
            server.On("echo.php", [](const Asked& asked) {
                const int n = std::stoi(asked["n"]);
                if (n % 3 != 0) return Reply::Ok(asked["n"]);
                return n % 2 ? Reply::Refusal(1, asked["n"])
                             : Reply{.body = "OK\nhalf", .cut = true};
            });
            SmallClient client;
            std::atomic<int> right = 0, ended = 0;
            for (int worker = 0; worker < WORKERS; ++worker) {
                JThread([&, worker] {
                    for (int n = worker * EACH; n < (worker + 1) * EACH; ++n) {
                        const std::string own = std::to_string(n);
                        try {
                            right +=
                                TovanBase::Connect("echo.php?n=" + own) == StringEx::GetBytes(own);
                        } catch (const Exception&) {
                            right += n % 3 == 0 && (n % 2 == 0 || Http::GetErrorText() == own);
                        }
                    }
                    ++ended;
                }).Start();
            }
            while (ended < WORKERS) JThread::Sleep(10);
            EXPECT_EQ(right, WORKERS * EACH);
            EXPECT_EQ(std::ranges::count(server.TakeRequests(), "echo.php", &Asked::script),
                      WORKERS * EACH);
        },
        {"--real-clock"});
}

}  // namespace
}  // namespace probe
