/*
 * Runs HTTP requests on one background thread, which drives libcurl's multi interface, and gives
 * the caller a ticket to ask for the result. Ticket and thread share a job: its mutex guards the
 * outcome, and an atomic flag carries a cancellation to the thread. A request with a bad address
 * is finished at once with an error, any other is queued, becomes a transfer and ends by marking
 * its job done and waking the clock. While the thread runs, others touch the multi handle only to
 * wake it. The client also tells whether a network interface is up and opens pages in a separate
 * process.
 */
#include "host/desktop/web.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <spawn.h>
#include <sys/wait.h>

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <map>
#include <mutex>
#include <thread>

#include "host/desktop/curl.h"
#include "host/desktop/report.h"

extern char** environ;

namespace host {

namespace {

// In bytes, 67108864. It is checked for each piece that arrives, so a longer reply is cut off
// early instead of filling the memory.
constexpr size_t LARGEST_REPLY = 64 << 20;
constexpr long MOST_REDIRECTS = 5;
constexpr auto LONGEST_LOOK = std::chrono::seconds(2);  // of a headless run, in real time

// As it stands after construction, it means an address that couldn't be read: start() and browse()
// both refuse it.
struct Address {
    bool web = false;  // http or https
    bool secure = false;
    std::string server;  // empty: none
    std::string shown;   // for the log: without name, password and query
};

Address parse(Str url) {
    Address address;
    std::string text(url);
    const Curl& curl = Curl::get();
    std::unique_ptr<CURLU, decltype(curl.url_cleanup)> parts(curl.url(), curl.url_cleanup);
    if (curl.url_set(parts.get(), CURLUPART_URL, text.c_str(), 0) != CURLUE_OK) return address;
    // curl allocates each part, so it is copied and given back. A part that is absent leaves null
    // and becomes an empty string.
    auto part = [&](CURLUPart which) {
        char* value = nullptr;
        curl.url_get(parts.get(), which, &value, 0);
        std::string copy = value ? value : "";
        curl.free(value);
        return copy;
    };
    std::string scheme = part(CURLUPART_SCHEME), port = part(CURLUPART_PORT);
    address.secure = scheme == "https";
    address.web = scheme == "http" || address.secure;
    // curl tolerates a third slash and would take the first piece of the path for the server. Here
    // such an address has no server.
    if (!text.starts_with(scheme + ":///")) address.server = part(CURLUPART_HOST);
    address.shown =
        scheme + "://" + address.server + (port.empty() ? "" : ":" + port) + part(CURLUPART_PATH);
    return address;
}

}  // namespace

// What stands above `cancelled` is filled in before the job is queued and only read from then on,
// so it needs no lock.
struct WebClient::Job {
    std::string method = "GET", url, type, authorities;
    Address address;
    Bytes body;
    std::chrono::steady_clock::time_point begun = std::chrono::steady_clock::now();

    std::atomic<bool> cancelled = false;
    std::mutex mutex;  // for what follows
    std::condition_variable answered;
    bool done = false;
    long status = 0;
    std::string error;
    Bytes reply;

    // An empty reason means success. Error and `done` change under one lock, so whoever sees
    // `done` also sees the right error.
    void finish(std::string why) {
        std::lock_guard lock(mutex);
        error = std::move(why);
        done = true;
        answered.notify_all();
    }
};

class WebClient::Thread {
public:
    explicit Thread(Clock& clock) : clock_(clock), thread_([this] { run(); }) {}
    // The flag must be set before the wake-up, or the loop could go back to its long poll. The
    // multi handle goes last, when run() has ended every transfer; their jobs stay unfinished.
    ~Thread() {
        ending_ = true;
        wake();
        thread_.join();
        curl_.multi_cleanup(multi_);
    }

    // curl remembers a wake-up that comes before the poll, so a job queued just then doesn't wait
    // for the poll to run out.
    void add(std::shared_ptr<Job> job) {
        std::lock_guard lock(mutex_);
        fresh_.push_back(std::move(job));
        wake();
    }
    void wake() { curl_.multi_wakeup(multi_); }

private:
    // curl holds a pointer to this while it receives. The map never moves its entries, so the
    // pointer stays good when others come and go.
    struct Transfer {
        std::shared_ptr<Job> job;
        curl_slist* headers = nullptr;
        bool tooLong = false;
    };

