// Requests that block the calling worker. Each thread has a connection of its own here, whose error
// state stays readable after the request, for error windows and reports.
#pragma once
#include <atomic>
#include <string>
#include <string_view>

#include "framework/online/http/reply.h"

namespace tovan::orrin::io {

class Http {
public:
    static constexpr int HTTP_OK = io::HTTP_OK, HTTP_NG = io::HTTP_NG;

    /// As HttpObject::Connect. On the main thread it would hold up the frame.
    static Parts Connect(const std::string& url, const Body& send, bool check, bool split);
    static Bytes Connect(const std::string& url, const Body& send, bool check);
    static void Interrupt();                                // every request in progress
    static inline std::atomic<bool> IsRetryEnable = false;  // for those that begin from now on

    static bool HasFailed();  // the calling thread has made a request, and its last one failed

    // The error state of the calling thread's last request. A thread that has made none, such as
    // the main thread, reads that of the request that ended last.
    static int GetErrorCode();
    static std::string GetErrorText();
    static std::string GetErrorText2();
    static std::string GetErrorUrl();
    static int PopErrorCode();
    static std::string PopErrorText();
    static std::string PopErrorUrl();

    /// With Config::HTTPS the same address under https, else as it is.
    static std::string GetHttpsUrl(std::string url);
    static bool IsAbsolute(std::string_view url) {
        return url.starts_with("http://") || url.starts_with("https://");
    }
    /// Without the name and the password that may stand before its host.
    static std::string WithoutLogin(std::string url);
    /// All of an address that a log or a report may show: ids and keys travel in the query.
    static std::string WithoutQuery(std::string_view url) {
        const std::string shown = WithoutLogin(std::string(url));
        return shown.substr(0, shown.find_first_of("?&"));
    }
};

}  // namespace tovan::orrin::io
