// For tools that borrow the game's own drawing code: a program without a window that works once, paints one picture
// into a file, and ends.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "framework/media/image.h"
#include "framework/render/graphics.h"
#include "host/host.h"
#include "tools/temporary_folder.h"

namespace tools {

/// What stands on the command line. "--assets FOLDER" in front is for the host.
struct CommandLine {
    CommandLine(int count, char** arguments) : words(arguments + 1, arguments + count) {
        if (words.size() < 2 || words[0] != "--assets") return;
        options = {words[0], words[1]};
        words.erase(words.begin(), words.begin() + 2);
    }

    std::vector<std::string> words, options;
};

class PictureApp : public host::App {
public:
    /// No picture: the tool is done after Prepare.
    explicit PictureApp(host::Path picture = {}) : picture_(std::move(picture)) {}

    /// `options` go to the host: "--assets" and a folder, "--lang" and a language.
    int Run(const std::string& name, std::vector<std::string> options) {
        const TemporaryFolder data;
        options.insert(options.begin(), {name, "--headless", "--data", data.path});
        std::vector<char*> arguments;
        for (std::string& option : options) arguments.push_back(option.data());
        return host::run(*this, static_cast<int>(arguments.size()), arguments.data());
    }

protected:
    /// Loads what is needed and gives the window the size of the picture.
    virtual void Prepare() = 0;
    virtual void Draw(tovan::orrin::Graphics&) {}
    /// Frees what holds pictures.
    virtual void Release() {}

    int zoom_ = 1;

private:
    void create() override {}
    void start() override {
        Prepare();
        ready_ = !picture_.empty();
    }
    void frame() override {
        if (!ready_ || frame_ == 2)
            host::get().window->quit();  // a failed Prepare leaves no picture
        else if (++frame_ == 2) host::get().window->capture(picture_);
    }
    void paint() override {
        using tovan::orrin::Graphics;
        if (!graphics_) graphics_ = std::make_unique<Graphics>();
        Graphics::InitGUIGroup();
        graphics_->ResetRender();
        graphics_->Scale(100 * zoom_);
        graphics_->BeginGLRender(true);
        Draw(*graphics_);
        graphics_->EndGLRender(true);
        Graphics::EndGUIGroup();
    }
    void quit() override {
        graphics_ = nullptr;
        Release();
    }
    void lateFrame() override {}
    void passes() override {}
    void touch() override {}
    void endFrame() override {}
    void pause(bool) override {}
    void focus(bool) override {}
    int drain() override { return 0; }

    const host::Path picture_;
    std::unique_ptr<tovan::orrin::Graphics> graphics_;
    bool ready_ = false;  // to paint
    int frame_ = 0;
};

}  // namespace tools
