// Addresses of the servers and what the client shares with them: the packaged "servers.txt". Read
// once at the start, before there are workers.
#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "framework/names.h"

namespace tovan::orrin::system {

struct ServerSettings {
    // Empty: there is no such server.
    std::string site, publicHost, developHost, commonServer, developCommonServer, coinServer,
        accountServer, keyServer, supportHost;
    std::string newsServer, developNewsServer;
    std::string backupServer, clubPage, clubPageEnglish, portal;
    // Page views: where they go, and the properties that they count for.
    std::string analyticsHost, firstRunProperty, languageProperty, gameProperty;
    std::vector<std::pair<std::string, std::string>> httpsHosts;  // plain name, name under https

    Bytes queryKey, bodyMark, developerKey, appKey;
    std::string supportPath;
    std::string languagePage;  // tells about language packs

    static ServerSettings& Get();
    /// Takes the packaged settings; one that makes no sense is logged and left as it was.
    static void Load();
    /// Takes those that the text names, and tells the lower modules their share.
    void Read(std::string_view text);

    /// A host as the beginning of addresses: with a scheme, https unless it names one, and a final
    /// "/". For an empty host one at which every request fails at once.
    static std::string BaseUrl(const std::string& host);
};

}  // namespace tovan::orrin::system
