// The script of the support server, which takes a player's data and hands out what was mended. Both travel in
// chunks. Whatever talks to the server blocks its thread, and throws when a request fails.
#pragma once
#include <deque>
#include <optional>
#include <string>

#include "framework/core/exceptions.h"
#include "framework/core/geometry.h"
#include "framework/online/http/reply.h"

namespace tovan::orrin::system::support {

bool HasServer();
std::string URL_SP();     // the script, with the beginning of its query
std::string DateStamp();  // now: "2024.03.05_09.07.02"
/// For a report. When a request has failed last, its script and code stand in a line before it.
std::string Describe(const std::exception& error);

struct SpTask {  // one request of an upload
    std::string File;
    Bytes Data;
    int32_t Position;
};

/// The text about the data, then the data.
std::deque<SpTask> CutIntoTasks(const std::string& info, const Bytes& data, size_t chunk);

// After a failure Run goes on with the request that has failed.

class Upload {
public:
    /// Each request goes to `base`, with its file and index, and `label` at the end of the query.
    Upload(std::string base, std::string label, std::deque<SpTask> tasks);
    void Run(Progress& progress);

private:
    const std::string base_, label_;
    std::deque<SpTask> task_;
    const size_t taskMax_;
};

/// The server refuses a download, or what it sends makes no sense.
class BadReplyException : public IOException {
    using IOException::IOException;
};
class NoFileException : public BadReplyException {
    using BadReplyException::BadReplyException;
};

class Download {
public:
    static constexpr int32_t LARGEST = 16 << 20;  // bytes

    Download(const std::string& file, size_t chunk);
    /// The whole file, and nothing but it.
    const Bytes& Run(Progress& progress);

private:
    size_t AskSize() const;

    const std::string base_;
    const size_t chunk_;
    std::optional<size_t> size_;
    Bytes recv_;
};

// ---- For any application, in one go. Empty texts and null pointers are left out.

std::deque<SpTask> MakeSendDataTask(const Bytes& data, const std::string& infomation,
                                    const std::exception* error);
void SpOut(Progress& progress, const Bytes& data, const std::string& name,
           const std::string& infomation, const std::exception* error);
void SpOut(const Bytes& data, const std::string& name, const std::string& infomation,
           const std::exception* error);

/// Empty: the server has none. A file with a code is deleted there once it has arrived.
Bytes SpIn(Progress& progress, const std::string& code);
Bytes SpIn(const std::string& code);

/// A script of the game on another host, without a login. None without a `cgi`.
std::optional<Bytes> SConnect(const std::string& host, const std::optional<std::string>& cgi,
                              const Body& send);

}  // namespace tovan::orrin::system::support
