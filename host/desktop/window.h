// The window and its GL context. Headless, it is no more than a size.
#pragma once
#include "host/desktop/gpu.h"
#include "host/desktop/options.h"
#include "host/system.h"

struct SDL_Window;

namespace host {

// The first size of a window on a desktop with so much room: wide, and a whole multiple of the
// smallest, so that all pixels of the art are of one size.
std::pair<int, int> largestWindow(int roomWidth, int roomHeight);

class SdlWindow final : public Window {
public:
    SdlWindow(const std::string& title, const Options&);
    ~SdlWindow() override;

    int width() const override { return width_; }
    int height() const override { return height_; }
    void resize(int w, int h) override;
    void frameRate(float fps) override { frameRate_ = fps; }
    void quit() override { closing_ = true; }
    void stay() { closing_ = false; }
    void capture(const Path& png) override { captures_.push_back(png); }
    std::pair<int, int> battery() const override;

    void icon(View png);  // one that can't be read leaves the desktop's own

    // For the frame loop.
    std::shared_ptr<GlGpu> gpu() { return gpu_; }
    bool minimised() const;
    float frameRate() const { return frameRate_; }
    bool closing() const { return closing_; }
    void pull(int w, int h);  // as the player does: the program learns of it by follow
    void follow();            // takes over the size that the player gave the window
    void present();
    std::vector<Path> takeCaptures() { return std::exchange(captures_, {}); }
    Vec2 pixels(float x, float y) const;  // a point of the window, from its top left corner

private:
    void open(const std::string& title, const Options&);
    void close();
    void take(int w, int h);
    std::pair<int, int> drawable() const;

    bool headless_;
    SDL_Window* window_ = nullptr;
    void* context_ = nullptr;
    std::shared_ptr<GlGpu> gpu_;
    int width_ = 1, height_ = 1;
    float frameRate_ = 20;
    bool closing_ = false;
    std::vector<Path> captures_;
    std::optional<std::pair<int, int>> pulled_;
    mutable std::pair<int, int> battery_;  // as the desktop has told it
    mutable uint64_t askBattery_ = 0;      // when to ask again, by SDL's clock
};

}  // namespace host
