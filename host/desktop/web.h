// Web requests, all in one thread of the host's own.
#pragma once
#include "host/system.h"

namespace host {

class WebClient final : public Web {
public:
    // With `atOnce` a request is answered when it is first asked about, so that a run repeats. Servers are trusted by
    // the machine's certificates, or by those in the file `authorities`.
    WebClient(Clock& clock, bool headless, bool atOnce, std::string authorities = {});
    ~WebClient() override;
    std::unique_ptr<Request> get(Str url) override;
    std::unique_ptr<Request> post(Str url, Bytes body) override;
    std::unique_ptr<Request> post(Str url, const Fields& form) override;
    int reach() const override;
    bool browse(Str url) override;

private:
    struct Job;
    class Thread;
    class Ticket;
    std::unique_ptr<Request> start(std::shared_ptr<Job> job);

    Clock& clock_;
    bool headless_, atOnce_;
    std::string authorities_;
    std::shared_ptr<Thread> thread_;  // with the first request
    std::vector<int> openers_;        // processes that show a page
};

}  // namespace host
