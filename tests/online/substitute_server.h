// Stands in for all servers of the online service, on the loopback address. It shares nothing with
// the program but the settings, and can refuse, delay, cut or garble any reply.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

/// A request as the server understands it.
struct Asked {
    std::string method, path, script;  // "POST", "/android/gm72/cgi/login.php", "login.php"
    std::string contentType;
    std::string query;                          // the hidden one, deciphered, but still encoded
    std::map<std::string, std::string> params;  // hidden and plain ones, and a form's; decoded
    std::string body;                           // without the mark
    size_t bytesArrived = 0;                    // with it

    std::string operator[](const std::string& name) const;  // "" for one that is missing
};

struct Reply {
    std::string body = {};
    int status = 200;
    std::string location = {};  // for a redirection
    int delay = 0;              // real ms
    bool silent = false;        // it never comes
    bool cut = false;           // the connection breaks in the middle of it

    static Reply Ok(const std::string& payload = {}) { return {"OK\n" + payload}; }
    static Reply OkParts(const std::vector<std::string>& parts);
    static Reply Refusal(int code, const std::string& message = {});
};

class SubstituteServer {
public:
    /// Runs on a thread of the server, but never beside another one.
    using Script = std::function<Reply(const Asked&)>;

    /// It knows login, time, version, counters, batches, push ids, the app list and the currency log. Any
    /// request whose digests are wrong is refused.
    SubstituteServer();
    /// Over TLS, with a certificate that it has signed itself, for the number of its address alone.
    struct Secure {};
    explicit SubstituteServer(Secure);
    ~SubstituteServer();

    std::string Url() const;                     // "http://127.0.0.1:port"
    const std::string& CertificateText() const;  // for clients that are to trust it
    std::string Settings() const;                // a "servers.txt" that leads every request here

    void On(const std::string& script, Script answer);  // "": whatever has no answer of its own
    void On(const std::string& script, const Reply& reply);
    /// The script's next request gets this, in place of its answer. Several wait in order.
    void Once(const std::string& script, const Reply& reply);
    /// Has the last word on every reply.
    void Garble(std::function<void(const Asked&, Reply&)> change);

    std::vector<Asked> TakeRequests();  // since the last time
    std::string TakeScripts();          // their names, joined with blanks
    int Waiting() const;                // clients who still hope for a silent reply

private:
    void Start();

    struct State;
    const std::unique_ptr<State> state_;
};