    void run() {
        while (!ending_) {
            {
                std::lock_guard lock(mutex_);
                for (auto& job : std::exchange(fresh_, {})) begin(std::move(job));
            }
            // The iterator moves on first, because end() erases the entry. A job cancelled while
            // it was queued is dropped here too, before anything is sent.
            for (auto at = transfers_.begin(); at != transfers_.end();) {
                auto transfer = at++;
                if (transfer->second.job->cancelled) end(transfer->first);
            }
            int running = 0, left = 0;
            curl_.multi_perform(multi_, &running);
            while (CURLMsg* message = curl_.multi_info_read(multi_, &left))
                if (message->msg == CURLMSG_DONE)
                    finish(message->easy_handle, message->data.result);
            // Sleeps until a socket or a timer of curl needs attention or wake() is called, for a
            // minute at most.
            curl_.multi_poll(multi_, nullptr, 0, 60'000, nullptr);
        }
        while (!transfers_.empty()) end(transfers_.begin()->first);
    }

    void begin(std::shared_ptr<Job> job) {
        CURL* easy = curl_.easy_init();
        Transfer& transfer = transfers_[easy];
        transfer.job = job;
        curl_.easy_setopt(easy, CURLOPT_URL, job->url.c_str());
        curl_.easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
        // What was meant for a secure server, such as a saved game, never goes on in clear.
        curl_.easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR,
                          job->address.secure ? "https" : "http,https");
        // When it is empty, curl keeps its own default certificates.
        if (!job->authorities.empty())
            curl_.easy_setopt(easy, CURLOPT_CAINFO, job->authorities.c_str());
        curl_.easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
        curl_.easy_setopt(easy, CURLOPT_MAXREDIRS, MOST_REDIRECTS);
        // curl may otherwise use signals for timeouts, which doesn't go well with several threads.
        curl_.easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
        curl_.easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L);  // or its end waits for the name server
        curl_.easy_setopt(easy, CURLOPT_WRITEDATA, &transfer);
        curl_.easy_setopt(easy, CURLOPT_WRITEFUNCTION, &Thread::receive);
        if (job->method == "POST") {
            transfer.headers = curl_.slist_append(nullptr, ("Content-Type: " + job->type).c_str());
            // Without this line a second is lost.
            transfer.headers = curl_.slist_append(transfer.headers, "Expect:");
            curl_.easy_setopt(easy, CURLOPT_HTTPHEADER, transfer.headers);
            curl_.easy_setopt(easy, CURLOPT_POST, 1L);
            // The size is given because a body may contain zero bytes. curl doesn't copy the body:
            // the job in the transfer keeps it alive.
            curl_.easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(job->body.size()));
            curl_.easy_setopt(easy, CURLOPT_POSTFIELDS, job->body.data());
        }
        curl_.multi_add_handle(multi_, easy);
    }

    static size_t receive(char* data, size_t one, size_t size, void* to) {
        Transfer& transfer = *static_cast<Transfer*>(to);
        std::lock_guard lock(transfer.job->mutex);
        Bytes& reply = transfer.job->reply;
        // A reply of exactly the limit still passes. Returning 0 for a piece that isn't empty
        // makes curl abort the transfer, and finish() then looks at tooLong first, before curl's
        // general write error.
        transfer.tooLong = reply.size() + one * size > LARGEST_REPLY;
        if (transfer.tooLong) return 0;
        reply.insert(reply.end(), data, data + one * size);
        return one * size;
    }

    void finish(CURL* easy, CURLcode result) {
        Transfer& transfer = transfers_[easy];
        std::string error;
        // Written without the lock: the ticket reads the status only after it has seen `done`,
        // which is set below under the mutex.
        curl_.easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &transfer.job->status);
        if (transfer.tooLong) error = "the reply is too long";
        else if (result != CURLE_OK) error = curl_.easy_strerror(result);
        else if (transfer.job->status >= 400)
            error = "HTTP " + std::to_string(transfer.job->status);
        transfer.job->finish(std::move(error));
        end(easy);
        // Comes after the job is done, so that whoever wakes finds the answer.
        clock_.wake();
    }

    // The order matters: the handle leaves the multi handle before its cleanup, and the headers
    // are freed once nothing uses them. Erasing the entry lets go of the job.
    void end(CURL* easy) {
        curl_.multi_remove_handle(multi_, easy);
        curl_.easy_cleanup(easy);
        curl_.slist_free_all(transfers_[easy].headers);
        transfers_.erase(easy);
    }

    Clock& clock_;
    const Curl& curl_ = Curl::get();
    CURLM* multi_ = curl_.multi_init();
    std::atomic<bool> ending_ = false;
    std::mutex mutex_;
    std::vector<std::shared_ptr<Job>> fresh_;
    std::map<CURL*, Transfer> transfers_;
    std::thread thread_;  // last: it uses the others
};

// The program's side of a request.
class WebClient::Ticket final : public Request {
public:
    Ticket(std::shared_ptr<Job> job, std::weak_ptr<Thread> thread, bool atOnce)
        : job_(std::move(job)), thread_(std::move(thread)), atOnce_(atOnce) {}
    // Dropping the ticket cancels the request. The weak pointer lets a ticket outlive the client
    // without keeping its thread alive.
    ~Ticket() override {
        job_->cancelled = true;
        if (std::shared_ptr<Thread> thread = thread_.lock()) thread->wake();
    }

