#include "framework/online/support.h"

#include <algorithm>
#include <charconv>
#include <cstdio>

#include "framework/bridge/plugin_base.h"
#include "framework/bridge/tovan_plugin.h"
#include "framework/core/config.h"
#include "framework/core/java/j_calendar.h"
#include "framework/core/java/j_locale.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/java/url_coding.h"
#include "framework/core/string_util.h"
#include "framework/online/http/http.h"
#include "framework/online/server_settings.h"
#include "framework/online/tovan_base.h"
#include "framework/shell/app/i_application.h"

namespace tovan::orrin::system::support {

namespace {

constexpr size_t LARGE_CHUNK = 1 << 20;
constexpr std::string_view NO_FILE = "-200";  // the second line of a refusal

std::string Script() { return URL_SP() + "&ver=" + std::to_string(Config::APPLI_VERSION); }

/// Downloads have no "OK" before them.
Bytes AskPlainly(const std::string& url) { return Http::Connect(url, std::nullopt, false); }
bool IsRefusal(const Bytes& reply) {
    return reply.size() >= 2 && reply[0] == 'N' && reply[1] == 'G';
}

std::string Model() {
    if (PluginBase::OnDevice()) return TovanPlugin::GetModel();
    return Config::ORRIN_EDITOR ? "Editor" : "iOS";
}

}  // namespace

bool HasServer() { return !ServerSettings::Get().supportHost.empty(); }

std::string URL_SP() {
    const ServerSettings& settings = ServerSettings::Get();
    if (!HasServer()) throw IOException("no server");
    return ServerSettings::BaseUrl(settings.supportHost) + settings.supportPath +
           (Config::DEBUG ? "/save_debug.php" : "/save.php") +
           "?pid=" + std::to_string(Config::PID);
}

std::string DateStamp() {
    const JCalendar now = JCalendar::GetInstance();
    char stamp[80];
    std::snprintf(stamp, sizeof stamp, "%d.%02d.%02d_%02d.%02d.%02d", now.Get(JCalendar::YEAR),
                  now.Get(JCalendar::MONTH) + 1, now.Get(JCalendar::DAY_OF_MONTH),
                  now.Get(JCalendar::HOUR_OF_DAY), now.Get(JCalendar::MINUTE),
                  now.Get(JCalendar::SECOND));
    return stamp;
}

std::string Describe(const std::exception& error) {
    std::string text = TypeNameOf(error) + ": " + error.what();
    if (const auto* connection = dynamic_cast<const ConnectionException*>(&error))
        text += "," + std::to_string(connection->GetStatus());
    const std::string url = Http::WithoutQuery(Http::GetErrorUrl());
    if (url.empty()) return text;
    const std::string script = url.substr(url.rfind('/') + 1);
    return script.substr(0, script.rfind('.')) + "," + std::to_string(Http::GetErrorCode()) + "\n" +
           text;
}

// ---- To the server

std::deque<SpTask> CutIntoTasks(const std::string& info, const Bytes& data, size_t chunk) {
    std::deque<SpTask> tasks{{"info", StringEx::GetBytes(info), 0}};
    for (size_t at = 0; at < data.size(); at += chunk) {
        const uint8_t* begin = data.data() + at;
        tasks.push_back({"save", Bytes(begin, begin + std::min(chunk, data.size() - at)),
                         static_cast<int32_t>(at / chunk)});
    }
    return tasks;
}

Upload::Upload(std::string base, std::string label, std::deque<SpTask> tasks)
    : base_(std::move(base)),
      label_(std::move(label)),
      task_(std::move(tasks)),
      taskMax_(task_.size()) {}

void Upload::Run(Progress& progress) {
    while (!task_.empty()) {
        const SpTask& next = task_.front();
        Http::Connect(
            base_ + "&file=" + next.File + "&index=" + std::to_string(next.Position) + label_,
            next.Data, true);
        task_.pop_front();
        progress.Value = static_cast<int32_t>((taskMax_ - task_.size()) * 100 / taskMax_);
    }
}

std::deque<SpTask> MakeSendDataTask(const Bytes& data, const std::string& infomation,
                                    const std::exception* error) {
    std::string info = "dev=" + Config::GetPlatform() + "[" + Model() + "]\n";
    info += "ver=" + std::to_string(Config::APPLI_VERSION) + "\n";
    if (const std::string id = TovanBase::GetInstance()->GetUserId(); !id.empty())
        info += "userid=" + id + "\n";
    info += "locale=" + JLocale::GetDefault().ToString() + "\n" + infomation;
    if (!info.ends_with('\n')) info += '\n';
    if (error) info += "error=" + Describe(*error);
    return CutIntoTasks(info, data, LARGE_CHUNK);
}

void SpOut(Progress& progress, const Bytes& data, const std::string& name,
           const std::string& infomation, const std::exception* error) {
    progress.Value = 0;
    std::string plain = name;
    std::erase_if(plain, [](char c) { return c == '\b' || c == '\r' || c == '\n' || c == '\t'; });
    plain = std::string(StringUtil::Trim(plain));
    const std::string label =
        "&name=(" + DateStamp() + ")" + (plain.empty() ? "" : URLEncoder::Encode(" " + plain));
    const std::string package = "pkg=" + IApplication::GetPackageName();
    Upload(Script() + (error ? "&err=1&" : "&") + package, label,
           MakeSendDataTask(data, package + "\n" + infomation, error))
        .Run(progress);
}

void SpOut(const Bytes& data, const std::string& name, const std::string& infomation,
           const std::exception* error) {
    Progress unread;
    SpOut(unread, data, name, infomation, error);
}

// ---- From the server

Download::Download(const std::string& file, size_t chunk)
    : base_(Script() + "&load=" + file), chunk_(chunk) {}

size_t Download::AskSize() const {
    const Bytes reply = AskPlainly(base_ + "&size=1");
    const std::string text = StringUtil::GetString(reply);
    if (IsRefusal(reply)) {
        const Array<std::string> lines = StringUtil::Split(text, "\n");
        if (lines.Length() > 1 && StringUtil::Trim(lines[1]) == NO_FILE)
            throw NoFileException("the server has no such file");
    }
    const std::string_view digits = StringUtil::Trim(text);
    size_t size = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), size);
    if (error != std::errc() || end != digits.data() + digits.size() || size > LARGEST)
        throw BadReplyException("no size, or none that a file can have");
    return size;
}

