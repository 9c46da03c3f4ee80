// A whole host without a window, for tests that draw and read pixels. Assets are those of the build.
#pragma once
#include "host/host.h"
#include "tests/support/picture.h"
#include "tools/temporary_folder.h"

namespace host {
class Machine;
}

class ScreenHost {
    const tools::TemporaryFolder temporary_;

public:
    explicit ScreenHost(int w = 240, int h = 320, const host::Path& assets = {});
    ~ScreenHost();
    ScreenHost(const ScreenHost&) = delete;
    ScreenHost& operator=(const ScreenHost&) = delete;

    void nextFrame();   // the next drawing starts on a black screen
    Picture picture();  // what has been drawn
    std::string log();

    /// A panel that has been painted closes with the next frame: with what was said for it, else unanswered.
    void paintPanels();
    void say(const std::string& text);

    const host::Path& folder = temporary_.path;  // for the test's own files
    host::Machine& machine() { return *machine_; }

private:
    std::unique_ptr<host::Machine> machine_;
};
