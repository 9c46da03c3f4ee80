/*
 * Answers HTTP or HTTPS requests on the loopback address from a table of scripts, so that a client
 * can be tested without the real service. A request goes through Understand, which deciphers it,
 * then State::Answer, which records it and picks a reply, then State::Send, which delivers, delays
 * or breaks it. The constructor sets default answers and waits until the server runs; On, Once and
 * Garble change them later. State's mutex is held while a reply is chosen and released before it
 * is sent.
 */
#include "tests/online/substitute_server.h"

#include <httplib.h>
#include <nettle/base64.h>
#include <nettle/md5.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <atomic>
#include <deque>
#include <mutex>
#include <thread>
#include <utility>

#include "tests/online/wire.h"

// The server's library is not built for the thread sanitizer, which then misses the guards of its static locals.
extern "C" const char* __tsan_default_suppressions() { return "race:libcpp-httplib.so\n"; }

namespace {

using namespace std::chrono_literals;

// Settings hands this to the client. The bytes of query_key and body_mark must stay those of
// QUERY_KEY and BODY_MARK, or requests are deciphered wrongly and keep their mark.
constexpr char KEYS[] = "query_key = 01 02 03\nbody_mark = 4d 41 52 4b\napp_key = 04 05\n";
constexpr std::string_view QUERY_KEY = "\1\2\3", BODY_MARK = "MARK";
constexpr int WRONG_DIGEST = 3;
constexpr char NOW[] = "1767225600000";  // the new year of 2026

// MD5 in lower-case hex, always 32 characters: a byte 0xa7 becomes "a7".
std::string Digest(const std::string& text) {
    md5_ctx context;
    md5_init(&context);
    md5_update(&context, text.size(), reinterpret_cast<const uint8_t*>(text.data()));
    uint8_t digest[MD5_DIGEST_SIZE];
    md5_digest(&context, sizeof digest, digest);
    std::string hex;
    for (uint8_t byte : digest)
        hex += {"0123456789abcdef"[byte / 16], "0123456789abcdef"[byte % 16]};
    return hex;
}

// Undoes base64, then XORs with the key, which repeats every three bytes: "YGBg" decodes to 60 60
// 60, and 01 02 03 turn that into "abc".
std::string Decipher(const std::string& hidden) {
    std::string text(BASE64_DECODE_LENGTH(hidden.size()), '\0');
    size_t length = 0;
    base64_decode_ctx context;
    base64_decode_init(&context);
    base64_decode_update(&context, &length, reinterpret_cast<uint8_t*>(text.data()), hidden.size(),
                         hidden.data());
    text.resize(length);
    for (size_t i = 0; i < length; ++i) text[i] ^= QUERY_KEY[i % QUERY_KEY.size()];
    return text;
}

Asked Understand(const httplib::Request& request) {
    Asked asked;
    asked.method = request.method;
    asked.path = request.path;
    asked.script = request.path.substr(request.path.rfind('/') + 1);
    asked.contentType = request.get_header_value("Content-Type");
    asked.query = Decipher(request.get_param_value("_1"));
    httplib::Params hidden;
    httplib::detail::parse_query_text(asked.query, hidden);
    // insert() keeps what is already there, so a hidden parameter wins over a plain one of the
    // same name.
    asked.params.insert(hidden.begin(), hidden.end());
    asked.params.insert(request.params.begin(), request.params.end());
    asked.body = request.body;
    // Counted before the mark goes: "abcMARK" gives 7 here and a body of "abc".
    asked.bytesArrived = request.body.size();
    if (asked.body.ends_with(BODY_MARK)) asked.body.resize(asked.body.size() - BODY_MARK.size());
    return asked;
}

// A request without _1 passes unchecked. Otherwise _2 must be the digest of _1 as sent, still
// enciphered, and for anything but GET, _3 that of the body without its mark.
bool IsIntact(const Asked& asked) {
    if (asked["_1"].empty()) return true;
    return asked["_2"] == Digest(asked["_1"]) &&
           (asked.method == "GET" || asked["_3"] == Digest(asked.body));
}

// What a server over TLS shows: one hour long, it speaks for 127.0.0.1 alone, and nobody else has signed it.
struct Certificate {
    std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key{EVP_EC_gen("P-256"), EVP_PKEY_free};
    std::unique_ptr<X509, decltype(&X509_free)> paper{X509_new(), X509_free};
    std::string text;

