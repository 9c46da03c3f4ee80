/*
 * Checks a WebClient against servers that run inside the test, so what was asked and what came
 * back can both be compared. Each test makes its TestHost first, because the client takes its
 * clock from get(). The host also collects the log lines that some tests read back. Requests are
 * then judged through done(), error() and reply(), and on the server's side through the scripts it
 * was asked for and the number of requests it still holds open.
 */
#include "host/desktop/web.h"

#include <gtest/gtest.h>

#include "host/desktop/curl.h"
#include "tests/online/substitute_server.h"
#include "tests/test_host.h"

namespace {

using namespace host;

// Answers by path, and repeats what it was sent.
struct Server : SubstituteServer {
    Server() {
        On("silent", Reply{.silent = true});
        On("", [](const Asked& asked) {
            const std::string type = asked.contentType.empty() ? "" : asked.contentType + " ";
            Reply reply{type + asked.method + " " + asked.body};
            if (asked.path == "/gone") reply.status = 404;
            // The target is one letter longer each time, /roundx, then /roundxx, and still begins
            // with "/round". So the redirects never end by themselves, and the client's own limit
            // has to stop them.
            if (asked.path.starts_with("/round"))
                reply = {.status = 302, .location = asked.path + "x"};
            return reply;
        });
    }
    const std::string url = Url();
};

TEST(Web, AnswersAtTheFirstLook) {
    TestHost host;
    Server server;
    WebClient web(*get().clock, true, true);
    struct Case {
        std::unique_ptr<Request> request;
        std::string error, reply;
    };
    const Curl& curl = Curl::get();  // whose words differ from one release to the next
    // The length 33 is given because the zero byte would otherwise end the literal: 24 for the
    // type, 1 blank, 4 for POST, 1 blank and 3 for the body. In the form, the blank, the & and the
    // three UTF-8 bytes of 村 are escaped, while the & between the fields and the = stay as they
    // are. A 404 is an error, yet its body is kept as the reply.
    Case cases[] = {
        {web.get(server.url + "/a?key=secret"), "", "GET "},
        {web.post(server.url + "/b", Bytes{'x', 0, 'y'}),
         "",
         {"application/octet-stream POST x\0y", 33}},
        {web.post(server.url + "/c", Fields{{"a b", "1&2"}, {"name", "村"}}), "",
         "application/x-www-form-urlencoded POST a%20b=1%262&name=%E6%9D%91"},
        {web.get(server.url + "/gone"), "HTTP 404", "GET "},
        {web.get(server.url + "/round"), curl.easy_strerror(CURLE_TOO_MANY_REDIRECTS), ""},
        {web.get("http://127.0.0.1:1/"), curl.easy_strerror(CURLE_COULDNT_CONNECT), ""},
        {web.get("/cgi/list"), "no server", ""},
        {web.get(""), "no server", ""},
        {web.get("http:///list"), "no server", ""},
        {web.get("file:///etc/passwd"), "no server", ""},
        {web.get("ftp://127.0.0.1/"), "not a web address", ""},
    };
    for (Case& c : cases) {
        ASSERT_TRUE(c.request->done());
        EXPECT_EQ(c.request->error(), c.error);
        // The string is built from both ends of the bytes, so a zero inside the reply is compared
        // too.
        Bytes reply = c.request->reply();
        EXPECT_EQ(std::string(reply.begin(), reply.end()), c.reply);
    }
    EXPECT_EQ(host.lines.at(0), "web GET " + server.url + "/a 200");  // without the key
}

// What goes to a secure server may be a whole saved game, and may name its player.
TEST(Web, OnlyTheRightServerGetsWhatIsMeantForIt) {
    TestHost host;
    Server plain;
    SubstituteServer secure{SubstituteServer::Secure()};
    // The file has to exist before the friendly client below is given its path. The stranger gets
    // no such file and so has no reason to accept this certificate.
    writeFile(host.folder / "authority.pem",
              Bytes(secure.CertificateText().begin(), secure.CertificateText().end()));
    // The colon stays in, so that ":5000" can be put straight after another host name. That
    // reaches the same server under a name for which its certificate doesn't stand.
    const std::string port = secure.Url().substr(secure.Url().rfind(':'));
    secure.On("", Reply{"kept"});
    // Status 307 keeps the method and the body, so the posted data would travel on to the new
    // address. With 302 a client may turn the request into a GET, and the test would show less.
    secure.On("moved", Reply{.status = 307, .location = "/here"});
    secure.On("clear", Reply{.status = 307, .location = plain.url + "/here"});
    plain.On("secure", Reply{.status = 307, .location = secure.Url() + "/here"});

    WebClient stranger(*get().clock, true, true);
    WebClient friendly(*get().clock, true, true, host.folder / "authority.pem");
    const std::string WRONG = Curl::get().easy_strerror(CURLE_PEER_FAILED_VERIFICATION);
    const std::string CLEAR = Curl::get().easy_strerror(CURLE_UNSUPPORTED_PROTOCOL);
    const struct {
        WebClient& web;
        std::string url, error, asked;  // what the secure server was asked for
    } cases[] = {
        {stranger, secure.Url() + "/a", WRONG, ""},                // anybody can sign for himself
        {friendly, "https://localhost" + port + "/a", WRONG, ""},  // it is somebody else's
        {friendly, secure.Url() + "/a", "", "a"},
        {friendly, secure.Url() + "/moved", "", "moved here"},
        {friendly, plain.url + "/secure", "", "here"},
        {friendly, secure.Url() + "/clear", CLEAR, "clear"},
    };
    for (const auto& c : cases) {
        plain.TakeRequests();
        auto request = c.web.post(c.url + "?key=secret", Bytes{'x'});
        ASSERT_TRUE(request->done());
        EXPECT_EQ(request->error(), c.error) << c.url;
        EXPECT_EQ(secure.TakeScripts(), c.asked) << c.url;
        // Only the case that starts at the plain server may leave a trace there. For "/clear" the
        // empty text shows that the redirect from https to http was not followed.
        EXPECT_EQ(plain.TakeScripts(), c.url.starts_with("https") ? "" : "secure") << c.url;
    }
}

TEST(Web, LateRepliesNeverCome) {
    TestHost host;
    Server server;
    WebClient web(*get().clock, true, true);
    auto request = web.get(server.url + "/silent");
    EXPECT_FALSE(request->done());
    // The second look makes sure that the first one hasn't turned the missing reply into a
    // finished request.
    EXPECT_FALSE(request->done());
    EXPECT_EQ(host.lines.at(0), "web GET " + server.url + "/silent no reply");
}

TEST(Web, ACancelledRequestLetsGoOfItsServer) {
    TestHost host(true);
    Server server;
    WebClient web(*get().clock, true, false);
    // The last flag is false here, unlike in the other tests, as the request has to be still under
    // way when it is dropped. The loop below goes on until the server holds it.
    auto silent = web.get(server.url + "/silent");
    while (server.Waiting() == 0) get().clock->sleep(5);
    EXPECT_FALSE(silent->done());
    // This destroys the request, since the pointer is its only owner.
    silent = nullptr;
    // The server may notice the closed connection a little later, so it gets up to 400 naps before
    // the count is judged.
    for (int i = 0; i < 400 && server.Waiting() > 0; ++i) get().clock->sleep(5);
    EXPECT_EQ(server.Waiting(), 0);
}

TEST(Web, BrowsesWebAddressesOnly) {
    TestHost host;
    WebClient web(*get().clock, true, true);
    EXPECT_TRUE(web.browse("https://example.org/a?b=c"));
    // Other schemes, a word that looks like an option, an address without a host and an empty one
    // must all be refused.
    for (Str wrong : {"file:///etc/passwd", "--help", "javascript:alert(1)", "https://", ""})
        EXPECT_FALSE(web.browse(wrong)) << wrong;
}

}  // namespace
