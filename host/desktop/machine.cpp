/*
 * Builds the host's services one after another, gives the program access through the Host
 * structure and takes them down again. The order matters: clock and files come before the services
 * built on them, and drawing needs the window's gpu. In a frame, nextFrame() lets the panels act
 * first and then decides whether the program gets input. A panel that must wait runs a small loop
 * of its own through the show callback, which pumps events, paints and presents.
 */
#include "host/desktop/machine.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <cstdlib>
#include <ctime>
#include <stdexcept>
#include <thread>
#include <tuple>

#include "host/desktop/environment.h"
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

Path besideProgram() {
    char* base = SDL_GetBasePath();
    Path folder = base ? base : ".";
    SDL_free(base);
    return (folder / "../assets").lexically_normal();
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
        std::tie(device.language, device.country) = userLocale();
        device.zone = userZone();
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
    // The fields are read as if local were UTC, then mktime() takes them for the machine's own
    // zone: 09:00 in a zone one hour ahead of UTC becomes 08:00. With -1 it finds out about summer
    // time itself.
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
      assets(o.assets.empty() ? besideProgram() : o.assets),
      folderLock(o.data.empty() ? userData() : o.data),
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
        // _Exit() runs no destructors and may leave buffers unwritten, so settings and log are
        // saved first.
        save();
        std::_Exit(3);
    };
    host.clock = (clock = makeClock(setup)).get();
    set(&host);

    files = makeFiles(assets, folderLock.folder);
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
    // Measured on the shorter side: 480 by 854 pixels give 480 / 360, about 1.33.
    host.device.density = float(std::min(window->width(), window->height())) / 360;
}

Machine::~Machine() {
    web = nullptr;  // its thread and the workers first: they use the rest
    clock->finish([] { return 0; });
    set(nullptr);
    // With no host set, note() can't reach the log that is closed here, even from members
    // destroyed afterwards. Standard error isn't ours to close.
    if (log_ != stderr) std::fclose(log_);
}

void Machine::makePanels() {
    ScreenPanels::Stage stage{*gui, *gpu, *clock, options.headless, {}, {}, {}, {}, {}, {}};
    stage.show = [this] {
        pump();
        if (window->minimised()) rest();
        panels->paint();
        window->present();
        // With a null event SDL leaves what came in its queue, for pump() in the next round.
        // Waiting keeps the loop from using a whole processor, and input ends it early.
        if (!options.headless) SDL_WaitEventTimeout(nullptr, 15);
    };
    stage.opened = [this](bool typing) {
        forgetInput();
        if (options.headless) return;
        typing ? SDL_StartTextInput() : SDL_StopTextInput();
        // Held while a box is closed, it asks for help.
        if (SDL_GetKeyboardState(nullptr)[SDL_SCANCODE_F10]) {
            input.key(Key::Hash, true);
            input.nextFrame(clock->steady());
        }
    };
    stage.typingAt = [this](Rect at) {
        Vec2 point = window->pixels(1, 1);  // of the desktop
        // Converts pixels to desktop units: if point.x is 2, a line at x 300 is told as 150.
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
    // Panels come first: a scripted answer may close one here, and the program then gets input in
    // this same frame.
    panels->nextFrame();
    constexpr int64_t SHIFT_WAITS = 150;  // ms
    // A shift key that went down at 1000 ms is passed on in the first frame from 1150 on.
    if (shift_ && clock->steady() - shift_->since >= SHIFT_WAITS) pressShift();
    panels->open() ? input.clear() : input.nextFrame(clock->steady());
    gpu->newFrame();
    audio->revive();
}

void Machine::rest() {
    audio->hold(true);
    // pump() must run in here, or neither a restored window nor a closing one would be noticed;
    // the timeout only bounds each sleep.
    while (window->minimised() && !window->closing()) {
        SDL_WaitEventTimeout(nullptr, 1000);
        pump();
    }
    audio->hold(false);
}

void Machine::capture(const Path& file) {
    try {
        writeFile(file, encodePng(window->width(), window->height(), picture()));
        note("shot", file.filename().string());
    } catch (...) { caught("while a picture was saved"); }
}

void Machine::log(Str line) {
    // Built before the lock is taken and written in one call, so lines of several threads don't
    // mix; the flush keeps them if the program dies.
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
        // A failure must not get out: the log is still flushed, and the stuck callback still
        // reaches its exit.
        prefs->save();
    } catch (...) { caught("while the settings were saved"); }
    std::fflush(log_);
}

}  // namespace host
