// The game, and what the online service leaves to an application around it. A "servers.txt" in the
// data folder goes before the packaged one; the service's record is kept beside it.
//     do start    initialises the service and starts it on a worker; logs "service started". A
//                 player without a nickname gets one, unless the line goes on with "nameless"
//     do read     logs "screen: " and every text of the next picture, each followed by " | "
#include "game/state/app/main.h"

#include "framework/core/config.h"
#include "framework/core/java/j_thread.h"
#include "framework/core/log.h"
#include "framework/online/server_settings.h"
#include "game/online/friends/friend_data.h"
#include "game/online/migration/migration.h"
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

void Start(const std::string& rest) {
    TovanService* service = TovanService::GetInstance();
    const ServerSettings& servers = ServerSettings::Get();
    service->storeRecord_ = [service] {
        if (service->IsInit()) host::writeFile(InDataFolder("service.bin"), service->Write());
    };
    service->Init(Config::APPLI_VERSION, servers.developHost, servers.publicHost,
                  host::readFile(InDataFolder("service.bin")), TovanBase::NETLEVEL_LOW);
    online::FriendData& friends = *online::MyFriend::GetInstance();
    if (rest != "nameless" && !friends.CheckRegistFriend()) friends.SetFriendName("Tester");
    if (online::Migration::IsMigrationStarted()) Lines().at("desk")("");
    JThread([service] {
        service->Start();
        Log::Always("service started");
    }).Start();
}

/// Stands between the program and the screen while it lives, and notes the texts.
class Reader final : public host::Gui {
public:
    Reader() : screen_(*std::exchange(host::get().gui, this)) {}
    ~Reader() override { host::get().gui = &screen_; }

    const host::Face* face(host::Str asset) override { return screen_.face(asset); }
    float width(host::Str text, const host::TextStyle& style) override {
        return screen_.width(text, style);
    }
    host::Vec2 extent(host::Str text, const host::TextStyle& style) override {
        return screen_.extent(text, style);
    }
    host::Lettering render(host::Str text, const host::TextStyle& style,
                           host::Outline outline) override {
        return screen_.render(text, style, outline);
    }
    void begin(host::Rect clip) override { screen_.begin(clip); }
    void end() override { screen_.end(); }
    void label(host::Str text, float x, float y, const host::TextStyle& style) override {
        if (std::exchange(last_, text) != text) texts.append(text).append(" | ");  // not its rim
        screen_.label(text, x, y, style);
    }
    void picture(const host::Texture& texture, host::Rect to, host::Rect uv, bool blend) override {
        screen_.picture(texture, to, uv, blend);
    }

    std::string texts;

private:
    host::Gui& screen_;
    std::string last_;
};

Routine ReadScreen() {
    Reader reader;
    while (reader.texts.empty()) co_await NextFrame();
    host::get().log("screen: " + reader.texts);  // also when it has said the same just now
}

const OnlineLine START("start", Start);
const OnlineLine READ("read", [](const std::string&) { IApplication::StartRoutine(ReadScreen()); });

}  // namespace

OnlineLine::OnlineLine(const std::string& word, std::function<void(const std::string&)> run) {
    if (!Lines().emplace(word, std::move(run)).second) throw std::logic_error("two lines: " + word);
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
