// The one host object and the calls it makes into the program.
#pragma once
#include "host/audio.h"
#include "host/input.h"
#include "host/screen.h"
#include "host/system.h"

namespace host {

struct App : Service {  // what the host calls, in this order
    virtual void create() = 0;
    virtual void start() = 0;
    virtual void frame() = 0;
    virtual void lateFrame() = 0;
    virtual void passes() = 0;  // off-screen pictures
    virtual void touch() = 0;   // GUI event: fingers have changed
    virtual void paint() = 0;   // GUI event: repaint
    virtual void endFrame() = 0;
    virtual void pause(bool) = 0;
    virtual void focus(bool) = 0;
    virtual void refocus() {}  // the keyboard is back from another program, which took nothing else
    virtual void quit() = 0;
    virtual int drain() = 0;      // runs the queued tasks; how many
    virtual void command(Str) {}  // "do" lines of an input script
};

struct Host {  // the one object; a test fills in what it needs
    Device device;
    Clock* clock = nullptr;
    Window* window = nullptr;
    Files* files = nullptr;
    Prefs* prefs = nullptr;
    Panels* panels = nullptr;
    Web* web = nullptr;
    Input* input = nullptr;
    Gpu* gpu = nullptr;
    Gui* gui = nullptr;
    Audio* audio = nullptr;
    std::function<void(Str line)> log;  // any thread
};

Host& get();                           // the present host
void set(Host*);                       // for tests
int run(App&, int argc, char** argv);  // makes the host, runs the program, gives its exit code

// These need no window: for tests of single modules.
std::unique_ptr<Clock> makeClock(bool real);
std::unique_ptr<Files> makeFiles(const Path& assets, const Path& data);
std::unique_ptr<Prefs> makePrefs(const Path& file);

}  // namespace host
