// One connection: a request at a time, for which the calling worker waits. The host's request is
// made, polled, read and released on the main thread, so that no frame ever waits for a server.
#pragma once
#include <atomic>
#include <memory>
#include <mutex>
#include <optional>
#include <string>

#include "framework/online/http/reply.h"

namespace host {
struct Request;
}

namespace tovan::orrin::io {

/// One thread connects; any may interrupt it and read what went wrong.
class HttpObject {
public:
    static constexpr int64_t TIMEOUT = 60'000;  // ms

    /// `retry`: when the network fails, the player is asked whether to try again.
    explicit HttpObject(bool retry = false);
    virtual ~HttpObject();

    /// See ReadReply for `check` and `split`. A failure throws, and stays in the error state.
    Parts Connect(const std::string& url, const Body& send, bool check, bool split);
    Bytes Connect(const std::string& url, const Body& send, bool check);

    /// The waiting request fails at its next look, and nobody is asked whether to try again.
    void Interrupt() { interrupted_ = true; }
    bool IsConnect() const { return connected_; }
    std::atomic<bool> IsRetryEnable;

    // ---- Why the last request failed. Pop... forgets what it tells.

    int GetErrorCode() const;           // HTTP_OK, HTTP_NG or the server's ErrorCode
    std::string GetErrorText() const;   // the server's message, else some advice
    std::string GetErrorText2() const;  // the whole refusal
    std::string GetErrorUrl() const;    // with its query: not for logs, see Http::WithoutQuery
    int PopErrorCode();
    std::string PopErrorText();
    std::string PopErrorUrl();

    static std::string GetTimeStampParam();  // "_ts=20240305090703": no cache answers twice

private:
    struct Error {
        int code = HTTP_OK;
        std::optional<std::string> text;
        std::string reply, url;
    };

    Parts Attempt(std::string url, Body send, bool check, bool split);
    Bytes Exchange(const std::string& url, const Body& send);
    std::optional<Bytes> Poll(int64_t begin);
    void Release();
    void SetError(Error error);
    Error GetError() const;

    std::unique_ptr<host::Request> http_;  // the main thread's
    std::atomic<bool> connected_ = false, interrupted_ = false;
    bool askRetry_ = false;  // the last failure was the network's

    mutable std::mutex errorLock_;
    Error error_;
};

}  // namespace tovan::orrin::io
