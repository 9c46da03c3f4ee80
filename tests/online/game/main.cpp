// The game, and what the online service leaves to an application around it. A "servers.txt" in the
// data folder goes before the packaged one; the service's record is kept beside it.
//     do start    initialises the service and starts it on a worker; logs "service started"
#include "game/state/app/main.h"

#include "framework/core/config.h"
#include "framework/core/java/j_thread.h"
#include "framework/core/log.h"
#include "framework/online/server_settings.h"
#include "game/online/tovan_service.h"
#include "game/startup/screens_of_the_game.h"
#include "game/state/app/screens.h"
#include "tests/online/game/online_line.h"

using namespace vadrin;
using online::TovanService;

namespace {

auto& Lines() {
    static std::map<std::string, std::function<void(const std::string&)>, std::less<>> lines;
    return lines;
}

host::Path InDataFolder(const char* name) { return host::get().files->data() / name; }

void Start(const std::string&) {
    TovanService* service = TovanService::GetInstance();
    const ServerSettings& servers = ServerSettings::Get();
    service->storeRecord_ = [service] {
        host::writeFile(InDataFolder("service.bin"), service->Write());
    };
    service->Init(Config::APPLI_VERSION, servers.developHost, servers.publicHost,
                  host::readFile(InDataFolder("service.bin")), TovanBase::NETLEVEL_LOW);
    JThread([service] {
        service->Start();
        Log::Always("service started");
    }).Start();
}

const OnlineLine START("start", Start);

}  // namespace

OnlineLine::OnlineLine(const std::string& word, std::function<void(const std::string&)> run) {
    Lines()[word] = std::move(run);
}

int main(int argc, char** argv) {
    HandOverScreens();
    Screens& screens = Screens::Get();
    screens.surfaces = [surfaces = screens.surfaces] {  // the first thing that the game makes
        if (const auto own = host::readFile(InDataFolder("servers.txt"))) {
            ServerSettings::Get().Read(std::string(own->begin(), own->end()));
        }
        surfaces();
    };
    screens.command = [game = screens.command](std::string_view line) {
        const size_t blank = std::min(line.find(' '), line.size());
        const auto known = Lines().find(line.substr(0, blank));
        if (known == Lines().end()) return game(line);
        known->second(std::string(line.substr(std::min(blank + 1, line.size()))));
    };

    Main application;
    return host::run(application, argc, argv);
}
