#include "host/desktop/machine.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <cstdlib>
#include <ctime>
#include <stdexcept>
#include <thread>

#include "host/desktop/panels.h"
#include "host/desktop/report.h"
#include "host/desktop/sound.h"
#include "host/desktop/web.h"
#include "host/desktop/window.h"

namespace host {

namespace {

constexpr const char* TITLE = "ばどりん村 Vadrin Village";
constexpr const char* ICON = "icon.png";
constexpr const char* PACKAGE = "net.pellwick.vadrin";
constexpr int HEADLESS_PROCESSORS = 4;  // the same run on every machine

std::string environment(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

Path defaultData() {
    if (std::string home = environment("XDG_DATA_HOME"); !home.empty())
        return Path(home) / "vadrin";
    return Path(environment("HOME")) / ".local/share/vadrin";
}

Path besideProgram() {
    char* base = SDL_GetBasePath();
    Path folder = base ? base : ".";
    SDL_free(base);
    return folder / "../assets";
}

// "ja_JP.UTF-8" gives ja and JP.
void readLocale(Device& device) {
    std::string locale;
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (locale.empty()) locale = environment(name);
    locale.resize(std::min(locale.size(), locale.find_first_of(".@")));
    size_t line = locale.find('_');
    if (line == std::string::npos) return;  // "C" and the like
    device.language = locale.substr(0, line);
    device.country = locale.substr(line + 1);
}

std::string zoneName() {
    if (std::string zone = environment("TZ"); !zone.empty()) return zone;
    std::error_code error;
    std::string link = std::filesystem::read_symlink("/etc/localtime", error);
    constexpr Str FOLDER = "zoneinfo/";
    size_t at = link.find(FOLDER);
    return at == std::string::npos ? "UTC" : link.substr(at + FOLDER.size());
}

Device readDevice(const Options& options) {
    Device device;
    device.model = "desktop";
    device.release = "11";
    device.engine = "6.0.0";
    device.package = PACKAGE;
    if (options.headless) {
        device.language = "ja";
        device.country = "JP";
        device.zone = "Asia/Tokyo";
        device.processors = HEADLESS_PROCESSORS;
    } else {
        device.language = "en";
        device.country = "US";
        readLocale(device);
        device.zone = zoneName();
        device.processors = std::max(1, int(std::thread::hardware_concurrency()));
    }
    if (!options.language.empty()) {
        device.language = options.language;
        device.country = options.country;
    }
    return device;
}

int64_t toUtc(int64_t local, bool headless) {
    if (headless) return local - JAPAN;
    time_t seconds = time_t(local / 1000);
    tm parts{};
    gmtime_r(&seconds, &parts);
    parts.tm_isdst = -1;
    return int64_t(std::mktime(&parts)) * 1000;
}

std::string oneLine(Str text) {
    std::string line;
    for (char c : text)
        if (c == '\n') line += "\\n";
        else if (c != '\r') line += c;
    return line;
}

}  // namespace

Machine::Machine(const Options& o)
    : options(o),
      folderLock(o.data.empty() ? defaultData() : o.data),
      touching_(InputState::FINGERS, NOBODY) {
    if (!o.log.empty()) {
        log_ = std::fopen(o.log.c_str(), "w");
        if (!log_) throw std::runtime_error("cannot write the log " + o.log.string());
    }
    host.device = readDevice(o);
    host.log = [this](Str line) { log(line); };

    ClockSetup setup;
    setup.real = !o.headless || o.realClock;
    if (o.headless) setup.offset = JAPAN;
    if (o.localTime) setup.start = toUtc(*o.localTime, o.headless);
    setup.seed = o.seed;
    setup.caught = [this] { caught("in a worker"); };
    setup.stuck = [this](int worker) {
        note("stuck", "worker " + std::to_string(worker) + " has not slept for a minute");
        save();
        std::_Exit(3);
    };
    host.clock = (clock = makeClock(setup)).get();
    set(&host);

    files = makeFiles(o.assets.empty() ? besideProgram() : o.assets,
                      o.data.empty() ? defaultData() : o.data);
    host.files = files.get();
    prefs = makePrefs(files->data() / "prefs.txt");
    host.prefs = prefs.get();
    window = std::make_unique<SdlWindow>(TITLE, o);
    if (!o.headless && files->has(ICON)) window->icon(files->asset(ICON).value_or(Bytes()));
    host.window = window.get();
    gpu = window->gpu();
    host.gpu = gpu.get();
    gui = std::make_unique<FlatGui>(gpu, *files);
    host.gui = gui.get();
    host.input = &input;
    makePanels();
    audio = std::make_unique<Mixer>(*files, *clock, o.headless);
    host.audio = audio.get();
    web = std::make_unique<WebClient>(*clock, o.headless, !setup.real);
    host.web = web.get();
    host.device.density = float(std::min(window->width(), window->height())) / 360;
}

Machine::~Machine() {
    web = nullptr;  // its thread and the workers first: they use the rest
    clock->finish([] { return 0; });
    set(nullptr);
    if (log_ != stderr) std::fclose(log_);
}

void Machine::makePanels() {
    ScreenPanels::Stage stage{*gui, *gpu, *clock, options.headless, {}, {}, {}, {}, {}, {}};
    stage.show = [this] {
        pump();
        panels->paint();
        window->present();
        if (!options.headless) SDL_WaitEventTimeout(nullptr, 15);
    };
    stage.opened = [this](bool typing) {
        forgetInput();
        if (options.headless) return;
        typing ? SDL_StartTextInput() : SDL_StopTextInput();
        if (SDL_GetKeyboardState(
                nullptr)[SDL_SCANCODE_F10]) {  // held while a box is closed, it asks for help
            input.key(Key::Hash, true);
            input.nextFrame(clock->steady());
        }
    };
    stage.typingAt = [this](Rect at) {
        Vec2 point = window->pixels(1, 1);  // of the desktop
        SDL_Rect line{int(at.x / point.x), int(at.y / point.y), int(at.w / point.x),
                      int(at.h / point.y)};
        SDL_SetTextInputRect(&line);
    };
    stage.closing = [this] { return window->closing(); };
    stage.fault = [this] { faulty = true; };
    stage.save = [this](const Path& file) { capture(file); };
    panels = std::make_unique<ScreenPanels>(std::move(stage));
    host.panels = panels.get();
}

std::vector<Pixel> Machine::picture() { return gpu->picture(); }

void Machine::nextFrame() {
    panels->nextFrame();
    panels->open() ? input.clear() : input.nextFrame(clock->steady());
    gpu->newFrame();
}

void Machine::capture(const Path& file) {
    try {
        writeFile(file, encodePng(window->width(), window->height(), picture()));
        note("shot", file.filename().string());
    } catch (...) { caught("while a picture was saved"); }
}

void Machine::log(Str line) {
    std::string whole = std::to_string(frame) + " " + oneLine(line) + "\n";
    std::lock_guard lock(logging_);
    std::fwrite(whole.data(), 1, whole.size(), log_);
    std::fflush(log_);
}

void Machine::caught(Str where) {
    faulty = true;
    note("caught", std::string(where) + ": " + currentError());
}

void Machine::save() {
    try {
        prefs->save();
    } catch (...) { caught("while the settings were saved"); }
    std::fflush(log_);
}

}  // namespace host