const Bytes& Download::Run(Progress& progress) {
    if (!size_) size_ = AskSize();
    while (recv_.size() < *size_) {
        const size_t length = std::min(chunk_, *size_ - recv_.size());
        const Bytes chunk = AskPlainly(base_ + "&pos=" + std::to_string(recv_.size()) +
                                       "&len=" + std::to_string(length));
        if (chunk.size() != length || IsRefusal(chunk))
            throw BadReplyException("not the chunk that was asked for");
        recv_.insert(recv_.end(), chunk.begin(), chunk.end());
        progress.Value = static_cast<int32_t>(recv_.size() * 100 / *size_);
    }
    return recv_;
}

Bytes SpIn(Progress& progress, const std::string& code) {
    progress.Value = 0;
    const std::string file = (code.empty() ? "save" : URLEncoder::Encode(code)) + ".bin";
    Bytes data;
    try {
        data = Download(file, LARGE_CHUNK).Run(progress);
    } catch (const NoFileException&) { return {}; }
    if (!code.empty()) Http::Connect(Script() + "&delete=" + file, std::nullopt, true);
    return data;
}

Bytes SpIn(const std::string& code) {
    Progress unread;
    return SpIn(unread, code);
}

std::optional<Bytes> SConnect(const std::string& host, const std::optional<std::string>& cgi,
                              const Body& send) {
    constexpr int ANY_VERSION = 100;
    if (!cgi) return std::nullopt;
    return Http::Connect(
        TovanBase::MakeUrl(nullptr, ANY_VERSION, "", ServerSettings::BaseUrl(host), *cgi, send),
        send, true);
}

}  // namespace tovan::orrin::system::support
