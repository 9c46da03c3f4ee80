#include "framework/online/client/batching.h"

#include <algorithm>
#include <regex>

#include "framework/core/base64.h"
#include "framework/core/java/numbers.h"
#include "framework/core/java/url_coding.h"
#include "framework/core/stream_util.h"
#include "framework/core/string_util.h"
#include "framework/online/http/http.h"
#include "framework/online/server_settings.h"
#include "framework/online/tovan_base.h"
#include "framework/shell/app/pass_over.h"
#include "framework/storage/encrypter.h"
#include "framework/storage/player_prefs.h"

namespace tovan::orrin::system::batching {

namespace {

constexpr char PREFERENCE[] = "BATCH_CONNECTION";
constexpr const char* BUILT_IN[] = {
    R"(login\.php\?userid=[0-9]+)", R"(counter\.php\?values=boot\+1&)",
    R"(appli\.php\?mode=update)",   R"(regist_friend\.php)",
    R"(friend_get\.php)",           R"(arena_log\.php\?mode=list)",
    R"(gamedata\.php\?mode=get)",   "1\tlineup\\.php\\?mode=list",
    R"(friend_random\.php)"};

struct Pattern {
    explicit Pattern(const std::string& text) {
        const size_t tab = text.find('\t');
        kept = tab != text.npos && JInteger::ParseInt(text.substr(0, tab)) % 2 != 0;
        expression = "\\b" + text.substr(tab + 1) + "\\b";
    }
    bool Matches(const std::string& decodedUrl) const {
        return std::regex_search(decodedUrl, expression);
    }

    bool kept;
    std::regex expression;
};

struct ConnectCommand {
    std::string url_, decodeUrl_;
    Body send_;
    std::optional<Bytes> result_ = {};

