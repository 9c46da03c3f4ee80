/*
 * Runs blocking requests for the calling threads and remembers the connection each one used last,
 * so that its error state can be asked for afterwards. Connect sets up a Turn, which puts a new
 * HttpObject into the thread's entry of httpThreads, marks it busy and moves it to the front; the
 * end of the Turn marks it idle and moves it there again. The error getters find their connection
 * through this list, and Interrupt reaches the busy ones. The list is touched only under the one
 * mutex, which is given up before a request starts.
 */
#include "framework/online/http/http.h"

#include <algorithm>
#include <list>
#include <mutex>

#include "framework/bridge/tovan_plugin.h"
#include "framework/core/config.h"
#include "framework/core/java/j_thread.h"
#include "framework/core/string_util.h"
#include "framework/online/http/http_object.h"
#include "framework/online/server_settings.h"
#include "framework/shell/app/i_application.h"

namespace tovan::orrin::io {

namespace {

constexpr size_t THREADS_KEPT = 20;

struct HttpThread {
    JThread thread_;
    std::shared_ptr<HttpObject> http_;
    bool connect_ = false;  // its request is in progress
};

std::mutex lock;                    // held for moments, never while waiting
std::list<HttpThread> httpThreads;  // the one used last comes first

// The caller must hold the lock. Gives end() for a thread that has no entry.
std::list<HttpThread>::iterator OwnEntry() {
    return std::ranges::find(httpThreads, JThread::CurrentThread(), &HttpThread::thread_);
}

/// The calling thread's entry with a new connection, busy until the end of the block.
class Turn {
public:
    Turn() {
        const std::lock_guard guard(lock);
        entry_ = OwnEntry();
        const bool isNew = entry_ == httpThreads.end();
        if (isNew) entry_ = httpThreads.insert(entry_, {JThread::CurrentThread(), nullptr});
        entry_->http_ = http_;
        Mark(true);
        // Only a new entry can make the list too long. The 21st thread pushes out the idle entry
        // nearest the end, the one unused for longest; if all 21 are busy, nothing goes and the
        // list stays longer. The caller's own entry is marked busy by now, so it can't be the one.
        if (!isNew || httpThreads.size() <= THREADS_KEPT) return;
        const auto idle = std::ranges::find(httpThreads.rbegin(), httpThreads.rend(), false,
                                            &HttpThread::connect_);
        if (idle != httpThreads.rend()) httpThreads.erase(std::next(idle).base());
    }
    ~Turn() {
        const std::lock_guard guard(lock);
        Mark(false);
    }
    Turn(const Turn&) = delete;
    Turn& operator=(const Turn&) = delete;

    HttpObject* operator->() const { return http_.get(); }

private:
    void Mark(bool busy) {
        entry_->connect_ = busy;
        httpThreads.splice(httpThreads.begin(), httpThreads, entry_);
    }

    const std::shared_ptr<HttpObject> http_ = std::make_shared<HttpObject>(Http::IsRetryEnable);
    // Kept until the destructor: a list's iterators survive inserts, splices and the erasing of
    // other entries, and a busy entry is not erased.
    std::list<HttpThread>::iterator entry_;
};

/// Asks the connection whose error state the calling thread reads; before any request, 0 or "".
template <class Ask>
auto AskConnection(Ask ask) -> std::invoke_result_t<Ask, HttpObject&> {
    std::unique_lock guard(lock);
    if (httpThreads.empty()) return {};
    auto entry = OwnEntry();
    if (entry == httpThreads.end()) {
        // The first idle entry is that of the request that ended last, since ~Turn moves its entry
        // to the front. With all of them busy, the front one answers.
        entry = std::ranges::find(httpThreads, false, &HttpThread::connect_);
    }
    // The copied pointer keeps the connection alive if its entry is erased or gets a new one after
    // the unlock.
    const auto http = (entry == httpThreads.end() ? httpThreads.front() : *entry).http_;
    guard.unlock();
    return std::invoke(ask, *http);
}

}  // namespace

Parts Http::Connect(const std::string& url, const Body& send, bool check, bool split) {
    const Turn turn;
    if (Config::DEBUG && IApplication::CheckUiThread()) {
        TovanPlugin::ShowToast("UIスレッドで通信が行われました。\niOS版ではフリーズします。\n" +
                               WithoutQuery(url));
    }
    return turn->Connect(url, send, check, split);
}

Bytes Http::Connect(const std::string& url, const Body& send, bool check) {
    // An unsplit reply is exactly one part, so front() exists.
    return std::move(Connect(url, send, check, false).front());
}

void Http::Interrupt() {
    const std::lock_guard guard(lock);
    for (const HttpThread& entry : httpThreads) {
        if (entry.connect_) entry.http_->Interrupt();
    }
}

bool Http::HasFailed() {
    const std::lock_guard guard(lock);
    const auto entry = OwnEntry();
    return entry != httpThreads.end() && entry->http_->GetErrorCode() != HTTP_OK;
}

int Http::GetErrorCode() { return AskConnection(&HttpObject::GetErrorCode); }
std::string Http::GetErrorText() { return AskConnection(&HttpObject::GetErrorText); }
std::string Http::GetErrorText2() { return AskConnection(&HttpObject::GetErrorText2); }
std::string Http::GetErrorUrl() { return AskConnection(&HttpObject::GetErrorUrl); }
int Http::PopErrorCode() { return AskConnection(&HttpObject::PopErrorCode); }
std::string Http::PopErrorText() { return AskConnection(&HttpObject::PopErrorText); }
std::string Http::PopErrorUrl() { return AskConnection(&HttpObject::PopErrorUrl); }

std::string Http::GetHttpsUrl(std::string url) {
    if (!Config::HTTPS) return url;
    for (const auto& [plain, secure] : ServerSettings::Get().httpsHosts) {
        url = StringUtil::Replace(url, plain, secure);
    }
    return StringUtil::Replace(url, "http://", "https://");
}

std::string Http::WithoutLogin(std::string url) {
    if (!IsAbsolute(url)) return url;
    const size_t host = url.find("//") + 2;
    const size_t login = url.substr(0, url.find_first_of("/?#", host)).rfind('@');
    return login == url.npos ? url : url.erase(host, login + 1 - host);
}

}  // namespace tovan::orrin::io