    Certificate() {
        X509_set_version(paper.get(), X509_VERSION_3);
        X509_gmtime_adj(X509_getm_notBefore(paper.get()), -60);
        X509_gmtime_adj(X509_getm_notAfter(paper.get()), 3600);
        X509_set_pubkey(paper.get(), key.get());
        X509_NAME* name = X509_get_subject_name(paper.get());
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC,
                                   reinterpret_cast<const uint8_t*>("substitute"), -1, -1, 0);
        // The issuer is the subject itself, as for any self-signed certificate. `name` belongs to
        // `paper` and isn't freed here.
        X509_set_issuer_name(paper.get(), name);
        const std::unique_ptr<X509_EXTENSION, decltype(&X509_EXTENSION_free)> address(
            X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "IP:127.0.0.1"),
            X509_EXTENSION_free);
        X509_add_ext(paper.get(), address.get(), -1);
        // Signs last, as the signature covers all that was set above.
        X509_sign(paper.get(), key.get(), EVP_sha256());
        const std::unique_ptr<BIO, decltype(&BIO_free)> out(BIO_new(BIO_s_mem()), BIO_free);
        PEM_write_bio_X509(out.get(), paper.get());
        char* data = nullptr;
        const long size = BIO_get_mem_data(out.get(), &data);
        text.assign(data, static_cast<size_t>(size));
    }
};

}  // namespace

std::string Asked::operator[](const std::string& name) const {
    const auto found = params.find(name);
    return found == params.end() ? "" : found->second;
}

// Each part follows its length in four bytes: {"ab"} gives "OK\n", 00 00 00 02, "ab".
Reply Reply::OkParts(const std::vector<std::string>& parts) {
    Reply reply = Ok();
    for (const std::string& part : parts) reply.body += wire::Block(part);
    return reply;
}

// The status stays 200 and only the body tells of the refusal: code 3 without a message gives
// "NG\n3\n".
Reply Reply::Refusal(int code, const std::string& message) {
    return {"NG\n" + std::to_string(code) + "\n" + message};
}

// Stays at one address on the heap, as the handlers and the listening thread keep references to
// it.
struct SubstituteServer::State {
    std::string certificate;  // empty: plain
    std::unique_ptr<httplib::Server> server;
    int port = 0;
    std::thread listening;
    std::atomic<bool> ending = false;
    std::atomic<int> waiting = 0;

    // Guards the four members below. Scripts and garble run while it is held, so they must not
    // call On, Once, Garble or TakeRequests, which would lock it again.
    std::mutex lock;
    std::map<std::string, Script> scripts;
    std::map<std::string, std::deque<Reply>> once;
    std::function<void(const Asked&, Reply&)> garble;
    std::vector<Asked> requests;

    // The first match decides: a wrong digest, a reply queued by Once, the script's own answer,
    // the one for "", and at last 404. A refused request leaves the queue as it was.
    Reply Answer(const Asked& asked) {
        const std::lock_guard guard(lock);
        requests.push_back(asked);
        Reply reply{.status = 404};
        if (!IsIntact(asked)) {
            reply = Reply::Refusal(WRONG_DIGEST);
        } else if (std::deque<Reply>& next = once[asked.script]; !next.empty()) {
            reply = next.front();
            next.pop_front();
        } else if (scripts.contains(asked.script) || scripts.contains("")) {
            reply = scripts[scripts.contains(asked.script) ? asked.script : ""](asked);
        }
        if (garble) garble(asked, reply);
        return reply;
    }

    /// Runs the requests of a batch, which don't count as arrived.
    Reply Batch(const Asked& batch) {
        // The body holds a count, then for each request a block with its URL and one with its
        // body. Answer holds the lock by now, so this must not call it for them.
        wire::Reader in(batch.body);
        std::vector<std::string> replies;
        for (int left = in.Int(); left > 0; --left) {
            const std::string url = in.Block().value();
            // A length of -1 means no body and makes it a GET; an empty block is still a POST.
            const std::optional<std::string> body = in.Block();
            httplib::Request request;
            request.method = body ? "POST" : "GET";
            request.path = url.substr(0, url.find('?'));
            request.body = body.value_or("");
            httplib::detail::parse_query_text(url.substr(url.find('?') + 1), request.params);
            const Asked asked = Understand(request);
            // Neither Once nor the answer for "" applies inside a batch. An unknown script adds an
            // empty part, which keeps replies in step with requests.
            const auto script = scripts.find(asked.script);
            replies.push_back(script == scripts.end() ? "" : script->second(asked).body);
        }
        return Reply::OkParts(replies);
    }

