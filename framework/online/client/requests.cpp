// From a script's name to its reply: the address, and the connection that carries it.
#include "framework/core/base64.h"
#include "framework/core/config.h"
#include "framework/core/java/string_ex.h"
#include "framework/core/java/url_coding.h"
#include "framework/core/md5.h"
#include "framework/core/string_util.h"
#include "framework/online/client/batching.h"
#include "framework/online/http/http.h"
#include "framework/online/server_settings.h"
#include "framework/online/tovan_base.h"
#include "framework/shell/app/i_application.h"
#include "framework/storage/encrypter.h"
#include "framework/text/language.h"

namespace tovan::orrin::system {

namespace {

constexpr int USUAL_LOG_LEVEL = 222;

thread_local TovanBase::ConnectObject* ownConnection = nullptr;

bool Has(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }

/// "friend/list" of "friend/list.php?x=1" is "list".
std::string ScriptName(const std::string& cgi) {
    const size_t extension = Has(cgi, ".php") ? cgi.find(".php") : cgi.find(".cgi");
    if (extension == cgi.npos) return cgi;
    const std::string path = cgi.substr(0, extension);
    return path.substr(path.rfind('/') + 1);
}

/// Whether it says itself whose script it is: ".../gm72/cgi/...".
bool NamesItsFolder(std::string_view script) {
    for (size_t at = 0; (at = script.find("/gm", at)) != script.npos;) {
        const size_t digits = at += 3;
        at = std::min(script.find_first_not_of("0123456789", at), script.size());
        if (at > digits && script.substr(at).starts_with("/cgi/")) return true;
    }
    return false;
}

/// Its own parameters win over those that every request carries.
std::string WithStandardQuery(const std::string& script, int version, const std::string& userId) {
    const size_t begin = Has(script, "?") ? script.find('?') : script.find('&');
    std::string query = begin == script.npos ? "" : script.substr(begin + 1);
    if (!query.empty()) query.insert(0, 1, '&');
    const std::pair<std::string, std::string> standard[] = {
        {"pid", std::to_string(Config::PID)},
        {"ver", std::to_string(version)},
        {"userid", userId},
        {"pkg", IApplication::GetPackageName()}};
    for (const auto& [name, value] : standard) {
        if (!Has(query, "&" + name + "=")) query += TovanBase::MakeQuery(name, value);
    }
    return script.substr(0, begin) + "?" + StringUtil::Replace(query, "&&", "&").substr(1);
}

/// It keeps out the curious, no more: the secrecy is that of https.
std::string Protect(std::string_view query) {
    const std::string hidden = Base64::Encode(
        Encrypter::Encode(StringEx::GetBytes(query), ServerSettings::Get().queryKey));
    return "&_1=" + URLEncoder::Encode(hidden) + "&_2=" + MD5::GetValue(StringEx::GetBytes(hidden));
}

}  // namespace

// ---- Addresses

std::string TovanBase::MakeQuery(std::string_view name, std::string_view value) {
    if (value.empty()) return {};
    std::string query(name);
    if (!query.starts_with('&')) query.insert(0, 1, '&');
    if (!query.ends_with('=')) query += '=';
    return query + URLEncoder::Encode(StringUtil::Replace(value, "\b", ""));  // the mark of a name
}

std::string TovanBase::MakeQuery(std::string_view name, int32_t number) {
    return MakeQuery(name, std::to_string(number));
}

std::string TovanBase::MakeUrl(const std::string& cgi, const Body& send) {
    const std::string host = hosts_->host_;
    return MakeUrl(this, appliVersion_, GetUserId(), host, cgi, send);
}

std::string TovanBase::MakeUrl(TovanBase* client, int appliVersion, const std::string& userId,
                               const std::string& host, const std::string& cgi, const Body& send) {
    const size_t base = Http::IsAbsolute(cgi) ? cgi.rfind('/', cgi.find_first_of("?&")) + 1 : 0;
    const std::string script = WithStandardQuery(cgi.substr(base), appliVersion, userId);
    std::string url = cgi.substr(0, base) + script;
    if (base == 0) {
        if (host.empty()) throw IOException("no server");
        const bool phone = Config::APPLI_TYPE == Config::APPLITYPE_ANDROID ||
                           Config::APPLI_TYPE == Config::APPLITYPE_IPHONE;
        const std::string folder =
            std::string(phone ? "android" : "") + "/gm" + std::to_string(Config::PID) + "/cgi/";
        url = host + (NamesItsFolder(script) ? "" : folder) + script;
        if (client) url = client->Proc_changeUrl(url, script);
    }

    const size_t mark = url.find('?');
    std::string plain = mark == url.npos ? "" : Protect(url.substr(mark + 1));
    if (send) plain += "&_3=" + MD5::GetValue(*send);
    plain += Language::Japanese() ? "&hl=ja" : "&hl=en";
    int level = USUAL_LOG_LEVEL;
    if (client) {
        const auto levels = client->cgiLogLevel_.Lock();
        if (const auto set = levels->find(ScriptName(cgi)); set != levels->end())
            level = set->second;
    }
    plain += "&log=" + std::to_string(level) + "&pkg=" + IApplication::GetPackageName();
    return url.substr(0, mark) + "?" + plain.substr(1);
}

void TovanBase::SetLogLevel(const std::string& cgi, int send, int recv, int query) {
    cgiLogLevel_->insert_or_assign(
        cgi,
        (send == -1 ? 2 : send) * 100 + (recv == -1 ? 2 : recv) * 10 + (query == -1 ? 3 : query));
}

// ---- Sending

TovanBase::ConnectObject::ConnectObject() : outer_(ownConnection) {
    if (!outer_) ownConnection = this;
}

TovanBase::ConnectObject::~ConnectObject() { ownConnection = outer_; }

Parts TovanBase::HttpConnect(const std::string& url, const Body& send, bool check, bool split) {
    if (auto waiting = batching::RegistConnectBatching(url, send, check, split)) return *waiting;
    return ownConnection ? ownConnection->Connect(url, send, check, split)
                         : Http::Connect(url, send, check, split);
}

Bytes TovanBase::HttpConnect(const std::string& url, const Body& send, bool check) {
    return std::move(HttpConnect(url, send, check, false).front());
}

/// Without a login before it and without the work after it.
Bytes TovanBase::Ask(const std::string& cgi) { return HttpConnect(MakeUrl(cgi), {}, true); }

Parts TovanBase::Connect(const std::optional<std::string>& cgi, const Body& send, bool split,
                         bool autoLogin) {
    TovanBase& client = *GetInstance();
    const bool loggedIn = autoLogin && !OfflineMode;
    Parts reply;
    if (cgi) {
        if (loggedIn && !client.login_) client.ConnectLogin(false, false);
        reply = client.HttpConnect(client.MakeUrl(*cgi, send), send, true, split);
    }
    if (loggedIn) client.Connected(cgi, send, split);
    return reply;
}

Bytes TovanBase::Connect(const std::string& cgi, const Body& send) {
    return std::move(Connect(cgi, send, false, true).front());
}

std::vector<std::string> TovanBase::ConnectGift(const std::string& pw) {
    if (OfflineMode) return {};
    const std::string reply = StringUtil::GetString(Connect("gift.php" + MakeQuery("pw", pw)));
    const Array<std::string> lines = StringUtil::Split(reply, "\n", true);
    return {lines.begin(), lines.end()};
}

// ---- For developers

std::string TovanBase::Encode(std::string_view src) {
    if (!Config::DEBUG) return {};
    std::string numbers;
    for (uint8_t byte : Encrypter::Encode(StringEx::GetBytes(Base64::Encode(src)),
                                          ServerSettings::Get().developerKey)) {
        numbers += (numbers.empty() ? "" : ",") + std::to_string(byte);
    }
    return numbers;
}

std::string TovanBase::Decode(std::span<const int32_t> src) {
    const Bytes coded =
        Encrypter::Decode(Bytes(src.begin(), src.end()), ServerSettings::Get().developerKey);
    return StringUtil::GetString(Base64::Decode(std::string(coded.begin(), coded.end())));
}

}  // namespace tovan::orrin::system