    bool Equals(const std::string& url, const Body& send) const {
        return url_ == url && send_ == send;
    }
};
using Commands = std::vector<ConnectCommand>;

struct State {
    bool on = false;
    std::vector<Pattern> patterns;
    Commands last, fresh;  // of the last start, with their replies, and of this one
    std::string seen;      // for the log
};
Guarded<State> state;

Commands ReadCommands() {
    constexpr int LEAST_BYTES = 12;
    const std::string stored = OnMain([] { return PlayerPrefs::GetString(PREFERENCE); });
    Commands commands;
    const bool whole = stored.empty() || PassOver([&] {
                           ByteArrayInputStream is(Base64::Decode(stored));
                           for (int n = StreamUtil::ReadCount(is, LEAST_BYTES); n > 0; --n) {
                               commands.push_back({StreamUtil::ReadString(is).value_or(""),
                                                   StreamUtil::ReadString(is).value_or(""),
                                                   StreamUtil::Read(is, true)});
                           }
                       });
    return whole ? commands : Commands();
}

Bytes WriteCommands(const Commands& commands, bool decodedToo) {
    OutputStream os;
    StreamUtil::WriteInt(os, static_cast<int32_t>(commands.size()));
    for (const ConnectCommand& command : commands) {
        StreamUtil::WriteString(os, command.url_);
        if (decodedToo) StreamUtil::WriteString(os, command.decodeUrl_);
        StreamUtil::Write(os, command.send_, true);
    }
    return std::move(os).ToByteArray();
}

void SendAhead(Commands& commands) {
    const int64_t begin = host::get().clock->steady();
    const Parts replies = CgiBatch(WriteCommands(commands, false));
    if (replies.size() > commands.size()) throw IOException("more replies than requests");
    std::string log =
        "通信バッチの実行結果(" + std::to_string(host::get().clock->steady() - begin) + "ms)";
    for (size_t i = 0; i < replies.size(); ++i) {
        commands[i].result_ = replies[i];
        log += "\n#" + std::to_string(i + 1) + " " + Http::WithoutQuery(commands[i].url_) +
               "\n\t[" + StringUtil::FormatString(std::ssize(replies[i]), 3) + " bytes]";
    }
    Log::Info(log);
}

}  // namespace

void StartConnectBatching(const std::vector<std::string>& extCgiList) {
    if (TovanBase::OfflineMode) return;
    state.Set({});
    State next{.on = true, .patterns = {}, .last = ReadCommands(), .fresh = {}, .seen = {}};
    for (const char* text : BUILT_IN) next.patterns.emplace_back(text);
    for (const std::string& text : extCgiList) next.patterns.emplace_back(text);
    if (!next.last.empty()) SendAhead(next.last);
    state.Set(std::move(next));
}

void EndConnectBatching() {
    State ended = std::exchange(*state.Lock(), {});
    if (!ended.on) return;
    for (const Pattern& pattern : ended.patterns) {
        auto matches = [&](const ConnectCommand& command) {
            return pattern.Matches(command.decodeUrl_);
        };
        if (!pattern.kept || std::ranges::any_of(ended.fresh, matches)) continue;
        const auto old = std::ranges::find_if(ended.last, matches);
        if (old != ended.last.end()) ended.fresh.push_back(*old);
    }
    OnMain([&] {
        PlayerPrefs::SetString(PREFERENCE, Base64::Encode(WriteCommands(ended.fresh, true)));
        PlayerPrefs::Save();
    });
    if (!ended.seen.empty()) Log::Info("バッチ記録\t接続先" + ended.seen);
}

std::optional<Parts> RegistConnectBatching(const std::string& url, const Body& send, bool check,
                                           bool split) {
    const auto batch = state.Lock();
    if (!batch->on || TovanBase::OfflineMode || url.find(".php") == url.npos) return std::nullopt;
    auto same = [&](const ConnectCommand& command) { return command.Equals(url, send); };
    if (std::ranges::none_of(batch->fresh, same)) {
        const std::string decoded = DecodeUrl(url);
        const bool worth = std::ranges::any_of(
            batch->patterns, [&](const Pattern& p) { return p.Matches(decoded); });
        if (worth) batch->fresh.push_back({url, decoded, send});
        batch->seen += (worth ? "\n○\t" : "\n×\t") + Http::WithoutQuery(url);
    }
    for (ConnectCommand& command : batch->last) {
        if (!command.result_ || !same(command)) continue;
        std::optional<Parts> reply;  // none for a refusal: the request then tries by itself
        PassOver([&] {
            reply = ReadReply(*std::exchange(command.result_, std::nullopt), check, split);
        });
        return reply;
    }
    return std::nullopt;
}

Parts CgiBatch(const Bytes& post) {
    if (TovanBase::OfflineMode) return {};
    TovanBase& client = *TovanBase::GetInstance();
    return client.HttpConnect(client.MakeUrl("batch.php", post), post, true, true);
}

std::string DecodeUrl(const std::string& url) {
    const size_t mark = url.find('?');
    if (mark == url.npos) return URLDecoder::Decode(url);
    std::string query;
    for (const std::string& parameter : StringUtil::Split(url.substr(mark + 1), "&")) {
        if (parameter.starts_with("_1=")) {
            const Bytes hidden = Base64::Decode(URLDecoder::Decode(parameter.substr(3)));
            query += "&" + StringUtil::GetString(
                               Encrypter::Decode(hidden, ServerSettings::Get().queryKey));
        } else {
            query += "&" + parameter;
        }
    }
    std::string kept = "&";
    for (const std::string& parameter : StringUtil::Split(URLDecoder::Decode(query), "&", true)) {
        const bool added = parameter.starts_with("_2=") || parameter.starts_with("hl=") ||
                           parameter.starts_with("log=");
        if (!added && kept.find("&" + parameter + "&") == kept.npos) kept += parameter + "&";
    }
    kept.pop_back();
    return url.substr(0, mark + 1) + kept.erase(0, 1);
}

}  // namespace tovan::orrin::system::batching
