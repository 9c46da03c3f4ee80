#include "host/desktop/web.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <thread>

#include "tests/test_host.h"

namespace {

using namespace host;

// A server on the loopback address that answers by path and repeats what it was sent.
class Server {
public:
    Server() : socket_(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        if (bind(socket_, reinterpret_cast<sockaddr*>(&address), size) != 0 ||
            listen(socket_, 16) != 0)
            throw std::runtime_error("no port");
        getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
        thread_ = std::thread([this] {
            for (int client; (client = accept(socket_, nullptr, nullptr)) >= 0; close(client))
                serve(client);
        });
    }
    ~Server() {
        shutdown(socket_, SHUT_RDWR);
        thread_.join();
        close(socket_);
    }

    std::string url;
    std::atomic<int> asked = 0;

private:
    void serve(int client) {
        std::string request;
        size_t body = std::string::npos;
        for (char part[4096];
             body == std::string::npos || request.size() < body + length(request);) {
            ssize_t got = recv(client, part, sizeof part, 0);
            if (got <= 0) return;
            request.append(part, size_t(got));
            body = request.find("\r\n\r\n");
            if (body != std::string::npos) body += 4;
        }
        ++asked;
        std::string path = request.substr(request.find(' ') + 1);
        path.resize(path.find(' '));
        if (path == "/silent") {
            char end;
            while (recv(client, &end, 1, 0) > 0) {}
            return;
        }
        std::string status = path == "/gone" ? "404 Gone" : "200 OK", more, answer;
        if (path.starts_with("/round")) status = "302 On", more = "Location: " + path + "x\r\n";
        size_t type = request.find("Content-Type: ");
        if (type != std::string::npos)
            answer = request.substr(type + 14, request.find('\r', type) - type - 14) + " ";
        answer += request.substr(0, request.find(' ')) + " " + request.substr(body);
        std::string all = "HTTP/1.1 " + status + "\r\n" + more +
                          "Connection: close\r\nContent-Length: " + std::to_string(answer.size()) +
                          "\r\n\r\n" + answer;
        send(client, all.data(), all.size(), MSG_NOSIGNAL);
    }
    static size_t length(const std::string& request) {
        size_t at = request.find("Content-Length: ");
        return at == std::string::npos ? 0 : std::stoul(request.substr(at + 16));
    }

    int socket_;
    std::thread thread_;
};

TEST(Web, AnswersAtTheFirstLook) {
    TestHost host;
    Server server;
    WebClient web(*get().clock, true, true);
    struct Case {
        std::unique_ptr<Request> request;
        std::string error, reply;
    };
    Case cases[] = {
        {web.get(server.url + "/a?key=secret"), "", "GET "},
        {web.post(server.url + "/b", Bytes{'x', 0, 'y'}),
         "",
         {"application/octet-stream POST x\0y", 33}},
        {web.post(server.url + "/c", Fields{{"a b", "1&2"}, {"name", "村"}}), "",
         "application/x-www-form-urlencoded POST a%20b=1%262&name=%E6%9D%91"},
        {web.get(server.url + "/gone"), "HTTP 404", "GET "},
        {web.get(server.url + "/round"), "Number of redirects hit maximum amount", ""},
        {web.get("http://127.0.0.1:1/"), "Couldn't connect to server", ""},
        {web.get("/cgi/list"), "no server", ""},
        {web.get(""), "no server", ""},
        {web.get("http:///list"), "no server", ""},
        {web.get("file:///etc/passwd"), "no server", ""},
        {web.get("ftp://127.0.0.1/"), "not a web address", ""},
    };
    for (Case& c : cases) {
        ASSERT_TRUE(c.request->done());
        EXPECT_EQ(c.request->error(), c.error);
        Bytes reply = c.request->reply();
        EXPECT_EQ(std::string(reply.begin(), reply.end()), c.reply);
    }
    EXPECT_EQ(host.lines.at(0), "web GET " + server.url + "/a 200");  // without the key
}

TEST(Web, LateRepliesNeverCome) {
    TestHost host;
    Server server;
    WebClient web(*get().clock, true, true);
    auto request = web.get(server.url + "/silent");
    EXPECT_FALSE(request->done());
    EXPECT_FALSE(request->done());
    EXPECT_EQ(host.lines.at(0), "web GET " + server.url + "/silent no reply");
}

TEST(Web, ACancelledRequestLetsGoOfItsServer) {
    TestHost host(true);
    Server server;
    WebClient web(*get().clock, true, false);
    auto silent = web.get(server.url + "/silent");
    while (!server.asked) get().clock->sleep(5);
    EXPECT_FALSE(silent->done());
    silent = nullptr;  // the server serves one at a time: only now is the next one answered
    auto next = web.get(server.url + "/next");
    for (int i = 0; i < 400 && !next->done(); ++i) get().clock->sleep(5);
    EXPECT_TRUE(next->done());
    EXPECT_EQ(next->error(), "");
}

TEST(Web, BrowsesWebAddressesOnly) {
    TestHost host;
    WebClient web(*get().clock, true, true);
    EXPECT_TRUE(web.browse("https://example.org/a?b=c"));
    for (Str wrong : {"file:///etc/passwd", "--help", "javascript:alert(1)", "https://", ""})
        EXPECT_FALSE(web.browse(wrong)) << wrong;
}

}  // namespace
