#include "framework/online/server_settings.h"

#include <map>

#include "framework/core/config.h"
#include "framework/core/java/numbers.h"
#include "framework/core/log.h"
#include "framework/core/string_util.h"
#include "framework/online/http/http.h"
#include "framework/storage/intent_util.h"
#include "host/host.h"

namespace tovan::orrin::system {

namespace {

using S = ServerSettings;

const std::map<std::string_view, std::string S::*> TEXTS = {
    {"site", &S::site},
    {"language_page", &S::languagePage},
    {"public_host", &S::publicHost},
    {"develop_host", &S::developHost},
    {"common_server", &S::commonServer},
    {"develop_common_server", &S::developCommonServer},
    {"coin_server", &S::coinServer},
    {"account_server", &S::accountServer},
    {"key_server", &S::keyServer},
    {"support_host", &S::supportHost},
    {"news_server", &S::newsServer},
    {"develop_news_server", &S::developNewsServer},
    {"backup_server", &S::backupServer},
    {"club_page", &S::clubPage},
    {"club_page_english", &S::clubPageEnglish},
    {"analytics_host", &S::analyticsHost},
    {"first_run_property", &S::firstRunProperty},
    {"language_property", &S::languageProperty},
    {"game_property", &S::gameProperty},
    {"portal", &S::portal},
    {"support_path", &S::supportPath},
};
const std::map<std::string_view, Bytes S::*> KEYS = {
    {"query_key", &S::queryKey},
    {"body_mark", &S::bodyMark},
    {"developer_key", &S::developerKey},
    {"app_key", &S::appKey},
};

void Take(ServerSettings& settings, std::string_view name, std::string_view value) {
    if (const auto text = TEXTS.find(name); text != TEXTS.end()) {
        settings.*text->second = value;
    } else if (const auto key = KEYS.find(name); key != KEYS.end()) {
        Bytes bytes;
        for (const std::string& byte : StringUtil::Split(value, " ", true)) {
            bytes.push_back(static_cast<uint8_t>(JInteger::ParseInt(byte, 16)));
        }
        settings.*key->second = std::move(bytes);
    } else if (name == "https_hosts") {
        decltype(settings.httpsHosts) hosts;
        for (const std::string& pair : StringUtil::Split(value, ",")) {
            const Array<std::string> names = StringUtil::Split(pair, ">");
            hosts.emplace_back(names[0], names[1]);
        }
        settings.httpsHosts = std::move(hosts);
    } else {
        throw IllegalArgumentException();
    }
}

}  // namespace

ServerSettings& ServerSettings::Get() {
    static ServerSettings settings;
    return settings;
}

void ServerSettings::Load() {
    Get().Read(StringUtil::GetString(host::get().files->asset("servers.txt").value_or(Bytes())));
}

void ServerSettings::Read(std::string_view text) {
    for (std::string_view line : StringUtil::Split(text, "\n", true)) {
        if (line.starts_with('#')) continue;
        const size_t sign = line.find('=');
        const std::string_view name = StringUtil::Trim(line.substr(0, sign));
        try {
            if (sign == line.npos) throw IllegalArgumentException();
            Take(*this, name, StringUtil::Trim(line.substr(sign + 1)));
        } catch (const Exception&) {  // without its value, which may be a key
            Log::Always("servers.txt: \"" + std::string(name) + "\" makes no sense");
        }
    }
    IntentUtil::APP_KEY = appKey;
    Config::URL_SITE = site;
    Config::TOVAN_ACOUNT_SERVER = BaseUrl(accountServer);
    Config::NUMB_SERVER = BaseUrl(keyServer);
    Config::URL_LANGPACK = languagePage;
    Config::LANGPACK_SERVER = !(Config::DEBUG ? developCommonServer : commonServer).empty();
}

std::string ServerSettings::BaseUrl(const std::string& host) {
    std::string url = Http::IsAbsolute(host) ? host : "https://" + host;
    if (host.empty() || !url.ends_with('/')) url += '/';
    return Http::GetHttpsUrl(url);
}

}  // namespace tovan::orrin::system