    void Send(const Reply& reply, httplib::Response& response) {
        constexpr char TYPE[] = "application/octet-stream";
        std::this_thread::sleep_for(reply.delay * 1ms);
        response.status = reply.status;
        if (!reply.location.empty()) response.set_header("Location", reply.location);
        if (!reply.silent && !reply.cut) return response.set_content(reply.body, TYPE);
        // Promises one byte too many, so that even an empty body is unfinished when the provider
        // gives up. Of 10 bytes, 11 are promised and a cut sends 5. The provider runs after Send
        // has returned, hence its copy of the reply.
        response.set_content_provider(reply.body.size() + 1, TYPE,
                                      [this, reply](size_t, size_t, httplib::DataSink& sink) {
                                          if (reply.cut)
                                              sink.write(reply.body.data(), reply.body.size() / 2);
                                          waiting += reply.silent;
                                          // Ends when the client hangs up or the destructor sets
                                          // `ending`.
                                          while (reply.silent && !ending && sink.is_writable())
                                              std::this_thread::sleep_for(5ms);
                                          waiting -= reply.silent;
                                          return false;
                                      });
    }
};

SubstituteServer::SubstituteServer() : state_(std::make_unique<State>()) {
    state_->server = std::make_unique<httplib::Server>();
    Start();
}

SubstituteServer::SubstituteServer(Secure) : state_(std::make_unique<State>()) {
    const Certificate own;
    state_->certificate = own.text;
    state_->server = std::make_unique<httplib::SSLServer>(own.paper.get(), own.key.get());
    Start();
}

void SubstituteServer::Start() {
    // Without a userid the counter gives 101, 102 and so on. It lives in the stored script and
    // needs no atomic, as scripts run under the lock.
    On("login.php", [users = 100](const Asked& asked) mutable {
        const std::string id = asked["userid"].empty() ? std::to_string(++users) : asked["userid"];
        return Reply::Ok(asked["ver"] + "\n" + NOW + "\n" + id + "\n123456" + id + "\n1");
    });
    On("time.php", Reply::Ok(NOW));
    On("version.php", [](const Asked& asked) { return Reply::Ok(asked["ver"]); });
    for (const char* script :
         {"counter.php", "user_counter.php", "notification.php", "appli.php", "coin.php"}) {
        On(script, Reply::Ok());
    }

    State& state = *state_;
    On("batch.php", [&state](const Asked& asked) { return state.Batch(asked); });
    const auto serve = [&state](const httplib::Request& request, httplib::Response& response) {
        state.Send(state.Answer(Understand(request)), response);
    };
    // One request per connection, so that no idle client keeps a thread of the server.
    state.server->Get(".*", serve).Post(".*", serve).set_keep_alive_max_count(1);
    // Bound before the thread starts, so that the port is known and a failure can throw while
    // there is nothing to join.
    state.port = state.server->bind_to_any_port("127.0.0.1");
    if (state.port < 0) throw std::runtime_error("no port for the substitute server");
    state.listening = std::thread([&state] { state.server->listen_after_bind(); });
    while (!state.server->is_running()) std::this_thread::yield();
}

SubstituteServer::~SubstituteServer() {
    // Must come first: a silent reply waits for this flag, and join() would wait for that reply.
    state_->ending = true;
    state_->server->stop();
    state_->listening.join();
}

std::string SubstituteServer::Url() const {
    return (state_->certificate.empty() ? "http" : "https") + std::string("://127.0.0.1:") +
           std::to_string(state_->port);
}

const std::string& SubstituteServer::CertificateText() const { return state_->certificate; }

std::string SubstituteServer::Settings() const {
    std::string text = KEYS;
    for (const char* name :
         {"public_host", "develop_host", "common_server", "develop_common_server", "coin_server",
          "account_server", "key_server", "support_host", "news_server", "backup_server"}) {
        text += std::string(name) + " = " + Url() + "/\n";
    }
    return text;
}

// Replaces an earlier answer, be it a default from Start.
void SubstituteServer::On(const std::string& script, Script answer) {
    const std::lock_guard guard(state_->lock);
    state_->scripts[script] = std::move(answer);
}

void SubstituteServer::On(const std::string& script, const Reply& reply) {
    On(script, Script([reply](const Asked&) { return reply; }));
}

// Goes by the exact name; "" is no fallback here.
void SubstituteServer::Once(const std::string& script, const Reply& reply) {
    const std::lock_guard guard(state_->lock);
    state_->once[script].push_back(reply);
}

void SubstituteServer::Garble(std::function<void(const Asked&, Reply&)> change) {
    const std::lock_guard guard(state_->lock);
    state_->garble = std::move(change);
}

std::vector<Asked> SubstituteServer::TakeRequests() {
    const std::lock_guard guard(state_->lock);
    return std::exchange(state_->requests, {});
}

// In order of arrival, as in "login.php time.php". It empties the list for TakeRequests too, and a
// batch counts as one name.
std::string SubstituteServer::TakeScripts() {
    std::string names;
    for (const Asked& asked : TakeRequests()) names += (names.empty() ? "" : " ") + asked.script;
    return names;
}

int SubstituteServer::Waiting() const { return state_->waiting; }