    bool done() const override {
        std::unique_lock lock(job_->mutex);
        if (late_) return false;
        if (atOnce_) {
            // The time counts from the creation of the job: asked first after half a second, this
            // waits at most one and a half more. A late answer is ignored for good, so done()
            // never turns true afterwards.
            job_->answered.wait_until(lock, job_->begun + LONGEST_LOOK, [&] { return job_->done; });
            late_ = !job_->done;  // from now on the program's own time limit decides
        }
        // The outcome is logged once, by the call that first sees it.
        if ((job_->done || late_) && !std::exchange(told_, true))
            note("web", job_->method + " " + job_->address.shown + " " +
                            (late_                  ? "no reply"
                             : !job_->error.empty() ? job_->error
                                                    : std::to_string(job_->status)));
        return job_->done && !late_;
    }
    std::string error() const override {
        std::lock_guard lock(job_->mutex);
        return job_->error;
    }
    // Empty until the job is done, as the thread may still be adding to it. After an HTTP error it
    // holds the body that the server sent.
    Bytes reply() override {
        std::lock_guard lock(job_->mutex);
        return job_->done ? job_->reply : Bytes();
    }

private:
    std::shared_ptr<Job> job_;
    std::weak_ptr<Thread> thread_;
    bool atOnce_;
    mutable bool late_ = false, told_ = false;
};

WebClient::WebClient(Clock& clock, bool headless, bool atOnce, std::string authorities)
    : clock_(clock), headless_(headless), atOnce_(atOnce), authorities_(std::move(authorities)) {}

// Releasing thread_ stops the thread and waits for it. It refers to the clock, which must live
// until then.
WebClient::~WebClient() = default;

// A bad address also gives a ticket, already done, so callers learn of every failure through
// error(). An unreadable address counts as one without a server.
std::unique_ptr<Request> WebClient::start(std::shared_ptr<Job> job) {
    job->address = parse(job->url);
    job->authorities = authorities_;
    if (job->address.server.empty()) job->finish("no server");
    else if (!job->address.web) job->finish("not a web address");
    else {
        if (!thread_) thread_ = std::make_shared<Thread>(clock_);
        thread_->add(job);
    }
    return std::make_unique<Ticket>(std::move(job), thread_, atOnce_);
}

std::unique_ptr<Request> WebClient::get(Str url) {
    auto job = std::make_shared<Job>();
    job->url = url;
    return start(std::move(job));
}

std::unique_ptr<Request> WebClient::post(Str url, Bytes body) {
    auto job = std::make_shared<Job>();
    job->method = "POST";
    job->url = url;
    job->type = "application/octet-stream";
    job->body = std::move(body);
    return start(std::move(job));
}

std::unique_ptr<Request> WebClient::post(Str url, const Fields& form) {
    std::string text;
    const Curl& curl = Curl::get();
    auto encode = [&](const std::string& plain) {
        char* coded = curl.easy_escape(nullptr, plain.data(), int(plain.size()));
        std::string copy = plain.empty() || !coded ? "" : coded;
        curl.free(coded);
        return copy;
    };
    // Coding names and values keeps their own signs apart from the separators: a field `n` with
    // the value `1&2` becomes `n=1%262`.
    for (const auto& [name, value] : form)
        text += (text.empty() ? "" : "&") + encode(name) + "=" + encode(value);
    auto job = std::make_shared<Job>();
    job->method = "POST";
    job->url = url;
    job->type = "application/x-www-form-urlencoded";
    job->body.assign(text.begin(), text.end());
    return start(std::move(job));
}

// Looks at the interfaces only and contacts nobody. A headless run gets a fixed answer, whatever
// the machine's network.
int WebClient::reach() const {
    if (headless_) return 2;
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return 0;
    bool found = false;
    for (ifaddrs* one = all; one; one = one->ifa_next)
        found |= one->ifa_addr && (one->ifa_flags & IFF_RUNNING) &&
                 !(one->ifa_flags & IFF_LOOPBACK) &&
                 (one->ifa_addr->sa_family == AF_INET || one->ifa_addr->sa_family == AF_INET6);
    freeifaddrs(all);
    return found ? 2 : 0;
}

// True means that the opener was started, not that a page appeared. A headless run only logs the
// address.
bool WebClient::browse(Str url) {
    Address address = parse(url);
    note("browse", address.shown);
    if (!address.web || address.server.empty()) return false;
    if (headless_) return true;
    // Collects openers that have ended, or they would stay as zombies. waitpid() gives 0 for those
    // still running, and they remain in the list.
    std::erase_if(openers_, [](int process) { return waitpid(process, nullptr, WNOHANG) != 0; });
    std::string opener = "xdg-open", page(url);
    char* arguments[] = {opener.data(), page.data(), nullptr};  // no shell reads the address
    pid_t process = 0;
    if (posix_spawnp(&process, opener.c_str(), nullptr, nullptr, arguments, environ) != 0)
        return false;
    openers_.push_back(process);
    return true;
}

}  // namespace host
