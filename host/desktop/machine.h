// Builds every service of the host from the command line and owns them. The frame loop drives it.
#pragma once
#include <atomic>
#include <mutex>

#include "host/desktop/clock.h"
#include "host/desktop/folder_lock.h"
#include "host/desktop/input_state.h"
#include "host/desktop/options.h"
#include "host/host.h"

union SDL_Event;
struct SDL_Keysym;

namespace host {

class FlatGui;
class GlGpu;
class Mixer;
class ScreenPanels;
class SdlWindow;
class WebClient;

class Machine {
public:
    explicit Machine(const Options& options);  // throws what the player should read
    ~Machine();
    Machine(const Machine&) = delete;
    Machine& operator=(const Machine&) = delete;

    const Options options;
    const Path assets;
    const FolderLock folderLock;
    Host host;  // what the program sees
    std::unique_ptr<LoopClock> clock;
    std::unique_ptr<Files> files;
    std::unique_ptr<SdlWindow> window;
    std::shared_ptr<GlGpu> gpu;
    std::unique_ptr<FlatGui> gui;
    std::unique_ptr<Prefs> prefs;
    std::unique_ptr<ScreenPanels> panels;
    std::unique_ptr<Mixer> audio;
    std::unique_ptr<WebClient> web;
    InputState input;

    std::atomic<int> frame = 0;
    std::atomic<bool> faulty = false;  // a headless run that went wrong ends with code 3
    bool refocused = false;            // since the loop last looked

    void pump();                     // reads what the window has to tell
    std::vector<Pixel> picture();    // what the player sees, bottom row first
    void capture(const Path& file);  // the same as PNG
    void nextFrame();                // input and screen are those of a new frame
    void rest();                     // until the window isn't minimised any more
    void caught(Str where);          // inside a catch block: logs the error
    void save();                     // preferences and log

private:
    static constexpr int64_t NOBODY = INT64_MIN;

    void log(Str line);
    void makePanels();
    void tellKey(const SDL_Keysym& sym, bool isDown);
    void pressShift();
    bool tellText(const SDL_Event& event);
    bool tellPanel(const SDL_Event& event);
    void touch(uint32_t kind, int64_t device, Vec2 at);
    void forgetInput();

    std::FILE* log_ = stderr;
    std::mutex logging_;
    struct Shift {
        Key key;
        int64_t since;  // ms
    };
    std::optional<Shift> shift_;     // is down, and hasn't counted yet
    std::vector<int64_t> touching_;  // the device's number for each finger, or NOBODY
};

}  // namespace host
