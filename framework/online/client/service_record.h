// What the service client keeps from one run to the next, and its bytes. The application stores them.
#pragma once
#include <string>
#include <vector>

#include "framework/names.h"
#include "framework/online/http/reply.h"

namespace tovan::orrin::system {

/// How often something has happened since the server last heard of it.
struct AccessCount {
    std::string name_;
    int64_t value_ = 0;

    std::string ToString() const;  // "boot+1"
};

/// In the order of their first use.
struct AccessCounts : std::vector<AccessCount> {
    void Add(const std::string& name, int64_t up);
};

/// A request that need not succeed at once.
struct ConnectTask {
    static constexpr int NO_LIMIT = -1, LARGEST_LIMIT = 100;

    std::string url_;
    Body send_;
    int64_t time_ = 0;  // when it was queued, by the trusted clock
    int count_ = 0;     // attempts made
    int dayMax_ = NO_LIMIT, countMax_ = NO_LIMIT;

    bool IsGivenUp(int64_t now) const;
    void Serialize(OutputStream& os) const;
    void Deserialize(InputStream& is);
};

struct ServiceRecord {
    static constexpr int ACCOUNT_UNKNOWN = -1, ACCOUNT_DEVELOP = 0, ACCOUNT_PUBLIC = 1;
    /// The flags that belong to one saved game; the others hold for the installation.
    static constexpr int32_t GAME_FLAGS = ~0xFFFF;

    std::string userId_, friendId_;  // empty until the server has given them
    int accountType_ = ACCOUNT_DEVELOP;
    int32_t startCount_ = 0;
    int64_t reserved_ = 0;
    int32_t flag_ = 0;
    int64_t lastCoinTime_ = 0;  // of the newest change of currency that has been reported
    AccessCounts accessCounter_, userCounter_;
    std::vector<ConnectTask> connectTaskList_;

    void Serialize(OutputStream& os) const;
    void Deserialize(InputStream& is);  // throws IOException, and is then half read
};

}  // namespace tovan::orrin::system
