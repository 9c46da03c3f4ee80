#include "host/desktop/window.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <csignal>
#include <cstdlib>
#include <stdexcept>

#ifdef __SANITIZE_ADDRESS__
// Graphics drivers stay loaded here: what they still hold at the end would look lost without them.
extern "C" int dlclose(void*) { return 0; }
// The search for lost memory guesses where their thread-local variables lie, and at times it crashes there.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }
#endif

namespace host {

namespace {

constexpr int SMALLEST = 240;  // a side of the player's window
constexpr int WIDE = 426;      // what makes that height 16 : 9
constexpr int TITLE_BAR = 40;  // what a desktop adds to its height, at most

[[noreturn]] void fail(const char* what) {
    throw std::runtime_error(std::string(what) + ": " + SDL_GetError());
}

// A closed terminal ends the game as SIGTERM does, of which SDL makes a quit. Under nohup it doesn't.
void quitWithTerminal() {
    if (std::signal(SIGHUP, SIG_IGN) != SIG_IGN)
        std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });
}

}  // namespace

std::pair<int, int> largestWindow(int roomWidth, int roomHeight) {
    int scale = std::max(1, std::min(roomWidth / WIDE, (roomHeight - TITLE_BAR) / SMALLEST));
    return {WIDE * scale, SMALLEST * scale};
}

SdlWindow::SdlWindow(const std::string& title, const Options& options)
    : headless_(options.headless) {
    try {
        open(title, options);
    } catch (...) {
        close();
        throw;
    }
}

SdlWindow::~SdlWindow() { close(); }

void SdlWindow::open(const std::string& title, const Options& options) {
    if (headless_) {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        setenv("LIBGL_ALWAYS_SOFTWARE", "1", 0);  // the same pixels on every machine
    }
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // or every tap would arrive twice
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
#ifdef SDL_HINT_IME_SUPPORT_EXTENDED_TEXT
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // or a long composition comes in pieces
#endif
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) fail("no window can be opened");
    quitWithTerminal();
    // Without a display SDL falls back to this driver: the game would run where nobody sees it.
    if (!SDL_GetHint(SDL_HINT_VIDEODRIVER) &&
        std::string(SDL_GetCurrentVideoDriver()) == "offscreen")
        throw std::runtime_error("no window can be opened: there is no display");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);  // the picture is drawn beside the window
    int w = options.width, h = options.height;
    SDL_Rect room;
    if (!headless_ && SDL_GetDisplayUsableBounds(0, &room) == 0) {  // else its lowest buttons hide
        if (!options.sized) std::tie(w, h) = largestWindow(room.w, room.h);
        w = std::clamp(w, 1, std::max(room.w, SMALLEST));
        h = std::clamp(h, 1, std::max(room.h - TITLE_BAR, SMALLEST));
    }
    window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, w, h,
                               SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!window_) fail("no window can be opened");
    context_ = SDL_GL_CreateContext(window_);
    if (!context_) fail("no OpenGL ES 3.0");
    SDL_GL_SetSwapInterval(0);
    SDL_DisableScreenSaver();
    SDL_StopTextInput();  // keys are keys until somebody types a text
    SDL_SetWindowMinimumSize(window_, std::min(w, SMALLEST), std::min(h, SMALLEST));
    SDL_PumpEvents();
    std::tie(width_, height_) = headless_ ? std::pair(w, h) : drawable();
    gpu_ = GlGpu::make(width_, height_);
}

void SdlWindow::icon(View png) {
    auto picture = gpu_->texture(1, 1, Format::ARGB32);
    if (!decode(png, *picture)) return;
    int w = picture->width(), h = picture->height();
    std::vector<Pixel> topDown;
    for (int y = h - 1; y >= 0; --y) {
        auto row = picture->pixels().subspan(size_t(y * w), size_t(w));
        topDown.insert(topDown.end(), row.begin(), row.end());
    }
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormatFrom(topDown.data(), w, h, 32, w * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window_, surface);
    SDL_FreeSurface(surface);
}

void SdlWindow::close() {
    gpu_ = nullptr;
    if (context_) SDL_GL_DeleteContext(context_);
    if (window_) SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

std::pair<int, int> SdlWindow::drawable() const {
    int w = 0, h = 0;
    SDL_GL_GetDrawableSize(window_, &w, &h);
    return {std::max(w, 1), std::max(h, 1)};
}

void SdlWindow::take(int w, int h) {
    if (w == width_ && h == height_) return;
    gpu_->screenSize(w, h);
    width_ = w;
    height_ = h;
}

void SdlWindow::resize(int w, int h) {
    pull(w, h);
    follow();
}

void SdlWindow::pull(int w, int h) {
    if (w < 1 || h < 1) throw std::invalid_argument("a window needs at least one pixel");
    pulled_ = {w, h};
    if (headless_) return;
    int points = 0, tall = 0;  // the desktop may count in points of several pixels
    SDL_GetWindowSize(window_, &points, &tall);
    int pixels = drawable().first;
    SDL_SetWindowSize(window_, std::max(1, w * points / pixels), std::max(1, h * points / pixels));
}

bool SdlWindow::minimised() const { return SDL_GetWindowFlags(window_) & SDL_WINDOW_MINIMIZED; }

void SdlWindow::follow() {
    if (minimised()) return;
    auto [w, h] = headless_ ? pulled_.value_or(std::pair(width_, height_)) : drawable();
    take(w, h);
}

void SdlWindow::present() {
    if (headless_) return gpu_->endFrame();
    auto [w, h] = drawable();
    gpu_->present(w, h);
    SDL_GL_SwapWindow(window_);
}

Vec2 SdlWindow::pixels(float x, float y) const {
    int w = 1, h = 1;
    SDL_GetWindowSize(window_, &w, &h);
    return {x * float(width_) / float(std::max(w, 1)), y * float(height_) / float(std::max(h, 1))};
}

// A menu shows it in every frame, and for each answer SDL asks the desktop's power service a dozen questions.
std::pair<int, int> SdlWindow::battery() const {
    constexpr uint64_t GOOD_FOR = 10'000;  // ms
    if (headless_) return {0, 50};
    if (SDL_GetTicks64() < askBattery_) return battery_;
    int percent = -1;
    SDL_PowerState state = SDL_GetPowerInfo(nullptr, &percent);
    battery_ = {state == SDL_POWERSTATE_ON_BATTERY ? 0 : 2, percent};
    if (percent < 0) battery_ = {2, 100};
    askBattery_ = SDL_GetTicks64() + GOOD_FOR;
    return battery_;
}

}  // namespace host
